#include "library/grid/options/options_selection.h"

#include "library/grid/editing/editing_controller.h"
#include "library/grid/table/cell_selection.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/table/table_view.h"
#include "platform/objects/class_info.h"

namespace kwv {

const ClassInfo& TqvCustomGridTableOptionsSelection::Info() {
    using T = TqvCustomGridTableOptionsSelection;
    static const ClassInfo info =
        Describe<T>("TqvCustomGridTableOptionsSelection", TqvCustomGridOptions::Info())
            .Property("CellSelect", &T::CellSelect, &T::SetCellSelect, true)
            .Property("HideFocusRect", &T::HideFocusRect, &T::SetHideFocusRect)
            .Stored(&T::IsNeverStored)
            .Property("HideFocusRectOnExit", &T::HideFocusRectOnExit, &T::SetHideFocusRectOnExit, true)
            .Property("HideSelection", &T::HideSelection, &T::SetHideSelection, false)
            .Property("InvertSelect", &T::InvertSelect, &T::SetInvertSelect, true)
            .Property("MultiSelect", &T::MultiSelect, &T::SetMultiSelect, false)
            .Property("UnselectFocusedRecordOnExit", &T::UnselectFocusedRecordOnExit,
                      &T::SetUnselectFocusedRecordOnExit, true);
    return info;
}

void TqvCustomGridTableOptionsSelection::SetCellSelect(bool value) {
    if (cell_select_ == value)
        return;
    TqvCustomGridTableController& controller = static_cast<TqvCustomGridTableView&>(GridView()).Controller();
    if (!value)
        controller.EditingController().InterruptTyping();
    cell_select_ = value;
    if (value)
        controller.FocusFirstCell();
    else
        controller.SetFocusedItem(nullptr);
    Changed(TqvViewChangeKind::Layout);
}

void TqvCustomGridTableOptionsSelection::SetInvertSelect(bool value) {
    Change(invert_select_, value, TqvViewChangeKind::Layout);
}

bool TqvCustomGridTableOptionsSelection::MultiSelect() const { return GridView().DataController().IsMultiSelect(); }

void TqvCustomGridTableOptionsSelection::SetMultiSelect(bool value) {
    if (MultiSelect() == value)
        return;
    GridView().DataController().SetMultiSelect(value);
    Changed(TqvViewChangeKind::Layout);
}

// --- With columns

const ClassInfo& TqvGridTableOptionsSelection::Info() {
    using T = TqvGridTableOptionsSelection;
    static const ClassInfo info =
        Describe<T>("TqvGridTableOptionsSelection", TqvCustomGridTableOptionsSelection::Info())
            .Property("CellMultiSelect", &T::CellMultiSelect, &T::SetCellMultiSelect, false);
    return info;
}

// CellMultiSelect comes first, since it sets and guards three of the others.
void TqvGridTableOptionsSelection::Assign(const TPersistent& source) {
    const Updating updating(GridView());
    if (const auto* const other = dynamic_cast<const TqvGridTableOptionsSelection*>(&source))
        SetCellMultiSelect(other->cell_multi_select_);
    TqvCustomGridTableOptionsSelection::Assign(source);
}

void TqvGridTableOptionsSelection::SetCellMultiSelect(bool value) {
    if (std::exchange(cell_multi_select_, value) == value)
        return;
    const Updating updating(GridView());
    if (value || !IsLoading()) {
        SetCellSelect(true);
        SetInvertSelect(!value);
        SetMultiSelect(value);
    }
    TqvGridTableController& controller = static_cast<TqvGridTableView&>(GridView()).Controller();
    if (TqvGridColumn* const focused = value ? controller.FocusedColumn() : nullptr)
        controller.Selection().AddSelectedColumn(*focused);
    Changed(TqvViewChangeKind::Layout);
}

void TqvGridTableOptionsSelection::SetCellSelect(bool value) {
    if (value || !IsBoundToCells())
        TqvCustomGridTableOptionsSelection::SetCellSelect(value);
}

void TqvGridTableOptionsSelection::SetInvertSelect(bool value) {
    if (!value || !IsBoundToCells())
        TqvCustomGridTableOptionsSelection::SetInvertSelect(value);
}

void TqvGridTableOptionsSelection::SetMultiSelect(bool value) {
    if (value || !IsBoundToCells())
        TqvCustomGridTableOptionsSelection::SetMultiSelect(value);
}

}  // namespace kwv
