#include "library/grid/details/master/master_row.h"

#include "library/grid/control/grid_level.h"
#include "library/grid/data/view_data.h"
#include "library/grid/details/master/grid_details.h"
#include "library/grid/details/master/master_row_view_info.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_view.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/table_view.h"

namespace kwv {

namespace {

// The first of these that the view shows.
TqvCustomGridRecord* FindSpecialRow(const TqvCustomGridTableView& view, TqvGridRecordKind first,
                                    TqvGridRecordKind second) {
    TqvCustomGridRecord* const row = view.ViewData().GetRecordByKind(first, -1);
    return row ? row : view.ViewData().GetRecordByKind(second, -1);
}

}  // namespace

GridDetails& TqvGridMasterDataRow::Details() const { return GridView().Details(); }

// --- its details

TqvCustomGridView* TqvGridMasterDataRow::DetailGridView(int index) const { return Details().View(OwnRecord(), index); }
bool TqvGridMasterDataRow::DetailHasData(int index) const { return Details().HasRecords(OwnRecord(), index); }
bool TqvGridMasterDataRow::HasDetailData() const { return Details().HasRecords(OwnRecord()); }
int TqvGridMasterDataRow::ActiveDetailIndex() const { return Details().ActiveIndex(OwnRecord()); }
void TqvGridMasterDataRow::SetActiveDetailIndex(int index) { Details().SetActiveIndex(OwnRecord(), index); }

TqvGridLevel* TqvGridMasterDataRow::ActiveDetailLevel() const {
    const int index = ActiveDetailIndex();
    return index >= 0 && index < Details().Count() ? &GridView().Level()->Item(index) : nullptr;
}

// --- expanding

bool TqvGridMasterDataRow::Expandable() const {
    return GridView().OptionsView().ExpandButtonsForEmptyDetails() || HasDetailData() || Expanded();
}

bool TqvGridMasterDataRow::Expanded() const { return Details().IsExpanded(OwnRecord()); }

bool TqvGridMasterDataRow::ExpandsOnDoubleClick() const {
    return Expandable() && GridView().OptionsBehavior().ExpandMasterRowOnDblClick();
}

void TqvGridMasterDataRow::DoExpand(Recurse recurse) { Details().Expand(OwnRecord(), recurse); }
void TqvGridMasterDataRow::DoCollapse(Recurse recurse) { Details().Collapse(OwnRecord(), recurse); }

// --- the way of the focus

TqvCustomGridTableView* TqvGridMasterDataRow::ShownTable() const {
    return Expanded() ? dynamic_cast<TqvCustomGridTableView*>(ActiveDetailGridView()) : nullptr;
}

TqvCustomGridRecord* TqvGridMasterDataRow::GetFirstChildToFocus() const {
    const TqvCustomGridTableView* const detail = ShownTable();
    if (!detail)
        return nullptr;
    if (TqvCustomGridRecord* const row = FindSpecialRow(*detail, TqvGridRecordKind::Filter, TqvGridRecordKind::NewItem))
        return row;
    return detail->ViewData().RecordAt(detail->Controller().FindNextRecord(-1, Way::Forward, Cycle::No).Index);
}

TqvCustomGridRecord* TqvGridMasterDataRow::GetLastChildToFocus(Recurse recurse) const {
    const TqvCustomGridTableView* const detail = ShownTable();
    if (!detail)
        return nullptr;
    TqvCustomGridRecord* const last =
        detail->ViewData().RecordAt(detail->Controller().FindNextRecord(-1, Way::Backward, Cycle::Yes).Index);
    if (!last)
        return FindSpecialRow(*detail, TqvGridRecordKind::NewItem, TqvGridRecordKind::Filter);
    TqvCustomGridRecord* const inner = recurse == Recurse::Yes ? last->GetLastChildToFocus(recurse) : nullptr;
    return inner ? inner : last;
}

LatePtr<TqvCustomGridRecordViewInfo> TqvGridMasterDataRow::CreateViewInfo(TqvCustomGridRecordsViewInfo& records) {
    return MakeLate<TqvGridMasterDataRowViewInfo>(records, *this);
}

}  // namespace kwv
