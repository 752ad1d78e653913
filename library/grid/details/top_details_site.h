// The details site that fills the grid. Its levels are the top ones, and its frame and tabs are the root level's.
#pragma once

#include "library/grid/details/details_site.h"

namespace kwv {

class TqvGridTopDetailsSiteViewInfo : public TqvCustomGridDetailsSiteViewInfo {
public:
    // The tabs are those of the site before, if that had any.
    TqvGridTopDetailsSiteViewInfo(TqvGridControl& grid, WeakLink<TqvGridLevelTabControl>& tabs);

    TqvGridLevel* GetActiveLevel() const override;
    bool ShowTabHotkeys() const override;
    void TabClick(TqvGridLevel& level, FocusView focus) override;

protected:
    TWinControl& GetContainer() const override;
    TqvCustomGridView* FindActiveGridView() override;
    TqvGridLevelTabControl& ProvideTabControl() override;
    bool HasLevelData(const TqvGridLevel& level) const override;
    int GetMaxWidth() const override;
    int GetMaxHeight() const override;
    TColor GetBkColor() const override;

private:
    TqvGridControl& grid_;
    WeakLink<TqvGridLevelTabControl>& kept_tabs_;
};

}  // namespace kwv
