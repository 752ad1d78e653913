#include "library/base/native_look.h"

namespace kwv {

bool CanUseThemeTypes(std::initializer_list<StyleClass> classes) {
    return VisualStyle() && std::ranges::all_of(classes, VisualStyleFor);
}

QString& NativeColorSchemeName() {
    static QString name = QStringLiteral("NORMALCOLOR");
    return name;
}

}  // namespace kwv
