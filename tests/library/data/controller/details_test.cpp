// Details of records: other tables below the records of a table, each like its pattern.
#include "library/data/controller/details/data_details.h"
#include "tests/library/data/controller/list_source.h"
#include "tests/library/data/controller/sample_controller.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

// What a detail level of a grid is: it knows the pattern and makes the tables below the records.
struct Level : TPersistent {
    int Made = 0;
    Event<> OnMake;
};

class MasterTable : public SampleController {
public:
    MasterTable() : SampleController({&TqvIntegerValueType}) {}
    bool ReleasesHidden = false;
    bool ReleasesDetailsOnCollapseAll() const override { return ReleasesHidden; }

    Owned<TComponent> CreateDetailLinkObject(TqvCustomDataRelation& relation, int record) override;
    TqvCustomDataController* GetDetailDataController(TComponent& link) const override;
};

struct DetailView : TComponent {
    using TComponent::TComponent;
    MasterTable Table;
};

Owned<TComponent> MasterTable::CreateDetailLinkObject(TqvCustomDataRelation& relation, int record) {
    auto& level = dynamic_cast<Level&>(*relation.Item);
    ++level.Made;
    Owned<DetailView> view = MakeOwned<DetailView>();
    DataDetails& details = view->Table.Details();
    details.SetMasterRelation(&relation, record);
    details.Relations.AssignRelations(details.PatternController().Details().Relations);
    if (const auto event = std::exchange(level.OnMake, nullptr))
        event();
    return view;
}

TqvCustomDataController* MasterTable::GetDetailDataController(TComponent& link) const {
    return &dynamic_cast<DetailView&>(link).Table;
}

struct RecordDetails : testing::Test {
    Level Orders, Letters, Lines;  // below customers, and below orders
    MasterTable OrderPattern, LetterPattern, LinePattern;
    std::unique_ptr<MasterTable> Table = std::make_unique<MasterTable>();
    DataDetails& Details = Table->Details();

    RecordDetails() {
        for (auto [level, pattern] : {std::pair(&Orders, &OrderPattern), std::pair(&Letters, &LetterPattern)})
            pattern->Details().SetPatternRelation(&Details.Relations.AddRelation(level), true);
        LinePattern.Details().SetPatternRelation(&OrderPattern.Details().Relations.AddRelation(&Lines), true);
        Table->SetRecordCount(10);
        Table->Reported.clear();
    }

    MasterTable& Below(MasterTable& master, int record, int relation = 0) {
        return dynamic_cast<DetailView&>(*master.Details().GetDetailLinkObject(record, relation)).Table;
    }
};

}  // namespace

TEST_F(RecordDetails, OpenAndCloseWithTheirEvents) {
    QStringList heard;
    bool allows = false;
    Table->OnDetailExpanding = [&](TqvCustomDataController&, int, bool& allow) { allow = allows; };
    Table->OnDetailExpanded = [&](TqvCustomDataController&, int record) { heard << u"+%1"_s.arg(record); };
    Table->OnDetailCollapsed = [&](TqvCustomDataController&, int record) { heard << u"-%1"_s.arg(record); };

    EXPECT_FALSE(Details.ChangeDetailExpanding(3, true));
    EXPECT_FALSE(Details.IsDetailExpanded(3));
    allows = true;
    EXPECT_TRUE(Details.ChangeDetailExpanding(3, true));
    EXPECT_TRUE(Details.ChangeDetailExpanding(3, true));  // it is already
    EXPECT_TRUE(Details.IsDetailExpanded(3));
    EXPECT_EQ(Table->ReportsOf<TqvLayoutChangedInfo>().size(), 1u);
    EXPECT_TRUE(Details.ChangeDetailExpanding(3, false));
    EXPECT_EQ(heard, QStringList({u"+3"_s, u"-3"_s}));

    Details.ChangeDetailExpanding(4, true);
    Details.CollapseDetails();
    EXPECT_FALSE(Details.IsDetailExpanded(4));
    EXPECT_THROW(Details.IsDetailExpanded(10), EqvInvalidDataControllerOperation);
}

TEST_F(RecordDetails, ShowTheFirstKindThatHasAPattern) {
    EXPECT_EQ(Details.GetActiveRelationIndex(0), 0);
    Details.ChangeActiveRelationIndex(0, 1);
    EXPECT_EQ(Details.GetActiveRelationIndex(0), 1);
    OrderPattern.Details().SetPatternRelation(nullptr, true);
    EXPECT_EQ(Details.GetActiveRelationIndex(0), 1);
    LetterPattern.Details().SetPatternRelation(nullptr, true);
    EXPECT_EQ(Details.GetActiveRelationIndex(0), -1);
    EXPECT_FALSE(Details.ChangeDetailExpanding(0, true));
    EXPECT_EQ(Details.GetDetailLinkObject(0, 0), nullptr);
    EXPECT_EQ(Orders.Made, 0);
}

TEST_F(RecordDetails, FollowTheirRecords) {
    const MasterTable &second = Below(*Table, 2), &last = Below(*Table, 9);
    EXPECT_EQ(&Below(*Table, 2), &second);
    EXPECT_EQ(Orders.Made, 2);
    Details.ChangeDetailExpanding(9, true);
    Table->DeleteRecordAt(3);
    EXPECT_EQ(second.Details().GetMasterRecordIndex(), 2);
    EXPECT_EQ(last.Details().GetMasterRecordIndex(), 8);
    Table->InsertNewRecord(0);
    EXPECT_EQ(second.Details().GetMasterRecordIndex(), 3);
    EXPECT_EQ(last.Details().GetMasterRecordIndex(), 9);
    EXPECT_TRUE(Details.IsDetailExpanded(9));
    EXPECT_EQ(Details.FindLinkObject(2, 0), nullptr);

    Table->DeleteRecordAt(9);
    Table->AppendNewRecord();
    EXPECT_FALSE(Details.HasDetailLinkObject(9));
    EXPECT_FALSE(Details.IsDetailExpanded(9));
}

TEST_F(RecordDetails, MayGoWhenAllAreCollapsed) {
    for (const bool releases : {false, true}) {
        Table->ReleasesHidden = releases;
        Below(*Table, 2);
        Details.CollapseDetails();
        EXPECT_EQ(Details.HasDetailLinkObject(2), !releases);
    }
}

TEST_F(RecordDetails, AreLikeTheirPatternAtAnyDepth) {
    MasterTable& order = Below(*Table, 5);
    EXPECT_EQ(&order.Details().PatternController(), &OrderPattern);
    EXPECT_FALSE(order.Details().IsPattern());
    EXPECT_TRUE(OrderPattern.Details().IsPattern());
    EXPECT_FALSE(Details.HasDetailChildren(5, 0));
    order.SetRecordCount(3);
    EXPECT_TRUE(Details.HasDetailChildren(5, 0));
    EXPECT_FALSE(Details.HasDetailChildren(5, 1));

    MasterTable& line = Below(order, 2);
    EXPECT_EQ(&line.Details().PatternController(), &LinePattern);
    EXPECT_EQ(line.Details().GetMasterRecordIndex(), 2);
    EXPECT_EQ(&line.Details().GetMasterRelation()->GetMasterDataController(), &order);

    Details.ResetDetails(&Lines);  // those below stay, what is below them is made anew
    EXPECT_EQ(&Below(*Table, 5), &order);
    EXPECT_FALSE(order.Details().HasDetailLinkObject(2));
}

TEST_F(RecordDetails, StayWhenOtherKindsComeGoAndMove) {
    MasterTable &order = Below(*Table, 5), &letter = Below(*Table, 5, 1);
    order.SetRecordCount(3);
    const MasterTable& line = Below(order, 0);
    Details.ChangeDetailExpanding(5, true);
    Level others;
    MasterTable other_pattern;
    const std::function<void()> changes[] = {
        [&] { Details.Relations.MoveRelation(0, 1); },
        [&] { other_pattern.Details().SetPatternRelation(&Details.Relations.AddRelation(&others), true); },
        [&] { Details.Relations.MoveRelation(2, 0); },
        [&] { OrderPattern.Details().Relations.AddRelation(&others); },
        [&] { OrderPattern.Details().Relations.MoveRelation(1, 0); },
        [&] { Details.Relations.RemoveRelation(*Details.Relations.FindByItem(&others)); },
    };
    for (const auto& change : changes) {
        change();
        const int at = Details.Relations.FindByItem(&Orders)->Index();
        EXPECT_TRUE(Details.IsDetailExpanded(5) && Details.GetActiveRelationIndex(5) == at);
        EXPECT_EQ(&Below(*Table, 5, at), &order);
        EXPECT_EQ(&Below(*Table, 5, Details.Relations.FindByItem(&Letters)->Index()), &letter);
        EXPECT_EQ(&Below(order, 0, order.Details().Relations.FindByItem(&Lines)->Index()), &line);
    }
    EXPECT_EQ(order.Details().Relations.Count(), 2);

    OrderPattern.Details().SetPatternRelation(nullptr, true);  // what is shown goes, and no letter takes its place
    EXPECT_FALSE(Details.IsDetailExpanded(5));
    EXPECT_EQ(Details.FindLinkObject(5, Details.Relations.FindByItem(&Orders)->Index()), nullptr);
    EXPECT_EQ(&Below(*Table, 5, Details.Relations.FindByItem(&Letters)->Index()), &letter);
}

TEST_F(RecordDetails, SurviveHandlersThatTakeTheRecordAway) {
    Orders.OnMake = [this] { Table->DeleteRecordAt(4); };
    EXPECT_EQ(Below(*Table, 4).Details().GetMasterRecordIndex(), 4);  // of the record that has come in its place
    EXPECT_EQ(Orders.Made, 2);
    Orders.OnMake = [this] { Table->SetRecordCount(5); };
    EXPECT_EQ(Details.GetDetailLinkObject(7, 0), nullptr);

    Table->OnDetailExpanding = [this](TqvCustomDataController&, int record, bool&) { Table->DeleteRecordAt(record); };
    EXPECT_FALSE(Details.ChangeDetailExpanding(1, true));
    Table->OnDetailExpanding = [this](TqvCustomDataController&, int, bool&) { Table.reset(); };
    EXPECT_FALSE(Details.ChangeDetailExpanding(1, true));
}

TEST_F(RecordDetails, EndWithTheirTable) {
    Below(*Table, 1);
    Table.reset();
    EXPECT_EQ(OrderPattern.Details().GetMasterRelation(), nullptr);
    OrderPattern.Details().Relations.AddRelation(&Letters);
}

namespace {

// Persons that are known by their IDs, in a list. Below each stand those whose ID begins with his.
struct Families : TqvCustomRecordSource {
    std::vector<int> All{1, 2, 3, 21, 22, 31, 211};

    std::vector<int> LoadRecords(const TqvCustomDataController& table) override {
        const TqvCustomDataController* const master = table.Details().GetMasterDataController();
        const int above = master ? master->GetRecordID(table.Details().GetMasterRecordIndex()).ToInt() : 0;
        std::vector<int> places;
        for (int place = 0; place < int(All.size()); ++place)
            if (All[std::size_t(place)] / 10 == above)
                places.push_back(place);
        return places;
    }
    Variant GetValue(int place, int) override { return All.at(std::size_t(place)); }
    void SetValue(int, int, const Variant&) override {}
    bool CanInsert() const override { return true; }
    int InsertRecord(const TqvCustomDataController&, int before) override {
        All.insert(All.begin() + before, 4);
        RecordsChanged();
        return before;
    }
    int AppendSourceRecord(const TqvCustomDataController& table) override {
        return InsertRecord(table, int(All.size()));
    }
    void DeleteSourceRecord(int place) override {
        All.erase(All.begin() + place);
        RecordsChanged();
    }
    bool HasRecordIDs() const override { return true; }
    Variant GetRecordID(int place) override { return All.at(std::size_t(place)); }
};

}  // namespace

// The source tells all tables of a change before the one that has asked for it knows the new places.
TEST_F(RecordDetails, StayBelowTheirRecordsWhileASourceMovesThose) {
    Families source;
    for (MasterTable* const table : {Table.get(), &OrderPattern, &LinePattern})
        table->SetCustomDataSource(&source);
    const auto ids = [](const MasterTable& table) {
        QStringList found;
        for (int record = 0; record < table.RecordCount(); ++record)
            found += table.GetDisplayText(record, 0);
        return found.join(u' ');
    };
    MasterTable& second = Below(*Table, 1);
    const MasterTable& third = Below(*Table, 2);
    const MasterTable& last = Below(second, 0);
    const auto expect_families = [&] {
        EXPECT_EQ(ids(second), u"21 22"_s);
        EXPECT_EQ(ids(third), u"31"_s);
        EXPECT_EQ(ids(last), u"211"_s);
    };
    expect_families();
    Table->DeleteRecordAt(0);
    expect_families();
    Table->InsertNewRecord(1);
    expect_families();

    Below(*Table, 1);
    MasterTable late;  // what shows the details may end later than their record
    late.Details().SetMasterRelation(&Details.Relations[0], 1);
    const Updating update(*Table);
    Table->DeleteRecordAt(1);
    Table->InsertNewRecord(0);
    source.RecordsChanged();
    expect_families();
    EXPECT_TRUE(late.Details().HasLostMaster());
    EXPECT_EQ(ids(late), u""_s);
}

// Whether a record has details may cost its source a question to a database.
TEST(RecordDetailsOfASource, AreAskedForOnceAndFollowTheirRecords) {
    struct Counting : ListSource {
        using ListSource::ListSource;
        int Questions = 0;
        bool HasDetailRecords(int number, int) override {
            ++Questions;
            return number % 2;
        }
    } source(1);
    SampleController table({&TqvIntegerValueType});
    table.SetCustomDataSource(&source);
    const auto records_with_details = [&] {
        std::string records;
        for (int record = 0; record < table.RecordCount(); ++record)
            records += table.Details().HasDetailChildren(record, 0) ? 'x' : '-';
        return records;
    };
    for (int count = 0; count < 3; ++count)
        table.AppendNewRecord();
    for (int look = 0; look < 3; ++look)
        EXPECT_EQ(records_with_details(), "-x-");
    EXPECT_EQ(source.Questions, 3);
    table.InsertNewRecord(0);
    EXPECT_EQ(records_with_details(), "x-x-");
    EXPECT_EQ(source.Questions, 4);
    source.RecordChanged(101);
    EXPECT_EQ(records_with_details(), "x-x-");
    EXPECT_EQ(source.Questions, 5);
    source.RecordsChanged();
    EXPECT_EQ(records_with_details(), "x-x-");
    EXPECT_EQ(source.Questions, 9);
}

}  // namespace kwv
