#include "library/foundation/drawing/glyphs.h"

#include "library/foundation/drawing/pixel_transforms.h"
#include "library/foundation/drawing/resampling.h"
#include "platform/drawing/pixels.h"

namespace kwv {

namespace {

// A glyph while it is prepared: premultiplied, 0 where nothing shows.
struct Glyph {
    QImage Picture;
    bool HasSoftEdges = false;  // its alpha says more than what shows and what doesn't
};

template <class Visit>
void ForEachPixel(QImage& picture, Visit visit) {
    for (int y = 0; y < picture.height(); ++y)
        for (int x = 0; x < picture.width(); ++x)
            visit(x, y, PixelRow(picture, y)[x]);
}

void LeaveOut(QImage& picture, TColor color) {
    if (color == clNone)
        return;
    const QRgb key = ToPixel(color) & ~NoAlpha;
    ForEachPixel(picture, [key](int, int, QRgb& pixel) {
        if ((pixel & ~NoAlpha) == key)
            pixel = 0;
    });
}

Glyph GlyphOf(const TBitmap& bitmap, bool leave_out_own_color = true) {
    Glyph glyph{bitmap.ToImage().convertToFormat(QImage::Format_ARGB32_Premultiplied), bitmap.HasAlpha()};
    if (!glyph.HasSoftEdges && leave_out_own_color)
        LeaveOut(glyph.Picture, bitmap.TransparentColor());
    return glyph;
}

Glyph GlyphOf(const TCustomImageList& images, int index) {
    Glyph glyph{images.Picture(index).convertToFormat(QImage::Format_ARGB32_Premultiplied)};
    ForEachPixel(glyph.Picture,
                 [&glyph](int, int, QRgb pixel) { glyph.HasSoftEdges |= qAlpha(pixel) != 0 && qAlpha(pixel) != 255; });
    return glyph;
}

TBitmap MaskOf(QImage picture) {
    ForEachPixel(picture, [](int, int, QRgb& pixel) { pixel = qAlpha(pixel) == 0 ? 0xFFFFFFFF : NoAlpha; });
    return TBitmap(picture.convertToFormat(QImage::Format_Mono, Qt::ThresholdDither));
}

// Puts the picture's own shape below it, in one colour and so far to the right and down.
void PutShapeBelow(QImage& picture, TColor color, int offset) {
    const QImage before = picture;
    const QRgb rgb = ToPixel(color);
    ForEachPixel(picture, [&](int x, int y, QRgb& pixel) {
        if (x < offset || y < offset)
            return;
        const int alpha = qAlpha(PixelRow(before, y - offset)[x - offset]);
        pixel = BlendPixel(pixel, qPremultiply(qRgba(qRed(rgb), qGreen(rgb), qBlue(rgb), alpha)));
    });
}

void DrawGlyph(TCanvas& canvas, TRect rect, Glyph glyph, GlyphDrawMode mode, const GlyphOptions& options) {
    QImage& picture = glyph.Picture;
    if (picture.isNull() || rect.IsEmpty())
        return;
    LeaveOut(picture, options.TransparentColor);

    int alpha = 255;
    switch (mode) {
        case GlyphDrawMode::Normal: break;
        case GlyphDrawMode::Disabled:
            if (glyph.HasSoftEdges) {
                TransformPixels(picture, PixelTransform::LuminanceGrey);
                alpha = 151;
            } else {
                TransformPixels(picture, PixelTransform::Disable);
                PutShapeBelow(picture, clBtnHighlight, 1);
            }
            break;
        case GlyphDrawMode::Faded:
            TransformPixels(picture, PixelTransform::Grey);
            alpha = 64;
            break;
        case GlyphDrawMode::Grey: TransformPixels(picture, PixelTransform::AverageGrey); break;
        case GlyphDrawMode::Light: TransformPixels(picture, PixelTransform::Fade); break;
        case GlyphDrawMode::Shadowed: {
            constexpr int Depth = 2;
            picture = picture.copy(0, 0, picture.width() + Depth, picture.height() + Depth);
            PutShapeBelow(picture, clBtnShadow, Depth);
            rect = rect.Inflated(Depth / 2, Depth / 2);
            break;
        }
    }
    if (options.Smooth)
        return DrawSmoothly(canvas, rect, picture, alpha);
    canvas.AlphaBlend(rect, picture, {0, 0, picture.width(), picture.height()}, alpha, true);
}

}  // namespace

void DrawGlyphOrImage(TCanvas& canvas, const TRect& rect, const TBitmap& glyph, GlyphDrawMode mode,
                      const GlyphOptions& options) {
    DrawGlyph(canvas, rect, GlyphOf(glyph, options.LeaveOutOwnColor), mode, options);
}

void DrawGlyphOrImage(TCanvas& canvas, const TRect& rect, const TCustomImageList& images, int index, GlyphDrawMode mode,
                      const GlyphOptions& options) {
    DrawGlyph(canvas, rect, GlyphOf(images, index), mode, options);
}

TBitmap CreateMaskFromBitmap32(const TBitmap& bitmap) { return MaskOf(GlyphOf(bitmap).Picture); }

void ReadImage(const TCustomImageList& images, int index, TBitmap& image, TBitmap& mask) {
    const QImage picture = GlyphOf(images, index).Picture;
    image = TBitmap(picture);
    mask = MaskOf(picture);
}

}  // namespace kwv
