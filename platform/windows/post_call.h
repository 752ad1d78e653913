// A call that waits until the program has come to rest, and isn't made if the object has ended by then.
#pragma once

#include "platform/base/weak_link.h"
#include "platform/windows/desk.h"

namespace kwv {

template <class T>
void PostCall(T& object, void (T::*call)()) {
    Desk::Get().PostWork([link = WeakLink<T>(object), call] {
        if (link)
            (link.Get()->*call)();
    });
}

}  // namespace kwv
