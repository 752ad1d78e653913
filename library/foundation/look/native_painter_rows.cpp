// The native look of headers, footers, scroll bars and group boxes.
#include "library/foundation/drawing/parent_background.h"
#include "library/foundation/look/native_painter.h"
#include "library/foundation/look/native_parts.h"
#include "library/foundation/look/scroll_bar_patterns.h"

namespace kwv {

// --- Headers

int TqvWinXPLookAndFeelPainter::HeaderBorderWidth() const {
    VisualStyleEngine* const engine = VisualStyleFor(StyleClass::Header);
    if (!engine)
        return TqvStandardLookAndFeelPainter::HeaderBorderWidth();
    const TRect insets = InsetsOf(*engine, HeaderPart);
    return std::max(1, (insets.Left + insets.Top) / 2);
}

void TqvWinXPLookAndFeelPainter::DrawHeaderCell(TCanvas& canvas, const HeaderCell& cell) const {
    VisualStyleEngine* const engine = VisualStyleFor(StyleClass::Header);
    if (!engine)
        return TqvStandardLookAndFeelPainter::DrawHeaderCell(canvas, cell);
    StylePart part{StyleClass::Header, 1, StateIn(NeverDisabledStates, cell.State)};
    const Office11ColorScheme scheme = CurrentOffice11ColorScheme();
    const bool has_own_end = scheme == Office11ColorScheme::Blue || scheme == Office11ColorScheme::Olive;
    if (cell.IsRightMost && part.State == 1 && has_own_end)
        part.Part = 3;
    engine->Draw(canvas, part, cell.Rect);
    TextCell text = cell;
    if (cell.State == TqvButtonState::Pressed)
        text.TextRect = text.TextRect.MovedBy(1, 1);
    DrawPartText(canvas, *engine, part, text);
}

void TqvWinXPLookAndFeelPainter::DrawHeaderPressedEffect(TCanvas& canvas, const TRect& rect) const {
    if (!VisualStyleFor(StyleClass::Header))
        TqvStandardLookAndFeelPainter::DrawHeaderPressedEffect(canvas, rect);
}

int TqvWinXPLookAndFeelPainter::HeaderSectionBorderWidth(TqvButtonState state) const {
    return VisualStyleFor(StyleClass::Header) ? HeaderBorderWidth()
                                              : TqvStandardLookAndFeelPainter::HeaderSectionBorderWidth(state);
}

void TqvWinXPLookAndFeelPainter::DrawHeaderSection(TCanvas& canvas, const HeaderCell& cell) const {
    if (!VisualStyleFor(StyleClass::Header))
        return TqvStandardLookAndFeelPainter::DrawHeaderSection(canvas, cell);
    canvas.FillRect(cell.Rect, clBtnFace);
    DrawHeaderCell(canvas, cell);
}

TSize TqvWinXPLookAndFeelPainter::SortMarkExtent() const {
    return VisualStyle() ? UltraFlatPainter().SortMarkExtent() : TqvStandardLookAndFeelPainter::SortMarkExtent();
}

void TqvWinXPLookAndFeelPainter::DrawSortMark(TCanvas& canvas, const TRect& rect, bool ascending) const {
    if (VisualStyle())
        UltraFlatPainter().DrawSortMark(canvas, rect, ascending);
    else
        TqvStandardLookAndFeelPainter::DrawSortMark(canvas, rect, ascending);
}

void TqvWinXPLookAndFeelPainter::DrawIndicatorCell(TCanvas& canvas, const TRect& rect, IndicatorGlyph glyph,
                                                   TColor color, const PaintsBackground& on_background) const {
    if (VisualStyle())
        FlatPainter().DrawIndicatorCell(canvas, rect, glyph, color, on_background);
    else
        TqvStandardLookAndFeelPainter::DrawIndicatorCell(canvas, rect, glyph, color, on_background);
}

// --- Footers

int TqvWinXPLookAndFeelPainter::FooterCellBorderWidth() const {
    VisualStyleEngine* const engine = VisualStyleFor(StyleClass::TrackBar);
    return engine ? InsetsOf(*engine, FooterCellPart).Left : TqvStandardLookAndFeelPainter::FooterCellBorderWidth();
}

void TqvWinXPLookAndFeelPainter::DrawFooterFrame(TCanvas& canvas, const TRect& rect) const {
    if (VisualStyleEngine* const engine = VisualStyleFor(StyleClass::Edit))
        engine->DrawEdge(canvas, {StyleClass::Edit, 0, 0}, rect, EdgeStyle::RaisedInner, Sides::All);
    else
        TqvStandardLookAndFeelPainter::DrawFooterFrame(canvas, rect);
}

void TqvWinXPLookAndFeelPainter::DrawFooterCell(TCanvas& canvas, const TextCell& cell) const {
    VisualStyleEngine* const engine = VisualStyleFor(StyleClass::TrackBar);
    if (!engine)
        return TqvStandardLookAndFeelPainter::DrawFooterCell(canvas, cell);
    engine->Draw(canvas, FooterCellPart, cell.Rect);
    TextCell text = cell;
    text.TextRect = FooterCellTextBounds(cell.Rect);
    text.EndEllipsis = true;
    DrawPartText(canvas, *engine, FooterCellPart, text);
}

// --- Scroll bars and size grips

int TqvWinXPLookAndFeelPainter::ScrollBarMinThumbSize(ScrollBarKind kind) const {
    constexpr int Margins = 4;
    const int otherwise = TqvStandardLookAndFeelPainter::ScrollBarMinThumbSize(kind);
    VisualStyleEngine* const engine = VisualStyleFor(StyleClass::ScrollBar);
    const StylePart gripper = ScrollGripperPart(kind, TqvButtonState::Normal);
    const auto smallest = engine ? engine->PartSize(gripper, true) : std::nullopt;
    if (!smallest)
        return otherwise;
    const auto along = [&](TSize size) { return kind == ScrollBarKind::Horizontal ? size.Width : size.Height; };
    const auto size = engine->PartSize(gripper);
    return std::max({otherwise, along(*smallest), size ? along(*size) + Margins : 0});
}

void TqvWinXPLookAndFeelPainter::PaintScrollBarElement(TCanvas& canvas, const TRect& rect, ScrollBarKind kind,
                                                       ScrollBarPart part, TqvButtonState state) const {
    if (rect.IsEmpty())
        return;
    VisualStyleEngine* const engine = VisualStyleFor(StyleClass::ScrollBar);
    if (!engine)
        return TqvStandardLookAndFeelPainter::PaintScrollBarElement(canvas, rect, kind, part, state);
    if (IsPage(part))
        return engine->Draw(canvas, ScrollPagePart(kind, part == ScrollBarPart::PageAfter, state), rect);
    if (part != ScrollBarPart::Thumb)
        return DrawArrowButton(canvas, rect, state, ArrowOf(kind, part), true);

    const StylePart thumb = ScrollThumbPart(kind, state);
    engine->Draw(canvas, thumb, rect);
    const auto size = engine->PartSize(thumb);
    const bool is_short =
        size && (kind == ScrollBarKind::Horizontal ? size->Height >= rect.Width() : size->Width >= rect.Height());
    if (!is_short)
        engine->Draw(canvas, ScrollGripperPart(kind, state), rect);
}

TSize TqvWinXPLookAndFeelPainter::SizeGripExtent() const {
    return SizeOr(VisualStyleFor(StyleClass::ScrollBar), SizeGripPart, TqvStandardLookAndFeelPainter::SizeGripExtent());
}

void TqvWinXPLookAndFeelPainter::DrawSizeGripGlyph(TCanvas& canvas, const TRect& rect) const {
    if (!DrawPart(canvas, SizeGripPart, rect))
        TqvStandardLookAndFeelPainter::DrawSizeGripGlyph(canvas, rect);
}

// --- Group boxes

void TqvWinXPLookAndFeelPainter::DrawGroupBoxBorder(TCanvas& canvas, const TRect& rect, bool enabled,
                                                    SideSet sides) const {
    if (!DrawPart(canvas, GroupBoxPart(enabled), rect))
        TqvStandardLookAndFeelPainter::DrawGroupBoxBorder(canvas, rect, enabled, sides);
}

TColor TqvWinXPLookAndFeelPainter::GroupBoxCaptionTextColor(bool enabled) const {
    return ColorOr(GroupBoxPart(enabled), StyleColor::Text,
                   TqvStandardLookAndFeelPainter::GroupBoxCaptionTextColor(enabled));
}

void TqvWinXPLookAndFeelPainter::DrawGroupBoxBackground(TCanvas& canvas, TWinControl& control, const TRect& rect,
                                                        TColor from, TColor) const {
    if (from == clDefault)
        DrawParentBackground(control, canvas, rect);
    else
        canvas.FillRect(rect, from);
}

}  // namespace kwv
