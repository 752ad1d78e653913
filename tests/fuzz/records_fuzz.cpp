// Reads whatever the fuzzer makes up as a single value and as stored records. What comes out is written and read once
// more; damaged records leave the old ones as they were.
#include "library/data/values/variant_stream.h"
#include "tests/library/data/storage/sample_records.h"

#include <cstdlib>

using namespace kwv;

namespace {

void Check(bool holds) {
    if (!holds)
        std::abort();
}

QByteArray Stored(const Variant& value) {
    TMemoryStream stream;
    SaveVariantToStream(stream, value);
    return stream.Bytes();
}

void ReadValue(const QByteArray& bytes) {
    TMemoryStream stream(bytes);
    try {
        const QByteArray stored = Stored(LoadVariantFromStream(stream));
        TMemoryStream again(stored);
        Check(Stored(LoadVariantFromStream(again)) == stored);
    } catch (const EReadError&) {
    }
}

void ReadRecords(const QByteArray& bytes) {
    constexpr int Count = 2;
    static SampleRecords records;
    static const QByteArray before = [] {
        records.Fill(0, 1);
        return records.Saved();
    }();
    try {
        records.Load(bytes, Count);
    } catch (const EReadError&) {
        Check(records.Saved() == before);
        return;
    }
    for (const TqvValueDef* def : records.Defs) {
        records.Storage.CompareRecords(0, 1, *def);
        records.Storage.GetDisplayText(0, *def);
    }
    const QByteArray stored = records.Saved();
    records.Load(stored, Count);
    Check(records.Saved() == stored);
    records.Load(before, 1);
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* bytes, std::size_t size) {
    const QByteArray input(reinterpret_cast<const char*>(bytes), qsizetype(size));
    ReadValue(input);
    ReadRecords(input);
    return 0;
}
