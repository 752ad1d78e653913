// The sample grid, with a way to its rows and cells.
#pragma once

#include "library/grid/layout/table_view_info.h"
#include "library/grid/rows/data_row_view_info.h"
#include "library/grid/rows/rows_view_info.h"
#include "tests/library/grid/sample_grid.h"

namespace kwv {

class SampleRows : public SampleGrid {
protected:
    // By its position among those in view.
    template <class RowViewInfo = TqvGridDataRowViewInfo>
    RowViewInfo& RowAt(int position) const {
        return dynamic_cast<RowViewInfo&>(view->ViewInfo().RecordsViewInfo().Item(position));
    }
    TqvGridDataCellViewInfo& CellAt(int position, const TqvGridColumn* column) const {
        return *RowAt(position).CellViewInfo(column->VisibleIndex());
    }

    std::vector<int> RowHeights() const {
        std::vector<int> heights;
        for (int position = 0; position < view->ViewInfo().RecordsViewInfo().Count(); ++position)
            heights.push_back(RowAt<TqvCustomGridRowViewInfo>(position).Bounds().Height());
        return heights;
    }

    void SetText(int record, const TqvGridColumn* column, const QString& text) {
        Data().SetValue(record, column->Index(), Variant::Text(text));
    }

    TColor LineColor() const { return ColorToRGB(view->ViewInfo().GetGridLineColor()); }
    TColor SelectionColor() const { return ColorToRGB(view->LookAndFeelPainter().Color(PainterColor::Selection)); }

    // A part of the view: K black, W white, H the selection, - a grid line, F the face of a button.
    std::string Shown(const TRect& part, ColorLetters letters = {}) const {
        letters.insert({{clBlack, 'K'}, {clWhite, 'W'}, {SelectionColor(), 'H'}, {LineColor(), '-'}});
        letters.insert({ColorToRGB(clBtnFace), 'F'});
        return Letters(PartOf(Site().Picture(), part), letters);
    }

    // Whether what the shortcuts have left on the screen is what a new layout and a whole painting give.
    bool LooksFresh() {
        const QImage kept = Site().Picture();
        view->PostSizeChange();
        Site().Invalidate();
        return kept == Site().Picture();
    }
};

}  // namespace kwv
