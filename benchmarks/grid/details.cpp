#include "benchmarks/grid/details.h"

#include "benchmarks/grid/tables.h"
#include "benchmarks/support/figures.h"
#include "benchmarks/support/text_cells.h"
#include "library/data/controller/details/data_details.h"
#include "library/data/controller/table/record_source.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/data/view_data.h"
#include "library/grid/details/master/grid_details.h"
#include "library/grid/options/options_view.h"
#include "library/grid/table/table_controller.h"

#include <QApplication>
#include <QHeaderView>
#include <QKeyEvent>
#include <QScrollBar>
#include <QTreeView>

namespace kwv {

namespace {

constexpr int DetailsOfRecord = 5, ExpandedRows = 300, Runs = 31;

// The details of a record have the values of the records behind it.
int DetailRecord(int master, int index) { return (master + 1 + index) % FewRecords; }

class DetailRecords : public TqvCustomRecordSource {
public:
    explicit DetailRecords(const TqvCustomDataController& values) : values_(values) {}

    std::vector<int> LoadRecords(const TqvCustomDataController& detail) override {
        std::vector<int> records;
        for (int index = 0; index < DetailsOfRecord; ++index)
            records.push_back(DetailRecord(detail.Details().GetMasterRecordIndex(), index));
        return records;
    }
    Variant GetValue(int record, int item) override { return values_.GetValue(record, item); }
    void SetValue(int, int, const Variant&) override {}
    int AppendSourceRecord(const TqvCustomDataController&) override { return 0; }
    void DeleteSourceRecord(int) override {}

private:
    const TqvCustomDataController& values_;
};

// What a person does among master rows.
class OurMasters {
public:
    explicit OurMasters(TqvGridTableView& view) : view_(view), records_(view.DataController()), window_(view) {
        auto& pattern = view.Control()->CreateView<TqvGridTableView>();
        view.Level()->Add().SetGridView(&pattern);
        pattern.Assign(view);
        pattern.DataController().SetCustomDataSource(&records_);
        view.OptionsView().SetNavigator(true);
        view.Controller().SetTopRowIndex(0);
        Settle();
    }
    ~OurMasters() { view_.OptionsView().SetNavigator(false); }

    // Each row is expanded for the first time, and is the second in view.
    double SecondsToExpand(int row) {
        view_.Details().CollapseAll(Recurse::No);
        view_.Controller().SetTopRowIndex(row - 1);
        Settle();
        const double seconds = SecondsOf([&] {
            view_.ViewData().GetRecord(row).SetExpanded(true);
            Settle();
        });
        const TqvCustomGridView* const detail = view_.Details().FindView(row, 0);
        Check(detail && detail->IsVisible() && detail->DataController().RowCount() == DetailsOfRecord,
              "no detail shows");
        return seconds;
    }

    // Their details are loaded, as Qt's tree has listed the children of what it has expanded.
    void ExpandFirstRows(int count) {
        const Updating update(view_);
        view_.Details().CollapseAll(Recurse::No);
        for (int record = 0; record < count; ++record) {
            view_.Details().Expand(record, Recurse::No);
            view_.Details().View(record, 0);
        }
        view_.Controller().SetFocusedRowIndex(0);
    }

    const Work Page = [this] { window_.PageDown(); };

private:
    TqvGridTableView& view_;
    DetailRecords records_;
    OurWindow window_;
};

// The id of an index is that of its master's row, plus one.
class TheirTreeModel : public QAbstractItemModel {
public:
    QModelIndex index(int row, int column, const QModelIndex& master) const override {
        return createIndex(row, column, quintptr(master.row() + 1));
    }
    QModelIndex parent(const QModelIndex& child) const override {
        return child.internalId() == 0 ? QModelIndex() : createIndex(int(child.internalId()) - 1, 0, quintptr(0));
    }
    int rowCount(const QModelIndex& master) const override {
        return !master.isValid() ? ManyRecords : master.internalId() == 0 && master.column() == 0 ? DetailsOfRecord : 0;
    }
    int columnCount(const QModelIndex&) const override { return ItemsOfRecord; }
    QVariant data(const QModelIndex& cell, int role) const override {
        const int record = cell.internalId() == 0 ? cell.row() : DetailRecord(int(cell.internalId()) - 1, cell.row());
        return role == Qt::DisplayRole ? flat_.data(flat_.index(record, cell.column()), role) : QVariant();
    }

private:
    TheirModel flat_;
};

class TheirTree : public QTreeView {
public:
    TheirTree() {
        setFont(TextCellFontOfQt());
        setUniformRowHeights(true);
        header()->setDefaultSectionSize(100);
        setModel(&model_);
        setCurrentIndex(Master(0));
        resize(CellsWindow.Width, CellsWindow.Height);
        show();
        Settle();
    }

    QModelIndex Master(int row) const { return model_.index(row, 0, {}); }

    double SecondsToExpand(int row) {
        collapse(Master(row - 1));
        verticalScrollBar()->setValue(row - 1);
        Settle();
        return SecondsOf([&] {
            expand(Master(row));
            Settle();
        });
    }

    const Work Page = [this] {
        QKeyEvent press(QEvent::KeyPress, Qt::Key_PageDown, {});
        QApplication::sendEvent(this, &press);
        Settle();
    };

private:
    TheirTreeModel model_;
};

}  // namespace

void MeasureDetails(TqvGridTableView& many, TqvGridTableView& few) {
    TheirTree theirs;
    OurMasters ours(many), among_few(few);

    std::vector<double> to_theirs, to_few;
    for (int row = ExpandedRows + 1; row <= ExpandedRows + Runs; ++row) {
        const double seconds = ours.SecondsToExpand(row);
        to_theirs.push_back(seconds / theirs.SecondsToExpand(row));
        to_few.push_back(seconds / among_few.SecondsToExpand(row));
    }
    Figure("expanding one row, to QTreeView", Median(to_theirs), AtMost(0.9));
    Figure("  a million masters to a thousand", Median(to_few), AtMost(1.2));

    for (int row = 0; row < ExpandedRows; ++row)
        theirs.expand(theirs.Master(row));
    theirs.scrollToTop();
    ours.ExpandFirstRows(ExpandedRows);
    among_few.ExpandFirstRows(ExpandedRows);
    Settle();
    // All three in one pass, so that each detail is shown for the first time.
    to_theirs.clear();
    to_few.clear();
    for (int run = 0; run < Runs; ++run) {
        const double seconds = SecondsOf(ours.Page);
        to_theirs.push_back(seconds / SecondsOf(theirs.Page));
        to_few.push_back(seconds / SecondsOf(among_few.Page));
    }
    Figure("page down among 300 expanded rows, to QTreeView", Median(to_theirs), AtMost(0.9));
    Figure("  a million masters to a thousand", Median(to_few), AtMost(1.2));
    Check(many.Controller().TopRowIndex() > 4 * Runs && many.Controller().LastVisibleRowIndex() < ExpandedRows &&
              theirs.verticalScrollBar()->value() > 30 * Runs,
          "the pages didn't turn among the expanded rows");

    ours.ExpandFirstRows(0);
    among_few.ExpandFirstRows(0);
    const Owned<TqvGridTableView> plain_view = MakeView(10 * FewRecords);
    OurWindow plain(*plain_view);
    const Work plain_page = [&] { plain.PageDown(); };
    Figure("page down among collapsed masters, to a plain page", Ratio(ours.Page, plain_page, Runs), AtMost(1.3));
    Check(many.Controller().TopRowIndex() > 40 * Runs, "the pages didn't turn");
    Figure("  a million masters to a thousand", Ratio(ours.Page, among_few.Page, Runs), AtMost(1.2));
}

}  // namespace kwv
