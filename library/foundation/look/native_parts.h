// Which part of the native look shows an element in a state.
#pragma once

#include "library/foundation/look/painter.h"
#include "platform/drawing/visual_style.h"

namespace kwv {

// One number for each TqvButtonState: default, normal, hot, pressed, disabled.
using PartStates = std::array<int, 5>;
constexpr PartStates PushButtonStates = {5, 1, 2, 3, 4};
constexpr PartStates PlainStates = {1, 1, 2, 3, 4};
constexpr PartStates NeverDisabledStates = {1, 1, 2, 3, 1};
constexpr PartStates NavigatorStates = {2, 2, 5, 3, 4};  // the hot one looks checked

constexpr int StateIn(const PartStates& states, TqvButtonState state) { return states[std::size_t(state)]; }

constexpr StylePart PushButtonPart(TqvButtonState state, bool in_tool_bar = false) {
    return {in_tool_bar ? StyleClass::ToolBar : StyleClass::Button, 1, StateIn(PushButtonStates, state)};
}
constexpr StylePart RadioButtonPart(TqvButtonState state, bool checked) {
    return {StyleClass::Button, 2, StateIn(PlainStates, state) + (checked ? 4 : 0)};
}
constexpr StylePart CheckBoxPart(TqvButtonState state, TqvCheckBoxState check) {
    return {StyleClass::Button, 3, StateIn(PlainStates, state) + 4 * int(check)};
}
constexpr StylePart CheckBoxPart(TqvButtonState state, bool checked) {
    return CheckBoxPart(state, checked ? TqvCheckBoxState::Checked : TqvCheckBoxState::Unchecked);
}
constexpr StylePart GroupBoxPart(bool enabled) { return {StyleClass::Button, 4, enabled ? 1 : 2}; }
constexpr StylePart DropDownPart(TqvButtonState state) {
    return {StyleClass::ComboBox, 1, StateIn(PlainStates, state)};
}
constexpr StylePart GroupExpanderPart(bool expanded, TqvButtonState state) {
    return {StyleClass::ExplorerBar, expanded ? 6 : 7, StateIn(NeverDisabledStates, state)};
}
constexpr StylePart HeaderPart = {StyleClass::Header, 1, 1};
constexpr StylePart FooterCellPart = {StyleClass::TrackBar, 1, 1};
constexpr StylePart SizeGripPart = {StyleClass::ScrollBar, 10, 1};
constexpr StylePart SeparatorPart(Qt::Orientation orientation) {
    return {StyleClass::ToolBar, orientation == Qt::Horizontal ? 5 : 6, 1};
}
constexpr StylePart TreeExpanderPart(bool expanded) { return {StyleClass::TreeView, 2, expanded ? 2 : 1}; }
constexpr StylePart SmallClosePart(TqvButtonState state) {
    return {StyleClass::Window, 19, StateIn(PlainStates, state)};
}

constexpr StylePart ScrollArrowPart(ArrowDirection direction, TqvButtonState state) {
    return {StyleClass::ScrollBar, 1, int(direction) * 4 + StateIn(PlainStates, state)};
}
constexpr StylePart ScrollThumbPart(ScrollBarKind kind, TqvButtonState state) {
    return {StyleClass::ScrollBar, kind == ScrollBarKind::Horizontal ? 2 : 3, StateIn(PlainStates, state)};
}
constexpr StylePart ScrollGripperPart(ScrollBarKind kind, TqvButtonState state) {
    return {StyleClass::ScrollBar, kind == ScrollBarKind::Horizontal ? 8 : 9, StateIn(PlainStates, state)};
}
constexpr StylePart ScrollPagePart(ScrollBarKind kind, bool after, TqvButtonState state) {
    return {StyleClass::ScrollBar, (kind == ScrollBarKind::Horizontal ? 4 : 6) + (after ? 1 : 0),
            StateIn(PlainStates, state)};
}

constexpr StylePart TrackBarThumbPart(TrackBarThumbKind kind, Qt::Orientation orientation, TqvButtonState state) {
    constexpr PartStates States = {2, 1, 2, 3, 5};
    constexpr std::array Across = {5, 4, 3}, Down = {7, 8, 6};  // by kind
    return {StyleClass::TrackBar, (orientation == Qt::Horizontal ? Across : Down)[std::size_t(kind)],
            StateIn(States, state)};
}

// How far the content of a part lies from its left, top, right and bottom edge.
inline TRect InsetsOf(VisualStyleEngine& engine, StylePart part) {
    constexpr int Size = 100;
    const TRect content = engine.ContentRect(part, {0, 0, Size, Size});
    return {content.Left, content.Top, Size - content.Right, Size - content.Bottom};
}

inline TSize SizeOr(VisualStyleEngine* engine, StylePart part, TSize otherwise) {
    return engine ? engine->PartSize(part).value_or(otherwise) : otherwise;
}
inline TColor ColorOr(StylePart part, StyleColor which, TColor otherwise) {
    VisualStyleEngine* const engine = VisualStyleFor(part.Class);
    return engine ? engine->Color(part, which).value_or(otherwise) : otherwise;
}
// False when nobody can.
inline bool DrawPart(TCanvas& canvas, StylePart part, const TRect& rect) {
    VisualStyleEngine* const engine = VisualStyleFor(part.Class);
    if (engine)
        engine->Draw(canvas, part, rect);
    return engine != nullptr;
}
void DrawPartText(TCanvas& canvas, VisualStyleEngine& engine, StylePart part, const TextCell& cell,
                  bool show_prefix = false);

}  // namespace kwv
