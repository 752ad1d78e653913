#include "library/grid/view/view_info.h"

#include "library/grid/control/grid_control.h"
#include "library/grid/view/design_selector.h"
#include "library/grid/view/grid_controller.h"
#include "library/grid/view/grid_hints.h"
#include "library/grid/view/grid_options.h"
#include "library/grid/view/grid_styles.h"
#include "library/grid/view/grid_view.h"
#include "library/grid/view/site.h"
#include "library/grid/view/view_cell_view_info.h"
#include "platform/base/finally.h"
#include "platform/base/scope.h"
#include "platform/windows/desk.h"

#include <limits>

namespace kwv {

TqvCustomGridViewInfo::TqvCustomGridViewInfo(TqvCustomGridView& view) : TqvGridViewHandler(view) {}

TqvCustomGridViewInfo::~TqvCustomGridViewInfo() = default;

// --- the calculation

void TqvCustomGridViewInfo::Calculate(const TRect& bounds) {
    constexpr int MostAttempts = 4;  // a handler that outdates every layout must not hang the program
    if (is_attempting_ || GridView().IsDestroying())
        return;
    const KeepLateObjects keep;
    const auto lay_out = [&] {
        const InScope attempting(is_attempting_, true);
        int attempts = 0;
        do
            CalculateOnce(bounds);
        while (IsOutdated() && !GridView().IsDestroying() && ++attempts < MostAttempts);
    };
    TryFinally(lay_out, [this] { FinishCalculation(); });
}

void TqvCustomGridViewInfo::Recalculate() { Calculate(Site().BoundsRect()); }

void TqvCustomGridViewInfo::CalculateOnce(const TRect& bounds) {
    BeforeCalculating();
    const auto lay_out = [&] {
        const InScope calculating(is_calculating_, true);
        TqvGridSite& site = Site();
        site.SetDesigning(GridView().IsDesigning());
        if (!is_trial_)
            site.SetBounds(bounds);
        site_client_bounds_ = site.GetClientBounds();
        site_client_bounds_.Right += bounds.Width() - site.Width();
        site_client_bounds_.Bottom += bounds.Height() - site.Height();
        content_bounds_.reset();
        if (std::exchange(calculated_for_, Shared().marks_) != Shared().marks_)
            RecreateViewInfos();
        WorkOnCells([this] { DoCalculate(); });
    };
    TryFinally(lay_out, [this] {
        if (std::exchange(has_missed_data_change_, false))
            GridView().PostChange(TqvGridChange(TqvGridChange::Data, &GridView()));
    });
}

void TqvCustomGridViewInfo::DoCalculate() {
    design_selector_ = GridView().IsDesigning() && !IsInternalUse() ? CreateDesignSelectorViewInfo() : nullptr;
    if (design_selector_)
        design_selector_->Calculate(GetDesignSelectorOrigin().X, GetDesignSelectorOrigin().Y);
}

LatePtr<TqvCustomGridViewCellViewInfo> TqvCustomGridViewInfo::CreateDesignSelectorViewInfo() {
    return MakeLate<TqvGridDesignSelectorViewInfo>(*this);
}

void TqvCustomGridViewInfo::FinishCalculation() {
    if (GridView().IsDestroying())
        return;
    const auto finish = [this] {
        if (!IsOutdated())
            AfterCalculating();
    };
    TryFinally(finish, [this] { UpdateVisibility(true); });
    if (!IsOutdated() && !IsInternalUseInChain())
        Controller().Hints().FollowLayout();
}

void TqvCustomGridViewInfo::AfterCalculating() {
    if (!IsInternalUseInChain())
        Controller().UpdateScrollBarsForced();
    if (CanCheckCoordinates() && !IsOutdated())
        Controller().CheckCoordinatesSafe();
}

void TqvCustomGridViewInfo::RecreateViewInfos() {
    content_bounds_.reset();
    DestroyViewInfos();
    CreateViewInfos();
}

bool TqvCustomGridViewInfo::IsInternalUseInChain() const {
    const TqvCustomGridView* const master = GridView().MasterGridView();
    return IsInternalUse() || (master && master->ViewInfo().IsInternalUseInChain());
}

// --- outdated layouts

TqvCustomGridViewInfo& TqvCustomGridViewInfo::Shared() const { return *GridView().view_info_; }

void TqvCustomGridViewInfo::MarkOutdated() {
    TqvCustomGridViewInfo& own = Shared();
    ++own.marks_;
    const KeepLateObjects keep;
    for (TqvCustomGridViewCellViewInfo* const cell : std::vector(own.cells_))
        cell->Leave();
}

bool TqvCustomGridViewInfo::IsOutdated() const { return calculated_for_ != Shared().marks_ || GridView().IsReleased(); }

bool TqvCustomGridViewInfo::WorkOnCells(const std::function<void()>& work) {
    if (IsOutdated())
        return false;
    const KeepLateObjects keep;
    const auto count_and_work = [&] {
        const CountInScope working(working_);
        work();
    };
    try {
        TryFinally(count_and_work, [this] {
            if (working_ == 0 && std::exchange(is_layout_awaited_, false))
                GridView().PostLayoutChange();
        });
    } catch (const ELayoutOutdated&) {
        return false;
    }
    return !IsOutdated();
}

bool TqvCustomGridViewInfo::ChangeCells(const std::function<void()>& work) {
    if (working_ == 0)
        return WorkOnCells(work);
    LayOutAnew();
    return false;
}

void TqvCustomGridViewInfo::LayOutAnew() {
    if (working_ == 0)
        GridView().PostLayoutChange();
    else
        is_layout_awaited_ = true;
}

void TqvCustomGridViewInfo::StopIfOutdated() const {
    if (working_ > 0 && IsOutdated())
        throw ELayoutOutdated();
}

// --- the site

bool TqvCustomGridViewInfo::CanUpdateSiteVisibility() const { return !IsInternalUseInChain() && !is_size_calculating_; }

void TqvCustomGridViewInfo::UpdateVisibility(bool visible) {
    if (!CanUpdateSiteVisibility())
        return;
    const InScope changing(is_changing_visibility_, true);
    UpdateSiteVisibility(visible && GridView().IsVisible());
}

void TqvCustomGridViewInfo::UpdateSiteVisibility(bool visible) {
    const bool parks = !visible && !CanRemoveSite();
    if (parks) {
        Site().SetBounds(TqvGridSite::ParkingLeft, Site().Top(), Site().Width(), Site().Height());
        if (const TqvCustomGridView* const master = GridView().MasterGridView(); master && !master->Site().Parent())
            master->ViewInfo().UpdateVisibility(true);
    }
    const bool leaves = !visible && !parks && Site().Parent() && GridView().IsDetail();
    Site().SetParent(visible || parks ? GetSiteParent() : nullptr);
    UpdateMousePos();
    // Or each detail that has ever been shown would keep its cells. It is laid out when it comes back.
    if (leaves && !GridView().IsDestroying() && !IsOutdated() && !is_attempting_ && working_ == 0) {
        const KeepLateObjects keep;
        RecreateViewInfos();
    }
}

bool TqvCustomGridViewInfo::CanRemoveSite() const {
    const TqvCustomGridView& view = GridView();
    const TqvCustomGridView* const focused = Control() ? Control()->FocusedView() : nullptr;
    return !view.IsDetail() || !focused || !(focused == &view || focused->IsDetailOf(view)) || !view.CanFocus();
}

TWinControl* TqvCustomGridViewInfo::GetSiteParent() const {
    if (const TqvCustomGridView* const master = GridView().MasterGridView())
        return &master->Site();
    return Control();
}

void TqvCustomGridViewInfo::UpdateMousePos() {
    constexpr int Far = std::numeric_limits<int>::max() / 2;  // distances from it have to stay within their type
    const bool has_mouse = Site().HandleAllocated() && !Site().IsParked() && !GridView().IsDesigning();
    mouse_pos_ = has_mouse ? Site().ScreenToClient(Desk::Get().Pointer()) : TPoint{Far, Far};
}

// --- sizes

TqvGridViewHeight TqvCustomGridViewInfo::CalculateHeight(TSize max_size) {
    const InScope measuring(is_size_calculating_, true);
    return GetHeight(max_size);
}

int TqvCustomGridViewInfo::CalculateWidth(TSize max_size) {
    const InScope measuring(is_size_calculating_, true);
    return GetWidth(max_size);
}

TqvGridViewHeight TqvCustomGridViewInfo::GetHeight(TSize) { return {HScrollBarHeight(), true}; }

int TqvCustomGridViewInfo::GetWidth(TSize max_size, int content_width) {
    const bool has_bar = Site().IsScrollBarVisible(ScrollBarKind::Vertical);
    return std::min(content_width + (has_bar ? Site().ScrollBar(ScrollBarKind::Vertical)->Width() : 0), max_size.Width);
}

int TqvCustomGridViewInfo::HScrollBarHeight() const {
    const bool has_bar = Site().IsScrollBarVisible(ScrollBarKind::Horizontal);
    return has_bar ? Site().ScrollBar(ScrollBarKind::Horizontal)->Height() : 0;
}

// --- hit tests and background

TqvGridHitTest TqvCustomGridViewInfo::GetHitTest(TPoint at) {
    if (Controller().IsCustomizationFormAt(at))
        return MakeHitTest(TqvGridHitCode::CustomizationForm, at);
    TqvGridHitTest hit = MakeHitTest(TqvGridHitCode::None, at);
    WorkOnCells([&] {
        const auto on_selector = design_selector_ ? design_selector_->GetHitTest(at) : std::nullopt;
        hit = on_selector ? *on_selector : GetDefaultHitTest(at);
    });
    return hit;
}

TqvGridHitTest TqvCustomGridViewInfo::MakeHitTest(TqvGridHitCode code, TPoint at) const {
    TqvGridHitTest hit;
    hit.Code = code;
    hit.Pos = at;
    hit.GridView = GridView();
    return hit;
}

const TBitmap* TqvCustomGridViewInfo::GetBackgroundBitmap() const {
    return GridView().BackgroundBitmaps().GetBitmap(TqvCustomGridBackgroundBitmaps::bbBackground);
}

TColor TqvCustomGridViewInfo::GetBackgroundColor() const {
    return GridView().Styles().ResolveAttributes(TqvCustomGridViewStyles::vsBackground).Color;
}

}  // namespace kwv
