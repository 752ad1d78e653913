// Records that an application keeps in a list. They are numbered from 100 on.
#pragma once

#include "library/data/controller/table/record_source.h"

#include <algorithm>

namespace kwv {

class ListSource : public TqvCustomRecordSource {
public:
    struct Entry {
        int Number;
        std::vector<Variant> Values;
    };
    std::vector<Entry> All;
    bool Inserts = true;  // otherwise new ones come last

    explicit ListSource(int items) : items_(items) {}

    std::vector<int> LoadRecords(const TqvCustomDataController&) override {
        std::vector<int> numbers;
        std::ranges::transform(All, std::back_inserter(numbers), &Entry::Number);
        return numbers;
    }
    int AppendSourceRecord(const TqvCustomDataController&) override { return Make(All.end()); }
    bool CanInsert() const override { return Inserts; }
    int InsertRecord(const TqvCustomDataController&, int before) override { return Make(Find(before)); }
    void DeleteSourceRecord(int record) override {
        All.erase(Find(record));
        RecordsChanged();
    }
    Variant GetValue(int record, int item) override { return Find(record)->Values[std::size_t(item)]; }
    void SetValue(int record, int item, const Variant& value) override {
        Find(record)->Values[std::size_t(item)] = value;
    }

private:
    std::vector<Entry>::iterator Find(int record) { return std::ranges::find(All, record, &Entry::Number); }
    int Make(std::vector<Entry>::iterator place) {
        All.insert(place, {next_, std::vector<Variant>(std::size_t(items_), Variant::Null())});
        RecordsChanged();  // for other tables
        return next_++;
    }

    const int items_;
    int next_ = 100;
};

// A source in grid mode. Its window begins at First.
template <class Source>
class InWindow : public Source {
public:
    using Source::Source;
    int First = 0;

    bool IsGridMode() const override { return true; }
    bool IsCursorAtFirst(const TqvCustomDataController&) const override { return First == 0; }
    bool IsCursorAtEnd(const TqvCustomDataController&) const override { return First >= LastStart(); }
    void CursorFirst(const TqvCustomDataController&) override { First = 0; }
    void CursorLast(const TqvCustomDataController&) override { First = LastStart(); }
    int CursorMoveBy(const TqvCustomDataController&, int distance) override {
        const int before = First;
        First = std::clamp(First + distance, 0, LastStart());
        return First - before;
    }

protected:
    virtual int LastStart() const = 0;  // where the window begins that ends with the last record
};

}  // namespace kwv
