// What an aligned control leaves to its parent.
#pragma once

#include "platform/windows/control.h"

namespace kwv {

inline bool ParentDecidesWidth(Align align) {
    return align == Align::Top || align == Align::Bottom || align == Align::Client;
}
inline bool ParentDecidesHeight(Align align) {
    return align == Align::Left || align == Align::Right || align == Align::Client;
}

}  // namespace kwv
