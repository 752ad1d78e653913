// The enumerations and small values that descriptions, layout, painting and the editor controls have in common.
#pragma once

#include "library/foundation/containers/container_border.h"

#include <memory>

namespace kwv {

// Where an editor stands: on a form with a frame of its own, or in a cell.
enum class EditPlacement : std::uint8_t { Standalone, Inplace };

// --- Looks. Stored forms name these values.

using TqvEditBorderStyle = TqvContainerBorderStyle;

// Default follows the border style or, in a cell, the look-and-feel.
enum class TqvEditButtonStyle : std::uint8_t { Default, ThreeD, Flat, Simple, HotFlat, UltraFlat, Office11 };
template <>
struct NamesOf<TqvEditButtonStyle> {
    static constexpr const char* Names[] = {"btsDefault", "bts3D",        "btsFlat",    "btsSimple",
                                            "btsHotFlat", "btsUltraFlat", "btsOffice11"};
};

enum class TqvEditButtonTransparency : std::uint8_t {
    None,
    Inactive,        // Buttons have the editor's background while it is neither focused nor hot.
    Always,          // Buttons always have the editor's background.
    HideInactive,    // Buttons show only while the editor is focused.
    HideUnselected,  // Buttons show only while the editor is focused or hot.
};
template <>
struct NamesOf<TqvEditButtonTransparency> {
    static constexpr const char* Names[] = {"ebtNone", "ebtInactive", "ebtAlways", "ebtHideInactive",
                                            "ebtHideUnselected"};
};

enum class TqvEditVertAlignment : std::uint8_t { Top, Bottom, Center };
template <>
struct NamesOf<TqvEditVertAlignment> {
    static constexpr const char* Names[] = {"taTopJustify", "taBottomJustify", "taVCenter"};
};

// --- Buttons

enum class TqvEditButtonKind : std::uint8_t { Ellipsis, Down, Glyph, Text };
template <>
struct NamesOf<TqvEditButtonKind> {
    static constexpr const char* Names[] = {"bkEllipsis", "bkDown", "bkGlyph", "bkText"};
};

enum class TqvEditButtonState : std::uint8_t { Disabled, Normal, Pressed, Hot };

// The same state as the painters of the looks know it.
constexpr TqvButtonState ToPainterState(TqvEditButtonState state) {
    constexpr TqvButtonState States[] = {TqvButtonState::Disabled, TqvButtonState::Normal, TqvButtonState::Pressed,
                                         TqvButtonState::Hot};
    return States[std::size_t(state)];
}

enum class TqvEditButtonsLayout : std::uint8_t {
    Normal,       // Buttons stand beside the content.
    ButtonsOnly,  // Buttons are stretched over the whole editor.
    AutoWidth,    // The editor is as wide as its buttons. In a cell they are stretched.
};

// --- What an editor does

enum class TqvEditEditingStyle : std::uint8_t {
    Edit,       // Any text can be typed.
    EditList,   // Only what a list offers can be typed.
    FixedList,  // An item of a list is chosen, without a caret.
    NoEdit,
};

// What a kind of editor can do. Grids and filter builders ask its properties.
enum class TqvEditSupportedOperation {
    MouseTracking = 1,  // Its cells change their look below the mouse.
    AutoHeight = 2,     // Its cells can wrap their content and tell the height that this needs.
    Editing = 4,        // Only told. What keeps a person from editing a column is its Options().SetEditing(false).
    Filtering = 8,
    HorzAlignment = 16,
    Buttons = 32,
    IncSearch = 64,
    ShowingCaption = 128,
    Sorting = 256,  // Grouping too.
    SortingByDisplayText = 512,
    Transparency = 1024,
    EditingAutoHeight = 2048,  // The editor itself can grow with what is typed.
};
Q_DECLARE_FLAGS(TqvEditSupportedOperations, TqvEditSupportedOperation)
Q_DECLARE_OPERATORS_FOR_FLAGS(TqvEditSupportedOperations)

// --- What the owner of a cell asks of layout and painting

enum class TqvEditPaintOption {
    Measuring = 1,       // An automatic height is asked for: an empty text has none.
    MultiLine = 2,       // A text that is too long for one row is wrapped.
    ExternalBorder = 4,  // The owner draws a border around the editor, which hot buttons join.
    EndEllipsis = 8,
    ShowFocusRect = 16,  // Even in a cell.
};
Q_DECLARE_FLAGS(TqvEditPaintOptions, TqvEditPaintOption)
Q_DECLARE_OPERATORS_FOR_FLAGS(TqvEditPaintOptions)

enum class TqvEditContentOption { ShowFocusRectWhenInplace = 1, OffsetButtonContent = 2 };
Q_DECLARE_FLAGS(TqvEditContentOptions, TqvEditContentOption)
Q_DECLARE_OPERATORS_FOR_FLAGS(TqvEditContentOptions)

// How the content stands in the client rectangle. An in-place editor takes these from the cell that it covers, so that
// no letter moves when editing begins.
struct TqvEditContentParams {
    TRect ExternalBorderRect;  // Not empty: the owner draws a border there.
    TRect ContentOffsets;      // Margins at the left, top, right and bottom.
    TqvEditContentOptions ContentOptions = TqvEditContentOption::OffsetButtonContent;
    TSize SizeCorrection;  // What a measured content needs beyond the margins.
};

// The limits within which an editor is measured.
struct TqvEditSizeProperties {
    int Height = -1;       // Negative: no limit.
    int MaxLineCount = 0;  // 0: no limit.
    int Width = -1;        // Negative: no limit.
};

// The right or bottom of bounds that have no limit. Adding margins or coordinates to it can't overflow.
constexpr int UnlimitedExtent = 1 << 24;

// The cell that a value comes from, for events that fire while it is laid out.
struct TqvInplaceEditPosition {
    TPersistent* Item = nullptr;  // The column.
    int RecordIndex = -1;
};

// What the mouse does at the moment of a layout. By default it is far away.
struct EditMouse {
    TPoint At{-UnlimitedExtent, -UnlimitedExtent};
    MouseButton Button = MouseButton::None;  // The one that has just been pressed or released.
    ShiftState Held = {};
    bool IsEvent = false;  // The layout answers a mouse event, and not some other change.
};

// --- Class factories. Properties answer `ViewDataOf<T>` (edit_view_data.h) and `ViewInfoOf<T>` (edit_view_info.h).

class TqvCustomEdit;
class TqvCustomEditProperties;
class TqvCustomEditStyle;
class TqvCustomEditViewData;
class TqvCustomEditViewInfo;

using TqvCustomEditViewDataClass = std::unique_ptr<TqvCustomEditViewData> (*)(TqvCustomEditProperties& properties,
                                                                              TqvCustomEditStyle& style,
                                                                              EditPlacement placement);
using TqvCustomEditViewInfoClass = std::unique_ptr<TqvCustomEditViewInfo> (*)();

}  // namespace kwv
