#include "platform/windows/rest_of_word.h"

#include "platform/windows/desk.h"
#include "platform/windows/text_selection.h"

#include <QKeyEvent>

namespace kwv {

void RestOfWord::Begin() {
    if (SelectionIn(Desk::Get().Focus()))
        since_letter_.start();
    else
        End();
}

bool RestOfWord::Has(const QKeyEvent& press) {
    constexpr int Rest = 500;  // milliseconds
    if (!since_letter_.isValid() || since_letter_.elapsed() > Rest)
        return false;
    const bool is_letter = !press.text().isEmpty() && press.text()[0].isPrint() &&
                           !(press.modifiers() & (Qt::ControlModifier | Qt::AltModifier | Qt::MetaModifier));
    if (is_letter)
        since_letter_.start();
    return is_letter;
}

}  // namespace kwv
