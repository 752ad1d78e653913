// The controller of every view with records and items. It keeps the focused item and the top row, and moves the focus,
// which lives in the data controller, from row to row.
//
// An operation that moves the focus answers whether it did.
#pragma once

#include "library/foundation/controls/content_scrolling.h"
#include "library/grid/table/mouse_aim.h"
#include "library/grid/view/grid_controller.h"

#include <functional>

namespace kwv {

class GridPullFocusing;
class GridRecordDrags;
class GridRecordSelection;
class TqvCustomGridItemsCustomizationPopup;
class TqvCustomGridRecord;
class TqvCustomGridTableItem;
class TqvCustomGridTableView;
class TqvCustomGridTableViewData;
class TqvCustomGridTableViewInfo;
class TqvGridEditingController;
class TqvGridFilterMRUItemsPopup;
class TqvGridFilterPopup;
struct TqvFocusedRowChangedInfo;
struct TqvGridFocusMove;

// Towards the last row or item, or towards the first.
enum class Way : std::int8_t { Backward = -1, Forward = 1 };
// Whether a search that comes to one end goes on at the other.
enum class Cycle : std::uint8_t { No, Yes };
// Where the focus goes from the last cell of a row, or backward from the first.
enum class AtRowEnd : std::uint8_t { Stop, Cycle, NextRecord };
// How far a move from cell to cell may lead. The last two leave the row only with OptionsBehavior.FocusCellOnCycle.
enum class CellMove : std::uint8_t { InRow, FromRowWithCells, FromAnyRow };
// Whether a move from row to row stays in its view, may go on behind the view's master row, or also enters details.
enum class DetailMove : std::uint8_t { Stay, Leave, Cross };
// Where a record is added.
enum class NewRecordPlace : std::uint8_t { BeforeFocused, AtEnd };
// Whether a permission also asks OptionsData, as it does for what a person wants.
enum class AskOptions : std::uint8_t { No, Yes };

struct FoundIndex {
    int Index = -1;
    bool Wrapped = false;
};
// The next index behind `from` that passes the test; −1 stands before the first. With cycling `from` itself is tried
// last. No index is tried twice.
FoundIndex FindNextIndex(int from, int count, Way way, Cycle cycle, const std::function<bool(int)>& test);

class TqvCustomGridTableController : public TqvCustomGridController {
public:
    explicit TqvCustomGridTableController(TqvCustomGridTableView& view);
    ~TqvCustomGridTableController() override;

    TqvCustomGridTableView& GridView() const;
    TqvCustomGridTableViewData& ViewData() const;
    TqvCustomGridTableViewInfo& ViewInfo() const;

    // --- the focused row
    int FocusedRowIndex() const;
    // The row from which a step to the next one begins: the focused one. When others have deleted or hidden its record,
    // no row has the focus, but the step goes to a neighbour of that record.
    int GetStartOfStep(Way way) const;
    // Nothing happens when the record of that row can't be focused.
    void SetFocusedRowIndex(int row);
    // While it is set, a row that gets the focus makes its view the grid's focused one.
    bool FocusViewOnRecordFocus = true;
    virtual TqvCustomGridRecord* FocusedRecord() const;
    virtual void SetFocusedRecord(TqvCustomGridRecord* record);
    virtual bool IsRecordFocused(const TqvCustomGridRecord& record) const;
    bool FocusedRecordHasCells() const;
    bool FocusedRecordHasFocusableCells() const;

    // Whether the records stand side by side, and not one below the other. The focus that follows the mouse then goes
    // to other records at the left and right edge.
    virtual bool IsHorizontalNavigation() const { return false; }
    FoundIndex FindNextRecord(int from, Way way, Cycle cycle) const;
    // Whether no row that can be focused lies before, or behind, the focused one.
    bool IsAtFirstRecord() const;
    bool IsAtLastRecord() const;
    bool FocusRowIndex(int row);
    bool FocusNextRecord(int from, Way way, Cycle cycle = Cycle::No, DetailMove details = DetailMove::Stay);
    bool FocusFirstRecord() { return FocusNextRecord(-1, Way::Forward); }
    bool FocusLastRecord(DetailMove details = DetailMove::Stay) {
        return FocusNextRecord(-1, Way::Backward, Cycle::Yes, details);
    }
    // Page Up and Page Down: to the first or last row in view, and from there a page further.
    virtual void FocusFirstVisibleRecord();
    virtual void FocusLastVisibleRecord();

    // --- the focused item. Its indexes count the visible items.
    TqvCustomGridTableItem* FocusedItem() const { return focused_item_; }
    // Nothing happens when the item can't be focused in the focused row.
    void SetFocusedItem(TqvCustomGridTableItem* item);
    int FocusedItemIndex() const;

    virtual FoundIndex FindNextItem(int from, Way way, Cycle cycle, TqvCustomGridRecord* record) const;
    bool FocusNextItem(int from, Way way, AtRowEnd at_end = AtRowEnd::Stop);
    // Asked before the focus goes on from one item to the next. A descendant may keep it where it is.
    virtual bool CanFocusNextItem(int /*from*/, int /*next*/, Way, AtRowEnd) const { return true; }
    bool FocusNextCell(Way way, CellMove reach);
    bool FocusFirstCell() { return FocusNextItem(-1, Way::Forward); }
    bool FocusLastCell() { return FocusNextItem(-1, Way::Backward, AtRowEnd::Cycle); }

    // --- editing
    TqvGridEditingController& EditingController() const;
    // Null while no editor is open.
    TqvCustomGridTableItem* EditingItem() const;
    void SetEditingItem(TqvCustomGridTableItem* item);
    // With OptionsBehavior.AlwaysShowEditor it opens the editor of the focused cell.
    virtual void CheckEditing();
    bool NewItemRowFocused() const;
    void SetNewItemRowFocused(bool value);

    virtual bool CanAppend(AskOptions ask) const;
    virtual bool CanInsert(AskOptions ask) const;
    virtual bool CanDelete(AskOptions ask) const;
    virtual bool CanEditData() const;
    // Whether the record in edit is a new, untouched one that goes when the focus leaves the view.
    virtual bool CancelsInsertOnExit() const;
    // Called when somebody clicks to sort or to filter, since he has finished his record then. A new one into which
    // nothing was typed stays. Answers whether the view is still there.
    bool PostFinished();
    // While it is false, a move beyond the last row appends nothing.
    bool AutoAppendAllowed = true;

    // --- the selection, which lives in the data controller
    bool MultiSelect() const;
    int SelectedRecordCount() const;
    TqvCustomGridRecord* SelectedRecord(int index) const;
    void ClearSelection();
    void SelectAll();
    // How clicks and keys change it.
    GridRecordSelection& Selection();
    // These move the focus and, with MultiSelect, leave only its new row selected.
    bool FocusRecordAndSelect(int from, Way way, Cycle cycle = Cycle::No, DetailMove details = DetailMove::Stay);
    bool FocusNextRecordAndSelect(DetailMove details = DetailMove::Stay) {
        return FocusRecordAndSelect(GetStartOfStep(Way::Forward), Way::Forward, Cycle::No, details);
    }
    bool FocusPrevRecordAndSelect(DetailMove details = DetailMove::Stay) {
        return FocusRecordAndSelect(GetStartOfStep(Way::Backward), Way::Backward, Cycle::No, details);
    }
    virtual void InvalidateFocusedRecord();
    virtual void InvalidateSelection();

    GridPullFocusing& PullFocusing();
    GridMouseAim& MouseAim() { return mouse_aim_; }
    GridRecordDrags& RecordDrags();

    // --- commands. They don't ask whether OptionsData lets a person give them.
    virtual void InsertOrAppend(NewRecordPlace place);
    // Deletes the selected records, or else the focused one. It asks first: the caller's question, and with
    // OptionsData.DeletingConfirmation its own.
    virtual void DeleteSelection(const std::function<bool()>& confirm = {});

    // --- the incremental search, which lives in the data controller
    bool IsIncSearching() const;
    // Null while there is no search.
    TqvCustomGridTableItem* IncSearchingItem() const;
    // The item that typing would search, or null.
    virtual TqvCustomGridTableItem* GetIncSearchItem() const;
    QString IncSearchText() const;
    // Focuses the next record whose text begins so. Without one nothing changes; an empty text ends the search.
    void SetIncSearchText(const QString& text);
    void CancelIncSearch();

    // --- keys
    // Whether the controller takes the key from an open editor.
    virtual bool IsEditorNavigationKey(int key, ShiftState shift) const;
    // While it is set, the focused record doesn't get the keys.
    bool RecordKeysSuppressed = false;
    // Set by whoever has used a key whose character must not be typed. It holds until that key is released.
    bool IgnoreNextChar = false;

    // --- the top row
    int TopRowIndex() const;
    // The last row of which all is in view.
    int LastVisibleRowIndex() const;
    // Takes any row, also one that leaves room below the last. It is −1 while there are none.
    void SetTopRowIndex(int row);
    void SetTopRowIndexChecked(int row) { SetTopRowIndex(CheckTopRowIndex(row)); }
    // The nearest row that may be on top.
    virtual int CheckTopRowIndex(int row);
    // The top row of the last page.
    virtual int GetMaxTopRowIndex();
    // How many rows fit on a page that begins with this one, or backward, that ends with it.
    virtual int GetPageRecordCount(int row, Way way);

    virtual void ScrollRecords(Way way, int count);
    virtual void ScrollPage(Way way);
    // Scrolls by one step.
    virtual void ScrollInDirection(ScrollDirection) {}

    virtual void MakeRecordVisible(TqvCustomGridRecord* record);
    void MakeFocusedRecordVisible();
    virtual void MakeItemVisible(TqvCustomGridTableItem* item) = 0;
    void MakeFocusedItemVisible() { MakeItemVisible(FocusedItem()); }

    // --- rearranging the items
    // Null unless one is being dragged to another place.
    TqvCustomGridTableItem* MovingItem() const;
    // The list of all items, to tick. The first makes it when it is first asked for; until then the second is null.
    TqvCustomGridItemsCustomizationPopup& GetItemsCustomizationPopup();
    TqvCustomGridItemsCustomizationPopup* FindItemsCustomizationPopup() const;

    // --- the popups for filtering. Get… creates one when it is first asked for; until then Find… answers null.
    TqvGridFilterPopup& GetFilterPopup();
    TqvGridFilterPopup* FindFilterPopup() const;
    TqvGridFilterMRUItemsPopup& GetFilterMRUItemsPopup();
    TqvGridFilterMRUItemsPopup* FindFilterMRUItemsPopup() const;

    // --- for the view, its items and its layout
    // The item whose width is being set by best fit or by the user, and which automatic widths leave alone.
    WeakLink<TqvCustomGridTableItem> ForcedWidthItem;

    // Called when the data controller reports that the focus has moved.
    virtual void FocusedRecordChanged(const TqvGridFocusMove& move);
    // Called when the focused record has another row. If that was in view, the next layout keeps it there. Who has
    // scrolled away from it stays where he is, also when the data take it past him.
    void FocusedRowChanged(const TqvFocusedRowChangedInfo& change);
    // Called after the layout has been moved in place of being calculated.
    virtual void AfterViewInfoCalculated();
    // Called when the rows may be others, or have other heights.
    void ForgetMaxTopRowIndex() { last_page_.reset(); }

    void KeyDown(int& key, ShiftState shift) override;
    void KeyPress(QChar& key) override;
    void KeyUp(int& key, ShiftState shift) override;
    bool HasUseFor(int key, ShiftState shift) const override;
    bool ComesBeforeButtons(int key, ShiftState shift) const override;
    void BeforeMouseDown(ShiftState shift, TPoint at) override;
    void MouseDown(MouseButton button, ShiftState shift, TPoint at) override;
    void MouseMove(ShiftState shift, TPoint at) override;
    void MouseUp(MouseButton button, ShiftState shift, TPoint at) override;
    void CancelMouseOperations() override;
    bool CanDrag(TPoint at) const override;
    void BeforeStartDrag() override;
    void StartDrag() override;
    TSize GetDragImagesSize() override;
    void DrawDragImage(TCanvas& canvas, const TRect& bounds) override;
    void EndDrag() override;
    void DragOver(TPersistent& source, TPoint at, DragState state, bool& accept) override;
    void DragDrop(TPersistent& source, TPoint at) override;
    void DragOpen(const TqvGridDragOpenTarget& target) override;
    bool MayFocus() const override;
    bool CanFocusOnClick(TPoint at) const override;
    bool IsFocused() const override;
    void DoEnter() override;
    void DoExit() override;
    void BeginDragAndDrop() override;
    void EndDragAndDrop(bool accepted) override;
    void BeforePaint() override;
    void ControlFocusChanged() override;
    void ViewLostFocus() override;
    void FocusedDetailChanged(TqvCustomGridView& detail) override;
    bool ProcessDialogChar(QChar key) override;
    bool ProcessDetailDialogChar(TqvCustomGridView& detail, QChar key) override;
    bool IsAllDataVisible(bool from_master) override;
    TPersistent& GetDesignObject(TPersistent& object) const override;

protected:
    void DoKeyDown(int& key, ShiftState shift) override;
    void DoFocusChanged() override;
    void CheckCoordinates() override;

    // The site owns what these two make.
    virtual TqvGridFilterPopup* CreateFilterPopup();
    virtual TqvGridFilterMRUItemsPopup* CreateFilterMRUItemsPopup();

    virtual void FocusedItemChanged(TqvCustomGridTableItem* previous);
    // Sees each key first while a search is going on.
    virtual void ProcessIncSearchKey(int& key, ShiftState shift);
    // Each is called when its object is first needed.
    virtual std::unique_ptr<GridRecordSelection> CreateSelection();
    virtual std::unique_ptr<GridPullFocusing> CreatePullFocusing();
    virtual std::unique_ptr<GridRecordDrags> CreateRecordDrags();
    virtual std::unique_ptr<TqvGridEditingController> CreateEditingController();
    // Ends the edit of the record before the focus goes on from `row`, which follows the record if posting moves it.
    // Answers true when that was the whole move. So it is when the filter hides the record now and its neighbour has
    // the focus, unless the step begins another new one.
    bool PrepareFocusChange(int& row, Way way, bool begins_another);
    // For a step that may end where it began, as behind the last record. What is typed next is another value then.
    void SelectTypedText();
    // Paints the new focus before the next key comes.
    void ShowFocusAtOnce();
    virtual void ScrollPageDown();
    virtual void ScrollPageUp();
    // In grid mode one row at either end of the bar stands for the records that aren't loaded there.
    virtual int GetScrollBarOffsetBegin() const;
    virtual int GetScrollBarOffsetEnd() const;
    virtual int GetScrollBarPos() const { return GetScrollBarOffsetBegin() + top_row_; }
    virtual void SetScrollBarPos(int value);
    virtual int GetScrollBarRecordCount() const;
    virtual TqvCustomGridItemsCustomizationPopup* CreateItemsCustomizationPopup();

private:
    // Where the last page begins in this records area, with so many rows.
    // Finding it out may take a trial layout.
    struct LastPage {
        TRect Area;
        int RowCount = 0, TopRow = 0;
    };

    // In grid mode, where only some records are loaded, these two have others loaded when it takes them to bring a row
    // to the top, or to go on from a row. They answer where that row is then.
    int LoadTopRow(int row);
    int LoadNextRow(int from, Way way, Cycle cycle);
    int MeasurePage(int row, Way way);
    void ScrollDownTo(int row);
    void ScrollToRecord(const TqvCustomGridRecord& record);
    // In this view or in its details. Null when there is none.
    TqvCustomGridRecord* FindRecordToFocus(int from, Way way, Cycle cycle, DetailMove details) const;
    bool FocusOutOfDetail(Way way, Cycle cycle);
    // The record may be another view's. The selection then goes there with the focus.
    void MoveFocusTo(TqvCustomGridRecord& record);
    void MoveOnByKey(int& key, ShiftState shift);
    void RunCommandOfKey(int& key, ShiftState shift);
    void CancelRecordInEdit();
    void ForgetPress();
    // Answers whether the character was meant for the search.
    bool TypeIntoSearch(QChar character);

    TqvCustomGridTableItem* focused_item_ = nullptr;  // the view takes the focus from an item that leaves it
    std::unique_ptr<GridRecordSelection> selection_;
    std::unique_ptr<GridPullFocusing> pull_focusing_;
    GridMouseAim mouse_aim_{*this};
    std::unique_ptr<GridRecordDrags> record_drags_;
    mutable std::unique_ptr<TqvGridEditingController> editing_;
    std::optional<LastPage> last_page_;
    WeakLink<TqvCustomGridItemsCustomizationPopup> items_popup_;  // the site owns it
    WeakLink<TqvGridFilterPopup> filter_popup_;
    WeakLink<TqvGridFilterMRUItemsPopup> filter_mru_items_popup_;
    int top_row_ = 0;
    int rows_in_view_ = 0;             // at the last layout
    std::optional<int> left_for_row_;  // the top row, while somebody who has scrolled there doesn't see the focused one
    bool keeps_focused_row_in_view_ = false;
    bool is_checking_top_row_ = false;
};

}  // namespace kwv
