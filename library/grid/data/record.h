// The handle on one row of a table view: what it shows, and whether it is expanded, focused and selected. The state
// itself lives in the data controller. The view data makes a record when its row is first asked for.
//
// A record is good until the rows change. It may outlast that if its row still shows the same, and does if it is in
// view too; keep a WeakLink or the index. Its memory is freed late (late_object.h); until then it changes nothing any
// more, and answers empty values.
#pragma once

#include "library/data/controller/data_controller.h"
#include "library/grid/view/late_object.h"
#include "platform/windows/messages.h"

namespace kwv {

class TqvCustomGridRecordViewInfo;
class TqvCustomGridRecordsViewInfo;
class TqvCustomGridTableController;
class TqvCustomGridTableItem;
class TqvCustomGridTableView;
class TqvCustomGridTableViewData;

// Whether the rows inside a row are expanded or collapsed with it.
enum class Recurse : std::uint8_t { No, Yes };

class TqvCustomGridRecord : public LateObject, public Linkable {
public:
    TqvCustomGridRecord(TqvCustomGridTableViewData& view_data, int index, const TqvRowInfo& info);

    TqvCustomGridTableViewData& ViewData() const { return view_data_; }
    TqvCustomGridTableView& GridView() const;
    TqvCustomGridTableController& Controller() const;
    TqvCustomDataController& DataController() const;

    // --- where it is
    // The index of its row.
    int Index() const { return index_; }
    // The index of its record in the data controller. A group has that of its first record.
    int RecordIndex() const { return info_.RecordIndex; }
    // The place of that record among those that pass the filter.
    int DataRowIndex() const { return info_.ListIndex; }
    int Level() const { return info_.Level; }
    const TqvRowInfo& RowInfo() const { return info_; }
    // Called when the rows have changed. Answers false when its row shows something else now.
    virtual bool RefreshRecordInfo();
    // Called at once when records come or go, so that it never stands for another one.
    void RecordsMoved(const RecordShift& shift) { info_.RecordIndex = shift.NumberOf(info_.RecordIndex); }
    bool HasRecordInStorage() const;
    virtual bool IsFirst() const { return index_ == 0; }
    virtual bool IsLast() const;
    // The group around it; outside of groups the master record of a detail, or null.
    virtual TqvCustomGridRecord* ParentRecord() const;
    // Whether it is the last row of a group around it: 0 asks for the nearest, 1 for the one around that.
    bool IsLastAtLevel(int depth) const;
    // The number of groups that end with this row.
    int GetLastLevelCount() const;

    // --- what it is
    virtual bool IsData() const { return true; }
    virtual bool IsParent() const { return false; }
    virtual bool HasCells() const { return false; }
    // Whether it is one of the rows above the records, whose index is −1.
    bool IsSpecial() const { return index_ < 0; }
    bool IsNewItemRecord() const;
    // Whether the data controller has its record in edit.
    bool IsEditing() const;

    // --- values, by the index of the item
    virtual int ValueCount() const;
    virtual Variant Value(int item) const;
    virtual void SetValue(int item, const Variant& value);
    virtual QString DisplayText(int item) const;
    virtual void SetDisplayText(int item, const QString& text);

    // --- expanding
    virtual bool Expandable() const { return false; }
    virtual bool Expanded() const { return false; }
    void SetExpanded(bool value);
    virtual void ToggleExpanded() { SetExpanded(!Expanded()); }
    void ExpandRecord(Recurse recurse);
    void CollapseRecord(Recurse recurse);

    // --- focus and selection
    virtual bool CanFocus();
    virtual bool CanFocusCells() const;
    // The rows inside its details at which the focus enters them from above, and from below. Null when it passes by.
    virtual TqvCustomGridRecord* GetFirstChildToFocus() const { return nullptr; }
    virtual TqvCustomGridRecord* GetLastChildToFocus(Recurse) const { return nullptr; }
    bool IsFocused() const;
    void SetFocused(bool value);
    // Whether it is drawn selected because a drag is over it.
    bool IsDragHighlighted() const;
    virtual bool Selected() const;
    virtual void SetSelected(bool value);
    // Called for the focused record before the view handles a key. Setting the key to 0 ends that.
    virtual void KeyDown(int& key, ShiftState shift);

    // --- on the screen
    // Makes what lays the row out and paints it.
    virtual LatePtr<TqvCustomGridRecordViewInfo> CreateViewInfo(TqvCustomGridRecordsViewInfo& records) = 0;
    // Null while the row isn't laid out. The view info sets it, and clears it when it ends.
    TqvCustomGridRecordViewInfo* ViewInfo() const;
    void SetViewInfo(TqvCustomGridRecordViewInfo* value) { view_info_ = value; }
    // Whether the whole height of the row is in view.
    virtual bool Visible() const;
    void MakeVisible();
    // Has the cell of one item laid out and painted anew, or the whole row.
    virtual void Invalidate(TqvCustomGridTableItem* item = nullptr);

protected:
    void BeforeDestruction() override;
    // Whether it is still the record of a row.
    bool HasRow() const;
    void SetRecordIndex(int value) { info_.RecordIndex = value; }
    virtual void DoExpand(Recurse) {}
    virtual void DoCollapse(Recurse) {}

private:
    // Behind the last row it is 0.
    int LevelOfNextRow() const;

    TqvCustomGridTableViewData& view_data_;
    const int index_;
    TqvRowInfo info_;
    TqvCustomGridRecordViewInfo* view_info_ = nullptr;
};

}  // namespace kwv
