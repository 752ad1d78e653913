// Reads whatever the fuzzer makes up. A picture that comes out is written and read once more.
#include "platform/base/errors.h"
#include "platform/drawing/bitmap_file.h"

#include <cstdlib>

using namespace kwv;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* bytes, std::size_t size) {
    try {
        const QByteArray file(reinterpret_cast<const char*>(bytes), qsizetype(size));
        const BitmapPixels pixels = ReadBitmapFile(file);
        if (ReadBitmapFile(WriteBitmapFile(pixels)).Image != pixels.Image)
            std::abort();
    } catch (const EInvalidGraphic&) {
    }
    return 0;
}
