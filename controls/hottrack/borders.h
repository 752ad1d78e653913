// One-pixel frames and the borders made of them. Each function answers the rectangle inside what it drew.
#pragma once

#include "platform/drawing/geometry.h"
#include "platform/values/colors.h"

class QPainter;

namespace kwv::hottrack {

// Which sides of a rectangle are drawn: a sum of these.
enum Sides { NoSides = 0, LeftSide = 1, TopSide = 2, RightSide = 4, BottomSide = 8, AllSides = 15 };

enum class Border {
    None,
    Flat,
    Etched,
    Bump,
    Lowered,
    LoweredButton,
    Raised,
    RaisedButton,
    ThinLowered,
    ThinRaised,
    DoubleFlat,
};

// A colour of clNone leaves its two sides undrawn; they still count as part of the frame.
TRect DrawFrameSides(QPainter& painter, TRect rect, TColor upper_left, TColor lower_right, int sides = AllSides);

TRect DrawStyledBorder(QPainter& painter, const TRect& rect, Border border, int sides = AllSides);

// The same borders in shades of a face that hasn't the system's colour.
TRect DrawColorStyledBorder(QPainter& painter, const TRect& rect, Border border, TColor face, int sides = AllSides);

TRect DrawDottedFocusRect(QPainter& painter, const TRect& rect);

}  // namespace kwv::hottrack
