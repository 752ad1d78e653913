#include "platform/windows/told_errors.h"

#include "platform/base/guard.h"
#include "platform/windows/desk.h"

namespace kwv {

void TellAtRest() {
    Desk::Get().PostWork([error = std::current_exception()] { Guarded([&] { std::rethrow_exception(error); }); });
}

void TellAtRestOnce(bool& is_told) {
    if (!std::exchange(is_told, true))
        TellAtRest();
}

}  // namespace kwv
