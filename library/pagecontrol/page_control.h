// A tab control with a page behind each tab. One page is shown, the active one.
//
//     auto* pages = Create<TqvPageControl>(form);
//     pages->SetParent(form);
//     auto* ports = Create<TqvTabSheet>(form);
//     ports->SetCaption("&Ports");
//     ports->SetPageControl(pages);
//
// Page n has tab n. TabIndex is that of the active page, or −1 when there is none or its tab is hidden. The close
// button stores what was typed on the page.
//
// As a DockSite it makes a new page for each control that is dropped on it, such as a form whose DragKind is Dock and
// whose DragMode is Automatic. A double click on such a tab gives the form its own window again.
#pragma once

#include "library/pagecontrol/tab_control.h"
#include "library/pagecontrol/tab_sheet.h"

namespace kwv {

enum class PageDirection { Forward, Backward };
// Selectable pages are enabled and have a visible tab.
enum class PageChoice { Any, Selectable };

using TqvPageChangingEvent = Event<TPersistent&, TqvTabSheet* /*new_page*/, bool& /*allow_change*/>;

class TqvPageControl : public TqvCustomTabControl {
public:
    using TqvCustomTabControl::TqvCustomTabControl;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    int PageCount() const { return int(pages_.size()); }
    // Raises EListError for a page that isn't there.
    TqvTabSheet& Pages(int index) const;

    // Setting it fires OnPageChanging, the old page's OnHide, the new one's OnShow, and OnChange. A focus inside the
    // old page goes to the first control of the new one. A sheet of another page control is ignored.
    // Who should go on where he was typing there keeps the form's ActiveControl() in OnPageChanging, and focuses it in
    // OnChange.
    TqvTabSheet* ActivePage() const { return active_page_; }
    void SetActivePage(TqvTabSheet* page);
    int ActivePageIndex() const { return IndexOfPage(active_page_); }

    // Goes round from this page, or begins at one end when it is null. Answers null when no other page will do.
    TqvTabSheet* FindNextPage(const TqvTabSheet* from, PageDirection direction,
                              PageChoice choice = PageChoice::Selectable) const;
    void SelectNextPage(PageDirection direction, PageChoice choice = PageChoice::Selectable);

    TControl* GetActivePageControl() const override { return active_page_; }
    TControl* GetTabPage(int index) const override;
    QString TabText(const TqvTab& tab) const override;

    // Fires before another page, or none, becomes the active one. When the active page leaves, a refusal is ignored.
    TqvPageChangingEvent OnPageChanging;

protected:
    virtual bool CanChangePage(TqvTabSheet* page);
    virtual void ActivatePageOfTabIndex();

    bool CurrentTabMustBeVisible() const override { return true; }
    bool CanChangeTab(int new_index) override;
    void NotifyChange() override;
    void ImagesChanged() override;
    bool CanCloseTab() override;  // a form that is docked on the page is asked, too
    void CloseActiveTab() override;

    void Loaded() override;
    void BeforeDestruction() override;
    void GetChildren(const std::function<void(TComponent&)>& report, const TComponent& root) const override;
    void SetChildOrder(TComponent& child, int order) override;
    void AlignControls(TControl* control, TRect& area) override;
    void ShowControl(TControl& control) override;
    void Paint(TCanvas& canvas) override;

    // --- docking
    // Gives the dragged control a page of its own. If it has one here already, that moves to the end.
    virtual void DockClientToNewPage(TDragDockObject& source);
    // Called before a docked control leaves its page, which is released afterwards.
    virtual void PrepareClientUndock(TWinControl& client);

    bool GetSiteInfo(TWinControl& client, TPoint at) override;
    bool DockOver(TDragDockObject& source, TPoint at) override;
    void DockDrop(TDragDockObject& source, TPoint at) override;
    void DoAddDockClient(TWinControl& client, const TRect& screen) override;
    void UnDockClient(TWinControl& client) override { PrepareClientUndock(client); }
    void DoRemoveDockClient() override;
    void DockNotification(TWinControl& client, int msg) override;
    void MouseDown(MouseButton button, ShiftState shift, int x, int y) override;

private:
    friend class TqvTabSheet;  // tells of its changes by the five operations below

    int IndexOfPage(const TqvTabSheet* page) const;
    void InsertPage(TqvTabSheet& page);
    void RemovePage(TqvTabSheet& page);
    void MovePage(TqvTabSheet& page, int to);
    void UpdateTab(TqvTabSheet& page);

    void CopyToTab(const TqvTabSheet& page);
    TqvTabSheet* HeirOf(int index) const;
    int TabIndexOfActivePage() const;
    void FollowActivePage();
    bool Owns(const TqvTabSheet* page) const { return IndexOfPage(page) >= 0; }
    void ChangeActivePage(TqvTabSheet* page);
    bool HasFocusInside(const TqvTabSheet* page) const;
    enum class Focus { Stays, Follows };
    void ExchangePages(TqvTabSheet* old_page, TqvTabSheet* new_page, Focus focus);

    TqvTabSheet* PageOfDockClient(const TWinControl& client) const;
    TWinControl* DockClientOn(const TqvTabSheet* page) const;
    TWinControl* DockClientAt(int x, int y) const;

    std::vector<TqvTabSheet*> pages_;  // they belong to their owners, and leave before they end
    TqvTabSheet* active_page_ = nullptr;
    int exchanges_ = 0;  // tells an exchange of pages that a handler has begun another
    bool is_following_page_ = false;
    TRect page_bounds_;
    WeakLink<TqvTabSheet> new_dock_sheet_;
    WeakLink<TqvTabSheet> undocking_page_;
};

}  // namespace kwv
