#include "library/editors/set/groups/button_group_properties.h"

#include "library/editors/description/published_settings.h"

namespace kwv {

// --- An item

const ClassInfo& TqvButtonGroupItem::Info() {
    using Own = TqvButtonGroupItem;
    static const ClassInfo info = Describe<Own>("TqvButtonGroupItem", TqvCaptionItem::Info())
                                      .Property("Enabled", &Own::Enabled, &Own::SetEnabled, true);
    return info;
}

void TqvButtonGroupItem::Assign(const TPersistent& source) {
    const Updating update(*Collection());
    if (const auto* const other = dynamic_cast<const TqvButtonGroupItem*>(&source))
        SetEnabled(other->enabled_);
    TqvCaptionItem::Assign(source);
}

// --- All of them

TqvButtonGroupItems::TqvButtonGroupItems(TqvCustomEditProperties& owner)
    : TqvButtonGroupItems(owner, TqvButtonGroupItem::Info(),
                          [](TCollection* items) { return std::make_unique<TqvButtonGroupItem>(items); }) {}

TqvButtonGroupItems::TqvButtonGroupItems(TqvCustomEditProperties& owner, const ClassInfo& item_class,
                                         ItemFactory make_item)
    : TqvCaptionItems(&owner, item_class, std::move(make_item)), properties_(owner) {}

TqvButtonGroupItem& TqvButtonGroupItems::Add(const QString& caption) {
    const Updating update(*this);
    auto& item = static_cast<TqvButtonGroupItem&>(TqvCaptionItems::Add());
    item.SetCaption(caption);
    return item;
}

void TqvButtonGroupItems::Notify(TCollectionItem& item, bool added) {
    TqvCaptionItems::Notify(item, added);
    deleted_index_ = !added && !IsUpdating() && !properties_.IsLocked() ? item.Index() : -1;
}

void TqvButtonGroupItems::Update(TCollectionItem* item) {
    const InScope reporting(*this, deleted_index_, std::exchange(deleted_index_, -1));
    const Updating update(properties_);  // Sorting moves the items one by one.
    properties_.Changed();
    TqvCaptionItems::Update(item);
}

// --- The properties

const ClassInfo& TqvCustomButtonGroupProperties::Info() {
    using Own = TqvCustomButtonGroupProperties;
    static const ClassInfo info =
        Unpublished(Describe<Own>("TqvCustomButtonGroupProperties", TqvCustomGroupBoxProperties::Info())
                        .Property("Columns", &Own::Columns, &Own::SetColumns, 1)
                        .Object("Items", &Own::Items)
                        .Property("WordWrap", &Own::WordWrap, &Own::SetWordWrap, false));
    return info;
}

TqvButtonGroupItems& TqvCustomButtonGroupProperties::Items() const {
    if (!items_)
        items_ = const_cast<TqvCustomButtonGroupProperties*>(this)->CreateItems();
    return *items_;
}

void TqvCustomButtonGroupProperties::AssignSettings(const TqvCustomEditProperties& source) {
    TqvCustomGroupBoxProperties::AssignSettings(source);
    if (const auto* const other = dynamic_cast<const TqvCustomButtonGroupProperties*>(&source)) {
        columns_ = other->columns_;
        Items().Assign(other->Items());
        word_wrap_ = other->word_wrap_;
    }
}

TqvEditTraits TqvCustomButtonGroupProperties::GetEditorTraits() const {
    return TqvCustomGroupBoxProperties::GetEditorTraits() | TqvEditTrait::ButtonGroup;
}

TqvEditSupportedOperations TqvCustomButtonGroupProperties::GetSupportedOperations() const {
    using Operation = TqvEditSupportedOperation;
    TqvEditSupportedOperations operations = Operation::MouseTracking | Operation::AutoHeight | Operation::Editing |
                                            Operation::Filtering | Operation::ShowingCaption | Operation::Sorting |
                                            Operation::Transparency;
    return operations.setFlag(Operation::Buttons, Items().Count() > 0);
}

std::unique_ptr<TqvCustomEditProperties> TqvCustomButtonGroupProperties::CreatePreviewProperties() const {
    std::unique_ptr<TqvCustomEditProperties> preview = TqvCustomGroupBoxProperties::CreatePreviewProperties();
    auto& group = static_cast<TqvCustomButtonGroupProperties&>(*preview);
    for (const QString& caption : {u"A"_s, u"B"_s, u"C"_s})
        group.Items().Add(caption);
    group.SetColumns(group.Items().Count());
    return preview;
}

}  // namespace kwv
