// The layout of an editor without its buttons: state, frame, colours and extents.
#include "library/editors/view/edit_view_data.h"

#include "library/base/geometry.h"
#include "library/editors/control/custom_edit.h"
#include "library/editors/view/edit_drawing.h"
#include "library/editors/view/edit_metrics.h"

namespace kwv {

namespace {

using State = TqvContainerStateItem;

// The margin that a transparent or a native border takes on each side, however much of it is drawn.
constexpr int BorderMargin = 2;
constexpr TRect BorderMargins{BorderMargin, BorderMargin, BorderMargin, BorderMargin};

bool IsPlainLine(TqvEditBorderStyle style) {
    return style == TqvEditBorderStyle::UltraFlat || style == TqvEditBorderStyle::Office11;
}

TqvEditPopupBorderStyle PopupBorderOf(TqvLookAndFeelKind kind) {
    using enum TqvEditPopupBorderStyle;
    constexpr std::array Styles = {Flat, Frame3D, Single, Single};
    return Styles[std::size_t(kind)];
}

TqvEditPopupBorderStyle PopupBorderOf(TqvEditBorderStyle border) {
    using enum TqvEditPopupBorderStyle;
    constexpr std::array Styles = {Flat, Single, Single, Flat, Single, Single, Single};
    return Styles[std::size_t(border)];
}

}  // namespace

TqvCustomEditViewData::TqvCustomEditViewData(TqvCustomEditProperties& properties, TqvCustomEditStyle& style,
                                             EditPlacement placement)
    : properties_(properties), style_(&style), placement_(placement) {}

TqvCustomEditViewData::~TqvCustomEditViewData() = default;

void TqvCustomEditViewData::InitializeFromProperties() {
    VisibleButtonCount = properties_.Buttons().VisibleButtonCount();
    FormatsValues = !properties_.UsesDataDisplayText(EditFocus::Unfocused);
    HorzAlignment = properties_.Alignment().Horz();
    VertAlignment = properties_.Alignment().Vert();
    NativeStyle = IsNativeStyle(style_->LookAndFeel());
    ContentParams = GetContentParams();
}

TqvEditContentParams TqvCustomEditViewData::GetContentParams() const {
    constexpr int HorizontalMargins = 3;
    TqvEditContentParams params;
    params.ContentOffsets = GetDefaultContentOffsets();
    params.SizeCorrection = {HorizontalMargins - params.ContentOffsets.Left - params.ContentOffsets.Right,
                             NativeStyle ? GetInnerEditHeightCorrection(properties_, placement_) : 0};
    return params;
}

TRect TqvCustomEditViewData::GetDefaultContentOffsets() const { return {1, 1, 1, IsInplace() ? 1 : 3}; }

QString TqvCustomEditViewData::ComposeDisplayText(const Variant& value) const {
    QString text = GetDisplayTextOfValue(value);
    OnGetDisplayText(*this, text);
    return text;
}

TFont TqvCustomEditViewData::VisibleFont() const { return style_->DisplayFont(); }

bool TqvCustomEditViewData::IsActive() const { return state_.testAnyFlags(State::Active | State::Hot); }
bool TqvCustomEditViewData::FocusedForDisplay() const {
    return Edit ? Edit->FocusForValueConversion() == EditFocus::Focused : Focused;
}
int TqvCustomEditViewData::GetPressedButtonIndex() const { return Edit ? Edit->PressedButtonIndex() : -1; }
bool TqvCustomEditViewData::HasShadow() const { return !NativeStyle && style_->Shadow(); }

bool TqvCustomEditViewData::IsNativeStyle(const TqvLookAndFeel& look_and_feel) const {
    return look_and_feel.NativeStyle() && VisualStyleFor(StyleClass::Edit);
}

TqvEditPaintOptions TqvCustomEditViewData::GetPaintFlags() const {
    TqvEditPaintOptions flags = PaintFlags;
    if (!ContentParams.ExternalBorderRect.IsEmpty())
        flags |= TqvEditPaintOption::ExternalBorder;
    if (ContentParams.ContentOptions & TqvEditContentOption::ShowFocusRectWhenInplace)
        flags |= TqvEditPaintOption::ShowFocusRect;
    return flags;
}

// --- The layout

void TqvCustomEditViewData::ComputeLayout(TCanvas& canvas, const TRect& bounds, const EditMouse& given_mouse,
                                          TqvCustomEditViewInfo& info) {
    EditMouse mouse = given_mouse;
    mouse.Held &= AnyButton | Shift::Double;
    bounds_ = bounds;

    // A border that has become thinner may no longer lie below the mouse.
    const int width_before = GetContainerBorderWidth(info.BorderStyle);
    CalculateStateAndBorder(bounds, mouse, info);
    if (!IsInplace() && !NativeStyle && info.BorderWidth < width_before)
        CalculateStateAndBorder(bounds, mouse, info);

    DescribeEditor(info);
    CalculateFrame(info);
    CalculateColors(info);
    CalculateButtonViewInfos(canvas, bounds, mouse, info);
    info.ClientRect = RectInsideMargins(bounds, GetClientExtent(canvas, info));
    info.InnerEditRect = InnerEdit ? InnerEdit->BoundsRect() : info.ClientRect;
    info.PopupBorderStyle = GetPopupBorderStyle(info);
}

// The state comes first: an editor reads it from its view info to choose the style, which decides on the rest.
void TqvCustomEditViewData::CalculateStateAndBorder(const TRect& bounds, const EditMouse& mouse,
                                                    TqvCustomEditViewInfo& info) {
    info.State = state_ = GetContainerState(bounds, mouse);
    info.AddedPainter = style_->LookAndFeel().AddedPainter();
    if (IsInplace() || IsDesigning || !style_->HotTrack())
        info.HotTrackKind = TqvHotTrackKind::Off;
    else
        info.HotTrackKind = IsActive() ? TqvHotTrackKind::Highlighted : TqvHotTrackKind::Normal;
    if (Edit)
        style_ = &static_cast<TqvCustomEditStyle&>(Edit->GetActiveStyle());
    info.BorderStyle = IsInplace() || !NativeStyle ? GetEffectiveBorderStyle() : style_->Root().BorderStyle();
    info.BorderWidth = GetContainerBorderWidth(info.BorderStyle);
}

TqvContainerState TqvCustomEditViewData::GetContainerState(const TRect& bounds, const EditMouse& mouse) const {
    if (!Enabled)
        return State::Disabled;
    if (IsDesigning)
        return State::Normal;
    TqvContainerState state = Focused ? State::Active : State::Normal;
    const TRect hot_area = Edit ? Edit->GetHotTrackBounds() : RectInsideMargins(bounds, InplaceBorderExtent);
    if (hot_area.Contains(mouse.At) && (!(mouse.Held & AnyButton) || (Edit && Edit->MouseCapture())))
        state |= State::Hot;
    return state;
}

void TqvCustomEditViewData::DescribeEditor(TqvCustomEditViewInfo& info) const {
    if (info.Properties != &properties_)
        info.Properties = &properties_;
    info.Enabled = Enabled;
    info.Focused = Focused;
    info.IsSelected = IsSelected;
    info.IsInplace = IsInplace();
    info.IsDesigning = IsDesigning;
    info.IsPaintCopy = Edit && Edit->IsPaintCopy();
    info.IsContainerInnerControl = dynamic_cast<const IqvContainerInnerControl*>(Edit) != nullptr;
    info.IsInnerEditVisible = InnerEdit && InnerEdit->Visible();
    info.EraseOnInvalidate = Edit && (Edit->IsTransparent() || Edit->HasParentBackground());
    info.PaintOptions = GetPaintFlags();
    info.Font = VisibleFont();
}

void TqvCustomEditViewData::CalculateFrame(TqvCustomEditViewInfo& info) const {
    info.Bounds = bounds_;
    info.BorderRect = RectInsideMargins(bounds_, GetBorderExtent());
    info.HasContentOffsets = InplaceBorderExtent != TRect{};
    info.Edges = style_->Edges();
    info.Shadow = !IsInplace() && HasShadow();
    info.NativePart.reset();
    if (NativeStyle)
        info.NativePart = StylePart{StyleClass::Edit, 1, GetNativeEditState()};
    if (!IsInplace())
        info.BorderColor = GetBorderColor();
}

int TqvCustomEditViewData::GetNativeEditState() const {
    if (!Enabled)
        return NativeEditState::Disabled;
    if (state_ & State::Hot)
        return NativeEditState::Hot;
    if (Focused)
        return NativeEditState::Focused;
    return ReadOnly ? NativeEditState::ReadOnly : NativeEditState::Normal;
}

TqvEditBorderStyle TqvCustomEditViewData::GetEffectiveBorderStyle() const {
    if (IsInplace())
        return TqvEditBorderStyle::None;
    return GetDrawnBorderStyle(style_->BorderStyle(), style_->LookAndFeel().AddedPainter());
}

TqvEditPopupBorderStyle TqvCustomEditViewData::GetPopupBorderStyle(const TqvCustomEditViewInfo& info) const {
    if (info.AddedPainter)
        return TqvEditPopupBorderStyle::Single;
    const TqvEditPopupBorderStyle chosen = style_->PopupBorderStyle();
    if (chosen != TqvEditPopupBorderStyle::Default || !Edit)
        return chosen;
    const TqvEditBorderStyle border = style_->BorderStyle();
    if (!IsInplace() && (border != TqvEditBorderStyle::None || info.ButtonCount() == 0))
        return PopupBorderOf(border);
    return PopupBorderOf(ButtonStyleToLookAndFeelKind(info, *style_));
}

// --- Colours

void TqvCustomEditViewData::CalculateColors(TqvCustomEditViewInfo& info) const {
    const ContainerColors own = info.GetEditColors();
    info.TextColor = own.Text == clDefault ? style_->TextColor() : own.Text;

    TColor background = style_->Color();
    if (!Edit || !Edit->DefaultParentColor()) {
        constexpr int BackgroundPart = 3;
        if (own.Background != clDefault)
            background = own.Background;
        else if (NativeStyle && !Enabled && !style_->IsStyleValueAssigned(csvColor))
            background = ColorOr({StyleClass::Edit, BackgroundPart, info.NativeState()}, StyleColor::Fill, background);
    }
    info.SetBackgroundColor(background);
}

TColor TqvCustomEditViewData::GetBorderColor() const {
    const TqvEditBorderStyle border = style_->BorderStyle();
    const bool is_active = (state_ & State::Active) || ((state_ & State::Hot) && style_->HotTrack());
    if (const TqvCustomLookAndFeelPainter* const painter = style_->LookAndFeel().AddedPainter())
        if (const TColor color = painter->ContainerBorderColor(is_active); color != clDefault)
            return color;
    if (!IsPlainLine(border))
        return style_->BorderColor();
    return is_active || (IsDesigning && Enabled) ? GetEditHighlightColor(border == TqvEditBorderStyle::Office11)
                                                 : clBtnShadow;
}

// --- Extents

TRect TqvCustomEditViewData::GetEdgesExtent(int width) const {
    const TqvBorders edges = style_->Edges();
    const auto at = [&](Sides side) { return edges & side ? width : 0; };
    return {at(Sides::Left), at(Sides::Top), at(Sides::Right), at(Sides::Bottom)};
}

TRect TqvCustomEditViewData::GetBorderExtent() const {
    if (IsInplace())
        return InplaceBorderExtent;
    TRect extent;
    if (style_->TransparentBorder())
        extent = BorderMargins;
    else if (!style_->CanHaveBorder() || (NativeStyle && style_->Root().BorderStyle() == TqvEditBorderStyle::None))
        extent = {};
    else
        extent = NativeStyle ? BorderMargins : GetEdgesExtent(GetContainerBorderWidth(GetEffectiveBorderStyle()));
    if (HasShadow()) {
        extent.Right += ContainerShadowWidth;
        extent.Bottom += ContainerShadowWidth;
    }
    return extent;
}

TRect TqvCustomEditViewData::GetStyleBorderExtent() const {
    if (!style_->CanHaveBorder())
        return {};
    return GetEdgesExtent(style_->TransparentBorder() ? BorderMargin
                                                      : GetContainerBorderWidth(GetEffectiveBorderStyle()));
}

TRect TqvCustomEditViewData::GetNativeBorderExtent() const {
    if (IsInplace())
        return InplaceBorderExtent;
    VisualStyleEngine* const engine = NativeStyle ? VisualStyleFor(StyleClass::Edit) : nullptr;
    if (!engine)
        return GetBorderExtent();
    if (style_->Root().BorderStyle() != TqvEditBorderStyle::None)
        return InsetsOf(*engine, {StyleClass::Edit, 1, NativeEditState::Normal});
    return style_->TransparentBorder() ? BorderMargins : TRect{};
}

TRect TqvCustomEditViewData::GetClientExtent(TCanvas&, const TqvCustomEditViewInfo& info) const {
    TRect extent = GetBorderExtent();
    if (properties_.ButtonsLayoutKind() != TqvEditButtonsLayout::Normal && info.ButtonCount() > 0) {
        const TRect around_buttons = GetNativeBorderExtent();
        extent.Left = around_buttons.Left;
        extent.Right = around_buttons.Right;
    }
    if (HScrollBar)
        extent.Bottom += HScrollBar->Height();
    if (VScrollBar)
        extent.Right += VScrollBar->Width();
    for (int i = 0; i < info.ButtonCount(); ++i) {
        const TqvEditButtonViewInfo& button = info.Button(i);
        if (button.ButtonBounds.IsEmpty())  // The others have left it no room.
            continue;
        if (button.AtLeft)
            extent.Left = std::max(extent.Left, button.ButtonBounds.Right - info.Bounds.Left);
        else
            extent.Right = std::max(extent.Right, info.Bounds.Right - button.ButtonBounds.Left);
    }
    return extent;
}

}  // namespace kwv
