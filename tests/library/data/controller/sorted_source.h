// Records that stand in the order of their first values, which are also their IDs. The source sorts them whenever it
// takes a value.
#pragma once

#include "library/data/controller/table/record_source.h"
#include "library/data/storage/gap_list.h"

#include <algorithm>

namespace kwv {

class SortedSource : public TqvCustomRecordSource {
public:
    std::vector<std::vector<QString>> All;

    std::vector<int> LoadRecords(const TqvCustomDataController&) override {
        return GapList::Ascending(int(All.size())).All();
    }
    bool HasRecordIDs() const override { return true; }
    Variant GetRecordID(int place) override { return All.at(std::size_t(place))[0]; }
    Variant GetValue(int place, int item) override { return All.at(std::size_t(place)).at(std::size_t(item)); }
    void SetValue(int place, int item, const Variant& value) override {
        All.at(std::size_t(place)).at(std::size_t(item)) = value.ToString();
        std::ranges::sort(All);
        RecordsChanged();
    }
    int AppendSourceRecord(const TqvCustomDataController&) override {
        All.emplace_back(All.at(0).size());
        return int(All.size()) - 1;
    }
    void DeleteSourceRecord(int place) override { All.erase(All.begin() + place); }
};

}  // namespace kwv
