#include "platform/controls/edit.h"
#include "platform/objects/object_text.h"
#include "platform/windows/docking.h"
#include "tests/platform/windows/witness.h"

#include <QWidget>
#include <QWindow>

namespace kwv {

using ::testing::ElementsAre;

namespace {

// Gives each client a page with its caption.
class TPages : public TCustomControl {
public:
    using TCustomControl::TCustomControl;
    bool IsFull = false;

protected:
    bool GetSiteInfo(TWinControl& client, TPoint at) override {
        return !ContainsControl(&client) && TCustomControl::GetSiteInfo(client, at);
    }
    void DockDrop(TDragDockObject& source, TPoint) override {
        new_page_ = Create<TCustomControl>(this);
        new_page_->SetText(source.Client()->Caption());
        new_page_->SetParent(this);
        new_page_->SetAlign(kwv::Align::Client);
        try {
            source.Client()->Dock(*this, source.DockRect);
        } catch (...) {
            Release(new_page_.Get());
            throw;
        }
        source.Client()->SetAlign(kwv::Align::Client);
    }
    void DoAddDockClient(TWinControl& client, const TRect&) override {
        if (IsFull)
            throw Exception(u"full"_s);
        client.SetParent(new_page_.Get());
    }
    void UnDockClient(TWinControl& client) override {
        left_page_ = client.Parent();
        client.SetAlign(kwv::Align::None);
    }
    void DoRemoveDockClient() override { Release(left_page_.Get()); }
    void DockNotification(TWinControl& client, int msg) override {
        if (msg == CM_TEXTCHANGED)
            client.Parent()->SetText(client.Caption());
        else
            client.Parent()->SetVisible(client.Visible());
    }

private:
    WeakLink<TWinControl> new_page_, left_page_;
};

class Docking : public WindowTest {
protected:
    Docking() : tool(AddTool("tool")), pages(Create<TPages>(form.get())) {
        tool->SetCaption(u"Tool"_s);
        pages->SetParent(form.get());
        pages->SetBounds(10, 60, 200, 100);
        pages->DockSite = true;
        Show();
    }
    TWitness* AddTool(const char* name) {
        TWitness* const added = Add(name, 10, 10);
        added->SetDragMode(DragMode::Automatic);
        added->SetDragKind(DragKind::Dock);
        return added;
    }
    void DragTo(TPoint screen) {
        hand.Move(*tool, 5, 5);
        hand.Press();
        hand.Move(*tool, 15, 5);  // the drag begins here
        hand.Move(screen);
    }
    void DropAt(TPoint screen) {
        DragTo(screen);
        hand.Release();
    }
    TPoint OnPages() const { return pages->ClientToScreen({50, 50}); }
    // The window of hints stays once any test has shown one.
    bool IsAlone() const {
        return std::ranges::count(Desk::Get().Forms(), WindowKind::Normal, &TCustomForm::Kind) == 1;
    }

    WeakLink<TWitness> tool;
    WeakLink<TPages> pages;
};

}  // namespace

TEST_F(Docking, GoesIntoASiteAndOutAgain) {
    DragTo(form->ClientToScreen({150, 20}));
    EXPECT_EQ(Desk::Get().ScreenCursor(), crArrow) << "it would get a window of its own";
    hand.Move(OnPages());
    EXPECT_EQ(Desk::Get().ScreenCursor(), crDrag);
    hand.Release();
    ASSERT_EQ(tool->HostDockSite(), pages.Get());
    EXPECT_EQ(tool->Parent()->Text(), u"Tool"_s);
    EXPECT_EQ(tool->BoundsRect(), pages->ClientRect());

    tool->SetCaption(u"Hammer"_s);
    EXPECT_EQ(tool->Parent()->Text(), u"Hammer"_s);
    tool->SetVisible(false);
    EXPECT_FALSE(tool->Parent()->Visible());
    tool->SetVisible(true);
    EXPECT_TRUE(tool->IsShowing());

    DropAt({500, 400});
    EXPECT_EQ(pages->ControlCount(), 0);
    TCustomForm* const window = GetParentForm(tool.Get());
    ASSERT_NE(window, form.get());
    EXPECT_TRUE(tool->IsShowing());
    EXPECT_EQ(window->Caption(), u"Hammer"_s);
    EXPECT_EQ(window->BoundsRect(), (TRect{485, 395, 565, 415})) << "as large as before, and held where it was taken";

    DropAt(OnPages());
    EXPECT_EQ(tool->HostDockSite(), pages.Get());
    EXPECT_TRUE(IsAlone()) << "the empty window is still there";
}

TEST_F(Docking, StaysWhereItIsWhenRefused) {
    pages->OnGetSiteInfo = [](TWinControl&, TWinControl&, TPoint, bool& can_dock) { can_dock = false; };
    DragTo(OnPages());
    EXPECT_EQ(Desk::Get().ScreenCursor(), crArrow);
    hand.Key(u"Esc"_s);
    hand.Release();
    EXPECT_EQ(tool->Parent(), form.get()) << "broken off";
    pages->OnGetSiteInfo = {};

    pages->IsFull = true;
    DropAt(OnPages());
    EXPECT_THAT(std::exchange(errors, {}), ElementsAre("full"));
    EXPECT_EQ(tool->Parent(), form.get());
    EXPECT_EQ(pages->ControlCount(), 0);
    pages->IsFull = false;

    EXPECT_TRUE(tool->ManualDock(pages.Get()));
    pages->OnUnDock = [](TWinControl&, TWinControl&, TWinControl*, bool& allow) { allow = false; };
    DropAt({500, 400});
    EXPECT_FALSE(tool->ManualDock(nullptr));
    EXPECT_EQ(tool->HostDockSite(), pages.Get());
    EXPECT_TRUE(IsAlone());
}

TEST_F(Docking, StandsFreelyInAPlainSite) {
    auto* const plain = Create<TCustomControl>(form.get());
    plain->SetParent(form.get());
    plain->SetBounds(220, 60, 70, 100);
    plain->DockSite = true;
    DropAt(plain->ClientToScreen({30, 40}));
    EXPECT_EQ(tool->Parent(), plain);
    EXPECT_EQ(tool->BoundsRect(), (TRect{15, 35, 95, 55}));
    EXPECT_TRUE(tool->ManualDock(pages.Get()));
    EXPECT_EQ(plain->ControlCount(), 0);
}

TEST_F(Docking, TakesAWholeForm) {
    const Owned<TForm> other = MakeOwned<TForm>();
    other->SetBounds(400, 300, 120, 90);
    other->SetCaption(u"Other"_s);
    other->SetDragKind(DragKind::Dock);
    other->SetDragMode(DragMode::Automatic);
    tool->SetParent(other.get());
    tool->SetDragMode(DragMode::Manual);
    other->Show();
    SettleActive();
    tool->SetFocus();

    const auto drag_to = [&](TPoint screen) {
        hand.Move(*other, 100, 70);
        hand.Press();
        hand.Move(*other, 90, 70);
        hand.Move(screen);
        hand.Release();
    };
    drag_to(OnPages());
    ASSERT_EQ(other->HostDockSite(), pages.Get());
    EXPECT_EQ(other->Parent()->Text(), u"Other"_s);
    EXPECT_TRUE(IsAlone());
    EXPECT_EQ(tool->ClientToScreen({0, 0}), pages->ClientToScreen({10, 10}));
    other->SetCaption(u"New"_s);
    EXPECT_EQ(other->Parent()->Text(), u"New"_s);
    hand.Click(*tool, 5, 5);
    hand.Type(u"x"_s);
    EXPECT_EQ(tool->Typed, u"x"_s);
    EXPECT_EQ(form->ActiveControl(), tool.Get());
    hand.Key(u"Tab"_s);
    EXPECT_THROW(other->ShowModal(), EInvalidOperation);

    drag_to({500, 400});
    EXPECT_EQ(GetParentForm(tool.Get()), other.get());
    EXPECT_TRUE(tool->IsShowing());
    EXPECT_EQ(other->BoundsRect(), (TRect{410, 330, 530, 420}));
    EXPECT_EQ(pages->ControlCount(), 0);
    hand.Click(*tool, 5, 5);
    hand.Type(u"y"_s);
    EXPECT_EQ(tool->Typed, u"xy"_s);
    tool->SetParent(form.get());

    // A program ends with its last window, and that isn't one.
    const QWindow* const torn_out = other->Widget()->windowHandle();
    EXPECT_EQ(torn_out->transientParent(), form->Widget()->windowHandle());
}

TEST_F(Docking, AFormIsHiddenWithWhatItStandsIn) {
    const auto document = MakeOwned<TForm>();
    for (const bool is_site : {false, true}) {
        document->Show();
        ASSERT_TRUE(document->ManualDock(pages.Get()));
        Release(is_site ? pages.Get() : document->Parent());
        EXPECT_FALSE(document->Visible());
        EXPECT_TRUE(IsAlone());
        document->Show();
        EXPECT_TRUE(document->IsWindowVisible()) << "whoever holds it can show it again";
    }
}

TEST_F(Docking, AWindowGoesIntoTheSiteThatItCovers) {
    const auto toolbox = MakeOwned<TForm>();
    toolbox->SetDragMode(DragMode::Automatic);
    toolbox->SetDragKind(DragKind::Dock);
    for (TWinControl* const client : std::initializer_list<TWinControl*>{tool.Get(), toolbox.get()}) {
        client->SetBounds(0, 0, 250, 150);
        client->SetVisible(true);
        ASSERT_TRUE(client->ManualDock(nullptr));
        GetParentForm(client)->SetBounds(RectFromBounds(form->Left(), form->Top(), 250, 150));
        SettleActive();
        const auto slip = [&](TPoint by) {
            const TPoint from = client->ClientToScreen({60, 80});
            hand.Move(from);
            hand.Press();
            hand.Move(from + by);
            hand.Release();
            SettleActive();
        };
        slip({8, 8});
        ASSERT_EQ(client->HostDockSite(), pages.Get());
        slip({8, 8});
        EXPECT_EQ(client->HostDockSite(), pages.Get()) << "it isn't torn out by a press that slips";
    }
}

TEST_F(Docking, OutsideItHasTheSizeFromBefore) {
    const auto toolbox = MakeOwned<TForm>(), next = MakeOwned<TForm>();
    toolbox->SetBounds(0, 0, 250, 150);
    ASSERT_TRUE(toolbox->ManualDock(pages.Get()));
    ReadComponent(WriteComponent(*toolbox), *next);
    EXPECT_EQ((TSize{next->Width(), next->Height()}), (TSize{250, 150})) << "stored while it was docked";

    for (TWinControl* const client : std::initializer_list<TWinControl*>{tool.Get(), toolbox.get()}) {
        client->SetBounds(0, 0, 250, 150);
        client->SetVisible(true);
        for (TWinControl* const site : std::initializer_list<TWinControl*>{pages.Get(), nullptr, pages.Get(), nullptr})
            ASSERT_TRUE(client->ManualDock(site));
        SettleActive();
        EXPECT_EQ((TSize{client->Width(), client->Height()}), (TSize{250, 150}));
    }
}

TEST_F(Docking, TheWindowShowsAndHidesWithItsControl) {
    EXPECT_TRUE(tool->ManualDock(nullptr));
    Settle();
    TCustomForm* const window = GetParentForm(tool.Get());
    window->Close();
    EXPECT_FALSE(tool->Visible());
    EXPECT_FALSE(window->Visible());
    tool->SetVisible(true);
    EXPECT_TRUE(tool->IsShowing());
}

TEST_F(Docking, NothingIsLeftOfTheDead) {
    tool->ManualDock(pages.Get());
    Release(tool.Get());
    EXPECT_EQ(pages->ControlCount(), 0) << "a page without its control";

    tool = Add("floating", 10, 10);
    tool->ManualDock(nullptr);
    Release(tool.Get());
    EXPECT_TRUE(IsAlone());

    tool = AddTool("dragged");
    DragTo(OnPages());
    Release(tool.Get());
    hand.Release();
    EXPECT_EQ(pages->ControlCount(), 0);

    tool = AddTool("left");
    DragTo(OnPages());
    Release(pages.Get());
    hand.Release();
    EXPECT_NE(GetParentForm(tool.Get()), form.get()) << "its site is gone: it gets a window";
}

// A new window would else begin in its first control, and what is typed next would take the place of the text there.
TEST_F(Docking, TypingGoesOnInAWindowOfItsOwn) {
    const auto toolbox = MakeOwned<TForm>();
    for (TWinControl* const client : std::initializer_list<TWinControl*>{tool.Get(), toolbox.get()}) {
        std::vector<TCustomEdit*> edits;
        for (const int top : {10, 40}) {
            edits.push_back(Create<TCustomEdit>(client));
            edits.back()->SetParent(client);
            edits.back()->SetTop(top);
        }
        client->SetVisible(true);
        ASSERT_TRUE(client->ManualDock(pages.Get()));
        edits[1]->SetFocus();
        SettleActive();
        hand.Type(u"a"_s);
        ASSERT_TRUE(client->ManualDock(nullptr));
        SettleActive();
        hand.Type(u"b"_s);
        EXPECT_EQ(edits[1]->Text().toStdString(), "ab");
        EXPECT_EQ(edits[0]->Text().toStdString(), "");
    }
}

// The window of its own is of a fixed size, which the page isn't.
TEST_F(Docking, FormIsTypedInOnItsWayIntoASiteAndOut) {
    const auto other = MakeOwned<TForm>(), docked = MakeOwned<TForm>();
    other->SetBounds(400, 80, 200, 100);
    docked->SetBounds(400, 260, 150, 90);
    docked->SetBorderStyle(BorderStyle::ToolWindow);
    TWitness* const typed = AddTool("typed");
    typed->SetParent(docked.get());
    for (TForm* const window : {other.get(), docked.get()}) {
        window->Show();
        SettleActive();
    }
    typed->SetFocus();
    log.clear();
    const auto go_on = [&](const QString& letter) {
        SettleActive();
        hand.Type(letter);
    };
    docked->SetStaysOnTop(true);
    go_on(u"a"_s);
    docked->ManualDock(pages.Get());
    go_on(u"b"_s);
    EXPECT_TRUE(form->Active());
    const TPoint corner = docked->ClientToScreen({0, 0});
    docked->ManualDock(nullptr);
    go_on(u"c"_s);
    EXPECT_EQ(typed->Typed, u"abc"_s);
    EXPECT_EQ(std::ranges::count(log, "typed exit"), 0);
    EXPECT_EQ(docked->BoundsRect(), RectFromBounds(corner, {150, 90}));
}

// The form around it has somebody else in it still, who is left now.
TEST_F(Docking, FormIsTypedInWhateverItsSurroundingsSay) {
    TWitness& former = *Add("former", 100, 10);
    former.SetParent(Add("around", 100, 10));
    TWitness& next = *Add("next", 10, 35);
    for (const char* const way : {"shows a message", "refuses and is disabled"}) {
        const auto docked = MakeOwned<TForm>();
        docked->SetBounds(400, 260, 150, 90);
        TWitness* const typed = AddTool("typed");
        typed->SetParent(docked.get());
        docked->Show();
        SettleActive();
        former.SetFocus();
        typed->SetFocus();
        log.clear();
        former.OnLeave = [&, refuses = way[0] == 'r'] {
            if (refuses)
                throw Exception(u"refused"_s);
            const auto message = MakeOwned<TForm>();
            InNextLoop([&] { message->Result = mrOk; });
            message->ShowModal();
        };
        former.SetEnabled(way[0] != 'r');
        docked->ManualDock(pages.Get());
        EXPECT_EQ(std::ranges::count(log, "around exit"), 1) << way;
        EXPECT_EQ(std::ranges::count(log, "typed exit"), 0) << way;
        next.SetFocus();
        EXPECT_EQ(std::ranges::count(log, "typed exit"), 1) << way;
        former.OnLeave = {};
        errors.clear();
    }
}

}  // namespace kwv
