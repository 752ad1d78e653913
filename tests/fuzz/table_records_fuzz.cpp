// Reads whatever the fuzzer makes up as the records of a table. What comes out is used, written and read once more; a
// damaged stream leaves the old records as they were.
#include "library/grid/data/stored_records.h"
#include "platform/objects/released.h"
#include "tests/fuzz/grid_state_sample.h"

#include <cstdlib>

using namespace kwv;

namespace {

void Check(bool holds) {
    if (!holds)
        std::abort();
}

QByteArray Stored(TqvGridTableView& view) {
    TMemoryStream stream;
    WriteRecords(stream, view);
    return stream.Bytes();
}

QStringList Read(const QByteArray& bytes, TqvGridTableView& view) {
    TMemoryStream stream(bytes);
    return ReadRecords(stream, view);
}

// As cells, sums and sorted columns do.
void Use(TqvGridTableView& view) {
    TqvGridDataController& data = view.DataController();
    for (int column = 0; column < view.ColumnCount(); ++column) {
        view.Column(column).SetSortOrder(TqvDataSortOrder::Ascending);
        for (int record = 0; record < data.RecordCount(); ++record)
            data.GetDisplayText(record, column);
    }
    data.ClearSorting(false);
}

}  // namespace

extern "C" int LLVMFuzzerInitialize(int*, char***) {
    StartForGridState();
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* bytes, std::size_t size) {
    static const GridStateSample sample;
    static const QByteArray before = Stored(sample.View);
    try {
        std::ignore = Read(QByteArray(reinterpret_cast<const char*>(bytes), qsizetype(size)), sample.View);
    } catch (const Exception&) {
        Check(!sample.View.IsUpdateLocked() && Stored(sample.View) == before);
        return 0;
    }
    Use(sample.View);
    const QByteArray stored = Stored(sample.View);
    Check(Read(stored, sample.View).isEmpty() && Stored(sample.View) == stored);
    Check(Read(before, sample.View).isEmpty() && Stored(sample.View) == before);
    QCoreApplication::processEvents();
    FreeReleased();
    return 0;
}
