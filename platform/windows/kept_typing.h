// What stays in edit when the focus has gone to another control, such as the record of a table. StoreTyping stores it
// too, as of a form that closes or of a page that goes.
#pragma once

#include "platform/windows/messages.h"

namespace kwv {

class TWinControl;

// To a control and each one inside: store what you still have in edit, or raise to refuse.
constexpr int CM_STOREKEPTTYPING = CM_BASE + 200;
// To a control: store what is being typed inside.
constexpr int CM_STOREFOCUSEDTYPING = CM_BASE + 202;

// Only what has the focus, unlike StoreTyping. So a button that is pressed by its key posts no record that somebody is
// still filling in.
void StoreFocusedTyping(TWinControl& around);

}  // namespace kwv
