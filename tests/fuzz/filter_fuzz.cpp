// Reads whatever the fuzzer makes up as a filter. One that comes out is used, written and read once more; a damaged one
// leaves the filter as it was.
#include "tests/library/data/filter/filter_samples.h"

#include <cstdlib>

using namespace kwv;

namespace {

void Use(SampleFilter& filter) {
    filter.GetFilterCaption();
    try {
        filter.GetFilterText();
        for (int record = 0; record < int(filter.Records.size()); ++record)
            filter.MatchRecord(record);
    } catch (const EVariantError&) {  // a value of the wrong form
    }
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* bytes, std::size_t size) {
    SampleFilter filter(TqvFilterCriteria::WithNames);
    filter.Records = {Variant::Null(), 5, u"Li", DateValue{45000.5}, Variant::Array{1, u"x"}};
    filter.Add(TqvFilterOperatorKind::Equal, 5);
    const QByteArray before = Stored(filter);
    TMemoryStream stream(QByteArray(reinterpret_cast<const char*>(bytes), qsizetype(size)));
    try {
        filter.ReadFromStream(stream);
    } catch (const EReadError&) {
        if (Stored(filter) != before)
            std::abort();
        return 0;
    }
    Use(filter);

    SampleFilter copy(TqvFilterCriteria::WithNames);
    TMemoryStream again(Stored(filter));
    copy.ReadFromStream(again);
    if (Stored(copy) != again.Bytes())
        std::abort();
    return 0;
}
