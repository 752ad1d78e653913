// How a data controller behaves, and what it asks and tells the application.
#pragma once

#include "platform/base/event.h"
#include "platform/values/variant.h"

#include <QFlags>

namespace kwv {

class TqvCustomDataController;

enum class TqvDataControllerOption {
    // Without it texts are sorted by the codes of their letters, so "Zucchini" comes before "apple".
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

constexpr TqvDataControllerOptions DefaultDataControllerOptions = TqvDataControllerOption::AssignGroupingValues |
                                                                  TqvDataControllerOption::AssignMasterDetailKeys |
                                                                  TqvDataControllerOption::SaveExpanding;

// Whether a filter hides records, or is an extra one that its owner only works on.
enum class FilterUse { OfRows, Extra };

// What the controller lets a user do.
enum class TqvDataEditOperation {
    Append = 1,
    Delete = 2,
    Edit = 4,
    Insert = 8,
    ShowEditor = 16,  // also one that changes nothing
};
Q_DECLARE_FLAGS(TqvDataEditOperations, TqvDataEditOperation)
Q_DECLARE_OPERATORS_FOR_FLAGS(TqvDataEditOperations)

// Handlers may change more, throw, or destroy the controller. One that throws before a step refuses that step.
struct DataControllerEvents {
    // clang-format off
    using NotifyEvent = Event<TqvCustomDataController&>;
    using RecordEvent = Event<TqvCustomDataController&, int /*record*/>;
    using AllowEvent = Event<TqvCustomDataController&, int /*record*/, bool& /*allow*/>;
    using CompareEvent = Event<TqvCustomDataController&, int /*record1*/, int /*record2*/, int /*item*/,
                               const Variant& /*value1*/, const Variant& /*value2*/, int& /*compare*/>;
    // clang-format on

    NotifyEvent OnBeforeInsert, OnAfterInsert;
    RecordEvent OnNewRecord;  // between those two, to give the record its first values
    NotifyEvent OnBeforePost, OnAfterPost;
    NotifyEvent OnBeforeCancel, OnAfterCancel;
    RecordEvent OnBeforeDelete;
    NotifyEvent OnAfterDelete;  // for each record; after the last one rows, summaries and focus are up to date

    NotifyEvent OnDataChanged, OnGroupingChanged, OnSortingChanged;
    // Before OnDataChanged, when only one record has changed. The item is −1 when more than one of its values have.
    Event<TqvCustomDataController&, int /*record*/, int /*item*/> OnRecordChanged;

    AllowEvent OnDetailExpanding, OnDetailCollapsing;
    RecordEvent OnDetailExpanded, OnDetailCollapsed;
};

}  // namespace kwv
