#include "tests/library/grid/customize/customizing_grid.h"

namespace kwv {
namespace {

class PopupOnSmallScreen : public TqvGridColumnsCustomizationPopup {
public:
    using TqvGridColumnsCustomizationPopup::TqvGridColumnsCustomizationPopup;
    TRect WorkArea;

    TPoint CalculatePosition() override {
        const TPoint at = TqvGridColumnsCustomizationPopup::CalculatePosition();
        return {std::max(std::min(at.X, WorkArea.Right - Width()), WorkArea.Left), at.Y};
    }

protected:
    TRect GetWorkArea() const override { return WorkArea; }
};

class QuickCustomization : public CustomizingGrid {
protected:
    // An entry without a tick stands in brackets.
    std::string Entries() const {
        QStringList texts;
        for (int index = 0; Checks().HasItem(index); ++index)
            texts << (Checks().Items()[index].Checked() ? u"%1"_s : u"(%1)"_s).arg(Checks().Items()[index].Text());
        return texts.join(u' ').toStdString();
    }
    void AddColumnsUpTo(int count, const QString& caption = u"Column %1"_s) {
        const Updating update(*view);
        while (view->ColumnCount() < count)
            AddColumn(caption.arg(view->ColumnCount()));
    }
    static bool HasBar(const TqvCheckListBox& list, ScrollBarKind kind) {
        return list.InnerCheckListBox().Strip(kind).Visible;
    }
};

TEST_F(QuickCustomization, ATickShowsOrHidesAColumnAndThePopupStays) {
    AddColumn("Secret").SetVisibleForCustomization(false);
    OpenPopup();
    EXPECT_EQ(HitAt(5, InHeader).Code, TqvGridHitCode::IndicatorHeader);
    EXPECT_EQ(InView(Popup()).TopLeft(), (TPoint{0, 48}));
    EXPECT_EQ(Entries(), "Name City Qty");

    Tick(1);
    EXPECT_EQ(Columns(), "Name Qty Secret");
    EXPECT_EQ(TakeLog(), Log{"moved City"});
    ASSERT_TRUE(Popup().IsOpen());
    EXPECT_EQ(HitAt(5, InHeader).Cell.Get(), Popup().PopupOwner());

    hand.Key(u"Esc"_s);
    EXPECT_FALSE(Popup().IsOpen());
    EXPECT_TRUE(Site().Focused());
    OpenPopup();
    EXPECT_EQ(Entries(), "Name (City) Qty");
    hand.Key(u"Down"_s);
    hand.Key(u"Down"_s);
    hand.Type(u" "_s);
    EXPECT_EQ(Columns(), "Name City Qty Secret");

    Click(5, InHeader);
    EXPECT_FALSE(Popup().IsOpen());
}

TEST_F(QuickCustomization, ADragMovesAColumnBeforeOrBehindAnother) {
    OpenPopup();
    const int low = Checks().ItemHeight() - 2;
    const QImage plain = Checks().Picture();
    Carry(OnCaption(0, 5), OnCaption(2, 2));
    EXPECT_EQ(Popup().DropIndex(), 2);
    EXPECT_EQ(PixelOf(Checks().Picture(), 4, Checks().ItemRect(2).Top), clLime) << "an arrow";
    MoveTo(OnCaption(2, low));
    hand.Release();
    EXPECT_EQ(Columns(), "City Qty Name");
    EXPECT_EQ(Entries(), "City Qty Name");
    EXPECT_EQ(Checks().ItemIndex(), 2);
    EXPECT_EQ(Popup().DropIndex(), std::nullopt);

    Drag(OnCaption(2, 5), OnCaption(1, 2));
    EXPECT_EQ(Columns(), "City Name Qty");
    Drag(OnCaption(2, 5), {300, InRows});
    EXPECT_EQ(TakeLog(), Log(2, "moved Name"));

    Popup().CloseUp();
    Customize().SetColumnsQuickCustomizationReordering(TqvGridQuickCustomizationReordering::Disabled);
    OpenPopup();
    Drag(OnCaption(0, 5), OnCaption(2, low));
    Tick(1);
    EXPECT_EQ(Columns(), "City Qty");
}

TEST_F(QuickCustomization, ALongListScrollsOrGetsColumns) {
    AddColumnsUpTo(25);
    Customize().SetColumnsQuickCustomizationMaxDropDownCount(10);
    OpenPopup();
    EXPECT_EQ(Checks().Height(), 10 * Checks().ItemHeight());
    EXPECT_TRUE(HasBar(Checks(), ScrollBarKind::Vertical));
    Popup().CloseUp();

    Customize().SetColumnsQuickCustomizationMaxDropDownCount(0);
    AddColumnsUpTo(200);
    auto& popup = *Create<PopupOnSmallScreen>(&Site(), *view);
    const TqvCheckListBox& list = popup.CheckListBox();
    popup.AnchorBounds = {0, 32, 12, 48};
    for (const TRect& screen : {TRect{0, 0, 800, 600}, TRect{0, 0, 400, 300}}) {
        popup.WorkArea = screen;
        popup.ShowPopup();
        EXPECT_GT(list.Columns(), 1);
        EXPECT_EQ(popup.BoundsRect().Intersected(screen), popup.BoundsRect());
        EXPECT_EQ(HasBar(list, ScrollBarKind::Horizontal), screen.Right == 400);
        popup.CloseUp();
    }
    popup.WorkArea = {0, 0, 800, 20};
    popup.ShowPopup();
    EXPECT_LT(list.Height(), 3 * list.ItemHeight());
}

TEST_F(QuickCustomization, NearAnEdgeItsColumnsScrollUnderADrag) {
    AddColumnsUpTo(200, u"Column %1 "_s + QString(60, u'x'));
    OpenPopup();
    ASSERT_TRUE(HasBar(Checks(), ScrollBarKind::Horizontal));
    Carry(OnCaption(0, 5), Site().ScreenToClient(Checks().ClientToScreen({Checks().Width() - 5, 2})));
    const int before = Popup().DropIndex().value_or(-1);
    Clock::Advance(399);
    EXPECT_EQ(Checks().TopIndex(), 0);
    Clock::Advance(1);
    const int rows = Checks().TopIndex();
    EXPECT_GT(rows, 1);
    EXPECT_EQ(Popup().DropIndex(), before + rows);
    hand.Release();
    EXPECT_EQ(name->Index(), before + rows - 1);
}

}  // namespace
}  // namespace kwv
