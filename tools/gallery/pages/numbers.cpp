// Editors of numbers: by spinning, as money, and with a calculator.
#include "library/editors/set/calculator/calc_edit.h"
#include "library/editors/set/numbers/currency_edit.h"
#include "library/editors/set/numbers/spin_edit.h"
#include "tools/gallery/editor_column.h"
#include "tools/gallery/pages.h"

namespace kwv {

void ShowNumbers(GalleryPage& page) {
    AddEditorColumn<TqvSpinEdit>(page, "Spin", 190, 42, [](TqvSpinEditProperties& properties, int sample) {
        properties.SpinButtons().SetPosition(TqvSpinEditButtonsPosition(2 - sample % 3));
        properties.SpinButtons().SetShowFastButtons(sample > 2);
    });
    page.BeginColumn();

    AddEditorColumn<TqvCurrencyEdit>(page, "Money", 190, 1234.5, [](TqvCurrencyEditProperties& properties, int sample) {
        properties.SetUseThousandSeparator(sample % 2 == 1);
        properties.SetNullString(u"no price"_s);
    });
    page.BeginColumn();

    AddEditorColumn<TqvCalcEdit>(page, "Calculated", 190, 1234.5, [](TqvCalcEditProperties& properties, int sample) {
        properties.SetUseThousandSeparator(sample == 1);
        properties.SetScientificFormat(sample == 3);
    });
    page.Add<TqvCustomCalculator>("The keypad alone", 220, 145).SetCalcBorderStyle(TqvCalcBorderStyle::Single);
}

}  // namespace kwv
