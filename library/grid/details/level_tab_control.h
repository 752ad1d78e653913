// The tabs of a details site, one for each level that it could show. The strip is a window, but it never has the focus,
// and passes mouse and drags on to its parent, so that the grid sees them as its own.
#pragma once

#include "library/foundation/drawing/canvas.h"
#include "library/pagecontrol/tab_control.h"

namespace kwv {

class TqvCustomGridDetailsSiteViewInfo;
class TqvGridLevel;

struct LevelTab {
    WeakLink<TqvGridLevel> Level;
    TqvViewParams Params;
};

// The tabs that a site has now. This asks the handlers of the levels' styles.
std::vector<LevelTab> CollectLevelTabs(const TqvCustomGridDetailsSiteViewInfo& site);

class TqvGridLevelTabControl : public TqvTabControl {
public:
    explicit TqvGridLevelTabControl(TComponent* owner);

    // Takes these tabs, and all else from the site's level and grid. What is the same as before costs no layout.
    void Arrange(const TqvCustomGridDetailsSiteViewInfo& site, const std::vector<LevelTab>& tabs);
    // Goes to its place in the site, which hears from now on when a tab is chosen. A new strip is scrolled as given.
    void Serve(TqvCustomGridDetailsSiteViewInfo& site, TWinControl& container, std::optional<int> first_shown_tab);
    bool HasSite() const { return bool(site_); }
    // How thick the strip is, and how long it must be to show all tabs. Arrange has measured them.
    int Thickness() const { return thickness_; }
    int Length() const { return length_; }

    // Each is null when there is no such tab.
    TqvGridLevel* GetLevel(int tab_index) const;
    TqvGridLevel* LevelAt(TPoint at) const { return GetLevel(IndexOfTabAt(at.X, at.Y)); }

    void SetShowHotkeys(bool value);
    // When the site's view has the focus, the new one gets it.
    bool SelectTabByAccelerator(QChar key) override;
    void TabContentPainted(TCanvas& canvas, TqvTab& tab, const TabContentData& content) override;

protected:
    virtual QString GetTabCaption(const TqvGridLevel& level) const;

    void Initialize() override;
    void LayoutChanged() override;
    void PrepareTabFont(TqvTab& tab, TFont& font) const override;
    void NotifyChange() override;

    void Dispatch(TMessage& message) override;
    void MouseDown(MouseButton button, ShiftState shift, int x, int y) override;
    void MouseMove(ShiftState shift, int x, int y) override;
    void MouseUp(MouseButton button, ShiftState shift, int x, int y) override;
    void DblClick() override;
    void DragOver(TPersistent& source, TPoint at, DragState state, bool& accept) override;
    void DragDrop(TPersistent& source, TPoint at) override;

private:
    void TakeStyle(const TqvGridLevel& level);
    void TakeTabs(const std::vector<LevelTab>& tabs, const TqvViewParams& defaults);
    void SelectLevel(const TqvGridLevel* level);
    void Measure();
    // Calls it with the parent as the class that it is, and with the point as the parent knows it.
    template <class Call>
    void TellParent(TPoint at, const Call& call);

    WeakLink<TqvCustomGridDetailsSiteViewInfo> site_;
    std::vector<LevelTab> tabs_;
    // A tab with this text colour has none of its own, and gets that of the style.
    TColor default_text_color_ = clDefault;
    bool show_hotkeys_ = true;
    int thickness_ = 0, length_ = 0;
    bool is_measured_ = false;
    TSize image_size_;
    bool focuses_on_tab_change_ = false;
};

}  // namespace kwv
