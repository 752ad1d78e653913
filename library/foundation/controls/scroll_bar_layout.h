// Where the parts of a scroll bar are, and which value belongs to a place of the thumb.
#pragma once

#include "library/foundation/look/painter.h"

namespace kwv {

struct ScrollBarValues {
    int Min = 0, Max = 100, Position = 0, PageSize = 0;
    bool operator==(const ScrollBarValues&) const = default;
};

struct ScrollBarLayout {
    ScrollBarKind Kind = ScrollBarKind::Horizontal;
    TRect FirstArrow, PageBefore, Thumb, PageAfter, SecondArrow;  // those that aren't there are empty

    TRect BoundsOf(ScrollBarPart part) const;
    std::optional<ScrollBarPart> PartAt(TPoint at) const;
    // Moves the thumb between the arrows, as near as it gets.
    void MoveThumb(int start);
    int PositionOfThumb(const ScrollBarValues& values) const;
    int ThumbStart() const { return Kind == ScrollBarKind::Vertical ? Thumb.Top : Thumb.Left; }
};

// A disabled bar has no thumb, nor has one that is too short for it.
ScrollBarLayout LayOutScrollBar(ScrollBarKind kind, TSize size, const ScrollBarValues& values, bool enabled,
                                int min_thumb);

}  // namespace kwv
