#include "library/grid/table/table_view.h"

#include "library/grid/columns/column.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/data/view_data.h"
#include "library/grid/filter/filtering_options.h"
#include "library/grid/layout/table_painter.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/options/background_bitmaps.h"
#include "library/grid/options/date_time_handling.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_customize.h"
#include "library/grid/options/options_data.h"
#include "library/grid/options/options_selection.h"
#include "library/grid/options/options_view.h"
#include "library/grid/options/preview.h"
#include "library/grid/options/special_row_options.h"
#include "library/grid/rows/rows_view_info.h"
#include "library/grid/styles/table_summary_items.h"
#include "library/grid/styles/table_view_styles.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/view/choices.h"
#include "platform/objects/class_info.h"

namespace kwv {

using TableView = TqvGridTableView;

TqvGridTableView::TqvGridTableView(TComponent* owner) : TqvCustomGridTableView(owner) {}

TqvGridTableView::~TqvGridTableView() = default;

const ClassInfo& TqvGridTableView::Info() {
    static const ClassInfo info = Describe<TableView>("TqvGridTableView", TqvCustomGridTableView::Info())
                                      .Object("BackgroundBitmaps", &TableView::BackgroundBitmaps)
                                      .Object("DataController", &TableView::DataController)
                                      .Object("DateTimeHandling", &TableView::DateTimeHandling)
                                      .Object("Filtering", &TableView::Filtering)
                                      .Object("FilterRow", &TableView::FilterRow)
                                      .Object("NewItemRow", &TableView::NewItemRow)
                                      .Object("OptionsBehavior", &TableView::OptionsBehavior)
                                      .Object("OptionsCustomize", &TableView::OptionsCustomize)
                                      .Object("OptionsData", &TableView::OptionsData)
                                      .Object("OptionsSelection", &TableView::OptionsSelection)
                                      .Object("OptionsView", &TableView::OptionsView)
                                      .Object("Preview", &TableView::Preview)
                                      .Object("Styles", &TableView::Styles)
                                      .Event("OnColumnHeaderClick", &TableView::OnColumnHeaderClick)
                                      .Event("OnColumnPosChanged", &TableView::OnColumnPosChanged)
                                      .Event("OnColumnSizeChanged", &TableView::OnColumnSizeChanged)
                                      .Event("OnCustomDrawColumnHeader", &TableView::OnCustomDrawColumnHeader)
                                      .Event("OnCustomDrawFooterCell", &TableView::OnCustomDrawFooterCell)
                                      .Event("OnCustomDrawGroupCell", &TableView::OnCustomDrawGroupCell)
                                      .Event("OnCustomDrawGroupSummaryCell", &TableView::OnCustomDrawGroupSummaryCell)
                                      .Event("OnCustomDrawIndicatorCell", &TableView::OnCustomDrawIndicatorCell)
                                      .Event("OnInitGroupingDateRanges", &TableView::OnInitGroupingDateRanges)
                                      .Event("OnLeftPosChanged", &TableView::OnLeftPosChanged);
    return info;
}

void TqvGridTableView::AssignViewProperties(const TqvCustomGridView& source) {
    TqvCustomGridTableView::AssignViewProperties(source);
    const auto* const table = dynamic_cast<const TableView*>(&source);
    if (!table)
        return;
    FilterRow().Assign(table->FilterRow());
    NewItemRow().Assign(table->NewItemRow());
    Preview().Assign(table->Preview());
}

// --- its parts

TqvGridTableController& TqvGridTableView::Controller() const {
    return static_cast<TqvGridTableController&>(TqvCustomGridView::Controller());
}

TqvGridTablePainter& TqvGridTableView::Painter() const {
    return static_cast<TqvGridTablePainter&>(TqvCustomGridView::Painter());
}

TqvGridViewData& TqvGridTableView::ViewData() const {
    return static_cast<TqvGridViewData&>(TqvCustomGridView::ViewData());
}

TqvGridTableViewInfo& TqvGridTableView::ViewInfo() const {
    return static_cast<TqvGridTableViewInfo&>(TqvCustomGridView::ViewInfo());
}

TqvGridTableBackgroundBitmaps& TqvGridTableView::BackgroundBitmaps() const {
    return static_cast<TqvGridTableBackgroundBitmaps&>(TqvCustomGridView::BackgroundBitmaps());
}

TqvGridTableOptionsBehavior& TqvGridTableView::OptionsBehavior() const {
    return static_cast<TqvGridTableOptionsBehavior&>(TqvCustomGridView::OptionsBehavior());
}

TqvGridTableOptionsData& TqvGridTableView::OptionsData() const {
    return static_cast<TqvGridTableOptionsData&>(TqvCustomGridView::OptionsData());
}

TqvGridTableOptionsSelection& TqvGridTableView::OptionsSelection() const {
    return static_cast<TqvGridTableOptionsSelection&>(TqvCustomGridView::OptionsSelection());
}

TqvGridTableOptionsView& TqvGridTableView::OptionsView() const {
    return static_cast<TqvGridTableOptionsView&>(TqvCustomGridView::OptionsView());
}

TqvGridTableDateTimeHandling& TqvGridTableView::DateTimeHandling() const {
    return static_cast<TqvGridTableDateTimeHandling&>(TqvCustomGridTableView::DateTimeHandling());
}

TqvGridTableOptionsCustomize& TqvGridTableView::OptionsCustomize() const {
    return static_cast<TqvGridTableOptionsCustomize&>(TqvCustomGridTableView::OptionsCustomize());
}

TqvGridTableViewStyles& TqvGridTableView::Styles() const {
    return static_cast<TqvGridTableViewStyles&>(TqvCustomGridView::Styles());
}

void TqvGridTableView::CreateOptions() {
    TqvCustomGridTableView::CreateOptions();
    filter_row_ = CreateFilterRowOptions();
    new_item_row_ = CreateNewItemRowOptions();
    preview_ = CreatePreview();
}

std::unique_ptr<TqvCustomGridBackgroundBitmaps> TqvGridTableView::CreateBackgroundBitmaps() {
    return std::make_unique<TqvGridTableBackgroundBitmaps>(*this);
}

std::unique_ptr<TqvCustomGridOptionsBehavior> TqvGridTableView::CreateOptionsBehavior() {
    return std::make_unique<TqvGridTableOptionsBehavior>(*this);
}

std::unique_ptr<TqvCustomGridOptionsData> TqvGridTableView::CreateOptionsData() {
    return std::make_unique<TqvGridTableOptionsData>(*this);
}

std::unique_ptr<TqvCustomGridOptionsSelection> TqvGridTableView::CreateOptionsSelection() {
    return std::make_unique<TqvGridTableOptionsSelection>(*this);
}

std::unique_ptr<TqvCustomGridOptionsView> TqvGridTableView::CreateOptionsView() {
    return std::make_unique<TqvGridTableOptionsView>(*this);
}

std::unique_ptr<TqvCustomGridTableDateTimeHandling> TqvGridTableView::CreateDateTimeHandling() {
    return std::make_unique<TqvGridTableDateTimeHandling>(*this);
}

std::unique_ptr<TqvCustomGridTableOptionsCustomize> TqvGridTableView::CreateOptionsCustomize() {
    return std::make_unique<TqvGridTableOptionsCustomize>(*this);
}

std::unique_ptr<TqvGridFilterRowOptions> TqvGridTableView::CreateFilterRowOptions() {
    return std::make_unique<TqvGridFilterRowOptions>(*this);
}

std::unique_ptr<TqvGridNewItemRowOptions> TqvGridTableView::CreateNewItemRowOptions() {
    return std::make_unique<TqvGridNewItemRowOptions>(*this);
}

std::unique_ptr<TqvGridPreview> TqvGridTableView::CreatePreview() { return std::make_unique<TqvGridPreview>(*this); }

std::unique_ptr<TqvCustomGridViewStyles> TqvGridTableView::CreateStyles() {
    return std::make_unique<TqvGridTableViewStyles>(this);
}

std::unique_ptr<TqvCustomGridController> TqvGridTableView::CreateController() {
    return std::make_unique<TqvGridTableController>(*this);
}

std::unique_ptr<TqvCustomGridPainter> TqvGridTableView::CreatePainter() {
    return std::make_unique<TqvGridTablePainter>(*this);
}

std::unique_ptr<TqvCustomGridViewData> TqvGridTableView::CreateViewData() {
    return std::make_unique<TqvGridViewData>(*this);
}

std::unique_ptr<TqvCustomGridViewInfo> TqvGridTableView::CreateViewInfo() {
    return std::make_unique<TqvGridTableViewInfo>(*this);
}

std::optional<TableView::SummaryItemClass> TqvGridTableView::GetSummaryItemClass() const {
    return SummaryItemClass{TqvGridTableSummaryItem::Info(),
                            [](TCollection* items) { return std::make_unique<TqvGridTableSummaryItem>(items); }};
}

std::optional<TableView::SummaryItemClass> TqvGridTableView::GetSummaryGroupItemLinkClass() const {
    using Link = TqvGridTableSummaryGroupItemLink;
    return SummaryItemClass{Link::Info(), [](TCollection* links) { return std::make_unique<Link>(links); }};
}

// --- columns

TqvCustomGridTableItem* TqvGridTableView::CreateItem(TComponent* owner) { return Create<TqvGridColumn>(owner); }

TqvGridColumn& TqvGridTableView::CreateColumn() { return static_cast<TqvGridColumn&>(NewItem()); }

TqvGridColumn& TqvGridTableView::Column(int index) const { return static_cast<TqvGridColumn&>(Item(index)); }

TqvGridColumn& TqvGridTableView::VisibleColumn(int index) const {
    return static_cast<TqvGridColumn&>(VisibleItem(index));
}

TqvGridColumn& TqvGridTableView::GroupedColumn(int level) const {
    return static_cast<TqvGridColumn&>(GroupedItem(level));
}

bool TqvGridTableView::DrawsCellSelected(const TqvCustomGridRecord& record, const TqvCustomGridTableItem* item) const {
    const bool is_outside_block = OptionsSelection().CellMultiSelect() && record.HasCells() && record.Selected() &&
                                  !record.IsSpecial() && !(item && static_cast<const TqvGridColumn*>(item)->Selected());
    return !is_outside_block && TqvCustomGridTableView::DrawsCellSelected(record, item);
}

// --- what layout and scrolling may take for granted

bool TqvGridTableView::AllowsCellMerging() const {
    return !is_layout_copy_ && !Preview().Active() && OptionsView().RowSeparatorWidth() == 0;
}

bool TqvGridTableView::HasCellMergingColumns() const {
    return std::ranges::any_of(VisibleItems(), [](const TqvCustomGridTableItem* item) {
        return static_cast<const TqvGridColumn*>(item)->CanCellMerging();
    });
}

bool TqvGridTableView::CanOffsetHorz() const {
    return IsVisible() && Control() && !Control()->IsChangeLocked() && !ViewInfo().IsCalculating() &&
           !(IsMaster() && GroupedColumnCount() > 0);
}

bool TqvGridTableView::CanScrollByRecords(int delta) const {
    return !IsMaster() && TqvCustomGridTableView::CanScrollByRecords(delta);
}

// The line that closes vertical grid lines makes the last row higher than the others.
bool TqvGridTableView::HasFixedRecordHeight() const {
    const TqvGridRowsViewInfo& rows = ViewInfo().RecordsViewInfo();
    return TqvCustomGridTableView::HasFixedRecordHeight() && !Preview().Active() && GroupedColumnCount() == 0 &&
           !IsMaster() && !rows.HasLastHorzGridLine(rows.GetRowSeparatorWidth());
}

bool TqvGridTableView::RecordHeightFollowsData() const {
    return TqvCustomGridTableView::RecordHeightFollowsData() || (Preview().Active() && Preview().AutoHeight());
}

bool TqvGridTableView::ChangesSizeOnLayout() const {
    return OptionsView().ColumnAutoWidth() || Preview().Active() || IsMaster();
}

// --- events

void TqvGridTableView::DoCustomDrawColumnHeader(TCanvas& canvas, TqvGridColumnHeaderViewInfo& header, bool& done) {
    LetChoose(OnCustomDrawColumnHeader, *this, canvas, header, done);
}

void TqvGridTableView::DoCustomDrawFooterCell(TCanvas& canvas, TqvGridColumnHeaderViewInfo& cell, bool& done) {
    LetChoose(OnCustomDrawFooterCell, *this, canvas, cell, done);
}

void TqvGridTableView::DoCustomDrawGroupCell(TCanvas& canvas, TqvGridTableCellViewInfo& cell, bool& done) {
    LetChoose(OnCustomDrawGroupCell, *this, canvas, cell, done);
}

void TqvGridTableView::DoCustomDrawGroupSummaryCell(TCanvas& canvas, TqvGridGroupRow& row, TqvGridColumn* column,
                                                    TqvDataSummaryItem& summary, TqvCustomGridViewCellViewInfo& cell,
                                                    bool& done) {
    LetChoose(OnCustomDrawGroupSummaryCell, *this, canvas, row, column, summary, cell, done);
}

void TqvGridTableView::DoCustomDrawIndicatorCell(TCanvas& canvas, TqvCustomGridIndicatorItemViewInfo& cell,
                                                 bool& done) {
    LetChoose(OnCustomDrawIndicatorCell, *this, canvas, cell, done);
}

}  // namespace kwv
