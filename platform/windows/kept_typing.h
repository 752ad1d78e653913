// What stays in edit when the focus has gone to another control, such as the record of a table. A form stores it before
// it closes, and whenever its StoreTyping is called.
#pragma once

#include "platform/windows/messages.h"

namespace kwv {

class TCustomForm;

// To each control inside: store what you still have in edit, or raise to refuse.
constexpr int CM_STOREKEPTTYPING = CM_BASE + 200;

// Only what has the focus, unlike the form's StoreTyping. So a button that is pressed by its key posts no record that
// somebody is still filling in.
void StoreFocusedTyping(const TCustomForm& form);

}  // namespace kwv
