// Reads whatever the fuzzer makes up. What comes out is written and read once more.
#include "imaging/gif/gif_control.h"
#include "imaging/gif/gif_pixels.h"
#include "platform/base/errors.h"

#include <cstdlib>

using namespace kwv;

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

void TryPixels(GifPicture picture, bool pack) {
    constexpr int MostPixels = 1 << 12;  // to fill larger bitmaps takes time, and is done now and then
    if (!pack && std::int64_t(picture.Size.Width) * picture.Size.Height > MostPixels)
        picture.Size = {60, 50};
    const BitmapPixels pixels = UnpackPixels(picture);
    if (!pack || pixels.Image.isNull() || pixels.Image.sizeInBytes() > MostPixels)
        return;
    picture.Data = PackPixels(pixels);
    picture.Interlaced = false;
    Expect(UnpackPixels(picture).Image == pixels.Image);
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* bytes, std::size_t size) {
    try {
        const GifFile gif = ReadGif(QByteArray(reinterpret_cast<const char*>(bytes), qsizetype(size)));
        if (gif.Pictures.empty())
            return 0;
        TryFile(gif);
        bool pack = size == 256;  // not always: it takes much longer than all the rest
        for (const GifPicture& picture : gif.Pictures)
            TryPixels(picture, std::exchange(pack, false));
    } catch (const EInvalidGraphic&) {
    }
    return 0;
}
