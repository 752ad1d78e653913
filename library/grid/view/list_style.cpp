#include "library/grid/view/list_style.h"

#include "library/foundation/containers/container.h"
#include "library/grid/view/grid_view.h"

namespace kwv {

void StyleAsPartOfView(TqvContainer& list, const TqvCustomGridView& view) {
    list.Style().LookAndFeel().SetMaster(view.LookAndFeel());
    list.Style().SetHotTrack(false);
    list.Style().SetTransparentBorder(false);
    for (const ContainerState state : {ContainerState::Normal, ContainerState::Focused, ContainerState::Hot})
        list.Style(state).SetBorderStyle(TqvContainerBorderStyle::None);
    list.SetParentFont(true);
}

}  // namespace kwv
