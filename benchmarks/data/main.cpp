// The record storage beside SQLite, and the data controller beside all that sorts and sums up.
#include "benchmarks/data/controller.h"
#include "benchmarks/data/samples.h"
#include "benchmarks/data/sqlite.h"
#include "benchmarks/support/figures.h"
#include "library/data/storage/data_storage.h"

#include <malloc.h>

namespace {

constexpr const TqvValueType* ColumnTypes[] = {
    &TqvIntegerValueType,  &TqvIntegerValueType, &TqvLargeIntValueType, &TqvFloatValueType,  &TqvFloatValueType,
    &TqvDateTimeValueType, &TqvBooleanValueType, &TqvStringValueType,   &TqvStringValueType, &TqvStringValueType,
};

class SampleReader : public TqvValueDefReader {
public:
    const Sample* Current = nullptr;

    Variant ProvideValue(const TqvValueDef& def) override {
        switch (def.Index()) {
        case 0: return Current->Number;
        case 1: return Current->Amount;
        case 2: return Current->Account;
        case 3: return Current->Price;
        case 4: return Current->HasWeight ? Variant(Current->Weight) : Variant::Null();
        case 5: return DateValue{Current->Day};
        case 6: return Current->IsOpen;
        case 7: return Variant::Text(Current->Name);
        case 8: return Variant::Text(Current->City);
        default: return Variant::Text(Current->Note);
        }
    }
};

std::unique_ptr<TqvDataStorage> SamplesInStorage() {
    auto storage = std::make_unique<TqvDataStorage>();
    for (const TqvValueType* type : ColumnTypes)
        storage->AddDef(*type);
    SampleReader reader;
    storage->BeginBulkLoad(SampleCount);
    for (const Sample& sample : Samples()) {
        reader.Current = &sample;
        storage->FillRecordFromReader(storage->AppendRecord(), reader);
    }
    storage->EndBulkLoad();
    return storage;
}

template <class Make>
double MemoryOf(Make make) {
    const auto in_use = [] {
        const struct mallinfo2 info = mallinfo2();
        return double(info.uordblks + info.hblkhd);
    };
    const double before = in_use();
    const auto kept = make();
    return in_use() - before;
}

// Deletes every tenth record, from the last to the first, as the selected rows of a list go.
constexpr int Step = 10;

void DeleteFromSlots() {
    RecordSlots records;
    records.Reset(SampleCount);
    for (int record = SampleCount - Step; record >= 0; record -= Step)
        records.Remove(record);
}

void DeleteFromList() {
    std::vector<int> records(SampleCount);
    for (int record = SampleCount - Step; record >= 0; record -= Step)
        records.erase(records.begin() + record);
}

}  // namespace

int main() {
    Samples();
    Figure("load 1,000,000 records, to SQLite's inserts", Ratio(SamplesInStorage, SamplesInSqlite), AtMost(0.5));
    Figure("  memory afterwards", MemoryOf(SamplesInStorage) / MemoryOf(SamplesInSqlite), AtMost(1.5));
    Figure("delete 100,000 of them, to a plain list", Ratio(DeleteFromSlots, DeleteFromList, 1), AtMost(0.01));
    MeasureController();
    return ExitCode();
}
