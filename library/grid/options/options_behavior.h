// How a table view answers keys and the mouse.
#pragma once

#include "library/grid/view/grid_options.h"
#include "platform/base/names_of.h"

namespace kwv {

class TqvCustomGridTableItem;

// When the record below a drag gets the focus.
enum class TqvGridDragFocusing : std::uint8_t { None, DragOver, DragDrop };
template <>
struct NamesOf<TqvGridDragFocusing> {
    static constexpr const char* Names[] = {"dfNone", "dfDragOver", "dfDragDrop"};
};

class TqvCustomGridTableOptionsBehavior : public TqvCustomGridOptionsBehavior {
public:
    using TqvCustomGridOptionsBehavior::TqvCustomGridOptionsBehavior;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // --- moving the focus
    // Whether the focus goes on from the last cell of a record to the first of the next one.
    bool FocusCellOnCycle() const { return focus_cell_on_cycle_; }
    void SetFocusCellOnCycle(bool value) { Change(focus_cell_on_cycle_, value, TqvViewChangeKind::Properties); }
    // Whether Tab moves to the next cell, and not to the form's next control.
    bool FocusCellOnTab() const { return focus_cell_on_tab_; }
    void SetFocusCellOnTab(bool value);
    bool FocusFirstCellOnNewRecord() const { return focus_first_cell_on_new_record_; }
    void SetFocusFirstCellOnNewRecord(bool value) {
        Change(focus_first_cell_on_new_record_, value, TqvViewChangeKind::Properties);
    }
    bool GoToNextCellOnEnter() const { return go_to_next_cell_on_enter_; }
    void SetGoToNextCellOnEnter(bool value) { Change(go_to_next_cell_on_enter_, value, TqvViewChangeKind::Properties); }
    // Whether the focus follows the mouse while its button is held.
    bool PullFocusing() const { return pull_focusing_; }
    void SetPullFocusing(bool value) { Change(pull_focusing_, value, TqvViewChangeKind::Properties); }

    // --- editing and searching
    bool AlwaysShowEditor() const { return always_show_editor_; }
    void SetAlwaysShowEditor(bool value) { Change(always_show_editor_, value, TqvViewChangeKind::Layout); }
    // Whether the first click on a cell opens its editor.
    bool ImmediateEditor() const { return immediate_editor_; }
    void SetImmediateEditor(bool value) { Change(immediate_editor_, value, TqvViewChangeKind::Properties); }
    bool IncSearch() const { return inc_search_; }
    void SetIncSearch(bool value);
    // The item that typing searches while no cell has the focus. One of another view stands for the own one with its
    // ID.
    TqvCustomGridTableItem* IncSearchItem() const { return inc_search_item_.Get(); }
    void SetIncSearchItem(TqvCustomGridTableItem* value);

    // --- drags of records
    bool DragDropText() const { return drag_drop_text_; }
    void SetDragDropText(bool value) { Change(drag_drop_text_, value, TqvViewChangeKind::Properties); }
    TqvGridDragFocusing DragFocusing() const { return drag_focusing_; }
    void SetDragFocusing(TqvGridDragFocusing value) { Change(drag_focusing_, value, TqvViewChangeKind::Properties); }
    bool DragHighlighting() const { return drag_highlighting_; }
    void SetDragHighlighting(bool value) { Change(drag_highlighting_, value, TqvViewChangeKind::Properties); }
    bool DragOpening() const { return drag_opening_; }
    void SetDragOpening(bool value) { Change(drag_opening_, value, TqvViewChangeKind::Properties); }
    bool DragScrolling() const { return drag_scrolling_; }
    void SetDragScrolling(bool value) { Change(drag_scrolling_, value, TqvViewChangeKind::Properties); }

    // --- others
    // How many rows best fit measures, from the top one on. 0: all of them.
    int BestFitMaxRecordCount() const { return best_fit_max_record_count_; }
    void SetBestFitMaxRecordCount(int value) {
        Change(best_fit_max_record_count_, std::max(value, 0), TqvViewChangeKind::Properties);
    }
    // Whether a text that doesn't fit into its cell is shown as a hint.
    bool CellHints() const { return cell_hints_; }
    void SetCellHints(bool value) { Change(cell_hints_, value, TqvViewChangeKind::Properties); }
    bool CopyCaptionsToClipboard() const { return copy_captions_to_clipboard_; }
    // Spreadsheets want them above the rows. An editor takes only the first line of what is pasted, which is then a
    // caption: so switch them off where people copy a value from cell to cell.
    void SetCopyCaptionsToClipboard(bool value) {
        Change(copy_captions_to_clipboard_, value, TqvViewChangeKind::Properties);
    }
    bool NavigatorHints() const { return navigator_hints_; }
    void SetNavigatorHints(bool value) { Change(navigator_hints_, value, TqvViewChangeKind::Properties); }

private:
    bool focus_cell_on_cycle_ = false;
    bool focus_cell_on_tab_ = false;
    bool focus_first_cell_on_new_record_ = false;
    bool go_to_next_cell_on_enter_ = false;
    bool pull_focusing_ = false;
    bool always_show_editor_ = false;
    bool immediate_editor_ = true;
    bool inc_search_ = false;
    bool drag_drop_text_ = false;
    TqvGridDragFocusing drag_focusing_ = TqvGridDragFocusing::None;
    bool drag_highlighting_ = true;
    bool drag_opening_ = true;
    bool drag_scrolling_ = true;
    int best_fit_max_record_count_ = 0;
    bool cell_hints_ = false;
    bool copy_captions_to_clipboard_ = true;
    bool navigator_hints_ = false;
    WeakLink<TqvCustomGridTableItem> inc_search_item_;
};

class TqvGridTableOptionsBehavior : public TqvCustomGridTableOptionsBehavior {
public:
    using TqvCustomGridTableOptionsBehavior::TqvCustomGridTableOptionsBehavior;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // Whether a caption that doesn't fit into its header is shown as a hint.
    bool ColumnHeaderHints() const { return column_header_hints_; }
    void SetColumnHeaderHints(bool value) { Change(column_header_hints_, value, TqvViewChangeKind::Properties); }
    bool CopyPreviewToClipboard() const { return copy_preview_to_clipboard_; }
    void SetCopyPreviewToClipboard(bool value) {
        Change(copy_preview_to_clipboard_, value, TqvViewChangeKind::Properties);
    }
    bool ExpandMasterRowOnDblClick() const { return expand_master_row_on_dbl_click_; }
    void SetExpandMasterRowOnDblClick(bool value) {
        Change(expand_master_row_on_dbl_click_, value, TqvViewChangeKind::Properties);
    }

private:
    bool column_header_hints_ = true;
    bool copy_preview_to_clipboard_ = true;
    bool expand_master_row_on_dbl_click_ = true;
};

}  // namespace kwv
