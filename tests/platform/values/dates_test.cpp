#include "platform/base/clock.h"
#include "platform/base/errors.h"
#include "platform/values/dates.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

class Dates : public ::testing::Test {
protected:
    Dates() {
        Clock::Hold(QDateTime({2024, 3, 5}, {14, 30}));
        SetLocaleForTests(u"en_US"_s);
    }
    ~Dates() override {
        Clock::Release();
        SetLocaleForTests({});
    }

    static TDateTime At(DateParts date, TimeParts time) {
        return DayWithTime(EncodeDate(date.Year, date.Month, date.Day),
                           EncodeTime(time.Hour, time.Minute, time.Second, time.Millisecond));
    }
};

TEST_F(Dates, EveryDayComesBack) {
    TFormatSettings formats = FormatSettings();
    formats.ShortDateFormat = u"yyyy-mm-dd"_s;
    formats.DateSeparator = u'-';
    const TDateTime first = EncodeDate(1899, 1, 1);
    const TDateTime last = EncodeDate(2101, 12, 31);
    EXPECT_EQ(first, -363);
    EXPECT_EQ(last, 73780);
    QDate expected(1899, 1, 1);
    for (TDateTime day = first; day <= last; ++day, expected = expected.addDays(1)) {
        const TDateTime value = DayWithTime(day, 0.75);
        const DateParts parts = DecodeDate(value);
        ASSERT_EQ(QDate(parts.Year, parts.Month, parts.Day), expected);
        ASSERT_EQ(EncodeDate(parts.Year, parts.Month, parts.Day), day);
        ASSERT_EQ(DecodeTime(value).Hour, 18);
        ASSERT_EQ(DayOfWeek(value), expected.dayOfWeek() % 7 + 1);
        const QString text = FormatDateTime(u"ddddd hh:nn"_s, value, formats);
        ASSERT_EQ(text, expected.toString(u"yyyy-MM-dd 18:00"_s));
        ASSERT_EQ(TryStrToDateTime(text, formats), value) << qPrintable(text);
    }
}

TEST_F(Dates, TimeCountsAwayFromDayZero) {
    EXPECT_EQ(FormatDateTime(u"yyyy-mm-dd hh:nn"_s, -1.25), "1899-12-29 06:00");
    EXPECT_EQ(FormatDateTime(u"yyyy-mm-dd hh:nn"_s, 1.25), "1899-12-31 06:00");
    EXPECT_EQ(At({1899, 12, 29}, {6, 0, 0, 0}), -1.25);
    EXPECT_EQ(DateOf(-1.25), -1);
    EXPECT_EQ(TimeOf(-1.25), 0.25);
    EXPECT_EQ(IncMonth(-1.25, -12), -366.25);

    // The last instant of a day is the next day, on either side.
    EXPECT_EQ(FormatDateTime(u"yyyy-mm-dd hh:nn"_s, 1 - 1e-10), "1899-12-31 00:00");
    EXPECT_EQ(FormatDateTime(u"yyyy-mm-dd hh:nn"_s, -2 + 1e-10), "1899-12-30 00:00");
}

TEST_F(Dates, WhatIsNoDay) {
    EXPECT_FALSE(TryEncodeDate(2023, 2, 29));
    EXPECT_FALSE(TryEncodeDate(0, 1, 1));
    EXPECT_FALSE(TryEncodeDate(10000, 1, 1));
    EXPECT_THROW(EncodeDate(2024, 4, 31), EConvertError);
    EXPECT_THROW(EncodeTime(24, 0, 0, 0), EConvertError);
    EXPECT_THROW(IncMonth(EncodeDate(9999, 12, 1), 1), EConvertError);
    const double values[] = {-700000, 2958466, 1e300, -INFINITY, NAN};
    for (const double value : values) {
        EXPECT_EQ(DecodeDate(value).Day, 0) << value;
        EXPECT_EQ(FormatDateTime(u"yyyy-mm-dd mmm dddd"_s, value).left(11), "0000-00-00 ") << value;
    }
}

TEST_F(Dates, MonthsKeepTheDayWhereTheyCan) {
    EXPECT_EQ(IncMonth(EncodeDate(2024, 1, 31), 1), EncodeDate(2024, 2, 29));
    EXPECT_EQ(IncMonth(EncodeDate(2024, 1, 31), -11), EncodeDate(2023, 2, 28));
    EXPECT_EQ(IncMonth(EncodeDate(2024, 1, 15) + 0.5, 13), EncodeDate(2025, 2, 15) + 0.5);
}

TEST_F(Dates, WritesPatterns) {
    const TDateTime value = At({2024, 3, 5}, {14, 7, 9, 42});
    const std::pair<const char*, const char*> rows[] = {
        {"yyyy-mm-dd hh:mm:ss:zzz", "2024-03-05 14:07:09:042"},
        {"d.m.yy h:n:s.z", "5.3.24 14:7:9.42"},
        {"ddd, dddd d mmm mmmm", "Tue, Tuesday 5 Mar March"},
        {"hh 'h' mm", "14 h 07"},
        {"mm hh mm", "03 14 07"},
        {"h:nn am/pm", "2:07 pm"},
        {"hh:nn A/P", "02:07 P"},
        {"h ampm", "2 PM"},
        {"HH:NN \"o'clock\"", "14:07 o'clock"},
        {"c", "3/5/2024 2:07:09 PM"},
        {"", "3/5/2024 2:07:09 PM"},
        {"dddddd t", "March 5, 2024 2:07 PM"},
    };
    for (const auto& [pattern, text] : rows)
        EXPECT_EQ(FormatDateTime(pattern, value).toStdString(), text) << pattern;
    EXPECT_EQ(DateTimeToStr(EncodeDate(2024, 3, 5)), "3/5/2024");
    EXPECT_EQ(FormatDateTime(u"h ampm"_s, 0), "12 AM");
    EXPECT_EQ(FormatDateTime(u"h ampm"_s, 0.5), "12 PM");
}

TEST_F(Dates, ReadsWhatPeopleType) {
    struct Row {
        const char* Text;
        std::optional<TDateTime> Value;
    };
    const TDateTime day = EncodeDate(2024, 3, 5);
    const Row rows[] = {
        {"3/5/2024", day},
        {" 3 5 2024 ", day},
        {"3/5/24", day},
        {"3/5", day},
        {"March 5, 2024", day},
        {"Tuesday, 5 mar 2024", day},
        {"3/5/2024 14:30", day + EncodeTime(14, 30, 0, 0)},
        {"3/5/2024 2:30:15 pm", day + EncodeTime(14, 30, 15, 0)},
        {"3/5 12:00 AM", day},
        {"14:30:15.5", EncodeTime(14, 30, 15, 500)},
        {"2 PM", EncodeTime(14, 0, 0, 0)},
        {"12/31/34", EncodeDate(2034, 12, 31)},
        {"1/1/35", EncodeDate(1935, 1, 1)},
        {"", {}},
        {"14", {}},
        {"13/5/2024", {}},
        {"2/29/2023", {}},
        {"14 30 15", {}},
        {"25:00", {}},
        {"14:60", {}},
        {"13:00 PM", {}},
        {"3/5/2024 x", {}},
        {"today+x", {}},
        {"3/5/99999999999", {}},
    };
    for (const auto& [text, value] : rows)
        EXPECT_EQ(TryStrToDateTime(text), value) << text;

    EXPECT_EQ(TryStrToTime(u"14"_s), EncodeTime(14, 0, 0, 0));
    EXPECT_FALSE(TryStrToDate(u"3/5/2024 14:30"_s));
    EXPECT_THROW(StrToDate(u"soon"_s), EConvertError);
}

// A date that a locale writes, short or long, is read again, whatever its words and separators.
TEST_F(Dates, LocalesReadTheirOwnDates) {
    for (const char* locale : {"de_DE", "zh_CN", "ja_JP", "ko_KR", "hu_HU", "da_DK", "fr_CA", "ar_EG", "bg_BG"}) {
        SetLocaleForTests(locale);
        for (int month = 1; month <= 12; ++month) {
            const TDateTime value = At({1925, month, 11}, {15, 4, 5, 0});
            for (const char* pattern : {"c", "dddddd tt"}) {
                const QString text = FormatDateTime(pattern, value);
                EXPECT_EQ(TryStrToDateTime(text), value) << locale << ": " << text.toStdString();
            }
        }
    }
}

}  // namespace

}  // namespace kwv
