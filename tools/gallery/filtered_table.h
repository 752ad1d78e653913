// The least that a filter builder can be linked to: a table of records without a grid. Tests, a fuzzer and a benchmark
// use it too.
#pragma once

#include "library/data/controller/data_controller.h"
#include "library/data/controller/filtering/data_filter.h"
#include "library/data/storage/value_type.h"
#include "library/editors/text/text_edit_properties.h"
#include "library/filtercontrol/filter_link.h"

namespace kwv {

class TFilteredTable : public TComponent, public IqvFilterControl {
public:
    explicit TFilteredTable(TComponent* owner = nullptr) : TComponent(owner) { Filter().SetActive(true); }

    // The name is also its caption and its field name.
    template <class Properties = TqvTextEditProperties>
    Properties& AddItem(const QString& name, const TqvValueType& type) {
        auto properties = std::make_unique<Properties>();
        Properties& added = *properties;
        Item& item = *data_->Items.emplace_back(std::make_unique<Item>());
        item.Name = name;
        item.Properties = std::move(properties);
        data_->AddItem(&item);
        data_->SetItemValueTypeClass(data_->ItemCount() - 1, &type);
        return added;
    }
    void AddRecord(const std::vector<Variant>& values) {
        const int record = data_->RecordCount();
        data_->SetRecordCount(record + 1);
        for (int item = 0; const Variant& value : values)
            data_->SetValue(record, item++, value);
    }
    // Adds to the root, or to a group of the filter.
    void AddCondition(int item, TqvFilterOperatorKind kind, const Variant& value, const QString& text,
                      TqvFilterCriteriaItemList* group = nullptr) {
        Filter().AddCondition(group, FilterItemLink(item), kind, value, text);
    }

    TqvCustomDataController& Data() const { return *data_; }
    TqvDataFilterCriteria& Filter() const { return data_->Filter(); }
    // The last items can be kept from the builder, as a grid does with columns that must not be filtered.
    int UnlistedItems = 0;

    TqvFilterCriteria* FilterCriteria() const override { return &Filter(); }
    int FilterItemCount() const override { return data_->ItemCount() - UnlistedItems; }
    QString FilterItemCaption(int index) const override { return ItemAt(index).Name; }
    TPersistent* FilterItemLink(int index) const override { return &ItemAt(index); }
    int FilterItemLinkID(int index) const override { return index; }
    QString FilterItemLinkName(int index) const override { return ItemAt(index).Name; }
    QString FilterItemFieldName(int index) const override { return ItemAt(index).Name; }
    const TqvCustomEditProperties* FilterItemProperties(int index) const override {
        return ItemAt(index).Properties.get();
    }
    const TqvValueType* FilterItemValueType(int index) const override { return data_->GetItemValueTypeClass(index); }

private:
    struct Item : TPersistent {
        QString Name;
        std::unique_ptr<TqvCustomEditProperties> Properties;
    };

    struct Controller : TqvCustomDataController {
        using TqvCustomDataController::TqvCustomDataController;
        TPersistent* GetItem(int item) const override { return Items[std::size_t(item)].get(); }
        QString GetItemName(const TPersistent* item) const override { return static_cast<const Item*>(item)->Name; }
        QString GetItemCaption(const TPersistent* item) const override { return GetItemName(item); }
        std::vector<std::unique_ptr<Item>> Items;
    };

    Item& ItemAt(int index) const { return *data_->Items[std::size_t(index)]; }

    const std::unique_ptr<Controller> data_ = std::make_unique<Controller>(this);
};

}  // namespace kwv
