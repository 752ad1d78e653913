// The objects that a view stores besides itself, and how it makes those that are missing. Items have their own names.
// The summaries are called
//
//     FooterSummaryItem0    DefaultGroupSummaryItem0    SummaryGroup0    SummaryGroup0_Item0    SummaryGroup0_Link0
#include "library/data/controller/summaries/data_summary.h"
#include "library/grid/table/custom_table_view.h"
#include "platform/objects/class_info.h"
#include "platform/values/numbers.h"

namespace kwv {

namespace {

constexpr QStringView FooterItem = u"FooterSummaryItem", DefaultGroupItem = u"DefaultGroupSummaryItem",
                      Group = u"SummaryGroup", ItemInGroup = u"_Item", LinkInGroup = u"_Link";

// Nothing unless the text is a number from 0 on that leaves room for more.
std::optional<int> NumberOf(const QString& text) {
    constexpr int Highest = 1'000'000'000;
    const auto number = TryStrToInt(text);
    return number && *number >= 0 && *number <= Highest ? std::optional(int(*number)) : std::nullopt;
}

void AddSummaries(TqvDataSummary& summary, std::vector<TqvGridStoredChild>& children) {
    const auto add_all = [&](const TCollection& items, const QString& prefix) {
        for (int index = 0; index < items.Count(); ++index)
            children.push_back({prefix + QString::number(index), &items.Item(index)});
    };
    add_all(summary.FooterSummaryItems(), FooterItem.toString());
    add_all(summary.DefaultGroupSummaryItems(), DefaultGroupItem.toString());
    for (int index = 0; index < summary.SummaryGroups().Count(); ++index) {
        TqvDataSummaryGroup& group = summary.SummaryGroups()[index];
        const QString name = Group.toString() + QString::number(index);
        children.push_back({name, &group});
        add_all(group.SummaryItems(), name + ItemInGroup.toString());
        add_all(group.Links(), name + LinkInGroup.toString());
    }
}

// The collection to which a summary of this name belongs, or null.
TCollection* FindCollectionFor(const QString& name, TqvDataSummary& summary) {
    if (name.startsWith(FooterItem))
        return &summary.FooterSummaryItems();
    if (name.startsWith(DefaultGroupItem))
        return &summary.DefaultGroupSummaryItems();
    const auto group = name.startsWith(Group) ? NumberOf(name.mid(Group.size()).section(u'_', 0, 0)) : std::nullopt;
    if (!group)
        return nullptr;
    TqvDataSummaryGroups& groups = summary.SummaryGroups();
    if (name.contains(ItemInGroup))
        return *group < groups.Count() ? &groups[*group].SummaryItems() : nullptr;
    if (name.contains(LinkInGroup))
        return *group < groups.Count() ? &groups[*group].Links() : nullptr;
    return &groups;
}

}  // namespace

// --- every view

TPersistent* TqvCustomGridView::CreateStoredChild(const QString& name, const QString& class_name) {
    const WeakLink<TPersistent> object = CreateStoredObject(name, class_name);
    try {
        if (object)
            InitializeStoredObject(*object, name);
    } catch (...) {
        if (object)
            DeleteStoredObject(*object);
        throw;
    }
    return object.Get();
}

void TqvCustomGridView::InitializeStoredObject(TPersistent& object, const QString& name) {
    if (auto* const component = dynamic_cast<TComponent*>(&object); component && !HasStoringName())
        component->SetName(name);
    DoInitStoredObject(object);
}

void TqvCustomGridView::DeleteStoredObject(TPersistent& object) {
    if (auto* const item = dynamic_cast<TCollectionItem*>(&object))
        item->Collection()->Delete(item->Index());
    else
        Release(dynamic_cast<TComponent*>(&object));
}

// --- every view with records

std::vector<TqvGridStoredChild> TqvCustomGridTableView::GetStoredChildren() {
    std::vector<TqvGridStoredChild> children;
    for (TqvCustomGridTableItem* const item : Items())
        children.push_back({{}, item});
    if (StorageOptions.testFlag(TqvGridStorageOption::Summary))
        AddSummaries(DataController().Summary(), children);
    return children;
}

TqvCustomGridTableItem* TqvCustomGridTableView::FindItemByStoredName(const QString& name) const {
    if (TqvCustomGridTableItem* const item = HasStoringName() ? nullptr : FindItemByName(name))
        return item;
    const std::optional<int> id = NumberOf(name);  // which is no component's name
    return id ? FindItemByID(*id) : nullptr;
}

TPersistent* TqvCustomGridTableView::CreateStoredObject(const QString& name, const QString& class_name) {
    if (class_name == GetTableItemClass().Name()) {
        // Neither caption nor values are stored. Without a handler to give it some, a column that the program no longer
        // makes would only be in the way, and among the columns of records that are written from now on.
        if (!OnInitStoredObject)
            return nullptr;
        // Summaries and filters find the item by the ID under which it was stored.
        const std::optional<int> id = HasStoringName() && !FindItemByStoredName(name) ? NumberOf(name) : std::nullopt;
        const int next_id = items_.NextID;
        items_.NextID = id.value_or(next_id);
        TqvCustomGridTableItem& item = NewItem();
        items_.NextID = std::max(items_.NextID, next_id);
        return &item;
    }
    const bool has_summaries = StorageOptions.testFlag(TqvGridStorageOption::Summary);
    TCollection* const summaries = has_summaries ? FindCollectionFor(name, DataController().Summary()) : nullptr;
    return summaries ? &summaries->Add() : TqvCustomGridView::CreateStoredObject(name, class_name);
}

}  // namespace kwv
