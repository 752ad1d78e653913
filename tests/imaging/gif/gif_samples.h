// Good GIFs, small enough to cut and to damage in every place.
#pragma once

#include "imaging/gif/gif_control.h"
#include "imaging/gif/lzw.h"

namespace kwv {

struct GifSample {
    const char* Name;
    QByteArray File;
};

// Pixels that run through all colours of a table.
inline GifPicture SamplePicture(int bits, TSize size) {
    GifPicture picture;
    picture.Size = size;
    for (int i = 0; i < 1 << bits; ++i)
        picture.Colors.push_back(Rgb(i * 255 >> bits, 255 - i, i % 3 * 100));
    LzwEncoder encoder(bits);
    for (int i = 0; i < size.Width * size.Height; ++i) {
        const std::uint8_t pixel = std::uint8_t(i * i % (1 << bits));
        encoder.Add({&pixel, 1});
    }
    picture.Data = encoder.Finish();
    return picture;
}

inline std::vector<GifSample> GoodGifs() {
    using Kind = GifExtension::Kind;
    GifFile single, interlaced, animated;
    single.Header.Screen = interlaced.Header.Screen = animated.Header.Screen = {13, 9};
    single.Pictures = {SamplePicture(8, {13, 9})};
    interlaced.Pictures = {SamplePicture(1, {13, 9})};
    interlaced.Pictures[0].Interlaced = true;

    animated.Header.Looping = true;
    animated.Header.Comment = {"the end"};
    animated.Pictures = {SamplePicture(2, {13, 9}), SamplePicture(4, {5, 3})};
    animated.Pictures[0].Extensions = {{Kind::Comment, {}, {"one", "two"}},
                                       {Kind::PlainText, QByteArray("\x0C") + QByteArray(12, '\1'), {"text"}}};
    SetControl({4, 500, 2}, animated.Pictures[1]);
    return {{"single", WriteGif(single)}, {"interlaced", WriteGif(interlaced)}, {"animated", WriteGif(animated)}};
}

}  // namespace kwv
