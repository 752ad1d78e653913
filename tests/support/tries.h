// What must not take longer than so many milliseconds takes longer now and then where other programs keep the machine
// busy. A fault makes it late each time.
#pragma once

#include <functional>

namespace kwv {

inline bool HoldsInSomeTry(const std::function<bool()>& what) {
    for (int tries = 0; tries < 10; ++tries)
        if (what())
            return true;
    return false;
}

}  // namespace kwv
