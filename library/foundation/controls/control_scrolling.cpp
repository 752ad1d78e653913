// The scroll bars of a control: when they show, where they stand, and what they scroll.
//
// A bar takes room, so that showing one may make the other necessary, and a descendant may lay out its content anew
// each time. An update therefore asks until the answers hold. A bar that is needed only while it isn't there would come
// and go for ever: what an update has shown twice it doesn't hide again, it disables it.
#include "library/foundation/controls/control.h"
#include "library/foundation/controls/size_grip.h"
#include "platform/base/scope.h"
#include "platform/windows/desk.h"

namespace kwv {

namespace {

constexpr ScrollBarKind Kinds[] = {ScrollBarKind::Horizontal, ScrollBarKind::Vertical};

constexpr ScrollBarKind OtherKind(ScrollBarKind kind) {
    return kind == ScrollBarKind::Vertical ? ScrollBarKind::Horizontal : ScrollBarKind::Vertical;
}
constexpr bool Includes(ScrollStyle style, ScrollBarKind kind) {
    return style == ScrollStyle::Both ||
           style == (kind == ScrollBarKind::Vertical ? ScrollStyle::Vertical : ScrollStyle::Horizontal);
}
int Thickness(const TqvControlScrollBar& bar) {
    return bar.Kind() == ScrollBarKind::Vertical ? bar.Width() : bar.Height();
}

}  // namespace

// --- the bars

TqvControlScrollBar* TqvControl::ScrollBar(ScrollBarKind kind) const { return scroll_bars_[int(kind)].get(); }

Owned<TqvControlScrollBar> TqvControl::CreateScrollBar(ScrollBarKind) { return MakeOwned<TqvControlScrollBar>(); }

void TqvControl::UpdateScrollBarControls() {
    const bool has_them = size_grip_ != nullptr;
    if (HasScrollBars() == has_them)
        return;
    if (has_them) {
        size_grip_.reset();
        scroll_bars_ = {};
        return;
    }
    for (const ScrollBarKind kind : Kinds) {
        Owned<TqvControlScrollBar> bar = CreateScrollBar(kind);
        bar->SetKind(kind);
        bar->LookAndFeel().SetMaster(&look_and_feel_);
        bar->OnScroll = [this, kind](TqvScrollBar&, ScrollCode code, int& position) {
            if (!Is(ComponentState::Destroying))
                Scroll(kind, code, position);
        };
        bar->SetParent(this);
        scroll_bars_[int(kind)] = std::move(bar);
    }
    size_grip_ = MakeOwned<TqvSizeGrip>();
    size_grip_->LookAndFeel().SetMaster(&look_and_feel_);
    size_grip_->SetParent(this);
}

void TqvControl::FollowSettings(const TMessage& message) {
    if (message.Msg != WM_SETTINGCHANGE || message.WParam != SETTING_METRICS || !size_grip_)
        return;
    const SystemMetrics& metrics = Desk::Get().Metrics;
    ScrollBar(ScrollBarKind::Horizontal)->SetHeight(metrics.ScrollBarHeight);
    ScrollBar(ScrollBarKind::Vertical)->SetWidth(metrics.ScrollBarWidth);
    BoundsChanged();
}

bool TqvControl::IsInternalControl(const TControl& control) const {
    return size_grip_ && (&control == size_grip_.get() || &control == ScrollBar(ScrollBarKind::Horizontal) ||
                          &control == ScrollBar(ScrollBarKind::Vertical));
}

// While the need is worked out, the answer is the one that will hold.
bool TqvControl::IsScrollBarVisible(ScrollBarKind kind) const {
    const TqvControlScrollBar* const bar = ScrollBar(kind);
    return bar && (is_calculating_scroll_bars_ ? bar->Next.Visible : bar->Visible());
}

void TqvControl::SetScrollBars(ScrollStyle value) {
    if (std::exchange(scroll_bar_style_, value) != value)
        BoundsChanged();
}

// --- what they are to show

void TqvControl::SetScrollBarInfo(ScrollBarKind kind, ScrollBarInfo info) {
    info.MayShow &= Includes(scroll_bar_style_, kind);
    if (TqvControlScrollBar* const bar = ScrollBar(kind))
        bar->Prepare(info);
}

void TqvControl::CalculateScrollBars() {
    constexpr int MostPasses = 4;
    if (is_calculating_scroll_bars_)
        return;
    const InScope calculating(is_calculating_scroll_bars_, true);
    const auto visibilities = [this] {
        return std::array{ScrollBar(Kinds[0])->Next.Visible, ScrollBar(Kinds[1])->Next.Visible};
    };
    std::array<bool, 2> was_wanted{};
    for (const auto& bar : scroll_bars_)
        bar->Next.Visible = false;
    for (int pass = 0; pass < MostPasses; ++pass) {
        const std::array before = visibilities();
        InitScrollBarsParameters();
        if (!size_grip_)
            return;
        if (visibilities() == before)
            return HideBarsThatNeedEachOther();
        for (const ScrollBarKind kind : Kinds)
            was_wanted[int(kind)] |= visibilities()[int(kind)];
    }
    for (const ScrollBarKind kind : Kinds)
        if (was_wanted[int(kind)])
            ScrollBar(kind)->Keep();
}

// Two bars that count pixels may each be there only because the other one takes room.
void TqvControl::HideBarsThatNeedEachOther() {
    const auto needs_other = [this](ScrollBarKind kind) {
        const TqvControlScrollBar::State& next = ScrollBar(kind)->Next;
        const int room = next.Values.PageSize + Thickness(*ScrollBar(OtherKind(kind)));
        return next.Visible && next.Enabled && next.MayHide && IsPixelScrollBar(kind) &&
               room > std::int64_t(next.Values.Max) - next.Values.Min;
    };
    if (!std::ranges::all_of(Kinds, needs_other))
        return;
    for (const auto& bar : scroll_bars_)
        bar->Next.Visible = false;
}

void TqvControl::UpdateScrollBars() {
    if (!size_grip_)
        return;
    if (scroll_bar_updates_.IsLocked())
        return scroll_bar_updates_.Changed();
    if (!is_updating_scroll_bars_)
        for (const auto& bar : scroll_bars_)
            bar->TimesShown = 0;
    const InScope updating(is_updating_scroll_bars_, true);
    CalculateScrollBars();

    bool has_changed = false;
    for (const ScrollBarKind kind : Kinds) {
        if (!size_grip_)
            return;
        TqvControlScrollBar& bar = *ScrollBar(kind);
        const bool was_visible = bar.Visible();
        if (was_visible && bar.TimesShown > 1)
            bar.Keep();
        bar.TimesShown += bar.Next.Visible && !was_visible;
        has_changed |= bar.Next.Visible != was_visible;
        bar.Apply();
    }
    if (!size_grip_)
        return;
    if (has_changed)
        return BoundsChanged();  // which comes back here
    size_grip_->SetVisible(IsScrollBarVisible(Kinds[0]) && IsScrollBarVisible(Kinds[1]));
    SetScrollBarsBounds();
    if (NeedsScrollBarsOnTop())
        BringScrollBarsToFront();
}

// --- where they stand

TRect TqvControl::GetScrollBarBounds(ScrollBarKind kind) const {
    const TRect client = GetClientBounds();
    const int thickness = Thickness(*ScrollBar(kind));
    if (kind == ScrollBarKind::Vertical)
        return {client.Right, client.Top, client.Right + thickness, client.Bottom};
    return {client.Left, client.Bottom, client.Right, client.Bottom + thickness};
}

void TqvControl::SetScrollBarsBounds() {
    for (const ScrollBarKind kind : Kinds)
        if (ScrollBar(kind)->Visible())
            ScrollBar(kind)->SetBounds(GetScrollBarBounds(kind));
    const TRect horizontal = ScrollBar(Kinds[0])->BoundsRect(), vertical = ScrollBar(Kinds[1])->BoundsRect();
    if (size_grip_->Visible())
        size_grip_->SetBounds({vertical.Left, horizontal.Top, vertical.Right, horizontal.Bottom});
}

void TqvControl::BringScrollBarsToFront() {
    const auto& controls = Controls();
    const auto is_internal = [this](const TControl* control) { return IsInternalControl(*control); };
    if (controls.size() >= 3 && std::all_of(controls.end() - 3, controls.end(), is_internal))
        return;
    for (const auto& bar : scroll_bars_)
        bar->BringToFront();
    size_grip_->BringToFront();
}

// --- scrolling without the bars

std::optional<ScrollBarKind> TqvControl::GetMouseWheelScrollingKind() const {
    if (IsScrollBarVisible(ScrollBarKind::Vertical))
        return ScrollBarKind::Vertical;
    return {};
}

// Each call is one step of the wheel.
bool TqvControl::DoMouseWheel(ShiftState shift, int delta, TPoint screen) {
    if (TCustomControl::DoMouseWheel(shift, delta, screen))
        return true;
    const std::optional<ScrollBarKind> kind = GetMouseWheelScrollingKind();
    if (!kind)
        return false;
    const bool is_back = delta >= 0;
    const ScrollDirection direction = *kind == ScrollBarKind::Vertical
                                          ? (is_back ? ScrollDirection::Up : ScrollDirection::Down)
                                          : (is_back ? ScrollDirection::Left : ScrollDirection::Right);
    const int lines = Desk::Get().Metrics.WheelScrollLines;
    const bool by_page = lines < 0;
    for (int step = 0; step < (by_page ? 1 : lines); ++step)
        ScrollContent(direction, by_page);
    return true;
}

void TqvControl::ScrollContent(ScrollDirection direction, bool by_page) {
    if (direction == ScrollDirection::None || (!size_grip_ && !CanScrollContentWithoutScrollBars(direction)))
        return;
    const bool is_vertical = direction == ScrollDirection::Up || direction == ScrollDirection::Down;
    const bool is_back = direction == ScrollDirection::Up || direction == ScrollDirection::Left;
    const ScrollBarKind kind = is_vertical ? ScrollBarKind::Vertical : ScrollBarKind::Horizontal;
    const ScrollCode line = is_back ? ScrollCode::LineUp : ScrollCode::LineDown;
    const ScrollCode page = is_back ? ScrollCode::PageUp : ScrollCode::PageDown;
    int position = size_grip_ ? ScrollBar(kind)->Position() : 0;
    Scroll(kind, by_page ? page : line, position);
    Update();
}

}  // namespace kwv
