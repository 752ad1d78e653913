#include "app/warning_box.h"

#include <QMessageBox>

namespace kwv {

namespace {

void ShowMessageBox(const QString& text, const QString& caption) {
    QMessageBox box(QMessageBox::Warning, caption, text, QMessageBox::Ok, QApplication::activeWindow());
    box.setTextFormat(Qt::PlainText);
    box.exec();
}

WarningBox& Box() {
    static WarningBox box = ShowMessageBox;
    return box;
}

}  // namespace

WarningBox SetWarningBox(WarningBox box) { return std::exchange(Box(), std::move(box)); }

void ShowWarning(const BilingualText& text) { Box()(text.Chosen(), BilingualText{u"提示"_s, u"prompt"_s}.Chosen()); }

}  // namespace kwv
