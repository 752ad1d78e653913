// What all rows of a table view have around their content. A descendant supplies the content.
//
//     ┌────────┬────────┬───────────────────────┐
//     │ indent │ indent │ content               │
//     │   0    │   1    │                       │
//     │        ├────────┴───────────────────────┤
//     │        │ footers of groups that end here│
//     │        ├────────────────────────────────┤
//     │        │ separator, or the closing line │
//     └────────┴────────────────────────────────┘
//
// A row paints every pixel of its bounds.
#pragma once

#include "library/grid/rows/table_cell_view_info.h"

namespace kwv {

class TqvCustomGridRow;
class TqvGridRowFootersViewInfo;
class TqvGridRowsViewInfo;
class TqvGridTableView;
class TqvGridTableViewInfo;

class TqvCustomGridRowViewInfo : public TqvCustomGridRecordViewInfo {
public:
    TqvCustomGridRowViewInfo(TqvCustomGridRecordsViewInfo& records, TqvCustomGridRow& row);
    ~TqvCustomGridRowViewInfo() override;

    TqvGridRowsViewInfo& RecordsViewInfo() const;
    TqvCustomGridRow& GridRecord() const;
    TqvGridTableViewInfo& GridViewInfo() const;
    TqvGridTableView& GridView() const;
    // Null unless a group with a footer ends here.
    TqvGridRowFootersViewInfo* FootersViewInfo() const { return footers_.get(); }

    // --- across

    int CalculateWidth() override;
    // The number of indents, and their width.
    int GetLevelCount() const;
    int GetIndentWidth() const;
    virtual int GetContentLeft() const { return Bounds().Left + GetIndentWidth(); }
    int GetContentWidth() const;
    // The part of the content that the cells share.
    virtual int GetCellsAreaLeft() const { return GetContentLeft(); }
    virtual int GetCellsAreaWidth() const { return GetContentWidth(); }

    // --- down

    // A descendant adds its content to this.
    int CalculateHeight() override { return GetNonBaseHeight(); }
    // All that stands below the content.
    virtual int GetNonBaseHeight() const;
    virtual int GetContentHeight() const { return Bounds().Height() - GetNonBaseHeight(); }
    // Called before its height is asked for, with what the records area has left from its top on.
    virtual void SetRestHeight(int /*height*/) {}
    // False when it has made do with too little of that to count as visible.
    virtual bool IsComplete() { return true; }

    // --- sizing by a person. It sets the height of all rows of this kind. These heights are those of the whole row.

    virtual bool CanSize() const { return false; }
    virtual int GetSizingHeight() const { return Bounds().Height(); }
    // The nearest height that the row can have.
    virtual int CheckHeight(int value) const { return std::max(value, 1); }
    // With 0 the height is automatic again.
    virtual void SetSizingHeight(int /*value*/) {}
    // The part of the row whose height that option names, and the rest.
    virtual int GetDataHeight() const { return GetContentHeight(); }
    int GetNonDataHeight() const { return Bounds().Height() - GetDataHeight(); }

    // --- below the content

    virtual bool HasFooters() const { return true; }
    // Whether a group with a footer ends here. 0 asks for the innermost one that can.
    virtual bool HasFooter(int level) const;
    virtual bool HasSeparator() const { return true; }
    virtual int GetSeparatorWidth() const;
    virtual TColor GetSeparatorColor() const;
    virtual TRect GetSeparatorBounds() const;
    // Where there are only vertical grid lines, the last row closes them with a line.
    virtual bool HasLastHorzGridLine() const;
    virtual TRect GetLastHorzGridLineBounds() const;

    // The indent of one level, from 0 for the outermost, down to the footer of its group.
    TRect GetLevelIndentBounds(int level) const;
    // Fills a rectangle as the indent of that level is filled.
    void FillAsIndent(TCanvas& canvas, int level, const TRect& rect) const;

    // Called for each row, from the top, once all have their places.
    virtual void CalculateCellMerging() {}
    // Gives each merged cell its own place again.
    virtual void ClearCellMerging() {}

    void Calculate(int left, int top, int width = OwnSize, int height = OwnSize) override;
    bool GetAutoHeight() const override;
    bool IsTransparent(const TqvGridTableCellViewInfo& cell) const override;
    TRect GetBoundsForItem(const TqvCustomGridTableItem* item) const override;
    std::optional<TqvGridHitTest> GetHitTest(TPoint at) override;

protected:
    void Initialize() override;
    void BeforeDestruction() override;
    virtual LatePtr<TqvGridRowFootersViewInfo> CreateFootersViewInfo();

    void Offset(int dx, int dy) override;
    TRect CalculateContentBounds() const override;
    TRect CalculateExpandButtonBounds(const TRect& area) const override;
    TRect GetFocusRectBounds() const override;
    bool ProcessMouseDownFocus(ShiftState shift) override;

    // --- painting

    void DoPaint(TCanvas& canvas) override;
    // Each cell paints its own.
    void DrawBackground(TCanvas&) override {}
    virtual void DrawFooters(TCanvas& canvas);
    virtual void DrawIndentParts(TCanvas& canvas);
    virtual void DrawIndentPart(TCanvas& canvas, int level, const TRect& bounds);
    virtual void DrawLastHorzGridLine(TCanvas& canvas);
    virtual void DrawSeparator(TCanvas& canvas);

private:
    // 0 while the view has no horizontal grid lines.
    int GetHorzLineWidth() const;
    TRect GetIndentInside(int level, const TRect& bounds) const;

    LatePtr<TqvGridRowFootersViewInfo> footers_;
};

// A cell of a row that shows no item. Its borders are grid lines.
class TqvGridCellViewInfo : public TqvGridTableCellViewInfo {
public:
    explicit TqvGridCellViewInfo(TqvCustomGridRowViewInfo& row) : TqvGridTableCellViewInfo(row) {}

    TqvCustomGridRowViewInfo& RecordViewInfo() const;
    TqvGridTableViewInfo& GridViewInfo() const { return RecordViewInfo().GridViewInfo(); }
    TqvGridTableView& GridView() const { return RecordViewInfo().GridView(); }

    int GetBorderWidth(Sides side) const override;
    TColor GetBorderColor(Sides side) const override;

protected:
    TqvViewParams GetViewParams() override;
    SideSet GetBorders() const override;
};

}  // namespace kwv
