// Pictures of several kinds in one holder: files, clipboard, stored forms.
#include "platform/base/stream.h"
#include "platform/drawing/bitmap.h"
#include "platform/drawing/metafile.h"
#include "platform/drawing/qt_graphics.h"
#include "platform/objects/class_info.h"
#include "platform/objects/object_text.h"
#include "platform/windows/dialogs.h"
#include "tests/platform/drawing/sheet.h"

#include <QBuffer>
#include <QTemporaryDir>
#include <gtest/gtest.h>

namespace kwv {

namespace {

// Something on a form that shows a picture.
class TShowcase : public TComponent {
public:
    using TComponent::TComponent;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TPicture Picture;
    TBitmap Glyph;
};

class TTestPicture : public TBitmap {
public:
    static const ClassInfo& Info() {
        static const ClassInfo info = Describe<TTestPicture>("TTestPicture", TBitmap::Info());
        return info;
    }
    const ClassInfo& Class() const override { return Info(); }
};

const ClassInfo& TShowcase::Info() {
    static const ClassInfo info = Describe<TShowcase>("TShowcase", TComponent::Info())
                                      .Object("Picture", &TShowcase::Picture)
                                      .Object("Glyph", &TShowcase::Glyph);
    return info;
}

std::unique_ptr<TBitmap> RedAndBlue() {
    auto bitmap = std::make_unique<TBitmap>(16, 8, PixelFormat::Bit24);
    bitmap->Canvas().FillRect({0, 0, 16, 8}, clRed);
    bitmap->Canvas().FillRect({0, 0, 8, 8}, clBlue);
    return bitmap;
}

QByteArray BytesOf(const TGraphic& graphic) {
    TMemoryStream stream;
    graphic.SaveToStream(stream);
    return stream.Bytes();
}

QByteArray FileOf(const QImage& image, const char* type) {
    QBuffer buffer;
    EXPECT_TRUE(image.save(&buffer, type));
    return buffer.data();
}

void Write(const QString& name, const QByteArray& bytes) {
    TFileStream(name, TFileStream::Mode::Create).WriteBytes(bytes);
}

// The heads of two metafiles, 2 × 1 inches large.
QByteArray WindowsMetafile() {
    return QByteArray::fromHex("D7CDC69A 0000"
                               "0000 0000 C800 6400"
                               "6400"
                               "00000000 0000");
}
QByteArray EnhancedMetafile() {
    TMemoryStream file;
    file.WriteNumber(std::uint32_t(1));
    file.SetPosition(32);
    file.WriteNumber(std::int32_t(5080));
    file.WriteNumber(std::int32_t(2540));
    file.WriteBytes(" EMF");
    return file.Bytes();
}

}  // namespace

TEST(Picture, LoadsByExtensionAndWritesTheSameBytes) {
    const QTemporaryDir folder;
    const QImage image = RedAndBlue()->ToImage();
    const struct {
        const char* Extension;
        QByteArray File;
        const ClassInfo& Class;
        TSize Size{16, 8};
    } cases[] = {
        {"bmp", BytesOf(*RedAndBlue()), TBitmap::Info()},
        {"JPG", FileOf(image, "jpeg"), TJPEGImage::Info()},
        {"jpeg", FileOf(image, "jpeg"), TJPEGImage::Info()},
        {"ico", FileOf(image, "ico"), TIcon::Info()},
        {"wmf", WindowsMetafile(), TMetafile::Info(), {192, 96}},
        {"emf", EnhancedMetafile(), TMetafile::Info(), {192, 96}},
        // These extensions don't tell the kind.
        {"28", FileOf(image, "jpeg"), TJPEGImage::Info()},
        {"bmp", FileOf(image, "jpeg"), TJPEGImage::Info()},
        {"jpg", BytesOf(*RedAndBlue()), TBitmap::Info()},
    };
    TPicture picture;
    int changes = 0;
    picture.OnChange = [&](TPersistent&) { ++changes; };
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.Extension);
        const QString name = folder.filePath(u"picture."_s + QLatin1String(expected.Extension));
        Write(name, expected.File);
        picture.LoadFromFile(name);
        EXPECT_EQ(&picture.Graphic()->Class(), &expected.Class);
        EXPECT_EQ((TSize{picture.Width(), picture.Height()}), expected.Size);
        TPicture copy;
        copy.Assign(picture);
        copy.SaveToFile(name);
        EXPECT_EQ(TFileStream(name, TFileStream::Mode::Read).ReadBytes(expected.File.size()), expected.File);
    }
    EXPECT_EQ(changes, int(std::size(cases)));

    Write(folder.filePath(u"cut.jpg"_s), FileOf(image, "jpeg").first(100));
    EXPECT_THROW(picture.LoadFromFile(folder.filePath(u"cut.jpg"_s)), EInvalidGraphic);
    EXPECT_THROW(picture.LoadFromFile(folder.filePath(u"picture.xyz"_s)), EInvalidGraphic);
    EXPECT_THROW(picture.SaveToFile(folder.filePath(u"none/picture.emf"_s)), EWriteError);
    EXPECT_EQ(picture.Width(), 16);
}

TEST(Picture, OtherGraphicsAreEncodedOnce) {
    TJPEGImage jpeg;
    jpeg.Assign(*RedAndBlue());
    const QByteArray bytes = BytesOf(jpeg);
    TMemoryStream stream(bytes);
    jpeg.LoadFromStream(stream);
    EXPECT_EQ(BytesOf(jpeg), bytes);
    TBitmap bitmap;
    bitmap.Assign(jpeg);
    EXPECT_EQ(bitmap.Width(), 16);
    EXPECT_GT(RedOf(bitmap.Canvas().Pixel(15, 7)), 240);

    QImage clear(4, 4, QImage::Format_ARGB32_Premultiplied);
    clear.fill(Qt::transparent);
    clear.setPixelColor(0, 0, QColor(255, 0, 0, 1));
    jpeg.Assign(TBitmap(clear));
    EXPECT_GT(qGreen(QImage::fromData(BytesOf(jpeg)).pixel(2, 2)), 240);  // white shows through
    EXPECT_THROW(TMetafile().Assign(jpeg), EConvertError);
}

TEST(Picture, IconsShowTheirBestPicture) {
    // One file of several: each has its row of 16 bytes at the beginning, which tells size, bits and place.
    const int widths[] = {16, 48, 32, 64};
    TMemoryStream icon(QByteArray::fromHex("000001000400"));
    icon.SetPosition(6 + 16 * 4);
    for (int i = 0; i < 4; ++i) {
        QImage image(widths[i], widths[i], QImage::Format_ARGB32);
        image.fill(Qt::red);
        const QByteArray single = FileOf(image, "ico");
        const auto place = std::uint32_t(icon.Position());
        icon.WriteBytes(single.mid(22));
        icon.SetPosition(6 + 16 * i);
        icon.WriteBytes(single.mid(6, 12));
        icon.WriteNumber(place);
        icon.SetPosition(icon.Size());
    }
    icon.SetPosition(0);
    TIcon shown;
    shown.LoadFromStream(icon);
    EXPECT_EQ(shown.Width(), 32);
}

TEST(Picture, GoesThroughTheClipboard) {
    const auto copy = [](const TPicture& picture) {
        auto data = std::make_unique<QMimeData>();
        picture.SaveToClipboard(*data);
        SetClipboardData(std::move(data));
    };
    TPicture picture, pasted;
    EXPECT_THROW(pasted.LoadFromClipboard(QMimeData()), EInvalidGraphic);

    picture.SetGraphic(RedAndBlue());
    copy(picture);
    pasted.LoadFromClipboard(ClipboardData());
    EXPECT_TRUE(pasted.Graphic()->Equals(*picture.Graphic()));

    auto jpeg = std::make_unique<TJPEGImage>();
    jpeg->Assign(*RedAndBlue());
    picture.SetGraphic(std::move(jpeg));
    copy(picture);
    pasted.LoadFromClipboard(ClipboardData());
    EXPECT_TRUE(pasted.Graphic()->Equals(*picture.Graphic()));
    TBitmap bitmap;
    bitmap.LoadFromClipboard(ClipboardData(), ClipboardPicture);
    EXPECT_EQ(bitmap.Width(), 16);
}

TEST(Picture, IsStoredWithItsForm) {
    TShowcase showcase;
    const QString empty = WriteComponent(showcase);
    showcase.Picture.SetGraphic(RedAndBlue());
    showcase.Glyph.SetFormat(PixelFormat::Bit4);
    showcase.Glyph.SetSize(3, 2);
    const QString text = WriteComponent(showcase);

    TShowcase read;
    ReadComponent(text, read);
    EXPECT_TRUE(read.Picture.Graphic()->Equals(*showcase.Picture.Graphic()));
    EXPECT_TRUE(read.Glyph.Equals(showcase.Glyph));
    EXPECT_EQ(read.Glyph.Format(), PixelFormat::Bit4);

    // An inherited form stores only what differs, also that a picture is gone.
    EXPECT_FALSE(WriteComponent(read, &showcase).contains(u"Data"_s));
    read.Picture.SetGraphic(nullptr);
    read.Glyph.SetSize(0, 0);
    const QString changes = WriteComponent(read, &showcase);
    ReadComponent(changes, showcase);
    EXPECT_EQ(WriteComponent(showcase), empty);

    const QString damaged = QString(text).replace(u"42"_s, u"43"_s);  // "BM" …
    EXPECT_THROW(ReadComponent(damaged, read), EReadError);
}

TEST(PictureFormats, SayWhatAFileDialogOffers) {
    EXPECT_EQ(PictureFormats::FileFilter(&TMetafile::Info()),
              u"All (*.emf;*.wmf)|*.emf;*.wmf|Enhanced Metafiles (*.emf)|*.emf|Metafiles (*.wmf)|*.wmf"_s);
    PictureFormats::Register({u"pic"_s, u"Tests"_s, &TTestPicture::Info(), {}});
    PictureFormats::Register({{}, {}, &TTestPicture::Info(), u"image/x-test"_s});
    EXPECT_EQ(PictureFormats::ByExtension(u"PIC"_s)->Class, &TTestPicture::Info());
    EXPECT_EQ(PictureFormats::ByExtension({}), nullptr);
    EXPECT_EQ(PictureFormats::FileFilter(&TTestPicture::Info()), u"Tests (*.pic)|*.pic"_s);
    PictureFormats::Unregister(TTestPicture::Info());
    EXPECT_EQ(PictureFormats::ByExtension(u"pic"_s), nullptr);
    EXPECT_EQ(PictureFormats::ByClass(TTestPicture::Info())->Extension, u"bmp"_s);  // it is a bitmap, after all
}

}  // namespace kwv
