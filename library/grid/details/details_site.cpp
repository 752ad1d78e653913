#include "library/grid/details/details_site.h"

#include "library/base/geometry.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/details/level_options.h"
#include "library/grid/details/level_tab_control.h"
#include "library/grid/view/grid_painter.h"
#include "library/grid/view/grid_view.h"
#include "library/grid/view/site.h"
#include "platform/base/scope.h"

namespace kwv {

using Own = TqvCustomGridDetailsSiteViewInfo;

TqvCustomGridView* Own::GetActiveGridView() {
    if (!view_) {
        view_.emplace();  // a handler that is reached on the way may ask again
        view_.emplace(FindActiveGridView());
        StopIfOutdated();
    }
    TqvCustomGridView* const view = view_->Get();
    return view && !view->IsDestroying() ? view : nullptr;
}

// --- its size

TSize Own::GetNonClientSize() {
    PrepareTabs();
    return {tabs_size_->Width + 2 * GetFrameWidth(), tabs_size_->Height + 2 * GetFrameWidth()};
}

int Own::GetWidth() {
    const int least = GetMinWidth(), most = std::max(GetMaxWidth(), 0);
    if (least >= most)
        return most;
    const TSize around = GetNonClientSize();
    TqvCustomGridView* const view = GetActiveGridView();
    const TSize room{most - around.Width, GetMaxHeight() - around.Height};
    int width = around.Width + (view ? view->ViewInfo().CalculateWidth(room) : GetEmptyClientSize().Width);
    if (tabs_ && !HasLeftTabs())
        width = std::max(width, tabs_->Length());
    return std::clamp(width, least, most);
}

const TqvGridViewHeight& Own::Measured() {
    if (measured_)
        return *measured_;
    const TSize around = GetNonClientSize();
    const int most = std::max(GetMaxHeight(), 0);
    TqvGridViewHeight size{.Height = GetEmptyClientSize().Height};
    if (TqvCustomGridView* const view = GetActiveGridView())
        size = MeasureView(*view, {std::max(GetMaxWidth() - around.Width, 0), std::max(most - around.Height, 0)});
    StopIfOutdated();
    size.Height += around.Height;
    size.LeastHeight += around.Height;
    size.IsFullyVisible &= size.Height <= most;
    if (tabs_ && HasLeftTabs())
        size.Height = std::max(size.Height, tabs_->Length() + GetLineBelowLeftTabs().Width);
    size.Height = size.IsFullyVisible ? std::min(size.Height, most) : most;
    return measured_.emplace(size);
}

// The heights of the view's rows may depend on its width, which is another here than in its window.
TqvGridViewHeight Own::MeasureView(TqvCustomGridView& view, TSize room) {
    view.ForgetMeasures();
    const AtScopeEnd forget([&view] { view.ForgetMeasures(); });
    return view.ViewInfo().CalculateHeight(room);
}

// --- its place

void Own::Calculate(int left, int top) { CalculateFromBounds(RectFromBounds(left, top, GetWidth(), GetHeight())); }

void Own::CalculateFromBounds(const TRect& bounds) {
    PrepareTabs();
    bounds_ = bounds;
}

TRect Own::GetFrameBounds() const {
    const TSize tabs = tabs_size_.value_or(TSize());
    return {std::min(bounds_.Left + tabs.Width, bounds_.Right), std::min(bounds_.Top + tabs.Height, bounds_.Bottom),
            bounds_.Right, bounds_.Bottom};
}

TRect Own::GetTabsBounds() const {
    const TRect frame = GetFrameBounds();
    if (!HasLeftTabs())
        return {bounds_.Left, bounds_.Top, bounds_.Right, frame.Top};
    return {bounds_.Left, bounds_.Top, frame.Left,
            std::max(bounds_.Bottom - GetLineBelowLeftTabs().Width, bounds_.Top)};
}

TRect Own::GetClientBounds() const {
    const TRect inside = GetFrameBounds().Inflated(-GetFrameWidth(), -GetFrameWidth());
    return RectFromBounds(inside.Left, inside.Top, std::max(inside.Width(), 0), std::max(inside.Height(), 0));
}

void Own::Show() {
    if (IsDestroying() || std::exchange(is_shown_, true))
        return;
    if (tabs_)
        tabs_->Serve(*this, GetContainer(), RecallFirstShownTab());
    TqvCustomGridView* const view = GetActiveGridView();
    if (!view || !view->IsVisible() || view->IsLoading())
        return;
    const TRect bounds = GetClientBounds();
    if (bounds.Width() != view->Site().Width())
        view->ForgetMeasures();
    const AtScopeEnd repaint([view] { view->Painter().Invalidate(); });
    view->ViewInfo().Calculate(bounds);
}

// --- painting and hit test

int Own::GetFrameWidth() const { return level_.Options().DetailFrameWidth(); }

TColor Own::GetFrameColor() const { return level_.Options().GetDetailFrameColor(); }

TColor Own::GetBkColor() const {
    return level_.Control() ? level_.Control()->Painter().Color(PainterColor::Site) : clBtnFace;
}

// A frame that leaves no room inside fills the whole place.
void Own::Paint(TCanvas& canvas) {
    const TRect frame = GetFrameBounds(), inside = GetClientBounds();
    if (const TRect tabs = GetTabsBounds(); HasLeftTabs())
        canvas.FillRect({tabs.Left, tabs.Bottom, tabs.Right, bounds_.Bottom}, GetLineBelowLeftTabs().Color);
    if (inside.IsEmpty())
        return canvas.FillRect(frame, GetFrameColor());
    if (GetFrameWidth() > 0)
        FrameRect(canvas, frame, GetFrameColor(), GetFrameWidth());
    if (const TqvCustomGridView* const view = view_ ? view_->Get() : nullptr; !view || !view->Site().Parent())
        canvas.FillRect(inside, GetBkColor());
}

std::optional<TqvGridHitTest> Own::GetHitTest(TPoint at) {
    if (IsDestroying() || !bounds_.Contains(at))
        return {};
    if (const TRect strip = GetTabsBounds(); tabs_ && strip.Contains(at))
        if (TqvGridLevel* const level = tabs_->LevelAt({at.X - strip.Left, at.Y - strip.Top})) {
            TqvGridHitTest hit;
            hit.Code = TqvGridHitCode::Tab;
            hit.Pos = at;
            hit.Level = level;
            InitTabHitTest(hit);
            return hit;
        }
    const TRect inside = GetClientBounds();
    if (const TqvCustomGridView* const view = GetActiveGridView())
        return view->GetHitTest({at.X - inside.Left, at.Y - inside.Top});
    return {};
}

// --- its tabs

bool Own::HasLeftTabs() const { return level_.Options().DetailTabsPosition() == TqvGridDetailTabsPosition::Left; }

void Own::PrepareTabs() {
    if (tabs_size_)
        return;
    tabs_size_.emplace();
    if (level_.Options().DetailTabsPosition() == TqvGridDetailTabsPosition::None)
        return;
    const std::vector<LevelTab> tabs = CollectLevelTabs(*this);
    StopIfOutdated();
    if (IsDestroying() || !level_.Control())
        return;
    TqvGridLevelTabControl& control = ProvideTabControl();
    control.Arrange(*this, tabs);
    tabs_ = control;
    tabs_size_ = HasLeftTabs() ? TSize{control.Thickness(), 0} : TSize{0, control.Thickness()};
}

bool Own::IsTabVisible(const TqvGridLevel& level) const {
    return level_.Options().TabsForEmptyDetails() || HasLevelData(level);
}

void Own::ShowHotkeysChanged() {
    if (tabs_ && !IsDestroying())
        tabs_->SetShowHotkeys(ShowTabHotkeys());
}

bool Own::ProcessDialogChar(QChar key) { return tabs_ && !IsDestroying() && tabs_->SelectTabByAccelerator(key); }

}  // namespace kwv
