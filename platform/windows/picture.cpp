// The picture of a window with all that stands in it: put together for the screen, or painted into another canvas.
#include "platform/base/guard.h"
#include "platform/base/scope.h"
#include "platform/windows/form.h"
#include "platform/windows/window.h"

namespace kwv {

int TWinControl::PictureScale() const {
    const TCustomForm* const form = GetParentForm(this);
    return form ? form->ScreenScale() : 1;
}

// For a screen of a fractional scale. Each image would get smooth edges there, through which others show that are never
// painted below it. So they are put together in whole pixels first, with the neighbours that reach into the clip.
void TWinControl::ComposeScaled(QPainter& painter, const QRegion& clip) const {
    constexpr int Reach = 2;
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    for (const QRect& piece : clip) {
        const QRect place = piece.adjusted(-Reach, -Reach, Reach, Reach) & Area().boundingRect();
        if (place.isEmpty())
            continue;
        QImage picture(place.size() * PictureScale(), QImage::Format_RGB32);
        picture.setDevicePixelRatio(PictureScale());
        picture.fill(Qt::black);
        QPainter whole(&picture);
        Compose(whole, {-place.x(), -place.y()}, QRegion(0, 0, place.width(), place.height()));
        whole.end();
        painter.setClipRegion(Area() & piece);
        painter.drawImage(place.topLeft(), picture);
    }
}

// Only puts finished images together, back to front.
void TWinControl::Compose(QPainter& painter, TPoint at, QRegion clip) const {
    clip &= Area().translated(at.ToQt());
    if (!showing_ || !window_ || clip.isEmpty())
        return;
    if (Overlay && !drawing_overlay_)
        return ComposeWithOverlay(painter, at, clip);

    // A child that fills the clip hides all that lies below it, this window's own picture too.
    const TPoint client = at + ClientOffset();
    const QRect wanted = clip.boundingRect();
    const auto fills = [&](const TControl* control) {
        const auto* const child = dynamic_cast<const TWinControl*>(control);
        return child && child->showing_ && !child->has_shape_ && child->window_->Image &&
               child->BoundsRect().MovedBy(client).ToQt().contains(wanted);
    };
    const auto topmost = std::find_if(controls_.rbegin(), controls_.rend(), fills);
    if (topmost == controls_.rend())
        DrawImage(painter, at, clip);
    const auto lowest = topmost == controls_.rend() ? controls_.begin() : topmost.base() - 1;
    for (auto child = lowest; child != controls_.end(); ++child)
        if (const auto* const window = dynamic_cast<const TWinControl*>(*child))
            window->Compose(painter, client + TPoint{window->Left(), window->Top()}, clip);
}

void TWinControl::DrawImage(QPainter& painter, TPoint at, const QRegion& clip) const {
    const QImage* const image = window_->Image.get();
    if (!image)
        return;
    // Within one rectangle Qt copies rows. Within a region it blends them, in threads for which it waits.
    for (const QRect& piece : clip) {
        painter.setClipRect(piece);
        painter.drawImage(at.ToQt(), *image);
    }
    painter.setClipping(false);
}

// What lies over the picture may depend on it, an inverted line for example. So both are drawn on a copy.
void TWinControl::ComposeWithOverlay(QPainter& painter, TPoint at, const QRegion& clip) const {
    const QRect place = clip.boundingRect();
    const TPoint corner = TPoint{place.x(), place.y()} - at;
    QImage copy(place.size() * PictureScale(), QImage::Format_RGB32);
    copy.setDevicePixelRatio(PictureScale());
    copy.fill(Qt::black);
    {
        const InScope without(drawing_overlay_, true);
        QPainter below(&copy);
        Compose(below, -corner, QRegion(0, 0, place.width(), place.height()));
    }
    Guarded([&] {
        TCanvas canvas(copy);
        canvas.SetViewportOrigin(ClientOffset() - corner);
        Overlay(canvas);
    });
    painter.setClipRegion(clip);
    painter.drawImage(place.topLeft(), copy);
    painter.setClipping(false);
}

QImage TWinControl::Picture() {
    PaintDirty({0, 0, Width(), Height()});
    const int scale = PictureScale();
    QImage picture(Width() * scale, Height() * scale, QImage::Format_RGB32);
    picture.setDevicePixelRatio(scale);
    picture.fill(Qt::black);
    // What doesn't show has no images to put together: a form that is only printed, say, or a table on another page.
    if (!showing_) {
        TCanvas canvas(picture);
        PaintTo(canvas, {}, {0, 0, Width(), Height()}, true);
        return picture;
    }
    QPainter painter(&picture);
    Compose(painter, {}, Area());
    return picture;
}

TColor TWinControl::PixelAt(int x, int y) {
    PaintNow();
    if (!window_)
        return clNone;
    const TPoint at = TPoint{x, y} + ClientOffset();
    if (window_->Image)
        return TCanvas(*window_->Image).Pixel(at.X, at.Y);
    if (!Window::IsCovered(*this))
        return clNone;
    QImage pixel(1, 1, QImage::Format_RGB32);
    TCanvas canvas(pixel);
    PaintTo(canvas, -at, {at.X, at.Y, at.X + 1, at.Y + 1}, false);
    return canvas.Pixel(0, 0);
}

// The corner of the window comes to lie at the offset; the part is given from that corner.
void TWinControl::PaintTo(TCanvas& canvas, TPoint offset, const TRect& part, bool with_children,
                          const TControl* stop_at) {
    const SavedState saved(canvas);
    canvas.SetViewportOrigin(canvas.ViewportOrigin() + offset);
    if (has_shape_)
        canvas.SetClipRegion(shape_.translated(canvas.ToDevice({0, 0}).ToQt()), CombineRegion::Intersect);
    canvas.IntersectClip(part.Intersected({0, 0, Width(), Height()}));
    if (Is(ComponentState::Destroying) || !canvas.IsVisible(part))
        return;

    const InScope copying(painting_copy_, true);
    PaintOn(canvas, true);
    if (IsReleased() || !with_children)
        return;
    for (const auto& child : WindowedChildren()) {
        if (!child || child.Get() == stop_at)
            return;
        const TPoint place = TPoint{child->Left(), child->Top()} + ClientOffset();
        if (child->Visible() && canvas.IsVisible(RectFromBounds(place.X, place.Y, child->Width(), child->Height())))
            child->PaintTo(canvas, place, {0, 0, child->Width(), child->Height()}, true, stop_at);
    }
}

}  // namespace kwv
