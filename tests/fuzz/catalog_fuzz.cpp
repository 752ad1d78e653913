// Reads whatever the fuzzer makes up as a message catalog and looks for every text in it; then reads it once more as a
// list of files that a program carries.
#include "i18n/appended_files.h"
#include "i18n/message_catalog.h"

using namespace kwv;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* bytes, std::size_t size) {
    const QByteArray file(reinterpret_cast<const char*>(bytes), qsizetype(size));
    try {
        const MessageCatalog catalog(file, {});
        for (const QByteArray& text : file.split('\0'))
            catalog.Find(text);
    } catch (const ECatalogError&) {
    }
    TMemoryStream program(file);
    ReadAppendedFiles(program, 1);
    return 0;
}
