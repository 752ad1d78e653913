// Groups and summaries, and what a single change costs beside working out everything anew.
#include "benchmarks/data/measures.h"
#include "benchmarks/data/sample_table.h"
#include "benchmarks/data/sqlite.h"
#include "benchmarks/support/figures.h"
#include "library/data/controller/summaries/data_summary.h"

namespace kwv {

namespace {

using Kind = TqvSummaryKind;

// The records, the groups and all summaries, as one list.
Variant::Array ViewOf(SampleTable& table) {
    Variant::Array view(table.FilteredRecords().begin(), table.FilteredRecords().end());
    for (int i = 0; i < table.Groups().Count(); ++i)
        view.insert(view.end(), {table.Groups()[i].First, table.Groups()[i].Summaries});
    for (int i = 0; i < table.Summary().FooterSummaryItems().Count(); ++i)
        view.push_back(table.Summary().GetFooterSummaryValue(i));
    return view;
}

// The change is made once more at the end, and has to leave what a full recalculation does.
void MeasureChange(const char* name, SampleTable& table, const Work& change, double most, const Work& prepare = [] {}) {
    const auto refresh = [&] { table.Refresh(); };
    std::vector<double> ratios;
    for (int run = 0; run < 7; ++run) {
        prepare();
        ratios.push_back(Ratio(change, refresh, 1));
    }
    prepare();
    change();
    const Variant::Array view = ViewOf(table);
    refresh();
    CheckResult(view == ViewOf(table), name);
    std::ranges::sort(ratios);
    Figure(name, ratios[ratios.size() / 2], AtMost(most));
}

void MeasureGroups() {
    const Database database = SamplesInSqlite();
    SampleTable table({Amount, Price, Name, Note, Person});
    TqvDataSummaryItems &of_groups = table.Summary().DefaultGroupSummaryItems(),
                        &footer = table.Summary().FooterSummaryItems();
    for (const Kind kind : {Kind::Sum, Kind::Min, Kind::Max, Kind::Count, Kind::Average})
        of_groups.AddItemFor(table.GetItem(Price), TqvSummaryPosition::Group, kind);
    table.ChangeGroupIndex(Amount, 0);
    const auto query = [&] {
        Run(database.get(),
            "SELECT amount, sum(price), min(price), max(price), count(price), avg(price) FROM samples GROUP BY amount");
    };
    CheckResult(table.RowCount() == 1000, "1,000 groups");
    Figure("1,000 groups, five summaries, times faster than SQLite", 1 / Ratio([&] { table.Refresh(); }, query),
           AtLeast(8));

    table.SortedBy(Name);
    footer.AddItemFor(table.GetItem(Price), TqvSummaryPosition::Footer, Kind::Sum);
    int count = 0;
    const auto edit = [&](Column column, int scale = 1) {
        return [&, column, scale] { table.SetValue(SampleCount / 2, column, ++count % 2 * scale + 7); };
    };
    MeasureChange("one edited cell: its group, to a full recalculation", table, edit(Amount), 0.05);
    MeasureChange("  its sum", table, edit(Price), 0.05);
    MeasureChange("  of a column that nothing depends on", table, edit(Note), 0.001);
    of_groups[0].SetSorted(true);
    MeasureChange("  with the groups in the order of their sums", table, edit(Price, 10'000'000), 0.15);
    of_groups[0].SetSorted(false);
    TqvDataSummaryItem& last_name = footer.AddItemFor(table.GetItem(Person), TqvSummaryPosition::Footer, Kind::Max);
    MeasureChange("  with the maximum of a text column", table, edit(Person), 0.15);
    footer.Delete(last_name.Index());

    const Work insert = [&] { table.Insert(); }, cancel = [&] { table.Cancel(); };
    table.ChangeFocusedRecordIndex(SampleCount / 3);
    MeasureChange("insert one record, to a full recalculation", table, insert, 0.2, cancel);
    MeasureChange("  cancel it", table, cancel, 0.2, insert);
    MeasureChange("  delete one", table, [&] { table.DeleteFocused(); }, 0.2);
    CheckResult(table.RecordCount() == SampleCount - 8, "delete one");
}

// As live data comes. Sorting all records would also take its buffers anew from the system each time.
void MeasureBatches() {
    SampleTable table({Amount, Price});
    table.SortedBy(Price);
    int count = 0;
    const auto change_some = [&] {
        const Updating update(table);
        for (int value = 0; value < 20; ++value) {
            ++count;
            table.SetValue(count * 7919 % SampleCount, Price, count);
        }
    };
    MeasureChange("20 values of a sorted column at once, to a full recalculation", table, change_some, 0.2);
    table.ChangeGroupIndex(Amount, 0);
    MeasureChange("  in 1,000 groups", table, change_some, 0.2);
}

void MeasureFilling() {
    SampleTable summed({Amount}), plain({Amount});
    summed.Summary().FooterSummaryItems().AddItemFor(summed.GetItem(Amount), TqvSummaryPosition::Footer, Kind::Sum);
    const auto fill = [](SampleTable& table) {
        return [&table] {
            const Updating update(table);
            for (int record = 0; record < SampleCount; ++record)
                table.SetValue(record, Amount, 2);
        };
    };
    const double ratio = Ratio(fill(summed), fill(plain));
    CheckResult(summed.Summary().GetFooterSummaryValue(0) == Variant(2 * SampleCount), "fill");
    Figure("fill a column that is summed up, to one that isn't", ratio, AtMost(2));
}

void MeasureSelecting() {
    SampleTable table({Price});
    table.SetMultiSelect(true);
    const auto select = [&] {
        table.SetSelectionAnchor(SampleCount - 100'000);
        table.SelectFromAnchor(SampleCount - 1, false);
        table.SelectAll();
        CheckResult(table.GetSelectedCount() == SampleCount, "select all");
    };
    SampleTable numbers({Price});
    Figure("select 100,000 rows, then all, to our sort by a number", Ratio(select, numbers.SortedBy(Price)),
           AtMost(0.1));
}

// Were it quadratic, ten times the records would take a hundred times as long.
void MeasureDeletingOfSource() {
    const auto delete_half = [](int count) {
        return [count] {
            SampleSource source(count);
            SampleTable table({Price}, 0);
            table.SetCustomDataSource(&source);
            table.SetMultiSelect(true);
            table.SetSelectionAnchor(0);
            table.SelectFromAnchor(count / 2 - 1, false);
            table.DeleteSelection();
            CheckResult(table.RowCount() == count / 2 && table.GetValue(0, Number) == Variant(count / 2),
                        "delete of a source");
        };
    };
    Figure("delete 500,000 of a source, to 50,000", Ratio(delete_half(SampleCount), delete_half(SampleCount / 10)),
           AtMost(20));
}

}  // namespace

void MeasureChanges() {
    MeasureGroups();
    MeasureBatches();
    MeasureFilling();
    MeasureSelecting();
    MeasureDeletingOfSource();
}

}  // namespace kwv
