// A list box in the look of the editors: a container with its frame and styles around an inner list. Its data binding
// decides whether the user may choose, and reads and writes the text of the chosen item.
#pragma once

#include "library/data/data_binding.h"
#include "library/editors/control/edit_container.h"
#include "library/foundation/containers/inner_list_box.h"

namespace kwv {

class TqvListBox;

using TqvListBoxDrawItemEvent = Event<TqvListBox&, TCanvas&, int /*index*/, const TRect&, ItemState>;
using TqvListBoxMeasureItemEvent = Event<TqvListBox&, int /*index*/, int& /*height*/>;

class TqvInnerListBox : public TqvCustomInnerListBox {
public:
    // The owner is its list box.
    explicit TqvInnerListBox(TComponent* owner);

    TqvListBox& GetOwnerListBox() const { return owner_; }

    bool ExecuteAction(TAction& action) override;
    bool UpdateAction(TAction& action) override;

protected:
    friend class TqvListBox;

    using TqvListBoxDrawItemEvent = Event<TqvListBox&, TCanvas&, int /*index*/, const TRect&, ItemState>;
    using TqvListBoxMeasureItemEvent = Event<TqvListBox&, int /*index*/, int& /*height*/>;

    void Dispatch(TMessage& message) override;
    void DoClick() override;
    void DrawItem(TCanvas& canvas, int index, const TRect& rect, ItemState state) override;
    void MeasureItem(int index, int& height) override;

private:
    TqvListBox& owner_;
};

class TqvListBox : public TqvCustomEditContainer {
public:
    using TqvCustomEditContainer::TqvCustomEditContainer;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TqvInnerListBox& InnerListBox() const { return *inner_; }

    // --- Items
    TStringList& Items() const { return inner_->Items(); }
    // Copies the items, and then chooses the one that the binding names.
    void SetItems(const TStringList& value);
    void Clear() { Items().Clear(); }
    int Count() const { return inner_->Count(); }
    void SetCount(int value) { inner_->SetCount(value); }  // Of a virtual list.
    bool Sorted() const { return Items().Sorted(); }
    void SetSorted(bool value) { Items().SetSorted(value); }
    kwv::ListStyle ListStyle() const { return inner_->ListStyle(); }
    void SetListStyle(kwv::ListStyle value);

    // --- Selection
    int ItemIndex() const { return inner_->ItemIndex(); }  // −1: none.
    void SetItemIndex(int value) { inner_->SetItemIndex(value); }
    bool Selected(int index) const { return inner_->Selected(index); }
    bool MultiSelect() const { return inner_->MultiSelect(); }
    void SetMultiSelect(bool value) { inner_->SetMultiSelect(value); }
    bool ExtendedSelect() const { return inner_->ExtendedSelect; }
    void SetExtendedSelect(bool value) { inner_->ExtendedSelect = value; }
    bool AutoComplete() const { return inner_->AutoComplete; }
    void SetAutoComplete(bool value) { inner_->AutoComplete = value; }
    int AutoCompleteDelay() const { return inner_->AutoCompleteDelay; }
    void SetAutoCompleteDelay(int value) { inner_->AutoCompleteDelay = value; }

    // --- Places, in its own coordinates
    int TopIndex() const { return inner_->TopIndex(); }
    void SetTopIndex(int value) { inner_->SetTopIndex(value); }
    // Outside the list −1. Below the last item the count, or −1 if an existing one is wanted.
    int ItemAtPos(TPoint at, bool existing) const;
    TRect ItemRect(int index) const;
    int ItemHeight() const { return inner_->ItemHeight(); }
    void SetItemHeight(int value);
    int Columns() const { return inner_->Columns(); }
    void SetColumns(int value);
    int ScrollWidth() const { return inner_->ScrollWidth(); }
    void SetScrollWidth(int value);
    int TabWidth() const { return inner_->TabWidth(); }
    void SetTabWidth(int value) { inner_->SetTabWidth(value); }
    // Whether its height snaps to whole rows. Not while its parent gives it its height.
    bool IntegralHeight() const { return integral_height_; }
    void SetIntegralHeight(bool value);

    // --- Data
    TqvCustomDataBinding& DataBinding() const { return *binding_; }
    bool ReadOnly() const { return binding_->FetchReadOnly(); }
    void SetReadOnly(bool value) { binding_->SetReadOnly(value); }
    bool IsReadOnly() const override { return binding_->IsControlReadOnly(); }
    bool ExecuteAction(TAction& action) override;
    bool UpdateAction(TAction& action) override;

    // --- Events
    TqvListBoxDrawItemEvent OnDrawItem;
    TqvListBoxMeasureItemEvent OnMeasureItem;
    // A virtual list asks these. They are those of the inner list, which is their sender.
    using DataEvent = decltype(TListBox::OnData);
    using DataFindEvent = decltype(TListBox::OnDataFind);
    using DataObjectEvent = decltype(TListBox::OnDataObject);
    const DataEvent& OnData() const { return inner_->OnData; }
    void SetOnData(const DataEvent& handler) { inner_->OnData = handler; }
    const DataFindEvent& OnDataFind() const { return inner_->OnDataFind; }
    void SetOnDataFind(const DataFindEvent& handler) { inner_->OnDataFind = handler; }
    const DataObjectEvent& OnDataObject() const { return inner_->OnDataObject; }
    void SetOnDataObject(const DataObjectEvent& handler) { inner_->OnDataObject = handler; }

protected:
    friend class TqvInnerListBox;

    // A descendant answers `CreateInnerControl<ItsInnerList>()`.
    virtual TqvInnerListBox& CreateInnerListBox();
    virtual std::unique_ptr<TqvCustomDataBinding> CreateDataBinding();
    // Draws an item of an owner-drawn list. False: the inner list draws it.
    virtual bool DoDrawItem(TCanvas& canvas, int index, const TRect& rect, ItemState state);

    void Initialize() override;
    void DataChange() override;
    void UpdateData() override;
    void AlignInnerControl() override;
    bool CanResize(int& width, int& height) override;
    void WndProc(TMessage& message) override;
    void KeyDown(int& key, ShiftState shift) override;
    void KeyPress(QChar& key) override;
    void DoExit() override;

private:
    bool SnapsHeight() const;
    int AdjustIntegralHeight(int width, int height);
    int ListRowHeight(int index);

    TqvInnerListBox* inner_ = nullptr;
    std::unique_ptr<TqvCustomDataBinding> binding_;
    bool integral_height_ = false;
    bool is_exiting_ = false;
};

}  // namespace kwv
