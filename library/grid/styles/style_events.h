// The events through which an application chooses the style of one cell. The style is null when the first of them is
// asked, and what it leaves unassigned comes from the usual styles.
#pragma once

#include "library/foundation/styles/styles.h"

namespace kwv {

class TqvCustomGridRecord;
class TqvCustomGridRow;
class TqvCustomGridTableItem;
class TqvCustomGridTableView;
class TqvDataSummaryItem;
class TqvGridColumn;
class TqvGridGroupRow;
class TqvGridTableView;

// A pointer is null where the part belongs to no such thing: the view's footer has no row, and its level is −1.
// clang-format off
using TqvGridGetCellStyleEvent =
    Event<TqvCustomGridTableView&, TqvCustomGridRecord*, TqvCustomGridTableItem*, TqvStyle*&>;
using TqvGridGetFooterStyleExEvent =
    Event<TqvGridTableView&, TqvCustomGridRow*, TqvGridColumn*, int /*group_level*/, TqvStyle*&>;
using TqvGridGetFooterSummaryStyleEvent =
    Event<TqvGridTableView&, TqvCustomGridRow*, TqvGridColumn*, int /*group_level*/, TqvDataSummaryItem&, TqvStyle*&>;
using TqvGridGetGroupStyleEvent = Event<TqvGridTableView&, TqvCustomGridRecord*, int /*level*/, TqvStyle*&>;
using TqvGridGetGroupSummaryStyleEvent =
    Event<TqvGridTableView&, TqvGridGroupRow&, TqvGridColumn*, TqvDataSummaryItem*, TqvStyle*&>;
using TqvGridGetHeaderStyleEvent = Event<TqvGridTableView&, TqvGridColumn*, TqvStyle*&>;
// clang-format on

// The events that the styles of a column and those of its view both have. The column's outrank the view's.
struct ColumnStyleEvents {
    // These three are asked in this order, and each sees what the one before has chosen.
    TqvGridGetCellStyleEvent OnGetFooterStyle;
    TqvGridGetFooterStyleExEvent OnGetFooterStyleEx;
    TqvGridGetFooterSummaryStyleEvent OnGetFooterSummaryStyle;

    TqvGridGetGroupSummaryStyleEvent OnGetGroupSummaryStyle;
    TqvGridGetHeaderStyleEvent OnGetHeaderStyle;
};

}  // namespace kwv
