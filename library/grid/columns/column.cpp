#include "library/grid/columns/column.h"

#include "library/editors/description/edit_properties.h"
#include "library/grid/columns/column_summary.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/layout/header_view_info.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/options/item_options.h"
#include "library/grid/options/options_customize.h"
#include "library/grid/options/options_view.h"
#include "library/grid/options/preview.h"
#include "library/grid/styles/item_styles.h"
#include "library/grid/table/cell_selection.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/table/table_view.h"
#include "library/grid/view/choices.h"
#include "platform/objects/class_info.h"

namespace kwv {

template <>
struct NamesOf<VerticalAlignment> {
    static constexpr const char* Names[] = {"vaTop", "vaBottom", "vaCenter"};
};
template <>
struct NamesOf<TqvDataSortOrder> {
    static constexpr const char* Names[] = {"soNone", "soAscending", "soDescending"};
};

TqvGridColumn::TqvGridColumn(TComponent* owner) : TqvCustomGridTableItem(owner) {
    header_glyph_.OnChange = [this](TPersistent&) { Changed(TqvViewChangeKind::Layout); };
}

TqvGridColumn::~TqvGridColumn() = default;

void TqvGridColumn::Initialize() {
    TqvCustomGridTableItem::Initialize();
    summary_ = CreateSummary();
}

std::unique_ptr<TqvCustomGridTableItemOptions> TqvGridColumn::CreateOptions() {
    return std::make_unique<TqvGridColumnOptions>(*this);
}

std::unique_ptr<TqvCustomGridTableItemStyles> TqvGridColumn::CreateStyles() {
    return std::make_unique<TqvGridColumnStyles>(*this);
}

std::unique_ptr<TqvGridColumnSummary> TqvGridColumn::CreateSummary() {
    return std::make_unique<TqvGridColumnSummary>(*this);
}

TqvGridTableView* TqvGridColumn::GridView() const {
    return static_cast<TqvGridTableView*>(TqvCustomGridTableItem::GridView());
}

TqvGridColumnOptions& TqvGridColumn::Options() const {
    return static_cast<TqvGridColumnOptions&>(TqvCustomGridTableItem::Options());
}

TqvGridColumnStyles& TqvGridColumn::Styles() const {
    return static_cast<TqvGridColumnStyles&>(TqvCustomGridTableItem::Styles());
}

void TqvGridColumn::SetParentComponent(TComponent* parent) {
    TqvCustomGridTableItem::SetParentComponent(dynamic_cast<TqvGridTableView*>(parent));
}

void TqvGridColumn::SetGridView(TqvCustomGridTableView* view) {
    TqvGridTableView* const previewing = IsPreview() ? GridView() : nullptr;
    TqvCustomGridTableItem::SetGridView(view);
    if (previewing)
        previewing->Preview().SetColumn(nullptr);
}

// --- Stored forms and assignment

const ClassInfo& TqvGridColumn::Info() {
    using T = TqvGridColumn;
    static const ClassInfo info =
        Describe<T>("TqvGridColumn", TqvCustomGridTableItem::Info())
            .Property("BestFitMaxWidth", &T::BestFitMaxWidth, &T::SetBestFitMaxWidth, 0)
            .Property("DateTimeGrouping", &T::DateTimeGrouping, &T::SetDateTimeGrouping,
                      TqvGridDateTimeGrouping::Default)
            .Property("FooterAlignmentHorz", &T::FooterAlignmentHorz, &T::SetFooterAlignmentHorz)
            .Stored(&T::IsFooterAlignmentStored)
            .Property("GroupIndex", &T::GroupIndex, &T::SetGroupIndex, -1)
            .Property("GroupSummaryAlignment", &T::GroupSummaryAlignment, &T::SetGroupSummaryAlignment)
            .Stored(&T::IsGroupSummaryAlignmentStored)
            .Property("HeaderAlignmentHorz", &T::HeaderAlignmentHorz, &T::SetHeaderAlignmentHorz, Alignment::Left)
            .Property("HeaderAlignmentVert", &T::HeaderAlignmentVert, &T::SetHeaderAlignmentVert,
                      VerticalAlignment::Top)
            .Object("HeaderGlyph", [](T& column) -> TBitmap& { return column.header_glyph_; })
            .Property("HeaderGlyphAlignmentHorz", &T::HeaderGlyphAlignmentHorz, &T::SetHeaderGlyphAlignmentHorz,
                      Alignment::Left)
            .Property("HeaderGlyphAlignmentVert", &T::HeaderGlyphAlignmentVert, &T::SetHeaderGlyphAlignmentVert,
                      VerticalAlignment::Center)
            .Property("MinWidth", &T::StoredMinWidth, &T::SetMinWidth, 20)
            .Object("Options", &T::Options)
            .Property("SortIndex", &T::SortIndex, &T::SetSortIndex, -1)
            .Property("SortOrder", &T::SortOrder, &T::SetSortOrder, TqvDataSortOrder::None)
            .Stored(&T::IsSortOrderStored)
            .Object("Styles", &T::Styles)
            .Object("Summary", &T::Summary)
            .Property("VisibleForCustomization", &T::VisibleForCustomization, &T::SetVisibleForCustomization)
            .Stored(&T::IsVisibleForCustomizationStored)
            .Property("Width", &T::Width, &T::SetWidth)
            .Stored(&T::IsWidthStored)
            .Event("OnCompareRowValuesForCellMerging", &T::OnCompareRowValuesForCellMerging)
            .Event("OnCompareValuesForCellMerging", &T::OnCompareValuesForCellMerging)
            .Event("OnCustomDrawFooterCell", &T::OnCustomDrawFooterCell)
            .Event("OnCustomDrawGroupSummaryCell", &T::OnCustomDrawGroupSummaryCell)
            .Event("OnCustomDrawHeader", &T::OnCustomDrawHeader)
            .Event("OnHeaderClick", &T::OnHeaderClick)
            .Event("OnInitGroupingDateRanges", &T::OnInitGroupingDateRanges);
    return info;
}

void TqvGridColumn::AssignSettings(const TqvCustomGridTableItem& source) {
    TqvCustomGridTableItem::AssignSettings(source);
    const auto* const column = dynamic_cast<const TqvGridColumn*>(&source);
    if (!column)
        return;
    SetFooterAlignmentHorz(column->FooterAlignmentHorz());
    SetGroupSummaryAlignment(column->GroupSummaryAlignment());
    header_glyph_.Assign(column->header_glyph_);
    SetHeaderGlyphAlignmentHorz(column->glyph_alignment_horz_);
    SetHeaderGlyphAlignmentVert(column->glyph_alignment_vert_);
    summary_->Assign(*column->summary_);
}

// --- Summaries

Alignment TqvGridColumn::DefaultAlignment() const {
    return GridView() ? DataBinding().DefaultValuesProvider().DefaultAlignment() : Alignment::Left;
}

void TqvGridColumn::AssignAlignment(std::optional<Alignment>& field, Alignment value) {
    if (field.value_or(DefaultAlignment()) != value || IsLoading())
        Change(field, value, TqvViewChangeKind::Layout);
}

bool TqvGridColumn::CanShowGroupFooters() const { return Options().GroupFooters(); }

// --- As the preview

bool TqvGridColumn::IsPreview() const { return GridView() && GridView()->Preview().Column() == this; }

void TqvGridColumn::SetIsPreview(bool value) {
    if (GridView() && IsPreview() != value)
        GridView()->Preview().SetColumn(value ? this : nullptr);
}

bool TqvGridColumn::VisibleForCustomization() const {
    return TqvCustomGridTableItem::VisibleForCustomization() && !IsPreview();
}

bool TqvGridColumn::IsVisibleForCustomizationStored() const {
    return TqvCustomGridTableItem::IsVisibleForCustomizationStored() && !IsPreview();
}

// --- Width

bool TqvGridColumn::HasFixedWidth() const { return !Options().HorzSizing(); }

bool TqvGridColumn::CanHorzSize() const {
    return TqvCustomGridTableItem::CanHorzSize() && GridView() && GridView()->OptionsCustomize().ColumnHorzSizing();
}

bool TqvGridColumn::IsWidthFixedNow() const {
    if (TqvCustomGridTableItem::IsWidthFixedNow())
        return true;
    return GridView() && GridView()->Controller().ForcedWidthItem && GridView()->Controller().KeepsColumnWidth(*this);
}

void TqvGridColumn::ForceWidth(int value) {
    if (!GridView())
        return SetWidth(value);
    AssignColumnWidths();
    {
        const InScope<WeakLink<TqvCustomGridTableItem>> forced(GridView()->Controller().ForcedWidthItem, this);
        SetWidth(value);
        AssignColumnWidths();  // those that a layout gives them now, in which the others give way
    }
    if (GridView() && GridView()->OptionsView().ColumnAutoWidth())
        Changed(TqvViewChangeKind::Size);  // the others' widths were set without it
}

// A view that is hidden, or whose changes are locked, still shows the widths from before. They would undo the new ones.
void TqvGridColumn::AssignColumnWidths() {
    const TqvGridTableView* const view = GridView();
    if (view && view->OptionsView().ColumnAutoWidth() && view->IsVisible() && !view->Control()->IsChangeLocked())
        view->ViewInfo().HeaderViewInfo().AssignColumnWidths();
}

int TqvGridColumn::CalculateBestFitWidth() {
    const int cells = TqvCustomGridTableItem::CalculateBestFitWidth();
    if (!GridView())
        return cells;
    TqvGridTableViewInfo& layout = GridView()->ViewInfo();
    const SideSet borders = layout.GetCellBorders(IsMostRight());
    const int line_count = borders.testFlag(Sides::Left) + borders.testFlag(Sides::Right);
    const int width = cells + line_count * layout.GetGridLineWidth();
    return VisibleIndex() >= 0 && GridView()->IsVisible() ? std::max(width, layout.GetPartsBestFitWidth(*this)) : width;
}

void TqvGridColumn::BestFitApplied(TqvGridBestFitOptions options) {
    if (options.FireEvents && GridView())
        GridView()->DoColumnSizeChanged(*this);
}

// --- Grouping

bool TqvGridColumn::HideOnGrouping() const {
    return GridView() && GridView()->OptionsCustomize().ColumnHidingOnGrouping();
}

bool TqvGridColumn::ChangeGroupIndex(int level, Ungrouped ungrouped) {
    if (!CanGroup())
        return false;
    const Updating updating(*GridView());
    SetGroupIndex(level);
    if (level >= 0 && HideOnGrouping() && CanHide())
        SetVisible(false);
    else if (level < 0 && ungrouped == Ungrouped::IsShownAgain && ShowOnUngrouping() && WasVisibleBeforeGrouping)
        SetVisible(true);
    return true;
}

// --- Selection

bool TqvGridColumn::Selected() const {
    return GridView() && GridView()->Controller().Selection().IsColumnSelected(*this);
}

void TqvGridColumn::SetSelected(bool value) {
    if (!GridView() || value == Selected())
        return;
    TqvGridTableView& view = *GridView();
    if (value)
        view.Controller().Selection().AddSelectedColumn(*this);
    else
        view.Controller().Selection().RemoveSelectedColumn(*this);
    view.FireSelectionChanged();
}

void TqvGridColumn::Focus() {
    if (GridView() && !Focused() && CanFocus(GridView()->Controller().FocusedRecord())) {
        GridCellSelection& selection = GridView()->Controller().Selection();
        selection.SetColumnSelectionAnchor(this);
        selection.SelectColumnRange(this, this);
    }
    TqvCustomGridTableItem::Focus();
}

// --- Merging

bool TqvGridColumn::CanCellMerging() const {
    return Options().CellMerging() && GridView() && GridView()->AllowsCellMerging();
}

bool TqvGridColumn::CompareValuesForCellMerging(const TqvGridMergedValue& a, const TqvGridMergedValue& b) {
    bool are_equal = false;
    if (a.Properties && a.Properties == b.Properties) {
        InitProperties(*a.Properties);
        are_equal = a.Properties->CompareDisplayValues(a.Value, b.Value);
    }
    LetChoose(OnCompareValuesForCellMerging, *this, a.Properties, a.Value, b.Properties, b.Value, are_equal);
    LetChoose(OnCompareRowValuesForCellMerging, *this, a.Row, a.Properties, a.Value, b.Row, b.Properties, b.Value,
              are_equal);
    return are_equal;
}

// --- Events

void TqvGridColumn::DoCustomDrawHeader(TCanvas& canvas, TqvGridColumnHeaderViewInfo& header, bool& done) {
    if (GridView())
        LetChoose(OnCustomDrawHeader, *GridView(), canvas, header, done);
}

void TqvGridColumn::DoCustomDrawFooterCell(TCanvas& canvas, TqvGridColumnHeaderViewInfo& cell, bool& done) {
    if (GridView())
        LetChoose(OnCustomDrawFooterCell, *GridView(), canvas, cell, done);
}

void TqvGridColumn::DoCustomDrawGroupSummaryCell(TCanvas& canvas, TqvGridGroupRow& row, TqvDataSummaryItem& summary,
                                                 TqvCustomGridViewCellViewInfo& cell, bool& done) {
    LetChoose(OnCustomDrawGroupSummaryCell, *this, canvas, row, this, summary, cell, done);
}

void TqvGridColumn::DoHeaderClick() {
    CallHandler(OnHeaderClick, *this);
    if (GridView())
        GridView()->DoColumnHeaderClick(*this);
}

}  // namespace kwv
