#include "library/foundation/pictures/png.h"

#include "library/foundation/start_up.h"
#include "platform/base/stream.h"
#include "platform/drawing/bitmap.h"
#include "tests/platform/drawing/sheet.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

QByteArray Saved(const TGraphic& graphic) {
    TMemoryStream stream;
    graphic.SaveToStream(stream);
    return stream.Bytes();
}
void Load(TGraphic& graphic, const QByteArray& bytes) {
    TMemoryStream stream(bytes);
    graphic.LoadFromStream(stream);
}

TBitmap RedBitmap(PixelFormat format) {
    TBitmap bitmap(3, 2, format);
    bitmap.Canvas().FillRect({0, 0, 3, 2}, clRed);
    return bitmap;
}

}  // namespace

TEST(PngPicture, TakesBitmapsAndWritesPng) {
    for (const PixelFormat format : {PixelFormat::Bit24, PixelFormat::Bit32}) {  // without alpha both are opaque
        TqkPNGImage assigned, loaded, again;
        assigned.AssignFromGraphic(RedBitmap(format));
        Load(loaded, Saved(RedBitmap(format)));
        EXPECT_TRUE(Saved(loaded).startsWith("\x89PNG"));
        Load(again, Saved(loaded));
        EXPECT_TRUE(again.IsEqualTo(assigned));
        EXPECT_EQ(again.ToImage().pixel(2, 1), 0xFFFF0000);
    }
}

TEST(PngPicture, StaysWhenTheNextOneIsDamaged) {
    TqkPNGImage picture, other;
    EXPECT_TRUE(picture.Equals(other));
    EXPECT_TRUE(Saved(picture).isEmpty());
    picture.Assign(RedBitmap(PixelFormat::Bit24));
    EXPECT_FALSE(picture.Equals(other));
    const QByteArray good = Saved(picture);
    for (const QByteArray& bytes : {good.first(good.size() / 2), QByteArray("BM"), QByteArray("nothing of the kind")}) {
        EXPECT_THROW(Load(picture, bytes), EInvalidGraphic) << bytes.constData();
        EXPECT_EQ(picture.Width(), 3);
    }
    Load(picture, {});
    EXPECT_TRUE(picture.IsEmpty());
}

TEST(PngPicture, ShowsThroughOnTheCanvasButNotOnTheClipboard) {
    QImage half(4, 1, QImage::Format_ARGB32);
    half.fill(Qt::transparent);
    half.setPixel(0, 0, 0xFFFF0000);
    half.setPixel(1, 0, 0xFF0000FF);
    TqkPNGImage picture;
    picture.Assign(TBitmap(half));

    EXPECT_EQ(picture.GetAsBitmap().ToImage().pixelColor(2, 0).alpha(), 0);

    QImage sheet(4, 1, QImage::Format_RGB32);
    sheet.fill(Qt::green);
    {
        TCanvas canvas(sheet);
        picture.PaintRectToDC(canvas, {2, 0, 4, 1}, {1, 0, 3, 1});
        picture.PaintRectToDC(canvas, {0, 0, 2, 1}, {});
    }
    EXPECT_EQ(sheet.pixelColor(1, 0), Qt::green);
    EXPECT_EQ(sheet.pixelColor(2, 0), Qt::blue);
    EXPECT_EQ(sheet.pixelColor(3, 0), Qt::green);

    QMimeData data;
    picture.SaveToClipboard(data);
    const auto copied = qvariant_cast<QImage>(data.imageData());
    EXPECT_EQ(copied.pixelColor(0, 0), Qt::red);
    EXPECT_EQ(copied.pixel(3, 0), 0xFFFFFFFF) << "white, for programs that know no transparency";
}

// It keeps the picture in the size that was drawn last.
TEST(PngPicture, IsDrawnInAnySizeAndAsItIsNow) {
    const auto draw = [](const TqkPNGImage& picture, const TRect& rect) {
        QImage sheet(8, 8, QImage::Format_RGB32);
        sheet.fill(Qt::white);
        TCanvas canvas(sheet);
        canvas.StretchDraw(rect, picture);
        return sheet;
    };
    const TRect places[] = {{0, 0, 6, 4}, {2, 3, 8, 7}, {5, 5, 11, 9}, {0, 0, 3, 2}, {0, 0, 1, 1}, {-4, -4, 12, 12}};
    TqkPNGImage picture;
    for (const TColor color : {clRed, clBlue}) {
        TBitmap bitmap(3, 2);
        bitmap.Canvas().FillRect({0, 0, 3, 2}, color);
        picture.Assign(bitmap);
        for (const TRect& place : places) {
            QImage expected(8, 8, QImage::Format_RGB32);
            expected.fill(Qt::white);
            TCanvas(expected).FillRect(place, color);
            EXPECT_EQ(draw(picture, place), expected) << place.Left << " " << place.Right;
        }
    }
    EXPECT_EQ(draw(picture, {4, 4, 4, 8}), draw({}, {0, 0, 8, 8})) << "nothing";
}

TEST(PngPicture, IsKnownWhileTheLibraryRuns) {
    {
        const StartUp library(LibraryFoundationStartUp());
        const PictureFormat* const format = PictureFormats::ByExtension(u"png"_s);
        ASSERT_NE(format, nullptr);
        EXPECT_EQ(format->Class, &TqkPNGImage::Info());
    }
    EXPECT_EQ(PictureFormats::ByExtension(u"png"_s), nullptr);
}

}  // namespace kwv
