// The bar that the window manager puts above a form. A form's bounds leave it out.
#pragma once

namespace kwv {

class TCustomForm;

// That of the window in which the form stands. It is 0 while that has none, and until it has been shown.
int TitleBarHeight(const TCustomForm& form);

}  // namespace kwv
