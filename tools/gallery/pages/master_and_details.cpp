// A grid of three levels: customers, below each its orders and its visits, and below each order its lines. A second tab
// of the grid has the products.
#include "library/editors/description/edit_properties.h"
#include "library/editors/push_button/push_button.h"
#include "library/grid/columns/column.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/details/level_options.h"
#include "library/grid/details/master/grid_details.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_view.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/table/table_view.h"
#include "platform/system/settings_store.h"
#include "platform/values/dates.h"
#include "tools/gallery/pages.h"
#include "tools/gallery/switches.h"

#include <QDir>
#include <QStandardPaths>

namespace kwv {
namespace {

// --- The records. Those of a detail are worked out from the number of its master.

// clang-format off
constexpr struct {
    QStringView Name, City, Contact;
} Customers[] = {
    {u"Harbour Radio",     u"Wuhan",   u"Li Wen"},
    {u"长江电子",           u"Wuhan",   u"安明"},
    {u"North Polytechnic", u"Harbin",  u"Bo Yang"},
    {u"Lantern Audio",     u"Chengdu", u"Cy Lam"},
    {u"华光仪器",           u"Xian",    u"狄青"},
    {u"Rail Signal Works", u"Yulin",   u"Ed Zhou"},
    {u"City Hospital Lab", u"Xian",    u"Fei Gao"},
};
constexpr struct {
    QStringView Name;
    double Price;
} Products[] = {
    {u"Function generator", 1280}, {u"Frequency counter", 645.5}, {u"Power amplifier", 899},
    {u"Attenuator set", 74.9},     {u"Coaxial cable", 8.25},      {u"Serial adapter", 19.8},
};
constexpr QStringView Purposes[] = {u"Yearly calibration", u"Training for new staff", u"Repair of an output stage"};
// clang-format on

void AddRecord(TqvCustomGridView& view, std::initializer_list<Variant> values) {
    TqvCustomDataController& data = view.DataController();
    const int record = data.AppendNewRecord();
    int item = 0;
    // By ID, since the columns may have been moved.
    for (const Variant& value : values)
        data.SetValue(record, static_cast<TqvGridTableView&>(view).FindItemByID(item++)->Index(), value);
}

void EnterOrders(TqvCustomGridView& view, int customer) {
    for (int order = 0; order < 2 + (customer * 5 + 1) % 4; ++order)
        AddRecord(view,
                  {1001 + customer * 10 + order, EncodeDate(2026, 1, 12) + customer * 9 + order * 47, order % 3 != 2});
}

void EnterVisits(TqvCustomGridView& view, int customer) {
    for (int visit = 0; visit < (customer + 2) % 4; ++visit)
        AddRecord(view,
                  {EncodeDate(2026, 2, 3) + customer * 11 + visit * 80, Purposes[(customer + visit) % 3].toString()});
}

void EnterLines(TqvCustomGridView& view, int order) {
    for (int line = 0; line < 1 + order % 3; ++line) {
        const auto& product = Products[std::size_t(order + line * 2) % std::size(Products)];
        const int quantity = 1 + (order + line * 3) % 5;
        AddRecord(view, {product.Name.toString(), quantity, quantity * product.Price});
    }
}

// The details of a record are filled when it is expanded for the first time.
using Enter = void (*)(TqvCustomGridView&, int);
void FillOnExpanding(TqvGridTableView& master, std::vector<Enter> levels) {
    master.DataController().OnDetailExpanded = [levels](TqvCustomDataController& data, int record) {
        auto& view = static_cast<TqvGridTableView&>(*data.GetOwner());
        const int number = std::max(view.MasterRecordIndex(), 0) + record;
        for (int index = 0; index < std::ssize(levels); ++index)
            if (TqvCustomGridView* const detail = view.Details().View(record, index);
                detail && detail->DataController().RecordCount() == 0) {
                const Updating updating(*detail);
                levels[std::size_t(index)](*detail, number);
            }
    };
}

// --- The levels

struct DetailField {
    const char* Caption;
    const TqvValueType& Type;
    int Width;
};

TqvGridTableView& AddLevel(TqvGridLevel& parent, const char* caption, std::initializer_list<DetailField> fields) {
    auto& view = parent.Control()->CreateView<TqvGridTableView>();
    TqvGridLevel& level = parent.Add();
    level.SetCaption(QLatin1String(caption));
    level.SetGridView(&view);
    level.Options().SetDetailFrameColor(clBtnShadow);

    const Updating updating(view);
    view.StoringName = level.GetDisplayCaption();
    view.OptionsView().SetGroupByBox(false);
    view.OptionsView().SetNavigator(level.IsTop());
    view.OptionsBehavior().SetNavigatorHints(true);
    for (const DetailField& field : fields) {
        TqvGridColumn& column = view.CreateColumn();
        column.SetCaption(QLatin1String(field.Caption));
        column.DataBinding().SetValueTypeClass(&field.Type);
        column.SetWidth(field.Width);
        if (&field.Type == &TqvCurrencyValueType || &field.Type == &TqvIntegerValueType) {
            column.SetHeaderAlignmentHorz(Alignment::Right);
            column.SetPropertiesClass(&column.GetPropertiesForDisplay()->Class());
            column.Properties()->Alignment().SetHorz(Alignment::Right);
        }
    }
    return view;
}

TqvGridTableView& AddLevels(TqvGridControl& grid) {
    const TqvValueType &text = TqvWideStringValueType, &date = TqvDateTimeValueType, &money = TqvCurrencyValueType,
                       &number = TqvIntegerValueType;
    const Updating lock(grid);
    auto& customers =
        AddLevel(grid.Levels(), "&Customers", {{"Customer", text, 240}, {"City", text, 160}, {"Contact", text, 160}});
    auto& orders = AddLevel(*customers.Level(), "&Orders",
                            {{"No.", number, 60}, {"Ordered", date, 110}, {"Paid", TqvBooleanValueType, 60}});
    AddLevel(*orders.Level(), "Lines", {{"Product", text, 180}, {"Qty", number, 60}, {"Amount", money, 100}});
    AddLevel(*customers.Level(), "&Visits", {{"Day", date, 110}, {"Purpose", text, 260}});
    auto& products = AddLevel(grid.Levels(), "&Products", {{"Product", text, 240}, {"Price", money, 100}});
    grid.Levels().Options().SetDetailTabsPosition(TqvGridDetailTabsPosition::Top);
    customers.Level()->Options().SetDetailTabsPosition(TqvGridDetailTabsPosition::Top);

    FillOnExpanding(customers, {EnterOrders, EnterVisits});
    FillOnExpanding(orders, {EnterLines});
    for (const auto& [name, city, contact] : Customers)
        AddRecord(customers, {name.toString(), city.toString(), contact.toString()});
    for (const auto& [name, price] : Products)
        AddRecord(products, {name.toString(), price});
    return customers;
}

// --- The buttons

void AddButton(GalleryPage& page, const char* heading, const QString& caption, std::function<void()> click) {
    auto& button = page.Add<TqvButton>(heading, 130, 24);
    button.SetCaption(caption);
    button.OnClick = [click = std::move(click)](TPersistent&) { click(); };
}

// A pattern passes what it restores on to its details.
void ForEachStoredView(TqvGridControl& grid, void (TqvCustomGridView::*transfer)(TSettingsStore&, const QString&)) {
    TIniStore store(
        QDir(QStandardPaths::writableLocation(QStandardPaths::RuntimeLocation)).filePath(u"kwv-gallery.ini"_s));
    for (TqvCustomGridView* const view : std::vector(grid.Views()))
        (view->*transfer)(store, u"Details"_s);
}

}  // namespace

void ShowMasterAndDetails(GalleryPage& page) {
    auto& grid =
        page.Add<TqvGridControl>("Open a row by its button, or all below it by * on the number pad.", 700, 478);
    TqvGridTableView& customers = AddLevels(grid);
    customers.OptionsView().SetGroupByBox(true);
    customers.Controller().SetFocusedRowIndex(0);
    customers.Details().Expand(0, Recurse::No);
    static_cast<TqvGridTableView*>(customers.Details().View(0, 0))->Details().Expand(1, Recurse::No);

    page.BeginColumn();
    AddLookSwitches<TqvGridControl>(page, [&grid](const auto& change) { change(grid); });
    Switches<TqvGridLevel> options(page, "Details of a customer", 3,
                                   [&customers](const auto& change) { change(*customers.Level()); });
    options.AddOption("Tabs at the left", [](TqvGridLevel& level, bool is_on) {
        level.Options().SetDetailTabsPosition(is_on ? TqvGridDetailTabsPosition::Left : TqvGridDetailTabsPosition::Top);
    });
    options.AddOption("At most 120 high",
                      [](TqvGridLevel& level, bool is_on) { level.SetMaxDetailHeight(is_on ? 120 : 0); });
    options
        .AddOption("All alike",
                   [](TqvGridLevel& level, bool is_on) {
                       for (const TqvGridLevel* const below : level.Items())
                           below->GridView()->SetSynchronization(is_on);
                   })
        .SetChecked(true);

    AddButton(page, "Of the focused view", u"Choose columns..."_s,
              [&grid] { grid.FocusedView()->Controller().SetCustomization(true); });
    AddButton(page, "Of all views", u"Store"_s, [&grid] { ForEachStoredView(grid, &TqvCustomGridView::StoreTo); });
    AddButton(page, "", u"Restore"_s, [&grid] { ForEachStoredView(grid, &TqvCustomGridView::RestoreFrom); });
}

}  // namespace kwv
