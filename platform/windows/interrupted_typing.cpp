#include "platform/windows/interrupted_typing.h"

#include "platform/windows/surface.h"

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

bool IsTakenAway(const TWinControl& control) {
    const TCustomForm* const form = GetParentForm(&control);
    return !control.CanFocus() || !form->Enabled() || !form->IsWindowVisible() || form->IsHiddenByHost();
}

bool IsComingBack(const TWinControl& control) {
    const TWinControl* const ousted = Surface::OustedFrom(GetParentForm(&control));
    return ousted && ousted->ContainsControl(&control);
}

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
