#include "library/base/start_up.h"
#include "library/data/dates/currency_format.h"
#include "library/data/dates/edit_masks.h"
#include "library/data/dates/format_controller.h"
#include "platform/base/library_texts.h"
#include "platform/values/dates.h"
#include "platform/windows/desk.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

class FormatController : public ::testing::Test {
protected:
    FormatController() {
        SetLocaleForTests(u"en_US"_s);
        GetFormatController().SetUseRuntimeFormats(true);
    }
    ~FormatController() override {
        GetFormatController().SetUseRuntimeFormats(false);
        UnpinFormats();
        SetLocaleForTests({});
    }

    // The formats for edits when these are the process formats.
    const EditFormats& With(const char* date, const char* time) {
        PinFormats([=](TFormatSettings& formats) {
            formats.ShortDateFormat = QString::fromUtf8(date);
            formats.LongTimeFormat = QString::fromUtf8(time);
        });
        return GetFormatController().Formats();
    }
};

TEST_F(FormatController, MasksFollowTheFormats) {
    struct Row {
        const char *Date, *Time, *DateMask, *DateFormat, *DateTimeMask;
        int Length;
        bool TwelveHours;
    };
    const Row rows[] = {
        {"yyyy-mm-dd", "hh:mm:ss", R"(!9999\-99\-99;1; )", "yyyy'-'mm'-'dd", R"(!9999\-99\-99\ 99:99:99;1; )", 10,
         false},
        {"d/M/yyyy dd", "h:mm AM/PM", R"(!99/99/9999\ ;1; )", "dd/mm/yyyy' '", R"(!99/99/9999\ \ 99:99\ cc;1; )", 11,
         true},
        {"dd mmm yy", "h:nn:ss.zzz a/p", R"(!99\ lll\ 99;1; )", "dd' 'mmm' 'yy", R"(!99\ lll\ 99\ 99:99:99\.\ c;1; )",
         9, true},
        {"d \"d'\" m", "hh ampm", R"(!99\ \d\'\ 99;1; )", R"(dd' d'"'"' 'mm)", R"(!99\ \d\'\ 99\ 99\ cc;1; )", 8, true},
        {"gg yy-mm-dd", "hh:nn", "", "", "", 0, false},
    };
    for (const Row& row : rows) {
        const EditFormats& formats = With(row.Date, row.Time);
        EXPECT_EQ(formats.StandardDateMask.toStdString(), row.DateMask);
        EXPECT_EQ(formats.MaskedDateFormat.toStdString(), row.DateFormat);
        EXPECT_EQ(formats.StandardDateTimeMask.toStdString(), row.DateTimeMask);
        EXPECT_EQ(GetFormatDisplayLength(formats.DateItems), row.Length) << row.Date;
        EXPECT_EQ(formats.DateTimeItems.TwelveHours, row.TwelveHours) << row.Time;
    }
    EXPECT_EQ(FormatDateTime(With("d \"d'\" m", "hh").MaskedDateFormat, EncodeDate(2024, 3, 5)), "05 d' 03");
    EXPECT_EQ(StandardMask(ParseDateTimeFormat(u"h:nn:ss am/pm"_s), MaskFor::Times), "00:00:00\\ cc;1;0");
}

TEST_F(FormatController, RegularExpressionsTakeDatesAndWords) {
    const std::string words = "'today'|'yesterday'|'tomorrow'|'Sunday'|'Monday'|'Tuesday'|'Wednesday'|'Thursday'|"
                              "'Friday'|'Saturday'|'first'|'second'|'third'|'fourth'|'fifth'|'sixth'|'seventh'|"
                              "'bom'|'eom'";
    const std::string days = R"()((\+|-)\d(\d(\d\d?)?)?)?)";
    PinFormats([](TFormatSettings& formats) {
        formats.DateSeparator = u'.';
        formats.ShortMonthNames = {u"J"_s, u"F"_s, u"M'z"_s};
        formats.TimeAMString.clear();
    });
    const std::string date =
        R"((([012]?[1-9]|[123]0|31)\.((0?[1-9]|1[012])|([J]|[F]|[M] \'[z]))'.'(\d\d(\d\d)?|\d\d?\.[0-9:./\-]*))";
    const std::string time = R"(((0?[1-9]|1[012])\:[0-5]?\d' '('PM')?|([01]?\d|2[0-3])\:[0-5]?\d' '))";
    const EditFormats& formats = With("d/m'.'yyyy", "hh:nn ampm");
    EXPECT_EQ(formats.RegExprDateMask.toStdString(), date + ")|(" + words + days);
    EXPECT_EQ(formats.RegExprDateTimeMask.toStdString(), date + " ' '(" + time + ")?)|(" + words + "|'now'" + days);

    PinFormats([](TFormatSettings& settings) { settings.DateSeparator = u' '; });
    const QString two_literals = With("yy'.'/dd", "hh").RegExprDateMask;
    EXPECT_TRUE(two_literals.startsWith(uR"((\d\d'.' ' '()"_s)) << "'' would be an apostrophe";
    EXPECT_EQ(With("g", "hh").RegExprDateMask.toStdString(), '(' + words + days) << "only the words are left";
}

TEST_F(FormatController, FindsThePartUnderTheCaret) {
    const TqvDateTimeFormatInfo& layout = With("yyyy-mm-dd", "h:nn AM/PM").DateTimeItems;
    struct Row {
        int Position;
        DatePatternItem::Kinds Kind;
        int Start, Length;
    };
    // clang-format off
    const Row rows[] = {
        {1, DatePatternItem::Year, 1, 4},    {4, DatePatternItem::Year, 1, 4},    {5, DatePatternItem::Literal, 5, 1},
        {12, DatePatternItem::Hour, 12, 2},  {14, DatePatternItem::TimeSeparator, 14, 1},
        {19, DatePatternItem::AmPm, 18, 2},
    };
    // clang-format on
    for (const Row& row : rows) {
        const auto place = FindFormatItemAt(layout, row.Position);
        ASSERT_TRUE(place) << row.Position;
        EXPECT_EQ(place->Item.Kind, row.Kind) << row.Position;
        EXPECT_EQ(place->Start, row.Start);
        EXPECT_EQ(place->Length, row.Length);
    }
    EXPECT_FALSE(FindFormatItemAt(layout, 0));
    EXPECT_FALSE(FindFormatItemAt(layout, 20));
}

TEST_F(FormatController, Money) {
    const auto format = [](const char* currency, int decimals, int positive, int negative) {
        PinFormats([=](TFormatSettings& formats) {
            formats.CurrencyString = QString::fromLatin1(currency);
            formats.CurrencyDecimals = decimals;
            formats.CurrencyFormat = positive;
            formats.NegativeCurrencyFormat = negative;
        });
        return GetFormatController().Formats().CurrencyDisplayFormat;
    };
    EXPECT_EQ(format("S", 2, 2, 8), "S ,0.00;-,0.00 S");
    EXPECT_EQ(FormatFloat(format("kr.", 0, 3, 15), -1234.5, FormatSettings().Signs()), "(1,235 kr.)");
    EXPECT_EQ(BuildCurrencyDisplayFormat(), ",0. kr'.'");
    EXPECT_EQ(format("", 2, 3, 8), ",0.00;-,0.00");
}

TEST_F(FormatController, TellsOfWhatHasChanged) {
    const StartUp texts(LibraryBaseStartUp());
    TqvFormatController& controller = GetFormatController();
    With("yyyy-mm-dd", "hh:nn");
    int formats = 0, times = 0;
    const Listening format_listening = controller.FormatChanged.Add([&] { ++formats; });
    const Listening time_listening = controller.TimeChanged.Add([&] { ++times; });

    Desk::Get().TellSettings(WM_SETTINGCHANGE, SETTING_LOCALE);
    EXPECT_EQ(formats, 1);
    EXPECT_EQ(controller.Formats().StandardDateMask, "!9999\\-99\\-99;1; ") << "what is pinned stays";
    Desk::Get().TellSettings(WM_SETTINGCHANGE, SETTING_METRICS);
    Desk::Get().TellSettings(WM_TIMECHANGE);
    EXPECT_EQ(formats, 1);
    EXPECT_EQ(times, 1);

    SetLibraryTextTranslator([](const QString& word) { return word == u"today" ? u"aujourd'hui"_s : word; });
    EXPECT_EQ(formats, 2);
    EXPECT_TRUE(controller.Formats().RegExprDateMask.contains(u"('aujourd'\\''hui'|"_s));
    SetLibraryTextTranslator({});
}

}  // namespace

}  // namespace kwv
