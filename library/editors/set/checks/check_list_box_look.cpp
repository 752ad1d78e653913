// What the rows of a check list box look like, and the sizes that follow from that.
#include "library/editors/set/checks/check_list_box.h"
#include "platform/drawing/text.h"
#include "platform/windows/enabled_in_effect.h"

namespace kwv {

// --- Settings

void TqvCustomCheckListBox::SetShowChecks(bool value) {
    if (std::exchange(show_checks_, value) == value)
        return;
    RowLookChanged();
    DataBinding().RefreshDisplay();
}

void TqvCustomCheckListBox::SetGlyphCount(int value) {
    if (std::exchange(glyph_count_, value) != value)
        RowLookChanged();
}

void TqvCustomCheckListBox::SetImageLayout(TqvCheckListBoxImageLayout value) {
    if (std::exchange(image_layout_, value) != value)
        inner_->Invalidate();
}

void TqvCustomCheckListBox::StyleChanged(TqvContainerStyle& style) {
    TqvCustomListContainer::StyleChanged(style);
    RowLookChanged();
}

void TqvCustomCheckListBox::RowLookChanged() {
    if (!inner_ || Is(ComponentState::Destroying))
        return;
    AlignInnerControl();
    inner_->Invalidate();
}

// --- A row

// What the checks of all items have in common.
EditCheck TqvCustomCheckListBox::CheckLook() const {
    const TqvLookAndFeel& look = Style().LookAndFeel();
    return {
        .Glyphs = {&glyph_, glyph_count_},
        .FrameStyle = GetLookAndFeelBorderStyle(look.Kind()),
        .NativeStyle = look.NativeStyle() && VisualStyleFor(StyleClass::Button) && VisualStyleFor(StyleClass::ComboBox),
        .AddedPainter = look.AddedPainter(),
        .Designing = Is(ComponentState::Designing)};
}

CheckListLayout TqvCustomCheckListBox::RowLayout() const {
    CheckListLayout layout{inner_->GetCheckMetrics(), {}, {}, image_layout_, UseRightToLeftReading()};
    if (show_checks_) {
        const EditCheck check = CheckLook();
        const TSize size = GetEditCheckSize(check);
        const int inset = GetEditCheckInset(check);
        layout.Check = TSize{size.Width - 2 * inset, size.Height - 2 * inset};
    }
    if (const TCustomImageList* const images = Images())
        layout.Image = TSize{images->Width(), images->Height()};
    return layout;
}

void TqvCustomCheckListBox::DrawItem(TCanvas& canvas, int index, const TRect& rect, ItemState state) {
    const TqvCheckListBoxItem& item = items_[index];
    const bool is_enabled = IsEnabledInEffect(*this) && item.Enabled();
    const CheckListRow row = RowLayout().PartsOf(rect);
    const TColor background = ViewInfo().BackgroundColor;
    canvas.FillRect(rect, background);

    if (show_checks_) {
        EditCheck check = CheckLook();
        const int inset = GetEditCheckInset(check);
        check.Rect = row.Check.Inflated(inset, inset);
        check.State = item.State();
        check.ButtonState = is_enabled ? inner_->CheckButtonState(index) : TqvButtonState::Disabled;
        if (check.FrameStyle == TqvEditBorderStyle::Flat && is_enabled && check.ButtonState != TqvButtonState::Normal)
            check.FrameStyle = TqvEditBorderStyle::ThreeD;
        DrawEditCheck(canvas, check);
    }
    if (HasImage(Images(), item.ImageIndex()))
        DrawGlyphOrImage(canvas, row.Image, *Images(), item.ImageIndex(),
                         is_enabled ? GlyphDrawMode::Normal : GlyphDrawMode::Disabled);

    const bool is_marked = state.Selected && !Is(ComponentState::Designing);
    canvas.Brush.Color = is_marked ? Painter().Color(PainterColor::Selection) : background;
    canvas.Font = GetActiveDisplayFont();
    canvas.Font.Color = is_marked ? Painter().Color(PainterColor::SelectionText) : ItemTextColor(is_enabled);
    canvas.FillRect(row.Text);
    DrawItemText(canvas, item.Text(), row.Text);
    if (state.Focused)
        canvas.DrawFocusRect(row.Text);
    OnDrawItem(*this, canvas, index, row.Text, state);
}

TColor TqvCustomCheckListBox::ItemTextColor(bool is_enabled) const {
    return is_enabled ? GetActiveDisplayFont().Color : Style(ContainerState::Disabled).TextColor();
}

void TqvCustomCheckListBox::DrawItemText(TCanvas& canvas, const QString& text, const TRect& rect) const {
    const int indent = inner_->GetCheckMetrics().TextIndent, tabs = inner_->TabWidthInPixels();
    const int y = rect.Top + (rect.Height() - FontHeight(canvas.Font)) / 2;
    int x = rect.Left + indent;
    if (UseRightToLeftReading())
        x = rect.Right - indent - (tabs > 0 ? TabbedRunWidth(canvas.Font, text, 0, tabs) : RunWidth(canvas.Font, text));

    const SavedState saved(canvas);
    canvas.IntersectClip(rect);
    if (tabs > 0)
        DrawTabbedRun(canvas, x, y, text, x, tabs);
    else
        DrawRun(canvas, x, y, text);
}

// --- Sizes

int TqvCustomCheckListBox::CalculateItemHeight() const {
    return RowLayout().RowHeight(FontHeight(GetActiveDisplayFont()));
}

int TqvCustomCheckListBox::GetHeightForItemCount(int count) const {
    const TRect border = GetBorderExtent();
    return border.Top + count * CalculateItemHeight() + border.Bottom;
}

int TqvCustomCheckListBox::WidthForText(int text_width) const {
    const TRect border = GetBorderExtent();
    const CheckListLayout layout = RowLayout();
    return border.Left + layout.TextOffset() + text_width + layout.Metrics.TextRightMargin + border.Right;
}

int TqvCustomCheckListBox::GetItemWidth(int index) const {
    return WidthForText(RunWidth(GetActiveDisplayFont(), items_[index].Text()));
}

int TqvCustomCheckListBox::CalcOptimalWidth() const {
    const TFont font = GetActiveDisplayFont();
    int widest = 0;
    for (int index = 0; index < GetListItemCount(); ++index)
        widest = std::max(widest, RunWidth(font, items_[index].Text()));
    return WidthForText(widest);
}

// Runs with each change of font, look or state.
void TqvCustomCheckListBox::AlignInnerControl() {
    if (!inner_)
        return;
    if (const int height = CalculateItemHeight(); height != inner_->ItemHeight())
        inner_->SetItemHeight(height);
    TqvCustomListContainer::AlignInnerControl();
}

}  // namespace kwv
