#include "benchmarks/grid/selecting.h"

#include "benchmarks/grid/tables.h"
#include "benchmarks/support/figures.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_selection.h"
#include "library/grid/table/table_controller.h"
#include "platform/windows/dialogs.h"

#include <QScrollBar>

namespace kwv {

namespace {

constexpr int Runs = 101, Half = ManyRecords / 2;

// For work that must be prepared anew before each run.
double PreparedRatio(const Work& prepare, const Work& ours, const Work& yardstick, int runs) {
    std::vector<double> ratios;
    for (int run = 0; run < runs; ++run) {
        prepare();
        Settle();
        ratios.push_back(SecondsOf(ours) / SecondsOf(yardstick));
    }
    return Median(ratios);
}

void SelectRows(TqvGridTableView& view, int anchor, int focused) {
    view.Controller().SetFocusedRowIndex(focused);
    view.DataController().SetSelectionAnchor(anchor);
    view.DataController().SelectFromAnchor(focused, false);
}

void MeasureDownKey(TqvGridTableView& many, OurWindow& ours, TheirWindow& theirs) {
    TqvGridTableController& controller = many.Controller();
    controller.SetFocusedRowIndex(Half);
    theirs.setCurrentIndex(theirs.model()->index(Half, 0));
    Settle();
    const int our_top = controller.TopRowIndex(), their_top = theirs.verticalScrollBar()->value();
    const Work our_key = [&] { ours.Key(VK_DOWN); }, their_key = [&] { theirs.Key(Qt::Key_Down); };
    Figure("Down key in the last row shown, to QTableView", Ratio(our_key, their_key, Runs), AtMost(0.9));
    Check(controller.TopRowIndex() == our_top + Runs && theirs.verticalScrollBar()->value() == their_top + Runs,
          "the keys didn't scroll");
}

void MeasureSelectAll(TqvGridTableView& many, OurWindow& ours, TheirWindow& theirs) {
    const Work clear = [&] {
        many.Controller().ClearSelection();
        theirs.clearSelection();
    };
    const Work our_key = [&] { ours.Key('A', Shift::Ctrl); };
    const Work their_key = [&] {
        theirs.selectAll();
        Settle();
    };
    Figure("Ctrl+A, to QTableView", PreparedRatio(clear, our_key, their_key, 11), AtMost(0.1));
    Check(many.Controller().SelectedRecordCount() == ManyRecords &&
              theirs.selectionModel()->isSelected(theirs.model()->index(ManyRecords - 1, 0)),
          "not all is selected");
}

void MeasureLargeSelection(TqvGridTableView& many, OurWindow& ours, TqvGridTableView& few) {
    OurWindow plain(few);
    const Work page = [&] { plain.PageDown(); };
    page();  // the first one only moves the focus
    const Work repaint = [&] { ours.Repaint(); }, plain_repaint = [&] { plain.Repaint(); };
    many.Controller().SelectAll();
    Figure("repaint with all selected, to a plain repaint", Ratio(repaint, plain_repaint, Runs), AtMost(1.2));

    many.Controller().SetTopRowIndex(0);
    SelectRows(many, 0, Half - 1);
    const Work extend = [&] { ours.Key(VK_DOWN, Shift::Shift); };
    Figure("Shift+Down with 500,000 selected, to a page", Ratio(extend, page, Runs), AtMost(1.5));
    Check(many.Controller().SelectedRecordCount() == Half + Runs, "the selection didn't grow");

    const Work select_second_half = [&] { SelectRows(many, ManyRecords - 1, Half); };
    const Work add_first_half = [&] {
        many.DataController().SetSelectionAnchor(0);
        many.DataController().SelectFromAnchor(Half - 1, true);
        Settle();
    };
    Figure("  adding 500,000 before them", PreparedRatio(select_second_half, add_first_half, page, 21), AtMost(1.5));
    Check(many.Controller().SelectedRecordCount() == ManyRecords, "the halves weren't joined");
}

void MeasureCopying(TqvGridTableView& many, OurWindow& ours) {
    constexpr int Rows = 100'000;
    many.OptionsBehavior().SetCopyCaptionsToClipboard(false);
    SelectRows(many, 0, Rows - 1);
    QString joined;
    const Work join = [&] {
        joined.clear();
        for (int record = 0; record < Rows; ++record)
            for (int item = 0; item < ItemsOfRecord; ++item) {
                joined += many.DataController().GetDisplayText(record, item);
                joined += item + 1 < ItemsOfRecord ? QStringView(u"\t") : QStringView(u"\r\n");
            }
    };
    const Work copy = [&] { ours.Key('C', Shift::Ctrl); };
    Figure("copying 100,000 rows, to joining their display texts", Ratio(copy, join, 3), AtMost(1.5));
    Check(ClipboardText() == joined.chopped(2), "the clipboard has another text");
    SetClipboardText({});
    many.OptionsBehavior().SetCopyCaptionsToClipboard(true);
}

}  // namespace

void MeasureSelecting(TqvGridTableView& many, TqvGridTableView& few) {
    TheirModel model;
    TheirWindow theirs(model);
    OurWindow ours(many);
    MeasureDownKey(many, ours, theirs);
    many.OptionsSelection().SetMultiSelect(true);
    MeasureSelectAll(many, ours, theirs);
    theirs.hide();
    MeasureLargeSelection(many, ours, few);
    MeasureCopying(many, ours);
    many.OptionsSelection().SetMultiSelect(false);
}

}  // namespace kwv
