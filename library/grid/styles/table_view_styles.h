// The styles of the parts that a table view has around its cells, and the style sheet for them.
#pragma once

#include "library/foundation/styles/style_sheet.h"
#include "library/grid/styles/custom_table_view_styles.h"

namespace kwv {

class TqvGridTableViewStyles : public TqvCustomGridTableViewStyles, public ColumnStyleEvents {
public:
    static constexpr int vsFilterRowInfoText = 8, vsFooter = 9, vsGroup = 10, vsGroupByBox = 11,
                         vsGroupFooterSortedSummary = 12, vsGroupSortedSummary = 13, vsGroupSummary = 14, vsHeader = 15,
                         vsNewItemRowInfoText = 16, vsIndicator = 17, vsPreview = 18;

    using TqvCustomGridTableViewStyles::TqvCustomGridTableViewStyles;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;

    TqvStyle* Footer() const { return GetStyle(vsFooter); }
    void SetFooter(TqvStyle* style) { SetStyle(vsFooter, style); }
    TqvStyle* Group() const { return GetStyle(vsGroup); }
    void SetGroup(TqvStyle* style) { SetStyle(vsGroup, style); }
    TqvStyle* GroupByBox() const { return GetStyle(vsGroupByBox); }
    void SetGroupByBox(TqvStyle* style) { SetStyle(vsGroupByBox, style); }
    TqvStyle* GroupSummary() const { return GetStyle(vsGroupSummary); }
    void SetGroupSummary(TqvStyle* style) { SetStyle(vsGroupSummary, style); }
    TqvStyle* Header() const { return GetStyle(vsHeader); }
    void SetHeader(TqvStyle* style) { SetStyle(vsHeader, style); }
    TqvStyle* Indicator() const { return GetStyle(vsIndicator); }
    void SetIndicator(TqvStyle* style) { SetStyle(vsIndicator, style); }
    TqvStyle* Preview() const { return GetStyle(vsPreview); }
    void SetPreview(TqvStyle* style) { SetStyle(vsPreview, style); }
    // For the summary that gives the groups their order.
    TqvStyle* GroupFooterSortedSummary() const { return GetStyle(vsGroupFooterSortedSummary); }
    void SetGroupFooterSortedSummary(TqvStyle* style) { SetStyle(vsGroupFooterSortedSummary, style); }
    TqvStyle* GroupSortedSummary() const { return GetStyle(vsGroupSortedSummary); }
    void SetGroupSortedSummary(TqvStyle* style) { SetStyle(vsGroupSortedSummary, style); }
    // For what the special rows say while they are empty.
    TqvStyle* FilterRowInfoText() const { return GetStyle(vsFilterRowInfoText); }
    void SetFilterRowInfoText(TqvStyle* style) { SetStyle(vsFilterRowInfoText, style); }
    TqvStyle* NewItemRowInfoText() const { return GetStyle(vsNewItemRowInfoText); }
    void SetNewItemRowInfoText(TqvStyle* style) { SetStyle(vsNewItemRowInfoText, style); }

    TqvGridGetGroupStyleEvent OnGetGroupStyle;
    TqvGridGetCellStyleEvent OnGetPreviewStyle;

    // A summary in a footer, with the column's styles. The view's own footer has no row, and the level −1.
    virtual TqvViewParams GetFooterCellParams(TqvCustomGridRow* row, TqvGridColumn* column, int group_level,
                                              TqvDataSummaryItem* summary) const;
    // A footer, or one of its cells, by the view's styles alone.
    virtual TqvViewParams GetFooterParams(TqvCustomGridRow* row, TqvGridColumn* column, int group_level,
                                          TqvDataSummaryItem* summary) const;
    // The row of a group. The level counts only without a record: for the indents left of the rows.
    virtual TqvViewParams GetGroupParams(TqvCustomGridRecord* record, int level) const;
    // A summary in a group's row, selected or not as that is.
    virtual TqvViewParams GetGroupSummaryCellContentParams(TqvGridGroupRow* row, TqvDataSummaryItem* summary) const;
    // The same while it isn't selected.
    virtual TqvViewParams GetGroupSummaryCellParams(TqvGridGroupRow* row, TqvDataSummaryItem* summary) const;
    // The same by the view's GroupSummary alone.
    virtual TqvViewParams GetGroupSummaryParams(TqvGridGroupRow* row, TqvDataSummaryItem* summary) const;
    // A header, by the view's styles alone. Without a column: the room beside the headers.
    virtual TqvViewParams GetHeaderParams(TqvGridColumn* column) const;
    virtual TqvViewParams GetPreviewParams(TqvCustomGridRecord* record, TqvCustomGridTableItem* item) const;

    // Also for a summary item, or all summary items, of a group's row.
    TqvViewParams GetItemContentParams(TqvCustomGridRecord* record, TPersistent* item) const override;
    TqvViewParams GetDefaultItemContentParams(TqvCustomGridRecord* record, TqvCustomGridTableItem* item) const override;
    TqvViewParams GetRecordContentParams(TqvCustomGridRecord* record, TqvCustomGridTableItem* item) const override;
    bool DependsOnRecord(const TqvCustomGridTableItem& item) const override;
    TqvStyleAttributes GetDefaultAttributes(int index, const TqvStyleSubject* subject) const override;

protected:
    TqvGridTableView* TableView() const;

private:
    TqvViewParams GetUnsortedFooterCellParams(TqvCustomGridRow* row, TqvGridColumn* column, int group_level,
                                              TqvDataSummaryItem* summary) const;
    TqvViewParams GetUnsortedGroupSummaryParams(TqvGridGroupRow* row, TqvDataSummaryItem* summary) const;
    bool IsPreviewColumn(const TqvCustomGridTableItem* item) const;
    TqvViewParams GetDefaultGroupParams(TqvCustomGridRecord* record) const;
};

class TqvGridTableViewStyleSheet : public TqvCustomStyleSheet {
public:
    using TqvCustomStyleSheet::TqvCustomStyleSheet;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TqvGridTableViewStyles& Styles() const {
        return static_cast<TqvGridTableViewStyles&>(TqvCustomStyleSheet::Styles());
    }

protected:
    std::unique_ptr<TqvStyles> MakeStyles() override;
};

}  // namespace kwv
