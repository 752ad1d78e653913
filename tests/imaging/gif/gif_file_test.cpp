// Files as others leave them, whole and damaged.
#include "imaging/gif/gif_errors.h"
#include "platform/base/scope.h"
#include "tests/imaging/gif/gif_bytes.h"
#include "tests/imaging/gif/gif_samples.h"
#include "tests/support/picture.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

QByteArray Hex(const char* digits) { return QByteArray::fromHex(digits); }

// A screen of 3 × 2 with four colours, and a picture without a size, which fills it.
const QByteArray Colors = Hex("000000 FFFFFF FF0000 0000FF");
const QByteArray Screen = "GIF89a" + Hex("0300 0200 91 01 00") + Colors;
const QByteArray Place = Hex("2C 0000 0000 0000 0000 00");
const QByteArray Pixels = Hex("02 04 44343305 00");  // 0, 1, 2 and 3, 3, 3
const QByteArray Picture = Place + Pixels;
const std::string Whole = "\nKWR\nBBB\n";

std::string Shown(const TGIFImage& gif) {
    return Letters(gif.Bitmap().ToImage(), {{clBlack, 'K'}, {clWhite, 'W'}, {clRed, 'R'}, {clBlue, 'B'}});
}

std::string ErrorOf(const QByteArray& file) {
    try {
        TGIFImage gif;
        Load(gif, file);
        return "";
    } catch (const EInvalidGraphic& error) {
        return error.what();
    }
}

}  // namespace

TEST(GifFile, SaysWhatIsWrong) {
    const struct {
        QByteArray File;
        std::string Error;
    } cases[] = {
        {{}, ""},
        {Screen, ""},
        {"gIF87A" + Screen.mid(6) + Picture, ""},
        {"GIF90a" + Screen.mid(6) + Picture, "Unknown GIF version"},
        {"GIF8", "Stream read error"},
        {Screen + Hex("21 0A 00") + Picture, "Unrecognized extension block: 0a"},
        {Screen + "?" + Picture, "Stream read error"},
        {Screen + Hex("2C 0000 0000 FFFF FFFF 00") + Pixels, "GIF encoded data is corrupt"},
        {Screen + Hex("2C 0000 0000 803E 803E 00") + Pixels, "GIF encoded data is corrupt"},  // 16000 × 16000
        {"GIF89a" + Hex("0300 0200 00 00 00") + Picture, "Wrong number of colors; must be a power of 2"},
    };
    for (const auto& [file, error] : cases)
        EXPECT_EQ(ErrorOf(file), error) << file.toHex(' ').toStdString();
}

TEST(GifFile, DamagedPicturesShowWhatIsThere) {
    const std::string first_row = "\nKWR\nKKK\n", nothing = "\nKKK\nKKK\n";
    const struct {
        const char* Fault;
        QByteArray Data;
        std::string Shown;
        std::string Error;  // when corruption isn't ignored
    } cases[] = {
        {"no end code", Hex("02 04 44343300 00"), Whole, ""},
        {"nothing after the last block", Hex("02 04 44343305"), Whole, ""},
        {"an early end", Hex("02 03 443453 00"), first_row, "Stream read error"},
        {"missing codes", Hex("02 02 4434 00"), first_row, "Stream read error"},
        {"a cut block", Hex("02 01 44 09 34"), first_row, "Stream read error"},
        {"a cut block with all codes", Hex("02 02 4434 09 3305"), Whole, "Stream read error"},
        {"a block without bytes", Hex("02 02 4434 09"), first_row, "Stream read error"},
        {"a code that isn't there yet", Hex("02 01 3C 00"), nothing, "GIF encoded data is corrupt"},
        {"too small codes", Hex("01 04 44343305 00"), nothing, "GIF code size not in range 2 to 9"},
        {"too large codes", Hex("0A 04 44343305 00"), nothing, "GIF code size not in range 2 to 9"},
        {"no codes", Hex("02 00"), nothing, "Stream read error"},
    };
    for (const auto& [fault, data, shown, error] : cases) {
        SCOPED_TRACE(fault);
        const QByteArray file = Screen + Place + data;
        TGIFImage gif, again;
        Load(gif, file);
        EXPECT_EQ(Shown(gif), shown);
        EXPECT_EQ(gif.Corrupted(), !error.empty());
        Load(again, Save(gif));  // the file is a whole one again
        EXPECT_EQ(Shown(again), shown);

        const InScope strict(GifIgnoreCorruption, false);
        EXPECT_EQ(ErrorOf(file), error);
    }
}

TEST(GifFile, NotesBelongToTheNextPicture) {
    const QByteArray comment = Hex("21 FE 02") + "hi" + Hex("00");
    const QByteArray text = Hex("21 01 0C 000000000000000000000000 00");
    const QByteArray control = Hex("21 F9 04 09 9A19 02 00");  // red is transparent; 6554 hundredths
    const auto loop = [](const char* count) {
        return Hex("21 FF 0B") + "NETSCAPE2.0" + Hex("03 01") + Hex(count) + '\0';
    };

    TGIFImage gif;
    const QByteArray second = '\0' + control + text + Picture;
    Load(gif, Screen + loop("0000") + comment + control + Picture + second + comment + comment + ';');
    ASSERT_EQ(gif.Count(), 2);
    EXPECT_EQ(gif.Frame(0).Comment(), QStringList(u"hi"_s));
    EXPECT_EQ(gif.Frame(0).FrameDelay, 65540);
    EXPECT_EQ(gif.Frame(0).DisposalMethod, 2);
    EXPECT_EQ(gif.Frame(0).TransparentColor, clRed);
    EXPECT_EQ(gif.Frame(1).FrameDelay, 0);  // that one was for the text
    EXPECT_EQ(gif.Comment(), QStringList({u"hi"_s, u"\r\n\r\n"_s, u"hi"_s}));
    EXPECT_EQ(gif.Header().BackgroundColor, clWhite);
    EXPECT_TRUE(gif.Header().Looping);
    EXPECT_EQ(gif.Header().RepeatCount, 0);
    Load(gif, Screen + loop("FFFF") + Picture);
    EXPECT_EQ(gif.Header().RepeatCount, 30000);
}

TEST(GifFile, IsSavedWithAScreenForAllPictures) {
    const QByteArray place = Hex("2C 0100 0100 0300 0200 00");
    for (const char* const screen : {"0000 0000", "0900 0900"}) {
        TGIFImage gif, saved;
        Load(gif, "GIF89a" + Hex(screen) + Screen.mid(10) + place + Pixels);
        Load(saved, Save(gif));
        EXPECT_EQ(saved.Header().Screen, (TSize{4, 3}));
        EXPECT_EQ(Shown(saved), Whole);
    }
}

TEST(GifFile, InterlacedRowsComeInPasses) {
    TGIFImage gif;
    Load(gif, "GIF89a" + Hex("0100 0300 91 00 00") + Colors + Hex("2C 0000 0000 0000 0000 40 02 02 4414 00"));
    EXPECT_EQ(Shown(gif), "\nK\nR\nW\n");  // stored as black, white, red
}

// Whatever is missing at its end: out comes an error, or a picture that can be saved.
TEST(GifFile, MayEndAnywhere) {
    const auto load = [](TGIFImage& gif, const QByteArray& file) {
        try {
            Load(gif, file);
            for (int i = 0; i < gif.Count(); ++i)
                gif.Frame(i).Bitmap();
            return gif.Count() > 0;
        } catch (const EInvalidGraphic&) {
            return false;
        }
    };
    for (const GifSample& sample : GoodGifs())
        for (const bool ignored : {true, false}) {
            const InScope ignoring(GifIgnoreCorruption, ignored);
            for (qsizetype length = 0; length <= sample.File.size(); ++length) {
                TGIFImage gif;
                const bool loaded = load(gif, sample.File.first(length));
                EXPECT_TRUE(loaded || length < sample.File.size()) << sample.Name;
                if (loaded)
                    Save(gif);
            }
        }
}

}  // namespace kwv
