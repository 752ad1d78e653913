#include "library/grid/styles/table_summary_items.h"

#include "library/grid/columns/column.h"
#include "library/grid/table/custom_table_view.h"
#include "platform/objects/class_info.h"

namespace kwv {

namespace {

TqvCustomGridTableView& ViewOf(TqvCustomDataController& controller) {
    return static_cast<TqvGridDataController&>(controller).GridView();
}

}  // namespace

const ClassInfo& TqvGridTableSummaryItem::Info() {
    using T = TqvGridTableSummaryItem;
    static const ClassInfo info =
        Describe<T>("TqvGridTableSummaryItem", TqvDataSummaryItem::Info())
            .Reference("Column", &T::Column, &T::SetColumn)
            .Property("DisplayText", &T::DisplayText, &T::SetDisplayText, QString())
            .Property("Sorted", &T::Sorted, &T::SetSorted, false)
            .Property("VisibleForCustomization", &T::VisibleForCustomization, &T::SetVisibleForCustomization, true);
    return info;
}

void TqvGridTableSummaryItem::Assign(const TPersistent& source) {
    TqvDataSummaryItem::Assign(source);
    if (const auto* const other = dynamic_cast<const TqvGridTableSummaryItem*>(&source)) {
        SetDisplayText(other->display_text_);
        SetVisibleForCustomization(other->visible_for_customization_);
    }
}

TqvCustomGridTableView& TqvGridTableSummaryItem::GridView() const { return ViewOf(Controller()); }
TqvGridColumn* TqvGridTableSummaryItem::Column() const { return static_cast<TqvGridColumn*>(LinkedItem()); }
void TqvGridTableSummaryItem::SetColumn(TqvGridColumn* value) { SetLinkedItem(value); }

void TqvGridTableSummaryItem::SetDisplayText(const QString& value) {
    if (std::exchange(display_text_, value) != value)
        GridView().Changed(TqvViewChangeKind::Properties);
}

void TqvGridTableSummaryItem::SetVisibleForCustomization(bool value) {
    if (std::exchange(visible_for_customization_, value) != value)
        GridView().Changed(TqvViewChangeKind::Properties);
}

QString TqvGridTableSummaryItem::FormatValue(const Variant& value, bool is_footer) {
    const KeepForCaller keep;  // the data's events know nothing of cells
    return TqvDataSummaryItem::FormatValue(value, is_footer);
}

// --- Links

const ClassInfo& TqvGridTableSummaryGroupItemLink::Info() {
    using T = TqvGridTableSummaryGroupItemLink;
    static const ClassInfo info = Describe<T>("TqvGridTableSummaryGroupItemLink", TqvDataSummaryGroupItemLink::Info())
                                      .Reference("Column", &T::Column, &T::SetColumn);
    return info;
}

TqvCustomGridTableView& TqvGridTableSummaryGroupItemLink::GridView() const { return ViewOf(Controller()); }
TqvGridColumn* TqvGridTableSummaryGroupItemLink::Column() const { return static_cast<TqvGridColumn*>(LinkedItem()); }
void TqvGridTableSummaryGroupItemLink::SetColumn(TqvGridColumn* value) { SetLinkedItem(value); }

}  // namespace kwv
