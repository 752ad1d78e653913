// What an item of a table view asks and tells the application. Handlers may change the view, throw, or release the
// item, the view or the grid.
#pragma once

#include "library/grid/table/table_view_events.h"
#include "platform/drawing/geometry.h"

namespace kwv {

class TStrings;
class TqvCustomEditProperties;
class TqvFilterValueList;
class TqvGridDataRow;

// clang-format off
using TqvGridGetCellHintEvent =
    Event<TqvCustomGridTableItem&, TqvCustomGridRecord&, TqvGridTableDataCellViewInfo&, TPoint /*mouse*/,
          QString& /*text*/, bool& /*is_multi_line*/, TRect& /*text_rect*/>;
using TqvGridGetDataTextEvent = Event<TqvCustomGridTableItem&, int /*record_index*/, QString& /*text*/>;
using TqvGridGetDisplayTextEvent = Event<TqvCustomGridTableItem&, TqvCustomGridRecord*, QString& /*text*/>;
using TqvGridGetPropertiesEvent = Event<TqvCustomGridTableItem&, TqvCustomGridRecord*, TqvCustomEditProperties*&>;

using TqvGridGetFilterDisplayTextEvent = Event<TqvCustomGridTableItem&, const Variant&, QString& /*text*/>;
using TqvGridGetFilterValuesEvent = Event<TqvCustomGridTableItem&, TqvFilterValueList&>;
using TqvGridUserFilteringEvent = Event<TqvCustomGridTableItem&, const Variant&, const QString& /*text*/>;

using TqvGridTableItemGetStoredPropertiesEvent = Event<TqvCustomGridTableItem&, TStrings& /*names*/>;
using TqvGridTableItemGetStoredPropertyValueEvent = Event<TqvCustomGridTableItem&, const QString& /*name*/, Variant&>;
using TqvGridTableItemSetStoredPropertyValueEvent =
    Event<TqvCustomGridTableItem&, const QString& /*name*/, const Variant&>;

using TqvGridColumnCompareValuesEvent =
    Event<TqvGridColumn&, TqvCustomEditProperties*, const Variant&, TqvCustomEditProperties*, const Variant&,
          bool& /*are_equal*/>;
using TqvGridColumnCompareRowValuesEvent =
    Event<TqvGridColumn&, TqvGridDataRow&, TqvCustomEditProperties*, const Variant&,
          TqvGridDataRow&, TqvCustomEditProperties*, const Variant&, bool& /*are_equal*/>;
// clang-format on

// The events of every item.
struct TableItemEvents {
    // Fires before the view's.
    TqvGridTableDataCellCustomDrawEvent OnCustomDrawCell;
    TqvGridGetCellHintEvent OnGetCellHint;
    // Changes the text that the data has for a record: cells show it, and sorting and grouping go by it.
    TqvGridGetDataTextEvent OnGetDataText;
    // Changes only what a cell shows. The record is null for a value that belongs to none.
    TqvGridGetDisplayTextEvent OnGetDisplayText;
    // Choose the editor of one cell: the first for showing and editing, the second then for editing alone.
    TqvGridGetPropertiesEvent OnGetProperties, OnGetPropertiesForEdit;

    TqvGridGetFilterDisplayTextEvent OnGetFilterDisplayText;
    TqvGridGetFilterValuesEvent OnGetFilterValues;
    TqvGridUserFilteringEvent OnUserFiltering;
    TqvGridInitDateRangesEvent OnInitFilteringDateRanges, OnInitGroupingDateRanges;

    TqvGridTableItemGetStoredPropertiesEvent OnGetStoredProperties;
    TqvGridTableItemGetStoredPropertyValueEvent OnGetStoredPropertyValue;
    TqvGridTableItemSetStoredPropertyValueEvent OnSetStoredPropertyValue;
};

// The events that a column adds.
struct ColumnEvents {
    // Both may overrule whether two neighbouring cells are merged. The one with the rows has the last word.
    TqvGridColumnCompareValuesEvent OnCompareValuesForCellMerging;
    TqvGridColumnCompareRowValuesEvent OnCompareRowValuesForCellMerging;

    // Each fires before the view's.
    TqvGridColumnCustomDrawHeaderEvent OnCustomDrawHeader, OnCustomDrawFooterCell;
    TqvGridGroupSummaryCellCustomDrawEvent OnCustomDrawGroupSummaryCell;
    TNotifyEvent OnHeaderClick;
};

}  // namespace kwv
