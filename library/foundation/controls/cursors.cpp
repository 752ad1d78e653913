#include "library/foundation/controls/cursors.h"

#include "library/foundation/controls/scroll_mark.h"
#include "platform/windows/desk.h"

#include <QGuiApplication>
#include <QPainter>

namespace kwv {

namespace {

constexpr int Extent = 32;
constexpr TPoint Middle{Extent / 2, Extent / 2};

// clang-format off
constexpr std::pair<TCursor, Qt::CursorShape> SystemShapes[] = {
    {crDragCopy, Qt::DragCopyCursor},     {crVertSize, Qt::SplitVCursor},      {crHorzSize, Qt::SplitHCursor},
    {crLibraryNoDrop, Qt::ForbiddenCursor}, {crLibraryDrag, Qt::DragMoveCursor}, {crColorPicker, Qt::CrossCursor},
    {crHand, Qt::PointingHandCursor},
};
// clang-format on

// clang-format off
constexpr std::pair<TCursor, Sides> ScrollMarks[] = {
    {crFullScroll, Sides::All}, {crUpScroll, Sides::Top},     {crRightScroll, Sides::Right},
    {crDownScroll, Sides::Bottom}, {crLeftScroll, Sides::Left},
};
// clang-format on

QPainterPath Cross() {
    QPainterPath path;
    path.addPolygon(QPolygonF({{8, 10},
                               {10, 8},
                               {16, 14},
                               {22, 8},
                               {24, 10},
                               {18, 16},
                               {24, 22},
                               {22, 24},
                               {16, 18},
                               {10, 24},
                               {8, 22},
                               {14, 16}}));
    path.closeSubpath();
    return path;
}

// The edge of a sheet, one pixel wide.
QPainterPath Sheet(const QRectF& rect) {
    QPainterPath path;
    path.addRect(rect);
    path.addRect(rect.adjusted(1, 1, -1, -1));
    return path;
}

// The arrow with two sheets below it, one in front of the other.
QPainterPath Sheets(bool with_plus) {
    const QRectF behind(9, 14, 10, 12), in_front(13, 18, 10, 12);
    QPainterPath covered;
    covered.addRect(in_front);
    QPainterPath path;
    path.addPolygon(QPolygonF({{1, 1}, {1, 15}, {5, 11}, {11, 11}}));
    path.closeSubpath();
    path.addPath(Sheet(behind).subtracted(covered));
    path.addPath(Sheet(in_front));
    if (with_plus) {
        path.addRect(25, 11, 2, 8);
        path.addRect(22, 14, 3, 2);
        path.addRect(27, 14, 3, 2);
    }
    return path;
}

int hourglasses = 0;
TCursor before_hourglass = crDefault;

}  // namespace

QCursor CursorFromPath(const QPainterPath& path, TPoint hot_spot) {
    const qreal scale = qGuiApp->devicePixelRatio();
    QImage picture(qRound(Extent * scale), qRound(Extent * scale), QImage::Format_ARGB32_Premultiplied);
    picture.setDevicePixelRatio(scale);
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    painter.strokePath(path, QPen(Qt::white, 3));
    painter.fillPath(path, Qt::black);
    painter.end();
    // Qt hands the hot spot to X11 as it is, and there it counts in pixels of the screen.
    const qreal unit = QGuiApplication::platformName() == u"xcb" ? scale : 1;
    return QCursor(QPixmap::fromImage(picture), qRound(hot_spot.X * unit), qRound(hot_spot.Y * unit));
}

QPainterPath ScrollMark(TPoint center, SideSet ways) {
    constexpr int Base = 7, Tip = 12, HalfWidth = 4, Point = 2;
    const QPointF middle(center.X, center.Y);
    QPainterPath path;
    path.addEllipse(middle, Point, Point);
    const auto add = [&](Sides way, QPointF along) {
        if (!ways.testFlag(way))
            return;
        const QPointF across(along.y(), along.x());
        path.addPolygon(QPolygonF({middle + along * Tip, middle + along * Base + across * HalfWidth,
                                   middle + along * Base - across * HalfWidth}));
        path.closeSubpath();
    };
    add(Sides::Left, {-1, 0});
    add(Sides::Top, {0, -1});
    add(Sides::Right, {1, 0});
    add(Sides::Bottom, {0, 1});
    return path;
}

void RegisterLibraryCursors() {
    Desk& desk = Desk::Get();
    for (const auto& [cursor, shape] : SystemShapes)
        desk.RegisterCursor(cursor, QCursor(shape));
    for (const auto& [cursor, ways] : ScrollMarks)
        desk.RegisterCursor(cursor, CursorFromPath(ScrollMark(Middle, ways), Middle));
    desk.RegisterCursor(crHorScroll, CursorFromPath(ScrollMark(Middle, Sides::Left | Sides::Right), Middle));
    desk.RegisterCursor(crVerScroll, CursorFromPath(ScrollMark(Middle, Sides::Top | Sides::Bottom), Middle));
    desk.RegisterCursor(crRemove, CursorFromPath(Cross(), Middle));
    desk.RegisterCursor(crMultiDrag, CursorFromPath(Sheets(false), {1, 1}));
    desk.RegisterCursor(crMultiDragCopy, CursorFromPath(Sheets(true), {1, 1}));
}

HourglassCursor::HourglassCursor() {
    if (hourglasses++ > 0)
        return;
    before_hourglass = Desk::Get().ScreenCursor();
    Desk::Get().SetScreenCursor(crHourGlass);
}

HourglassCursor::~HourglassCursor() {
    if (--hourglasses == 0)
        Desk::Get().SetScreenCursor(before_hourglass);
}

}  // namespace kwv
