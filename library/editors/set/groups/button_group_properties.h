// The settings of a group whose items show as buttons in columns. A descendant says what kind of buttons they are.
#pragma once

#include "library/editors/set/checks/caption_items.h"
#include "library/editors/set/groups/button_grid.h"
#include "library/editors/set/groups/group_box.h"

namespace kwv {

class TqvButtonGroupItem : public TqvCaptionItem {
public:
    using TqvCaptionItem::TqvCaptionItem;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;

    // A disabled item can't be chosen. In a painted cell it looks like the others.
    bool Enabled() const { return enabled_; }
    void SetEnabled(bool value) { Change(enabled_, value); }

private:
    bool enabled_ = true;
};

// Each change of an item is a change of the properties that own them.
class TqvButtonGroupItems : public TqvCaptionItems {
public:
    explicit TqvButtonGroupItems(TqvCustomEditProperties& owner);

    TqvButtonGroupItem& operator[](int index) const { return static_cast<TqvButtonGroupItem&>(Item(index)); }
    TqvButtonGroupItem& Add(const QString& caption = {});
    // While the properties report that one item was deleted and nothing else: the index that it had. Otherwise −1.
    int DeletedIndex() const { return deleted_index_; }

protected:
    TqvButtonGroupItems(TqvCustomEditProperties& owner, const ClassInfo& item_class, ItemFactory make_item);

    void Notify(TCollectionItem& item, bool added) override;
    void Update(TCollectionItem* item) override;

private:
    TqvCustomEditProperties& properties_;
    int deleted_index_ = -1;
};

class TqvCustomButtonGroupProperties : public TqvCustomGroupBoxProperties {
public:
    using TqvCustomGroupBoxProperties::TqvCustomGroupBoxProperties;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TqvButtonGroupItems& Items() const;
    // How many columns are asked for. Less than one is one.
    int Columns() const { return columns_; }
    void SetColumns(int value) { Change(columns_, std::max(value, 1)); }
    bool WordWrap() const { return word_wrap_; }
    void SetWordWrap(bool value) { Change(word_wrap_, value); }

    // How many columns there are. Here none is left empty.
    virtual int GetColumnCount() const { return ButtonGrid::FilledColumns(Items().Count(), columns_); }
    ButtonGrid Grid() const { return {Items().Count(), GetColumnCount()}; }

    TqvEditTraits GetEditorTraits() const override;
    TqvEditSupportedOperations GetSupportedOperations() const override;
    std::unique_ptr<TqvCustomEditProperties> CreatePreviewProperties() const override;

protected:
    virtual std::unique_ptr<TqvButtonGroupItems> CreateItems() { return std::make_unique<TqvButtonGroupItems>(*this); }
    void AssignSettings(const TqvCustomEditProperties& source) override;

private:
    mutable std::unique_ptr<TqvButtonGroupItems> items_;  // Made when first asked for.
    int columns_ = 1;
    bool word_wrap_ = false;
};

}  // namespace kwv
