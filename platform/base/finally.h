// Work that has to be followed by other work even when it throws, where that other work may throw as well.
#pragma once

#include "platform/base/guard.h"

namespace kwv {

// When both throw, the first exception goes on and the second is reported.
template <class Work, class End>
void TryFinally(Work&& work, End&& end) {
    try {
        work();
    } catch (...) {
        Guarded(end);
        throw;
    }
    end();
}

}  // namespace kwv
