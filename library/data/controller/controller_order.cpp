// In which order a data controller shows its records.
#include "library/data/controller/data_controller.h"
#include "library/data/values/order.h"

namespace kwv {

namespace {

using Option = TqvDataControllerOption;

std::unique_ptr<FieldOrder> OrderByEvent(TqvCustomDataController& controller, int item, ValueOfRecord value_of) {
    return OrderByHandler([&controller, item, value_of](int record1, int record2) {
        int compare = 0;
        controller.OnCompare()(controller, record1, record2, item, value_of(record1), value_of(record2), compare);
        controller.StopIfOvertaken();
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

// The control asks an editor, which may be an application's and take the item away. Then the work that is about it ends
// silently.
template <class Question>
bool AskControl(const TqvCustomDataController& controller, const TqvCustomDataField& field, const Question& question) {
    const LifeWatch watch(field);
    const bool answer = question();
    controller.StopIfOvertaken();
    if (watch.HasEnded())
        throw EAbort();
    return answer;
}

}  // namespace

// ---- one field ----

Variant TqvCustomDataController::GetSortingValue(int record, const TqvCustomDataField& field, SortPurpose) const {
    return GetRecordValue(record, field);
}

Variant TqvCustomDataController::GetComparedValue(int record, const TqvCustomDataField& field,
                                                  SortPurpose purpose) const {
    if (!HasSortingValue(field, purpose) && IsSortedByDisplayText(field))
        return GetDisplayText(record, field.Index());
    return GetSortingValue(record, field, purpose);
}

bool TqvCustomDataController::GetItemSortByDisplayText(int, bool default_value) const {
    return default_value && options_.testFlag(Option::SortByDisplayText);
}

bool TqvCustomDataController::IsSortedByDisplayText(const TqvCustomDataField& field) const {
    const bool usually = options_.testFlag(Option::SortByDisplayText);
    return !field.IsInternal() &&
           AskControl(*this, field, [&] { return GetItemSortByDisplayText(field.Index(), usually); });
}

bool TqvCustomDataController::IsItemTextSorted(int item) const {
    const TqvValueType* const type = FieldOf(item).ValueType();
    return AskControl(*this, FieldOf(item), [&] { return GetItemSortByDisplayText(item, true); }) ||
           (options_.testFlag(Option::AnsiSort) && type && type->IsTextType());
}

// The column that holds the texts which an item shows. Null when they have to be asked for.
const TextColumn* TqvCustomDataController::ShownTexts(int item) const {
    const TqvCustomDataField& field = FieldOf(item);
    if (!field.ValueDef() || CustomDataSource() || !AskControl(*this, field, [&] { return ShowsStoredText(item); }))
        return nullptr;
    const TqvValueDef& def = *field.ValueDef();
    const TextColumn* const texts =
        def.KeepText ? storage_.Texts(def) : dynamic_cast<const TextColumn*>(storage_.Values(def));
    return texts && !texts->HasPictures() ? texts : nullptr;
}

// Whether neither a handler nor the control has a say.
bool TqvCustomDataController::IsSortedByOwnValues(const TqvCustomDataField& field) const {
    return !on_compare_ && !field.IsCustomCompared && !HasSortingValue(field, SortPurpose::Sorting) &&
           !HasSortingValue(field, SortPurpose::Grouping) && !IsSortedByDisplayText(field);
}

std::unique_ptr<FieldOrder> TqvCustomDataController::MakeFieldOrder(const TqvCustomDataField& field,
                                                                    SortPurpose purpose) const {
    const bool has_sorting_value = HasSortingValue(field, purpose);
    const bool by_display_text = !has_sorting_value && IsSortedByDisplayText(field);
    const ValueOfRecord value_of = [this, &field, purpose, by_display_text, item = field.Index()](int record) {
        return by_display_text ? Variant(GetDisplayText(record, item)) : GetSortingValue(record, field, purpose);
    };
    const TextRules rules{.ByLocale = options_.testFlag(Option::AnsiSort),
                          .IgnoreCase = options_.testFlag(Option::CaseInsensitive)};
    if (has_sorting_value)
        return OrderByValue(value_of, rules);
    if (on_compare_ && !field.IsInternal())
        return OrderByEvent(const_cast<TqvCustomDataController&>(*this), field.Index(), value_of);
    if (IsOfSource(0, field) && CustomDataSource()->CanCompare())
        return OrderBySource(source_records_, field.Index(), value_of);

    const TqvValueDef* const def = field.ValueDef();
    if (const TextColumn* const texts = by_display_text ? ShownTexts(field.Index()) : nullptr)
        return OrderByShownTexts(storage_.Slots(), *texts, value_of, rules);
    if (by_display_text || field.IsCustomCompared)
        return OrderByValue(value_of, rules);
    const TextRules own_rules = def && def->Type.IsTextType() ? rules : TextRules();
    return def && storage_.Values(*def) ? OrderByColumn(storage_, *def, own_rules) : OrderByValue(value_of, own_rules);
}

// ---- all fields ----

ListRules TqvCustomDataController::MakeListRules(RecordOrder order) const {
    const auto group_value = [this](int record, int level) -> Variant {
        const TqvCustomDataField* const field = grouped_fields_[std::size_t(level)];
        if (!field)
            return {};
        const Variant value = GetComparedValue(record, *field, SortPurpose::Grouping);
        return value.IsText() && options_.testFlag(Option::CaseInsensitive) ? Variant(value.ToString().toUpper())
                                                                            : value;
    };
    return {std::move(order), editing_.Edited(), group_value};
}

RecordOrder TqvCustomDataController::MakeOrder() const {
    std::vector<RecordOrder::Field> fields;
    const auto add = [&](const SortingField& entry, SortPurpose purpose = SortPurpose::Sorting) -> RecordOrder::Field& {
        return fields.emplace_back(RecordOrder::Field{.Order = MakeFieldOrder(*entry.Field, purpose),
                                                      .IsDescending = entry.Order == TqvDataSortOrder::Descending});
    };
    for (const SortingField& entry : grouping_.All()) {
        RecordOrder::Field& added = add(entry);
        if (HasSortingValue(*entry.Field, SortPurpose::Grouping))
            added.Groups = MakeFieldOrder(*entry.Field, SortPurpose::Grouping);
    }
    if (!fields.empty() && fields.back().Groups)  // whose groups hold records with different values
        add(grouping_.All().back(), SortPurpose::InsideGroup);
    for (const SortingField& entry : sorting_.All())
        if (grouping_.IndexOf(entry.Field) < 0 && !IsGridMode())
            add(entry);
    return {std::move(fields), grouping_.Count()};
}

// Each record in its place. What belongs to one group follows from the values all the same.
RecordOrder TqvCustomDataController::MakeSourceOrder(std::vector<int> places) const {
    const auto shared = std::make_shared<const std::vector<int>>(std::move(places));
    const auto place_of = [shared, edited = editing_.Edited().Record](int record) -> Variant {
        return (*shared)[std::size_t(record < 0 ? edited : record)];
    };
    std::vector<RecordOrder::Field> fields;
    for (const SortingField& entry : grouping_.All())
        fields.push_back({OrderByValue(place_of), false, MakeFieldOrder(*entry.Field, SortPurpose::Grouping)});
    if (fields.empty())
        fields.push_back({OrderByValue(place_of), false, nullptr});
    return {std::move(fields), grouping_.Count()};
}

}  // namespace kwv
