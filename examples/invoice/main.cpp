// An invoice. Whoever types the pieces or the price of a line finds its amount worked out, also in the new line at the
// top. With --once it enters such a line itself, prints its amount and ends.
#include "examples/show.h"
#include "library/editors/set/numbers/currency_edit.h"
#include "library/grid/columns/column.h"
#include "library/grid/columns/column_summary.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/options/item_options.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_view.h"
#include "library/grid/options/special_row_options.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/table/table_view.h"
#include "library/start_up.h"

#include <QApplication>

using namespace kwv;

int main(int argc, char** argv) {
    QApplication application(argc, argv);
    const StartUp library = StartLibrary();
    const auto form = MakeOwned<TForm>();
    form->SetCaption("Invoice");
    form->SetClientSize(420, 200);
    auto* const grid = Create<TqvGridControl>(form.get());
    grid->SetParent(form.get());
    grid->SetAlign(Align::Client);

    auto& view = grid->CreateView<TqvGridTableView>();
    grid->Levels().Add().SetGridView(&view);
    view.OptionsView().SetColumnAutoWidth(true);
    view.OptionsView().SetGroupByBox(false);
    view.OptionsView().SetFooter(true);
    view.OptionsBehavior().SetFocusCellOnTab(true);
    view.OptionsBehavior().SetGoToNextCellOnEnter(true);
    view.OptionsBehavior().SetFocusCellOnCycle(true);
    view.NewItemRow().SetVisible(true);
    const auto add = [&](const char* caption, const TqvValueType& type) -> TqvGridColumn& {
        TqvGridColumn& column = view.CreateColumn();
        column.SetCaption(caption);
        column.DataBinding().SetValueTypeClass(&type);
        return column;
    };
    TqvGridColumn &product = add("Product", TqvWideStringValueType), &pieces = add("Pieces", TqvIntegerValueType),
                  &price = add("Price", TqvCurrencyValueType), &amount = add("Amount", TqvCurrencyValueType);
    amount.Options().SetEditing(false);
    amount.Options().SetFocusing(false);
    amount.Summary().SetFooterKind(TqvSummaryKind::Sum);

    auto& data = view.DataController();
    data.OnRecordChanged = [&](auto&, int record, int) {
        const Variant count = data.GetValue(record, pieces.Index()), each = data.GetValue(record, price.Index());
        const bool is_known = count.HasValue() && each.HasValue();
        data.SetValue(record, amount.Index(), is_known ? count.ToInt() * each.ToDouble() : Variant::Null());
    };
    for (const auto& [name, count, each] : {std::tuple{"Fuse", 20, 0.35}, {"Probe", 2, 48.5}}) {
        const int record = data.AppendNewRecord();
        data.SetValue(record, product.Index(), QString(name));
        data.SetValue(record, pieces.Index(), count);
        data.SetValue(record, price.Index(), each);
    }
    if (!application.arguments().contains("--once"))
        return Show(*form);

    view.Controller().SetNewItemRowFocused(true);
    pieces.SetEditValue(3);
    price.SetEditValue(12.9);
    data.Post();
    std::printf("Amount: %s\n", qPrintable(data.GetDisplayText(data.RecordCount() - 1, amount.Index())));
}
