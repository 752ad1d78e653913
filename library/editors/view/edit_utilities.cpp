#include "library/editors/view/edit_utilities.h"

#include "library/data/values/order.h"
#include "platform/windows/desk.h"
#include "platform/windows/win_control.h"

namespace kwv {

TComponent* GetOwnerComponent(TPersistent* object) {
    for (; object; object = object->GetOwner())
        if (auto* const component = dynamic_cast<TComponent*>(object))
            return component;
    return nullptr;
}

bool IsVariantEqualExact(const Variant& a, const Variant& b) {
    return (a.Type() == b.Type() || (a.IsText() && b.IsText())) && VariantsEquivalent(a, b);
}

bool IsVariantEqualSameType(const Variant& a, const Variant& b) {
    return a.IsNumeric() && b.IsNumeric() ? VariantsEquivalent(a, b) : IsVariantEqualExact(a, b);
}

void SendMouseMessageAt(TWinControl& control, int message, ShiftState shift, TPoint at) {
    TMessage mouse{.Msg = message, .At = at, .Shift = shift};
    control.Perform(mouse);
}

void SendKeyToEdit(TWinControl& edit, int message, int key) { edit.Perform(message, key); }

void DropCharacterOfKey() {
    Desk& desk = Desk::Get();
    if (desk.Focus())
        desk.RemovePending(*desk.Focus(), WM_CHAR);
}

}  // namespace kwv
