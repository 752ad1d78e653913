// What makes a spin editor step: keys, its buttons and the wheel. And what may be typed into it.
#include "library/editors/set/numbers/number_text.h"
#include "library/editors/set/numbers/spin_edit.h"
#include "library/editors/set/numbers/spin_view.h"
#include "library/editors/text/thousand_separators.h"
#include "library/editors/view/edit_utilities.h"
#include "platform/values/formats.h"
#include "platform/values/number_keys.h"
#include "platform/windows/dialogs.h"

namespace kwv {

namespace {

// Milliseconds until a held button steps again: at first, and from then on.
constexpr int FirstRepeat = 400, NextRepeats = 100;

std::optional<TqvSpinKind> SpinKindOf(int key) {
    switch (key) {
        case VK_UP: return TqvSpinKind::Increment;
        case VK_DOWN: return TqvSpinKind::Decrement;
        case VK_PRIOR: return TqvSpinKind::LargeIncrement;
        case VK_NEXT: return TqvSpinKind::LargeDecrement;
        default: return std::nullopt;
    }
}

// Whether the text is a number, or may become one.
bool IsNumberBegun(const TqvCustomSpinEditProperties& properties, const QString& text) {
    const QString number = WithoutUnit(text, properties.EditFormat());
    const bool has_exponent = number.contains(u'e', Qt::CaseInsensitive);
    return number.isEmpty() || number == u'-' || number == u'+' ||
           ((!has_exponent || properties.ValueType() == TqvSpinEditValueType::Float) && ReadEnteredNumber(number));
}

// A second point or a minus behind the digits would make all that was typed no number, and so lose it at the end. With
// ExceptionOnInvalidInput a message tells of the sign then.
bool LosesNumber(const TqvCustomSpinEdit& edit, QChar key) {
    const QString text = edit.ComposeDisplayText();
    const int start = edit.SelStart(), length = edit.SelLength();
    const TqvCustomSpinEditProperties& properties = edit.ActiveProperties();
    const bool is_told = properties.ExceptionOnInvalidInput && key != FormatSettings().DecimalSeparator;
    return !is_told && IsNumberBegun(properties, QString(text).remove(start, length)) &&
           !IsNumberBegun(properties, QString(text).replace(start, length, key));
}

}  // namespace

// --- keys

bool TqvCustomSpinEdit::IsValueChangingKey(int key, ShiftState shift) const {
    return SpinKindOf(key) || TqvCustomMaskEdit::IsValueChangingKey(key, shift);
}

void TqvCustomSpinEdit::DoEditKeyDown(int& key, ShiftState shift) {
    const std::optional<TqvSpinKind> kind = SpinKindOf(key);
    if (kind && (!ActiveProperties().UseCtrlIncrement || shift.testFlag(Shift::Ctrl))) {
        key = 0;
        return SpinByKey(*kind);
    }
    StopSpin();
    if (ActiveProperties().CanEdit() || !IsValueChangingKey(key, shift))
        return TqvCustomMaskEdit::DoEditKeyDown(key, shift);
    DoAfterKeyDown(key, shift);
    key = 0;
}

// The button of the step looks pressed until the key is released.
void TqvCustomSpinEdit::SpinByKey(TqvSpinKind kind) {
    if (!EditModified() && !DoEditing())
        return;
    spin_timer_.SetEnabled(false);
    SetMouseCapture(false);
    if (std::exchange(key_pressed_button_, kind) != kind)
        UpdateStateFromCursor();
    DoSpin(kind);
}

void TqvCustomSpinEdit::DoEditKeyUp(int& key, ShiftState shift) {
    const bool is_spin_key = SpinKindOf(key).has_value();
    TqvCustomMaskEdit::DoEditKeyUp(key, shift);
    if (is_spin_key)
        StopSpin();
}

// --- typing

bool TqvCustomSpinEdit::ReadsOnlyNumbers() const {
    return !Mode() && ActiveProperties().ExtraValidChars.isEmpty() &&
           !HasHandler(&TqvCustomSpinEditProperties::OnGetValue);
}

// A whole number has no decimals, whatever is typed: 5.00 would be 500 without its point.
void TqvCustomSpinEdit::DoEditKeyPress(QChar& key) {
    const bool is_whole = ActiveProperties().ValueType() == TqvSpinEditValueType::Int && ReadsOnlyNumbers();
    if (!Mode() && ActiveProperties().CanEdit() && (key != u'(' || ReadsOnlyNumbers()))
        key = typed_number_.Press(*this, key, is_whole ? NumberStyle{.Decimals = 0} : NumberStyle());
    if (key.isNull())
        return;
    const bool is_allowed =
        key < u' ' ? key != u'\b' || IsValidChar(key) : !ReadsOnlyNumbers() || !LosesNumber(*this, key);
    if (is_allowed) {
        const bool is_printable = key >= u' ';
        TqvCustomMaskEdit::DoEditKeyPress(key);
        if (is_printable && (!key.isNull() || IsFindSelectionShown()))  // a lookup item takes the key, too
            MarkTextAsTyped();
        return;
    }
    key = {};
    SystemDialogs().Beep();
}

bool TqvCustomSpinEdit::IsValidChar(QChar key) const {
    const TqvCustomSpinEditProperties& properties = ActiveProperties();
    if (key < u' ')
        return key != u'\b' || properties.CanEdit();
    const bool is_point =
        key == FormatSettings().DecimalSeparator && properties.ValueType() == TqvSpinEditValueType::Float;
    const bool is_part_of_number = is_point || IsDecimalDigitChar(key) || QStringView(u"+-eE").contains(key);
    return properties.CanEdit() && (is_part_of_number || properties.ExtraValidChars.contains(key) ||
                                    HasHandler(&TqvCustomSpinEditProperties::OnGetValue));
}

void TqvCustomSpinEdit::CutToClipboard() {
    if (!RefusesTyping())
        TqvCustomMaskEdit::CutToClipboard();
}

// What can't be typed isn't pasted either. Of an amount that is only its number: "$10" would be read as a hexadecimal
// one.
void TqvCustomSpinEdit::PasteFromClipboard() {
    if (RefusesTyping())
        return;
    const auto can_be_typed = [this](QChar one) { return IsValidChar(one) || (Mode() && one.isSpace()); };
    const QString text = TextToPaste().trimmed();
    const std::optional<QString> number =
        Mode() ? std::nullopt : NumberInAmount(WithoutUnit(text, ActiveProperties().DisplayFormat()));
    if (std::ranges::all_of(text, can_be_typed))
        TqvCustomMaskEdit::PasteFromClipboard();
    else if (number && std::ranges::all_of(*number, can_be_typed))
        SetSelText(*number);
    else
        SystemDialogs().Beep();
}

void TqvCustomSpinEdit::ClearSelection() {
    if (!RefusesTyping())
        TqvCustomMaskEdit::ClearSelection();
}

// --- the buttons

void TqvCustomSpinEdit::InitializeViewData(TqvCustomEditViewData& view_data) {
    TqvCustomMaskEdit::InitializeViewData(view_data);
    static_cast<TqvSpinEditViewData&>(view_data).KeyPressedButton = key_pressed_button_;
}

// The timer starts first: whatever ends the spinning during the step, a message box for instance, stops it again.
void TqvCustomSpinEdit::DoButtonDown(int visible_index) {
    TqvCustomMaskEdit::DoButtonDown(visible_index);
    if (key_pressed_button_)
        return;
    spin_timer_.SetInterval(FirstRepeat);
    spin_timer_.SetEnabled(!IsValueReadOnly());
    SpinByPressedButton();
}

void TqvCustomSpinEdit::SpinTimerTick() {
    spin_timer_.SetInterval(NextRepeats);
    SpinByPressedButton();
}

void TqvCustomSpinEdit::SpinByPressedButton() {
    const auto& info = static_cast<const TqvSpinEditViewInfo&>(ViewInfo());
    if (!info.HasButton(info.PressedButton))
        return;
    try {
        DoSpin(info.KindOf(info.PressedButton));
    } catch (...) {
        StopSpin();  // or the error would come again with each tick
        throw;
    }
}

void TqvCustomSpinEdit::StopSpin() {
    const bool was_held = spin_timer_.Enabled();
    if (!std::exchange(key_pressed_button_, std::nullopt) && !was_held)
        return;
    spin_timer_.SetEnabled(false);
    if (TqvCustomEditViewInfo& info = ViewInfo(); info.HasButton(info.PressedButton))
        info.Button(info.PressedButton).State = TqvEditButtonState::Normal;
    SetMouseCapture(false);
    UpdateStateFromCursor();
}

void TqvCustomSpinEdit::MouseDown(MouseButton button, ShiftState shift, int x, int y) {
    if (GetButtonIndexAt({x, y}) < 0)
        StopSpin();
    TqvCustomMaskEdit::MouseDown(button, shift, x, y);
}

void TqvCustomSpinEdit::MouseUp(MouseButton button, ShiftState shift, int x, int y) {
    TqvCustomMaskEdit::MouseUp(button, shift, x, y);
    StopSpin();
}

void TqvCustomSpinEdit::DoUpdateState(TPoint at, MouseButton button, ShiftState shift, bool is_mouse_event) {
    TqvCustomMaskEdit::DoUpdateState(at, button, shift, is_mouse_event);
    if (ViewInfo().PressedButton < 0)
        spin_timer_.SetEnabled(false);
}

void TqvCustomSpinEdit::EditFocusChanged() {
    StopSpin();
    TqvCustomMaskEdit::EditFocusChanged();
}

// --- the wheel

bool TqvCustomSpinEdit::DoMouseWheel(ShiftState shift, int delta, TPoint screen) {
    if (TqvCustomMaskEdit::DoMouseWheel(shift, delta, screen))
        return true;
    if (!Focused() || !IsMouseWheelAllowed(shift))
        return false;
    DoSpin(delta < 0 ? TqvSpinKind::Decrement : TqvSpinKind::Increment);
    return true;
}

}  // namespace kwv
