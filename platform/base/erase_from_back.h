// For lists that mostly lose what came last.
#pragma once

#include <algorithm>
#include <vector>

namespace kwv {

// Takes out the last element that equals the value. Whether there was one.
template <class T>
bool EraseFromBack(std::vector<T*>& list, const T* value) {
    const auto last = std::find(list.rbegin(), list.rend(), value);
    if (last == list.rend())
        return false;
    list.erase(std::prev(last.base()));
    return true;
}

}  // namespace kwv
