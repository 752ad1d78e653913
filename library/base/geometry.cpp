#include "library/base/geometry.h"

#include <cstdint>

namespace kwv {

TRect RectFitAspect(const TRect& r, TSize proportions) {
    if (r.IsEmpty() || proportions.Width <= 0 || proportions.Height <= 0)
        return RectFromBounds(r.Left, r.Top, 0, 0);
    const std::int64_t width = r.Width();
    const std::int64_t height = r.Height();
    if (width * proportions.Height >= height * proportions.Width)
        return RectFromBounds(r.Left, r.Top, int(height * proportions.Width / proportions.Height), r.Height());
    return RectFromBounds(r.Left, r.Top, r.Width(), int(width * proportions.Height / proportions.Width));
}

}  // namespace kwv
