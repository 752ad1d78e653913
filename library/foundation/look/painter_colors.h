// The colours of the looks, by what they are for.
#pragma once

#include "library/foundation/drawing/color_schemes.h"

#include <span>
#include <variant>

namespace kwv {

enum class PainterColor : std::uint8_t {
    // clang-format off
    // Rows and every second of them.
    Content, ContentEven, ContentOdd, ContentText,
    // Editors. The text of a disabled one is clDefault: as the editor's style has it.
    Editor, EditorText, DisabledEditor, DisabledEditorText,
    // The ground of calendars and clocks.
    EditorContent,
    // What is selected, with the focus and without.
    Selection, SelectionText, Inactive, InactiveText,
    HotTrackText, Hyperlink,
    GridLine, RowSeparator, DetailFrame, Border, Site, SizeGripArea, ItemsListBox,
    Header, HeaderText, Footer, FooterText, FooterSeparator,
    FilterBox, FilterBoxText, GroupByBox, GroupByBoxText,
    // Rows of groups, and those in the manner of Office11.
    GroupRow, GroupRowText,
    Office11GroupRow, Office11RecordGroupRow, Office11GroupRowText, Office11GroupRowLine,
    PreviewText,
    // Tabs, and the border around what the pointer is over.
    Tab, TabText, TabBorder, HotBorder,
    Splitter, HotSplitter, SplitterLight,
    CalendarHeader, CalendarHeaderText, CalendarHotHeaderText, CalendarDayText, CalendarInactiveDayText,
    CalendarDayNamesLine, CalendarSeparator, CalendarSelectedDay, CalendarSelectedDayText, CalendarTodayFrame,
    CalendarTodayText, CalendarAccentText, CalendarAlternate, CalendarAlternateText,
    // No control of the library asks for these. They let an application's own controls follow the look.
    SpareColorA, SpareColorB, SpareColorC, SpareColorD, SpareColorE, SpareColorF, SpareColorG, SpareColorH,
    SpareColorI, SpareColorJ, SpareColorK, SpareColorL, SpareColorM, SpareColorN, SpareColorO, SpareColorP,
    SpareColorQ, SpareColorR, SpareColorS, SpareColorT, SpareColorU, SpareColorV, SpareColorW, SpareColorX,
    SpareColorY, SpareColorZ, SpareColorAA, SpareColorAB, SpareColorAC, SpareColorAD, SpareColorAE, SpareColorAF,
    SpareColorAG, SpareColorAH, SpareColorAI, SpareColorAJ, SpareColorAK, SpareColorAL, SpareColorAM,
    // clang-format on
};

// A colour of its own, one of the Office11 palette, or the same as another one has in the look that asks.
using PainterColorValue = std::variant<TColor, Office11, PainterColor>;
struct PainterColorRow {
    PainterColor Which;
    PainterColorValue Value;
};

std::span<const PainterColorRow> CommonPainterColors();     // all of them
std::span<const PainterColorRow> UltraFlatPainterColors();  // these two: what differs
std::span<const PainterColorRow> Office11PainterColors();
const PainterColorValue* FindPainterColor(std::span<const PainterColorRow> colors, PainterColor which);

}  // namespace kwv
