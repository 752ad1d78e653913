#include "platform/windows/docking.h"

#include "platform/objects/circle.h"
#include "platform/windows/desk.h"
#include "platform/windows/title_bar.h"
#include "platform/windows/under_pointer.h"

namespace kwv {

namespace {

// Stands around a control that was dropped outside every site, and goes when the control leaves it. Closing it hides
// the control; made visible again, that brings the window back.
class FloatingWindow : public TCustomForm {
public:
    FloatingWindow(TComponent* client, const TRect& bounds) : TCustomForm(client) {
        Transient = true;
        SetBorderStyle(kwv::BorderStyle::SizeableToolWindow);
        SetBounds(bounds);
        OnClose = [this](TCustomForm&, CloseAction& action) {
            action = CloseAction::None;
            Control(0).SetVisible(false);
        };
    }

protected:
    void DoAddDockClient(TWinControl& client, const TRect&) override {
        const WeakLink<TWinControl> self(this);  // it dies with its control
        SetCaption(client.Caption());
        client.SetParent(this);
        if (self)
            client.SetAlign(kwv::Align::Client);
        if (self)
            SetVisible(client.Visible());
    }
    void UnDockClient(TWinControl& client) override { client.SetAlign(kwv::Align::None); }
    void DoRemoveDockClient() override { Release(this); }
    void DockNotification(TWinControl& client, int msg) override {
        if (msg == CM_TEXTCHANGED)
            SetCaption(client.Caption());
        else
            SetVisible(client.Visible());
    }
};

// The window that moves with the client. Null for one that stands among others.
TCustomForm* OwnWindow(TWinControl* client) {
    if (client && client->Parent())
        return dynamic_cast<FloatingWindow*>(client->HostDockSite());
    return dynamic_cast<TCustomForm*>(client);
}

// Not in a window that was made for it alone.
bool IsInSite(const TWinControl& client) {
    const TWinControl* const host = client.HostDockSite();
    return host && !dynamic_cast<const FloatingWindow*>(host);
}

// A window is moved by its title bar, so that has to be in sight. A new one has as high a bar as the window it leaves.
TRect BelowItsTitleBar(TWinControl& client, const TRect& place) {
    TCustomForm* const form = GetParentForm(&client);
    const int top = Desk::Get().WorkArea(place.TopLeft()).Top + (form ? TitleBarHeight(*form) : 0);
    return place.MovedBy({0, std::max(0, top - place.Top)});
}

// What is torn out stays above the window that it leaves, and closes with it.
void Float(TWinControl& client, const TRect& dropped) {
    const TRect place = BelowItsTitleBar(client, dropped);
    if (auto* const torn_out = dynamic_cast<TCustomForm*>(&client)) {
        const WeakLink<TWinControl> form(client);
        if (client.Parent())
            torn_out->SetOwnerForm(GetParentForm(&client));
        client.SetParent(nullptr);
        return form ? client.SetBounds(place) : void();
    }
    if (auto* const window = dynamic_cast<FloatingWindow*>(client.HostDockSite()))
        return window->SetBounds(place);
    auto* const window = Create<FloatingWindow>(&client, place);
    window->SetOwnerForm(GetParentForm(&client));
    client.Dock(*window, place);
}

}  // namespace

TDragDockObject::TDragDockObject(TWinControl& client)
    : TDragObject(client), DockRect(client.BoundsRect()), client_(client), size_{client.Width(), client.Height()} {
    const TPoint origin = client.Parent() ? client.Parent()->ClientToScreen({0, 0}) : TPoint{};
    DockRect = DockRect.MovedBy(origin);
    const TPoint held = Desk::Get().Pointer() - DockRect.TopLeft();
    begins_inside_ = client.HitTest(held);
    grip_ = {std::clamp(held.X, 0, size_.Width), std::clamp(held.Y, 0, size_.Height)};
}

// Asked at each move, so this is where it looks for its site. The arrow says that it would get a window of its own.
TCursor TDragDockObject::GetDragCursor(bool accepted, TPoint at) {
    held_ = bool(Desk::Get().Shift() & AnyButton);
    site_ = accepted ? nullptr : FindSite(at);
    stays_ = !accepted && !site_ && StaysInPlace(at);
    return accepted || site_ || stays_ ? TDragObject::GetDragCursor(!stays_, at) : crArrow;
}

// A press that only slips must not tear a page out. Who drags a tab means to.
bool TDragDockObject::StaysInPlace(TPoint screen) const {
    return begins_inside_ && client_ && !OwnWindow(client_.Get()) && client_->HitTest(client_->ScreenToClient(screen));
}

// The innermost one that takes it. A window that moves with the client lies above them all.
TWinControl* TDragDockObject::FindSite(TPoint screen) {
    const TPoint corner = screen - grip_;
    const TRect place = RectFromBounds(corner, size_);
    WeakLink<TControl> below(ControlBehind(OwnWindow(client_.Get()), screen));
    for (; below && client_; below = below ? below->Parent() : nullptr) {
        DockRect = place;
        auto* const site = dynamic_cast<TWinControl*>(below.Get());
        if (!site || !site->DockSite || !site->Enabled() || client_->ContainsControl(site))
            continue;
        const TPoint at = site->ScreenToClient(screen);
        if (site->GetSiteInfo(*client_, at) && below && client_ && site->DockOver(*this, at) && below)
            return site;
    }
    // The pointer still holds a window that is smaller than what was docked.
    const TSize size = client_ ? client_->FloatingSize() : size_;
    const TPoint held{std::min(grip_.X, size.Width), std::min(grip_.Y, size.Height)};
    DockRect = RectFromBounds(screen - held, size);
    return nullptr;
}

// Whoever breaks the drag off still holds the button; whoever drops has let go of it.
void TDragDockObject::Finished(TControl*, TPoint, bool accepted) {
    const bool dropped = held_ && !(Desk::Get().Shift() & AnyButton);
    if (dropped && !accepted && !stays_ && client_)
        DropOn(site_.Get(), Desk::Get().Pointer());
}

bool TDragDockObject::DropOn(TWinControl* site, TPoint screen) {
    const WeakLink<TWinControl> to(site);
    TWinControl* const host = client_->HostDockSite();
    if (host && host != site && !host->DoUnDock(site, *client_))
        return false;
    if (!client_ || (site && !to))
        return false;
    if (site)
        site->DockDrop(*this, site->ScreenToClient(screen));
    else
        Float(*client_, DockRect);
    return true;
}

// --- the client

void TWinControl::DoStartDrag(TDragObject*& object) {
    if (drag_kind_ == kwv::DragKind::Drag)
        return TControl::DoStartDrag(object);
    OnStartDock(*this);
    if (!IsReleased())
        object = std::make_unique<TDragDockObject>(*this).release();
}

void TWinControl::DoEndDrag(TControl* target, TPoint at) {
    if (drag_kind_ == kwv::DragKind::Drag)
        TControl::DoEndDrag(target, at);
    else
        OnEndDock(*this);
}

bool TWinControl::ManualDock(TWinControl* site) {
    TDragDockObject dragged(*this);
    if (!site) {
        dragged.DockRect = RectFromBounds(dragged.DockRect.TopLeft(), FloatingSize());
        return dragged.DropOn(nullptr, {});
    }
    const TPoint corner = site->ClientToScreen({0, 0});
    dragged.DockRect = RectFromBounds(corner.X, corner.Y, Width(), Height());
    return dragged.DropOn(site, corner);
}

TSize TWinControl::FloatingSize() const { return IsInSite(*this) ? size_before_docking_ : TSize{Width(), Height()}; }

void TWinControl::Dock(TWinControl& site, const TRect& screen) {
    const WeakLink<TWinControl> self(this), host(site);
    size_before_docking_ = FloatingSize();
    site.DoAddDockClient(*this, screen);
    if (!self || !host || !host->ContainsControl(this))
        return;
    host_dock_site_ = host;
    dock_notices_ = Desk::Get().AddProcedure(*this, [self](TMessage& message, const auto& next) {
        const int msg = message.Msg;
        next(message);
        if ((msg == CM_TEXTCHANGED || msg == CM_VISIBLECHANGED) && self && self->host_dock_site_)
            self->host_dock_site_->DockNotification(*self, msg);
    });
}

// What is being typed inside goes to its place first: on its way the focus is lost, and nobody is left as usual.
//
// Whoever takes a client out of its site undocks it: also its own end, and that of what it stands in.
void TWinControl::SetParent(TWinControl* parent) {
    RefuseCircle(*this, parent);
    if (parent != Parent() && !Is(ComponentState::Destroying))
        LetTypingGo();
    const WeakLink<TWinControl> host = host_dock_site_;
    const WeakLink<TWinControl> focused(Desk::Get().Focus());
    const bool undocks = host && !host->ContainsControl(parent);
    if (undocks) {
        host->UnDockClient(*this);
        host_dock_site_ = nullptr;
        dock_notices_.Stop();
    }
    TControl::SetParent(parent);
    TCustomForm* const form = IsReleased() ? nullptr : GetParentForm(this);
    if (form && focused && focused != form && ContainsControl(focused.Get()) && !form->IsWindowVisible())
        form->focus_.TakeOver(*focused);
    if (undocks && host)
        host->DoRemoveDockClient();
}

// --- the site

bool TWinControl::GetSiteInfo(TWinControl& client, TPoint at) {
    bool can_dock = true;
    OnGetSiteInfo(*this, client, at, can_dock);
    return can_dock;
}

bool TWinControl::DockOver(TDragDockObject& source, TPoint at) {
    bool accept = true;
    OnDockOver(*this, source, at, accept);
    return accept;
}

void TWinControl::DockDrop(TDragDockObject& source, TPoint at) {
    source.Client()->Dock(*this, source.DockRect);
    if (!IsReleased() && OnDockDrop)
        OnDockDrop(*this, source, at);
}

void TWinControl::DoAddDockClient(TWinControl& client, const TRect& screen) {
    const TPoint place = ScreenToClient(screen.TopLeft());
    const WeakLink<TWinControl> added(client);
    client.SetParent(this);
    if (added)
        client.SetBounds(place.X, place.Y, screen.Width(), screen.Height());
}

bool TWinControl::DoUnDock(TWinControl* new_site, TWinControl& client) {
    bool allow = true;
    OnUnDock(*this, client, new_site, allow);
    return allow;
}

}  // namespace kwv
