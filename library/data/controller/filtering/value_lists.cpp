// The values that occur in an item, for a filter box. The records are sorted as for groups, and only one record of each
// group is asked for its value and its text.
#include "library/data/controller/data_controller.h"
#include "library/data/controller/filtering/data_filter.h"

namespace kwv {

namespace {

using Kind = FilterValueKind;
using Fields = std::vector<RecordOrder::Field>;

// The text of a record may come from a handler. When that takes the item or records away, the listing ends silently.
QString TextInList(const TqvCustomDataController& controller, const TqvCustomDataField& field, int record) {
    const LifeWatch watch(field);
    const int count = controller.RecordCount();
    QString text = controller.GetFilterDisplayText(record, field.Index());
    if (watch.HasEnded() || controller.RecordCount() < count)
        throw EAbort();
    return text;
}

// Of each set of equal records the one of the lowest rank, in their order.
std::vector<int> DifferentOnes(std::vector<int> records, Fields fields, const std::function<int(int)>& rank_of) {
    const int levels = int(fields.size());
    const std::vector<std::uint16_t> differences = RecordOrder(std::move(fields), levels).Sort(records);
    std::size_t kept = 0;
    for (std::size_t i = 0; i < records.size(); ++i)
        if (i == 0 || differences[i] < levels)
            records[kept++] = records[i];
        else if (rank_of && rank_of(records[i]) < rank_of(records[kept - 1]))
            records[kept - 1] = records[i];
    records.resize(kept);
    return records;
}

// Sorted records have their texts all over the memory. First where one lies is asked for, and later the text.
// Inline, because a compiler drops the call of a function that only prefetches.
[[gnu::always_inline]] inline void FetchAhead(const RecordSlots& slots, const TextColumn& texts,
                                              std::span<const int> coming) {
    constexpr std::size_t Ahead = 4;
    if (coming.size() <= 2 * Ahead)
        return;
    __builtin_prefetch(&texts.Cells()[std::size_t(slots[coming[2 * Ahead]])]);
    __builtin_prefetch(texts.View(slots[coming[Ahead]]).data());
}

// Equal texts stay in the order of their values.
void SortByText(std::vector<TqvFilterValueItem>& values, bool ignore_case) {
    std::vector<int> indexes(values.size());
    std::iota(indexes.begin(), indexes.end(), 0);
    const auto text_of = [&](int index) -> Variant { return values[std::size_t(index)].DisplayText; };
    Fields fields;
    fields.push_back({OrderByValue(text_of, {.ByLocale = true, .IgnoreCase = ignore_case})});
    RecordOrder(std::move(fields), 0).Sort(indexes);
    std::vector<TqvFilterValueItem> sorted;
    sorted.reserve(values.size());
    for (const int index : indexes)
        sorted.push_back(std::move(values[std::size_t(index)]));
    values = std::move(sorted);
}

}  // namespace

// One record for each entry of the list, in the order of their values.
std::vector<int> TqvDataFilterCriteria::RecordsToList(int item, bool by_text, bool only_filtered) const {
    const TqvCustomDataField& field = controller_.FieldOf(item);
    const TqvValueDef* const def = field.ValueDef();
    const TextRules rules{.IgnoreCase = Rules().Has(TqvFilterCriteriaOption::CaseInsensitive)};
    const bool is_in_column = def && controller_.Storage().Values(*def) && !controller_.HasFilterValue(field);
    const auto value_of = [&](int record) { return controller_.GetFilterRecordValue(record, field); };
    const auto text_of = [&](int record) -> Variant { return TextInList(controller_, field, record); };
    Fields fields;
    fields.push_back(
        {is_in_column ? OrderByColumn(controller_.Storage(), *def, rules) : OrderByValue(value_of, rules)});
    if (by_text && (field.IsTextStored() || controller_.CustomDataSource()))  // then a value may have several texts
        fields.push_back({OrderByValue(text_of, rules)});

    const int count = controller_.RecordCount();
    std::vector<int> records;
    (only_filtered ? controller_.list_.RecordsAt({{0, controller_.list_.Count()}}, count) : ~Bits(count))
        .ListOnes(records);
    if (MaxValueListCount <= 0)
        return DifferentOnes(std::move(records), std::move(fields), nullptr);

    // A list that can't hold all takes those that are met first.
    const auto rank_of = [&](int record) { return only_filtered ? controller_.GetFilteredIndex(record) : record; };
    records = DifferentOnes(std::move(records), std::move(fields), rank_of);
    std::ranges::sort(records, {}, rank_of);
    return records;
}

void TqvDataFilterCriteria::LoadValues(TqvFilterValueList& list, int item, bool use_item_text_sorting,
                                       bool only_filtered) {
    const TqvCustomDataField& field = controller_.FieldOf(item);
    list.ClearEntries();
    list.SortByDisplayText = use_item_text_sorting && controller_.IsItemTextSorted(item);
    list.AddEntry(Kind::All, Variant::Null(), FilterString("qvSFilterBoxAllCaption"));
    list.AddEntry(Kind::Custom, Variant::Null(), FilterString("qvSFilterBoxCustomCaption"));

    only_filtered = only_filtered && !controller_.FilteredRecords().empty();
    const bool knows_values = !controller_.IsGridMode();  // else only those of the records that happen to be loaded
    const std::vector<int> records =
        knows_values ? RecordsToList(item, list.SortByDisplayText, only_filtered) : std::vector<int>();
    const TextColumn* const shown = controller_.ShownTexts(item);
    const bool shows_values = shown && !field.IsTextStored() && !controller_.HasFilterValue(field);
    bool has_blanks = !knows_values;
    std::vector<TqvFilterValueItem> values;
    values.reserve(records.size() + 8);  // with room for the special entries, which will stand before them
    PreferLargePages(values.data(), values.capacity() * sizeof(TqvFilterValueItem));
    for (std::size_t i = 0; i < records.size(); ++i) {
        if (shown)
            FetchAhead(controller_.Storage().Slots(), *shown, std::span(records).subspan(i));
        const int record = records[i];
        Variant value = controller_.GetFilterRecordValue(record, field);
        if (IsNullValue(value)) {
            has_blanks = true;
        } else if (MaxValueListCount <= 0 || int(values.size()) < MaxValueListCount) {
            QString text = shows_values ? value.ToString() : TextInList(controller_, field, record);
            values.push_back({Kind::Value, std::move(value), std::move(text)});
        }
    }
    if (MaxValueListCount > 0)  // which counts all entries: those for blanks must not take the room of values
        list.AddValues(std::exchange(values, {}));

    const TqvFilterCriteriaItem* const condition = only_filtered ? FindConditionByLink(field.Item()) : nullptr;
    const bool hides_blanks = condition && condition->GetOperator().Comparison == FilterComparison::Blank &&
                              !condition->GetOperator().Expected;
    if (has_blanks)
        list.AddEntry(Kind::Blanks, Variant::Null(), FilterString("qvSFilterBoxBlanksCaption"));
    if (has_blanks || hides_blanks)
        list.AddEntry(Kind::NonBlanks, Variant::Null(), FilterString("qvSFilterBoxNonBlanksCaption"));
    if (list.SortByDisplayText)
        SortByText(values, Rules().Has(TqvFilterCriteriaOption::CaseInsensitive));
    list.AppendSortedValues(std::move(values));
    OnGetValueList(*this, item, list);
}

}  // namespace kwv
