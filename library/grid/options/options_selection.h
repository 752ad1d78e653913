// What can be selected in a table view, and how that shows.
#pragma once

#include "library/grid/view/grid_options.h"

namespace kwv {

class TqvCustomGridTableOptionsSelection : public TqvCustomGridOptionsSelection {
public:
    using TqvCustomGridOptionsSelection::TqvCustomGridOptionsSelection;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // Whether a cell takes the focus, and not only a whole row.
    bool CellSelect() const { return cell_select_; }
    virtual void SetCellSelect(bool value);
    // Whether the focused row is highlighted except for its focused cell. Otherwise only that cell is.
    bool InvertSelect() const { return invert_select_; }
    virtual void SetInvertSelect(bool value);
    bool MultiSelect() const;
    virtual void SetMultiSelect(bool value);

    // --- while the grid doesn't have the focus
    bool HideFocusRect() const { return hide_focus_rect_; }
    void SetHideFocusRect(bool value) { Change(hide_focus_rect_, value, TqvViewChangeKind::Layout); }
    // The same setting, under the name that forms store.
    bool HideFocusRectOnExit() const { return HideFocusRect(); }
    void SetHideFocusRectOnExit(bool value) { SetHideFocusRect(value); }
    bool HideSelection() const { return hide_selection_; }
    void SetHideSelection(bool value) { Change(hide_selection_, value, TqvViewChangeKind::Layout); }
    bool UnselectFocusedRecordOnExit() const { return unselect_focused_record_on_exit_; }
    void SetUnselectFocusedRecordOnExit(bool value) {
        Change(unselect_focused_record_on_exit_, value, TqvViewChangeKind::Properties);
    }

private:
    bool IsNeverStored() const { return false; }

    bool cell_select_ = true;
    bool invert_select_ = true;
    bool hide_focus_rect_ = true;
    bool hide_selection_ = false;
    bool unselect_focused_record_on_exit_ = true;
};

class TqvGridTableOptionsSelection : public TqvCustomGridTableOptionsSelection {
public:
    using TqvCustomGridTableOptionsSelection::TqvCustomGridTableOptionsSelection;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;

    // Whether a rectangle of cells can be selected. While it is on, CellSelect and MultiSelect stay on and InvertSelect
    // stays off.
    bool CellMultiSelect() const { return cell_multi_select_; }
    // Ctrl+C copies such a block. Pasting or emptying one is the program's, in the view's OnKeyDown, with
    // DropCharacterOfKey() besides key = 0.
    void SetCellMultiSelect(bool value);
    void SetCellSelect(bool value) override;
    void SetInvertSelect(bool value) override;
    void SetMultiSelect(bool value) override;

private:
    bool IsBoundToCells() const { return cell_multi_select_ && !IsLoading(); }

    bool cell_multi_select_ = false;
};

}  // namespace kwv
