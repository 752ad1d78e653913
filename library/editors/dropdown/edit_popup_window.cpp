// The size and the place of an editor's popup, and how it opens and closes.
#include "library/editors/dropdown/edit_popup_window.h"

#include "library/base/geometry.h"
#include "library/editors/dropdown/drop_down_edit.h"
#include "library/editors/dropdown/popup_geometry.h"
#include "library/editors/text/lookup_data.h"
#include "library/foundation/popups/open_popups.h"
#include "platform/windows/desk.h"
#include "platform/windows/work_area.h"

namespace kwv {

namespace {

constexpr int QVM_CHARTOFOCUSED = 0x8096;

}  // namespace

TqvCustomEditPopupWindow::TqvCustomEditPopupWindow(TComponent* owner, TqvCustomDropDownEdit& edit)
    : TqvCustomPopupWindow(owner, edit), edit_(edit) {
    Transient = true;
}

// --- size

TSize TqvCustomEditPopupWindow::FrameSize() const {
    const TRect extent = ViewInfo().GetBorderExtent();
    return {extent.Left + extent.Right, extent.Top + extent.Bottom};
}

TSize TqvCustomEditPopupWindow::GetAutoSize() const {
    const TSize content = edit_.GetPopupWindowClientPreferredSize(), frame = FrameSize();
    return {content.Width + frame.Width, content.Height + frame.Height};
}

TSize TqvCustomEditPopupWindow::GetWantedSize() {
    if (ContentAutoSize)
        return GetAutoSize();
    return {PopupWidth > 0 ? PopupWidth : AnchorBounds.Width(), PopupHeight > 0 ? PopupHeight : MinHeight};
}

TSize TqvCustomEditPopupWindow::AtLeastMinSize(TSize size) const {
    const TSize least = GetMinSize(), chosen = ViewInfo().Sizeable ? TSize{MinWidth, MinHeight} : TSize();
    return {std::max({size.Width, least.Width, chosen.Width}), std::max({size.Height, least.Height, chosen.Height})};
}

void TqvCustomEditPopupWindow::CalculateSize() {
    const InScope calculating(is_calculating_size_, true);
    AnchorBounds = edit_.GetPopupWindowRect();
    const TSize size = AtLeastMinSize(GetWantedSize());
    SetBounds(Left(), Top(), size.Width, size.Height);
}

// A shadow may lie over the editor.
TSize TqvCustomEditPopupWindow::GetMaxClientSize() const {
    const TRect owner = GetOwnerScreenBounds();
    const TRect work = Desk::Get().WorkArea(NearestInScaleOf(AnchorControl.Get(), owner.TopLeft()));
    const int shadow = ViewInfo().Shadow ? ContainerShadowWidth : 0;
    TSize room{work.Width(), work.Height()};
    if (OpenDirection == Qt::Vertical)
        room.Height = std::max(work.Bottom - owner.Bottom, owner.Top - work.Top + shadow);
    else
        room.Width = std::max(work.Right - owner.Right, owner.Left - work.Left + shadow) + 1;
    const TSize frame = FrameSize();
    return {room.Width - frame.Width, room.Height - frame.Height};
}

// A list takes only the sizes that show whole rows.
bool TqvCustomEditPopupWindow::CanResize(int& width, int& height) {
    const TSize present{Width(), Height()};
    if (is_calculating_size_ || !ViewInfo().Sizeable || TSize{width, height} == present)
        return true;
    TSize size = AtLeastMinSize({width, height});
    if (TqvCustomTextEditLookupData* const list = edit_.PopupLookupData(); list && size != present) {
        const TSize frame = FrameSize(), limit = GetMaxClientSize();
        TSize content{size.Width - frame.Width, size.Height - frame.Height};
        size = list->CanResizeVisualArea(content, limit.Height, limit.Width)
                   ? AtLeastMinSize({content.Width + frame.Width, content.Height + frame.Height})
                   : present;
    }
    width = size.Width;
    height = size.Height;
    return true;
}

void TqvCustomEditPopupWindow::ApplySize(const TRect& bounds) {
    SetBounds(bounds);
    Relayout();
    edit_.StorePopupSize();
}

// --- place

// The editor may have moved since it was measured.
TRect TqvCustomEditPopupWindow::GetOwnerScreenBounds() const {
    return AnchorControl ? edit_.GetPopupWindowRect().MovedBy(AnchorControl->ClientToScreen({0, 0})) : TRect{};
}

TPoint TqvCustomEditPopupWindow::CalculatePosition() {
    AnchorBounds = edit_.GetPopupWindowRect();
    TPoint at = TqvCustomPopupWindow::CalculatePosition();
    TqvCustomEditPopupWindowViewInfo& info = ViewInfo();
    info.GripCorner = FindGripCorner(RectFromBounds(at.X, at.Y, Width(), Height()),
                                     {GetOwnerScreenBounds(), Desk::Get().WorkArea(at)}, HorzPlacement, VertPlacement);
    if (info.Shadow && IsAtTop(info.GripCorner))
        at.Y += ContainerShadowWidth;  // it is the frame that touches the editor
    return at;
}

bool TqvCustomEditPopupWindow::AdjustsSizeToDesktop() const { return edit_.ActiveProperties().CanShrinkPopup(); }

void TqvCustomEditPopupWindow::FitToDesktopWorkArea(TPoint& at) {
    const InScope calculating(is_calculating_size_, true);
    TqvCustomPopupWindow::FitToDesktopWorkArea(at);
}

void TqvCustomEditPopupWindow::TakePlace() {
    TqvCustomPopupWindow::TakePlace();
    Relayout();
}

// An open one that keeps its size leaves it to the closing rules when it follows its editor.
void TqvCustomEditPopupWindow::Arrange() {
    const TSize before{Width(), Height()};
    CalculateSize();
    if (!IsOpen() || TSize{Width(), Height()} != before)
        TakePlace();
    else
        Relayout();
}

// --- layout

std::unique_ptr<TqvContainerViewInfo> TqvCustomEditPopupWindow::CreateViewInfo() const {
    return std::make_unique<TqvCustomEditPopupWindowViewInfo>();
}

void TqvCustomEditPopupWindow::CalculateViewInfo() {
    ViewInfo().LookAndFeelKind = edit_.PopupLookAndFeel().Kind();
    ViewInfo().Calculate({Width(), Height()});
    UpdateCloseButton();
    UpdateWindowRegion();
}

void TqvCustomEditPopupWindow::Relayout() {
    CalculateViewInfo();
    edit_.PositionPopupWindowChildren(ViewInfo().ClientRect);
    Invalidate();
}

// A window above its editor casts no shadow on it.
void TqvCustomEditPopupWindow::UpdateWindowRegion() {
    const TqvCustomEditPopupWindowViewInfo& info = ViewInfo();
    if (!info.Shadow)
        return ClearShape();
    const TRect frame{0, 0, Width() - ContainerShadowWidth, Height() - ContainerShadowWidth};
    const TRect owner = GetOwnerScreenBounds().MovedBy(-Left(), -Top());
    const TRect on_owner{owner.Left, frame.Bottom, owner.Right - ContainerShadowWidth, Height()};
    SetShape(RegionWithShadow(frame, {}, IsAtTop(info.GripCorner) ? on_owner : TRect()));
}

// --- opening and closing

// The editor's cycle ends even if the window never shows: the editor may have been hidden meanwhile.
void TqvCustomEditPopupWindow::Popup(TWinControl* focused) {
    const AtScopeEnd finalize([this] {
        if (!IsOpen() && !edit_.IsPopupPending())
            Guarded([this] { edit_.DoFinalizePopup(); });
    });
    TqvCustomPopupWindow::Popup(focused);
}

void TqvCustomEditPopupWindow::NotifyShown() {
    Relayout();
    TqvCustomPopupWindow::NotifyShown();
}

void TqvCustomEditPopupWindow::NotifyClosing() {
    CancelResizing();
    TqvCustomPopupWindow::NotifyClosing();
}

void TqvCustomEditPopupWindow::ModalCloseUp() {
    using enum TqvEditCloseUpReason;
    edit_.CloseUp(Result == mrOk ? Accept : Result == mrCancel ? Cancel : None);
}

// --- messages

bool TqvCustomEditPopupWindow::LeavesWheelTo(const TWinControl& turned) const {
    return ControlHasWindow(&edit_, &turned);
}

void TqvCustomEditPopupWindow::PostCharToFocused(QChar key) {
    Desk::Get().Post(*this, QVM_CHARTOFOCUSED, key.unicode());
}

void TqvCustomEditPopupWindow::SendCharToFocused(QChar key) {
    if (Focused())
        Desk::Get().Focus()->Perform(WM_CHAR, key.unicode());
}

void TqvCustomEditPopupWindow::Dispatch(TMessage& message) {
    if (message.Msg == QVM_CHARTOFOCUSED && IsOpen())
        return SendCharToFocused(QChar(char16_t(message.WParam)));
    // As its close button does.
    if (message.Msg == CM_UNUSEDKEY && IsOpen() && IsPopupToggleKey(int(message.WParam), message.Shift)) {
        message.Result = 1;
        if (CloseQuery())
            edit_.CloseUp(TqvEditCloseUpReason::Toggle);
        return;
    }
    if (message.Msg == WM_SETCURSOR && ShowGripCursor(message.At)) {
        message.Result = 1;
        return;
    }
    if (message.Msg == WM_CANCELMODE)
        CancelResizing();
    TqvCustomPopupWindow::Dispatch(message);
}

}  // namespace kwv
