// Areas filled with a brush or a colour.
#include "platform/drawing/canvas_state.h"

namespace {

// The lines of hatched brushes as bits; the gaps between them leave what is there.
struct Hatch {
    BrushStyle Style;
    BrushPattern Lines;
};
constexpr Hatch Hatches[] = {
    {BrushStyle::Horizontal, {0x00, 0x00, 0x00, 0x00, 0xFF, 0x00, 0x00, 0x00}},
    {BrushStyle::Vertical,   {0x08, 0x08, 0x08, 0x08, 0x08, 0x08, 0x08, 0x08}},
    {BrushStyle::FDiagonal,  {0x80, 0x40, 0x20, 0x10, 0x08, 0x04, 0x02, 0x01}},
    {BrushStyle::BDiagonal,  {0x01, 0x02, 0x04, 0x08, 0x10, 0x20, 0x40, 0x80}},
    {BrushStyle::Cross,      {0x08, 0x08, 0x08, 0x08, 0xFF, 0x08, 0x08, 0x08}},
    {BrushStyle::DiagCross,  {0x81, 0x42, 0x24, 0x18, 0x18, 0x24, 0x42, 0x81}},
};

Ink PatternInk(const BrushPattern& pattern, QRgb set, QRgb cleared) {
    QImage tile(8, 8, QImage::Format_RGB32);
    for (int y = 0; y < 8; ++y) {
        auto* row = reinterpret_cast<QRgb*>(tile.scanLine(y));
        for (int x = 0; x < 8; ++x)
            row[x] = pattern[y] >> (7 - x) & 1 ? set : cleared;
    }
    return {NoAlpha, tile};
}

}  // namespace

std::optional<Ink> BrushInk(const TCanvas& canvas) {
    const TBrush& brush = canvas.Brush;
    const QRgb color = PixelOf(brush.Color);
    switch (brush.Style) {
        case BrushStyle::Solid: return Ink{color, {}};
        case BrushStyle::Clear: return {};
        case BrushStyle::Pattern: return PatternInk(brush.Pattern, color, PixelOf(canvas.Font.Color));
        case BrushStyle::Bitmap:
            if (brush.Picture.isNull())
                return {};
            return Ink{color, brush.Picture.convertToFormat(QImage::Format_RGB32)};
        default: break;
    }
    const auto hatch = std::ranges::find(Hatches, brush.Style, &Hatch::Style);
    return PatternInk(hatch->Lines, color, 0);
}

void TCanvas::FillRect(const TRect& rect) {
    if (const auto ink = BrushInk(*this))
        state_->Fill(state_->ToDevice(rect), *ink);
}

void TCanvas::FillRect(const TRect& rect, TColor color) {
    if (color == clDefault)
        FillRect(rect);
    else if (color != clNone)
        state_->Fill(state_->ToDevice(rect), Ink{PixelOf(color), {}});
}

void TCanvas::FillRegion(const QRegion& region) {
    if (const auto ink = BrushInk(*this))
        state_->Fill(region, *ink);
}
