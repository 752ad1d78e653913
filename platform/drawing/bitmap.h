// A picture of pixels, to draw on and to compute with. Copies share their pixels until one of them changes.
//
// A bitmap of 32 bits has an alpha once pixels with one are loaded, set or copied there. An alpha of 0 everywhere means
// that there is none. What is drawn is opaque.
#pragma once

#include "platform/drawing/bitmap_file.h"
#include "platform/drawing/graphic.h"

namespace kwv {

class TBitmap : public TGraphic {
public:
    TBitmap() = default;
    TBitmap(int width, int height, PixelFormat format = PixelFormat::Device);  // white
    explicit TBitmap(const QImage& image);
    explicit TBitmap(const BitmapPixels& pixels);
    TBitmap(const TBitmap& other);  // without its handler
    TBitmap& operator=(const TBitmap& other);
    ~TBitmap() override;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    bool IsEmpty() const override { return Width() == 0 || Height() == 0; }
    int Width() const override { return size_.Width; }
    int Height() const override { return size_.Height; }
    virtual void SetSize(int width, int height);  // what is there stays, the rest is white
    PixelFormat Format() const { return format_; }
    virtual void SetFormat(PixelFormat format);

    // Of a bitmap with 1, 4 or 8 bits: always 2, 16 or 256 colours.
    std::vector<TColor> Palette() const;
    void SetPalette(std::span<const TColor> palette);  // the indexes stay; missing colours are black

    TCanvas& Canvas();  // made when first asked for; drawing isn't reported
    void FreeCanvas();

    TColor TransparentColor() const;  // unless set, that of the bottom left pixel
    virtual void SetTransparentColor(TColor color);

    void Assign(const TPersistent& source) override;  // any graphic
    void Draw(TCanvas& canvas, const TRect& rect) const override;
    void LoadFromStream(TStream& stream) override;  // a bitmap file, up to the stream's end
    void SaveToStream(TStream& stream) const override;
    QImage ToImage() const override;

    // Pixels as 32-bit values, blue lowest, alpha highest. Colours are premultiplied by it.
    std::vector<std::uint32_t> Pixels(bool top_row_first = true) const;
    void SetPixels(std::span<const std::uint32_t> pixels, bool top_row_first = true);
    bool HasAlpha() const;
    QImage Indexes() const;  // one byte a pixel; null without a palette

private:
    BitmapPixels Content() const;
    void SetContent(const BitmapPixels& content);  // of the present size

    TSize size_;
    PixelFormat format_ = PixelFormat::Device;
    QImage colors_;  // what the canvas draws on. With a palette only while there
                     // is a canvas, and then indexes_ is what was before
    QImage indexes_;
    QList<QRgb> palette_;
    std::unique_ptr<TCanvas> canvas_;
    TColor transparent_color_ = clDefault;
};

}  // namespace kwv
