#include "library/data/controller/details/data_details.h"
#include "tests/library/grid/view/plain_view.h"

namespace kwv {

class GridControl : public PlainViewTest {
protected:
    void ExpectShown(TPlainView& shown) {
        EXPECT_EQ(grid->ActiveView(), &shown);
        EXPECT_EQ(grid->FocusedView(), &shown);
        EXPECT_TRUE(shown.Site().Focused());
        EXPECT_EQ(shown.Site().BoundsRect(), grid->GetClientBounds());
        for (const TqvCustomGridView* const one : grid->Views())
            EXPECT_EQ(one->Site().Parent(), one == &shown ? grid : nullptr);
    }
};

// Its cells would be empty, without a word.
TEST(GridWithoutTheLibrary, NamesTheCallThatIsMissing) {
    try {
        const auto grid = MakeOwned<TqvGridControl>();
        ADD_FAILURE() << "it was made";
    } catch (const EInvalidOperation& error) {
        EXPECT_TRUE(error.Message().contains(u"StartLibrary()"_s)) << error.Message().toStdString();
    }
}

TEST_F(GridControl, TheActiveLevelsViewHasTheAreaAndTheKeys) {
    TPlainView& second = AddView(grid->Levels());
    TPlainView& third = AddView(grid->Levels());
    Show();
    grid->SetFocus();
    ExpectShown(view);

    grid->SetBounds(0, 0, 150, 90);
    second.Level()->SetActive(true);
    ExpectShown(second);
    third.SetFocused(true);
    ExpectShown(third);
    third.Level()->SetVisible(false);
    ExpectShown(view);
    third.SetFocused(true);
    third.Level()->SetActive(true);
    ExpectShown(view);
    Release(view.Level());
    ExpectShown(second);

    second.Level()->SetVisible(false);
    EXPECT_EQ(grid->ActiveLevel(), nullptr);
    EXPECT_EQ(grid->FocusedView(), nullptr);
    EXPECT_TRUE(grid->Focused());
    third.Level()->SetVisible(true);
    ExpectShown(third);
}

TEST_F(GridControl, ReleasingTheFocusedViewShowsAnother) {
    TPlainView& second = AddView(grid->Levels());
    Show();
    grid->SetFocus();
    Release(&view);
    ExpectShown(second);
    EXPECT_EQ(grid->Levels().Item(0).GridView(), nullptr);
}

TEST_F(GridControl, TheFirstViewIsShownOnWhicheverLevelItStands) {
    TqvGridLevel& second = grid->Levels().Add();
    Show();
    grid->SetFocus();
    view.Level()->SetGridView(nullptr);
    EXPECT_EQ(grid->FocusedView(), nullptr);
    second.SetGridView(&view);
    ExpectShown(view);
    EXPECT_TRUE(second.Active());
}

TEST_F(GridControl, AViewThatRefusesToBeLeftStays) {
    TPlainView& second = AddView(grid->Levels());
    Show();
    grid->SetFocus();
    view.OnLeaving = [] { throw EAbort(); };
    EXPECT_THROW(second.SetFocused(true), EAbort);
    EXPECT_THROW(second.Level()->SetActive(true), EAbort);
    EXPECT_THROW(view.Level()->SetVisible(false), EAbort);
    ExpectShown(view);
}

TEST_F(GridControl, TabStopsInItOnce) {
    TWitness* const other = Add("other", 0, 120);
    Show();
    other->SetFocus();
    for (const QString& key : {u"Tab"_s, u"Shift+Tab"_s}) {
        hand.Key(key);
        EXPECT_TRUE(view.Site().Focused());
        hand.Key(key);
        EXPECT_TRUE(other->Focused());
    }
    grid->SetTabStop(false);
    hand.Key(u"Tab"_s);
    EXPECT_TRUE(other->Focused());
}

TEST_F(GridControl, RelationsFollowTheLevelsBelowAView) {
    TqvGridLevel& top = *view.Level();
    TPlainView &orders = AddView(top), &notes = AddView(top);
    const auto patterns = [](const TPlainView& master) {
        std::vector<const TPersistent*> owners;
        const TqvCustomDataRelationList& relations = master.DataController().Details().Relations;
        for (int index = 0; index < relations.Count(); ++index)
            owners.push_back(relations[index].Pattern() ? relations[index].Pattern()->GetOwner() : nullptr);
        return owners;
    };
    using ::testing::ElementsAre;
    EXPECT_TRUE(view.IsMaster() && orders.IsPattern() && !orders.IsVisible() && !view.IsPattern());

    orders.Level()->SetIndex(99);
    EXPECT_THAT(patterns(view), ElementsAre(&notes, &orders));
    notes.Level()->SetVisible(false);
    EXPECT_THAT(patterns(view), ElementsAre(nullptr, &orders));

    top.SetGridView(&notes);
    EXPECT_THAT(patterns(view), ElementsAre());
    EXPECT_THAT(patterns(notes), ElementsAre(nullptr, &orders));
    EXPECT_EQ(grid->FocusedView(), &notes);
    EXPECT_THROW(orders.Level()->AddItem(top), EComponentError);
}

TEST_F(GridControl, TakesItsLevelsAndViewsAlong) {
    const WeakLink<TqvCustomGridView> detail(AddView(*view.Level()));
    const WeakLink<TqvGridLevel> level(detail->Level());
    Show();
    Release(grid);
    EXPECT_FALSE(detail || level);
    EXPECT_THAT(form->Components(), ::testing::IsEmpty());
}

}  // namespace kwv
