// Ties an item of a table view to its item in the data controller: the type of its values, and what follows from that
// as long as nothing else is assigned.
#pragma once

#include "library/editors/description/default_values.h"
#include "platform/objects/persistent.h"

#include <QStringList>

namespace kwv {

class TqvCustomGridTableItem;
class TqvCustomGridTableView;
class TqvEditRepositoryItem;
class TqvDataFilterCriteria;
class TqvFilterCriteriaItem;
class TqvFilterCriteriaItemList;
class TqvGridDataController;
class TqvGridFilterMRUValueItems;
class TqvGridFilterValueList;
class TqvGridItemDataBinding;
class Variant;
struct TqvGridFilterValuesOptions;
struct TqvValueType;
enum class TqvFilterOperatorKind : std::uint8_t;

// What the editor of an item knows of the data behind it.
class TqvGridDefaultValuesProvider : public TqvCustomEditDefaultValuesProvider {
public:
    explicit TqvGridDefaultValuesProvider(TqvGridItemDataBinding& binding);

    bool IsDisplayFormatDefined(DisplayFormatUse use) const override;
    TqvDataNumberKind DefaultValueKind() const override;

protected:
    TqvGridItemDataBinding& Binding() const;
};

class TqvGridItemDataBinding : public TPersistent {
public:
    // The item belongs to a view.
    explicit TqvGridItemDataBinding(TqvCustomGridTableItem& item);
    ~TqvGridItemDataBinding() override;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    TPersistent* GetOwner() const override;
    void Assign(const TPersistent& source) override;

    TqvCustomGridTableItem& Item() const { return item_; }
    TqvCustomGridTableView& GridView() const { return view_; }
    TqvGridDataController& DataController() const;
    TqvGridDefaultValuesProvider& DefaultValuesProvider();

    // An object of the application's choice.
    TPersistent* Data() const { return data_.Get(); }
    void SetData(TPersistent* value);

    // A change loses the item's values. With null it has none.
    const TqvValueType* ValueTypeClass() const;
    // Without one the item holds texts, whatever its editor: numbers and dates as the user's language writes them,
    // which another language may read as others.
    void SetValueTypeClass(const TqvValueType* value);
    // The same by its caption: "Integer".
    QString ValueType() const;
    void SetValueType(const QString& caption);

    virtual const TqvValueType* GetDefaultValueTypeClass() const;
    virtual QString GetDefaultCaption() const { return {}; }
    virtual int GetDefaultWidth() const { return 64; }
    // The editor for the item's value type, or null.
    virtual TqvEditRepositoryItem* GetDefaultRepositoryItem() const;
    // How a filter's expression calls the item.
    virtual QString GetFilterFieldName() const { return {}; }
    // Called when the item's data have changed as a whole. A descendant forgets here what it keeps of them.
    virtual void Init() {}

    // --- the item's conditions in the view's filter

    TqvDataFilterCriteria& GetFilterCriteria() const;
    // The first of them, or null.
    TqvFilterCriteriaItem* GetFilterCondition() const;
    // Adds one to a group of the filter, or with null to its root. Without a text it shows the value.
    void AddFilterCondition(TqvFilterCriteriaItemList* group, TqvFilterOperatorKind kind, const Variant& value,
                            const QString& display_text);
    // Removes all that a person has chosen for the item. With the last condition of the filter goes the "or" or "not"
    // at its top, which nobody sees then, but which would join or negate his next choice. A program calls SetFiltered.
    void TakeBackChoice();
    // A person's new choice in place of the former one.
    void ReplaceFilterConditions(TqvFilterOperatorKind kind, const Variant& value, const QString& display_text);

    // --- the list of its filter popup

    TqvGridFilterMRUValueItems& FilterMRUValueItems();
    // Fills the list, and lets OnGetFilterValues change it.
    void GetFilterValues(TqvGridFilterValueList& list, TqvGridFilterValuesOptions options);
    // Fills it for the popup, and answers the text of each entry.
    QStringList GetFilterValueTexts(TqvGridFilterValueList& list);
    // The entries that the item's conditions stand for.
    std::vector<int> GetCheckedFilterEntries(const TqvGridFilterValueList& list) const;
    // Replaces the item's conditions by those of these entries, joined by "or".
    void ApplyFilterEntries(const TqvGridFilterValueList& list, const std::vector<int>& indexes);
    // Does what choosing this one entry does. A value joins those chosen last.
    void ApplyFilterValue(const TqvGridFilterValueList& list, int index);

protected:
    virtual std::unique_ptr<TqvGridFilterMRUValueItems> CreateFilterMRUValueItems();
    virtual bool IsValueTypeStored() const { return ValueTypeClass() != GetDefaultValueTypeClass(); }

private:
    TqvCustomGridTableItem& item_;
    TqvCustomGridTableView& view_;
    WeakLink<TPersistent> data_;
    std::unique_ptr<TqvGridDefaultValuesProvider> provider_;     // made when first asked for
    std::unique_ptr<TqvGridFilterMRUValueItems> recent_values_;  // likewise
};

}  // namespace kwv
