#include "library/editors/set/calculator/calc_edit.h"

#include "library/data/values/order.h"
#include "library/editors/description/edit_strings.h"
#include "library/editors/set/numbers/number_text.h"
#include "library/editors/text/thousand_separators.h"
#include "library/foundation/containers/container_published.h"
#include "library/foundation/controls/input.h"
#include "platform/values/formats.h"
#include "platform/windows/dialogs.h"

namespace kwv {

// --- the calculator in the popup

const TqvCustomLookAndFeelPainter& TqvPopupCalculator::GetPainterClass() const {
    return edit_.PopupLookAndFeel().PainterFor({StyleClass::Button});
}

QString TqvPopupCalculator::ComposeDisplayText() const { return edit_.ComposeDisplayText(); }

void TqvPopupCalculator::ShowDisplayText(const QString& text) {
    const auto one_change = edit_.LockChangeEvents();
    if (!edit_.DoEditing())
        return;
    edit_.SetInnerEditDisplayValue(text);
    edit_.SetModified(true);
    shown_ = ComposeDisplayText();
}

void TqvPopupCalculator::Begin() {
    Rescale();
    text_before_ = ComposeDisplayText();
    shown_ = {};
}

// An operand that the program has replaced since isn't the person's.
void TqvPopupCalculator::Finish() {
    if (HasOperationLeft() && ComposeDisplayText() == shown_)
        ExecuteButton(TqvCalcButtonKind::Equal);
}

// "C" belongs to who goes on calculating. By Escape it would leave 0 as the value of an editor that was only looked at.
void TqvPopupCalculator::KeyDown(int& key, ShiftState shift) {
    using enum TqvEditCloseUpReason;
    if (key == VK_ESCAPE)
        return TakeBack(key, shift);
    TqvCustomCalculator::KeyDown(key, shift);
    if (key == VK_TAB)
        edit_.KeyDown(key, shift);
    else if (key == VK_RETURN || IsPopupToggleKey(key, shift))
        HidePopup(key == VK_RETURN ? Accept : Toggle);
    else if (key == VK_INSERT && shift.testFlag(Shift::Shift))
        PasteFromClipboard();
    else if (key == VK_INSERT && shift.testFlag(Shift::Ctrl))
        CopyToClipboard();
}

void TqvPopupCalculator::TakeBack(int& key, ShiftState shift) {
    TqvControl::KeyDown(key, shift);
    if (key != VK_ESCAPE || IsReleased())
        return;
    if (ComposeDisplayText() != text_before_)
        ShowDisplayText(text_before_);
    Rescale();  // forgets the operation that waits
    HidePopup(TqvEditCloseUpReason::Cancel);
}

void TqvPopupCalculator::KeyPress(QChar& key) {
    TqvCustomCalculator::KeyPress(key);
    if (key == u'=' && edit_.ActiveProperties().QuickClose)
        HidePopup(TqvEditCloseUpReason::Accept);
}

// --- the editor

const ClassInfo& TqvCustomCalcEdit::Info() {
    static const ClassInfo info("TqvCustomCalcEdit", &TqvCustomPopupEdit::Info());
    return info;
}

const ClassInfo& TqvCalcEdit::Info() {
    using Own = TqvCalcEdit;
    static const ClassInfo info = DescribeContainer<Own>("TqvCalcEdit", TqvCustomCalcEdit::Info())
                                      .Field("BeepOnEnter", &Own::BeepOnEnter, true)
                                      .Property("Value", &Own::Value, &Own::SetValue)
                                      .Stored(&Own::IsValueStored);
    return info;
}

void TqvCustomCalcEdit::Initialize() {
    calculator_ = Create<TqvPopupCalculator>(this, *this);
    calculator_->Transient = true;
    calculator_->SetAutoFontSize(false);
    calculator_->OnHidePopup = [this](TPersistent&, TqvEditCloseUpReason reason) { ClosePopupWithReason(reason); };
    TqvCustomPopupEdit::Initialize();
    SetValue(0);
}

// The settings may be a repository item's, which other editors with calculators of their own share.
void TqvCustomCalcEdit::OfferCalculator() {
    TqvCustomCalcEditProperties& properties = ActiveProperties();
    const auto silence = properties.Silently();
    properties.SetPopupControl(calculator_);
}

void TqvCustomCalcEdit::ApplyPropertiesChange() {
    if (DroppedDown() || IsPopupPending())
        OfferCalculator();
    calculator_->BeepOnError = ActiveProperties().BeepOnError;
    calculator_->HasThousands = ActiveProperties().UsesThousandSeparator(Synchronizing::No);
    calculator_->SetPrecision(ActiveProperties().Precision());
    TqvCustomPopupEdit::ApplyPropertiesChange();
}

// --- value

double TqvCustomCalcEdit::Value() const { return IsSoftNullVariant(EditValue()) ? 0 : EditValue().ToDouble(); }

Variant TqvCustomCalcEdit::ValueOfText(const QString& text) const {
    const bool has_separators = ActiveProperties().UsesThousandSeparator(Synchronizing::No);
    const bool is_plain = std::ranges::none_of(text.trimmed(), IsThousandSeparator);
    const std::optional<long double> number = has_separators || is_plain ? ReadEnteredNumber(text) : std::nullopt;
    return number ? Variant(double(*number)) : Variant::Null();
}

Variant TqvCustomCalcEdit::ConvertDisplayValueToEditValue(const Variant& display_value, EditFocus) {
    return ValueOfText(PlainText(display_value));
}

Variant TqvCustomCalcEdit::GetEditingValue() const { return ValueOfText(ComposeDisplayText()); }

// A minus that stands alone can be typed, as the beginning of a number. It may also have been meant for something else,
// and must not empty the value.
void TqvCustomCalcEdit::ValidateDisplayValue(TqvEditValidation& validation) {
    const QString text = PlainText(validation.DisplayValue);
    validation.Error |= !text.trimmed().isEmpty() && ValueOfText(text).IsNull();
    TqvCustomPopupEdit::ValidateDisplayValue(validation);
}

// --- typing

void TqvCustomCalcEdit::KeyPress(QChar& key) {
    key = typed_number_.Press(*this, key, {.HasThousands = calculator_->HasThousands});
    if (IsPrintableChar(key) && !IsValidChar(key)) {
        key = {};
        if (ActiveProperties().BeepOnError)
            SystemDialogs().Beep();
    }
    if (!key.isNull())
        TqvCustomPopupEdit::KeyPress(key);
}

bool TqvCustomCalcEdit::IsValidChar(QChar key) const {
    const QString text = ComposeDisplayText().replace(SelStart(), SelLength(), key);
    return IsNumericInputChar(key, NumberInput::Scientific) && (text == u"-" || ReadEnteredNumber(text));
}

void TqvCustomCalcEdit::PasteFromClipboard() {
    if (const QString text = ClipboardText(); !text.isEmpty() && DoEditing())
        calculator_->Paste(WithoutUnit(text, ActiveProperties().DisplayFormat()));
}

// --- the popup

bool TqvCustomCalcEdit::CanDropDown() const {
    return !ActiveProperties().ReadOnly() && DataBinding().IsDataAvailable();
}

void TqvCustomCalcEdit::CreatePopupWindow() {
    TqvCustomPopupEdit::CreatePopupWindow();
    PopupWindow().RunsMessageLoop = false;
}

void TqvCustomCalcEdit::DoInitPopup() {
    TqvCustomPopupEdit::DoInitPopup();
    OfferCalculator();
}

void TqvCustomCalcEdit::InitializePopupWindow() {
    TqvCustomPopupEdit::InitializePopupWindow();
    calculator_->BeepOnError = ActiveProperties().BeepOnError;
    calculator_->SetFont(GetActiveDisplayFont());
    if (!DroppedDown())
        calculator_->Begin();
}

void TqvCustomCalcEdit::PopupWindowClosing() {
    Guarded([this] { calculator_->Finish(); });
    TqvCustomPopupEdit::PopupWindowClosing();
}

void TqvCustomCalcEdit::PopupWindowClosed() {
    if (ComposeDisplayText() == EditString("sqvSCalcError")) {
        const auto by_person = AsUserAction();
        Guarded([this] { SetValue(0); });
    }
    if (ActiveProperties().AutoSelect())
        SelectAll();
    else
        SetSelStart(int(ComposeDisplayText().size()));
    TqvCustomPopupEdit::PopupWindowClosed();
}

}  // namespace kwv
