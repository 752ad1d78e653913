#include "platform/values/dates.h"
#include "platform/values/formats.h"

#include <QLocale>
#include <gtest/gtest.h>

namespace kwv {

namespace {

class Formats : public ::testing::Test {
protected:
    ~Formats() override {
        UnpinFormats();
        SetLocaleForTests({});
    }
};

TEST_F(Formats, ComeFromTheLocale) {
    struct Row {
        const char* Locale;
        const char* Date;
        const char* Time;
        std::string Amount, Debt;
        int CodePage, FirstDayOfWeek, FirstWeekOfYear;
        const char* CurrencyCode;
    };
    // Which side the Swiss write their francs on depends on the version of Qt.
    const auto francs = [](double amount) {
        return QLocale(u"de_CH"_s).toCurrencyString(amount).replace(QChar::Nbsp, u' ').toStdString();
    };
    const Row rows[] = {
        {"en_US", "3/5/2024", "2:30:00 PM", "$1,234.50", "($1,234.50)", 1252, 6, 0, "USD"},
        {"de_DE", "05.03.2024", "14:30:00", "1.234,50 €", "-1.234,50 €", 1252, 0, 2, "EUR"},
        {"zh_CN", "2024/3/5", "14:30:00", "¥1,234.50", "(¥1,234.50)", 936, 0, 0, "CNY"},
        {"de_CH", "05.03.2024", "14:30:00", francs(1234.5), francs(-1234.5), 1252, 0, 2, "CHF"},
    };
    for (const Row& row : rows) {
        SetLocaleForTests(row.Locale);
        const TDateTime value = EncodeDate(2024, 3, 5) + EncodeTime(14, 30, 0, 0);
        EXPECT_EQ(DateToStr(value).toStdString(), row.Date);
        EXPECT_EQ(TimeToStr(value).toStdString(), row.Time);
        EXPECT_EQ(CurrToStrF(1234.5, FormatSettings().CurrencyDecimals).toStdString(), row.Amount);
        EXPECT_EQ(CurrToStrF(-1234.5, FormatSettings().CurrencyDecimals).toStdString(), row.Debt);
        EXPECT_EQ(Locale().CodePage, row.CodePage) << row.Locale;
        EXPECT_EQ(Locale().FirstDayOfWeek, row.FirstDayOfWeek) << row.Locale;
        EXPECT_EQ(Locale().FirstWeekOfYear, row.FirstWeekOfYear) << row.Locale;
        EXPECT_EQ(Locale().CurrencyCode.toStdString(), row.CurrencyCode);
    }
}

// A desktop sets a variable for each purpose. Who chose a locale that is hardly known gets the formats of the country.
TEST_F(Formats, FollowTheVariablesOfTheDesktop) {
    // Newer versions of Qt know how the Afar themselves write their francs.
    const bool is_afar_known = QLocale(u"aa_DJ"_s).territory() == QLocale::Djibouti;
    const struct {
        const char *Language, *Time, *Numeric, *Monetary;
        const char *Date, *Amount;
    } rows[] = {
        {"en_US.UTF-8", "de_DE.UTF-8", "de_DE.UTF-8", "de_DE.UTF-8", "5. März 2024", "1.234,50 €"},
        {"de_DE.UTF-8", "en_US.UTF-8", "", "ja_JP.UTF-8", "March 5, 2024", "￥1.235"},
        {"sr_RS.UTF-8@latin", "", "", "de_DE@euro", "5. mart 2024.", "1.234,50 €"},
        {"agr_PE", "", "C", "aa_DJ.UTF-8", "5 de marzo de 2024", is_afar_known ? "Fdj1,235" : "1,235 Fdj"},
        {"C.UTF-8", "", "", "", "March 5, 2024", "$1,234.50"},
    };
    constexpr const char* Names[] = {"LANG", "LC_TIME", "LC_NUMERIC", "LC_MONETARY", "LC_ALL"};
    std::vector<QByteArray> before;
    for (const char* const name : Names)
        before.push_back(qgetenv(name));
    for (const auto& row : rows) {
        const char* const values[] = {row.Language, row.Time, row.Numeric, row.Monetary, ""};
        for (std::size_t i = 0; i < std::size(Names); ++i)
            qputenv(Names[i], values[i]);
        ReloadFormats();
        EXPECT_EQ(FormatDateTime(u"dddddd"_s, EncodeDate(2024, 3, 5)).toStdString(), row.Date);
        EXPECT_EQ(CurrToStrF(1234.5, FormatSettings().CurrencyDecimals).toStdString(), row.Amount);
    }
    for (std::size_t i = 0; i < std::size(Names); ++i)
        before[i].isNull() ? qunsetenv(Names[i]) : qputenv(Names[i], before[i]);
}

TEST_F(Formats, PinnedOnesSurviveAReload) {
    int told = 0;
    const Listening listening = FormatsChanged().Add([&] { ++told; });
    PinFormats([](TFormatSettings& formats) {
        formats.DateSeparator = u'-';
        formats.ShortDateFormat = formats.LongDateFormat = u"yyyy-mm-dd"_s;
        formats.TimeSeparator = u':';
        formats.ShortTimeFormat = formats.LongTimeFormat = u"hh:mm:ss"_s;
        formats.DecimalSeparator = u'.';
        formats.CurrencyString = u"￥"_s;
        formats.CurrencyDecimals = 2;
    });
    for (const char* locale : {"en_US", "de_DE", "zh_CN"}) {
        SetLocaleForTests(locale);
        ReloadFormats();
        EXPECT_EQ(DateTimeToStr(EncodeDate(2024, 3, 5) + 0.5), "2024-03-05 12:00:00") << locale;
        EXPECT_EQ(StrToDate(u"2024-3-5"_s), EncodeDate(2024, 3, 5)) << locale;
        EXPECT_EQ(StrToFloat(u"0.5"_s, FormatSettings().Signs()), 0.5) << locale;
        EXPECT_EQ(FormatSettings().CurrencyString, u"￥") << locale;
        EXPECT_EQ(Locale().Name, locale);
    }
    EXPECT_EQ(Locale().Formats.CurrencyString, u"¥") << "the locale itself stays as it is";
    EXPECT_EQ(told, 7);
}

TEST_F(Formats, AmountsTakeEveryForm) {
    TFormatSettings formats;
    formats.CurrencyString = u"S1"_s;  // a digit in it isn't the amount
    const char* positive[] = {"S11.5", "1.5S1", "S1 1.5", "1.5 S1"};
    for (formats.CurrencyFormat = 0; formats.CurrencyFormat < 4; ++formats.CurrencyFormat)
        EXPECT_EQ(CurrToStrF(1.5, 1, formats).toStdString(), positive[formats.CurrencyFormat]);

    formats = {};
    formats.CurrencyString = u"S"_s;
    // clang-format off
    const char* negative[] = {"(S2)",  "-S2",  "S-2",  "S2-",  "(2S)", "-2S",  "2-S",   "2S-",
                              "-2 S", "-S 2", "2 S-", "S 2-", "S -2", "2- S", "(S 2)", "(2 S)"};
    // clang-format on
    for (formats.NegativeCurrencyFormat = 0; formats.NegativeCurrencyFormat < 16; ++formats.NegativeCurrencyFormat)
        EXPECT_EQ(CurrToStrF(-1.5, 0, formats).toStdString(), negative[formats.NegativeCurrencyFormat]);
    EXPECT_EQ(CurrToStrF(-0.001, 2, formats), "S0.00") << "no debt";
}

TEST_F(Formats, NamesOfOtherCalendars) {
    SetLocaleForTests(u"en_US"_s);
    EXPECT_EQ(NamesInCalendar(3).Eras.join(u' '), u"Meiji Taishō Shōwa Heisei Reiwa");
    const CalendarNames hebrew = NamesInCalendar(8);
    EXPECT_EQ(hebrew.Months.size(), 12);
    EXPECT_EQ(hebrew.Months.mid(4, 3).join(u' '), "Shevat Adar Nisan");
    EXPECT_EQ(hebrew.LeapYearMonths.size(), 13);
    EXPECT_EQ(hebrew.LeapYearMonths.mid(4, 4).join(u' '), "Shevat Adar I Adar II Nisan");
    EXPECT_EQ(NamesInCalendar(1).YearMonthFormat, "mmmm yyyy");
    SetLocaleForTests(u"th_TH"_s);
    EXPECT_EQ(Locale().CalendarType, 7);
    EXPECT_EQ(NamesInCalendar(7).TwoDigitYearMax, FormatSettings().TwoDigitYearMax + 543);
}

TEST_F(Formats, TextsCompareAsTheLocaleHasIt) {
    SetLocaleForTests(u"zh_CN"_s);
    const QString by_pinyin[] = {u"安"_s, u"李"_s, u"王"_s, u"张"_s, u"赵"_s};  // an li wang zhang zhao
    for (std::size_t i = 1; i < std::size(by_pinyin); ++i)
        EXPECT_LT(CompareTexts(by_pinyin[i - 1], by_pinyin[i]), 0) << by_pinyin[i].toStdString();
    SetLocaleForTests(u"de_DE"_s);
    EXPECT_LT(CompareTexts(u"Ärger"_s, u"Zorn"_s), 0);
    EXPECT_NE(CompareTexts(u"a"_s, u"A"_s), 0);
    EXPECT_EQ(CompareTexts(u"a"_s, u"A"_s, true), 0);
}

}  // namespace

}  // namespace kwv
