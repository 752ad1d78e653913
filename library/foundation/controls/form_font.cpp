#include "library/foundation/controls/form_font.h"

namespace kwv {

void SetFormFontScaled(TCustomForm& form, const TFont& font) {
    const WeakLink<TCustomForm> alive(form);
    form.ScaleBy(FontHeight(font), FontHeight(form.Font()));
    if (alive)
        form.SetFont(font);
}

}  // namespace kwv
