// The items of a table view: how they come, move, hide and go.
#include "library/grid/columns/table_item.h"
#include "library/grid/editing/editing_controller.h"
#include "library/grid/filter/filter_popup.h"
#include "library/grid/filter/filtering_options.h"
#include "library/grid/layout/custom_table_view_info.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/custom_table_view.h"
#include "library/grid/table/record_selection.h"
#include "platform/base/guard.h"

namespace kwv {

namespace {

TqvCustomGridTableItem& ItemAt(const GridItemList::Items& items, int index) {
    CheckListIndex(index, int(items.size()));
    return *items[std::size_t(index)];
}

TqvCustomGridTableItem& ItemAt(const SortingFields& fields, int index) {
    CheckListIndex(index, fields.Count());
    return static_cast<TqvCustomGridTableItem&>(*fields[index].Field->Item());
}

template <class Test>
TqvCustomGridTableItem* FindIn(const GridItemList::Items& items, const Test& test) {
    const auto found = std::ranges::find_if(items, test);
    return found == items.end() ? nullptr : *found;
}

}  // namespace

// --- finding them

TqvCustomGridTableItem& TqvCustomGridTableView::Item(int index) const { return ItemAt(Items(), index); }

TqvCustomGridTableItem& TqvCustomGridTableView::VisibleItem(int index) const { return ItemAt(VisibleItems(), index); }

int TqvCustomGridTableView::GroupedItemCount() const { return IsReleased() ? 0 : DataController().Grouping().Count(); }

TqvCustomGridTableItem& TqvCustomGridTableView::GroupedItem(int level) const {
    return ItemAt(DataController().Grouping(), level);
}

int TqvCustomGridTableView::SortedItemCount() const { return IsReleased() ? 0 : DataController().Sorting().Count(); }

TqvCustomGridTableItem& TqvCustomGridTableView::SortedItem(int index) const {
    return ItemAt(DataController().Sorting(), index);
}

int TqvCustomGridTableView::IndexOfItem(const TqvCustomGridTableItem* item) const {
    return item && item->GridView() == this ? item->Index() : -1;
}

TqvCustomGridTableItem* TqvCustomGridTableView::FindItemByID(int id) const {
    return FindIn(Items(), [id](const TqvCustomGridTableItem* item) { return item->ID() == id; });
}

TqvCustomGridTableItem* TqvCustomGridTableView::FindItemByName(const QString& name) const {
    return FindIn(Items(), [&](const TqvCustomGridTableItem* item) { return !name.isEmpty() && item->Name() == name; });
}

// --- coming and going

// A descendant says it by what its CreateItem makes.
const ClassInfo& TqvCustomGridTableView::GetTableItemClass() {
    return Owned<TqvCustomGridTableItem>(CreateItem(nullptr))->Class();
}

TqvCustomGridTableItem& TqvCustomGridTableView::NewItem() {
    TqvCustomGridTableItem& item = *CreateItem(Owner());
    AttachItem(item);
    return item;
}

void TqvCustomGridTableView::AttachItem(TqvCustomGridTableItem& item) {
    if (item.GridView() == this)
        return;
    if (item.GridView())
        item.GridView()->DetachItem(item);
    const ChangingGridView changing(*this);
    item.Transient |= Transient;
    items_.Add(item);
    DataController().AddItem(&item);
    item.SetGridView(this);
    item.SetVisible(true);
    ChangeVisibility({&item}, [] {});  // one that comes from another view may have been visible already
}

// Once its editor is closed, the item leaves lists and data in steps that run no handler and can't fail.
void TqvCustomGridTableView::DetachItem(TqvCustomGridTableItem& item) {
    if (IndexOfItem(&item) < 0)
        return;
    const ChangingGridView changing(*this);
    if (item.Editing())
        Controller().EditingController().StoreOrDropTyping();
    if (IndexOfItem(&item) < 0)
        return;
    const int visible_index = item.VisibleIndex();
    ViewInfo().MarkOutdated();
    items_.Remove(item);
    if (!IsReleased())
        DataController().RemoveItem(&item);
    item.SetGridView(nullptr);
    Controller().Selection().ItemHidden(item);

    Filtering().MRUItems().DeleteEmptyItems();
    if (TqvGridFilterPopup* const popup = Controller().FindFilterPopup(); popup && popup->Item == &item)
        popup->CloseUp();
    if (OptionsBehavior().IncSearchItem() == &item)
        OptionsBehavior().SetIncSearchItem(nullptr);
    Changed(TqvViewChangeKind::Size);
    PassFocusOn(item, visible_index);
}

void TqvCustomGridTableView::ClearItems() {
    const Updating update(*this);
    ReleaseItemsFrom(0);
    items_.NextID = 0;
}

void TqvCustomGridTableView::ReleaseItemsFrom(int index) {
    while (ItemCount() > index) {
        TqvCustomGridTableItem& last = *Items().back();
        Release(&last);
        DetachItem(last);  // its Release may have begun before, and be waiting for ours
    }
}

void TqvCustomGridTableView::MoveItem(TqvCustomGridTableItem& item, int index) {
    if (IndexOfItem(&item) < 0)
        return;
    index = std::clamp(index, 0, ItemCount() - 1);
    if (index == item.Index())
        return;
    const ChangingGridView changing(*this);
    ViewInfo().MarkOutdated();
    items_.Move(item, index);
    DataController().SyncItemIndexes();
    Changed(TqvViewChangeKind::Size);
}

// --- showing and hiding

void TqvCustomGridTableView::ChangeVisibility(const GridItemList::Items& items, const std::function<void()>& change) {
    const ChangingGridView changing(*this);
    const auto links = GridItemList::LinksTo(items);
    change();
    for (const auto& item : links) {
        const bool is_shown = item && item->ActuallyVisible();
        if (IndexOfItem(item.Get()) >= 0 && is_shown != (item->VisibleIndex() >= 0))
            HandleItemShownOrHidden(*item, is_shown);
    }
}

void TqvCustomGridTableView::HandleItemShownOrHidden(TqvCustomGridTableItem& item, bool is_shown) {
    const auto stands_before = [&](const TqvCustomGridTableItem* other) { return other->Index() < item.Index(); };
    ViewInfo().MarkOutdated();
    is_shown ? items_.Show(item) : items_.Hide(item);
    if (!is_shown)
        Controller().Selection().ItemHidden(item);
    Changed(TqvViewChangeKind::Size);
    if (!is_shown) {
        if (item.Editing())
            Controller().EditingController().StoreOrDropTyping();
        PassFocusOn(item, int(std::ranges::count_if(VisibleItems(), stands_before)));
    } else if (!Controller().FocusedItem()) {
        Controller().SetFocusedItem(&item);
    }
}

void TqvCustomGridTableView::PassFocusOn(const TqvCustomGridTableItem& item, int visible_index) {
    TqvCustomGridTableController& controller = Controller();
    if (controller.FocusedItem() != &item)
        return;
    const bool is_typed_into = controller.EditingController().Interrupted().HasWordIn(item);
    if (IsDestroying() || is_typed_into || !controller.FocusNextItem(visible_index - 1, Way::Forward, AtRowEnd::Cycle))
        controller.SetFocusedItem(nullptr);
}

// --- what else happens to them

void TqvCustomGridTableView::HandleItemCaptionChange(TqvCustomGridTableItem* item) {
    const bool is_seen = !item || item->VisibleIndex() >= 0 || item->GroupIndex() >= 0 || item->Filtered();
    Changed(is_seen ? TqvViewChangeKind::Size : TqvViewChangeKind::Properties);
}

bool TqvCustomGridTableView::FocusItemAt(int index) {
    TqvCustomGridTableItem& item = Item(index);
    item.SetEditing(true);
    return item.Editing();
}

void TqvCustomGridTableView::UpdateControl() {
    TqvCustomGridView::UpdateControl();
    if (!Controller().FocusedItem())
        Controller().FocusFirstCell();
}

void TqvCustomGridTableView::BestFitItems(TqvCustomGridTableItem* item, TqvGridBestFitOptions options) {
    if (item)
        return item->ApplyBestFit(options);
    BringUpToDate();
    options.LayoutStands = GroupedItemCount() == 0;  // else the footers of the groups in view are measured, too
    for (const auto& visible : GridItemList::LinksTo(VisibleItems()))
        if (visible)
            visible->ApplyBestFit(options);
}

}  // namespace kwv
