#include "library/foundation/drawing/glyphs.h"

#include "tools/gallery/pages.h"
#include "tools/gallery/sample.h"

namespace kwv {

namespace {

constexpr int Size = 16;

// A floppy disk; what is fuchsia doesn't show.
TBitmap DiskGlyph() {
    TBitmap glyph(Size, Size, PixelFormat::Bit24);
    TCanvas& canvas = glyph.Canvas();
    canvas.FillRect({0, 0, Size, Size}, clFuchsia);
    canvas.FillRect({1, 1, 14, 14}, clNavy);
    canvas.FillRect({3, 1, 12, 7}, clWhite);
    canvas.FillRect({4, 3, 11, 4}, clRed);
    canvas.FillRect({4, 9, 11, 14}, clSilver);
    canvas.FillRect({5, 10, 7, 13}, clBlack);
    return glyph;
}

// A ball with soft edges and some glass.
TBitmap BallGlyph() {
    QImage ball(Size, Size, QImage::Format_ARGB32_Premultiplied);
    ball.fill(Qt::transparent);
    QPainter painter(&ball);
    painter.setRenderHint(QPainter::Antialiasing);
    QRadialGradient light(6, 5, 10);
    light.setColorAt(0, QColor(255, 240, 180, 230));
    light.setColorAt(1, QColor(220, 90, 0));
    painter.setBrush(light);
    painter.setPen(Qt::NoPen);
    painter.drawEllipse(1, 1, Size - 2, Size - 2);
    return TBitmap(ball);
}

constexpr struct {
    const char* Name;
    GlyphDrawMode Mode;
    // clang-format off
} Modes[] = {
    {"Normal", GlyphDrawMode::Normal}, {"Disabled", GlyphDrawMode::Disabled}, {"Faded", GlyphDrawMode::Faded},
    {"Grey", GlyphDrawMode::Grey},     {"Light", GlyphDrawMode::Light},       {"Shadowed", GlyphDrawMode::Shadowed},
};
// clang-format on

}  // namespace

void ShowGlyphs(GalleryPage& page) {
    for (const auto& row : Modes)
        page.Add<TSample>(row.Name, 260, 44).OnDraw = [mode = row.Mode](TCanvas& canvas, const TRect& rect) {
            canvas.FillRect({rect.Right / 2, rect.Top, rect.Right, rect.Bottom}, clWindow);
            for (const int left : {rect.Left, rect.Right / 2}) {
                DrawGlyphOrImage(canvas, TRect{0, 0, Size, Size}.MovedBy(left + 8, 14), DiskGlyph(), mode);
                DrawGlyphOrImage(canvas, TRect{0, 0, Size, Size}.MovedBy(left + 32, 14), BallGlyph(), mode);
                DrawGlyphOrImage(canvas, TRect{0, 0, 32, 32}.MovedBy(left + 54, 6), DiskGlyph(), mode);
                DrawGlyphOrImage(canvas, TRect{0, 0, 32, 32}.MovedBy(left + 90, 6), BallGlyph(), mode);
            }
        };
}

}  // namespace kwv
