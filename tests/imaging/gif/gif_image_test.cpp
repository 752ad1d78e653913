// The picture and its frames, from and to everything else that holds pictures.
#include "imaging/gif/start_up.h"
#include "platform/drawing/qt_graphics.h"
#include "platform/objects/class_info.h"
#include "platform/objects/object_text.h"
#include "platform/windows/desk.h"
#include "tests/imaging/gif/gif_bytes.h"
#include "tests/imaging/gif/gif_samples.h"
#include "tests/platform/drawing/sheet.h"

#include <QTemporaryDir>
#include <gtest/gtest.h>

namespace kwv {

namespace {

TBitmap Striped(TColor left, TColor right, PixelFormat format = PixelFormat::Bit24) {
    TBitmap bitmap(4, 2, format);
    bitmap.Canvas().FillRect({0, 0, 2, 2}, left);
    bitmap.Canvas().FillRect({2, 0, 4, 2}, right);
    return bitmap;
}

// A white point; the one beside it shows what is behind.
class WhitePoint : public TGraphic {
public:
    bool IsEmpty() const override { return false; }
    int Width() const override { return 2; }
    int Height() const override { return 1; }
    bool IsTransparent() const override { return true; }
    void Draw(TCanvas& canvas, const TRect& rect) const override { canvas.SetPixel(rect.Left, rect.Top, clWhite); }
    void LoadFromStream(TStream&) override {}
    void SaveToStream(TStream&) const override {}
};

std::string Drawn(const TGraphic& graphic) {
    QImage sheet = Sheet(graphic.Width(), graphic.Height());
    TCanvas canvas(sheet);
    canvas.FillRect({0, 0, graphic.Width(), 1}, clBlue);
    canvas.Draw(0, 0, graphic);
    return Show(sheet);
}

}  // namespace

TEST(GifImage, KeepsATransparentIndexPastItsColourTable) {
    TGIFImage gif, saved;
    Load(gif, QByteArray::fromHex("4749463839610b000b00f0ff00ffffffc3c3c321f90405140002002c000000000b000b0040021794"
                                  "8f6101c2ded06a4f4ef972a6d1a6fe3918176ed05915003b"));
    Load(saved, Save(gif));
    for (const TGIFImage* const image : {&gif, &saved}) {
        QImage sheet = Sheet(11, 11);
        TCanvas canvas(sheet);
        canvas.FillRect({0, 0, 11, 11}, clBlue);
        canvas.Draw(0, 0, *image);
        EXPECT_EQ(std::ranges::count(Letters(sheet, {{clBlue, 'b'}}), 'b'), 76);
    }
}

TEST(GifImage, KeepsWhatFramesTell) {
    TGIFImage gif, read;
    gif.AddFrame(Striped(clRed, clBlack));
    EXPECT_EQ(gif.Header().Version, TGifVersion::Gif87a);
    gif.SetLooping(true, 7);
    Load(read, Save(gif));
    EXPECT_FALSE(read.Header().Looping);  // a single picture doesn't

    gif.AddFrame(Striped(clRed, clWhite));
    EXPECT_EQ(gif.Header().Version, TGifVersion::Gif89a);
    const QString line = QString(300, u'中');  // two bytes each in the file
    gif.SetComment({u"first"_s, line, u"한글"_s, QString(255, u'x'), u"last"_s});
    gif.Frame(0).SetComment({line});
    gif.Frame(0).TransparentColor = clGreen;  // no pixel has it
    gif.Frame(0).FrameDelay = 125;
    gif.Frame(1).TransparentColor = clRed;
    gif.Frame(1).FrameDelay = 65540;
    gif.Frame(1).DisposalMethod = 3;
    gif.Frame(1).SetTopLeft({5, 1});
    Load(read, Save(gif));
    EXPECT_EQ(read.Header().Screen, (TSize{9, 3}));
    EXPECT_EQ(read.Header().RepeatCount, 7);
    EXPECT_EQ(read.Comment(), gif.Comment());
    EXPECT_EQ(read.Comment().value(4), u"last"_s);
    EXPECT_EQ(read.Frame(0).Comment(), QStringList(line));
    EXPECT_EQ(read.Frame(0).TransparentColor, clNone);
    EXPECT_EQ(read.Frame(0).FrameDelay, 120);
    EXPECT_EQ(read.Frame(1).TransparentColor, clRed);
    EXPECT_EQ(read.Frame(1).FrameDelay, 65540);
    EXPECT_EQ(read.Frame(1).DisposalMethod, 3);
    EXPECT_EQ(read.Frame(1).TopLeft(), (TPoint{5, 1}));
    EXPECT_EQ(Drawn(read), "\nRRKK\nRRKK\n");
    read.SetFrameIndex(1);
    EXPECT_EQ(Drawn(read), "\nBB..\n....\n");

    EXPECT_EQ(Save(read), Save(gif));
    gif.Frame(1).SetTopLeft({65533, 0});
    EXPECT_THROW(Save(gif), EInvalidGraphic);  // the screen would be too wide
    EXPECT_THROW(Save(TGIFImage()), EInvalidGraphic);
}

TEST(GifImage, CopiesAreOnTheirOwn) {
    TGIFImage gif, copy;
    Load(gif, GoodGifs().back().File);
    gif.SetFrameIndex(1);
    copy.Assign(gif);
    EXPECT_TRUE(copy.Equals(gif));
    EXPECT_EQ(copy.FrameIndex(), 1);
    EXPECT_EQ(Save(copy), Save(gif));
    copy.Frame(1).Assign(Striped(clRed, clBlue));
    EXPECT_FALSE(copy.Equals(gif));
    EXPECT_EQ(gif.Width(), 5);

    TBitmap bitmap;
    bitmap.Assign(gif.Frame(1));
    EXPECT_EQ(Drawn(bitmap), Drawn(gif));
    copy.Assign(gif.Frame(1));
    EXPECT_EQ(copy.Count(), 1);
    EXPECT_EQ(Drawn(copy), Drawn(gif));
    copy.Frame(0).Assign(gif);
    EXPECT_EQ(Drawn(copy), Drawn(gif));
    copy.Frame(0).Assign(copy.Bitmap());
    EXPECT_EQ(copy.Bitmap().Pixels(), gif.Bitmap().Pixels());
    EXPECT_FALSE(copy.IsTransparent());
    copy.Clear();
    EXPECT_EQ(copy.FrameIndex(), -1);
    EXPECT_EQ(copy.Width(), 0);
    EXPECT_TRUE(copy.Equals(TGIFImage()));
    EXPECT_THROW(copy.Assign(TPicture()), EConvertError);
}

TEST(GifImage, UnpacksOneLargeFrameAtATime) {
    TGIFImage gif, read;
    for (int i = 0; i < 2; ++i)
        gif.AddFrame(TBitmap(6000, 6000, PixelFormat::Bit1));
    Load(read, Save(gif));
    int unpacked = 0;
    read.OnProgress = [&](TPersistent&, ProgressStage stage, int, const QString&) {
        unpacked += stage == ProgressStage::Starting;
    };
    for (const auto& [index, expected] : {std::pair{0, 0}, {1, 1}, {1, 1}, {0, 2}}) {
        EXPECT_EQ(read.Frame(index).Bitmap().Width(), 6000);
        EXPECT_EQ(unpacked, expected);
    }
}

TEST(GifImage, PassesTransparencyOn) {
    TBitmap bitmap = Striped(clRed, clWhite);
    bitmap.SetTransparentColor(clRed);
    bitmap.SetTransparent(true);
    TGIFImage gif;
    gif.Assign(bitmap);
    EXPECT_TRUE(gif.IsTransparent());
    EXPECT_EQ(Drawn(gif), "\nBB..\n....\n");
    TBitmap back;
    back.Assign(gif);
    EXPECT_EQ(Drawn(back), "\nBB..\n....\n");
    gif.SetTransparent(false);
    EXPECT_EQ(Drawn(gif), "\nRR..\nRR..\n");

    QImage half(3, 1, QImage::Format_ARGB32);
    half.setPixelColor(0, 0, QColor(255, 0, 0, 100));
    half.setPixelColor(1, 0, QColor(255, 0, 0, 200));
    half.setPixelColor(2, 0, Qt::magenta);
    TIcon icon;
    icon.Assign(TBitmap(half));
    gif.SetTransparent(true);
    gif.Frame(0).Assign(icon);
    EXPECT_EQ(Drawn(gif), "\nBR?\n");  // nothing is half transparent, and magenta is there
    gif.Frame(0).Assign(WhitePoint());
    EXPECT_EQ(Drawn(gif), "\n.B\n");
    TJPEGImage photograph;
    photograph.Assign(Striped(clBlack, clWhite));
    gif.Frame(0).Assign(photograph);
    EXPECT_EQ(Drawn(gif), "\nKK..\nKK..\n");
}

// With more colours than a GIF has, none comes to share the entry of the transparent one.
TEST(GifImage, ManyColorsLeaveTheTransparentOneAlone) {
    TBitmap bitmap(64, 64, PixelFormat::Bit24);
    std::vector<std::uint32_t> pixels;
    for (std::uint32_t i = 0; i < 64 * 64; ++i)
        pixels.push_back(i % 8 == 0 ? 0xFFFFFF : 0xFFFFFF - (i % 64 * 4 << 16 | i / 64 * 2));
    pixels[1] = 0xFFFFFE;
    bitmap.SetPixels(pixels);
    bitmap.SetTransparentColor(clWhite);
    bitmap.SetTransparent(true);
    for (const bool grayscale : {false, true}) {
        TGIFImage gif, read;
        gif.Assign(bitmap);
        gif.Frame(0).Grayscale = grayscale;
        Load(read, Save(gif));
        ASSERT_EQ(read.Frame(0).TransparentColor, clWhite);
        const QImage shown = read.Bitmap().ToImage();
        for (int i = 0; i < 64 * 64; ++i)
            ASSERT_EQ(PixelOf(shown, i % 64, i / 64) == clWhite, pixels[std::size_t(i)] == 0xFFFFFF) << i;
    }
}

TEST(GifImage, TellsHowFarItIs) {
    TGIFImage gif;
    std::vector<int> percents;
    bool abort = false;
    gif.OnProgress = [&](TPersistent&, ProgressStage stage, int percent, const QString&) {
        percents.push_back(percent);
        if (abort && stage == ProgressStage::Running)
            throw EAbort();
    };
    gif.Assign(Striped(clRed, clBlue));
    gif.Frame(0).FrameDelay = 50;
    abort = true;
    EXPECT_THROW(Save(gif), EAbort);
    EXPECT_FALSE(gif.Frame(0).IsPacked());
    EXPECT_EQ(gif.Frame(0).FrameDelay, 50);
    abort = false;
    percents.clear();
    Save(gif);
    EXPECT_EQ(percents, (std::vector{0, 50, 100, 100}));
}

TEST(GifImage, IsAKindOfPicture) {
    const StartUp start_up(GifStartUp());
    EXPECT_EQ(Desk::Get().ToQt(crPictureHand).shape(), Qt::OpenHandCursor);
    EXPECT_EQ(FindClass(u"TGIFImage"_s), &TGIFImage::Info());

    const QTemporaryDir folder;
    TGIFImage gif;
    Load(gif, GoodGifs().back().File);
    gif.SaveToFile(folder.filePath(u"a.gif"_s));
    TPicture picture, pasted;
    picture.LoadFromFile(folder.filePath(u"a.gif"_s));
    ASSERT_EQ(&picture.Graphic()->Class(), &TGIFImage::Info());

    QMimeData clipboard;
    gif.SetFrameIndex(1);
    gif.SaveToClipboard(clipboard);
    EXPECT_EQ(clipboard.data(u"image/gif"_s), Save(gif));
    EXPECT_EQ(qvariant_cast<QImage>(clipboard.imageData()).size(), QSize(13, 9));  // the first frame
    pasted.LoadFromClipboard(clipboard);
    EXPECT_TRUE(pasted.Graphic()->Equals(*picture.Graphic()));

    QMimeData only_picture;
    gif.Assign(Striped(clRed, clBlue));
    gif.SaveToClipboard(only_picture);
    EXPECT_FALSE(only_picture.hasFormat(u"image/gif"_s));
    gif.Frame(0).TransparentColor = clRed;
    gif.SaveToClipboard(only_picture);
    const auto on_white = qvariant_cast<QImage>(only_picture.imageData());
    EXPECT_EQ(on_white.pixelColor(0, 0), Qt::white);
    EXPECT_EQ(on_white.pixelColor(3, 0), Qt::blue);

    // A form that stores one, also while it is empty.
    for (const bool empty : {false, true}) {
        TMemoryStream stored;
        empty ? gif.Clear() : void();
        gif.WriteData(stored);
        stored.SetPosition(0);
        TGIFImage read;
        read.ReadData(stored);
        EXPECT_TRUE(read.Equals(gif));
    }
}

}  // namespace kwv
