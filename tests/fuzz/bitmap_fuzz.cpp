// Reads whatever the fuzzer makes up. A picture that comes out is written and read once more. Now and then the file is
// far longer than the fuzzer makes one: its end comes again and again.
#include "platform/base/errors.h"
#include "platform/drawing/bitmap_file.h"

#include <climits>
#include <cstdlib>

using namespace kwv;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* bytes, std::size_t size) {
    constexpr int LongOnes = 4096;                    // one of so many: it takes a second
    constexpr qsizetype Repeats = INT_MAX / 255 + 1;  // more pixels in runs than an int can count
    try {
        QByteArray file(reinterpret_cast<const char*>(bytes), qsizetype(size));
        if (size >= 2 && qChecksum(file) % LongOnes == 0)
            file += file.last(2).repeated(Repeats);
        const BitmapPixels pixels = ReadBitmapFile(file);
        if (ReadBitmapFile(WriteBitmapFile(pixels)).Image != pixels.Image)
            std::abort();
    } catch (const EInvalidGraphic&) {
    }
    return 0;
}
