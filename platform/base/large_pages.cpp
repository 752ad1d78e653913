#include "platform/base/large_pages.h"

#include <cstdint>
#include <sys/mman.h>
#include <unistd.h>

namespace kwv {

void PreferLargePages(void* block, std::size_t size) {
    constexpr std::size_t LargePage = 2 << 20;
    if (size < LargePage)
        return;
    // All pages that the block touches: a mapping that is advised in part falls into two, and can't be moved as one.
    const std::size_t before = reinterpret_cast<std::uintptr_t>(block) % std::size_t(sysconf(_SC_PAGESIZE));
    madvise(static_cast<char*>(block) - before, before + size, MADV_HUGEPAGE);
}

}  // namespace kwv
