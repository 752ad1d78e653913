#include "library/editors/set/checks/check_box_view.h"

#include "library/base/geometry.h"
#include "library/editors/control/custom_edit.h"

namespace kwv {

namespace {

// Between the client rectangle and what stands in it, and between the check and its caption.
constexpr int Margin = 2, CaptionGap = 3;

TRect CaptionExtent(TCanvas& canvas, const TqvCustomCheckBoxViewInfo& box, const QString& text, const TRect& room) {
    const InScope font(canvas.Font, box.PreparedFont());
    return TextExtentInRect(canvas, text, room, box.CaptionFlags);
}

}  // namespace

// --- The picture

EditCheck TqvCustomCheckBoxViewInfo::Check() const {
    return {.Rect = CheckRect,
            .State = CheckState,
            .ButtonState = CheckButtonState,
            .Glyphs = {CheckGlyph.Get(), CheckGlyphCount},
            .FrameStyle = CheckFrameStyle,
            .NativeStyle = IsNative(),
            .AddedPainter = AddedPainter,
            .BorderColor = BorderColor,
            .Designing = IsDesigning,
            .Focused = Focused,
            .NullStyle = NullDisplayStyle};
}

void TqvCustomCheckBoxViewInfo::DoPaint(TCanvas& canvas) const {
    DrawBackgroundKind(canvas, Bounds);
    DrawEditCheck(canvas, Check());
    if (HasCaption() && !TextRect.IsEmpty()) {
        const InScope font(canvas.Font, TextFont());
        kwv::DrawText(canvas, Text, TextRect, CaptionFlags, !IsCaptionEtched());
    }
    if (!FocusFrame.IsEmpty())
        canvas.DrawFocusRect(FocusFrame);
}

void TqvCustomCheckBoxViewInfo::SaveLastState() {
    TqvCustomTextEditViewInfo::SaveLastState();
    PreviousCheckButtonState = CheckButtonState;
}

void TqvCustomCheckBoxViewInfo::Assign(const TqvContainerViewInfo& source) {
    if (const auto* const other = dynamic_cast<const TqvCustomCheckBoxViewInfo*>(&source)) {
        CheckState = other->CheckState;
        CheckButtonState = other->CheckButtonState;
    }
    TqvCustomTextEditViewInfo::Assign(source);
}

void TqvCustomCheckBoxViewInfo::Offset(int dx, int dy) {
    TqvCustomTextEditViewInfo::Offset(dx, dy);
    CheckRect = CheckRect.MovedBy(dx, dy);
    FocusFrame = FocusFrame.MovedBy(dx, dy);
}

bool TqvCustomCheckBoxViewInfo::HasOtherCheckThan(const TqvContainerViewInfo* previous) const {
    const auto* const old = dynamic_cast<const TqvCustomCheckBoxViewInfo*>(previous);
    return old && (CheckState != old->CheckState || CheckButtonState != old->CheckButtonState);
}

QRegion TqvCustomCheckBoxViewInfo::UpdateRegion(const TqvContainerViewInfo& previous) const {
    const QRegion changed = TqvCustomTextEditViewInfo::UpdateRegion(previous);
    return HasOtherCheckThan(&previous) ? changed + CheckRect.ToQt() : changed;
}

bool TqvCustomCheckBoxViewInfo::RepaintEx(TWinControl& control, const TRect& inner_edit,
                                          const TqvCustomEditViewInfo* previous) const {
    const bool has_changed = TqvCustomTextEditViewInfo::RepaintEx(control, inner_edit, previous);
    if (!HasOtherCheckThan(previous))
        return has_changed;
    control.InvalidateRect(CheckRect.MovedBy(Origin), EraseOnInvalidate);
    return true;
}

// --- The layout

void TqvCustomCheckBoxViewData::EditValueToDrawValue(TCanvas&, const Variant& value, TqvCustomEditViewInfo& info) {
    static_cast<TqvCustomCheckBoxViewInfo&>(info).CheckState =
        PreviewMode ? TqvCheckBoxState::Checked : Properties().GetCheckState(value);
}

void TqvCustomCheckBoxViewData::ComputeLayout(TCanvas& canvas, const TRect& bounds, const EditMouse& mouse,
                                              TqvCustomEditViewInfo& info) {
    TqvCustomEditViewData::ComputeLayout(canvas, bounds, mouse, info);
    auto& box = static_cast<TqvCustomCheckBoxViewInfo&>(info);
    box.Text = Edit ? Edit->Caption() : QString();
    box.CaptionFlags = GetCaptionTextFlags();
    box.CaptionColorFixed = Style().IsStyleValueAssigned(csvTextColor) || box.GetEditColors().Text != clDefault;
    DescribeCheck(box);
    box.CheckRect = CalculateCheckRect(box);
    box.TextRect = CalculateCaptionRect(box);
    box.CheckButtonState = CalculateButtonState(mouse, box);
    box.FocusFrame = Focused ? CalculateFocusFrame(canvas, box) : TRect();
    if (IsCell() && box.CheckFrameStyle == TqvEditBorderStyle::Single) {
        const bool is_highlighted = box.CheckButtonState == TqvButtonState::Hot || (IsDesigning && Enabled);
        box.BorderColor = is_highlighted ? clHighlight : clBtnShadow;
    }
}

CanvasTextFlags TqvCustomCheckBoxViewData::GetCaptionTextFlags() const {
    using enum CanvasTextFlag;
    const CanvasTextFlags across = ShowPrefix | (HorzAlignment == Alignment::Center ? CenterHorz : Left);
    if (!Properties().MultiLine())
        return across | SingleLine | CenterVert;
    return across | WordWrap | NoClip | (IsCell() ? CenterVert : Top);
}

void TqvCustomCheckBoxViewData::DescribeCheck(TqvCustomCheckBoxViewInfo& box) const {
    const TqvCustomCheckBoxProperties& properties = Properties();
    const bool is_aligned = !IsCell() || properties.UseAlignmentWhenInplace() || !box.Text.isEmpty();
    box.CheckAlignment = is_aligned ? HorzAlignment : Alignment::Center;

    // The style of a state that names no border has highlighted that of the normal style already.
    const TqvCustomEditStyle& style = Style().IsStyleValueAssigned(csvBorderStyle) ? Style() : Style().Root();
    box.CheckFrameStyle = box.HotTrackKind == TqvHotTrackKind::Highlighted ? GetRaisedBorderStyle(style.BorderStyle())
                                                                           : style.BorderStyle();
    box.CheckGlyph = properties.Glyph().IsEmpty() ? nullptr : &properties.Glyph();
    box.CheckGlyphCount = properties.GlyphCount();
    box.CheckInset = GetEditCheckInset(box.Check());
    box.NullDisplayStyle = properties.NullStyle();
}

TRect TqvCustomCheckBoxViewData::CalculateCheckRect(const TqvCustomCheckBoxViewInfo& box) const {
    TRect area = box.ClientRect;
    if (!IsCell())
        area = area.Inflated(-Margin, -Margin);
    else if (box.CheckAlignment == Alignment::Left)
        area.Left += Margin;
    else if (box.CheckAlignment == Alignment::Right)
        area.Right -= Margin;

    const TSize size = GetEditCheckSize(box.Check());
    const int width = std::min(size.Width, area.Width());
    return RectFromBounds(area.Left + AlignedStart(box.CheckAlignment, area.Width(), width),
                          area.Top + AlignedStart(Alignment::Center, area.Height(), size.Height), width, size.Height);
}

TRect TqvCustomCheckBoxViewData::CalculateCaptionRect(const TqvCustomCheckBoxViewInfo& box) const {
    if (box.CheckRect.Width() >= box.ClientRect.Width())
        return {};
    const TRect& offsets = ContentParams.ContentOffsets;
    const TRect margins =
        IsCell() ? TRect{Margin, offsets.Top, Margin, offsets.Bottom} : TRect{Margin, Margin - 1, Margin, Margin};
    TRect rect = RectInsideMargins(box.ClientRect, margins);
    if (box.CheckAlignment == Alignment::Left)
        rect.Left = box.CheckRect.Right + CaptionGap;
    else if (box.CheckAlignment == Alignment::Right)
        rect.Right = box.CheckRect.Left - CaptionGap;
    return box.IsCaptionEtched() ? InflateRectEdges(rect, 0, 0, 1, 1) : rect;
}

// A press that has left the box doesn't hold it down again when it comes back.
TqvButtonState TqvCustomCheckBoxViewData::CalculateButtonState(const EditMouse& mouse,
                                                               const TqvCustomCheckBoxViewInfo& box) const {
    using enum TqvButtonState;
    if (!Enabled)
        return Disabled;
    if (SpaceKeyDown)
        return Pressed;
    if (IsDesigning || !box.BorderRect.Contains(mouse.At))
        return Normal;
    if (!(mouse.Held & AnyButton))
        return Hot;
    const bool holds = mouse.Button == MouseButton::Left || box.CheckButtonState == Pressed;
    return holds && mouse.Held.testFlag(Shift::Left) ? Pressed : Normal;
}

TRect TqvCustomCheckBoxViewData::CalculateFocusFrame(TCanvas& canvas, const TqvCustomCheckBoxViewInfo& box) const {
    if (IsCell()) {
        const bool is_wanted = box.PaintOptions.testFlag(TqvEditPaintOption::ShowFocusRect);
        return is_wanted && box.CheckAlignment == Alignment::Center ? box.ClientRect.Inflated(-1, -1) : TRect();
    }
    if (!box.HasCaption())
        return {};
    const TRect text = Properties().FullFocusRect() ? box.TextRect : CaptionExtent(canvas, box, box.Text, box.TextRect);
    TRect limits = box.TextRect.Inflated(1, 1);
    limits.Right = std::min(limits.Right, box.BorderRect.Right - 1);
    return InflateRectEdges(text, 1, 1, 1, 2).Intersected(limits);
}

// --- The size. Check and caption count as frame, since no value makes them larger.

EditFrameSize TqvCustomCheckBoxViewData::CalculateFrameSize(TCanvas& canvas, const Variant& value,
                                                            const TqvEditSizeProperties& limits,
                                                            const TqvCustomEditViewInfo& info) {
    const auto& box = static_cast<const TqvCustomCheckBoxViewInfo&>(info);
    const TSize check = GetEditCheckSize(box.Check());
    const int beside_caption = box.Bounds.Width() - box.TextRect.Width();
    const int room = limits.Width >= 0 && !IsCell() ? limits.Width - beside_caption : UnlimitedExtent;
    const TRect caption = CaptionExtent(canvas, box, box.HasCaption() ? box.Text : u"Gg"_s, {0, 0, room, 0});

    EditFrameSize size = TqvCustomEditViewData::CalculateFrameSize(canvas, value, limits, info);
    if (IsCell()) {
        size.Frame.Width += box.HasCaption() ? caption.Width() + beside_caption : check.Width + 2 * Margin;
        size.Frame.Height += std::max(check.Height + 2 * (1 - box.CheckInset), FontHeight(box.PreparedFont()));
    } else {
        size.Frame.Width += check.Width;
        size.Frame.Height += std::max(check.Height + 2 * Margin, caption.Height());
    }
    return size;
}

}  // namespace kwv
