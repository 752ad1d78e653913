// The sample, with the clock held and with short ways to its editor.
#pragma once

#include "library/editors/control/custom_edit.h"
#include "library/grid/editing/editing_controller.h"
#include "library/grid/options/item_options.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_data.h"
#include "library/grid/options/special_row_options.h"
#include "library/grid/rows/data_cell_view_info.h"
#include "platform/base/clock.h"
#include "tests/library/grid/sample_grid.h"

namespace kwv {

class EditedGrid : public SampleGrid {
protected:
    EditedGrid() { Clock::Hold(QDateTime({2026, 6, 17}, {12, 0})); }
    ~EditedGrid() override { Clock::Release(); }

    TqvCustomEdit* Editor() const { return Controller().EditingController().Editor(); }
    // "closed" while there is no editor.
    std::string EditorText() const { return Editor() ? Editor()->ComposeDisplayText().toStdString() : "closed"; }
    std::string Text(int record, const TqvGridColumn& column) const {
        return Data().GetValue(record, column.Index()).ToString().toStdString();
    }

    void FocusCell(int row, TqvGridColumn& column) {
        Controller().SetFocusedRowIndex(row);
        column.SetFocused(true);
        Settle();
    }
    // The bounds of a cell of the focused row.
    static TRect FocusedBounds(const TqvGridColumn& column) { return column.GetFocusedCellViewInfo()->Bounds(); }
    // A single character is typed.
    void Keys(std::initializer_list<const char*> keys) {
        for (const QString key : keys)
            key.size() == 1 ? hand.Type(key) : hand.Key(key);
    }
    void Type(const char* text) { hand.Type(QString::fromUtf8(text)); }
    Log TakeErrors() { return std::exchange(errors, {}); }
};

}  // namespace kwv
