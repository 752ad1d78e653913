#include "library/data/filter/filter_value_list.h"

#include "library/data/values/order.h"
#include "platform/values/formats.h"

namespace kwv {

using Kind = FilterValueKind;

int TqvFilterValueList::FirstValueIndex() const {
    return int(std::ranges::find(entries_, Kind::Value, &Entry::Kind) - entries_.begin());
}

int TqvFilterValueList::RecentCount() const {
    const auto is_recent = [](const Entry& entry) { return entry.Kind == Kind::Recent; };
    return int(std::ranges::find_if_not(entries_, is_recent) - entries_.begin());
}

void TqvFilterValueList::DeleteEntry(int index) {
    CheckListIndex(index, int(entries_.size()));
    entries_.erase(entries_.begin() + index);
}

void TqvFilterValueList::DeleteSpecialEntries() {
    std::erase_if(entries_, [](const Entry& entry) { return entry.Kind != Kind::Value; });
}

void TqvFilterValueList::ClearEntries() {
    entries_.clear();
    is_sorted_ = true;
}

// ---- order ----

std::weak_ordering TqvFilterValueList::Order(const Entry& a, const Entry& b) const {
    const FilterRules& rules = Criteria.Rules();
    if (SortByDisplayText) {
        const bool ignore_case = rules.Has(TqvFilterCriteriaOption::CaseInsensitive);
        if (const int order = CompareTexts(a.DisplayText, b.DisplayText, ignore_case); order != 0)
            return order <=> 0;
    }
    return SortOrder(rules.Prepared(a.Value), rules.Prepared(b.Value));
}

// Where the value stands among the others, or would stand.
std::vector<TqvFilterValueItem>::const_iterator TqvFilterValueList::PlaceOf(const Entry& value) const {
    const auto first = entries_.begin() + FirstValueIndex();
    if (!is_sorted_)
        return std::find_if(first, entries_.end(), [&](const Entry& entry) { return Order(entry, value) == 0; });
    return std::lower_bound(first, entries_.end(), value,
                            [this](const Entry& a, const Entry& b) { return Order(a, b) < 0; });
}

int TqvFilterValueList::IndexOf(const Entry& value) const {
    const auto is_same = [&](const Entry& entry) { return Order(entry, value) == 0; };
    const auto recent_end = entries_.begin() + RecentCount();
    if (const auto recent = std::find_if(entries_.begin(), recent_end, is_same); recent != recent_end)
        return int(recent - entries_.begin());
    const auto place = PlaceOf(value);
    return place != entries_.end() && is_same(*place) ? int(place - entries_.begin()) : -1;
}

int TqvFilterValueList::FindKindEntry(Kind kind, const Variant& value) const {
    const auto found = std::ranges::find_if(entries_, [&](const Entry& entry) {
        return entry.Kind == kind && (value.IsNull() || VariantsEqual(entry.Value, value));
    });
    return found != entries_.end() ? int(found - entries_.begin()) : -1;
}

int TqvFilterValueList::GetEntryIndexForCondition(const TqvFilterCriteriaItem* condition) const {
    if (!condition)
        return FindKindEntry(Kind::All);
    const FilterOperator& own = condition->GetOperator();
    if (own.Comparison == FilterComparison::Blank)
        return FindKindEntry(own.Expected ? Kind::Blanks : Kind::NonBlanks);
    if (own.Kind == TqvFilterOperatorKind::Equal)
        if (const int index = IndexOf({Kind::Value, condition->Value(), condition->DisplayValue()}); index >= 0)
            return index;
    return FindKindEntry(Kind::Custom);
}

// ---- new entries ----

void TqvFilterValueList::AddEntry(Kind kind, const Variant& value, const QString& display_text) {
    const Entry entry = {kind, value, display_text};
    if (kind == Kind::Value) {
        const int most = Criteria.MaxValueListCount;
        if ((most <= 0 || int(entries_.size()) < most) && IndexOf(entry) < 0)
            entries_.insert(PlaceOf(entry), entry);
    } else if (kind == Kind::Recent) {
        const int count = RecentCount();
        if (count == 0)
            entries_.insert(entries_.begin(), {Kind::Separator, Variant::Null(), {}});
        entries_.insert(entries_.begin() + count, entry);
    } else {
        entries_.insert(entries_.begin() + FirstValueIndex(), entry);
    }
}

void TqvFilterValueList::AddSpecialEntries(const std::vector<Entry>& entries) {
    entries_.insert(entries_.begin() + FirstValueIndex(), entries.begin(), entries.end());
}

void TqvFilterValueList::AddValues(std::vector<Entry> values) {
    if (Criteria.MaxValueListCount > 0) {  // then the first ones met stay, and there are few
        for (const Entry& value : values)
            AddEntry(Kind::Value, value.Value, value.DisplayText);
        return;
    }

    entries_.insert(entries_.end(), std::move_iterator(values.begin()), std::move_iterator(values.end()));
    const auto first = entries_.begin() + FirstValueIndex();
    std::stable_sort(first, entries_.end(), [this](const Entry& a, const Entry& b) { return Order(a, b) < 0; });
    const auto is_same = [this](const Entry& a, const Entry& b) { return Order(a, b) == 0; };
    entries_.erase(std::unique(first, entries_.end(), is_same), entries_.end());
    is_sorted_ = true;
}

void TqvFilterValueList::AppendSortedValues(std::vector<Entry> values) {
    values.insert(values.begin(), std::move_iterator(entries_.begin()), std::move_iterator(entries_.end()));
    entries_ = std::move(values);
}

void TqvFilterValueList::AppendValue(const Variant& value, const QString& display_text) {
    entries_.push_back({Kind::Value, value, display_text});
    is_sorted_ = false;
}

}  // namespace kwv
