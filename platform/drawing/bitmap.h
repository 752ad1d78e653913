// A picture of pixels, to draw on and to compute with.
//
// The alpha byte of a 32-bit bitmap: drawing clears it in what it touches, only copies of whole pixels carry it. An
// alpha of 0 everywhere means that the bitmap has none.
#pragma once

#include "platform/drawing/graphic.h"

enum class PixelFormat : std::uint8_t { Device, Bit1, Bit4, Bit8, Bit15, Bit16, Bit24, Bit32 };

class TBitmap : public TGraphic {
public:
    TBitmap() = default;
    TBitmap(int width, int height, PixelFormat format = PixelFormat::Device);
    explicit TBitmap(const QImage& image);
    TBitmap(const TBitmap& other);
    TBitmap& operator=(const TBitmap& other);
    ~TBitmap() override;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    bool IsEmpty() const override { return Width() == 0 || Height() == 0; }
    int Width() const override;
    int Height() const override;
    virtual void SetSize(int width, int height);           // what is there stays, the rest is white
    PixelFormat Format() const { return format_; }
    virtual void SetFormat(PixelFormat format);
    const std::vector<TColor>& Palette() const { return palette_; }
    void SetPalette(std::vector<TColor> palette);

    TCanvas& Canvas();                                     // made when first asked for
    void FreeCanvas();

    bool IsTransparent() const override { return transparent_; }
    void SetTransparent(bool value);
    TColor TransparentColor() const;                       // unless set, that of the bottom left pixel
    void SetTransparentColor(TColor color);

    void Assign(const TPersistent& source) override;
    void Draw(TCanvas& canvas, const TRect& rect) const override;
    void LoadFromStream(TStream& stream) override;         // a bitmap file with 1, 4, 8, 16, 24 or 32 bits
    void SaveToStream(TStream& stream) const override;
    QImage ToImage() const override;

    // Pixels as 32-bit values, blue lowest, alpha highest.
    std::vector<std::uint32_t> Pixels(bool top_row_first = true) const;
    void SetPixels(std::span<const std::uint32_t> pixels, bool top_row_first = true);
    bool HasAlpha() const;                                 // some pixel uses it
    std::uint8_t* Row(int y);                              // indexes of an 8-bit bitmap, pixels of a 32-bit one
    const std::uint8_t* Row(int y) const;

private:
    QImage image_;
    PixelFormat format_ = PixelFormat::Device;
    std::vector<TColor> palette_;
    std::unique_ptr<TCanvas> canvas_;
    bool transparent_ = false;
    TColor transparent_color_ = clDefault;
};
