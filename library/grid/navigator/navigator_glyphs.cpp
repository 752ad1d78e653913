#include "library/grid/navigator/navigator_glyphs.h"

#include "library/foundation/look/pixel_art.h"
#include "platform/drawing/image_list.h"

namespace kwv {

namespace {

constexpr TSize GlyphSize{12, 11};

// Two rows of eight. The last line and column of each stay free for the light edge of a disabled glyph.
// clang-format off
constexpr std::string_view Sheet[] = {
    // First       Prior page  Prior       Next        Next page   Last        Insert      Append
    "                                                                                                ",
    "  kk     k       k    k        k        k        k    k       k     kk                   kk     ",
    "  kk    kk      kk   kk       kk        kk       kk   kk      kk    kk       kk          kk     ",
    "  kk   kkk     kkk  kkk      kkk        kkk      kkk  kkk     kkk   kk       kk        kkkkkk   ",
    "  kk  kkkk    kkkk kkkk     kkkk        kkkk     kkkk kkkk    kkkk  kk       kk        kkkkkk   ",
    "  kk kkkkk   kkkkkkkkkk    kkkkk        kkkkk    kkkkkkkkkk   kkkkk kk    kkkkkkkk       kk     ",
    "  kk  kkkk    kkkk kkkk     kkkk        kkkk     kkkk kkkk    kkkk  kk    kkkkkkkk       kk     ",
    "  kk   kkk     kkk  kkk      kkk        kkk      kkk  kkk     kkk   kk       kk                 ",
    "  kk    kk      kk   kk       kk        kk       kk   kk      kk    kk       kk       kkkkkkkk  ",
    "  kk     k       k    k        k        k        k    k       k     kk       kk       kkkkkkkk  ",
    "                                                                                                ",
    // Delete      Edit        Post        Cancel      Refresh     Bookmark    Go to it    Filter
    "                                                                                                ",
    "                    kk                              kkkk  k    kkkkkkk        kkkkk  kkkkkkkkkk ",
    "                   kkkk          kk   kk    kk     kkkkkkkk    kkkkkkk   k    kkkkk  kkkkkkkkkk ",
    "                  k kkk         kkk   kkk  kkk    kk    kkk    kkkkkkk   kk   kkkkk   kkkkkkkk  ",
    "                 kkk k         kkk     kkkkkk    kk    kkkk    kkkkkkk   kkk  kkkkk    kkkkkk   ",
    "  kkkkkkkk      kkkkk    kk   kkk       kkkk     kk            kkkkkkk   kkkk kkkkk     kkkk    ",
    "  kkkkkkkk     kkkkk     kkk kkk        kkkk     kk            kkkkkkk   kkk  kkkkk      kk     ",
    "              k kkk       kkkkk        kkkkkk     kk    kk     kkk kkk   kk   kk kk      kk     ",
    "              k  k         kkk        kkk  kkk     kkkkkk      kk   kk   k    k   k      kk     ",
    "              kkk           k         kk    kk      kkkk       k     k                   kk     ",
    "                                                                                                ",
};
// clang-format on

struct GlyphList : TCustomImageList {
    explicit GlyphList(TColor color) {
        const TColor ground = color == clWhite ? clBlack : clWhite;
        TBitmap sheet(int(Sheet[0].size()), int(std::size(Sheet)));
        sheet.Canvas().FillRect({0, 0, sheet.Width(), sheet.Height()}, ground);
        DrawPixelArt(sheet.Canvas(), {}, Sheet, {{'k', color}});
        SetSize(GlyphSize.Width, GlyphSize.Height);
        AddMasked(sheet, ground);
    }
};

}  // namespace

const TCustomImageList& NavigatorImages() {
    static std::map<TColor, GlyphList> images;  // a dark window has light buttons' texts
    const TColor color = ColorToRGB(clBtnText);
    return images.try_emplace(color, color).first->second;
}

}  // namespace kwv
