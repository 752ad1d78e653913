// The grid as a plain table, with groups and summaries, with filters, and over a million records. All show orders for
// instruments.
#include "library/data/controller/filtering/data_filter.h"
#include "library/data/controller/table/record_source.h"
#include "library/editors/description/edit_properties.h"
#include "library/foundation/styles/style.h"
#include "library/grid/columns/column.h"
#include "library/grid/columns/column_summary.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/data/view_data.h"
#include "library/grid/filter/filtering_options.h"
#include "library/grid/options/date_time_handling.h"
#include "library/grid/options/item_options.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_selection.h"
#include "library/grid/options/options_view.h"
#include "library/grid/options/preview.h"
#include "library/grid/options/special_row_options.h"
#include "library/grid/styles/item_styles.h"
#include "library/grid/styles/table_view_styles.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/table/table_view.h"
#include "platform/values/dates.h"
#include "tools/gallery/pages.h"
#include "tools/gallery/switches.h"

#include <numeric>

namespace kwv {
namespace {

// --- The orders

enum Field { Number, Customer, City, Product, Ordered, Quantity, Amount, Paid, Note };

// clang-format off
constexpr struct {
    const char* Caption;
    const TqvValueType& Type;
    int Width;
} Fields[] = {
    {"No.",      TqvIntegerValueType,    44},
    {"Customer", TqvWideStringValueType, 130},
    {"City",     TqvWideStringValueType, 80},
    {"Product",  TqvWideStringValueType, 130},
    {"Ordered",  TqvDateTimeValueType,   84},
    {"Qty",      TqvIntegerValueType,    44},
    {"Amount",   TqvCurrencyValueType,   84},
    {"Paid",     TqvBooleanValueType,    44},
    {"Note",     TqvWideStringValueType, 200},
};
constexpr QStringView CustomerNames[] = {
    u"Harbour Radio", u"长江电子", u"North Polytechnic", u"Lantern Audio", u"华光仪器", u"Rail Signal Works",
    u"City Hospital Lab",
};
constexpr QStringView Cities[] = {u"Wuhan", u"Xian", u"Yulin", u"Chengdu", u"Harbin"};
constexpr struct {
    QStringView Name;
    double Price;
} OrderedProducts[] = {
    {u"Function generator", 1280}, {u"Frequency counter", 645.5}, {u"Power amplifier", 899},
    {u"Attenuator set", 74.9},     {u"Coaxial cable", 8.25},      {u"Serial adapter", 19.8},
};
constexpr QStringView Notes[] = {
    u"Deliver to the side entrance, before noon.",
    u"",
    u"Needs a certificate of calibration for every instrument, and the manuals in both languages. The workshop is "
    u"closed in the first week of the month, so please call the day before.",
    u"请在发货前电话确认。",
    u"",
};
// clang-format on

// Any order can be worked out from its number, and is the same each time.
Variant OrderValue(int order, int field) {
    const auto choose = [order](int purpose, std::size_t count) {
        return int(qHash(std::uint64_t(order) * 16 + std::uint64_t(purpose), 0) % count);
    };
    const auto& product = OrderedProducts[choose(Product, std::size(OrderedProducts))];
    const int quantity = 1 + choose(Quantity, 12);
    switch (Field(field)) {
        case Number: return order + 1;
        case Customer: return CustomerNames[choose(Customer, std::size(CustomerNames))].toString();
        case City: return Cities[choose(City, std::size(Cities))].toString();
        case Product: return product.Name.toString();
        case Ordered: return EncodeDate(2026, 1, 1) + choose(Ordered, 365);
        case Quantity: return quantity;
        case Amount: return quantity * product.Price;
        case Paid: return choose(Paid, 4) > 0;
        case Note: return Notes[choose(Note, std::size(Notes))].toString();
    }
    return {};
}

void EnterOrders(TqvGridTableView& view, int count) {
    TqvGridDataController& data = view.DataController();
    const Updating updating(data);
    data.SetRecordCount(count);
    for (int order = 0; order < count; ++order)
        for (int field = 0; field < view.ColumnCount(); ++field)
            data.SetValue(order, field, OrderValue(order, field));
}

// Keeps no value, and so can't be changed: the grid asks for those that it shows.
class TOrderSource : public TComponent {
public:
    using TComponent::TComponent;

    struct Orders : TqvCustomRecordSource {
        std::vector<int> LoadRecords(const TqvCustomDataController&) override {
            std::vector<int> orders(1'000'000);
            std::iota(orders.begin(), orders.end(), 0);
            return orders;
        }
        Variant GetValue(int order, int field) override { return OrderValue(order, field); }
        void SetValue(int, int, const Variant&) override { Refuse(); }
        int AppendSourceRecord(const TqvCustomDataController&) override { Refuse(); }
        void DeleteSourceRecord(int) override { Refuse(); }
        [[noreturn]] static void Refuse() { throw EInvalidOperation(u"These orders can't be changed"_s); }
    } Records;
};

// --- The page

TqvGridTableView& AddTable(GalleryPage& page, const char* heading) {
    auto& grid = page.Add<TqvGridControl>(heading, 700, 478);
    auto& view = grid.CreateView<TqvGridTableView>();
    const Updating updating(view);
    grid.Levels().Add().SetGridView(&view);
    for (const auto& field : Fields) {
        TqvGridColumn& column = view.CreateColumn();
        column.SetCaption(QLatin1String(field.Caption));
        column.DataBinding().SetValueTypeClass(&field.Type);
        column.SetWidth(field.Width);
    }
    for (const Field field : {Number, Quantity, Amount}) {
        TqvGridColumn& column = view.Column(field);
        column.SetHeaderAlignmentHorz(Alignment::Right);
        column.SetFooterAlignmentHorz(Alignment::Right);
        column.SetGroupSummaryAlignment(Alignment::Right);
        const ClassInfo& editor = column.GetPropertiesForDisplay()->Class();
        column.SetPropertiesClass(&editor);
        column.Properties()->Alignment().SetHorz(Alignment::Right);
    }
    for (const Field field : {Number, Ordered, Quantity, Amount, Paid})
        view.Column(field).SetMinWidth(Fields[field].Width);
    view.OptionsBehavior().SetCellHints(true);
    view.OptionsView().SetCellEndEllipsis(true);

    page.BeginColumn();
    AddLookSwitches<TqvGridControl>(page, [&grid](const auto& change) { change(grid); });
    return view;
}

using ViewSwitches = Switches<TqvGridTableView>;

ViewSwitches AddSwitches(GalleryPage& page, const char* heading, int count, TqvGridTableView& view) {
    return {page, heading, count, [&view](const ViewSwitches::Change& change) { change(view); }};
}

// What a check box does to one of the view's options.
template <class Options>
auto Setting(void (Options::*set)(bool)) {
    return [set](TqvGridTableView& view, bool is_on) { (view.OptionsView().*set)(is_on); };
}
template <class Options, class Value>
auto Choosing(void (Options::*set)(Value), Value on, Value off) {
    return [=](TqvGridTableView& view, bool is_on) { (view.OptionsView().*set)(is_on ? on : off); };
}
using Options = TqvGridTableOptionsView;

TqvStyle* NewStyle(TComponent& owner, TColor color, TColor text_color = clDefault) {
    auto* const style = Create<TqvStyle>(&owner);
    style->SetColor(color);
    style->SetTextColor(text_color);
    return style;
}

void AddStripesSwitch(ViewSwitches& switches, TqvGridTableView& view) {
    TqvStyle* const stripe = NewStyle(view, Rgb(241, 245, 251));
    switches
        .AddOption("Stripes", [stripe](TqvGridTableView& table,
                                       bool is_on) { table.Styles().SetContentOdd(is_on ? stripe : nullptr); })
        .SetChecked(true);
}

void ShowUnpaidInRed(TqvGridTableView& view) {
    view.Column(Amount).Styles().OnGetContentStyle = [red = NewStyle(view, clDefault, Rgb(192, 40, 40))](
                                                         TqvCustomGridTableView&, TqvCustomGridRecord* record,
                                                         TqvCustomGridTableItem*, TqvStyle*& style) {
        if (record->IsData() && record->Value(Paid) == Variant(false))  // a new one has no value yet
            style = red;
    };
}

void SumUp(TqvGridTableView& view) {
    for (const auto& [field, format] : {std::pair{Quantity, u"#,##0"_s}, {Amount, u"#,##0.00"_s}}) {
        TqvGridColumnSummary& summary = view.Column(field).Summary();
        summary.SetFooterKind(TqvSummaryKind::Sum);
        summary.SetFooterFormat(format);
        summary.SetGroupKind(TqvSummaryKind::Sum);
        summary.SetGroupFormat(format);
        summary.SetGroupFooterKind(TqvSummaryKind::Average);
        summary.SetGroupFooterFormat(u"⌀ #,##0.0"_s);
    }
    view.Column(Customer).Summary().SetFooterKind(TqvSummaryKind::Count);
    view.Column(Customer).Summary().SetFooterFormat(u"#,##0 orders"_s);
}

}  // namespace

void ShowTable(GalleryPage& page) {
    TqvGridTableView& view =
        AddTable(page, "Click a header to sort, with Shift by several. Double-click its edge to fit the column.");
    EnterOrders(view, 60);
    ShowUnpaidInRed(view);
    view.OptionsView().SetGroupByBox(false);
    view.Column(Customer).SetSortOrder(TqvDataSortOrder::Ascending);
    view.Controller().SetFocusedRowIndex(0);

    ViewSwitches options = AddSwitches(page, "Options", 11, view);
    AddStripesSwitch(options, view);
    options.AddOption("Indicator", Setting(&Options::SetIndicator)).SetChecked(true);
    options.AddOption("Header", Setting(&Options::SetHeader)).SetChecked(true);
    options.AddOption("Lines", Choosing(&Options::SetGridLines, TqvGridLines::Both, TqvGridLines::None))
        .SetChecked(true);
    options.AddOption("Row separator", Choosing(&Options::SetRowSeparatorWidth, 3, 0));
    options.AddOption("Automatic widths", Setting(&Options::SetColumnAutoWidth));
    options.AddOption("Automatic heights", Setting(&Options::SetCellAutoHeight));
    options.AddOption("Edit buttons", Choosing(&Options::SetShowEditButtons, TqvGridShowEditButtons::Always,
                                               TqvGridShowEditButtons::Never));
    options.AddOption("Merge customers", [](TqvGridTableView& table, bool is_on) {
        table.Column(Customer).Options().SetCellMerging(is_on);
    });
    options.AddOption("Blocks of cells",
                      [](TqvGridTableView& table, bool is_on) { table.OptionsSelection().SetCellMultiSelect(is_on); });
    options.AddOption("Typing searches",
                      [](TqvGridTableView& table, bool is_on) { table.OptionsBehavior().SetIncSearch(is_on); });
}

void ShowGroupedTable(GalleryPage& page) {
    TqvGridTableView& view = AddTable(page, "Groups show their sums, and their footers the averages.");
    EnterOrders(view, 40);
    SumUp(view);
    view.Preview().SetColumn(&view.Column(Note));
    view.Column(City).ChangeGroupIndex(0);
    view.OptionsView().SetColumnAutoWidth(true);
    view.ViewData().Row(1).SetExpanded(true);
    view.Controller().SetFocusedRowIndex(0);

    ViewSwitches options = AddSwitches(page, "Options", 9, view);
    options.AddOption("Group-by box", Setting(&Options::SetGroupByBox)).SetChecked(true);
    options.AddOption("Footer", Setting(&Options::SetFooter)).SetChecked(true);
    options
        .AddOption("Group footers", Choosing(&Options::SetGroupFooters, TqvGridGroupFootersMode::VisibleWhenExpanded,
                                             TqvGridGroupFootersMode::Invisible))
        .SetChecked(true);
    options
        .AddOption("Sums in columns",
                   Choosing(&Options::SetGroupSummaryLayout, TqvGridGroupSummaryLayout::AlignWithColumns,
                            TqvGridGroupSummaryLayout::Standard))
        .SetChecked(true);
    options.AddOption("Preview", [](TqvGridTableView& table, bool is_on) { table.Preview().SetVisible(is_on); })
        .SetChecked(true);
    options.AddOption("Indicator", Setting(&Options::SetIndicator));
    options.AddOption("Tall group rows", Choosing(&Options::SetGroupRowStyle, TqvGridGroupRowStyle::Office11,
                                                  TqvGridGroupRowStyle::Standard));
    options.AddOption("By product too", [](TqvGridTableView& table, bool is_on) {
        table.Column(Product).ChangeGroupIndex(is_on ? 1 : -1);
    });
    options.AddOption("Ordered by sum", [](TqvGridTableView& table, bool is_on) {
        table.Column(Amount).Summary().SetSortByGroupSummary(is_on);
    });
}

void ShowFilteredTable(GalleryPage& page) {
    TqvGridTableView& view = AddTable(page, "Tick values in the list of a header, or type into the first row.");
    EnterOrders(view, 300);
    view.Column(Note).SetVisible(false);
    view.Column(Paid).SetWidth(56);
    view.OptionsView().SetGroupByBox(false);
    view.OptionsView().SetColumnAutoWidth(true);
    view.FilterRow().SetApplyChanges(TqvGridFilterRowApplyChangesMode::Immediately);
    view.DateTimeHandling().SetFilters(TqvGridDateTimeFilter::RelativeMonths | TqvGridDateTimeFilter::Months);
    view.DataController().Filter().SetOptions(TqvFilterCriteriaOption::CaseInsensitive);
    view.DataController().Filter().SetActive(true);
    for (const QStringView city : {Cities[2], Cities[1], Cities[0]}) {
        view.Column(City).DataBinding().ReplaceFilterConditions(TqvFilterOperatorKind::Equal, city.toString(), {});
        view.Filtering().AddFilterToMRUItems();
    }
    view.Controller().SetFocusedRowIndex(0);

    ViewSwitches options = AddSwitches(page, "Options", 8, view);
    options
        .AddOption("Buttons always",
                   Choosing(&Options::SetShowColumnFilterButtons, TqvGridShowItemFilterButtons::Always,
                            TqvGridShowItemFilterButtons::WhenSelected))
        .SetChecked(true);
    options.AddOption("Filter row", [](auto& table, bool is_on) { table.FilterRow().SetVisible(is_on); })
        .SetChecked(true);
    options
        .AddOption("Check boxes",
                   [](auto& table, bool is_on) { table.Filtering().ColumnPopup().SetMultiSelect(is_on); })
        .SetChecked(true);
    options.AddOption("Apply button", [](TqvGridTableView& table, bool is_on) {
        using enum TqvGridItemFilterPopupApplyChangesMode;
        table.Filtering().ColumnPopup().SetApplyMultiSelectChanges(is_on ? OnButtonClick : Immediately);
    });
    options.AddOption("Shown values only",
                      [](auto& table, bool is_on) { table.Filtering().SetColumnFilteredItemsList(is_on); });
    options.AddOption("Box on top", [](TqvGridTableView& table, bool is_on) {
        table.FilterBox().SetPosition(is_on ? TqvGridFilterPosition::Top : TqvGridFilterPosition::Bottom);
    });
    options.AddOption("Box always", [](TqvGridTableView& table, bool is_on) {
        table.FilterBox().SetVisible(is_on ? TqvGridFilterVisible::Always : TqvGridFilterVisible::NonEmpty);
    });
    view.Column(Ordered).SetDateTimeGrouping(TqvGridDateTimeGrouping::ByMonth);
    options.AddOption("Group by month", [](TqvGridTableView& table, bool is_on) {
        table.OptionsView().SetGroupByBox(is_on);
        table.Column(Ordered).ChangeGroupIndex(is_on ? 0 : -1);
    });
}

void ShowMillionRecords(GalleryPage& page) {
    TqvGridTableView& view = AddTable(page, "Drag the thumb, turn the wheel, press Ctrl+End, click a header.");
    view.DataController().SetCustomDataSource(&Create<TOrderSource>(&view)->Records);
    view.Column(Number).SetWidth(70);
    view.OptionsView().SetGroupByBox(false);
    view.Controller().SetFocusedRowIndex(0);

    ViewSwitches options = AddSwitches(page, "Options", 3, view);
    AddStripesSwitch(options, view);
    options.AddOption("Indicator", Setting(&Options::SetIndicator)).SetChecked(true);
    options.AddOption("Grouped by day", [](TqvGridTableView& table, bool is_on) {
        const Updating updating(table);
        table.OptionsView().SetGroupByBox(is_on);
        table.Column(Ordered).ChangeGroupIndex(is_on ? 0 : -1);
    });
}

}  // namespace kwv
