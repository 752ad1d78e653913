// Typing, pasting and composing in a text editor, and when its value follows its text.
#include "library/editors/control/edit_observer.h"
#include "library/editors/text/text_filter_helper.h"
#include "platform/base/clock.h"
#include "platform/base/scope.h"
#include "platform/objects/object_text.h"
#include "platform/windows/menu.h"
#include "tests/library/editors/text/text_editor_test.h"
#include "tests/support/longer_runs.h"

#include <QWidget>
#include <random>

namespace kwv {

using ::testing::ElementsAre;
using ::testing::HasSubstr;
using TextEdit = TextEditorTest;

TEST_F(TextEdit, TheValueFollowsTheTextWhenTheEditorIsLeft) {
    auto &first = AddEdit(), &edit = AddEdit(u"a");
    edit.Properties().OnChange = Logging("change");
    edit.Properties().OnEditValueChanged = Logging("value");
    edit.OnExit = Logging("exit");
    Enter(first);

    hand.Key(u"Tab"_s);
    hand.Type(u"xy"_s);
    EXPECT_THAT(TakeLog(), ElementsAre("change", "change"));
    EXPECT_EQ(edit.EditValue(), u"a");
    EXPECT_EQ(edit.GetCurrentValue(), u"xy");

    hand.Key(u"Esc"_s);
    EXPECT_EQ(Shown(edit), "[a]");

    hand.Type(u"xy"_s);
    log.clear();
    hand.Key(u"Tab"_s);
    EXPECT_THAT(TakeLog(), ElementsAre("value", "exit"));
    EXPECT_EQ(edit.EditValue(), u"xy");
    EXPECT_FALSE(edit.EditModified());
}

TEST_F(TextEdit, AValueThatComesIsReplacedByTypingLikeTheFormerOne) {
    auto &first = AddEdit(), &edit = AddEdit(u"a");
    Enter(first);
    hand.Key(u"Tab"_s);
    edit.SetEditValue(u"bcd"_s);
    EXPECT_EQ(Shown(edit), "[bcd]");

    edit.SetSelection(1, 1);
    edit.SetEditValue(u"efg"_s);
    EXPECT_EQ(Shown(edit), "[]efg");

    hand.Key(u"End"_s);
    edit.SetEditValue(u"efg, h"_s);
    EXPECT_EQ(Shown(edit), "efg, h[]") << "typing goes on behind what the program has added";
    const std::tuple<int, const char*, const char*> changes[] = {
        {1, "efg, hi", "e[]fg, hi"},     {7, "EFG, HI", "EFG, HI[]"},       {4, "E.F.G., HI", "E.F.G.,[] HI"},
        {8, "E.F.G. HI", "E.F.G. []HI"}, {9, "E.F.G. - H", "E.F.G. - H[]"}, {10, "else", "[]else"},
    };
    for (const auto& [caret, text, shown] : changes) {
        edit.SetSelStart(caret);
        edit.SetEditValue(QString::fromLatin1(text));
        EXPECT_EQ(Shown(edit), shown) << "whoever writes goes on where he was, unless it is another text";
    }
}

TEST_F(TextEdit, WhatCodeSetsIsTheValueAtOnce) {
    auto& edit = AddEdit(u"abcd");
    edit.Properties().SetCharCase(CharCase::Upper);
    edit.SetText(u"fgh"_s);
    EXPECT_EQ(edit.EditValue(), u"FGH");

    edit.SetSelection(1, 1);
    edit.SetSelText(u"xy"_s);
    EXPECT_EQ(Shown(edit), "FXY[]H");
    EXPECT_EQ(edit.EditValue(), u"FXYH");
    EXPECT_FALSE(edit.ModifiedAfterEnter());

    edit.SetInternalText(u"z"_s, TqvCustomEdit::Post::Yes);
    EXPECT_EQ(edit.EditValue(), u"FXYZH");
    EXPECT_TRUE(edit.ModifiedAfterEnter());

    QString text;
    EXPECT_EQ(edit.Perform({.Msg = WM_GETTEXT, .WParam = 4, .Text = &text}), 3);
    EXPECT_EQ(text, u"FXY");
}

TEST_F(TextEdit, NothingChangesTheTextWhileOnEditingRefuses) {
    auto& edit = AddEdit(u"a");
    AddEdit();
    Enter(edit);
    hand.Type(u"bc"_s);  // so that there is something to undo
    hand.Key(u"Tab"_s);
    hand.Key(u"Shift+Tab"_s);
    edit.OnEditing = [](TPersistent&, bool& can_edit) { can_edit = false; };

    SetClipboardText(u"pasted"_s);
    hand.Type(u"x"_s);
    for (const char* const key : {"Ctrl+V", "Shift+Ins", "Ctrl+Z", "Ctrl+X", "Del", "Backspace"}) {
        hand.Key(QString::fromLatin1(key));
        EXPECT_EQ(Shown(edit), "[bc]") << key;
    }
    edit.InnerEdit()->ClearSelection();
    edit.InnerEdit()->SetSelText(u"y"_s);
    Compose(u"ni"_s);
    EXPECT_EQ(edit.InnerEdit()->PlaceOf(2).X, 10) << "the composition isn't shown";
    Compose({}, u"你"_s);
    EXPECT_EQ(Shown(edit), "[bc]");
    EXPECT_FALSE(edit.EditModified());
}

TEST_F(TextEdit, TurningReadOnlyGivesUpWhatIsComposed) {
    auto& edit = AddEdit(u"a");
    const auto caret = [&] { return form->Widget()->inputMethodQuery(Qt::ImCursorRectangle).toRect(); };
    Enter(edit);
    const QRect behind_value = caret();
    Compose(u"ni"_s);
    edit.Properties().SetReadOnly(true);
    Compose({});
    EXPECT_EQ(caret(), behind_value);
}

TEST_F(TextEdit, UndoBringsNothingFromTheLastRecord) {
    auto& edit = AddEdit(u"old"_s);
    Enter(edit);
    edit.SelectAll();
    hand.Type(u"new"_s);
    edit.SetEditValue(u"new"_s);  // by a handler that follows the typing
    hand.Key(u"Ctrl+Z"_s);
    EXPECT_EQ(edit.Text(), u"old"_s);
    hand.Key(u"Ctrl+Z"_s);
    form->StoreTyping();
    edit.SetEditValue(u"new"_s);  // of the next record
    hand.Key(u"Ctrl+Z"_s);
    EXPECT_EQ(edit.Text(), u"new"_s);
}

TEST_F(TextEdit, UndoBringsNothingFromTheLastCell) {
    auto& edit = AddEdit(u"old", EditPlacement::Inplace);
    Show();
    TqvEditDataSlot data;
    edit.ActivateByKey(u'x', data);
    edit.Deactivate();
    edit.SetEditValue(u"x"_s);
    edit.Properties().OnChange = Logging("change");
    edit.Activate(data);
    EXPECT_THAT(log, ElementsAre());
    hand.Key(u"Ctrl+Z"_s);
    EXPECT_EQ(edit.Text(), u"x"_s);
    EXPECT_FALSE(edit.EditModified());
}

TEST_F(TextEdit, AButtonDoesNotInheritTheAcceleratorOfAHiddenOne) {
    auto& edit = AddEdit();
    TqvEditButton& go = edit.Properties().Buttons().Add();
    go.SetKind(TqvEditButtonKind::Text);
    go.SetCaption(u"&Go"_s);
    edit.Properties().Buttons().Add();
    edit.Properties().OnButtonClick = [this](TPersistent&, int index) { log.push_back(std::to_string(index)); };
    Enter(edit);
    hand.Key(u"Alt+G"_s);
    go.SetVisible(false);
    hand.Key(u"Alt+G"_s);
    EXPECT_THAT(log, ElementsAre("0"));
}

TEST_F(TextEdit, ChineseIsComposedAndCompleted) {
    auto& edit = AddEdit();
    edit.Properties().LookupItems().SetLines({u"你好"_s, u"\U00020000一"_s, u"\U00020001二"_s});
    Enter(edit);
    Compose(u"ni"_s);
    EXPECT_EQ(Shown(edit), "[]");
    Compose({}, u"你"_s);
    EXPECT_EQ(Shown(edit), "你[好]");

    edit.SelectAll();
    Compose({}, u"\U00020001"_s);
    EXPECT_EQ(Shown(edit), "\U00020001[二]");
    Compose({}, u"\U00020002"_s);
    EXPECT_EQ(Shown(edit), "\U00020001\U00020002[]");
}

// A word of an input method is one change. A letter whose own key has moved the focus comes when the editor was left.
TEST_F(TextEdit, WhatIsTypedIsStoredThoughAHandlerMovesOn) {
    auto& edit = AddEdit();
    auto& next = AddEdit();
    std::vector<QString> checked;
    edit.Properties().OnValidate = [&](TPersistent&, Variant& text, QString&, bool&) {
        checked.push_back(text.ToString());
    };
    edit.Properties().OnChange = [&](TPersistent&) { next.SetFocus(); };
    Enter(edit);
    Compose({}, u"中国"_s);
    EXPECT_TRUE(next.Focused());
    EXPECT_EQ(edit.EditValue().ToString(), u"中国"_s);
    EXPECT_THAT(checked, ElementsAre(u"中国"_s));

    edit.Properties().OnChange = {};
    edit.OnKeyPress = [&](TWinControl&, QChar&) { next.SetFocus(); };
    Enter(edit);
    Compose({}, u"文字"_s);
    EXPECT_TRUE(next.Focused());
    EXPECT_EQ(edit.EditValue().ToString(), u"文字"_s);
    Enter(edit);
    hand.Type(u"x"_s);
    EXPECT_EQ(edit.EditValue().ToString(), u"x"_s);

    edit.OnKeyPress = [&](TWinControl&, QChar& key) { key = key == u'。' ? QChar() : key; };
    Enter(edit);
    Compose({}, u"好。"_s);
    hand.Key(u"Tab"_s);
    EXPECT_EQ(edit.EditValue().ToString(), u"好"_s) << "the last letter was refused";
}

TEST_F(TextEdit, PastesTheFirstLineThatIsNotBlank) {
    for (const auto& [text, shown] : {std::pair{u"Plum\ncake"_s, "Plum"},
                                      {u"\r\n\n  Plum \r\ncake"_s, "  Plum "},
                                      {u"  \n"_s, "  "},
                                      {u"\n"_s, "old"}}) {
        auto& edit = AddEdit(u"old");
        Enter(edit);
        edit.SelectAll();
        SetClipboardText(text);
        hand.Key(u"Ctrl+V"_s);
        EXPECT_EQ(edit.Text(), QString(shown));
    }
}

TEST_F(TextEdit, MaxLengthCutsWhatIsPastedOrTheEndBehindWhatIsInserted) {
    auto& edit = AddEdit(u"abcd");
    edit.Properties().SetMaxLength(5);
    Enter(edit);
    edit.SetSelStart(2);
    SetClipboardText(u"XYZ"_s);
    hand.Key(u"Ctrl+V"_s);
    EXPECT_EQ(Shown(edit), "abX[]cd");

    hand.Key(u"Ctrl+Z"_s);
    edit.SetSelStart(2);
    edit.SetSelText(u"12"_s);
    EXPECT_EQ(Shown(edit), "ab12[]c");
    edit.SetSelText(u"\U0001F600"_s);
    EXPECT_EQ(Shown(edit), "ab12[]") << "no half of a character";
}

// The built-in menu is for editors that offer none themselves.
TEST_F(TextEdit, ItsOwnMenuAndEventComeBeforeTheBuiltInMenu) {
    auto &first = AddEdit(), &edit = AddEdit(u"a");
    auto* const own = Create<TPopupMenu>(form.get());
    own->Items().Add(u"Own"_s, {});
    std::vector<std::string> shown;
    const MenuRunner before = SetMenuRunner([&](TPopupMenu& menu, TPoint) -> TMenuItem* {
        shown.push_back(&menu == own ? "own" : "built-in");
        return nullptr;
    });
    bool is_handled = false;
    edit.OnContextPopup = [&](TControl&, TPoint, bool& handled) {
        shown.emplace_back("event");
        handled = is_handled;
    };
    const auto ask = [&] {
        shown.clear();
        Enter(first);
        hand.Click(edit, 10, 8, MouseButton::Right);
        EXPECT_TRUE(edit.Focused());
        hand.Key(u"Shift+F10"_s);
        return shown;
    };
    EXPECT_THAT(ask(), ElementsAre("event", "built-in", "event", "built-in"));
    edit.SetPopupMenu(own);
    EXPECT_THAT(ask(), ElementsAre("event", "own", "event", "own"));
    is_handled = true;
    EXPECT_THAT(ask(), ElementsAre("event", "event"));
    SetMenuRunner(before);
}

TEST_F(TextEdit, CutsAndClearsForThePerson) {
    auto& edit = AddEdit(u"abcd");
    Enter(edit);
    edit.SetSelection(1, 1);
    hand.Key(u"Ctrl+X"_s);
    EXPECT_EQ(ClipboardText(), u"b");
    edit.SetSelection(1, 1);
    edit.InnerEdit()->ClearSelection();
    EXPECT_EQ(Shown(edit), "a[]d");
    EXPECT_EQ(edit.EditValue(), u"abcd");
    EXPECT_TRUE(edit.EditModified());
}

TEST_F(TextEdit, APasswordIsNeitherShownNorCopied) {
    auto& edit = AddEdit(u"secret");
    edit.Properties().SetEchoMode(TqvEditEchoMode::Password);
    Enter(edit);
    SetClipboardText(u"before"_s);
    hand.Key(u"Ctrl+C"_s);
    edit.CopyToClipboard();
    EXPECT_EQ(ClipboardText(), u"before");
    EXPECT_EQ(edit.InnerEdit()->PasswordChar(), u'*');
    EXPECT_EQ(edit.Properties().ComposeDisplayText(edit.EditValue()), u"******");
}

TEST_F(TextEdit, WithoutACaretTheTextCanOnlyBeCopied) {
    auto& edit = AddEdit(u"abc");
    edit.Properties().SetHideCursor(true);
    Enter(edit);
    edit.SetModified(true);  // the data binding would let every key pass now
    SetClipboardText(u"pasted"_s);
    hand.Type(u"x"_s);
    hand.Key(u"Del"_s);
    hand.Key(u"Ctrl+V"_s);
    hand.Key(u"Ctrl+C"_s);
    EXPECT_EQ(Shown(edit), "[]abc");
    EXPECT_EQ(ClipboardText(), u"abc");
}

TEST_F(TextEdit, OnlyKeysThatDidNothingAreHandedOn) {
    auto& edit = AddEdit(u"ab", EditPlacement::Inplace);
    std::vector<int> keys;
    edit.OnAfterKeyDown = [&](TWinControl&, int& key, ShiftState) { keys.push_back(key); };
    Show();
    TqvEditDataSlot data;
    edit.ActivateByKey(u'x', data);
    for (const char* const key : {"Right", "Left", "Left", "Up", "Del", "Return"})
        hand.Key(QString::fromLatin1(key));
    EXPECT_THAT(keys, ElementsAre(VK_RIGHT, VK_LEFT, VK_UP, VK_RETURN));
    EXPECT_EQ(Shown(edit), "[]");
}

TEST_F(TextEdit, EnterBeepsUnlessToldNotTo) {
    const InScope<std::function<void()>> beep(SystemDialogs().Beep, [this] { log.emplace_back("beep"); });
    auto& edit = AddEdit();
    Enter(edit);
    hand.Key(u"Return"_s);
    edit.BeepOnEnter = false;
    hand.Key(u"Return"_s);
    EXPECT_THAT(log, ElementsAre("beep"));
}

// --- numbers

TEST_F(TextEdit, ANumberOutOfBoundsKeepsTheFocus) {
    auto& edit = AddEdit<TNumberEdit>(5.0);
    edit.Properties().SetMinValue(0);
    edit.Properties().SetMaxValue(10);
    AddEdit();
    Enter(edit);
    hand.Type(u"11"_s);
    hand.Key(u"Tab"_s);
    EXPECT_THAT(std::exchange(errors, {}), ElementsAre("Value out of bounds"));
    EXPECT_TRUE(edit.Focused());

    hand.Type(u"10"_s);
    hand.Key(u"Tab"_s);
    EXPECT_EQ(edit.EditValue(), 10);
}

TEST_F(TextEdit, ANumberIsEditedInAnotherFormThanItIsShown) {
    auto& first = AddEdit();
    auto& edit = AddEdit<TNumberEdit>(1234.5);
    edit.Properties().SetDisplayFormat(u"0.00 'kg'"_s);
    edit.Properties().Grouped = true;
    edit.Properties().OnChange = [&](TPersistent&) { log.push_back(edit.Text().toStdString()); };
    Enter(first);
    EXPECT_EQ(edit.Text(), u"1234.50 kg");
    hand.Key(u"Tab"_s);
    EXPECT_EQ(Shown(edit), "[1,234.5]");

    edit.SetSelStart(3);
    log.clear();
    hand.Type(u"9"_s);
    EXPECT_EQ(Shown(edit), "12,9[]34.5");
    EXPECT_THAT(log, ElementsAre("12,934.5"));

    PinFormats([](TFormatSettings& formats) { formats.CurrencyDecimals = 3; });
    EXPECT_EQ(Shown(edit), "12,9[]34.5") << "new formats leave what has been typed";
    hand.Key(u"Tab"_s);
    PinFormats([](TFormatSettings& formats) { formats.DecimalSeparator = u';'; });
    EXPECT_EQ(edit.Text(), u"12934;50 kg");
}

// --- as a component

TEST_F(TextEdit, AStoredFormBringsItBack) {
    RegisterClass(TqvTextEdit::Info());
    auto& edit = AddEdit(u"TEXT");
    edit.SetName(u"Edit"_s);
    edit.BeepOnEnter = false;
    TqvTextEditProperties& properties = edit.Properties();
    properties.SetCharCase(CharCase::Upper);
    properties.SetEchoMode(TqvEditEchoMode::Password);
    properties.SetPasswordChar(u'#');
    properties.SetMaxLength(0);
    properties.LookupItems().SetLines({u"b"_s, u"a"_s, u"a"_s});
    properties.SetLookupItemsSorted(true);
    const QString stored = WriteComponent(*form);
    EXPECT_THAT(stored.toStdString(), HasSubstr("Properties.MaxLength = 0"));

    const auto copy = MakeOwned<TForm>();
    ReadComponent(stored, *copy);
    EXPECT_EQ(WriteComponent(*copy).toStdString(), stored.toStdString());
    const auto& read = dynamic_cast<TqvTextEdit&>(*copy->FindComponent(u"Edit"_s));
    EXPECT_EQ(read.EditValue(), u"TEXT");
    EXPECT_EQ(read.Properties().PasswordChar(), u'#');
    EXPECT_EQ(read.Properties().LookupItems().Lines().join(u""), u"aab");
    UnregisterClass(TqvTextEdit::Info());
}

TEST_F(TextEdit, AnyHandlerMayReleaseItWhileItIsTypedInto) {
    for (int event = 0; event < 4; ++event) {
        auto& edit = AddEdit<TChoiceEdit>();
        AddEdit();
        edit.Properties().LookupItems().SetLines({u"Apple"_s, u"Pear"_s});
        const auto release = [&edit](auto&&...) { Release(&edit); };
        const std::function<void()> install[] = {[&] { edit.Properties().OnChange = release; },
                                                 [&] { edit.Properties().OnNewLookupDisplayText = release; },
                                                 [&] { edit.OnEditing = release; }, [&] { edit.OnClick = release; }};
        install[event]();
        const WeakLink<TChoiceEdit> alive(edit);
        Enter(edit);
        hand.Type(u"ax"_s);
        hand.Key(u"Tab"_s);
        EXPECT_FALSE(alive) << event;
    }
}

TEST_F(TextEdit, AFilterValueIsEnteredInAPlainEditor) {
    TqvTextEditProperties column;
    column.SetViewStyle(TqvTextEditViewStyle::ButtonsOnly);
    column.SetAutoSelect(false);
    column.SetMaxLength(7);
    const Owned<TqvCustomEdit> edit(FilterTextEditHelper.GetValueEditClass()(nullptr, EditPlacement::Inplace));
    FilterTextEditHelper.PrepareEdit(*edit, column);
    FilterTextEditHelper.WriteEditValue(*edit, column, u"abc");

    const auto& properties = dynamic_cast<TqvTextEdit&>(*edit).Properties();
    EXPECT_EQ(properties.ViewStyle(), TqvTextEditViewStyle::Normal);
    EXPECT_TRUE(properties.AutoSelect());
    EXPECT_EQ(properties.MaxLength(), 7);
    EXPECT_EQ(FilterTextEditHelper.ReadEditValue(*edit, column).DisplayText, u"abc");
}

TEST_F(TextEdit, PaintedInPartItLooksAsIfAllWerePaintedAnew) {
    Clock::Hold(Clock::Now());  // or the caret would blink between two pictures
    const AtScopeEnd release(Clock::Release);
    std::vector<TqvTextEdit*> edits;
    for (int kind = 0; kind < 4; ++kind) {
        edits.push_back(&AddEdit(u"text"));
        edits.back()->Style().LookAndFeel().SetKind(TqvLookAndFeelKind(kind));
        edits.back()->Properties().Buttons().Add();
    }
    Enter(*edits[0]);

    std::mt19937 random(WalkSeed(1));
    const auto below = [&](int count) { return int(random() % unsigned(count)); };
    for (int step = 0; step < 200; ++step) {
        TqvTextEdit& edit = *edits[std::size_t(below(4))];
        TqvCustomEditStyle& style = edit.Style(ContainerState(below(4)));
        const int change = below(9);
        switch (change) {
            case 0:
            case 1:
            case 2: hand.Move(edit, below(140), below(25)); break;
            case 3: hand.Click(edit, below(121), 10); break;
            case 4: hand.Type(u"x"_s); break;
            case 5: style.SetColor(TColor(below(0xFFFFFF))); break;
            case 6: style.SetBorderStyle(TqvEditBorderStyle(below(7))); break;
            case 7: style.SetButtonTransparency(TqvEditButtonTransparency(below(5))); break;
            case 8: edit.SetEnabled(!edit.Enabled()); break;
        }
        Settle();
        const QImage in_part = form->Picture();
        for (TqvTextEdit* const each : edits) {
            each->Invalidate();
            each->InnerEdit()->Invalidate();
        }
        Settle();
        ASSERT_TRUE(in_part == form->Picture()) << "step " << step << ", change " << change;
    }
}

TEST_F(TextEdit, AnObserverHearsOfAllEditors) {
    struct Observer : TqvEditObserver {
        explicit Observer(std::vector<std::string>& log) : Log(log) {}
        void Entered(TqvCustomEdit&) override { Log.push_back("enter"); }
        void Exiting(TqvCustomEdit& edit) override { Log.push_back(edit.EditModified() ? "exit" : "exit unchanged"); }
        void Ending(TqvCustomEdit&) override { Log.push_back("end"); }
        void KeyDown(TqvCustomEdit&, int key, ShiftState) override { Log.push_back("key " + std::to_string(key)); }
        void KeyPress(TqvCustomEdit&, QChar key) override { Log.push_back(QString(key).toStdString()); }
        void FocusGained(TCustomEdit&) override { Log.push_back("focus"); }
        void FocusLost(TCustomEdit&) override { Log.push_back("no focus"); }
        void TextChanged(TCustomEdit& inner) override { Log.push_back("text " + inner.GetText().toStdString()); }
        void SelectionChanged(TCustomEdit& inner) override { Log.push_back("caret " + std::to_string(inner.Caret())); }
        void Scrolled(TCustomEdit&) override { Log.push_back("scroll"); }
        void Undone(TCustomEdit&) override { Log.push_back("undo"); }
        void Painted(TCustomEdit&, TCanvas&) override { ++Paintings; }
        bool OwnsWindow(const TWinControl& window) override { return &window == Suggestions; }

        std::vector<std::string>& Log;
        const TWinControl* Suggestions = nullptr;
        int Paintings = 0;
    };
    auto &edit = AddEdit(), &other = AddEdit();
    edit.Properties().SetAutoSelect(false);
    Enter(other);
    std::optional<Observer> observer(log);
    SetEditObserver(&*observer);

    edit.SetFocus();
    EXPECT_THAT(TakeLog(), ElementsAre("no focus", "focus", "exit unchanged", "enter"));
    hand.Type(u"a"_s);
    EXPECT_THAT(TakeLog(), ElementsAre("key 65", "a", "text a", "caret 1"));
    hand.Key(u"Left"_s);
    EXPECT_THAT(TakeLog(), ElementsAre("key 37", "caret 0"));
    edit.InnerEdit()->Undo();
    EXPECT_THAT(TakeLog(), ElementsAre("text ", "undo"));
    hand.Type(QString(60, u'x'));
    EXPECT_THAT(TakeLog(), ::testing::Contains("scroll"));
    EXPECT_GT(observer->Paintings, 0);

    EXPECT_FALSE(edit.OwnsWindow(&other));
    observer->Suggestions = &other;
    EXPECT_TRUE(edit.OwnsWindow(&other));

    Release(&edit);
    EXPECT_THAT(log, ::testing::Contains("end"));
    observer.reset();
    other.SetFocus();
    EXPECT_EQ(GetEditObserver(), nullptr);
}

}  // namespace kwv
