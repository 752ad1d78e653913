// The data controller beside all that sorts, and its lists of values.
#include "benchmarks/data/measures.h"
#include "benchmarks/data/sample_table.h"
#include "benchmarks/data/sqlite.h"
#include "benchmarks/support/figures.h"
#include "library/data/controller/filtering/data_filter.h"
#include "library/data/values/order.h"
#include "platform/values/formats.h"

#include <QAbstractTableModel>
#include <QCollator>
#include <QSortFilterProxyModel>
#include <set>

namespace kwv {

namespace {

using Option = TqvDataControllerOption;
using Order = TqvDataSortOrder;

class SampleModel : public QAbstractTableModel {
public:
    int rowCount(const QModelIndex&) const override { return SampleCount; }
    int columnCount(const QModelIndex&) const override { return Price + 1; }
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

// Its values lie beside each other, as those of a column do. To fetch each from a sample of its own would mostly
// measure the memory, and that takes three times as long when the processor doesn't foresee it.
class PriceSource : public SampleSource {
public:
    PriceSource() : SampleSource(SampleCount) {}
    Variant GetValue(int record, int) override { return prices_[std::size_t(record)]; }

private:
    const std::vector<double> prices_ = ColumnOf<double>([](const Sample& sample) { return sample.Price; });
};

// Prints the figure, when the table has all records in the order of its sorted column.
void SortFigure(const char* name, const SampleTable& table, double ratio, Target target) {
    const auto [field, order] = table.Sorting()[0];
    const auto value_of = [&, item = field->Index()](int record) {
        const Variant value = table.GetValue(record, item);
        return table.Options() & Option::CaseInsensitive ? Variant(value.ToString().toUpper()) : value;
    };
    const auto comes_before = [&, is_rising = order == Order::Ascending](int record1, int record2) {
        const Variant a = value_of(record1), b = value_of(record2);
        const std::weak_ordering found = table.Options() & Option::AnsiSort
                                             ? CompareTexts(a.ToString(), b.ToString(), false) <=> 0
                                             : SortOrder(a, b);
        return found == 0 ? record1 <= record2 : (found < 0) == is_rising;
    };
    const std::vector<int>& records = table.FilteredRecords();
    const auto is_wrong = [&](int first, int second) { return comes_before(second, first); };
    CheckResult(table.RowCount() == SampleCount && std::ranges::adjacent_find(records, is_wrong) == records.end(),
                name);
    Figure(name, ratio, target);
}

void MeasureBesideOthers() {
    const auto prices = ColumnOf<double>([](const Sample& sample) { return sample.Price; });
    const auto names = ColumnOf<std::string>([](const Sample& sample) { return sample.NameUtf8; });
    const auto texts = ColumnOf<QString>([](const Sample& sample) { return sample.Name; });
    const Database database = SamplesInSqlite();
    SampleTable table({Price, Name});

    const Work refresh = table.SortedBy(Price);
    const auto sort_prices = [&] { std::ranges::sort(std::vector(prices)); };
    SortFigure("sort by a number, to std::sort of the bare column", table, Ratio(refresh, sort_prices), AtMost(0.5));
    const auto query_prices = [&] { Run(database.get(), "SELECT number FROM samples ORDER BY price"); };
    Figure("  times faster than SQLite", 1 / Ratio(refresh, query_prices), AtLeast(8));

    table.SortedBy(Name);
    const auto sort_names = [&] { std::ranges::sort(std::vector(names)); };
    SortFigure("sort by unique text, to std::sort", table, Ratio(refresh, sort_names), AtMost(0.15));
    const auto query_names = [&] { Run(database.get(), "SELECT number FROM samples ORDER BY name"); };
    Figure("  times faster than SQLite", 1 / Ratio(refresh, query_names), AtLeast(8));

    table.SetOptions(Option::AnsiSort);
    const auto sort_by_locale = [&] { std::ranges::sort(std::vector(texts), QCollator()); };
    SortFigure("  in the order of the language, to QCollator", table, Ratio(refresh, sort_by_locale), AtMost(0.4));
}

void MeasureBesideProxy() {
    SampleTable table({Amount, Price});
    const Work refresh = table.SortedBy(Price);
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
    CheckResult(table.RowCount() == proxy.rowCount(), "filter and sort");
    Figure("filter and sort, times faster than Qt's proxy model", 1 / Ratio(refresh, filter_and_sort), AtLeast(20));
}

void MeasureTexts(const char* name, Column column, Target target) {
    constexpr int Runs = 3;
    SampleTable table({column}), other({column});
    const auto texts =
        ColumnOf<std::string>([=](const Sample& one) { return ValueOf(one, column).ToString().toStdString(); });
    std::vector<std::vector<std::string>> copies(Runs, texts);
    const auto sort_next_copy = [&, next = copies.begin()]() mutable { std::ranges::sort(*next++); };
    const Work sort = table.SortedBy(column);
    SortFigure(name, table, Ratio(sort, sort_next_copy, Runs), target);
    other.SetOptions(Option::CaseInsensitive);
    SortFigure("  ignoring case, to minding it", other, Ratio(other.SortedBy(column), sort), AtMost(1.7));
}

void MeasureOtherKinds() {
    SampleTable numbers({Price}), table({Number, Exact, Anything}), of_source({Price}, 0);
    const Work by_number = numbers.SortedBy(Price);
    const auto beside_it = [&](const char* name, SampleTable& sorted, const Work& sort, double most) {
        SortFigure(name, sorted, Ratio(sort, by_number, 9), AtMost(most));
    };
    beside_it("sort what is in order, to our sort by a number", table, table.SortedBy(Number), 0.6);
    beside_it("  what is reversed", table, table.SortedBy(Number, Order::Descending), 0.6);
    PriceSource source;
    of_source.SetCustomDataSource(&source);
    beside_it("  a record source", of_source, of_source.SortedBy(Price), 4);
    beside_it("  a Variant column", table, table.SortedBy(Anything), 7);
    beside_it("  decimals", table, table.SortedBy(Exact), 20);
}

void MeasureValueList(const char* name, Column column, Target target) {
    SampleTable table({column});
    TqvFilterValueList list(table.Filter());
    const double ratio = Ratio([&] { table.Filter().LoadValues(list, column, true, false); }, table.SortedBy(column));
    std::set<QString> different;
    for (const Sample& sample : Samples())
        different.insert(ValueOf(sample, column).ToString());
    const auto values = std::span(list.Entries()).subspan(std::size_t(list.FirstValueIndex()));
    CheckResult(std::ranges::equal(values, different, {}, &TqvFilterValueItem::DisplayText), name);
    Figure(name, ratio, target);
}

}  // namespace

void MeasureSorting() {
    MeasureBesideOthers();
    MeasureBesideProxy();
    MeasureTexts("sort paths, to std::sort of the bare strings", Path, AtMost(0.4));
    MeasureTexts("sort Chinese names, to the same", Person, AtMost(0.25));
    MeasureOtherKinds();
    MeasureValueList("list 1,000 different values, to our sort of them", City, AtMost(2));
    MeasureValueList("  all different", Name, AtMost(12));
}

}  // namespace kwv
