#include "library/foundation/popups/drag_images.h"

#include "library/base/geometry.h"
#include "platform/windows/drag_and_drop.h"

namespace kwv {

namespace {

constexpr int ArrowLength = 9, ArrowWidth = 11;

// As it stands on the left and points to the right.
constexpr TPoint Arrow[] = {{3, 0}, {3, 3}, {0, 3}, {0, 7}, {3, 7}, {3, 10}, {8, 5}};

TPoint Turned(TPoint point, TqvArrowPlace place) {
    switch (place) {
        case TqvArrowPlace::Left: break;
        case TqvArrowPlace::Above: return {point.Y, point.X};
        case TqvArrowPlace::Right: return {ArrowLength - 1 - point.X, point.Y};
        case TqvArrowPlace::Below: return {point.Y, ArrowLength - 1 - point.X};
    }
    return point;
}

}  // namespace

TqvCustomDragImage::TqvCustomDragImage(TComponent* owner) : TqvPopupWindow(owner) {
    SetKind(WindowKind::Hint);
    SetAlphaBlendValue(180);
    SetBounds(0, 0, 0, 0);
}

void TqvCustomDragImage::Init(const TRect& source_bounds, TPoint origin) {
    hot_spot_ = origin - source_bounds.TopLeft();
    SetBounds(Left(), Top(), source_bounds.Width(), source_bounds.Height());
}

void TqvCustomDragImage::MoveTo(TPoint screen) {
    const TPoint corner = screen - hot_spot_;
    SetBounds(corner.X, corner.Y, Width(), Height());
}

void TqvDragImage::Resize() {
    canvas_.reset();
    picture_ = NewDragPicture({Width(), Height()});
    canvas_ = std::make_unique<TCanvas>(picture_);
    TqvCustomDragImage::Resize();
}

// --- the outline of a new size

TqvSizeFrame::TqvSizeFrame(TComponent* owner, int thickness) : TqvCustomDragImage(owner), thickness_(thickness) {
    SetAlphaBlendValue(255);
}

// The hole comes first: what lies in it is never covered, not even for a moment.
void TqvSizeFrame::SetFrameBounds(const TRect& rect) {
    const TRect all{0, 0, rect.Width(), rect.Height()};
    const TRect hole = all.Inflated(-thickness_, -thickness_);
    if (Filled || hole.IsEmpty())
        ClearShape();
    else
        SetShape(QRegion(all.ToQt()) - hole.ToQt());
    SetBounds(rect);
}

void TqvSizeFrame::PaintWindow(TCanvas& canvas) {
    canvas.Brush = {.Color = clWhite,
                    .Style = BrushStyle::Pattern,
                    .Pattern = {0xAA, 0x55, 0xAA, 0x55, 0xAA, 0x55, 0xAA, 0x55},
                    .Picture = {}};
    canvas.Font.Color = clBlack;
    canvas.FillRect(ClientRect());
}

// --- arrows

TRect CalculateDragAndDropArrowBounds(TRect area, const TRect& clip, TqvArrowPlace place) {
    if (!clip.IsEmpty())
        area = {std::clamp(area.Left, clip.Left, clip.Right - 1), std::clamp(area.Top, clip.Top, clip.Bottom - 1),
                std::clamp(area.Right, clip.Left, clip.Right - 1), std::clamp(area.Bottom, clip.Top, clip.Bottom - 1)};
    const int left = area.Left - ArrowWidth / 2, top = area.Top - ArrowWidth / 2;
    switch (place) {
        case TqvArrowPlace::Left: return RectFromBounds(area.Left - ArrowLength, top, ArrowLength, ArrowWidth);
        case TqvArrowPlace::Above: return RectFromBounds(left, area.Top - ArrowLength, ArrowWidth, ArrowLength);
        case TqvArrowPlace::Right: return RectFromBounds(area.Right, top, ArrowLength, ArrowWidth);
        case TqvArrowPlace::Below: break;
    }
    return RectFromBounds(left, area.Bottom, ArrowWidth, ArrowLength);
}

void DrawDragAndDropArrow(TCanvas& canvas, const TRect& rect, TqvArrowPlace place) {
    std::array<TPoint, std::size(Arrow)> points;
    std::ranges::transform(Arrow, points.begin(), [&](TPoint point) { return rect.TopLeft() + Turned(point, place); });
    canvas.Brush = {.Color = clLime, .Style = BrushStyle::Solid, .Pattern = {}, .Picture = {}};
    canvas.Pen = {.Color = clBlack};
    canvas.Polygon(points);
}

TqvDragAndDropArrow::TqvDragAndDropArrow(TComponent* owner) : TqvDragImage(owner) {
    SetAlphaBlendValue(255);
    TransparentColor = clFuchsia;
}

void TqvDragAndDropArrow::Init(const TControl* control, const TRect& area, const TRect& clip, TqvArrowPlace place) {
    const TPoint origin = control ? control->ClientToScreen({0, 0}) : TPoint{};
    SetBounds(CalculateDragAndDropArrowBounds(area, clip, place).MovedBy(origin));
    BitmapCanvas().FillRect(ClientRect(), TransparentColor);
    DrawDragAndDropArrow(BitmapCanvas(), ClientRect(), place);
    Invalidate();
}

}  // namespace kwv
