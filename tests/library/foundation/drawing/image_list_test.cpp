#include "library/foundation/drawing/image_list.h"

#include "library/foundation/drawing/glyphs.h"
#include "platform/base/stream.h"
#include "platform/objects/class_info.h"
#include "platform/objects/object_text.h"
#include "tests/platform/drawing/sheet.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

constexpr int Size = 2;

TBitmap Strip(const std::vector<TColor>& colors) {
    TBitmap strip(Size * int(colors.size()), Size, PixelFormat::Bit24);
    for (int i = 0; i < int(colors.size()); ++i)
        strip.Canvas().FillRect({Size * i, 0, Size * (i + 1), Size}, colors[std::size_t(i)]);
    return strip;
}

Owned<TqvImageList> MakeList(const std::vector<TColor>& colors) {
    auto images = MakeOwned<TqvImageList>();
    images->SetSize(Size, Size);
    images->Add(Strip(colors), nullptr);
    return images;
}

// A letter for each picture.
std::string Order(const TCustomImageList& images) {
    std::string order;
    for (int i = 0; i < images.Count(); ++i)
        order += Show(images.Picture(i))[1];
    return order;
}

}  // namespace

TEST(LibraryImageList, GivesAPictureAsItWouldBeStored) {
    const auto images = MakeList({clRed, clBlue});
    images->AddMasked(Strip({clWhite}), clWhite);
    const TqvImageInfo blue = images->GetImageInfoAt(1), unseen = images->GetImageInfoAt(2);
    EXPECT_EQ(blue.Image.ToImage().pixelColor(0, 0), Qt::blue);
    const auto copy = MakeOwned<TqvImageList>();
    copy->SetSize(Size, Size);
    for (const TqvImageInfo* const info : {&unseen, &blue})
        copy->Add(info->Image, &info->Mask);
    EXPECT_EQ(copy->Picture(0), images->Picture(2));
    EXPECT_EQ(copy->Picture(1), images->Picture(1));
    EXPECT_TRUE(images->GetImageInfoAt(3).Image.IsEmpty());
    EXPECT_TRUE(images->GetImageInfoAt(-1).Mask.IsEmpty());
}

TEST(LibraryImageList, PicturesComeAndGo) {
    const auto images = MakeList({clRed, clBlue, clBlack});
    int changes = 0;
    images->OnChange = [&](TPersistent&) { ++changes; };
    images->Insert(1, Strip({clWhite, clBlack}), nullptr);
    EXPECT_EQ(Order(*images), "R.KBK");
    images->Replace(3, Strip({clWhite, clRed}), nullptr);
    EXPECT_EQ(Order(*images), "R.K.RK");
    EXPECT_EQ(changes, 2);

    const TBitmap more = Strip({clRed});
    images->Insert(7, more, nullptr);
    images->Replace(-1, more, nullptr);
    images->Replace(0, TBitmap(1, 1), nullptr);  // too small to be a picture
    images->Move(0, 6);
    images->Delete(6);
    EXPECT_EQ(Order(*images), "R.K.RK");
    EXPECT_EQ(changes, 2);
    images->Insert(6, more, nullptr);
    EXPECT_EQ(Order(*images), "R.K.RKR");
    images->Delete(-1);
    EXPECT_EQ(images->Count(), 0);
}

TEST(LibraryImageList, DrawsInTheMiddleOrStretched) {
    const auto images = MakeList({clRed});
    QImage sheet = Sheet(11, 4);
    TCanvas canvas(sheet);
    images->DrawImage(canvas, {0, 0, 6, 4}, 0);
    images->DrawImage(canvas, {7, 0, 11, 4}, 0, true, true);
    images->DrawImage(canvas, {0, 0, 6, 4}, 1);
    EXPECT_EQ(Show(sheet), R"(
.......RRRR
..RR...RRRR
..RR...RRRR
.......RRRR
)");
}

TEST(LibraryImageList, IsStoredWithItsPictures) {
    for (const bool compressed : {false, true}) {
        const auto images = MakeList({clRed});
        images->CompressData = compressed;
        images->AddMasked(Strip({clBlue}), clBlue);  // shows nothing
        QImage soft(Size, Size, QImage::Format_ARGB32_Premultiplied);
        soft.fill(qRgba(40, 0, 60, 100));
        images->Add(TBitmap(soft), nullptr);

        const QString text = WriteComponent(*images);
        const auto read = MakeOwned<TqvImageList>();
        read->Add(TBitmap(16, 16), nullptr);
        ReadComponent(text, *read);
        ASSERT_EQ(read->Count(), 3);
        for (int i = 0; i < 3; ++i)
            EXPECT_EQ(read->Picture(i), images->Picture(i)) << i;
        EXPECT_EQ(WriteComponent(*read), text);
        EXPECT_FALSE(WriteComponent(*read, images.get()).contains(u"ImageInfo"));  // as the ancestor has it

        read->Clear();
        const auto emptied = MakeOwned<TqvImageList>();
        ReadComponent(text + WriteComponent(*read, images.get()), *emptied);
        EXPECT_EQ(emptied->Count(), 0);
    }
}

// As a designer does it, by names.
TEST(LibraryImageList, IsChangedByItsPublishedItems) {
    const auto images = MakeList({clRed});
    auto& items = dynamic_cast<TCollection&>(*images->Class().FindProperty("ImageInfo")->Get(*images).ToObject());
    TCollectionItem& item = items.Add();
    EXPECT_EQ(items.Count(), 2);
    const auto bitmap = [&](const char* name) {
        return dynamic_cast<TPersistent*>(item.Class().FindProperty(name)->Get(item).ToObject());
    };
    bitmap("Image")->Assign(Strip({clBlue}));
    EXPECT_EQ(Order(*images), "RB");
    item.Class().FindProperty("MaskColor")->Set(item, int(clBlue));
    EXPECT_EQ(images->Picture(1).pixel(0, 0), 0u);
    items.Item(0).SetIndex(1);
    EXPECT_EQ(images->Picture(0).pixel(0, 0), 0u);
    images->Add(Strip({clBlack}), nullptr);
    EXPECT_EQ(images->Class().FindProperty("ImageInfo")->Get(*images).ToObject(), &items);
    EXPECT_EQ(items.Count(), 3);
}

// Five pictures of one pixel, four in a row, of which the second doesn't show.
TEST(LibraryImageList, ReadsTheStripsOfPlainLists) {
    TBitmap images(4, 2, PixelFormat::Bit24), masks(4, 2, PixelFormat::Bit1);
    masks.SetPalette(std::array{clBlack, clWhite});
    masks.Canvas().FillRect({0, 0, 4, 2}, clBlack);
    masks.Canvas().SetPixel(1, 0, clWhite);
    images.Canvas().FillRect({0, 0, 4, 2}, clBlue);
    images.Canvas().SetPixel(0, 1, clRed);
    TMemoryStream stream;
    stream.WriteBytes(QByteArray::fromHex("494C0101050008000400010001"
                                          "00FFFFFFFFFF00FFFFFFFFFFFFFFFF"));
    images.SaveToStream(stream);
    masks.SaveToStream(stream);

    const auto form = [](const QByteArray& bytes) {
        return u"object List: TqvImageList\n  Bitmap = {%1}\nend\n"_s.arg(QLatin1String(bytes.toHex()));
    };
    const auto read = MakeOwned<TqvImageList>();
    ReadComponent(form(stream.Bytes()), *read);
    ASSERT_EQ(read->Count(), 5);
    EXPECT_EQ(read->Width(), 1);
    EXPECT_EQ(read->Picture(0).pixelColor(0, 0), Qt::blue);
    EXPECT_EQ(read->Picture(1).pixelColor(0, 0).alpha(), 0);
    EXPECT_EQ(read->Picture(4).pixelColor(0, 0), Qt::red);
    for (int length = 0; length < 100; ++length)
        EXPECT_THROW(ReadComponent(form(stream.Bytes().first(length)), *read), EReadError) << length;
    EXPECT_EQ(read->Count(), 5);
}

TEST(ImageListStyles, AreAssignedWithThePictures) {
    const auto images = MakeList({clRed}), copy = MakeOwned<TqvImageList>();
    images->DrawingStyle = DrawingStyle::Selected;
    images->BlendColor = clBlue;
    images->BkColor = clLime;
    copy->Assign(*images);
    EXPECT_EQ(copy->DrawingStyle, DrawingStyle::Selected);
    EXPECT_EQ(copy->BlendColor, clBlue);
    EXPECT_EQ(copy->BkColor, clLime);
    EXPECT_EQ(Order(*copy), "R");
}

TEST(ImageListStyles, CountWithoutAlphaBlending) {
    const auto images = MakeOwned<TqvImageList>();
    images->SetSize(2 * Size, Size);
    images->AddMasked(Strip({clBlack, clFuchsia}), clFuchsia);
    images->AlphaBlending = false;
    images->BkColor = clRed;
    images->BlendColor = clBlue;
    const struct {
        DrawingStyle Style;
        ImageType Type;
        TColor Shown, LeftOut;
    } rows[] = {{DrawingStyle::Normal, ImageType::Image, clBlack, clRed},
                {DrawingStyle::Transparent, ImageType::Image, clBlack, clLime},
                {DrawingStyle::Selected, ImageType::Image, Rgb(0, 0, 128), clRed},
                {DrawingStyle::Normal, ImageType::Mask, clBlack, clWhite}};
    for (const auto& row : rows) {
        TBitmap sheet = Strip({clLime, clLime});
        images->DrawingStyle = row.Style;
        images->ImageType = row.Type;
        images->Draw(sheet.Canvas(), 0, 0, 0);
        EXPECT_EQ(sheet.Canvas().Pixel(0, 0), row.Shown);
        EXPECT_EQ(sheet.Canvas().Pixel(Size, 0), row.LeftOut);
    }
}

}  // namespace kwv
