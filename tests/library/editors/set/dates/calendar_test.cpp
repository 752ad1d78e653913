#include "library/base/geometry.h"
#include "library/data/dates/calendar_text.h"
#include "library/editors/push_button/push_button.h"
#include "library/editors/set/dates/analog_clock.h"
#include "library/editors/set/dates/custom_calendar.h"
#include "library/editors/set/dates/month_list.h"
#include "library/editors/set/dates/time_edit.h"
#include "platform/objects/object_text.h"
#include "tests/library/editors/set/value_editor_test.h"

namespace kwv {
namespace {

class Calendar : public ValueEditorTest {
protected:
    Calendar() {
        calendar.LookAndFeel().SetNativeStyle(false);
        calendar.SetFont(BoxFont());
        calendar.SetParent(form.get());
        calendar.SetBounds(100, 200, 1, 1);
    }
    void PointAt(const TRect& part) { hand.Move(calendar.ClientToScreen(RectCenterPoint(part))); }

    TqvCustomCalendar& calendar = *Create<TqvCustomCalendar>(form.get());
};

TEST_F(Calendar, SheetsBeginWithDaysOfTheMonthBefore) {
    EXPECT_EQ(MonthSheet(At(2024, 5, 20)).FirstVisibleDate(), At(2024, 4, 28));
    EXPECT_EQ(MonthSheet(At(2024, 9, 1)).FirstVisibleDate(), At(2024, 8, 25));
    SetLocaleForTests(u"de_DE"_s);
    EXPECT_EQ(MonthSheet(At(2024, 9, 1)).FirstVisibleDate(), At(2024, 8, 26));
    for (int row = 0; row < MonthSheet::Rows; ++row)
        EXPECT_EQ(MonthSheet(At(2021, 1, 1)).WeekNumber(row), row == 0 ? 53 : row);
    SetLocaleForTests(u"th_TH"_s);
    EXPECT_THAT(GetYearText(calendar.FirstDate()).toStdString(), testing::HasSubstr("2567"));
    SetLocaleForTests(u"he_IL@calendar=hebrew"_s);
    EXPECT_EQ(GetMonthNameText(At(2024, 5, 1)), u"ניסן"_s);
}

TEST_F(Calendar, SheetsOfEveryCalendarFollowEachOtherUpToItsEnds) {
    using enum CalendarKind;
    for (const CalendarKind kind : {Gregorian, Japanese, Taiwan, Korean, Hijri, Thai, Hebrew}) {
        SCOPED_TRACE(int(kind));
        const TqvCustomCalendarTable& table = GetCalendarTable(kind);
        const MonthSheet first(-1e7, table), last(1e7, table);
        EXPECT_FALSE(first.Shifted(-1));
        EXPECT_FALSE(last.Shifted(1));
        EXPECT_FALSE(first.CanChoose(first.FirstDate() - 1));
        for (MonthSheet sheet : {first, MonthSheet(At(1988, 6, 1), table), last.Shifted(-14).value()})
            for (int month = 0; month < 14; ++month) {
                EXPECT_LE(sheet.FirstVisibleDate(), sheet.FirstDate());
                EXPECT_GE(sheet.LastVisibleDate(), sheet.LastDate());
                const MonthSheet next = sheet.Shifted(1).value();
                EXPECT_EQ(next.FirstDate(), sheet.LastDate() + 1);
                sheet = next;
            }
    }
}

TEST_F(Calendar, TakesTheSizeOfItsContent) {
    EXPECT_EQ(calendar.ClientRect(), (TRect{0, 0, 125, 127}));
    calendar.SetCalendarButtons(TCalendarButton::Today | TCalendarButton::Now | TCalendarButton::Clear);
    calendar.SetKind(TqvCalendarKind::DateTime);
    const TRect first = calendar.ClientRect();
    Show();
    for (const bool use_24_hours : {true, false}) {
        calendar.SetUse24HourFormat(use_24_hours);
        EXPECT_TRUE(!use_24_hours || calendar.ClientRect() == first);
        std::vector<TRect> parts = {calendar.Layout().Days, calendar.Layout().Header};
        for (const TControl* const child : calendar.Controls()) {
            const TRect bounds = child->BoundsRect();
            EXPECT_FALSE(bounds.IsEmpty());
            EXPECT_EQ(bounds.Intersected(calendar.ClientRect()), bounds);
            for (const TRect& other : parts)
                EXPECT_TRUE(bounds.Intersected(other).IsEmpty());
            parts.push_back(bounds);
        }
        EXPECT_EQ(parts.size(), 8u);
    }
}

TEST_F(Calendar, MovesItsSelectionByKeys) {
    Show();
    calendar.SetFocus();
    calendar.SetSelectDate(At(2024, 1, 31));
    const std::pair<QString, TDateTime> steps[] = {
        {u"PgDown"_s, At(2024, 2, 29)},   {u"End"_s, At(2024, 3, 2)}, {u"Home"_s, At(2024, 2, 25)},
        {u"Ctrl+Home"_s, At(2024, 2, 1)}, {u"Up"_s, At(2024, 1, 25)}, {u"Ctrl+End"_s, At(2024, 1, 31)},
    };
    for (const auto& [key, day] : steps) {
        hand.Key(key);
        EXPECT_EQ(Written(calendar.SelectDate()), Written(day));
        EXPECT_EQ(calendar.FirstDate(), GetMonthStart(day));
    }
    calendar.SetSelectDate(GetMinEditDate());
    hand.Key(u"Left"_s);
    hand.Key(u"PgUp"_s);
    EXPECT_EQ(calendar.SelectDate(), GetMinEditDate());
}

TEST_F(Calendar, MarksTodayAndTheSelection) {
    Show();
    const TRect today = calendar.Layout().Cell(3, 2), other = calendar.Layout().Cell(3, 0);
    const auto inside = [&](const TRect& cell) { return calendar.PixelAt(cell.Left + 1, cell.Top + 1); };
    calendar.SetSelectDate(NullDate);
    EXPECT_EQ(inside(today), ColorToRGB(clHighlight));
    calendar.SetSelectDate(At(2024, 5, 1));
    EXPECT_EQ(inside(today), ColorToRGB(clWindow));
    EXPECT_EQ(inside(other), ColorToRGB(clHighlight));
    EXPECT_EQ(calendar.PixelAt(today.Left, today.Top), clMaroon);
}

TEST_F(Calendar, TurnsByTheWheelOverItsCaptions) {
    Show();
    calendar.SetFocus();
    for (const TRect& part : {calendar.Layout().Days, calendar.Layout().MonthCaption, calendar.Layout().YearCaption}) {
        PointAt(part);
        hand.Wheel(-1);
    }
    EXPECT_EQ(calendar.FirstDate(), At(2025, 6, 1));
    EXPECT_EQ(calendar.HotHeaderPart(), CalendarHeaderPart::Year);
}

TEST_F(Calendar, MonthListScrollsFasterFurtherAway) {
    Show();
    PointAt(calendar.Layout().MonthCaption);
    hand.Press();
    TqvMonthListBox& list = calendar.MonthList();
    hand.Move(list, 5, list.Height() + list.ItemHeight());
    Wait(500);
    EXPECT_EQ(list.TopIndex(), -1);
    hand.Move(list, 5, -5 * list.ItemHeight());
    Wait(200);
    EXPECT_EQ(list.TopIndex(), -5);
    hand.Release();
    EXPECT_FALSE(list.IsOpen());
    EXPECT_EQ(calendar.FirstDate(), At(2024, 5, 1));
}

TEST_F(Calendar, MonthListWithoutYearsWaitsForAClick) {
    calendar.SetYearsInMonthList(false);
    Show();
    PointAt(calendar.Layout().MonthCaption);
    hand.Press();
    hand.Release();
    TqvMonthListBox& list = calendar.MonthList();
    ASSERT_TRUE(list.IsOpen());
    hand.Click(list, 5, 10 * list.ItemHeight() + 5);
    EXPECT_FALSE(list.IsOpen());
    EXPECT_EQ(calendar.FirstDate(), At(2024, 11, 1));
}

}  // namespace
TEST(Clock, KeepsItsOwnColorInAStoredForm) {
    const auto form = MakeOwned<TForm>();
    auto* const clock = Create<TqvClock>(form.get());
    clock->SetParent(form.get());
    EXPECT_FALSE(WriteComponent(*form).contains(u"  Color"));
    clock->SetColor(clWindow);
    EXPECT_TRUE(WriteComponent(*form).contains(u"  Color = clWindow"));
}

}  // namespace kwv
