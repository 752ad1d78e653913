// One sheet for each look: everything that controls draw through it, in all states.
#include "library/base/geometry.h"
#include "library/foundation/drawing/canvas_text.h"
#include "library/foundation/look/painters.h"
#include "tools/gallery/pages.h"
#include "tools/gallery/sample.h"

namespace kwv {

namespace {

using State = TqvButtonState;
constexpr State States[] = {State::Normal, State::Default, State::Hot, State::Pressed, State::Disabled};
const QString StateNames[] = {u"Normal"_s, u"Default"_s, u"Hot"_s, u"Pressed"_s, u"Disabled"_s};

void ShowButtons(TCanvas& canvas, const TqvCustomLookAndFeelPainter& look) {
    for (int i = 0; i < 5; ++i)
        look.DrawPushButton(
            canvas, {.Rect = RectFromBounds(8 + 68 * i, 8, 62, 25), .State = States[i], .Caption = StateNames[i]});
    const TRect group{8, 42, 154, 66};
    look.DrawButtonGroupFrame(canvas, group, false, false);
    constexpr State GroupStates[] = {State::Normal, State::Hot, State::Pressed, State::Normal};
    for (int i = 0; i < 4; ++i)
        look.DrawButtonInGroup(canvas, RectFromBounds(group.Left + 36 * i, group.Top, i == 3 ? 38 : 36, 24),
                               GroupStates[i], 4, i, clBtnFace);
    for (int i = 0; i < 5; ++i) {
        look.DrawFilterDropDownGlyph(canvas, RectFromBounds(163 + 19 * i, 44, 17, 20), States[i], i == 1);
        const TSize close = look.FilterCloseButtonExtent();
        look.DrawFilterCloseGlyph(canvas, RectFromBounds(260 + 17 * i, 46, close.Width, close.Height), States[i]);
    }
}

void ShowChecks(TCanvas& canvas, const TqvCustomLookAndFeelPainter& look) {
    const TSize box = look.CheckBoxExtent();
    for (int i = 0; i < 5; ++i) {
        const int x = 8 + 68 * i;
        look.DrawCheckBox(canvas, RectFromBounds(x, 8, box.Width, box.Height), States[i], TqvCheckBoxState::Unchecked);
        look.DrawCheckBox(canvas, RectFromBounds(x + 20, 8, box.Width, box.Height), States[i],
                          TqvCheckBoxState::Checked);
        look.DrawRadioButton(canvas, x, 28, {.State = States[i]});
        look.DrawRadioButton(canvas, x + 20, 28, {.State = States[i], .Checked = true});
    }
    const int size = look.ExpanderExtent(), group = look.GroupExpanderExtent();
    const SavedState restore(canvas);  // expanders exclude themselves
    look.DrawExpander(canvas, RectFromBounds(50, 8, size, size), false, clDefault);
    look.DrawExpander(canvas, RectFromBounds(50, 28, size, size), true, clDefault);
    look.DrawGroupExpander(canvas, RectFromBounds(118, 7, group, group), false, State::Normal);
    look.DrawGroupExpander(canvas, RectFromBounds(118, 27, group, group), true, State::Hot);
}

void ShowRows(TCanvas& canvas, const TqvCustomLookAndFeelPainter& look) {
    const QString names[] = {u"Port"_s, u"Speed"_s, u"Last answer"_s};
    HeaderCell corner;
    corner.Rect = {8, 8, 24, 30};
    corner.Neighbors = Sides::Right;
    corner.Color = look.Color(PainterColor::Header);
    look.DrawHeaderCell(canvas, corner);
    for (int i = 0; i < 3; ++i) {
        HeaderCell cell;
        cell.Rect = RectFromBounds(24 + 106 * i, 8, 106, 22);
        cell.TextRect = cell.Rect.Inflated(-4, -2);
        cell.State = i == 1 ? State::Hot : State::Normal;
        cell.Neighbors = i == 2 ? Sides::Left : Sides::Left | Sides::Right;
        cell.Borders = look.HeaderBorderSides(cell.Neighbors);
        cell.IsRightMost = i == 2;
        cell.Text = names[i];
        cell.TextColor = look.Color(PainterColor::HeaderText);
        cell.Color = look.Color(PainterColor::Header);
        look.DrawHeaderCell(canvas, cell);
        if (i < 2)
            look.DrawSortMark(canvas, {cell.Rect.Right - 20, 8, cell.Rect.Right - 4, 30}, i == 0);
    }
    // clang-format off
    constexpr IndicatorGlyph Glyphs[] = {IndicatorGlyph::Arrow,      IndicatorGlyph::Edit,
                                         IndicatorGlyph::Insert,     IndicatorGlyph::MultiDot,
                                         IndicatorGlyph::MultiArrow, IndicatorGlyph::Filter};
    // clang-format on
    for (int i = 0; i < 6; ++i)
        look.DrawIndicatorCell(canvas, RectFromBounds(8 + 24 * i, 30, 24, 20), Glyphs[i],
                               look.Color(PainterColor::Header));

    const TRect footer{8, 60, 342, 86};
    canvas.FillRect(footer, look.Color(PainterColor::Footer));
    look.DrawFooterPanel(canvas, footer, look.FooterBorderSides());
    for (int i = 0; i < 2; ++i) {
        TextCell cell;
        cell.Rect = RectFromBounds(24 + 106 * i, 63, 104, 20);
        cell.Text = i == 0 ? u"4 ports"_s : u"57600"_s;
        cell.Horz = Alignment::Right;
        cell.TextColor = look.Color(PainterColor::FooterText);
        cell.Color = look.Color(PainterColor::Footer);
        look.DrawFooterCell(canvas, cell);
    }
}

void ShowScrollBar(TCanvas& canvas, const TqvCustomLookAndFeelPainter& look, int y, State state) {
    const auto draw = [&](int from, int to, ScrollBarPart part, State shown) {
        look.PaintScrollBarElement(canvas, {from, y, to, y + 17}, ScrollBarKind::Horizontal, part, shown);
    };
    const State page = state == State::Disabled ? state : State::Normal;
    draw(8, 25, ScrollBarPart::FirstArrow, state);
    draw(25, 80, ScrollBarPart::PageBefore, state == State::Pressed ? state : page);
    draw(80, 130, ScrollBarPart::Thumb, state);
    draw(130, 203, ScrollBarPart::PageAfter, page);
    draw(203, 220, ScrollBarPart::SecondArrow, state);
}

void ShowScrollBars(TCanvas& canvas, const TqvCustomLookAndFeelPainter& look) {
    ShowScrollBar(canvas, look, 8, State::Normal);
    ShowScrollBar(canvas, look, 30, State::Hot);
    ShowScrollBar(canvas, look, 52, State::Pressed);
    ShowScrollBar(canvas, look, 74, State::Disabled);
    const auto draw = [&](int from, int to, ScrollBarPart part) {
        look.PaintScrollBarElement(canvas, {240, from, 257, to}, ScrollBarKind::Vertical, part, State::Normal);
    };
    draw(8, 25, ScrollBarPart::FirstArrow);
    draw(25, 40, ScrollBarPart::PageBefore);
    draw(40, 65, ScrollBarPart::Thumb);
    draw(65, 74, ScrollBarPart::PageAfter);
    draw(74, 91, ScrollBarPart::SecondArrow);
    const TSize grip = look.SizeGripExtent();
    look.DrawSizeGrip(canvas, RectFromBounds(270, 74, grip.Width, grip.Height), look.Color(PainterColor::SizeGripArea));
}

void ShowFrames(TCanvas& canvas, const TqvCustomLookAndFeelPainter& look) {
    for (int i = 0; i < 5; ++i)
        look.DrawNavigatorButton(canvas, RectFromBounds(8 + 26 * i, 8, 24, 22), States[i]);
    look.DrawSeparatorLine(canvas, {142, 8, 150, 30}, Qt::Vertical);
    const TRect edit{160, 8, 342, 30};
    canvas.FillRect(edit, look.Color(PainterColor::Content));
    look.DrawControlBorder(canvas, edit);
    look.DrawGroupBoxBorder(canvas, {8, 44, 170, 100}, true);
    look.DrawGroupBoxBorder(canvas, {180, 44, 342, 100}, false);
    canvas.Brush.Color = clBtnFace;
    for (const bool enabled : {true, false}) {
        const int x = enabled ? 18 : 190;
        const QString caption = enabled ? u"Connection"_s : u"Not connected"_s;
        canvas.FillRect(RectFromBounds(x - 3, 38, canvas.TextWidth(caption) + 6, 14), clBtnFace);
        canvas.Font.Color = look.GroupBoxCaptionTextColor(enabled);
        canvas.TextOut(x, 36, caption);
    }
}

void ShowTabsAndTracks(TCanvas& canvas, const TqvCustomLookAndFeelPainter& look) {
    constexpr CanvasTextFlags Middle =
        CanvasTextFlag::CenterHorz | CanvasTextFlag::CenterVert | CanvasTextFlag::SingleLine;
    constexpr State TabStates[] = {State::Normal, State::Pressed, State::Hot, State::Disabled};
    look.DrawTabsArea(canvas, {8, 30, 180, 40}, Sides::All & ~SideSet(Sides::Bottom), false);
    for (int i = 0; i < 4; ++i) {
        TabItem tab;
        tab.Rect = tab.TextRect = RectFromBounds(12 + 42 * i, 9, 40, 21);
        tab.Text = u"Tab"_s;
        tab.State = TabStates[i];
        tab.Borders = Sides::Left | Sides::Top | Sides::Right;
        const TRect& r = tab.Rect;
        look.DrawTabFrame(canvas, {r.Left, r.Top, r.Left + 1, r.Bottom}, Sides::Left, tab.Borders, false);
        look.DrawTabFrame(canvas, {r.Right - 1, r.Top, r.Right, r.Bottom}, Sides::Right, tab.Borders, false);
        look.DrawTabFrame(canvas, {r.Left, r.Top, r.Right, r.Top + 1}, Sides::Top, tab.Borders, false);
        look.DrawTabItem(canvas, tab);
        if (!look.CanDrawTabs())
            DrawText(canvas, tab.Text, r, Middle);
    }
    look.DrawTrackBarTrack(canvas, {8, 62, 180, 66}, Qt::Horizontal, clWindow);
    constexpr TrackBarThumbKind Kinds[] = {TrackBarThumbKind::PointsDownOrRight, TrackBarThumbKind::PointsUpOrLeft,
                                           TrackBarThumbKind::Rectangular};
    for (int i = 0; i < 3; ++i)
        look.DrawTrackBarThumb(canvas, {.Rect = RectFromBounds(30 + 50 * i, 54, 11, 21), .Kind = Kinds[i]});
    look.DrawTrackBarThumb(canvas, {.Rect = {190, 54, 211, 65}, .Orientation = Qt::Vertical, .Kind = Kinds[0]});

    TqvViewParams face;
    face.Color = clWindow;
    const TRect progress{8, 84, 180, 100};
    const int inset = look.ProgressOffsets().Left;
    look.DrawProgressBar(canvas, progress, RectInsideMargins({8, 84, 110, 100}, {inset, inset, 0, inset}), face);
    look.DrawSplitterBar(canvas, {190, 84, 342, 90}, false, Qt::Horizontal);
    look.DrawSplitterBar(canvas, {190, 94, 342, 100}, true, Qt::Horizontal);

    MonthHeader month{.Rect = {222, 9, 342, 29}, .Text = u"December"_s, .Params = {}, .ArrowIndent = 4};
    month.Params.Color = look.Color(PainterColor::CalendarHeader);
    month.Params.TextColor = look.Color(PainterColor::CalendarHeaderText);
    look.DrawCalendarMonthHeader(canvas, month);
    face.Color = clBtnFace;
    look.DrawSplitterBorder(canvas, {222, 36, 342, 46}, face, Qt::Horizontal);
}

void ShowPageButtons(TCanvas& canvas, const TqvCustomLookAndFeelPainter& look) {
    constexpr State ButtonStates[] = {State::Normal, State::Hot, State::Pressed};
    for (int i = 0; i < 6; ++i) {
        NavigationButton button{.Rect = RectFromBounds(8 + 24 * i, 8, 19, 100),
                                .IsNext = i >= 3,
                                .State = ButtonStates[i % 3],
                                .Text = u"Page"_s};
        look.CalculateNavigationButtonLayout(button, i % 3 == 0, 0);
        look.DrawNavigationButton(canvas, button);
    }
    look.DrawClockFace(canvas, {180, 8, 280, 108}, QTime(10, 8, 40), look.Color(PainterColor::EditorContent));
}

void ShowLook(GalleryPage& page, const TqvCustomLookAndFeelPainter& look) {
    const auto add = [&](const char* heading, int height, void (*show)(TCanvas&, const TqvCustomLookAndFeelPainter&)) {
        page.Add<TSample>(heading, 350, height).OnDraw = [&look, show](TCanvas& canvas, const TRect&) {
            show(canvas, look);
        };
    };
    add("Buttons", 74, ShowButtons);
    add("Check boxes, radio buttons, expanders", 50, ShowChecks);
    add("Headers, indicators, footers", 94, ShowRows);
    add("Scroll bars", 100, ShowScrollBars);
    page.BeginColumn();
    add("Navigators, edges, group boxes", 110, ShowFrames);
    add("Tabs, track bars, progress, splitters, months", 110, ShowTabsAndTracks);
    add("Page buttons, clock", 116, ShowPageButtons);
}

}  // namespace

void ShowStandardLook(GalleryPage& page) { ShowLook(page, StandardPainter()); }
void ShowFlatLook(GalleryPage& page) { ShowLook(page, FlatPainter()); }
void ShowUltraFlatLook(GalleryPage& page) { ShowLook(page, UltraFlatPainter()); }
void ShowOffice11Look(GalleryPage& page) { ShowLook(page, Office11Painter()); }
void ShowNativeLook(GalleryPage& page) { ShowLook(page, NativePainter()); }

}  // namespace kwv
