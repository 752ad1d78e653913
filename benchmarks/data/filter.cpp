#include "benchmarks/data/filter.h"

#include "benchmarks/data/sample_reader.h"
#include "benchmarks/data/sqlite.h"
#include "benchmarks/support/figures.h"
#include "library/data/controller/data_controller.h"
#include "library/data/controller/filtering/data_filter.h"

namespace kwv {

namespace {

using Kind = TqvFilterOperatorKind;
enum Columns { Amount = 1, Price = 3, Note = 9 };

class SampleTable : public TqvDataController {
public:
    SampleTable() : TqvDataController(nullptr) {
        for (std::size_t column = 0; column < std::size(SampleColumns); ++column)
            AddItem(&items_[column]).SetValueType(SampleColumns[column]);
        SampleReader reader;
        LoadRecords(SampleCount, reader);
        Filter().SetActive(true);
    }

    TPersistent* GetItem(int item) const override { return const_cast<TPersistent*>(&items_[item]); }

private:
    TPersistent items_[std::size(SampleColumns)];
};

}  // namespace

void MeasureFilters() {
    const Database database = SamplesInSqlite();
    SampleTable table;
    const auto add = [&](Columns column, Kind kind, const Variant& value) {
        table.Filter().AddCondition(nullptr, table.GetItem(column), kind, value, {});
    };
    const auto times_faster = [&](const char* sql) {
        return 1 / Ratio([&] { table.Refresh(); }, [&] { Run(database.get(), sql); });
    };

    add(Amount, Kind::Less, 500);
    add(Price, Kind::Greater, 5000);
    Figure("filter by two numbers, times faster than SQLite",
           times_faster("SELECT number FROM samples WHERE amount < 500 AND price > 5000"), AtLeast(5));

    table.Filter().ClearConditions();
    add(Note, Kind::Like, Variant::Text(QStringLiteral("%gate 7%")));
    Figure("  by a text that a column contains", times_faster("SELECT number FROM samples WHERE note LIKE '%gate 7%'"),
           AtLeast(3));
}

}  // namespace kwv
