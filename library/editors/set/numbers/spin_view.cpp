#include "library/editors/set/numbers/spin_view.h"

#include "library/base/geometry.h"
#include "library/editors/set/numbers/spin_edit_properties.h"
#include "library/editors/view/edit_drawing.h"
#include "library/editors/view/edit_metrics.h"
#include "library/foundation/look/native_parts.h"

namespace kwv {

namespace {

using Position = TqvSpinEditButtonsPosition;

ArrowDirection DirectionOf(TqvSpinKind kind, Position position) {
    if (position == Position::Vert && !IsLarge(kind))
        return IsIncreasing(kind) ? ArrowDirection::Up : ArrowDirection::Down;
    return IsIncreasing(kind) ? ArrowDirection::Right : ArrowDirection::Left;
}

int NativePartOf(ArrowDirection direction) {
    switch (direction) {
        case ArrowDirection::Up: return 1;
        case ArrowDirection::Down: return 2;
        case ArrowDirection::Right: return 3;
        default: return 4;
    }
}

// Hot-flat neighbours share one line. These are the sides that a button leaves to the other one.
constexpr SideSet None = Sides::None, Left = Sides::Left, Top = Sides::Top, Right = Sides::Right;
// clang-format off
constexpr SideSet OpenSides[3][2][4] = {
    // two buttons    four buttons
    {{None, None},   {None,       None, Right, Left}},  // HorzLeftRight
    {{None, Left},   {Left,       Left, None,  Left}},  // HorzRight
    {{Top,  None},   {Left | Top, Left, None,  Left}},  // Vert
};
// clang-format on

// The order of the buttons in their collection isn't that on the screen.
void MarkGroupEnds(TqvCustomEditViewInfo& info) {
    for (int index = 0; index < info.ButtonCount(); ++index) {
        TqvEditButtonViewInfo& button = info.Button(index);
        button.IsLeftEnd = button.IsRightEnd = true;
        for (int other = 0; other < info.ButtonCount(); ++other) {
            if (info.Button(other).AtLeft != button.AtLeft)
                continue;
            button.IsLeftEnd &= info.Button(other).ButtonBounds.Left >= button.ButtonBounds.Left;
            button.IsRightEnd &= info.Button(other).ButtonBounds.Right <= button.ButtonBounds.Right;
        }
    }
}

}  // namespace

// --- layout

void TqvSpinEditViewData::InitializeFromProperties() {
    TqvCustomTextEditViewData::InitializeFromProperties();
    const TqvSpinEditButtons& buttons = static_cast<TqvCustomSpinEditProperties&>(Properties()).SpinButtons();
    metrics_.Position = buttons.Position();
    metrics_.HasFastButtons = buttons.ShowFastButtons();
}

void TqvSpinEditViewData::CalculateButtonViewInfos(TCanvas& canvas, const TRect& bounds, const EditMouse& mouse,
                                                   TqvCustomEditViewInfo& info) {
    static_cast<TqvSpinEditViewInfo&>(info).ButtonsPosition = metrics_.Position;
    TqvCustomTextEditViewData::CalculateButtonViewInfos(canvas, bounds, mouse, info);
    MarkGroupEnds(info);
}

// All buttons are laid out when the first one is asked for, which is the last of the collection.
void TqvSpinEditViewData::CalculateButtonBounds(TCanvas&, TqvCustomEditViewInfo& info, TRect& room, int index) {
    auto& spin_info = static_cast<TqvSpinEditViewInfo&>(info);
    TqvEditButtonViewInfo& button = info.Button(index);
    const TqvSpinKind kind = spin_info.KindOf(index);
    button.AtLeft = metrics_.Position == Position::HorzLeftRight && !IsIncreasing(kind);
    button.Themed = info.IsNative() && VisualStyleFor(StyleClass::Spin);
    if (index == info.ButtonCount() - 1) {
        CalculateSpinButtonWidths(spin_info, button);
        button_bounds_ = LayOutSpinButtons(metrics_, room);
    }
    button.ButtonBounds = button_bounds_[std::size_t(kind)];
}

void TqvSpinEditViewData::CalculateSpinButtonWidths(TqvSpinEditViewInfo& info, const TqvEditButtonViewInfo& sample) {
    metrics_.ColumnWidth = CalculateEditButtonWidth(info.Font, sample);
    info.ArrowSize =
        CalculateArrowSize({metrics_.ColumnWidth + 2, Bounds().Height() / 2 + 2}, ArrowDirection::Up).Height;
    metrics_.Delimiter = sample.Themed ? 1 : 0;
    metrics_.BottomCorrection = sample.Themed ? 1 : 0;
    metrics_.ArrowWidth = 4 * info.ArrowSize - 3;
    if (const int own = info.AddedPainter ? info.AddedPainter->EditButtonExtent().Height : 0; own > 0)
        metrics_.ArrowWidth = own / 2 + info.ArrowSize;
    if (sample.Themed) {  // As wide as one of the column would be high, in an editor of the natural height.
        const TRect border = GetBorderExtent(), native = GetNativeBorderExtent();
        const int height = GetContentMargins().Height + FontHeight(info.Font) + border.Top + border.Bottom;
        metrics_.ArrowWidth = DivRoundUp(height - native.Top - native.Bottom - 1, 2);
    }
}

void TqvSpinEditViewData::StretchButtons(TqvCustomEditViewInfo& info, int whole_width, int remaining) {
    TqvCustomTextEditViewData::StretchButtons(info, whole_width, remaining);
    if (IsVertical() && info.ButtonCount() >= 2) {
        info.Button(0).ButtonBounds.Left = info.Button(1).ButtonBounds.Left;
        info.Button(0).ButtonBounds.Right = info.Button(1).ButtonBounds.Right;
    }
    for (int index = 0; index < info.ButtonCount(); ++index)
        info.Button(index).ShownRect = info.Button(index).ButtonBounds.Intersected(Bounds());
}

bool TqvSpinEditViewData::IsButtonPressed(const TqvCustomEditViewInfo& info, int index) const {
    return KeyPressedButton == static_cast<const TqvSpinEditViewInfo&>(info).KindOf(index);
}

void TqvSpinEditViewData::CalculateButtonNativeInfo(TqvEditButtonViewInfo& button) const {
    button.ThemePart.reset();
    button.ThemePartTransparent = false;
    VisualStyleEngine* const engine = button.Themed ? VisualStyleFor(StyleClass::Spin) : nullptr;
    if (!engine)
        return;
    const int part = NativePartOf(DirectionOf(TqvSpinKind(button.ButtonIndex % 4), metrics_.Position));
    button.ThemePart = StylePart{StyleClass::Spin, part, StateIn(PlainStates, ToPainterState(button.State))};
    button.ThemePartTransparent = engine->IsPartlyTransparent(*button.ThemePart);
}

// --- painting

TRect TqvSpinEditViewInfo::DelimiterLine() const {
    if (ButtonCount() < 2 || ButtonsPosition == Position::HorzLeftRight)
        return {};
    const TRect &down = Button(0).ButtonBounds, &up = Button(1).ButtonBounds;
    const TRect gap = ButtonsPosition == Position::Vert ? TRect{up.Left, up.Bottom, up.Right, down.Top}
                                                        : TRect{down.Right, up.Top, up.Left, up.Bottom};
    return gap.Intersected(BorderRect);
}

void TqvSpinEditViewInfo::DoPaint(TCanvas& canvas) const {
    TqvCustomTextEditViewInfo::DoPaint(canvas);
    if (const TRect line = DelimiterLine(); !line.IsEmpty() && !Transparent)
        canvas.FillRect(line, BackgroundColor);
}

EditButtonFace TqvSpinEditViewInfo::DrawHotFlatButtonFrame(TCanvas& canvas, int index) const {
    const TqvEditButtonViewInfo& button = Button(index);
    const SideSet open = OpenSides[int(ButtonsPosition)][ButtonCount() > 2][int(KindOf(index))];
    const TRect inside = button.ButtonBounds.Inflated(-1, -1);
    EditButtonFace face{inside, inside, ButtonBackColor(button)};
    FrameRect(canvas, button.ButtonBounds, face.BackColor, 1, open);
    FrameRect(canvas, button.ButtonBounds, clBtnShadow, 1, open ^ Sides::All);
    if (button.IsPressedOrHot())
        face.TextColor = button.NoBackground && !button.IsPressed() ? clBtnShadow : clBtnHighlight;
    return face;
}

// At rest, a button leaves the line at its right and below it to the neighbour there. A hot one takes the editor's
// border for its frame wherever the two touch.
EditButtonFace TqvSpinEditViewInfo::DrawUltraFlatButtonFrame(TCanvas& canvas, int index) const {
    const TqvEditButtonViewInfo& button = Button(index);
    const TRect& bounds = button.ButtonBounds;
    SideSet resting = Sides::All;
    resting.setFlag(Sides::Right, button.IsRightEnd);
    resting.setFlag(Sides::Bottom, DirectionOf(KindOf(index), ButtonsPosition) != ArrowDirection::Up);
    EditButtonFace face{bounds, InflateRectAtEdges(bounds, -1, resting), ButtonBackColor(button)};
    if (!button.IsPressedOrHot()) {
        DrawEdgeLines(canvas, face.Background, resting, Transparent ? clNone : BackgroundColor);
        return face;
    }
    SideSet lines = Sides::All;
    if (HasBorderAroundButtons()) {
        lines.setFlag(Sides::Left, bounds.Left > BorderRect.Left);
        lines.setFlag(Sides::Top, bounds.Top > BorderRect.Top);
        lines.setFlag(Sides::Right, bounds.Right < BorderRect.Right);
        lines.setFlag(Sides::Bottom, bounds.Bottom < BorderRect.Bottom);
    }
    DrawEdgeLines(canvas, face.Background, lines,
                  GetEditHighlightColor(button.DrawStyle == TqvEditButtonStyle::Office11));
    return face;
}

// The native part brings its arrow along, unless a handler paints in its place.
EditButtonFace TqvSpinEditViewInfo::DrawThemedButtonFrame(TCanvas&, int index) const {
    const TRect& bounds = Button(index).ButtonBounds;
    return {bounds, IsButtonBackgroundDrawnByEvent(index) ? bounds : TRect()};
}

void TqvSpinEditViewInfo::DrawButtonContent(TCanvas& canvas, int index, const EditButtonFace& face) const {
    const TqvEditButtonViewInfo& button = Button(index);
    const TqvSpinKind kind = KindOf(index);
    if (AddedPainter)
        return AddedPainter->DrawEditButton(canvas, {face.Content, EditorButtonSign(DirectionOf(kind, ButtonsPosition)),
                                                     ToPainterState(button.State), button.AtLeft});
    const EditArrow arrow{DirectionOf(kind, ButtonsPosition), ArrowSize, IsLarge(kind) ? 1 : 0, button.IsPressed()};
    DrawEnabledOrEtched(button.IsEnabled(), face.TextColor, [&](int shift, TColor color) {
        DrawEditArrow(canvas, face.Content.MovedBy(shift, shift), arrow, color);
    });
}

}  // namespace kwv
