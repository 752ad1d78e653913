#include "library/editors/set/texts/memo_properties.h"

#include "library/editors/description/published_settings.h"
#include "library/editors/set/texts/memo.h"
#include "platform/drawing/line_breaks.h"
#include "platform/windows/desk.h"

namespace kwv {

// --- the settings

const ClassInfo& TqvCustomMemoProperties::Info() {
    using Own = TqvCustomMemoProperties;
    static const ClassInfo info =
        Unpublished(Describe<Own>("TqvCustomMemoProperties", TqvCustomTextEditProperties::Info())
                        .Property("Alignment", &Own::HorzAlignment, &Own::SetHorzAlignment)
                        .Stored(&Own::IsAlignmentStored)
                        .Property("ScrollBars", &Own::ScrollBars, &Own::SetScrollBars, ScrollStyle::None)
                        .Property("VisibleLineCount", &Own::VisibleLineCount, &Own::SetVisibleLineCount, 0)
                        .Property("WantReturns", &Own::WantReturns, &Own::SetWantReturns, true)
                        .Property("WantTabs", &Own::WantTabs, &Own::SetWantTabs, false)
                        .Property("WordWrap", &Own::WordWrap, &Own::SetWordWrap, true));
    return info;
}

const ClassInfo& TqvMemoProperties::Info() {
    // clang-format off
    static const ClassInfo info = Publishing<TqvMemoProperties>("TqvMemoProperties", TqvCustomMemoProperties::Info(), {
        "Alignment", "AssignedValues", "AutoSelect", "CharCase", "ClearKey", "HideSelection", "ImeMode", "ImeName",
        "MaxLength", "OEMConvert", "ReadOnly", "ScrollBars", "VisibleLineCount", "WantReturns", "WantTabs", "WordWrap",
        "OnChange", "OnEditValueChanged", "OnValidate"});
    // clang-format on
    return info;
}

TqvCustomMemoProperties::TqvCustomMemoProperties(TPersistent* owner) : TqvCustomTextEditProperties(owner) {
    const auto silence = Silently();
    SetAutoSelect(false);
}

void TqvCustomMemoProperties::AssignSettings(const TqvCustomEditProperties& source) {
    TqvCustomTextEditProperties::AssignSettings(source);
    const auto* const other = dynamic_cast<const TqvCustomMemoProperties*>(&source);
    if (!other)
        return;
    scroll_bars_ = other->scroll_bars_;
    visible_line_count_ = other->visible_line_count_;
    want_returns_ = other->want_returns_;
    want_tabs_ = other->want_tabs_;
    word_wrap_ = other->word_wrap_;
}

TqvCustomEditClass TqvCustomMemoProperties::GetEditorClass() const { return EditOf<TqvMemo>::Create; }
TqvCustomEditViewDataClass TqvCustomMemoProperties::GetViewDataClass() const {
    return ViewDataOf<TqvCustomMemoViewData>;
}
TqvCustomEditViewInfoClass TqvCustomMemoProperties::GetViewInfoClass() const {
    return ViewInfoOf<TqvCustomMemoViewInfo>;
}

QString TqvCustomMemoProperties::ComposeDisplayText(const Variant& edit_value, TextLength length, EditPlacement) const {
    constexpr int LongestShortText = 250;
    const QString text = TqvCustomTextEditProperties::ComposeDisplayText(edit_value, length, EditPlacement::Inplace);
    if (length == TextLength::Full)
        return text;
    const bool parts_a_pair = text.size() > LongestShortText && text[LongestShortText].isLowSurrogate();
    return FirstLineOf(text.left(parts_a_pair ? LongestShortText - 1 : LongestShortText));
}

// --- layout

TextRowFlags TqvCustomMemoViewData::GetDrawTextFlags() const {
    using enum TextRowFlag;
    constexpr TextRowFlag Across[] = {Left, Right, Center};
    const TextRowFlags flags = KeepLeftInside | ExpandTabs | EditControl | Across[std::size_t(HorzAlignment)];
    return Properties().IsWordWrapEffective() ? flags | WordWrap | BreakLongWords : flags;
}

TSize TqvCustomMemoViewData::GetContentMargins() const {
    const TRect extent = GetTextAreaExtent();
    return {extent.Left + extent.Right, extent.Top + extent.Bottom};
}

int TqvCustomMemoViewData::GetMaxLineCount() const {
    const int lines = Properties().VisibleLineCount();
    return lines > 0 ? lines : TqvCustomTextEditViewData::GetMaxLineCount();
}

EditFrameSize TqvCustomMemoViewData::CalculateFrameSize(TCanvas& canvas, const Variant& value,
                                                        const TqvEditSizeProperties& limits,
                                                        const TqvCustomEditViewInfo& info) {
    EditFrameSize size = TqvCustomTextEditViewData::CalculateFrameSize(canvas, value, limits, info);
    if (Edit && Properties().HasHorizontalScrollBar())
        size.Frame.Height += Desk::Get().Metrics.ScrollBarHeight;
    if (const std::int64_t lines = Properties().VisibleLineCount(); lines > 0) {
        const auto rows_height = int(std::min<std::int64_t>(lines * FontHeight(VisibleFont()), UnlimitedExtent));
        size.MinContent.Height = std::max(size.MinContent.Height, GetContentMargins().Height + rows_height);
    }
    return size;
}

TSize TqvCustomMemoViewData::GetContentSize(TCanvas&, const Variant& value, const TqvEditSizeProperties& limits) {
    return CalculateTextEditContentSize(ComposeDisplayText(value), GetDrawTextFlags(), limits,
                                        Properties().VisibleLineCount());
}

// The caret needs the empty line behind a last line break.
TSize TqvCustomMemoViewData::CalculateAutoHeightContentSize(TCanvas&, const Variant& value,
                                                            const TqvEditSizeProperties& limits) {
    QString text = ComposeDisplayText(value);
    if (!text.isEmpty() && IsLineBreak(text.back()))
        text += u"\r\n";
    return CalculateTextEditContentSize(text, GetDrawTextFlags(), limits, Properties().VisibleLineCount());
}

}  // namespace kwv
