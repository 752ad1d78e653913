#include "library/editors/set/calculator/calc_edit.h"
#include "platform/values/formats.h"
#include "platform/windows/dialogs.h"
#include "tests/library/editors/set/value_editor_test.h"

namespace kwv {

namespace {

using Button = TqvCalcButtonKind;

// "12 + sqrt": the buttons by their captions, numbers digit by digit.
std::vector<Button> ButtonsOf(const QString& captions) {
    const auto named = [](const QString& caption) {
        int index = 0;
        while (index < CalcButtonCount && CalcButtonCaption(Button(index)) != caption)
            ++index;
        return Button(index);
    };
    std::vector<Button> buttons;
    for (const QString& word : captions.split(u' '))
        if (named(word) != Button::None)
            buttons.push_back(named(word));
        else
            for (const QChar digit : word)
                buttons.push_back(named(digit));
    return buttons;
}

// clang-format off
constexpr struct {
    const char *Keys, *Display;
} Calculations[] = {
    {"2 + 3 * 4 =",                         "20"},
    {"2 + 3 = =",                           "5"},
    {"200 + 10 %",                          "220"},
    {"50 * 10 %",                           "5"},
    {"9 + 16 sqrt =",                       "13"},
    {"16 sqrt 2",                           "2"},
    {"100.1 - 100 =",                       "0.1"},
    {"5 MS C MR 3",                         "53"},
    {"5 MS 2 M+ MR",                        "7"},
    {"5 +/- Back",                          "0"},
    {"0 +/-",                               "0"},
    {"123 Back",                            "12"},
    {"1234567890123456789",                 "123456789012345"},
    {"10000000000 * 10000000000 = MS MR 3", "3"},
    {"10 / 0 = 5",                          "Error"},
    {"0 1/x C 4 1/x",                       "0.25"},
};
// clang-format on

class CalcEdit : public ValueEditorTest {
protected:
    TqvCalcEdit& AddFocused(const Variant& value) {
        auto& edit = AddEditor<TqvCalcEdit>(value);
        Enter(edit);
        return edit;
    }
    void ClickOn(const TqvCustomCalculator& calculator, Button kind) {
        const TRect bounds = calculator.Layout().BoundsOf(kind);
        hand.Click(calculator, bounds.Left + 3, bounds.Top + 3);
    }

    int beeps = 0;
    const InScope<std::function<void()>> counting{SystemDialogs().Beep, [this] { ++beeps; }};
};

}  // namespace

TEST_F(CalcEdit, CalculatesByClicks) {
    TqvCalcEdit& edit = AddFocused(0);
    hand.Key(u"F4"_s);
    for (const auto& [keys, display] : Calculations) {
        ClickOn(edit.Calculator(), Button::Clear);
        for (const Button kind : ButtonsOf(QLatin1String(keys)))
            ClickOn(edit.Calculator(), kind);
        EXPECT_EQ(edit.Text().toStdString(), display) << keys;
    }
}

TEST_F(CalcEdit, CalculatesByKeysAndCountsAHeldDigitOnce) {
    TqvCalcEdit& edit = AddFocused(0);
    hand.Key(u"F4"_s);
    EXPECT_TRUE(edit.Calculator().IsGrayed(Button::MR));
    hand.Type(u"9+16@="_s);
    hand.Key(u"Ctrl+M"_s);
    EXPECT_FALSE(edit.Calculator().IsGrayed(Button::MR));
    hand.Key(u"Del"_s);
    hand.Key(u"Ctrl+R"_s);
    hand.Hold(u"7"_s);
    EXPECT_EQ(edit.Text(), u"137"_s);
    hand.Hold(u"Backspace"_s);
    EXPECT_LT(edit.Text().size(), 2);
}

TEST_F(CalcEdit, TakesTheResultAndEndsAnErrorAsZero) {
    TqvCalcEdit& edit = AddFocused(12);
    edit.Properties().OnPopupClosed = [&](TPersistent&, TqvEditCloseUpReason reason) {
        log.push_back(std::to_string(int(reason)));
    };
    hand.Key(u"F4"_s);
    EXPECT_EQ(edit.Calculator().ClientRect(), (TRect{0, 0, 178, 118}));
    EXPECT_EQ(edit.Calculator().Layout().BoundsOf(Button::Equal), (TRect{150, 95, 175, 115}));
    log.clear();
    hand.Type(u"+3"_s);
    hand.Key(u"Return"_s);
    EXPECT_THAT(TakeLog(), ::testing::ElementsAre("4"));
    EXPECT_EQ(beeps, 0);
    hand.Key(u"Tab"_s);
    EXPECT_EQ(edit.EditValue().Type(), Variant::Kind::Double);
    EXPECT_EQ(edit.Value(), 15);

    edit.SetFocus();
    hand.Key(u"F4"_s);
    hand.Type(u"/0="_s);
    EXPECT_EQ(edit.Text(), u"Error"_s);
    hand.Key(u"Tab"_s);
    EXPECT_FALSE(edit.Focused());
    EXPECT_EQ(edit.EditValue(), Variant(0.0));
}

TEST_F(CalcEdit, EndsACalculationThatIsLeftWithoutEqual) {
    TqvCalcEdit& edit = AddFocused(0);
    const struct {
        const char *Typed, *Key;
        double Value;
    } cases[] = {{"8*2", "Tab", 16}, {"8*2", "F4", 16}, {"8*", "Tab", 8}, {"8/0", "Tab", 0}, {"8*2", "Esc", 7}};
    for (const auto& [typed, key, value] : cases) {
        Enter(edit);
        edit.SetValue(7);
        hand.Key(u"F4"_s);
        hand.Type(QLatin1String(typed));
        hand.Key(QLatin1String(key));
        EXPECT_FALSE(edit.HasShownPopupWindow());
        elsewhere->SetFocus();
        EXPECT_EQ(edit.Value(), value) << typed << ' ' << key;
    }

    Enter(edit);
    hand.Key(u"F4"_s);
    hand.Type(u"8*2"_s);
    edit.SetValue(100);
    hand.Key(u"F4"_s);
    EXPECT_EQ(edit.Value(), 100) << "the program's own value is no operand";
}

TEST_F(CalcEdit, KeepsItsTextWhenTheCalculatorIsCancelled) {
    TqvCalcEdit& edit = AddFocused(99);
    for (const QString& calculated : {u""_s, u"+3="_s, u"/0="_s}) {
        hand.Key(u"F4"_s);
        hand.Type(calculated);
        hand.Key(u"Esc"_s);
        EXPECT_FALSE(edit.HasShownPopupWindow());
        EXPECT_EQ(edit.Text(), u"99"_s) << calculated.toStdString();
        EXPECT_EQ(edit.EditModified(), !calculated.isEmpty());
    }
    hand.Key(u"Tab"_s);
    EXPECT_EQ(edit.Value(), 99);
}

TEST_F(CalcEdit, KeepsItsValueBehindAMinusThatStandsAlone) {
    TqvCalcEdit& edit = AddFocused(12.5);
    for (const auto& [typed, value] :
         {std::pair{u"-"_s, Variant(12.5)}, {u"-3"_s, Variant(-3.0)}, {u""_s, Variant::Null()}}) {
        Retype(edit, typed);
        hand.Key(u"Tab"_s);
        EXPECT_EQ(edit.Focused(), typed == u"-"_s);
        EXPECT_EQ(edit.EditValue(), value) << typed.toStdString();
    }
    EXPECT_EQ(TakeErrors(), Log{"Invalid input value. Use escape key to abandon changes"});
}

TEST_F(CalcEdit, ShowsNoResultThatADoubleCantHold) {
    CalcArithmetic arithmetic;
    arithmetic.Execute(Button::Mul, *arithmetic.Paste(u"$1e300"_s));
    EXPECT_EQ(arithmetic.Execute(Button::Equal, *arithmetic.Paste(u"1e300"_s)).Display, u"Error"_s);
}

TEST_F(CalcEdit, TakesOnlyNumbersAndWritesThemAsAsked) {
    TqvCalcEdit& edit = AddFocused(Variant::Null());
    hand.Type(u"-a1234,5"_s);
    EXPECT_EQ(edit.Text(), u"-1234.5"_s);
    EXPECT_EQ(beeps, 1);
    hand.Key(u"Tab"_s);
    edit.Properties().SetUseThousandSeparator(true);
    EXPECT_EQ(edit.Text(), u"-1,234.5"_s);
    edit.Properties().SetScientificFormat(true);
    EXPECT_EQ(edit.Text(), u"-1.2345E+3"_s);
    SetLocaleForTests(u"de_DE"_s);
    EXPECT_EQ(edit.Text(), u"-1,2345E+3"_s);
    EXPECT_EQ(edit.Value(), -1234.5);
}

TEST_F(CalcEdit, GroupsThousandsWhileTheyAreEnteredAndReadsThemBack) {
    TqvCalcEdit& edit = AddFocused(Variant::Null());
    edit.Properties().SetUseThousandSeparator(true);
    hand.Type(u"1234567"_s);
    EXPECT_EQ(edit.Text(), u"1,234,567"_s);

    const std::pair<QString, QString> pasted[] = {
        {u"$1,234.5"_s, u"1,234.5"_s}, {u"1,5"_s, u"1,234.5"_s}, {u"1e400"_s, u"1,234.5"_s}};
    for (const auto& [text, shown] : pasted) {
        SetClipboardText(text);
        hand.Key(u"Ctrl+V"_s);
        EXPECT_EQ(edit.Text(), shown) << text.toStdString();
    }

    hand.Key(u"F4"_s);
    hand.Type(u"1234567890123456"_s);
    EXPECT_EQ(edit.Text(), u"123,456,789,012,345"_s);
    hand.Key(u"Backspace"_s);
    EXPECT_EQ(edit.Text(), u"12,345,678,901,234"_s);
}

TEST_F(CalcEdit, GrowsInStepsOnAForm) {
    auto* const calculator = Create<TqvCustomCalculator>(form.get());
    EXPECT_EQ(calculator->Layout().BoundsOf(Button::Back), (TRect{46, 3, 93, 25}));
    EXPECT_EQ(calculator->Layout().BoundsOf(Button::Equal), (TRect{165, 103, 193, 125}));
    calculator->SetBounds(0, 0, 400, 260);
    EXPECT_EQ(calculator->BoundsRect(), (TRect{0, 0, 394, 261}));

    calculator->SetParent(form.get());
    Show();
    const QImage before = calculator->Picture();
    SetLocaleForTests(u"de_DE"_s);
    Settle();
    EXPECT_NE(calculator->Picture(), before) << "a comma in place of the point";
}

TEST_F(CalcEdit, TellsOfNothingButWhatItCantRead) {
    HammerOn(AddFocused(1), {"Invalid input value. Use escape key to abandon changes"});
}

TEST_F(CalcEdit, PassesTheStepsOfEveryEditor) {
    CheckEditor<TqvCalcEdit>({.Value = 3.0, .Change = [](Hand& person, TqvCustomEdit&) { person.Type(u"7"_s); }});
}

TEST_F(CalcEdit, MayBeReleasedByAKeyOfItsCalculator) {
    TqvCalcEdit& edit = AddFocused(1);
    edit.Properties().OnChange = [&](TPersistent&) { Release(&edit); };
    const WeakLink<TqvCalcEdit> link(edit);
    hand.Key(u"F4"_s);
    hand.Type(u"78"_s);
    EXPECT_FALSE(link);
}

}  // namespace kwv
