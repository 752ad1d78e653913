// The record storage beside SQLite, and the data controller beside all that sorts and sums up.
#include "benchmarks/data/measures.h"
#include "benchmarks/data/sample_reader.h"
#include "benchmarks/data/sample_table.h"
#include "benchmarks/data/sqlite.h"
#include "benchmarks/support/figures.h"
#include "library/data/storage/data_storage.h"

#include <QCoreApplication>

using namespace kwv;

namespace {

std::unique_ptr<TqvDataStorage> SamplesInStorage() {
    auto storage = std::make_unique<TqvDataStorage>();
    for (const TqvValueType* type : SampleColumns)
        storage->AddDef(*type);
    SampleReader reader;
    storage->BeginBulkLoad(SampleCount);
    for (int record = 0; record < SampleCount; ++record)
        storage->FillRecordFromReader(storage->AppendRecord(), reader);
    storage->EndBulkLoad();
    return storage;
}

double HeapAfterAppending() {
    constexpr int Columns = 50;
    const double empty = MemoryInUse();
    TqvDataStorage storage;
    for (int i = 0; i < Columns; ++i)
        storage.AddDef(i % 5 == 0 ? TqvStringValueType : i % 2 ? TqvIntegerValueType : TqvFloatValueType);
    const auto append = [&](const Sample& sample) {
        const int record = storage.AppendRecord();
        const Variant city = ValueOf(sample, City);
        for (int i = 0; i < Columns; ++i)
            storage.StoreValue(record, storage.Def(i), i % 5 == 0 ? city : Variant(sample.Amount));
    };
    storage.BeginBulkLoad(SampleCount);
    std::ranges::for_each(Samples(), append);
    storage.EndBulkLoad();
    const double loaded = MemoryInUse();
    append(Samples()[0]);
    CheckResult(storage.GetValue(SampleCount, storage.Def(45)) == ValueOf(Samples()[0], City), "append");
    return (MemoryInUse() - empty) / (loaded - empty);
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

int main(int argc, char** argv) {
    const QCoreApplication application(argc, argv);
    Samples();
    Figure("load 1,000,000 records, to SQLite's inserts", Ratio(SamplesInStorage, SamplesInSqlite), AtMost(0.5));
    Figure("  memory afterwards", MemoryOf(SamplesInStorage) / MemoryOf(SamplesInSqlite), AtMost(1.5));
    Figure("delete 100,000 of them, to a plain list", Ratio(DeleteFromSlots, DeleteFromList, 1), AtMost(0.01));
    Figure("heap after the first append to 50 columns, to before", HeapAfterAppending(), AtMost(1.1));
    MeasureFilters();
    MeasureSorting();
    MeasureChanges();
    return ExitCode();
}
