#include "library/editors/set/groups/button_group_view.h"

#include "library/base/geometry.h"
#include "library/editors/view/edit_drawing.h"

namespace kwv {

CanvasTextFlags ButtonCaptionFlags(bool word_wrap) {
    using enum CanvasTextFlag;
    return Left | CenterVert | ShowPrefix | (word_wrap ? WordWrap | NoClip : CanvasTextFlags(SingleLine));
}

// --- The picture

TRect TqvGroupBoxButtonViewInfo::GlyphArea(TSize glyph, Alignment caption_side) const {
    const int left = caption_side == Alignment::Right ? ButtonBounds.Left : ButtonBounds.Right - glyph.Width;
    return RectFromBounds(left, ButtonBounds.Top + (ButtonBounds.Height() - glyph.Height) / 2, glyph.Width,
                          glyph.Height);
}

std::unique_ptr<TqvEditButtonViewInfo> TqvButtonGroupViewInfo::CreateButtonViewInfo() const {
    return std::make_unique<TqvGroupBoxButtonViewInfo>();
}

void TqvButtonGroupViewInfo::PaintButton(TCanvas& canvas, int index) const {
    const TqvGroupBoxButtonViewInfo& button = GroupButton(index);
    const TRect glyph = button.GlyphArea(GlyphSize, GlyphAlignment);
    const SavedState saved(canvas);
    canvas.IntersectClip(button.ButtonBounds);
    DrawButtonGlyph(canvas, button, glyph);
    DrawButtonCaption(canvas, button, glyph);
}

// --- The layout

bool TqvButtonGroupViewData::IsButtonNativeStyle(const TqvLookAndFeel& look_and_feel) {
    return look_and_feel.NativeStyle() && VisualStyleFor(StyleClass::Button);
}

CanvasTextFlags TqvButtonGroupViewData::GetCaptionDrawFlags() const {
    const bool has_room = is_width_fixed_ || !IsInplace() || PaintFlags.testFlag(TqvEditPaintOption::MultiLine);
    return ButtonCaptionFlags(Properties().WordWrap() && has_room);
}

TqvEditButtonStyle TqvButtonGroupViewData::ButtonStyle() const {
    using enum TqvEditButtonStyle;
    constexpr std::array ByBorderStyle = {ThreeD, Flat, Flat, Flat, ThreeD, UltraFlat, Office11};
    return IsInplace() ? ButtonStyleOf(Style().LookAndFeel().Kind())
                       : ByBorderStyle[std::size_t(Style().BorderStyle())];
}

void TqvButtonGroupViewData::CalculateButtonViewInfos(TCanvas&, const TRect& bounds, const EditMouse& mouse,
                                                      TqvCustomEditViewInfo& info) {
    auto& group = static_cast<TqvButtonGroupViewInfo&>(info);
    const TqvButtonGroupMetrics metrics = GetButtonMetrics();
    const ButtonGrid grid = Properties().Grid();
    TRect area = RectInsideMargins(bounds, GetFrameExtent()).MovedBy(metrics.ButtonIndent, 0);
    area.Right += metrics.ButtonWidthCorrection;

    group.GlyphSize = metrics.Glyph;
    group.CaptionDrawFlags = GetCaptionDrawFlags();
    group.SetButtonCount(grid.Count);
    const TqvEditButtonStyle style = ButtonStyle();
    const bool is_themed = IsButtonNativeStyle(Style().LookAndFeel());
    for (int index = 0; index < grid.Count; ++index) {
        TqvGroupBoxButtonViewInfo& button = group.GroupButton(index);
        button.ButtonIndex = index;
        button.Caption = Properties().Items()[index].Caption();
        button.Column = grid.ColumnOf(index);
        button.Row = grid.RowOf(index);
        button.ButtonBounds = button.ShownRect = grid.BoundsOf(index, area, metrics.ColumnSpacing);
        button.DrawStyle = style;
        button.BackColor = info.BackgroundColor;
        button.InPlace = IsInplace();
        button.Themed = is_themed;
    }
    CalculateButtonStates(mouse, info);
}

// --- The size

EditFrameSize TqvButtonGroupViewData::GetFrameSize(TCanvas& canvas, const Variant&, const TqvEditSizeProperties& limits,
                                                   const TqvCustomEditViewInfo*) {
    if (limits.Width < 0)
        return {SizeInOneLine(), {}};
    is_width_fixed_ = true;
    return {{limits.Width, HeightWithin(canvas, limits.Width)}, {}};
}

int TqvButtonGroupViewData::LeastRowHeight() const { return FontHeight(VisibleFont()) + GetContentMargins().Height; }

TSize TqvButtonGroupViewData::SizeInOneLine() const {
    const ButtonGrid grid = Properties().Grid();
    if (grid.Count == 0)
        return {0, LeastRowHeight()};
    const TqvButtonGroupMetrics metrics = GetButtonMetrics();
    const TFont font = VisibleFont();
    int widest = 0;
    for (int index = 0; index < grid.Count; ++index)
        widest = std::max(widest, GetFontTextWidth(font, ParseAccelerator(Properties().Items()[index].Caption()).Text));
    const int column = metrics.Glyph.Width + metrics.GlyphTextSpaceAuto + widest;
    return {column * grid.Columns + (grid.Columns - 1) * metrics.ColumnSpacing + metrics.ExtraWidthAuto,
            std::max(metrics.Glyph.Height, LeastRowHeight()) * grid.Rows()};
}

int TqvButtonGroupViewData::HeightWithin(TCanvas& canvas, int width) const {
    const ButtonGrid grid = Properties().Grid();
    int row = LeastRowHeight();
    if (grid.Count == 0)
        return row;

    if (Properties().WordWrap()) {
        const TqvButtonGroupMetrics metrics = GetButtonMetrics();
        const TRect& offsets = ContentParams.ContentOffsets;
        const int shared = width - offsets.Left - offsets.Right + metrics.WidthCorrectionFixed -
                           (grid.Columns - 1) * metrics.ColumnSpacing;
        const int room = std::max(1, shared / grid.Columns - metrics.Glyph.Width - metrics.GlyphTextSpaceFixed);
        const InScope font(canvas.Font, VisibleFont());
        for (int index = 0; index < grid.Count; ++index) {
            const TRect text = TextExtentInRect(canvas, Properties().Items()[index].Caption(),
                                                {0, 0, room, UnlimitedExtent}, GetCaptionDrawFlags());
            row = std::max(row, text.Height() + GetContentMargins().Height);
        }
    }
    const TRect frame = IsInplace() ? TRect() : GetFrameExtent();
    return frame.Top + row * grid.Rows() + frame.Bottom;
}

}  // namespace kwv
