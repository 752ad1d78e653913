#include "library/editors/set/checks/check_list_items.h"

#include "library/editors/set/checks/check_list_box.h"
#include "platform/objects/class_info.h"

namespace kwv {

// --- An item

const ClassInfo& TqvCheckListBoxItem::Info() {
    using Own = TqvCheckListBoxItem;
    static const ClassInfo info = Describe<Own>("TqvCheckListBoxItem", TqvCaptionItem::Info())
                                      .Hide("Caption")
                                      .Property("Enabled", &Own::Enabled, &Own::SetEnabled, true)
                                      .Property("ImageIndex", &Own::ImageIndex, &Own::SetImageIndex, -1)
                                      .Property("State", &Own::State, &Own::SetState, TqvCheckBoxState::Unchecked)
                                      .Property("Text", &Own::Text, &Own::SetText, QString());
    return info;
}

void TqvCheckListBoxItem::Assign(const TPersistent& source) {
    const Updating update(*Collection());
    if (const auto* const other = dynamic_cast<const TqvCheckListBoxItem*>(&source)) {
        SetEnabled(other->enabled_);
        SetImageIndex(other->image_index_);
        ItemObject = other->ItemObject;
        SetState(other->state_);
    }
    TqvCaptionItem::Assign(source);
}

QString TqvCheckListBoxItem::DisplayName() const { return Text().isEmpty() ? Class().Name() : Text(); }

void TqvCheckListBoxItem::SetState(TqvCheckBoxState value) {
    auto& items = static_cast<TqvCheckListBoxItems&>(*Collection());
    if (value == TqvCheckBoxState::Grayed && !items.list_.CanStoreGrayed())
        value = TqvCheckBoxState::Unchecked;
    if (std::exchange(state_, value) != value)
        items.StateChanged(*this);
}

// --- All of them

TqvCheckListBoxItems::TqvCheckListBoxItems(TqvCustomCheckListBox& list)
    : TqvCaptionItems(&list, TqvCheckListBoxItem::Info(),
                      [&list](TCollection* items) {
                          list.CheckItemCount(items->Count() + 1, list.EditValueFormat());
                          return std::make_unique<TqvCheckListBoxItem>(items);
                      }),
      list_(list) {}

void TqvCheckListBoxItems::Assign(const TPersistent& source) {
    if (const auto* const other = dynamic_cast<const TCollection*>(&source))
        list_.CheckItemCount(other->Count(), list_.EditValueFormat());
    TqvCaptionItems::Assign(source);
}

TqvCheckListBoxItem& TqvCheckListBoxItems::Add(const QString& text) {
    const Updating update(*this);
    TqvCheckListBoxItem& item = AddItem();
    item.SetText(text);
    return item;
}

int TqvCheckListBoxItems::IndexOf(const QString& text) const {
    for (int index = 0; index < Count(); ++index)
        if ((*this)[index].Text().compare(text, Qt::CaseInsensitive) == 0)
            return index;
    return -1;
}

int TqvCheckListBoxItems::IndexOfItemObject(const TPersistent* object) const {
    for (int index = 0; index < Count(); ++index)
        if ((*this)[index].ItemObject == object)
            return index;
    return -1;
}

TqvCheckStates TqvCheckListBoxItems::States() const {
    TqvCheckStates states;
    for (int index = 0; index < Count(); ++index)
        states.push_back((*this)[index].State());
    return states;
}

void TqvCheckListBoxItems::StateChanged(TqvCheckListBoxItem& item) {
    are_all_unchecked_ = false;
    if (state_locks_ > 0)
        return list_.InnerCheckListBox().Invalidate();
    list_.is_value_from_states_ = true;
    const InScope changing(is_state_changing_, true);
    Changed(&item);
}

// The list hears of the new order, and not of each move that leads to it.
void TqvCheckListBoxItems::Update(TCollectionItem* item) {
    if (is_sorting_)
        return;
    const WeakLink<TCollectionItem> changed = item;
    {
        const InScope sorting(is_sorting_, true);
        TqvCaptionItems::Update(item);
    }
    list_.ItemsChanged(changed.Get());
}

}  // namespace kwv
