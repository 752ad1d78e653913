// The record storage beside SQLite, and the data controller beside all that sorts and sums up.
#include "benchmarks/data/controller.h"
#include "benchmarks/data/filter.h"
#include "benchmarks/data/sample_reader.h"
#include "benchmarks/data/sqlite.h"
#include "benchmarks/support/figures.h"
#include "library/data/storage/data_storage.h"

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
    MeasureFilters();
    MeasureController();
    return ExitCode();
}
