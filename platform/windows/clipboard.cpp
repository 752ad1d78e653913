// The clipboard. Its lines end as the desktop has them; here they end with CR LF.
#include "platform/windows/dialogs.h"

#include <QClipboard>
#include <QGuiApplication>

namespace kwv {

QString ClipboardText() {
    QString text = QGuiApplication::clipboard()->text();
    text.replace(QStringLiteral("\r\n"), QStringLiteral("\n")).replace(u'\r', u'\n');
    return text.replace(u'\n', QStringLiteral("\r\n"));
}

void SetClipboardText(const QString& text) {
    QString lines = text;
    QGuiApplication::clipboard()->setText(lines.replace(QStringLiteral("\r\n"), QStringLiteral("\n")));
}

const QMimeData& ClipboardData() {
    static const QMimeData nothing;
    const QMimeData* const data = QGuiApplication::clipboard()->mimeData();
    return data ? *data : nothing;
}

void SetClipboardData(std::unique_ptr<QMimeData> data) { QGuiApplication::clipboard()->setMimeData(data.release()); }

}  // namespace kwv
