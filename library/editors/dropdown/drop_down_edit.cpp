// A drop-down editor and its window: how that is made, set up and remembered.
#include "library/editors/dropdown/drop_down_edit.h"

#include "library/editors/dropdown/drop_down_view.h"
#include "library/editors/dropdown/edit_popup_window.h"
#include "library/editors/text/lookup_data.h"
#include "library/editors/text/lookup_list.h"
#include "library/editors/view/edit_drawing.h"
#include "platform/base/guard.h"
#include "platform/objects/class_info.h"

namespace kwv {

TqvLookAndFeelData TqvEditPopupControlLookAndFeel::EffectiveValues() const {
    const TqvCustomEditViewInfo& info = edit_.ViewInfo();
    return {ButtonStyleToLookAndFeelKind(info, edit_.Style()), info.IsNative(), edit_.Style().LookAndFeel().SkinName()};
}

// --- life

const ClassInfo& TqvCustomDropDownEdit::Info() {
    static const ClassInfo info("TqvCustomDropDownEdit", &TqvCustomMaskEdit::Info());
    return info;
}

void TqvCustomDropDownEdit::Initialize() {
    TqvCustomMaskEdit::Initialize();
    CreatePopupWindow();
    popup_look_and_feel_.OnChanged = [this](TqvLookAndFeel&, TqvLookAndFeelValues) { PopupLookAndFeelChanged(); };
}

void TqvCustomDropDownEdit::BeforeDestruction() {
    Guarded([this] { EndPopupCycle(); });
    TqvCustomMaskEdit::BeforeDestruction();
}

void TqvCustomDropDownEdit::CreateWnd() {
    TqvCustomMaskEdit::CreateWnd();
    InitializeLookupData();
}

void TqvCustomDropDownEdit::DestroyWnd() {
    Guarded([this] { EndPopupCycle(); });
    TqvCustomMaskEdit::DestroyWnd();
}

void TqvCustomDropDownEdit::ApplyPropertiesChange() {
    is_popup_size_stored_ &= ActiveProperties().PopupSizeable();
    TqvCustomMaskEdit::ApplyPropertiesChange();
    if (HasShownPopupWindow() || IsPopupPending())
        SetupPopupWindow();
}

// What an open popup shows has the editor's font and colours.
void TqvCustomDropDownEdit::StyleChanged(TqvContainerStyle& style) {
    TqvCustomMaskEdit::StyleChanged(style);
    if (HasShownPopupWindow())
        SetupPopupWindow();
}

void TqvCustomDropDownEdit::BiDiModeChanged() {
    TqvCustomMaskEdit::BiDiModeChanged();
    if (popup_window_)
        popup_window_->SetBiDiMode(BiDiMode());
}

// --- the window

void TqvCustomDropDownEdit::CreatePopupWindow() {
    popup_window_ = Properties().GetPopupWindowClass()(this, *this);
    TqvCustomEditPopupWindow& window = *popup_window_;
    window.SetTakesFocus(Properties().PopupCapturesFocus());
    window.SetKeepTopmost(!IsInplace());
    window.Style().LookAndFeel().SetMaster(&Style().LookAndFeel());
    window.SetBiDiMode(BiDiMode());
    window.OnPopupShowing = [this](TPersistent&) { PopupWindowShowing(); };
    window.OnPopupShown = [this](TPersistent&) { PopupWindowShowed(); };
    window.OnCloseQuery = [this](TCustomForm&, bool& can_close) { PopupWindowCloseQuery(can_close); };
    window.OnPopupClosing = [this](TPersistent&) {
        is_popup_closing_ = true;
        PopupWindowClosing();
    };
    window.OnPopupClosed = [this](TPersistent&) { FinishClosing(); };
}

void TqvCustomDropDownEdit::SetupPopupWindow() {
    TqvCustomEditPopupWindow& window = PopupWindow();
    window.SetTakesFocus(ActiveProperties().PopupCapturesFocus());
    InitializeLookupData();
    InitializePopupWindow();
    window.Arrange();
    if (const TCustomForm* const form = GetParentForm(this)) {
        window.SetAlphaBlendValue(form->AlphaBlendValue());
        window.TransparentColor = form->TransparentColor;
    }
}

void TqvCustomDropDownEdit::InitializePopupWindow() {
    const TqvCustomDropDownEditProperties& properties = ActiveProperties();
    const TqvCustomDropDownEditData* const data = properties.PopupSizeable() ? DropDownData() : nullptr;
    TqvCustomEditPopupWindow& window = PopupWindow();
    window.AnchorControl = Parent();
    window.OpenDirection = properties.DropDirection;
    window.HorzPlacement = properties.PopupAlignHorz;
    window.VertPlacement = properties.PopupAlignVert;
    window.ContentAutoSize = properties.PopupAutoSize;
    window.PopupWidth = data ? data->PopupWidth : properties.PopupWidth();
    window.PopupHeight = data ? data->PopupHeight : properties.PopupHeight();
    window.MinWidth = properties.PopupMinWidth();
    window.MinHeight = properties.PopupMinHeight();

    TqvCustomEditPopupWindowViewInfo& frame = window.ViewInfo();
    frame.InnerEdge = properties.PopupClientEdge();
    frame.Sizeable = properties.PopupSizeable();
    frame.SysPanelStyle = properties.PopupSysPanelStyle();
    frame.CloseButton = ActiveStyle().PopupCloseButton();
    frame.PopupBorderStyle = ViewInfo().PopupBorderStyle;
    frame.NativeStyle = ViewInfo().IsNative();
    frame.AddedPainter = ViewInfo().AddedPainter;
    frame.Shadow = ViewInfo().Shadow;
}

TRect TqvCustomDropDownEdit::GetPopupWindowRect() const {
    const TRect& cell = ContentParams.ExternalBorderRect;
    TRect rect = IsInplace() && !cell.IsEmpty() ? cell : GetHotTrackBounds();
    if (ViewInfo().Shadow)
        rect.Right += ContainerShadowWidth;
    return rect.MovedBy(Left(), Top());
}

// --- its content

TqvCustomTextEditLookupData* TqvCustomDropDownEdit::PopupLookupData() const {
    return ActiveProperties().IsLookupListPopup() ? LookupData() : nullptr;
}

void TqvCustomDropDownEdit::InitializeLookupData() {
    if (PopupLookupData() && !Is(ComponentState::Designing))
        LookupData()->InitializeVisualArea(PopupWindow());
}

void TqvCustomDropDownEdit::PositionPopupWindowChildren(const TRect& client) {
    if (PopupLookupData())
        LookupData()->PositionVisualArea(client);
}

TWinControl* TqvCustomDropDownEdit::GetPopupFocusedControl() const {
    if (PopupLookupData() && ActiveProperties().PopupCapturesFocus() && LookupData()->GetListControl())
        return LookupData()->GetListControl();
    return InnerEdit();
}

// --- its size. In place the properties serve a whole column and aren't the editor's to change.

void TqvCustomDropDownEdit::StorePopupSize() {
    TqvCustomDropDownEditProperties& properties = ActiveProperties();
    if (!properties.PopupSizeable())
        return;
    is_popup_size_stored_ = true;
    const TqvCustomEditPopupWindow& window = PopupWindow();
    if (!IsInplace()) {
        properties.SetPopupWidth(window.Width());
        properties.SetPopupHeight(window.Height());
    } else if (TqvCustomDropDownEditData* const data = DropDownData()) {
        data->PopupSizeStored = true;
        data->PopupWidth = window.Width();
        data->PopupHeight = window.Height();
    }
}

std::unique_ptr<TqvCustomEditData> TqvCustomDropDownEdit::CreateEditData() {
    return std::make_unique<TqvCustomDropDownEditData>(*this);
}

void TqvCustomDropDownEdit::HandleClearedEditData() {
    TqvCustomDropDownEditData& data = *DropDownData();
    data.PopupSizeStored = is_popup_size_stored_ = false;
    data.PopupWidth = ActiveProperties().PopupWidth();
    data.PopupHeight = ActiveProperties().PopupHeight();
}

// --- look

TqvContainerStyleValues TqvCustomDropDownEdit::UnpublishedStyleValues() const {
    return TqvCustomMaskEdit::UnpublishedStyleValues() & ~(EditButtonStyleValues | ValueBit(svPopupBorderStyle));
}

void TqvCustomDropDownEdit::InitializeViewData(TqvCustomEditViewData& view_data) {
    TqvCustomMaskEdit::InitializeViewData(view_data);
    auto& own = static_cast<TqvCustomDropDownEditViewData&>(view_data);
    own.PopupShown = HasShownPopupWindow();
    own.HotWhileDroppedDown = hot_while_dropped_down_;
    own.ShowsTypedText = IsFindSelectionShown() && ActiveProperties().FixedListTyping();
}

void TqvCustomDropDownEdit::DoUpdateState(TPoint at, MouseButton button, ShiftState shift, bool is_mouse_event) {
    hot_while_dropped_down_ &= shift.testFlag(Shift::Left);
    TqvCustomMaskEdit::DoUpdateState(at, button, shift, is_mouse_event);
    popup_look_and_feel_.CompareAndNotify();
}

}  // namespace kwv
