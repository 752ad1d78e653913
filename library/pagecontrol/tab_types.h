// The vocabulary that a tab control, its layout and its painters share.
//
// A tab has two numbers. Its index is its place among all tabs; its visible index is its place among those that aren't
// hidden. Layout, painting and input count in visible indexes. The near side of the page is its top or left, the far
// side its bottom or right.
#pragma once

#include "library/foundation/drawing/rotation.h"
#include "platform/base/names_of.h"
#include "platform/drawing/geometry.h"

#include <QFlags>
#include <cstdint>

namespace kwv {

// 0 follows the look and feel; registered styles count from 1.
using TqvPCStyleID = int;

enum class TqvPCOption : std::uint16_t {
    AlwaysShowGoDialogButton = 1 << 0,
    CloseButton = 1 << 1,
    FixedTabWidthWhenRotated = 1 << 2,
    GoDialog = 1 << 3,
    Gradient = 1 << 4,
    GradientClientArea = 1 << 5,
    NoArrows = 1 << 6,
    RedrawOnResize = 1 << 7,
    Sort = 1 << 8,
    TopToBottomText = 1 << 9,
    UsePageColorForTab = 1 << 10,
};
Q_DECLARE_FLAGS(TqvPCOptions, TqvPCOption)
Q_DECLARE_OPERATORS_FOR_FLAGS(TqvPCOptions)

enum class TqvTabPosition : std::uint8_t { Top, Bottom, Left, Right };

enum class TqvPCNavigatorPosition : std::uint8_t { LeftTop, LeftBottom, RightTop, RightBottom };
enum class TqvPCNavigatorButton : std::uint8_t { TopLeft = 1, BottomRight = 2, GoDialog = 4, Close = 8 };
Q_DECLARE_FLAGS(TqvPCNavigatorButtons, TqvPCNavigatorButton)
Q_DECLARE_OPERATORS_FOR_FLAGS(TqvPCNavigatorButtons)
enum class TqvPCNavigatorButtonState : std::uint8_t { Normal, Pressed, Hot, Disabled };

enum class TqvTabSlantKind : std::uint8_t { CutCorner, Slant };
enum class TqvTabSlantPosition : std::uint8_t { Left = 1, Right = 2 };
Q_DECLARE_FLAGS(TqvTabSlantPositions, TqvTabSlantPosition)
Q_DECLARE_OPERATORS_FOR_FLAGS(TqvTabSlantPositions)

// clang-format off
template <> struct NamesOf<TqvPCOption> {
    static constexpr const char* Names[] = {
        "pcoAlwaysShowGoDialogButton", "pcoCloseButton", "pcoFixedTabWidthWhenRotated", "pcoGoDialog", "pcoGradient",
        "pcoGradientClientArea", "pcoNoArrows", "pcoRedrawOnResize", "pcoSort", "pcoTopToBottomText",
        "pcoUsePageColorForTab"};
};
template <> struct NamesOf<TqvTabPosition> {
    static constexpr const char* Names[] = {"tpTop", "tpBottom", "tpLeft", "tpRight"};
};
template <> struct NamesOf<TqvPCNavigatorPosition> {
    static constexpr const char* Names[] = {"npLeftTop", "npLeftBottom", "npRightTop", "npRightBottom"};
};
template <> struct NamesOf<TqvTabSlantKind> {
    static constexpr const char* Names[] = {"skCutCorner", "skSlant"};
};
template <> struct NamesOf<TqvTabSlantPosition> {
    static constexpr const char* Names[] = {"spLeft", "spRight"};
};
// clang-format on

// Why a tab has to be painted again. Focus is that of the control, FocusedTab the tab that the arrow keys move.
enum class TabChange : std::uint8_t { Color, Enabled, Focus, Highlighted, Hot, Layout, Pressed, Selected, FocusedTab };

// A run of visible indexes; both ends belong to it.
struct TabRange {
    int First = 0;
    int Last = -1;

    bool operator==(const TabRange&) const = default;
    bool IsEmpty() const { return Last < First; }
    bool Contains(int index) const { return index >= First && index <= Last; }
};

// The room that a painter leaves to the rows of tabs.
struct TqvPCTabsArea {
    TRect AreaRect;
    int NearExtra = 0;  // added to the extent of the rows on the near side
    int FarExtra = 0;   // added to the edge at which the rows on the far side begin
    int RowGap = 0;     // the least distance between the near and the far rows
    int RowLength = 0;  // below 1 no tab is placed
    TPoint StartPoint;  // where a row and the first near row begin
    TPoint EndPoint;    // where the last far row ends
};

// Where the image and the caption of a tab were painted.
struct TabContentData {
    TRect ImageRect;
    TRect CaptionRect;
    int VisibleIndex = -1;
};

// Which way rows and captions run.
struct TabOrientation {
    TqvTabPosition Position = TqvTabPosition::Top;
    bool Rotate = false;  // the captions stand across their row
    bool TopToBottomText = false;

    constexpr bool AreRowsVertical() const {
        return Position == TqvTabPosition::Left || Position == TqvTabPosition::Right;
    }
    constexpr bool IsOnFarSide() const {
        return Position == TqvTabPosition::Bottom || Position == TqvTabPosition::Right;
    }
    constexpr bool IsTabTextVertical() const { return AreRowsVertical() != Rotate; }
    constexpr Rotation CaptionDirection() const {
        return !IsTabTextVertical() ? Rotation::None : TopToBottomText ? Rotation::Right : Rotation::Left;
    }
    constexpr bool IsBottomUpLayout() const { return AreRowsVertical() && !Rotate && !TopToBottomText; }
    constexpr bool IsRotatedTopDownLayout() const { return !AreRowsVertical() && Rotate && TopToBottomText; }
    // Whether the first tab stands at the right or lower end of its row.
    constexpr bool IsRowReversed() const { return IsBottomUpLayout() || IsRotatedTopDownLayout(); }
};

}  // namespace kwv
