#include "benchmarks/grid/column_sizing.h"

#include "benchmarks/grid/tables.h"
#include "benchmarks/support/figures.h"
#include "library/grid/columns/column.h"

namespace kwv {

// The first column, so that all others move. Ours takes the way of a drag's release.
void MeasureColumnSizing(TqvGridTableView& many, TqvGridTableView&) {
    constexpr int Runs = 101;
    TheirModel model;
    TheirWindow theirs(model);
    const OurWindow ours(many);
    TqvGridColumn& column = many.Column(0);
    const int width = column.Width();
    const Work our_step = [&] {
        column.ForceWidth(column.Width() + 1);
        Settle();
    };
    const Work their_step = [&] {
        theirs.setColumnWidth(0, theirs.columnWidth(0) + 1);
        Settle();
    };
    Figure("a column's new width, to QTableView", Ratio(our_step, their_step, Runs), AtMost(0.7));
    Check(column.Width() == width + Runs && theirs.columnWidth(0) == width + Runs, "the columns didn't grow");
    column.SetWidth(width);
}

}  // namespace kwv
