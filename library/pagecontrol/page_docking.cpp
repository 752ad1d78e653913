// The page control as a dock site. A control that is dropped on it gets a page, whose tab follows its caption and
// whether it is visible; when the control leaves, or ends, the page goes too.
#include "library/pagecontrol/page_control.h"
#include "platform/base/errors.h"
#include "platform/base/guard.h"
#include "platform/base/scope.h"
#include "platform/drawing/line_breaks.h"
#include "platform/windows/docking.h"
#include "platform/windows/form.h"

namespace kwv {

TqvTabSheet* TqvPageControl::PageOfDockClient(const TWinControl& client) const {
    auto* const page = dynamic_cast<TqvTabSheet*>(client.Parent());
    return client.HostDockSite() == this && Owns(page) ? page : nullptr;
}

// --- coming

bool TqvPageControl::GetSiteInfo(TWinControl& client, TPoint at) {
    return !PageOfDockClient(client) && TqvCustomTabControl::GetSiteInfo(client, at);
}

bool TqvPageControl::DockOver(TDragDockObject& source, TPoint at) {
    const TPoint corner = ClientToScreen({0, 0});
    source.DockRect = ClientRect().MovedBy(corner);
    return TqvCustomTabControl::DockOver(source, at);
}

void TqvPageControl::DockDrop(TDragDockObject& source, TPoint at) {
    DockClientToNewPage(source);
    OnDockDrop(*this, source, at);
}

void TqvPageControl::DockClientToNewPage(TDragDockObject& source) {
    const WeakLink<TWinControl> client(source.Client());
    if (TqvTabSheet* const page = PageOfDockClient(*client))
        return page->SetPageIndex(PageCount() - 1);

    Owned<TqvTabSheet> page(Create<TqvTabSheet>(this));  // released again unless the client arrives on it
    const InScope docking(new_dock_sheet_, WeakLink(*page));
    if (dynamic_cast<TCustomForm*>(client.Get()))
        page->SetCaption(FirstLineOf(client->Caption()));
    page->SetPageControl(this);
    if (client && Owns(page.get()))
        client->Dock(*this, source.DockRect);
    if (!client || PageOfDockClient(*client) != page.get())
        return;

    TqvTabSheet* const kept = page.release();
    LayoutChanged();  // its text may be another one now
    client->SetAlign(Align::Client);
    kept->SetTabVisible(client && client->Visible());
    if (kept->TabVisible())
        SetActivePage(kept);
}

void TqvPageControl::DoAddDockClient(TWinControl& client, const TRect& screen) {
    if (new_dock_sheet_)
        client.SetParent(new_dock_sheet_.Get());
    else
        TqvCustomTabControl::DoAddDockClient(client, screen);
}

// --- staying

void TqvPageControl::DockNotification(TWinControl& client, int msg) {
    TqvTabSheet* const page = PageOfDockClient(client);
    if (page && msg == CM_TEXTCHANGED)
        page->SetCaption(FirstLineOf(client.Caption()));
    else if (page && msg == CM_VISIBLECHANGED)
        page->SetTabVisible(client.Visible());
}

// In a title bar "&" is a character like any other.
QString TqvPageControl::TabText(const TqvTab& tab) const {
    const auto* const page = static_cast<const TqvTabSheet*>(GetTabPage(tab.Index()));
    const bool has_form = dynamic_cast<const TCustomForm*>(DockClientOn(page));
    return has_form ? tab.Caption().replace(u'&', u"&&"_s) : tab.Caption();
}

// --- going

TWinControl* TqvPageControl::DockClientOn(const TqvTabSheet* page) const {
    auto* const client = page && page->ControlCount() > 0 ? dynamic_cast<TWinControl*>(&page->Control(0)) : nullptr;
    return client && PageOfDockClient(*client) ? client : nullptr;
}

TWinControl* TqvPageControl::DockClientAt(int x, int y) const {
    const int index = DockSite ? IndexOfTabAt(x, y) : -1;
    return index >= 0 ? DockClientOn(&Pages(index)) : nullptr;
}

// What is typed on the page is stored first: a handler may save it. To the person this button also closes a docked
// form, which may have something to save. A form that is only hidden keeps its page.
bool TqvPageControl::CanCloseTab() {
    const WeakLink<TCustomForm> form(dynamic_cast<TCustomForm*>(DockClientOn(active_page_)));
    try {
        if (active_page_)
            active_page_->StoreTyping();
    } catch (const Exception&) {  // what is refused stays there, and is told when the page goes
    }
    if (IsReleased() || !TqvCustomTabControl::CanCloseTab())
        return false;
    if (form && !form->CloseQuery())
        return false;
    CloseAction action = CloseAction::Free;
    if (form)
        form->OnClose(*form, action);
    if (form && action == CloseAction::Hide)
        form->Hide();
    return action == CloseAction::Free;
}

// By leaving the page control first, the page is left as usual: what is refused there has its message and is dropped.
// The records that its tables have in edit are stored, too.
void TqvPageControl::CloseActiveTab() {
    const WeakLink<TqvTabSheet> page(active_page_);
    if (page)
        Guarded([&] { page->SetPageControl(nullptr); });
    if (page)
        Guarded([&] { page->StoreTyping(); });
    Release(page.Get());
}

// The client is looked for first: making its tab current may move the tabs.
void TqvPageControl::MouseDown(MouseButton button, ShiftState shift, int x, int y) {
    const WeakLink<TWinControl> client(button == MouseButton::Left ? DockClientAt(x, y) : nullptr);
    TqvCustomTabControl::MouseDown(button, shift, x, y);
    if (!client || !PageOfDockClient(*client))
        return;
    if (shift.testFlag(Shift::Double))
        client->ManualDock(nullptr);
    else
        client->BeginDrag(false);
}

void TqvPageControl::PrepareClientUndock(TWinControl& client) {
    undocking_page_ = PageOfDockClient(client);
    client.SetAlign(Align::None);
}

void TqvPageControl::DoRemoveDockClient() {
    const WeakLink<TqvTabSheet> page = std::exchange(undocking_page_, {});
    if (page && !Is(ComponentState::Destroying))
        Release(page.Get());
}

}  // namespace kwv
