#include "library/pagecontrol/tabs.h"

#include "library/base/geometry.h"
#include "library/pagecontrol/page_control_strings.h"
#include "library/pagecontrol/painters/tab_painter.h"
#include "library/pagecontrol/tab_control.h"
#include "platform/base/change_lock.h"
#include "platform/base/finally.h"
#include "platform/base/guard.h"
#include "platform/base/scope.h"
#include "platform/objects/class_info.h"
#include "platform/windows/enabled_in_effect.h"

namespace kwv {

// --- one tab

TqvTab::TqvTab(TqvTabs& owner, int index, QString caption)
    : owner_(owner), index_(index), caption_(std::move(caption)), image_index_(index) {}

const ClassInfo& TqvTab::Info() {
    using T = TqvTab;
    static const ClassInfo info = Describe<T>("TqvTab", TPersistent::Info())
                                      .Property("Caption", &T::Caption, &T::SetCaption)
                                      .Color("Color", &T::Color, &T::SetColor, clDefault)
                                      .Property("Enabled", &T::Enabled, &T::SetEnabled, true)
                                      .Property("Highlighted", &T::Highlighted, &T::SetHighlighted)
                                      .Property("ImageIndex", &T::ImageIndex, &T::SetImageIndex)
                                      .Stored(&T::IsImageIndexStored)
                                      .Property("Selected", &T::Selected, &T::SetSelected)
                                      .Property("Visible", &T::Visible, &T::SetVisible, true);
    return info;
}

TPersistent* TqvTab::GetOwner() const { return &owner_; }
TqvCustomTabControl& TqvTab::TabControl() const { return owner_.TabControl(); }

void TqvTab::AssignTo(TPersistent& target) const {
    auto* const tab = dynamic_cast<TqvTab*>(&target);
    if (!tab)
        return TPersistent::AssignTo(target);
    const int image_index = TabControl().GetTabImageIndex(index_);
    const Updating update(tab->owner_);
    tab->SetCaption(caption_);
    tab->SetEnabled(enabled_);
    tab->SetHighlighted(highlighted_);
    tab->SetImageIndex(image_index);
    tab->Object = Object;
    tab->SetSelected(selected_);
    tab->SetVisible(visible_);
}

template <class Value>
void TqvTab::Change(Value& field, const Value& value, TabChange change) {
    if (field == value)
        return;
    field = value;
    if (visible_index_ >= 0 && !owner_.IsUpdating())
        TabControl().TabChanged(*this, change);
}

void TqvTab::SetCaption(const QString& value) { Change(caption_, value, TabChange::Layout); }
void TqvTab::SetColor(TColor value) { Change(color_, value, TabChange::Color); }
void TqvTab::SetEnabled(bool value) { Change(enabled_, value, TabChange::Enabled); }
void TqvTab::SetHighlighted(bool value) { Change(highlighted_, value, TabChange::Highlighted); }
void TqvTab::SetImageIndex(int value) { Change(image_index_, std::max(value, -1), TabChange::Layout); }

void TqvTab::SetSelected(bool value) {
    if (selected_ == value)
        return;
    TqvCustomTabControl& control = TabControl();
    if (value && !control.Is(ComponentState::Loading)) {
        if (!control.TabPainter().PainterClass().AllowsMultiSelection) {
            if (index_ != control.TabIndex())
                return;
        } else if (std::ranges::any_of(owner_.tabs_, &TqvTab::selected_)) {
            control.MultiSelect = true;
        }
    }
    Change(selected_, value, TabChange::Selected);
}

void TqvTab::SetVisible(bool value) {
    if (std::exchange(visible_, value) == value)
        return;
    TqvCustomTabControl& control = TabControl();
    const bool was_current = !value && index_ == control.TabIndex();
    const auto leave_hidden_tab = [&] {
        if (was_current)
            control.CurrentTabHidden();
    };
    TryFinally([this] { owner_.ListChanged(std::max(index_, 0)); }, leave_hidden_tab);
}

// Its memory may outlast it, while the tabs are held.
void TqvTab::Leave() {
    index_ = -1;
    CutLinks();
}

bool TqvTab::IsEnabledInEffect() const { return enabled_ && kwv::IsEnabledInEffect(TabControl()); }
bool TqvTab::IsMain() const { return visible_index_ >= 0 && visible_index_ == TabControl().MainTab(); }
bool TqvTab::IsHot() const { return visible_index_ >= 0 && visible_index_ == TabControl().HotTab(); }
bool TqvTab::IsPressed() const { return visible_index_ >= 0 && visible_index_ == TabControl().PressedTab(); }
bool TqvTab::IsFocused() const { return visible_index_ >= 0 && visible_index_ == TabControl().FocusedTab(); }

// During an update the layout is still that of the tabs before it.
TabPlace TqvTab::Place() const {
    const std::vector<TabPlace>& places = TabControl().Layout().Tabs;
    return visible_index_ >= 0 && visible_index_ < std::ssize(places) ? places[visible_index_] : TabPlace{};
}

TRect TqvTab::GetNormalRect() const { return Place().NormalRect; }

TRect TqvTab::GetAdjustedRect() const {
    const TRect rect = GetNormalRect();
    if (rect.IsEmpty())
        return {};
    const TRect by = TabControl().TabPainter().GetTabRectAdjustment(*this);
    return {rect.Left + by.Left, rect.Top + by.Top, rect.Right + by.Right, rect.Bottom + by.Bottom};
}

TRect TqvTab::GetShownRect() const {
    const TabLayout& layout = TabControl().Layout();
    return GetAdjustedRect().Intersected(IsOnNearSide() ? layout.NearRowsRect : layout.FarRowsRect);
}

bool TqvTab::IsOnNearSide() const { return Place().DisplayRow < TabControl().Layout().NearRowCount; }

TqvTabPosition TqvTab::GetEffectiveSide() const {
    using enum TqvTabPosition;
    if (TabControl().Orientation().AreRowsVertical())
        return IsOnNearSide() ? Left : Right;
    return IsOnNearSide() ? Top : Bottom;
}

// --- the list

TPersistent* TqvTabs::GetOwner() const { return &control_; }

void TqvTabs::CheckIndex(const char* operation, int index, int count) const {
    if (index < 0 || index >= count)
        throw PageControlError("TqvTabs", operation, FillIn(PageControlString("sqvPCTabIndexError"), index));
}

TqvTab& TqvTabs::GetTab(int index) const {
    CheckIndex("GetTab", index, Count());
    return *tabs_[index];
}

TqvTab& TqvTabs::GetVisibleTab(int visible_index) const {
    if (visible_index >= 0 && visible_index < VisibleTabCount())
        return *visible_[visible_index];
    throw PageControlError(
        "TqvTabs", "GetVisibleTab",
        FillIn(PageControlString("sqvPCTabVisibleIndexOutsOfBounds"), visible_index, VisibleTabCount() - 1));
}

int TqvTabs::NearestVisibleIndex(int index) const {
    for (; index < Count(); ++index)
        if (tabs_[index]->visible_index_ >= 0)
            return tabs_[index]->visible_index_;
    return VisibleTabCount() - 1;
}

QString TqvTabs::Get(int index) const {
    CheckIndex("Get", index, Count());
    return tabs_[index]->Caption();
}

void TqvTabs::Put(int index, const QString& caption) { GetTab(index).SetCaption(caption); }

void TqvTabs::Insert(int index, const QString& caption, TPersistent* object) {
    CheckIndex("Insert", index, Count() + 1);
    const auto tab = std::make_shared<TqvTab>(*this, index, caption);
    tab->Object = object;
    tabs_.insert(tabs_.begin() + index, tab);
    if (Count() == 1)
        control_.FirstTabAdded();
    ListChanged(index);
}

void TqvTabs::Delete(int index) {
    CheckIndex("Delete", index, Count());
    tabs_[index]->Leave();
    tabs_.erase(tabs_.begin() + index);
    ListChanged(index);
}

void TqvTabs::Move(int from, int to) {
    if (from == to)
        return;
    CheckIndex("GetTab", from, Count());
    CheckIndex("GetTab", to, Count());
    const std::shared_ptr<TqvTab> tab = tabs_[from];
    tabs_.erase(tabs_.begin() + from);
    tabs_.insert(tabs_.begin() + to, tab);
    ListChanged(std::min(from, to));
}

void TqvTabs::Clear() {
    if (tabs_.empty())
        return;
    for (const auto& tab : tabs_)
        tab->Leave();
    tabs_.clear();
    ListChanged(0);
}

void TqvTabs::EndUpdate() {
    if (update_count_ > 0 && --update_count_ == 0)
        control_.LayoutChanged();
}

void TqvTabs::Hold(const std::function<void()>& work) {
    const AtScopeEnd catch_up([this] {
        if (hold_count_ == 0 && std::exchange(changed_while_held_, false))
            Guarded([this] { ListChanged(0); });
    });
    const CountInScope held(hold_count_);
    work();
}

// The tabs before this index have kept their numbers.
void TqvTabs::ListChanged(int from) {
    for (int index = from; index < Count(); ++index)
        tabs_[index]->index_ = index;
    if (IsHeld()) {
        changed_while_held_ = true;
        return;
    }

    int kept = 0;
    for (int index = from - 1; index >= 0 && kept == 0; --index)
        kept = tabs_[index]->visible_index_ + 1;
    visible_.resize(kept);
    for (int index = from; index < Count(); ++index) {
        const std::shared_ptr<TqvTab>& tab = tabs_[index];
        tab->visible_index_ = tab->visible_ ? VisibleTabCount() : -1;
        if (tab->visible_)
            visible_.push_back(tab);
    }
    if (!IsUpdating())
        control_.LayoutChanged();
}

}  // namespace kwv
