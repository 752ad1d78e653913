#include "library/grid/options/options_view.h"

#include "library/foundation/look/painter.h"
#include "library/grid/control/grid_level.h"
#include "library/grid/details/level_options.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/options/special_row_options.h"
#include "library/grid/rows/rows_view_info.h"
#include "library/grid/table/table_view.h"
#include "library/grid/view/design.h"
#include "library/grid/view/grid_strings.h"
#include "platform/objects/class_info.h"
#include "platform/objects/object_text.h"
#include "platform/values/color_names.h"

namespace kwv {

namespace {

QString DefaultNoDataText() { return GridString("sqvGridNoDataInfoText"); }

TqvGridTableViewInfo& LayoutOf(TqvCustomGridView& view) { return static_cast<TqvGridTableView&>(view).ViewInfo(); }

}  // namespace

const ClassInfo& TqvCustomGridTableOptionsView::Info() {
    using T = TqvCustomGridTableOptionsView;
    static const ClassInfo info =
        Describe<T>("TqvCustomGridTableOptionsView", TqvCustomGridOptionsView::Info())
            .Property("CellAutoHeight", &T::CellAutoHeight, &T::SetCellAutoHeight, false)
            .Property("CellEndEllipsis", &T::CellEndEllipsis, &T::SetCellEndEllipsis, false)
            .Property("CellTextMaxLineCount", &T::CellTextMaxLineCount, &T::SetCellTextMaxLineCount, 0)
            .Property("FocusRect", &T::FocusRect, &T::SetFocusRect, true)
            .Property("Navigator", &T::Navigator, &T::SetNavigator, false)
            .Property("NavigatorOffset", &T::NavigatorOffset, &T::SetNavigatorOffset, 50)
            .Property("NoDataToDisplayInfoText", &T::NoDataToDisplayInfoText, &T::SetNoDataToDisplayInfoText)
            .Stored(&T::IsNoDataTextStored)
            .Property("ScrollBars", &T::ScrollBars, &T::SetScrollBars, ScrollStyle::Both)
            .Property("ShowEditButtons", &T::ShowEditButtons, &T::SetShowEditButtons, TqvGridShowEditButtons::Never);
    return info;
}

// Descendants publish these under names of their own.
void TqvCustomGridTableOptionsView::Assign(const TPersistent& source) {
    const Updating updating(GridView());
    TqvCustomGridOptionsView::Assign(source);
    if (const auto* const other = dynamic_cast<const TqvCustomGridTableOptionsView*>(&source)) {
        SetItemHeaderAutoHeight(other->item_header_auto_height_);
        SetItemHeaderEndEllipsis(other->item_header_end_ellipsis_);
        SetItemFilterButtonsMode(other->item_filter_buttons_mode_);
    }
}

void TqvCustomGridTableOptionsView::SetItemHeaderAutoHeight(bool value) {
    if (std::exchange(item_header_auto_height_, value) != value)
        ItemHeaderAutoHeightChanged();
}

QString TqvCustomGridTableOptionsView::NoDataToDisplayInfoText() const {
    return no_data_text_.isEmpty() ? DefaultNoDataText() : no_data_text_;
}

void TqvCustomGridTableOptionsView::SetNoDataToDisplayInfoText(const QString& value) {
    Change(no_data_text_, value == DefaultNoDataText() ? QString() : value, TqvViewChangeKind::Layout);
}

// --- With columns

const ClassInfo& TqvGridTableOptionsView::Info() {
    using T = TqvGridTableOptionsView;
    static const ClassInfo info =
        Describe<T>("TqvGridTableOptionsView", TqvCustomGridTableOptionsView::Info())
            .Property("ColumnAutoWidth", &T::ColumnAutoWidth, &T::SetColumnAutoWidth, false)
            .Property("DataRowHeight", &T::DataRowHeight, &T::SetDataRowHeight, 0)
            .Property("ExpandButtonsForEmptyDetails", &T::OwnExpandButtonsForEmptyDetails,
                      &T::SetExpandButtonsForEmptyDetails, true)
            .Property("Footer", &T::Footer, &T::SetFooter, false)
            .Property("FooterAutoHeight", &T::FooterAutoHeight, &T::SetFooterAutoHeight, false)
            .Property("FooterMultiSummaries", &T::FooterMultiSummaries, &T::SetFooterMultiSummaries, false)
            .Property("GridLineColor", &T::GridLineColor, &T::SetGridLineColor, clDefault)
            .Property("GridLines", &T::GridLines, &T::SetGridLines, TqvGridLines::Both)
            .Property("GroupByBox", &T::GroupByBox, &T::SetGroupByBox, true)
            .Property("GroupFooterMultiSummaries", &T::GroupFooterMultiSummaries, &T::SetGroupFooterMultiSummaries,
                      false)
            .Property("GroupFooters", &T::GroupFooters, &T::SetGroupFooters, TqvGridGroupFootersMode::Invisible)
            .Property("GroupRowHeight", &T::GroupRowHeight, &T::SetGroupRowHeight, 0)
            .Property("GroupRowStyle", &T::GroupRowStyle, &T::SetGroupRowStyle, TqvGridGroupRowStyle::Standard)
            .Property("GroupSummaryLayout", &T::GroupSummaryLayout, &T::SetGroupSummaryLayout,
                      TqvGridGroupSummaryLayout::Standard)
            .Property("Header", &T::Header, &T::SetHeader, true)
            .Property("HeaderAutoHeight", &T::HeaderAutoHeight, &T::SetHeaderAutoHeight, false)
            .Property("HeaderEndEllipsis", &T::HeaderEndEllipsis, &T::SetHeaderEndEllipsis, false)
            .Property("HeaderHeight", &T::HeaderHeight, &T::SetHeaderHeight, 0)
            .Property("Indicator", &T::Indicator, &T::SetIndicator, false)
            .Property("IndicatorWidth", &T::IndicatorWidth, &T::SetIndicatorWidth, 12)
            .Property("RowSeparatorColor", &T::RowSeparatorColor, &T::SetRowSeparatorColor, clDefault)
            .Property("RowSeparatorWidth", &T::RowSeparatorWidth, &T::SetRowSeparatorWidth, 0)
            .Property("ShowColumnFilterButtons", &T::ShowColumnFilterButtons, &T::SetShowColumnFilterButtons,
                      TqvGridShowItemFilterButtons::WhenSelected);
    return info;
}

// The heights are taken as they are: what they are checked against may not have been assigned yet.
void TqvGridTableOptionsView::Assign(const TPersistent& source) {
    const Updating updating(GridView());
    TqvCustomGridTableOptionsView::Assign(source);
    if (const auto* const other = dynamic_cast<const TqvGridTableOptionsView*>(&source)) {
        Change(data_row_height_, other->data_row_height_, TqvViewChangeKind::Size);
        Change(group_row_height_, other->group_row_height_, TqvViewChangeKind::Size);
        previous_group_footers_ = other->previous_group_footers_;
    }
}

void TqvGridTableOptionsView::DefineProperties(ExtraEntries& entries) {
    TqvCustomGridTableOptionsView::DefineProperties(entries);
    TqvGridNewItemRowOptions& row = static_cast<TqvGridTableView&>(GridView()).NewItemRow();
    const auto accept = [&](const QString& name, ExtraEntries::Read read) {
        entries.Value(name, std::move(read), nullptr, false);
    };
    accept(u"NewItemRow"_s, [&row](const Variant& value) { row.SetVisible(value.ToBool()); });
    accept(u"NewItemRowInfoText"_s, [&row](const Variant& value) { row.SetInfoText(value.ToString()); });
    accept(u"NewItemRowSeparatorWidth"_s, [&row](const Variant& value) { row.SetSeparatorWidth(value.ToInt()); });
    accept(u"NewItemRowSeparatorColor"_s, [&row](const Variant& value) {
        const std::optional<TColor> named = ColorByName(value.ToString());
        row.SetSeparatorColor(named ? *named : TColor(value.ToInt64()));
    });
}

void TqvGridTableOptionsView::SetDataRowHeight(int value) {
    const ChangingGridView changing(GridView());
    if (Change(data_row_height_, CheckDataRowHeight(value), TqvViewChangeKind::Size))
        GridDesigner(GridView()).Modified();
}

void TqvGridTableOptionsView::SetGroupRowHeight(int value) {
    const ChangingGridView changing(GridView());
    if (Change(group_row_height_, CheckGroupRowHeight(value), TqvViewChangeKind::Size))
        GridDesigner(GridView()).Modified();
}

// While a form is read, the styles that decide the least heights aren't known yet.
int TqvGridTableOptionsView::CheckDataRowHeight(int value) const {
    value = std::clamp(value, 0, MaxExtent);
    if (value == 0 || IsLoading())
        return value;
    return std::max(value, LayoutOf(GridView()).RecordsViewInfo().CalculateDefaultDataRowHeight());
}

int TqvGridTableOptionsView::CheckGroupRowHeight(int value) const {
    value = std::clamp(value, 0, MaxExtent);
    if (value == 0 || IsLoading())
        return value;
    return std::max(
        value,
        LayoutOf(GridView()).RecordsViewInfo().GetDefaultGroupRowHeight(TqvGridRowsViewInfo::GroupHeight::Least));
}

void TqvGridTableOptionsView::SetGroupFooters(TqvGridGroupFootersMode value) {
    if (group_footers_ == value)
        return;
    previous_group_footers_ = group_footers_;
    Change(group_footers_, value, TqvViewChangeKind::Size);
}

bool TqvGridTableOptionsView::ExpandButtonsForEmptyDetails() const {
    const TqvGridLevel* const level = GridView().Level();
    return expand_buttons_for_empty_details_ && (!level || level->Options().TabsForEmptyDetails());
}

TColor TqvGridTableOptionsView::GetGridLineColor() const {
    return grid_line_color_ != clDefault ? grid_line_color_ : LookAndFeelPainter().Color(PainterColor::GridLine);
}

TColor TqvGridTableOptionsView::GetRowSeparatorColor() const {
    return row_separator_color_ != clDefault ? row_separator_color_
                                             : LookAndFeelPainter().Color(PainterColor::RowSeparator);
}

bool TqvGridTableOptionsView::CanShowFooterMultiSummaries() const {
    return footer_multi_summaries_ && LayoutOf(GridView()).SupportsMultipleFooterSummaries();
}

bool TqvGridTableOptionsView::CanShowGroupFooterMultiSummaries() const {
    return group_footer_multi_summaries_ && LayoutOf(GridView()).SupportsMultipleFooterSummaries();
}

TqvGridGroupSummaryLayout TqvGridTableOptionsView::GetGroupSummaryLayout() const {
    return LayoutOf(GridView()).SupportsGroupSummaryLayout() ? group_summary_layout_
                                                             : TqvGridGroupSummaryLayout::Standard;
}

}  // namespace kwv
