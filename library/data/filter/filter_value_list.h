// What a filter box offers for a field: special entries, then the values that occur.
#pragma once

#include "library/data/filter/filter_criteria.h"

namespace kwv {

enum class FilterValueKind : std::uint8_t {
    All,
    Custom,
    Blanks,
    NonBlanks,
    User,  // what it does is up to the application
    Value,
    Recent,  // a value picked before; these come first, with a separator behind them
    Separator,
    Dates,  // the value is the number of an operator, or [low, high]
};

struct TqvFilterValueItem {
    FilterValueKind Kind = FilterValueKind::Value;
    Variant Value;
    QString DisplayText;
};

class TqvFilterValueList {
public:
    explicit TqvFilterValueList(const TqvFilterCriteria& criteria) : Criteria(criteria) {}
    virtual ~TqvFilterValueList() = default;

    const TqvFilterCriteria& Criteria;
    bool SortByDisplayText = false;  // to be set before there are values

    const std::vector<TqvFilterValueItem>& Entries() const { return entries_; }
    int FirstValueIndex() const;
    void DeleteEntry(int index);
    void DeleteSpecialEntries();  // all but the values
    void ClearEntries();

    // Special entries keep the order in which they come. Values are sorted, each is there once, and no more come when
    // the list has the filter's MaxValueListCount of entries.
    void AddEntry(FilterValueKind kind, const Variant& value, const QString& display_text);
    void AddValues(std::vector<TqvFilterValueItem> values);               // faster than one by one
    void AppendValue(const Variant& value, const QString& display_text);  // as the last one, whatever it is

    // Adds many special entries at once, which is faster in a long list.
    void AddSpecialEntries(const std::vector<TqvFilterValueItem>& entries);

    // For a caller that has the values in the order of the list, each once. They come behind all other entries.
    void AppendSortedValues(std::vector<TqvFilterValueItem> values);

    // −1 when there is none.
    int IndexOfValue(const Variant& value) const { return IndexOf({FilterValueKind::Value, value, value.ToString()}); }
    int FindKindEntry(FilterValueKind kind, const Variant& value = Variant::Null()) const;  // Null: any value
    virtual int GetEntryIndexForCondition(const TqvFilterCriteriaItem* condition) const;    // "(All)" for none

private:
    using Entry = TqvFilterValueItem;
    std::weak_ordering Order(const Entry& a, const Entry& b) const;
    std::vector<Entry>::const_iterator PlaceOf(const Entry& value) const;
    int IndexOf(const Entry& value) const;
    int RecentCount() const;

    std::vector<Entry> entries_;
    bool is_sorted_ = true;
};

}  // namespace kwv
