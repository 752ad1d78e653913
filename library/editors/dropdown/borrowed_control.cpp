#include "library/editors/dropdown/borrowed_control.h"

namespace kwv {

BorrowedControl::BorrowedControl(TControl& control)
    : control_(control), parent_(control.Parent()), bounds_(control.BoundsRect()), align_(control.Align()),
      was_visible_(control.Visible()) {
    if (parent_) {
        const std::vector<TControl*>& siblings = parent_->Controls();
        siblings_in_front_.assign(std::ranges::find(siblings, &control) + 1, siblings.end());
    }
    if (const auto* const window = dynamic_cast<const TWinControl*>(&control))
        tab_order_ = window->TabOrder();
    if (const auto* const form = dynamic_cast<const TCustomForm*>(&control))
        form_border_style_ = form->BorderStyle();
}

void BorrowedControl::MoveTo(TWinControl& new_parent) const {
    TControl* const control = control_.Get();
    if (!control)
        return;
    if (auto* const form = dynamic_cast<TCustomForm*>(control))
        form->SetBorderStyle(BorderStyle::None);
    control->SetAlign(Align::None);
    control->SetParent(&new_parent);
    control->SetVisible(true);
}

void BorrowedControl::GiveBack() const {
    TControl* const control = control_.Get();
    if (!control)
        return;
    control->SetVisible(false);
    control->SetAlign(Align::None);
    control->SetParent(parent_.Get());
    control->SetBounds(bounds_);
    control->SetAlign(align_);
    for (const WeakLink<TControl>& sibling : siblings_in_front_)
        if (sibling && sibling->Parent() == control->Parent())
            sibling->BringToFront();
    if (auto* const window = dynamic_cast<TWinControl*>(control); window && window->Parent())
        window->SetTabOrder(tab_order_);
    if (auto* const form = dynamic_cast<TCustomForm*>(control))
        form->SetBorderStyle(form_border_style_);
    control->SetVisible(was_visible_);
}

}  // namespace kwv
