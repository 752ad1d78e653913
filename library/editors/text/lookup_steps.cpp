#include "library/editors/text/lookup_steps.h"

#include <algorithm>

namespace kwv {

int LookupIndexAfterStep(int index, int count, int page_rows, LookupDirection direction, LookupWrap wrap) {
    const int last = count - 1;
    const int page = page_rows - 1;  // one row stays in view
    const bool wraps = wrap == LookupWrap::Yes;
    switch (direction) {
        case LookupDirection::First: return 0;
        case LookupDirection::Last: return last;
        case LookupDirection::Next: return index < last ? index + 1 : wraps ? 0 : index;
        case LookupDirection::Prior: return index > 0 ? index - 1 : wraps ? last : index;
        case LookupDirection::PageUp: return index > 0 ? std::max(0, index - page) : wraps ? last : index;
        case LookupDirection::PageDown:
            if (page <= last - std::max(index, 0))
                return std::max(index, 0) + page;
            return wraps && index == last ? 0 : last;
    }
    return 0;
}

}  // namespace kwv
