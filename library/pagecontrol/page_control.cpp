// The list of pages, and how one becomes the active page. A change may begin at either end: a new TabIndex activates
// its page, and a new ActivePage sets TabIndex. The end where it begins fires the events, and the other follows
// silently.
#include "library/pagecontrol/page_control.h"

#include "library/pagecontrol/page_control_strings.h"
#include "platform/base/change_lock.h"
#include "platform/base/guard.h"
#include "platform/base/scope.h"
#include "platform/objects/class_info.h"
#include "platform/windows/form.h"

namespace kwv {
namespace {

bool IsSelectable(const TqvTabSheet& page) {
    return page.TabVisible() && page.Enabled() && !page.Is(ComponentState::Destroying);
}

}  // namespace

const ClassInfo& TqvPageControl::Info() {
    using T = TqvPageControl;
    static const ClassInfo info = Describe<T>("TqvPageControl", TqvCustomTabControl::Info())
                                      .Reference("ActivePage", &T::ActivePage, &T::SetActivePage)
                                      .Event("OnPageChanging", &T::OnPageChanging);
    return info;
}

void TqvPageControl::BeforeDestruction() {
    active_page_ = nullptr;
    TqvCustomTabControl::BeforeDestruction();
}

// --- the list

TqvTabSheet& TqvPageControl::Pages(int index) const {
    CheckListIndex(index, PageCount());
    return *pages_[index];
}

TControl* TqvPageControl::GetTabPage(int index) const {
    return index >= 0 && index < PageCount() ? pages_[index] : nullptr;
}

int TqvPageControl::IndexOfPage(const TqvTabSheet* page) const {
    const auto found = std::ranges::find(pages_, page);
    return found == pages_.end() ? -1 : int(found - pages_.begin());
}

TqvTabSheet* TqvPageControl::FindNextPage(const TqvTabSheet* from, PageDirection direction, PageChoice choice) const {
    const int count = PageCount();
    const int step = direction == PageDirection::Forward ? 1 : -1;
    const int start = Owns(from) ? IndexOfPage(from) : step > 0 ? -1 : count;
    for (int steps = 1; steps <= count; ++steps) {
        TqvTabSheet* const page = pages_[(start + steps * step + count) % count];
        if (page != from && (choice == PageChoice::Any || IsSelectable(*page)))
            return page;
    }
    return nullptr;
}

void TqvPageControl::SelectNextPage(PageDirection direction, PageChoice choice) {
    if (TqvTabSheet* const page = FindNextPage(active_page_, direction, choice))
        SetActivePage(page);
}

void TqvPageControl::InsertPage(TqvTabSheet& page) {
    page.SetVisible(false);
    {
        const Updating update(WritableTabs());
        pages_.push_back(&page);
        WritableTabs().Add(page.Caption());
        if (!active_page_)
            ForgetTabIndex();
        CopyToTab(page);
        page.SetPageControlLink(this);
    }
    if (!Owns(&page))
        return;
    if (Is(ComponentState::Loading)) {  // nothing is aligned yet, but the page's children are anchored in it
        page_bounds_ = ClientRect();
        AdjustClientRect(page_bounds_);
    }
    page.SetBounds(page_bounds_);
    if (!Is(ComponentState::Loading) && !active_page_ && page.TabVisible())
        SetActivePage(&page);
}

// The nearest selectable page behind this one, else before it.
TqvTabSheet* TqvPageControl::HeirOf(int index) const {
    for (const int step : {1, -1})
        for (int other = index + step; other >= 0 && other < PageCount(); other += step)
            if (IsSelectable(*pages_[other]))
                return pages_[other];
    return nullptr;
}

// The neighbour of the active page takes over. Any other page leaves without the person noticing.
void TqvPageControl::RemovePage(TqvTabSheet& page) {
    const int index = IndexOfPage(&page);
    if (index < 0)  // it is on its way out already, and one of the handlers has released it
        return page.SetPageControlLink(nullptr);
    const AtScopeEnd let_go([&] {
        if (page.PageControl() == this)
            Guarded([&] { page.SetPageControlLink(nullptr); });
    });

    const bool was_active = active_page_ == &page;
    const WeakLink<TqvTabSheet> heir(was_active ? HeirOf(index) : nullptr);
    if (was_active)
        active_page_ = nullptr;
    pages_.erase(pages_.begin() + index);
    ForgetTabIndex();
    Guarded([&] { WritableTabs().Delete(index); });  // the page goes, even if its neighbours can't be drawn
    if (Is(ComponentState::Destroying))
        return;
    const AtScopeEnd follow([this] { FollowActivePage(); });
    if (!was_active)
        return;

    Guarded([&] { CanChangePage(heir.Get()); });  // it is told, and can refuse neither by its answer nor by failing
    // The form itself has the focus after the control on the page that had it went first.
    const TCustomForm* const form = GetParentForm(this);
    const bool has_focus = HasFocusInside(&page) || (form && form->Focused());
    const bool was_seen = page.IsWindowVisible();
    Guarded([&] { page.SetVisible(false); });  // nor can a text there that is refused
    if (was_seen && page.IsReleased())         // it hears of no change any more
        Guarded([&] { page.DoHide(); });
    if (active_page_ || IsReleased())  // a handler has made its own choice
        return;
    // It may also have closed the neighbour, as a document closes its details.
    ExchangePages(nullptr, Owns(heir.Get()) ? heir.Get() : FindNextPage(nullptr, PageDirection::Forward),
                  has_focus ? Focus::Follows : Focus::Stays);
}

void TqvPageControl::MovePage(TqvTabSheet& page, int to) {
    if (to >= PageCount())
        throw EListError(FillIn(PageControlString("sqvPCPageIndexError"), to, PageCount() - 1));
    CheckListIndex(to, PageCount());
    const int from = IndexOfPage(&page);
    if (from < 0)
        return;
    const AtScopeEnd follow([this] { FollowActivePage(); });
    pages_.erase(pages_.begin() + from);
    pages_.insert(pages_.begin() + to, &page);
    WritableTabs().Move(from, to);
    UpdateTab(page);
}

// Each setter may reach a handler that takes the page away.
void TqvPageControl::CopyToTab(const TqvTabSheet& page) {
    const WeakLink<TqvTab> tab(Tabs()[IndexOfPage(&page)]);
    tab->SetEnabled(page.Enabled());
    tab->SetHighlighted(page.Highlighted());
    tab->SetCaption(page.Caption());
    if (tab)
        tab->SetImageIndex(page.ImageIndex());
    if (tab)
        tab->SetVisible(page.TabVisible());
}

// Whoever has set the image of a tab meant one of the former images.
void TqvPageControl::ImagesChanged() {
    if (!Is(ComponentState::Destroying)) {
        const Updating update(WritableTabs());
        for (int index = 0; index < std::min(PageCount(), Tabs().Count()); ++index)
            WritableTabs()[index].SetImageIndex(pages_[index]->ImageIndex());
    }
    TqvCustomTabControl::ImagesChanged();
}

void TqvPageControl::UpdateTab(TqvTabSheet& page) {
    if (!Owns(&page) || Is(ComponentState::Destroying))
        return;
    if (&page != active_page_)
        return CopyToTab(page);
    const AtScopeEnd follow([this] { FollowActivePage(); });
    CopyToTab(page);
    // When a handler has refused the change from a hidden tab to its neighbour, the page goes on without a tab.
    const bool is_kept = !page.TabVisible() && VisibleTabCount() > 0;
    if (&page == active_page_ && !is_kept)
        SetTabIndex(TabIndexOfActivePage());
}

// --- the active page

int TqvPageControl::TabIndexOfActivePage() const {
    return active_page_ && active_page_->TabVisible() ? ActivePageIndex() : -1;
}

// It runs however a change ends, so it raises nothing itself.
void TqvPageControl::FollowActivePage() {
    const InScope following(is_following_page_, true);
    const ChangeEventsLock silently(*this);
    Guarded([this] { SetTabIndex(TabIndexOfActivePage()); });
}

void TqvPageControl::SetActivePage(TqvTabSheet* page) {
    if (is_following_page_ || Is(ComponentState::Destroying) || (page && !Owns(page)))
        return;
    const AtScopeEnd follow([this] { FollowActivePage(); });  // also back, after a refusal
    ChangeActivePage(page);
}

bool TqvPageControl::CanChangePage(TqvTabSheet* page) {
    bool allow_change = true;
    if (!ChangeEventsLocked())
        OnPageChanging(*this, page, allow_change);
    return allow_change;
}

bool TqvPageControl::HasFocusInside(const TqvTabSheet* page) const {
    const TCustomForm* const form = GetParentForm(this);
    return form && page && page->ContainsControl(form->ActiveControl());
}

// What is being typed on the old page is stored first, also while another form is the active one. Then the focus goes
// to that page itself, so that the control that has it can refuse to be left while it is still shown.
void TqvPageControl::ChangeActivePage(TqvTabSheet* page) {
    const auto is_still_wanted = [&] { return page != active_page_ && (!page || Owns(page)) && !IsReleased(); };
    if (page == active_page_ || !CanChangePage(page) || !is_still_wanted())
        return;
    const bool has_focus = HasFocusInside(active_page_);
    if (has_focus) {
        active_page_->StoreFocusedTyping();
        if (!is_still_wanted())
            return;
        GetParentForm(this)->SetActiveControl(active_page_);
        const TCustomForm* const form = GetParentForm(this);
        if (!form || form->ActiveControl() != active_page_ || !is_still_wanted())
            return;
    }
    ExchangePages(active_page_, page, has_focus ? Focus::Follows : Focus::Stays);
}

// Every step can reach a handler. If that activates another page or takes the new one away, this exchange ends there.
void TqvPageControl::ExchangePages(TqvTabSheet* old_page, TqvTabSheet* new_page, Focus focus) {
    const int exchange = ++exchanges_;
    const auto goes_on = [&] { return exchange == exchanges_ && (!new_page || Owns(new_page)) && !IsReleased(); };
    const auto activate = [this](TWinControl* control) {
        if (TCustomForm* const form = GetParentForm(this); form && control)
            form->SetActiveControl(control);
    };
    const AtScopeEnd only_active_page_shows([&] {
        for (TqvTabSheet* const page : {new_page, old_page})
            if (Owns(page))
                Guarded([&] { page->SetVisible(page == active_page_); });
    });

    if (old_page)
        Guarded([&] { old_page->SetVisible(false); });
    if (new_page && goes_on()) {
        new_page->BringToFront();
        new_page->SetVisible(true);
    }
    if (new_page && focus == Focus::Follows && goes_on())
        activate(new_page->CanFocus() ? static_cast<TWinControl*>(new_page) : this);
    if (!goes_on())
        return;

    active_page_ = new_page;
    Invalidate();
    TqvCustomTabControl::NotifyChange();
    if (const TCustomForm* const form = GetParentForm(this); form && new_page && form->ActiveControl() == new_page)
        activate(new_page->FindNextControl(nullptr, true, true, false));
}

// --- the current tab

bool TqvPageControl::CanChangeTab(int new_index) {
    return TqvCustomTabControl::CanChangeTab(new_index) &&
           (new_index < 0 || new_index >= PageCount() || CanChangePage(pages_[new_index]));
}

void TqvPageControl::ActivatePageOfTabIndex() { SetActivePage(TabIndex() >= 0 ? &Pages(TabIndex()) : nullptr); }

// When the focus has refused to leave the old page, the tab has gone back and there is nothing to tell.
void TqvPageControl::NotifyChange() {
    const int wanted = TabIndex();
    const TqvTabSheet* const before = active_page_;
    {
        const ChangeEventsLock silently(*this);
        ActivatePageOfTabIndex();
    }
    if (active_page_ != before || TabIndex() == wanted)
        TqvCustomTabControl::NotifyChange();
}

// --- as a parent

// Hidden pages keep the size of the page area too: anchors and stored bounds of their children refer to it.
void TqvPageControl::AlignControls(TControl* control, TRect& area) {
    TRect bounds = area;
    AdjustClientRect(bounds);
    TqvCustomTabControl::AlignControls(control, area);
    if (std::exchange(page_bounds_, bounds) == bounds)
        return;
    for (int index = 0; index < PageCount(); ++index)
        pages_[index]->SetBounds(bounds);
}

// What the active page covers is painted only once, when the page asks for a copy of it.
void TqvPageControl::Paint(TCanvas& canvas) {
    const SavedState saved(canvas);
    if (!IsPaintingCopy() && active_page_ && active_page_->Visible() && !active_page_->HasShape())
        canvas.ExcludeClip(active_page_->BoundsRect());
    TqvCustomTabControl::Paint(canvas);
}

void TqvPageControl::ShowControl(TControl& control) {
    if (auto* const page = dynamic_cast<TqvTabSheet*>(&control))
        SetActivePage(page);
    TqvCustomTabControl::ShowControl(control);
}

// The pages are stored in their order, which isn't that in which they lie on one another.
void TqvPageControl::GetChildren(const std::function<void(TComponent&)>& report, const TComponent& root) const {
    for (TqvTabSheet* const page : std::vector(pages_))
        if (page->Owner() == &root)
            report(*page);
    TqvCustomTabControl::GetChildren(
        [&](TComponent& child) {
            if (!Owns(dynamic_cast<TqvTabSheet*>(&child)))
                report(child);
        },
        root);
}

void TqvPageControl::SetChildOrder(TComponent& child, int order) {
    if (auto* const page = dynamic_cast<TqvTabSheet*>(&child); Owns(page))
        page->SetPageIndex(std::min(order, PageCount() - 1));
}

void TqvPageControl::Loaded() {
    FollowActivePage();
    TqvCustomTabControl::Loaded();
    const ChangeEventsLock silently(*this);
    if (active_page_ && !active_page_->Enabled())
        SetActivePage(nullptr);
}

}  // namespace kwv
