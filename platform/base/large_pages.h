// New memory costs a page fault for each 4 KB that is touched, which for a large block is more than the work done in
// it.
#pragma once

#include <cstddef>

namespace kwv {

// Asks the system to back a block that is about to be filled with huge pages. Small blocks are left as they are.
void PreferLargePages(void* block, std::size_t size);

}  // namespace kwv
