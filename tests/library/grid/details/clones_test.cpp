// What passes between a pattern and its clones, and what doesn't.
#include "library/data/controller/details/data_details.h"
#include "library/data/controller/filtering/data_filter.h"
#include "library/data/controller/summaries/data_summary.h"
#include "library/data/controller/table/record_source.h"
#include "library/editors/text/text_edit_properties.h"
#include "library/grid/columns/column_summary.h"
#include "library/grid/details/synchronization.h"
#include "library/grid/details/view_repository.h"
#include "library/grid/navigator/navigator_buttons.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/preview.h"
#include "library/grid/styles/table_view_styles.h"
#include "platform/objects/object_text.h"
#include "tests/library/grid/details/sample_details.h"

namespace kwv {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

class Clones : public SampleDetails {
protected:
    Clones() {
        Fill(Detail(An), 2);
        Expand(Li);
        Expand(An);
    }

    std::array<int, 3> Widths() {
        return {orders->Column(0).Width(), Detail(Li).Column(0).Width(), Detail(An).Column(0).Width()};
    }
};

TEST_F(Clones, ShareWidthsAndSortingButNoRecords) {
    hand.Drag(Detail(Li).Site(), {79, 8}, {139, 8});
    EXPECT_THAT(Widths(), ElementsAre(140, 140, 140));
    hand.Click(Detail(An).Site(), 160, 8);
    EXPECT_EQ(RowsOf(Detail(Li)), "cba");
    EXPECT_EQ(RowsOf(Detail(An)), "ba");
    EXPECT_EQ(orders->Column(1).SortOrder(), TqvDataSortOrder::Ascending);
    EXPECT_EQ(orders->DataController().RecordCount(), 0);

    orders->SetSynchronization(false);
    Detail(Li).Column(0).SetWidth(60);
    EXPECT_THAT(Widths(), ElementsAre(140, 60, 140));
    orders->SetSynchronization(true);
    EXPECT_THAT(Widths(), ElementsAre(140, 140, 140));

    view->SetSynchronization(false);
    Detail(Li).SetSynchronization(false);
    EXPECT_TRUE(view->Synchronization() && Detail(Li).Synchronization());
}

TEST_F(Clones, KeepTheirRecordsWhenOtherLevelsChange) {
    TqvGridLevel& notes = *AddLevel(*view->Level(), u"&Notes"_s).Level();
    TqvGridLevel* lines = nullptr;
    const std::function<void()> changes[] = {
        [&] { notes.SetVisible(false); },
        [&] { notes.SetVisible(true); },
        [&] { notes.SetIndex(0); },
        [&] { lines = AddLevel(*orders->Level(), u"&Lines"_s).Level(); },
        [&] { Fill(DetailOf(Detail(Li, 1), 2), 2); },
        [&] { view->Level()->Add().SetIndex(0); },
        [&] { Release(&notes); },
        [&] { Release(lines); },
    };
    for (std::size_t step = 0; step < std::size(changes); ++step) {
        changes[step]();
        Settle();
        ASSERT_TRUE(view->Details().IsExpanded(Li) && view->Details().IsExpanded(An)) << step;
        EXPECT_EQ(RowsOf(Detail(Li, orders->Level()->Index())), "abc") << step;
        EXPECT_EQ(Detail(Li, orders->Level()->Index()).IsMaster(), step >= 3 && step < 7) << step;
        EXPECT_TRUE(Detail(Li, orders->Level()->Index()).IsVisible()) << step;
    }
}

TEST_F(Clones, ApplyWhatTheyTakeOverToTheirOwnColumns) {
    TqvGridTableView &li = Detail(Li), &an = Detail(An);
    li.Column(1).Summary().SetFooterKind(TqvSummaryKind::Sum);
    li.Column(1).SetIndex(0);
    li.DataController().Filter().AddCondition(nullptr, &li.Column(0), TqvFilterOperatorKind::Less, 9, u"9"_s);
    li.DataController().Filter().SetActive(true);
    EXPECT_EQ(RowsOf(an), "b");
    EXPECT_EQ(an.DataController().Summary().GetFooterSummaryValue(0).ToString(), u"8"_s);

    TqvGridColumn& remark = orders->CreateColumn();
    orders->Preview().SetColumn(&remark);
    remark.SetPropertiesClass(&TqvTextEditProperties::Info());
    remark.Properties()->SetReadOnly(true);
    EXPECT_EQ(an.Preview().Column(), &an.Column(2));
    EXPECT_TRUE(an.Column(2).Properties()->ReadOnly());
    Release(&an.Column(2));
    EXPECT_EQ(orders->ColumnCount() + li.ColumnCount(), 4);
    EXPECT_EQ(RowsOf(li), "bc");
}

TEST_F(Clones, KeepTheirOwnFocusAndOpenGroups) {
    orders->Column(0).SetGroupIndex(0);
    Detail(An).ViewData().GetRecord(1).SetExpanded(true);
    Detail(An).DataController().ChangeFocusedRowIndex(2);
    Detail(Li).Column(1).SetWidth(90);
    Detail(Li).DataController().AppendNewRecord();
    EXPECT_EQ(RowsOf(Detail(An)), "abb");
    EXPECT_EQ(Detail(An).Controller().FocusedRowIndex(), 2);
}

TEST_F(Clones, CatchUpWhenTheyComeIntoView) {
    FillTo(100);
    TqvGridTableView& far = Detail(90);
    Expand(90);
    orders->Column(0).SetWidth(50);
    EXPECT_EQ(far.Column(0).Width(), 80);
    far.DataController().AppendNewRecord();
    EXPECT_THAT(Widths(), ElementsAre(50, 50, 50));
    Controller().SetTopRowIndex(88);
    EXPECT_EQ(far.Column(0).Width(), 50);

    Controller().SetTopRowIndex(0);
    orders->OptionsBehavior().SetPostponedSynchronization(false);
    orders->Column(0).SetWidth(70);
    EXPECT_EQ(far.Column(0).Width(), 70);
}

// Records are written with the columns in their places. A person has moved these in a detail that is in view.
TEST_F(Clones, OutOfViewAreWrittenAndFilledLikeTheOthers) {
    GridDetails& details = view->Details();
    details.Collapse(An, Recurse::No);
    Detail(Li).Column(1).SetIndex(0);
    TMemoryStream stream;
    details.FindView(An, 0)->DataController().WriteRecordsToStream(stream);
    stream.SetPosition(0);
    Detail(Bo).DataController().ReadRecordsFromStream(stream);
    EXPECT_EQ(RowsOf(Detail(Bo)), "ab");

    Detail(Li).Column(1).SetIndex(0);
    Data().OnDetailExpanding = [](TqvCustomDataController& data, int record, bool&) {
        auto& detail = *data.GetDetailDataController(*data.Details().FindLinkObject(record, 0));
        detail.SetValue(0, 0, u"z"_s);
    };
    Expand(An);
    EXPECT_EQ(RowsOf(Detail(An)), "zb");
}

TEST_F(Clones, GetHandlersThatAreSetAfterTheyWereMade) {
    orders->Column(0).SetPropertiesClass(&TqvTextEditProperties::Info());
    TqvGridTableView &li = Detail(Li), &an = Detail(An);
    std::set<std::string> fired;
    const auto noting = [&](const char* event) { return [&fired, event](auto&&...) { fired.insert(event); }; };

    orders->DataController().OnRecordChanged = noting("record");
    an.DataController().SetValue(0, 1, 5);
    EXPECT_THAT(std::exchange(fired, {}), ElementsAre("record"));
    orders->OnCanFocusRecord = noting("focus");
    an.Controller().SetFocusedRowIndex(1);
    EXPECT_THAT(std::exchange(fired, {}), ElementsAre("focus"));

    orders->Column(0).OnCustomDrawCell = noting("draw");
    orders->Styles().OnGetContentStyle = noting("style");
    orders->Column(0).Properties()->OnChange = noting("editor");
    li.Column(0).SetWidth(90);  // its older handlers must not go back to the pattern with that
    hand.Type(u"x"_s);
    EXPECT_THAT(fired, ::testing::IsSupersetOf({"draw", "editor", "style"}));

    orders->Column(0).OnCustomDrawCell = nullptr;
    fired.clear();
    li.Site().Invalidate();
    Settle();
    EXPECT_FALSE(fired.contains("draw"));
}

TEST_F(Clones, CostNoMoreLayoutsWithHandlersThanWithout) {
    int layouts[] = {0, 0};
    for (const bool has_handlers : {false, true}) {
        Release(grid);
        MakeSample();
        orders = &AddLevel(*view->Level(), u"&Orders"_s);
        if (has_handlers) {
            orders->DataController().Summary().OnAfterSummary = [](auto&&...) {};
            orders->OnGetCellHeight = [](auto&&...) {};
        }
        Settle();
        grid->OnLayoutChanged = [&](auto&&...) { ++layouts[has_handlers]; };
        for (const int person : {Li, An, Bo, Cy, Di})
            Expand(person);
    }
    EXPECT_EQ(layouts[true], layouts[false]);
}

TEST_F(Clones, PassOnTheHandlersThatAreSetOnOneOfThem) {
    TqvGridTableView &li = Detail(Li), &an = Detail(An);
    orders->Column(0).SetPropertiesClass(&TqvTextEditProperties::Info());
    std::set<std::string> fired;
    const auto noting = [&](const char* event) { return [&fired, event](auto&&...) { fired.insert(event); }; };
    li.OnKeyDown = noting("key");
    li.Column(0).OnCustomDrawCell = noting("draw");
    li.Column(0).Properties()->OnChange = noting("editor");
    li.Column(0).SetTag(7);
    li.Styles().OnGetHeaderStyle = noting("style");
    li.NavigatorButtons().First().OnClick = noting("button");
    li.DataController().OnAfterPost = noting("post");
    li.DataController().Filter().OnChanged = noting("filter");
    li.DataController().Filter().OnGetValueList = noting("values");
    li.DataController().Summary().OnAfterSummary = noting("summary");
    Settle();

    for (TqvGridTableView* const each : {&li, orders, &an}) {
        EXPECT_TRUE(each->OnKeyDown && each->Column(0).OnCustomDrawCell && each->Column(0).Properties()->OnChange);
        EXPECT_TRUE(each->Styles().OnGetHeaderStyle && each->NavigatorButtons().First().OnClick);
        EXPECT_TRUE(each->DataController().OnAfterPost && each->DataController().Summary().OnAfterSummary);
        EXPECT_TRUE(each->DataController().Filter().OnChanged && each->DataController().Filter().OnGetValueList);
        EXPECT_EQ(each->Column(0).Tag(), 7);
    }
    hand.Click(an.Site(), 10, 30);
    hand.Type(u"x"_s);
    hand.Key(u"Return"_s);
    hand.Key(u"Down"_s);
    EXPECT_THAT(fired, ::testing::IsSupersetOf({"draw", "editor", "key", "post", "style"}));

    an.OnKeyDown = nullptr;
    EXPECT_FALSE(li.OnKeyDown);
}

TEST_F(Clones, AreMadeOfThePatternThatTheLevelChooses) {
    struct OwnView : TqvGridTableView {
        using TqvGridTableView::TqvGridTableView;
    };
    auto* const repository = Create<TqvGridViewRepository>(form.get());
    TqvGridTableView& special = repository->CreateView<OwnView>();
    SetUpDetail(special);
    orders->Level()->OnGetGridView = [&](TqvGridLevel&, TqvCustomGridRecord* master, TqvCustomGridView*& pattern) {
        pattern = master->RecordIndex() == Bo ? &special : nullptr;
    };
    EXPECT_NE(dynamic_cast<OwnView*>(&Detail(Bo)), nullptr);
    EXPECT_EQ(view->Details().View(Cy, 0), nullptr);
    Detail(Bo).Column(0).SetWidth(33);
    EXPECT_EQ(special.Column(0).Width(), 33);
    EXPECT_THAT(Widths(), ElementsAre(80, 80, 80));

    TqvGridLevel& without_view = view->Level()->Add();
    EXPECT_EQ(view->Details().View(Bo, 1), nullptr);
    without_view.OnGetGridView = orders->Level()->OnGetGridView;
    EXPECT_EQ(&Detail(Bo, 1).PatternGridView(), &special);

    const WeakLink<TqvGridTableView> kept(special);
    repository->AddView(*orders);
    grid->Levels().Add().SetGridView(orders);
    Release(grid);
    ASSERT_TRUE(kept);
    EXPECT_TRUE(special.Clones().empty());
    EXPECT_EQ(repository->Count(), 2);
    Release(repository);
    EXPECT_FALSE(kept);
}

// Each master record has two, which are called by its number and the next one.
struct TwoForEach : TqvCustomRecordSource {
    std::vector<int> LoadRecords(const TqvCustomDataController& detail) override {
        Loaded.push_back(detail.Details().GetMasterRecordIndex());
        return {Loaded.back(), Loaded.back() + 1};
    }
    Variant GetValue(int record, int item) override {
        Read.push_back(record);
        return item == 0 ? Variant(QString::number(record)) : record;
    }
    void SetValue(int record, int, const Variant&) override { Written.push_back(record); }
    int AppendSourceRecord(const TqvCustomDataController&) override { return 0; }
    void DeleteSourceRecord(int) override {}
    std::vector<int> Loaded, Read, Written;
};

TEST_F(Clones, AreMadeOnlyForRowsThatShowThemAndLoadFromThePatternsSource) {
    TwoForEach source;
    FillTo(1000);
    orders->DataController().SetCustomDataSource(&source);
    Expand(Bo);
    EXPECT_EQ(RowsOf(Detail(Bo)), "23");

    view->Details().Expand(500, Recurse::No);
    FocusAfterEach("PgDown", 3);
    EXPECT_THAT(source.Loaded, ElementsAre(Bo));
    EXPECT_EQ(orders->Clones().size(), 3u);
}

// Their records have gone with that of the master, and the source may have given their numbers to others.
TEST_F(Clones, ReadAndWriteNothingMoreWhenTheirMasterIsDeleted) {
    TwoForEach source;
    orders->DataController().SetCustomDataSource(&source);
    orders->DataController().Filter().AddCondition(nullptr, &orders->Column(1), TqvFilterOperatorKind::Less, 9, u"9"_s);
    orders->DataController().Filter().SetActive(true);
    for (const bool is_typing : {false, true}) {
        SCOPED_TRACE(is_typing);
        view->Details().Expand(Bo, Recurse::No);
        TqvGridTableView& detail = Detail(Bo);  // before the layout that is due
        Settle();
        EXPECT_TRUE(detail.Site().IsWindowVisible());

        detail.Controller().SetFocusedRowIndex(1);
        detail.Column(0).SetFocused(true);
        hand.Type(u"x"_s);
        detail.StoreTyping();
        if (is_typing)
            hand.Type(u"y"_s);
        ASSERT_TRUE(detail.Column(0).Editing());
        source.Read.clear();
        Data().DeleteRecordAt(Bo);
        Settle();
        EXPECT_THAT(std::exchange(source.Written, {}), ElementsAre(Bo + 1));
        EXPECT_THAT(source.Read, IsEmpty());
    }
    orders->DataController().SetCustomDataSource(nullptr);
}

// The members of a window of Qt's end before its widgets.
TEST_F(Clones, AreEmptyWhenTheirSourceHasEnded) {
    {
        TwoForEach source;
        orders->DataController().SetCustomDataSource(&source);
        view->Details().Collapse(Li, Recurse::No);
        Expand(Bo);
        Expand(Cy);
        EXPECT_EQ(RowsOf(Detail(Bo)) + RowsOf(Detail(Cy)), "2334");
        Detail(Bo).DataController().GotoFirst();
    }
    EXPECT_EQ(RowsOf(Detail(Bo)) + RowsOf(Detail(Cy)), "");
}

TEST_F(Clones, StayOutOfTheStoredForm) {
    auto* const repository = Create<TqvGridViewRepository>(form.get());
    repository->SetName(u"Views"_s);
    repository->CreateView<TqvGridTableView>().SetName(u"Spare"_s);
    view->SetName(u"People"_s);
    orders->SetName(u"Orders"_s);
    orders->SetSynchronization(false);
    view->Level()->Options().SetDetailTabsPosition(TqvGridDetailTabsPosition::Left);
    view->Level()->Options().SetDetailFrameWidth(0);
    grid->Levels().Options().SetDetailFrameWidth(1);
    grid->LevelTabs().SetImageBorder(3);
    const QString text = WriteComponent(*form);
    EXPECT_EQ(text.count(u"TqvGridTableView"_s), 3);

    const Owned<TForm> copy = MakeOwned<TForm>();
    ReadComponent(text, *copy);
    EXPECT_EQ(WriteComponent(*copy).toStdString(), text.toStdString());
    auto& people = dynamic_cast<TqvGridTableView&>(*copy->FindComponent(u"People"_s));
    EXPECT_FALSE(DetailOf(people, Li).Synchronization());
    EXPECT_EQ(DetailOf(people, Li).ColumnCount(), 2);
    EXPECT_EQ(people.Level()->Options().DetailFrameWidth(), 0);
    EXPECT_EQ(people.Control()->Levels().Options().DetailFrameWidth(), 1);
}

}  // namespace
}  // namespace kwv
