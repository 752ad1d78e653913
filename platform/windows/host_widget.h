// What a form that stands in a Qt layout can't tell by itself.
#pragma once

namespace kwv {

class TCustomForm;

// Whether a widget around the form is hidden, closed or gone. The form stays Visible meanwhile.
bool IsHiddenByHost(TCustomForm& form);

}  // namespace kwv
