// Reads whatever the fuzzer makes up. What comes out is written and read once more.
#include "imaging/gif/gif_control.h"
#include "imaging/gif/gif_pixels.h"
#include "platform/base/errors.h"

#include <cstdlib>

namespace {

void Expect(bool holds) {
    if (!holds)
        std::abort();
}

void TryFile(const GifFile& gif) {
    const GifFile again = ReadGif(WriteGif(gif));
    Expect(again.Pictures.size() == gif.Pictures.size());
    for (std::size_t i = 0; i < gif.Pictures.size(); ++i) {
        const GifPicture &before = gif.Pictures[i], &after = again.Pictures[i];
        Expect(after.Data == before.Data);
        Expect(before.Colors.empty() || ControlOf(after) == ControlOf(before));
    }
}

// To fill large bitmaps would only take time.
bool IsSmall(const GifPicture& picture) { return picture.Size.Width * std::int64_t(picture.Size.Height) < 1 << 16; }

void TryPacking(GifPicture picture) {
    const BitmapPixels pixels = UnpackPixels(picture);
    if (pixels.Image.isNull())
        return;
    picture.Data = PackPixels(pixels);
    picture.Interlaced = false;
    Expect(UnpackPixels(picture).Image == pixels.Image);
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* bytes, std::size_t size) {
    try {
        GifFile gif = ReadGif(QByteArray(reinterpret_cast<const char*>(bytes), qsizetype(size)));
        if (gif.Pictures.empty())
            return 0;
        TryFile(gif);
        if (size % 64 == 0 && IsSmall(gif.Pictures.front()))   // it takes much longer than all the rest
            TryPacking(gif.Pictures.front());
        for (GifPicture& picture : gif.Pictures)
            if (IsSmall(picture))
                UnpackPixels(picture);
            else
                LzwDecode(picture.Data, 1 << 28, 8);
    } catch (const EInvalidGraphic&) {
    }
    return 0;
}
