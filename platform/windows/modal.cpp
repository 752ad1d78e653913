// Showing a form modally: the program's other windows take no input until it has a result.
#include "platform/base/scope.h"
#include "platform/windows/desk.h"
#include "platform/windows/form.h"
#include "platform/windows/surface.h"
#include "platform/windows/waiting_keys.h"

namespace kwv {

int TCustomForm::ShowModal() {
    if (Visible() || Parent() || hosted_)
        throw EInvalidOperation(u"A window that is visible can't be shown modally"_tr);
    const Desk::ForeignLoop bracket;
    const AtScopeEnd over([this] {
        modal_ = false;
        if (surface_)
            surface_->SetModal(false);
    });
    modal_ = true;
    Result = mrNone;
    RunModally();
    if (IsReleased())
        return mrCancel;
    if (Result == mrNone)
        Result = mrCancel;
    Hide();
    return !IsReleased() ? Result : mrCancel;
}

void TCustomForm::RunModally() {
    Desk& desk = Desk::Get();
    std::vector<WeakLink<TCustomForm>> others;
    for (TCustomForm* const form : desk.forms_)
        if (form != this && form->IsWindowVisible()) {
            ++form->blocked_;
            others.emplace_back(form);
        }
    const AtScopeEnd unblock([&] {
        for (const auto& form : others)
            if (form)
                --form->blocked_;
    });
    HandleNeeded();
    surface_->SetModal(true);
    Show();
    // Hidden by a handler, it would lock the program.
    desk.RunLoop([this] { return IsReleased() || !Visible() || TryToEndModal(); });
}

// Whoever closes the window wants to know at once whether that was allowed: the desktop, or a program that ends.
void TCustomForm::CloseWindow() {
    Close();
    if (!IsReleased() && modal_ && TryToEndModal() && !IsReleased())
        Hide();
}

// Enter confirms a dialog without moving the focus, so what is being typed is stored here. A refused text, a veto or an
// error on the way out takes the result back, and the form stays.
bool TCustomForm::TryToEndModal() {
    if (Result == mrNone)
        return false;
    bool closes = false;
    Guarded([&] {
        const KeysWait until_it_may;
        if (Result != mrCancel)
            StoreTyping();
        CloseAction action = CloseAction::Hide;
        const bool may_close = !IsReleased() && CloseQuery();
        if (!IsReleased() && may_close && OnClose)
            OnClose(*this, action);
        closes = may_close && action != CloseAction::None;
    });
    if (!IsReleased() && !closes)
        Result = mrNone;
    return closes;
}

}  // namespace kwv
