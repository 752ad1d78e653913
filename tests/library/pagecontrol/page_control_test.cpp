#include "platform/base/scope.h"
#include "platform/controls/button.h"
#include "platform/controls/edit.h"
#include "platform/drawing/image_list.h"
#include "platform/objects/class_info.h"
#include "platform/objects/object_text.h"
#include "platform/windows/docking.h"
#include "platform/windows/menu.h"
#include "tests/library/pagecontrol/tab_stage.h"
#include "tests/support/longer_runs.h"

#include <random>

namespace kwv {

using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;
using ::testing::Not;

namespace {

// Three pages A, B and C, the first one active.
class Pages : public TabStage<TqvPageControl> {
protected:
    Pages() { MakePages(); }

    void MakePages() {
        control->OnPageChanging = [this](TPersistent&, TqvTabSheet* page, bool& allow_change) {
            log.push_back("to " + NameOf(page));
            allow_change = allows;
        };
        a = AddPage("A");
        b = AddPage("B");
        c = AddPage("C");
    }
    TqvTabSheet* AddPage(const std::string& name) {
        auto* const page = Create<TqvTabSheet>(form.get());
        page->SetCaption(QString::fromStdString(name));
        page->OnShow = Logs(name + " show");
        page->OnHide = Logs(name + " hide");
        page->SetPageControl(control);
        return page;
    }
    template <class T>
    T* Put(TWinControl* parent) {
        T* const child = Create<T>(form.get());
        child->SetParent(parent);
        return child;
    }
    static std::string NameOf(const TqvTabSheet* page) { return page ? page->Caption().toStdString() : "none"; }

    // The captions of the tabs, the current one in brackets. It also checks that pages and tabs agree.
    std::string Tabs() const {
        std::string tabs;
        EXPECT_EQ(control->Tabs().Count(), control->PageCount());
        for (int index = 0; index < control->PageCount(); ++index) {
            const TqvTabSheet& page = control->Pages(index);
            EXPECT_EQ(control->Tabs().Get(index), page.Caption());
            EXPECT_EQ(control->Tabs()[index].Enabled(), page.Enabled()) << NameOf(&page);
            EXPECT_EQ(page.Visible(), &page == control->ActivePage()) << NameOf(&page);
            EXPECT_EQ(index == control->TabIndex(), page.Visible() && page.TabVisible()) << NameOf(&page);
            if (control->Tabs()[index].Visible())
                tabs += index == control->TabIndex() ? "[" + NameOf(&page) + "]" : NameOf(&page);
        }
        EXPECT_EQ(control->ActivePage() == nullptr, control->ActivePageIndex() == -1);
        return tabs;
    }

    bool allows = true;
    TqvTabSheet *a = nullptr, *b = nullptr, *c = nullptr;
};

class PageDocking : public Pages {
protected:
    PageDocking() {
        control->DockSite = true;
        control->SetWidth(300);
        Show();
        tools->SetCaption(u"Tools"_s);
        tools->SetBounds(450, 80, 120, 90);
        tools->SetDragKind(DragKind::Dock);
        tools->SetDragMode(DragMode::Automatic);
        tools->Show();
        SettleActive();
    }
    void Drag(TPoint from, TPoint to) {
        hand.Move(from);
        hand.Press();
        hand.Move(from + TPoint{0, 12});
        hand.Move(to);
        hand.Release();
        SettleActive();
    }

    Owned<TForm> tools = MakeOwned<TForm>();
};

}  // namespace

TEST_F(Pages, AChangeFiresEachEventOnce) {
    Show();
    hand.Click(OnTab(1));
    EXPECT_THAT(TakeLog(), ElementsAre("to B", "A hide", "B show", "change"));
    EXPECT_EQ(b->BoundsRect(), (TRect{2, 22, 198, 198}));
    control->SetActivePage(c);
    EXPECT_THAT(TakeLog(), ElementsAre("to C", "B hide", "C show", "change"));

    allows = false;
    hand.Click(OnTab(0));
    control->SetActivePage(b);
    EXPECT_THAT(TakeLog(), ElementsAre("to A", "to B"));
    EXPECT_EQ(Tabs(), "AB[C]");
}

TEST_F(Pages, CtrlTabTakesTheFocusAlongAndOtherKeysStayOnThePage) {
    auto* const edit = Put<TCustomEdit>(a);
    auto* const on_a = Put<TButton>(a);
    auto* const first_on_c = Put<TCustomEdit>(c);
    Put<TCustomEdit>(c);
    auto* const ok = Put<TButton>(form.get());
    ok->SetDefault(true);
    ok->OnClick = Logs("ok");
    b->SetEnabled(false);
    Show();
    edit->SetFocus();
    hand.Key(u"Ctrl+Tab"_s);
    EXPECT_EQ(Tabs(), "AB[C]");
    EXPECT_TRUE(first_on_c->Focused());
    hand.Key(u"Ctrl+Tab"_s);
    EXPECT_EQ(Tabs(), "[A]BC");
    EXPECT_TRUE(edit->Focused());

    log.clear();
    hand.Key(u"Right"_s);
    hand.Key(u"Return"_s);
    on_a->SetFocus();
    hand.Key(u"Right"_s);
    EXPECT_THAT(TakeLog(), ElementsAre("ok"));

    auto* const inner = Put<TqvPageControl>(a);
    for (int page = 0; page < 2; ++page)
        Create<TqvTabSheet>(form.get())->SetPageControl(inner);
    Put<TCustomEdit>(&inner->Pages(0))->SetFocus();
    hand.Key(u"Ctrl+Tab"_s);
    EXPECT_EQ(inner->ActivePageIndex(), 1);
    EXPECT_EQ(Tabs(), "[A]BC") << "of pages inside a page the inner ones turn";

    Release(&inner->Pages(0));
    Put<TCustomEdit>(&inner->Pages(0))->SetFocus();
    hand.Key(u"Ctrl+Tab"_s);
    EXPECT_EQ(Tabs(), "AB[C]") << "unless there is but one";
}

TEST_F(Pages, ThePageOfAControlThatIsToBeShownBecomesActive) {
    auto* const inner = Put<TqvPageControl>(b);
    auto* const page = Create<TqvTabSheet>(form.get());
    Create<TqvTabSheet>(form.get())->SetPageControl(inner);
    page->SetPageControl(inner);
    TCustomEdit* const edit = Put<TCustomEdit>(page);
    edit->SetVisible(false);
    edit->Show();
    EXPECT_TRUE(edit->Visible());
    EXPECT_EQ(control->ActivePage(), b);
    EXPECT_EQ(inner->ActivePage(), page);
}

TEST_F(Pages, StayWhenTheFocusCantLeave) {
    auto* const edit = Put<TCustomEdit>(a);
    Show();
    edit->SetFocus();
    edit->OnExit = [](TPersistent&) { throw Exception(u"invalid"_s); };
    hand.Click(OnTab(1));
    EXPECT_THAT(std::exchange(errors, {}), ElementsAre("invalid"));
    edit->OnExit = [&](TPersistent&) { edit->SetFocus(); };
    hand.Click(OnTab(2));
    EXPECT_THAT(TakeLog(), ElementsAre("to B", "to C"));
    EXPECT_EQ(Tabs(), "[A]BC");
    EXPECT_TRUE(edit->Focused());
    edit->OnExit = {};
}

struct TRefusing : TCustomEdit {
    using TCustomEdit::TCustomEdit;
    void StoreOwnTyping() override { throw Exception(u"invalid"_s); }
};

// Has a record in edit, though the focus has left it.
struct TKeeping : TWinControl {
    using TWinControl::TWinControl;
    void StoreKeptTyping() override { Post(); }
    std::function<void()> Post;
};

TEST_F(Pages, TheCloseButtonAsksAlsoWhereATextIsRefused) {
    auto* const edit = Put<TRefusing>(a);
    edit->OnExit = [](TPersistent&) { throw Exception(u"invalid"_s); };
    bool is_posted = false;
    Put<TKeeping>(a)->Post = [] { throw Exception(u"not posted"_s); };
    Put<TKeeping>(a)->Post = [&] { is_posted = true; };
    Enable(TqvPCOption::CloseButton);
    bool closes = false;
    control->OnCanClose = [&](TPersistent&, bool& can_close) {
        log.push_back("asked");
        can_close = closes;
    };
    Show();
    edit->SetFocus();
    hand.Type(u"x"_s);
    hand.Click(*control, 190, 10);
    EXPECT_THAT(TakeLog(), ElementsAre("asked"));
    EXPECT_EQ(edit->Text(), u"x"_s);
    EXPECT_TRUE(edit->Focused());

    EXPECT_THAT(errors, IsEmpty());

    closes = true;
    hand.Click(*control, 190, 10);
    EXPECT_EQ(Tabs(), "[B]C");
    EXPECT_THAT(std::exchange(errors, {}), ElementsAre("invalid", "not posted")) << "nothing goes without a word";
    EXPECT_TRUE(is_posted) << "what is valid is kept";
}

TEST_F(Pages, AreAskedForWhatIsTypedWhileAnotherFormIsActive) {
    auto* const edit = Put<TRefusing>(a);
    Show();
    edit->SetFocus();
    const auto other = MakeOwned<TForm>();
    other->Show();
    SettleActive();
    EXPECT_ANY_THROW(control->SetActivePage(b));
    EXPECT_EQ(Tabs(), "[A]BC");
    Release(edit);
    control->SetActivePage(b);
    EXPECT_EQ(Tabs(), "A[B]C");
}

TEST_F(Pages, TheNeighbourOfAPageThatLeavesTakesOver) {
    auto* const on_b = Put<TCustomEdit>(b);
    auto* const on_c = Put<TCustomEdit>(c);
    control->SetActivePage(b);
    Show();
    on_b->SetFocus();
    allows = false;
    Release(b);
    EXPECT_EQ(Tabs(), "A[C]") << "nobody can refuse";
    EXPECT_TRUE(on_c->Focused());
    EXPECT_THAT(TakeLog(), ElementsAre("to C", "B hide", "C show", "change"));

    TqvTabSheet* const d = AddPage("D");
    Release(a);
    EXPECT_EQ(Tabs(), "[C]D");
    EXPECT_TRUE(on_c->Focused());
    allows = true;
    control->SetActivePage(d);
    Enable(TqvPCOption::CloseButton);
    hand.Click(*control, 190, 10);
    EXPECT_EQ(Tabs(), "[C]");
    log.clear();
    c->SetPageControl(nullptr);
    EXPECT_THAT(TakeLog(), ElementsAre("to none", "C hide", "change"));
    EXPECT_EQ(control->ActivePage(), nullptr);
    EXPECT_EQ(control->TabIndex(), -1);
    EXPECT_EQ(c->Parent(), nullptr);
}

// As when a program clears a page and then closes it.
TEST_F(Pages, TheNeighbourHasTheFocusAlsoWhenItsOwnerWentBeforeThePage) {
    auto* const on_a = Put<TCustomEdit>(a);
    auto* const on_b = Put<TCustomEdit>(b);
    Show();
    on_a->SetFocus();
    Release(on_a);
    Release(a);
    EXPECT_TRUE(on_b->Focused());
}

TEST_F(Pages, StayWhenTheyAreToStandInThemselves) {
    auto* const inner = Put<TqvPageControl>(a);
    EXPECT_THROW(a->SetPageControl(inner), EInvalidOperation);
    EXPECT_EQ(Tabs(), "[A]BC");
    EXPECT_EQ(inner->PageCount(), 0);
}

TEST_F(Pages, NobodyIsSentAwayWhenAPageInTheBackgroundLeaves) {
    auto* const edit = Put<TCustomEdit>(a);
    Show();
    edit->SetFocus();
    log.clear();
    Release(b);
    EXPECT_EQ(Tabs(), "[A]C");
    a->SetTabVisible(false);
    c->SetTabVisible(false);
    control->SetActivePage(a);
    edit->SetFocus();
    c->SetPageControl(nullptr);
    hand.Type(u"x"_s);
    EXPECT_EQ(control->ActivePage(), a) << "pages without tabs, as in a wizard";
    EXPECT_EQ(edit->Text(), u"x");
}

TEST_F(Pages, ARefusedTextGoesWithItsPageAfterOneMessage) {
    auto* const on_a = Put<TCustomEdit>(a);
    auto* const on_b = Put<TCustomEdit>(b);
    Show();
    on_a->SetFocus();
    on_a->OnExit = [](TPersistent&) { throw Exception(u"invalid"_s); };
    a->SetPageControl(nullptr);
    EXPECT_THAT(std::exchange(errors, {}), ElementsAre("invalid"));
    EXPECT_EQ(Tabs(), "[B]C");
    EXPECT_TRUE(on_b->Focused());
    a->SetPageControl(control);
    on_a->OnExit = {};
}

// As a document closes its details.
TEST_F(Pages, ANeighbourThatOnHideClosesLeavesItsPlaceToTheNext) {
    for (const bool is_released : {false, true}) {
        TqvTabSheet* const page = AddPage("Page");
        TqvTabSheet* const details = AddPage("Details");
        control->SetActivePage(page);
        Show();
        page->OnHide = [=](TPersistent&) { Release(details); };
        is_released ? Release(page) : page->SetPageControl(nullptr);
        EXPECT_EQ(Tabs(), "[A]BC");
    }
}

TEST_F(Pages, AgreeWithTheirTabsAfterTheDrawingHasFailed) {
    Show();
    bool fails = false;
    control->OnDrawTabEx = [&](TqvCustomTabControl&, TqvTab&, TFont&) {
        if (std::exchange(fails, false))
            throw Exception(u"no font"_s);
    };
    const struct {
        std::function<void()> Work;
        const char* Tabs;
    } steps[] = {
        {[&] { hand.Click(OnTab(1)); }, "A[B]C"},
        {[&] { c->SetPageIndex(0); }, "CA[B]"},
        {[&] { Release(a); }, "C[B]"},
        {[&] { b->SetTabVisible(false); }, "[C]"},
    };
    for (const auto& step : steps) {
        fails = true;
        Guarded(step.Work);
        EXPECT_FALSE(fails);
        EXPECT_EQ(Tabs(), step.Tabs);
        fails = false;
        Settle();
    }
    EXPECT_THAT(std::exchange(errors, {}), ::testing::Each("no font"));
}

TEST_F(Pages, AHandlerThatFailsDoesNotKeepTheNeighbourOut) {
    const auto fail = [](auto&&...) { throw EAbort(); };
    control->SetActivePage(b);
    control->OnPageChanging = fail;
    Release(b);
    EXPECT_EQ(Tabs(), "A[C]");
    control->OnPageChanging = {};
    control->OnChange = fail;
    EXPECT_THROW(c->SetPageControl(nullptr), EAbort);
    EXPECT_EQ(Tabs(), "[A]");
}

TEST_F(Pages, AgreeWithTheirTabsAfterAHandlerHasFailed) {
    const auto fail = [](auto&&...) { throw EAbort(); };
    control->OnPageChanging = fail;
    EXPECT_THROW(a->SetTabVisible(false), EAbort);
    EXPECT_EQ(Tabs(), "BC");
    EXPECT_THROW(a->SetTabVisible(true), EAbort);
    EXPECT_EQ(Tabs(), "[A]BC");

    auto* const edit = Put<TCustomEdit>(a);
    Show();
    edit->SetFocus();
    edit->OnExit = fail;
    a->SetEnabled(false);
    EXPECT_FALSE(a->Enabled());
    EXPECT_FALSE(control->Tabs()[0].Enabled());
    edit->OnExit = {};
}

TEST_F(Pages, AgreeWithTheirTabsWhateverHandlersDo) {
    std::mt19937 random(WalkSeed(5));
    const auto below = [&](int limit) { return int(random() % unsigned(limit)); };
    int depth = 0;
    std::function<void()> act;
    const auto misbehave = [&](auto&&...) {
        if (depth == 0 || depth > 2 || below(4) != 0)
            return;
        const CountInScope deeper(depth);
        below(2) == 0 ? throw EAbort() : act();
    };
    const auto add_page = [&] {
        TqvTabSheet* const page = AddPage("x");
        page->OnShow = page->OnHide = Put<TCustomEdit>(page)->OnExit = misbehave;
    };
    act = [&] {
        const int count = control->PageCount();
        if (count < 2)
            return add_page();
        TqvTabSheet* page = &control->Pages(below(count));
        switch (below(8)) {
            case 0: return count < 7 ? add_page() : Release(page);
            case 1: return Release(page);
            case 2: return page->SetTabVisible(!page->TabVisible());
            case 3: return page->SetEnabled(!page->Enabled());
            case 4: return page->SetPageIndex(below(count));
            case 5: return control->SetActivePage(below(9) == 0 ? nullptr : page);
            case 6: return control->SetTabIndex(below(count));
            default: return control->SelectNextPage(PageDirection::Forward);
        }
    };
    control->OnPageChanging = misbehave;
    control->OnChanging = misbehave;
    control->OnChange = misbehave;
    Show();
    for (int round = 0; round < 1000 && !HasFailure(); ++round) {
        SCOPED_TRACE(round);
        TqvTabSheet* const active = control->ActivePage();
        TWinControl* const edit = active ? active->FindNextControl(nullptr, true, true, false) : nullptr;
        if (edit && edit->CanFocus())
            edit->SetFocus();
        try {
            const CountInScope deeper(depth);
            act();
        } catch (const EAbort&) {
        }
        Settle();
        Tabs();
    }
    form->SetActiveControl(nullptr);  // while the handlers still have what they refer to
}

TEST_F(Pages, CanBeActiveWithoutATab) {
    a->SetTabVisible(false);
    EXPECT_EQ(Tabs(), "[B]C");
    control->SetActivePage(a);
    EXPECT_EQ(Tabs(), "BC");
    EXPECT_EQ(control->ActivePage(), a);
    a->SetTabVisible(true);
    EXPECT_EQ(Tabs(), "[A]BC");

    b->SetTabVisible(false);
    EXPECT_EQ(control->FindNextPage(a, PageDirection::Forward), c);
    EXPECT_EQ(control->FindNextPage(a, PageDirection::Forward, PageChoice::Any), b);
    EXPECT_EQ(control->FindNextPage(nullptr, PageDirection::Backward), c);
    c->SetEnabled(false);
    EXPECT_EQ(control->FindNextPage(a, PageDirection::Backward), nullptr);
}

TEST_F(Pages, StayWithoutATabWhenNobodyMayTakeOver) {
    allows = false;
    a->SetTabVisible(false);
    EXPECT_EQ(Tabs(), "BC");
    EXPECT_EQ(control->ActivePage(), a);
    a->SetTabVisible(true);
    EXPECT_EQ(Tabs(), "[A]BC");
    b->SetTabVisible(false);
    c->SetTabVisible(false);
    allows = true;
    a->SetTabVisible(false);
    EXPECT_EQ(control->ActivePage(), nullptr) << "there is no tab left";
    c->SetTabVisible(true);
    b->SetTabVisible(true);
    EXPECT_EQ(Tabs(), "B[C]") << "the first tab that is there again shows its page";
}

TEST_F(Pages, LeaveRoomForMoreTabsAtOnce) {
    control->SetHotTrack(true);
    control->SetTabWidth(90);
    Show();
    hand.Move(*control, 50, 30);
    EXPECT_EQ(control->HotTab(), -1);
    control->SetMultiLine(true);
    EXPECT_EQ(control->HotTab(), 0);
}

TEST_F(Pages, GiveTheirColorToTheTab) {
    Enable(TqvPCOption::UsePageColorForTab);
    control->SetColor(clRed);
    Show();
    const TRect tab = RectOf(1);
    EXPECT_NE(PixelOf(control->Picture(), tab.Left + 4, tab.Top + 4), clRed);
    b->SetParentColor(false);
    EXPECT_EQ(PixelOf(control->Picture(), tab.Left + 4, tab.Top + 4), clRed);
}

TEST_F(Pages, GiveTheirImagesToTheirTabsWhenThereAreNewOnes) {
    const auto images = MakeOwned<TCustomImageList>();
    images->Add(TBitmap(32, 16), nullptr);
    b->SetImageIndex(1);
    control->Tabs()[1].SetImageIndex(0);
    control->SetImages(images.get());
    EXPECT_EQ(control->Tabs()[1].ImageIndex(), 1);
    control->SetImages(nullptr);
}

TEST_F(Pages, MoveWithTheirTabs) {
    log.clear();
    c->SetPageIndex(0);
    EXPECT_EQ(Tabs(), "C[A]B");
    EXPECT_THAT(TakeLog(), IsEmpty());
    a->SetPageIndex(2);
    EXPECT_THAT(TakeLog(), ElementsAre("to A", "change"));

    EXPECT_EQ(ErrorOf([&] { a->SetPageIndex(3); }),
              "3 is an invalid PageIndex value.  PageIndex must be between 0 and 2");
    EXPECT_THROW(a->SetPageIndex(-1), EListError);
    EXPECT_THROW(a->SetParent(form.get()), EAbort);
    EXPECT_EQ(Tabs(), "CB[A]");

    auto* const other = Put<TqvPageControl>(form.get());
    a->SetParent(other);
    control->SetActivePage(a);
    EXPECT_EQ(Tabs(), "C[B]");
    EXPECT_EQ(other->ActivePage(), a);
}

TEST_F(Pages, ShowThePageAreaBehindTheirBorder) {
    control->SetStyle(8);
    a->SetBorderWidth(5);
    Show();
    const QImage with_page = control->Picture();
    a->SetVisible(false);
    EXPECT_TRUE(with_page == control->Picture()) << "the gradient goes through";
    a->SetVisible(true);

    control->SetStyle(1);
    Settle();
    a->SetColor(clRed);
    EXPECT_EQ(PixelOf(control->Picture(), 4, 100), clRed);
    EXPECT_EQ(PixelOf(control->Picture(), 100, 100), clRed);
}

TEST_F(Pages, OutliveWhatAnyHandlerReleases) {
    using Act = std::function<void()>;
    const std::pair<const char*, std::function<void(Act)>> events[] = {
        {"page changing", [&](Act act) { control->OnPageChanging = [=](auto&&...) { act(); }; }},
        {"hide", [&](Act act) { a->OnHide = [=](auto&&...) { act(); }; }},
        {"show", [&](Act act) { b->OnShow = [=](auto&&...) { act(); }; }},
        {"exit", [&](Act act) { static_cast<TWinControl&>(a->Control(0)).OnExit = [=](auto&&...) { act(); }; }},
        {"enter", [&](Act act) { b->OnEnter = [=](auto&&...) { act(); }; }},
        {"change", [&](Act act) { control->OnChange = [=](auto&&...) { act(); }; }},
        {"mouse down", [&](Act act) { control->OnMouseDown = [=](auto&&...) { act(); }; }},
        {"can close", [&](Act act) { control->OnCanClose = [=](auto&&...) { act(); }; }},
        {"draw", [&](Act act) { control->OnDrawTab = [=](auto&&...) { act(); }; }},
        {"font", [&](Act act) { control->OnDrawTabEx = [=](auto&&...) { act(); }; }},
        {"image", [&](Act act) { control->OnGetImageIndex = [=](auto&&...) { act(); }; }},
    };
    Show();
    for (const auto& [name, handle] : events) {
        for (const int victim : {0, 1, 2, 3}) {
            SCOPED_TRACE(std::string(name) + ", victim " + std::to_string(victim));
            const WeakLink<TqvPageControl> alive(control);
            const WeakLink<TComponent> doomed(std::array<TComponent*, 4>{a, b, c, control}[victim]);
            control->SetOwnerDraw(true);
            Enable(TqvPCOption::CloseButton);
            Put<TCustomEdit>(a)->SetFocus();
            Settle();

            handle([doomed] { Release(doomed.Get()); });
            hand.Click(*form, 60, 10);
            if (alive)
                Tabs();
            hand.Click(*form, 190, 10);
            if (alive) {
                EXPECT_THAT(Tabs(), HasSubstr("["));
            }
            EXPECT_FALSE(doomed);

            Release(alive.Get());
            MakeControl();
            MakePages();
        }
    }
}

// --- stored forms

TEST_F(Pages, ComeBackFromAStoredFormWithoutEvents) {
    RegisterClass(TButton::Info());
    form->SetName(u"Form"_s);
    control->SetName(u"Pages"_s);
    control->SetTabPosition(TqvTabPosition::Left);
    control->OnChange = control->OnChange.Named(u"Changed"_s);
    control->OnPageChanging = control->OnPageChanging.Named(u"Changing"_s);
    for (TqvTabSheet* const page : {a, b, c}) {
        page->SetName(page->Caption());
        auto* const child = Put<TButton>(page);
        child->SetName(u"On"_s + page->Caption());
        child->SetAlign(page == c ? Align::None : Align::Bottom);
        child->SetAnchors(Anchor::Right | Anchor::Bottom);
    }
    c->SetPageIndex(0);
    c->SetTabVisible(false);
    control->SetActivePage(a);
    const QString text = WriteComponent(*form);
    EXPECT_THAT(text.toStdString(), HasSubstr("ClientRectLeft = 22"));
    EXPECT_THAT(text.toStdString(), Not(HasSubstr("PageIndex")));

    log.clear();
    const auto copy = MakeOwned<TForm>();
    ReadComponent(text, *copy, {{u"Changed"_s, control->OnChange}, {u"Changing"_s, control->OnPageChanging}});
    EXPECT_THAT(TakeLog(), IsEmpty());
    EXPECT_EQ(WriteComponent(*copy).toStdString(), text.toStdString());
    for (const TComponent* const original : form->Components())
        if (const auto* const placed = dynamic_cast<const TControl*>(original)) {
            const auto& read = dynamic_cast<TControl&>(*copy->FindComponent(placed->Name()));
            EXPECT_EQ(read.BoundsRect(), placed->BoundsRect()) << placed->Name().toStdString();
        }
    control = dynamic_cast<TqvPageControl*>(copy->FindComponent(u"Pages"_s));
    EXPECT_EQ(Tabs(), "[A]B");
    EXPECT_EQ(control->ActivePageIndex(), 1);
    UnregisterClass(TButton::Info());
}

TEST_F(Pages, OutsideAPageControlAreStoredAsWell) {
    for (TqvTabSheet* const page : {a, b, c})
        page->SetName(page->Caption());
    control->SetName(u"Pages"_s);
    const auto copy = MakeOwned<TForm>(), changed = MakeOwned<TForm>();
    ReadComponent(WriteComponent(*form), *changed);
    b->SetPageControl(nullptr);
    const QString text = WriteComponent(*form), changes = WriteComponent(*form, changed.get());
    ReadComponent(text, *copy);
    ReadComponent(changes, *changed);
    for (TForm* const read : {copy.get(), changed.get()}) {
        control = dynamic_cast<TqvPageControl*>(read->FindComponent(u"Pages"_s));
        EXPECT_EQ(Tabs(), "[A]C");
        EXPECT_EQ(dynamic_cast<TControl&>(*read->FindComponent(u"B"_s)).Parent(), nullptr);
    }
}

TEST_F(TabControlStage, ComesBackFromAStoredFormWithoutEvents) {
    form->SetName(u"Form"_s);
    control->SetName(u"Tabs"_s);
    Fill(3);
    control->SetWidth(150);
    control->SetTabIndex(2);
    control->SetStyle(5);
    control->SetMaxRotatedTabWidth(20);  // less than the style of a new control allows
    control->TabSlants().SetKind(TqvTabSlantKind::CutCorner);
    control->OnChange = control->OnChange.Named(u"Changed"_s);
    control->OnChanging = [&](TPersistent&, bool&) { log.push_back("changing"); };
    control->OnChanging = control->OnChanging.Named(u"Changing"_s);
    const QString text = WriteComponent(*form);

    log.clear();
    const auto copy = MakeOwned<TForm>();
    ReadComponent(text, *copy, {{u"Changed"_s, control->OnChange}, {u"Changing"_s, control->OnChanging}});
    EXPECT_THAT(TakeLog(), IsEmpty());
    EXPECT_EQ(WriteComponent(*copy).toStdString(), text.toStdString());
    const auto& read = dynamic_cast<TqvTabControl&>(*copy->FindComponent(u"Tabs"_s));
    EXPECT_EQ(read.TabIndex(), 2);
    EXPECT_TRUE(read.Tabs()[2].IsShown());
}

// --- docking

TEST_F(PageDocking, ADroppedFormBecomesAPageUntilItIsDraggedOut) {
    Drag(tools->ClientToScreen({20, 20}), control->ClientToScreen({100, 100}));
    ASSERT_EQ(Tabs(), "ABC[Tools]");
    EXPECT_EQ(tools->BoundsRect(), control->ActivePage()->ClientRect());

    hand.Click(OnTab(0));
    hand.Click(OnTab(3));
    EXPECT_EQ(Tabs(), "ABC[Tools]") << "a click is no drag";

    Drag(OnTab(3), {520, 300});
    EXPECT_EQ(Tabs(), "AB[C]");
    EXPECT_EQ(tools->Parent(), nullptr);
    EXPECT_TRUE(tools->IsWindowVisible());
}

TEST_F(PageDocking, AFormInTheBackgroundLeavesQuietly) {
    tools->ManualDock(control);
    control->SetActivePage(a);
    tools->ManualDock(nullptr);
    EXPECT_EQ(Tabs(), "[A]BC");
}

TEST_F(PageDocking, TheTabFollowsItsForm) {
    tools->ManualDock(control);
    tools->SetCaption(u"Title\rMore"_s);
    EXPECT_EQ(Tabs(), "ABC[Title]");
    tools->SetCaption(u"Fish & chips"_s);
    EXPECT_EQ(control->ActivePage()->Caption(), u"Fish & chips"_s);
    EXPECT_EQ(control->Tabs().Get(3), u"Fish & chips"_s);
    EXPECT_EQ(ParseAccelerator(control->TabText(control->Tabs()[3])).Text, u"Fish & chips"_s);
    tools->SetCaption(u"Title"_s);
    tools->Hide();
    EXPECT_EQ(Tabs(), "AB[C]");
    tools->SetVisible(true);
    AddPage("D");
    tools->ManualDock(control);
    EXPECT_EQ(Tabs(), "AB[C]DTitle") << "docked again, it moves to the end";

    Settle();
    const TPoint on_tab = control->ScreenToClient(OnTab(4));
    hand.DoubleClick(*control, on_tab.X, on_tab.Y);
    EXPECT_EQ(Tabs(), "ABC[D]");
    EXPECT_EQ(tools->Parent(), nullptr);

    tools->ManualDock(control);
    tools.reset();
    EXPECT_EQ(Tabs(), "ABC[D]");
}

TEST_F(PageDocking, TheCloseButtonAsksTheForm) {
    Enable(TqvPCOption::CloseButton);
    tools->ManualDock(control);
    bool can_close = false;
    tools->OnCloseQuery = [&](TCustomForm&, bool& can) { can = can_close; };
    hand.Click(*control, 290, 10);
    EXPECT_EQ(Tabs(), "ABC[Tools]");
    can_close = true;
    CloseAction answer = CloseAction::None;
    tools->OnClose = [&](TCustomForm&, CloseAction& action) { action = answer; };
    hand.Click(*control, 290, 10);
    EXPECT_EQ(Tabs(), "ABC[Tools]");
    answer = CloseAction::Hide;
    hand.Click(*control, 290, 10);
    EXPECT_EQ(Tabs(), "AB[C]");
    tools->Show();
    EXPECT_EQ(Tabs(), "ABC[Tools]");
    answer = CloseAction::Free;
    hand.Click(*control, 290, 10);
    EXPECT_EQ(Tabs(), "AB[C]");
    EXPECT_FALSE(tools->Visible());
}

// --- the end

TEST(PageControl, OutlivesTheLibrary) {
    std::optional<RunningLibrary> library(std::in_place);
    const auto form = MakeOwned<TForm>();
    auto* const pages = Create<TqvPageControl>(form.get());
    pages->SetParent(form.get());
    Create<TqvTabSheet>(form.get())->SetPageControl(pages);
    form->Show();
    library.reset();
    Settle();
    EXPECT_EQ(pages->PageCount(), 1);
}

}  // namespace kwv
