#include "library/grid/details/top_details_site.h"

#include "library/data/controller/data_controller.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/details/level_tab_control.h"
#include "library/grid/view/grid_view.h"

namespace kwv {

TqvGridTopDetailsSiteViewInfo::TqvGridTopDetailsSiteViewInfo(TqvGridControl& grid,
                                                             WeakLink<TqvGridLevelTabControl>& tabs)
    : TqvCustomGridDetailsSiteViewInfo(grid.Levels()), grid_(grid), kept_tabs_(tabs) {}

TqvGridLevel* TqvGridTopDetailsSiteViewInfo::GetActiveLevel() const { return grid_.ActiveLevel(); }
TqvCustomGridView* TqvGridTopDetailsSiteViewInfo::FindActiveGridView() { return grid_.ActiveView(); }
bool TqvGridTopDetailsSiteViewInfo::ShowTabHotkeys() const { return grid_.IsFocused(); }

// The view of the active level always has the focus of the grid.
void TqvGridTopDetailsSiteViewInfo::TabClick(TqvGridLevel& level, FocusView) { level.SetActive(true); }

TqvGridLevelTabControl& TqvGridTopDetailsSiteViewInfo::ProvideTabControl() {
    if (!kept_tabs_)
        kept_tabs_ = Create<TqvGridLevelTabControl>(&grid_);
    return *kept_tabs_;
}

bool TqvGridTopDetailsSiteViewInfo::HasLevelData(const TqvGridLevel& level) const {
    return level.GridView() && level.GridView()->DataController().RecordCount() > 0;
}

TWinControl& TqvGridTopDetailsSiteViewInfo::GetContainer() const { return grid_; }
int TqvGridTopDetailsSiteViewInfo::GetMaxWidth() const { return grid_.GetClientBounds().Width(); }
int TqvGridTopDetailsSiteViewInfo::GetMaxHeight() const { return grid_.GetClientBounds().Height(); }
TColor TqvGridTopDetailsSiteViewInfo::GetBkColor() const { return grid_.Painter().Color(PainterColor::Content); }

}  // namespace kwv
