#include "library/editors/dropdown/popup_edit.h"

#include "library/editors/description/edit_errors.h"
#include "library/editors/description/edit_strings.h"
#include "library/editors/description/published_settings.h"
#include "library/foundation/containers/container_published.h"
#include "library/foundation/popups/open_popups.h"

namespace kwv {

// --- the settings

const ClassInfo& TqvCustomPopupEditProperties::Info() {
    using Own = TqvCustomPopupEditProperties;
    static const ClassInfo info =
        Unpublished(Describe<Own>("TqvCustomPopupEditProperties", TqvCustomDropDownEditProperties::Info())
                        .Reference("PopupControl", &Own::PopupControl, &Own::SetPopupControl));
    return info;
}

// The minimum sizes come before the sizes that they limit.
const ClassInfo& TqvPopupEditProperties::Info() {
    // clang-format off
    static const ClassInfo info = Publishing<TqvPopupEditProperties>(
        "TqvPopupEditProperties", TqvCustomPopupEditProperties::Info(), {
        "Alignment", "AssignedValues", "AutoSelect", "BeepOnError", "ButtonGlyph", "CaseInsensitive", "CharCase",
        "ClearKey", "EchoMode", "HideSelection", "IgnoreMaskBlank", "ImeMode", "ImeName", "ImmediateDropDown",
        "ImmediatePopup", "IncrementalSearch", "LookupItems", "LookupItemsSorted", "MaskKind", "EditMask", "MaxLength",
        "OEMConvert", "PasswordChar", "PopupAlignment", "PopupAutoSize", "PopupClientEdge", "PopupControl",
        "PopupMinHeight", "PopupMinWidth", "PopupHeight", "PopupWidth", "PopupSizeable", "PopupSysPanelStyle",
        "ReadOnly", "UseLeftAlignmentOnEditing", "ValidateOnEnter",
        "OnChange", "OnCloseQuery", "OnCloseUp", "OnEditValueChanged", "OnInitPopup", "OnPopup", "OnValidate"});
    // clang-format on
    return info;
}

TqvCustomPopupEditProperties::TqvCustomPopupEditProperties(TPersistent* owner)
    : TqvCustomDropDownEditProperties(owner) {
    const auto silence = Silently();
    SetPopupMinWidth(100);
    SetPopupMinHeight(100);
    SetPopupWidth(250);
    SetPopupHeight(200);
    SetPopupSizeable(true);
    notificator_.OnComponentFreed = [this](TComponent&) { Changed(); };
}

TqvPopupEditProperties::TqvPopupEditProperties(TPersistent* owner) : TqvCustomPopupEditProperties(owner) {
    ImmediatePopup = true;
}

void TqvCustomPopupEditProperties::AssignSettings(const TqvCustomEditProperties& source) {
    TqvCustomDropDownEditProperties::AssignSettings(source);
    if (const auto* const other = dynamic_cast<const TqvCustomPopupEditProperties*>(&source))
        SetPopupControl(other->PopupControl());
}

void TqvCustomPopupEditProperties::SetPopupControl(TControl* value) {
    if (popup_control_ == value)
        return;
    notificator_.RemoveSender(PopupControl());
    popup_control_ = value;
    notificator_.AddSender(value);
    Changed();
}

TqvCustomEditClass TqvCustomPopupEditProperties::GetEditorClass() const { return EditOf<TqvPopupEdit>::Create; }

TqvCustomEditPopupWindowClass TqvCustomPopupEditProperties::GetPopupWindowClass() const {
    return PopupWindowOf<TqvPopupEditPopupWindow>;
}

// --- the editor

const ClassInfo& TqvCustomPopupEdit::Info() {
    static const ClassInfo info("TqvCustomPopupEdit", &TqvCustomDropDownEdit::Info());
    return info;
}

const ClassInfo& TqvPopupEdit::Info() {
    static const ClassInfo info = DescribeContainer<TqvPopupEdit>("TqvPopupEdit", TqvCustomPopupEdit::Info())
                                      .Field("BeepOnEnter", &TqvPopupEdit::BeepOnEnter, true)
                                      .Property("Text", &TqvPopupEdit::Text, &TqvPopupEdit::SetText)
                                      .Hide("EditValue");
    return info;
}

void TqvCustomPopupEdit::ApplyPropertiesChange() {
    if (borrowed_ && (!ShownControl() || ShownControl() != ActiveProperties().PopupControl()))
        EndPopupCycle();
    TqvCustomDropDownEdit::ApplyPropertiesChange();
}

void TqvCustomPopupEdit::ClosePopupWithReason(TqvEditCloseUpReason reason) {
    if (!HasShownPopupWindow())
        return;
    SetCloseReason(reason);
    PopupWindow().PostCloseUp();
}

// --- borrowing the control

void TqvCustomPopupEdit::CheckPopupControl() const {
    const TControl* const control = ActiveProperties().PopupControl();
    if (control == &PopupWindow() || ControlHasWindow(control, this))
        throw EqvEditError(EditString("qvSEditPopupCircularReferencingError"));
}

void TqvCustomPopupEdit::DoInitPopup() {
    CheckPopupControl();
    TqvCustomDropDownEdit::DoInitPopup();
}

// OnInitPopup may have chosen the control. If editors share it, another one may still have it.
void TqvCustomPopupEdit::SavePopupControlData() {
    CheckPopupControl();
    TControl* const control = ActiveProperties().PopupControl();
    if (!control)
        return;
    const auto* const holder = dynamic_cast<const TqvPopupEditPopupWindow*>(control->Parent());
    if (holder && holder != &PopupWindow())
        holder->Edit().SetDroppedDown(false);
    // Its letters stay as large as they are where it stands.
    PopupWindow().SetFont((control->Parent() ? control->Parent() : Parent())->Font());
    borrowed_.emplace(*control).MoveTo(PopupWindow());
}

void TqvCustomPopupEdit::RestorePopupControl() {
    if (const std::optional<BorrowedControl> borrowed = std::exchange(borrowed_, std::nullopt))
        borrowed->GiveBack();
}

void TqvCustomPopupEdit::DoFinalizePopup() {
    Guarded([this] { RestorePopupControl(); });
    TqvCustomDropDownEdit::DoFinalizePopup();
}

// --- the control in the window

// What its handlers set in the editor of a cell is the person's choice, and stored like a typed value.
void TqvPopupEditPopupWindow::RunUntilClosed() {
    const auto by_person = Edit().AsUserAction(Edit().IsInplace() || Edit().IsUserAction());
    const auto answer = Edit().AwaitAnswer();
    TqvCustomEditPopupWindow::RunUntilClosed();
}

void TqvCustomPopupEdit::SetupPopupWindow() {
    if (!borrowed_)
        SavePopupControlData();
    TqvCustomDropDownEdit::SetupPopupWindow();
    if (TControl* const control = ShownControl())
        control->SetAlign(Align::Client);
}

TSize TqvCustomPopupEdit::GetPopupWindowClientPreferredSize() {
    const TControl* const control = ShownControl();
    return control ? TSize{control->Width(), control->Height()} : TSize();
}

void TqvCustomPopupEdit::PositionPopupWindowChildren(const TRect& client) {
    if (TControl* const control = ShownControl())
        control->SetBounds(client);
}

// A panel has no use for keys: they go to the first control on it.
TWinControl* TqvCustomPopupEdit::GetPopupFocusedControl() const {
    auto* const control = dynamic_cast<TWinControl*>(ActiveProperties().PopupControl());
    if (!control || control->TabStop())
        return control;
    TWinControl* const first = control->FindNextControl(nullptr, true, true, false);
    return first ? first : control;
}

}  // namespace kwv
