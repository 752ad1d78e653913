#include "library/grid/dates/date_ranges.h"

#include "library/grid/options/date_time_handling.h"
#include "platform/base/clock.h"
#include "platform/values/dates.h"
#include "tests/library/grid/filter/filtered_grid.h"

namespace kwv {
namespace {

TDateTime At(int month, int day, int hour = 0, int minute = 0, int second = 0) {
    return EncodeDate(2026, month, day) + EncodeTime(hour, minute, second, 0);
}

// It is Wednesday, 17 June 2026, and weeks begin on Monday. The records are named a, b, c and so on.
class GridDateRanges : public FilteredGrid {
protected:
    GridDateRanges() {
        SetLocaleForTests(u"en_GB"_s);
        Clock::Hold(QDateTime({2026, 6, 17}, {12, 0}));
        when = &AddColumn("When", 100, TqvDateTimeValueType);
    }
    ~GridDateRanges() override {
        Clock::Release();
        SetLocaleForTests({});
    }

    void Enter(const std::vector<TDateTime>& dates) {
        const Updating update(*view);
        Data().SetRecordCount(0);
        for (const TDateTime date : dates) {
            const int record = Data().RecordCount();
            AddRecord(QChar(u'a' + record), record % 2 == 0 ? u"Wuhan"_s : u"Xian"_s, record);
            Data().SetValue(record, when->Index(), DateValue{date});
        }
    }
    std::string GroupedBy(TqvGridDateTimeGrouping grouping) {
        when->SetDateTimeGrouping(grouping);
        when->SetGroupIndex(0);
        view->ViewData().ExpandAll(Recurse::Yes);
        return Rows();
    }

    TqvGridColumn* when = nullptr;
};

using enum TqvGridDateTimeGrouping;

TEST_F(GridDateRanges, GroupsRelativeToToday) {
    Enter({EncodeDate(2025, 7, 1), At(2, 10), At(5, 20), At(6, 2), At(6, 10), At(6, 15), At(6, 16, 23), At(6, 17, 8),
           At(6, 18), At(6, 23), At(7, 15), EncodeDate(2027, 1, 1), EncodeDate(2028, 1, 1) + 0.5});
    view->DateTimeHandling().SetGrouping(RelativeToToday);
    EXPECT_EQ(GroupedBy(Default),
              "[Last year] a [This year] b [Last month] c [This month] d [Last week] e [This week] f [Yesterday] g "
              "[Today] h [Tomorrow] i [Next week] j [Next month] k [Next year] l [" +
                  DateToStr(EncodeDate(2028, 1, 1)).toStdString() + "] m");
}

TEST_F(GridDateRanges, OnMondayTodayIsNotThisWeekAndTheNextDayRegroups) {
    Clock::Hold(QDateTime({2026, 6, 15}, {12, 0}));
    Enter({At(6, 15), At(6, 19), At(6, 15, 9), At(6, 20)});
    when->SetDateTimeGrouping(RelativeToToday);
    when->SetGroupIndex(0);
    city->SetGroupIndex(1);
    EXPECT_EQ(Rows(), "[Today] [This week]");

    Clock::Hold(QDateTime({2026, 6, 19}, {12, 0}));
    Data().SetValue(0, when->Index(), DateValue{At(6, 15, 1)});
    EXPECT_EQ(Rows(), "[This week] [Today] [Tomorrow]");
}

TEST_F(GridDateRanges, EachRangeMakesOneGroupWhateverLiesBetweenItsDates) {
    Enter({At(6, 19, 9), At(6, 17, 8), At(6, 15), At(6, 17, 7), At(6, 19, 8)});
    EXPECT_EQ(GroupedBy(RelativeToToday), "[This week] c e a [Today] d b");
    when->SetSortOrder(TqvDataSortOrder::Descending);
    EXPECT_EQ(Rows(), "[Today] b d [This week] a e c");
}

TEST_F(GridDateRanges, AtMidnightTodayBecomesYesterday) {
    Clock::Hold(QDateTime({2026, 6, 17}, {23, 59, 50}));
    Enter({At(6, 17), At(6, 18)});
    EXPECT_EQ(GroupedBy(RelativeToToday), "[Today] a [Tomorrow] b");
    Clock::Advance(60'000);
    Settle();
    EXPECT_EQ(Rows(), "[Yesterday] a [Today] b");
}

TEST_F(GridDateRanges, GroupsByHourDayMonthAndYear) {
    Enter({At(6, 2, 10, 40), At(6, 1, 9, 5), At(5, 1, 10, 20), At(6, 1, 10, 30), EncodeDate(2025, 6, 1)});
    Data().SetValue(Data().AppendNewRecord(), name->Index(), Variant::Text(u"none"_s));
    view->DateTimeHandling().SetHourFormat(u"hh:nn"_s);
    view->DateTimeHandling().SetDateFormat(u"d mmm"_s);
    const std::pair<TqvGridDateTimeGrouping, const char*> cases[] = {
        {ByHour, "[] none [00:00] e [09:00] b [10:00] c d a"},
        {ByDate, "[] none [1 Jun] e [1 May] c [1 Jun] b d [2 Jun] a"},
        {ByMonth, "[] none [June 2025] e [May 2026] c [June 2026] b d a"},
        {ByYear, "[] none [2025] e [2026] c b d a"},
    };
    for (const auto& [grouping, rows] : cases)
        EXPECT_EQ(GroupedBy(grouping), rows);

    city->SetGroupIndex(1);
    EXPECT_THAT(GroupedBy(ByHour), testing::EndsWith("[10:00] [Wuhan] a c [Xian] d"));
}

TEST_F(GridDateRanges, TheApplicationAddsRangesOfItsOwn) {
    struct Weekends : TqvCustomGridDateRange {
        bool IncludesDate(TDateTime date) const override { return DayOfWeek(date) % 6 == 1; }
        QString GetRangeText(TDateTime) const override { return u"Weekend"_s; }
        Variant GetGroupValue(TDateTime) const override { return 0; }
    };
    Enter({At(6, 13), At(6, 17), At(6, 21), At(5, 4)});
    when->OnInitGroupingDateRanges = [](auto&, TqvGridDateRanges& ranges) {
        ranges.Insert(0, std::make_unique<Weekends>());
    };
    EXPECT_EQ(GroupedBy(ByMonth), "[Weekend] a c [May 2026] d [June 2026] b");
    name->SetGroupIndex(1);
    view->ViewData().CollapseAll(Recurse::Yes);
    EXPECT_EQ(Rows(), "[Weekend] [May 2026] [June 2026]");
}

TEST_F(GridDateRanges, TheApplicationPutsItsOwnListTogether) {
    Enter({At(6, 17, 8), At(6, 15), At(6, 2), At(5, 2)});
    when->OnInitGroupingDateRanges = [](auto&, TqvGridDateRanges& ranges) {
        ranges.Clear();
        ranges.Add(std::make_unique<TqvGridTodayRange>());
        ranges.Add(std::make_unique<TqvGridThisMonthRange>());
        ranges.Add(std::make_unique<TqvGridYearRange>());
    };
    EXPECT_EQ(GroupedBy(ByDate), "[2026] d [This month] c b [Today] a");
}

TEST_F(GridDateRanges, ThePopupOffersMonthsYearsAndDaysAroundToday) {
    Enter({At(6, 1), At(6, 30, 23, 59, 59), At(7, 1), At(6, 16, 7), EncodeDate(2025, 12, 31)});
    using enum TqvGridDateTimeFilter;
    view->DateTimeHandling().SetFilters(RelativeDays | PastFuture | Months | Years);
    Open(*when);
    const std::string special = "(All)|(Custom...)|Yesterday|Today|Tomorrow|Past|Future||2025|2026|December 2025|";
    EXPECT_THAT(Entries(), testing::StartsWith(special + "June 2026|July 2026|"));
    Choose("June 2026");
    EXPECT_EQ(Rows(), "a b d");
    Choose("June 2026");
    Choose("Yesterday");
    Choose("July 2026");
    EXPECT_EQ(Rows(), "c d");
    hand.Key(u"Esc"_s);

    Open(*when);
    EXPECT_THAT(Entries(), testing::ContainsRegex("\\+Yesterday.*\\|June 2026\\|\\+July 2026"));
    Open(*qty);
    EXPECT_EQ(Entries(), "(All)|(Custom...)|0|1|2|3|4");
}

TEST_F(GridDateRanges, IgnoringTheTimeFiltersByWholeDays) {
    Enter({At(6, 30, 8), At(7, 1, 9), At(6, 30, 22)});
    view->DateTimeHandling().SetIgnoreTimeForFiltering(true);
    view->DateTimeHandling().SetFilters(TqvGridDateTimeFilter::Months);
    const QString last = DateToStr(At(6, 30)), first = DateToStr(At(7, 1));
    Open(*when);
    EXPECT_EQ(Entries(), u"(All)|(Custom...)|June 2026|July 2026|%1|%2"_s.arg(last, first).toStdString());
    for (const QString& entry : {last, u"June 2026"_s}) {
        Choose(entry);
        EXPECT_EQ(Rows(), "a c");
        Choose(entry);
    }
}

}  // namespace
}  // namespace kwv
