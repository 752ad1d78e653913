// Where the buttons of an editor stand, and which of them the mouse makes hot or presses.
//
// Buttons are placed from the last to the first, each cutting its width off one end of the room that is left. So those
// at the right read in the order of their collection, and those at the left in the reverse order.
#include "library/base/geometry.h"
#include "library/editors/description/edit_properties.h"
#include "library/editors/description/edit_style.h"
#include "library/editors/view/edit_drawing.h"
#include "library/editors/view/edit_metrics.h"
#include "library/editors/view/edit_view_data.h"
#include "library/foundation/controls/input.h"

namespace kwv {

namespace {

// The buttons at one side of an editor. The outermost was placed first.
struct ButtonGroup {
    TqvEditButtonViewInfo* Outermost = nullptr;
    TqvEditButtonViewInfo* Innermost = nullptr;
};

// Stretched groups touch each other, and together count as one at the right.
void MarkGroupEnds(TqvCustomEditViewInfo& info, bool stretched) {
    ButtonGroup left, right;
    for (int i = info.ButtonCount() - 1; i >= 0; --i) {
        TqvEditButtonViewInfo& button = info.Button(i);
        if (!button.ButtonBounds.IsEmpty()) {
            ButtonGroup& group = button.AtLeft ? left : right;
            group = {group.Outermost ? group.Outermost : &button, &button};
        }
        if (stretched)
            button.AtLeft = false;
    }
    const bool groups_touch = stretched && left.Outermost && right.Outermost;
    if (left.Outermost) {
        left.Outermost->IsLeftEnd = true;
        left.Innermost->IsRightEnd = !groups_touch;
    }
    if (right.Outermost) {
        right.Innermost->IsLeftEnd = !groups_touch;
        right.Outermost->IsRightEnd = true;
    }
}

// The button grows towards the middle, and pushes those of its group that stand there.
void WidenButton(TqvCustomEditViewInfo& info, TqvEditButtonViewInfo& widened, int by) {
    TRect& bounds = widened.ButtonBounds;
    for (int i = 0; i < info.ButtonCount(); ++i) {
        TqvEditButtonViewInfo& other = info.Button(i);
        const bool is_in_the_way =
            widened.AtLeft ? other.ButtonBounds.Left >= bounds.Right : other.ButtonBounds.Right <= bounds.Left;
        if (other.AtLeft == widened.AtLeft && is_in_the_way)
            other.ShownRect = other.ButtonBounds = other.ButtonBounds.MovedBy(widened.AtLeft ? by : -by, 0);
    }
    if (widened.AtLeft)
        bounds.Right += by;
    else
        bounds.Left -= by;
    widened.ShownRect = bounds;
}

}  // namespace

void TqvCustomEditViewData::CalculateButtonViewInfos(TCanvas& canvas, const TRect& bounds, const EditMouse& mouse,
                                                     TqvCustomEditViewInfo& info) {
    info.SetButtonCount(ShowsButtons() ? std::min(VisibleButtonCount, properties_.Buttons().VisibleButtonCount()) : 0);
    if (info.ButtonCount() > 0)
        PlaceButtons(canvas, bounds, info);
    CalculateButtonStates(mouse, info);
}

bool TqvCustomEditViewData::ShowsButtons() const {
    if (VisibleButtonCount <= 0)
        return false;
    switch (style_->ButtonTransparency()) {
        case TqvEditButtonTransparency::HideInactive: return state_.testFlag(TqvContainerStateItem::Active);
        case TqvEditButtonTransparency::HideUnselected: return IsActive();
        default: return true;
    }
}

TqvEditButtonStyle TqvCustomEditViewData::GetEffectiveButtonStyle() const {
    using enum TqvEditButtonStyle;
    if (const TqvEditButtonStyle chosen = style_->ButtonStyle(); chosen != Default)
        return chosen;
    if (IsInplace() || (style_->BorderStyle() == TqvEditBorderStyle::None && !style_->HotTrack()))
        return ButtonStyleOf(style_->LookAndFeel().Kind());
    constexpr std::array ByBorderStyle = {Simple, HotFlat, ThreeD, Flat, ThreeD, UltraFlat, Office11};
    return ByBorderStyle[std::size_t(style_->BorderStyle())];
}

// --- Bounds

void TqvCustomEditViewData::PlaceButtons(TCanvas& canvas, const TRect& bounds, TqvCustomEditViewInfo& info) {
    const TqvEditButtons& buttons = properties_.Buttons();
    for (int i = 0, index = 0; index < info.ButtonCount(); ++i)
        if (buttons[i].Visible())
            info.Button(index++).ButtonIndex = i;

    const bool covers_border = !IsInplace() && NativeStyle && HasComboButton(info);
    TRect room = covers_border ? bounds : RectInsideMargins(bounds, GetNativeBorderExtent());
    const int whole_width = room.Width();
    for (int index = info.ButtonCount() - 1; index >= 0; --index) {
        if (info.Button(index).ButtonIndex >= buttons.Count())  // A handler has taken it away.
            return info.SetButtonCount(0);
        CalculateButtonViewInfo(canvas, info, room, index);
    }
    StretchButtons(info, whole_width, room.Width());
    MarkGroupEnds(info, StretchesButtons());
}

bool TqvCustomEditViewData::HasComboButton(const TqvCustomEditViewInfo& info) const {
    return info.ButtonCount() == 1 &&
           properties_.Buttons()[info.Button(0).ButtonIndex].Kind() == TqvEditButtonKind::Down;
}

void TqvCustomEditViewData::CalculateButtonViewInfo(TCanvas& canvas, TqvCustomEditViewInfo& info, TRect& room,
                                                    int index) {
    TqvEditButtonViewInfo& view = info.Button(index);
    TqvEditButton& button = properties_.Buttons()[view.ButtonIndex];
    view.ButtonKind = button.Kind();
    view.IsDefault = button.Default();
    view.HintText = button.Hint();
    view.ContentAlign = button.ContentAlignment();
    if (view.ButtonKind == TqvEditButtonKind::Glyph)
        view.Glyph = &button.Glyph();
    if (view.ButtonKind == TqvEditButtonKind::Text) {
        view.CaptionText = button.Caption();
        view.ShownCaption = button.VisibleCaption();
        view.CaptionColor = info.AddedPainter ? info.AddedPainter->EditorButtonCaptionColor() : clDefault;
        if (view.CaptionColor == clDefault)
            view.CaptionColor = button.TextColor();
    }

    const TqvEditButtonTransparency transparency = style_->ButtonTransparency();
    view.DrawStyle = GetEffectiveButtonStyle();
    view.BackColor = info.BackgroundColor;
    view.NoBackground = transparency == TqvEditButtonTransparency::Always ||
                        (transparency == TqvEditButtonTransparency::Inactive && !IsActive());
    view.UseGradient = style_->GradientButtons();
    view.EraseOnInvalidate = info.EraseOnInvalidate;
    view.IsComboButton = HasComboButton(info);
    view.Themed = info.IsNative() && VisualStyleFor(view.ThemeClass());

    view.InPlace = IsInplace();
    view.AtLeft = button.LeftAlignment();
    view.IsLeftEnd = view.IsRightEnd = false;
    view.CanStretch = button.Stretchable();
    view.SetWidth = button.Width();
    if (view.SetWidth == 0)
        OnGetDefaultButtonWidth(*this, index, view.SetWidth);
    CalculateButtonBounds(canvas, info, room, index);
}

void TqvCustomEditViewData::CalculateButtonBounds(TCanvas&, TqvCustomEditViewInfo& info, TRect& room, int index) {
    TqvEditButtonViewInfo& button = info.Button(index);
    button.ButtonBounds = button.ShownRect = {};
    if (room.IsEmpty())
        return;
    const int width = CalculateEditButtonWidth(info.PreparedFont(), button);
    const int left = button.AtLeft ? room.Left : room.Right - width;
    button.ButtonBounds = {left, room.Top, left + width, room.Bottom};
    button.ShownRect = button.ButtonBounds.Intersected(room);
    if (button.AtLeft)
        room.Left += button.ShownRect.Width();
    else
        room.Right -= button.ShownRect.Width();
}

bool TqvCustomEditViewData::StretchesButtons() const {
    const TqvEditButtonsLayout layout = properties_.ButtonsLayoutKind();
    if (IsInplace())
        return layout != TqvEditButtonsLayout::Normal && bounds_.Right < UnlimitedExtent;
    return layout == TqvEditButtonsLayout::ButtonsOnly;
}

// Each button grows in proportion to its width. The first one gets what rounding leaves over.
void TqvCustomEditViewData::StretchButtons(TqvCustomEditViewInfo& info, int whole_width, int remaining) {
    if (!StretchesButtons() || remaining <= 0)
        return;
    const auto wants_to_stretch = [&](int index) {
        return info.Button(index).CanStretch && !IsButtonWidthFixed(index);
    };
    int first = -1;
    int widths = 0;
    for (int index = info.ButtonCount() - 1; index >= 0; --index)
        if (wants_to_stretch(index)) {
            first = index;
            widths += info.Button(index).ButtonBounds.Width();
        }
    const bool all_must = first < 0;
    if (all_must) {
        first = 0;
        widths = whole_width - remaining;
    }
    if (widths <= 0)
        return;

    int rest = remaining;
    for (int index = info.ButtonCount() - 1; index >= first; --index) {
        if (!all_must && !wants_to_stretch(index))
            continue;
        TqvEditButtonViewInfo& button = info.Button(index);
        const int share = index == first ? rest : int(std::int64_t{button.ButtonBounds.Width()} * remaining / widths);
        WidenButton(info, button, share);
        rest -= share;
    }
}

// --- States

void TqvCustomEditViewData::CalculateButtonStates(const EditMouse& mouse, TqvCustomEditViewInfo& info) const {
    const int pressed_before = mouse.Button == MouseButton::None ? -1 : info.PressedButton;
    info.PressedButton = info.HotButton = -1;
    info.HasPressed = false;
    for (int index = 0; index < info.ButtonCount(); ++index) {
        TqvEditButtonViewInfo& button = info.Button(index);
        button.State = Enabled && IsButtonEnabled(info, index) ? FollowMouse(mouse, pressed_before, info, index)
                                                               : TqvEditButtonState::Disabled;
        if (button.State == TqvEditButtonState::Pressed)
            info.PressedButton = index;
        else if (button.State == TqvEditButtonState::Hot)
            info.HotButton = index;
        info.OnGetButtonState(info, index, button.State);
        CalculateButtonNativeInfo(button);
    }
}

bool TqvCustomEditViewData::IsButtonEnabled(const TqvCustomEditViewInfo& info, int index) const {
    const TqvEditButtons& buttons = properties_.Buttons();
    const int place = info.Button(index).ButtonIndex;
    return place < buttons.Count() && buttons[place].Enabled();  // A handler may have taken it away.
}

// The next state of an enabled button. It is pressed while the left mouse button, which went down on it, is on it.
TqvEditButtonState TqvCustomEditViewData::FollowMouse(const EditMouse& mouse, int pressed_before,
                                                      TqvCustomEditViewInfo& info, int index) const {
    using enum TqvEditButtonState;
    if (IsButtonPressed(info, index)) {
        info.HasPressed = true;
        return Pressed;
    }
    const TqvEditButtonViewInfo& button = info.Button(index);
    if (IsDesigning || !button.ShownRect.Contains(mouse.At))
        return Normal;
    if (!(mouse.Held & AnyButton))
        return Hot;

    const bool is_left_held = mouse.Held.testFlag(Shift::Left);
    const bool is_only_left_held = IsLeftButtonOnly(mouse.Held, true);
    const bool goes_down = mouse.Button == MouseButton::Left && is_only_left_held;
    const bool stays_down = button.State == Pressed && is_left_held;
    const bool comes_back =
        mouse.Button == MouseButton::None && is_left_held && button.State == Normal && index == GetPressedButtonIndex();
    if (goes_down || stays_down || comes_back)
        info.HasPressed = true;
    const bool is_pressed = stays_down || (is_only_left_held && index == pressed_before) ||
                            ((goes_down || comes_back) && CanPressButton(info, index));
    return is_pressed ? Pressed : Normal;
}

void TqvCustomEditViewData::CalculateButtonNativeInfo(TqvEditButtonViewInfo& button) const {
    constexpr int PlainPart = 1, RightArrowPart = 6, LeftArrowPart = 7;
    button.ThemePart.reset();
    button.ThemePartTransparent = false;
    VisualStyleEngine* const engine = button.Themed ? VisualStyleFor(button.ThemeClass()) : nullptr;
    if (!engine)
        return;
    const bool covers_border = button.IsComboButton && !IsInplace();
    const int part = !covers_border ? PlainPart : button.AtLeft ? LeftArrowPart : RightArrowPart;
    button.ThemePart = StylePart{button.ThemeClass(), part, StateIn(PlainStates, ToPainterState(button.State))};
    button.ThemePartTransparent = engine->IsPartlyTransparent(*button.ThemePart);
}

}  // namespace kwv
