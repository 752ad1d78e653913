// What stands in a GIF file, and its bytes. The pixels stay packed, see lzw.h; what they show is for gif_frame.h.
#pragma once

#include "platform/drawing/geometry.h"
#include "platform/values/colors.h"

#include <QByteArrayList>
#include <bit>
#include <vector>

namespace kwv {

enum class TGifVersion { Unknown, Gif87a, Gif89a };

// A note between the pictures. Those that stand before a picture belong to it.
struct GifExtension {
    enum class Kind { GraphicControl, PlainText, Application, Comment };

    Kind Is = Kind::Comment;
    QByteArray Fixed;       // with its length in front
    QByteArrayList Blocks;  // 1 to 255 bytes each
};

struct GifPicture {
    TPoint TopLeft;
    TSize Size;
    bool Interlaced = false;
    bool Corrupted = false;      // some of its data is missing or wrong
    std::vector<TColor> Colors;  // those of the file, if it has none of its own
    QByteArray Data;             // empty until it is packed
    std::vector<GifExtension> Extensions;
};

// What holds for all pictures of a file.
struct GifHeader {
    TGifVersion Version = TGifVersion::Unknown;
    TSize Screen;  // where all pictures have room
    int AspectRatio = 0;
    std::vector<TColor> Colors;
    TColor BackgroundColor = clNone;
    bool Looping = false;
    int RepeatCount = 1;  // 0: for ever
    QByteArrayList Comment;
};

struct GifFile {
    GifHeader Header;
    std::vector<GifPicture> Pictures;
};

// A picture whose end is missing is kept, unless corruption matters (gif_errors.h). All else that isn't whole is an
// EInvalidGraphicOperation.
GifFile ReadGif(const QByteArray& bytes);

// Colours that all pictures share are written once.
QByteArray WriteGif(const GifFile& file);

// How many bits the indexes of so many colours have.
constexpr int BitsForColors(std::size_t count) { return int(std::bit_width(std::max<std::size_t>(count, 2) - 1)); }

}  // namespace kwv
