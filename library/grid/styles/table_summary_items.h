// The summary items of a table view. They name a column where those of the data controller name an item.
#pragma once

#include "library/data/controller/summaries/summary_groups.h"
#include "library/grid/view/view_state.h"

namespace kwv {

class TqvCustomGridTableView;
class TqvGridColumn;

// For a list from which a person chooses summaries: the name of one, and whether it is listed.
class IqvGridSummaryItem {
public:
    virtual ~IqvGridSummaryItem() = default;
    virtual const QString& DisplayText() const = 0;
    virtual bool VisibleForCustomization() const = 0;
};

class TqvGridTableSummaryItem : public TqvDataSummaryItem, public IqvGridSummaryItem, public IqvGridStoredObject {
public:
    using TqvDataSummaryItem::TqvDataSummaryItem;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;

    TqvCustomGridTableView& GridView() const;
    // Null when it has none.
    TqvGridColumn* Column() const;
    void SetColumn(TqvGridColumn* value);

    const QString& DisplayText() const override { return display_text_; }
    void SetDisplayText(const QString& value);
    bool VisibleForCustomization() const override { return visible_for_customization_; }
    void SetVisibleForCustomization(bool value);

    QString FormatValue(const Variant& value, bool is_footer) override;

    QString GetStoredObjectName() const override { return {}; }
    bool GetStoredProperties(TStrings& names) override;
    Variant GetStoredPropertyValue(const QString& name) override;
    void SetStoredPropertyValue(const QString& name, const Variant& value) override;

private:
    QString display_text_;
    bool visible_for_customization_ = true;
};

// A column whose groups show the summaries of a summary group.
class TqvGridTableSummaryGroupItemLink : public TqvDataSummaryGroupItemLink, public IqvGridStoredObject {
public:
    using TqvDataSummaryGroupItemLink::TqvDataSummaryGroupItemLink;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TqvCustomGridTableView& GridView() const;
    TqvGridColumn* Column() const;
    void SetColumn(TqvGridColumn* value);

    QString GetStoredObjectName() const override { return {}; }
    bool GetStoredProperties(TStrings& names) override;
    Variant GetStoredPropertyValue(const QString& name) override;
    void SetStoredPropertyValue(const QString& name, const Variant& value) override;
};

}  // namespace kwv
