#include "library/foundation/look/painter_colors.h"

#include <algorithm>

namespace kwv {

std::span<const PainterColorRow> CommonPainterColors() {
    using enum PainterColor;
    static constexpr PainterColorRow Rows[] = {
        {Content, clWindow},
        {ContentEven, Content},
        {ContentOdd, Content},
        {ContentText, clWindowText},
        {Editor, clDefault},
        {EditorText, clDefault},
        {DisabledEditor, clDefault},
        {DisabledEditorText, clDefault},
        {EditorContent, Content},
        {Selection, clHighlight},
        {SelectionText, clHighlightText},
        {Inactive, clBtnFace},
        {InactiveText, clBtnText},
        {HotTrackText, Rgb(0, 102, 204)},
        {Hyperlink, clBlue},
        {GridLine, clBtnShadow},
        {RowSeparator, GridLine},
        {DetailFrame, clBtnText},
        {Border, Rgb(161, 157, 157)},
        {Site, clBtnFace},
        {SizeGripArea, clBtnFace},
        {ItemsListBox, clBtnFace},
        {Header, clBtnFace},
        {HeaderText, clBtnText},
        {Footer, clBtnFace},
        {FooterText, clBtnText},
        {FooterSeparator, clBtnShadow},
        {FilterBox, clBtnShadow},
        {FilterBoxText, clBtnHighlight},
        {GroupByBox, clBtnShadow},
        {GroupByBoxText, clBtnFace},
        {GroupRow, clBtnFace},
        {GroupRowText, clBtnText},
        {Office11GroupRow, Office11::OfficeRow},
        {Office11RecordGroupRow, clWindow},
        {Office11GroupRowText, Office11::OfficeRowText},
        {Office11GroupRowLine, Office11::OfficeRowLine},
        {PreviewText, clBlue},
        {Tab, clBtnFace},
        {TabText, clBtnText},
        {TabBorder, clBtnShadow},
        {HotBorder, clHighlight},
        {Splitter, clBtnShadow},
        {HotSplitter, clBtnShadow},
        {SplitterLight, clWhite},
        {CalendarHeader, Header},
        {CalendarHeaderText, HeaderText},
        {CalendarHotHeaderText, HotTrackText},
        {CalendarDayText, ContentText},
        {CalendarInactiveDayText, clGrayText},
        {CalendarDayNamesLine, clWindow},
        {CalendarSeparator, clBtnShadow},
        {CalendarSelectedDay, clHighlight},
        {CalendarSelectedDayText, clHighlightText},
        {CalendarTodayFrame, clMaroon},
        {CalendarTodayText, clNavy},
        {CalendarAccentText, clRed},
        {CalendarAlternate, clWindow},
        {CalendarAlternateText, clWindowText},
        {SpareColorA, clBtnShadow},
        {SpareColorB, clBtnFace},
        {SpareColorC, SpareColorH},
        {SpareColorD, Header},
        {SpareColorE, clDefault},
        {SpareColorF, Header},
        {SpareColorG, HeaderText},
        {SpareColorH, clBlack},
        {SpareColorI, clBtnFace},
        {SpareColorJ, clBtnFace},
        {SpareColorK, Header},
        {SpareColorL, HeaderText},
        {SpareColorM, Rgb(255, 255, 213)},
        {SpareColorN, SelectionText},
        {SpareColorO, clWindowText},
        {SpareColorP, clBtnFace},
        {SpareColorQ, clWindow},
        {SpareColorR, clBtnFace},
        {SpareColorS, clWhite},
        {SpareColorT, clBlack},
        {SpareColorU, clBtnFace},
        {SpareColorV, clBtnText},
        {SpareColorW, clWhite},
        {SpareColorX, clBlack},
        {SpareColorY, clBlack},
        {SpareColorZ, clBlack},
        {SpareColorAA, Rgb(207, 207, 207)},
        {SpareColorAB, clWhite},
        {SpareColorAC, clBtnShadow},
        {SpareColorAD, Rgb(166, 202, 240)},
        {SpareColorAE, clNavy},
        {SpareColorAF, clBtnShadow},
        {SpareColorAG, clBtnShadow},
        {SpareColorAH, SpareColorA},
        {SpareColorAI, SpareColorB},
        {SpareColorAJ, clDefault},
        {SpareColorAK, clBlack},
        {SpareColorAL, SplitterLight},
        {SpareColorAM, clBtnFace},
    };
    return Rows;
}

std::span<const PainterColorRow> UltraFlatPainterColors() {
    using enum PainterColor;
    static constexpr PainterColorRow Rows[] = {
        {Border, clBtnShadow},
        {HotSplitter, clHighlight},
    };
    return Rows;
}

std::span<const PainterColorRow> Office11PainterColors() {
    using enum PainterColor;
    static constexpr PainterColorRow Rows[] = {
        {HotTrackText, clHighlightText},
        {Border, Office11::Border},
        {Footer, Office11::Button},
        {FooterText, HeaderText},
        {FooterSeparator, Office11::SeparatorDark},
        {FilterBox, Office11::FilterBox},
        {FilterBoxText, Office11::FilterBoxText},
        {GroupByBox, Office11::GroupByBox},
        {GroupByBoxText, Office11::TabArea1},
        {GroupRow, Office11::GroupRow},
        {Tab, Office11::Tab},
        {TabBorder, Office11::SeparatorDark},
        {HotBorder, Office11::HotBorder},
        {Splitter, Office11::SeparatorDark},
        {HotSplitter, Office11::HotBorder},
        {SplitterLight, Office11::SeparatorLight},
        {CalendarHeader, Office11::Button},
        {CalendarSelectedDay, Office11::SelectedDay},
        {CalendarSelectedDayText, clWindowText},
        {SpareColorA, GroupByBox},
        {SpareColorI, Office11::Spare},
        {SpareColorQ, Tab},
        {SpareColorU, Office11::Button},
        {SpareColorW, SpareColorI},
    };
    return Rows;
}

const PainterColorValue* FindPainterColor(std::span<const PainterColorRow> colors, PainterColor which) {
    const auto row = std::ranges::find(colors, which, &PainterColorRow::Which);
    return row == colors.end() ? nullptr : &row->Value;
}

}  // namespace kwv
