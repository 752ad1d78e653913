// The details of a table view, by the index of their record in its data controller. Of the levels below the view's own,
// `index` names one.
//
//     view.DataController().OnDetailExpanded = [&](TqvCustomDataController&, int record) {
//         LoadOrders(record, view.Details().View(record, 0)->DataController());
//     };
//
// What is expanded and which level is active lives in the data controller, as do the clones. A record that has never
// been expanded or asked costs nothing. For a record that doesn't exist, all answers are empty.
//
// When a level is hidden or removed, or gets another view, its details end, and their records with them. Records that
// must outlast that belong into a record source.
#pragma once

#include "library/grid/data/record.h"

#include <map>

namespace kwv {

class TqvCustomGridView;
class TqvGridLevel;
class TqvGridLevelTabControl;

class GridDetails {
public:
    explicit GridDetails(TqvCustomGridTableView& view) : view_(view) {}

    // --- the views

    int Count() const;
    // Makes the clone when it isn't there yet. Null when the level is hidden or has no view.
    TqvCustomGridView* View(int record, int index);
    // Only a clone that has been made already.
    TqvCustomGridView* FindView(int record, int index) const;
    // Whether the clone has records, or without one, whether the view's record source says that it would.
    bool HasRecords(int record, int index) const;
    bool HasRecords(int record) const;

    // The level that the record shows when it is expanded, or −1. Without TabsForEmptyDetails it is one with records.
    int ActiveIndex(int record) const;
    void SetActiveIndex(int record, int index);
    // Whether the clone is what its record shows, in view or not.
    bool IsOpen(const TqvCustomGridView& detail) const;

    // --- expanding. With recursion, the rows of all details of the record do the same.

    bool IsExpanded(int record) const;
    void Expand(int record, Recurse recurse);
    void Collapse(int record, Recurse recurse);
    // The records that have a row.
    void ExpandAll(Recurse recurse);
    void CollapseAll(Recurse recurse);

    // --- for the view's layout

    TqvGridLevelTabControl& ProvideTabControl(int record);
    // Gives the details in view their windows, and takes the others' away.
    void ShowInLayout();

private:
    bool Exists(int record) const;
    bool Exists(int record, int index) const;
    TqvCustomGridView* Made(int record, int index) const;  // which may have missed changes of its pattern
    void PrepareToClose(int record);
    void HideWindows();
    void ReleaseUnusedTabs();

    TqvCustomGridTableView& view_;
    // By record. The view's site owns them.
    std::map<int, WeakLink<TqvGridLevelTabControl>> tabs_;
};

}  // namespace kwv
