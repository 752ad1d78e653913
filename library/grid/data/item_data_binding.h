// Ties an item of a table view to its item in the data controller: the type of its values, and what follows from that
// as long as nothing else is assigned.
#pragma once

#include "library/editors/description/default_values.h"
#include "platform/objects/persistent.h"

namespace kwv {

class TqvCustomGridTableItem;
class TqvCustomGridTableView;
class TqvEditRepositoryItem;
class TqvGridDataController;
class TqvGridItemDataBinding;
struct TqvValueType;

// What the editor of an item knows of the data behind it.
class TqvGridDefaultValuesProvider : public TqvCustomEditDefaultValuesProvider {
public:
    explicit TqvGridDefaultValuesProvider(TqvGridItemDataBinding& binding);

    bool IsDisplayFormatDefined(DisplayFormatUse use) const override;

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

protected:
    virtual bool IsValueTypeStored() const { return ValueTypeClass() != GetDefaultValueTypeClass(); }

private:
    TqvCustomGridTableItem& item_;
    TqvCustomGridTableView& view_;
    WeakLink<TPersistent> data_;
    std::unique_ptr<TqvGridDefaultValuesProvider> provider_;  // made when first asked for
};

}  // namespace kwv
