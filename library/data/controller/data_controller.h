// Shows the records of a table to a control: which of them, in which order, in which groups and rows. It also knows the
// focused row, the selected ones, and the record in edit.
//
// A row index is the place of a row on the screen: that of a record or of a group.
//
// Whatever changes is worked out and reported when the outermost update ends.
#pragma once

#include "library/data/controller/controller_settings.h"
#include "library/data/controller/table/data_table.h"
#include "library/data/controller/record_editing.h"
#include "library/data/controller/groups/record_list.h"
#include "library/data/controller/row_selection.h"
#include "library/data/controller/order/sorting_fields.h"
#include "platform/base/event.h"
#include "platform/objects/collection.h"
#include "platform/objects/component.h"

namespace kwv {

class DataDetails;
class TqvCustomDataRelation;
class TqvDataControllerSearch;
class TqvDataFilterCriteria;
class TqvDataSummary;

// What a row shows.
struct TqvRowInfo {
    int Level = 0;  // of its group; the number of grouped items for a record
    bool IsExpanded = false;
    int RecordIndex = -1;  // of a group: its first record
    int ListIndex = -1;    // the place of that record among those shown
};

// Which of an item's values are compared when records are sorted or grouped.
enum class SortPurpose { Sorting, Grouping };

class TqvCustomDataController : public DataTable {
public:
    explicit TqvCustomDataController(TComponent* owner);
    ~TqvCustomDataController() override;

    TPersistent* GetOwner() const override { return owner_; }
    void Assign(const TPersistent& source) override;  // options, filter, summaries and events, no records

    TqvDataControllerOptions Options() const { return options_; }
    void SetOptions(TqvDataControllerOptions value);

    // ---- events ----

    using Events = DataControllerEvents;
    const Events& Handlers() const { return events_; }
    void SetHandlers(const Events& events);  // a new filter or comparison takes effect at once

    // The control that shows the records, and others that follow them.
    Event<const TqvUpdateControlInfo&> OnUpdateControl;
    Listeners<TqvCustomDataController&> DataChangedListeners;

    // ---- changes ----

    void BeginUpdate() override { ++update_count_; }
    void EndUpdate() override;
    void DataChanged(DataChangeKind kind, int item = -1, int record = -1) override;
    bool IsUpdating() const { return update_count_ > 0; }
    void Refresh();                            // filters, sorts, groups and sums up anew
    void InvalidateInfo(bool only_layout);     // the summaries, or only how they look, have changed
    virtual void FlushPendingNotifications();  // what happened while the owner was loading

    // ---- editing ----

    void Append();
    void Insert();  // before the focused record
    void Edit();
    bool EditItem(int item);
    bool SetEditValue(int item, const Variant& value, TqvEditValueSource source);
    Variant GetEditValue(int item) const;
    void Post(bool force = false);  // force: a new record without values as well
    bool PostIfEditing();           // false: a handler has destroyed the controller
    void Cancel();
    void UpdateData() { editing_.CommitEditorData(); }
    void DeleteFocused();  // with a group's row: all of its records
    void DeleteSelection();
    const RecordEditing& Editing() const { return editing_; }
    bool IsEditing() const { return editing_.IsEditing(); }
    int GetEditingRecordIndex() const;  // else the focused one; NoRecord

    // ---- the row for a new record ----

    bool UsesNewItemRow() const { return uses_new_item_row_; }
    void SetUseNewItemRowForEditing(bool value);
    bool IsNewItemRowFocused() const { return is_new_item_row_focused_; }
    void SetNewItemRowFocused(bool value);

    // ---- sorting and filtering ----

    void SetItemSortOrder(int item, TqvDataSortOrder order);
    TqvDataSortOrder GetItemSortOrder(int item) const;
    void ChangeSortIndex(int item, int index);
    void ClearSorting(bool keep_grouped);
    const SortingFields& Sorting() const { return sorting_; }
    const SortingFields& Grouping() const { return grouping_; }

    TqvDataFilterCriteria& Filter() { return *filter_; }
    const TqvDataFilterCriteria& Filter() const { return *filter_; }
    virtual void FilterChanged();
    int SetIncrementalFilter(int item, const QString& text);  // the first record that is left; −1
    void ResetIncrementalFilter();
    bool IsIncrementalFiltering() const { return incremental_filter_field_ && !incremental_filter_text_.isEmpty(); }

    int FindRecordByDisplayText(int start, int item, const QString& text, bool partial, bool wrap, bool forward) const;
    const std::vector<int>& FilteredRecords() const { return list_.Records(); }  // in the order in which they are shown
    int GetFilteredIndex(int record) const { return list_.PlaceOf(record); }     // −1

    // ---- groups ----

    void ChangeGroupIndex(int item, int level);  // negative: no longer grouped
    void ClearGrouping();
    int GetItemGroupIndex(int item) const;  // −1
    const GroupTree& Groups() const { return list_.Groups; }
    void ChangeExpanding(int row, bool expanded, bool recursive);
    void FullExpand() { ExpandAll(true); }
    void FullCollapse() { ExpandAll(false); }
    std::vector<int> RecordsOfRow(int row) const;  // of a group: all in it
    bool RowBelongsToGroup(int row, int group_row) const;

    // ---- rows and focus ----

    int RowCount() const { return list_.Groups.RowCount(); }
    TqvRowInfo GetRowInfo(int row) const;
    // The row of a group shows the item by which it is grouped, whichever is asked for.
    Variant GetRowValue(const TqvRowInfo& row, int item) const {
        return GetValue(row.RecordIndex, ItemShownIn(row, item));
    }
    QString GetRowDisplayText(const TqvRowInfo& row, int item) const {
        return GetDisplayText(row.RecordIndex, ItemShownIn(row, item));
    }
    int GetRowIndexByRecordIndex(int record, bool make_visible);  // −1: hidden, by a filter or a collapsed group
    int GetFocusedRowIndex() const { return focus_.Row; }
    int GetFocusedRecordIndex() const { return focus_.Record; }
    bool ChangeFocusedRowIndex(int row);  // whether the focus is there now
    bool ChangeFocusedRecordIndex(int record);

    // ---- selection ----

    bool IsMultiSelect() const { return is_multi_select_; }  // otherwise the focused row is the selected one
    void SetMultiSelect(bool value);
    void ChangeRowSelection(int row, bool select);
    void SelectAll();
    void ClearSelection();
    void SetSelectionAnchor(int row);
    void SelectFromAnchor(int row, bool keep_selection);
    void SyncSelectionWithFocus();
    int GetSelectedCount() const;
    int GetSelectedRowIndex(int index) const;
    bool IsRowSelected(int row) const;
    const TqvDataSelection& Selection() const { return selection_; }

    TqvDataControllerSearch& Search() { return *search_; }  // by typing
    const TqvDataControllerSearch& Search() const { return *search_; }

    // ---- details ----

    DataDetails& Details() { return *details_; }
    const DataDetails& Details() const { return *details_; }

    // The object that shows the details of a record, and the controller in it. Null: there is none.
    virtual Owned<TComponent> CreateDetailLinkObject(TqvCustomDataRelation&, int /*record*/) { return nullptr; }
    virtual TqvCustomDataController* GetDetailDataController(TComponent&) const { return nullptr; }
    virtual int GetDefaultActiveRelationIndex() const { return 0; }

    // ---- bookmark ----

    bool IsBookmarkAvailable() const { return bookmark_ >= 0; }
    void SaveBookmark();
    void ClearBookmark();
    bool GotoBookmark() { return IsBookmarkAvailable() && ChangeFocusedRecordIndex(bookmark_); }

    // ---- summaries ----

    TqvDataSummary& Summary() { return *summary_; }
    const TqvDataSummary& Summary() const { return *summary_; }

    // The column whose summary gives the groups their order. −1: each level has its own, or that of its values.
    int GetSortingBySummaryItemIndex() const { return summary_order_field_ ? summary_order_field_->Index() : -1; }
    void SetSortingBySummaryItemIndex(int item);

    struct SummaryItemClass {
        const ClassInfo& Class;
        TCollection::ItemFactory Make;
    };
    virtual SummaryItemClass GetSummaryItemClass() const;
    virtual SummaryItemClass GetSummaryGroupItemLinkClass() const;

    // ---- questions that the control answers ----

    virtual bool CanSelectRow(int) const { return true; }
    virtual bool IsItemEditable(int) const { return true; }
    bool IsItemTextSorted(int item) const;  // for lists of its values
    virtual bool GetItemSortByDisplayText(int /*item*/, bool default_value) const { return default_value; }
    virtual QString GetFilterDisplayText(int record, int item) const { return GetDisplayText(record, item); }
    virtual void FlushEditorValue() {}  // the open editor writes its value

    // A control that sorts, groups or filters by something else than the value, such as the week of a date, says so
    // once for each field, and gives that value for each record.
    virtual bool HasSortingValue(const TqvCustomDataField&, SortPurpose) const { return false; }
    virtual Variant GetSortingValue(int record, const TqvCustomDataField& field, SortPurpose) const;
    virtual bool HasFilterValue(const TqvCustomDataField&) const { return false; }
    virtual Variant GetFilterRecordValue(int record, const TqvCustomDataField& field) const;

    Variant GetGroupValue(const TqvDataGroup& group) const;  // by which its records are grouped

    bool IsOwnerLoading() const { return owner_ && owner_->Is(ComponentState::Loading); }
    bool IsOwnerDestroying() const { return is_destroying_ || (owner_ && owner_->Is(ComponentState::Destroying)); }

private:
    friend class DataDetails;
    friend class RecordEditing;
    friend class TqvDataControllerSearch;
    friend class TqvDataSummary;

    struct RowFocus {
        int Row = -1, Record = -1, Level = -1;
        bool NewItemRowChanged = false;
        bool operator==(const RowFocus&) const = default;
    };

    struct SelectionExtent {
        int Count = 0, OnlyRow = -1;
    };

    void CheckRow(int row) const;
    void FieldRemoving(TqvCustomDataField& field) override;
    void ItemsMoved() override;

    // controller_changes.cpp
    void Change(ViewChanges changes);
    void Send(Reports reports);
    void RecordChanged(int record, const TqvCustomDataField* field);
    void ApplyChanges();
    void CalculateInRounds();
    void ReportAll(Reports reports);
    void ReportData();
    void ReportFocus();
    void ReportSelection();
    void Fire(Events::Notify event);
    void FireSortingChanged();
    void FireDataChanged(const TqvDataChangedInfo& change);
    void NotifyControl(const TqvUpdateControlInfo& info);

    // controller_view.cpp
    using ChangedFields = std::vector<const TqvCustomDataField*>;  // null: all of them
    void CalculateView(ViewChanges changes);
    void RebuildList(ViewChanges changes);
    void MoveChangedRecords(const std::vector<int>& changed, const ChangedFields& fields);
    void ExpandAlways();
    void SortGroupsBySummary();
    void SumUpSelection(ViewChanges changes);
    void UpdateRows(ViewChanges changes);
    bool DependsOn(const TqvCustomDataField& changed) const;
    std::vector<int> AllRecords() const;
    std::vector<int> AcceptedRecords();
    bool AcceptsRecord(int record);

    // controller_order.cpp
    RecordOrder MakeOrder() const;
    RecordOrder MakeSourceOrder(std::vector<int> places) const;
    std::unique_ptr<FieldOrder> MakeFieldOrder(const TqvCustomDataField& field, SortPurpose purpose) const;
    bool IsSortedByDisplayText(const TqvCustomDataField& field) const;

    // controller_sorting.cpp
    template <class Work>
    void Rearrange(Report report, const Work& work);
    void UpdateGroupingOrders();
    bool MatchesIncrementalFilter(int record) const;

    // controller_editing.cpp
    void RecordsMoved(const RecordShift& shift) override;
    void RecordsReplaced() override;
    void RecordRestored(int record);
    void MoveFocusToNewItemRow(bool value);
    void DeleteRows(const std::vector<int>& rows);
    RowFocus FocusWithout(const std::vector<int>& deleted) const;

    // controller_rows.cpp
    void ExpandAll(bool expanded);
    void SetExpanded(int group, bool expanded);
    void ExpansionChanged();
    bool ExpandAround(int group);
    void RememberValue(int group);
    void KeepGroupStates(ViewChanges changes);
    void FocusRow(int row);
    void FocusRecordLater(int record);
    int ItemShownIn(const TqvRowInfo& row, int item) const;
    int RowOfPlace(int place) const;
    int GroupOfFocus(int place) const;
    int RowOfFocus(int place) const;
    bool GoesToTop(ViewChanges changes) const;
    void UpdateFocus(ViewChanges changes);

    // controller_selection.cpp
    SelectedRow SelectedRowAt(int row);
    void SelectRows(int first, int last, bool keep_selection);
    void UpdateSelection();
    void SelectionChanged();

    TComponent* owner_;
    TqvDataControllerOptions options_ = TqvDataControllerOption::AssignGroupingValues |
                                        TqvDataControllerOption::AssignMasterDetailKeys |
                                        TqvDataControllerOption::SaveExpanding;
    Events events_;
    std::unique_ptr<TqvDataFilterCriteria> filter_;
    std::unique_ptr<TqvDataSummary> summary_;
    std::unique_ptr<TqvDataControllerSearch> search_;
    RecordEditing editing_{*this};

    SortingFields sorting_{[this] { Change(ViewChange::Sorting); }};
    SortingFields grouping_{[this] { Change(ViewChange::Sorting); }};
    RecordList list_;
    TqvDataSelection selection_{[this] { SelectionChanged(); }};
    const TqvCustomDataField* summary_order_field_ = nullptr;
    bool groups_are_by_summary_ = false;        // now
    std::vector<SortingField> grouped_fields_;  // by which the present groups were made
    RowFocus focus_, reported_focus_, focus_after_delete_, focus_after_post_;
    SelectionExtent reported_selection_;
    bool is_focused_row_selected_ = true;  // when only one can be

    int update_count_ = 0;
    bool is_calculating_ = false, is_destroying_ = false, checks_focus_after_filter_ = false;
    ViewChanges changes_;
    std::vector<int> changed_records_;
    ChangedFields changed_fields_;  // of these records
    Reports reports_;
    std::optional<TqvDataChangedInfo> data_change_;  // that nobody has heard of yet
    Reports waiting_for_owner_;                      // to finish loading
    bool is_telling_of_sorting_ = false;

    TqvCustomDataField* incremental_filter_field_ = nullptr;
    QString incremental_filter_text_;
    bool is_multi_select_ = false;
    bool uses_new_item_row_ = false, is_new_item_row_focused_ = false;
    int bookmark_ = -1;
    std::unique_ptr<DataDetails> details_;  // last: what shows them may ask for all the others
};

class TqvDataController : public TqvCustomDataController {
public:
    using TqvCustomDataController::TqvCustomDataController;
};

}  // namespace kwv
