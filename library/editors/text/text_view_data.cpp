// Where the text of an editor stands, and how much room it needs.
#include "library/editors/text/text_view.h"

#include "library/base/geometry.h"
#include "library/editors/description/edit_style.h"
#include "library/editors/text/text_edit.h"

namespace kwv {

namespace {

TColor Inverse(TColor color) { return ColorToRGB(color) ^ clWhite; }

struct WrappedText {
    QString Text;
    TFont Font;
    int Width = 0;
    TextRowFlags Flags;
    int MaxRows = 0;

    bool operator==(const WrappedText&) const = default;
};

int Measure(const WrappedText& text) {
    const TqvTextRows rows(text.Font, text.Text, {0, 0, text.Width, UnlimitedExtent}, text.Flags,
                           {.MaxRows = text.MaxRows});
    return std::max(rows.Count(), 1) * rows.RowHeight();
}

// A grid with automatic row heights measures its cells at each layout, so the last long texts are remembered.
int WrappedHeight(WrappedText text) {
    constexpr int LongText = 2000;
    constexpr std::size_t KeptTexts = 8;
    if (text.Text.size() < LongText)
        return Measure(text);
    text.Font.Color = {};
    static std::vector<std::pair<WrappedText, int>> measured;
    const auto known = std::ranges::find(measured, text, &std::pair<WrappedText, int>::first);
    if (known != measured.end())
        return known->second;
    if (measured.size() == KeptTexts)
        measured.erase(measured.begin());
    const int height = Measure(text);
    measured.emplace_back(std::move(text), height);
    return height;
}

}  // namespace

TqvCustomTextEditProperties& TqvCustomTextEditViewData::Properties() const {
    return static_cast<TqvCustomTextEditProperties&>(TqvCustomEditViewData::Properties());
}

void TqvCustomTextEditViewData::InitializeFromProperties() {
    TqvCustomEditViewData::InitializeFromProperties();
    shows_data_text_ = Properties().IsProviderDisplayFormatUsedUnfocused();
}

bool TqvCustomTextEditViewData::HasInnerEdit() const { return Edit && Edit->InnerEditDisplaysValue(); }

bool TqvCustomTextEditViewData::CanWrap() const {
    return Properties().GetSupportedOperations().testFlag(TqvEditSupportedOperation::AutoHeight);
}

// --- the value

QString TqvCustomTextEditViewData::GetDisplayTextOfValue(const Variant& value) const {
    const TqvCustomTextEditProperties& properties = Properties();
    return properties.PrepareDisplayText(shows_data_text_ ? PlainText(value)
                                                          : properties.FormatEditValue(value, FocusedIf(Focused)));
}

void TqvCustomTextEditViewData::SetViewInfoText(const Variant& display_value, TqvCustomTextEditViewInfo& info) const {
    info.Text = Properties().PrepareDisplayText(PlainText(display_value));
}

void TqvCustomTextEditViewData::EditValueToDrawValue(TCanvas&, const Variant& value, TqvCustomEditViewInfo& info) {
    auto& text_info = static_cast<TqvCustomTextEditViewInfo&>(info);
    text_info.Text = PreviewMode ? QString() : ComposeDisplayText(value);
    text_info.Selection = Selection.Length > 0 ? SelectionHighlight() : TextHighlight();
}

// A colour that isn't given is the inverse of the other one.
TextHighlight TqvCustomTextEditViewData::SelectionHighlight() const {
    const auto [start, length, letters, background] = Selection;
    if (background != clDefault)
        return {start, length, background, letters != clDefault ? letters : Inverse(background)};
    if (letters != clDefault)
        return {start, length, Inverse(letters), letters};
    if (ColorToRGB(Style().Color()) == ColorToRGB(clHighlight))
        return {start, length, clBlack, clWhite};
    return {start, length, clHighlight, clHighlightText};
}

// --- layout

void TqvCustomTextEditViewData::ComputeLayout(TCanvas& canvas, const TRect& bounds, const EditMouse& mouse,
                                              TqvCustomEditViewInfo& info) {
    TqvCustomEditViewData::ComputeLayout(canvas, bounds, mouse, info);
    auto& text_info = static_cast<TqvCustomTextEditViewInfo&>(info);
    text_info.DrawSelectionBar = false;
    text_info.EditingStyle = Properties().GetEditingStyle();
    text_info.HasInnerEdit = HasInnerEdit();
    text_info.HasPopupWindow = Edit && Edit->HasShownPopupWindow();
    text_info.MaxLineCount = GetMaxLineCount();

    TRect& rect = text_info.TextRect;
    rect = RectInsideMargins(info.ClientRect, GetTextAreaExtent());
    if (!IsInplace())
        rect.Bottom = std::max(rect.Bottom, std::min(rect.Top + FontHeight(info.Font), info.ClientRect.Bottom));
    PrepareTextDrawing(canvas, text_info);
}

void TqvCustomTextEditViewData::PrepareTextDrawing(TCanvas&, TqvCustomTextEditViewInfo& info) const {
    info.DrawTextFlags = GetDrawTextFlags();
    if (info.PaintOptions & TqvEditPaintOption::EndEllipsis)
        info.DrawTextFlags |= TextRowFlag::EndEllipsis;
    info.WrapsLongText = PaintFlags & TqvEditPaintOption::MultiLine && !Properties().IsMultiLine() && CanWrap();
    info.ComboBoxLook = DrawAsComboBox();
}

TextRowFlags TqvCustomTextEditViewData::GetDrawTextFlags() const {
    using enum TextRowFlag;
    constexpr TextRowFlag Across[] = {Left, Right, Center}, Down[] = {Top, Bottom, CenterVert};
    return SingleLine | KeepLeftInside | KeepTopInside | Across[std::size_t(HorzAlignment)] |
           Down[std::size_t(VertAlignment)];
}

// A text without a caret keeps clear of the focus rectangle.
TRect TqvCustomTextEditViewData::GetTextAreaExtent() const {
    TRect extent = ContentParams.ContentOffsets;
    if (IsInplace() || HasCaret(Properties().GetEditingStyle()))
        return extent;
    ++extent.Top;
    --extent.Bottom;
    ++(HorzAlignment == Alignment::Right ? extent.Right : extent.Left);
    return extent;
}

TRect TqvCustomTextEditViewData::GetClientExtent(TCanvas& canvas, const TqvCustomEditViewInfo& info) const {
    TRect extent = TqvCustomEditViewData::GetClientExtent(canvas, info);
    if (HasNativeComboBoxLook())
        ++extent.Right;
    return extent;
}

// A drop-down list is one large button in the native look. It is that which turns hot or is pressed, not its arrow.
void TqvCustomTextEditViewData::CalculateButtonNativeInfo(TqvEditButtonViewInfo& button) const {
    constexpr int Normal = 1;
    TqvCustomEditViewData::CalculateButtonNativeInfo(button);
    if (button.ThemePart && button.State != TqvEditButtonState::Disabled && !IsInplace() &&
        Properties().GetEditingStyle() == TqvEditEditingStyle::FixedList)
        button.ThemePart->State = Normal;
}

// --- sizes

TSize TqvCustomTextEditViewData::GetContentSize(TCanvas&, const Variant& value, const TqvEditSizeProperties& limits) {
    return CalculateTextEditContentSize(ComposeDisplayText(value), GetDrawTextFlags(), limits);
}

TSize TqvCustomTextEditViewData::CalculateTextEditContentSize(const QString& text, TextRowFlags flags,
                                                              const TqvEditSizeProperties& limits,
                                                              int line_count) const {
    const TFont font = VisibleFont();
    TSize margins = GetContentMargins();
    if (!HasCaret(Properties().GetEditingStyle()) && !HasNativeComboBoxLook())
        ++margins.Width;

    const bool is_unlimited = limits.Width < 0;
    if (flags & TextRowFlag::SingleLine && CanWrap() && (!is_unlimited || PaintFlags & TqvEditPaintOption::MultiLine))
        flags = (flags & ~TextRowFlags(TextRowFlag::SingleLine)) | TextRowFlag::WordWrap | TextRowFlag::EditControl;
    if (is_unlimited) {
        const TqvTextRows rows(font, text, {0, 0, UnlimitedExtent, UnlimitedExtent}, flags,
                               {.MaxRows = limits.MaxLineCount});
        const std::int64_t height = std::int64_t(std::max(line_count, 1)) * rows.RowHeight();
        return {rows.Width() + margins.Width, int(std::min<std::int64_t>(height, UnlimitedExtent)) + margins.Height};
    }
    if (text.isEmpty() && PaintFlags & TqvEditPaintOption::Measuring)
        return {limits.Width, 0};
    const int height = WrappedHeight({text, font, limits.Width - margins.Width, flags | TextRowFlag::CalcRowCount,
                                      line_count > 0 ? line_count : limits.MaxLineCount});
    return {limits.Width, height + margins.Height};
}

}  // namespace kwv
