#include "library/base/start_up.h"
#include "library/data/dates/calendar_text.h"
#include "library/data/dates/date_arithmetic.h"
#include "library/data/dates/date_text.h"
#include "library/data/dates/format_controller.h"
#include "library/data/dates/smart_date.h"
#include "platform/base/clock.h"
#include "platform/base/library_texts.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

// Wednesday, 14 February 2024, at noon.
class DateTexts : public ::testing::Test {
protected:
    DateTexts() {
        Clock::Hold(QDateTime({2024, 2, 14}, {12, 0}));
        SetLocaleForTests(u"de_DE"_s);  // weeks begin on Monday
    }
    ~DateTexts() override {
        GetFormatController().SetUseRuntimeFormats(false);
        UnpinFormats();
        SetLocaleForTests({});
        Clock::Release();
    }
};

TEST_F(DateTexts, WordsStandForDays) {
    struct Row {
        const char* Text;
        std::optional<TDateTime> Date;
    };
    const TDateTime today = EncodeDate(2024, 2, 14);
    const Row rows[] = {
        {"today", today},
        {"TODAY+3", today + 3},
        {" yesterday - 2 ", today - 3},
        {"tomorrow", today + 1},
        {"now", today + 0.5},
        {"now+1", today + 1.5},
        {"Wednesday", today},
        {"Tuesday", today + 6},
        {"sunday", today + 4},
        {"first", EncodeDate(2024, 2, 12)},
        {"seventh", EncodeDate(2024, 2, 18)},
        {"bom", EncodeDate(2024, 2, 1)},
        {"EOM", EncodeDate(2024, 2, 29)},
        {"14.2.2024", today},
        {"today+x", std::nullopt},
        {"today 3", std::nullopt},
        {"today+", std::nullopt},
        {"today+2000000000", std::nullopt},
        {"today+9999999999", std::nullopt},
        {"  ", std::nullopt},
        {"1.1.10000", std::nullopt},
    };
    for (const Row& row : rows)
        EXPECT_EQ(TryParseDateText(QString::fromLatin1(row.Text)), row.Date) << row.Text;
    EXPECT_FALSE(TryTextToDateTime(u"today"_s)) << "only dates";

    SetSmartTextHandler(
        [&](const QString& text) { return text == u"payday" ? std::optional(today + 11) : std::nullopt; });
    EXPECT_EQ(TryParseDateText(u"payday"_s), today + 11);
    SetSmartTextHandler(nullptr);
}

TEST_F(DateTexts, WordsCanBeTranslated) {
    const StartUp texts(LibraryBaseStartUp());
    SetLibraryTextTranslator([](const QString& word) {
        return word == u"today" ? u"auj"_s : word == u"tomorrow" ? u"auj'demain"_s : word == u"now" ? QString() : word;
    });
    EXPECT_EQ(ParseSmartDate(u"auj+1"_s), EncodeDate(2024, 2, 15));
    EXPECT_EQ(ParseSmartDate(u"auj'demain"_s), EncodeDate(2024, 2, 15)) << "the longest word wins";
    EXPECT_FALSE(ParseSmartDate(u"+1"_s)) << "an empty word is none";
    SetLibraryTextTranslator({});
}

TEST_F(DateTexts, YearsOfTwoDigits) {
    PinFormats([](TFormatSettings& formats) { formats.TwoDigitYearMax = 2029; });
    EXPECT_EQ(TryParseDateText(u"5.3.29"_s), EncodeDate(2029, 3, 5));
    EXPECT_EQ(TryParseDateText(u"5.3.30"_s), EncodeDate(1930, 3, 5));
    EXPECT_EQ(TryParseDateText(u"5.3.2030"_s), EncodeDate(2030, 3, 5));
}

TEST_F(DateTexts, FormsForEdits) {
    GetFormatController().SetUseRuntimeFormats(true);
    PinFormats([](TFormatSettings& formats) {
        formats.ShortDateFormat = u"dd/mm/yy"_s;
        formats.LongTimeFormat = u"hh:nn:ss"_s;
    });
    const TDateTime date = EncodeDate(1925, 3, 5), moment = date + 0.25;
    EXPECT_EQ(DateTimeToEditText(date, DateTextForm::Locale), "05.03.25");
    EXPECT_EQ(DateTimeToEditText(moment, DateTextForm::Locale), "05.03.25 06:00:00");
    EXPECT_EQ(DateTimeToEditText(date, DateTextForm::FourDigitYear), "05.03.1925");
    EXPECT_EQ(DateTimeToEditText(moment, DateTextForm::DateMask), "05.03.25");
    EXPECT_EQ(DateTimeToEditText(date, DateTextForm::DateTimeMask), "05.03.25 00:00:00");
    for (const DateTextForm form : {DateTextForm::Locale, DateTextForm::FourDigitYear, DateTextForm::DateTimeMask})
        EXPECT_EQ(DateTimeToEditText(NullDate, form), "");
}

TEST_F(DateTexts, AsTheLocaleHasThemWhateverTheProgramPins) {
    PinFormats([](TFormatSettings& formats) {
        formats.ShortDateFormat = u"yyyy/mm/dd"_s;
        formats.DateSeparator = u'-';
    });
    const TDateTime moment = EncodeDate(2024, 3, 5) + 0.25;
    EXPECT_EQ(DateToLocaleText(moment), "05.03.2024 06:00:00");
    EXPECT_EQ(TryParseDateText(u"05.03.2024 06:00"_s), moment);
    EXPECT_EQ(DateTimeToEditText(moment, DateTextForm::FourDigitYear), "05.03.2024 06:00:00");
    EXPECT_EQ(DateTimeToEditText(moment, DateTextForm::DateMask), "05.03.2024");
    EXPECT_EQ(GetFormatController().Formats().StandardDateMask, "!99\\.99\\.9999;1; ");
    GetFormatController().SetUseRuntimeFormats(true);
    EXPECT_EQ(DateToLocaleText(moment), "2024-03-05 06:00:00");
    EXPECT_EQ(TryParseDateText(u"2024-03-05 06:00"_s), moment);
}

// Whatever is pinned, and whether it counts or not.
TEST_F(DateTexts, AreReadAsTheyStandInTheirMask) {
    PinFormats([](TFormatSettings& formats) {
        formats.DateSeparator = u'#';
        formats.TimeSeparator = u'h';
        formats.TimeAMString = u"early"_s;
        formats.TimePMString = u"late"_s;
        formats.LongTimeFormat = u"ampm h:nn:ss"_s;
    });
    const TDateTime moment = EncodeDate(2024, 3, 5) + 0.75;
    for (const QString& locale : {u"en_US"_s, u"de_DE"_s, u"ko_KR"_s, u"en_GB"_s})
        for (const bool uses_pinned : {false, true}) {
            SetLocaleForTests(locale);
            GetFormatController().SetUseRuntimeFormats(uses_pinned);
            const TqvDateTimeFormatInfo& layout = GetFormatController().Formats().DateTimeItems;
            const QString text = DateTimeToEditText(moment, DateTextForm::DateTimeMask);
            EXPECT_EQ(text.size(), GetFormatDisplayLength(layout)) << text.toStdString();
            EXPECT_EQ(TryParseDateText(text), moment) << text.toStdString();
            EXPECT_EQ(TryParseDateText(DateToLocaleText(moment)), moment) << text.toStdString();
        }
}

TEST_F(DateTexts, AnotherCalendarOfTheLocale) {
    SetLocaleForTests(u"th_TH"_s);
    const TDateTime moment = EncodeDate(2024, 3, 5) + 0.25;
    EXPECT_EQ(DateToLocaleText(moment), "5/3/2567 06:00:00");
    EXPECT_EQ(DateTimeToEditText(moment, DateTextForm::DateMask), "5/3/2567 06:00:00");
    EXPECT_EQ(TryParseDateText(u"5/3/2567 06:00:00"_s), moment);
    EXPECT_EQ(TryParseDateText(u"5 มีนาคม 67"_s), EncodeDate(2024, 3, 5));
    EXPECT_FALSE(TryParseDateText(u"30/2/2567"_s));
    EXPECT_FALSE(TryParseDateText(u"5/3/2567 x"_s));
    EXPECT_FALSE(TryParseDateText(u"5/3"_s));
}

// What is written in a calendar is read there as the same day.
TEST_F(DateTexts, TextsOfEveryCalendarComeBack) {
    // clang-format off
    constexpr CalendarKind Kinds[] = {CalendarKind::Japanese, CalendarKind::Taiwan, CalendarKind::Korean,
                                      CalendarKind::Hijri,    CalendarKind::Thai,   CalendarKind::Hebrew};
    // clang-format on
    for (const char* locale : {"de_DE", "zh_CN", "he_IL", "ar_SA", "ja_JP"}) {
        SetLocaleForTests(QString::fromLatin1(locale));
        for (const CalendarKind kind : Kinds) {
            const TqvCustomCalendarTable& calendar = GetCalendarTable(kind);
            const bool day_first = FormatSettings().ShortDateFormat.startsWith(u'd');
            const QString with_name = day_first ? u"g d mmmm yyyy"_s : u"g yyyy mmmm d"_s;
            for (TDateTime day = EncodeDate(1940, 1, 1); day < EncodeDate(2040, 1, 1); day += 101)
                for (const QString& pattern : {u"g ddddd"_s, with_name}) {
                    const QString text = FormatInCalendar(pattern, day, calendar);
                    ASSERT_EQ(ReadInCalendar(text, calendar), day) << locale << int(kind) << ": " << text.toStdString();
                }
        }
    }
}

TEST_F(DateTexts, HebrewLetters) {
    SetLocaleForTests(u"he_IL"_s);
    const TqvCustomCalendarTable& hebrew = GetCalendarTable(CalendarKind::Hebrew);
    const TDateTime date = EncodeDate(2024, 3, 24);
    EXPECT_EQ(ReadInCalendar(u"י״ד אדר ב׳ תשפ״ד"_s, hebrew), date);
    EXPECT_EQ(ReadInCalendar(u"י״ד.ז.תשפ״ד"_s, hebrew), date);
    EXPECT_EQ(ReadInCalendar(u"14.7.84"_s, hebrew), date);
    EXPECT_EQ(ReadInCalendar(u"ט׳ אב תשפ״ד"_s, hebrew), EncodeDate(2024, 8, 13)) << "a name, not the number 3";
}

TEST_F(DateTexts, SinglePartsOfADate) {
    SetLocaleForTests(u"en_US"_s);
    const TqvCustomCalendarTable& korean = GetCalendarTable(CalendarKind::Korean);
    EXPECT_EQ(YearNumberFromText(u"57"_s, korean), 4357);
    EXPECT_EQ(YearNumberFromText(u"68"_s, korean), 4268);
    EXPECT_EQ(YearNumberFromText(u"4363"_s, korean), 4363);
    EXPECT_EQ(MonthNumberFromText(4357, u"march"_s, korean), 3);
    EXPECT_EQ(MonthNumberFromText(4357, u"Mar"_s, korean), 3);
    EXPECT_EQ(MonthNumberFromText(4357, u"3"_s, korean), 3);
    EXPECT_FALSE(MonthNumberFromText(4357, u"Nisan"_s, korean));
    EXPECT_EQ(GetMonthNameOfYear(4357, 3, korean), "March");
    EXPECT_EQ(GetMonthNameOfYear(4357, 13, korean), "");

    const TqvCustomCalendarTable& hebrew = GetCalendarTable(CalendarKind::Hebrew);
    EXPECT_EQ(MonthNumberFromText(5784, u"nisan"_s, hebrew), 8) << "a leap year";
    EXPECT_EQ(MonthNumberFromText(5785, u"nisan"_s, hebrew), 7);
    EXPECT_EQ(GetMonthNameOfYear(5784, 7, hebrew), "Adar II");
    EXPECT_EQ(YearNumberFromText(u"תשפ״ד"_s, hebrew), 5784);
    EXPECT_EQ(DayNumberFromText(u"י״ד"_s), 14);
    EXPECT_FALSE(DayNumberFromText(u"x"_s));
}

TEST_F(DateTexts, CaptionsOfACalendarSheet) {
    struct Row {
        const char* Locale;
        CalendarKind Kind;
        const char *Month, *MonthAndYear, *Year;
    };
    const Row rows[] = {
        {"en_US", CalendarKind::Gregorian, "March", "March 2024", "2024"},
        {"ru_RU", CalendarKind::Gregorian, "март", "март 2024 г.", "2024"},
        {"zh_CN", CalendarKind::Gregorian, "三月", "2024年3月", "2024"},
        {"ja_JP", CalendarKind::Japanese, "3月", "平成36年3月", "36"},
        {"th_TH", CalendarKind::Thai, "มีนาคม", "มีนาคม 2567", "2567"},
        {"en_US", CalendarKind::Hebrew, "Adar II", "Adar II 5784", "5784"},
    };
    for (const Row& row : rows) {
        SetLocaleForTests(QString::fromLatin1(row.Locale));
        const TqvCustomCalendarTable& calendar = GetCalendarTable(row.Kind);
        const TDateTime date = EncodeDate(2024, 3, 15);
        EXPECT_EQ(GetMonthNameText(date, calendar).toStdString(), row.Month);
        EXPECT_EQ(GetMonthYearCaption(date, calendar).toStdString(), row.MonthAndYear);
        EXPECT_EQ(GetYearText(date, calendar).toStdString(), row.Year);
    }

    constexpr int OfTheLocale = 1;
    SetLocaleForTests(u"en_US"_s);
    EXPECT_EQ(GetWeekDayName(1, OfTheLocale), "M");
    EXPECT_EQ(GetWeekDayName(7, OfTheLocale), "S");
    EXPECT_EQ(GetWeekDayName(8, OfTheLocale), "");
    SetLocaleForTests(u"zh_CN"_s);
    EXPECT_EQ(GetWeekDayName(1, OfTheLocale), u"一");
    SetLocaleForTests(u"fa_IR"_s);
    EXPECT_EQ(GetWeekDayName(1, OfTheLocale), u"د");
    EXPECT_EQ(DateToDayText(EncodeDate(2024, 3, 5)), "5");
}

TEST_F(DateTexts, WeeksMonthsAndYears) {
    const TDateTime wednesday = EncodeDate(2024, 2, 14) + 0.5;
    EXPECT_EQ(GetWeekStart(wednesday), EncodeDate(2024, 2, 12));
    EXPECT_EQ(GetWeekStart(EncodeDate(2024, 2, 18)), EncodeDate(2024, 2, 12));
    EXPECT_EQ(GetWeekStart(wednesday, 0), EncodeDate(2024, 2, 11));
    EXPECT_EQ(GetWeekDayIndex(wednesday), 2);
    EXPECT_EQ(GetMonthStart(wednesday), EncodeDate(2024, 2, 1));
    EXPECT_EQ(GetMonthEnd(wednesday), EncodeDate(2024, 2, 29));
    EXPECT_EQ(GetMonthEnd(EncodeDate(9999, 12, 1)), EncodeDate(9999, 12, 31));
    EXPECT_EQ(GetYearStart(wednesday), EncodeDate(2024, 1, 1));
    EXPECT_EQ(GetYearEnd(wednesday), EncodeDate(2024, 12, 31));
    EXPECT_EQ(DateTimeToStr(EndOfDay(EncodeDate(1800, 1, 1))), "01.01.1800 23:59:59");
    EXPECT_EQ(DateToMonthIndex(EncodeDate(2025, 1, 1)) - DateToMonthIndex(EncodeDate(2024, 12, 31)), 1);
    EXPECT_TRUE(IsValidEditDate(NullDate));
    EXPECT_TRUE(IsValidEditDate(EncodeDate(9999, 12, 31) + 0.9));
    EXPECT_FALSE(IsValidEditDate(EncodeDate(99, 1, 1)));
}

}  // namespace

}  // namespace kwv
