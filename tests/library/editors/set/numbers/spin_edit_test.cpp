#include "library/editors/set/numbers/spin_edit.h"

#include "library/base/geometry.h"
#include "library/editors/set/numbers/spin_view.h"
#include "tests/library/editors/set/value_editor_test.h"
#include "tests/support/longer_runs.h"

namespace kwv {
namespace {

using enum TqvSpinEditValueType;
using enum SpinBoundsMode;

TEST(SpinSteps, StopWrapOrJumpAtTheBounds) {
    constexpr SpinNumber Highest = 9223372036854775807.0L;
    const struct {
        SpinRange Range;
        SpinNumber Value, Step;
        std::optional<SpinNumber> Next;
    } cases[] = {
        {{Int, 0, 9, Clamp}, 8, 3, 9},
        {{Int, 0, 9, Refuse}, 8, 3, {}},
        {{Int, 0, 9, Wrap}, 8, 3, 1},
        {{Int, 0, 9, Wrap}, 1, -3, 8},
        {{Int, 0, 2, Wrap}, 2, 10, 0},
        {{Int, 0, 2, Wrap}, 0, -10, 2},
        {{Int, 0, 9, Clamp}, 3, 0.5, 3},
        {{Int, 0, 9, Clamp}, 3, 1.5, 5},
        {{Int, 0, 10, Clamp}, 12, -1, 10},
        {{Int, 0, 10, Clamp}, 12, 1, {}},
        {{Int, 0, 10, Wrap}, 12, 1, 0},
        {{Int, -Highest - 1, Highest, Wrap}, Highest - 1, 3, -Highest},
        {{Float, 0, 1, Wrap}, 1, 0.1, 0},
        {{Float, 0, 1, Wrap}, 0, -0.1, 1},
        {{Float, 0, 0.3, Refuse}, 0.2, 0.1, 0.3},
        {{Float, -1.7e308, 1.7e308, Clamp}, 1.6e308, 1.6e308, 1.7e308},
        {{Float, -1.7e308, 1.7e308, Clamp}, 1e308, 5e307, 1.5e308},
    };
    for (const auto& row : cases) {
        const TqvSpinKind kind = row.Step > 0 ? TqvSpinKind::Increment : TqvSpinKind::Decrement;
        EXPECT_EQ(CalculateSpinValue(row.Value, kind, row.Step, row.Range), row.Next) << "row " << &row - cases;
    }
}

class SpinEdit : public ValueEditorTest {
protected:
    TqvSpinEdit& edit = AddEditor<TqvSpinEdit>(0);
    TqvSpinEditProperties& properties = edit.Properties();

    void PointAtButton(TqvSpinKind kind) {
        const TPoint middle = RectCenterPoint(edit.ViewInfo().Button(int(kind)).ButtonBounds);
        hand.Move(edit, middle.X, middle.Y);
    }
};

TEST_F(SpinEdit, StepsByKeysAndTheWheel) {
    Enter(edit);
    hand.Key(u"Up"_s);
    EXPECT_EQ(TextOf(edit), "1");
    hand.Key(u"PgUp"_s);
    EXPECT_EQ(TextOf(edit), "11");
    EXPECT_EQ(edit.ViewInfo().PressedButton, -1);
    hand.Move(edit, 10, 8);
    hand.Wheel(-1);
    EXPECT_EQ(TextOf(edit), "10");

    properties.UseCtrlIncrement = true;
    hand.Key(u"Up"_s);
    hand.Key(u"Ctrl+Down"_s);
    Leave();
    EXPECT_TRUE(edit.EditValue().IsSameAs(std::int64_t(9)));
}

TEST_F(SpinEdit, RepeatsWhileAButtonIsHeld) {
    Enter(edit);
    PointAtButton(TqvSpinKind::Increment);
    hand.Press();
    for (const auto& [wait, value] : {std::pair{0, 1}, {399, 1}, {1, 2}, {100, 3}, {100, 4}}) {
        Wait(wait);
        EXPECT_EQ(edit.Value(), value);
    }
    hand.Release();
    Wait(1000);
    EXPECT_EQ(edit.Value(), 4);
}

TEST_F(SpinEdit, KeepsEveryDigit) {
    edit.SetValue(std::int64_t(9223372036854775806));
    Enter(edit);
    hand.Key(u"PgUp"_s);
    Leave();
    EXPECT_EQ(TextOf(edit), "9223372036854775807");
    edit.SetValue(2.5);
    EXPECT_EQ(TextOf(edit), "9223372036854775807");

    edit.SetValue(0);
    properties.SetValueType(Float);
    properties.Increment = 0.1;
    Enter(edit);
    for (const auto* const key : {u"Up", u"Up", u"Up", u"Down", u"Down", u"Down"})
        hand.Key(QString::fromUtf16(key));
    EXPECT_EQ(TextOf(edit), "0");
}

TEST_F(SpinEdit, CountsTheDaysOfADate) {
    edit.SetValue(DateValue{45000});
    EXPECT_TRUE(edit.EditValue().IsDate());
    EXPECT_EQ(edit.Value(), 45000);
    Enter(edit);
    hand.Key(u"Up"_s);
    Leave();
    EXPECT_EQ(TextOf(edit), "45001");
}

TEST_F(SpinEdit, CorrectsOrRefusesWhatIsTyped) {
    properties.SetMinValue(0);
    properties.SetMaxValue(10);
    const auto typed = [&](const QString& text) {
        edit.SetValue(4);
        Retype(edit, text);
        Leave();
        return edit.EditValue().ToInt();
    };
    EXPECT_EQ(typed(u"12"_s), 10);
    for (const char* const slip : {"x7", "7-", "7+", "7e"})
        EXPECT_EQ(typed(QString::fromLatin1(slip)), 7) << slip;
    EXPECT_EQ(typed({}), 0);

    properties.ExceptionOnInvalidInput = true;
    EXPECT_EQ(typed(u"12"_s), 4);
    EXPECT_TRUE(edit.Focused());
    EXPECT_EQ(typed(u"1-2"_s), 4);
    EXPECT_TRUE(edit.Focused());
    EXPECT_EQ(TakeErrors(), (Log{"Value out of bounds", "Invalid numeric value"}));

    properties.OnGetValue = [](TPersistent&, const QString& text, Variant& value, QString&, bool& error) {
        value = 9;
        error = text != u"nine";
    };
    EXPECT_EQ(typed(u"nine"_s), 9);
    edit.SetValue(4);
    Enter(edit);
    edit.SelectAll();
    SetClipboardText(u"nine"_s);
    hand.Key(u"Ctrl+V"_s);
    Leave();
    EXPECT_EQ(edit.EditValue(), 9);
    properties.SetCanEdit(false);
    EXPECT_EQ(typed(u"7"_s), 4);
    EXPECT_EQ(typed({}), 4);
}

TEST_F(SpinEdit, TakesFractionsOnlyWhereItHasHeldOne) {
    const InScope<std::function<void()>> quiet(SystemDialogs().Beep, [] {});
    for (const auto& [held, value] :
         {std::pair{Variant::Null(), Variant(std::int64_t(2))}, {5, Variant(std::int64_t(2))}, {0.5, 2.5}}) {
        for (const bool cleared : {false, true}) {
            edit.SetEditValue(held);
            if (cleared)
                edit.SetEditValue(Variant::Null());
            Retype(edit, u"2.5"_s);
            Leave();
            EXPECT_TRUE(edit.EditValue().IsSameAs(value)) << edit.EditValue().ToString().toStdString();
        }
    }
}

TEST_F(SpinEdit, TakesTheNextNumberInPlaceOfAZeroThatNobodyTyped) {
    Retype(edit, u"214"_s);
    edit.Clear();
    hand.Type(u"87"_s);
    EXPECT_EQ(TextOf(edit), "87");
    Retype(edit, {});
    form->StoreTyping();
    hand.Type(u"6"_s);
    EXPECT_EQ(TextOf(edit), "6");
}

// As two spin boxes of Qt's do, or one and a slider.
TEST_F(SpinEdit, IsTypedIntoWhileAnotherControlFollowsIt) {
    properties.SetMaxValue(100);
    properties.OnChange = [&](auto&) { edit.SetValue(edit.Value()); };
    for (const auto& [shown, typed, then] : {std::tuple{0, u"45"_s, "45"}, {20, u"33"_s, "33"}}) {
        edit.SetEditValue(shown);
        Enter(edit);
        if (shown != 0)
            Retype(edit, {});
        else
            edit.SetSelStart(1);
        hand.Type(typed);
        EXPECT_EQ(edit.Value().ToString().toStdString(), then);
        Leave();
        EXPECT_EQ(TextOf(edit), then);
    }
    properties.OnChange = nullptr;
    Retype(edit, u"4"_s);
    edit.SetEditValue(60);
    hand.Type(u"5"_s);
    EXPECT_EQ(TextOf(edit), "5") << "and not 560";
}

TEST_F(SpinEdit, IsTypedIntoWhileTheProgramStoresIt) {
    properties.SetValueType(Float);
    Enter(edit);
    for (const QString& typed : {u"2"_s, u"."_s, u"0"_s, u"5"_s}) {
        hand.Type(typed);
        form->StoreTyping();
    }
    EXPECT_EQ(TextOf(edit), "2.05");
    Retype(edit, u"3."_s);
    form->StoreTyping();
    Leave();
    EXPECT_EQ(TextOf(edit), "3");

    properties.SetMinValue(10);
    const std::function<void()> interruptions[] = {[&] { form->StoreTyping(); }, [&] { properties.SetMaxValue(50); },
                                                   [] { ReloadFormats(); },
                                                   [&] {  // locked for a moment
                                                       edit.SetEnabled(false);
                                                       edit.SetEnabled(true);
                                                       Settle();
                                                   },
                                                   [&] { LookAtAnotherWindow(); }};
    for (const auto& interrupt : interruptions) {
        Retype(edit, u"2"_s);
        interrupt();
        hand.Type(u"5"_s);
        Leave();
        EXPECT_EQ(TextOf(edit), "25") << "interruption " << &interrupt - interruptions;
    }
    Retype(edit, u"2"_s);
    form->StoreTyping();
    Leave();
    EXPECT_EQ(TextOf(edit), "10") << "nobody goes on";
}

TEST_F(SpinEdit, PastesOnlyWhatCanBeTyped) {
    properties.SetValueType(Int);
    for (const auto& [text, value] : {std::pair{u" 12\r\n"_s, 12}, {u"$10"_s, 10}, {u"0x10"_s, 4}}) {
        edit.SetValue(4);
        Enter(edit);
        edit.SelectAll();
        SetClipboardText(text);
        hand.Key(u"Ctrl+V"_s);
        Leave();
        EXPECT_EQ(edit.EditValue().ToInt(), value) << text.toStdString();
    }
}

TEST_F(SpinEdit, SpinsOnWhateverItsEditFormatShows) {
    properties.SetEditFormat(u"0 'Hz'"_s);
    Enter(edit);
    hand.Key(u"Up"_s);
    hand.Key(u"Up"_s);
    EXPECT_EQ(TextOf(edit), "2 Hz");
    Leave();
    EXPECT_EQ(edit.EditValue(), 2);
}

TEST_F(SpinEdit, HasItsButtonsInOrderAndEachMakesItsStep) {
    using enum TqvSpinEditButtonsPosition;
    Enter(edit);
    for (const auto position : {HorzLeftRight, HorzRight, Vert})
        for (const int count : {2, 4}) {
            SCOPED_TRACE(testing::Message() << int(position) << " with " << count);
            properties.SpinButtons().SetPosition(position);
            properties.SpinButtons().SetShowFastButtons(count == 4);
            const TqvCustomEditViewInfo& info = edit.ViewInfo();
            ASSERT_EQ(info.ButtonCount(), count);
            const auto bounds = [&](int index) { return info.Button(index).ButtonBounds; };
            EXPECT_TRUE(position == Vert ? bounds(1).Bottom <= bounds(0).Top : bounds(0).Right <= bounds(1).Left);
            EXPECT_EQ(bounds(0).Right <= info.ClientRect.Left, position == HorzLeftRight);
            EXPECT_TRUE(count == 2 || (bounds(2).Right <= bounds(0).Left && bounds(1).Right <= bounds(3).Left));
            for (int index = 0; index < count; ++index) {
                EXPECT_TRUE(bounds(index).Intersected(info.ClientRect).IsEmpty());
                edit.SetValue(0);
                PointAtButton(TqvSpinKind(index));
                hand.Press();
                hand.Release();
                EXPECT_EQ(edit.Value(), (std::array{-1, 1, -10, 10}[index]));
            }
        }
    properties.SpinButtons().SetVisible(false);
    EXPECT_EQ(edit.ViewInfo().ButtonCount(), 0);
}

TEST_F(SpinEdit, StoresAStepOfZero) {
    RegisterClass(TqvSpinEdit::Info());
    edit.SetName(u"Spin"_s);
    properties.Increment = 0;
    const QString text = WriteComponent(*form);
    EXPECT_FALSE(text.contains(u"LargeIncrement"));
    const auto read = MakeOwned<TForm>();
    ReadComponent(text, *read);
    EXPECT_EQ(dynamic_cast<TqvSpinEdit&>(*read->FindComponent(u"Spin"_s)).Properties().Increment, 0);
}

TEST_F(SpinEdit, ReadsItsOwnTextInEveryLocale) {
    properties.SetValueType(Float);
    edit.SetValue(1234.5);
    SetLocaleForTests(u"de_DE"_s);
    EXPECT_EQ(TextOf(edit), "1234,5");
    EXPECT_EQ(edit.EditValue(), 1234.5);

    std::mt19937 random(WalkSeed(1));
    for (const auto* const locale : Locales) {
        SetLocaleForTests(QString::fromUtf16(locale));
        for (int round = 0; round < 50; ++round) {
            const double value = std::int32_t(random()) / 1000.0;
            EXPECT_EQ(properties.TextToValue(properties.FormatEditValue(value, EditFocus::Focused)), Variant(value));
        }
    }
    properties.ExceptionOnInvalidInput = true;
    HammerOn(edit, {"Invalid numeric value", "Value out of bounds"});
}

TEST_F(SpinEdit, PassesTheStepsOfEveryEditor) {
    CheckEditor<TqvSpinEdit>({.Value = 3, .Change = [](Hand& person, TqvCustomEdit&) { person.Key(u"Up"_s); }});
}

}  // namespace
}  // namespace kwv
