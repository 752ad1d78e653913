// What the library's rules ask about the system. The answers are fixed, so that it looks and works the same everywhere;
// tests put others in their place for a while:
//
//     const InScope windows_7(TheSystem().IsWin7, true);
#pragma once

#include "platform/drawing/visual_style.h"

#include <initializer_list>

namespace kwv {

struct SystemTraits {
    bool IsWinVistaOrLater = true;
    bool IsWin7 = false;
    bool IsDwmCompositionEnabled = false;
    bool IsBuiltInWindowsTheme = false;  // one of those before Vista
    QString ColorSchemeName = QStringLiteral("NORMALCOLOR");
};
SystemTraits& TheSystem();

// Whether the native look draws all of these classes. Without a class: whether there is one at all.
bool CanUseThemeTypes(std::initializer_list<StyleClass> classes);

}  // namespace kwv
