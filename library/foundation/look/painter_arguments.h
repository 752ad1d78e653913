// What painters are asked to draw, and in which state.
#pragma once

#include "library/foundation/drawing/canvas.h"
#include "platform/controls/inner_control.h"
#include "platform/drawing/alignment.h"

namespace kwv {

enum class PainterStyle : std::uint8_t { Flat, Standard, UltraFlat, Native, Office11 };
enum class TqvButtonState : std::uint8_t { Default, Normal, Hot, Pressed, Disabled };  // Default: of its form
enum class ArrowDirection : std::uint8_t { Up, Down, Left, Right };
enum class VerticalAlignment : std::uint8_t { Top, Bottom, Center };

enum class TqvCheckBoxState : std::uint8_t { Unchecked, Checked, Grayed };
template <>
struct NamesOf<TqvCheckBoxState> {
    static constexpr const char* Names[] = {"cbsUnchecked", "cbsChecked", "cbsGrayed"};
};

enum class TqvEditPopupBorderStyle : std::uint8_t { Default, Single, Frame3D, Flat };
template <>
struct NamesOf<TqvEditPopupBorderStyle> {
    static constexpr const char* Names[] = {"epbsDefault", "epbsSingle", "epbsFrame3D", "epbsFlat"};
};

// Paints what lies behind a text in place of the painter, or answers false.
using PaintsBackground = std::function<bool(TCanvas& canvas, const TRect& rect)>;

struct PushButton {
    TRect Rect;
    TqvButtonState State = TqvButtonState::Normal;
    QString Caption = {};  // in the canvas's font
    bool Framed = true;
    TColor Color = clDefault, TextColor = clDefault;
    bool WordWrap = false;
    bool InToolBar = false;  // which the native look draws otherwise
};

struct TextCell {
    TRect Rect, TextRect;
    TqvButtonState State = TqvButtonState::Normal;
    QString Text = {};
    TFont Font = {};
    TColor TextColor = clBtnText, Color = clBtnFace;
    Alignment Horz = Alignment::Left;
    VerticalAlignment Vert = VerticalAlignment::Center;
    bool MultiLine = false, EndEllipsis = false;
    bool Solid = false;  // no gradient, in looks that have one
    PaintsBackground OnBackground = {};
};

struct HeaderCell : TextCell {
    SideSet Neighbors = Sides::None;  // where it touches another one
    SideSet Borders = Sides::All;
    bool IsRightMost = false;
};

struct TabItem : TextCell {
    SideSet Borders = Sides::All;
    bool Vertical = false;  // the row of tabs runs down, and so does the text
    bool ShowPrefix = false;
};

enum class TrackBarThumbKind : std::uint8_t { PointsUpOrLeft, PointsDownOrRight, Rectangular };
struct TrackBarThumb {
    TRect Rect;
    TqvButtonState State = TqvButtonState::Normal;
    Qt::Orientation Orientation = Qt::Horizontal;  // of the track
    TrackBarThumbKind Kind = TrackBarThumbKind::Rectangular;
    TColor Color = clBtnFace;
};
struct ThumbEdges {
    TColor Light = clNone, Dark = clNone, Darkest = clNone;
};

// A button of an editor, or in the frame of its popup. Its first signs are arrows, in the order of ArrowDirection.
enum class EditorButtonSign : std::uint8_t { Up, Down, Left, Right, Ellipsis, Close, None };
struct EditorButton {
    TRect Rect;
    EditorButtonSign Sign = EditorButtonSign::None;  // None: the editor draws a glyph or a caption on it.
    TqvButtonState State = TqvButtonState::Normal;
    bool AtLeft = false;
};

// A button as high as its page that turns to the next or the previous one.
struct NavigationButton {
    TRect Rect, ArrowRect = {}, TextRect = {};
    bool IsNext = false;
    TqvButtonState State = TqvButtonState::Normal;
    QString Text = {};
};

struct NavigationMetrics {
    TRect Borders;
    TSize ArrowSize;
    bool HasTextArea = true;
};

enum class MonthArrows : std::uint8_t { None, Previous, Next, Both };
struct MonthHeader {
    TRect Rect;
    QString Text = {};
    SideSet Neighbors = Sides::None;
    TqvViewParams Params = {};
    MonthArrows Arrows = MonthArrows::Both;
    int ArrowIndent = 0;
    PaintsBackground OnBackground = {};
};

struct RadioButton {
    TqvButtonState State = TqvButtonState::Normal;
    bool Checked = false, Focused = false, Designing = false;
    TColor Background = clDefault;  // clDefault: what is there stays
};

enum class ScrollBarPart : std::uint8_t { FirstArrow = 1, SecondArrow, Thumb, PageBefore, PageAfter };
enum class GripCorner : std::uint8_t { TopLeft, TopRight, BottomLeft, BottomRight };
enum class IndicatorGlyph : std::uint8_t { None, Arrow, Edit, Insert, MultiDot, MultiArrow, Filter };

}  // namespace kwv
