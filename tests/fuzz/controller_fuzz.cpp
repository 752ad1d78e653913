// Reads whatever the fuzzer makes up as the records of a data controller that sorts and groups them. What comes out is
// written and read once more; a damaged stream leaves the old records as they were.
#include "tests/library/data/controller/stored_controller.h"

#include <cstdlib>

using namespace kwv;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* bytes, std::size_t size) {
    const auto check = [](bool holds) {
        if (!holds)
            std::abort();
    };
    static StoredController table{&TqvIntegerValueType, &TqvStringValueType, &TqvVariantValueType};
    static const QByteArray before = [] {
        table.Fill({{1, u"one", 0.5}, {2, u"two", {}}});
        table.ChangeGroupIndex(2, 0);
        table.SetItemSortOrder(1, TqvDataSortOrder::Descending);
        return table.Stored();
    }();
    try {
        table.Read(QByteArray(reinterpret_cast<const char*>(bytes), qsizetype(size)));
    } catch (const Exception&) {  // damaged, or with other fields
        check(table.Stored() == before);
        return 0;
    }
    table.FullExpand();
    check(int(table.FilteredRecords().size()) == table.RecordCount());
    const QByteArray stored = table.Stored();
    table.Read(stored);
    check(table.Stored() == stored);
    table.Read(before);
    return 0;
}
