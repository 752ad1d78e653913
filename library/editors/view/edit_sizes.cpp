// How large an editor has to be: a frame, which a layout without limits shows, around the content of a value.
#include "library/editors/control/custom_edit.h"
#include "library/editors/view/edit_metrics.h"
#include "library/editors/view/edit_view_data.h"
#include "library/foundation/drawing/glyphs.h"

namespace kwv {

namespace {

// A limit of 0 is none.
int WithinLimits(int value, int least, int most) {
    value = std::max(value, least);
    return most > 0 ? std::min(value, most) : value;
}

}  // namespace

TSize TqvCustomEditViewData::GetEditSize(TCanvas& canvas, const Variant& value, const TqvEditSizeProperties& limits,
                                         const TqvCustomEditViewInfo* info) {
    return CalculateEditSize(canvas, value, Sizing::Plain, limits, info);
}

TSize TqvCustomEditViewData::CalculateEditSize(TCanvas& canvas, const Variant& value, Sizing sizing,
                                               const TqvEditSizeProperties& limits, const TqvCustomEditViewInfo* info) {
    const auto [frame, min_content] = GetFrameSize(canvas, value, limits, info);
    const bool has_width = limits.Width >= 0;
    TqvEditSizeProperties content_limits = limits;
    if (has_width)
        content_limits.Width = std::max(0, limits.Width - frame.Width);

    const bool grows = sizing == Sizing::AutoHeight &&
                       properties_.GetSupportedOperations().testFlag(TqvEditSupportedOperation::EditingAutoHeight);
    const TSize content = EnlargeSize(grows ? CalculateAutoHeightContentSize(canvas, value, content_limits)
                                            : CalculateContentSize(canvas, value, content_limits),
                                      min_content);
    const bool is_narrower_than_frame = has_width && limits.Width < frame.Width;
    const TSize size{is_narrower_than_frame ? limits.Width : frame.Width + content.Width,
                     frame.Height + content.Height};
    return IsInplace() ? size : ApplyMinMaxSize(size);
}

TSize TqvCustomEditViewData::ApplyMinMaxSize(TSize size) const {
    if (!Edit)
        return size;
    const TSizeConstraints& limits = Edit->Constraints();
    return {WithinLimits(size.Width, limits.MinWidth, limits.MaxWidth),
            WithinLimits(size.Height, limits.MinHeight, limits.MaxHeight)};
}

// --- The frame

EditFrameSize TqvCustomEditViewData::GetFrameSize(TCanvas& canvas, const Variant& value,
                                                  const TqvEditSizeProperties& limits,
                                                  const TqvCustomEditViewInfo* info) {
    if (info)
        return CalculateFrameSize(canvas, value, limits, *info);
    const std::unique_ptr<TqvCustomEditViewInfo> unlimited = properties_.GetViewInfoClass()();
    ComputeLayout(canvas, {0, 0, UnlimitedExtent, UnlimitedExtent}, {}, *unlimited);
    return CalculateFrameSize(canvas, value, limits, *unlimited);
}

EditFrameSize TqvCustomEditViewData::CalculateFrameSize(TCanvas&, const Variant&, const TqvEditSizeProperties&,
                                                        const TqvCustomEditViewInfo& info) {
    EditFrameSize size;
    size.Frame = {info.Bounds.Width() - info.ClientRect.Width(), info.Bounds.Height() - info.ClientRect.Height()};
    if (const int content = GetButtonContentHeight(info); content > 0) {
        const TRect border = GetNativeBorderExtent();
        const int needed = content + border.Top + border.Bottom +
                           GetButtonContentVerticalOffset(GetEffectiveButtonStyle(), NativeStyle);
        size.MinContent.Height = std::max(0, needed - size.Frame.Height);
    }
    return size;
}

// The highest glyph and, in a cell, caption. Buttons that are hidden for the moment count, so that no height jumps.
int TqvCustomEditViewData::GetButtonContentHeight(const TqvCustomEditViewInfo& info) const {
    TqvEditButtons& buttons = properties_.Buttons();
    int height = 0;
    for (int i = 0; i < buttons.Count(); ++i) {
        TqvEditButton& button = buttons[i];
        if (!button.Visible())
            continue;
        if (button.Kind() == TqvEditButtonKind::Glyph && HasGlyph(&button.Glyph()))
            height = std::max(height, button.Glyph().Height());
        else if (button.Kind() == TqvEditButtonKind::Text && IsInplace() && !button.VisibleCaption().isEmpty())
            height = std::max(height, FontHeight(info.PreparedFont()));
    }
    return height;
}

// --- The content

TSize TqvCustomEditViewData::CalculateContentSize(TCanvas& canvas, const Variant& value,
                                                  const TqvEditSizeProperties& limits) {
    if (properties_.ButtonsLayoutKind() == TqvEditButtonsLayout::Normal)
        return GetContentSize(canvas, value, limits);
    return {0, GetContentMargins().Height + FontHeight(VisibleFont())};
}

TSize TqvCustomEditViewData::CalculateAutoHeightContentSize(TCanvas& canvas, const Variant& value,
                                                            const TqvEditSizeProperties& limits) {
    return CalculateContentSize(canvas, value, limits);
}

TSize TqvCustomEditViewData::GetContentMargins() const {
    const TRect& offsets = ContentParams.ContentOffsets;
    return {offsets.Left + offsets.Right + ContentParams.SizeCorrection.Width,
            offsets.Top + offsets.Bottom + ContentParams.SizeCorrection.Height};
}

}  // namespace kwv
