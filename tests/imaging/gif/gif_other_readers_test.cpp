// Pictures pass between this reader and writer and those of others, and show the same everywhere.
#include "imaging/gif/lzw.h"
#include "tests/imaging/gif/gif_bytes.h"
#include "tests/imaging/gif/giflib.h"
#include "tests/support/longer_runs.h"

#include <QBuffer>
#include <QImageReader>
#include <gtest/gtest.h>
#include <random>

namespace kwv {

namespace {

constexpr QRgb Background = 0xFF010203;  // shows where a picture is transparent

QImage EmptySheet(QSize size) {
    QImage sheet(size, QImage::Format_RGB32);
    sheet.fill(Background);
    return sheet;
}

// What the frames look like, one by one.
using Looks = std::vector<QImage>;

Looks LooksOf(const PlainGif& gif) {
    Looks looks;
    for (const PlainPicture& picture : gif.Pictures) {
        QImage sheet = EmptySheet(picture.Pixels.size());
        for (int y = 0; y < sheet.height(); ++y)
            for (int x = 0; x < sheet.width(); ++x)
                if (const int index = picture.Pixels.pixelIndex(x, y); index != picture.Transparent)
                    sheet.setPixel(x, y, picture.Pixels.color(index));
        looks.push_back(sheet);
    }
    return looks;
}

Looks LooksOf(const TGIFImage& gif) {
    Looks looks;
    for (int i = 0; i < gif.Count(); ++i) {
        QImage sheet = EmptySheet({gif.Frame(i).Width(), gif.Frame(i).Height()});
        TCanvas canvas(sheet);
        gif.Frame(i).Draw(canvas, {0, 0, sheet.width(), sheet.height()}, true);
        looks.push_back(sheet);
    }
    return looks;
}

// Qt shows the whole screen; the first picture alone is on it.
QImage FirstLookInQt(QByteArray bytes, QRect place) {
    QBuffer buffer(&bytes);
    const QImage screen = QImageReader(&buffer, "gif").read().copy(place);
    QImage sheet = EmptySheet(screen.size());
    QPainter(&sheet).drawImage(0, 0, screen);
    return sheet;
}

// What the dice give: any depth, few colours, so that some stand in a table twice.
class RandomGifs {
public:
    explicit RandomGifs(unsigned seed) : random_(seed) {}

    PlainGif Next() {
        PlainGif gif{{UpTo(80), UpTo(60)}, Colors(), {}};
        const int count = UpTo(3);
        for (int i = 0; i < count; ++i)
            gif.Pictures.push_back(Picture(gif));
        return gif;
    }

private:
    int Below(int limit) { return int(random_() % unsigned(limit)); }
    int UpTo(int limit) { return 1 + Below(limit); }

    QList<QRgb> Colors() {
        QList<QRgb> colors(1 << UpTo(8));
        for (QRgb& color : colors)
            color = qRgb(Below(4) * 80, Below(4) * 80, Below(16) * 17);
        return colors;
    }

    PlainPicture Picture(const PlainGif& gif) {
        PlainPicture picture;
        picture.HasOwnColors = Below(2);
        const QList<QRgb> colors = picture.HasOwnColors ? Colors() : gif.Colors;
        picture.Pixels = QImage(UpTo(gif.Screen.width()), UpTo(gif.Screen.height()), QImage::Format_Indexed8);
        picture.Pixels.setColorTable(colors);
        picture.At = {Below(gif.Screen.width() - picture.Pixels.width() + 1),
                      Below(gif.Screen.height() - picture.Pixels.height() + 1)};
        for (int y = 0; y < picture.Pixels.height(); ++y)
            for (int x = 0; x < picture.Pixels.width(); ++x)
                picture.Pixels.setPixel(x, y, uint(Below(int(colors.size()))));
        picture.Interlaced = Below(2);
        picture.Transparent = Below(2) ? Below(int(colors.size())) : -1;
        picture.Delay = Below(3) * 33;
        picture.Disposal = Below(4);
        return picture;
    }

    std::mt19937 random_;
};

// One picture with 256 colours.
PlainGif ManyColored(QSize size, const std::function<int(int x, int y)>& index) {
    PlainGif gif{size, QList<QRgb>(256), {}};
    for (int i = 0; i < 256; ++i)
        gif.Colors[i] = qRgb(i, 255 - i, i * 7 % 256);
    PlainPicture& picture = gif.Pictures.emplace_back();
    picture.Pixels = QImage(size, QImage::Format_Indexed8);
    picture.Pixels.setColorTable(gif.Colors);
    for (int y = 0; y < size.height(); ++y)
        for (int x = 0; x < size.width(); ++x)
            picture.Pixels.setPixel(x, y, uint(index(x, y)));
    return gif;
}

// The same file with its pixels packed by somebody else.
QByteArray Packed(const PlainGif& many_colored, const QByteArray& data) {
    constexpr qsizetype DataAt = 13 + 3 * 256 + 8 + 10;  // behind header, colours, control and descriptor
    return WriteWithGiflib(many_colored).first(DataAt) + data + ';';
}

// All of them see the same pictures in these bytes.
void ExpectLooks(const QByteArray& bytes, const Looks& looks) {
    const PlainGif gif = ReadWithGiflib(bytes);
    TGIFImage ours;
    Load(ours, bytes);
    ASSERT_EQ(LooksOf(gif), looks);
    ASSERT_EQ(LooksOf(ours), looks);
    // Qt forgets rows of low interlaced pictures.
    const PlainPicture& first = gif.Pictures.front();
    if (!first.Interlaced || looks.front().height() > 4) {
        ASSERT_EQ(FirstLookInQt(bytes, {first.At, looks.front().size()}), looks.front());
    }
    EXPECT_FALSE(ours.Corrupted());
}

}  // namespace

TEST(GifOtherReaders, ShowTheSamePictures) {
    RandomGifs random(WalkSeed(1));
    for (int i = 0; i < 200 && !HasFailure(); ++i) {
        SCOPED_TRACE(i);
        const PlainGif made = random.Next();
        const QByteArray bytes = WriteWithGiflib(made);
        const Looks looks = LooksOf(made);
        ExpectLooks(bytes, looks);

        TGIFImage read, packed_anew;
        Load(read, bytes);
        for (int frame = 0; frame < read.Count(); ++frame) {
            EXPECT_EQ(read.Frame(frame).FrameDelay, made.Pictures[std::size_t(frame)].Delay * 10);
            EXPECT_EQ(read.Frame(frame).DisposalMethod, made.Pictures[std::size_t(frame)].Disposal);
            packed_anew.AddFrame(read.Frame(frame).TransparentBitmap());
            packed_anew.Frame(frame).SetTopLeft(read.Frame(frame).TopLeft());
        }
        ExpectLooks(Save(read), looks);
        ExpectLooks(Save(packed_anew), looks);
    }
}

// A table of 256 colours of which only the first ones are used, so that its codes begin smaller.
TEST(GifOtherReaders, AcceptCodesSmallerThanTheirTable) {
    for (const int bits : {2, 3, 4, 7}) {
        SCOPED_TRACE(bits);
        const PlainGif gif = ManyColored({20, 9}, [bits](int x, int y) { return (x * x + y) % (1 << bits); });
        LzwEncoder encoder(bits);
        for (int y = 0; y < 9; ++y)
            encoder.Add({gif.Pictures[0].Pixels.constScanLine(y), 20});
        ExpectLooks(Packed(gif, encoder.Finish()), LooksOf(gif));
    }
}

// Nothing clears this one: when the table is full, its codes just stay.
TEST(GifOtherReaders, AcceptAFullTable) {
    constexpr int Width = 100, Height = 50, Clear = 256, FirstFree = 258, Last = 4095;
    const auto pixel = [](int i) { return i * i / 3 % 256; };
    const PlainGif gif = ManyColored({Width, Height}, [pixel](int x, int y) {
        const int i = y * Width + x, left = Width * Height - i;
        return pixel(left > 2 ? i : Last - FirstFree + 2 - left);  // the last code, once more
    });
    std::string bits;
    int count = Clear;
    const auto write = [&](int code) {
        for (int bit = 0; std::min(count, Last) >> bit != 0; ++bit)
            bits += char(code >> bit & 1);
        ++count;
    };
    write(Clear);
    for (int i = 0; i < Width * Height - 2; ++i)
        write(pixel(i));
    write(Last);
    QByteArray data(1, 8);
    for (std::size_t at = 0; at < bits.size(); at += 8) {
        char byte = 0;
        for (std::size_t bit = at; bit < std::min(at + 8, bits.size()); ++bit)
            byte = char(byte | bits[bit] << (bit - at));
        data.append('\1').append(byte);
    }
    ExpectLooks(Packed(gif, data + '\0'), LooksOf(gif));
}

// It fills the table of codes again and again, and codes have 12 bits most of the time.
TEST(GifOtherReaders, ShowTheSameNoise) {
    std::mt19937 random(WalkSeed(1));
    QImage noise(3000, 1000, QImage::Format_Indexed8);
    QList<QRgb> colors;
    for (int i = 0; i < 256; ++i)
        colors.push_back(qRgb(i, 0, 255 - i));
    noise.setColorTable(colors);
    for (int y = 0; y < noise.height(); ++y)
        std::generate_n(noise.scanLine(y), noise.width(), std::ref(random));
    TGIFImage gif;
    gif.Assign(TBitmap(noise));
    const QByteArray bytes = Save(gif);
    EXPECT_GT(bytes.size(), noise.sizeInBytes());  // noise can't be packed
    ExpectLooks(bytes, {noise.convertToFormat(QImage::Format_RGB32)});
}

}  // namespace kwv
