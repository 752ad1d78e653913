// Where a key or the wheel leads in a list of lookup items.
#pragma once

#include <cstdint>

namespace kwv {

enum class LookupDirection : std::uint8_t { First, Last, Next, Prior, PageUp, PageDown };

// Whether a step beyond one end of the list leads to the other end.
enum class LookupWrap : bool { No, Yes };

// The index that one step leads to, in a list that isn't empty. −1 is "no item", before the step and after it.
int LookupIndexAfterStep(int index, int count, int page_rows, LookupDirection direction, LookupWrap wrap);

}  // namespace kwv
