// The cursors that the grid shows.
#pragma once

#include "library/foundation/controls/cursors.h"

namespace kwv {

constexpr TCursor GridHorzSizeCursor = crHorzSize, GridVertSizeCursor = crVertSize, GridRemoveCursor = crRemove,
                  GridNoDropCursor = crLibraryNoDrop, GridDragCursor = crLibraryDrag, GridMultiDragCursor = crMultiDrag,
                  GridSelectRowCursor = 4007;

// A step of start-up. It draws the one cursor that is the grid's own.
void RegisterGridCursors();

}  // namespace kwv
