#include "library/grid/layout/footer_view_info.h"

#include "library/base/geometry.h"
#include "library/data/controller/summaries/data_summary.h"
#include "library/foundation/look/painter.h"
#include "library/grid/columns/column.h"
#include "library/grid/layout/header_view_info.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/options/background_bitmaps.h"
#include "library/grid/options/options_view.h"
#include "library/grid/styles/table_view_styles.h"
#include "library/grid/table/table_view.h"

namespace kwv {

namespace {

// Null unless the summary belongs to a column that is visible.
TqvGridColumn* VisibleColumnOf(const TqvDataSummaryItem& summary) {
    auto* const column = dynamic_cast<TqvGridColumn*>(summary.LinkedItem());
    return column && column->VisibleIndex() >= 0 ? column : nullptr;
}

}  // namespace

// --- a cell

TqvGridFooterCellViewInfo::TqvGridFooterCellViewInfo(TqvGridFooterViewInfo& footer, TqvGridColumn& column,
                                                     TqvDataSummaryItem& summary)
    : TqvGridColumnHeaderViewInfo(footer, column), summary_(summary) {}

TqvGridFooterViewInfo& TqvGridFooterCellViewInfo::Container() const {
    return static_cast<TqvGridFooterViewInfo&>(TqvGridColumnHeaderViewInfo::Container());
}

TqvDataSummaryItem* TqvGridFooterCellViewInfo::SummaryItem() const { return summary_.Get(); }
Alignment TqvGridFooterCellViewInfo::GetAlignmentHorz() const { return Column().FooterAlignmentHorz(); }
const TBitmap* TqvGridFooterCellViewInfo::GetBackgroundBitmap() const { return Container().GetBackgroundBitmap(); }

TqvViewParams TqvGridFooterCellViewInfo::GetViewParams() {
    return GridView().Styles().GetFooterCellParams(Container().Row(), &Column(), Container().GroupLevel(),
                                                   SummaryItem());
}

QString TqvGridFooterCellViewInfo::GetText() {
    if (!summary_)
        return {};
    return GridViewInfo().Summaries().Format(*summary_, [this] { return Container().GetSummaryText(*summary_); });
}

int TqvGridFooterCellViewInfo::CalculateWidth() {
    return std::max(Container().GetColumnWidth(Column()) - 2 * LookAndFeelPainter().FooterCellSpacing(), 0);
}

int TqvGridFooterCellViewInfo::GetBestFitWidth() {
    return TqvGridColumnHeaderViewInfo::GetBestFitWidth() + 2 * LookAndFeelPainter().FooterCellSpacing();
}

// A column may be narrower than the frame of its cell.
void TqvGridFooterCellViewInfo::DrawContent(TCanvas& canvas) {
    const SavedState saved(canvas);
    canvas.IntersectClip(Bounds());
    LookAndFeelPainter().DrawFooterCell(canvas, AsTextCell());
}

bool TqvGridFooterCellViewInfo::HasCustomDraw() const {
    return Column().OnCustomDrawFooterCell || GridView().OnCustomDrawFooterCell;
}

bool TqvGridFooterCellViewInfo::CustomDraw(TCanvas& canvas) {
    bool done = false;
    Column().DoCustomDrawFooterCell(canvas, *this, done);
    StopIfOutdated();
    if (!done)
        GridView().DoCustomDrawFooterCell(canvas, *this, done);
    return done;
}

std::optional<TqvGridHitCode> TqvGridFooterCellViewInfo::GetHitTestCode() const {
    return Container().GetItemHitTestCode();
}

TPersistent* TqvGridFooterCellViewInfo::DesignObject() const { return SummaryItem(); }

void TqvGridFooterCellViewInfo::InitHitTest(TqvGridHitTest& hit) {
    TqvGridColumnHeaderViewInfo::InitHitTest(hit);
    hit.SummaryItem = summary_;
}

// --- the footer: what options and look say

bool TqvGridFooterViewInfo::GetVisible() const { return GridView().OptionsView().Footer(); }
bool TqvGridFooterViewInfo::IsScrollable() const { return GridViewInfo().HeaderViewInfo().IsScrollable(); }
SideSet TqvGridFooterViewInfo::GetBorders() const { return LookAndFeelPainter().FooterBorderSides(); }
int TqvGridFooterViewInfo::GetBorderWidth(Sides) const { return LookAndFeelPainter().FooterBorderWidth(); }
int TqvGridFooterViewInfo::GetItemBorderWidth() const { return LookAndFeelPainter().FooterCellBorderWidth(); }
bool TqvGridFooterViewInfo::DrawItemsFirst() const { return LookAndFeelPainter().PaintsFooterCellsFirst(); }

int TqvGridFooterViewInfo::GetSeparatorWidth() const {
    return HasSeparator() ? LookAndFeelPainter().FooterSeparatorWidth() : 0;
}

bool TqvGridFooterViewInfo::CanShowMultipleSummaries() const {
    return GridView().OptionsView().CanShowFooterMultiSummaries();
}

bool TqvGridFooterViewInfo::GetItemMultiLine() const {
    return GridViewInfo().AllowsCustomHeights() && GridView().OptionsView().FooterAutoHeight() && row_count_ == 1;
}

TqvViewParams TqvGridFooterViewInfo::GetViewParams() {
    return GridView().Styles().GetFooterParams(Row(), nullptr, GroupLevel(), nullptr);
}

const TBitmap* TqvGridFooterViewInfo::GetBackgroundBitmap() const {
    return GridView().BackgroundBitmaps().GetBitmap(TqvGridTableBackgroundBitmaps::bbFooter);
}

// --- its items

TqvDataSummaryItems* TqvGridFooterViewInfo::GetSummaryItems() const {
    return &GridView().DataController().Summary().FooterSummaryItems();
}

QString TqvGridFooterViewInfo::GetSummaryText(const TqvDataSummaryItem& summary) const {
    return GridView().DataController().Summary().GetFooterSummaryText(summary.Index());
}

LatePtr<TqvGridColumnHeaderViewInfo> TqvGridFooterViewInfo::CreateItem(TqvGridColumn& column,
                                                                       TqvDataSummaryItem& summary) {
    return MakeLate<TqvGridFooterCellViewInfo>(*this, column, summary);
}

std::vector<TqvDataSummaryItem*> TqvGridFooterViewInfo::ChooseSummaries() const {
    std::vector<TqvDataSummaryItem*> chosen;
    const TqvDataSummaryItems* const all = GetSummaryItems();
    for (int index = 0; all && index < all->Count(); ++index) {
        TqvDataSummaryItem& summary = (*all)[index];
        if (summary.Position() == TqvSummaryPosition::Footer && VisibleColumnOf(summary) &&
            (CanShowMultipleSummaries() ||
             std::ranges::count(chosen, summary.Field(), &TqvDataSummaryItem::Field) == 0))
            chosen.push_back(&summary);
    }
    return chosen;
}

void TqvGridFooterViewInfo::CreateItems() {
    if (!GetVisible())
        return;
    std::vector<TqvDataSummaryItem*> summaries = ChooseSummaries();
    PrepareSummaryItems(summaries);
    for (TqvDataSummaryItem* const summary : summaries) {
        TqvGridColumn* const column = VisibleColumnOf(*summary);
        if (!column)
            continue;
        const int row = int(std::ranges::count_if(Items(), [&](const auto& item) { return item->IsOf(*column); }));
        item_rows_.push_back(row);
        row_count_ = std::max(row_count_, row + 1);
        AddItem(CreateItem(*column, *summary));
    }
}

// --- layout

int TqvGridFooterViewInfo::CalculateWidth() { return GridViewInfo().DataWidth(); }

int TqvGridFooterViewInfo::CalculateHeight() {
    CheckCalculateParams();
    return GetSeparatorWidth() + GetBorderSize(Sides::Top) + row_count_ * ItemHeight() + GetBorderSize(Sides::Bottom);
}

int TqvGridFooterViewInfo::CalculateItemHeight() {
    return TqvGridColumnContainerViewInfo::CalculateItemHeight() + 2 * LookAndFeelPainter().FooterCellSpacing();
}

TRect TqvGridFooterViewInfo::GetItemsAreaBounds() const {
    return RectInsideMargins(GetClientBounds(), {0, GetSeparatorWidth(), 0, 0});
}

int TqvGridFooterViewInfo::GetFrameWidthIn(const TqvGridColumn& column) const {
    const SideSet frame = GetBorders();
    return (column.IsMostLeft() && frame.testFlag(Sides::Left) ? GetBorderWidth(Sides::Left) : 0) +
           (column.IsMostRight() && frame.testFlag(Sides::Right) ? GetBorderWidth(Sides::Right) : 0);
}

int TqvGridFooterViewInfo::GetColumnWidth(const TqvGridColumn& column) const {
    TqvGridColumnHeaderViewInfo* const header = GridViewInfo().HeaderViewInfo().FindItem(column);
    return (header ? header->GetWidth() : TqvGridColumnContainerViewInfo::GetColumnWidth(column)) -
           GetFrameWidthIn(column);
}

int TqvGridFooterViewInfo::GetColumnBestFitWidth(const TqvGridColumn& column) {
    int width = 0;
    for (const auto& item : Items())
        if (item->IsOf(column))
            width = std::max(width, item->GetBestFitWidth() + GetFrameWidthIn(column));
    return width;
}

TRect TqvGridFooterViewInfo::GetItemBounds(const TqvGridColumn& column, int row) {
    const TqvGridTableViewInfo& layout = GridViewInfo();
    const TqvGridColumnHeaderViewInfo* const header = layout.HeaderViewInfo().FindItem(column);
    const TRect area = GetItemsAreaBounds();
    const int index = column.VisibleIndex(), height = ItemHeight();
    return RectFromBounds(header && !column.IsMostLeft() ? header->GetAreaBounds().Left : area.Left,
                          area.Top + layout.GetDataCellTopOffset(index, height) + row * height, GetColumnWidth(column),
                          row_count_ > 1 ? height : layout.GetDataCellHeight(index, height));
}

void TqvGridFooterViewInfo::CalculateItems() {
    const int spacing = LookAndFeelPainter().FooterCellSpacing();
    for (std::size_t index = 0; index < item_rows_.size(); ++index) {
        TqvGridColumnHeaderViewInfo& item = *Items()[index];
        item.CalculateFromBounds(GetItemBounds(item.Column(), item_rows_[index]).Inflated(-spacing, -spacing));
    }
}

// --- painting

void TqvGridFooterViewInfo::DrawBackgroundRect(TCanvas& canvas, const TRect& rect) {
    TqvViewParams params = Params;
    params.Bitmap = GetBackgroundBitmap();
    LookAndFeelPainter().DrawFooterBackground(canvas, rect, params);
}

// Without columns the footer is narrower than its frame.
void TqvGridFooterViewInfo::DrawFrame(TCanvas& canvas, const TRect& bounds) const {
    const SavedState saved(canvas);
    canvas.IntersectClip(bounds);
    const int below_separator = bounds.Top + GetSeparatorWidth();
    if (HasSeparator())
        LookAndFeelPainter().DrawFooterSeparator(canvas, {bounds.Left, bounds.Top, bounds.Right, below_separator});
    LookAndFeelPainter().DrawFooterFrame(canvas, {bounds.Left, below_separator, bounds.Right, bounds.Bottom});
}

// --- hit tests

std::optional<TqvGridHitTest> TqvGridFooterViewInfo::GetHitTest(TPoint at) {
    std::optional<TqvGridHitTest> hit = TqvGridColumnContainerViewInfo::GetHitTest(at);
    if (!hit || hit->Item)
        return hit;
    for (const auto& header : GridViewInfo().HeaderViewInfo().Items()) {
        TRect below_column = GetItemBounds(header->Column(), 0);
        below_column.Bottom += (row_count_ - 1) * ItemHeight();
        if (below_column.Contains(at)) {
            hit->Code = GetItemHitTestCode();
            hit->Item = header->Column();
            break;
        }
    }
    return hit;
}

}  // namespace kwv
