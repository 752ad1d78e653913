// A plugin that holds a copy of the platform layer of its own, beside that of the program that loads it: a form with a
// button.
#include "platform/controls/button.h"
#include "platform/windows/desk.h"
#include "platform/windows/form.h"

using namespace kwv;

namespace {

Owned<TForm> form;
int presses = 0;

}  // namespace

extern "C" {

Q_DECL_EXPORT QWidget* OpenForm() {
    form = MakeOwned<TForm>();
    form->SetBounds(420, 400, 200, 100);
    auto* const button = Create<TButton>(form.get());
    button->SetParent(form.get());
    button->SetBounds(10, 10, 100, 25);
    button->OnClick = [](auto&) { ++presses; };
    form->Show();
    return form->Widget();
}

Q_DECL_EXPORT int Presses() { return presses; }

Q_DECL_EXPORT bool HasActiveForm() { return Desk::Get().ActiveForm(); }

Q_DECL_EXPORT void CloseForm() { form.reset(); }
}
