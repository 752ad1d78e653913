// The controller of the table view. Columns bring a horizontal position in pixels, the arrow keys, and headers that
// sort when they are clicked.
#pragma once

#include "library/grid/table/custom_table_controller.h"

namespace kwv {

class GridCellSelection;
class TqvCustomGridRow;
class TqvGridColumn;
class TqvGridTableView;
class TqvGridTableViewInfo;
class TqvGridViewData;
class Variant;

class TqvGridTableController : public TqvCustomGridTableController {
public:
    explicit TqvGridTableController(TqvGridTableView& view);

    TqvGridTableView& GridView() const;
    TqvGridViewData& ViewData() const;
    TqvGridTableViewInfo& ViewInfo() const;
    TqvGridColumn* FocusedColumn() const;
    TqvCustomGridRow* FocusedRow() const;
    // It also knows the selected columns.
    GridCellSelection& Selection();

    // --- the special rows. While the filter row has the focus, the data controller keeps its focused row.
    bool IsFilterRowFocused() const;
    bool IsNewItemRowRecordFocused() const;
    virtual bool IsSpecialRowFocused() const { return IsFilterRowFocused() || IsNewItemRowRecordFocused(); }
    // The filter row calls these before it gains or loses the focus, and afterwards.
    virtual void PrepareFilterRowFocusChange(bool focusing);
    virtual void AnnounceFilterRowFocus();
    // Make a text stand for all that begin with it, and take that back. Other values stay as they are.
    void AppendFilterWildcard(Variant& value) const;
    void StripFilterWildcard(Variant& value) const;

    TqvCustomGridRecord* FocusedRecord() const override;
    void SetFocusedRecord(TqvCustomGridRecord* record) override;
    void FocusedRecordChanged(const TqvGridFocusMove& move) override;
    void ViewLostFocus() override;
    // While there is a new-item row, records are appended through that alone.
    bool CanAppend(AskOptions ask) const override;
    bool CanInsert(AskOptions ask) const override;
    bool CanDelete(AskOptions ask) const override;
    bool CanEditData() const override;

    // How many pixels of the columns lie left of the view.
    int LeftPos() const;
    void SetLeftPos(int value);
    // The nearest position that leaves no room behind the last column.
    int CheckLeftPos(int value) const;

    // The column whose header is held down, in the header or in the group-by box.
    TqvGridColumn* HeaderPressedColumn() const;
    void SetHeaderPressedColumn(TqvGridColumn* column);
    // The column whose edge is being dragged, or null.
    TqvGridColumn* SizingColumn() const;
    std::unique_ptr<TqvDragAndDropObject> CreateDragAndDropObject(const TqvGridHitTest& hit) override;
    void EndDragAndDrop(bool accepted) override;
    // Ends all grouping, and shows the columns that were grouped.
    void UngroupAllColumns();
    // Whether automatic widths leave a column alone while the width of ForcedWidthItem is set.
    virtual bool KeepsColumnWidth(const TqvGridColumn& column) const;

    bool CanScrollInDirection(ScrollDirection direction) override;
    void ScrollInDirection(ScrollDirection direction) override;
    void MakeRecordVisible(TqvCustomGridRecord* record) override;
    void MakeItemVisible(TqvCustomGridTableItem* item) override;
    int GetMaxTopRowIndex() override;

    void InitScrollBarsParameters() override;
    void Scroll(ScrollBarKind kind, ScrollCode code, int& position) override;
    bool IsPixelScrollBar(ScrollBarKind kind) const override { return kind == ScrollBarKind::Horizontal; }
    std::optional<ScrollBarKind> GetMouseWheelScrollingKind() const override { return ScrollBarKind::Vertical; }
    bool IsAllDataVisible(bool from_master) override;
    bool IsDesignHitTest(const TqvGridHitTest& hit) const override;
    void MouseUp(MouseButton button, ShiftState shift, TPoint at) override;
    void CancelMouseOperations() override;

protected:
    void DoKeyDown(int& key, ShiftState shift) override;
    void CheckCoordinates() override;

    // A descendant's is a GridCellSelection too.
    std::unique_ptr<GridRecordSelection> CreateSelection() override;
    std::unique_ptr<TqvGridEditingController> CreateEditingController() override;
    // One step up from the first record or a special row, and one step down from a special row. Each answers whether
    // the focus has moved.
    virtual bool FocusIntoSpecialRows();
    virtual bool FocusOutOfSpecialRows();
    // A click sorts by the column alone, with Shift by it as well, and with Ctrl no longer by it.
    virtual void ClickHeader(TqvGridColumn& column, ShiftState shift);
    // Called when the columns have scrolled and what is laid out can't just be moved.
    virtual void RelayoutAfterHorzScroll();
    void ScrollPageDown() override;
    void ScrollPageUp() override;
    // Whether the last row is in view, and scrolling on would show more of its details. The scroll bar has one more
    // position then.
    virtual bool LastMasterRowDetailsCut(bool from_master) const;
    int GetScrollBarRecordCount() const override;

    TqvCustomGridCustomizationForm* CreateCustomizationForm() override;
    // The form opens below the header.
    TRect GetCustomizationFormBounds() const override;
    TqvCustomGridItemsCustomizationPopup* CreateItemsCustomizationPopup() override;

private:
    void MoveFocusByRow(int& key, ShiftState shift);
    void ScrollColumns(ScrollCode code, int position);
    void ScrollRows(ScrollCode code, int position);
    void SortBy(TqvGridColumn& column, ShiftState shift);
    void StopSortingBy(TqvGridColumn& column);
    void InvalidateHeadersOf(const TqvGridColumn& column);

    int left_pos_ = 0;
    WeakLink<TqvGridColumn> pressed_column_;
};

}  // namespace kwv
