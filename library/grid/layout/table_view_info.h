// The layout of the table view, and the measures that its rows share.
//
//     ┌───────────────────────────┐
//     │ group-by box              │
//     ├───────────┬───────────────┤
//     │           │ header        │   Header, rows and footer are as wide as the columns, and move left together by
//     │ indicator │ rows          │   the controller's LeftPos. The header's cells say where each column stands, also
//     │           │ footer        │   while the header is hidden.
//     └───────────┴───────────────┘
#pragma once

#include "library/grid/layout/custom_table_view_info.h"

namespace kwv {

class TqvGridColumn;
class TqvGridFooterViewInfo;
class TqvGridGroupByBoxViewInfo;
class TqvGridHeaderViewInfo;
class TqvGridIndicatorViewInfo;
class TqvGridRowsViewInfo;
class TqvGridTableController;
class TqvGridTableView;

class TqvGridTableViewInfo : public TqvCustomGridTableViewInfo {
public:
    explicit TqvGridTableViewInfo(TqvGridTableView& view);
    ~TqvGridTableViewInfo() override;

    TqvGridTableView& GridView() const;
    TqvGridTableController& Controller() const;

    // --- its cells. All are there, shown or not, and each calculation replaces them.

    TqvGridGroupByBoxViewInfo& GroupByBoxViewInfo() const { return *group_by_box_; }
    TqvGridHeaderViewInfo& HeaderViewInfo() const { return *header_; }
    TqvGridFooterViewInfo& FooterViewInfo() const { return *footer_; }
    TqvGridIndicatorViewInfo& IndicatorViewInfo() const { return *indicator_; }
    TqvGridRowsViewInfo& RecordsViewInfo() const;

    // --- columns

    // The width of all columns, with the indents left of the first.
    int DataWidth() const;
    // What the header and the footers need of a visible column, as far as they are shown.
    int GetPartsBestFitWidth(TqvGridColumn& column);

    // --- indents: a row moves right by one for each group around it

    // The room on each side of an expand button.
    virtual int ExpandButtonIndent() const { return 3; }
    virtual int LevelIndent() const;
    // The number of indents of a row at this level.
    virtual int GetVisibleLevel(int level) const;
    // The same for a data row, with one more for the expand button of a master.
    virtual int GetVisibleLevelCount() const;
    virtual int GetLevelsIndentWidth() const { return GetVisibleLevelCount() * LevelIndent(); }

    // --- grid lines and data cells

    virtual int GetGridLineWidth() const { return 1; }
    virtual TColor GetGridLineColor() const;
    bool HasHorzGridLines() const;
    virtual SideSet GetCellBorders(bool is_most_right) const;
    // For a view whose columns stand in several lines: the place of a column's cell in a row, by its visible index.
    virtual int GetDataCellHeight(int /*index*/, int cell_height) const { return cell_height; }
    virtual int GetDataCellTopOffset(int /*index*/, int /*cell_height*/) const { return 0; }

    // --- what a descendant may refuse

    virtual bool AllowsCustomHeights() const { return true; }
    virtual bool SupportsGroupSummaryLayout() const { return true; }
    virtual bool SupportsMultipleFooterSummaries() const { return true; }

    // What the parts and the indicator leave.
    TRect GetClientBounds() const override;
    TRect GetPartBounds(TqvCustomGridPartViewInfo& part) const override;
    int GetNonRecordsAreaHeight() const override;
    TRect GetRecordsAreaBoundsWithParts() const override;
    TRect GetRecordsAreaBoundsForScrolling() const override;
    int GetPageRecordCount() const override;
    int GetMaxRecordCountOnScreen() const override;
    int GetNearestViewHeight(int height, int extra_records) const override;
    int GetViewHeightForRecordCount(int count) const override;

protected:
    virtual LatePtr<TqvGridGroupByBoxViewInfo> CreateGroupByBoxViewInfo();
    virtual LatePtr<TqvGridHeaderViewInfo> CreateHeaderViewInfo();
    virtual LatePtr<TqvGridFooterViewInfo> CreateFooterViewInfo();
    virtual LatePtr<TqvGridIndicatorViewInfo> CreateIndicatorViewInfo();
    // A descendant's is a TqvGridRowsViewInfo too.
    LatePtr<TqvCustomGridRecordsViewInfo> CreateRecordsViewInfo() override;
    void CreateViewInfos() override;
    void DestroyViewInfos() override;

    void DoCalculate() override;
    void AfterCalculating() override;
    virtual int CalculateDataWidth() const;
    TqvGridViewHeight GetHeight(TSize max_size) override;
    int GetWidth(TSize max_size, int content_width) override;
    TqvGridHitTest GetDefaultHitTest(TPoint at) override;

    bool CanOffset(int record_delta, int dx, int dy) const override;
    int OffsetRecords(int delta) override;

private:
    LatePtr<TqvGridGroupByBoxViewInfo> group_by_box_;
    LatePtr<TqvGridHeaderViewInfo> header_;
    LatePtr<TqvGridFooterViewInfo> footer_;
    LatePtr<TqvGridIndicatorViewInfo> indicator_;
    mutable std::optional<int> data_width_;
};

}  // namespace kwv
