// What the styles of a table view are asked about, while the question goes from one style to the next.
#pragma once

#include "library/data/controller/summaries/summary_items.h"
#include "library/grid/styles/style_events.h"

namespace kwv {

// It lives on the stack. Whatever doesn't apply is null.
struct GridStyleSubject final : TqvStyleSubject {
    // What a default is asked for. All is null when it is asked for nothing in particular.
    static const GridStyleSubject& Of(const TqvStyleSubject* subject);

    explicit GridStyleSubject(TqvCustomGridRecord* record = nullptr, TPersistent* item = nullptr,
                              TqvDataSummaryItem* summary = nullptr, int group_level = -1)
        : Record(record), Item(item), Summary(summary), GroupLevel(group_level) {}

    TqvCustomGridRecord* Record;
    TPersistent* Item;
    WeakLink<TqvDataSummaryItem> Summary;  // it ends with its column, which a handler may release
    int GroupLevel;
};

// Asks the three events for a footer in turn. The subject's record is a row, and its item a column.
TqvStyle* AskForFooterStyle(const ColumnStyleEvents& events, TqvGridTableView& view, const GridStyleSubject& cell);

}  // namespace kwv
