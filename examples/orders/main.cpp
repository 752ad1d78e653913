// A million orders, each with its payments: sort, group, filter and edit them, and drag the columns about. At the next
// start the table is arranged as it was left. The orders themselves are made up anew each time.
#include "examples/show.h"
#include "library/data/controller/filtering/data_filter.h"
#include "library/editors/dropdown/combo_box.h"
#include "library/editors/masks/mask_edit.h"
#include "library/editors/set/numbers/currency_edit.h"
#include "library/editors/set/numbers/spin_edit.h"
#include "library/editors/set/texts/memo.h"
#include "library/grid/columns/column.h"
#include "library/grid/columns/column_summary.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/data/view_data.h"
#include "library/grid/details/master/grid_details.h"
#include "library/grid/options/options_customize.h"
#include "library/grid/options/options_view.h"
#include "library/grid/table/table_view.h"
#include "library/pagecontrol/page_control.h"
#include "library/pagecontrol/tab_sheet.h"
#include "library/start_up.h"
#include "platform/system/settings_store.h"
#include "platform/values/dates.h"

#include <QApplication>
#include <random>

using namespace kwv;

// The columns, in the order in which they are made.
enum Field { Customer, City, Product, Serial, Ordered, Quantity, Amount, Paid };

const QStringList Customers = {"Harbour Radio", "长江电子", "North Polytechnic", "Lantern Audio", "华光仪器"};
const QStringList Cities = {"Chengdu", "Harbin", "Wuhan", "Xian", "Yulin"};
const QStringList Products = {"Function generator", "Frequency counter", "Power amplifier", "Attenuator set"};
constexpr double Prices[] = {1280, 645.5, 899, 74.9};

TqvGridColumn& AddColumn(TqvGridTableView& view, const char* name, const char* caption, const TqvValueType& type,
                         int width) {
    TqvGridColumn& column = view.CreateColumn();
    column.SetName(name);  // by which files know it
    column.SetCaption(caption);
    column.DataBinding().SetValueTypeClass(&type);  // which also chooses a fitting editor
    column.SetWidth(width);
    return column;
}

TqvGridColumn& AddAmounts(TqvGridTableView& view, const char* name, int width) {
    TqvGridColumn& column = AddColumn(view, name, name, TqvCurrencyValueType, width);
    column.UseProperties<TqvCurrencyEditProperties>().Alignment().SetHorz(Alignment::Right);
    return column;
}

void AddColumns(TqvGridTableView& view) {
    AddColumn(view, "Customer", "Customer", TqvWideStringValueType, 150);
    AddColumn(view, "City", "City", TqvWideStringValueType, 90);
    auto& product =
        AddColumn(view, "Product", "Product", TqvWideStringValueType, 150).UseProperties<TqvComboBoxProperties>();
    for (const QString& name : Products)
        product.Items().Add(name);
    auto& serial =
        AddColumn(view, "Serial", "Serial no.", TqvWideStringValueType, 90).UseProperties<TqvMaskEditProperties>();
    serial.SetMaskKind(TqvEditMaskKind::RegExprEx);
    serial.SetEditMask(R"([A-Za-z]{2}-\d{4})");
    serial.SetCharCase(CharCase::Upper);
    AddColumn(view, "Ordered", "Ordered", TqvDateTimeValueType, 100);
    auto& quantity = AddColumn(view, "Quantity", "Qty", TqvIntegerValueType, 70).UseProperties<TqvSpinEditProperties>();
    quantity.SetMinValue(1);
    quantity.UseCtrlIncrement = true;  // Up and Down lead to other rows
    quantity.Alignment().SetHorz(Alignment::Right);
    AddAmounts(view, "Amount", 130).SetFooterAlignmentHorz(Alignment::Right);
    AddColumn(view, "Paid", "Paid", TqvBooleanValueType, 50);
}

void EnterOrders(TqvGridDataController& data, int count) {
    std::mt19937 random;
    const auto below = [&](qsizetype limit) { return int(random() % unsigned(limit)); };
    const Updating update(data);  // all that follows is one change
    data.SetRecordCount(count);
    for (int record = 0; record < count; ++record) {
        const int product = below(Products.size()), quantity = 1 + below(12);
        data.SetValue(record, Customer, Customers[below(Customers.size())]);
        data.SetValue(record, City, Cities[below(Cities.size())]);
        data.SetValue(record, Product, Products[product]);
        data.SetValue(
            record, Serial,
            QString("%1%2-%3").arg(QChar('A' + below(26))).arg(QChar('A' + below(26))).arg(1000 + below(9000)));
        data.SetValue(record, Ordered, DateValue{EncodeDate(2026, 1, 1) + below(365)});
        data.SetValue(record, Quantity, quantity);
        data.SetValue(record, Amount, quantity * Prices[product]);
        data.SetValue(record, Paid, below(4) > 0);
    }
}

void Arrange(TqvGridTableView& view) {
    const Updating update(view);
    view.OptionsView().SetColumnAutoWidth(true);
    view.OptionsView().SetFooter(true);
    view.OptionsView().SetNavigator(true);
    view.OptionsCustomize().SetColumnsQuickCustomization(true);

    view.Column(City).ChangeGroupIndex(0);
    view.Column(Serial).SetSortOrder(TqvDataSortOrder::Ascending);

    TqvGridColumnSummary& amount = view.Column(Amount).Summary();
    amount.SetGroupKind(TqvSummaryKind::Sum);
    amount.SetFooterKind(TqvSummaryKind::Sum);

    TqvDataFilterCriteria& filter = view.DataController().Filter();
    filter.AddCondition(nullptr, &view.Column(Quantity), TqvFilterOperatorKind::Greater, 2, "2");
    filter.SetActive(true);
}

// The view of a level below another is a pattern. Each opened record gets a clone of it, with records of its own.
void AddPayments(TqvGridControl& grid, TqvGridTableView& orders) {
    auto& pattern = grid.CreateView<TqvGridTableView>();
    grid.Levels().Item(0).Add().SetGridView(&pattern);
    pattern.OptionsView().SetGroupByBox(false);
    // A column's index changes when it is moved, and then it is the same in all clones.
    const TqvGridColumn& due = AddColumn(pattern, "Due", "Due", TqvDateTimeValueType, 100);
    const TqvGridColumn& instalment = AddAmounts(pattern, "Instalment", 110);
    const TqvGridColumn &ordered = orders.Column(Ordered), &amount = orders.Column(Amount);

    orders.DataController().OnDetailExpanding = [&](TqvCustomDataController& master, int order, bool&) {
        const Variant day = master.GetValue(order, ordered.Index()), price = master.GetValue(order, amount.Index());
        if (!day.HasValue() || !price.HasValue())  // as in a new order
            return;
        auto& data = orders.Details().View(order, 0)->DataController();
        for (int part = data.RecordCount(); part < 2; ++part) {
            data.AppendNewRecord();
            data.SetValue(part, due.Index(), DateValue{day.ToDouble() + 30 * (part + 1)});
            data.SetValue(part, instalment.Index(), price.ToDouble() / 2);
        }
    };
}

template <class Control>
Control& AddPage(TqvPageControl& pages, const char* caption) {
    auto* const sheet = Create<TqvTabSheet>(&pages);
    sheet->SetCaption(caption);
    sheet->SetPageControl(&pages);
    auto* const control = Create<Control>(sheet);
    control->SetParent(sheet);
    control->SetAlign(Align::Client);
    return *control;
}

int main(int argc, char** argv) {
    QApplication application(argc, argv);
    const StartUp library = StartLibrary();
    const auto form = MakeOwned<TForm>();
    form->SetCaption("Orders");
    form->SetClientSize(860, 480);
    auto* const pages = Create<TqvPageControl>(form.get());
    pages->SetParent(form.get());
    pages->SetAlign(Align::Client);
    auto& grid = AddPage<TqvGridControl>(*pages, "&Orders");
    AddPage<TqvMemo>(*pages, "&Notes");

    auto& view = grid.CreateView<TqvGridTableView>();
    grid.Levels().Add().SetGridView(&view);
    AddColumns(view);
    EnterOrders(view.DataController(), 1'000'000);
    Arrange(view);
    AddPayments(grid, view);

    view.SetName("Orders");
    TIniStore store(application.applicationDirPath() + "/orders.ini");
    Guarded([&] { view.RestoreFrom(store); });
    for (const int row : {0, 3})  // a group, and an order in it
        if (row < view.DataController().RowCount())
            view.ViewData().Row(row).SetExpanded(true);
    form->SetActiveControl(&grid);
    const int result = Show(*form);
    return Guarded([&] { view.StoreTo(store); }) ? result : 1;
}
