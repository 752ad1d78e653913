// GIFs as another library reads and writes them, to judge ours by.
#pragma once

#include <QImage>
#include <gif_lib.h>

#include <memory>
#include <stdexcept>
#include <vector>

namespace kwv {

struct PlainPicture {
    QPoint At;
    QImage Pixels;  // one index a byte, with all colours of the table
    bool HasOwnColors = false;
    bool Interlaced = false;
    int Transparent = -1, Delay = 0, Disposal = 0;  // the delay in hundredths of a second
};
struct PlainGif {
    QSize Screen;
    QList<QRgb> Colors;
    std::vector<PlainPicture> Pictures;
};

namespace giflib {

inline void Check(bool succeeded) {
    if (!succeeded)
        throw std::runtime_error("giflib fails");
}

using ColorMap = std::unique_ptr<ColorMapObject, decltype(&GifFreeMapObject)>;
inline ColorMap ToColorMap(const QList<QRgb>& colors) {
    std::vector<GifColorType> table;
    for (const QRgb color : colors)
        table.push_back({GifByteType(qRed(color)), GifByteType(qGreen(color)), GifByteType(qBlue(color))});
    return {table.empty() ? nullptr : GifMakeMapObject(int(table.size()), table.data()), GifFreeMapObject};
}
inline QList<QRgb> FromColorMap(const ColorMapObject* map) {
    QList<QRgb> colors;
    for (int i = 0; map && i < map->ColorCount; ++i)
        colors.push_back(qRgb(map->Colors[i].Red, map->Colors[i].Green, map->Colors[i].Blue));
    return colors;
}

inline void WritePicture(GifFileType* file, const PlainPicture& picture) {
    const GraphicsControlBlock control{picture.Disposal, false, picture.Delay, picture.Transparent};
    GifByteType bytes[4];
    Check(EGifGCBToExtension(&control, bytes) == sizeof bytes);
    Check(EGifPutExtension(file, GRAPHICS_EXT_FUNC_CODE, sizeof bytes, bytes));
    const QImage& pixels = picture.Pixels;
    const ColorMap own = picture.HasOwnColors ? ToColorMap(pixels.colorTable()) : ColorMap(nullptr, GifFreeMapObject);
    GifFreeMapObject(std::exchange(file->Image.ColorMap, nullptr));  // giflib forgets to, if there is no other
    Check(EGifPutImageDesc(file, picture.At.x(), picture.At.y(), pixels.width(), pixels.height(), picture.Interlaced,
                           own.get()));
    constexpr std::pair<int, int> Single[] = {{0, 1}}, Interlaced[] = {{0, 8}, {4, 8}, {2, 4}, {1, 2}};
    std::vector<GifPixelType> row(std::size_t(pixels.width()));
    for (const auto& [first, step] : picture.Interlaced ? std::span<const std::pair<int, int>>(Interlaced) : Single)
        for (int y = first; y < pixels.height(); y += step) {
            std::copy_n(pixels.constScanLine(y), row.size(), row.data());
            Check(EGifPutLine(file, row.data(), pixels.width()));
        }
}

}  // namespace giflib

inline QByteArray WriteWithGiflib(const PlainGif& gif) {
    using namespace giflib;
    QByteArray bytes;
    const auto write = [](GifFileType* file, const GifByteType* from, int count) {
        static_cast<QByteArray*>(file->UserData)->append(reinterpret_cast<const char*>(from), count);
        return count;
    };
    GifFileType* const file = EGifOpen(&bytes, write, nullptr);
    EGifSetGifVersion(file, true);
    const ColorMap colors = ToColorMap(gif.Colors);
    Check(EGifPutScreenDesc(file, gif.Screen.width(), gif.Screen.height(), 8, 0, colors.get()));
    for (const PlainPicture& picture : gif.Pictures)
        WritePicture(file, picture);
    Check(EGifCloseFile(file, nullptr));
    return bytes;
}

using OpenGif = std::unique_ptr<GifFileType, void (*)(GifFileType*)>;
inline OpenGif OpenWithGiflib(const QByteArray& bytes) {
    QByteArrayView left = bytes;
    const auto read = [](GifFileType* file, GifByteType* to, int count) {
        QByteArrayView& from = *static_cast<QByteArrayView*>(file->UserData);
        const int present = int(std::min<qsizetype>(count, from.size()));
        std::copy_n(from.data(), present, reinterpret_cast<char*>(to));
        from = from.sliced(present);
        return present;
    };
    OpenGif file(DGifOpen(&left, read, nullptr), [](GifFileType* opened) { DGifCloseFile(opened, nullptr); });
    giflib::Check(file && DGifSlurp(file.get()));
    return file;
}

inline PlainGif ReadWithGiflib(const QByteArray& bytes) {
    using namespace giflib;
    const OpenGif file = OpenWithGiflib(bytes);
    PlainGif gif{{file->SWidth, file->SHeight}, FromColorMap(file->SColorMap), {}};
    for (int i = 0; i < file->ImageCount; ++i) {
        const SavedImage& saved = file->SavedImages[i];
        const GifImageDesc& place = saved.ImageDesc;
        GraphicsControlBlock control{0, false, 0, NO_TRANSPARENT_COLOR};
        DGifSavedExtensionToGCB(file.get(), i, &control);
        QImage pixels(place.Width, place.Height, QImage::Format_Indexed8);
        for (int y = 0; y < place.Height; ++y)
            std::copy_n(saved.RasterBits + std::ptrdiff_t(y) * place.Width, place.Width, pixels.scanLine(y));
        pixels.setColorTable(place.ColorMap ? FromColorMap(place.ColorMap) : gif.Colors);
        gif.Pictures.push_back({{place.Left, place.Top},
                                pixels,
                                place.ColorMap != nullptr,
                                place.Interlace,
                                control.TransparentColor,
                                control.DelayTime,
                                control.DisposalMode});
    }
    return gif;
}

}  // namespace kwv
