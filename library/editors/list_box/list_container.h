// What the library's list boxes have in common: a container around an inner list, a data binding that decides whether
// the person may choose, and a height that can snap to whole rows.
#pragma once

#include "library/data/data_binding.h"
#include "library/editors/control/edit_container.h"
#include "library/foundation/containers/inner_list_box.h"

namespace kwv {

class TqvCustomListContainer : public TqvCustomEditContainer {
public:
    using TqvCustomEditContainer::TqvCustomEditContainer;

    // --- Selection
    int ItemIndex() const { return list_->ItemIndex(); }  // −1: none.
    void SetItemIndex(int value) { list_->SetItemIndex(value); }
    bool AutoComplete() const { return list_->AutoComplete; }
    void SetAutoComplete(bool value) { list_->AutoComplete = value; }
    int AutoCompleteDelay() const { return list_->AutoCompleteDelay; }
    void SetAutoCompleteDelay(int value) { list_->AutoCompleteDelay = value; }

    // --- Places, in its own coordinates
    int TopIndex() const { return list_->TopIndex(); }
    void SetTopIndex(int value) { list_->SetTopIndex(value); }
    // Outside the list −1. Below the last item the count, or −1 if an existing one is wanted.
    int ItemAtPos(TPoint at, bool existing) const;
    TRect ItemRect(int index) const;
    int ItemHeight() const { return list_->ItemHeight(); }
    int Columns() const { return list_->Columns(); }
    void SetColumns(int value) { list_->SetColumns(value); }
    int ScrollWidth() const { return list_->ScrollWidth(); }
    void SetScrollWidth(int value);
    int TabWidth() const { return list_->TabWidth(); }
    void SetTabWidth(int value) { list_->SetTabWidth(value); }
    // Whether its height snaps to whole rows. Not while its parent gives it its height.
    bool IntegralHeight() const { return integral_height_; }
    void SetIntegralHeight(bool value);

    // --- Data
    TqvCustomDataBinding& DataBinding() const { return *binding_; }
    bool ReadOnly() const { return binding_->FetchReadOnly(); }
    void SetReadOnly(bool value) { binding_->SetReadOnly(value); }
    bool IsReadOnly() const override { return binding_ && binding_->IsControlReadOnly(); }
    bool ExecuteAction(TAction& action) override;
    bool UpdateAction(TAction& action) override;

protected:
    virtual std::unique_ptr<TqvCustomDataBinding> CreateDataBinding();
    // A descendant calls this once, in its Initialize.
    void UseInnerList(TqvCustomInnerListBox& list);
    // Also asked for rows beyond the last.
    virtual int GetListRowHeight(int index) = 0;
    // Whether choosing an item changes the value, and so needs the consent of the binding.
    virtual bool IsSelectionTheValue() const { return true; }

    void Initialize() override;
    void AlignInnerControl() override;
    bool CanResize(int& width, int& height) override;
    void Resize() override;
    void RequestAlign() override;
    void WndProc(TMessage& message) override;
    void KeyDown(int& key, ShiftState shift) override;
    void KeyPress(QChar& key) override;
    void DoExit() override;
    void StoreOwnTyping() override { binding_->CommitOnExit(); }

private:
    int SnappedHeight(int width, int height);
    bool MayChoose() { return !IsSelectionTheValue() || binding_->TryModify(); }

    TqvCustomInnerListBox* list_ = nullptr;
    std::unique_ptr<TqvCustomDataBinding> binding_;
    bool integral_height_ = false;
    bool is_exiting_ = false;
};

}  // namespace kwv
