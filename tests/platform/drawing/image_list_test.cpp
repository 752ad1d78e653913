// Image lists: strips cut up, masks, moves, who is told.
#include "platform/drawing/image_list.h"

#include "tests/platform/drawing/sheet.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

constexpr int Size = 2;

// Cells of 2 × 2 pixels in these colours, side by side. The upper left pixel of each is white.
TBitmap Strip(const std::vector<TColor>& colors, int rows = 1) {
    TBitmap strip(Size * int(colors.size()) / rows, Size * rows, PixelFormat::Bit24);
    for (int i = 0; i < int(colors.size()); ++i) {
        const int x = Size * i % strip.Width(), y = Size * i / strip.Width() * Size;
        strip.Canvas().FillRect({x, y, x + Size, y + Size}, colors[std::size_t(i)]);
        strip.Canvas().SetPixel(x, y, clWhite);
    }
    return strip;
}

std::string Drawn(const TCustomImageList& images, bool enabled = true) {
    TBitmap sheet((Size + 1) * images.Count(), Size + 1);
    sheet.Canvas().FillRect({0, 0, sheet.Width(), sheet.Height()}, clBtnFace);
    for (int i = 0; i < images.Count(); ++i)
        images.Draw(sheet.Canvas(), (Size + 1) * i, 0, i, enabled);
    return Show(sheet.ToImage());
}

}  // namespace

TEST(ImageList, CutsUpAStripAndLeavesOutTheMask) {
    const auto images = MakeOwned<TCustomImageList>();
    images->SetSize(Size, Size);
    int changes = 0;
    const Listening listening = images->Changes.Add([&](TCustomImageList&) { ++changes; });

    EXPECT_EQ(images->AddMasked(Strip({clRed, clBlue}), clWhite), 0);
    TBitmap mask(Size, Size, PixelFormat::Bit1);
    mask.Canvas().FillRect({0, 0, 1, Size}, clBlack);
    EXPECT_EQ(images->Add(Strip({clBlack}), &mask), 2);
    EXPECT_EQ(images->Add(TBitmap(1, 9), nullptr), -1);  // smaller than a cell
    EXPECT_THROW(images->Add(TBitmap(Size * 0x10000, Size, PixelFormat::Bit1), nullptr), EInvalidOperation);
    EXPECT_EQ(changes, 2);
    EXPECT_EQ(Drawn(*images), R"(
FRFFBF.FF
RRFBBFKFF
FFFFFFFFF
)");
    EXPECT_EQ(Drawn(*images, false), R"(
FSFFSFFFF
SS.SS.SFF
F..F..F.F
)");
}

TEST(ImageList, CellsMoveAndAreReplaced) {
    const auto images = MakeOwned<TCustomImageList>();
    images->SetSize(Size, Size);
    images->Add(Strip({clRed, clBlue, clBlack, clWhite}, 2), nullptr);
    int changes = 0;
    const Listening listening = images->Changes.Add([&](TCustomImageList&) { ++changes; });
    const auto row = [&] { return Drawn(*images).substr(14, 12); };
    EXPECT_EQ(row(), "RRFBBFKKF..F");
    images->Move(0, 3);
    EXPECT_EQ(row(), "BBFKKF..FRRF");
    images->Move(2, 0);
    EXPECT_EQ(row(), "..FBBFKKFRRF");
    EXPECT_EQ(changes, 2);
    {
        const Updating update(*images);
        images->Replace(0, Strip({clRed}), nullptr);
        images->Delete(2);
        EXPECT_EQ(changes, 2);
    }
    EXPECT_EQ(changes, 3);
    EXPECT_EQ(Drawn(*images).substr(11, 9), "RRFBBFRRF");
    const auto copy = MakeOwned<TCustomImageList>();
    copy->Assign(*images);
    EXPECT_EQ(Drawn(*copy), Drawn(*images));
    EXPECT_THROW(images->Move(0, 3), EListError);
    EXPECT_TRUE(images->Picture(3).isNull());
    images->SetSize(Size, Size + 1);
    EXPECT_EQ(images->Count(), 0);
}

TEST(ImagesInUse, TellOfEachChangeAndOfTheEnd) {
    int changes = 0;
    ImagesInUse images([&] { ++changes; });
    for (const bool is_member : {false, true}) {
        changes = 0;
        auto released = MakeOwned<TCustomImageList>();
        std::optional<TCustomImageList> destroyed(std::in_place);
        TCustomImageList* const list = is_member ? &*destroyed : released.get();
        images.Set(list);
        images.Set(list);
        EXPECT_EQ(changes, 1);
        list->SetSize(4, 4);
        EXPECT_EQ(changes, 2);
        released.reset();
        destroyed.reset();
        EXPECT_EQ(images.Get(), nullptr);
        EXPECT_EQ(changes, 3);
    }
}

}  // namespace kwv
