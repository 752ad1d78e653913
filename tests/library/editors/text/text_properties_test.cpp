// What the settings of a text editor make of a value, without any control.
#include "library/editors/text/thousand_separators.h"
#include "tests/library/editors/text/text_editor_test.h"

namespace kwv {

namespace {

class TextProperties : public ::testing::Test {
    EnglishFormats formats_;
};

struct Money : TqvCustomEditDefaultValuesProvider {
    bool IsCurrencyData() const override { return true; }
    int DefaultMaxLength() const override { return 12; }
};

}  // namespace

TEST_F(TextProperties, ThousandSeparatorsGoBetweenTheDigitsBeforeThePoint) {
    const std::pair<const char*, const char*> rows[] = {
        {"1234567", "1,234,567"},
        {"-123.4567", "-123.4567"},
        {" 12345E+3 ", " 12,345E+3 "},
        {"1,23,4.", "1,234."},
    };
    for (const auto& [typed, grouped] : rows)
        EXPECT_EQ(InsertThousandSeparators(QString::fromLatin1(typed)).toStdString(), grouped);
    PinFormats([](TFormatSettings& formats) { formats.ThousandSeparator = {}; });
    EXPECT_EQ(InsertThousandSeparators(u"1234"_s), u"1234");
}

TEST_F(TextProperties, NumbersHaveOneFormToShowAndOneToEdit) {
    NumberProperties number;
    const auto both = [&](const Variant& value) {
        const QString shown = number.FormatEditValue(value, EditFocus::Unfocused);
        return (shown + u" | "_s + number.FormatEditValue(value, EditFocus::Focused)).toStdString();
    };
    EXPECT_EQ(both(Variant::Null()), " | ");
    EXPECT_EQ(both(INT64_MAX), "9223372036854775807 | 9223372036854775807");
    EXPECT_THROW(both(true), EConvertError);

    Money money;
    number.SetDefaultValuesProvider(&money);
    EXPECT_EQ(both(1234.5), "1234.5 | 1234.50");
    number.SetDisplayFormat(u"#,##0.0"_s);
    EXPECT_EQ(both(1234.25), "1,234.3 | 1234.25");
    number.SetUseDisplayFormatWhenEditing(true);
    EXPECT_EQ(both(1234.25), "1,234.3 | 1,234.3");
    number.SetEditFormat(u"0.000"_s);
    EXPECT_EQ(both(1234.25), "1,234.3 | 1234.250");
}

TEST_F(TextProperties, ABoundHoldsAloneOrWhenTheTwoMakeARange) {
    NumberProperties number;
    const auto defined = [&] {
        return std::pair(number.IsValueBoundDefined(EditValueBound::Min),
                         number.IsValueBoundDefined(EditValueBound::Max));
    };
    EXPECT_EQ(defined(), std::pair(false, false));
    number.SetMinValue(5);
    EXPECT_EQ(defined(), std::pair(true, false));
    number.SetMaxValue(5);
    EXPECT_EQ(defined(), std::pair(false, false));
    number.SetMaxValue(6);
    EXPECT_EQ(defined(), std::pair(true, true));
}

TEST_F(TextProperties, ACopyIsOneChangeAndLeavesUnassignedWhatWas) {
    Money money;
    TqvTextEditProperties source, copy;
    source.SetDefaultValuesProvider(&money);
    source.LookupItems().SetLines({u"b"_s, u"a"_s});
    source.SetEditFormat(u"0"_s);
    copy.SetLookupItemsSorted(true);
    copy.SetMaxLength(-5);
    copy.SetDisplayFormat(u"0.0"_s);
    EXPECT_EQ(copy.MaxLength(), 0);

    int changes = 0;
    copy.OnPropertiesChanged = [&](TPersistent&) { ++changes; };
    copy.Assign(source);
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(copy.LookupItems().Lines().join(u""), u"ba");
    EXPECT_EQ(copy.MaxLength(), 12);
    EXPECT_EQ(copy.DisplayFormat(), u"");
    EXPECT_EQ(copy.EditFormat(), u"0");
    copy.RevertToDefaults();
    EXPECT_EQ(copy.EditFormat(), u"");
}

}  // namespace kwv
