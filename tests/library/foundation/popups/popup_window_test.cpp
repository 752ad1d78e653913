// Where a popup opens, how large it is, and what it looks like. The windows that show a drag.
#include "library/foundation/popups/drag_images.h"
#include "tests/platform/windows/witness.h"
#include "tests/support/picture.h"

#include <QGuiApplication>

namespace kwv {

using enum TqvPopupPlacement;

namespace {

class PopupWindow : public WindowTest {
protected:
    // An area 400 wide and 300 high at the lower right end of the screen: the tests' screen may be larger.
    TRect OnScreen(const TRect& rect) const {
        const TRect work = Desk::Get().WorkArea({0, 0});
        return rect.MovedBy(work.Right - 400, work.Bottom - 300);
    }
    Owned<TqvPopupWindow> popup = MakeOwned<TqvPopupWindow>();
};

class TShrinking : public TqvPopupWindow {
public:
    using TqvPopupWindow::TqvPopupWindow;
    bool AdjustsSizeToDesktop() const override { return true; }
};

}  // namespace

TEST_F(PopupWindow, OpensWhereThereIsRoom) {
    const struct {
        const char* What;
        TRect Anchor;
        TqvPopupPlacement Horz, Vert;
        Qt::Orientation Direction;
        TPoint At;
    } rows[] = {
        {"below", {50, 150, 100, 160}, Start, End, Qt::Vertical, {50, 160}},
        {"no room below", {50, 250, 100, 260}, Start, End, Qt::Vertical, {50, 190}},
        {"in line with the right end", {150, 150, 200, 160}, End, End, Qt::Vertical, {130, 160}},
        {"centred above", {150, 150, 200, 160}, Center, Start, Qt::Vertical, {140, 90}},
        {"beyond the right edge", {375, 150, 395, 160}, Start, End, Qt::Vertical, {330, 160}},
        {"to the right", {150, 150, 200, 160}, End, Start, Qt::Horizontal, {200, 150}},
        {"no room to the right", {300, 275, 350, 285}, End, Start, Qt::Horizontal, {230, 240}},
    };
    popup->SetBounds(0, 0, 70, 60);
    for (const auto& row : rows) {
        popup->AnchorBounds = OnScreen(row.Anchor);
        popup->HorzPlacement = row.Horz;
        popup->VertPlacement = row.Vert;
        popup->OpenDirection = row.Direction;
        const TRect expected = OnScreen({row.At.X, row.At.Y, 0, 0});
        EXPECT_EQ(popup->CalculatePosition(), expected.TopLeft()) << row.What;
    }
}

TEST_F(PopupWindow, StaysInsideTheWorkAreaWhenNeitherSideHasRoom) {
    const TRect work = Desk::Get().WorkArea({0, 0});
    const int height = work.Height();
    popup->SetBounds(0, 0, work.Width() + 50, height - 100);
    popup->AnchorBounds = {work.Left + 100, work.Top + 90, work.Left + 200, work.Top + 110};
    EXPECT_EQ(popup->CalculatePosition(), (TPoint{work.Left, work.Top + 100})) << "it is shifted up";

    const auto shrinking = MakeOwned<TShrinking>();
    shrinking->SetBounds(popup->BoundsRect());
    shrinking->AnchorBounds = popup->AnchorBounds;
    EXPECT_EQ(shrinking->CalculatePosition(), (TPoint{work.Left, work.Top + 110})) << "it will have to shrink";
}

TEST_F(PopupWindow, StaysOnTheScreenOfItsAnchor) {
    if (QGuiApplication::screens().size() < 2)
        GTEST_SKIP() << "needs a second screen to the right";
    const TRect work = Desk::Get().WorkArea({0, 0});
    popup->SetBounds(0, 0, 70, 60);
    popup->AnchorBounds = {work.Right - 50, 10, work.Right, 20};
    popup->HorzPlacement = End;
    EXPECT_EQ(popup->CalculatePosition(), (TPoint{work.Right - 70, 20}));
}

TEST_F(PopupWindow, IsAsLargeAsItsChildrenHoweverOftenItIsMeasured) {
    const auto add = [&](const TRect& place) {
        auto* const control = Create<TWitness>(popup.get(), QString(), log);
        control->SetParent(popup.get());
        control->SetBounds(place);
        return control;
    };
    const TWitness* const first = add({0, 0, 80, 20});
    popup->FrameStyle = TqvPopupFrameStyle::DoubleRaised;
    popup->FrameGap = 1;
    for (int round = 0; round < 3; ++round)
        popup->CalculateSize();
    EXPECT_EQ(popup->ClientRect(), (TRect{0, 0, 86, 26}));
    EXPECT_EQ(first->BoundsRect(), (TRect{3, 3, 83, 23}));

    const TWitness* const second = add({0, 20, 40, 40});
    popup->FrameStyle = TqvPopupFrameStyle::Line;
    popup->CalculateSize();
    EXPECT_EQ(first->BoundsRect(), (TRect{2, 2, 82, 22}));
    EXPECT_EQ(second->BoundsRect(), (TRect{2, 22, 42, 42}));
    EXPECT_EQ(popup->ClientRect(), (TRect{0, 0, 84, 44}));
}

TEST_F(PopupWindow, HasAFrame) {
    constexpr std::pair<TqvPopupFrameStyle, const char*> rows[] = {
        {TqvPopupFrameStyle::None, "\nFFFFFF\nFFFFFF\nFFFFFF\nFFFFFF\nFFFFFF\n"},
        {TqvPopupFrameStyle::Line, "\nKKKKKK\nKFFFFK\nKFFFFK\nKFFFFK\nKKKKKK\n"},
        {TqvPopupFrameStyle::Raised, "\nHHHHHS\nHFFFFS\nHFFFFS\nHFFFFS\nSSSSSS\n"},
        {TqvPopupFrameStyle::DoubleRaised, "\nLLLLLD\nLHHHSD\nLHFFSD\nLSSSSD\nDDDDDD\n"},
    };
    popup->SetBounds(100, 100, 6, 5);
    popup->Show();
    for (const auto& [style, picture] : rows) {
        popup->FrameStyle = style;
        popup->Invalidate();
        EXPECT_EQ(Letters(popup->Picture()), picture);
    }
}

TEST_F(PopupWindow, ClosesWhenAnotherWindowBecomesActive) {
    const TWitness* const a = Add("a", 10, 10);
    Show();
    popup->AnchorControl = a;
    popup->AnchorBounds = a->ClientRect();
    for (const bool by_click : {true, false}) {
        popup->Popup();
        Settle();
        EXPECT_TRUE(popup->Active());
        EXPECT_EQ(popup->BoundsRect().TopLeft(), a->ClientToScreen({0, 20}));
        if (by_click)
            hand.Click(*a, 5, 5);
        else
            Desk::Get().DeactivateApplication();
        EXPECT_FALSE(popup->Visible()) << by_click;
    }
}

// --- drags

TEST_F(PopupWindow, DragImagesHangAtTheMouse) {
    Add("a", 10, 10);
    Show();
    const auto image = MakeOwned<TqvDragImage>();
    image->Init({20, 30, 26, 33}, {22, 31});
    image->BitmapCanvas().FillRect({0, 0, 6, 3}, clBtnShadow);
    image->BitmapCanvas().SetPixel(0, 0, clBlack);
    image->MoveTo({200, 200});
    image->Show();
    EXPECT_EQ(image->BoundsRect(), (TRect{198, 199, 204, 202}));
    EXPECT_EQ(Letters(image->Picture()), "\nKSSSSS\nSSSSSS\nSSSSSS\n");
    EXPECT_EQ(image->ImageBitmap().Width(), image->Picture().width()) << "it is as sharp as the screen";
    EXPECT_TRUE(form->Active());
    EXPECT_TRUE(image->UsesAlphaBlending());
}

TEST_F(PopupWindow, ASizeFrameIsHollowWhereThereIsRoom) {
    const auto frame = MakeOwned<TqvSizeFrame>(3);
    frame->SetFrameBounds({10, 10, 50, 40});
    EXPECT_EQ(frame->Shape(), QRegion(0, 0, 40, 30) - QRegion(3, 3, 34, 24));
    EXPECT_EQ(frame->BoundsRect(), (TRect{10, 10, 50, 40}));
    frame->SetFrameBounds({10, 10, 16, 50});
    EXPECT_FALSE(frame->HasShape());
}

TEST(DragArrow, StaysInsideItsClipRectangle) {
    constexpr TRect area{300, 20, 340, 40}, clip{0, 0, 200, 100};
    const std::pair<TqvArrowPlace, TRect> rows[] = {
        {TqvArrowPlace::Left, {190, 15, 199, 26}},
        {TqvArrowPlace::Above, {194, 11, 205, 20}},
        {TqvArrowPlace::Right, {199, 15, 208, 26}},
        {TqvArrowPlace::Below, {194, 40, 205, 49}},
    };
    for (const auto& [place, bounds] : rows)
        EXPECT_EQ(CalculateDragAndDropArrowBounds(area, clip, place), bounds) << int(place);
    EXPECT_EQ(CalculateDragAndDropArrowBounds(area, {}, TqvArrowPlace::Left), (TRect{291, 15, 300, 26}));
}

TEST_F(PopupWindow, ArrowsPointAtTheAreaAndHaveNoBackground) {
    const std::pair<TqvArrowPlace, const char*> rows[] = {
        {TqvArrowPlace::Left, R"(
...K.....
...KK....
...KGK...
KKKKGGK..
KGGGGGGK.
KGGGGGGGK
KGGGGGGK.
KKKKGGK..
...KGK...
...KK....
...K.....
)"},
        {TqvArrowPlace::Below, R"(
.....K.....
....KGK....
...KGGGK...
..KGGGGGK..
.KGGGGGGGK.
KKKKGGGKKKK
...KGGGK...
...KGGGK...
...KKKKK...
)"},
    };
    Show();
    const auto arrow = MakeOwned<TqvDragAndDropArrow>();
    for (const auto& [place, picture] : rows) {
        arrow->Init(form.get(), {50, 50, 60, 60}, {}, place);
        arrow->Show();
        Settle();
        EXPECT_EQ(Letters(arrow->Picture(), {{clFuchsia, '.'}, {clBlack, 'K'}, {clLime, 'G'}}), picture);
        EXPECT_FALSE(arrow->Widget()->mask().contains(QPoint(0, 0)));
        EXPECT_TRUE(arrow->Widget()->mask().contains(QPoint(5, 5)));
    }
}

}  // namespace kwv
