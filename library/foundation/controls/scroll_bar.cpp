// The values of a scroll bar, its messages and its picture. The mouse: scroll_bar_mouse.cpp.
#include "library/foundation/controls/scroll_bar.h"

#include "platform/controls/published.h"
#include "platform/windows/desk.h"
#include "platform/windows/menu.h"

namespace kwv {

namespace {

void CheckRange(const ScrollBarValues& values) {
    const std::int64_t range = std::int64_t(values.Max) - values.Min;
    if (range < 0 || range < values.PageSize || values.PageSize < 0)
        throw EInvalidOperation(u"Scrollbar property out of range"_tr);
}

}  // namespace

const ClassInfo& TqvScrollBar::Info() {
    static const ClassInfo info =
        DescribeControl<TqvScrollBar>("TqvScrollBar", TWinControl::Info())
            .Hide("Caption")
            .Hide("Color")
            .Hide("Font")
            .Hide("ParentColor")
            .Hide("ParentFont")
            .Property("Kind", &TqvScrollBar::Kind, &TqvScrollBar::SetKind, ScrollBarKind::Horizontal)
            .Field("LargeChange", &TqvScrollBar::LargeChange, 1)
            .Object("LookAndFeel", &TqvScrollBar::LookAndFeel)
            .Property("Max", &TqvScrollBar::Max, &TqvScrollBar::SetMax, 100)
            .Property("Min", &TqvScrollBar::Min, &TqvScrollBar::SetMin, 0)
            .Property("PageSize", &TqvScrollBar::PageSize, &TqvScrollBar::SetPageSize, 0)
            .Property("Position", &TqvScrollBar::Position, &TqvScrollBar::SetPosition, 0)
            .Field("SmallChange", &TqvScrollBar::SmallChange, 1)
            .Field("UnlimitedTracking", &TqvScrollBar::UnlimitedTracking, false)
            .Event("OnChange", &TqvScrollBar::OnChange)
            .Event("OnScroll", &TqvScrollBar::OnScroll);
    return info;
}

TqvScrollBar::TqvScrollBar(TComponent* owner) : TCustomControl(owner) {
    Style.ClickEvents = false;
    Style.DoubleClicks = false;
    Style.Opaque = true;
    SetBounds(0, 0, 121, Desk::Get().Metrics.ScrollBarHeight);
    look_and_feel_.OnChanged = [this](TqvLookAndFeel&, TqvLookAndFeelValues) { Invalidate(); };
    repeat_.SetEnabled(false);
    repeat_.SetOnTimer([this](TPersistent&) { RepeatStep(); });
}

void TqvScrollBar::SetKind(ScrollBarKind value) {
    if (std::exchange(kind_, value) == value)
        return;
    if (!Is(ComponentState::Loading))
        SetBounds(Left(), Top(), Height(), Width());
    Invalidate();
}

// --- values

void TqvScrollBar::SetScrollValues(const ScrollBarValues& values) {
    CheckRange(values);
    const ScrollBarValues before = values_;
    values_ = values;
    values_.Position = std::clamp(values.Position, values.Min, values.Max);
    if (values_ == before)
        return;
    Invalidate();
    if (values_.Position == before.Position)
        return;
    SetEnabled(true);
    Change();
}

// A form may name them in any order: while it is read, they need not fit together yet.
void TqvScrollBar::ChangeValue(int ScrollBarValues::* value, int to) {
    if (Is(ComponentState::Loading)) {
        values_.*value = to;
        return;
    }
    ScrollBarValues values = values_;
    values.*value = to;
    SetScrollValues(values);
}

void TqvScrollBar::Loaded() {
    TCustomControl::Loaded();
    const ScrollBarValues read = std::exchange(values_, {});
    CheckRange(read);
    values_ = read;
    values_.Position = std::clamp(read.Position, read.Min, read.Max);
}

void TqvScrollBar::SetMin(int value) { ChangeValue(&ScrollBarValues::Min, value); }
void TqvScrollBar::SetMax(int value) { ChangeValue(&ScrollBarValues::Max, value); }
void TqvScrollBar::SetPosition(int value) { ChangeValue(&ScrollBarValues::Position, value); }
void TqvScrollBar::SetPageSize(int value) { ChangeValue(&ScrollBarValues::PageSize, value); }

// --- scrolling

void TqvScrollBar::ScrollBy(ScrollCode code) {
    const auto target = [&]() -> std::int64_t {
        switch (code) {
            case ScrollCode::LineUp: return std::int64_t(Position()) - SmallChange;
            case ScrollCode::LineDown: return std::int64_t(Position()) + SmallChange;
            case ScrollCode::PageUp: return std::int64_t(Position()) - LargeChange;
            case ScrollCode::PageDown: return std::int64_t(Position()) + LargeChange;
            case ScrollCode::Top: return Min();
            case ScrollCode::Bottom: return Max();
            default: return Position();
        }
    };
    int position = int(std::clamp<std::int64_t>(target(), Min(), Max()));
    Scroll(code, position);
    SetPosition(std::clamp(position, Min(), Max()));
}

// The handler is held: it may destroy the bar, and itself with it.
void TqvScrollBar::Scroll(ScrollCode code, int& position) { OnScroll(*this, code, position); }

// --- messages

void TqvScrollBar::Dispatch(TMessage& message) {
    const int msg = message.Msg;
    if (msg == CN_HSCROLL || msg == CN_VSCROLL)
        return ScrollBy(ScrollCode(std::clamp<std::int64_t>(message.WParam, SB_LINEUP, SB_ENDSCROLL)));
    TCustomControl::Dispatch(message);
    switch (msg) {
        case WM_CANCELMODE: return EndScrolling();
        case CM_ENABLEDCHANGED: return Enabled() ? void() : EndScrolling();
        case CM_VISIBLECHANGED: return Visible() ? void() : EndScrolling();
        case CM_MOUSEENTER: return pressed_ ? void() : SetHot(Layout().PartAt(Mouse()));
        case CM_MOUSELEAVE: return IsThumbTracked() ? void() : SetHot({});
        default: return;
    }
}

// --- picture

TqvButtonState TqvScrollBar::StateOf(ScrollBarPart part) const {
    if (!Enabled())
        return TqvButtonState::Disabled;
    if (part != hot_ || (part == ScrollBarPart::Thumb && !HasHotTrack()))
        return TqvButtonState::Normal;
    if (pressed_)
        return part == pressed_ ? TqvButtonState::Pressed : TqvButtonState::Normal;
    return Is(ComponentState::Designing) ? TqvButtonState::Normal : TqvButtonState::Hot;
}

ScrollBarLayout TqvScrollBar::Layout() const {
    ScrollBarLayout layout = LayOutScrollBar(kind_, {Width(), Height()}, values_, Enabled(), GetMinThumbnailSize());
    if (IsThumbTracked() && tracking_.ThumbAt)
        layout.MoveThumb(*tracking_.ThumbAt);
    return layout;
}

void TqvScrollBar::Paint(TCanvas& canvas) {
    const ScrollBarLayout layout = Layout();
    DrawScrollBarBackground(canvas, ClientRect());
    for (const ScrollBarPart part : {ScrollBarPart::FirstArrow, ScrollBarPart::SecondArrow, ScrollBarPart::Thumb,
                                     ScrollBarPart::PageBefore, ScrollBarPart::PageAfter})
        if (const TRect rect = layout.BoundsOf(part); !rect.IsEmpty())
            DoDrawScrollBarPart(canvas, rect, part, StateOf(part));
}

void TqvScrollBar::DrawScrollBarBackground(TCanvas& canvas, const TRect& rect) {
    Painter().PaintScrollBarElementDefault(canvas, rect, kind_);
}

void TqvScrollBar::DoDrawScrollBarPart(TCanvas& canvas, const TRect& rect, ScrollBarPart part, TqvButtonState state) {
    Painter().PaintScrollBarElement(canvas, rect, kind_, part, state);
}

}  // namespace kwv
