#include "benchmarks/grid/editing.h"

#include "benchmarks/grid/tables.h"
#include "benchmarks/support/figures.h"
#include "benchmarks/support/text_cells.h"
#include "library/data/controller/filtering/data_filter.h"
#include "library/grid/columns/column.h"
#include "library/grid/editing/editing_controller.h"
#include "library/grid/options/special_row_options.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/view/site.h"

#include <QLineEdit>
#include <QSortFilterProxyModel>
#include <QTreeView>

namespace kwv {

namespace {

class TheirEditableModel : public TheirModel {
public:
    Qt::ItemFlags flags(const QModelIndex& index) const override {
        return TheirModel::flags(index) | Qt::ItemIsEditable;
    }
    QVariant data(const QModelIndex& index, int role) const override {
        return TheirModel::data(index, role == Qt::EditRole ? Qt::DisplayRole : role);
    }
};

void Type(TqvGridTableView& view, QChar key) {
    view.Controller().EditingController().ShowEditorByKey(nullptr, key);
    Settle();
}

// Each window is the active one while it is measured.
void MeasureOpeningEditor(TqvGridTableView& many) {
    constexpr int Runs = 51;
    std::vector<double> our_seconds, their_seconds;
    {
        OurWindow ours(many);
        many.Column(NameItem).SetFocused(true);
        for (int run = 0; run < Runs; ++run) {
            our_seconds.push_back(SecondsOf([&] { ours.Key(VK_F2); }));
            Check(many.Column(NameItem).Editing(), "our editor didn't open");
            many.Controller().SetEditingItem(nullptr);
            Settle();
        }
    }
    TheirEditableModel model;
    TheirWindow theirs(model);
    for (int run = 0; run < Runs; ++run) {
        theirs.setCurrentIndex(model.index(run % 2, NameItem));
        Settle();
        their_seconds.push_back(SecondsOf([&] { theirs.Key(Qt::Key_F2); }));
        Check(qobject_cast<QLineEdit*>(theirs.indexWidget(theirs.currentIndex())), "Qt's editor didn't open");
    }
    Figure("F2 to the editor, to QTableView", Median(our_seconds) / Median(their_seconds), AtMost(0.3));
}

// A name from the middle becomes one of the first or of the last, and the view follows its record.
void MeasurePosting(TqvGridTableView& many) {
    OurWindow ours(many);
    TqvGridColumn& column = many.Column(NameItem);
    TqvGridDataController& data = many.DataController();
    column.SetSortOrder(TqvDataSortOrder::Ascending);
    column.SetFocused(true);
    std::vector<double> ratios;
    for (int run = 0; run < 21; ++run) {
        many.Controller().SetFocusedRowIndex(ManyRecords / 2 + 200 * run);
        ours.Key(VK_NEXT);  // which may only move the focus
        const double page = SecondsOf([&] { ours.Key(VK_NEXT); });
        const int record = data.GetFocusedRecordIndex();
        Type(many, run % 2 ? u'B' : u'Y');
        const Work post = [&] {
            many.Controller().EditingController().HideEditor(TypedValue::Accept);
            data.Post();
            Settle();
        };
        ratios.push_back(SecondsOf(post) / page);
        Check(std::abs(many.Controller().FocusedRowIndex() - ManyRecords / 2) > ManyRecords / 4, "the record stayed");
        data.SetValue(record, NameItem, Variant::Text(TextOf(record, NameItem)));
    }
    Figure("posting a cell of the sorted column, to a page", Median(ratios), AtMost(2.5));
    data.ClearSorting(false);
}

// QTableView takes half a minute for this, so the yardstick is the tree.
void MeasureFilterRow(TqvGridTableView& many) {
    TqvDataFilterCriteria& filter = many.DataController().Filter();
    const auto options = filter.Options();
    filter.SetOptions(TqvFilterCriteriaOption::CaseInsensitive);
    many.FilterRow().SetApplyChanges(TqvGridFilterRowApplyChangesMode::Immediately);
    many.FilterRow().SetVisible(true);
    std::vector<double> our_seconds;
    int our_rows = 0;
    {
        OurWindow ours(many);
        many.Column(NameItem).SetFocused(true);
        for (int run = 0; run < 7; ++run) {
            many.Controller().FocusFirstRecord();
            ours.Key(VK_UP);
            our_seconds.push_back(SecondsOf([&] { Type(many, u'k'); }));
            our_rows = many.DataController().RowCount();
            many.Controller().SetEditingItem(nullptr);
            filter.Root().Clear();
        }
    }
    many.FilterRow().SetVisible(false);
    filter.SetOptions(options);

    TheirModel model;
    QSortFilterProxyModel proxy;
    proxy.setSourceModel(&model);
    proxy.setFilterKeyColumn(NameItem);
    QTreeView tree;
    tree.setUniformRowHeights(true);
    tree.setModel(&proxy);
    tree.resize(CellsWindow.Width, CellsWindow.Height);
    tree.show();
    Settle();
    const double their_seconds = SecondsOf([&] {
        proxy.setFilterRegularExpression(QRegularExpression(u"^k"_s, QRegularExpression::CaseInsensitiveOption));
        Settle();
    });
    Figure("\"k\" in the filter row, to QTreeView with a proxy", Median(our_seconds) / their_seconds, AtMost(0.03));
    Check(our_rows == proxy.rowCount(), "the two filters let different records pass");
}

}  // namespace

void MeasureEditing(TqvGridTableView& many, TqvGridTableView&) {
    MeasureOpeningEditor(many);
    MeasurePosting(many);
    MeasureFilterRow(many);
}

}  // namespace kwv
