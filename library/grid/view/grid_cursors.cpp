#include "library/grid/view/grid_cursors.h"

#include "library/foundation/controls/scroll_mark.h"
#include "platform/windows/desk.h"

#include <QCursor>
#include <QPainterPath>

namespace kwv {

// An arrow that points at the row to its right.
void RegisterGridCursors() {
    constexpr TPoint Tip{24, 16};
    QPainterPath arrow;
    arrow.addPolygon(QPolygonF({{8, 14}, {17, 14}, {17, 10}, {24, 16}, {17, 22}, {17, 18}, {8, 18}}));
    arrow.closeSubpath();
    Desk::Get().RegisterCursor(GridSelectRowCursor, CursorFromPath(arrow, Tip));
}

}  // namespace kwv
