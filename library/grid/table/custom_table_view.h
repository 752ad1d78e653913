// The base of every view that shows records by items. It keeps the items, and turns what the data controller reports
// into layouts, repaints and events.
#pragma once

#include "library/filtercontrol/filter_link.h"
#include "library/grid/columns/table_item.h"
#include "library/grid/data/grid_data_controller.h"
#include "library/grid/rows/cell_errors.h"
#include "library/grid/table/item_list.h"
#include "library/grid/table/table_view_events.h"
#include "library/grid/view/grid_view.h"

namespace kwv {

class TableNavigator;
class GridDetails;
class TqvCustomGridTableBackgroundBitmaps;
class TqvCustomGridTableController;
class TqvCustomGridTableDateTimeHandling;
class TqvCustomGridTableFiltering;
class TqvCustomGridTableOptionsBehavior;
class TqvCustomGridTableOptionsCustomize;
class TqvCustomGridTableOptionsData;
class TqvCustomGridTableOptionsSelection;
class TqvCustomGridTableOptionsView;
class TqvCustomGridTablePainter;
class TqvCustomGridTableViewData;
class TqvCustomGridTableViewInfo;
class TqvCustomGridTableViewStyles;
class TqvNavigatorControlButtons;
class IqvNavigatorOwner;
struct RestoredValues;
class TqvGridFilterBox;

enum class CopiedRows : std::uint8_t { Selected, All };

class TqvCustomGridTableView : public TqvCustomGridView, public CustomTableViewEvents, public IqvFilterControl {
public:
    explicit TqvCustomGridTableView(TComponent* owner = nullptr);
    ~TqvCustomGridTableView() override;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // --- its parts
    TqvCustomGridTableController& Controller() const;
    TqvGridDataController& DataController() const;
    TqvCustomGridTablePainter& Painter() const;
    TqvCustomGridTableViewData& ViewData() const;
    TqvCustomGridTableViewInfo& ViewInfo() const;

    TqvCustomGridTableBackgroundBitmaps& BackgroundBitmaps() const;
    TqvCustomGridTableDateTimeHandling& DateTimeHandling() const { return *date_time_handling_; }
    TqvGridFilterBox& FilterBox() const { return *filter_box_; }
    TqvCustomGridTableFiltering& Filtering() const { return *filtering_; }
    TqvCustomGridTableOptionsBehavior& OptionsBehavior() const;
    TqvCustomGridTableOptionsCustomize& OptionsCustomize() const { return *options_customize_; }
    TqvCustomGridTableOptionsData& OptionsData() const;
    TqvCustomGridTableOptionsSelection& OptionsSelection() const;
    TqvCustomGridTableOptionsView& OptionsView() const;
    TqvCustomGridTableViewStyles& Styles() const;

    // --- the navigator, which OptionsView().Navigator() shows
    TqvNavigatorControlButtons& NavigatorButtons() const { return *navigator_buttons_; }
    TableNavigator& Navigator() const;
    IqvNavigatorDataSource* NavigatorDataSource() const override;
    // Tells its own navigator, and all that follow the view, that other buttons may be enabled now.
    void RefreshNavigators();
    // Stored forms have this entry. It never fires.
    TNotifyEvent NavigatorButtonsEvents;

    // --- items. An index that doesn't exist is an EListError.
    const GridItemList::Items& Items() const { return items_.All(); }
    int ItemCount() const { return int(Items().size()); }
    TqvCustomGridTableItem& Item(int index) const;
    const GridItemList::Items& VisibleItems() const { return items_.Visible(); }
    int VisibleItemCount() const { return int(VisibleItems().size()); }
    TqvCustomGridTableItem& VisibleItem(int index) const;
    // Those that can be filtered by any means, shown or not.
    GridItemList::Items FilterableItems() const;
    int GroupedItemCount() const;
    TqvCustomGridTableItem& GroupedItem(int level) const;
    int SortedItemCount() const;
    TqvCustomGridTableItem& SortedItem(int index) const;
    int IndexOfItem(const TqvCustomGridTableItem* item) const;
    TqvCustomGridTableItem* FindItemByID(int id) const;
    TqvCustomGridTableItem* FindItemByName(const QString& name) const;
    // By its ID while the view has a StoringName, and else by its name. What was stored before the items had names is
    // found by the ID too.
    virtual TqvCustomGridTableItem* FindItemByStoredName(const QString& name) const;
    const ClassInfo& GetTableItemClass();

    // Adds an item that belongs to the view's owner. It ends with the view, or by Release.
    TqvCustomGridTableItem& NewItem();
    void ClearItems();
    // Makes an item as wide as its content, or without one all visible items.
    virtual void BestFitItems(TqvCustomGridTableItem* item = nullptr, TqvGridBestFitOptions options = {});

    // --- the clipboard
    // A line for each row, below one of captions, with tabs between the cells. A group's row has only its value.
    // Passwords are copied as asterisks.
    void CopyRecordsToClipboard(CopiedRows rows);
    virtual GridItemList::Items CollectCopyItems(CopiedRows) const { return VisibleItems(); }

    // --- for a filter builder that is linked to it. The indexes count the filterable items.
    TqvFilterCriteria* FilterCriteria() const override;
    int FilterItemCount() const override;
    QString FilterItemCaption(int index) const override;
    TPersistent* FilterItemLink(int index) const override;
    int IndexOfFilterItem(const TPersistent* link) const override;
    int IndexOfFilterItemID(int id) const override;
    int IndexOfFilterItemName(const QString& name) const override;
    int FilterItemLinkID(int index) const override;
    QString FilterItemLinkName(int index) const override;
    QString FilterItemFieldName(int index) const override;
    const TqvCustomEditProperties* FilterItemProperties(int index) const override;
    const TqvValueType* FilterItemValueType(int index) const override;
    void NameFilterValue(int index, const Variant& value, QString& text) const override;

    // --- for the items
    virtual void AttachItem(TqvCustomGridTableItem& item);
    virtual void DetachItem(TqvCustomGridTableItem& item);
    // An index outside the list means its nearer end.
    virtual void MoveItem(TqvCustomGridTableItem& item, int index);
    // The same, but while the view is restored the item moves only at the end.
    void SetItemIndex(TqvCustomGridTableItem& item, int index);
    // Runs something that may show or hide these items, and then follows up each that it has.
    void ChangeVisibility(const GridItemList::Items& items, const std::function<void()>& change);
    virtual void HandleItemShownOrHidden(TqvCustomGridTableItem& item, bool is_shown);
    // When the item has the focus and can't keep it, the next one gets it: that which has this index now. While
    // somebody types there, none does: the rest of his word would replace the neighbour's value.
    void PassFocusOn(const TqvCustomGridTableItem& item, int visible_index);
    virtual void HandleItemCaptionChange(TqvCustomGridTableItem* item);
    // While all items are read or assigned, their GroupIndex and SortIndex wait here. Null at other times.
    struct PendingPositions {
        RequestedPositions Grouped, Sorted;
    };
    PendingPositions* PendingItemPositions() const { return pending_; }
    // Whether those positions are being applied.
    bool IsAfterAssigningItems() const { return is_after_assigning_items_; }
    // Opens the editor of the item in the focused row, and answers whether it is open.
    virtual bool FocusItemAt(int index);

    // --- editing
    // Has the open editor write its value into the record in edit.
    virtual void PostEditorValue();
    void StoreTyping() override;
    void DropTyping() override;
    // Closes the editor and posts the record in edit.
    void LeavingFocus() override;
    void StoreOrDropTyping() noexcept override;

    // --- as a master, and as a detail
    GridDetails& Details() const { return *details_; }
    // The level below its own that a record shows until another is chosen, or −1.
    virtual int GetDefaultDetailIndex() const;
    // The row of the master under which it stands, or null.
    TqvCustomGridRecord* MasterRecord() const;
    void MakeMasterRecordVisible();
    // While it is set, nothing that happens in this view scrolls its masters: it would move away under the mouse.
    bool KeepsMasterInPlace = false;
    void ForgetMeasures() override;

    // --- how records and cells are drawn
    CellErrors& ErrorsOfCells() { return cell_errors_; }
    // Whether a selected record has the colours of a focused control.
    virtual bool DrawsRecordActive(const TqvCustomGridRecord& record) const;
    virtual bool DrawsRecordFocused(const TqvCustomGridRecord& record) const;
    virtual bool DrawsRecordSelected(const TqvCustomGridRecord& record) const;
    virtual bool KeepsSelectionVisible() const;
    // Whether a cell shows the selection when its record does. With InvertSelect the focused cell doesn't; without, it
    // alone does.
    virtual bool DrawsCellSelected(const TqvCustomGridRecord& record, const TqvCustomGridTableItem* item) const;
    // All of these together. A cell, when one is given, has its say, and its row knows whether the record is selected.
    virtual bool DrawsRecordCellSelected(const TqvCustomGridRecord* record, const TqvCustomGridTableItem* item,
                                         const TqvGridTableCellViewInfo* cell = nullptr) const;

    // --- what layout and scrolling may take for granted
    virtual bool HasFixedRecordHeight() const;
    virtual bool RecordHeightFollowsData() const;
    virtual bool RecordHeightFollowsFocus() const;
    // Whether what is laid out can be moved by so many rows.
    virtual bool CanScrollByRecords(int delta) const;
    // Moves layout and picture by rows, or when that is 0, by pixels.
    virtual void ScrollContent(int record_delta, int dx, int dy);
    // In place of ScrollContent, where cells can't be moved.
    void PostScrolledLayout();

    // --- these fire the events of their names, and answer what the handler has said
    virtual bool AllowsRecordFocus(TqvCustomGridRecord& record);
    virtual bool AllowsRecordSelection(int row);
    virtual bool FireCellClick(TqvGridTableDataCellViewInfo& cell, MouseButton button, ShiftState shift);
    virtual bool FireCellDblClick(TqvGridTableDataCellViewInfo& cell, MouseButton button, ShiftState shift);
    virtual void FireCustomDrawCell(TCanvas& canvas, TqvGridTableDataCellViewInfo& cell, bool& done);
    virtual void FireCustomDrawPartBackground(TCanvas& canvas, TqvCustomGridCellViewInfo& part, bool& done);
    virtual bool FireFilterCustomization();
    virtual bool FireFilterDialogShow(TqvCustomGridTableItem* item);
    virtual void FireInitFilteringDateRanges(TqvCustomGridTableItem& item, TqvGridDateRanges& ranges);
    virtual void FireInitGroupingDateRanges(TqvCustomGridTableItem& item, TqvGridDateRanges& ranges);
    virtual void FireGetCellHeight(TqvCustomGridRecord& record, TqvCustomGridTableItem& item,
                                   TqvGridTableDataCellViewInfo& cell, int& height);
    virtual bool AllowsItemEditing(TqvCustomGridTableItem& item);
    virtual void FireInitEdit(TqvCustomGridTableItem& item, TqvCustomEdit& edit);
    virtual void FireInitEditValue(TqvCustomGridTableItem& item, TqvCustomEdit& edit, Variant& value);
    virtual void FireEditChanged(TqvCustomGridTableItem& item);
    virtual void FireEditValueChanged(TqvCustomGridTableItem& item);
    virtual void FireEditKeyDown(TqvCustomGridTableItem& item, TqvCustomEdit& edit, int& key, ShiftState shift);
    virtual void FireEditKeyPress(TqvCustomGridTableItem& item, TqvCustomEdit& edit, QChar& key);
    virtual void FireEditKeyUp(TqvCustomGridTableItem& item, TqvCustomEdit& edit, int& key, ShiftState shift);
    virtual void FireFocusedItemChanged(TqvCustomGridTableItem* previous, TqvCustomGridTableItem* focused);
    virtual void FireFocusedRecordChanged(const TqvGridFocusMove& move);
    // The handler is offered the text of the cell.
    virtual QString FireGetDragDropText(TqvCustomGridRecord* record, TqvCustomGridTableItem* item);
    virtual void FireSelectionChanged() { CallHandler(OnSelectionChanged, *this); }
    virtual void FireTopRecordIndexChanged() { CallHandler(OnTopRecordIndexChanged, *this); }

    void RestoreDefaults() override;
    void SetName(const QString& name) override;
    void GetChildren(const std::function<void(TComponent&)>& report, const TComponent& root) const override;
    void SetChildOrder(TComponent& child, int order) override;

    bool GetStoredProperties(TStrings& names) override;
    Variant GetStoredPropertyValue(const QString& name) override;
    void SetStoredPropertyValue(const QString& name, const Variant& value) override;
    std::vector<TqvGridStoredChild> GetStoredChildren() override;
    // The names of those summaries that the program has made. Set when the view is first stored or restored.
    std::optional<QStringList> ProgramSummaries;
    void PrepareLayoutCopy(TqvCustomGridView& copy) override;
    void CopyLayoutFrom(const TqvCustomGridView& copy) override;
    bool HasLayoutCustomization() const override { return true; }

    // The classes of the summaries, where the view has its own.
    using SummaryItemClass = TqvCustomDataController::SummaryItemClass;
    virtual std::optional<SummaryItemClass> GetSummaryItemClass() const { return {}; }
    virtual std::optional<SummaryItemClass> GetSummaryGroupItemLinkClass() const { return {}; }

protected:
    void BeforeDestruction() override;
    void ReadState(const std::function<void()>& read, TComponent* parent) override;
    void AssignViewProperties(const TqvCustomGridView& source) override;
    std::vector<TPersistent*> PartsWithEvents() override;
    void AssignEvents(TqvCustomGridView& source) override;

    // --- creation
    virtual TqvCustomGridTableItem* CreateItem(TComponent* owner) = 0;
    virtual std::unique_ptr<TqvNavigatorControlButtons> CreateNavigatorButtons(IqvNavigatorOwner& host);
    void CreateOptions() override;
    void CreateHandlers() override;
    virtual std::unique_ptr<TqvCustomGridTableDateTimeHandling> CreateDateTimeHandling();
    virtual std::unique_ptr<TqvGridFilterBox> CreateFilterBox();
    virtual std::unique_ptr<TqvCustomGridTableFiltering> CreateFiltering();
    virtual std::unique_ptr<TqvCustomGridTableOptionsCustomize> CreateOptionsCustomize();
    std::unique_ptr<TqvCustomGridBackgroundBitmaps> CreateBackgroundBitmaps() override;
    std::unique_ptr<TqvCustomGridOptionsBehavior> CreateOptionsBehavior() override;
    std::unique_ptr<TqvCustomGridOptionsData> CreateOptionsData() override;
    std::unique_ptr<TqvCustomGridOptionsSelection> CreateOptionsSelection() override;
    std::unique_ptr<TqvCustomGridOptionsView> CreateOptionsView() override;
    std::unique_ptr<TqvCustomGridViewStyles> CreateStyles() override;
    // A descendant's is a TqvGridDataController too.
    std::unique_ptr<TqvCustomDataController> CreateDataController() override;

    // --- restoring
    void BeginRestoring() override;
    void EndRestoring() override;
    void CancelRestoring() override;
    virtual void ApplyRestoredFilter(const RestoredValues& values);
    TPersistent* CreateStoredObject(const QString& name, const QString& class_name) override;

    // --- following the data controller
    void DataChanged(const TqvUpdateControlInfo& info) override;
    // There are other rows, or other values in them.
    virtual void FollowDataChange();
    // The same records stand in another order, or have other summaries.
    virtual void FollowLayoutChange();
    // The groups are about to be made anew.
    virtual void NotifyGroupingChanging();
    // An edit of the record has begun.
    virtual void FollowRecordUpdate(int record);
    virtual void FollowSelectionChange(const TqvSelectionChangedInfo& info);
    virtual void FollowSearchChange();
    // Carries out a change of the kind Data.
    virtual void FollowRecordCountChange();

    void ExecuteChange(const TqvGridChange& change) override;
    void RefreshSizes() override;
    void UpdateControl() override;
    bool AllowsTabStop() const override;
    void DetailLevelsChanged(TqvGridLevel& level, int old_count, int new_count) override;
    void SetLevel(TqvGridLevel* level) override;
    bool IsDetailOpen(const TqvCustomGridView& detail) const override;
    bool IsDetailVisible(const TqvCustomGridView& detail) const override;

private:
    void AssigningItems(const std::function<void()>& assign);
    void ApplyPositions(PendingPositions& requested);
    void AssignItems(const TqvCustomGridTableView& source);
    void ReleaseItemsFrom(int index);
    void InvalidateRow(int row);
    void RepaintRecord(const TqvGridChange& change);
    void FollowFocusMove(const TqvGridFocusMove& move);

    // What OnFocusedRecordChanged has named as focused. The next time it is the record that was left.
    struct ToldFocus {
        int Record = -1;
        int GroupLevel = -1;  // of its group's row; −1: the record itself
    };
    friend class TqvGridDataController;
    TqvCustomGridRecord* RecordOf(const ToldFocus& told);

    GridItemList items_;
    ToldFocus told_focus_;
    CellErrors cell_errors_;
    std::unique_ptr<GridDetails> details_;
    PendingPositions* pending_ = nullptr;
    bool is_after_assigning_items_ = false;
    // Null unless the view is being restored.
    std::unique_ptr<RestoredValues> restored_;
    std::unique_ptr<TableNavigator> navigator_;
    std::unique_ptr<TqvNavigatorControlButtons> navigator_buttons_;
    std::unique_ptr<TqvCustomGridTableDateTimeHandling> date_time_handling_;
    std::unique_ptr<TqvGridFilterBox> filter_box_;
    std::unique_ptr<TqvCustomGridTableFiltering> filtering_;
    std::unique_ptr<TqvCustomGridTableOptionsCustomize> options_customize_;
};

}  // namespace kwv
