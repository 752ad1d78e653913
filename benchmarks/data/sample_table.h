// The samples in a data controller, with someone who listens, as a grid does. Refresh() does all the work anew: filter,
// sort, group, sum up, report.
#pragma once

#include "benchmarks/data/samples.h"
#include "library/data/controller/data_controller.h"

namespace kwv {

enum Column { Number, Amount, Account, Price, Weight, IsOpen, Name, City, Note, Person, Path, Money, Exact, Anything };

Variant ValueOf(const Sample& sample, Column column);

class SampleTable : public TqvDataController {
public:
    // All columns are items, but only these have values.
    explicit SampleTable(std::initializer_list<Column> filled, int count = SampleCount);

    TPersistent* GetItem(int item) const override { return const_cast<TPersistent*>(&items_[item]); }
    bool ShowsStoredText(int) const override { return true; }
    bool CanSelectEveryRow() const override { return true; }

    // Sorts by this column alone, and answers the work of doing that again.
    std::function<void()> SortedBy(Column column, TqvDataSortOrder order = TqvDataSortOrder::Ascending);

private:
    TPersistent items_[Anything + 1];
    int reports_ = 0;
};

// The first samples, as records that an application keeps. It takes no changes, but lets records be deleted.
class SampleSource : public TqvCustomRecordSource {
public:
    explicit SampleSource(int count) : count_(count) {}

    std::vector<int> LoadRecords(const TqvCustomDataController&) override { return GapList::Ascending(count_).All(); }
    int AppendSourceRecord(const TqvCustomDataController&) override { throw EAbort(); }
    void DeleteSourceRecord(int) override {}
    Variant GetValue(int record, int item) override { return ValueOf(Samples()[std::size_t(record)], Column(item)); }
    void SetValue(int, int, const Variant&) override { throw EAbort(); }

private:
    int count_;
};

// Ends the program when a line's work came out wrong: its figure would mean nothing.
void CheckResult(bool is_right, const char* line);

}  // namespace kwv
