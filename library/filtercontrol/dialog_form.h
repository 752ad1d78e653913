// A dialog whose controls are read from a stored form in resources/.
#pragma once

#include "platform/base/listeners.h"
#include "platform/objects/object_text.h"
#include "platform/windows/form.h"

namespace kwv {

class TqvButton;

class TqvFilterDialogForm : public TForm {
public:
    using TForm::TForm;

protected:
    // Gives the controls their texts, and makes room for them.
    virtual void UpdateTexts() = 0;
    // Calls it now, and whenever the library's language changes while the dialog is open.
    void ShowTexts();
    void BeforeDestruction() override;

    void ReadForm(const QString& file_name, const HandlerTable& handlers);

    // Widens the buttons of a row whose texts need it, and moves those behind aside. Answers by how much the row grew.
    static int FitButtons(std::initializer_list<TqvButton*> row);

    // In large letters a dialog would be wider than its screen, and its last buttons couldn't be reached.
    int RoomOnScreen() const;
    // Puts a row of buttons together, each as wide as its text needs. Answers where the next one would begin.
    static int PackButtons(std::initializer_list<TqvButton*> row, int left);

    // A component that the stored form names.
    template <class T>
    T* Find(const char* name) const {
        T* const found = dynamic_cast<T*>(FindComponent(QLatin1String(name)));
        Q_ASSERT(found);
        return found;
    }

private:
    Listening texts_;
};

}  // namespace kwv
