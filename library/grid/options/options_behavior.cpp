#include "library/grid/options/options_behavior.h"

#include "library/grid/columns/table_item.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/custom_table_view.h"
#include "library/grid/view/site.h"
#include "platform/objects/class_info.h"

namespace kwv {

const ClassInfo& TqvCustomGridTableOptionsBehavior::Info() {
    using T = TqvCustomGridTableOptionsBehavior;
    static const ClassInfo info =
        Describe<T>("TqvCustomGridTableOptionsBehavior", TqvCustomGridOptionsBehavior::Info())
            .Property("AlwaysShowEditor", &T::AlwaysShowEditor, &T::SetAlwaysShowEditor, false)
            .Property("BestFitMaxRecordCount", &T::BestFitMaxRecordCount, &T::SetBestFitMaxRecordCount, 0)
            .Property("CellHints", &T::CellHints, &T::SetCellHints, false)
            .Property("CopyCaptionsToClipboard", &T::CopyCaptionsToClipboard, &T::SetCopyCaptionsToClipboard, true)
            .Property("DragDropText", &T::DragDropText, &T::SetDragDropText, false)
            .Property("DragFocusing", &T::DragFocusing, &T::SetDragFocusing, TqvGridDragFocusing::None)
            .Property("DragHighlighting", &T::DragHighlighting, &T::SetDragHighlighting, true)
            .Property("DragOpening", &T::DragOpening, &T::SetDragOpening, true)
            .Property("DragScrolling", &T::DragScrolling, &T::SetDragScrolling, true)
            .Property("FocusCellOnCycle", &T::FocusCellOnCycle, &T::SetFocusCellOnCycle, false)
            .Property("FocusCellOnTab", &T::FocusCellOnTab, &T::SetFocusCellOnTab, false)
            .Property("FocusFirstCellOnNewRecord", &T::FocusFirstCellOnNewRecord, &T::SetFocusFirstCellOnNewRecord,
                      false)
            .Property("GoToNextCellOnEnter", &T::GoToNextCellOnEnter, &T::SetGoToNextCellOnEnter, false)
            .Property("ImmediateEditor", &T::ImmediateEditor, &T::SetImmediateEditor, true)
            .Property("IncSearch", &T::IncSearch, &T::SetIncSearch, false)
            .Reference("IncSearchItem", &T::IncSearchItem, &T::SetIncSearchItem)
            .Property("NavigatorHints", &T::NavigatorHints, &T::SetNavigatorHints, false)
            .Property("PullFocusing", &T::PullFocusing, &T::SetPullFocusing, false);
    return info;
}

void TqvCustomGridTableOptionsBehavior::SetFocusCellOnTab(bool value) {
    if (focus_cell_on_tab_ == value)
        return;
    GridView().Site().SetWantsTab(value);
    Change(focus_cell_on_tab_, value, TqvViewChangeKind::Properties);
}

void TqvCustomGridTableOptionsBehavior::SetIncSearch(bool value) {
    if (inc_search_ && !value)
        static_cast<TqvCustomGridTableView&>(GridView()).Controller().CancelIncSearch();
    Change(inc_search_, value, TqvViewChangeKind::Properties);
}

void TqvCustomGridTableOptionsBehavior::SetIncSearchItem(TqvCustomGridTableItem* value) {
    const auto& view = static_cast<TqvCustomGridTableView&>(GridView());
    if (value && view.IndexOfItem(value) < 0)
        value = view.FindItemByID(value->ID());
    if (inc_search_item_ == value)
        return;
    inc_search_item_ = value;
    Changed(TqvViewChangeKind::Properties);
}

const ClassInfo& TqvGridTableOptionsBehavior::Info() {
    using T = TqvGridTableOptionsBehavior;
    static const ClassInfo info =
        Describe<T>("TqvGridTableOptionsBehavior", TqvCustomGridTableOptionsBehavior::Info())
            .Property("ColumnHeaderHints", &T::ColumnHeaderHints, &T::SetColumnHeaderHints, true)
            .Property("CopyPreviewToClipboard", &T::CopyPreviewToClipboard, &T::SetCopyPreviewToClipboard, true)
            .Property("ExpandMasterRowOnDblClick", &T::ExpandMasterRowOnDblClick, &T::SetExpandMasterRowOnDblClick,
                      true);
    return info;
}

}  // namespace kwv
