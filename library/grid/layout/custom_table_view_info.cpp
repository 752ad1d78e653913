#include "library/grid/layout/custom_table_view_info.h"

#include "library/grid/data/view_data.h"
#include "library/grid/editing/editing_controller.h"
#include "library/grid/filter/filter_box_view_info.h"
#include "library/grid/layout/navigator_site_view_info.h"
#include "library/grid/layout/part_view_info.h"
#include "library/grid/options/options_view.h"
#include "library/grid/rows/records_view_info.h"
#include "library/grid/styles/custom_table_view_styles.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/custom_table_view.h"
#include "library/grid/table/table_navigator.h"
#include "library/grid/view/grid_painter.h"
#include "library/grid/view/site.h"

namespace kwv {

using enum TqvGridPartAlignment;

TqvCustomGridTableViewInfo::TqvCustomGridTableViewInfo(TqvCustomGridTableView& view) : TqvCustomGridViewInfo(view) {}

TqvCustomGridTableViewInfo::~TqvCustomGridTableViewInfo() = default;

TqvCustomGridTableView& TqvCustomGridTableViewInfo::GridView() const {
    return static_cast<TqvCustomGridTableView&>(TqvCustomGridViewInfo::GridView());
}

TqvCustomGridTableController& TqvCustomGridTableViewInfo::Controller() const { return GridView().Controller(); }
TqvCustomGridTableViewData& TqvCustomGridTableViewInfo::ViewData() const { return GridView().ViewData(); }
SummaryErrors& TqvCustomGridTableViewInfo::Summaries() const { return GridView().ViewInfo().summary_errors_; }

// --- the calculation

LatePtr<TqvGridFilterViewInfo> TqvCustomGridTableViewInfo::CreateFilterViewInfo() {
    return MakeLate<TqvGridFilterViewInfo>(*this);
}

void TqvCustomGridTableViewInfo::CreateViewInfos() {
    filter_box_ = CreateFilterViewInfo();
    AddPart(*filter_box_);
    TqvCustomGridViewInfo::CreateViewInfos();
    records_ = CreateRecordsViewInfo();
}

void TqvCustomGridTableViewInfo::DestroyViewInfos() {
    is_complete_ = false;
    if (records_)
        records_->Leave();
    navigator_site_.reset();
    for (TqvCustomGridPartViewInfo* const part : std::exchange(parts_, {}))
        part->Leave();
    TqvCustomGridViewInfo::DestroyViewInfos();
}

void TqvCustomGridTableViewInfo::DoCalculate() {
    if (!IsInternalUse()) {
        Controller().EditingController().PlaceEditor();
        Controller().EditingController().PostponeEditCheck();
    }
    const bool is_new_trial = TqvCustomGridViewInfo::IsInternalUse() && !is_complete_ && records_->Count() == 0;
    if (!is_new_trial)
        RecreateViewInfos();
    CalculateParts();
    records_->Calculate();
    TqvCustomGridViewInfo::DoCalculate();
    if (!IsInternalUseInChain())
        CalculateNavigator();
    is_complete_ = true;
}

void TqvCustomGridTableViewInfo::CalculateParts() {
    for (TqvCustomGridPartViewInfo* const part : parts_)
        part->CalculatePart();
    SetContentBounds(GetClientBounds());
}

// --- records

int TqvCustomGridTableViewInfo::VisibleRecordCount() const { return records_->VisibleCount(); }

int TqvCustomGridTableViewInfo::FirstRecordIndex() const {
    return first_row_ != -1 ? first_row_ : Controller().TopRowIndex();
}

void TqvCustomGridTableViewInfo::ControlFocusChanged() {
    WorkOnCells([this] { records_->ControlFocusChanged(); });
}

// --- parts

int TqvCustomGridTableViewInfo::GetPartsHeight(TqvGridPartAlignment alignment) const {
    int height = 0;
    for (const TqvCustomGridPartViewInfo* const part : parts_)
        if (part->GetAlignment() == alignment)
            height += part->PartHeight();
    return height;
}

TRect TqvCustomGridTableViewInfo::GetPartBounds(TqvCustomGridPartViewInfo& part) const {
    TRect bounds = SiteClientBounds();
    if (!part.IsFullWidth()) {
        bounds.Left = GetContentBounds().Left;
        bounds.Right = bounds.Left + part.CalculateWidth();
    }
    int from_edge = 0;
    for (auto outer = parts_.begin(); outer != parts_.end() && *outer != &part; ++outer)
        if ((*outer)->GetAlignment() == part.GetAlignment())
            from_edge += (*outer)->PartHeight();
    bounds.Top = part.GetAlignment() == Top ? bounds.Top + from_edge : bounds.Bottom - from_edge - part.PartHeight();
    bounds.Bottom = bounds.Top + part.PartHeight();
    return bounds;
}

int TqvCustomGridTableViewInfo::GetNonRecordsAreaHeight() const { return GetPartsHeight(Top) + GetPartsHeight(Bottom); }

TRect TqvCustomGridTableViewInfo::GetClientBounds() const {
    TRect bounds = TqvCustomGridViewInfo::GetClientBounds();
    bounds.Top += GetPartsHeight(Top);
    bounds.Bottom -= GetPartsHeight(Bottom);
    return bounds;
}

TqvGridHitTest TqvCustomGridTableViewInfo::GetDefaultHitTest(TPoint at) {
    if (SiteClientBounds().Contains(at)) {
        for (TqvCustomGridPartViewInfo* const part : parts_)
            if (const auto hit = part->GetVisible() ? part->GetHitTest(at) : std::nullopt)
                return *hit;
        if (const auto hit = records_->GetHitTest(at))
            return *hit;
    } else if (const auto hit = navigator_site_ ? navigator_site_->GetHitTest(at) : std::nullopt) {
        return *hit;
    }
    return TqvCustomGridViewInfo::GetDefaultHitTest(at);
}

// --- the navigator

LatePtr<TqvNavigatorSiteViewInfo> TqvCustomGridTableViewInfo::CreateNavigatorSiteViewInfo() {
    return MakeLate<TqvNavigatorSiteViewInfo>(*this);
}

void TqvCustomGridTableViewInfo::CalculateNavigator() {
    TableNavigator& navigator = GridView().Navigator();
    if (!GridView().OptionsView().Navigator())
        return navigator.SetNavigatorBounds({});
    const int width = navigator.CalculateWidth();
    const TRect site = CalculateNavigatorSiteBounds(width);
    navigator.SetNavigatorBounds({site.Left, site.Top, site.Left + width, site.Bottom});
    StopIfOutdated();
    navigator_site_ = CreateNavigatorSiteViewInfo();
    navigator_site_->CalculateFromBounds(site);
}

// The scroll bar follows the layout, so it is the options that say whether there will be one.
TRect TqvCustomGridTableViewInfo::CalculateNavigatorSiteBounds(int navigator_width) const {
    const ScrollStyle bars = GridView().OptionsView().ScrollBars();
    const bool has_bar = bars == ScrollStyle::Both || bars == ScrollStyle::Horizontal;
    const TRect& client = SiteClientBounds();
    const int right =
        has_bar ? client.Left + navigator_width + std::min(GetNavigatorOffset(), client.Width()) : Site().Width();
    return {client.Left, client.Bottom, right, client.Bottom + Site().ScrollBar(ScrollBarKind::Horizontal)->Height()};
}

int TqvCustomGridTableViewInfo::GetNavigatorOffset() const { return GridView().OptionsView().NavigatorOffset(); }

int TqvCustomGridTableViewInfo::NavigatorStripHeight() const {
    const TqvControlScrollBar* const bar = Site().ScrollBar(ScrollBarKind::Horizontal);
    return bar && GridView().OptionsView().Navigator() ? bar->Height() - HScrollBarHeight() : 0;
}

void TqvCustomGridTableViewInfo::AdjustClientBounds(TRect& bounds) const { bounds.Bottom -= NavigatorStripHeight(); }

void TqvCustomGridTableViewInfo::AdjustHScrollBarBounds(TRect& bounds) const {
    if (navigator_site_)
        bounds.Left = std::min(navigator_site_->Bounds().Right, bounds.Right);
}

TqvGridViewHeight TqvCustomGridTableViewInfo::GetHeight(TSize max_size) {
    TqvGridViewHeight result = TqvCustomGridViewInfo::GetHeight(max_size);
    result.Height += NavigatorStripHeight();
    return result;
}

// --- what a view without rows says

bool TqvCustomGridTableViewInfo::IsNoDataInfoTextVisible() const {
    return is_complete_ && records_->IsEmpty() && !GetNoDataInfoText().isEmpty();
}

QString TqvCustomGridTableViewInfo::GetNoDataInfoText() const {
    return GridView().OptionsView().NoDataToDisplayInfoText();
}

TRect TqvCustomGridTableViewInfo::GetNoDataInfoTextAreaBounds() const {
    const TRect& of_records = records_->ContentBounds();
    return of_records.IsEmpty() ? GetContentBounds() : GetContentBounds().Intersected(of_records);
}

TqvViewParams TqvCustomGridTableViewInfo::GetNoDataInfoTextParams() const {
    return GridView().Styles().ResolveAttributes(TqvCustomGridViewStyles::vsBackground);
}

// --- scrolling

std::optional<TPoint> TqvCustomGridTableViewInfo::DoOffset(int record_delta, int dx, int dy) {
    const KeepLateObjects keep;
    const TqvCustomGridRecordsViewInfo& records = *records_;
    const std::optional<TPoint> moved = TryOffset(record_delta, dx, dy);
    if (!moved) {
        LayOutAnew();
        return {};
    }
    // A scroll bar that comes or goes here has the view laid out anew.
    Controller().AfterViewInfoCalculated();
    return records.IsDestroying() ? std::nullopt : moved;
}

std::optional<TPoint> TqvCustomGridTableViewInfo::TryOffset(int record_delta, int dx, int dy) {
    if (IsOutdated() || !CanOffset(record_delta, dx, dy))
        return {};
    TPoint by{dx, dy};
    const auto move = [&] {
        const TqvCustomGridRecordsViewInfo& records = *records_;
        is_complete_ = false;
        UpdateMousePos();
        if (record_delta != 0)
            by = {0, OffsetRecords(record_delta)};
        else
            OffsetRecordsArea(dx, dy);
        if (records.IsDestroying())
            throw ELayoutOutdated();
        is_complete_ = true;
    };
    try {
        return ChangeCells(move) ? std::optional(by) : std::nullopt;
    } catch (...) {
        Painter().Invalidate();
        throw;
    }
}

bool TqvCustomGridTableViewInfo::CanOffsetRecords(int delta) const { return records_->CanOffsetRecords(delta); }

// A layout that lags behind the top row can't catch up by this step alone.
bool TqvCustomGridTableViewInfo::CanOffset(int record_delta, int, int) const {
    return is_complete_ && records_->FirstRow() + record_delta == FirstRecordIndex() &&
           (record_delta == 0 || CanOffsetRecords(record_delta));
}

int TqvCustomGridTableViewInfo::OffsetRecords(int delta) { return records_->OffsetRecords(delta); }

void TqvCustomGridTableViewInfo::OffsetRecordsArea(int dx, int dy) {
    for (TqvCustomGridPartViewInfo* const part : parts_)
        if (part->IsScrollable())
            part->DoOffset(dx, 0);
    records_->Offset(dx, dy);
}

}  // namespace kwv
