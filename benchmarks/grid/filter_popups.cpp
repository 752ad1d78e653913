#include "benchmarks/grid/filter_popups.h"

#include "benchmarks/grid/tables.h"
#include "benchmarks/support/figures.h"
#include "library/grid/filter/filter_button_view_info.h"
#include "library/grid/filter/filter_popup.h"
#include "library/grid/layout/header_view_info.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/table/table_controller.h"

#include <QSortFilterProxyModel>

namespace kwv {

namespace {

constexpr int WordItem = 3, WordCount = 1000;

// From the press of the header's button to the picture of the list.
double SecondsToOpen(TqvGridTableView& view, int item, int least_count) {
    const double seconds = SecondsOf([&] {
        TqvGridColumnHeaderViewInfo& header = view.ViewInfo().HeaderViewInfo().Item(item);
        header.SetState(TqvGridCellState::Hot);
        header.FilterButton()->SetState(TqvGridCellState::Pressed);
        Settle();
    });
    TqvGridFilterPopup& popup = view.Controller().GetFilterPopup();
    Check(popup.IsOpen() && popup.ListBox().Count() >= least_count, "the popup doesn't list the values");
    popup.CloseUp();
    Settle();
    return seconds;
}

}  // namespace

void MeasureFilterPopups(TqvGridTableView& many, TqvGridTableView&) {
    OurWindow ours(many);
    std::vector<double> ratios;
    for (int run = 0; run < 5; ++run) {
        const double opening = SecondsToOpen(many, WordItem, WordCount);
        ratios.push_back(opening / SecondsOf([&] { ours.ClickHeader(WordItem); }));
        Check(many.SortedItemCount() == 1, "the click didn't sort");
        many.DataController().ClearSorting(false);
        Settle();
    }
    Figure("filter popup with 1,000 texts, to a click on that header", Median(ratios), AtMost(1.5));

    TheirModel model;
    QSortFilterProxyModel proxy;
    proxy.setSourceModel(&model);
    const double sorting = SecondsOf([&] {
        proxy.sort(NameItem);
        Check(proxy.index(0, NameItem).data().toString().startsWith(u'A'), "Qt didn't sort");
    });
    Figure("  with a million, to QSortFilterProxyModel's sorting",
           SecondsToOpen(many, NameItem, ManyRecords * 99 / 100) / sorting, AtMost(0.15));
}

}  // namespace kwv
