// A filter builder with 1,000 conditions, beside a tree of Qt's with the same three texts in each row.
#include "benchmarks/support/figures.h"
#include "benchmarks/support/screen.h"
#include "library/data/start_up.h"
#include "library/editors/start_up.h"
#include "library/filtercontrol/filter_control.h"
#include "library/foundation/start_up.h"
#include "platform/objects/released.h"
#include "platform/windows/form.h"
#include "tools/gallery/filtered_table.h"

#include <QKeyEvent>
#include <QTreeWidget>

using namespace kwv;

namespace {

constexpr int Conditions = 1000, Width = 600, Height = 400;

QStringList TextsOf(int row) {
    if (row % 2 == 0)
        return {u"Country"_s, u"like"_s, u"S%1%"_s.arg(row)};
    return {u"Price"_s, u"is less than"_s, QString::number(row)};
}

Owned<TFilteredTable> MakeTable() {
    auto table = MakeOwned<TFilteredTable>();
    table->AddItem(u"Country"_s, TqvWideStringValueType);
    table->AddItem(u"Price"_s, TqvFloatValueType);
    const Updating update(table->Filter());
    for (int row = 0; row < Conditions; ++row) {
        const QString text = TextsOf(row).last();
        if (row % 2 == 0)
            table->AddCondition(0, TqvFilterOperatorKind::Like, text, text);
        else
            table->AddCondition(1, TqvFilterOperatorKind::Less, double(row), text);
    }
    return table;
}

struct Builder {
    explicit Builder(TFilteredTable& table) {
        Form->SetClientSize(Width, Height);
        Control->SetAlign(Align::Client);
        Control->SetParent(Form.get());
        Control->SetLinkComponent(&table);
        Form->Show();
        Shown.emplace(*Form->Widget());
        Shown->Show([] {});
        Check(Control->Rows().size() == Conditions + 1, "the builder lacks rows");
    }
    Owned<TForm> Form = MakeOwned<TForm>();
    TqvFilterControl* Control = Create<TqvFilterControl>(Form.get());
    std::optional<Screen> Shown;
};

struct Tree {
    Tree() {
        Widget.setColumnCount(3);
        Widget.setHeaderHidden(true);
        auto* const root = new QTreeWidgetItem({u"AND"_s});
        for (int row = 0; row < Conditions; ++row)
            new QTreeWidgetItem(root, TextsOf(row));
        Widget.addTopLevelItem(root);
        Widget.expandAll();
        Widget.setCurrentItem(root);
        Widget.resize(Width, Height);
        Shown.Show([this] { Widget.show(); });
    }
    QTreeWidget Widget;
    Screen Shown{*Widget.viewport()};
};

void PressDown(QWidget& widget) {
    for (const QEvent::Type type : {QEvent::KeyPress, QEvent::KeyRelease}) {
        QKeyEvent event(type, Qt::Key_Down, Qt::NoModifier);
        QApplication::sendEvent(&widget, &event);
    }
}

// What has been built is taken down outside the time.
double Opening(TFilteredTable& table) {
    std::vector<double> ours, theirs;
    for (int run = 0; run < 15; ++run) {
        std::optional<Builder> builder;
        ours.push_back(SecondsOf([&] { builder.emplace(table); }));
        builder.reset();
        FreeReleased();
        std::optional<Tree> tree;
        theirs.push_back(SecondsOf([&] { tree.emplace(); }));
    }
    return Median(ours) / Median(theirs);
}

// Most of the steps scroll.
double Stepping(TFilteredTable& table) {
    Tree tree;
    Builder builder(table);
    const Work ours = [&] { builder.Shown->Show([&] { PressDown(*builder.Form->Widget()); }); };
    const Work yardstick = [&] {
        tree.Shown.Show([&] {
            PressDown(tree.Widget);
            tree.Widget.viewport()->update();
        });
    };
    const double ratio = Ratio(ours, yardstick, 201);
    const int row = LineOf(builder.Control->Rows(), builder.Control->Focus());
    Check(row > 200 && row == tree.Widget.currentIndex().row() + 1, "the two haven't gone down alike");
    return ratio;
}

}  // namespace

int main(int argc, char** argv) {
    QApplication application(argc, argv);
    const StartUp library({LibraryFoundationStartUp(), LibraryDataStartUp(), LibraryEditorsStartUp()});
    const Owned<TFilteredTable> table = MakeTable();
    Figure("1,000 conditions linked, built and shown, to QTreeWidget", Opening(*table), AtMost(4));
    Figure("Down among them, painted, to its Down and a repaint", Stepping(*table), AtMost(0.5));
    FreeReleased();
    return ExitCode();
}
