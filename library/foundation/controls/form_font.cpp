#include "library/foundation/controls/form_font.h"

namespace kwv {

void SetFormFontScaled(TCustomForm& form, const TFont& font) {
    const int before = FontHeight(form.Font());
    const WeakLink<TCustomForm> alive(form);
    form.SetFont(font);
    if (alive)
        form.ScaleBy(FontHeight(font), before);
}

}  // namespace kwv
