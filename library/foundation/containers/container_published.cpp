#include "library/foundation/containers/container_published.h"

namespace kwv {

const ClassInfo& UsualContainerProperties() {
    using T = TqvContainer;
    const auto style = [](ContainerState state) { return [state](T& container) { return &container.Style(state); }; };
    static const ClassInfo table = Describe<T>("", T::Info())
                                       .Hide("Caption")
                                       .Hide("Color")
                                       .Hide("Font")
                                       .Property("ParentColor", &T::ParentColor, &T::SetParentColor, false)
                                       .Property("ParentFont", &T::ParentFont, &T::SetParentFont, true)
                                       .Object("Style", style(ContainerState::Normal))
                                       .Object("StyleDisabled", style(ContainerState::Disabled))
                                       .Object("StyleFocused", style(ContainerState::Focused))
                                       .Object("StyleHot", style(ContainerState::Hot));
    return table;
}

}  // namespace kwv
