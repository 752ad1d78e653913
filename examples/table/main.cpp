// A table in a window of Qt's, with a toolbar. Sort it by a header, drag one into the box above to group, type into a
// cell, or step with the navigator. With --once it paints itself, prints its number of rows and ends.
#include "library/grid/columns/column.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_data.h"
#include "library/grid/options/options_view.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/table/table_view.h"
#include "library/start_up.h"
#include "platform/base/guard.h"
#include "platform/windows/form.h"

#include <QApplication>
#include <QCloseEvent>
#include <QMainWindow>
#include <QToolBar>

class Window : public QMainWindow {
public:
    kwv::TCustomForm* Form = nullptr;

protected:
    // What is being typed is kept. If it can't be, a message says why, and the window stays.
    void closeEvent(QCloseEvent* event) override {
        event->setAccepted(kwv::Guarded([&] { Form->StoreTyping(); }));
    }
};

int main(int argc, char** argv) {
    QApplication application(argc, argv);
    const kwv::StartUp library = kwv::StartLibrary();
    Window window;

    // The grid fills a form, and a form is a widget.
    const auto form = kwv::MakeOwned<kwv::TCustomForm>();
    form->SetClientSize(420, 240);
    auto* const grid = kwv::Create<kwv::TqvGridControl>(form.get());
    grid->SetParent(form.get());
    grid->SetAlign(kwv::Align::Client);

    auto& view = grid->CreateView<kwv::TqvGridTableView>();
    grid->Levels().Add().SetGridView(&view);
    view.OptionsView().SetColumnAutoWidth(true);
    view.OptionsView().SetNavigator(true);
    view.CreateColumn().SetCaption("Name");
    view.CreateColumn().SetCaption("City");

    auto& data = view.DataController();
    for (const auto& [name, city] : {std::pair{"Li", "Wuhan"}, {"An", "Xian"}, {"Bo", "Wuhan"}}) {
        const int record = data.AppendNewRecord();
        data.SetValue(record, 0, QString(name));
        data.SetValue(record, 1, QString(city));
    }

    // Tab and Enter lead through all cells, and on into a new record.
    view.OptionsBehavior().SetFocusCellOnTab(true);
    view.OptionsBehavior().SetGoToNextCellOnEnter(true);
    view.OptionsBehavior().SetFocusCellOnCycle(true);
    view.OptionsData().SetAppending(true);

    window.Form = form.get();
    window.setCentralWidget(form->Widget());
    view.OptionsBehavior().SetFocusFirstCellOnNewRecord(true);
    const auto add_customer = [&] {
        form->StoreTyping();  // it raises when that is refused
        grid->SetFocus();     // so that the name can be typed at once
        view.Controller().InsertOrAppend(kwv::NewRecordPlace::AtEnd);
    };
    window.addToolBar("Customers")->addAction("&New customer", [&] { kwv::Guarded(add_customer); });
    window.show();

    if (!application.arguments().contains("--once"))
        return application.exec();
    application.processEvents();
    std::printf("Rows: %d\n", data.RowCount());
}
