#include "benchmarks/data/sample_table.h"

#include <cstdio>

namespace kwv {

namespace {

constexpr const TqvValueType* Types[] = {
    &TqvIntegerValueType, &TqvIntegerValueType,  &TqvLargeIntValueType, &TqvFloatValueType,  &TqvFloatValueType,
    &TqvBooleanValueType, &TqvStringValueType,   &TqvStringValueType,   &TqvStringValueType, &TqvStringValueType,
    &TqvStringValueType,  &TqvCurrencyValueType, &TqvFMTBcdValueType,   &TqvVariantValueType};

class ColumnReader : public TqvValueDefReader {
public:
    Variant ProvideValue(const TqvValueDef& def) override {
        record_ += def.Index() == 0;
        return ValueOf(Samples()[std::size_t(record_)], Column(def.Link->Index()));
    }

private:
    int record_ = -1;
};

}  // namespace

Variant ValueOf(const Sample& sample, Column column) {
    switch (column) {
        case Number: return sample.Number;
        case Amount: return sample.Amount;
        case Account: return sample.Account;
        case Price: return sample.Price;
        case Weight: return sample.HasWeight ? Variant(sample.Weight) : Variant::Null();
        case IsOpen: return sample.IsOpen;
        case Name: return Variant::Text(sample.Name);
        case City: return Variant::Text(sample.City);
        case Note: return Variant::Text(sample.Note);
        case Person: return Variant::Text(sample.Person);
        case Path: return Variant::Text(sample.Path);
        case Money: return Currency{std::llround(sample.Price * 10'000)};
        case Exact: return DecimalOf(sample.Account, 3);
        default: return sample.IsOpen ? Variant(sample.Amount) : Variant(sample.Price);
    }
}

SampleTable::SampleTable(std::initializer_list<Column> filled, int count) : TqvDataController(nullptr) {
    for (TPersistent& item : items_)
        AddItem(&item);
    for (const Column column : filled)
        FieldOf(column).SetValueType(Types[column]);
    ColumnReader reader;
    LoadRecords(count, reader);
    OnUpdateControl = [this](const TqvUpdateControlInfo&) { ++reports_; };
}

std::function<void()> SampleTable::SortedBy(Column column, TqvDataSortOrder order) {
    const Updating update(*this);
    ClearSorting(false);
    SetItemSortOrder(column, order);
    return [this] { Refresh(); };
}

void CheckResult(bool is_right, const char* line) {
    if (is_right)
        return;
    std::printf("%s: the result is wrong\n", line);
    std::exit(2);
}

}  // namespace kwv
