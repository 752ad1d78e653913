// What a table view asks and tells the application. Handlers may change the view, throw, or release a column, the view
// or the grid.
#pragma once

#include "library/grid/view/late_object.h"
#include "platform/objects/persistent.h"
#include "platform/values/variant.h"
#include "platform/windows/messages.h"

namespace kwv {

class TCanvas;
class TqvCustomEdit;
class TqvCustomGridCellViewInfo;
class TqvCustomGridIndicatorItemViewInfo;
class TqvCustomGridRecord;
class TqvCustomGridTableItem;
class TqvCustomGridTableView;
class TqvCustomGridViewCellViewInfo;
class TqvDataSummaryItem;
class TqvGridColumn;
class TqvGridColumnHeaderViewInfo;
class TqvGridDateRanges;
class TqvGridGroupRow;
class TqvGridTableCellViewInfo;
class TqvGridTableDataCellViewInfo;
class TqvGridTableView;

// clang-format off
using TqvGridCustomTableViewEvent = Event<TqvCustomGridTableView&>;
using TqvGridCustomTableItemEvent = Event<TqvCustomGridTableView&, TqvCustomGridTableItem&>;
using TqvGridAllowRecordOperationEvent = Event<TqvCustomGridTableView&, TqvCustomGridRecord&, bool& /*allow*/>;
using TqvGridFocusedItemChangedEvent =
    Event<TqvCustomGridTableView&, TqvCustomGridTableItem* /*previous*/, TqvCustomGridTableItem* /*focused*/>;
using TqvGridFocusedRecordChangedEvent =
    Event<TqvCustomGridTableView&, TqvCustomGridRecord* /*previous*/, TqvCustomGridRecord* /*focused*/,
          bool /*new_item_row_changed*/>;
using TqvGridCellClickEvent =
    Event<TqvCustomGridTableView&, TqvGridTableDataCellViewInfo&, MouseButton, ShiftState, bool& /*handled*/>;
using TqvGridGetCellHeightEvent =
    Event<TqvCustomGridTableView&, TqvCustomGridRecord&, TqvCustomGridTableItem&, TqvGridTableDataCellViewInfo&,
          int& /*height*/>;
using TqvGridGetDragDropTextEvent =
    Event<TqvCustomGridTableView&, TqvCustomGridRecord*, TqvCustomGridTableItem*, QString& /*text*/>;

using TqvGridTableDataCellCustomDrawEvent =
    Event<TqvCustomGridTableView&, TCanvas&, TqvGridTableDataCellViewInfo&, bool& /*done*/>;
using TqvGridTableCellCustomDrawEvent =
    Event<TqvCustomGridTableView&, TCanvas&, TqvGridTableCellViewInfo&, bool& /*done*/>;
using TqvGridPartCustomDrawBackgroundEvent =
    Event<TqvCustomGridTableView&, TCanvas&, TqvCustomGridCellViewInfo&, bool& /*done*/>;
using TqvGridColumnCustomDrawHeaderEvent =
    Event<TqvGridTableView&, TCanvas&, TqvGridColumnHeaderViewInfo&, bool& /*done*/>;
using TqvGridIndicatorCellCustomDrawEvent =
    Event<TqvGridTableView&, TCanvas&, TqvCustomGridIndicatorItemViewInfo&, bool& /*done*/>;
using TqvGridGroupSummaryCellCustomDrawEvent =
    Event<TPersistent& /*sender*/, TCanvas&, TqvGridGroupRow&, TqvGridColumn*, TqvDataSummaryItem&,
          TqvCustomGridViewCellViewInfo&, bool& /*done*/>;

using TqvGridEditingEvent = Event<TqvCustomGridTableView&, TqvCustomGridTableItem&, bool& /*allow*/>;
using TqvGridInitEditEvent = Event<TqvCustomGridTableView&, TqvCustomGridTableItem&, TqvCustomEdit&>;
using TqvGridInitEditValueEvent =
    Event<TqvCustomGridTableView&, TqvCustomGridTableItem&, TqvCustomEdit&, Variant& /*value*/>;
using TqvGridEditKeyEvent =
    Event<TqvCustomGridTableView&, TqvCustomGridTableItem&, TqvCustomEdit&, int& /*key*/, ShiftState>;
using TqvGridEditKeyPressEvent =
    Event<TqvCustomGridTableView&, TqvCustomGridTableItem&, TqvCustomEdit&, QChar& /*key*/>;

using TqvGridFilterCustomizationEvent = Event<TqvCustomGridTableView&, bool& /*done*/>;
using TqvGridFilterDialogShowEvent = Event<TqvCustomGridTableView&, TqvCustomGridTableItem*, bool& /*done*/>;
using TqvGridInitDateRangesEvent = Event<TqvCustomGridTableItem&, TqvGridDateRanges&>;
using TqvGridColumnEvent = Event<TqvGridTableView&, TqvGridColumn&>;
// clang-format on

// The events of every view with records and items.
struct CustomTableViewEvents {
    TqvGridAllowRecordOperationEvent OnCanFocusRecord, OnCanSelectRecord;
    // When the focused record has only moved to another row, it is the previous one too.
    TqvGridFocusedRecordChangedEvent OnFocusedRecordChanged;
    TqvGridFocusedItemChangedEvent OnFocusedItemChanged;
    TqvGridCustomTableViewEvent OnSelectionChanged;
    TNotifyEvent OnTopRecordIndexChanged;

    TqvGridCellClickEvent OnCellClick;
    // Fires at the second press. When it is handled, that press focuses nothing.
    TqvGridCellClickEvent OnCellDblClick;
    TqvGridGetDragDropTextEvent OnGetDragDropText;

    TqvGridGetCellHeightEvent OnGetCellHeight;
    TqvGridTableDataCellCustomDrawEvent OnCustomDrawCell;
    TqvGridPartCustomDrawBackgroundEvent OnCustomDrawPartBackground;

    TqvGridEditingEvent OnEditing;
    TqvGridInitEditEvent OnInitEdit;
    TqvGridInitEditValueEvent OnInitEditValue;
    TqvGridCustomTableItemEvent OnEditChanged, OnEditValueChanged;
    TqvGridEditKeyEvent OnEditKeyDown, OnEditKeyUp;
    TqvGridEditKeyPressEvent OnEditKeyPress;

    // Fires before either dialog opens, with the item whose popup asks for it, or null. Done keeps it shut.
    TqvGridFilterDialogShowEvent OnFilterDialogShow;
    // The same after that, for the filter builder alone.
    TqvGridFilterCustomizationEvent OnFilterCustomization;
    // The sender is the builder's dialog, which is about to be shown.
    TNotifyEvent OnFilterControlDialogShow;
    // Each fires before the item's.
    TqvGridInitDateRangesEvent OnInitFilteringDateRanges, OnInitGroupingDateRanges;
};

// The events that come with columns.
struct TableViewEvents {
    // Fires at the press, before the release sorts.
    TqvGridColumnEvent OnColumnHeaderClick;
    TqvGridColumnEvent OnColumnPosChanged, OnColumnSizeChanged;
    TNotifyEvent OnLeftPosChanged;

    TqvGridColumnCustomDrawHeaderEvent OnCustomDrawColumnHeader, OnCustomDrawFooterCell;
    TqvGridTableCellCustomDrawEvent OnCustomDrawGroupCell;
    TqvGridGroupSummaryCellCustomDrawEvent OnCustomDrawGroupSummaryCell;
    TqvGridIndicatorCellCustomDrawEvent OnCustomDrawIndicatorCell;
};

}  // namespace kwv
