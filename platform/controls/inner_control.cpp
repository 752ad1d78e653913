#include "platform/controls/inner_control.h"

#include "platform/windows/desk.h"

namespace kwv {

namespace {

constexpr int FrameWidth = 2;

}  // namespace

void TInnerControl::SetHasFrame(bool value) {
    if (std::exchange(has_frame_, value) == value)
        return;
    Invalidate();
    Perform(WM_NCCALCSIZE);
}

TRect TInnerControl::FrameInset() const {
    const SystemMetrics& metrics = Desk::Get().Metrics;
    const int frame = has_frame_ ? FrameWidth : 0;
    return {frame, frame, frame + (has_vertical_strip_ ? metrics.ScrollBarWidth : 0),
            frame + (has_horizontal_strip_ ? metrics.ScrollBarHeight : 0)};
}

void TInnerControl::PaintFrame(TCanvas& canvas) {
    TRect inside{0, 0, Width(), Height()};
    if (has_frame_)
        inside = canvas.DrawEdge(inside, EdgeStyle::Sunken);
    const TRect client = ClientRect().MovedBy(inside.TopLeft());
    canvas.FillRect({client.Right, inside.Top, inside.Right, inside.Bottom}, clBtnFace);
    canvas.FillRect({inside.Left, client.Bottom, inside.Right, inside.Bottom}, clBtnFace);
}

// One strip takes room from the other's side, so it may need the other.
void TInnerControl::UpdateStrips() {
    const TRect before = FrameInset();
    has_horizontal_strip_ = has_vertical_strip_ = false;
    for (int round = 0; round < 2; ++round) {
        has_vertical_strip_ |= NeedsStrip(ScrollBarKind::Vertical);
        has_horizontal_strip_ |= NeedsStrip(ScrollBarKind::Horizontal);
    }
    if (FrameInset() != before) {
        Invalidate();
        Perform(WM_NCCALCSIZE);
    }
    CheckStrips();
}

void TInnerControl::CheckStrips() {
    const std::array strips{Strip(ScrollBarKind::Horizontal), Strip(ScrollBarKind::Vertical)};
    if (std::exchange(known_strips_, strips) != strips)
        StripsChanged();
}

ScrollStrip TInnerControl::Strip(ScrollBarKind kind) const {
    const bool is_vertical = kind == ScrollBarKind::Vertical;
    const TRect client = ClientRect(), inset = FrameInset();
    const int frame = has_frame_ ? FrameWidth : 0;
    const TRect strip = is_vertical ? TRect{client.Right, 0, client.Right + inset.Right - frame, client.Bottom}
                                    : TRect{0, client.Bottom, client.Right, client.Bottom + inset.Bottom - frame};
    const TPoint corner = ClientToScreen({strip.Left, strip.Top});
    const ScrollValues values = Scrolled(kind);
    return {.Visible = is_vertical ? has_vertical_strip_ : has_horizontal_strip_,
            .Enabled = Enabled() && values.CanChange(),
            .Bounds = strip.MovedBy(corner.X - strip.Left, corner.Y - strip.Top),
            .Values = values};
}

// Scroll bars may have another width now, and so the strips that are kept free for them.
void TInnerControl::Dispatch(TMessage& message) {
    TCustomControl::Dispatch(message);
    if (message.Msg != WM_SETTINGCHANGE || message.WParam != SETTING_METRICS)
        return;
    Invalidate();
    Perform(WM_NCCALCSIZE);
    CheckStrips();
}

void TInnerControl::DefaultHandler(TMessage& message) {
    switch (message.Msg) {
        case WM_HSCROLL:
            message.Result = Scrolled(ScrollBarKind::Horizontal).CanChange();
            return Scroll(ScrollBarKind::Horizontal, int(message.WParam), int(message.LParam));
        case WM_VSCROLL: return Scroll(ScrollBarKind::Vertical, int(message.WParam), int(message.LParam));
        case WM_MOUSEWHEEL: {
            const ScrollValues values = Scrolled(ScrollBarKind::Vertical);
            const int lines = Desk::Get().Metrics.WheelScrollLines;
            const int step = lines < 0 ? values.Page : lines * ScrollStep(ScrollBarKind::Vertical);
            message.Result = values.CanChange();
            if (values.CanChange())
                ScrollTo(ScrollBarKind::Vertical, values.Position + (message.WParam > 0 ? -step : step));
            return;
        }
        default: return TCustomControl::DefaultHandler(message);
    }
}

void TInnerControl::Scroll(ScrollBarKind kind, int code, int position) {
    const ScrollValues values = Scrolled(kind);
    switch (code) {
        case SB_LINEUP: return ScrollTo(kind, values.Position - ScrollStep(kind));
        case SB_LINEDOWN: return ScrollTo(kind, values.Position + ScrollStep(kind));
        case SB_PAGEUP: return ScrollTo(kind, values.Position - values.Page);
        case SB_PAGEDOWN: return ScrollTo(kind, values.Position + values.Page);
        case SB_THUMBPOSITION:
        case SB_THUMBTRACK: return ScrollTo(kind, position);
        case SB_TOP: return ScrollTo(kind, values.Minimum);
        case SB_BOTTOM: return ScrollTo(kind, values.Maximum);
        default: return;
    }
}

}  // namespace kwv
