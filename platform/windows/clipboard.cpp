// The clipboard. Its lines end as the desktop has them; here they end with CR LF.
#include "platform/windows/dialogs.h"

#include <QClipboard>
#include <QGuiApplication>

namespace kwv {

namespace {

// In one pass. QString::replace moves the rest of the text once for each thousand lines.
QString WithLineEnds(const QString& whole, QStringView before, QStringView after) {
    if (!whole.contains(before.front()))
        return whole;
    QStringView text = whole;
    QString result;
    result.reserve(text.size());
    for (qsizetype end; (end = text.indexOf(before)) >= 0; text = text.sliced(end + before.size()))
        result.append(text.first(end)).append(after);
    result.append(text);
    return result;
}

}  // namespace

QString ClipboardText() {
    const QString text = WithLineEnds(QGuiApplication::clipboard()->text(), u"\r\n", u"\n").replace(u'\r', u'\n');
    return WithLineEnds(text, u"\n", u"\r\n");
}

void SetClipboardText(const QString& text) {
    QGuiApplication::clipboard()->setText(WithLineEnds(text, u"\r\n", u"\n"));
}

const QMimeData& ClipboardData() {
    static const QMimeData nothing;
    const QMimeData* const data = QGuiApplication::clipboard()->mimeData();
    return data ? *data : nothing;
}

void SetClipboardData(std::unique_ptr<QMimeData> data) { QGuiApplication::clipboard()->setMimeData(data.release()); }

}  // namespace kwv
