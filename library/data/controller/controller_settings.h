// How a data controller behaves, and what it asks and tells the application.
#pragma once

#include "platform/base/event.h"
#include "platform/values/variant.h"

#include <QFlags>
#include <functional>

namespace kwv {

class TqvCustomDataController;

enum class TqvDataControllerOption {
    AnsiSort = 1,  // texts in the order of the user's language
    CaseInsensitive = 2,
    AssignGroupingValues = 4,    // a new record gets the values of the group in which it is made
    AssignMasterDetailKeys = 8,  // stored for applications; does nothing here
    SaveExpanding = 16,          // groups stay expanded when records change
    SortByDisplayText = 32,
    FocusTopRowAfterSorting = 64,
    GroupsAlwaysExpanded = 128,
    ImmediatePost = 256,
    InsertOnNewItemRowFocusing = 512,
};
Q_DECLARE_FLAGS(TqvDataControllerOptions, TqvDataControllerOption)
Q_DECLARE_OPERATORS_FOR_FLAGS(TqvDataControllerOptions)

// Handlers may change more, throw, or destroy the controller. Only those that are asked in the middle of its work,
// OnCompare and OnFilterRecord, may neither destroy it nor take records away.
struct DataControllerEvents {
    using Notify = Event<TqvCustomDataController&>;
    using OfRecord = Event<TqvCustomDataController&, int /*record*/>;
    using Compare = Event<TqvCustomDataController&, int /*record1*/, int /*record2*/, int /*item*/,
                          const Variant& /*value1*/, const Variant& /*value2*/, int& /*compare*/>;
    using Allow = Event<TqvCustomDataController&, int /*record*/, bool& /*allow*/>;

    Notify OnAfterCancel, OnAfterDelete, OnAfterInsert, OnAfterPost;
    Notify OnBeforeCancel, OnBeforeInsert, OnBeforePost;
    OfRecord OnBeforeDelete, OnNewRecord;
    Compare OnCompare;
    Allow OnFilterRecord;
    Notify OnDataChanged, OnGroupingChanged, OnSortingChanged;
    Event<TqvCustomDataController&, int /*record*/, int /*item*/> OnRecordChanged;
    Allow OnDetailExpanding, OnDetailCollapsing;
    OfRecord OnDetailExpanded, OnDetailCollapsed;
};

}  // namespace kwv
