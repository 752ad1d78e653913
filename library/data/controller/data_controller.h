// Shows the records of a table to a control: which of them, in which order, in which groups and rows. It also knows the
// focused row, the selected ones, and the record in edit.
//
// Four kinds of index meet here, all counted from 0:
//
//     item     a column of the table.
//     record   a record of the table, in the order in which they are stored. Sorting and filtering never change it.
//              Negative ones are internal: the record of the new-item row, and the former values of the one in edit.
//     place    a position in the list of the records that pass the filters, in their sorted order.
//     row      a line that the control shows: a group, or a record whose groups are expanded. While nothing is
//              grouped, rows and places are the same.
//
// Changes are worked out and reported when the outermost update ends, or at once outside of one. Until then the rows
// stay where they are: a new record has none yet, and the row of a deleted one shows the record −1.
//
// Of the subfolders table, order and groups each stands only on those before it, and their headers don't include this
// one. The others hold parts that the controller owns and that know it: summaries, filtering, details.
#pragma once

#include "library/data/controller/controller_settings.h"
#include "library/data/controller/groups/record_list.h"
#include "library/data/controller/order/sorting_fields.h"
#include "library/data/controller/pending_changes.h"
#include "library/data/controller/record_editing.h"
#include "library/data/controller/row_selection.h"
#include "library/data/controller/table/data_table.h"
#include "library/data/controller/update_control_info.h"
#include "platform/base/scope.h"
#include "platform/objects/collection.h"
#include "platform/objects/component.h"

namespace kwv {

class DataDetails;
class TqvCustomDataRelation;
class TqvDataControllerSearch;
class TqvDataFilterCriteria;
class TqvDataSummary;
class TTimer;

// What a row shows.
struct TqvRowInfo {
    int Level = 0;  // of its group; the number of grouped items for a record
    bool IsExpanded = false;
    int RecordIndex = -1;  // of a group: its first record
    int ListIndex = -1;    // the place of that record
};

// For what an item's values are compared: to put records or their groups in order, to tell which records make a group,
// and to put the records of an innermost group in order.
enum class SortPurpose { Sorting, Grouping, InsideGroup };

// How far somebody is who types into a record, from his first change until he leaves it. Saving and sorting never take
// it from him. A new filter does, once he is away; and Post, once his word is finished.
enum class Typist {
    Away,
    Ready,    // an editor is open, and he hasn't changed anything there
    AtValue,  // he has just finished one
    AtForm,   // beside the control, between two fields that are meant for the same record
    InWord,   // or in a detail of the record: whatever comes next belongs there
};

class TqvCustomDataController : public DataTable, public DataControllerEvents {
public:
    explicit TqvCustomDataController(TComponent* owner);
    ~TqvCustomDataController() override;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    TPersistent* GetOwner() const override { return owner_; }

    // Takes over the options, the filter, the summaries and the events of another controller, but not its records.
    void Assign(const TPersistent& source) override;

    // Whether the controller is connected to data.
    bool Active() const { return is_active_; }
    void SetActive(bool value);

    TqvDataControllerOptions Options() const { return options_; }
    void SetOptions(TqvDataControllerOptions value);

    // ---- events, besides those of DataControllerEvents ----

    // These two are asked in the middle of the controller's work, and may neither destroy it nor delete records. A new
    // handler takes effect at once. OnCompare decides about every item. It gets 0, and what it leaves so is equal.
    const CompareEvent& OnCompare() const { return on_compare_; }
    void SetOnCompare(const CompareEvent& handler);
    const AllowEvent& OnFilterRecord() const { return on_filter_record_; }
    void SetOnFilterRecord(const AllowEvent& handler);

    // For the one control that shows the records.
    Event<const TqvUpdateControlInfo&> OnUpdateControl;
    // For others that follow them. They are told after OnDataChanged.
    Listeners<TqvCustomDataController&> DataChangedListeners;

    // ---- changes ----

    void BeginUpdate() override { ++update_count_; }
    void EndUpdate() override;
    bool IsUpdating() const { return update_count_ > 0; }
    // False while rows and groups are being worked out, when a handler must not rely on them.
    bool IsInfoReady() const { return !is_calculating_; }
    // While OnUpdateControl runs: whether order, groups, filter or summaries may have been set, and not only records
    // have changed.
    bool IsReportingNewRules() const { return is_reporting_new_rules_; }

    void DataChanged(DataChangeKind kind, int item = -1, int record = -1) override;
    // Filters, sorts, groups and sums up anew.
    void Refresh();
    // Refreshes when the records are sorted or grouped by the item, or when it is −1. Answers whether it did.
    bool RefreshIfItemSorted(int item);
    // Has the summaries calculated anew, or only shown anew.
    void InvalidateInfo(bool only_layout);
    // The owner calls this when it is loaded. It fires the events that were held back until then.
    virtual void FlushPendingNotifications();

    // ---- editing ----

    // What a descendant forbids here, the operations below leave undone.
    virtual bool CanModify() const { return true; }
    virtual bool CanAppend() const { return CanModify(); }
    virtual bool CanInsert() const { return CanModify(); }
    virtual bool CanDelete() const { return list_.Count() > 0; }
    TqvDataEditOperations GetEditOperations() const;

    // Both begin to edit a new record: behind all others, or before the focused one. Only SetEditValue counts as
    // typing. A record that has no more than first values, which SetValue gives it, is dropped again by Post, unless
    // forced. Code that adds whole records calls AppendNewRecord.
    void Append();
    void Insert();
    // Begins to edit the focused record.
    virtual void Edit();
    // The same for an editor that is about to hold a value of the item. Answers whether it may.
    bool EditItem(int item);
    // Writes into the record in edit, after EditItem. An empty text that was typed becomes Null.
    bool SetEditValue(int item, const Variant& value, TqvEditValueSource source);
    // What an editor of the item shows: the value, or its display text.
    Variant GetEditValue(int item, TqvEditValueSource source = TqvEditValueSource::Value) const;
    // Has the open editor write its value into the record in edit.
    void UpdateData() { editing_.CommitEditorData(); }
    // Ends the edit and keeps its values. A new record into which nothing was typed is cancelled, unless forced.
    void Post(bool force = false);
    // The same, unforced: a new record into which only SetValue has written goes. Answers false when a handler has
    // destroyed the controller.
    bool PostIfEditing();
    // Ends the edit: the record has its former values again, and a new one goes.
    void Cancel();

    // The row of a group stands for all its records, that of an open one only while nothing else is selected. An
    // exception from OnBeforeDelete keeps that record and the rest. The user can be asked first. What the question was
    // about is deleted then, whatever has come or gone meanwhile. The next record gets the focus. Without a question
    // none does while somebody types into one that goes: the rest of his word would replace a value there.
    using Question = std::function<bool()>;
    void DeleteFocused(const Question& confirm = {});
    void DeleteSelection(const Question& confirm = {});

    bool IsEditing() const { return editing_.IsEditing(); }
    // Whether that is a new record which isn't being posted yet.
    bool IsEditingUnsaved() const { return editing_.IsUnsaved(); }
    // The record that was there before its edit, while the handlers of a post run, which may save it.
    std::optional<int> RecordBeingSaved() const { return editing_.BeingSaved(); }
    TqvDataEditStates GetEditState() const { return editing_.State(); }
    // The record in edit, or else the focused one, or else NoRecord.
    int GetEditingRecordIndex() const;

    // ---- the new-item row, in which a record is typed before it joins the others ----

    bool UsesNewItemRow() const { return uses_new_item_row_; }
    void SetUseNewItemRowForEditing(bool value);
    bool IsNewItemRowFocused() const { return is_new_item_row_focused_; }
    // Leaving the row posts its record.
    void SetNewItemRowFocused(bool value);
    // Whether an edit begins or goes on in that row.
    bool IsNewItemRowEditing() const { return uses_new_item_row_ && is_new_item_row_focused_ && focus_.Row < 0; }

    // ---- sorting: each change posts the record in edit first ----

    // An item that wasn't sorted yet decides last.
    void SetItemSortOrder(int item, TqvDataSortOrder order);
    // A grouped item always has an order.
    TqvDataSortOrder GetItemSortOrder(int item) const;
    // The position of an item among the sorted ones, where 0 decides first. −1 when it isn't among them.
    int GetItemSortingIndex(int item) const { return sorting_.IndexOf(&FieldOf(item)); }
    void ChangeSortIndex(int item, int index);
    // The other way round: the item at each of those positions.
    int GetSortingItemCount() const { return sorting_.Count(); }
    int GetSortingItemIndex(int index) const;
    void ClearSorting(bool keep_grouped);
    const SortingFields& Sorting() const { return sorting_; }

    // ---- filtering ----

    TqvDataFilterCriteria& Filter() { return RowFilter(); }
    const TqvDataFilterCriteria& Filter() const { return RowFilter(); }
    // The filter calls this when it has changed.
    virtual void FilterChanged();
    // A filter on the same items that hides no record, such as one that a dialog works on.
    std::unique_ptr<TqvDataFilterCriteria> CreateExtraFilter() const;
    // A descendant may have filters of its own class here, such as one whose expressions a database understands.
    virtual std::unique_ptr<TqvDataFilterCriteria> CreateFilter(FilterUse use) const;

    // Shows only the records whose display text begins with the text, in either case. Answers the first one, or −1.
    int SetIncrementalFilter(int item, const QString& text);
    void ResetIncrementalFilter();
    bool IsIncrementalFiltering() const { return incremental_filter_field_ && !incremental_filter_text_.isEmpty(); }
    const QString& GetIncrementalFilterText() const { return incremental_filter_text_; }

    // How many records pass the filters, and the one at each place.
    int GetFilteredRecordCount() const { return list_.Count(); }
    const std::vector<int>& FilteredRecords() const { return list_.Records(); }
    // The place of a record, or −1 when a filter hides it.
    int GetFilteredIndex(int record) const { return list_.PlaceOf(record); }

    // ---- grid mode: a source that has too many records hands over only a window of them ----

    // False while records are grouped, because that needs all of them.
    bool IsGridMode() const;
    // Moves the window by so many records, and posts the one in edit first. Answers by how many it has moved. A focused
    // record that leaves the window gives the focus to the nearest one.
    int ScrollGridMode(int distance);

    // ---- searching ----

    // The first record, from the place `start` on, whose display text is the text, or begins with it when partial is
    // set. Case doesn't count. −1 when there is none.
    int FindRecordByDisplayText(int start, int item, const QString& text, bool partial, bool wrap, bool forward) const;
    // The search that follows what the user types.
    TqvDataControllerSearch& Search() { return *search_; }
    const TqvDataControllerSearch& Search() const { return *search_; }

    // ---- groups ----

    // Groups the records by an item at a level, where 0 is the outermost. A negative level ungroups it.
    void ChangeGroupIndex(int item, int level);
    void ClearGrouping();
    // The level of an item, or −1 when it isn't grouped.
    int GetItemGroupIndex(int item) const;
    // The other way round: the item of each level.
    int GetGroupedItemCount() const { return grouping_.Count(); }
    int GetGroupedItemIndex(int level) const;
    // The grouped fields with their orders.
    const SortingFields& Grouping() const { return grouping_; }
    const GroupTree& Groups() const { return list_.Groups; }

    // Expands or collapses the group of a row. A focused row that this hides gives the focus to the group.
    void ChangeExpanding(int row, bool expanded, bool recursive);
    // In an update this holds as well for the groups that its other changes bring.
    void FullExpand() { ExpandAll(true); }
    void FullCollapse() { ExpandAll(false); }
    // Collapses the groups that have a row. Those that are hidden inside a collapsed one stay as they are.
    void CollapseShownGroups();
    // The record of a row, or all records of its group.
    std::vector<int> RecordsOfRow(int row) const;
    bool RowBelongsToGroup(int row, int group_row) const;

    // ---- rows ----

    int RowCount() const { return list_.Groups.RowCount(); }
    TqvRowInfo GetRowInfo(int row) const;
    // The row of a group shows the item by which it is grouped, whichever is asked for.
    Variant GetRowValue(const TqvRowInfo& row, int item) const;
    QString GetRowDisplayText(const TqvRowInfo& row, int item) const;
    // −1 when a filter or a collapsed group hides the record. With make_visible its groups are expanded first.
    int GetRowIndexByRecordIndex(int record, bool make_visible);

    // Visits the rows from top to bottom, inside one update, so that a visit may change or delete records.
    enum class Rows { All, Selected };
    void ForEachRow(Rows rows, const std::function<void(int row, const TqvRowInfo&)>& visit);

    // ---- focus ----

    // Each is −1 while no row has the focus. With a group's row they name its first record.
    int GetFocusedRowIndex() const { return focus_.Row; }
    int GetFocusedRecordIndex() const { return focus_.Record; }
    int GetFocusedDataRowIndex() const { return focus_.Row < 0 ? -1 : GetRowInfo(focus_.Row).ListIndex; }

    // These post the record in edit when they leave it, and answer whether the focus is where it was asked for.
    bool ChangeFocusedRowIndex(int row);
    // The selection stays where it is, and Delete would mean that: SyncSelectionWithFocus() takes it along.
    bool ChangeFocusedRecordIndex(int record);
    bool FocusSelectedRow(int index);
    bool GotoFirst() { return GotoEnd(false); }
    bool GotoLast() { return GotoEnd(true); }

    // Whether the first, or the last, row has the focus. Both are true without rows. In grid mode they answer whether
    // the first, or the last, record is loaded.
    bool IsBOF() const;
    bool IsEOF() const;

    // ---- selection ----

    // Without multi-select the focused row is the selected one, and no other can be.
    bool IsMultiSelect() const { return is_multi_select_; }
    void SetMultiSelect(bool value);
    void ChangeRowSelection(int row, bool select);
    void SelectAll();
    void SelectFocusedRowOnly();
    void ClearSelection();

    // The anchor is the row at which a range begins. It stays with its record or group, or goes to the collapsed group
    // that hides it. It is forgotten when its row is deselected or its record no longer shown.
    void SetSelectionAnchor(int row);
    int GetSelectionAnchorRowIndex() const { return selection_.Anchor; }
    bool IsSelectionAnchorSet() const { return selection_.Anchor >= 0; }
    void SelectFromAnchor(int row, bool keep_selection);
    // Selects only the focused row, and makes it the anchor.
    void SyncSelectionWithFocus();

    int GetSelectedCount() const;
    // The selected rows, counted from the top. Without multi-select it is −1 for any but the focused one.
    int GetSelectedRowIndex(int index) const;
    bool IsRowSelected(int row) const;
    std::vector<IndexRange> SelectedRows() const;
    // A bit for each record, set when its own row is selected.
    Bits SelectedRecords() const;

    // ---- bookmark: one record, until it is deleted or hidden by a filter ----

    bool IsBookmarkAvailable() const { return bookmark_ >= 0; }
    bool IsBookmarkRow(int row) const;
    // Marks the focused record.
    void SaveBookmark();
    void ClearBookmark();
    bool GotoBookmark() { return IsBookmarkAvailable() && ChangeFocusedRecordIndex(bookmark_); }

    // ---- summaries ----

    TqvDataSummary& Summary() { return *summary_; }
    const TqvDataSummary& Summary() const { return *summary_; }

    // The item whose summary gives the groups of all levels their order. With −1 each level has its own.
    int GetSortingBySummaryItemIndex() const { return summary_order_field_ ? summary_order_field_->Index() : -1; }
    void SetSortingBySummaryItemIndex(int item);

    // A control may have summary items and links of its own classes.
    struct SummaryItemClass {
        const ClassInfo& Class;
        TCollection::ItemFactory Make;
    };
    virtual SummaryItemClass GetSummaryItemClass() const;
    virtual SummaryItemClass GetSummaryGroupItemLinkClass() const;

    // ---- details ----

    DataDetails& Details() { return *details_; }
    const DataDetails& Details() const { return *details_; }

    // Makes the object that shows the details of a record. Null when there are none.
    virtual Owned<TComponent> CreateDetailLinkObject(TqvCustomDataRelation&, int /*record*/) { return nullptr; }
    // The controller in such an object.
    virtual TqvCustomDataController* GetDetailDataController(TComponent&) const { return nullptr; }
    // The kind of details that a record shows until another is chosen.
    virtual int GetDefaultActiveRelationIndex() const { return 0; }
    // Asks OnDetailExpanding or OnDetailCollapsing.
    virtual bool CanChangeDetailExpanding(int record, bool expanded);
    // Whether the objects that show details go when all of them are collapsed. Otherwise they wait to be shown again.
    virtual bool ReleasesDetailsOnCollapseAll() const { return false; }
    // Called before details or the focused row are hidden or shown, and on each detail before its master's focus moves.
    // A control ends its edit here.
    virtual void PrepareDetailChange() {}

    // ---- what the control answers ----

    virtual bool IsItemEditable(int /*item*/) const { return true; }
    // The open editor writes its value, by SetEditValue.
    virtual void FlushEditorValue() {}
    // Has that asked before the record in edit is posted, as EditItem does.
    void AwaitEditorValue() { editing_.MarkChanging(); }
    // Where the person is who types into the focused record, or into a detail of it. Unless he is away, that one keeps
    // the focus, wherever it goes, and no filter hides it.
    Typist GetTypist() const { return is_record_left_ ? Typist::Away : FindTypist(); }
    // Asked before a record gets the focus.
    virtual bool CanFocusRecord(int /*record*/) const { return true; }
    // False keeps the focus on the record in edit until that is posted or cancelled. A new record is always left.
    virtual bool CanChangeFocusWhileEditing() const { return true; }
    // A request to begin editing an item in the focused row. Answers whether the control has done so.
    virtual bool ResolveDataController(int /*item*/) { return false; }
    // The control calls the first before it shows everything anew, and the second for the Refresh button of its
    // navigator. A controller that fetches its records from elsewhere does that here.
    virtual void BeforeViewRefresh() {}
    virtual void SpareHook() {}

    // Asked for each row before it is selected, unless CanSelectEveryRow promises that the answer is yes. Then a
    // million rows are selected at once.
    virtual bool CanSelectRow(int /*row*/) const { return true; }
    virtual bool CanSelectEveryRow() const { return false; }

    // The texts of a record in a filter's list of values, and for the incremental search.
    virtual QString GetFilterDisplayText(int record, int item) const { return GetDisplayText(record, item); }
    virtual QString GetIncrementalSearchText(int record, int item) const { return GetDisplayText(record, item); }
    // A promise that these two and GetDisplayText answer the item's stored texts unchanged. Searching and sorting then
    // read the column itself, which is many times faster.
    virtual bool ShowsStoredText(int /*item*/) const { return false; }

    // Whether an item is sorted by its display texts in place of its values. An item without a setting of its own
    // answers the default.
    virtual bool GetItemSortByDisplayText(int item, bool default_value) const;
    // The same for a filter's list of the item's values.
    bool IsItemTextSorted(int item) const;

    // A control that sorts, groups or filters by something else than the value, such as the week of a date, says so
    // once for each field, and gives that value for each record.
    virtual bool HasSortingValue(const TqvCustomDataField&, SortPurpose) const { return false; }
    virtual Variant GetSortingValue(int record, const TqvCustomDataField& field, SortPurpose) const;
    virtual bool HasFilterValue(const TqvCustomDataField&) const { return false; }
    virtual Variant GetFilterRecordValue(int record, const TqvCustomDataField& field) const;

    bool IsOwnerLoading() const { return owner_ && owner_->Is(ComponentState::Loading); }
    bool IsOwnerDestroying() const { return is_destroying_ || (owner_ && owner_->Is(ComponentState::Destroying)); }

    // Called after each handler that may run in the middle of filtering, sorting, grouping and summing up. When it has
    // removed an item or a record, or has asked for another order or other groups, that work ends here and begins anew.
    // A descendant whose answers run handlers calls it too.
    void StopIfOvertaken() const;

protected:
    // Each fires its event. A descendant takes part in a step here. An exception before a step refuses it.
    virtual void FireBeforeInsert() { OnBeforeInsert(*this); }
    virtual void FireNewRecord(int record) { OnNewRecord(*this, record); }
    virtual void FireAfterInsert() { OnAfterInsert(*this); }
    virtual void FireBeforePost() { OnBeforePost(*this); }
    virtual void FireAfterPost() { OnAfterPost(*this); }
    virtual void FireBeforeCancel() { OnBeforeCancel(*this); }
    virtual void FireAfterCancel() { OnAfterCancel(*this); }
    virtual void FireBeforeDelete(int record) { OnBeforeDelete(*this, record); }
    virtual void FireAfterDelete() { OnAfterDelete(*this); }

    void RecordsMoved(const RecordShift& shift) override;

    // ---- for a control in which people type ----

    // Call this when SetEditValue has stored what a person typed. In an update, OnRecordChanged would tell only of the
    // record as a whole, and after it was posted. So it comes now.
    void TellOfTypedValue(int item);
    // Leaves a new record in edit while nothing was typed into it. When typing goes on, what was typed into the
    // new-item row is a record like the others now, and what is still typed there goes into it.
    void PostUnlessBlank(RecordEditing::Typing typing) { editing_.Post(RecordEditing::Blank::StaysInEdit, typing); }
    // The answer of GetTypist for a record that nobody is leaving.
    virtual Typist FindTypist() const { return Typist::Away; }
    // Call this when the control has lost the focus. Filters may hide now what they spared for the typing, and the
    // new-item row is free for the next record.
    void LeaveTyped() { editing_.LeaveTyped(); }
    // The same for a control that goes on to other records elsewhere, so that he has left this one.
    void LeaveTypedRecord() { editing_.LeaveTyped(RecordEditing::Sparing::UntilLeft); }
    // On the way to another record, while what was typed into this one is stored. No typing goes on here then.
    [[nodiscard]] InScope<bool> LeavingRecord() { return {*this, is_record_left_, true}; }
    // Whether the record is in edit, or somebody goes on typing into it though it was posted.
    bool IsTypedInto(int record) const { return editing_.IsSpared(record); }
    // Whether the focused record was posted while somebody typed it as a new one, behind all others or in the new-item
    // row, and the focus hasn't left it since. The order may have taken it elsewhere.
    bool IsSavedAtEnd() const { return editing_.TypedInto().WasNewAtEnd; }
    // Where the focus was, while no row has it: the row that stands there now, or RowCount(). −1: none had it.
    int GetLostFocusRowIndex() const { return lost_focus_row_; }

private:
    friend class DataDetails;
    friend class HeldRecord;
    friend class RecordEditing;
    friend class TqvDataControllerSearch;
    friend class TqvDataFilterCriteria;

    struct RowFocus {
        int Row = -1, Record = -1, Level = -1;
        bool NewItemRowChanged = false;
        bool operator==(const RowFocus&) const = default;
    };

    struct SelectionExtent {
        int Count = 0, OnlyRow = -1;
    };

    void CheckRow(int row) const;
    TqvDataFilterCriteria& RowFilter() const;
    int ChangeRecordValue(int record, const TqvCustomDataField& field, const Variant& value) override {
        return editing_.ChangeValue(record, field, value);
    }
    void FieldRemoving(TqvCustomDataField& field) override;
    void ItemsMoved() override;

    // controller_changes.cpp
    void Change(ViewChanges changes);
    void Send(Reports reports);
    void NoteDataChange(const TqvDataChangedInfo& change);
    void RecordAdded(int record) override;
    void RecordDeleted() override;
    void RecordsReplaced() override;
    void ApplyChanges();
    void CalculateInRounds();
    void ReportAll(Reports reports);
    void ReportData(bool concerns_all);
    void ReportFocus(bool has_only_moved);
    void ReportSelection();
    void Fire(const NotifyEvent& event);
    void FireSortingChanged();
    void FireDataChanged(const TqvDataChangedInfo& change);

    // controller_view.cpp
    void CalculateView();
    void FollowToday();
    bool IsRegrouped() const;
    void CompareFocus(const ViewPlan& plan);
    ViewFacts Facts() const;
    bool ArrangesRecords(const ViewFacts::OfField& has_changed) const;
    void KeepingRows(const ViewPlan& plan, const std::function<void()>& work);
    void UpdateList(ViewPlan& plan);
    void SortList(ViewPlan::ListWork work);
    void KeepGroupStates();
    void SumUp(const ViewPlan& plan);
    void ShowAllRecords();
    std::optional<Bits> AcceptedRecords();
    bool IsFiltering() const;
    bool AcceptsRecord(int record);

    // controller_order.cpp
    ListRules MakeListRules(RecordOrder order) const;
    RecordOrder MakeOrder() const;
    RecordOrder MakeSourceOrder(std::vector<int> places) const;
    std::unique_ptr<FieldOrder> MakeFieldOrder(const TqvCustomDataField& field, SortPurpose purpose) const;
    Variant GetComparedValue(int record, const TqvCustomDataField& field, SortPurpose purpose) const;
    bool IsSortedByDisplayText(const TqvCustomDataField& field) const;
    bool IsSortedByOwnValues(const TqvCustomDataField& field) const;

    // controller_sorting.cpp
    template <class Work>
    void Rearrange(Report report, const TqvCustomDataField* field, const Work& work);
    void UpdateGroupingOrders();

    // controller_search.cpp
    using TextOfRecord = QString (TqvCustomDataController::*)(int record, int item) const;
    struct TextSearch {
        int Start, Item;
        QString Text;
        bool IsPartial = true, Wraps = false, GoesForward = true;
    };
    int FindRecord(const TextSearch& search, TextOfRecord text_of) const;
    int FindMatch(const TextSearch& search, bool is_next);
    const TextColumn* ShownTexts(int item) const;
    std::optional<Bits> RecordsBeginningWith(int item, const QString& text) const;

    // controller_window.cpp
    bool GotoEnd(bool is_last);
    void FocusInWindow(int record);
    void ReloadWindow();
    int SearchWindow(const TextSearch& search, bool is_next);

    // controller_editing.cpp
    RecordEditing::Typing TypingNow(Typist least = Typist::Ready) const;
    void MoveFocusToNewItemRow(bool value);
    void DeleteRows(const std::vector<IndexRange>& rows, const Question& confirm);
    RowFocus FocusWithout(const Bits& deleted) const;
    RowFocus FocusWithout(int record) const;

    // controller_rows.cpp
    void ExpandAll(bool expanded);
    void ExpandGroups(bool expanded, bool hides_focus, const std::function<bool(int group)>& are_meant);
    void ChangeExpansion(const std::function<void()>& change);
    void ExpandAround(int group);
    int ItemShownIn(const TqvRowInfo& row, int item) const;
    IndexRange PlacesOfRow(int row) const;
    RowFocus FocusAt(int row) const;
    RowFocus FocusOf(int record) const;
    bool MayFocus(int record) const;
    void MoveFocus(const RowFocus& target);
    void SetFocus(const RowFocus& target);
    int GroupOfFocus(int place) const;
    int RowOfFocus(int place) const;
    struct FocusMark {
        int Row = -1, RecordAfter = -1;     // where the focus is, or was lost
        int Record = -1;                    // that has it, and not its group
        std::vector<int> RestOfGroup = {};  // without the records that may go to another one
    };
    FocusMark MarkFocus(const ViewPlan& plan) const;
    void TakeFocus(const FocusMark& mark, const ViewPlan& plan);
    void UpdateFocus(const ViewPlan& plan);

    // controller_selection.cpp
    void SelectRows(IndexRange rows);
    int MarkAnchor();
    void TakeAnchor(int record);
    void SelectionChanged();

    TComponent* owner_;
    bool is_active_ = false;
    TqvDataControllerOptions options_ = DefaultDataControllerOptions;
    CompareEvent on_compare_;
    AllowEvent on_filter_record_;
    mutable std::unique_ptr<TqvDataFilterCriteria> filter_;  // made when it is first asked for
    std::unique_ptr<TqvDataSummary> summary_;
    std::unique_ptr<TqvDataControllerSearch> search_;
    RecordEditing editing_{*this};

    // What is asked for.
    SortingFields sorting_{[this] { Change(ViewChange::Sorting); }};
    SortingFields grouping_{[this] { Change(ViewChange::Grouping); }};
    const TqvCustomDataField* summary_order_field_ = nullptr;
    TqvCustomDataField* incremental_filter_field_ = nullptr;
    QString incremental_filter_text_;
    bool is_multi_select_ = false;
    bool uses_new_item_row_ = false, is_new_item_row_focused_ = false;
    bool is_record_left_ = false;

    // What has been worked out.
    RecordList list_;
    std::vector<const TqvCustomDataField*> grouped_fields_;  // of the list's groups; null: it was removed since
    GroupTree former_groups_;  // those from before a calculation that hasn't succeeded yet, for what was open in them
    bool is_sorted_by_source_ = false;
    bool has_failed_ = false;  // the list has all records as they are stored
    double day_ = 0;           // what "today" meant when the records were last filtered and grouped
    Owned<TTimer> day_watch_;  // runs while that matters
    RowFocus focus_;
    int lost_focus_row_ = -1;
    RowFocus focus_after_post_;  // if the filter hides the record that is posted
    TqvDataSelection selection_{[this] { SelectionChanged(); }};
    bool is_focused_row_selected_ = true;  // without multi-select
    int record_in_focused_group_ = -1;     // the one that had the focus before its group
    int bookmark_ = -1;
    mutable Listeners<const RecordShift&> followers_;  // held records

    // What is still to be worked out and to be reported.
    int update_count_ = 0;
    bool is_calculating_ = false, is_destroying_ = false, is_telling_of_sorting_ = false;
    bool is_overtaken_ = false;  // the calculation that is under way
    bool has_new_rules_ = false, is_reporting_new_rules_ = false;
    PendingChanges pending_;
    Reports reports_;
    Reports waiting_for_owner_;  // to finish loading
    std::optional<TqvDataChangedInfo> data_change_;
    std::optional<TqvDataChangedInfo> told_change_;  // OnRecordChanged has told of it already
    RowFocus reported_focus_;
    SelectionExtent reported_selection_;

    std::unique_ptr<DataDetails> details_;  // last: what shows them may ask for all the others
};

// The controller of a control that has its records at hand, and so is always active.
class TqvDataController : public TqvCustomDataController {
public:
    explicit TqvDataController(TComponent* owner) : TqvCustomDataController(owner) { SetActive(true); }

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
};

}  // namespace kwv
