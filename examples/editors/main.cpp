// Editors on a form. Each is described by its properties, and has its value in EditValue.
#include "examples/show.h"
#include "library/editors/dropdown/combo_box.h"
#include "library/editors/masks/mask_edit.h"
#include "library/editors/set/checks/check_box.h"
#include "library/editors/set/dates/date_edit.h"
#include "library/editors/set/numbers/currency_edit.h"
#include "library/editors/set/numbers/spin_edit.h"
#include "library/start_up.h"
#include "platform/controls/label.h"

#include <QApplication>

using namespace kwv;

// An editor with its label, below those that the form has.
template <class Editor>
Editor& Add(TForm& form, const QString& caption) {
    const int top = form.ClientHeight() - 6;
    form.SetClientSize(300, form.ClientHeight() + 32);
    auto* const label = Create<TLabel>(&form);
    label->SetParent(&form);
    label->SetCaption(caption);
    label->SetBounds(14, top + 3, label->Width(), label->Height());
    auto* const editor = Create<Editor>(&form);
    editor->SetParent(&form);
    editor->SetBounds(106, top, 180, editor->Height());
    return *editor;
}

int main(int argc, char** argv) {
    QApplication application(argc, argv);
    const StartUp library = StartLibrary();
    const auto form = MakeOwned<TForm>();
    form->SetCaption("An order");
    form->SetClientSize(300, 20);

    auto& product = Add<TqvComboBox>(*form, "Product");
    for (const char* const name : {"Function generator", "Frequency counter", "Power amplifier"})
        product.Properties().Items().Add(name);
    product.SetEditValue(QString("Function generator"));

    auto& serial = Add<TqvMaskEdit>(*form, "Serial no.");
    serial.Properties().SetMaskKind(TqvEditMaskKind::RegExprEx);
    serial.Properties().SetEditMask(R"([A-Za-z]{2}-\d{4})");
    serial.Properties().SetCharCase(CharCase::Upper);
    serial.SetEditValue(QString("FG-2041"));

    auto& quantity = Add<TqvSpinEdit>(*form, "Quantity");
    quantity.Properties().SetMinValue(1);
    quantity.Properties().SetMaxValue(99);
    quantity.SetEditValue(2);

    auto& price = Add<TqvCurrencyEdit>(*form, "Price");
    price.SetEditValue(2560);
    quantity.Properties().OnEditValueChanged = [&](auto&) { price.SetEditValue(1280 * quantity.EditValue().ToInt()); };

    Add<TqvDateEdit>(*form, "Delivery").SetEditValue(DateValue{EncodeDate(2026, 6, 17)});
    Add<TqvCheckBox>(*form, "").SetCaption("&Calibrated");
    return Show(*form);
}
