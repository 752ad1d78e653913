#include "library/filtercontrol/filter_painter.h"

#include "library/filtercontrol/filter_control.h"
#include "library/filtercontrol/filter_view_info.h"
#include "library/foundation/drawing/color_mixing.h"

namespace kwv {

namespace {

using Part = TqvFilterControlPart;

constexpr BrushPattern Checkerboard = {0x55, 0xAA, 0x55, 0xAA, 0x55, 0xAA, 0x55, 0xAA};

}  // namespace

TColor TqvFilterControlPainter::GetBackgroundColor() const {
    const TqvCustomLookAndFeelPainter* const painter = control_.LookAndFeel().AddedPainter();
    const TColor color = painter ? painter->Color(PainterColor::Content) : clDefault;
    return color == clDefault ? control_.Color() : color;
}

TFont TqvFilterControlPainter::Readable(TFont font) const {
    if (!IsReadableOn(GetBackgroundColor(), font.Color))
        font.Color = BlendColorsPercent(font.Color, clWhite, 50);
    return font;
}

void TqvFilterControlPainter::DrawBorder(TCanvas& canvas) const {
    control_.Painter().DrawControlBorder(canvas, control_.GetBounds());
}

void TqvFilterControlPainter::DrawButton(TCanvas& canvas, const FilterLabel& button, TqvButtonState state) const {
    canvas.Font = button.Font;
    control_.Painter().DrawPushButton(canvas, {.Rect = button.Rect, .State = state, .Caption = button.Text});
}

void TqvFilterControlPainter::DrawText(TCanvas& canvas, TPoint at, const QString& text, const TFont& font) const {
    canvas.Font = Readable(font);
    if (!control_.ViewInfo().Enabled()) {
        canvas.Font.Color = clBtnHighlight;
        canvas.TextOut(at.X + 1, at.Y + 1, text);
        canvas.Font.Color = clBtnShadow;
    }
    canvas.TextOut(at.X, at.Y, text);
}

void TqvFilterControlPainter::DrawLabel(TCanvas& canvas, const FilterLabel& label) const {
    DrawText(canvas, label.Rect.TopLeft() + TPoint{1, 1}, label.Text, label.Font);
}

void TqvFilterControlPainter::DrawRow(TCanvas& canvas, TqvCustomRowViewInfo& row) const {
    DrawButton(canvas, row.Button, control_.ViewInfo().ButtonState(&row, Part::Button));
    if (const TqvGroupViewInfo* const group = row.AsGroup()) {
        DrawLabel(canvas, group->OperatorLabel);
        DrawText(canvas, group->Caption.Rect.TopLeft() + TPoint{0, 1}, group->Caption.Text, group->Caption.Font);
    } else if (const TqvConditionViewInfo* const condition = row.AsCondition()) {
        DrawLabel(canvas, condition->ItemLabel);
        DrawLabel(canvas, condition->OperatorLabel);
        if (condition->HasValues())
            DrawValues(canvas, *condition);
    }
    if (control_.ShowLevelLines() && row.Parent())
        DrawLevelLines(canvas, row);
}

void TqvFilterControlPainter::DrawValues(TCanvas& canvas, const TqvConditionViewInfo& row) const {
    for (const FilterLabel& sign : row.Signs)
        DrawLabel(canvas, sign);
    for (const TqvValueInfo& value : row.Values())
        if (canvas.IsVisible(value.Rect))
            value.ViewInfo->Paint(canvas);
    if (row.Operand() == FilterOperand::List)
        DrawButton(canvas, row.AddValueButton, control_.ViewInfo().ButtonState(&row, Part::AddValue));
}

// Below the button of a group a line runs down to its last row, with a branch to each row.
void TqvFilterControlPainter::DrawLevelLines(TCanvas& canvas, const TqvCustomRowViewInfo& row) const {
    const SavedState saved(canvas);
    canvas.Brush.Style = BrushStyle::Pattern;
    canvas.Brush.Pattern = Checkerboard;
    canvas.Brush.Color = cl3DDkShadow;
    canvas.Font.Color = GetBackgroundColor();

    const int height = control_.ViewInfo().RowHeight(), middle = height / 2;
    const auto line_to = [&](const TqvCustomRowViewInfo& member) {
        return member.Parent()->Button.Rect.Left + row.Button.Rect.Width() / 2;
    };
    const int x = line_to(row);
    canvas.FillRect({x, 0, x + 1, row.IsLast() ? middle : height});
    canvas.FillRect({x, middle, row.Button.Rect.Left - 3, middle + 1});
    for (const TqvCustomRowViewInfo* above = row.Parent(); above; above = above->Parent())
        if (!above->IsLast())
            canvas.FillRect({line_to(*above), 0, line_to(*above) + 1, height});
}

}  // namespace kwv
