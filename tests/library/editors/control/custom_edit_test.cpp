// What all editors do, seen through the text editor: validation, posting, buttons, shared properties and sizes.
#include "library/editors/description/edit_errors.h"
#include "library/editors/text/text_edit.h"
#include "library/editors/text/text_view.h"
#include "platform/windows/dialogs.h"
#include "platform/windows/hints.h"
#include "tests/library/editors/editor_checks.h"

#include <QLineEdit>
#include <QVBoxLayout>

namespace kwv {

using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;

namespace {

constexpr const char* InvalidValue = "Invalid input value. Use escape key to abandon changes";

using TextItem = TqvEditRepositoryItemOf<TqvTextEditProperties>;

// A field of a record, which is being edited from the first change until the value is stored.
struct FieldBinding : TqvEditDataBinding {
    struct Field : TqvCustomEditDefaultValuesProvider {
        bool IsDataBound() const override { return true; }
        bool IsValidChar(QChar key) const override { return key != u'#'; }
    };
    explicit FieldBinding(TqvCustomEdit& edit) : TqvEditDataBinding(edit, std::make_unique<Field>()) {}

    bool StartEditing() override { return IsEditing = true; }
    bool GetEditing() const override { return IsEditing; }
    Variant GetStoredValue() const override { return Stored; }
    void StoreValue(const Variant& value) override {
        if (value == Variant(u"full"))
            throw Exception(u"The disk is full"_s);
        Stored = value;
        IsEditing = false;
    }

    Variant Stored = u"stored";
    bool IsEditing = false;
};

struct TFieldEdit : TqvTextEdit {
    using TqvTextEdit::TqvTextEdit;
    std::unique_ptr<TqvEditDataBinding> CreateDataBinding() override { return std::make_unique<FieldBinding>(*this); }
    FieldBinding& Field() const { return static_cast<FieldBinding&>(DataBinding()); }
};

// The least that a binding has to do.
template <class Provider = TqvCustomEditDefaultValuesProvider>
struct TStoredEdit : TqvTextEdit {
    using TqvTextEdit::TqvTextEdit;
    struct Binding : TqvEditDataBinding {
        explicit Binding(TqvCustomEdit& edit) : TqvEditDataBinding(edit, std::make_unique<Provider>()) {}
        void StoreValue(const Variant& value) override {
            static_cast<TStoredEdit&>(Edit()).Stored.push_back(value.ToString().toStdString());
        }
    };
    std::unique_ptr<TqvEditDataBinding> CreateDataBinding() override { return std::make_unique<Binding>(*this); }
    Log Stored;
};

// An editor as an application makes it, with the settings of the base.
struct TDigitEdit : TqvCustomEdit {
    using TqvCustomEdit::TqvCustomEdit;
    void DoEditKeyPress(QChar& key) override {
        const auto by_person = AsUserAction();
        ChangeEditValue(std::exchange(key, {}).digitValue());
        DoChange();
    }
};

struct TCountingEdit : TqvTextEdit {
    using TqvTextEdit::TqvTextEdit;
    void ApplyPropertiesChange() override {
        ++Applied;
        TqvTextEdit::ApplyPropertiesChange();
    }
    bool UsesAnchorX() const override { return true; }
    int Applied = 0;
};

// Two editors below a control that has the focus at first.
class CustomEdit : public EditorTest {
protected:
    CustomEdit() {
        SystemDialogs().Beep = [this] { log.emplace_back("beep"); };
        a.Properties().OnChange = Logging("change");
        a.Properties().OnEditValueChanged = Logging("value");
        a.Properties().OnButtonClick = [this](TPersistent&, int index) {
            log.push_back("button " + std::to_string(index));
        };
        a.OnExit = Logging("exit");
        Show();
        first.SetFocus();
    }
    ~CustomEdit() override { SystemDialogs() = dialogs_; }

    TNotifyEvent Logging(const char* what) {
        return [this, what](TPersistent&) { log.emplace_back(what); };
    }
    void TabIntoAAndType(const QString& text) {
        hand.Key(u"Tab"_s);
        log.clear();
        hand.Type(text);
    }
    Log TakeErrors() { return std::exchange(errors, {}); }

    TWitness& first = *Add("First", 10, 10);
    TqvTextEdit& a = AddEditor<TqvTextEdit>(u"a"_s);
    TqvTextEdit& b = AddEditor<TqvTextEdit>(u"b"_s);

private:
    Dialogs dialogs_ = SystemDialogs();
};

using AnyEditor = EditorTest;

}  // namespace

TEST_F(AnyEditor, TheTextEditorPassesTheStepsOfEveryEditor) {
    CheckEditor<TqvTextEdit>({.Value = u"old", .Change = [](Hand& hand, TqvCustomEdit&) { hand.Type(u"x"_s); }});
}

// --- The value

TEST_F(CustomEdit, WhatIsTypedBecomesTheValueWhenTheEditorIsLeft) {
    TabIntoAAndType(u"xy"_s);
    EXPECT_THAT(TakeLog(), ElementsAre("change", "change"));
    EXPECT_EQ(a.EditValue().ToString(), u"a");
    EXPECT_EQ(a.GetCurrentValue().ToString(), u"xy");

    hand.Key(u"Tab"_s);
    EXPECT_THAT(TakeLog(), ElementsAre("value", "exit"));
    EXPECT_EQ(a.EditValue().ToString(), u"xy");
    EXPECT_FALSE(a.EditModified());
    EXPECT_TRUE(b.Focused());
}

TEST_F(CustomEdit, EscapeBringsBackTheValueOfTheEntry) {
    a.OnKeyPress = [this](TWinControl&, QChar& key) { log.push_back("key " + std::to_string(key.unicode())); };
    a.Properties().ValidateOnEnter = true;
    TabIntoAAndType(u"x"_s);
    hand.Key(u"Return"_s);
    EXPECT_EQ(a.EditValue().ToString(), u"x");
    log.clear();

    hand.Key(u"Esc"_s);
    EXPECT_THAT(TakeLog(), ElementsAre("change", "value")) << "and its character is swallowed";
    EXPECT_EQ(a.EditValue().ToString(), u"a");
    EXPECT_EQ(a.SelText(), u"a");
    EXPECT_TRUE(a.ModifiedAfterEnter());
}

TEST_F(CustomEdit, TheClearKeyActsForThePerson) {
    a.Properties().ClearKey = TextToShortCut(u"Ctrl+D"_s);
    a.OnEditing = [](TPersistent&, bool& can_edit) { can_edit = false; };
    TabIntoAAndType({});
    hand.Key(u"Ctrl+D"_s);
    EXPECT_EQ(a.EditValue().ToString(), u"a");

    a.OnEditing = nullptr;
    hand.Key(u"Ctrl+D"_s);
    EXPECT_THAT(TakeLog(), ElementsAre("change", "value"));
    EXPECT_TRUE(a.ModifiedAfterEnter());
    hand.Key(u"Tab"_s);
    EXPECT_TRUE(a.EditValue().IsNull()) << "and not the empty text that shows it";
}

TEST_F(CustomEdit, LockedEventsFireOnceAtTheEndOrNotAtAll) {
    log.clear();
    {
        const auto outer = a.LockChangeEvents();
        for (const char16_t* const value : {u"1", u"2"}) {
            const auto inner = a.LockChangeEvents();
            a.SetEditValue(value);
        }
        EXPECT_THAT(log, IsEmpty());
    }
    EXPECT_THAT(TakeLog(), ElementsAre("change", "value"));
    {
        const auto lock = a.LockChangeEvents(TqvCustomEdit::Pending::Drop);
        a.SetEditValue(u"3");
    }
    {
        const auto lock = a.LockChangeEvents();
        a.SetEditValue(Variant::Text(u"3"_s));
    }
    EXPECT_THAT(log, IsEmpty());
}

// --- Validation and posting

TEST_F(CustomEdit, ARefusedTextKeepsTheFocusAtEachTry) {
    QString reason = QString::fromLatin1(InvalidValue);
    a.Properties().OnValidate = [&](TPersistent&, Variant&, QString& text, bool& error) {
        error = true;
        if (reason.isEmpty())
            text.clear();
    };
    a.OnEnter = Logging("enter");
    TabIntoAAndType(u"xy"_s);
    log.clear();
    const std::function<void()> tries[] = {[&] { hand.Click(b, 30, 8); }, [&] { hand.Click(b, 30, 8); },
                                           [&] { hand.Key(u"Tab"_s); }, [&] { hand.Click(first, 5, 5); }};
    for (const auto& leave : tries) {
        leave();
        EXPECT_THAT(TakeErrors(), ElementsAre(InvalidValue));
        EXPECT_TRUE(a.Focused());
        EXPECT_TRUE(a.ViewInfo().State.testFlag(TqvContainerStateItem::Active));
        EXPECT_FALSE(b.ViewInfo().State.testFlag(TqvContainerStateItem::Active));
        EXPECT_EQ(a.SelText(), u"xy");
        EXPECT_THAT(TakeLog(), ::testing::Each(::testing::StartsWith("First")));
    }

    reason.clear();
    hand.Click(b, 30, 8);
    EXPECT_THAT(TakeErrors(), IsEmpty());
    EXPECT_TRUE(a.Focused());
    hand.Key(u"Esc"_s);
    hand.Click(b, 30, 8);
    EXPECT_TRUE(b.Focused());
    EXPECT_EQ(a.EditValue().ToString(), u"a");
}

TEST_F(CustomEdit, OnValidateMayCorrectWhatItTakesOrRefuses) {
    a.Properties().BeepOnError = true;
    a.Properties().OnValidate = [](TPersistent&, Variant& value, QString& text, bool& error) {
        error = value.ToString().size() > 2;
        value = value.ToString().left(2).toUpper();
        text = u"Two letters"_s;
    };
    TabIntoAAndType(u"xyz"_s);
    hand.Key(u"Tab"_s);
    EXPECT_THAT(TakeErrors(), ElementsAre("Two letters"));
    EXPECT_THAT(log, ::testing::Contains("beep"));
    EXPECT_EQ(a.SelText(), u"XY");

    hand.Type(u"q"_s);
    hand.Key(u"Tab"_s);
    EXPECT_EQ(a.EditValue().ToString(), u"Q");
}

TEST_F(CustomEdit, ADataBindingGetsTheValueOrSendsThePersonBack) {
    auto& edit = AddEditor<TFieldEdit>(u"stored"_s);
    edit.SetFocus();
    hand.Type(u"fu#ll"_s);
    EXPECT_THAT(log, ::testing::Contains("beep"));
    hand.Click(b, 30, 8);
    EXPECT_THAT(TakeErrors(), ElementsAre("The disk is full"));
    EXPECT_TRUE(edit.Focused());
    EXPECT_FALSE(edit.IsPosting());

    hand.Type(u"new"_s);
    hand.Click(b, 30, 8);
    EXPECT_EQ(edit.Field().Stored.ToString(), u"new");
}

TEST_F(CustomEdit, ABindingMayDoNothingButStoreTheValue) {
    const auto change = [this](auto& edit) {
        edit.SetFocus();
        hand.Type(u"typed"_s);
        hand.Click(b, 30, 8);
        edit.SetFocus();
        hand.Click(b, 30, 8);
        EXPECT_THAT(std::exchange(edit.Stored, {}), ElementsAre("typed"));

        edit.SetEditText(u"by code"_s);
        edit.PostEditValue();
        EXPECT_THAT(edit.Stored, ElementsAre("by code"));
        EXPECT_FALSE(edit.EditModified());
    };
    change(AddEditor<TStoredEdit<>>(u"old"_s));
    change(AddEditor<TStoredEdit<FieldBinding::Field>>(u"old"_s));
}

TEST_F(CustomEdit, AnEditorOfOnesOwnTellsItsNewValues) {
    auto& edit = AddEditor<TDigitEdit>(1);
    edit.Properties().OnChange = Logging("change");
    edit.Properties().OnEditValueChanged = Logging("value");
    edit.SetFocus();
    log.clear();
    hand.Type(u"5"_s);
    EXPECT_THAT(TakeLog(), ElementsAre("change", "value"));
    edit.SetEditValue(6);
    EXPECT_THAT(TakeLog(), IsEmpty()) << "its settings can't compare values";
}

TEST_F(CustomEdit, WhatWasPostedIsTakenBackInTheDataToo) {
    for (const bool at_once : {true, false}) {
        auto& edit = AddEditor<TStoredEdit<>>(u"old"_s);
        edit.Properties().ClearKey = TextToShortCut(u"F9"_s);
        edit.Properties().ImmediatePost = at_once;
        edit.Properties().ValidateOnEnter = true;
        edit.SetFocus();
        if (!at_once)
            hand.Type(u"new"_s);
        hand.Key(at_once ? u"F9"_s : u"Return"_s);
        EXPECT_THAT(edit.Stored, ElementsAre(at_once ? "" : "new"));
        hand.Key(u"Esc"_s);
        EXPECT_FALSE(edit.EditModified());
        first.SetFocus();
        EXPECT_EQ(edit.EditValue().ToString(), u"old");
        EXPECT_EQ(edit.Stored.back(), "old");
        edit.Stored.clear();
        edit.SetFocus();
        hand.Type(u"x"_s);
        hand.Key(u"Esc"_s);
        first.SetFocus();
        EXPECT_THAT(edit.Stored, IsEmpty()) << "the data has never had the x";

        edit.SetFocus();
        hand.Key(at_once ? u"F9"_s : u"x"_s);
        hand.Key(u"Return"_s);
        hand.Key(u"Esc"_s);
        edit.OnEditing = [](TPersistent&, bool& can_edit) { can_edit = false; };
        hand.Type(u"y"_s);
        first.SetFocus();
        EXPECT_EQ(edit.EditValue().ToString(), u"old") << "editing begins anew, and is asked for";
    }
}

TEST_F(CustomEdit, WhatIsTypedIsTakenBeforeTheEditorOrItsPanelMoves) {
    const auto other = MakeOwned<TForm>();
    auto& panel = *Add("Panel", 200, 10, 150, 100);
    a.SetFocus();
    hand.Type(u"x"_s);
    a.SetParent(&panel);
    EXPECT_EQ(a.EditValue().ToString(), u"x");

    a.SetFocus();
    hand.Type(u"y"_s);
    panel.SetParent(other.get());
    EXPECT_EQ(a.EditValue().ToString(), u"y");
    panel.SetParent(form.get());

    a.Properties().OnValidate = [](TPersistent&, Variant&, QString&, bool& error) { error = true; };
    a.SetFocus();
    hand.Type(u"z"_s);
    a.SetParent(form.get());
    EXPECT_EQ(a.Parent(), form.get());
    EXPECT_THAT(TakeErrors(), ElementsAre(InvalidValue));
    EXPECT_EQ(a.EditValue().ToString(), u"y");

    a.SetFocus();
    hand.Type(u"z"_s);
    a.SetParent(other.get());
    EXPECT_THAT(TakeErrors(), ElementsAre(InvalidValue));
    EXPECT_EQ(a.ComposeDisplayText(), u"y") << "also before anybody sees it again";

    a.SetParent(&panel);
    a.SetFocus();
    hand.Type(u"z"_s);
    other->Show();
    Settle();
    panel.SetVisible(false);
    a.SetParent(form.get());
    EXPECT_THAT(TakeErrors(), ElementsAre(InvalidValue));
    EXPECT_EQ(a.ComposeDisplayText(), u"y") << "also when nobody can return to it";
}

TEST_F(CustomEdit, ARefusedTextGoesWithOneMessageWhereNobodyCanCorrectIt) {
    a.Properties().OnValidate = [](TPersistent&, Variant&, QString&, bool& error) { error = true; };
    auto& panel = *Add("Panel", 200, 10, 150, 100);
    const std::function<void()> ways[] = {
        [&] { a.SetVisible(false), b.SetFocus(), a.SetVisible(true); },
        [&] { a.SetEnabled(false), b.SetFocus(), a.SetEnabled(true); },
        [&] { a.SetVisible(false), a.SetVisible(true), a.SetEnabled(false), b.SetFocus(), a.SetEnabled(true); },
        [&] { a.SetParent(&panel), a.SetParent(form.get()), b.SetFocus(); },
        [&] { panel.SetParent(nullptr), panel.SetParent(form.get()), b.SetFocus(); },
    };
    for (const auto& take_away : ways) {
        a.SetParent(&take_away == std::end(ways) - 1 ? static_cast<TWinControl*>(&panel) : form.get());
        a.SetFocus();
        hand.Type(u"x"_s);
        Guarded(take_away);
        EXPECT_THAT(TakeErrors(), ElementsAre(InvalidValue));
        EXPECT_TRUE(b.Focused());
        EXPECT_EQ(a.ComposeDisplayText(), u"a");
    }
}

TEST_F(CustomEdit, ARefusedTextIsLeftAlsoWhenTheFocusComesWithAnotherControl) {
    const auto other = MakeOwned<TForm>();
    auto& c = *Create<TqvTextEdit>(other.get());
    c.Properties().OnValidate = [](TPersistent&, Variant&, QString&, bool& error) { error = true; };
    c.SetParent(other.get());
    other->Show();
    c.SetFocus();
    hand.Type(u"x"_s);
    other->Hide();
    a.SetFocus();
    a.SetParent(other.get());
    TakeErrors();
    other->Show();
    Settle();
    EXPECT_TRUE(c.Focused());
    EXPECT_THAT(TakeErrors(), ElementsAre(InvalidValue));
}

// The person was in another window when it was dropped, and its host may have left the editor since.
TEST_F(CustomEdit, ARefusedTextThatWasDroppedDoesNotComeBack) {
    for (const bool is_left : {false, true}) {
        QWidget host;
        const auto page = MakeOwned<TForm>();
        auto& c = *Create<TqvTextEdit>(page.get());
        c.SetParent(page.get());
        c.Properties().OnValidate = [](TPersistent&, Variant&, QString&, bool& error) { error = true; };
        auto* const line = new QLineEdit;
        (new QVBoxLayout(&host))->addWidget(line);
        host.layout()->addWidget(page->Widget());
        host.setGeometry(600, 10, 150, 100);
        host.show();
        SettleActive();
        hand.Click(c, 5, 5);
        hand.Type(u"x"_s);
        hand.Click(a, 5, 5);
        line->setFocus();
        page->Hide();
        Settle();
        EXPECT_THAT(TakeErrors(), ElementsAre(InvalidValue));
        page->Show();
        if (is_left)
            host.activateWindow();
        Settle();
        hand.Click(c, 5, 5);
        EXPECT_EQ(c.ComposeDisplayText(), QString()) << is_left;
    }
}

// The program chose another editor there meanwhile.
TEST_F(CustomEdit, ARefusedTextIsToldOnceToAClickFromAnotherWindow) {
    a.Properties().OnValidate = [](TPersistent&, Variant&, QString&, bool& error) { error = true; };
    auto& c = AddEditor<TqvTextEdit>(u"c"_s);
    TabIntoAAndType(u"x"_s);
    const auto other = MakeOwned<TForm>();
    other->SetBounds(500, 10, 100, 60);
    other->Show();
    Settle();
    form->SetActiveControl(&b);
    hand.Click(c, 5, 5);
    EXPECT_THAT(TakeErrors(), ElementsAre(InvalidValue));
    EXPECT_TRUE(a.Focused());
}

TEST_F(CustomEdit, ARefusedTextIsToldOnceToAProgramThatWantsItStored) {
    a.Properties().OnValidate = [](TPersistent&, Variant&, QString&, bool& error) { error = true; };
    TabIntoAAndType(u"x"_s);
    log.clear();
    EXPECT_THROW(form->StoreTyping(), EqvEditValidationError);
    EXPECT_TRUE(a.Focused());
    EXPECT_EQ(a.EditValue().ToString(), u"a");
    EXPECT_THAT(log, IsEmpty());
    EXPECT_THAT(errors, IsEmpty());
    hand.Key(u"Esc"_s);
    form->StoreTyping();
}

TEST_F(CustomEdit, EscapeLeavesWhatTheProgramHasStored) {
    TabIntoAAndType(u"saved"_s);
    form->StoreTyping();
    for (int times = 0; times < 2; ++times) {
        hand.Type(u"more"_s);
        hand.Key(u"Esc"_s);
        EXPECT_EQ(a.EditValue().ToString(), u"saved");
    }
}

// By this a form beside a table knows whether it may show what a command has put into the record.
TEST_F(CustomEdit, WhatTheProgramHasStoredIsNoTypingAnyMore) {
    TabIntoAAndType(u"saved"_s);
    EXPECT_TRUE(a.EditModified());
    form->StoreTyping();
    EXPECT_FALSE(a.EditModified());
    hand.Type(u"more"_s);
    EXPECT_TRUE(a.EditModified());
    EXPECT_EQ(a.Text(), u"savedmore");
}

TEST_F(CustomEdit, WhatIsTypedGoesWhenTheEditorTurnsReadOnlyUnlessItIsStoredFirst) {
    for (const bool is_stored : {false, true}) {
        a.Properties().SetReadOnly(false);
        a.SetEditValue(u"old"_s);
        a.SetFocus();
        a.SelectAll();
        hand.Type(u"x"_s);
        if (is_stored)
            form->StoreTyping();
        a.Properties().SetReadOnly(true);
        EXPECT_EQ(a.ComposeDisplayText(), is_stored ? u"x" : u"old");
        EXPECT_FALSE(a.EditModified());
        b.SetFocus();
        EXPECT_EQ(a.EditValue().ToString(), is_stored ? u"x" : u"old");
    }
}

TEST_F(CustomEdit, TypingGoesOnWhenTheProgramHasLockedTheEditor) {
    TabIntoAAndType(u"a"_s);
    for (const bool is_hidden : {false, true})
        for (const bool is_locked : {true, false}) {
            is_hidden ? a.SetVisible(!is_locked) : a.SetEnabled(!is_locked);
            hand.Type(u"b"_s);  // lost while it is locked
        }
    EXPECT_EQ(a.Text(), u"abb");

    bool is_whole = false;
    a.Properties().OnValidate = [&](TPersistent&, Variant&, QString&, bool& error) { error = !is_whole; };
    a.SetEnabled(false);
    EXPECT_THAT(TakeErrors(), ElementsAre(InvalidValue));
    a.SetEnabled(true);
    a.SetEnabled(false);
    EXPECT_THAT(errors, IsEmpty()) << "one message for each text";
    a.SetEnabled(true);
    is_whole = true;
    a.SetEnabled(false);
    EXPECT_EQ(a.EditValue().ToString(), u"abb") << "it may be accepted the next time";
    a.SetEnabled(true);
    is_whole = false;
    hand.Type(u"c"_s);
    a.SetEnabled(false);
    EXPECT_THAT(TakeErrors(), ElementsAre(InvalidValue));
    a.SetEnabled(true);
    is_whole = true;
    b.SetFocus();
    EXPECT_EQ(a.EditValue().ToString(), u"abbc") << "so does a text that is no value yet";
}

TEST_F(CustomEdit, TypingGoesOnWhenItsWindowWasHiddenAndThenLocked) {
    TabIntoAAndType(u"a"_s);
    form->Hide();
    a.SetFocus();
    a.SetEnabled(false);
    form->Show();
    SettleActive();
    a.SetEnabled(true);
    hand.Type(u"b"_s);
    EXPECT_EQ(a.Text(), u"ab");
}

TEST_F(CustomEdit, ACopyOfABoundEditorShowsTheStoredValue) {
    const auto copy_of = [](TWinControl& edit) {
        QImage image(edit.Width(), edit.Height(), QImage::Format_RGB32);
        image.fill(Qt::white);
        TCanvas canvas(image);
        edit.PaintTo(canvas, {}, edit.ClientRect(), true);
        return Letters(image);
    };
    auto& bound = AddEditor<TFieldEdit>(u"another record"_s);
    b.SetEditValue(bound.Field().Stored);
    hand.Move(*form, 390, 5);
    EXPECT_EQ(copy_of(bound), copy_of(b));
}

TEST_F(CustomEdit, AConfirmedDialogTakesWhatWasTyped) {
    for (const ModalResult result : {mrOk, mrCancel}) {
        const auto dialog = MakeOwned<TForm>();
        auto& edit = *Create<TqvTextEdit>(dialog.get());
        edit.SetParent(dialog.get());
        InNextLoop([&] {
            edit.SetFocus();
            hand.Type(u"typed"_s);
            dialog->Result = result;
        });
        dialog->ShowModal();
        EXPECT_EQ(edit.EditValue().ToString(), result == mrOk ? u"typed" : u"");
    }
}

TEST_F(CustomEdit, ADialogWithARefusedTextCanOnlyBeCancelled) {
    const auto dialog = MakeOwned<TForm>();
    auto& edit = *Create<TqvTextEdit>(dialog.get());
    edit.Properties().OnValidate = [](TPersistent&, Variant&, QString&, bool& error) { error = true; };
    edit.SetParent(dialog.get());
    QTimer once_refused;
    QObject::connect(&once_refused, &QTimer::timeout, [&] {
        if (errors.empty())
            return;
        EXPECT_TRUE(edit.Focused());
        EXPECT_EQ(edit.ComposeDisplayText(), u"x");
        dialog->Result = mrCancel;
    });
    InNextLoop([&] {
        edit.SetFocus();
        hand.Type(u"x"_s);
        dialog->Result = mrOk;
        once_refused.start(0);
    });
    EXPECT_EQ(dialog->ShowModal(), mrCancel);
    EXPECT_THAT(TakeErrors(), ElementsAre(InvalidValue));
}

// --- Buttons

TEST_F(CustomEdit, AButtonIsClickedWhenItIsReleasedWhereItWasPressed) {
    a.Properties().Buttons().Add().SetVisible(false);
    a.Properties().Buttons().Add();
    for (const bool comes_back : {true, false}) {
        hand.Move(a, 110, 8);
        hand.Press();
        EXPECT_EQ(a.ViewInfo().Button(0).State, TqvEditButtonState::Pressed);
        hand.Move(a, 30, 60);
        EXPECT_EQ(a.ViewInfo().Button(0).State, TqvEditButtonState::Normal);
        if (comes_back)
            hand.Move(a, 110, 8);
        hand.Release();
        EXPECT_EQ(std::ranges::count(TakeLog(), "button 1"), comes_back ? 1 : 0);
    }
    a.OnDblClick = Logging("double");
    hand.DoubleClick(a, 110, 8);
    EXPECT_THAT(TakeLog(), ElementsAre("button 1", "button 1"));
}

TEST_F(CustomEdit, KeysClickOnlyButtonsThatAreEnabled) {
    TqvEditButton& button = a.Properties().Buttons().Add();
    button.SetKind(TqvEditButtonKind::Text);
    button.SetCaption(u"&Go"_s);
    button.SetDefault(true);
    TabIntoAAndType({});
    for (const bool is_enabled : {true, false}) {
        button.SetEnabled(is_enabled);
        hand.Key(u"Ctrl+Return"_s);
        hand.Key(u"Alt+G"_s);
        EXPECT_EQ(std::ranges::count(TakeLog(), "button 0"), is_enabled ? 2 : 0);
        EXPECT_EQ(a.Text(), u"a");
    }
}

TEST_F(CustomEdit, AButtonHasItsOwnHint) {
    a.Properties().Buttons().Add().SetHint(u"Choose|Opens the list"_s);
    a.Hint = u"The name"_s;
    a.SetShowHint(true);
    const auto hint_at = [this](TPoint at) {
        THintInfo hint;
        hint.CursorPos = at;
        return a.Perform({.Msg = CM_HINTSHOW, .Hint = &hint}) == 0 ? hint.HintStr.toStdString() : "none";
    };
    EXPECT_EQ(hint_at({110, 8}), "Choose");
    EXPECT_EQ(hint_at({30, 8}), "The name");
    EXPECT_EQ(hint_at({0, 0}), "none");
}

// --- Shared properties

TEST_F(CustomEdit, ARepositoryItemIsAppliedOnceByEachOfItsEditors) {
    auto item = MakeOwned<TextItem>();
    auto &one = AddEditor<TCountingEdit>(u"1"_s), &other = AddEditor<TCountingEdit>(u"2"_s);
    one.SetRepositoryItem(item.get());
    other.SetRepositoryItem(item.get());
    one.Applied = other.Applied = 0;
    {
        const Updating update(item->Properties());
        item->Properties().SetReadOnly(true);
        item->Properties().SetMaxLength(3);
        item->Properties().Buttons().Add();
    }
    one.Properties().SetMaxLength(7);
    EXPECT_EQ(std::pair(one.Applied, other.Applied), std::pair(1, 1));
    EXPECT_EQ(other.ViewInfo().ButtonCount(), 1);
    one.DataBinding().DefaultValuesChanged();
    EXPECT_EQ(std::pair(one.Applied, other.Applied), std::pair(2, 1));

    const auto unfit = MakeOwned<TqvEditRepositoryItem>();
    EXPECT_THAT([&] { one.SetRepositoryItem(unfit.get()); },
                ::testing::ThrowsMessage<EqvEditError>("The repository item is not acceptable"));
    EXPECT_EQ(one.RepositoryItem(), item.get());

    item.reset();
    EXPECT_EQ(one.RepositoryItem(), nullptr);
    EXPECT_EQ(one.InnerEdit()->MaxLength(), 7);
    EXPECT_FALSE(other.InnerEdit()->ReadOnly());
    EXPECT_EQ(other.ViewInfo().ButtonCount(), 0);
}

TEST_F(CustomEdit, ItsOwnHandlerComesBeforeTheItemsWhichMayEndTheItem) {
    auto item = MakeOwned<TextItem>();
    item->Properties().OnChange = [&](TPersistent&) {
        log.emplace_back("item");
        item.reset();
    };
    a.SetRepositoryItem(item.get());
    TabIntoAAndType(u"xy"_s);
    EXPECT_THAT(log, ElementsAre("change", "item", "change"));
}

// --- Size

TEST_F(CustomEdit, ItsHeightFollowsTheFontAndItsWidthTheButtons) {
    const auto hidden = MakeOwned<TForm>();
    auto& edit = *Create<TCountingEdit>(hidden.get());
    edit.Style().LookAndFeel().SetNativeStyle(false);
    edit.SetParent(hidden.get());
    edit.SetAlign(Align::Custom);
    edit.SetHeight(60);
    edit.Style().SetFont(BoxFont(20));
    EXPECT_EQ(edit.Height(), 60) << "which is the program's";
    edit.SetAlign(Align::None);
    edit.Style().SetFont(BoxFont(10));
    edit.Style().SetFont(BoxFont(20));
    EXPECT_EQ(edit.Height(), 28) << "before it has a window";
    EXPECT_THAT(WriteComponent(edit).toStdString(), ::testing::Not(HasSubstr("  Height")));

    edit.SetParent(form.get());
    edit.SetBounds(200, 10, 100, 50);
    EXPECT_EQ(edit.BoundsRect(), (TRect{200, 10, 300, 38}));
    edit.Properties().Buttons().Add().SetWidth(30);
    edit.Properties().SetViewStyle(TqvTextEditViewStyle::ButtonsAutoWidth);
    EXPECT_EQ(edit.BoundsRect(), (TRect{266, 10, 300, 38})) << "its right edge is anchored";
    EXPECT_THAT(WriteComponent(edit).toStdString(), HasSubstr("AnchorX = 300"));

    edit.SetAutoSize(false);
    edit.SetHeight(50);
    EXPECT_EQ(edit.Height(), 50);
}

// --- Handlers that fail, or end the editor

TEST_F(CustomEdit, NoHandlerLeavesALockBehindOrAnEditorHalfAlive) {
    using Mischief = std::function<void()>;
    const auto calling = [](const Mischief& mischief) { return [mischief](auto&&...) { mischief(); }; };
    const std::pair<const char*, std::function<void(TqvTextEdit&, const Mischief&)>> events[] = {
        {"OnEnter", [&](auto& edit, auto& it) { edit.OnEnter = calling(it); }},
        {"OnExit", [&](auto& edit, auto& it) { edit.OnExit = calling(it); }},
        {"OnFocusChanged", [&](auto& edit, auto& it) { edit.OnFocusChanged = calling(it); }},
        {"OnEditing", [&](auto& edit, auto& it) { edit.OnEditing = calling(it); }},
        {"OnKeyDown", [&](auto& edit, auto& it) { edit.OnKeyDown = calling(it); }},
        {"OnKeyPress", [&](auto& edit, auto& it) { edit.OnKeyPress = calling(it); }},
        {"OnKeyUp", [&](auto& edit, auto& it) { edit.OnKeyUp = calling(it); }},
        {"OnAfterKeyDown", [&](auto& edit, auto& it) { edit.OnAfterKeyDown = calling(it); }},
        {"OnMouseDown", [&](auto& edit, auto& it) { edit.OnMouseDown = calling(it); }},
        {"OnMouseUp", [&](auto& edit, auto& it) { edit.OnMouseUp = calling(it); }},
        {"OnClick", [&](auto& edit, auto& it) { edit.OnClick = calling(it); }},
        {"OnDblClick", [&](auto& edit, auto& it) { edit.OnDblClick = calling(it); }},
        {"OnButtonClick", [&](auto& edit, auto& it) { edit.Properties().OnButtonClick = calling(it); }},
        {"OnChange", [&](auto& edit, auto& it) { edit.Properties().OnChange = calling(it); }},
        {"OnEditValueChanged", [&](auto& edit, auto& it) { edit.Properties().OnEditValueChanged = calling(it); }},
        {"OnValidate", [&](auto& edit, auto& it) { edit.Properties().OnValidate = calling(it); }},
        {"OnNewLookupDisplayText",
         [&](auto& edit, auto& it) { edit.Properties().OnNewLookupDisplayText = calling(it); }},
    };
    for (const auto& [name, install] : events) {
        for (const bool releases : {false, true}) {
            SCOPED_TRACE(std::string(name) + (releases ? " releases" : " throws"));
            const WeakLink<TqvTextEdit> edit = AddEditor<TqvTextEdit>(u"old"_s);
            edit->Properties().Buttons().Add();
            edit->Properties().ClearKey = TextToShortCut(u"Ctrl+D"_s);
            const TPoint text = edit->ClientToScreen({30, 8}), button = edit->ClientToScreen({110, 8});
            int calls = 0;
            bool is_armed = true;
            install(*edit, [&] {
                if (!is_armed)
                    return;
                ++calls;
                releases ? Release(edit.Get()) : throw Exception(u"Failed"_s);
            });

            hand.Click(button);
            hand.DoubleClick(*form, form->ScreenToClient(text).X, form->ScreenToClient(text).Y);
            for (const char16_t* const key : {u"x", u"Up", u"Esc", u"Ctrl+D", u"y", u"Tab"})
                hand.Key(QString::fromUtf16(key));
            EXPECT_GT(calls, 0);
            EXPECT_EQ(TakeErrors().empty(), releases);
            if (releases)
                continue;

            is_armed = false;
            EXPECT_FALSE(edit->IsChangeEventsLocked() || edit->IsUserAction() || edit->IsValidating());
            edit->SetEditValue(u"set");
            hand.Click(text);
            edit->SelectAll();
            hand.Type(u"new"_s);
            hand.Click(first, 5, 5);
            EXPECT_EQ(edit->EditValue().ToString(), u"new");
            Release(edit.Get());
        }
    }
}

}  // namespace kwv
