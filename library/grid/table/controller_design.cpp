// The table view in a form designer: where the mouse is its own, and what the objects of a detail stand for.
#include "library/data/controller/summaries/data_summary.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/table/table_view.h"

namespace kwv {

namespace {

// The summary item that has the same place in the other summary, or null.
TPersistent* CounterpartOf(const TqvDataSummaryItem& item, TqvDataSummary& other) {
    const auto item_of = [&](const TqvDataSummaryItems& items) {
        return item.Index() < items.Count() ? &items[item.Index()] : nullptr;
    };
    TqvDataSummary& own = item.Items().Summary;
    if (&item.Items() == &own.FooterSummaryItems())
        return item_of(other.FooterSummaryItems());
    for (int group = 0; group < std::min(own.SummaryGroups().Count(), other.SummaryGroups().Count()); ++group)
        if (&item.Items() == &own.SummaryGroups()[group].SummaryItems())
            return item_of(other.SummaryGroups()[group].SummaryItems());
    return item_of(other.DefaultGroupSummaryItems());
}

}  // namespace

TPersistent& TqvCustomGridTableController::GetDesignObject(TPersistent& object) const {
    auto& pattern = static_cast<TqvCustomGridTableView&>(GridView().PatternGridView());
    TPersistent* designed = nullptr;
    if (const auto* const item = dynamic_cast<TqvCustomGridTableItem*>(&object))
        designed = pattern.FindItemByID(item->ID());
    else if (const auto* const summary = dynamic_cast<TqvDataSummaryItem*>(&object))
        designed = CounterpartOf(*summary, pattern.DataController().Summary());
    return designed ? *designed : TqvCustomGridController::GetDesignObject(object);
}

bool TqvGridTableController::IsDesignHitTest(const TqvGridHitTest& hit) const {
    switch (hit.Code) {
        using enum TqvGridHitCode;
        case Tab:
        case ExpandButton:
        case ColumnHeader:
        case IndicatorHeader:
        case GroupSummary: return true;
        case FooterCell:
        case GroupFooterCell: return bool(hit.SummaryItem);
        default: return TqvCustomGridTableController::IsDesignHitTest(hit);
    }
}

}  // namespace kwv
