// Areas: filled, framed, inverted, shaded.
#include "platform/drawing/canvas_state.h"
#include "platform/values/rounding.h"

namespace kwv {

namespace {

using Strips = std::array<QRect, 4>;

// The ring of one pixel along the inside of a rectangle. No pixel is in two strips.
Strips BorderStrips(const QRect& rect) {
    const int width = rect.width(), inner_height = std::max(0, rect.height() - 2);
    return {QRect(rect.left(), rect.top(), width, std::min(1, rect.height())),
            QRect(rect.left(), rect.bottom(), width, rect.height() > 1 ? 1 : 0),
            QRect(rect.left(), rect.top() + 1, std::min(1, width), inner_height),
            QRect(rect.right(), rect.top() + 1, width > 1 ? 1 : 0, inner_height)};
}

QImage Tile(const BrushPattern& pattern, QRgb set, QRgb cleared) {
    QImage tile(8, 8, QImage::Format_RGB32);
    for (int y = 0; y < 8; ++y)
        for (int x = 0; x < 8; ++x)
            PixelRow(tile, y)[x] = pattern[std::size_t(y)] >> (7 - x) & 1 ? set : cleared;
    return tile;
}

QRegion ShrunkBy(const QRegion& region, int dx, int dy) {
    QRegion shrunk = region;
    for (int step = 1; step <= dx; ++step)
        shrunk &= region.translated(step, 0) & region.translated(-step, 0);
    const QRegion narrow = shrunk;
    for (int step = 1; step <= dy; ++step)
        shrunk &= narrow.translated(0, step) & narrow.translated(0, -step);
    return shrunk;
}

}  // namespace

std::optional<Ink> BrushInk(const TCanvas& canvas) {
    const TBrush& brush = canvas.Brush;
    const QRgb color = ToPixel(brush.Color);
    switch (brush.Style) {
        case BrushStyle::Clear: return {};
        case BrushStyle::Solid: break;
        case BrushStyle::Pattern: return Ink{color, Tile(brush.Pattern, color, ToPixel(canvas.Font.Color))};
        case BrushStyle::Bitmap: return Ink{color, ToCanvasPixels(brush.Picture)};
    }
    return Ink{color, {}};
}

void TCanvas::FillRect(const TRect& rect) {
    if (const auto ink = BrushInk(*this))
        state_->Fill(state_->ToDevice(rect), *ink);
}

void TCanvas::FillRect(const TRect& rect, TColor color) {
    if (color == clDefault)
        FillRect(rect);
    else if (color != clNone)
        state_->Fill(state_->ToDevice(rect), Ink{ToPixel(color), {}});
}

void TCanvas::FillRegion(const QRegion& region) {
    if (const auto ink = BrushInk(*this))
        state_->Fill(region, *ink);
}

void TCanvas::FrameRect(const TRect& rect) {
    if (const auto ink = BrushInk(*this))
        for (const QRect& strip : BorderStrips(state_->ToDevice(rect)))
            state_->Fill(strip, *ink);
}

void TCanvas::FrameRegion(const QRegion& region, int width, int height) {
    FillRegion(region - ShrunkBy(region, width, height));
}

void TCanvas::InvertRect(const TRect& rect) { state_->Fill(state_->ToDevice(rect), Ink{}, ropInvert); }

void TCanvas::DrawFocusRect(const TRect& rect) {
    constexpr BrushPattern EverySecond = {0xAA, 0x55, 0xAA, 0x55, 0xAA, 0x55, 0xAA, 0x55};
    const Ink dots{NoAlpha, Tile(EverySecond, 0xFFFFFFFF, NoAlpha)};
    for (const QRect& strip : BorderStrips(state_->ToDevice(rect)))
        state_->Fill(strip, dots, ropPatternInvert);
}

void TCanvas::Gradient(const TRect& rect, TColor from, TColor to, bool horizontal) {
    const TColor first = ColorToRGB(from), last = ColorToRGB(to);
    const int extent = horizontal ? rect.Width() : rect.Height();
    const int bands = first == last ? 1 : std::min(extent, 256);
    const auto mixed = [&](int band, int begin, int end) {
        return begin + MulDiv(band, end - begin, std::max(1, bands - 1));
    };
    TRect strip = rect;
    for (int band = 0; band < bands; ++band) {
        const int end = MulDiv(band + 1, extent, bands);
        (horizontal ? strip.Right : strip.Bottom) = (horizontal ? rect.Left : rect.Top) + end;
        FillRect(strip, Rgb(mixed(band, RedOf(first), RedOf(last)), mixed(band, GreenOf(first), GreenOf(last)),
                            mixed(band, BlueOf(first), BlueOf(last))));
        (horizontal ? strip.Left : strip.Top) = horizontal ? strip.Right : strip.Bottom;
    }
}

TColor TCanvas::Pixel(int x, int y) const {
    const QPoint at = ToDevice({x, y}).ToQt();
    if (!state_->Whole().contains(at))
        return clNone;
    const QRgb pixel = target_.pixel(at * Scale());
    return Rgb(qRed(pixel), qGreen(pixel), qBlue(pixel));
}

void TCanvas::SetPixel(int x, int y, TColor color) { FillRect({x, y, x + 1, y + 1}, color); }

}  // namespace kwv
