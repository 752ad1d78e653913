// The layout of a navigator, and its picture. What the mouse does stands in navigator_mouse.cpp.
#include "library/grid/navigator/navigator_view_info.h"

#include "library/base/geometry.h"
#include "library/foundation/drawing/canvas.h"
#include "library/foundation/drawing/canvas_text.h"
#include "library/foundation/drawing/measuring_canvas.h"
#include "library/foundation/drawing/parent_background.h"
#include "library/foundation/look/look_and_feel.h"
#include "library/grid/navigator/navigator_buttons.h"
#include "platform/windows/hints.h"

#include <bitset>

namespace kwv {

TqvNavigatorViewInfo::TqvNavigatorViewInfo(IqvNavigatorOwner& host, Placement placement)
    : host_(host), placement_(placement) {}

TqvNavigatorViewInfo::~TqvNavigatorViewInfo() = default;

const TqvCustomLookAndFeelPainter& TqvNavigatorViewInfo::Painter() const {
    return host_.GetNavigatorLookAndFeel().PainterFor({StyleClass::Button});
}

IqvNavigatorInfoPanel* TqvNavigatorViewInfo::VisibleInfoPanel() const {
    const auto* const host = dynamic_cast<const IqvNavigatorOwner2*>(&host_);
    IqvNavigatorInfoPanel* const panel = host ? host->GetNavigatorInfoPanel() : nullptr;
    return panel && panel->Visible() ? panel : nullptr;
}

// --- layout

// It is measured with zeros for its digits and two more, so that the buttons stay where they are while it counts.
TSize TqvNavigatorViewInfo::GetInfoPanelSize() const {
    const IqvNavigatorInfoPanel* const panel = VisibleInfoPanel();
    if (!panel || info_panel_.Text.isEmpty())
        return {};
    QString sample = info_panel_.Text + u"00"_s;
    for (QChar& letter : sample)
        if (letter.isDigit())
            letter = u'0';
    MeasuringCanvas measuring;
    TCanvas& canvas = measuring;
    canvas.Font = panel->GetViewParams().Font;
    return canvas.TextExtent(sample);
}

TSize TqvNavigatorViewInfo::GlyphSizeOf(const TqvNavigatorButton& button) const {
    const TSize own = Painter().NavigatorGlyphSize();
    return own.Width <= 0 || own.Height <= 0 || button.UsesCustomImages() ? button.GetImageSize() : own;
}

// The extra pixel is for the glyph of a pressed button.
TSize TqvNavigatorViewInfo::GetButtonSize(const TqvNavigatorButton& button, GlyphHeight glyph_height) const {
    const TRect borders = Painter().ButtonGroupBorderWidths(3, 1);
    const TSize glyph = GlyphSizeOf(button);
    return {glyph.Width + borders.Left + borders.Right + 1,
            (glyph_height == GlyphHeight::Included ? glyph.Height : 0) + borders.Top + borders.Bottom + 1};
}

void TqvNavigatorViewInfo::CollectVisibleButtons() {
    std::vector<TqvNavigatorButtonViewInfo> visible;
    for (int index = 0; index < NavigatorButtonCount; ++index) {
        TqvNavigatorButton& button = host_.GetNavigatorButtons().Button(TqvNavigatorAction(index));
        const TqvNavigatorButtonViewInfo* const before = Find(&button);
        if (button.Visible())
            visible.push_back({&button, {}, before && before->Enabled});
    }
    buttons_ = std::move(visible);
    for (TqvNavigatorButton** const kept : {&hot_, &pressed_, &focused_})
        if (!Find(*kept))
            *kept = nullptr;
}

TSize TqvNavigatorViewInfo::Calculate(TSize room, GlyphHeight glyph_height) {
    is_dirty_ = true;
    CollectVisibleButtons();
    const IqvNavigatorInfoPanel* const panel = VisibleInfoPanel();
    info_panel_ = {{}, panel ? panel->GetInfoText() : QString()};

    const TSize panel_size = GetInfoPanelSize();
    TSize size{panel_size.Width, std::max(panel_size.Height, room.Height)};
    for (const TqvNavigatorButtonViewInfo& button : buttons_) {
        const TSize own = GetButtonSize(*button.Button, glyph_height);
        size = {size.Width + own.Width, std::max(size.Height, own.Height)};
    }
    const TRect bounds = host_.GetNavigatorBounds();
    if (buttons_.empty()) {
        info_panel_.Bounds = panel ? bounds : TRect();
        return size;
    }

    const int extra = std::max(room.Width - size.Width, 0) / int(buttons_.size());
    int left = bounds.Left;
    const auto take = [&](int width) {
        return RectFromBounds(std::exchange(left, left + width), bounds.Top, width, size.Height);
    };
    const auto place = [&](TqvNavigatorButtonViewInfo& button) {
        button.Bounds = take(GetButtonSize(*button.Button, glyph_height).Width + extra);
    };
    const auto forward = std::ranges::find_if(buttons_, [](const TqvNavigatorButtonViewInfo& button) {
        return button.Button->Action() >= TqvNavigatorAction::Next;
    });
    std::for_each(buttons_.begin(), forward, place);
    info_panel_.Bounds = take(panel_size.Width);
    std::for_each(forward, buttons_.end(), place);
    return {left - bounds.Left, size.Height};
}

void TqvNavigatorViewInfo::Update() {
    const TRect bounds = host_.GetNavigatorBounds();
    Calculate({bounds.Width(), bounds.Height()}, GlyphHeight::Ignored);
    is_dirty_ = false;
    RefreshEnabledStates();
}

// Asking the data may reach a handler, which may have the buttons laid out anew. So all are asked first.
void TqvNavigatorViewInfo::RefreshEnabledStates() {
    std::bitset<NavigatorButtonCount> enabled;
    for (const TqvNavigatorButtonViewInfo& button : std::vector(buttons_))
        enabled[std::size_t(button.Button->Action())] = button.Button->IsEnabled();
    for (TqvNavigatorButtonViewInfo& button : buttons_) {
        const bool is_enabled = enabled[std::size_t(button.Button->Action())];
        if (std::exchange(button.Enabled, is_enabled) != is_enabled)
            Invalidate(button.Button);
    }
}

void TqvNavigatorViewInfo::Clear() {
    HideHint();
    press_timer_.reset();
    buttons_.clear();
    info_panel_ = {};
    hot_ = pressed_ = nullptr;
    is_info_panel_pressed_ = is_selected_ = false;
    is_dirty_ = true;
}

// --- the buttons

const TqvNavigatorButtonViewInfo* TqvNavigatorViewInfo::Find(const TqvNavigatorButton* button) const {
    const auto found = std::ranges::find(buttons_, button, &TqvNavigatorButtonViewInfo::Button);
    return found == buttons_.end() ? nullptr : &*found;
}

const TqvNavigatorButtonViewInfo* TqvNavigatorViewInfo::GetButtonAt(TPoint at) const {
    const auto found = std::ranges::find_if(
        buttons_, [at](const TqvNavigatorButtonViewInfo& button) { return button.Bounds.Contains(at); });
    return found == buttons_.end() ? nullptr : &*found;
}

TqvButtonState TqvNavigatorViewInfo::GetButtonState(const TqvNavigatorButtonViewInfo& button) const {
    if (!button.Enabled)
        return TqvButtonState::Disabled;
    if (button.Button != hot_)
        return TqvButtonState::Normal;
    return button.Button == pressed_ ? TqvButtonState::Pressed : TqvButtonState::Hot;
}

const TqvNavigatorButtonViewInfo* TqvNavigatorViewInfo::GetFocusedButton() const {
    return focused_ ? Find(focused_) : buttons_.empty() ? nullptr : &buttons_.front();
}

void TqvNavigatorViewInfo::SetFocusedButton(const TqvNavigatorButtonViewInfo& button) {
    if (const TqvNavigatorButtonViewInfo* const before = GetFocusedButton(); before && before != &button) {
        Invalidate(before->Button);
        Invalidate(button.Button);
    }
    focused_ = button.Button;
}

void TqvNavigatorViewInfo::Invalidate(const TqvNavigatorButton* button) const {
    if (const TqvNavigatorButtonViewInfo* const shown = Find(button))
        host_.GetNavigatorControl().InvalidateRect(shown->Bounds, false);
}

// --- painting

void TqvNavigatorViewInfo::Paint(TCanvas& canvas) {
    if (is_dirty_)
        Update();
    TWinControl& control = host_.GetNavigatorControl();
    const TRect bounds = host_.GetNavigatorBounds();
    const bool is_in_place = placement_ == Placement::InPlace;
    if (!is_in_place)
        DrawParentBackground(control, canvas, bounds);

    for (int index = 0; index < int(buttons_.size()); ++index)
        DrawButton(canvas, index);
    const bool is_designed = !is_in_place && control.Is(ComponentState::Designing) && control.Enabled();
    Painter().DrawButtonGroupFrame(canvas, bounds, is_selected_ || is_designed, is_in_place && control.Enabled());
    if (const IqvNavigatorInfoPanel* const panel = VisibleInfoPanel())
        DrawInfoPanel(canvas, *panel);
    if (is_in_place)
        canvas.ExcludeClip(bounds);
}

void TqvNavigatorViewInfo::DrawButton(TCanvas& canvas, int index) const {
    const TqvNavigatorButtonViewInfo& shown = buttons_[std::size_t(index)];
    if (!canvas.IsVisible(shown.Bounds))
        return;
    const TqvCustomLookAndFeelPainter& look = Painter();
    const TqvNavigatorButton& button = *shown.Button;
    const TqvButtonState state = GetButtonState(shown);
    const int count = int(buttons_.size());

    const TRect face = look.AdjustButtonInGroupBounds(shown.Bounds, count, index);
    const TRect inside = RectInsideMargins(face, look.ButtonGroupBorderWidths(count, index));
    const TSize size = GlyphSizeOf(button);
    const int shift = state == TqvButtonState::Pressed ? 1 : 0;
    const TRect glyph =
        RectFromBounds(inside.Left + (inside.Width() - size.Width) / 2 + shift,
                       inside.Top + (inside.Height() - size.Height) / 2 + shift, size.Width, size.Height);

    const SavedState saved(canvas);
    canvas.IntersectClip(shown.Bounds);
    look.DrawButtonInGroup(canvas, face, state, count, index, clWindow);
    DrawGlyphOrImage(canvas, glyph, button.GetImages(), button.GetDrawImageIndex(),
                     shown.Enabled ? GlyphDrawMode::Normal : GlyphDrawMode::Disabled, {.Smooth = false});
    if (host_.GetNavigatorTabStop() && host_.GetNavigatorFocused() && &shown == GetFocusedButton())
        canvas.DrawFocusRect(glyph);
}

void TqvNavigatorViewInfo::DrawInfoPanel(TCanvas& canvas, const IqvNavigatorInfoPanel& panel) const {
    if (info_panel_.Bounds.IsEmpty())
        return;
    const TqvViewParams params = panel.GetViewParams();
    const int border = Painter().ControlBorderWidth();
    const SavedState saved(canvas);
    FillRectWithBorders(canvas, info_panel_.Bounds.Inflated(-border, -border), params, {}, clDefault);
    ApplyStyleAttributes(canvas, params);
    DrawText(canvas, info_panel_.Text, info_panel_.Bounds,
             CanvasTextFlag::CenterHorz | CanvasTextFlag::CenterVert | CanvasTextFlag::SingleLine);
}

}  // namespace kwv
