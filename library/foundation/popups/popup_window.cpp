#include "library/foundation/popups/popup_window.h"

#include "library/base/geometry.h"
#include "platform/windows/desk.h"
#include "platform/windows/work_area.h"

namespace kwv {

namespace {

using enum TqvPopupPlacement;

// What a rectangle covers of one axis.
struct Extent {
    int From, To;
};

// Where a popup of this size begins.
int StartOf(TqvPopupPlacement placement, int size, Extent anchor, bool opens_along) {
    switch (placement) {
        case Start: return opens_along ? anchor.From - size : anchor.From;
        case Center: return (anchor.From + anchor.To - size) / 2;
        case End: break;
    }
    return opens_along ? anchor.To : anchor.To - size;
}

// It changes sides when it doesn't fit here and there is more room over there.
TqvPopupPlacement BetterSide(TqvPopupPlacement placement, int size, Extent anchor, Extent work) {
    const int before = anchor.From - work.From, behind = work.To - anchor.To;
    if (placement == End && size > behind && before > behind)
        return Start;
    if (placement == Start && size > before && before <= behind)
        return End;
    return placement;
}

// The point of the anchor whose screen counts. Behind its last pixel the next screen may begin.
int EdgeOf(TqvPopupPlacement placement, Extent anchor) {
    const int last = std::max(anchor.From, anchor.To - 1);
    return placement == Start ? anchor.From : placement == End ? last : (anchor.From + anchor.To) / 2;
}

}  // namespace

TqvPopupWindow::TqvPopupWindow(TComponent* owner) : TCustomForm(owner) {
    SetKind(WindowKind::Popup);
    SetStaysOnTop(true);
}

void TqvPopupWindow::Popup() {
    InitPopup();
    if (!IsReleased())
        CalculateSize();
    if (IsReleased())
        return;
    const TPoint at = CalculatePosition();
    SetBounds(at.X, at.Y, Width(), Height());
    if (!IsReleased())
        Show();
}

void TqvPopupWindow::InitPopup() {
    if (AnchorControl)
        SetFont(AnchorControl->Font());
}

TRect TqvPopupWindow::GetOwnerScreenBounds() const {
    const TPoint origin = AnchorControl ? AnchorControl->ClientToScreen({0, 0}) : TPoint{};
    return AnchorBounds.MovedBy(origin);
}

TPoint TqvPopupWindow::CalculatePosition() {
    const TRect anchor = GetOwnerScreenBounds();
    const Extent across{anchor.Left, anchor.Right}, down{anchor.Top, anchor.Bottom};
    const TPoint edge =
        NearestInScaleOf(AnchorControl.Get(), {EdgeOf(HorzPlacement, across), EdgeOf(VertPlacement, down)});
    const TRect work = Desk::Get().WorkArea(edge);

    const bool opens_down = OpenDirection == Qt::Vertical;
    const auto horizontal =
        opens_down ? HorzPlacement : BetterSide(HorzPlacement, Width(), across, {work.Left, work.Right});
    const auto vertical =
        opens_down ? BetterSide(VertPlacement, Height(), down, {work.Top, work.Bottom}) : VertPlacement;
    const TPoint at{StartOf(horizontal, Width(), across, !opens_down), StartOf(vertical, Height(), down, opens_down)};
    TPoint inside = MoveRectIntoWorkArea(RectFromBounds(at.X, at.Y, Width(), Height()), edge).TopLeft();

    // One that shrinks stays beside its anchor instead of covering it.
    if (AdjustsSizeToDesktop() && opens_down && vertical != Center)
        inside.Y = at.Y;
    if (AdjustsSizeToDesktop() && !opens_down && horizontal != Center)
        inside.X = at.X;
    return inside;
}

void TqvPopupWindow::CalculateSize() {
    if (!SizeToChildren || ControlCount() == 0)
        return;
    const int border = GetBorderWidth();
    const std::vector<WeakLink<TControl>> children(Controls().begin(), Controls().end());
    TSize content;
    for (const auto& child : children) {
        if (!child)
            continue;
        const bool is_shifted = std::ranges::count(shifted_, child.Get()) > 0;
        const int by = border - (is_shifted ? shift_ : 0);
        const TRect place = child->BoundsRect().MovedBy(by, by);
        child->SetBounds(place);
        if (IsReleased())
            return;
        content = {std::max(content.Width, place.Right), std::max(content.Height, place.Bottom)};
    }
    shifted_.assign(Controls().begin(), Controls().end());
    shift_ = border;
    SetBounds(Left(), Top(), content.Width + border, content.Height + border);
}

void TqvPopupWindow::ControlsChanged(TControl& control, bool inserted) {
    std::erase(shifted_, &control);
    TCustomForm::ControlsChanged(control, inserted);
}

// --- frame

int TqvPopupWindow::GetBorderWidth() const {
    constexpr int Widths[] = {0, 1, 1, 2};
    return Widths[std::size_t(FrameStyle)] + FrameGap;
}

TRect TqvPopupWindow::GetClientBounds() const { return ClientRect().Inflated(-GetBorderWidth(), -GetBorderWidth()); }

void TqvPopupWindow::DrawFrame(TCanvas& canvas) {
    const TRect rect = ClientRect();
    switch (FrameStyle) {
        case TqvPopupFrameStyle::None: return;
        case TqvPopupFrameStyle::Line: canvas.Brush.Color = FrameLineColor; return canvas.FrameRect(rect);
        case TqvPopupFrameStyle::Raised: canvas.DrawEdge(rect, EdgeStyle::RaisedInner); return;
        case TqvPopupFrameStyle::DoubleRaised:
            canvas.DrawEdge(canvas.DrawEdge(rect, EdgeStyle::RaisedOuter), EdgeStyle::RaisedInner);
    }
}

void TqvPopupWindow::Dispatch(TMessage& message) {
    TCustomForm::Dispatch(message);
    if (IsReleased())
        return;
    if (message.Msg == CM_VISIBLECHANGED)
        VisibleChanged();
    if (message.Msg == WM_ACTIVATE && message.WParam == 0)
        ActivationLost();
}

}  // namespace kwv
