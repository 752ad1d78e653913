// How an editor is laid out and painted: by the same view data and view info as a cell that has no editor.
#include "library/editors/control/custom_edit.h"
#include "library/editors/view/edit_view_data.h"
#include "library/foundation/drawing/measuring_canvas.h"
#include "platform/controls/edit.h"
#include "platform/windows/desk.h"
#include "platform/windows/enabled_in_effect.h"
#include "platform/windows/under_pointer.h"

namespace kwv {

// --- The view's classes

TqvCustomEditViewInfo& TqvCustomEdit::ViewInfo() const {
    return static_cast<TqvCustomEditViewInfo&>(TqvCustomEditContainer::ViewInfo());
}

std::unique_ptr<TqvContainerViewInfo> TqvCustomEdit::CreateViewInfo() const { return properties_->CreateViewInfo(); }

std::unique_ptr<TqvCustomEditViewData> TqvCustomEdit::CreateViewData() {
    std::unique_ptr<TqvCustomEditViewData> view_data = ActiveProperties().CreateViewData(ActiveStyle(), placement_);
    view_data->Edit = this;
    if (IsInplace())
        view_data->ContentParams = ContentParams;
    InitializeViewData(*view_data);
    return view_data;
}

void TqvCustomEdit::InitializeViewData(TqvCustomEditViewData& view_data) {
    const auto if_visible = [this](ScrollBarKind kind) { return IsScrollBarVisible(kind) ? ScrollBar(kind) : nullptr; };
    view_data.Enabled = IsEnabledInEffect(*this);
    view_data.Focused = Focused();
    view_data.ReadOnly = IsValueReadOnly();
    view_data.IsDesigning = Is(ComponentState::Designing);
    view_data.HScrollBar = if_visible(ScrollBarKind::Horizontal);
    view_data.VScrollBar = if_visible(ScrollBarKind::Vertical);
    view_data.InnerEdit = inner_edit_;
    view_data.Position = InplacePosition;
}

void TqvCustomEdit::InitializeContentParams() {
    ContentParams = properties_->CreateViewData(Style(), placement_)->ContentParams;
}

// --- Layout

void TqvCustomEdit::CalculateViewInfoAt(const EditMouse& mouse) {
    MeasuringCanvas measuring;
    CreateViewData()->ComputeLayout(measuring, ClientRect(), mouse, ViewInfo());
}

void TqvCustomEdit::CalculateViewInfoAtCursor() {
    const Desk& desk = Desk::Get();
    EditMouse mouse{.Held = desk.Shift()};
    if (IsUnderPointer(*this))
        mouse.At = ScreenToClient(desk.Pointer());
    CalculateViewInfoAt(mouse);
}

// Most moves of the mouse change nothing, so their picture is compared with the one before.
void TqvCustomEdit::DoUpdateState(TPoint at, MouseButton button, ShiftState shift, bool is_mouse_event) {
    const EditMouse mouse{at, button, shift, is_mouse_event};
    TqvCustomEditViewInfo& info = ViewInfo();
    std::unique_ptr<TqvCustomEditViewInfo> before;
    if (is_mouse_event) {
        before = properties_->CreateViewInfo();
        before->Assign(info);
    }
    if (!MouseCapture())
        pressed_button_ = -1;
    info.SaveLastState();
    CalculateViewInfoAt(mouse);

    const TRect covered = InnerEditDisplaysValue() && inner_edit_ ? inner_edit_->BoundsRect() : TRect();
    const bool has_changed = info.RepaintEx(*this, covered, before.get());
    if (before && !has_changed)
        return;
    SyncInnerControlAppearance();
    AlignInnerControl();
    CalculateViewInfoAt(mouse);
    UpdateWindowRegion();
}

// Without a window there is no state to update, but the size is right all the same.
void TqvCustomEdit::RefreshLayout() {
    if (HandleAllocated())
        UpdateStateFromCursor();
    else
        TakeAutoSize();
}

void TqvCustomEdit::StyleChanged(TqvContainerStyle& style) {
    TqvCustomEditContainer::StyleChanged(style);
    if (!HandleAllocated())
        TakeAutoSize();
}

// --- What the container asks

void TqvCustomEdit::SyncInnerControlAppearance() {
    if (!inner_edit_)
        return;
    TFont font = GetActiveDisplayFont();
    font.Color = ViewInfo().TextColor;
    inner_edit_->SetColor(ViewInfo().BackgroundColor);
    inner_edit_->SetFont(font);
}

bool TqvCustomEdit::IsNativeStyle() const { return properties_->CreateViewData(Style(), placement_)->NativeStyle; }

TColor TqvCustomEdit::GetBackgroundColor() const {
    return HandleAllocated() ? ViewInfo().BackgroundColor : TqvCustomEditContainer::GetBackgroundColor();
}

TRect TqvCustomEdit::GetBorderExtent() const {
    const TRect &outer = ViewInfo().Bounds, &inner = ViewInfo().BorderRect;
    return {inner.Left - outer.Left, inner.Top - outer.Top, outer.Right - inner.Right, outer.Bottom - inner.Bottom};
}

// --- Painting

void TqvCustomEdit::SetTransparent(bool value) {
    if (std::exchange(transparent_, value) == value)
        return;
    TControl::Style.Opaque = !value;
    UpdateStateFromCursor();
}

void TqvCustomEdit::Paint(TCanvas& canvas) {
    if (IsPaintCopy())
        PaintCopy(canvas);
    else
        TqvCustomEditContainer::Paint(canvas);
}

void TqvCustomEdit::PaintCopy(TCanvas& canvas) {
    const std::unique_ptr<TqvCustomEditViewInfo> info = properties_->CreateViewInfo();
    info->Edit = this;
    const std::unique_ptr<TqvCustomEditViewData> view_data = CreateViewData();
    view_data->EditValueToDrawValue(canvas, binding_->GetStoredValue(), *info);
    view_data->ComputeLayout(canvas, ClientRect(), {}, *info);
    info->Paint(canvas);
    KeepInnerEditOutOfCopies();
}

// It holds the text of another record, and would paint that over the copy.
void TqvCustomEdit::KeepInnerEditOutOfCopies() {
    if (!inner_edit_ || inner_edit_filter_)
        return;
    inner_edit_filter_ = Desk::Get().AddProcedure(*inner_edit_, [this](TMessage& message, const auto& next) {
        const bool paints = message.Msg == WM_ERASEBKGND || message.Msg == WM_PAINT;
        if (!paints || !IsPaintCopy())
            next(message);
    });
}

}  // namespace kwv
