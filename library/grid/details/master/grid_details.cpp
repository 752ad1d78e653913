#include "library/grid/details/master/grid_details.h"

#include "library/data/controller/details/data_details.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/data/view_data.h"
#include "library/grid/details/level_options.h"
#include "library/grid/details/level_tab_control.h"
#include "library/grid/details/synchronization.h"
#include "library/grid/layout/custom_table_view_info.h"
#include "library/grid/options/options_view.h"
#include "library/grid/rows/record_view_info.h"
#include "library/grid/rows/records_view_info.h"
#include "library/grid/table/table_view.h"
#include "library/grid/view/site.h"
#include "platform/base/finally.h"

namespace kwv {

namespace {

DataDetails& DataOf(const TqvCustomGridTableView& view) { return view.DataController().Details(); }

TqvCustomGridTableViewData* RowsOf(TqvCustomGridView* view) {
    const auto* const table = dynamic_cast<TqvCustomGridTableView*>(view);
    return table ? &table->ViewData() : nullptr;
}

// A clone that was out of view may have its columns in other places than its pattern by now. Whoever asks for it reads
// and writes values by those places.
TqvCustomGridView* UpToDate(TqvCustomGridView* detail) {
    if (detail)
        detail->Synchronizer().CatchUp();
    return detail && !detail->IsDestroying() ? detail : nullptr;
}

}  // namespace

// --- the views

int GridDetails::Count() const {
    return view_.Level() && view_.Control() ? std::min(view_.Level()->Count(), DataOf(view_).Relations.Count()) : 0;
}

bool GridDetails::Exists(int record) const {
    return record >= 0 && record < view_.DataController().RecordCount() && Count() > 0 && !view_.IsDestroying();
}

bool GridDetails::Exists(int record, int index) const {
    return Exists(record) && index >= 0 && index < Count() && view_.Level()->Item(index).Visible();
}

TqvCustomGridView* GridDetails::Made(int record, int index) const {
    return Exists(record, index) ? static_cast<TqvCustomGridView*>(DataOf(view_).FindLinkObject(record, index))
                                 : nullptr;
}

TqvCustomGridView* GridDetails::FindView(int record, int index) const { return UpToDate(Made(record, index)); }

// A layout that is due would come in the middle of making the view, and take its record for one without details.
TqvCustomGridView* GridDetails::View(int record, int index) {
    if (Exists(record, index))
        view_.Control()->BringUpToDate();
    return UpToDate(Exists(record, index)
                        ? static_cast<TqvCustomGridView*>(DataOf(view_).GetDetailLinkObject(record, index))
                        : nullptr);
}

bool GridDetails::HasRecords(int record, int index) const {
    return Exists(record, index) && DataOf(view_).HasDetailChildren(record, index);
}

bool GridDetails::HasRecords(int record) const {
    for (int index = 0; index < Count(); ++index)
        if (HasRecords(record, index))
            return true;
    return false;
}

int GridDetails::ActiveIndex(int record) const {
    const int chosen = Exists(record) ? DataOf(view_).GetActiveRelationIndex(record) : -1;
    if (chosen < 0 || view_.Level()->Options().TabsForEmptyDetails() || HasRecords(record, chosen))
        return chosen;
    for (int index = 0; index < Count(); ++index)
        if (HasRecords(record, index))
            return index;
    return -1;
}

void GridDetails::SetActiveIndex(int record, int index) {
    const int before = ActiveIndex(record);
    if (!Exists(record, index) || index == before)
        return;
    PrepareToClose(record);
    if (Exists(record))
        DataOf(view_).ChangeActiveRelationIndex(record, index);
    if (ActiveIndex(record) == index)
        view_.Control()->ActiveDetailChanged(view_, record, view_.Level()->Item(index));
}

bool GridDetails::IsOpen(const TqvCustomGridView& detail) const {
    const int record = detail.MasterRecordIndex();
    return IsExpanded(record) && Made(record, ActiveIndex(record)) == &detail && detail.MasterRowIndex() >= 0;
}

// What has been typed into a detail is stored while that can still be seen. An exception keeps it open.
void GridDetails::PrepareToClose(int record) {
    TqvCustomGridView* const focused = view_.Control()->FocusedView();
    const TqvCustomGridView* const shown = Made(record, ActiveIndex(record));
    if (focused && shown && (focused == shown || focused->IsDetailOf(*shown)))
        focused->StoreBeforeClosing();
}

// --- expanding. The grid is laid out once, after the handlers have filled the details.

bool GridDetails::IsExpanded(int record) const { return Exists(record) && DataOf(view_).IsDetailExpanded(record); }

void GridDetails::Expand(int record, Recurse recurse) {
    if (!Exists(record))
        return;
    const Updating lock(*view_.Control());
    FindView(record, ActiveIndex(record));  // handlers may fill it
    if (!DataOf(view_).ChangeDetailExpanding(record, true) || recurse == Recurse::No)
        return;
    for (int index = 0; index < Count() && IsExpanded(record); ++index)
        if (TqvCustomGridTableViewData* const rows = RowsOf(View(record, index)))
            rows->ExpandAll(recurse);
}

void GridDetails::Collapse(int record, Recurse recurse) {
    if (!IsExpanded(record))
        return;
    const Updating lock(*view_.Control());
    PrepareToClose(record);
    for (int index = 0; index < Count() && recurse == Recurse::Yes; ++index)
        if (TqvCustomGridTableViewData* const rows = RowsOf(Made(record, index)))
            rows->CollapseAll(recurse);
    if (Exists(record))
        DataOf(view_).ChangeDetailExpanding(record, false);
}

// In the order of the records, in which the data controller keeps their details.
void GridDetails::ExpandAll(Recurse recurse) {
    if (!view_.IsMaster())
        return;
    const auto* const table = dynamic_cast<TqvGridTableView*>(&view_);
    const bool expands_empty = !table || table->OptionsView().ExpandButtonsForEmptyDetails();
    const Updating update(view_);
    const TqvCustomDataController& data = view_.DataController();
    for (int record = 0; Exists(record); ++record)
        if (data.GetFilteredIndex(record) >= 0 && (expands_empty || HasRecords(record)))
            Expand(record, recurse);
}

void GridDetails::CollapseAll(Recurse recurse) {
    if (!view_.IsMaster())
        return;
    const Updating update(view_);
    for (const int record : DataOf(view_).ExpandedRecords())
        Collapse(record, recurse);
}

// --- the windows

TqvGridLevelTabControl& GridDetails::ProvideTabControl(int record) {
    WeakLink<TqvGridLevelTabControl>& tabs = tabs_[record];
    if (!tabs)
        tabs = Create<TqvGridLevelTabControl>(&view_.Site());
    return *tabs;
}

// What the details post meanwhile waits until all have their places.
void GridDetails::ShowInLayout() {
    if (!view_.Control() || (!view_.IsMaster() && tabs_.empty()))
        return;
    const Updating lock(*view_.Control());
    HideWindows();
    const TqvCustomGridRecordsViewInfo& rows = view_.ViewInfo().RecordsViewInfo();
    const auto show = [&rows] {
        for (int position = 0; position < rows.Count(); ++position)
            rows.Item(position).ShowDetails();
    };
    TryFinally([&] { view_.ViewInfo().WorkOnCells(show); }, [this] { ReleaseUnusedTabs(); });
}

void GridDetails::HideWindows() {
    for (TControl* const child : std::vector(view_.Site().Controls()))
        if (const auto* const site = dynamic_cast<TqvGridSite*>(child); site && !site->GridView().IsVisible())
            site->GridView().ViewInfo().UpdateVisibility(false);
}

void GridDetails::ReleaseUnusedTabs() {
    for (const auto& [record, tabs] : std::exchange(tabs_, {}))
        if (tabs && tabs->HasSite())
            tabs_.emplace(record, tabs);
        else
            Release(tabs.Get());
}

}  // namespace kwv
