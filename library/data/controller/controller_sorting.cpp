// By what a data controller sorts, groups and filters.
#include "library/data/controller/data_controller.h"
#include "library/data/controller/filtering/data_filter.h"

namespace kwv {

using Order = TqvDataSortOrder;

// Posts the record in edit before the order changes. The handlers of that may destroy the controller, or remove the
// field that the change is about. A record into which somebody types, or is about to, keeps the focus in its new group,
// too, and so does the new-item row.
template <class Work>
void TqvCustomDataController::Rearrange(Report report, const TqvCustomDataField* field, const Work& work) {
    const WeakLink<const TqvCustomDataField> still_there(field);
    const WeakLink<TqvCustomDataController> alive(*this);
    const bool is_typed_into = GetTypist() != Typist::Away;
    UpdateData();  // before the update, as in a post
    if (!alive)
        return;
    const Updating update(*this);
    PostUnlessBlank(TypingNow());
    if (!alive || (field && !still_there))
        return;
    work();
    if ((is_typed_into || IsEditing()) && focus_.Record >= 0 && focus_.Level >= list_.Groups.Levels())
        SetFocus(FocusOf(focus_.Record));
    UpdateGroupingOrders();
    ReloadWindow();
    Send(report);
}

// A column that is sorted descending groups descending.
void TqvCustomDataController::UpdateGroupingOrders() {
    std::vector<SortingField> fields = grouping_.All();
    for (SortingField& entry : fields) {
        const Order order = sorting_.OrderOf(entry.Field);
        entry.Order = order == Order::None ? Order::Ascending : order;
    }
    grouping_.Assign(std::move(fields));
}

// ---- sorting ----

void TqvCustomDataController::SetItemSortOrder(int item, Order order) {
    TqvCustomDataField* const field = &FieldOf(item);
    if (sorting_.OrderOf(field) != order)
        Rearrange(Report::Sorting, field, [&] { sorting_.SetOrder(field, order); });
}

Order TqvCustomDataController::GetItemSortOrder(int item) const {
    const TqvCustomDataField* const field = &FieldOf(item);
    const Order order = sorting_.OrderOf(field);
    return order == Order::None ? grouping_.OrderOf(field) : order;
}

void TqvCustomDataController::ChangeSortIndex(int item, int index) {
    TqvCustomDataField* const field = &FieldOf(item);
    const Order order = GetItemSortOrder(item);
    const int old_index = sorting_.IndexOf(field);
    if (old_index == index || order == Order::None)
        return;
    if (index < 0 && order == Order::Ascending && grouping_.IndexOf(field) >= 0)
        return SetItemSortOrder(item, Order::None);
    index = std::clamp(index, 0, old_index < 0 ? sorting_.Count() : sorting_.Count() - 1);
    if (old_index != index)
        Rearrange(Report::Sorting, field, [&] {
            sorting_.SetOrder(field, order);
            sorting_.SetIndex(field, index);
        });
}

int TqvCustomDataController::GetSortingItemIndex(int index) const {
    CheckListIndex(index, sorting_.Count());
    return sorting_[index].Field->Index();
}

void TqvCustomDataController::ClearSorting(bool keep_grouped) {
    const auto kept = [&] {
        std::vector<SortingField> entries = sorting_.All();
        std::erase_if(entries,
                      [&](const SortingField& entry) { return !keep_grouped || grouping_.IndexOf(entry.Field) < 0; });
        return entries;
    };
    if (kept() != sorting_.All())
        Rearrange(Report::Sorting, nullptr, [&] { sorting_.Assign(kept()); });
}

// ---- grouping ----

void TqvCustomDataController::ChangeGroupIndex(int item, int level) {
    TqvCustomDataField* const field = &FieldOf(item);
    if (grouping_.IndexOf(field) != std::max(level, -1))
        Rearrange(Report::Grouping, field, [&] { grouping_.SetIndex(field, level); });
}

void TqvCustomDataController::ClearGrouping() {
    if (grouping_.Count() > 0)
        Rearrange(Report::Grouping, nullptr, [&] { grouping_.Assign({}); });
}

int TqvCustomDataController::GetItemGroupIndex(int item) const { return grouping_.IndexOf(&FieldOf(item)); }

int TqvCustomDataController::GetGroupedItemIndex(int level) const {
    CheckListIndex(level, grouping_.Count());
    return grouping_[level].Field->Index();
}

void TqvCustomDataController::SetSortingBySummaryItemIndex(int item) {
    const TqvCustomDataField* const field = item < 0 ? nullptr : &FieldOf(item);
    if (summary_order_field_ == field)
        return;
    const Updating update(*this);
    summary_order_field_ = field;
    Change(ViewChange::Sorting);
    Send(Report::Sorting);
}

// ---- filtering ----

void TqvCustomDataController::FilterChanged() {
    const WeakLink<TqvCustomDataController> alive(*this);
    const Updating update(*this);
    editing_.FilterChanged();
    if (!alive)
        return;
    if (!is_record_left_)  // else a handler filters during a step, which goes on from there
        focus_after_post_ = {};
    Change(ViewChange::FocusIfHidden);
    ReloadWindow();
    Refresh();
}

TqvDataFilterCriteria& TqvCustomDataController::RowFilter() const {
    if (!filter_)
        filter_ = CreateFilter(FilterUse::OfRows);
    return *filter_;
}

std::unique_ptr<TqvDataFilterCriteria> TqvCustomDataController::CreateExtraFilter() const {
    return CreateFilter(FilterUse::Extra);
}

std::unique_ptr<TqvDataFilterCriteria> TqvCustomDataController::CreateFilter(FilterUse use) const {
    return std::make_unique<TqvDataFilterCriteria>(const_cast<TqvCustomDataController&>(*this), use);
}

int TqvCustomDataController::SetIncrementalFilter(int item, const QString& text) {
    incremental_filter_field_ = &FieldOf(item);
    incremental_filter_text_ = text;
    editing_.SetTypedInto({});
    const WeakLink<TqvCustomDataController> alive(*this);
    Refresh();
    return alive && list_.Count() > 0 ? list_[0] : -1;
}

void TqvCustomDataController::ResetIncrementalFilter() {
    const bool was_filtering = IsIncrementalFiltering();
    incremental_filter_field_ = nullptr;
    incremental_filter_text_.clear();
    if (was_filtering && !IsOwnerDestroying())
        Refresh();
}

}  // namespace kwv
