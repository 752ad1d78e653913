#include "platform/windows/interrupted_typing.h"

namespace kwv {

namespace {

QString TextIn(TWinControl& edit) {
    TMessage length{.Msg = WM_GETTEXTLENGTH};
    edit.Perform(length);
    QString text;
    edit.Perform({.Msg = WM_GETTEXT, .WParam = length.Result + 1, .Text = &text});
    return text;
}

}  // namespace

std::optional<InterruptedTyping> TypingIn(TWinControl* control) {
    const std::optional<TextSelection> selection = SelectionIn(control);
    return selection ? std::optional(InterruptedTyping{TextIn(*control), *selection}) : std::nullopt;
}

QString ValueIn(TWinControl& edit) {
    QString value;
    edit.Perform({.Msg = CM_GETVALUETEXT, .Text = &value});
    return value;
}

void GoOnTyping(TWinControl& edit, const InterruptedTyping& typing, ValueSince value) {
    const WeakLink<TWinControl> alive(edit);
    const auto [start, end] = typing.Selection;
    QString typed = typing.Text;
    if (value == ValueSince::Same && end - start < typed.size())
        edit.Perform({.Msg = CM_SHOWHALFTYPED, .Text = &typed});
    if (!alive)
        return;
    const QString shown = TextIn(edit);
    const bool goes_on = shown.compare(typing.Text, Qt::CaseInsensitive) == 0;
    edit.Perform({.Msg = EM_SETSEL, .WParam = goes_on ? start : 0, .LParam = goes_on ? end : shown.size()});
}

}  // namespace kwv
