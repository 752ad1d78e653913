#include "library/foundation/controls/control_scroll_bar.h"

#include "library/foundation/controls/control.h"

namespace kwv {

TqvControlScrollBar::TqvControlScrollBar(TComponent* owner) : TqvScrollBar(owner) {
    Transient = true;
    SetVisible(false);
}

void TqvControlScrollBar::Prepare(const ScrollBarInfo& info) {
    Next.MayHide = info.MayHide;
    Next.Visible = false;
    if (!info.MayShow)
        return;
    const std::int64_t range = std::int64_t(info.Max) - info.Min;
    const int page = std::max(info.Page, 0);  // a control without a size sees less than nothing
    Next.Enabled = range >= 0 && page <= range && info.Position >= info.Min;
    Next.Visible = Next.Enabled || !info.MayHide;
    if (!Next.Enabled)
        return;
    Next.Values = {info.Min, info.Max, info.Position, page};
    Next.SmallChange = info.Step;
    Next.LargeChange = page;
}

void TqvControlScrollBar::Keep() {
    Next.Enabled &= Next.Visible;
    Next.Visible = true;
}

void TqvControlScrollBar::Apply() {
    const State next = Next;
    if (next.Visible) {
        SmallChange = next.SmallChange;
        LargeChange = next.LargeChange;
        SetScrollValues(next.Values);
    }
    SetEnabled(next.Enabled);
    SetVisible(next.Visible);
}

void TqvControlScrollBar::Dispatch(TMessage& message) {
    if (message.Msg == WM_LBUTTONDOWN)
        FocusParent();
    TqvScrollBar::Dispatch(message);
}

void TqvControlScrollBar::FocusParent() {
    TWinControl* const parent = Parent();
    const auto* const control = dynamic_cast<const TqvControl*>(parent);
    if (control ? control->CanFocusOnScrollBarClick() : parent && parent->CanFocus())
        parent->SetFocus();
}

}  // namespace kwv
