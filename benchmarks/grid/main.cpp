// A table of a million records, from the input to the picture on the surface. `bench_grid scrolling` runs one part.
#include "benchmarks/grid/column_sizing.h"
#include "benchmarks/grid/details.h"
#include "benchmarks/grid/editing.h"
#include "benchmarks/grid/filter_popups.h"
#include "benchmarks/grid/restoring.h"
#include "benchmarks/grid/selecting.h"
#include "benchmarks/grid/tables.h"
#include "benchmarks/support/figures.h"
#include "benchmarks/support/text_cells.h"
#include "library/grid/columns/column.h"
#include "library/grid/data/view_data.h"
#include "library/grid/table/table_controller.h"
#include "library/start_up.h"

#include <QApplication>
#include <QScrollBar>
#include <QSortFilterProxyModel>

using namespace kwv;

namespace {

constexpr int Runs = 101;
constexpr ScrollBarKind Down = ScrollBarKind::Vertical, Sideways = ScrollBarKind::Horizontal;

// What a person does in our window. Each can be done again and again, even among few records.
struct Moves {
    explicit Moves(TqvGridTableView& shown) : View(shown), Window(shown) {}

    TqvGridTableView& View;
    OurWindow Window;
    int Count = 0;

    Work Repaint = [this] { Window.Repaint(); };
    Work Row = [this] { Window.ScrollBy(Down, ScrollCode::LineDown); };
    Work Right = [this] { Window.ScrollBy(Sideways, ScrollCode::LineDown); };
    Work Jump = [this] {
        Window.ScrollBy(Down, ScrollCode::Track, JumpTarget(++Count, View.ViewData().RecordCount()));
    };
    Work Page = [this] { Window.PageDown(); };
    Work SetValue = [this] {
        View.DataController().SetValue(View.Controller().TopRowIndex() + 5, NumberItem, ++Count);
        Settle();
    };

    static int JumpTarget(int jump, int rows) { return int(std::int64_t(jump * 37 % 89) * rows / 100); }
};

void MeasureOpening(TqvGridTableView& many, TqvGridTableView& few) {
    TheirModel model;
    std::optional<OurWindow> ours;
    std::optional<TheirWindow> theirs;
    const auto heap_of = [](auto& window, auto& shown) {
        const double bytes = MemoryOf([&] { return &window.emplace(shown); });
        window.reset();
        Settle();
        return bytes;
    };
    heap_of(ours, few);  // the first windows also load fonts and styles
    heap_of(theirs, model);
    const double our_heap = heap_of(ours, many);
    Figure("heap for window and view, to QTableView", our_heap / heap_of(theirs, model), AtMost(1.0));
    Figure("  to that with 1,000 records", our_heap / heap_of(ours, few), AtMost(1.2));

    std::vector<double> ratios;
    for (int run = 0; run < 11; ++run) {
        ratios.push_back(Ratio([&] { ours.emplace(many); }, [&] { theirs.emplace(model); }, 1));
        ours.reset();
        theirs.reset();
    }
    Figure("first picture in a new window, to QTableView", Median(ratios), AtMost(0.8));
}

void MeasureScrolling(TqvGridTableView& many, TqvGridTableView& few) {
    TheirModel model;
    TheirWindow theirs(model);
    Moves ours(many), among_few(few);
    QImage picture(CellsWindow.Width, CellsWindow.Height, QImage::Format_RGB32);
    const Work bare = [&] { PaintCellsWithQt(picture); };
    const auto scroll = [](QScrollBar* bar, int position) {
        bar->setValue(position);
        Settle();
    };
    QScrollBar *const rows = theirs.verticalScrollBar(), *const pixels = theirs.horizontalScrollBar();
    TqvGridTableController& controller = many.Controller();

    Figure("full repaint, to QTableView", Ratio(ours.Repaint, [&] { theirs.Repaint(); }, Runs), AtMost(0.4));
    Check(model.ValuesAsked > 600 * Runs, "Qt didn't paint its cells");
    Figure("  to bare QPainter", Ratio(ours.Repaint, bare, Runs), AtMost(1.5));

    const Work their_row = [&] { scroll(rows, rows->value() + 1); };
    Figure("one row down, to QTableView", Ratio(ours.Row, their_row, Runs), AtMost(0.8));
    Check(controller.TopRowIndex() == Runs && rows->value() == Runs, "the rows didn't scroll");

    const Work their_right = [&] { scroll(pixels, pixels->value() + 10); };
    Figure("10 pixels right, to QTableView", Ratio(ours.Right, their_right, Runs), AtMost(0.8));
    Check(controller.LeftPos() == 10 * Runs && pixels->value() == 10 * Runs, "the columns didn't scroll");
    controller.SetLeftPos(0);
    scroll(pixels, 0);

    Figure("page down, to QTableView", Ratio(ours.Page, [&] { theirs.Key(Qt::Key_PageDown); }, Runs), AtMost(0.6));
    Check(controller.TopRowIndex() > 40 * Runs && rows->value() > 40 * Runs, "the pages didn't turn");
    Figure("  to bare QPainter", Ratio(ours.Page, bare, Runs), AtMost(2.5));

    const Work their_jump = [&] { scroll(rows, Moves::JumpTarget(ours.Count, ManyRecords)); };
    Figure("jump of the thumb, to QTableView", Ratio(ours.Jump, their_jump, Runs), AtMost(0.6));
    Check(controller.TopRowIndex() == rows->value(), "the jumps ended at different rows");
    Figure("  to bare QPainter", Ratio(ours.Jump, bare, Runs), AtMost(2.5));

    const std::pair<const char*, Work Moves::*> moves[] = {
        {"a million records to a thousand: repaint", &Moves::Repaint},
        {"  one row down", &Moves::Row},
        {"  page down", &Moves::Page},
        {"  jump of the thumb", &Moves::Jump},
        {"  one value set", &Moves::SetValue},
    };
    for (const auto& [name, move] : moves)
        Figure(name, Ratio(ours.*move, among_few.*move, Runs), AtMost(1.2));
}

// Qt takes seconds for each of these, so they run once.
void MeasureSorting(TqvGridTableView& many, TqvGridTableView&) {
    OurWindow ours(many);
    const auto click = [&](const char* name, int item, double target) {
        TheirModel model;
        QSortFilterProxyModel proxy;
        proxy.setSourceModel(&model);
        TheirWindow theirs(proxy);
        const Work their_click = [&] {
            theirs.sortByColumn(item, Qt::AscendingOrder);
            Settle();
        };
        Figure(name, Ratio([&] { ours.ClickHeader(item); }, their_click, 1), AtMost(target));
        Check(many.ViewData().GetRecord(0).DisplayText(item) == proxy.index(0, item).data().toString(),
              "the two tables begin differently");
    };
    click("header click on integers, to QSortFilterProxyModel", NumberItem, 0.25);
    click("  on texts", NameItem, 0.04);
    many.DataController().ClearSorting(false);
}

// The yardstick is the same controller while it reports to nobody, and then a page in another window.
void MeasureArranging(TqvGridTableView& many, TqvGridTableView& few) {
    Moves ours(many), plain(few);
    TqvGridDataController& data = many.DataController();
    const auto compare = [&](const char* name, const Work& arrange, const Work& undo) {
        std::vector<double> ratios;
        for (int run = 0; run < 5; ++run) {
            const auto report = std::exchange(data.OnUpdateControl, nullptr);
            const double alone = SecondsOf(arrange) + SecondsOf(plain.Page);
            data.OnUpdateControl = report;
            undo();
            Settle();
            ratios.push_back((SecondsOf(arrange) + SecondsOf(Settle)) / alone);
            undo();
            Settle();
        }
        Figure(name, Median(ratios), AtMost(1.3));
    };
    TqvGridColumn &number = many.Column(NumberItem), &group = many.Column(GroupItem);
    compare(
        "sorting, to the data controller alone and one page", [&] { number.SetSortOrder(TqvDataSortOrder::Ascending); },
        [&] { data.ClearSorting(false); });
    const Work ungroup = [&] {
        const Updating update(many);
        data.ClearGrouping();
        data.ClearSorting(false);
    };
    compare("  grouping into 100,000", [&] { group.SetGroupIndex(0); }, ungroup);
    group.SetGroupIndex(0);
    compare(
        "  expanding all", [&] { many.ViewData().ExpandAll(Recurse::Yes); },
        [&] { many.ViewData().CollapseAll(Recurse::Yes); });

    many.ViewData().ExpandAll(Recurse::Yes);
    Check(data.RowCount() == ManyRecords + GroupCount, "the groups aren't all there");
    Figure("page down, grouped and expanded, to a plain page", Ratio(ours.Page, plain.Page, Runs), AtMost(1.5));
    ungroup();
}

void MeasureBestFit(TqvGridTableView& many, TqvGridTableView&) {
    const OurWindow ours(many);
    TqvGridColumn& column = many.Column(NameItem);
    const int width = column.Width();
    const Work fit = [&] {
        column.ApplyBestFit();
        Settle();
    };
    int widest = 0;
    const Work measure_each = [&] {
        const QFontMetrics metrics(TextCellFontOfQt());
        for (int record = 0; record < ManyRecords; ++record)
            widest = std::max(widest, metrics.horizontalAdvance(TextOf(record, NameItem)));
    };
    Figure("best fit of a text column, to QFontMetrics on each text", Ratio(fit, measure_each, 3), AtMost(0.5));
    Check(column.Width() > widest && column.Width() < widest + 12, "the column doesn't fit its widest text");
    column.SetWidth(width);
}

}  // namespace

int main(int argc, char** argv) {
    QApplication application(argc, argv);
    const StartUp library = StartLibrary();
    const Owned<TqvGridTableView> many = MakeView(ManyRecords), few = MakeView(FewRecords);
    const std::pair<QString, void (*)(TqvGridTableView&, TqvGridTableView&)> parts[] = {
        {"opening", MeasureOpening},     {"scrolling", MeasureScrolling}, {"sorting", MeasureSorting},
        {"arranging", MeasureArranging}, {"fitting", MeasureBestFit},     {"selecting", MeasureSelecting},
        {"popups", MeasureFilterPopups}, {"sizing", MeasureColumnSizing}, {"restoring", MeasureRestoring},
        {"editing", MeasureEditing},     {"details", MeasureDetails},
    };
    for (const auto& [name, measure] : parts)
        if (argc == 1 || application.arguments().contains(name))
            measure(*many, *few);
    return ExitCode();
}
