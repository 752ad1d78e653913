// Which parts a table view shows, and how large they are.
#pragma once

#include "library/grid/view/grid_options.h"
#include "platform/base/names_of.h"

namespace kwv {

enum class TqvGridShowEditButtons : std::uint8_t { Never, ForFocusedRecord, Always };
template <>
struct NamesOf<TqvGridShowEditButtons> {
    static constexpr const char* Names[] = {"gsebNever", "gsebForFocusedRecord", "gsebAlways"};
};

enum class TqvGridShowItemFilterButtons : std::uint8_t { Always, WhenSelected };
template <>
struct NamesOf<TqvGridShowItemFilterButtons> {
    static constexpr const char* Names[] = {"sfbAlways", "sfbWhenSelected"};
};

enum class TqvGridLines : std::uint8_t { Both, None, Vertical, Horizontal };
template <>
struct NamesOf<TqvGridLines> {
    static constexpr const char* Names[] = {"glBoth", "glNone", "glVertical", "glHorizontal"};
};

enum class TqvGridGroupFootersMode : std::uint8_t { Invisible, VisibleWhenExpanded, AlwaysVisible };
template <>
struct NamesOf<TqvGridGroupFootersMode> {
    static constexpr const char* Names[] = {"gfInvisible", "gfVisibleWhenExpanded", "gfAlwaysVisible"};
};

enum class TqvGridGroupRowStyle : std::uint8_t { Standard, Office11 };
template <>
struct NamesOf<TqvGridGroupRowStyle> {
    static constexpr const char* Names[] = {"grsStandard", "grsOffice11"};
};

// Where a group's row shows its summaries: behind its caption, or above their columns.
enum class TqvGridGroupSummaryLayout : std::uint8_t { Standard, AlignWithColumns, AlignWithColumnsAndDistribute };
template <>
struct NamesOf<TqvGridGroupSummaryLayout> {
    static constexpr const char* Names[] = {"gslStandard", "gslAlignWithColumns", "gslAlignWithColumnsAndDistribute"};
};

class TqvCustomGridTableOptionsView : public TqvCustomGridOptionsView {
public:
    using TqvCustomGridOptionsView::TqvCustomGridOptionsView;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;

    // --- cells
    // Whether a row is as high as its texts need when they are wrapped.
    bool CellAutoHeight() const { return cell_auto_height_; }
    // Without it all rows are as high as a usual one, also where a style gives a record a larger font.
    void SetCellAutoHeight(bool value) { Change(cell_auto_height_, value, TqvViewChangeKind::Size); }
    // Whether a text that doesn't fit into its cell ends in "...". Numbers and dates always do.
    bool CellEndEllipsis() const { return cell_end_ellipsis_; }
    void SetCellEndEllipsis(bool value) { Change(cell_end_ellipsis_, value, TqvViewChangeKind::Layout); }
    // 0: no limit.
    int CellTextMaxLineCount() const { return cell_text_max_line_count_; }
    void SetCellTextMaxLineCount(int value) {
        Change(cell_text_max_line_count_, std::max(value, 0), TqvViewChangeKind::Size);
    }
    bool FocusRect() const { return focus_rect_; }
    void SetFocusRect(bool value) { Change(focus_rect_, value, TqvViewChangeKind::Layout); }
    TqvGridShowEditButtons ShowEditButtons() const { return show_edit_buttons_; }
    void SetShowEditButtons(TqvGridShowEditButtons value) {
        Change(show_edit_buttons_, value, TqvViewChangeKind::Size);
    }

    // --- headers
    bool ItemHeaderAutoHeight() const { return item_header_auto_height_; }
    void SetItemHeaderAutoHeight(bool value);
    bool ItemHeaderEndEllipsis() const { return item_header_end_ellipsis_; }
    void SetItemHeaderEndEllipsis(bool value) { Change(item_header_end_ellipsis_, value, TqvViewChangeKind::Layout); }
    TqvGridShowItemFilterButtons ItemFilterButtonsMode() const { return item_filter_buttons_mode_; }
    void SetItemFilterButtonsMode(TqvGridShowItemFilterButtons value) {
        Change(item_filter_buttons_mode_, value, TqvViewChangeKind::Size);
    }

    // --- others
    bool Navigator() const { return navigator_; }
    void SetNavigator(bool value) { Change(navigator_, value, TqvViewChangeKind::Size); }
    // The room between the navigator and the horizontal scroll bar.
    int NavigatorOffset() const { return navigator_offset_; }
    void SetNavigatorOffset(int value) { ChangeExtent(navigator_offset_, value, TqvViewChangeKind::Size); }
    // What a view without rows says. Until it is set to something else, it is the text sqvGridNoDataInfoText: nothing,
    // unless the application has translated that.
    QString NoDataToDisplayInfoText() const;
    void SetNoDataToDisplayInfoText(const QString& value);

protected:
    virtual void ItemHeaderAutoHeightChanged() { Changed(TqvViewChangeKind::Size); }

private:
    bool IsNoDataTextStored() const { return !no_data_text_.isEmpty(); }

    bool cell_auto_height_ = false;
    bool cell_end_ellipsis_ = false;
    int cell_text_max_line_count_ = 0;
    bool focus_rect_ = true;
    TqvGridShowEditButtons show_edit_buttons_ = TqvGridShowEditButtons::Never;
    bool item_header_auto_height_ = false;
    bool item_header_end_ellipsis_ = false;
    TqvGridShowItemFilterButtons item_filter_buttons_mode_ = TqvGridShowItemFilterButtons::WhenSelected;
    bool navigator_ = false;
    int navigator_offset_ = 50;
    QString no_data_text_;
};

class TqvGridTableOptionsView : public TqvCustomGridTableOptionsView {
public:
    using TqvCustomGridTableOptionsView::TqvCustomGridTableOptionsView;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;
    // Older forms have the settings of the new-item row here.
    void DefineProperties(ExtraEntries& entries) override;

    // --- header
    // Whether the columns share the view's width, in the proportion of their own widths.
    bool ColumnAutoWidth() const { return column_auto_width_; }
    void SetColumnAutoWidth(bool value) { Change(column_auto_width_, value, TqvViewChangeKind::Size); }
    bool GroupByBox() const { return group_by_box_; }
    void SetGroupByBox(bool value) { Change(group_by_box_, value, TqvViewChangeKind::Size); }
    bool Header() const { return header_; }
    void SetHeader(bool value) { Change(header_, value, TqvViewChangeKind::Size); }
    bool HeaderAutoHeight() const { return ItemHeaderAutoHeight(); }
    void SetHeaderAutoHeight(bool value) { SetItemHeaderAutoHeight(value); }
    bool HeaderEndEllipsis() const { return ItemHeaderEndEllipsis(); }
    void SetHeaderEndEllipsis(bool value) { SetItemHeaderEndEllipsis(value); }
    // 0: as the font needs it.
    int HeaderHeight() const { return header_height_; }
    void SetHeaderHeight(int value) { ChangeExtent(header_height_, value, TqvViewChangeKind::Size); }
    TqvGridShowItemFilterButtons ShowColumnFilterButtons() const { return ItemFilterButtonsMode(); }
    void SetShowColumnFilterButtons(TqvGridShowItemFilterButtons value) { SetItemFilterButtonsMode(value); }

    // --- rows
    // 0: as the cells need it. Another value is raised to that.
    int DataRowHeight() const { return data_row_height_; }
    void SetDataRowHeight(int value);
    // It reads false while the view's level has no TabsForEmptyDetails.
    bool ExpandButtonsForEmptyDetails() const;
    void SetExpandButtonsForEmptyDetails(bool value) {
        Change(expand_buttons_for_empty_details_, value, TqvViewChangeKind::Layout);
    }
    bool Indicator() const { return indicator_; }
    void SetIndicator(bool value) { Change(indicator_, value, TqvViewChangeKind::Size); }
    int IndicatorWidth() const { return indicator_width_; }
    void SetIndicatorWidth(int value) { ChangeExtent(indicator_width_, value, TqvViewChangeKind::Size); }

    // --- lines. The colours may be clDefault; the two Get… answer the colour that is painted.
    TqvGridLines GridLines() const { return grid_lines_; }
    void SetGridLines(TqvGridLines value) { Change(grid_lines_, value, TqvViewChangeKind::Size); }
    TColor GridLineColor() const { return grid_line_color_; }
    void SetGridLineColor(TColor value) { Change(grid_line_color_, value, TqvViewChangeKind::Layout); }
    TColor GetGridLineColor() const;
    int RowSeparatorWidth() const { return row_separator_width_; }
    void SetRowSeparatorWidth(int value) { ChangeExtent(row_separator_width_, value, TqvViewChangeKind::Size); }
    TColor RowSeparatorColor() const { return row_separator_color_; }
    void SetRowSeparatorColor(TColor value) { Change(row_separator_color_, value, TqvViewChangeKind::Layout); }
    TColor GetRowSeparatorColor() const;

    // --- groups
    // 0: as the font needs it. Another value is raised to that.
    int GroupRowHeight() const { return group_row_height_; }
    void SetGroupRowHeight(int value);
    TqvGridGroupRowStyle GroupRowStyle() const { return group_row_style_; }
    void SetGroupRowStyle(TqvGridGroupRowStyle value) { Change(group_row_style_, value, TqvViewChangeKind::Size); }
    TqvGridGroupSummaryLayout GroupSummaryLayout() const { return group_summary_layout_; }
    void SetGroupSummaryLayout(TqvGridGroupSummaryLayout value) {
        Change(group_summary_layout_, value, TqvViewChangeKind::Size);
    }
    TqvGridGroupFootersMode GroupFooters() const { return group_footers_; }
    void SetGroupFooters(TqvGridGroupFootersMode value);
    // What it was before its last change, for a command that switches the footers off and on.
    TqvGridGroupFootersMode PrevGroupFooters() const { return previous_group_footers_; }
    bool GroupFooterMultiSummaries() const { return group_footer_multi_summaries_; }
    void SetGroupFooterMultiSummaries(bool value) {
        Change(group_footer_multi_summaries_, value, TqvViewChangeKind::Size);
    }

    // --- footer
    bool Footer() const { return footer_; }
    void SetFooter(bool value) { Change(footer_, value, TqvViewChangeKind::Size); }
    bool FooterAutoHeight() const { return footer_auto_height_; }
    void SetFooterAutoHeight(bool value) { Change(footer_auto_height_, value, TqvViewChangeKind::Size); }
    // Whether all summaries of a column are shown, below one another, and not only its first.
    bool FooterMultiSummaries() const { return footer_multi_summaries_; }
    void SetFooterMultiSummaries(bool value) { Change(footer_multi_summaries_, value, TqvViewChangeKind::Size); }

    // --- three of the above, as far as the view's layout supports them
    bool CanShowFooterMultiSummaries() const;
    bool CanShowGroupFooterMultiSummaries() const;
    TqvGridGroupSummaryLayout GetGroupSummaryLayout() const;

    // These answer the height that the setter would make of a value.
    virtual int CheckDataRowHeight(int value) const;
    virtual int CheckGroupRowHeight(int value) const;

private:
    bool OwnExpandButtonsForEmptyDetails() const { return expand_buttons_for_empty_details_; }

    bool column_auto_width_ = false;
    bool group_by_box_ = true;
    bool header_ = true;
    int header_height_ = 0;
    int data_row_height_ = 0;
    bool indicator_ = false;
    int indicator_width_ = 12;
    TqvGridLines grid_lines_ = TqvGridLines::Both;
    TColor grid_line_color_ = clDefault;
    int row_separator_width_ = 0;
    TColor row_separator_color_ = clDefault;
    int group_row_height_ = 0;
    TqvGridGroupRowStyle group_row_style_ = TqvGridGroupRowStyle::Standard;
    TqvGridGroupSummaryLayout group_summary_layout_ = TqvGridGroupSummaryLayout::Standard;
    TqvGridGroupFootersMode group_footers_ = TqvGridGroupFootersMode::Invisible;
    bool group_footer_multi_summaries_ = false;
    bool footer_ = false;
    bool footer_auto_height_ = false;
    bool footer_multi_summaries_ = false;
    TqvGridGroupFootersMode previous_group_footers_ = TqvGridGroupFootersMode::Invisible;
    bool expand_buttons_for_empty_details_ = true;
};

}  // namespace kwv
