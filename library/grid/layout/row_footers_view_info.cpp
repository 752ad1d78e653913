#include "library/grid/layout/row_footers_view_info.h"

#include "library/data/controller/summaries/data_summary.h"
#include "library/grid/columns/column.h"
#include "library/grid/data/rows.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/options/options_view.h"
#include "library/grid/rows/row_view_info.h"
#include "library/grid/table/table_view.h"

namespace kwv {

// --- one footer

// Where footers are always visible, the level 0 is that of a collapsed group's own footer. Elsewhere it is that of the
// group around the row.
TqvGridRowFooterViewInfo::TqvGridRowFooterViewInfo(TqvGridTableViewInfo& view_info, TqvCustomGridRow& row, int level)
    : TqvGridFooterViewInfo(view_info), row_(row), row_level_(row.Level()), level_(level),
      group_level_(row_level_ - level) {
    if (GridView().OptionsView().GroupFooters() == TqvGridGroupFootersMode::VisibleWhenExpanded)
        --group_level_;
}

TqvCustomGridRow* TqvGridRowFooterViewInfo::Row() const { return row_.Get(); }

int TqvGridRowFooterViewInfo::GetIndentLevelCount() const {
    return GridViewInfo().GetVisibleLevel(row_level_ - level_);
}

int TqvGridRowFooterViewInfo::GetIndent() const { return GetIndentLevelCount() * GridViewInfo().LevelIndent(); }

int TqvGridRowFooterViewInfo::GetColumnWidth(const TqvGridColumn& column) const {
    return TqvGridFooterViewInfo::GetColumnWidth(column) - (column.IsMostLeft() ? GetIndent() : 0);
}

bool TqvGridRowFooterViewInfo::CanShowMultipleSummaries() const {
    return GridView().OptionsView().CanShowGroupFooterMultiSummaries();
}

TqvDataSummaryItems* TqvGridRowFooterViewInfo::GetSummaryItems() const {
    return GridView().DataController().Summary().GetGroupSummaryItems(group_level_);
}

QString TqvGridRowFooterViewInfo::GetSummaryText(const TqvDataSummaryItem& summary) const {
    if (!row_)
        return {};
    return GridView().DataController().Summary().GetGroupFooterSummaryText(row_->Index(), group_level_,
                                                                           summary.Index());
}

// --- all of a row

void TqvGridRowFootersViewInfo::Initialize() {
    LateObject::Initialize();
    TqvCustomGridRow& record = row_.GridRecord();
    for (int level = 0; level <= record.Level(); ++level)
        if (row_.HasFooter(level))
            items_.push_back(CreateItem(record, level));
}

void TqvGridRowFootersViewInfo::BeforeDestruction() {
    for (const auto& footer : items_)
        footer->Leave();
}

LatePtr<TqvGridRowFooterViewInfo> TqvGridRowFootersViewInfo::CreateItem(TqvCustomGridRow& row, int level) {
    return MakeLate<TqvGridRowFooterViewInfo>(row_.GridViewInfo(), row, level);
}

int TqvGridRowFootersViewInfo::Height() {
    if (!height_) {
        int sum = 0;
        for (const auto& footer : items_)
            sum += footer->CalculateHeight();
        height_ = sum;
    }
    return *height_;
}

void TqvGridRowFootersViewInfo::Calculate(int left, int top) {
    for (const auto& footer : items_) {
        footer->Calculate(left + footer->GetIndent(), top);
        top = footer->Bounds().Bottom;
    }
}

void TqvGridRowFootersViewInfo::Offset(int dx, int dy) {
    for (const auto& footer : items_)
        footer->DoOffset(dx, dy);
}

void TqvGridRowFootersViewInfo::Paint(TCanvas& canvas) {
    for (const auto& footer : items_)
        footer->Paint(canvas);
}

std::optional<TqvGridHitTest> TqvGridRowFootersViewInfo::GetHitTest(TPoint at) {
    for (const auto& footer : items_)
        if (auto hit = footer->GetHitTest(at))
            return hit;
    return {};
}

std::optional<int> TqvGridRowFootersViewInfo::GetFooterTop(int level) const {
    for (const auto& footer : items_)
        if (footer->Level() >= level)
            return footer->Bounds().Top;
    return {};
}

int TqvGridRowFootersViewInfo::GetColumnBestFitWidth(const TqvGridColumn& column) {
    int width = 0;
    for (const auto& footer : items_)
        width = std::max(width, footer->GetColumnBestFitWidth(column));
    return width;
}

}  // namespace kwv
