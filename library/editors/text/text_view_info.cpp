// Painting a text editor, and the hint for a text that doesn't fit.
#include "library/editors/text/text_view.h"

#include "library/editors/text/text_edit_properties.h"
#include "library/foundation/drawing/canvas.h"

namespace kwv {

namespace {

// Where nothing of the rectangle shows any more. A cell of a grid may be much higher than the grid.
int ShownBottom(const TCanvas& canvas, const TRect& rect) {
    constexpr int Step = 1000;
    int bottom = rect.Top + Step;
    while (bottom < rect.Bottom && canvas.IsVisible({rect.Left, bottom, rect.Right, rect.Bottom}))
        bottom += Step;
    return std::min(bottom, rect.Bottom);
}

// So many rows that they don't fit into the rectangle. Of a long text no more need to be laid out to know that.
int RowsBeyond(const TFont& font, const TRect& rect) {
    return std::max(rect.Height(), 0) / std::max(FontHeight(font), 1) + 2;
}

// The rows of a single line that may be wrapped. What is then too high for the rectangle is shown from its beginning.
TqvTextRows WrappedIfLong(const TFont& font, const QString& text, const TRect& rect, TextRowFlags single_line,
                          int max_rows) {
    // Most texts fit as they are.
    if (TqvTextRows one(font, text, rect, single_line, {.MaxRows = max_rows});
        one.Count() == 1 && one[0].Length == text.size() && one.Fits())
        return one;
    TextRowFlags flags =
        (single_line & ~TextRowFlags(TextRowFlag::SingleLine)) | TextRowFlag::WordWrap | TextRowFlag::EditControl;
    const int enough = RowsBeyond(font, rect);
    const TqvTextRows all(font, text, rect, flags | TextRowFlag::CalcRowCount,
                          {.MaxRows = max_rows > 0 ? std::min(max_rows, enough) : enough});
    if (all.Count() <= 1)
        flags = single_line;
    else if (all.Height() > rect.Height())
        flags &= ~TextRowFlags(TextRowFlag::Distributed);
    return {font, text, rect, flags, {.MaxRows = max_rows}};
}

}  // namespace

// --- rows

TFont TqvCustomTextEditViewInfo::TextFont() const {
    TFont font = Font;
    font.Color = DrawSelectionBar ? clHighlightText : TextColor;
    PrepareCanvasFont(font);
    return font;
}

const TqvTextRows& TqvCustomTextEditViewInfo::TextRows() const { return TextRowsIn(TextFont(), TextRect.Bottom); }

const TqvTextRows& TqvCustomTextEditViewInfo::TextRowsIn(const TFont& font, int bottom) const {
    const RowSource& known = row_source_;
    if (known.Rect == TextRect && known.Bottom >= bottom && known.Flags == DrawTextFlags &&
        known.MaxLineCount == MaxLineCount && known.WrapsLongText == WrapsLongText && known.Text == Text &&
        known.Font == font)
        return rows_;
    TRect rect = TextRect;
    if (!(DrawTextFlags & (TextRowFlag::SingleLine | TextRowFlag::Distributed)))
        rect.Bottom = std::min(rect.Bottom, bottom + 3 * FontHeight(font));  // The last row may end in dots.
    const TqvTextRows rows = WrapsLongText ? WrappedIfLong(font, Text, TextRect, DrawTextFlags, MaxLineCount)
                                           : TqvTextRows(font, Text, rect, DrawTextFlags, {.MaxRows = MaxLineCount});
    row_source_ = {Text, font, TextRect, DrawTextFlags, MaxLineCount, WrapsLongText, bottom};
    rows_ = rows;  // as a copy: Qt 6.4 loses the memory of a QVarLengthArray into which another is moved
    return rows_;
}

void TqvCustomTextEditViewInfo::Offset(int dx, int dy) {
    TqvCustomEditViewInfo::Offset(dx, dy);
    TextRect = TextRect.MovedBy(dx, dy);
    row_source_.Rect = row_source_.Rect.MovedBy(dx, dy);
    row_source_.Bottom += dy;
    rows_.MoveBy(dx, dy);
}

// --- painting

EditFrameKind TqvCustomTextEditViewInfo::FrameKind() const {
    if (!ComboBoxLook)
        return EditFrameKind::Edit;
    return HasCaret(EditingStyle) ? EditFrameKind::ComboBox : EditFrameKind::DropDownList;
}

void TqvCustomTextEditViewInfo::DoPaint(TCanvas& canvas) const {
    DrawEditFrame(canvas, Transparent || DrawSelectionBar ? EditInside::Leave : EditInside::Fill, FrameKind());
    TRect area = ClientRect;
    if (area.IsEmpty())
        return;
    if (!IsInplace) {
        if (DrawSelectionBar && !Transparent)
            FrameRect(canvas, area, BackgroundColor);
        area = area.Inflated(-1, -1);
    }

    if (IsOwnerDrawing) {
        const SavedState saved(canvas);
        OnCustomDraw(*this, canvas, area);
    } else {
        if (DrawSelectionBar)
            canvas.FillRect(area, clHighlight);
        if (IsPaintCopy || !IsInnerEditVisible || !HasInnerEdit)
            DrawText(canvas);
    }

    if (Focused && !HasInnerEdit && !IsInplace && !HasPopupWindow && !area.IsEmpty())
        canvas.DrawFocusRect(area);
}

void TqvCustomTextEditViewInfo::DrawText(TCanvas& canvas) const {
    if (Text.isEmpty() || TextRect.IsEmpty())
        return;
    const TFont font = TextFont();
    canvas.Font.Color = font.Color;
    TextRowsIn(font, ShownBottom(canvas, TextRect)).Draw(canvas, Selection);
}

// --- hint

std::optional<EditHint> TqvCustomTextEditViewInfo::GetHintInfoEx(TCanvas& canvas, TPoint at,
                                                                 const TRect& visible) const {
    const TRect area = visible.IsEmpty() ? ClientRect : visible.MovedBy(-Origin).Intersected(ClientRect);
    if (Text.isEmpty() || !area.Contains(at - Origin))
        return TqvCustomEditViewInfo::GetHintInfoEx(canvas, at, visible);

    const bool is_multi_line =
        WrapsLongText || (DrawTextFlags & TextRowFlag::WordWrap && !(DrawTextFlags & TextRowFlag::SingleLine));
    TextRowFlags flags =
        (DrawTextFlags & (TextRowFlag::ExpandTabs | TextRowFlag::HidePrefix)) | TextRowFlag::CalcRowCount;
    if (is_multi_line)
        flags |= TextRowFlag::WordWrap | TextRowFlag::EditControl;
    const TRect room = TextRect.Intersected(area);
    const TFont font = TextFont();
    const int shown = TextRowsIn(font, area.Bottom).Count();
    const TqvTextRows whole(font, Text, TextRect, flags, {.MaxRows = std::max(shown + 1, RowsBeyond(font, area))});
    const bool is_cut = whole.Count() > shown || whole.Width() > room.Width() || whole.Height() > area.Height();
    if (!is_cut)
        return TqvCustomEditViewInfo::GetHintInfoEx(canvas, at, visible);
    return EditHint{Text, TextRect.MovedBy(Origin), is_multi_line};
}

}  // namespace kwv
