#include "library/filtercontrol/dialog_form.h"

#include "library/editors/push_button/push_button.h"
#include "platform/base/library_texts.h"
#include "platform/base/stream.h"
#include "platform/windows/desk.h"

// Qt wants this call outside every namespace.
static void LoadFilterForms() { Q_INIT_RESOURCE(filter_forms); }

namespace kwv {

void TqvFilterDialogForm::ShowTexts() {
    UpdateTexts();
    texts_ = LibraryTextsChanged().Add([this] { UpdateTexts(); });
}

void TqvFilterDialogForm::BeforeDestruction() {
    texts_.Stop();
    TForm::BeforeDestruction();
}

void TqvFilterDialogForm::ReadForm(const QString& file_name, const HandlerTable& handlers) {
    LoadFilterForms();
    TFileStream file(u":/filter_forms/"_s + file_name, TFileStream::Mode::Read);
    ReadComponent(QString::fromUtf8(file.ReadBytes(file.Size())), *this, handlers);
}

int TqvFilterDialogForm::FitButtons(std::initializer_list<TqvButton*> row) {
    int growth = 0;
    for (TqvButton* const button : row) {
        const int missing = std::max(button->GetOptimalSize().Width - button->Width(), 0);
        button->SetBounds(button->Left() + growth, button->Top(), button->Width() + missing, button->Height());
        growth += missing;
    }
    return growth;
}

int TqvFilterDialogForm::RoomOnScreen() const {
    constexpr int WindowFrame = 16;  // at both sides together
    return Desk::Get().WorkArea({Left(), Top()}).Width() - WindowFrame;
}

int TqvFilterDialogForm::PackButtons(std::initializer_list<TqvButton*> row, int left) {
    constexpr int Gap = 6;
    for (TqvButton* const button : row) {
        button->SetBounds(left, button->Top(), button->GetOptimalSize().Width, button->Height());
        left = button->BoundsRect().Right + Gap;
    }
    return left;
}

}  // namespace kwv
