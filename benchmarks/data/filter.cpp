// Filters beside SQLite and beside each other, and the search by typing.
#include "benchmarks/data/measures.h"
#include "benchmarks/data/sample_table.h"
#include "benchmarks/data/sqlite.h"
#include "benchmarks/support/figures.h"
#include "library/data/controller/filtering/data_filter.h"
#include "library/data/controller/incremental_search.h"

#include <QSet>

namespace kwv {

namespace {

using Kind = TqvFilterOperatorKind;
using Fits = std::function<bool(const Sample&)>;

class FilteredTable : public SampleTable {
public:
    explicit FilteredTable(std::initializer_list<Column> filled) : SampleTable(filled) { Filter().SetActive(true); }

    void Add(Column column, Kind kind, const Variant& value) {
        Filter().AddCondition(nullptr, GetItem(column), kind, value, {});
    }
    void Ask(Column column, Kind kind, const Variant& value) {
        Filter().ClearConditions();
        Add(column, kind, value);
    }
    Work Filtering() {
        return [this] { Refresh(); };
    }

    // Prints the figure, when the table shows just the samples that fit.
    void Show(const char* name, double ratio, Target target, const Fits& fits) const {
        std::vector<int> expected;
        for (const Sample& sample : Samples())
            if (fits(sample))
                expected.push_back(sample.Number);
        CheckResult(!expected.empty() && FilteredRecords() == expected, name);
        Figure(name, ratio, target);
    }
    void Measure(const char* name, const Work& yardstick, double most, const Fits& fits) {
        Show(name, Ratio(Filtering(), yardstick, 11), AtMost(most), fits);
    }
};

void MeasureNumbers() {
    const Database database = SamplesInSqlite();
    FilteredTable two({Amount, Price}), table({Note, Money, Account, IsOpen, Weight});
    const auto times_faster = [&](FilteredTable& filtered, const char* sql) {
        return 1 / Ratio(filtered.Filtering(), [&] { Run(database.get(), sql); });
    };
    two.Add(Amount, Kind::Less, 500);
    two.Add(Price, Kind::Greater, 5000);
    two.Show("filter by two numbers, times faster than SQLite",
             times_faster(two, "SELECT number FROM samples WHERE amount < 500 AND price > 5000"), AtLeast(5),
             [](const Sample& one) { return one.Amount < 500 && one.Price > 5000; });
    table.Ask(Note, Kind::Like, u"%gate 7%");
    table.Show("  by a text that a column contains",
               times_faster(table, "SELECT number FROM samples WHERE note LIKE '%gate 7%'"), AtLeast(3),
               [](const Sample& one) { return one.Note.contains(u"gate 7"); });

    table.Ask(Money, Kind::Greater, 5000);
    table.Measure("filter by money, to our filter by two numbers", two.Filtering(), 1.5,
                  [](const Sample& one) { return one.Price > 5000; });
    table.Ask(Account, Kind::Less, 1'500'000'000);
    table.Measure("  by a number of 64 bits", two.Filtering(), 1.5,
                  [](const Sample& one) { return one.Account < 1'500'000'000; });
    table.Ask(IsOpen, Kind::Equal, true);
    table.Measure("  by a Boolean", two.Filtering(), 1.5, [](const Sample& one) { return one.IsOpen; });
    table.Ask(Weight, Kind::NotEqual, Variant::Null());
    table.Measure("  by what isn't blank", two.Filtering(), 1.5, [](const Sample& one) { return one.HasWeight; });
}

void MeasureTexts() {
    FilteredTable paths({Path}), table({Path, Person});
    paths.Add(Path, Kind::Like, u"%Invoice 77%");
    const Work contains = paths.Filtering();

    const QString person = Samples()[0].Person;
    table.Ask(Person, Kind::Equal, person);
    table.Measure("filter by a Chinese name, to our \"contains\" in paths", contains, 0.3,
                  [&](const Sample& one) { return one.Person == person; });

    QSet<QString> ticked;
    for (std::size_t i = 0; ticked.size() < 100; ++i)
        ticked += Samples()[i].Person;
    const auto is_ticked = [&](const Sample& one) { return ticked.contains(one.Person); };
    table.Ask(Person, Kind::InList, Variant::Array(ticked.begin(), ticked.end()));
    table.Measure("  by one of 100", contains, 0.9, is_ticked);
    {
        const Updating update(table.Filter());
        table.Filter().ClearConditions();
        table.Filter().Root().SetGroupOperator(TqvFilterGroupOperator::Or);
        for (const QString& one : ticked)
            table.Add(Person, Kind::Equal, one);
    }
    table.Measure("  by 100 ticked ones, each a condition", contains, 0.9, is_ticked);

    table.Ask(Path, Kind::Like, u"%Invoice 7_7%");
    table.Measure("  by a pattern with _ in paths", contains, 2,
                  [](const Sample& one) { return IsLike(one.Path, u"%Invoice 7_7%"); });
    table.Ask(Path, Kind::Like, u"%invoice 77%");
    table.Filter().SetOptions(TqvFilterCriteriaOption::CaseInsensitive);
    table.Measure("  by \"contains\" ignoring case", contains, 2,
                  [](const Sample& one) { return one.Path.contains(u"Invoice 77"); });

    table.Filter().ClearConditions();
    table.SortedBy(Person);
    const auto search = [&](const char* name, Column column, const QString& text, const QString& further) {
        const auto fail = [&] { CheckResult(!table.Search().Locate(column, text + further), name); };
        CheckResult(table.Search().Locate(column, text), name);
        Figure(name, Ratio(fail, contains, 11), AtMost(1));
    };
    search("a key of the search without a match, in names", Person, person, u"q"_s);
    search("  deep in paths", Path, Samples()[0].Path.left(45).toLower(), u"?"_s);
}

}  // namespace

void MeasureFilters() {
    MeasureNumbers();
    MeasureTexts();
}

}  // namespace kwv
