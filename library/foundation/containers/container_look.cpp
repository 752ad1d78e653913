// What a container looks like in its present state: how wide its frame is, the shape of its window, its colours.
#include "library/foundation/containers/container.h"

#include "library/base/geometry.h"
#include "library/foundation/drawing/color_mixing.h"
#include "library/foundation/drawing/color_schemes.h"
#include "platform/windows/enabled_in_effect.h"

namespace kwv {

using enum TqvContainerStateItem;

// --- frame

bool TqvContainer::IsNativeStyle() const {
    return Style().LookAndFeel().NativeStyle() && VisualStyleFor(GetNativePart().Class);
}

StylePart TqvContainer::GetNativePart() const {
    const TqvContainerState state = view_info_->State;
    const int number = state & Disabled ? 4 : IsReadOnly() ? 6 : state & Active ? 5 : state & Hot ? 2 : 1;
    return {StyleClass::Edit, 1, number};
}

bool TqvContainer::HasNativeFrame() const {
    return view_info_->NativePart && view_info_->BorderStyle != TqvContainerBorderStyle::None;
}

bool TqvContainer::HasShadow() const { return GetActiveStyle().Shadow() && !IsNativeStyle(); }

// A transparent border has a margin that makes up for thinner frames: nothing moves when the frame changes.
TRect TqvContainer::GetBorderExtent() const {
    constexpr int Margin = 2;
    const auto frame_at = [this](Sides side) { return view_info_->Edges & side ? view_info_->BorderWidth : 0; };
    TRect extent;
    if (Style().TransparentBorder() || HasNativeFrame())
        extent = {Margin, Margin, Margin, Margin};
    else if (Style().CanHaveBorder())
        extent = {frame_at(Sides::Left), frame_at(Sides::Top), frame_at(Sides::Right), frame_at(Sides::Bottom)};
    if (view_info_->Shadow) {
        extent.Right += ContainerShadowWidth;
        extent.Bottom += ContainerShadowWidth;
    }
    return extent;
}

// --- shape

QRegion RegionWithShadow(const TRect& frame, const TRect& extent, const TRect& excluded) {
    const TRect shadow = frame.MovedBy(ContainerShadowWidth, ContainerShadowWidth);
    return QRegion(frame.ToQt()) + RectInsideMargins(shadow, extent).ToQt() - excluded.ToQt();
}

TRect TqvContainer::GetShadowBounds() const { return view_info_->FrameBounds(); }

TRect TqvContainer::GetHotTrackBounds() const {
    return IsInplace() || HasNativeFrame() ? view_info_->Bounds : GetShadowBounds();
}

bool TqvContainer::NeedsBoundsInWindowRegion() const { return !HasNativeFrame(); }

std::optional<QRegion> TqvContainer::CreateWindowRegion() const {
    if (view_info_->Shadow)
        return RegionWithShadow(GetShadowBounds(), GetShadowBoundsExtent());
    if (NeedsBoundsInWindowRegion())
        return GetShadowBounds().ToQt();
    return {};
}

void TqvContainer::UpdateWindowRegion() {
    if (const std::optional<QRegion> region = CreateWindowRegion())
        SetShape(*region);
    else
        ClearShape();
}

// --- colours

ContainerColors TqvContainer::GetSkinColors() const {
    const TqvCustomLookAndFeelPainter* const painter = Style().LookAndFeel().AddedPainter();
    if (!painter)
        return {};
    ContainerColors colors{painter->Color(PainterColor::Editor), painter->Color(PainterColor::EditorText)};
    if (ParentColor() || GetActiveStyle().IsStyleValueAssigned(csvColor))
        colors.Background = clDefault;
    // Letters for dark editors can't be read on a light form, on which a check box has its caption.
    const bool is_on_other_ground = colors.Background == clDefault && colors.Text != clDefault;
    if (GetActiveStyle().IsStyleValueAssigned(csvTextColor) ||
        (is_on_other_ground && !IsReadableOn(GetActiveStyle().Color(), colors.Text)))
        colors.Text = clDefault;
    return colors;
}

TColor TqvContainer::GetBackgroundColor() const {
    if (const TColor color = GetSkinColors().Background; color != clDefault)
        return color;
    const std::optional<StylePart>& part = view_info_->NativePart;
    if (part && !IsEnabledInEffect(*this) && !GetActiveStyle().IsStyleValueAssigned(csvColor))
        if (VisualStyleEngine* const engine = VisualStyleFor(part->Class))
            if (const std::optional<TColor> fill = engine->Color(*part, StyleColor::Fill))
                return *fill;
    return GetActiveStyle().Color();
}

TColor TqvContainer::GetBorderColor() const {
    const bool is_highlighted = view_info_->State & (Active | Hot) || (Is(ComponentState::Designing) && Enabled());
    if (const TqvCustomLookAndFeelPainter* const painter = view_info_->AddedPainter)
        if (const TColor color = painter->ContainerBorderColor(is_highlighted); color != clDefault)
            return color;
    const TqvContainerBorderStyle border = GetActiveStyle().BorderStyle();
    if (border < TqvContainerBorderStyle::UltraFlat)
        return GetActiveStyle().BorderColor();
    if (!is_highlighted)
        return clBtnShadow;
    return border == TqvContainerBorderStyle::Office11 ? Office11Color(Office11::HotBorder) : clHighlight;
}

void TqvContainer::Paint(TCanvas& canvas) {
    EnsureStateUpdated();
    view_info_->Paint(canvas);
}

}  // namespace kwv
