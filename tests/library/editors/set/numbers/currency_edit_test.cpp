#include "library/editors/set/numbers/currency_edit.h"
#include "platform/values/formats.h"
#include "platform/windows/dialogs.h"
#include "tests/library/editors/set/value_editor_test.h"
#include "tests/support/longer_runs.h"

namespace kwv {

namespace {

class CurrencyEdit : public ValueEditorTest {
protected:
    TqvCurrencyEdit& AddShown() {
        auto& edit = AddEditor<TqvCurrencyEdit>(Variant::Null());
        Enter(edit);
        return edit;
    }
    // Answers the text as it stands before the editor is left.
    QString Fill(TqvCurrencyEdit& edit, const QString& typed) {
        Retype(edit, {});
        hand.Type(typed);
        const QString text = edit.Text();
        Leave();
        return text;
    }

    const InScope<std::function<void()>> quiet{SystemDialogs().Beep, [] {}};
};

}  // namespace

TEST_F(CurrencyEdit, TakesAnAmountAndShowsItAsMoney) {
    TqvCurrencyEdit& edit = AddShown();
    EXPECT_EQ(Fill(edit, u"1234.567x"_s), u"1234.56"_s);
    EXPECT_EQ(edit.Text(), u"$1,234.56"_s);
    EXPECT_EQ(edit.EditValue(), Variant(1234.56));

    SetLocaleForTests(u"de_DE"_s);
    EXPECT_EQ(edit.Value(), 1234.56);
    EXPECT_EQ(Fill(edit, u"1234.5"_s), u"1234,5"_s);
    EXPECT_EQ(edit.Text().simplified(), u"1.234,50 €"_s);

    SetLocaleForTests(u"en_US"_s);
    edit.Properties().SetUseThousandSeparator(true);
    EXPECT_EQ(Fill(edit, u"1234567"_s), u"1,234,567"_s);
    EXPECT_EQ(edit.Value(), 1234567);
}

TEST_F(CurrencyEdit, TakesEveryKeyOfANumberThatIsOnlyBegun) {
    TqvCurrencyEdit& edit = AddShown();
    const std::pair<QString, double> cases[] = {{u".5"_s, 0.5},   {u"-.5"_s, -0.5}, {u"1.25e3"_s, 1250},
                                                {u"5e-1"_s, 0.5}, {u"7e"_s, 7},     {u"e8"_s, 8}};
    for (const auto& [typed, amount] : cases) {
        Fill(edit, typed);
        EXPECT_EQ(edit.Value(), amount) << typed.toStdString();
    }
}

TEST_F(CurrencyEdit, CorrectsAnAmountWithMoreDecimalsThanCanBeTyped) {
    TqvCurrencyEdit& edit = AddShown();
    const struct {
        const char16_t *Keys, *Typed, *Text;
    } cases[] = {
        {u"Home Delete", u"2", u"21.655"},  {u"Home", u"-", u"-11.655"},          {u"End", u"5", u"11.655"},
        {u"End Backspace", u"7", u"11.65"}, {u"End Shift+Left", u"7", u"11.657"},
    };
    for (const auto& row : cases) {
        edit.SetValue(11.655);  // 10 % off 12.95
        Enter(edit);
        for (const QString& key : QString::fromUtf16(row.Keys).split(u' '))
            hand.Key(key);
        hand.Type(QString::fromUtf16(row.Typed));
        EXPECT_EQ(edit.Text(), QString::fromUtf16(row.Text));
        Leave();
    }
}

TEST_F(CurrencyEdit, PastesAmountsUnlessTheirSeparatorsMayMeanAnotherOne) {
    TqvCurrencyEdit& edit = AddShown();
    const struct {
        const char16_t *Locale, *Text;
        double Amount;
    } cases[] = {
        {u"en_US", u"$1,234.50", 1234.5},
        {u"en_US", u"($1,234.50)", -1234.5},
        {u"en_US", u"− 1,234.50 USD", -1234.5},
        {u"en_US", u"12,34,567.5", 1234567.5},
        {u"en_US", u"1234,5", 7},
        {u"en_US", u"1234,567", 7},
        {u"en_US", u"1.234,567", 7},
        {u"en_US", u"0,125", 7},
        {u"da_DK", u"1.234,50 kr.", 1234.5},
        {u"de_DE", u"1234.5", 7},
        {u"fi_FI", u"1\u00A0234,50\u00A0€", 1234.5},
        {u"fr_FR", u"1 234,50 €", 1234.5},
        {u"fr_FR", u"-1\u202F234,50\u202F€", -1234.5},
        {u"de_CH", u"1'234.50", 1234.5},
        {u"de_DE", u"1.234,- €", 1234},
        {u"de_CH", u"-12.–", -12},
        {u"zh_CN", u"￥１,234.50", 1234.5},
        {u"en_US", u"١٢٣٤٫٥", 1234.5},
    };
    for (const auto& row : cases) {
        SetLocaleForTests(QString::fromUtf16(row.Locale));
        edit.SetValue(7);
        Enter(edit);
        edit.SelectAll();
        SetClipboardText(QString::fromUtf16(row.Text));
        hand.Key(u"Ctrl+V"_s);
        Leave();
        EXPECT_EQ(edit.Value(), row.Amount) << "row " << &row - cases;
    }
}

TEST_F(CurrencyEdit, TakesTheTextThatItShowsInAnyLocale) {
    TqvCurrencyEdit& edit = AddShown();
    for (const char16_t* const locale :
         {u"en_US", u"de_DE", u"fr_FR", u"pl_PL", u"de_CH", u"ja_JP", u"da_DK", u"nl_NL"})
        for (const double amount : {1234567.0, -1234.0}) {
            SetLocaleForTests(QString::fromUtf16(locale));
            edit.SetValue(amount);
            const QString shown = edit.Text();
            edit.SetValue(7);
            Enter(edit);
            edit.SelectAll();
            SetClipboardText(shown);
            hand.Key(u"Ctrl+V"_s);
            Leave();
            EXPECT_EQ(edit.Value(), amount) << shown.toStdString();
        }
}

TEST_F(CurrencyEdit, ReadsTheDisplayFormatThatItIsEditedIn) {
    TqvCurrencyEdit& edit = AddShown();
    edit.Properties().SetUseDisplayFormatWhenEditing(true);
    edit.SetValue(1234.5);
    hand.Key(u"End"_s);
    hand.Key(u"Backspace"_s);
    hand.Type(u"7"_s);
    EXPECT_EQ(edit.Text(), u"$1,234.57"_s);
    Leave();
    EXPECT_EQ(edit.EditValue(), Variant(1234.57));
}

TEST_F(CurrencyEdit, IsNullOrZeroWhenEmptied) {
    TqvCurrencyEdit& edit = AddShown();
    edit.Properties().SetNullString(u"none"_s);
    edit.SetValue(3);
    Fill(edit, {});
    EXPECT_TRUE(edit.EditValue().IsNull());
    EXPECT_EQ(edit.Text(), u"none"_s);

    edit.Properties().SetNullable(false);
    edit.SetValue(3);
    Fill(edit, {});
    EXPECT_EQ(edit.EditValue(), Variant(0));
}

TEST_F(CurrencyEdit, KeepsToItsBounds) {
    TqvCurrencyEdit& edit = AddShown();
    edit.Properties().SetMinValue(10);
    EXPECT_TRUE(edit.EditValue().IsNull()) << "nobody has entered an amount";
    edit.SetValue(5);
    EXPECT_EQ(edit.Value(), 10);
    Fill(edit, u"5"_s);
    EXPECT_THAT(TakeErrors(), ::testing::ElementsAre("Value out of bounds"));
    EXPECT_TRUE(edit.Focused());
    edit.SetEditValue(12);
    edit.Properties().SetMinValue(15);
    EXPECT_EQ(edit.EditValue(), Variant(15));
    edit.Clear();
    edit.Properties().SetNullable(false);
    EXPECT_EQ(edit.EditValue(), Variant(15)) << "here, empty means 0";
}

TEST_F(CurrencyEdit, GetsItsAmountBackFromItsTextInAnyLocale) {
    TqvCurrencyEdit& edit = AddShown();
    std::mt19937 random(WalkSeed(1));
    for (const QString& locale : {u"en_US"_s, u"de_DE"_s, u"zh_CN"_s, u"fi_FI"_s}) {
        SetLocaleForTests(locale);
        for (int round = 0; round < 40; ++round) {
            edit.Properties().SetUseThousandSeparator(round % 2);
            const double amount = int(random()) / 100.0;
            edit.SetValue(amount);
            EXPECT_EQ(edit.ConvertDisplayValueToEditValue(edit.Text(), EditFocus::Focused), Variant(amount))
                << edit.Text().toStdString();
        }
    }
}

TEST_F(CurrencyEdit, TellsOfNothingButWhatItCantRead) {
    HammerOn(AddShown(), {"Invalid input value. Use escape key to abandon changes"});
}

TEST_F(CurrencyEdit, PassesTheStepsOfEveryEditor) {
    CheckEditor<TqvCurrencyEdit>({.Value = 3.0, .Change = [](Hand& person, TqvCustomEdit&) { person.Type(u"7"_s); }});
}

}  // namespace kwv
