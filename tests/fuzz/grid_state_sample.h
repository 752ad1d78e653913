// A small table on a form, for the fuzzers of what a table stores, and for their seeds.
#pragma once

#include "library/grid/columns/column.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/table/table_view.h"
#include "library/grid/view/site.h"
#include "library/start_up.h"
#include "platform/windows/form.h"

#include <QApplication>

// The font system keeps its configuration to the end. Each of the two programs includes this once.
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig"; }

namespace kwv {

// Starts Qt without a display, and the library, for the rest of the program.
inline void StartForGridState() {
    static int count = 1;
    static char name[] = "grid_state", *arguments[] = {name, nullptr};
    qputenv("QT_QPA_PLATFORM", "offscreen");
    [[maybe_unused]] static const auto* const application = new QApplication(count, arguments);
    [[maybe_unused]] static const auto* const library = new StartUp(StartLibrary());
}

struct GridStateSample {
    GridStateSample() {
        Grid.SetBounds(0, 0, 300, 200);
        Grid.SetParent(Form.get());
        Grid.Levels().Add().SetGridView(&View);
        const Updating update(View);
        View.SetName(u"People"_s);
        View.CreateColumn().SetName(u"City"_s);
        View.CreateColumn().SetName(u"Qty"_s);
        View.Column(1).DataBinding().SetValueTypeClass(&TqvIntegerValueType);
        for (const int qty : {5, 30, 20}) {
            const int record = View.DataController().AppendNewRecord();
            View.DataController().SetValue(record, 0, qty == 30 ? u"Xian" : u"Wuhan");
            View.DataController().SetValue(record, 1, qty);
        }
    }

    const Owned<TForm> Form = MakeOwned<TForm>();
    TqvGridControl& Grid = *Create<TqvGridControl>(Form.get());
    TqvGridTableView& View = Grid.CreateView<TqvGridTableView>();
};

}  // namespace kwv
