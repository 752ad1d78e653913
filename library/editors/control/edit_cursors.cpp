#include "library/editors/control/edit_cursors.h"

#include "library/foundation/controls/scroll_mark.h"
#include "platform/windows/desk.h"

namespace kwv {

void RegisterEditCursors() {
    constexpr QRectF Body(11, 9, 10, 14), Wheel(15, 11, 2, 5);
    QPainterPath path;
    path.addRoundedRect(Body, 4, 4);
    path.addRect(Wheel);  // a hole, which the white edge fills
    path.addPolygon(QPolygonF({{16, 2}, {20, 7}, {12, 7}, {16, 2}}));
    path.addPolygon(QPolygonF({{16, 30}, {20, 25}, {12, 25}, {16, 30}}));
    Desk::Get().RegisterCursor(crEditMouseWheel, CursorFromPath(path, {16, 16}));
}

}  // namespace kwv
