// What the filter popup of an item offers: the values chosen last, special entries, ranges of dates, and its values.
#pragma once

#include "library/base/recent_items.h"
#include "library/data/filter/filter_value_list.h"

namespace kwv {

class TqvCustomGridDateRange;
class TqvCustomGridTableItem;

struct TqvGridFilterValuesOptions {
    // Leaves out all entries that aren't values of the item.
    bool ValuesOnly = false;
    // The values stand in the order of their texts, if the item is sorted that way.
    bool SortByText = true;
    // Only the values of the records that are shown, if the item's options ask for that.
    bool FilteredOnly = true;
};

class TqvGridFilterValueList : public TqvFilterValueList {
public:
    using TqvFilterValueList::TqvFilterValueList;

    // Replaces the entries by the item's values and the ranges of dates that its view offers. ValuesOnly doesn't count.
    virtual void LoadItemValues(TqvCustomGridTableItem& item, TqvGridFilterValuesOptions options);
    int GetEntryIndexForCondition(const TqvFilterCriteriaItem* condition) const override;
    // Whether the operator asks for days around today, and so needs no value.
    virtual bool IsDateOperator(TqvFilterOperatorKind kind) const;

protected:
    // "Yesterday", "Last week" and their kin, and a separator behind them.
    virtual void AddRelativeDateEntries(const TqvCustomGridTableItem& item);
    // The years and months, and what the application adds, in which the item has values.
    virtual void AddItemDateRangeEntries(TqvCustomGridTableItem& item);
    virtual void AddDateRangeEntries(const TqvCustomGridDateRange& range, bool ignore_time);
};

struct TqvGridFilterMRUValueItem {
    Variant Value;
    QString DisplayText;

    // Only the values count.
    bool operator==(const TqvGridFilterMRUValueItem& other) const;
};

// The values that were chosen last in the popup of one item.
class TqvGridFilterMRUValueItems : public TqvMRUItems<TqvGridFilterMRUValueItem> {
public:
    virtual ~TqvGridFilterMRUValueItems() = default;

    void AddValue(const Variant& value, const QString& display_text) { Add({value, display_text}); }
    void AddEntriesTo(TqvFilterValueList& list) const;
};

}  // namespace kwv
