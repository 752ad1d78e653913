// The pictures that are tiled behind the parts of a table view. A part without one takes that of its style.
#pragma once

#include "library/grid/view/grid_options.h"

namespace kwv {

class TqvCustomGridTableBackgroundBitmaps : public TqvCustomGridBackgroundBitmaps {
public:
    static constexpr int bbContent = 1, bbFilterBox = 2;

    using TqvCustomGridBackgroundBitmaps::TqvCustomGridBackgroundBitmaps;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TBitmap& Content() { return GetByIndex(bbContent); }
    TBitmap& FilterBox() { return GetByIndex(bbFilterBox); }

protected:
    int GetBitmapStyleIndex(int index) const override;
};

class TqvGridTableBackgroundBitmaps : public TqvCustomGridTableBackgroundBitmaps {
public:
    static constexpr int bbFooter = 3, bbHeader = 4, bbGroup = 5, bbGroupByBox = 6, bbIndicator = 7, bbPreview = 8;

    using TqvCustomGridTableBackgroundBitmaps::TqvCustomGridTableBackgroundBitmaps;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TBitmap& Footer() { return GetByIndex(bbFooter); }
    TBitmap& Header() { return GetByIndex(bbHeader); }
    TBitmap& Group() { return GetByIndex(bbGroup); }
    TBitmap& GroupByBox() { return GetByIndex(bbGroupByBox); }
    TBitmap& Indicator() { return GetByIndex(bbIndicator); }
    TBitmap& Preview() { return GetByIndex(bbPreview); }

protected:
    int GetBitmapStyleIndex(int index) const override;
};

}  // namespace kwv
