// The editing controller of the table view. It adds the filter row, whose editors change the filter and no record.
#pragma once

#include "library/grid/editing/editing_controller.h"

namespace kwv {

class TqvCustomTextEdit;
class TqvGridTableController;
class TqvGridTableView;

class TqvGridTableEditingController : public TqvGridEditingController {
public:
    explicit TqvGridTableEditingController(TqvGridTableController& controller);

    TqvGridTableView& GridView() const;
    TqvGridTableController& Controller() const;

    // Whether a value that is still being typed is on its way into the filter.
    bool IsFilteringWhileTyping() const { return is_filtering_while_typing_; }

    void HideEditor(TypedValue typed) override;

protected:
    bool EditsRecord() const override;
    bool HidesEditorOnItemChange() const override;
    bool CanUpdateEditorValue() const override;
    void AdaptSettings(TqvCustomEdit& edit) override;
    void EditorChangedHook() override;
    void HandleEditorKeyDown(int& key, ShiftState shift) override;

private:
    TqvCustomTextEdit* EditorWithCaret() const;
    bool IsFilterCellEmptied() const;
    bool FiltersAtEachKey() const;
    void OfferColumnValues(TqvCustomEdit& edit);

    bool is_filtering_while_typing_ = false;
};

}  // namespace kwv
