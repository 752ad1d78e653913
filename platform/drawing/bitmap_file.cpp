// Bitmap files. They hold the lowest row first, blue before green before red, each row filled up to four bytes.
#include "platform/drawing/bitmap_file.h"

#include "platform/base/stream.h"
#include "platform/drawing/pixels.h"

#include <bit>

namespace kwv {

namespace {

constexpr std::uint16_t Signature = 0x4D42;             // "BM"
constexpr std::uint32_t UsualColorSpace = 0x7352'4742;  // "sRGB"
constexpr int FileHeaderSize = 14, InfoHeaderSize = 40, OldHeaderSize = 12, AlphaHeaderSize = 108;

enum Compression : std::uint32_t { Plain = 0, Runs8 = 1, Runs4 = 2, Masks = 3, MasksWithAlpha = 6 };

struct ChannelMasks {
    std::uint32_t Red, Green, Blue, Alpha;
    bool operator==(const ChannelMasks&) const = default;
};
constexpr ChannelMasks Masks555 = {0x7C00, 0x3E0, 0x1F, 0};
constexpr ChannelMasks Masks565 = {0xF800, 0x7E0, 0x1F, 0};
constexpr ChannelMasks Masks8888 = {0xFF0000, 0xFF00, 0xFF, 0xFF000000};

struct Header {
    std::int64_t Width = 0, Height = 0;
    bool TopRowFirst = false;
    int Bits = 0;
    std::uint32_t Compression = Plain;
    ChannelMasks Channels{};
    QList<QRgb> Palette;
    std::int64_t PixelsAt = 0;
};

[[noreturn]] void Fail(const QString& reason) { throw EInvalidGraphic(u"The bitmap can't be read: %1"_tr.arg(reason)); }
[[noreturn]] void FailAsDamaged() { Fail(u"the file is damaged"_tr); }
[[noreturn]] void FailAsUnknown() { Fail(u"this kind of bitmap isn't known"_tr); }

std::int64_t BytesInRow(std::int64_t width, int bits) { return (width * bits + 31) / 32 * 4; }

// --- Headers

ChannelMasks ReadMasks(TStream& file, const Header& header, std::uint32_t header_size) {
    if (header.Compression == Plain)
        return header.Bits == 16 ? Masks555 : Masks8888;
    // They follow the first 40 bytes, whether they belong to the header or come behind it.
    ChannelMasks masks{file.ReadNumber<std::uint32_t>(), file.ReadNumber<std::uint32_t>(),
                       file.ReadNumber<std::uint32_t>(), 0};
    if (header.Compression == MasksWithAlpha || header_size >= 56)
        masks.Alpha = file.ReadNumber<std::uint32_t>();
    return masks;
}

// As many colours as are used and stand before the pixels; the rest is black.
QList<QRgb> ReadPalette(TStream& file, int bits, std::uint32_t used, std::int64_t pixels_at, bool is_old) {
    const std::int64_t all = 1 << bits, bytes = is_old ? 3 : 4;
    std::int64_t count = used == 0 ? all : std::min<std::int64_t>(used, all);
    if (pixels_at > file.Position())
        count = std::min(count, (pixels_at - file.Position()) / bytes);
    QList<QRgb> palette(all, NoAlpha);
    for (QRgb& color : std::span(palette.data(), std::size_t(count))) {
        std::uint32_t stored = 0;
        file.ReadBuffer(&stored, bytes);
        color = stored | NoAlpha;
    }
    return palette;
}

bool IsKnown(const Header& header) {
    switch (header.Compression) {
        case Plain:
            return header.Bits == 1 || header.Bits == 4 || header.Bits == 8 || header.Bits == 16 || header.Bits == 24 ||
                   header.Bits == 32;
        case Runs8: return header.Bits == 8;
        case Runs4: return header.Bits == 4;
        case Masks:
        case MasksWithAlpha: return header.Bits == 16 || header.Bits == 32;
        default: return false;
    }
}

Header ReadHeader(TStream& file) {
    Header header;
    if (file.ReadNumber<std::uint16_t>() != Signature)
        Fail(u"this is no bitmap file"_tr);
    file.SetPosition(10);  // the file's size, often wrong, and what is reserved
    header.PixelsAt = file.ReadNumber<std::uint32_t>();
    const auto header_size = file.ReadNumber<std::uint32_t>();
    const bool is_old = header_size == OldHeaderSize;
    if (!is_old && header_size < InfoHeaderSize)
        FailAsDamaged();
    header.Width = is_old ? file.ReadNumber<std::uint16_t>() : file.ReadNumber<std::int32_t>();
    const std::int64_t height = is_old ? file.ReadNumber<std::uint16_t>() : file.ReadNumber<std::int32_t>();
    header.Height = std::abs(height);
    header.TopRowFirst = height < 0;
    file.ReadNumber<std::uint16_t>();  // planes
    header.Bits = file.ReadNumber<std::uint16_t>();
    std::uint32_t used_colors = 0;
    if (!is_old) {
        header.Compression = file.ReadNumber<std::uint32_t>();
        file.SetPosition(FileHeaderSize + 32);  // the size of the pixels, and of the picture on paper
        used_colors = file.ReadNumber<std::uint32_t>();
        file.ReadNumber<std::uint32_t>();  // how many colours matter
    }
    if (header.Width <= 0 || header.Height == 0)
        FailAsDamaged();
    if (!IsKnown(header))
        FailAsUnknown();

    if (header.Bits == 16 || header.Bits == 32)
        header.Channels = ReadMasks(file, header, header_size);
    file.SetPosition(std::max<std::int64_t>(file.Position(), FileHeaderSize + std::int64_t(header_size)));
    if (header.Bits <= 8)
        header.Palette = ReadPalette(file, header.Bits, used_colors, header.PixelsAt, is_old);
    header.PixelsAt = std::max(header.PixelsAt, file.Position());
    return header;
}

// --- Pixels that stand there one by one

// One channel of a pixel, widened to 8 bits by repeating its highest ones.
class Channel {
public:
    explicit Channel(std::uint32_t mask) : mask_(mask), shift_(mask ? std::countr_zero(mask) : 0) {
        const int bits = std::bit_width(mask >> shift_);
        if (bits != std::popcount(mask) || bits > 8)
            FailAsUnknown();
        for (int value = 0; bits > 0 && value < 1 << bits; ++value) {
            int wide = value << (8 - bits);
            for (int filled = bits; filled < 8; filled *= 2)
                wide |= wide >> filled;
            widened_[std::size_t(value)] = std::uint8_t(wide);
        }
    }
    std::uint32_t operator()(std::uint32_t pixel) const { return widened_[(pixel & mask_) >> shift_]; }

private:
    std::uint32_t mask_;
    int shift_;
    std::array<std::uint8_t, 256> widened_{};
};

void ReadIndexes(const std::uint8_t* from, int bits, std::span<std::uint8_t> row) {
    const int mask = (1 << bits) - 1;
    for (std::size_t bit = 0; std::uint8_t& index : row) {
        index = std::uint8_t(from[bit / 8] >> (8 - std::size_t(bits) - bit % 8) & std::size_t(mask));
        bit += std::size_t(bits);
    }
}

template <class Stored>
void ReadChannels(const std::uint8_t* from, const std::array<Channel, 4>& channels, std::span<QRgb> row) {
    const auto& [red, green, blue, alpha] = channels;
    for (QRgb& pixel : row) {
        Stored stored;
        std::memcpy(&stored, from, sizeof stored);
        from += sizeof stored;
        pixel = alpha(stored) << 24 | red(stored) << 16 | green(stored) << 8 | blue(stored);
    }
}

void ReadColors(const std::uint8_t* from, std::span<QRgb> row) {
    for (QRgb& pixel : row) {
        pixel = qRgb(from[2], from[1], from[0]);
        from += 3;
    }
}

QImage NewImage(const Header& header) {
    QImage image(int(header.Width), int(header.Height),
                 header.Bits <= 8 ? QImage::Format_Indexed8 : QImage::Format_RGB32);
    if (image.isNull())
        Fail(u"there isn't enough memory"_tr);
    image.setColorTable(header.Palette);
    return image;
}

QImage ReadPlain(const QByteArray& file, const Header& header) {
    const std::int64_t row_bytes = BytesInRow(header.Width, header.Bits);
    if (header.Height > (file.size() - header.PixelsAt) / row_bytes)
        FailAsDamaged();
    const ChannelMasks& masks = header.Channels;
    const std::array channels = {Channel(masks.Red), Channel(masks.Green), Channel(masks.Blue),
                                 Channel(header.Bits == 32 ? masks.Alpha : 0)};  // bitmaps of 16 bits have none
    QImage image = NewImage(header);
    const auto* from = reinterpret_cast<const std::uint8_t*>(file.constData()) + header.PixelsAt;
    for (int i = 0; i < image.height(); ++i, from += row_bytes) {
        const int y = header.TopRowFirst ? i : image.height() - 1 - i;
        const auto width = std::size_t(image.width());
        if (header.Bits <= 8)
            ReadIndexes(from, header.Bits, {image.scanLine(y), width});
        else if (header.Bits == 24)
            ReadColors(from, {PixelRow(image, y), width});
        else if (header.Bits == 16)
            ReadChannels<std::uint16_t>(from, channels, {PixelRow(image, y), width});
        else if (masks == Masks8888)
            std::memcpy(PixelRow(image, y), from, width * sizeof(QRgb));
        else
            ReadChannels<std::uint32_t>(from, channels, {PixelRow(image, y), width});
    }
    if (header.Bits != 16 && header.Bits != 32)
        return image;
    // A file that names a channel for the alpha has plain colours beside it.
    return WithAlphaIfUsed(std::move(image),
                           header.Compression == Plain ? QImage::Format_ARGB32_Premultiplied : QImage::Format_ARGB32);
}

// --- Pixels in runs: pairs of bytes

// Puts pixels side by side into a row; what doesn't fit into the picture is left out.
class RunWriter {
public:
    explicit RunWriter(QImage& image) : image_(image) {}

    // Places for so many pixels, or for those of them that fit.
    std::span<std::uint8_t> Next(int count) {
        const std::int64_t column = std::exchange(column_, column_ + count);
        if (row_ >= image_.height() || column >= image_.width())
            return {};
        return {image_.scanLine(image_.height() - 1 - int(row_)) + column,
                std::size_t(std::min<std::int64_t>(count, image_.width() - column))};
    }
    void Move(int columns, int rows) {
        column_ += columns;
        row_ += rows;
    }
    void EndRow() {
        column_ = 0;
        ++row_;
    }
    bool IsDone() const { return row_ + (column_ >= image_.width() ? 1 : 0) >= image_.height(); }

private:
    QImage& image_;
    std::int64_t column_ = 0, row_ = 0;  // from the lower left corner; a file may lead far beyond the picture
};

void ReadRuns(TStream& file, int bits, RunWriter& pixels) {
    enum Escape { EndOfRow = 0, EndOfPicture = 1, Jump = 2 };
    // Two pixels of 4 bits share a byte.
    const auto put = [&](int count, const auto& byte_of) {
        for (int i = 0; std::uint8_t& pixel : pixels.Next(count)) {
            const int byte = byte_of(i);
            pixel = std::uint8_t(bits == 8 ? byte : i % 2 == 0 ? byte >> 4 : byte & 15);
            ++i;
        }
    };
    // The sign for the end may be missing, but no pixel.
    while (!pixels.IsDone() || file.Left() >= 2) {
        const int count = file.ReadNumber<std::uint8_t>(), code = file.ReadNumber<std::uint8_t>();
        if (count > 0) {
            put(count, [&](int) { return code; });
        } else if (code == EndOfRow) {
            pixels.EndRow();
        } else if (code == EndOfPicture) {
            return;
        } else if (code == Jump) {
            const int columns = file.ReadNumber<std::uint8_t>(), rows = file.ReadNumber<std::uint8_t>();
            pixels.Move(columns, rows);
        } else {  // that many pixels one by one, filled up to an even length
            const int bytes = (code * bits + 7) / 8;
            const QByteArray single = file.ReadBytes(bytes + bytes % 2);
            put(code, [&](int i) { return std::uint8_t(single[i * bits / 8]); });
        }
    }
}

QImage ReadPacked(TStream& file, const Header& header) {
    // Two bytes make 255 pixels at most.
    if (header.Height > std::min(file.Left() * 128, MostPackedPixels) / header.Width)
        FailAsDamaged();
    QImage image = NewImage(header);
    image.fill(0);
    RunWriter pixels(image);
    ReadRuns(file, header.Bits, pixels);
    return header.TopRowFirst ? image.mirrored() : image;
}

PixelFormat FormatOf(const Header& header) {
    switch (header.Bits) {
        case 1: return PixelFormat::Bit1;
        case 4: return PixelFormat::Bit4;
        case 8: return PixelFormat::Bit8;
        case 24: return PixelFormat::Bit24;
        default: break;
    }
    return header.Channels == Masks555   ? PixelFormat::Bit15
           : header.Channels == Masks565 ? PixelFormat::Bit16
                                         : PixelFormat::Bit32;
}

// --- Writing

// Which bits of a pixel belong to which channel, where that isn't plain.
std::vector<std::uint32_t> NamedChannels(const BitmapPixels& pixels) {
    if (pixels.Format == PixelFormat::Bit16)
        return {Masks565.Red, Masks565.Green, Masks565.Blue};
    if (pixels.Image.format() == QImage::Format_ARGB32)
        return {Masks8888.Red, Masks8888.Green, Masks8888.Blue, Masks8888.Alpha};
    return {};
}

void WriteHeaders(TStream& file, const BitmapPixels& pixels, std::int64_t pixels_at) {
    const QImage& image = pixels.Image;
    const std::vector<std::uint32_t> channels = NamedChannels(pixels);
    const bool names_alpha = channels.size() == 4;  // which only the longer header can do
    file.WriteNumber(Signature);
    file.WriteNumber(std::uint32_t(file.Size()));
    file.WriteNumber(std::uint32_t(0));
    file.WriteNumber(std::uint32_t(pixels_at));

    file.WriteNumber(std::uint32_t(names_alpha ? AlphaHeaderSize : InfoHeaderSize));
    file.WriteNumber(std::int32_t(image.width()));
    file.WriteNumber(std::int32_t(image.height()));
    file.WriteNumber(std::uint16_t(1));
    file.WriteNumber(std::uint16_t(BitsPerPixel(pixels.Format)));
    file.WriteNumber(std::uint32_t(channels.empty() ? Plain : Masks));
    file.WriteNumber(std::uint32_t(file.Size() - pixels_at));
    file.SetPosition(FileHeaderSize + InfoHeaderSize);  // no size on paper; all colours are used and matter
    for (const std::uint32_t mask : channels)
        file.WriteNumber(mask);
    if (names_alpha)
        file.WriteNumber(UsualColorSpace);
    for (const QRgb color : image.colorTable())
        file.WriteNumber(std::uint32_t(color & ~NoAlpha));
    file.SetPosition(pixels_at);
}

void WriteIndexes(std::span<const std::uint8_t> row, int bits, std::uint8_t* to) {
    for (std::size_t bit = 0; const std::uint8_t index : row) {
        to[bit / 8] |= std::uint8_t(index << (8 - std::size_t(bits) - bit % 8));
        bit += std::size_t(bits);
    }
}

void WriteColors(std::span<const QRgb> row, PixelFormat format, bool has_alpha, std::uint8_t* to) {
    const int bytes = BitsPerPixel(format) / 8;
    for (const QRgb pixel : row) {
        std::uint32_t stored = has_alpha ? pixel : pixel & ~NoAlpha;
        if (format == PixelFormat::Bit15)
            stored = (pixel >> 9 & Masks555.Red) | (pixel >> 6 & Masks555.Green) | (pixel >> 3 & Masks555.Blue);
        else if (format == PixelFormat::Bit16)
            stored = (pixel >> 8 & Masks565.Red) | (pixel >> 5 & Masks565.Green) | (pixel >> 3 & Masks565.Blue);
        std::memcpy(to, &stored, std::size_t(bytes));
        to += bytes;
    }
}

}  // namespace

BitmapPixels ReadBitmapFile(const QByteArray& bytes) {
    try {
        TMemoryStream file(bytes);
        const Header header = ReadHeader(file);
        file.SetPosition(header.PixelsAt);
        const bool has_runs = header.Compression == Runs8 || header.Compression == Runs4;
        return {has_runs ? ReadPacked(file, header) : ReadPlain(bytes, header), FormatOf(header)};
    } catch (const EReadError&) {
        FailAsDamaged();
    }
}

QByteArray WriteBitmapFile(const BitmapPixels& pixels) {
    const QImage& image = pixels.Image;
    const int bits = BitsPerPixel(pixels.Format);
    const std::size_t channels = NamedChannels(pixels).size();
    const std::int64_t header_size = channels == 4 ? AlphaHeaderSize : InfoHeaderSize + 4 * std::int64_t(channels);
    const std::int64_t pixels_at = FileHeaderSize + header_size + 4 * image.colorCount();
    const std::int64_t row_bytes = BytesInRow(image.width(), bits);
    const std::int64_t size = pixels_at + row_bytes * image.height();
    if (!std::in_range<std::uint32_t>(size))
        throw EInvalidGraphic(u"The picture is too large for a bitmap file"_tr);

    TMemoryStream file(QByteArray(size, '\0'));
    WriteHeaders(file, pixels, pixels_at);
    std::vector<std::uint8_t> row(row_bytes);
    for (int y = image.height() - 1; y >= 0; --y) {
        const auto width = std::size_t(image.width());
        std::fill(row.begin(), row.end(), 0);
        if (bits <= 8)
            WriteIndexes({image.constScanLine(y), width}, bits, row.data());
        else
            WriteColors({PixelRow(image, y), width}, pixels.Format, image.hasAlphaChannel(), row.data());
        file.WriteBuffer(row.data(), row_bytes);
    }
    return file.Bytes();
}

}  // namespace kwv
