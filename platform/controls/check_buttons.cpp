#include "platform/controls/check_buttons.h"

#include "platform/base/scope.h"
#include "platform/controls/press_focus.h"
#include "platform/controls/published.h"

namespace kwv {

void TMarkedButton::SetAlignment(kwv::Alignment value) {
    if (std::exchange(alignment_, value) != value)
        Invalidate();
}

void TMarkedButton::MarkChanged(bool is_set, bool is_click) {
    Invalidate();
    Perform(BM_SETCHECK, is_set);
    if (is_click && !ClicksDisabled && !Is(ComponentState::Loading))
        Click();
}

ActionValues TMarkedButton::ShownValues() const {
    ActionValues values = TButtonControl::ShownValues();
    values.Checked = Checked();
    return values;
}

void TMarkedButton::ShowValues(const ActionValues& values) {
    TButtonControl::ShowValues(values);
    const InScope silently(ClicksDisabled, true);
    if (Checked() != values.Checked)  // a grayed box isn't checked, and stays grayed
        SetChecked(values.Checked);
}

void TMarkedButton::DrawItem(TCanvas& canvas, ButtonState state) {
    constexpr int size = 13, gap = 4;
    const TRect client = ClientRect();
    const int top = (client.Height() - size) / 2;
    const bool mark_first = alignment_ == kwv::Alignment::Right;
    const int left = mark_first ? 0 : client.Right - size;
    DrawMark(canvas, RectFromBounds(left, top, size, size), state);

    const TRect room = mark_first ? TRect{size + gap, 0, client.Right, client.Bottom}
                                  : TRect{gap - 1, 0, client.Right - size - gap, client.Bottom};
    const TRect caption = DrawCaption(canvas, room, kwv::Alignment::Left, state);
    if (state.Focused && !caption.IsEmpty())
        canvas.DrawFocusRect(caption.Inflated(1, 0));
}

// --- one of several

const ClassInfo& TRadioButton::Info() {
    static const ClassInfo info =
        DescribeControl<TRadioButton>("TRadioButton", TWinControl::Info())
            .Reference("Action", &TRadioButton::Action, &TRadioButton::SetAction)
            .Property("Alignment", &TRadioButton::Alignment, &TRadioButton::SetAlignment, kwv::Alignment::Right)
            .Property("Checked", &TRadioButton::Checked, &TRadioButton::SetChecked, false)
            .Stored(&TRadioButton::IsOwnValue<&ActionValues::Checked>)
            .Property("WordWrap", &TRadioButton::WordWrap, &TRadioButton::SetWordWrap, false);
    return info;
}

// Tab goes to the checked one, or to the first; the arrows go on from there.
TRadioButton::TRadioButton(TComponent* owner) : TMarkedButton(owner) {
    SetTabStop(false);
    SetBounds(0, 0, 113, 17);
}

void TRadioButton::SetChecked(bool value) {
    if (checked_ == value)
        return;
    checked_ = value;
    SetTabStop(value);
    if (value)
        for (const auto& sibling : Siblings())
            if (sibling)
                sibling->SetChecked(false);
    MarkChanged(value, value);
}

std::vector<WeakLink<TRadioButton>> TRadioButton::Siblings() const {
    std::vector<WeakLink<TRadioButton>> siblings;
    if (Parent())
        for (TControl* const control : Parent()->Controls())
            if (auto* const sibling = dynamic_cast<TRadioButton*>(control); sibling && sibling != this)
                siblings.emplace_back(sibling);
    return siblings;
}

bool TRadioButton::IsStopOfAll() const {
    return TabStop() || std::ranges::none_of(Siblings(), [this](const auto& sibling) {
               return sibling->TabStop() || (sibling->CanFocus() && sibling->TabOrder() < TabOrder());
           });
}

void TRadioButton::SetFocus() {
    const InScope given(is_given_focus_, true);
    TMarkedButton::SetFocus();
}

void TRadioButton::DoEnter() {
    TMarkedButton::DoEnter();
    const auto siblings = Siblings();
    const bool is_choice =
        is_given_focus_ || std::ranges::any_of(siblings, [](const auto& other) { return other->Checked(); });
    if (is_choice && !Desk::Get().Shift().testFlag(Shift::Left))
        SetChecked(true);
}

void TRadioButton::AcceleratorPressed() {
    FocusToAct(*this);
    SetChecked(true);
}

void TRadioButton::DrawMark(TCanvas& canvas, const TRect& rect, ButtonState state) {
    canvas.DrawFrameControl(rect, FrameControl::RadioButton,
                            {.Checked = checked_, .Pressed = state.Pressed, .Disabled = state.Disabled});
}

// --- each for itself

const ClassInfo& TCheckBox::Info() {
    static const ClassInfo info =
        DescribeControl<TCheckBox>("TCheckBox", TWinControl::Info())
            .Reference("Action", &TCheckBox::Action, &TCheckBox::SetAction)
            .Property("Alignment", &TCheckBox::Alignment, &TCheckBox::SetAlignment, kwv::Alignment::Right)
            .Field("AllowGrayed", &TCheckBox::AllowGrayed, false)
            .Property("Checked", &TCheckBox::Checked, &TCheckBox::SetChecked, false)
            .Stored(&TCheckBox::IsOwnValue<&ActionValues::Checked>)
            .Property("State", &TCheckBox::Mark, &TCheckBox::SetMark, CheckBoxState::Unchecked)
            .Stored(&TCheckBox::IsOwnValue<&ActionValues::Checked>)
            .Property("TabStop", &TCheckBox::TabStop, &TCheckBox::SetTabStop, true)
            .Property("WordWrap", &TCheckBox::WordWrap, &TCheckBox::SetWordWrap, false);
    return info;
}

TCheckBox::TCheckBox(TComponent* owner) : TMarkedButton(owner) { SetBounds(0, 0, 97, 17); }

void TCheckBox::SetMark(CheckBoxState value) {
    if (std::exchange(mark_, value) != value)
        MarkChanged(value != CheckBoxState::Unchecked, true);
}

void TCheckBox::Clicked() {
    switch (mark_) {
        case CheckBoxState::Unchecked: return SetMark(AllowGrayed ? CheckBoxState::Grayed : CheckBoxState::Checked);
        case CheckBoxState::Grayed: return SetMark(CheckBoxState::Checked);
        case CheckBoxState::Checked: return SetMark(CheckBoxState::Unchecked);
    }
}

void TCheckBox::AcceleratorPressed() {
    FocusToAct(*this);
    Clicked();
}

void TCheckBox::DrawMark(TCanvas& canvas, const TRect& rect, ButtonState state) {
    canvas.DrawFrameControl(rect, FrameControl::CheckBox,
                            {.Checked = mark_ != CheckBoxState::Unchecked,
                             .Grayed = mark_ == CheckBoxState::Grayed,
                             .Pressed = state.Pressed,
                             .Disabled = state.Disabled});
}

}  // namespace kwv
