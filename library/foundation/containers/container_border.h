// How the frame of a container can look.
#pragma once

#include "library/foundation/look/look_and_feel.h"

namespace kwv {

enum class TqvContainerBorderStyle : std::uint8_t { None, Single, Thick, Flat, ThreeD, UltraFlat, Office11 };
template <>
struct NamesOf<TqvContainerBorderStyle> {
    // clang-format off
    static constexpr const char* Names[] = {"cbsNone", "cbsSingle",    "cbsThick",   "cbsFlat",
                                            "cbs3D",   "cbsUltraFlat", "cbsOffice11"};
    // clang-format on
};

using TqvBorders = SideSet;  // the sides that have a frame
template <>
struct NamesOf<Sides> {
    static constexpr const char* Names[] = {"bLeft", "bTop", "bRight", "bBottom"};
};

constexpr int GetContainerBorderWidth(TqvContainerBorderStyle style) {
    constexpr int Widths[] = {0, 1, 2, 2, 2, 1, 1};
    return Widths[std::size_t(style)];
}
// What is drawn of a style. A painter that an application has added draws plain lines in place of edges.
constexpr TqvContainerBorderStyle GetDrawnBorderStyle(TqvContainerBorderStyle style,
                                                      const TqvCustomLookAndFeelPainter* added_painter) {
    using enum TqvContainerBorderStyle;
    const bool is_edge = style == Flat || style == ThreeD;
    return style >= UltraFlat || (is_edge && added_painter) ? Single : style;
}
constexpr TqvContainerBorderStyle GetLookAndFeelBorderStyle(TqvLookAndFeelKind kind) {
    using enum TqvContainerBorderStyle;
    constexpr TqvContainerBorderStyle Styles[] = {Flat, ThreeD, UltraFlat, Office11};
    return Styles[std::size_t(kind)];
}
// Of what has the focus, or the mouse: it stands out.
constexpr TqvContainerBorderStyle GetRaisedBorderStyle(TqvContainerBorderStyle style) {
    using enum TqvContainerBorderStyle;
    constexpr TqvContainerBorderStyle Raised[] = {Flat, Thick, Thick, ThreeD, ThreeD, UltraFlat, Office11};
    return Raised[std::size_t(style)];
}
constexpr int GetLookAndFeelBorderWidth(TqvLookAndFeelKind kind) {
    constexpr int Widths[] = {2, 2, 1, 1};
    return Widths[std::size_t(kind)];
}

// Moves these sides outwards.
TRect InflateRectAtEdges(const TRect& rect, int width, TqvBorders edges);

constexpr int ContainerShadowWidth = 3;
// To the right of the frame and below it. What it covers can't be drawn over until the clip region is restored.
void PaintContainerShadow(TCanvas& canvas, const TRect& frame);

}  // namespace kwv
