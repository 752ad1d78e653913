#include "benchmarks/growth/grids.h"

#include "benchmarks/support/figures.h"
#include "library/data/controller/details/data_details.h"
#include "library/foundation/styles/style.h"
#include "library/grid/columns/column.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/data/view_data.h"
#include "library/grid/styles/item_styles.h"
#include "library/grid/table/table_view.h"
#include "platform/objects/released.h"
#include "platform/windows/form.h"

#include <QApplication>

namespace kwv {

namespace {

void Settle() {
    QApplication::processEvents();
    QApplication::processEvents();
}

struct ShownTable {
    explicit ShownTable(int columns, int records = 20) {
        Form->SetClientSize(800, 500);
        Grid.SetParent(Form.get());
        Grid.SetBounds(Form->ClientRect());
        Grid.Levels().Add().SetGridView(&View);
        {
            const Updating update(View);
            AddColumns(View, columns);
            View.DataController().SetRecordCount(records);
        }
        Form->Show();
        Settle();
    }
    ~ShownTable() {
        Form.reset();
        FreeReleased();
    }

    static void AddColumns(TqvGridTableView& view, int count) {
        for (int index = 0; index < count; ++index)
            view.CreateColumn().SetCaption(QString::number(index));
    }

    Owned<TForm> Form = MakeOwned<TForm>();
    TqvGridControl& Grid = *Create<TqvGridControl>(Form.get());
    TqvGridTableView& View = Grid.CreateView<TqvGridTableView>();
};

// Until the last change is painted.
template <class Change>
double SecondsToChangeAll(ShownTable& table, const Change& change) {
    return SecondsOf([&] {
        for (int index = table.View.ColumnCount(); index-- > 0;)
            change(table.View.Column(index));
        Settle();
    });
}

double SecondsToExpand(int masters) {
    ShownTable table(3, masters);
    auto& pattern = table.Grid.CreateView<TqvGridTableView>();
    table.View.Level()->Add().SetGridView(&pattern);
    table.AddColumns(pattern, 2);
    table.View.DataController().OnDetailExpanding = [](TqvCustomDataController& master, int record, bool&) {
        auto& data = *master.GetDetailDataController(*master.Details().GetDetailLinkObject(record, 0));
        for (int part = 0; part < 2; ++part) {
            data.AppendNewRecord();
            data.SetValue(part, 0, record);
        }
    };
    Settle();
    const double seconds = SecondsOf([&] {
        table.View.ViewData().ExpandAll(Recurse::No);
        Settle();
    });
    Check(int(pattern.Clones().size()) == masters, "not all masters were expanded");
    return seconds;
}

}  // namespace

void MeasureGrids() {
    GrowthFigure("masters expanded, and two records loaded into each", 200, SecondsToExpand);
    GrowthFigure("columns added one by one", 400, [](int count) {
        ShownTable table(0);
        return SecondsOf([&] {
            table.AddColumns(table.View, count);
            Settle();
        });
    });
    GrowthFigure("  hidden", 400, [](int count) {
        ShownTable table(count);
        return SecondsToChangeAll(table, [](TqvGridColumn& column) { column.SetVisible(false); });
    });
    GrowthFigure("  released", 400, [](int count) {
        ShownTable table(count);
        return SecondsToChangeAll(table, [](TqvGridColumn& column) { Release(&column); });
    });
    GrowthFigure("  made as wide as their content", 100, [](int count) {
        ShownTable table(count);
        return SecondsOf([&] {
            table.View.BestFitItems();
            Settle();
        });
    });
    GrowthFigure("  whose common style changes", 100, [](int count) {
        ShownTable table(count);
        auto& style = *Create<TqvStyle>(table.Form.get());
        SecondsToChangeAll(table, [&](TqvGridColumn& column) { column.Styles().SetContent(&style); });
        return SecondsOf([&] {
            style.SetColor(clRed);
            Settle();
        });
    });
}

}  // namespace kwv
