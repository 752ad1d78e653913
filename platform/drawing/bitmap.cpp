#include "platform/drawing/bitmap.h"

#include "platform/base/stream.h"
#include "platform/drawing/palette.h"
#include "platform/drawing/pixels.h"
#include "platform/objects/class_info.h"

namespace kwv {

namespace {

constexpr QRgb White = 0xFFFFFFFF;

QImage NewImage(TSize size, QImage::Format format) {
    QImage image(size.Width, size.Height, format);
    if (image.isNull() && size.Width > 0 && size.Height > 0)
        throw EInvalidGraphic(
            u"There isn't enough memory for a picture of %1 × %2 pixels"_tr.arg(size.Width).arg(size.Height));
    return image;
}

// What a bitmap takes over from a picture of Qt's.
BitmapPixels ContentOf(const QImage& image) {
    BitmapPixels content;
    if (image.depth() <= 8 && image.colorCount() > 0 && !image.hasAlphaChannel()) {
        content.Format = image.depth() == 1 ? PixelFormat::Bit1 : PixelFormat::Bit8;
        content.Image = image.convertToFormat(QImage::Format_Indexed8);
        QList<QRgb> palette = content.Image.colorTable();
        palette.resize(1 << BitsPerPixel(content.Format), NoAlpha);
        content.Image.setColorTable(palette);
    } else {
        content.Format = image.hasAlphaChannel() ? PixelFormat::Bit32 : PixelFormat::Bit24;
        content.Image = image.format() == QImage::Format_ARGB32 ? image : ToCanvasPixels(image);
    }
    content.Image.setDevicePixelRatio(1);
    return content;
}

}  // namespace

const ClassInfo& TBitmap::Info() {
    static const ClassInfo info = Describe<TBitmap>("TBitmap", TGraphic::Info());
    return info;
}

TBitmap::TBitmap(int width, int height, PixelFormat format) {
    SetFormat(format);
    SetSize(width, height);
}
TBitmap::TBitmap(const QImage& image) : TBitmap(ContentOf(image)) {}
TBitmap::TBitmap(const BitmapPixels& pixels) : size_{pixels.Image.width(), pixels.Image.height()} {
    SetContent(pixels);
}
TBitmap::TBitmap(const TBitmap& other) : TGraphic() { Assign(other); }
TBitmap& TBitmap::operator=(const TBitmap& other) {
    Assign(other);
    return *this;
}
TBitmap::~TBitmap() = default;

// --- What it holds. What was drawn counts as soon as somebody asks.

BitmapPixels TBitmap::Content() const {
    if (!canvas_)
        return {HasPalette(format_) ? indexes_ : colors_, format_};
    if (HasPalette(format_))
        return {MatchPalette(colors_, palette_, indexes_), format_};
    const bool keeps_alpha = BitsPerPixel(format_) == 32 || !colors_.hasAlphaChannel();
    return {keeps_alpha ? colors_ : AsOpaque(colors_), format_};
}

void TBitmap::SetContent(const BitmapPixels& content) {
    format_ = content.Format;
    const bool has_palette = HasPalette(format_);
    if (has_palette && !content.Image.isNull())
        palette_ = content.Image.colorTable();
    indexes_ = has_palette ? content.Image : QImage();
    colors_ = !has_palette ? content.Image : canvas_ ? ToCanvasPixels(content.Image) : QImage();
}

void TBitmap::SetSize(int width, int height) {
    const TSize size{std::max(width, 0), std::max(height, 0)};
    if (size == size_)
        return;
    const QImage before = Content().Image;
    const bool has_palette = HasPalette(format_);
    QImage image = NewImage(size, !before.isNull() ? before.format()
                                  : has_palette    ? QImage::Format_Indexed8
                                                   : QImage::Format_RGB32);
    image.setColorTable(palette_);
    image.fill(has_palette ? uint(NearestColor(palette_, White)) : White);
    const int kept = std::min(image.width(), before.width()) * image.depth() / 8;
    for (int y = 0; y < std::min(image.height(), before.height()); ++y)
        std::memcpy(image.scanLine(y), before.constScanLine(y), std::size_t(kept));
    size_ = size;  // 0 × 10 has no pixels, but a height
    SetContent({image, format_});
    Changed();
}

void TBitmap::SetFormat(PixelFormat format) {
    if (format == format_)
        return;
    const QImage before = Content().Image, colors = HasPalette(format_) ? ToCanvasPixels(before) : before;
    if (HasPalette(format)) {
        palette_ = PaletteFor(colors, BitsPerPixel(format));
        SetContent({MatchPalette(colors, palette_), format});
    } else {
        const bool keeps_alpha = BitsPerPixel(format) == 32;
        SetContent({keeps_alpha ? colors : AsOpaque(colors), format});
    }
    Changed();
}

std::vector<TColor> TBitmap::Palette() const {
    std::vector<TColor> palette;
    for (const QRgb color : palette_)
        palette.push_back(Rgb(qRed(color), qGreen(color), qBlue(color)));
    return palette;
}

void TBitmap::SetPalette(std::span<const TColor> palette) {
    if (!HasPalette(format_))
        return;
    BitmapPixels content = Content();
    palette_.fill(NoAlpha);
    for (std::size_t i = 0; i < std::min(palette.size(), std::size_t(palette_.size())); ++i)
        palette_[qsizetype(i)] = ToPixel(palette[i]);
    content.Image.setColorTable(palette_);
    SetContent(content);
    Changed();
}

// --- Drawing

TCanvas& TBitmap::Canvas() {
    if (!canvas_) {
        if (HasPalette(format_))
            colors_ = ToCanvasPixels(indexes_);
        canvas_ = std::make_unique<TCanvas>(colors_);
    }
    return *canvas_;
}

void TBitmap::FreeCanvas() {
    const BitmapPixels content = Content();
    canvas_.reset();
    SetContent(content);
}

TColor TBitmap::TransparentColor() const {
    if (transparent_color_ != clDefault || IsEmpty())
        return transparent_color_;
    const QRgb pixel = Content().Image.pixel(0, Height() - 1);
    return Rgb(qRed(pixel), qGreen(pixel), qBlue(pixel));
}

void TBitmap::SetTransparentColor(TColor color) {
    if (transparent_color_ == color)
        return;
    transparent_color_ = color;
    Changed();
}

void TBitmap::Draw(TCanvas& canvas, const TRect& rect) const {
    const QImage picture = Content().Image;
    const TRect whole{0, 0, Width(), Height()};
    // What its alpha lets through shows, whatever its transparent colour is.
    if (HasAlpha())
        canvas.AlphaBlend(rect, picture, whole, 255, true);
    else if (IsTransparent())
        canvas.DrawTransparent(rect, picture, transparent_color_);
    else
        canvas.DrawImage(rect, picture, whole);
}

// --- From and to others

void TBitmap::Assign(const TPersistent& source) {
    const auto* const bitmap = dynamic_cast<const TBitmap*>(&source);
    if (!bitmap)
        return TGraphic::Assign(source);
    if (bitmap == this)
        return;
    size_ = bitmap->size_;
    palette_ = bitmap->palette_;
    SetContent(bitmap->Content());
    transparent_ = bitmap->transparent_;
    transparent_color_ = bitmap->transparent_color_;
    Changed();
}

void TBitmap::LoadFromStream(TStream& stream) {
    const QByteArray file = stream.ReadBytes(std::max<std::int64_t>(stream.Left(), 0));
    const BitmapPixels content = file.isEmpty() ? BitmapPixels{{}, format_} : ReadBitmapFile(file);
    size_ = {content.Image.width(), content.Image.height()};
    SetContent(content);
    Changed();
}

void TBitmap::SaveToStream(TStream& stream) const {
    if (!IsEmpty())
        stream.WriteBytes(WriteBitmapFile(Content()));
}

QImage TBitmap::ToImage() const { return Content().Image; }

// --- Pixels

std::vector<std::uint32_t> TBitmap::Pixels(bool top_row_first) const {
    const QImage colors = ToCanvasPixels(Content().Image);
    const QRgb no_alpha = colors.hasAlphaChannel() ? 0 : NoAlpha;
    std::vector<std::uint32_t> pixels;
    pixels.reserve(std::size_t(colors.width()) * std::size_t(colors.height()));
    for (int i = 0; i < colors.height(); ++i) {
        const QRgb* const row = PixelRow(colors, top_row_first ? i : colors.height() - 1 - i);
        for (int x = 0; x < colors.width(); ++x)
            pixels.push_back(row[x] & ~no_alpha);
    }
    return pixels;
}

void TBitmap::SetPixels(std::span<const std::uint32_t> pixels, bool top_row_first) {
    if (std::int64_t(pixels.size()) != std::int64_t(Width()) * Height())
        throw EInvalidOperation(u"%1 pixels don't fill %2 × %3"_tr.arg(pixels.size()).arg(Width()).arg(Height()));
    // In place, unless somebody shares them.
    QImage colors = HasPalette(format_) ? NewImage(size_, QImage::Format_RGB32) : std::move(colors_);
    for (int i = 0; i < colors.height(); ++i) {
        const auto row = pixels.subspan(std::size_t(i) * std::size_t(Width()), std::size_t(Width()));
        std::ranges::copy(row, PixelRow(colors, top_row_first ? i : colors.height() - 1 - i));
    }
    colors = BitsPerPixel(format_) == 32 ? WithAlphaIfUsed(std::move(colors), QImage::Format_ARGB32_Premultiplied)
                                         : AsOpaque(std::move(colors));
    SetContent({HasPalette(format_) ? MatchPalette(colors, palette_, Content().Image) : colors, format_});
    Changed();
}

bool TBitmap::HasAlpha() const { return BitsPerPixel(format_) == 32 && colors_.hasAlphaChannel(); }

QImage TBitmap::Indexes() const { return HasPalette(format_) ? Content().Image : QImage(); }

}  // namespace kwv
