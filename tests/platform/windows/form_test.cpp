#include "platform/controls/label.h"
#include "platform/controls/panel.h"
#include "platform/objects/class_info.h"
#include "platform/objects/object_text.h"
#include "platform/windows/dialogs.h"
#include "platform/windows/work_area.h"
#include "tests/platform/windows/witness.h"

#include <QApplication>
#include <QScreen>

namespace kwv {

using namespace std::chrono_literals;

using ::testing::AnyOf;
using ::testing::Contains;
using ::testing::ElementsAre;
using ::testing::Not;

namespace {

class Form : public WindowTest {
protected:
    Owned<TForm> Another(const char* name, Log& witness_log) {
        auto other = MakeOwned<TForm>();
        other->SetBounds(380, 80, 200, 100);
        auto* const control = Create<TWitness>(other.get(), QString::fromLatin1(name), witness_log);
        control->SetParent(other.get());
        control->SetBounds(10, 10, 80, 20);
        return other;
    }
};

}  // namespace

TEST_F(Form, ShownModallyHoldsTheOthersBackUntilItHasAResult) {
    TWitness* const a = Add("a", 10, 10);
    Show();
    const auto dialog = Another("inner", log);
    int asked = 0;
    dialog->OnCloseQuery = [&](TCustomForm&, bool& can_close) {
        can_close = ++asked > 1;
        if (can_close)
            return;
        Desk::Get().PostWork([&] {
            EXPECT_EQ(dialog->Result, mrNone) << "the veto has taken it back";
            dialog->Result = mrYes;
        });
    };
    int result_seen = 0;
    const Listening watch = Desk::Get().HookSent([&](SeenMessage seen) {
        if (seen.Message.Msg == WM_KILLFOCUS && seen.Receiver->Name() == u"inner")
            result_seen = dialog->Visible() ? -1 : dialog->Result;
    });
    InNextLoop([&] {
        Settle();
        EXPECT_TRUE(dialog->Active());
        hand.Click(*a, 5, 5);
        EXPECT_TRUE(dialog->Active()) << "the other form takes no input";
        dialog->Result = mrOk;
    });
    EXPECT_EQ(dialog->ShowModal(), mrYes);
    EXPECT_EQ(asked, 2);
    EXPECT_EQ(result_seen, mrYes) << "hidden first, with its result, then the focus is lost";
    EXPECT_TRUE(a->Focused());
    EXPECT_THAT(TakeLog(), Not(Contains("a exit")));
    hand.Click(*a, 5, 5);
    EXPECT_THAT(TakeLog(), ElementsAre("a down", "a click", "a up"));
}

TEST_F(Form, ShownModallyWaitsAlsoWhenEnteringItFails) {
    const auto dialog = Another("inner", log);
    auto* const panel = Create<TPanel>(dialog.get());
    panel->SetParent(dialog.get());
    dialog->Control(0).SetParent(panel);
    panel->OnEnter = [](TPersistent&) { throw Exception(u"no device"_s); };
    bool was_seen = false;
    InNextLoop([&] {
        was_seen = dialog->Widget()->isVisible();
        dialog->Result = mrOk;
    });
    EXPECT_EQ(dialog->ShowModal(), mrOk);
    EXPECT_TRUE(was_seen);
    EXPECT_THAT(std::exchange(errors, {}), ElementsAre("no device"));
}

// It may be open for weeks. What was there before may still be in use by whoever has opened it.
TEST_F(Form, ShownModallyFreesWhatIsMadeMeanwhile) {
    struct Mortal : TCustomControl {
        Mortal(TComponent* owner, int& count) : TCustomControl(owner), freed(count) {}
        ~Mortal() override { ++freed; }
        int& freed;
    };
    int old_ones = 0, new_ones = 0;
    auto old = MakeOwned<Mortal>(old_ones);
    const auto dialog = Another("inner", log);
    TWitness* const a = Add("a", 10, 10);
    a->OnPress = [&] {
        InNextLoop([&] {
            old.reset();
            MakeOwned<Mortal>(new_ones).reset();
            auto other = Another("other", log);
            other->Show();
            const QPointer<QWidget> surface = other->Widget();
            other.reset();
            // X11 may still send it keys for a while.
            const std::chrono::milliseconds wait = IsRealDisplay() ? 2 * KeyboardQuestion::AnswerTime : 0ms;
            QTimer::singleShot(wait, [&, surface] {
                EXPECT_EQ(surface, nullptr);
                dialog->Result = mrOk;
            });
        });
        dialog->ShowModal();
        EXPECT_EQ(new_ones, 1);
        EXPECT_EQ(old_ones, 0);
    };
    Show();
    hand.Click(*a, 5, 5);
    Settle();
    EXPECT_EQ(old_ones, 1);
}

TEST_F(Form, ShownModallyIsOverWhenItIsHidden) {
    TWitness* const a = Add("a", 10, 10);
    Show();
    const auto dialog = Another("inner", log);
    InNextLoop([&] { dialog->Hide(); });
    EXPECT_EQ(dialog->ShowModal(), mrCancel);
    hand.Type(u"x"_s);
    EXPECT_EQ(a->Typed, u"x"_s);
}

// The program has moved the focus there meanwhile, from a control that can't be left.
TEST_F(Form, ShownModallyAnswersAlsoWhenTheFormBelowRefuses) {
    TWitness* const a = Add("a", 10, 10);
    TWitness* const b = Add("b", 10, 40);
    a->OnLeave = [] { throw Exception(u"not a number"_s); };
    Show();
    a->SetFocus();
    const auto dialog = Another("inner", log);
    InNextLoop([&] {
        form->SetActiveControl(b);
        dialog->Result = mrOk;
    });
    EXPECT_EQ(dialog->ShowModal(), mrOk);
    EXPECT_TRUE(a->Focused());
    EXPECT_THAT(std::exchange(errors, {}), ElementsAre("not a number"));
    a->OnLeave = {};
}

TEST_F(Form, KeepsTheKeysFromThoseBehindIt) {
    Add("a", 10, 10);
    TWitness* const b = Add("b", 10, 40);
    Show();
    const auto dialog = Another("inner", log);
    InNextLoop([&] {
        b->SetFocus();  // a timer's tick may do so
        form->Show();
        Settle();
        hand.Type(u"x"_s);
        EXPECT_EQ(dynamic_cast<TWitness&>(dialog->Control(0)).Typed, u"x"_s);
        dialog->Result = mrOk;
    });
    dialog->ShowModal();
    EXPECT_TRUE(b->Focused()) << "now it is its turn";
}

// The display answers late. Until then its reports must not be taken for a loss of the focus.
TEST_F(Form, GivesTheKeysToAPopupAtOnceAndTakesThemBack) {
    TWitness* const a = Add("a", 10, 10);
    Show();
    for (int round = 0; round < 5; ++round) {
        const auto popup = Another("inner", log);
        popup->SetKind(WindowKind::Popup);
        InNextLoop([&] {
            hand.Type(u"x"_s);
            popup->Hide();
        });
        popup->Show();
        Desk::Get().RunLoop([&] { return !popup->Visible(); });
        EXPECT_EQ(dynamic_cast<TWitness&>(popup->Control(0)).Typed, u"x"_s);
        EXPECT_TRUE(a->Focused());
    }
    Settle();
    hand.Type(u"y"_s);
    EXPECT_EQ(a->Typed, u"y"_s);
    EXPECT_THAT(TakeLog(), Not(AnyOf(Contains("a lost focus to"), Contains("a exit"))));
}

// A window manager may put a modal window above its own popup when it gets the keys back.
TEST_F(Form, StaysBelowItsPopupWhenAMessageHasClosed) {
    Show();
    const auto dialog = Another("b", log), popup = Another("inner", log);
    popup->SetKind(WindowKind::Popup);
    popup->SetOwnerForm(dialog.get());
    popup->SetBounds(dialog->BoundsRect());
    InNextLoop([&] {
        popup->Show();
        SettleActive();
        InNextLoop([] {
            SettleActive();
            QApplication::activeModalWidget()->close();
        });
        SystemDialogs().ShowMessage(MessageDialog());
        SettleActive();
        TakeLog();
        hand.Click(popup->Control(0), 5, 5);
        EXPECT_THAT(TakeLog(), Contains("inner click"));
        popup->Hide();
        dialog->Result = mrOk;
    });
    dialog->ShowModal();
}

// The display may activate it when it has long been hidden again.
TEST_F(Form, KeepsTheKeysFromAPopupThatOnlyFlashesUp) {
    TWitness* const a = Add("a", 10, 10);
    Show();
    const auto popup = Another("inner", log);
    popup->SetKind(WindowKind::Popup);
    for (int round = 0; round < 3; ++round) {
        popup->Show();
        popup->Hide();
        SettleActive();
        hand.Type(u"x"_s);
    }
    EXPECT_EQ(a->Typed, u"xxx"_s);
}

TEST_F(Form, IsActivatedByAPressBeforeItsControlGetsIt) {
    TWitness* const a = Add("a", 10, 10);
    const auto other = Another("b", log);
    std::vector<std::string> active;
    form->OnDeactivate = [&](TPersistent&) { active.push_back("form off"); };
    other->OnActivate = [&](TPersistent&) { active.push_back("other on"); };
    Show();
    other->Show();
    a->SetFocus();
    Settle();
    EXPECT_TRUE(form->Active());
    TakeLog();
    active.clear();
    hand.Click(other->Control(0), 5, 5);
    EXPECT_THAT(TakeLog(), ElementsAre("a lost focus to b", "b got focus from a", "b down", "b click", "b up"));
    EXPECT_THAT(active, ElementsAre("form off", "other on"));

    // A text may be refused when the form is left. The person goes on where he has clicked, and later returns to it.
    form->SetFocus();
    form->OnDeactivate = [&](TPersistent&) { a->SetFocus(); };
    hand.Click(other->Control(0), 5, 5);
    Settle();
    EXPECT_TRUE(other->Active());
    EXPECT_EQ(form->ActiveControl(), a);
    form->OnDeactivate = {};

    other->Hide();
    Settle();
    EXPECT_TRUE(a->Focused()) << "the form that was active before takes over";
}

TEST_F(Form, ClosesUnlessItIsRefused) {
    Show();
    bool may_close = false;
    form->OnCloseQuery = [&](TCustomForm&, bool& can_close) { can_close = may_close; };
    EXPECT_FALSE(form->Widget()->close());
    EXPECT_TRUE(form->Visible());
    may_close = true;
    EXPECT_TRUE(form->Widget()->close());
    EXPECT_FALSE(form->Visible());

    // What is typed is taken first, as when its control is left.
    form->Show();
    TWitness* const a = Add("a", 10, 10);
    a->SetFocus();
    a->OnLeave = [] { throw Exception(u"not a number"_s); };
    EXPECT_FALSE(form->Widget()->close());
    EXPECT_THAT(std::exchange(errors, {}), ElementsAre("not a number"));
    EXPECT_TRUE(a->Focused());
    a->OnLeave = {};
    TakeLog();
    form->OnClose = [&](TCustomForm&, CloseAction& action) { action = CloseAction::None; };
    EXPECT_FALSE(form->Widget()->close());
    EXPECT_THAT(TakeLog(), ElementsAre("a exit", "a enter")) << "it stays, after all";
    form->OnClose = {};
    EXPECT_TRUE(form->Widget()->close());
    EXPECT_THAT(TakeLog(), ElementsAre("a exit", "a lost focus to"));

    const WeakLink<TForm> freed(Create<TForm>(nullptr));
    freed->OnClose = [](TCustomForm&, CloseAction& action) { action = CloseAction::Free; };
    freed->Show();
    freed->Close();
    EXPECT_TRUE(freed) << "its handlers may still be at work";
    Settle();
    EXPECT_FALSE(freed);
}

// In a process of its own, because nothing runs after the end.
TEST_F(Form, EndsTheProgramUnlessAnotherIsOpenedInItsPlace) {
    if (IsRealDisplay())
        GTEST_SKIP() << "two processes can't share a connection to the display";
    const auto next = Another("b", log);
    const auto end = [&] {
        QGuiApplication::setQuitOnLastWindowClosed(true);
        Show();
        QTimer::singleShot(0, [&] {
            form->Close();
            next->Show();
            QTimer::singleShot(0, [&] { next->Close(); });
        });
        QTimer::singleShot(20s, [] { std::_Exit(2); });
        QCoreApplication::exec();
        std::_Exit(next->Visible() ? 1 : 7);
    };
    EXPECT_EXIT(end(), ::testing::ExitedWithCode(7), "");
}

TEST_F(Form, ShowsAndHidesWhateverItsHandlersDo) {
    form->OnShow = [](TPersistent&) { throw Exception(u"on the way in"_s); };
    form->OnHide = [](TPersistent&) { throw "on the way out"; };
    InNextLoop([&] {
        EXPECT_TRUE(form->Widget()->isVisible());
        form->Result = mrYes;
    });
    EXPECT_EQ(form->ShowModal(), mrYes);
    EXPECT_THAT(std::exchange(errors, {}), ElementsAre("on the way in", "on the way out"));
}

TEST_F(Form, ShowsAllOthersWhenOneControlFails) {
    struct Failing : TCustomControl {
        using TCustomControl::TCustomControl;
        void CreateWnd() override { throw Exception(u"no device"_s); }
    };
    struct Forgetful : TCustomControl {
        using TCustomControl::TCustomControl;
        void CreateWnd() override {}
    };
    struct Leaving : TCustomControl {  // released by a handler, for instance, which is no failure
        using TCustomControl::TCustomControl;
        void CreateWnd() override {
            TCustomControl::CreateWnd();
            Release(this);
        }
    };
    Create<Leaving>(form.get())->SetParent(form.get());
    Create<Failing>(form.get())->SetParent(form.get());
    Create<Forgetful>(form.get())->SetParent(form.get());
    TWitness* const a = Add("a", 10, 10);
    EXPECT_THROW(form->Show(), Exception);
    SettleActive();
    EXPECT_THAT(std::exchange(errors, {}), ElementsAre(testing::HasSubstr("Forgetful overrides CreateWnd")));
    hand.Click(*a, 5, 5);
    EXPECT_THAT(TakeLog(), Contains("a click"));
}

TEST_F(Form, KeepsItsActiveControlWhileAnotherProgramIsActive) {
    TWitness* const a = Add("a", 10, 10);
    TWitness* const b = Add("b", 10, 40);
    Show();
    Desk::Get().DeactivateApplication();
    EXPECT_THAT(TakeLog(), ElementsAre("a lost focus to"));
    EXPECT_EQ(form->ActiveControl(), a);
    form->SetActiveControl(b);
    EXPECT_FALSE(b->Focused());
    hand.Click(*b, 5, 5);
    EXPECT_THAT(TakeLog(), ElementsAre("b got focus from", "a exit", "b enter", "b down", "b click", "b up"));
}

TEST_F(Form, IsNotBelowThePointerAsAnIcon) {
    TWitness* const a = Add("a", 10, 10);
    Show();
    const auto above = Another("b", log);
    above->SetBounds(form->BoundsRect());
    above->OnClose = [](TCustomForm&, CloseAction& action) { action = CloseAction::Minimize; };
    above->Show();
    SettleActive();
    EXPECT_EQ(Desk::Get().FormAt(a->ClientToScreen({5, 5})), above.get());
    above->Close();
    SettleActive();
    EXPECT_EQ(Desk::Get().ControlAt(a->ClientToScreen({5, 5})), a);

    above->Show();
    SettleActive();
    EXPECT_FALSE(above->IsMinimized());
    EXPECT_TRUE(above->Active());
}

TEST_F(Form, TellsItsControlsWhereTheirLooksComeFrom) {
    TWitness* const a = Add("a", 10, 10);
    std::vector<int> told;
    const Listening watch = Desk::Get().HookSent([&](SeenMessage seen) {
        if (seen.Receiver == a && (seen.Message.Msg == CM_COLORCHANGED || seen.Message.Msg == CM_FONTCHANGED))
            told.push_back(seen.Message.Msg);
    });
    a->SetColor(form->Color());
    a->SetFont(form->Font());
    a->SetColor(form->Color());
    a->SetParentColor(true);
    a->SetParentColor(true);
    EXPECT_THAT(told, ElementsAre(CM_COLORCHANGED, CM_FONTCHANGED, CM_COLORCHANGED)) << "once for each change";
}

TEST_F(Form, PlacesItsControls) {
    struct {
        Align At;
        TRect Bounds, Placed;
    } const cases[] = {
        {Align::Client, {0, 0, 10, 10}, {30, 20, 180, 70}}, {Align::Left, {0, 0, 30, 10}, {0, 20, 30, 70}},
        {Align::Top, {0, 5, 10, 25}, {0, 0, 200, 20}},      {Align::Bottom, {0, 0, 10, 30}, {0, 70, 200, 100}},
        {Align::Right, {0, 0, 20, 10}, {180, 20, 200, 70}},
    };
    form->SetClientSize(200, 100);
    std::vector<TWitness*> controls;
    for (const auto& row : cases) {
        controls.push_back(Add("", 0, 0));
        controls.back()->SetBounds(row.Bounds);
        controls.back()->SetAlign(row.At);
    }
    for (std::size_t i = 0; i < std::size(cases); ++i)
        EXPECT_EQ(controls[i]->BoundsRect(), cases[i].Placed) << i;

    TWitness* const anchored = Add("anchored", 20, 30, 100, 40);
    anchored->SetAnchors(Anchor::Left | Anchor::Right | Anchor::Bottom);
    form->SetClientSize(10, 10);  // far too small for a while
    form->SetClientSize(250, 130);
    EXPECT_EQ(anchored->BoundsRect(), (TRect{20, 60, 170, 100}));
}

TEST_F(Form, LiesAboveItsOwnerAndAboveWhatItBlocks) {
    Show();
    const auto tool = Another("tool", log), dialog = Another("dialog", log);
    tool->SetOwnerForm(form.get());
    tool->SetStaysOnTop(true);
    tool->Show();
    const QWidget& window = *tool->Widget();
    EXPECT_EQ(window.windowType(), Qt::Dialog) << "X11 puts no other one above its owner";
    EXPECT_EQ(window.windowHandle()->transientParent(), form->Widget()->windowHandle());
    EXPECT_TRUE(window.windowFlags().testFlag(Qt::WindowMaximizeButtonHint));
    InNextLoop([&] {
        EXPECT_TRUE(dialog->Widget()->windowFlags().testFlag(Qt::WindowStaysOnTopHint));
        dialog->Result = mrOk;
    });
    dialog->ShowModal();
}

TEST_F(Form, KeepsTheOrderOfThoseAtOneEdge) {
    for (const Align edge : {Align::Top, Align::Bottom, Align::Left, Align::Right}) {
        const auto window = MakeOwned<TForm>();
        window->SetClientSize(200, 200);
        std::vector<TPanel*> strips;
        for (int i = 0; i < 3; ++i) {
            strips.push_back(Create<TPanel>(window.get()));
            strips.back()->SetParent(window.get());
            strips.back()->SetBounds(0, 0, 20, 20);
            strips.back()->SetAlign(edge);
        }
        const auto places = [&] {
            std::vector<TRect> found;
            std::ranges::transform(strips, std::back_inserter(found), &TPanel::BoundsRect);
            return found;
        };
        const std::vector<TRect> before = places();
        for (const bool visible : {false, true})
            for (TPanel* const strip : strips)
                strip->SetVisible(visible);
        EXPECT_EQ(places(), before) << "hidden and shown again";

        for (TPanel* const strip : strips) {
            const TRect bounds = strip->BoundsRect();
            strip->SetBounds(bounds.Left, bounds.Top, 70, 70);
            strip->SetBounds(strip->Left(), strip->Top(), 20, 20);
        }
        EXPECT_EQ(places(), before) << "unfolded and folded";

        const auto distance = [](const TRect& place) { return place.Left + place.Top; };
        const bool begins_at_zero = edge == Align::Top || edge == Align::Left;
        const TRect outermost =
            begins_at_zero ? std::ranges::min(before, {}, distance) : std::ranges::max(before, {}, distance);
        strips[1]->SetVisible(false);
        for (TPanel* const strip : {strips[0], strips[2]}) {
            strip->SetBounds(outermost);
            EXPECT_EQ(strip->BoundsRect(), outermost) << "moved there";
        }
    }
}

TEST_F(Form, StaysWithWhatCantStandInItself) {
    auto* const panel = Create<TPanel>(form.get());
    panel->SetParent(form.get());
    TWitness* const inside = Add("a", 10, 10);
    inside->SetParent(panel);
    Show();
    inside->SetFocus();
    log.clear();
    for (TWinControl* const parent : std::initializer_list<TWinControl*>{panel, inside}) {
        EXPECT_THROW(panel->SetParent(parent), EInvalidOperation);
        EXPECT_THROW(form->SetParent(parent), EInvalidOperation);
    }
    EXPECT_EQ(panel->Parent(), form.get());
    EXPECT_TRUE(form->Visible() && form->Active() && inside->Focused());
    EXPECT_THAT(log, ::testing::IsEmpty());
}

TEST_F(Form, ScalesWhatIsAnchoredInIt) {
    form->SetClientSize(200, 100);
    TWinControl* parent = form.get();
    for (int depth = 0; depth < 2; ++depth) {
        auto* const child = Create<TWinControl>(form.get());
        child->SetParent(parent);
        child->SetBounds(10, 10, 180 - 20 * depth, 80 - 20 * depth);
        child->SetAnchors(Anchor::Right | Anchor::Bottom);
        parent = child;
    }
    form->ScaleBy(2, 1);
    EXPECT_EQ(parent->Parent()->BoundsRect(), (TRect{20, 20, 380, 180}));
    EXPECT_EQ(parent->BoundsRect(), (TRect{20, 20, 340, 140}));
}

TEST_F(Form, IsReadAsADialogAndScalesWithItsLimitsAndLabels) {
    auto* const label = Create<TLabel>(form.get());
    label->SetParent(form.get());
    label->SetCaption(u"Text"_s);
    const int letters = label->Font().Height;
    Add("first", 0, 20);
    TWitness* const second = Add("second", 0, 40);
    second->SetName(u"Second"_s);
    ReadComponent(uR"(object Dialog: TForm
                        ActiveControl = Second
                        BorderIcons = [biSystemMenu]
                        ClientHeight = 300
                        ClientWidth = 400
                        Constraints.MinWidth = 380
                      end)"_s,
                  *form);
    form->ScaleBy(1, 2);
    Show();
    EXPECT_TRUE(second->Focused());
    EXPECT_EQ(form->ClientRect(), (TRect{0, 0, 200, 150}));
    EXPECT_EQ(label->Font().Height, letters / 2);
    EXPECT_FALSE(form->Widget()->windowFlags().testFlag(Qt::WindowMaximizeButtonHint));
}

TEST_F(Form, StoresTheOrderOfInheritedControlsAndItsHandlers) {
    RegisterClass(TPanel::Info());
    const QString ancestor_text = uR"(object Base: TForm
  object A: TPanel
  end
  object B: TPanel
  end
  object C: TPanel
  end
end
)"_s;
    const auto order = [](const TForm& read) {
        QString names;
        for (const TControl* const control : read.Controls())
            names += control->Name();
        return names;
    };
    const auto ancestor = MakeOwned<TForm>(), changed = MakeOwned<TForm>(), read = MakeOwned<TForm>();
    ReadComponent(ancestor_text, *ancestor);
    ReadComponent(ancestor_text, *changed);
    changed->Control(2).SendToBack();
    changed->OnResize = TNotifyEvent([](TPersistent&) {}).Named(u"FormResize"_s);

    const QString differences = WriteComponent(*changed, ancestor.get());
    Create<TPanel>(read.get())->SetParent(read.get());  // not from the form, and behind all others
    int resized = 0;
    ReadComponent(ancestor_text + differences, *read,
                  {{u"FormResize"_s, TNotifyEvent([&](TPersistent&) { ++resized; })}});
    EXPECT_EQ(order(*read), u"CAB"_s) << qPrintable(differences);
    read->SetWidth(500);
    EXPECT_EQ(resized, 1);
    UnregisterClass(TPanel::Info());
}

TEST_F(Form, StoresThePlaceThatItGoesBackTo) {
    const auto left = MakeOwned<TForm>(), next = MakeOwned<TForm>();
    left->SetBounds(100, 100, 300, 200);
    left->Show();
    SettleActive();
    left->Widget()->showMaximized();
    SettleActive();
    ASSERT_NE(left->Width(), 300);
    ReadComponent(WriteComponent(*left), *next);
    EXPECT_EQ(next->BoundsRect(), RectFromBounds(100, 100, 300, 200));
}

TEST_F(Form, OpensWithItsTitleBarOnTheScreen) {
    const auto placed_by_nobody = MakeOwned<TForm>();
    placed_by_nobody->SetClientSize(200, 100);
    placed_by_nobody->Show();
    SettleActive();
    ASSERT_TRUE(QApplication::activeWindow());
    EXPECT_GE(QApplication::activeWindow()->frameGeometry().top(), 0);
}

// On the other screen it would be of another size.
TEST_F(Form, OpensPopupsOnItsOwnScreenIfTheNextHasAnotherScale) {
    const QList<QScreen*> screens = QGuiApplication::screens();
    if (screens.size() < 2 || screens[0]->devicePixelRatio() == screens[1]->devicePixelRatio())
        GTEST_SKIP() << "needs two screens of different scale";
    const int border = screens[1]->geometry().left();
    form->SetBounds(border - 100, 80, 400, 200);
    Show();
    EXPECT_EQ(NearestInScaleOf(form.get(), {border - 90, 120}), (TPoint{border, 120}));
    EXPECT_EQ(NearestInScaleOf(form.get(), {border + 10, 120}), (TPoint{border + 10, 120}));
}

TEST_F(Form, OpensDialogsOnTheScreenOfTheFormBelowAndWhole) {
    for (const QScreen* const screen : QGuiApplication::screens()) {
        const TRect seen = TRect::FromQt(screen->availableGeometry());
        form->SetBounds(seen.Left + 60, seen.Top + 80, 300, 200);
        Show();
        const struct {
            FormPosition Position;
            TRect Given;
        } rows[] = {
            {FormPosition::ScreenCenter, {0, 0, 200, 100}},
            {FormPosition::OwnerFormCenter, {0, 0, 200, 100}},
            {FormPosition::ScreenCenter, {0, 0, 9000, 100}},
            // where it was closed while the screen was larger
            {FormPosition::Designed, {seen.Left + 50, seen.Top + 9000, seen.Left + 250, 19000}},
        };
        for (const auto& row : rows) {
            const auto dialog = Another("inner", log);
            dialog->Position = row.Position;
            dialog->SetBounds(row.Given);
            InNextLoop([&] {
                const TRect bounds = dialog->BoundsRect();
                EXPECT_EQ(seen.Intersected(bounds), bounds) << bounds.Left << " " << bounds.Top;
                EXPECT_GE(bounds.Width(), std::min(row.Given.Width(), seen.Width() - 20));
                EXPECT_GE(bounds.Height(), std::min(row.Given.Height(), seen.Height() - 40));
                dialog->Result = mrCancel;
            });
            dialog->ShowModal();
        }
    }
}

TEST_F(Form, FollowsTheFontOfTheApplicationWhileItIsOpen) {
    TWitness *const plain = Add("plain", 10, 10), *const large = Add("large", 10, 40), *const own = Add("own", 10, 70);
    TFont font = form->Font();
    font.Height = -30;
    large->SetFont(font);
    font.Name = u"Own"_s;
    own->SetFont(font);
    Show();
    const QFont before = QApplication::font();
    QApplication::setFont(QFont(u"Other"_s));
    Settle();
    EXPECT_EQ(plain->Font().Name, u"Other"_s);
    EXPECT_TRUE(plain->ParentFont());
    EXPECT_EQ(large->Font().Name, u"Other"_s);
    EXPECT_EQ(large->Font().Height, -30);
    EXPECT_EQ(own->Font().Name, u"Own"_s);
    QApplication::setFont(before);
    Settle();
    EXPECT_EQ(plain->Font().Name, TFont::DefaultName());
}

TEST_F(Form, ThatHidesWhileItAppearsDoesNotBecomeActive) {
    Show();
    const auto shy = MakeOwned<TForm>();
    shy->OnShow = [&](TPersistent&) { shy->Hide(); };
    shy->Show();
    EXPECT_EQ(Desk::Get().ActiveForm(), form.get());
}

TEST_F(Form, InsideAnotherShowsAsAControlDoes) {
    TWitness* const a = Add("a", 10, 10);
    const auto inner = Another("b", log);
    inner->SetParent(form.get());
    Show();
    a->SetFocus();
    inner->Hide();
    inner->Show();
    EXPECT_TRUE(inner->Visible());
    EXPECT_TRUE(a->Focused());

    inner->SetActiveControl(dynamic_cast<TWinControl*>(&inner->Control(0)));
    EXPECT_EQ(inner->ActiveControl(), &inner->Control(0));
    Release(&inner->Control(0));
    EXPECT_EQ(inner->ActiveControl(), nullptr);
    inner->SetParent(nullptr);
    inner->Show();
    SettleActive();
    EXPECT_TRUE(inner->Focused());
}

}  // namespace kwv
