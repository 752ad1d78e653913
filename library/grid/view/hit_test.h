// What lies under a point of a view. It is a plain value that can be kept: whatever dies meanwhile reads null.
#pragma once

#include "library/grid/view/grid_kinds.h"
#include "platform/base/weak_link.h"
#include "platform/drawing/geometry.h"

namespace kwv {

class TqvCustomGridCellViewInfo;
class TqvCustomGridRecord;
class TqvCustomGridTableItem;
class TqvCustomGridView;
class TqvDataSummaryItem;
class TqvGridLevel;

// The numbers are part of the interface.
enum class TqvGridHitCode : std::uint8_t {
    None = 0,
    Navigator = 1,
    CustomizationForm = 2,
    DesignSelector = 3,
    Tab = 50,
    Filter = 101,
    FilterActivateButton = 102,
    FilterCloseButton = 103,
    FilterDropDownButton = 104,
    FilterCustomizeButton = 105,
    Record = 106,
    Cell = 107,
    ExpandButton = 108,
    GroupByBox = 201,
    ColumnHeader = 202,
    ColumnHeaderHorzSizingEdge = 203,
    ColumnHeaderFilterButton = 204,
    Footer = 205,
    FooterCell = 206,
    GroupFooter = 207,
    GroupFooterCell = 208,
    RowIndicator = 209,
    RowSizingEdge = 210,
    Indicator = 211,
    IndicatorHeader = 212,
    RowLevelIndent = 213,
    Header = 214,
    GroupSummary = 215,
    Preview = 231,
};

// The drag that a press can begin.
enum class TqvGridDragKind : std::uint8_t { None, ColumnMoving, ColumnSizing, RowSizing };

struct TqvGridHitTest {
    TqvGridHitCode Code = TqvGridHitCode::None;
    // In the client area of the view's site.
    TPoint Pos;
    WeakLink<TqvCustomGridView> GridView;
    WeakLink<TqvCustomGridCellViewInfo> Cell;

    // The members below are set where the code has something to do with them.
    TqvGridRecordKind RecordKind = TqvGridRecordKind::None;
    int RowIndex = -1;
    WeakLink<TqvCustomGridTableItem> Item;
    TqvGridItemContainerKind ContainerKind = TqvGridItemContainerKind::None;
    WeakLink<TqvDataSummaryItem> SummaryItem;
    WeakLink<TqvGridLevel> Level;
    // Of a row's indicator: a press there selects rows.
    bool MultiSelect = false;

    // Whether the code is this one or a special case of it, as a preview is of a cell, and a cell of a record.
    bool Is(TqvGridHitCode code) const;
    // The record that stands in that row now, or null.
    TqvCustomGridRecord* Record() const;
    // The TCursor to show here.
    int Cursor() const;
    // Whether the column allows it is for the controller to ask.
    TqvGridDragKind DragKind() const;
    bool CanFocusRecordOnClick() const;
};

}  // namespace kwv
