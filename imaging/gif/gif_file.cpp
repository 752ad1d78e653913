#include "imaging/gif/gif_file.h"

#include "imaging/gif/gif_errors.h"
#include "imaging/gif/lzw.h"
#include "platform/base/stream.h"
#include "platform/drawing/pixels.h"

namespace kwv {

namespace {

using Kind = GifExtension::Kind;

constexpr std::uint8_t ExtensionSign = '!', PictureSign = ',', EndSign = ';';
constexpr int HasColors = 0x80, IsInterlaced = 0x40;  // in the packed byte of a picture; a file has the first, too
constexpr int MostRepeats = 30000;
constexpr std::int64_t PixelsOfAnyData = 16 << 20;  // so many are taken, however little there is to fill them

struct ExtensionRow {
    GifExtension::Kind Kind;
    std::uint8_t Label;
    int FixedSize;
    bool HasBlocks;
};
constexpr ExtensionRow ExtensionRows[] = {
    {Kind::GraphicControl, 0xF9, 6, false},  // with the 0 that ends it
    {Kind::PlainText, 0x01, 13, true},
    {Kind::Application, 0xFF, 12, true},
    {Kind::Comment, 0xFE, 0, true},
};

// --- Reading

std::uint8_t NextSign(TStream& file) { return file.Left() > 0 ? file.ReadNumber<std::uint8_t>() : EndSign; }

// Zeros may follow a picture. Whatever is none of the signs ends the file.
std::uint8_t SignAfterPicture(TStream& file) {
    std::uint8_t sign = NextSign(file);
    while (sign == 0)
        sign = NextSign(file);
    return sign == ExtensionSign || sign == PictureSign ? sign : EndSign;
}

std::vector<TColor> ReadColors(TStream& file, int packed) {
    std::vector<TColor> colors(2u << (packed & 7));
    const QByteArray channels = file.ReadBytes(std::int64_t(colors.size()) * 3);
    const auto* channel = reinterpret_cast<const std::uint8_t*>(channels.constData());
    for (TColor& color : colors) {
        color = Rgb(channel[0], channel[1], channel[2]);
        channel += 3;
    }
    return colors;
}

GifHeader ReadHeader(TStream& file) {
    GifHeader header;
    const QByteArray signature = file.ReadBytes(6).toLower();
    if (signature != "gif87a" && signature != "gif89a")
        FailGif(QStringLiteral("Unknown GIF version"));
    header.Version = signature == "gif87a" ? TGifVersion::Gif87a : TGifVersion::Gif89a;
    header.Screen = {file.ReadNumber<std::uint16_t>(), file.ReadNumber<std::uint16_t>()};
    const int packed = file.ReadNumber<std::uint8_t>();
    const std::size_t background = file.ReadNumber<std::uint8_t>();
    header.AspectRatio = file.ReadNumber<std::uint8_t>();
    if (packed & HasColors)
        header.Colors = ReadColors(file, packed);
    if (background < header.Colors.size())
        header.BackgroundColor = header.Colors[background];
    return header;
}

GifExtension ReadExtension(TStream& file) {
    const auto label = file.ReadNumber<std::uint8_t>();
    const auto* const row = std::ranges::find(ExtensionRows, label, &ExtensionRow::Label);
    if (row == std::end(ExtensionRows))
        FailGif(QStringLiteral("Unrecognized extension block: %.2x"), label);
    GifExtension extension{row->Kind, file.ReadBytes(row->FixedSize), {}};
    while (const int length = row->HasBlocks ? file.ReadNumber<std::uint8_t>() : 0)
        extension.Blocks.append(file.ReadBytes(length));
    return extension;
}

void ReadLoop(const GifExtension& application, GifHeader& header) {
    const QByteArray name = application.Fixed.mid(1, std::uint8_t(application.Fixed[0]));
    const QByteArray block = application.Blocks.value(0);
    if ((name != "NETSCAPE2.0" && name != "ANIMEXTS1.0") || block.size() < 3 || block[0] != 1)
        return;
    header.Looping = true;
    header.RepeatCount = std::min(std::uint8_t(block[1]) | std::uint8_t(block[2]) << 8, MostRepeats);
}

// All that stand in a row. The sign behind them is read, too.
std::vector<GifExtension> ReadExtensions(TStream& file, std::uint8_t& sign, GifHeader& header) {
    std::vector<GifExtension> extensions;
    for (; sign == ExtensionSign; sign = NextSign(file)) {
        GifExtension extension = ReadExtension(file);
        if (extension.Is == Kind::Application)
            ReadLoop(extension, header);
        else if (extension.Is == Kind::PlainText)
            extensions.clear();  // they told how to show that text
        else
            extensions.push_back(std::move(extension));
    }
    return extensions;
}

// The size of the codes and the blocks. Where the file is cut, the last block becomes shorter.
void ReadData(TStream& file, GifPicture& picture) {
    picture.Data = file.ReadBytes(1);
    while (const int length = file.Left() > 0 ? file.ReadNumber<std::uint8_t>() : 0) {
        const std::int64_t present = std::min<std::int64_t>(length, file.Left());
        if (present < length) {
            picture.Corrupted = true;
            ReportCorruption(QStringLiteral("Stream read error"));
        }
        if (present > 0)
            picture.Data.append(char(present)).append(file.ReadBytes(present));
    }
    picture.Data.append('\0');
}

GifPicture ReadPicture(TStream& file, const GifHeader& header) {
    GifPicture picture;
    picture.TopLeft = {file.ReadNumber<std::uint16_t>(), file.ReadNumber<std::uint16_t>()};
    picture.Size = {file.ReadNumber<std::uint16_t>(), file.ReadNumber<std::uint16_t>()};
    if (picture.Size.Width == 0)
        picture.Size.Width = header.Screen.Width;
    if (picture.Size.Height == 0)
        picture.Size.Height = header.Screen.Height;
    const int packed = file.ReadNumber<std::uint8_t>();
    picture.Interlaced = packed & IsInterlaced;
    picture.Colors = packed & HasColors ? ReadColors(file, packed) : header.Colors;
    ReadData(file, picture);
    const std::int64_t pixels = std::int64_t(picture.Size.Width) * picture.Size.Height;
    if (pixels > MostPackedPixels || (pixels > PixelsOfAnyData && pixels > MostPixelsIn(picture.Data)))
        FailGif(QStringLiteral("GIF encoded data is corrupt"));
    return picture;
}

QByteArrayList CommentsOf(const std::vector<GifExtension>& extensions) {
    QByteArrayList lines;
    for (const GifExtension& extension : extensions) {
        if (extension.Is != Kind::Comment)
            continue;
        if (!lines.isEmpty())
            lines.append("\r\n\r\n");
        lines.append(extension.Blocks);
    }
    return lines;
}

GifFile Read(TStream& file) {
    GifFile gif{ReadHeader(file), {}};
    std::uint8_t sign = NextSign(file);
    while (sign != 0 && sign != EndSign && file.Left() > 0) {
        std::vector<GifExtension> extensions = ReadExtensions(file, sign, gif.Header);
        if (sign == PictureSign) {
            gif.Pictures.push_back(ReadPicture(file, gif.Header));
            gif.Pictures.back().Extensions = std::move(extensions);
            sign = SignAfterPicture(file);
        } else if (!extensions.empty() && gif.Header.Comment.isEmpty()) {
            gif.Header.Comment = CommentsOf(extensions);
        } else if (sign != 0 && sign != EndSign) {
            throw EReadError();
        }
    }
    return gif;
}

// --- Writing

void WriteSize(TStream& file, int value) {
    if (!std::in_range<std::uint16_t>(value))
        FailGif(QStringLiteral("GIF image encoding error"));
    file.WriteNumber(std::uint16_t(value));
}

void WriteColors(TStream& file, const std::vector<TColor>& colors) {
    for (const TColor color : colors)
        file.WriteBuffer(&color, 3);  // red is the lowest byte
    const std::size_t missing = (std::size_t(1) << BitsForColors(colors.size())) - colors.size();
    file.WriteBytes(QByteArray(qsizetype(missing * 3), '\0'));
}

void WriteHeader(TStream& file, const GifHeader& header, bool is_89a) {
    const int bits = BitsForColors(header.Colors.size());
    const auto background = std::ranges::find(header.Colors, header.BackgroundColor);
    const bool has_background = background != header.Colors.end();
    file.WriteBytes(is_89a ? "GIF89a" : "GIF87a");
    WriteSize(file, header.Screen.Width);
    WriteSize(file, header.Screen.Height);
    file.WriteNumber(std::uint8_t(HasColors | (bits - 1) << 4 | (bits - 1)));
    file.WriteNumber(std::uint8_t(has_background ? background - header.Colors.begin() : 0));
    file.WriteNumber(std::uint8_t(header.AspectRatio));
    WriteColors(file, header.Colors);
}

void WriteExtension(TStream& file, const GifExtension& extension) {
    const auto* const row = std::ranges::find(ExtensionRows, extension.Is, &ExtensionRow::Kind);
    file.WriteNumber(ExtensionSign);
    file.WriteNumber(row->Label);
    file.WriteBytes(extension.Fixed);
    if (!row->HasBlocks)
        return;
    for (const QByteArray& block : extension.Blocks) {
        file.WriteNumber(std::uint8_t(block.size()));
        file.WriteBytes(block);
    }
    file.WriteNumber(std::uint8_t(0));
}

GifExtension LoopOf(const GifHeader& header) {
    const char block[] = {1, char(header.RepeatCount), char(header.RepeatCount >> 8)};
    return {Kind::Application, "\x0BNETSCAPE2.0", {QByteArray(block, sizeof block)}};
}

void WritePicture(TStream& file, const GifPicture& picture, const GifHeader& header) {
    const bool has_own_colors = picture.Colors != header.Colors;
    for (const GifExtension& extension : picture.Extensions)
        WriteExtension(file, extension);
    file.WriteNumber(PictureSign);
    for (const int value : {picture.TopLeft.X, picture.TopLeft.Y, picture.Size.Width, picture.Size.Height})
        WriteSize(file, value);
    const int colors = has_own_colors ? HasColors | (BitsForColors(picture.Colors.size()) - 1) : 0;
    file.WriteNumber(std::uint8_t(colors | (picture.Interlaced ? IsInterlaced : 0)));
    if (has_own_colors)
        WriteColors(file, picture.Colors);
    file.WriteBytes(picture.Data);
}

}  // namespace

GifFile ReadGif(const QByteArray& bytes) {
    if (bytes.isEmpty())
        return {};
    try {
        TMemoryStream file(bytes);
        return Read(file);
    } catch (const EReadError& error) {
        FailGif(error.Message());
    }
}

QByteArray WriteGif(const GifFile& gif) {
    if (gif.Pictures.empty())
        FailGif(QStringLiteral("No GIF Data to write"));
    GifHeader header = gif.Header;
    if (header.Colors.empty())
        header.Colors = gif.Pictures.front().Colors;
    const bool has_extensions =
        std::ranges::any_of(gif.Pictures, [](const GifPicture& picture) { return !picture.Extensions.empty(); });
    const bool loops = header.Looping && gif.Pictures.size() > 1;

    TMemoryStream file;
    WriteHeader(file, header,
                header.Version == TGifVersion::Gif89a || has_extensions || loops || !header.Comment.isEmpty());
    if (loops)
        WriteExtension(file, LoopOf(header));
    for (const GifPicture& picture : gif.Pictures)
        WritePicture(file, picture, header);
    if (!header.Comment.isEmpty())
        WriteExtension(file, {Kind::Comment, {}, header.Comment});
    file.WriteNumber(EndSign);
    return file.Bytes();
}

}  // namespace kwv
