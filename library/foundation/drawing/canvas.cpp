#include "library/foundation/drawing/canvas.h"

#include "platform/drawing/pixels.h"

namespace kwv {

namespace {

void Fill(TCanvas& canvas, const TRect& rect, const TBitmap* bitmap, TColor color, bool exclude) {
    if (rect.IsEmpty())
        return;
    if (bitmap && !bitmap->IsEmpty())
        canvas.Painter().fillRect(rect.ToQt(), QBrush(AsOpaque(ToCanvasPixels(bitmap->ToImage()))));
    else
        canvas.FillRect(rect, color);
    if (exclude)
        canvas.ExcludeClip(rect);
}

TRect StripAlong(const TRect& rect, Sides side, int width) {
    TRect strip = rect;
    switch (side) {
        case Sides::Left: strip.Right = rect.Left + width; break;
        case Sides::Top: strip.Bottom = rect.Top + width; break;
        case Sides::Right: strip.Left = rect.Right - width; break;
        case Sides::Bottom: strip.Top = rect.Bottom - width; break;
        default: return {};
    }
    return strip.Intersected(rect);
}

TBrush Solid(TColor color) {
    TBrush brush;
    brush.Color = color;
    return brush;
}

QRegion Moved(const QRegion& region, TPoint by) { return region.translated(by.ToQt()); }

}  // namespace

TqvStyleAttributes ReadStyleAttributes(const TCanvas& canvas) {
    return {nullptr, canvas.Brush.Color, canvas.Font, canvas.Font.Color};
}

void ApplyStyleAttributes(TCanvas& canvas, const TqvStyleAttributes& attributes) {
    if (attributes.Color != clDefault)
        canvas.Brush = Solid(attributes.Color);
    canvas.Font = attributes.Font;
    if (attributes.TextColor != clDefault)
        canvas.Font.Color = attributes.TextColor;
}

// --- Areas and frames

void FillRectWithBitmap(TCanvas& canvas, const TRect& rect, const TBitmap* bitmap, bool exclude) {
    Fill(canvas, rect, bitmap, clDefault, exclude);
}

void FrameRect(TCanvas& canvas, const TRect& rect, TColor color, int width, SideSet sides, bool exclude) {
    for (const Sides side : {Sides::Left, Sides::Right, Sides::Top, Sides::Bottom})
        if (sides & side)
            Fill(canvas, StripAlong(rect, side, width), nullptr, color, exclude);
}

void FillRectWithBorders(TCanvas& canvas, const TRect& rect, const TqvStyleAttributes& attributes, SideSet sides,
                         TColor border_color, int border_width, bool exclude) {
    FrameRect(canvas, rect, border_color, border_width, sides, exclude);
    const auto border = [&](Sides side) { return sides & side ? border_width : 0; };
    const TRect inside{rect.Left + border(Sides::Left), rect.Top + border(Sides::Top),
                       rect.Right - border(Sides::Right), rect.Bottom - border(Sides::Bottom)};
    Fill(canvas, inside, attributes.Bitmap, attributes.Color, exclude);
}

void DrawTwoColorFrame(TCanvas& canvas, const TRect& rect, TColor left_top, TColor right_bottom, SideSet sides,
                       int width) {
    FrameRect(canvas, rect, left_top, width, sides & (Sides::Left | Sides::Top));
    FrameRect(canvas, rect, right_bottom, width, sides & (Sides::Right | Sides::Bottom));
}

void DrawFocusRectWidth(TCanvas& canvas, const TRect& rect, int width) {
    for (int inset = 0; inset < width; ++inset)
        canvas.DrawFocusRect(rect.Inflated(-inset, -inset));
}

// --- Regions

QRegion GetClipRegion(const TCanvas& canvas) { return Moved(canvas.ClipRegion(), -canvas.ToDevice({})); }

void SetClipRegion(TCanvas& canvas, const QRegion& region, CombineRegion how) {
    canvas.SetClipRegion(Moved(region, canvas.ToDevice({})), how);
}

QRegion PathToRegion(TCanvas& canvas) { return Moved(canvas.PathToRegion(), -canvas.ToDevice({})); }

void FillAndFrameRegion(TCanvas& canvas, const QRegion& region, TColor fill, TColor frame, int frame_width,
                        int frame_height) {
    const SavedState saved(canvas);
    const QRegion on_device = Moved(region, canvas.ToDevice({}));
    canvas.Brush = Solid(fill);
    canvas.FillRegion(on_device);
    canvas.Brush = Solid(frame);
    canvas.FrameRegion(on_device, frame_width, frame_height);
}

}  // namespace kwv
