// What is to be summed up, and how the result is written.
#pragma once

#include "library/data/collection.h"
#include "library/data/controller/summaries/summary_values.h"
#include "platform/base/event.h"
#include "platform/base/literals.h"

namespace kwv {

class TqvCustomDataController;
class TqvCustomDataField;
class TqvDataSummary;
class TqvDataSummaryItem;
class TqvDataSummaryItems;

enum class TqvSummaryPosition { Group, Footer };  // in the row of a group, or below its column

class TqvCustomDataSummaryItem : public TCollectionItem {
public:
    using TCollectionItem::TCollectionItem;

    TqvCustomDataField* Field() const { return field_; }
    TPersistent* LinkedItem() const;  // of the controller; null
    void SetLinkedItem(const TPersistent* item);
    void ForgetField() { field_ = nullptr; }

protected:
    virtual TqvCustomDataController& Controller() const = 0;
    virtual void FieldChanging(const TqvCustomDataField*) {}

private:
    TqvCustomDataField* field_ = nullptr;
};

class TqvDataSummaryItem : public TqvCustomDataSummaryItem {
public:
    explicit TqvDataSummaryItem(TCollection* collection) : TqvCustomDataSummaryItem(collection) {
        OnGetText.SetOwner(*this);
    }

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;

    const QString& Format() const { return format_; }
    void SetFormat(const QString& value);
    TqvSummaryKind Kind() const { return kind_; }
    void SetKind(TqvSummaryKind value);
    TqvSummaryPosition Position() const;
    void SetPosition(TqvSummaryPosition value);
    bool IsPositionStored() const;
    bool Sorted() const { return is_sorted_; }  // the groups stand in the order of this summary
    void SetSorted(bool value);                 // no other one is, then
    int Tag = 0;
    Event<TqvDataSummaryItem&, const Variant& /*value*/, bool /*is_footer*/, QString& /*text*/> OnGetText;
    void HandlerChanged() override;

    TqvDataSummaryItems& Items() const;
    bool HasData() const;  // a group's count needs no field
    virtual QString FormatValue(const Variant& value, bool is_footer);

protected:
    TqvCustomDataController& Controller() const override;

private:
    QString format_;
    TqvSummaryKind kind_ = TqvSummaryKind::None;
    TqvSummaryPosition position_ = TqvSummaryPosition::Group;
    bool is_sorted_ = false;
};

// What a handler learns of a record that is being summed up, and may change.
struct TqvSummaryEventArguments {
    int RecordIndex;
    TqvDataSummaryItem& Item;
    Variant& RecordValue;
    SummaryValue& Summary;
    bool Done = false;  // the record isn't to be counted any more
};

class TqvDataSummaryItems : public TqvCollection {
public:
    TqvDataSummaryItems(TqvDataSummary& summary, TqvSummaryPosition position);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;

    TqvDataSummary& Summary;
    const TqvSummaryPosition Place;  // of items below the columns it can't be changed
    Event<TqvDataSummaryItems&, TqvSummaryEventArguments&> OnSummary;
    void HandlerChanged() override;

    TqvDataSummaryItem& operator[](int index) const { return static_cast<TqvDataSummaryItem&>(Item(index)); }
    TqvDataSummaryItem& AddItemFor(const TPersistent* item, TqvSummaryPosition position, TqvSummaryKind kind,
                                   const QString& format = {});
    // The first summary of a column at a position, of any kind or of this one. Null when there is none.
    TqvDataSummaryItem* FindItemForField(int item, TqvSummaryPosition position,
                                         std::optional<TqvSummaryKind> kind = {}) const;
    TqvDataSummaryItem* FindByLinkedItem(const TPersistent* item) const;  // the first one; null

    // The summary that a column has at a position. One is made when something is set, and goes when nothing is left.
    TqvSummaryKind GetDataItemKind(int item, TqvSummaryPosition position) const;
    QString GetDataItemFormat(int item, TqvSummaryPosition position) const;
    bool GetDataItemSorted(int item, TqvSummaryPosition position) const;
    void SetDataItemKind(int item, TqvSummaryPosition position, TqvSummaryKind value);
    void SetDataItemFormat(int item, TqvSummaryPosition position, const QString& value);
    void SetDataItemSorted(int item, TqvSummaryPosition position, bool value);

    TqvDataSummaryItem* GetSortedItem() const;  // null

    // How the texts of a group's row stand together: "(SUM=10.00, COUNT=2)".
    const QString& BeginText() const { return begin_text_; }
    void SetBeginText(const QString& value) { SetText(begin_text_, value); }
    const QString& EndText() const { return end_text_; }
    void SetEndText(const QString& value) { SetText(end_text_, value); }
    const QString& Separator() const { return separator_; }
    void SetSeparator(const QString& value) { SetText(separator_, value); }
    QString GetGroupRowText(const std::vector<Variant>& values) const;
    void DefineTexts(ExtraEntries& entries, const QString& name);  // in the stored form of what has these items

protected:
    void Update(TCollectionItem* item) override;

private:
    template <class Change>
    void ChangeDataItem(int item, TqvSummaryPosition position, const Change& change);
    void SetText(QString& text, const QString& value);

    QString begin_text_ = u"("_s, end_text_ = u")"_s, separator_ = u","_s;
};

}  // namespace kwv
