#include "benchmarks/data/controller.h"

#include "benchmarks/data/samples.h"
#include "benchmarks/data/sqlite.h"
#include "benchmarks/support/figures.h"
#include "library/data/controller/data_controller.h"
#include "library/data/controller/filtering/data_filter.h"
#include "library/data/controller/summaries/data_summary.h"

#include <QAbstractTableModel>
#include <QCollator>
#include <QSortFilterProxyModel>

namespace kwv {

namespace {

using Order = TqvDataSortOrder;

enum Columns { Amount, Price, Name, Note, ColumnsInAll };
constexpr const TqvValueType* ColumnTypes[] = {&TqvIntegerValueType, &TqvFloatValueType, &TqvStringValueType,
                                               &TqvStringValueType};

Variant ValueOf(const Sample& sample, int column) {
    switch (column) {
        case Amount: return sample.Amount;
        case Price: return sample.Price;
        case Name: return Variant::Text(sample.Name);
        default: return Variant::Text(sample.Note);
    }
}

class SampleReader : public TqvValueDefReader {
public:
    Variant ProvideValue(const TqvValueDef& def) override {
        record_ += def.Index() == 0;
        return ValueOf(Samples()[std::size_t(record_)], def.Index());
    }

private:
    int record_ = -1;
};

// With someone who listens, as a grid does. Refresh() does all the work anew: filter, sort, group, sum up, report.
class SampleTable : public TqvDataController {
public:
    SampleTable() : TqvDataController(nullptr) {
        for (int column = 0; column < ColumnsInAll; ++column)
            AddItem(&items_[column]).SetValueType(ColumnTypes[column]);
        SampleReader reader;
        LoadRecords(SampleCount, reader);
        OnUpdateControl = [this](const TqvUpdateControlInfo&) { ++reports_; };
    }

    TPersistent* GetItem(int item) const override { return const_cast<TPersistent*>(&items_[item]); }

private:
    TPersistent items_[ColumnsInAll];
    int reports_ = 0;
};

class SampleModel : public QAbstractTableModel {
public:
    int rowCount(const QModelIndex&) const override { return SampleCount; }
    int columnCount(const QModelIndex&) const override { return ColumnsInAll; }
    QVariant data(const QModelIndex& index, int role) const override {
        if (role != Qt::DisplayRole)
            return {};
        const Sample& sample = Samples()[std::size_t(index.row())];
        return index.column() == Amount ? QVariant(sample.Amount) : QVariant(sample.Price);
    }
};

constexpr int MostFiltered = 500;

class SmallAmounts : public QSortFilterProxyModel {
    bool filterAcceptsRow(int row, const QModelIndex& parent) const override {
        return sourceModel()->index(row, Amount, parent).data().toInt() < MostFiltered;
    }
};

template <class Value, class Get>
std::vector<Value> ColumnOf(const Get& get) {
    std::vector<Value> values;
    for (const Sample& sample : Samples())
        values.push_back(get(sample));
    return values;
}

void MeasureSorting() {
    const auto prices = ColumnOf<double>([](const Sample& sample) { return sample.Price; });
    const auto names = ColumnOf<std::string>([](const Sample& sample) { return sample.NameUtf8; });
    const auto texts = ColumnOf<QString>([](const Sample& sample) { return sample.Name; });
    const Database database = SamplesInSqlite();
    SampleTable table;
    const auto refresh = [&] { table.Refresh(); };

    table.SetItemSortOrder(Price, Order::Ascending);
    const auto sort_prices = [&] { std::ranges::sort(std::vector(prices)); };
    Figure("sort by a number, to std::sort of the bare column", Ratio(refresh, sort_prices), AtMost(0.5));
    const auto query_prices = [&] { Run(database.get(), "SELECT number FROM samples ORDER BY price"); };
    Figure("  times faster than SQLite", 1 / Ratio(refresh, query_prices), AtLeast(8));

    table.ClearSorting(false);
    table.SetItemSortOrder(Name, Order::Ascending);
    const auto sort_names = [&] { std::ranges::sort(std::vector(names)); };
    Figure("sort by unique text, to std::sort", Ratio(refresh, sort_names), AtMost(0.15));
    const auto query_names = [&] { Run(database.get(), "SELECT number FROM samples ORDER BY name"); };
    Figure("  times faster than SQLite", 1 / Ratio(refresh, query_names), AtLeast(8));

    table.SetOptions(TqvDataControllerOption::AnsiSort);
    const auto sort_by_locale = [&] { std::ranges::sort(std::vector(texts), QCollator()); };
    Figure("  in the order of the language, to QCollator", Ratio(refresh, sort_by_locale), AtMost(0.4));
}

void MeasureFilter() {
    SampleTable table;
    table.SetItemSortOrder(Price, Order::Ascending);
    table.Filter().AddCondition(nullptr, table.GetItem(Amount), TqvFilterOperatorKind::Less, MostFiltered, {});
    table.Filter().SetActive(true);
    SampleModel model;
    SmallAmounts proxy;
    proxy.setSourceModel(&model);
    proxy.sort(Price);
    const auto filter_and_sort = [&] {
        proxy.invalidate();
        proxy.rowCount();  // not before somebody asks
    };
    Figure("filter and sort, times faster than Qt's proxy model", 1 / Ratio([&] { table.Refresh(); }, filter_and_sort),
           AtLeast(20));
}

void MeasureGroups() {
    using Kind = TqvSummaryKind;
    const Database database = SamplesInSqlite();
    SampleTable table;
    for (const Kind kind : {Kind::Sum, Kind::Min, Kind::Max, Kind::Count, Kind::Average})
        table.Summary().DefaultGroupSummaryItems().AddItemFor(table.GetItem(Price), TqvSummaryPosition::Group, kind);
    table.ChangeGroupIndex(Amount, 0);
    const auto refresh = [&] { table.Refresh(); };
    const auto query = [&] {
        Run(database.get(), "SELECT amount, sum(price), min(price), max(price), count(price), avg(price) FROM samples "
                            "GROUP BY amount");
    };
    Figure("1,000 groups, five summaries, times faster than SQLite", 1 / Ratio(refresh, query), AtLeast(8));

    table.SetItemSortOrder(Name, Order::Ascending);
    table.Summary().FooterSummaryItems().AddItemFor(table.GetItem(Price), TqvSummaryPosition::Footer, Kind::Sum);
    int value = 0;
    const auto edit = [&](int column) {
        return [&, column] {
            ++value;
            table.SetValue(SampleCount / 2, column, value % 1000);
        };
    };
    Figure("one edited cell: its group, to a full recalculation", Ratio(edit(Amount), refresh), AtMost(0.05));
    Figure("  its sum", Ratio(edit(Price), refresh), AtMost(0.05));
    Figure("  of a column that nothing depends on", Ratio(edit(Note), refresh), AtMost(0.001));
}

}  // namespace

void MeasureController() {
    MeasureSorting();
    MeasureFilter();
    MeasureGroups();
}

}  // namespace kwv
