#include "library/base/system_traits.h"

namespace kwv {

SystemTraits& TheSystem() {
    static SystemTraits traits;
    return traits;
}

bool CanUseThemeTypes(std::initializer_list<StyleClass> classes) {
    return VisualStyle() && std::ranges::all_of(classes, VisualStyleFor);
}

}  // namespace kwv
