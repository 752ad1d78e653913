// A list box in the look of the editors: a container with its frame and styles around an inner list. Its data binding
// decides whether the user may choose, and reads and writes the text of the chosen item.
#pragma once

#include "library/editors/list_box/list_container.h"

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

    void Dispatch(TMessage& message) override;
    void DoClick() override;
    void DrawItem(TCanvas& canvas, int index, const TRect& rect, ItemState state) override;
    void MeasureItem(int index, int& height) override;

private:
    TqvListBox& owner_;
};

class TqvListBox : public TqvCustomListContainer {
public:
    using TqvCustomListContainer::TqvCustomListContainer;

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
    void SetItemHeight(int value);

    // --- Selection
    bool Selected(int index) const { return inner_->Selected(index); }
    bool MultiSelect() const { return inner_->MultiSelect(); }
    void SetMultiSelect(bool value) { inner_->SetMultiSelect(value); }
    bool ExtendedSelect() const { return inner_->ExtendedSelect; }
    void SetExtendedSelect(bool value) { inner_->ExtendedSelect = value; }

    // --- Events
    TqvListBoxDrawItemEvent OnDrawItem;
    TqvListBoxMeasureItemEvent OnMeasureItem;
    void HandlerChanged() override { inner_->HandlerChanged(); }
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
    // Draws an item of an owner-drawn list. False: the inner list draws it.
    virtual bool DoDrawItem(TCanvas& canvas, int index, const TRect& rect, ItemState state);

    void Initialize() override;
    int GetListRowHeight(int index) override;
    void DataChange() override;
    void UpdateData() override;

private:
    TqvInnerListBox* inner_ = nullptr;
};

}  // namespace kwv
