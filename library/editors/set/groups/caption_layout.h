// Where the caption of a group box stands: in its frame, or inside a panel.
#pragma once

#include "library/foundation/drawing/canvas_text.h"
#include "platform/base/names_of.h"

namespace kwv {

// The first word names the side of the frame, the second the place along it.
// clang-format off
enum class TqvCaptionAlignment : std::uint8_t {
    TopLeft,    TopCenter,    TopRight,
    BottomLeft, BottomCenter, BottomRight,
    LeftTop,    LeftCenter,   LeftBottom,
    RightTop,   RightCenter,  RightBottom,
    CenterCenter,
};
template <>
struct NamesOf<TqvCaptionAlignment> {
    static constexpr const char* Names[] = {
        "alTopLeft",    "alTopCenter",    "alTopRight",
        "alBottomLeft", "alBottomCenter", "alBottomRight",
        "alLeftTop",    "alLeftCenter",   "alLeftBottom",
        "alRightTop",   "alRightCenter",  "alRightBottom",
        "alCenterCenter",
    };
};
// clang-format on

// The side of the frame that the caption interrupts. None: it stands in the middle.
Sides CaptionAlignmentToPosition(TqvCaptionAlignment alignment);
// At the left a caption is read from below, at the right from above.
Rotation CaptionRotation(TqvCaptionAlignment alignment);

// The place of a text of that upright size on the frame of a box, which has a shadow of that width.
TRect FrameCaptionRect(TqvCaptionAlignment alignment, TSize box, TSize text, int shadow);

struct PanelCaption {
    TRect Text;
    TRect Room;  // The text may be larger.
    TextFormats Format;
};
// Inside a panel a caption is never turned. It keeps the indent from the sides that it is aligned to.
PanelCaption LayOutPanelCaption(TqvCaptionAlignment alignment, const TRect& inside, int indent, bool word_wrap,
                                const TFont& font, const QString& text);

// That side's coordinate of a rectangle, or its margin among four. The side is one of the four.
int& EdgeOf(TRect& rect, Sides side);

}  // namespace kwv
