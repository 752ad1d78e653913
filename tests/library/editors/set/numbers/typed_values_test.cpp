// What all editors of numbers and dates make of the same keys.
#include "library/editors/set/calculator/calc_edit.h"
#include "library/editors/set/dates/date_edit.h"
#include "library/editors/set/dates/time_edit.h"
#include "library/editors/set/numbers/currency_edit.h"
#include "library/editors/set/numbers/spin_edit.h"
#include "library/editors/text/thousand_separators.h"
#include "platform/base/library_texts.h"
#include "tests/library/editors/set/value_editor_test.h"

namespace kwv {

namespace {

class TypedValues : public ValueEditorTest {
protected:
    std::vector<TqvCustomTextEdit*> NumberEditors() {
        return {&AddEditor<TqvCurrencyEdit>(0.5), &AddEditor<TqvCalcEdit>(0.5), &AddEditor<TqvSpinEdit>(0.5)};
    }

    const InScope<std::function<void()>> quiet{SystemDialogs().Beep, [] {}};
};

}  // namespace

TEST_F(TypedValues, TheKeysOfOtherScriptsGiveTheSameNumber) {
    for (TqvCustomTextEdit* const edit : NumberEditors())
        for (const char16_t* const locale : {u"en_US", u"de_DE"})
            for (const char16_t* const typed : {u"1。5", u"１．５", u"١٫٥", u"1.5", u"1,5"}) {
                SetLocaleForTests(QString::fromUtf16(locale));
                Retype(*edit, QString::fromUtf16(typed));
                Leave();
                EXPECT_EQ(edit->EditValue(), Variant(1.5)) << edit->Class().Name().toStdString();
            }
}

TEST_F(TypedValues, TheDigitsOfOtherScriptsGiveTheSameDateAndTime) {
    auto& date = AddEditor<TqvDateEdit>(Variant::Null());
    auto& time = AddEditor<TqvTimeEdit>(0.5);
    for (const char16_t* const typed : {u"５／３／２０２７", u"٥/٣/٢٠٢٧"}) {
        Retype(date, QString::fromUtf16(typed));
        Leave();
        EXPECT_EQ(Written(date.Date()), "2027-05-03 00:00:00");
        date.Clear();
    }
    for (const char16_t* const typed : {u"１５：３０", u"١٥:٣٠"}) {
        Retype(time, QString::fromUtf16(typed));
        Leave();
        EXPECT_EQ(TextOf(time), "15:30:00");
        time.SetTime(0.5);
    }
}

TEST_F(TypedValues, StayWhenTheLanguageChanges) {
    const struct {
        TqvCustomTextEdit& Edit;
        const char16_t *Typed, *Rest;
        const char* Shown;
    } cases[] = {
        {AddEditor<TqvDateEdit>(DateValue{At(2024, 3, 4)}), u"5/1/20", u"27", "5/1/2027"},
        {AddEditor<TqvTimeEdit>(0.5), u"1", u"53", "15:30:00"},
        {AddEditor<TqvCurrencyEdit>(0.5), u"1.", u"5", "$1.50"},
    };
    for (const auto& [edit, typed, rest, shown] : cases) {
        Enter(edit);
        edit.SelectAll();
        hand.Type(QString::fromUtf16(typed));
        SetLibraryTextTranslator([](const QString& text) { return u'[' + text + u']'; });
        hand.Type(QString::fromUtf16(rest));
        Leave();
        EXPECT_EQ(TextOf(edit), shown);
        SetLibraryTextTranslator({});
    }
}

TEST_F(TypedValues, ASecondSeparatorTellsWhatTheFirstOneMeant) {
    auto& currency = AddEditor<TqvCurrencyEdit>(0.5);
    currency.Properties().SetDecimalPlaces(4);
    auto& calc = AddEditor<TqvCalcEdit>(0.5);
    const std::vector<TqvCustomTextEdit*> editors = {&currency, &calc, &AddEditor<TqvSpinEdit>(0.5)};
    const struct {
        const char16_t *Locale, *Typed;
        const char* Shown;
    } cases[] = {
        {u"en_US", u"1,234", "1.234"},           {u"en_US", u"1,234.5", "1234.5"},
        {u"en_US", u"-1.234,5", "-1234.5"},      {u"en_US", u"1,234,567", "1234567"},
        {u"en_US", u"1,234,567.5", "1234567.5"}, {u"en_IN", u"12,34,567.5", "1234567.5"},
        {u"de_DE", u"1.234", "1,234"},           {u"de_DE", u"1.234,5", "1234,5"},
        {u"en_US", u"12.50.", "12.50"},          {u"de_DE", u"12,5,", "12,5"},
    };
    for (const auto& row : cases) {
        SetLocaleForTests(QString::fromUtf16(row.Locale));
        for (TqvCustomTextEdit* const edit : editors) {
            Retype(*edit, QString::fromUtf16(row.Typed));
            EXPECT_EQ(TextOf(*edit), row.Shown) << edit->Class().Name().toStdString();
            Leave();
            EXPECT_EQ(edit->EditValue().ToDouble(), *Variant::Text(QString::fromLatin1(row.Shown)).TryToDouble());
        }
        Retype(calc, {});
        hand.Key(u"F4"_s);
        hand.Type(QString::fromUtf16(row.Typed).remove(u'-'));
        EXPECT_EQ(TextOf(calc), QString::fromLatin1(row.Shown).remove(u'-').toStdString()) << "in the calculator";
        hand.Key(u"F4"_s);
        Leave();
    }
    SetLocaleForTests(u"en_US"_s);
    calc.SetEditValue(1.234);
    Enter(calc);
    hand.Key(u"End"_s);
    hand.Type(u".5"_s);
    EXPECT_EQ(TextOf(calc), "1.2345") << "nobody has typed that separator";
    for (TqvCustomTextEdit* const edit : {editors[0], editors[1]}) {
        currency.Properties().SetUseThousandSeparator(true);
        calc.Properties().SetUseThousandSeparator(true);
        for (const auto& [typed, shown] : {std::pair{u"1,234,567.5"_s, "1,234,567.5"},
                                           {u"1,250"_s, "1,250"},
                                           {u"1,2505"_s, "1.2505"},
                                           {u"19,90"_s, "19.90"}}) {
            Retype(*edit, typed);
            EXPECT_EQ(TextOf(*edit), shown);
            Leave();
        }
    }
    Retype(calc, {});
    hand.Key(u"F4"_s);
    hand.Type(u"1,250"_s);
    EXPECT_EQ(TextOf(calc), "1,250") << "in the calculator";
}

TEST_F(TypedValues, AnAmountIsntTakenForAThousandTimesLessOrMore) {
    auto& edit = AddEditor<TqvCurrencyEdit>(0.5);
    Retype(edit, u"1,234.5"_s);
    EXPECT_EQ(TextOf(edit), "1234.5") << "though it has but two decimal places";
    const struct {
        const char16_t *Locale, *Typed;
        const char* Shown;
        double Amount;
    } cases[] = {
        {u"en_US", u"1,234", "1234", 1234},
        {u"en_US", u"1,234,567.8", "1234567.8", 1234567.8},
        {u"en_US", u"1.234", "1.23", 1.23},
        {u"en_US", u"0,125", "0.12", 0.12},
        {u"en_US", u"19,90", "19.90", 19.9},
        {u"de_DE", u"-1.234", "-1234", -1234},
        {u"de_DE", u"1.234,56", "1234,56", 1234.56},
        {u"de_DE", u"1,234", "1,23", 1.23},
        {u"de_DE", u"1.5", "1,5", 1.5},
        {u"de_DE", u"12,-", "12,", 12},
        {u"ja_JP", u"1,234", "1234", 1234},
        {u"en_US", u"1,25 0", "1.25", 1.25},
        {u"de_DE", u"1.250.00", "1250,00", 1250},
        {u"de_DE", u"-1,250,5", "-1250,5", -1250.5},
        {u"en_US", u"1,234,500", "1234500", 1234500},
        {u"en_US", u"1.234.567.89", "1234567.89", 1234567.89},
        {u"de_DE", u"1.234.567,89", "1234567,89", 1234567.89},
    };
    for (const bool has_thousands : {false, true})
        for (const auto& row : cases) {
            SCOPED_TRACE(testing::Message() << "row " << &row - cases << (has_thousands ? ", with thousands" : ""));
            edit.Properties().SetUseThousandSeparator(has_thousands);
            SetLocaleForTests(QString::fromUtf16(row.Locale));
            Retype(edit, QString::fromUtf16(row.Typed));
            EXPECT_EQ(has_thousands ? RemoveThousandSeparators(edit.Text()) : edit.Text(), row.Shown);
            Leave();
            EXPECT_EQ(edit.Value(), row.Amount);

            Retype(edit, {});
            for (const QChar key : QString::fromUtf16(row.Typed)) {
                hand.Type(key);
                Guarded([&] { form->StoreTyping(); });
            }
            Leave();
            EXPECT_EQ(edit.Value(), row.Amount) << "stored after each key";
            TakeErrors();  // of a minus alone
        }
    SetLocaleForTests(u"en_US"_s);
    edit.Properties().SetDecimalPlaces(4);
    Retype(edit, u"1,250"_s);
    EXPECT_EQ(TextOf(edit), "1,250") << "where thousands are written so";
    Leave();
    EXPECT_EQ(edit.Value(), 1250);
}

TEST_F(TypedValues, AMinusBehindAnAmountIsRefused) {
    for (TqvCustomTextEdit* const edit : NumberEditors())
        for (const auto& [typed, number] : {std::pair{u"45-", 45.0}, {u"12-5", 125.0}, {u"-45", -45.0}}) {
            Retype(*edit, QString::fromUtf16(typed));
            Leave();
            EXPECT_EQ(edit->EditValue(), Variant(number)) << edit->Class().Name().toStdString();
        }
}

TEST_F(TypedValues, BackspaceTakesOneSignOfANumber) {
    auto& edit = AddEditor<TqvCurrencyEdit>(0.5);
    const struct {
        int Decimals;
        const char16_t* Typed;
        const char* Shown;
    } cases[] = {
        {2, u"1,26<50", "1250"}, {2, u"1,26<50<.5", "125.5"},    {2, u"1,251<.5", "125.5"},
        {2, u"1,251<", "125"},   {2, u"1,251<0,000", "1250000"}, {2, u"-1,251<<69,500.5", "-1269500.5"},
        {2, u"1,251<<5", "125"}, {2, u"1,250,7<000", "1250000"}, {2, u"1234,<.50", "1234.50"},
        {0, u"1,27<50", "1250"},                        // of which the 2 and the 7 don't show at first
        {0, u"1,251<<<5", "15"}, {0, u"12.5<3", "13"},  // where the 5 was refused
    };
    for (const bool has_thousands : {false, true})
        for (const auto& row : cases) {
            edit.Properties().SetUseThousandSeparator(has_thousands);
            edit.Properties().SetDecimalPlaces(row.Decimals);
            Retype(edit, {});
            TypeWithSlips(QString::fromUtf16(row.Typed));
            EXPECT_EQ(RemoveThousandSeparators(edit.Text()), row.Shown) << "row " << &row - cases << has_thousands;
            Leave();
        }
    edit.Properties().SetDecimalPlaces(4);
    Retype(edit, {});
    TypeWithSlips(u"1,250<00"_s);
    EXPECT_EQ(TextOf(edit), "12,500") << "though 1,2500 is 1.25 there";
}

// Each editor refuses the sign, and the point that comes a second time.
TEST_F(TypedValues, TwoNumbersArentTakenForThousands) {
    for (TqvCustomTextEdit* const edit : NumberEditors())
        for (const auto& [locale, typed] : {std::pair{u"en_US", u"12.50+7.30"}, {u"de_DE", u"12,50 7,30"}}) {
            SetLocaleForTests(QString::fromUtf16(locale));
            Retype(*edit, QString::fromUtf16(typed));
            Leave();
            EXPECT_LT(edit->EditValue().ToDouble(), 13) << edit->Class().Name().toStdString();
        }
}

TEST_F(TypedValues, AnAmountInBracketsIsNegative) {
    for (TqvCustomTextEdit* const edit : NumberEditors()) {
        Retype(*edit, u"($5.50)"_s);
        Leave();
        EXPECT_EQ(edit->EditValue(), Variant(-5.5)) << edit->Class().Name().toStdString();
    }
}

TEST_F(TypedValues, TheDecimalsOfAWholeNumberAreRefusedWithTheirPoint) {
    auto& edit = AddEditor<TqvSpinEdit>(77);
    const struct {
        const char16_t *Locale, *Typed;
        int Number;
    } cases[] = {
        {u"en_US", u"5.00", 5},        {u"en_US", u"12.5", 12},       {u"en_US", u".5", 0},
        {u"en_US", u"1,234", 1234},    {u"en_US", u"-1,234", -1234},  {u"en_US", u"1,234,567", 1234567},
        {u"en_US", u"1,234.50", 1234}, {u"de_DE", u"1.234,00", 1234}, {u"de_DE", u"5,0", 5},
        {u"de_CH", u"1’234.00", 1234},
    };
    for (const auto& row : cases) {
        SetLocaleForTests(QString::fromUtf16(row.Locale));
        for (const Variant& before : {Variant(77), Variant(0), Variant::Null()}) {
            edit.SetEditValue(before);
            Retype(edit, QString::fromUtf16(row.Typed));
            EXPECT_EQ(TextOf(edit), std::to_string(row.Number)) << "row " << &row - cases;
            Leave();
            EXPECT_EQ(edit.EditValue(), Variant(row.Number)) << "row " << &row - cases;
        }
    }
}

TEST_F(TypedValues, AreReadInTheFormatsInWhichTheyWereTyped) {
    for (TqvCustomTextEdit* const edit : NumberEditors()) {
        Retype(*edit, u"2.5"_s);
        SetLocaleForTests(u"de_DE"_s);
        EXPECT_EQ(TextOf(*edit), "2,5") << edit->Class().Name().toStdString();
        hand.Type(u"4"_s);
        SetLocaleForTests(u"en_US"_s);
        Leave();
        EXPECT_EQ(edit->EditValue(), Variant(2.54)) << edit->Class().Name().toStdString();
    }

    auto& date = AddEditor<TqvDateEdit>(Variant::Null());
    Retype(date, u"5/6/2024"_s);
    SetLocaleForTests(u"de_DE"_s);
    Leave();
    EXPECT_EQ(Written(date.Date()), "2024-05-06 00:00:00");

    SetLocaleForTests(u"en_US"_s);
    auto& time = AddEditor<TqvTimeEdit>(Variant::Null());
    time.Properties().SetUse24HourFormat(false);
    Retype(time, u"023015P"_s);
    SetLocaleForTests(u"zh_CN"_s);
    Leave();
    EXPECT_EQ(Written(time.Time()), "1899-12-30 14:30:15");
    EXPECT_EQ(TakeErrors(), Log());
}

TEST_F(TypedValues, DeletingPassesTheSeparatorsOfThousands) {
    auto& currency = AddEditor<TqvCurrencyEdit>(12345.0);
    currency.Properties().SetUseThousandSeparator(true);
    auto& calc = AddEditor<TqvCalcEdit>(12345.0);
    calc.Properties().SetUseThousandSeparator(true);
    for (TqvCustomTextEdit* const edit :
         {static_cast<TqvCustomTextEdit*>(&currency), static_cast<TqvCustomTextEdit*>(&calc)}) {
        Enter(*edit);
        edit->SetSelection(2, 0);
        hand.Key(u"Del"_s);
        EXPECT_EQ(TextOf(*edit), "1,245");
        edit->SetSelection(2, 0);
        hand.Key(u"Backspace"_s);
        EXPECT_EQ(TextOf(*edit), "245");
    }
    for (const char16_t* const locale : Locales) {
        SetLocaleForTests(QString::fromUtf16(locale));
        currency.SetValue(1234);
        Enter(currency);
        for (const QString& key : {u"Home"_s, u"Del"_s, u"Del"_s, u"Del"_s, u"Del"_s})
            hand.Key(key);
        EXPECT_EQ(TextOf(currency), "");
        Leave();
        EXPECT_TRUE(currency.EditValue().IsNull());
    }
}

TEST_F(TypedValues, EachEditorOfNumbersTakesAPastedAmount) {
    for (TqvCustomTextEdit* const edit : NumberEditors()) {
        const auto pasted = [&](const char16_t* text) {
            edit->SetEditValue(0.5);
            Enter(*edit);
            SetClipboardText(QString::fromUtf16(text));
            hand.Key(u"Ctrl+A"_s);
            hand.Key(u"Ctrl+V"_s);
            Leave();
            return edit->EditValue();
        };
        SCOPED_TRACE(edit->Class().Name().toStdString());
        for (const char16_t* const amount : {u"$1,234.50", u"1,234.5", u"1234.5"})
            EXPECT_EQ(pasted(amount), Variant(1234.5));
        edit->Properties().SetDisplayFormat(u"0.000 V"_s);
        EXPECT_EQ(pasted(u"-1234.500 V"), Variant(-1234.5)) << "as it shows its numbers itself";
        EXPECT_EQ(pasted(u"7 mV"), Variant(0.5)) << "another unit";
    }
}

TEST_F(TypedValues, TheUnitThatIsEditedWithANumberIsNoPartOfIt) {
    for (TqvCustomTextEdit* const edit : NumberEditors()) {
        edit->Properties().SetEditFormat(u"0.0 V"_s);
        edit->SetEditValue(2.5);
        Enter(*edit);
        hand.Key(u"Home"_s);
        hand.Type(u"1"_s);
        Leave();
        EXPECT_EQ(edit->EditValue(), Variant(12.5)) << edit->Class().Name().toStdString();
    }
}

TEST_F(TypedValues, AKeyThatIsRefusedLeavesAnEmptyEditorEmpty) {
    int changes = 0;
    for (TqvCustomTextEdit* const edit : std::vector<TqvCustomTextEdit*>{
             &AddEditor<TqvTimeEdit>(Variant::Null()), &AddEditor<TqvSpinEdit>(Variant::Null()),
             &AddEditor<TqvDateEdit>(Variant::Null()), &AddEditor<TqvCurrencyEdit>(Variant::Null()),
             &AddEditor<TqvCalcEdit>(Variant::Null())}) {
        edit->Properties().OnEditValueChanged = [&](TPersistent&) { ++changes; };
        Enter(*edit);
        hand.Type(u"z"_s);
        Leave();
        EXPECT_TRUE(edit->EditValue().IsNull()) << edit->Class().Name().toStdString();
    }
    EXPECT_EQ(changes, 0);

    auto& spin = AddEditor<TqvSpinEdit>(Variant::Null());
    spin.Properties().SetValueType(TqvSpinEditValueType::Float);
    Retype(spin, u"-"_s);
    Leave();
    EXPECT_TRUE(spin.EditValue().IsNull());
}

TEST_F(TypedValues, AZeroThatIsEnteredIsTheValueThoughAnEmptyEditorShowsIt) {
    auto& time = AddEditor<TqvTimeEdit>(Variant::Null());
    auto& spin = AddEditor<TqvSpinEdit>(Variant::Null());
    for (TqvCustomTextEdit* const edit :
         {static_cast<TqvCustomTextEdit*>(&time), static_cast<TqvCustomTextEdit*>(&spin)})
        for (const bool by_arrows : {false, true}) {
            edit->SetEditValue(Variant::Null());
            Retype(*edit, by_arrows ? QString() : edit == &time ? u"000000"_s : u"0"_s);
            if (by_arrows) {
                hand.Key(u"Esc"_s);
                hand.Key(u"Up"_s);
                hand.Key(u"Down"_s);
            }
            Leave();
            EXPECT_EQ(edit->EditValue().TryToDouble(), 0) << edit->Class().Name().toStdString();
        }
}

}  // namespace kwv
