// How an item is filtered: what its popup lists, and the conditions that a choice there becomes.
//
// A handler may take the item out of its view, which ends its binding. So what goes on after one holds the item, whose
// memory is freed late, and asks it whether it still has a view.
#include "library/data/controller/filtering/data_filter.h"
#include "library/editors/description/edit_properties.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/data/view_data.h"
#include "library/grid/filter/filtering_options.h"
#include "library/grid/filter/grid_filter_value_list.h"
#include "library/grid/options/item_options.h"
#include "library/grid/table/custom_table_view.h"
#include "platform/base/large_pages.h"

namespace kwv {

namespace {

using Kind = FilterValueKind;
using Operator = TqvFilterOperatorKind;

struct Condition {
    Operator Asks;
    Variant Value;
    QString Text;
};

// "first;last", each as the item's editor shows it.
QString TextOfLimits(const TqvCustomGridTableItem& item, const Variant::Array& limits) {
    const TqvCustomEditProperties* const properties = item.GetPropertiesForDisplay();
    QStringList texts;
    for (const Variant& limit : limits)
        texts += properties ? properties->ComposeDisplayText(limit) : limit.ToString();
    return texts.join(u';');
}

// None for an entry that stands for no condition.
std::optional<Condition> ConditionOf(const TqvCustomGridTableItem& item, const TqvGridFilterValueList& list,
                                     const TqvFilterValueItem& entry) {
    switch (entry.Kind) {
        case Kind::Blanks: return Condition{Operator::Equal, entry.Value, FilterString("qvSFilterBlankCaption")};
        case Kind::NonBlanks: return Condition{Operator::NotEqual, entry.Value, FilterString("qvSFilterBlankCaption")};
        case Kind::Value:
        case Kind::Recent: return Condition{Operator::Equal, entry.Value, entry.DisplayText};
        case Kind::Dates:
            if (entry.Value.IsArray())
                return Condition{Operator::Between, entry.Value, TextOfLimits(item, entry.Value.ToArray())};
            if (entry.Value.IsInteger() && std::in_range<std::uint8_t>(entry.Value.ToInt64()))
                if (const auto asks = Operator(entry.Value.ToInt()); list.IsDateOperator(asks))
                    return Condition{asks, Variant::Null(), {}};
            return {};
        default: return {};
    }
}

// Gives the condition the text that it is to show. Answers false when the item has left its view meanwhile.
bool CompleteText(TqvCustomGridTableItem& item, Condition& condition) {
    if (condition.Text.isEmpty() && !condition.Value.IsNull() && !condition.Value.IsArray())
        condition.Text = condition.Value.ToString();
    item.DoGetFilterDisplayText(condition.Value, condition.Text);
    return item.Index() >= 0;
}

// The root, to which the conditions of a choice are added. They would be turned round where it says "not", so what it
// negates becomes a group in it first.
TqvFilterCriteriaItemList& RootForChoice(TqvFilterCriteria& filter) {
    TqvFilterCriteriaItemList& root = filter.Root();
    if (IsNegated(root.GroupOperator())) {
        TqvFilterCriteriaItemList negation(filter);
        negation.TakeOver(root);
        root.SetGroupOperator(TqvFilterGroupOperator::And);
        if (!negation.IsEmptyNode())
            root.AddGroup(negation.GroupOperator()).TakeOver(negation);
    }
    return root;
}

const TqvFilterValueItem& EntryAt(const TqvFilterValueList& list, int index) {
    CheckListIndex(index, int(list.Entries().size()));
    return list.Entries()[std::size_t(index)];
}

}  // namespace

// --- the item

bool TqvCustomGridTableItem::Filtered() const { return data_binding_ && data_binding_->GetFilterCondition(); }

void TqvCustomGridTableItem::SetFiltered(bool value) {
    if (!value && Filtered())
        data_binding_->GetFilterCriteria().RemoveConditionsOfLink(this);
}

bool TqvCustomGridTableItem::CanFilterUsingChecks() const {
    return view_ && view_->Filtering().ItemFilterPopup().MultiSelect() && options_->FilteringPopupMultiSelect();
}

bool TqvCustomGridTableItem::CanFilterMRUValueItems() const {
    return view_ && view_->Filtering().ItemMRUValuesList() && options_->FilteringMRUItemsList() &&
           !CanFilterUsingChecks();
}

bool TqvCustomGridTableItem::UsesFilteredItemsList() const {
    return view_ && view_->Filtering().ItemFilteredValuesList() && options_->FilteringFilteredItemsList();
}

void TqvCustomGridTableItem::DoGetFilterDisplayText(const Variant& value, QString& text) {
    CallHandler(OnGetFilterDisplayText, *this, value, text);
}

void TqvCustomGridTableItem::DoGetFilterValues(TqvFilterValueList& list) {
    CallHandler(OnGetFilterValues, *this, list);
}

void TqvCustomGridTableItem::DoUserFiltering(const Variant& value, const QString& text) {
    CallHandler(OnUserFiltering, *this, value, text);
}

// --- its conditions

TqvDataFilterCriteria& TqvGridItemDataBinding::GetFilterCriteria() const { return DataController().Filter(); }

TqvFilterCriteriaItem* TqvGridItemDataBinding::GetFilterCondition() const {
    return GetFilterCriteria().FindConditionByLink(&item_);
}

void TqvGridItemDataBinding::AddFilterCondition(TqvFilterCriteriaItemList* group, TqvFilterOperatorKind kind,
                                                const Variant& value, const QString& display_text) {
    if (Condition added{kind, value, display_text}; CompleteText(item_, added))
        GetFilterCriteria().AddCondition(group, &item_, kind, added.Value, added.Text);
}

void TqvGridItemDataBinding::TakeBackChoice() {
    TqvDataFilterCriteria& filter = GetFilterCriteria();
    if (!GetFilterCondition())
        return;
    const Updating update(filter);
    filter.RemoveConditionsOfLink(&item_);
    if (filter.IsBlank())
        filter.ClearConditions();
}

void TqvGridItemDataBinding::ReplaceFilterConditions(TqvFilterOperatorKind kind, const Variant& value,
                                                     const QString& display_text) {
    Condition added{kind, value, display_text};
    if (!CompleteText(item_, added))
        return;
    TqvDataFilterCriteria& filter = GetFilterCriteria();
    const Updating update(filter);
    TakeBackChoice();
    RootForChoice(filter).AddCondition(&item_, kind, added.Value, added.Text);
}

// --- what its popup lists

std::unique_ptr<TqvGridFilterValueList> TqvCustomGridTableViewData::CreateFilterValueList() const {
    return std::make_unique<TqvGridFilterValueList>(DataController().Filter());
}

std::unique_ptr<TqvGridFilterMRUValueItems> TqvGridItemDataBinding::CreateFilterMRUValueItems() {
    return std::make_unique<TqvGridFilterMRUValueItems>();
}

TqvGridFilterMRUValueItems& TqvGridItemDataBinding::FilterMRUValueItems() {
    if (!recent_values_) {
        recent_values_ = CreateFilterMRUValueItems();
        recent_values_->SetMaxCount(view_.Filtering().ItemMRUValuesListCount());
    }
    return *recent_values_;
}

void TqvGridItemDataBinding::GetFilterValues(TqvGridFilterValueList& list, TqvGridFilterValuesOptions options) {
    TqvCustomGridTableItem& item = item_;
    options.FilteredOnly = options.FilteredOnly && item.UsesFilteredItemsList();
    list.LoadItemValues(item, options);
    item.DoGetFilterValues(list);
    if (options.ValuesOnly)
        list.DeleteSpecialEntries();
    else if (item.CanFilterMRUValueItems())
        item.DataBinding().FilterMRUValueItems().AddEntriesTo(list);
}

QStringList TqvGridItemDataBinding::GetFilterValueTexts(TqvGridFilterValueList& list) {
    TqvCustomGridTableItem& item = item_;
    GetFilterValues(list, {});
    QStringList texts;
    texts.reserve(qsizetype(list.Entries().size()));
    PreferLargePages(texts.data(), list.Entries().size() * sizeof(QString));
    for (const TqvFilterValueItem& entry : list.Entries())
        item.DoGetFilterDisplayText(entry.Value, texts.emplace_back(entry.DisplayText));
    return texts;
}

// Only "a or b or c" can be shown as ticks. Of "a and b" the first is.
std::vector<int> TqvGridItemDataBinding::GetCheckedFilterEntries(const TqvGridFilterValueList& list) const {
    std::vector<int> indexes;
    const auto examine = [&](const TqvFilterCriteriaItem* condition) {
        const int index = condition && condition->GetLink() == &item_ ? list.GetEntryIndexForCondition(condition) : -1;
        if (index >= 0 && EntryAt(list, index).Kind != Kind::Custom)
            indexes.push_back(index);
    };
    const TqvFilterCriteriaItem* const first = GetFilterCondition();
    if (first && first->Parent()->GroupOperator() == TqvFilterGroupOperator::And)
        examine(first);
    else if (first && first->Parent()->GroupOperator() == TqvFilterGroupOperator::Or)
        for (const auto& child : first->Parent()->Children())
            examine(child->AsCondition());
    return indexes;
}

// --- what is chosen there

// The handlers are asked first, so that one that throws leaves the filter as it was.
void TqvGridItemDataBinding::ApplyFilterEntries(const TqvGridFilterValueList& list, const std::vector<int>& indexes) {
    std::vector<Condition> conditions;
    for (const int index : indexes) {
        std::optional<Condition> condition = ConditionOf(item_, list, EntryAt(list, index));
        if (condition && !CompleteText(item_, conditions.emplace_back(std::move(*condition))))
            return;
    }

    using enum TqvFilterGroupOperator;
    TqvDataFilterCriteria& filter = GetFilterCriteria();
    const Updating update(filter);
    TakeBackChoice();
    if (conditions.empty())
        return;
    TqvFilterCriteriaItemList& root = RootForChoice(filter);
    const bool fits_root = root.GroupOperator() == Or || conditions.size() == 1;
    TqvFilterCriteriaItemList& group = fits_root ? root : root.AddGroup(Or);
    for (const Condition& condition : conditions)
        filter.AddCondition(&group, &item_, condition.Asks, condition.Value, condition.Text);
    filter.SetActive(true);
}

void TqvGridItemDataBinding::ApplyFilterValue(const TqvGridFilterValueList& list, int index) {
    TqvCustomGridTableItem& item = item_;
    const TqvFilterValueItem entry = EntryAt(list, index);
    // The dialog runs outside of any update of the filter, so that its Apply button shows the records at once.
    if (entry.Kind == Kind::Custom)
        return view_.Filtering().ShowFilterDialog(&item);
    if (entry.Kind == Kind::All)
        return TakeBackChoice();

    TqvDataFilterCriteria& filter = GetFilterCriteria();
    const Updating update(filter);
    if (entry.Kind == Kind::Value || entry.Kind == Kind::Recent)
        FilterMRUValueItems().AddValue(entry.Value, entry.DisplayText);
    if (entry.Kind == Kind::User)
        item.DoUserFiltering(entry.Value, entry.DisplayText);
    else if (const std::optional<Condition> condition = ConditionOf(item, list, entry))
        ReplaceFilterConditions(condition->Asks, condition->Value, condition->Text);
    else
        return;
    filter.SetActive(true);
}

}  // namespace kwv
