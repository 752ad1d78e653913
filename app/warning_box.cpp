#include "app/warning_box.h"

#include "platform/windows/dialogs.h"

namespace kwv {

namespace {

void ShowMessageBox(const QString& text, const QString& caption) {
    SystemDialogs().ShowMessage({.Text = text, .Caption = caption, .Kind = DialogKind::Warning});
}

WarningBox& Box() {
    static WarningBox box = ShowMessageBox;
    return box;
}

}  // namespace

WarningBox SetWarningBox(WarningBox box) { return std::exchange(Box(), std::move(box)); }

void ShowWarning(const BilingualText& text) { Box()(text.Chosen(), BilingualText{u"提示"_s, u"prompt"_s}.Chosen()); }

}  // namespace kwv
