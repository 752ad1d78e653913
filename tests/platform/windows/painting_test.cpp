#include "tests/platform/windows/witness.h"
#include "tests/support/longer_runs.h"
#include "tests/support/picture.h"

#include <QGuiApplication>
#include <QScreen>
#include <random>

namespace kwv {

namespace {

class Painting : public WindowTest {};

// Cells with numbers over a scrolled model. No pixel depends on anything but the model and the place.
class TCells : public TCustomControl {
public:
    using TCustomControl::TCustomControl;

    int Across = 0, Down = 0;  // scrolled by
    std::vector<int> Values = std::vector<int>(2000);

    TRect Data() const { return ClientRect().Inflated(-7, -9); }
    TRect Cell(int index) const {
        return TRect{0, 0, 33, 17}.MovedBy(7 + index % 40 * 33 - Across, 9 + index / 40 * 17 - Down);
    }
    void ChangeCell(int index, int value) {
        Values[std::size_t(index)] = value;
        InvalidateRect(Cell(index).Intersected(Data()));
    }
    void Scroll(int dx, int dy) {
        Across -= dx;
        Down -= dy;
        ScrollWindow(dx, dy, Data());
    }

protected:
    void Paint(TCanvas& canvas) override {
        canvas.FillRect(ClientRect(), clTeal);
        canvas.IntersectClip(Data());
        canvas.FillRect(Data(), clWhite);
        for (int i = 0; i < int(Values.size()); ++i) {
            const TRect cell = Cell(i);
            if (!canvas.IsVisible(cell))
                continue;
            canvas.FillRect({cell.Left, cell.Top, cell.Right - 1, cell.Bottom - 1}, TColor(Values[std::size_t(i)]));
            canvas.TextOut(cell.Left + 2, cell.Top + 1, QString::number(i));
        }
    }
};

// Without a window: its parent paints it.
class TPatch : public TControl {
public:
    using TControl::TControl;

protected:
    void PaintIn(TCanvas& canvas) override { canvas.FillRect({0, 0, Width(), Height()}, clRed); }
};

}  // namespace

TEST_F(Painting, StaysRightThroughRandomSteps) {
    auto* const cells = Create<TCells>(form.get());
    cells->SetParent(form.get());
    cells->SetBounds(5, 5, 280, 180);
    TWitness* const child = Add("child", 40, 40, 60, 30);
    child->SetParent(cells);
    child->SetColor(clYellow);
    TWitness* const through = Add("through", 100, 40, 50, 40);
    through->SetParent(cells);
    through->Style.ParentBackground = true;
    Show();

    std::mt19937 random(WalkSeed(7));
    const auto upTo = [&](int limit) { return int(random() % unsigned(limit)); };
    for (int step = 0; step < 300; ++step) {
        switch (upTo(8)) {
            case 0:
            case 1: cells->Scroll(0, upTo(2) ? 1 + upTo(40) : -1 - upTo(40)); break;
            case 2: cells->Scroll(upTo(2) ? 1 + upTo(40) : -1 - upTo(40), 0); break;
            case 3:
            case 4: cells->ChangeCell(upTo(2000), upTo(0xFFFFFF)); break;
            case 5: child->SetBounds(upTo(250), upTo(150), 20 + upTo(60), 10 + upTo(30)); break;
            case 6: through->SetLeft(upTo(200)); break;
            case 7: cells->SetBounds(5, 5, 200 + upTo(90), 120 + upTo(70)); break;
        }
        if (upTo(3) != 0)
            continue;  // more changes before the next painting
        const QImage now = form->Picture();
        form->InvalidateWithChildren();
        ASSERT_EQ(now, form->Picture()) << "step " << step;
    }
}

TEST_F(Painting, TellsOnceOfAPictureThatFailsUntilItHasBeenWell) {
    TWitness* const control = Add("control", 5, 5, 60, 30);
    Show();
    const auto paint = [&](int times) {
        for (int i = 0; i < times; ++i) {
            control->Invalidate();
            Settle();
        }
        return std::exchange(errors, {});
    };
    control->OnPaint = [] { throw Exception(u"no picture"_s); };
    EXPECT_EQ(paint(3), Log{"no picture"});
    control->OnPaint = {};
    EXPECT_EQ(paint(1), Log{});
    control->OnPaint = [] { throw Exception(u"not again"_s); };
    EXPECT_EQ(paint(3), Log{"not again"});
}

TEST_F(Painting, PutsWindowsTogetherByOrderShapeAndOverlay) {
    form->SetBounds(60, 80, 12, 7);
    TWitness* const below = Add("below", 1, 1, 6, 4);
    TWitness* const above = Add("above", 4, 2, 6, 4);
    below->SetColor(clBlack);
    above->SetColor(clWindow);
    above->SetShape(QRegion(0, 0, 6, 4) - QRegion(0, 0, 2, 1));
    Show();
    EXPECT_EQ(Letters(form->Picture()), R"(
FFFFFFFFFFFF
FKKKKKKFFFFF
FKKKKKHHHHFF
FKKKHHHHHHFF
FKKKHHHHHHFF
FFFFHHHHHHFF
FFFFFFFFFFFF
)");
    EXPECT_EQ(Desk::Get().WindowAt(form->ClientToScreen({4, 2})), below) << "clicks fall through the cut corner";
    const QImage shown = form->Picture();
    form->Hide();
    EXPECT_EQ(form->Picture(), shown) << "it can be printed all the same";
    form->Show();

    below->BringToFront();
    form->Overlay = [](TCanvas& canvas) { canvas.InvertRect({0, 4, 12, 5}); };
    ColorLetters letters = SystemLetters();
    letters[Rgb(0x0F, 0x0F, 0x0F)] = 'I';  // the face, inverted
    EXPECT_EQ(Letters(form->Picture(), letters), R"(
FFFFFFFFFFFF
FKKKKKKFFFFF
FKKKKKKHHHFF
FKKKKKKHHHFF
IHHHHHHKKKII
FFFFHHHHHHFF
FFFFFFFFFFFF
)");
}

TEST_F(Painting, ShowsWhatHasNoWindowBelowTheOthersWhateverPlaceAFormGivesIt) {
    auto* const patch = Create<TPatch>(form.get());
    patch->SetParent(form.get());
    patch->SetBounds(0, 0, 20, 20);
    TWitness* const witness = Add("witness", 10, 0, 20, 20);
    witness->SetColor(clYellow);
    Show();
    for (TControl* const moved : std::initializer_list<TControl*>{patch, witness})
        for (const int place : {0, 1}) {
            form->SetChildOrder(*moved, place);
            form->InvalidateWithChildren();
            EXPECT_EQ(PixelOf(form->Picture(), 5, 5), clRed);
            EXPECT_EQ(PixelOf(form->Picture(), 15, 5), clYellow);
        }
}

TEST_F(Painting, LeavesOneColourOfAFormOut) {
    form->SetBounds(60, 80, 20, 10);
    form->SetColor(clFuchsia);
    form->TransparentColor = clFuchsia;
    Add("seen", 5, 2, 10, 6)->SetColor(clWindow);
    Show();
    EXPECT_EQ(form->Widget()->mask(), QRegion(5, 2, 10, 6));
}

// A window keeps its pixels on the way, and so has another size.
TEST_F(Painting, IsWholeOnScreensOfDifferentScales) {
    form->SetColor(clYellow);
    Show();
    const QList<QScreen*> screens = QGuiApplication::screens();
    for (const QScreen* const screen : {screens.last(), screens.first()}) {
        const int scale = qRound(screen->devicePixelRatio());
        form->SetBounds(screen->geometry().left() + 60, 80, 400 / scale, 200 / scale);
        Settle();
        const QImage picture = form->Picture();
        EXPECT_EQ(picture.size(), QSize(400, 200));
        EXPECT_EQ(PixelOf(picture, form->Width() - 1, form->Height() - 1), clYellow) << scale;
    }
}

// Who takes a picture of a window, or of what it hosts, doesn't wait for the paint job. The screen still gets it, too.
TEST_F(Painting, IsDoneForWhoeverTakesAPicture) {
    TWitness* const a = Add("a", 10, 10);
    a->SetColor(clRed);
    Show();
    QWidget& widget = *form->Widget();
    const auto pixel = [](const QPixmap& picture) { return PixelOf(picture.toImage(), 15, 15); };
    const auto on_screen = [&] { return pixel(widget.screen()->grabWindow(widget.winId())); };
    ASSERT_EQ(on_screen(), clRed);
    a->SetColor(clTeal);
    EXPECT_EQ(pixel(widget.grab()), clTeal);
    a->SetVisible(false);
    form->SetColor(clYellow);
    EXPECT_EQ(pixel(widget.grab()), clYellow);
    Settle();
    EXPECT_EQ(on_screen(), clYellow);
}

TEST_F(Painting, MayChangeTheTreeWhileItRuns) {
    TWitness* const painter = Add("painter", 10, 10);
    WeakLink<TWitness> victim = Add("victim", 10, 40);
    WeakLink<TWitness> made;
    painter->OnPaint = [&] {
        painter->SetWidth(painter->Width() + 1);  // asks for more paint each time
        Release(victim.Get());
        if (!made) {
            made = Add("made", 10, 70);
            made->SetColor(clRed);
            made->SetFocus();
        }
        painter->Update();
    };
    Show();
    EXPECT_FALSE(victim);
    ASSERT_TRUE(made);
    EXPECT_TRUE(made->Focused());
    EXPECT_EQ(made->PixelAt(5, 5), clRed);
    painter->OnPaint = {};
}

TEST_F(Painting, CostsNothingWhereNobodySeesIt) {
    TWitness* const parked = Add("parked", 30000, 10);
    int paints = 0;
    parked->OnPaint = [&] { ++paints; };
    Show();
    parked->SetFocus();
    parked->Invalidate();
    Settle();
    EXPECT_EQ(paints, 0);
    hand.Type(QStringLiteral("k"));
    EXPECT_EQ(parked->Typed, QStringLiteral("k")) << "it keeps focus and keys";

    parked->SetLeft(10);
    Settle();
    EXPECT_EQ(paints, 1);
    parked->Perform(WM_SETREDRAW, 0);
    parked->Invalidate();
    Settle();
    EXPECT_EQ(paints, 1);
    parked->Perform(WM_SETREDRAW, 1);
    Settle();
    EXPECT_EQ(paints, 2);
}

TEST_F(Painting, WaitsWhileAChildCoversTheWindow) {
    TWitness* const below = Add("below", 10, 10, 60, 40);
    TWitness* const cover = Add("cover", 0, 0, 60, 40);
    cover->SetParent(below);
    cover->SetColor(clYellow);
    int paintings = 0;
    below->OnPaint = [&] { ++paintings; };
    Show();

    const std::function<void()> ways_to_uncover[] = {
        [&] { cover->SetBounds(20, 0, 60, 40); },
        [&] { cover->SetVisible(false); },
        [&] { cover->SetShape(QRegion(20, 0, 40, 40)); },
        [&] { Release(cover); },
    };
    for (TColor color = 1; const auto& uncover : ways_to_uncover) {
        cover->SetBounds(0, 0, 60, 40);
        cover->SetVisible(true);
        cover->ClearShape();
        paintings = 0;
        below->SetColor(++color);
        Settle();
        EXPECT_EQ(paintings, 0);
        EXPECT_EQ(PixelOf(form->Picture(), 15, 15), clYellow);
        uncover();
        Settle();
        EXPECT_EQ(paintings, 1);
        EXPECT_EQ(PixelOf(form->Picture(), 15, 15), color);
    }
}

}  // namespace kwv
