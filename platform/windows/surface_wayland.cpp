// What a Wayland desktop needs. There a window knows neither its place nor where the pointer is outside of it.
#include "platform/base/scope.h"
#include "platform/windows/desk.h"
#include "platform/windows/drag_and_drop.h"
#include "platform/windows/surface_widget.h"

#include <QDrag>
#include <QDropEvent>
#include <QMimeData>
#include <QWindow>

namespace kwv {

bool IsWayland() { return QGuiApplication::platformName().startsWith(u"wayland"); }

// --- the outline

// A mask doesn't take away what was painted before. Nobody clicks on a hint, so there it is enough to paint
// nothing outside.
void SurfaceWidget::SetOutline(const QRegion& outline) {
    if (!testAttribute(Qt::WA_TranslucentBackground))
        return outline.isEmpty() ? clearMask() : setMask(outline);
    if (std::exchange(painted_outline_, outline) != outline)
        update();
}

// --- drags. Between windows Qt can only drag, so a drag of Qt's runs below ours and reports the moves and the release.

constexpr const char* PointerFormat = "application/x-pointer-of-this-program";

bool SurfaceWidget::IsDragRunning = false;

bool Surface::FollowPointerAcrossWindows(const QImage& picture, TPoint hot_spot) {
    if (IsWayland())
        QMetaObject::invokeMethod(
            &Desk::Get(), [=] { SurfaceWidget::FollowDrag(picture, hot_spot); }, Qt::QueuedConnection);
    return IsWayland();
}

void SurfaceWidget::FollowDrag(const QImage& picture, TPoint hot_spot) {
    Desk& desk = Desk::Get();
    if (!(desk.Shift() & AnyButton))
        return;  // it is already over
    const auto accept_drops = [&](bool accept) {
        for (const TCustomForm* const form : desk.Forms())
            if (form->surface_ && form->surface_->widget_)
                form->surface_->widget_->setAcceptDrops(accept);
    };
    accept_drops(true);
    auto* const data = new QMimeData;
    data->setData(QLatin1String(PointerFormat), "here");
    auto* const drag = new QDrag(&desk);  // Qt deletes it
    drag->setMimeData(data);
    drag->setPixmap(QPixmap::fromImage(picture));
    drag->setHotSpot(hot_spot.ToQt());
    {
        const InScope running(IsDragRunning, true);
        QGuiApplication::setOverrideCursor(Qt::ArrowCursor);  // the desktop keeps showing the last one
        drag->exec(Qt::MoveAction);
        QGuiApplication::restoreOverrideCursor();
    }
    accept_drops(false);
    if (!(desk.Shift() & AnyButton))
        return;
    desk.Enter([&] {  // it was broken off, or dropped on another program
        desk.shift_ &= ~AnyButton;
        if (const auto operation = desk.drag_)
            operation->End(false);
        desk.CancelCapture();
    });
}

void SurfaceWidget::HandleDrag(QDropEvent& event) {
    if (!event.mimeData()->hasFormat(QLatin1String(PointerFormat)))
        return event.ignore();
    event.accept();
    Desk& desk = Desk::Get();
    const bool is_release = event.type() == QEvent::Drop;
    const QPointF place = mapToGlobal(event.position());
    const Desk::PointerEvent pointer{.Action = is_release ? Desk::PointerAction::Release : Desk::PointerAction::Move,
                                     .Button = is_release ? MouseButton::Left : MouseButton::None,
                                     .Screen = {int(std::floor(place.x())), int(std::floor(place.y()))},
                                     .Shift = desk.shift_,
                                     .Time = 0};
    desk.Enter([&] { desk.TakePointer(*form_, pointer); });
}

}  // namespace kwv
