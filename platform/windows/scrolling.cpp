// Content scrolls by moving the pixels of the last painting.
#include "platform/windows/desk.h"
#include "platform/windows/window.h"

#include <cstring>

namespace kwv {

namespace {

// Rows are moved in the order in which none is overwritten before it has been read.
void MovePixels(QImage& image, const QRect& from, QPoint by) {
    const QRect to = from.translated(by);
    const std::size_t length = std::size_t(from.width()) * sizeof(QRgb);
    for (int i = 0; i < from.height(); ++i) {
        const int row = by.y() > 0 ? from.height() - 1 - i : i;
        const uchar* const source = image.constScanLine(from.y() + row) + from.x() * sizeof(QRgb);
        std::memmove(image.scanLine(to.y() + row) + to.x() * sizeof(QRgb), source, length);
    }
}

}  // namespace

// What was out of date moves along, and the uncovered strip is out of date now.
void TWinControl::ScrollWindow(int dx, int dy, const TRect& area) {
    if (!window_)
        return;
    const QRect scrolled = area.Intersected(ClientRect()).ToQt().translated(ClientOffset().ToQt());
    const QPoint by(dx, dy);
    const QRect kept = scrolled & scrolled.translated(by);
    if (!window_->Image || window_->Painting || kept.isEmpty() || (QRegion(scrolled) - window_->Dirty).isEmpty())
        return InvalidateRect(area);

    const int scale = int(window_->Image->devicePixelRatio());
    const QRect from = kept.translated(-by);
    MovePixels(*window_->Image, {from.topLeft() * scale, from.size() * scale}, by * scale);
    const QRegion moved = (window_->Dirty & scrolled).translated(by) & scrolled;
    window_->Dirty = (window_->Dirty - scrolled) + moved + (QRegion(scrolled) - kept);
    window_->Erase = true;
    PictureChanged(scrolled);
}

}  // namespace kwv
