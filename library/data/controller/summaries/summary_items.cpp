#include "library/data/controller/summaries/summary_items.h"

#include "library/data/controller/data_controller.h"
#include "library/data/controller/summaries/data_summary.h"
#include "platform/base/change_lock.h"
#include "platform/objects/class_info.h"
#include "platform/objects/object_text.h"

namespace kwv {

template <>
struct NamesOf<TqvSummaryPosition> {
    static constexpr const char* Names[] = {"spGroup", "spFooter"};
};

// ---- links ----

TPersistent* TqvCustomDataSummaryItem::LinkedItem() const { return field_ ? field_->Item() : nullptr; }

void TqvCustomDataSummaryItem::SetLinkedItem(const TPersistent* item) {
    if (LinkedItem() == item)
        return;
    TqvCustomDataField* const field = Controller().Fields().FindByItem(item);
    const Updating updating(*Collection());
    FieldChanging(field);
    field_ = field;
    Changed(true);
}

// ---- items ----

const ClassInfo& TqvDataSummaryItem::Info() {
    using T = TqvDataSummaryItem;
    static const ClassInfo info = Describe<T>("TqvDataSummaryItem", TCollectionItem::Info())
                                      .Property("Format", &T::Format, &T::SetFormat, QString())
                                      .Property("Kind", &T::Kind, &T::SetKind, TqvSummaryKind::None)
                                      .Property("Position", &T::Position, &T::SetPosition, TqvSummaryPosition::Group)
                                      .Stored(&T::IsPositionStored)
                                      .Field("Tag", &T::Tag, 0)
                                      .Event("OnGetText", &T::OnGetText);
    return info;
}

void TqvDataSummaryItem::HandlerChanged() { Controller().HandlerChanged(); }

TqvDataSummaryItems& TqvDataSummaryItem::Items() const { return static_cast<TqvDataSummaryItems&>(*Collection()); }
TqvCustomDataController& TqvDataSummaryItem::Controller() const { return Items().Summary.Controller; }

// The linked item is found by its number: the source may belong to another controller.
void TqvDataSummaryItem::Assign(const TPersistent& source) {
    const auto* const other = dynamic_cast<const TqvDataSummaryItem*>(&source);
    if (!other)
        return TqvCustomDataSummaryItem::Assign(source);
    const Updating updating(*Collection());
    SetLinkedItem(Controller().FindItemWithSameID(other->Controller(), other->LinkedItem()));
    SetFormat(other->format_);
    SetKind(other->kind_);
    SetPosition(other->position_);
    SetSorted(other->is_sorted_);
    Tag = other->Tag;
    OnGetText = other->OnGetText;
}

void TqvDataSummaryItem::SetFormat(const QString& value) {
    if (format_ == value)
        return;
    format_ = value;
    Changed(false);
}

void TqvDataSummaryItem::SetKind(TqvSummaryKind value) {
    if (kind_ == value)
        return;
    kind_ = value;
    Changed(true);
}

TqvSummaryPosition TqvDataSummaryItem::Position() const {
    return Items().Place == TqvSummaryPosition::Footer ? TqvSummaryPosition::Footer : position_;
}

bool TqvDataSummaryItem::IsPositionStored() const { return Items().Place == TqvSummaryPosition::Group; }

void TqvDataSummaryItem::SetPosition(TqvSummaryPosition value) {
    if (position_ == value)
        return;
    position_ = value;
    Changed(false);
}

void TqvDataSummaryItem::SetSorted(bool value) {
    if (is_sorted_ == value || Controller().GetSortingBySummaryItemIndex() >= 0)
        return;
    for (int i = 0; value && i < Items().Count(); ++i)
        Items()[i].is_sorted_ = false;
    is_sorted_ = value;
    Changed(true);
}

bool TqvDataSummaryItem::HasData() const {
    return Field() || (kind_ == TqvSummaryKind::Count && Position() == TqvSummaryPosition::Group);
}

// ---- collections ----

TqvDataSummaryItems::TqvDataSummaryItems(TqvDataSummary& summary, TqvSummaryPosition position)
    : TqvCollection(&summary, summary.Controller.GetSummaryItemClass().Class,
                    summary.Controller.GetSummaryItemClass().Make),
      Summary(summary), Place(position) {
    OnSummary.SetOwner(*this);
}

const ClassInfo& TqvDataSummaryItems::Info() {
    using T = TqvDataSummaryItems;
    static const ClassInfo info =
        Describe<T>("TqvDataSummaryItems", TCollection::Info()).Event("OnSummary", &T::OnSummary);
    return info;
}

void TqvDataSummaryItems::Assign(const TPersistent& source) {
    const Updating updating(*this);
    TqvCollection::Assign(source);
    const auto* const other = dynamic_cast<const TqvDataSummaryItems*>(&source);
    if (!other)
        return;
    SetBeginText(other->begin_text_);
    SetEndText(other->end_text_);
    SetSeparator(other->separator_);
    OnSummary = other->OnSummary;
}

TqvDataSummaryItem& TqvDataSummaryItems::AddItemFor(const TPersistent* item, TqvSummaryPosition position,
                                                    TqvSummaryKind kind, const QString& format) {
    const Updating updating(*this);
    auto& added = static_cast<TqvDataSummaryItem&>(Add());
    added.SetLinkedItem(item);
    added.SetPosition(position);
    added.SetKind(kind);
    added.SetFormat(format);
    return added;
}

TqvDataSummaryItem* TqvDataSummaryItems::FindItemForField(int item, TqvSummaryPosition position,
                                                          std::optional<TqvSummaryKind> kind) const {
    const TqvCustomDataField& field = Summary.Controller.FieldOf(item);
    for (int i = 0; i < Count(); ++i)
        if (TqvDataSummaryItem& found = (*this)[i];
            found.Field() == &field && found.Position() == position && found.Kind() == kind.value_or(found.Kind()))
            return &found;
    return nullptr;
}

TqvDataSummaryItem* TqvDataSummaryItems::FindByLinkedItem(const TPersistent* item) const {
    for (int i = 0; i < Count(); ++i)
        if (item && (*this)[i].LinkedItem() == item)
            return &(*this)[i];
    return nullptr;
}

// ---- summaries by column ----

TqvSummaryKind TqvDataSummaryItems::GetDataItemKind(int item, TqvSummaryPosition position) const {
    const TqvDataSummaryItem* const found = FindItemForField(item, position);
    return found ? found->Kind() : TqvSummaryKind::None;
}

QString TqvDataSummaryItems::GetDataItemFormat(int item, TqvSummaryPosition position) const {
    const TqvDataSummaryItem* const found = FindItemForField(item, position);
    return found ? found->Format() : QString();
}

bool TqvDataSummaryItems::GetDataItemSorted(int item, TqvSummaryPosition position) const {
    const TqvDataSummaryItem* const found = FindItemForField(item, position);
    return found && found->Sorted();
}

template <class Change>
void TqvDataSummaryItems::ChangeDataItem(int item, TqvSummaryPosition position, const Change& change) {
    const Updating updating(*this);
    TqvDataSummaryItem* const found = FindItemForField(item, position);
    TqvDataSummaryItem& changed =
        found ? *found : AddItemFor(Summary.Controller.FieldOf(item).Item(), position, TqvSummaryKind::None);
    change(changed);
    if (changed.Kind() == TqvSummaryKind::None && changed.Format().isEmpty() && !changed.Sorted())
        Delete(changed.Index());
}

void TqvDataSummaryItems::SetDataItemKind(int item, TqvSummaryPosition position, TqvSummaryKind value) {
    ChangeDataItem(item, position, [&](TqvDataSummaryItem& changed) { changed.SetKind(value); });
}

void TqvDataSummaryItems::SetDataItemFormat(int item, TqvSummaryPosition position, const QString& value) {
    ChangeDataItem(item, position, [&](TqvDataSummaryItem& changed) { changed.SetFormat(value); });
}

void TqvDataSummaryItems::SetDataItemSorted(int item, TqvSummaryPosition position, bool value) {
    ChangeDataItem(item, position, [&](TqvDataSummaryItem& changed) { changed.SetSorted(value); });
}

// ---- texts and order ----

// The controller may name a column whose summary has the order everywhere.
TqvDataSummaryItem* TqvDataSummaryItems::GetSortedItem() const {
    const int by_item = Summary.Controller.GetSortingBySummaryItemIndex();
    for (int i = 0; i < Count(); ++i) {
        TqvDataSummaryItem& item = (*this)[i];
        if (by_item < 0 ? item.Sorted() : item.Field() == &Summary.Controller.FieldOf(by_item))
            return &item;
    }
    return nullptr;
}

void TqvDataSummaryItems::HandlerChanged() { Summary.Controller.HandlerChanged(); }

void TqvDataSummaryItems::Update(TCollectionItem* item) { Summary.Changed(item != nullptr); }

void TqvDataSummaryItems::DefineTexts(ExtraEntries& entries, const QString& name) {
    using T = TqvDataSummaryItems;
    struct {
        const char* Name;
        QString T::* Text;
        QChar Usual;
    } const texts[] = {
        {"BeginText", &T::begin_text_, u'('},
        {"EndText", &T::end_text_, u')'},
        {"Separator", &T::separator_, u','},
    };
    for (const auto& row : texts)
        entries.Value(
            name + u'.' + QLatin1String(row.Name),
            [this, text = row.Text](const Variant& value) { SetText(this->*text, value.ToString()); },
            [this, text = row.Text] { return Variant(this->*text); }, this->*row.Text != row.Usual);
}

void TqvDataSummaryItems::SetText(QString& text, const QString& value) {
    if (text == value)
        return;
    text = value;
    Summary.Changed(true);
}

}  // namespace kwv
