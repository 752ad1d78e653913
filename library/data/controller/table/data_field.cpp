#include "library/data/controller/table/data_field.h"

namespace kwv {

TqvCustomDataField::~TqvCustomDataField() { DropDef(); }

int TqvCustomDataField::Index() const { return fields_.IndexOf(*this); }

void TqvCustomDataField::SetValueType(const TqvValueType* type) {
    if (reference_ || type_ == type)
        return;
    type_ = type;
    MakeDef();
}

void TqvCustomDataField::SetTextStored(bool value) {
    if (reference_ || is_text_stored_ == value)
        return;
    is_text_stored_ = value;
    MakeDef();
}

void TqvCustomDataField::SetReference(TqvCustomDataField* field) {
    while (field && field->reference_)
        field = field->reference_;
    if (field == this || field == reference_)
        return;
    if (!reference_)
        SetValueType(nullptr);
    reference_ = field;
}

void TqvCustomDataField::MakeDef() {
    DropDef();
    if (type_)
        def_ = &fields_.Storage.AddDef(*type_, {.KeepValue = is_internal_, .KeepText = is_text_stored_, .Link = this});
}

void TqvCustomDataField::DropDef() {
    if (def_)
        fields_.Storage.RemoveDef(*std::exchange(def_, nullptr));
}

// ---- the list ----

TqvCustomDataField* TqvCustomDataFieldList::FindByItem(const TPersistent* item) const {
    const auto found = by_item_.find(item);
    return found == by_item_.end() ? nullptr : found->second;
}

// Where all items go, the last one goes first.
int TqvCustomDataFieldList::IndexOf(const TqvCustomDataField& field) const {
    int index = Count() - 1;
    while (index >= 0 && fields_[std::size_t(index)].get() != &field)
        --index;
    return index;
}

TqvCustomDataField& TqvCustomDataFieldList::Add(TPersistent* item) {
    auto field = std::make_unique<TqvCustomDataField>(*this, item, false);
    const auto place = fields_.begin() + ItemCount();
    by_item_.emplace(item, field.get());
    return **fields_.insert(place, std::move(field));
}

TqvCustomDataField& TqvCustomDataFieldList::AddInternal() {
    return *fields_.emplace_back(std::make_unique<TqvCustomDataField>(*this, nullptr, true));
}

void TqvCustomDataFieldList::Remove(TqvCustomDataField& field) {
    HandOver(field);
    if (!field.IsInternal())
        by_item_.erase(field.Item());
    fields_.erase(fields_.begin() + IndexOf(field));
}

// The first field that shows the values of this one has them from now on, for itself and for the others. If they are
// another field's, all go on showing that one.
void TqvCustomDataFieldList::HandOver(TqvCustomDataField& field) {
    TqvCustomDataField* heir = nullptr;
    for (const auto& other : fields_) {
        if (other->reference_ != &field)
            continue;
        other->reference_ = field.reference_ ? field.reference_ : heir;
        if (other->reference_)
            continue;
        heir = other.get();
        heir->type_ = field.type_;
        heir->is_text_stored_ = field.is_text_stored_;
        heir->def_ = std::exchange(field.def_, nullptr);
        if (heir->def_)
            heir->def_->Link = heir;
    }
}

void TqvCustomDataFieldList::Place(const TPersistent* item, int index) {
    const auto to = fields_.begin() + index;
    const auto from =
        std::find_if(to, fields_.end(), [item](const auto& field) { return item && field->Item() == item; });
    if (from != fields_.end())
        std::rotate(to, from, from + 1);
}

}  // namespace kwv
