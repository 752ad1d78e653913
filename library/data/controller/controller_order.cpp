// In which order a data controller shows its records.
#include "library/data/controller/data_controller.h"
#include "library/data/controller/order/text_keys.h"
#include "library/data/values/order.h"

namespace kwv {

using Option = TqvDataControllerOption;

namespace {

using ValueOfRecord = std::function<Variant(int record)>;

std::unique_ptr<FieldOrder> OrderByEvent(TqvCustomDataController& controller, int item, ValueOfRecord value_of) {
    return OrderByHandler([&controller, item, value_of](int record1, int record2) {
        int compare = 0;
        controller.Handlers().OnCompare(controller, record1, record2, item, value_of(record1), value_of(record2),
                                        compare);
        return compare <=> 0;
    });
}

// The source doesn't know the former values of the record in edit.
std::unique_ptr<FieldOrder> OrderBySource(const SourceRecords& records, int item, ValueOfRecord value_of) {
    return OrderByHandler([&records, item, value_of](int record1, int record2) -> std::weak_ordering {
        return record1 >= 0 && record2 >= 0 ? records.Compare(record1, record2, item) <=> 0
                                            : SortOrder(value_of(record1), value_of(record2));
    });
}

// Straight from the column where there is one.
std::unique_ptr<FieldOrder> OrderByText(const TqvDataStorage& storage, const TqvValueDef& def, TextRules rules,
                                        ValueOfRecord value_of) {
    const auto* const column = static_cast<const TextColumn*>(storage.Values(def));
    return OrderByBytes([=, &storage](int record, std::string& key) {
        if (column && record >= 0) {
            const int slot = storage.Slots()[record];
            if (column->HasValue()[slot])
                AppendTextKey(key, column->View(slot), rules);
            return column->HasValue()[slot];
        }
        const Variant value = value_of(record);
        if (value.HasValue())
            AppendTextKey(key, value.ToString().toStdString(), rules);
        return value.HasValue();
    });
}

}  // namespace

std::unique_ptr<FieldOrder> TqvCustomDataController::MakeFieldOrder(const TqvCustomDataField& field,
                                                                    SortPurpose purpose) const {
    if (HasSortingValue(field, purpose))
        return OrderByValue([this, &field, purpose](int record) { return GetSortingValue(record, field, purpose); });
    const bool by_display_text = IsSortedByDisplayText(field);
    const ValueOfRecord value_of = [this, &field, by_display_text](int record) {
        return by_display_text ? Variant(GetRecordDisplayText(record, field)) : GetRecordValue(record, field);
    };
    if (events_.OnCompare && !field.IsInternal())
        return OrderByEvent(const_cast<TqvCustomDataController&>(*this), field.Index(), value_of);
    if (IsOfSource(0, field) && CustomDataSource()->CanCompare())
        return OrderBySource(source_records_, field.Index(), value_of);

    const TqvValueDef* const def = field.ValueDef();
    const TextRules rules{.ByLocale = options_.testFlag(Option::AnsiSort),
                          .IgnoreCase = options_.testFlag(Option::CaseInsensitive)};
    if (by_display_text)
        return OrderByBytes([value_of, rules](int record, std::string& key) {
            AppendTextKey(key, value_of(record).ToString().toStdString(), rules);
            return true;
        });
    if (def && def->Type.IsTextType() && (rules.ByLocale || rules.IgnoreCase))
        return OrderByText(storage_, *def, rules, value_of);
    return def && storage_.Values(*def) ? OrderByColumn(storage_, *def) : OrderByValue(value_of);
}

Variant TqvCustomDataController::GetSortingValue(int record, const TqvCustomDataField& field, SortPurpose) const {
    return GetRecordValue(record, field);
}

bool TqvCustomDataController::IsSortedByDisplayText(const TqvCustomDataField& field) const {
    return !field.IsInternal() && GetItemSortByDisplayText(field.Index(), options_.testFlag(Option::SortByDisplayText));
}

bool TqvCustomDataController::IsItemTextSorted(int item) const {
    const TqvValueType* const type = FieldOf(item).ValueType();
    return GetItemSortByDisplayText(item, true) || (options_.testFlag(Option::AnsiSort) && type && type->IsTextType());
}

RecordOrder TqvCustomDataController::MakeOrder() const {
    if (auto places = source_records_.Sort())
        return MakeSourceOrder(std::move(*places));
    std::vector<RecordOrder::Field> fields;
    const auto add = [&](const SortingField& entry) -> RecordOrder::Field& {
        return fields.emplace_back(RecordOrder::Field{.Order = MakeFieldOrder(*entry.Field, SortPurpose::Sorting),
                                                      .IsDescending = entry.Order == TqvDataSortOrder::Descending});
    };
    for (const SortingField& entry : grouping_.All()) {
        RecordOrder::Field& added = add(entry);
        if (HasSortingValue(*entry.Field, SortPurpose::Grouping))
            added.Groups = MakeFieldOrder(*entry.Field, SortPurpose::Grouping);
    }
    for (const SortingField& entry : sorting_.All())
        if (grouping_.IndexOf(entry.Field) < 0)
            add(entry);
    return {std::move(fields), grouping_.Count()};
}

// Each record in its place. What belongs to one group follows from the values all the same.
RecordOrder TqvCustomDataController::MakeSourceOrder(std::vector<int> places) const {
    const auto shared = std::make_shared<const std::vector<int>>(std::move(places));
    const auto by_place = [shared](int record1, int record2) -> std::weak_ordering {
        return (*shared)[std::size_t(record1)] <=> (*shared)[std::size_t(record2)];
    };
    std::vector<RecordOrder::Field> fields;
    for (const SortingField& entry : grouping_.All())
        fields.push_back({OrderByHandler(by_place), false, MakeFieldOrder(*entry.Field, SortPurpose::Grouping)});
    if (fields.empty())
        fields.push_back({OrderByHandler(by_place), false, nullptr});
    return {std::move(fields), grouping_.Count()};
}

}  // namespace kwv
