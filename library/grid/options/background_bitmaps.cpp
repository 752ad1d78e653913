#include "library/grid/options/background_bitmaps.h"

#include "library/grid/styles/table_view_styles.h"
#include "platform/objects/class_info.h"

namespace kwv {

const ClassInfo& TqvCustomGridTableBackgroundBitmaps::Info() {
    using T = TqvCustomGridTableBackgroundBitmaps;
    static const ClassInfo info =
        Describe<T>("TqvCustomGridTableBackgroundBitmaps", TqvCustomGridBackgroundBitmaps::Info())
            .Object("Content", &T::Content)
            .Object("FilterBox", &T::FilterBox);
    return info;
}

int TqvCustomGridTableBackgroundBitmaps::GetBitmapStyleIndex(int index) const {
    switch (index) {
        case bbContent: return TqvCustomGridTableViewStyles::vsContent;
        case bbFilterBox: return TqvCustomGridTableViewStyles::vsFilterBox;
        default: return TqvCustomGridBackgroundBitmaps::GetBitmapStyleIndex(index);
    }
}

const ClassInfo& TqvGridTableBackgroundBitmaps::Info() {
    using T = TqvGridTableBackgroundBitmaps;
    static const ClassInfo info =
        Describe<T>("TqvGridTableBackgroundBitmaps", TqvCustomGridTableBackgroundBitmaps::Info())
            .Object("Footer", &T::Footer)
            .Object("Header", &T::Header)
            .Object("Group", &T::Group)
            .Object("GroupByBox", &T::GroupByBox)
            .Object("Indicator", &T::Indicator)
            .Object("Preview", &T::Preview);
    return info;
}

int TqvGridTableBackgroundBitmaps::GetBitmapStyleIndex(int index) const {
    using Styles = TqvGridTableViewStyles;
    constexpr int FromFooterOn[] = {Styles::vsFooter,     Styles::vsHeader,    Styles::vsGroup,
                                    Styles::vsGroupByBox, Styles::vsIndicator, Styles::vsPreview};
    if (index >= bbFooter && index <= bbPreview)
        return FromFooterOn[index - bbFooter];
    return TqvCustomGridTableBackgroundBitmaps::GetBitmapStyleIndex(index);
}

}  // namespace kwv
