// The popup edit borrows a control, and always gives it back.
#include "library/editors/dropdown/popup_edit.h"

#include "library/editors/description/edit_errors.h"
#include "platform/controls/button.h"
#include "platform/controls/panel.h"
#include "tests/library/editors/dropdown/drop_down_test.h"

namespace kwv {

using ::testing::Contains;
using ::testing::ElementsAre;

namespace {

class PopupEdit : public DropDownTest {
protected:
    PopupEdit() {
        panel->SetParent(form.get());
        panel->SetBounds(Home);
        panel->SetVisible(false);
        inside->SetParent(panel);
        front = Add("front", 300, 10);
        settings.SetPopupControl(panel);
        edit.PopupWindow().RunsMessageLoop = false;
        Watch(edit);
        Enter(edit);
    }

    void ExpectPanelAtHome() const {
        EXPECT_EQ(panel->Parent(), form.get());
        EXPECT_EQ(panel->BoundsRect(), Home);
        EXPECT_EQ(panel->Align(), Align::None);
        EXPECT_FALSE(panel->Visible());
        EXPECT_EQ(panel->TabOrder(), front->TabOrder() - 1);
        EXPECT_EQ(form->Controls().back(), front);
    }

    static constexpr TRect Home{200, 200, 350, 320};
    TqvPopupEdit& edit = AddEditor<TqvPopupEdit>(Variant::Null());
    TqvPopupEditProperties& settings = edit.Properties();
    TPanel* const panel = Create<TPanel>(form.get());
    TCustomEdit* const inside = Create<TCustomEdit>(form.get());
    TWitness* front = nullptr;
};

class PopupEdits : public DropDownTest {};

}  // namespace

TEST_F(PopupEdits, PassTheStepsOfEveryEditor) {
    CheckEditor<TqvPopupEdit>({.Value = u"a"_s,
                               .Change = [](Hand& user, TqvCustomEdit&) { user.Type(u"b"_s); },
                               .LeaveAlone = {u"MaskKind"_s}});
}

TEST_F(PopupEdit, WrapsItsControl) {
    Open(edit);
    EXPECT_EQ(PopupSize(edit), (TSize{152, 122}));
    EXPECT_EQ(panel->BoundsRect(), (TRect{1, 1, 151, 121}));
    EXPECT_TRUE(inside->Focused() && edit.Focused());
    settings.SetPopupClientEdge(true);
    EXPECT_EQ(PopupSize(edit), (TSize{156, 126}));
    edit.SetDroppedDown(false);
    ExpectPanelAtHome();
    EXPECT_TRUE(edit.InnerEdit()->Focused());

    panel->SetBounds(0, 0, 60, 40);
    Open(edit);
    EXPECT_EQ(PopupSize(edit), (TSize{100, 100}));
    edit.SetDroppedDown(false);
    settings.PopupAutoSize = false;
    Open(edit);
    EXPECT_EQ(PopupSize(edit), (TSize{250, 200}));
    edit.SetDroppedDown(false);

    TFont large = form->Font();
    large.Height = -24;
    form->SetFont(large);
    Open(edit);
    EXPECT_EQ(inside->Font().Height, -24) << "its letters are those of the form";
}

TEST_F(PopupEdit, IsFocusedUntilItsPopupHasClosed) {
    Open(edit);
    const TNotifyEvent closing = edit.PopupWindow().OnPopupClosing;
    edit.PopupWindow().OnPopupClosing = [&](TPersistent& window) {
        closing(window);
        EXPECT_TRUE(edit.Focused()) << "a value that the editor takes now is the person's";
        log = {"closing"};
    };
    edit.SetDroppedDown(false);
    EXPECT_THAT(log, Contains("closing"));
    EXPECT_TRUE(edit.Focused());
}

TEST_F(PopupEdit, GivesItsControlBackAtEveryEnd) {
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"a click elsewhere", [&] { Settle(), hand.Click(*form, 380, 380); }},
        {"a click on the arrow", [&] { Settle(), hand.Click(edit, 110, 9); }},
        {"hidden before the popup shows", [&] { edit.SetVisible(false); }},
        {"hidden while it shows", [&] { Settle(), edit.SetVisible(false); }},
        {"another control", [&] { Settle(), settings.SetPopupControl(Create<TPanel>(form.get())); }},
        {"released", [&] { Settle(), Release(&edit); }},
    };
    for (const auto& [what, end] : ends) {
        SCOPED_TRACE(what);
        edit.SetVisible(true);
        settings.SetPopupControl(panel);
        Enter(edit);
        edit.SetDroppedDown(true);
        EXPECT_NE(panel->Parent(), form.get());
        end();
        Settle();
        ExpectPanelAtHome();
        EXPECT_EQ(std::ranges::count(log, "finished"), 1);
        EXPECT_TRUE(OpenPopupWindows().empty());
    }
}

TEST_F(PopupEdit, CopesWithWhatEndsMeanwhile) {
    auto* const shelf = Create<TPanel>(form.get());
    shelf->SetParent(form.get());
    panel->SetParent(shelf);
    Open(edit);
    Release(shelf);
    edit.SetDroppedDown(false);
    EXPECT_EQ(panel->Parent(), nullptr);

    Open(edit);
    Release(panel);
    EXPECT_FALSE(edit.DroppedDown() || settings.PopupControl());
}

TEST_F(PopupEdit, SharesItsControlAndShowsAFormWithoutBorder) {
    auto& other = AddEditor<TqvPopupEdit>(Variant::Null());
    other.PopupWindow().RunsMessageLoop = false;
    auto* const dialog = Create<TForm>(form.get());
    dialog->SetBounds(Home);
    settings.SetPopupControl(dialog);
    other.Properties().SetPopupControl(dialog);
    Open(edit);
    Open(other);
    EXPECT_FALSE(edit.DroppedDown());
    EXPECT_EQ(dialog->Parent(), &other.PopupWindow());
    EXPECT_EQ(dialog->BorderStyle(), BorderStyle::None);
    other.SetDroppedDown(false);
    EXPECT_FALSE(dialog->Parent() || dialog->Visible());
    EXPECT_EQ(dialog->BorderStyle(), BorderStyle::Sizeable);
}

TEST_F(PopupEdit, RefusesToStandInItsOwnPopup) {
    for (TControl* const around : std::initializer_list<TControl*>{form.get(), &edit, &edit.PopupWindow()}) {
        settings.SetPopupControl(around);
        Keys({"F4"});
        EXPECT_THAT(std::exchange(errors, {}), ElementsAre("Circular referencing is not allowed"));
    }
    EXPECT_TRUE(log.empty());

    settings.SetPopupControl(nullptr);
    settings.OnInitPopup = [&](TPersistent&) { settings.SetPopupControl(form.get()); };
    EXPECT_THROW(edit.SetDroppedDown(true), EqvEditError);
    EXPECT_FALSE(form->Parent());
    EXPECT_THAT(log, ElementsAre("finished"));
}

TEST_F(PopupEdit, HandsWhatIsTypedToItsPopup) {
    edit.PopupWindow().RunsMessageLoop = true;
    InNextLoop([&] {
        Settle();
        EXPECT_EQ(inside->Text(), u"中文");
        edit.ClosePopupWithReason(TqvEditCloseUpReason::Accept);
    });
    for (const QChar character : u"中文"_s)
        Desk::Get().Post(*edit.InnerEdit(), WM_CHAR, character.unicode());
    Settle();
    EXPECT_THAT(log, ElementsAre("init", "popup", "finished", "closed 4", "close up"));
    EXPECT_TRUE(edit.InnerEdit()->Focused() && edit.Text().isEmpty());
}

TEST_F(PopupEdit, HandsTheKeyThatActivatesItInACellToItsPopup) {
    auto& cell = AddEditor<TqvPopupEdit>(u"old"_s, EditPlacement::Inplace);
    cell.PopupWindow().RunsMessageLoop = false;
    cell.Properties().SetPopupControl(panel);
    TqvEditDataSlot data;
    cell.ActivateByKey(u'x', data);
    Settle();
    EXPECT_EQ(inside->Text(), u"x");
    EXPECT_TRUE(cell.Deactivate());
    EXPECT_EQ(PlainText(cell.EditValue()), u"old");
    EXPECT_EQ(panel->Parent(), form.get());
}

TEST_F(PopupEdit, AsksBeforeAResultClosesIt) {
    edit.PopupWindow().RunsMessageLoop = true;
    auto* const cancel = Create<TButton>(form.get());
    cancel->SetParent(panel);
    cancel->SetTop(50);
    cancel->Cancel = true;
    cancel->ModalResult = mrCancel;
    int asked = 0;
    settings.OnCloseQuery = [&](TPersistent&, bool& can_close) {
        can_close = ++asked > 1;
        if (!can_close)
            Desk::Get().PostWork([&] { cancel->Click(); });
    };
    InNextLoop([&] { Keys({"Esc"}); });
    Open(edit);
    EXPECT_EQ(asked, 2);
    EXPECT_THAT(log, Contains("closed 3"));
}

TEST_F(PopupEdit, EscapeClosesWhatHasNoUseForIt) {
    edit.PopupWindow().RunsMessageLoop = true;
    InNextLoop([&] { Keys({"Esc"}); });
    Open(edit);
    EXPECT_THAT(log, Contains("closed 3"));
    EXPECT_TRUE(edit.InnerEdit()->Focused());
}

// Unless a control in it has a use for the key, as an editor with a popup of its own has.
TEST_F(PopupEdit, ClosesByTheKeyThatOpensIt) {
    auto& list = AddEditor<TqvComboBox>(u"a"_s);
    list.Properties().Items().Add(u"a"_s);
    list.SetParent(panel);
    for (const char* const key : {"F4", "Alt+Up", "Alt+Down"}) {
        log.clear();
        Open(edit);
        inside->SetFocus();
        Keys({key});
        EXPECT_THAT(log, Contains("closed 2")) << key;
        EXPECT_TRUE(edit.InnerEdit()->Focused()) << key;

        Open(edit);
        list.SetFocus();
        Keys({key});
        EXPECT_TRUE(edit.DroppedDown() && list.DroppedDown()) << key;
        list.SetDroppedDown(false);
        edit.SetDroppedDown(false);
    }
}

TEST_F(PopupEdit, SurvivesAQuestionThatThrowsOrReleases) {
    settings.SetPopupSysPanelStyle(true);
    const auto click_close = [&] {
        const TPoint close = edit.PopupWindow().ViewInfo().CloseButtonBounds.TopLeft();
        hand.Click(edit.PopupWindow(), close.X + 5, close.Y + 5);
    };
    Open(edit);
    settings.OnCloseQuery = [](TPersistent&, bool&) { throw Exception(u"no"_s); };
    click_close();
    EXPECT_THAT(std::exchange(errors, {}), ElementsAre("no"));
    EXPECT_TRUE(edit.DroppedDown()) << "it counts as a veto";
    settings.OnCloseQuery = [&](TPersistent&, bool&) { Release(&edit); };
    click_close();
    ExpectPanelAtHome();
}

TEST_F(PopupEdit, OpensUpwardsWhereThereIsNoRoomBelow) {
    const TRect screen = Desk::Get().WorkArea({0, 0});
    form->SetBounds(60, screen.Bottom - 420, 400, 400);
    edit.SetTop(370);
    edit.Style().SetShadow(true);
    settings.SetPopupSysPanelStyle(true);
    Enter(edit);
    Open(edit);
    const TqvCustomEditPopupWindow& window = edit.PopupWindow();
    const TRect before = window.BoundsRect();
    EXPECT_EQ(window.ViewInfo().GripCorner, GripCorner::TopRight);
    EXPECT_EQ(before.Bottom - 3, edit.ClientToScreen({0, 1}).Y);
    EXPECT_FALSE(window.HitTest({50, window.Height() - 2})) << "no shadow on the editor";
    EXPECT_TRUE(window.HitTest({140, window.Height() - 2}));

    DragGrip(edit, {15, -30});
    hand.Release();
    EXPECT_EQ(window.BoundsRect(), (TRect{before.Left, before.Top - 30, before.Right + 15, before.Bottom}));
    EXPECT_EQ(panel->BoundsRect(), window.ViewInfo().ClientRect);
    DragGrip(edit, {-150, 150});
    hand.Release();
    EXPECT_EQ(window.BoundsRect(), (TRect{before.Left, before.Bottom - 100, before.Left + 100, before.Bottom}));
}

}  // namespace kwv
