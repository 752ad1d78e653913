// What a data controller knows of each item, such as a grid's column: the kind of its values and where they are kept.
#pragma once

#include "library/data/storage/data_storage.h"
#include "platform/base/weak_link.h"

#include <unordered_map>

namespace kwv {

class TPersistent;
class TqvCustomDataFieldList;

class TqvCustomDataField : public Linkable {
public:
    TqvCustomDataField(TqvCustomDataFieldList& fields, TPersistent* item, bool is_internal)
        : fields_(fields), item_(item), is_internal_(is_internal) {}
    ~TqvCustomDataField();

    TPersistent* Item() const { return item_; }       // null for internal fields
    bool IsInternal() const { return is_internal_; }  // no item has these
    int Index() const;

    // A change loses the values of the field. null: it has none.
    const TqvValueType* ValueType() const { return Source().type_; }
    void SetValueType(const TqvValueType* type);
    bool IsTextStored() const { return Source().is_text_stored_; }
    void SetTextStored(bool value);  // a display text beside each value

    // Records are then ordered by what the controller's GetSortingValue answers, never straight by the column.
    bool IsCustomCompared = false;

    TqvValueDef* ValueDef() const { return Source().def_; }  // null while there is no type

    // Another field whose values this one shows.
    TqvCustomDataField* Reference() const { return reference_; }
    void SetReference(TqvCustomDataField* field);  // nothing happens when that would lead back here

private:
    friend class TqvCustomDataFieldList;
    const TqvCustomDataField& Source() const { return reference_ ? reference_->Source() : *this; }
    void MakeDef();
    void DropDef();

    TqvCustomDataFieldList& fields_;
    TPersistent* item_;
    const bool is_internal_;
    const TqvValueType* type_ = nullptr;
    bool is_text_stored_ = false;
    TqvValueDef* def_ = nullptr;  // the storage owns it
    TqvCustomDataField* reference_ = nullptr;
};

// Fields of items come first, in the order of the items.
class TqvCustomDataFieldList {
public:
    explicit TqvCustomDataFieldList(TqvDataStorage& storage) : Storage(storage) {}

    TqvDataStorage& Storage;

    int Count() const { return int(fields_.size()); }
    int ItemCount() const { return int(by_item_.size()); }
    TqvCustomDataField& operator[](int index) const { return *fields_[std::size_t(index)]; }
    TqvCustomDataField* FindByItem(const TPersistent* item) const;
    int IndexOf(const TqvCustomDataField& field) const;

    TqvCustomDataField& Add(TPersistent* item);
    TqvCustomDataField& AddInternal();
    void Remove(TqvCustomDataField& field);  // fields that show its values keep them
    // Moves the item's field there. Called for one index after the other, so only those behind it are searched: mostly
    // it is the first of these.
    void Place(const TPersistent* item, int index);

private:
    void HandOver(TqvCustomDataField& field);

    std::vector<std::unique_ptr<TqvCustomDataField>> fields_;
    std::unordered_map<const TPersistent*, TqvCustomDataField*> by_item_;
};

}  // namespace kwv
