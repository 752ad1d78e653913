// Items with a caption: what the items of check lists and of button groups have in common.
#pragma once

#include "library/base/interfaced_collection.h"
#include "library/editors/set/checks/check_states.h"

namespace kwv {

class TqvCaptionItem : public TCollectionItem {
public:
    using TCollectionItem::TCollectionItem;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;

    const QString& Caption() const { return caption_; }
    // In a sorted collection the item may move.
    void SetCaption(const QString& value);
    void SetIndex(int index) override;
    int Tag = 0;

protected:
    // The body of a setter: stores the value and reports it, unless nothing changes.
    template <class Value>
    void Change(Value& field, const Value& value) {
        if (std::exchange(field, value) != value)
            Changed(false);
    }

private:
    QString caption_;
};

// Sorted, the items stand in the order of their captions, whatever the case.
class TqvCaptionItems : public TqvOwnedInterfacedCollection, public IqvCaptionSource {
public:
    using TqvOwnedInterfacedCollection::TqvOwnedInterfacedCollection;

    TqvCaptionItem& operator[](int index) const { return static_cast<TqvCaptionItem&>(Item(index)); }
    int GetCount() const override { return Count(); }
    QString FetchCaption(int index) const override { return (*this)[index].Caption(); }

    void Sort() override;
    // The item may have another place in the order. Only such items are moved, and new ones.
    void PlaceChanged(TCollectionItem& item);

protected:
    int CompareItemOrder(const TCollectionItem& a, const TCollectionItem& b) const override;
    void Notify(TCollectionItem& item, bool added) override;
    void PutInOrder() override;

private:
    void PutInPlace(TCollectionItem& item);

    bool is_in_order_ = false;  // but for these
    std::vector<TCollectionItem*> misplaced_;
};

}  // namespace kwv
