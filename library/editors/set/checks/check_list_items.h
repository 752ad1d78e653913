// The items of a check list box.
#pragma once

#include "library/editors/set/checks/caption_items.h"
#include "platform/base/scope.h"

namespace kwv {

class TqvCheckListBoxItems;
class TqvCustomCheckListBox;

class TqvCheckListBoxItem : public TqvCaptionItem {
public:
    using TqvCaptionItem::TqvCaptionItem;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;

    const QString& Text() const { return Caption(); }
    void SetText(const QString& value) { SetCaption(value); }
    // The text, or the name of the class while there is none.
    QString DisplayName() const;

    TqvCheckBoxState State() const { return state_; }
    // The value of the list follows. Where that is an integer, grayed becomes unchecked.
    void SetState(TqvCheckBoxState value);
    bool Checked() const { return state_ == TqvCheckBoxState::Checked; }
    void SetChecked(bool value) { SetState(value ? TqvCheckBoxState::Checked : TqvCheckBoxState::Unchecked); }

    bool Enabled() const { return enabled_; }
    void SetEnabled(bool value) { Change(enabled_, value); }
    int ImageIndex() const { return image_index_; }  // −1: none.
    void SetImageIndex(int value) { Change(image_index_, value); }
    // Whatever the application attaches. The item neither owns nor stores it.
    TPersistent* ItemObject = nullptr;

private:
    TqvCheckBoxState state_ = TqvCheckBoxState::Unchecked;
    bool enabled_ = true;
    int image_index_ = -1;
};

// Between BeginUpdate and EndUpdate the list and its value stand still.
class TqvCheckListBoxItems : public TqvCaptionItems {
public:
    explicit TqvCheckListBoxItems(TqvCustomCheckListBox& list);

    // These three raise, and change nothing, when the value of the list can't hold so many items.
    void Assign(const TPersistent& source) override;
    TqvCheckListBoxItem& AddItem() { return static_cast<TqvCheckListBoxItem&>(TqvCaptionItems::Add()); }
    TqvCheckListBoxItem& Add(const QString& text = {});

    TqvCheckListBoxItem& operator[](int index) const { return static_cast<TqvCheckListBoxItem&>(Item(index)); }
    // The first item with that text, whatever the case, or with that object. −1: there is none.
    int IndexOf(const QString& text) const;
    int IndexOfItemObject(const TPersistent* object) const;

    TqvCheckStates States() const;
    // Whether that is known without asking each item.
    bool AreAllUnchecked() const { return are_all_unchecked_; }
    // The states that change in its scope don't reach the value of the list.
    [[nodiscard]] CountInScope LockChanged() { return CountInScope(state_locks_); }

protected:
    void Update(TCollectionItem* item) override;

private:
    friend class TqvCheckListBoxItem;
    friend class TqvCustomCheckListBox;
    void StateChanged(TqvCheckListBoxItem& item);

    TqvCustomCheckListBox& list_;
    int state_locks_ = 0;
    bool is_sorting_ = false;
    bool is_state_changing_ = false;
    bool are_all_unchecked_ = true;
};

}  // namespace kwv
