// What an application chooses for each cell: its editor, its style, its height, and whether to draw it itself.
#pragma once

#include "library/grid/view/late_object.h"
#include "platform/base/errors.h"

namespace kwv {

class TPersistent;

// Tells of the exception that is being handled, once for each event of the sender.
void TellOfFailedChoice(const void* event, TPersistent& sender);

// Fires an event that is asked anew for each picture. A handler that fails has chosen nothing: a table that isn't laid
// out for it would stay empty.
template <class Sender, class... Args>
void LetChoose(const Event<Sender&, Args...>& event, std::type_identity_t<Sender>& sender,
               std::type_identity_t<Args>... args) {
    try {
        CallHandler(event, sender, std::forward<Args>(args)...);
    } catch (const EAbort&) {
        throw;
    } catch (...) {
        TellOfFailedChoice(&event, sender);
    }
}

}  // namespace kwv
