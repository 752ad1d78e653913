// Ten thousand random steps beside a storage so plain that it can't be wrong: one map for each record.
#include "library/data/storage/data_storage.h"
#include "tests/support/longer_runs.h"

#include <gtest/gtest.h>

#include <random>

namespace kwv {

namespace {

using Row = std::map<const TqvValueDef*, Variant>;  // without the Nulls

class Model {
public:
    bool HasNoFields() const { return storage_.DefCount() == 0; }
    int Below(int count) { return int(random_() % unsigned(count)); }
    const TqvValueDef& AnyDef() { return storage_.Def(Below(storage_.DefCount())); }

    Variant AnyValue(const TqvValueType& type) {
        if (Below(4) == 0)
            return Variant::Null();
        if (type.IsTextType())
            return QString(Below(30), Below(10) ? u'x' : u'李');
        return Below(1000);
    }

    void AddField() {
        constexpr int StoredTypes = std::size(ValueTypes) - 1;  // all but objects
        storage_.AddDef(ValueTypes[Below(StoredTypes)]);
    }

    void RemoveField() {
        TqvValueDef& def = storage_.Def(Below(storage_.DefCount()));
        for (Row& row : records_)
            row.erase(&def);
        for (auto& [number, row] : internal_)
            row.erase(&def);
        storage_.RemoveDef(def);
    }

    void Insert() {
        const int at = Below(int(records_.size()) + 1);
        storage_.InsertRecordAt(at);
        records_.insert(records_.begin() + at, Row());
    }

    void Delete() {
        if (records_.empty())
            return;
        const int at = Below(int(records_.size()));
        storage_.DeleteRecord(at);
        records_.erase(records_.begin() + at);
    }

    void Resize() {
        const int count = Below(60);
        storage_.SetRecordCount(count);
        records_.resize(count);
    }

    void AddInternal() {
        const int number = storage_.AppendInternalRecord();
        int free = -1;
        while (internal_.contains(free))
            --free;
        EXPECT_EQ(number, free);
        internal_[number];
    }

    void DeleteInternal() {
        if (internal_.empty())
            return;
        const int number = internal_.begin()->first;
        storage_.DeleteRecord(number);
        internal_.erase(number);
    }

    void Store() {
        const bool to_internal = !internal_.empty() && Below(5) == 0;
        if (!to_internal && records_.empty())
            return;
        const int record = to_internal ? internal_.begin()->first : Below(int(records_.size()));
        const TqvValueDef& def = AnyDef();
        Variant value = AnyValue(def.Type);
        storage_.StoreValue(record, def, value);
        Row& row = to_internal ? internal_[record] : records_[record];
        row.erase(&def);
        ASSERT_TRUE(def.Type.CoerceValue(value));
        if (!value.IsNull())
            row[&def] = value;
    }

    void Reload() {
        std::vector<const TqvValueDef*> defs;
        for (int i = 0; i < storage_.DefCount(); ++i)
            defs.push_back(&storage_.Def(i));
        TMemoryStream stream;
        for (int record = 0; record < storage_.RecordCount(); ++record)
            storage_.SaveRecord(record, stream, defs);
        stream.SetPosition(0);
        storage_.LoadRecords(storage_.RecordCount(), stream, defs);
        EXPECT_EQ(stream.Left(), 0);
    }

    void CompareRow(int record, const Row& row) {
        for (int i = 0; i < storage_.DefCount(); ++i) {
            const TqvValueDef& def = storage_.Def(i);
            const auto value = row.find(&def);
            ASSERT_EQ(storage_.GetValue(record, def), value == row.end() ? Variant::Null() : value->second)
                << def.Type.ClassName << " of record " << record;
        }
    }

    void Compare() {
        ASSERT_EQ(storage_.RecordCount(), int(records_.size()));
        for (int record = 0; record < storage_.RecordCount(); ++record)
            ASSERT_NO_FATAL_FAILURE(CompareRow(record, records_[record]));
        for (const auto& [number, row] : internal_)
            ASSERT_NO_FATAL_FAILURE(CompareRow(number, row));
    }

private:
    std::mt19937 random_{WalkSeed(20)};
    TqvDataStorage storage_;
    std::vector<Row> records_;
    std::map<int, Row, std::greater<>> internal_;
};

}  // namespace

TEST(StorageModel, AgreesAfterEveryStep) {
    const struct {
        int Weight;
        void (Model::*Do)();
        // clang-format off
    } steps[] = {{2, &Model::AddField}, {2, &Model::RemoveField}, {10, &Model::Insert},        {10, &Model::Delete},
                 {1, &Model::Resize},   {2, &Model::AddInternal}, {2, &Model::DeleteInternal}, {1, &Model::Reload},
                 {70, &Model::Store}};
    // clang-format on
    std::vector<void (Model::*)()> choice;
    for (const auto& [weight, step] : steps)
        choice.insert(choice.end(), weight, step);

    Model model;
    for (int step = 0; step < 10'000; ++step) {
        if (model.HasNoFields())
            model.AddField();
        (model.*choice[model.Below(int(choice.size()))])();
        ASSERT_NO_FATAL_FAILURE(model.Compare()) << "step " << step;
    }
}

}  // namespace kwv
