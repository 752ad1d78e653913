#include "library/foundation/look/indicator_images.h"

#include "library/base/geometry.h"
#include "library/foundation/look/pixel_art.h"

namespace kwv {

namespace {

constexpr TSize ImageSize = {8, 9};
using Image = std::array<std::string_view, 9>;

// In the order of IndicatorGlyph, from its second value on.
// clang-format off
constexpr Image Images[] = {
    {"  k     ",
     "  kk    ",
     "  kkk   ",
     "  kkkk  ",
     "  kkkkk ",
     "  kkkk  ",
     "  kkk   ",
     "  kk    ",
     "  k     "},
    {" kkk kkk",
     "    k   ",
     "    k   ",
     "    k   ",
     "    k   ",
     "    k   ",
     "    k   ",
     "    k   ",
     " kkk kkk"},
    {"        ",
     "   kk   ",
     " k kk k ",
     "  kkkk  ",
     "kkkkkkkk",
     "  kkkk  ",
     " k kk k ",
     "   kk   ",
     "        "},
    {"        ",
     "        ",
     "  kkk   ",
     " kkkkk  ",
     " kkkkk  ",
     " kkkkk  ",
     "  kkk   ",
     "        ",
     "        "},
    {"k   k   ",
     "kk  kk  ",
     "k k k k ",
     "k  kk  k",
     "k   k  k",
     "k  kk  k",
     "k k k k ",
     "kk  kk  ",
     "k   k   "},
    {"        ",
     "kkkkkkkk",
     " kkkkkk ",
     "  kkkk  ",
     "   kk   ",
     "   kk   ",
     "   kk   ",
     "   kk   ",
     "        "},
};
// clang-format on

}  // namespace

void DrawIndicatorImage(TCanvas& canvas, const TRect& rect, IndicatorGlyph glyph) {
    if (glyph != IndicatorGlyph::None)
        DrawPixelArt(canvas, CenterRectInRect(rect, ImageSize).TopLeft(), Images[std::size_t(glyph) - 1],
                     {{'k', clBtnText}});
}

}  // namespace kwv
