#include "library/editors/set/dates/date_edit.h"

#include "library/base/geometry.h"
#include "library/data/dates/format_controller.h"
#include "library/data/dates/smart_date.h"
#include "library/editors/push_button/push_button.h"
#include "library/editors/set/dates/date_edit_popup.h"
#include "library/editors/set/dates/month_list.h"
#include "library/editors/set/dates/time_edit.h"
#include "tests/library/editors/set/value_editor_test.h"
#include "tests/support/longer_runs.h"

#include <QLineEdit>
#include <QStackedWidget>

namespace kwv {
namespace {

class DateEdit : public ValueEditorTest {
protected:
    TqvDateEdit& edit = AddEditor<TqvDateEdit>(DateValue{At(2024, 5, 1, 10, 30)});
    TqvDateEditProperties& properties = edit.Properties();

    ~DateEdit() override { GetFormatController().SetUseRuntimeFormats(false); }
    std::string Value() const { return edit.EditValue().IsNull() ? "Null" : Written(edit.Date()); }
    TqvPopupCalendar& Open() {
        Enter(edit);
        hand.Key(u"F4"_s);
        SettleActive();
        EXPECT_TRUE(edit.DroppedDown());
        return *edit.Calendar();
    }
    void Keys(const QString& keys) {
        for (const QString& key : keys.split(u' '))
            hand.Key(key);
    }
    TPoint Middle(const TRect& part) const { return edit.Calendar()->ClientToScreen(RectCenterPoint(part)); }
    void Click(TCalendarButton which) { hand.Click(Middle(edit.Calendar()->Button(which).BoundsRect())); }
    void ClickCell(int column, int row) { hand.Click(Middle(edit.Calendar()->Layout().Cell(column, row))); }
    std::string Typed(const QString& text) {
        Retype(edit, text);
        Leave();
        return Value();
    }
};

TEST_F(DateEdit, TakesADayByKeys) {
    Open();
    Keys(u"Right Down Esc"_s);
    EXPECT_FALSE(edit.DroppedDown());
    EXPECT_EQ(Value(), "2024-05-01 10:30:00");
    Open();
    Keys(u"Right Down Return"_s);
    EXPECT_FALSE(edit.DroppedDown());
    EXPECT_TRUE(edit.Focused());
    Leave();
    EXPECT_EQ(Value(), "2024-05-09 10:30:00");
    EXPECT_EQ(properties.ComposeDisplayText(edit.EditValue()), u"5/9/2024 10:30:00 AM");

    properties.PostPopupValueOnTab = true;
    properties.SetSaveTime(false);
    Open();
    Keys(u"Right Tab"_s);
    EXPECT_EQ(Value(), "2024-05-10 00:00:00");
    EXPECT_TRUE(elsewhere->Focused());
}

TEST_F(DateEdit, RefusesAPickedDayBeyondItsBoundsOnceLikeATypedOne) {
    properties.SetMaxDate(At(2024, 5, 10));
    int changes = 0;
    properties.OnEditValueChanged = [&](TPersistent&) { ++changes; };
    Open();
    Keys(u"PgDown Return Tab"_s);
    EXPECT_EQ(TakeErrors(), Log{"Value out of bounds"});
    EXPECT_TRUE(edit.Focused());
    Leave();
    EXPECT_FALSE(edit.Focused());
    EXPECT_EQ(TakeErrors(), Log());
    EXPECT_EQ(Value(), "2024-05-01 10:30:00");
    EXPECT_EQ(changes, 0);
}

TEST_F(DateEdit, TakesADayByClicks) {
    int changes = 0;
    Open();
    properties.OnChange = properties.OnEditValueChanged = [&](TPersistent&) { ++changes; };
    ClickCell(3, 0);
    EXPECT_FALSE(edit.DroppedDown());
    EXPECT_EQ(changes, 0);

    Open();
    Click(TCalendarButton::Today);
    EXPECT_EQ(Value(), "2024-05-15 10:30:00");
    Open();
    Click(TCalendarButton::Clear);
    Leave();
    EXPECT_EQ(Value(), "Null");
}

TEST_F(DateEdit, StaysOpenWhileAnArrowTurnsTheMonths) {
    const TqvPopupCalendar& calendar = Open();
    hand.Move(Middle(calendar.Layout().Arrows[int(CalendarArrow::NextMonth)]));
    hand.Press();
    for (const auto& [wait, month] : {std::pair{0, 6}, {199, 6}, {1, 7}, {200, 8}}) {
        Wait(wait);
        EXPECT_EQ(calendar.FirstDate(), At(2024, month, 1));
    }
    hand.Release();
    Wait(1000);
    EXPECT_EQ(calendar.FirstDate(), At(2024, 8, 1));
    EXPECT_TRUE(edit.DroppedDown());
}

TEST_F(DateEdit, StaysOpenWhileTheMonthListIsUsed) {
    const TqvPopupCalendar& calendar = Open();
    hand.Move(Middle(calendar.Layout().MonthCaption));
    hand.Press();
    TqvMonthListBox& list = calendar.MonthList();
    ASSERT_TRUE(list.IsOpen());
    hand.Move(list, 10, list.Height() - 5);
    hand.Release();
    EXPECT_EQ(calendar.FirstDate(), At(2024, 8, 1));
    EXPECT_FALSE(list.IsOpen());
    EXPECT_TRUE(edit.DroppedDown());
}

TEST_F(DateEdit, TakesADateAndATimeWithOk) {
    properties.SetKind(TqvCalendarKind::DateTime);
    TqvTimeEdit& time = Open().TimeEdit();
    ClickCell(1, 3);
    EXPECT_TRUE(edit.DroppedDown());
    hand.Key(u"Tab"_s);
    ASSERT_TRUE(time.Focused());
    hand.Type(u"0815"_s);
    Click(TCalendarButton::Ok);
    Leave();
    EXPECT_EQ(Value(), "2024-05-20 08:15:00");

    Open();
    Keys(u"Tab Up Esc"_s);
    EXPECT_TRUE(edit.DroppedDown()) << "the first Escape is the time editor's";
    Keys(u"Esc"_s);
    EXPECT_FALSE(edit.DroppedDown());
    Open();
    Click(TCalendarButton::Now);
    EXPECT_EQ(Value(), "2024-05-15 12:00:00");

    const TqvPopupCalendar& calendar = Open();
    const TPoint in_april = RectCenterPoint(calendar.Layout().Cell(0, 0));
    hand.DoubleClick(calendar, in_april.X, in_april.Y);
    EXPECT_FALSE(edit.DroppedDown());
    EXPECT_EQ(Value(), "2024-04-28 12:00:00");
}

TEST_F(DateEdit, ChecksTheDateThatATextStandsFor) {
    EXPECT_EQ(Typed(u"today+1"_s), "2024-05-16 10:30:00");
    properties.SetMaxDate(At(2024, 5, 31));
    EXPECT_EQ(Typed(u"today+30"_s), "2024-05-16 10:30:00");
    EXPECT_EQ(TakeErrors(), Log{"Value out of bounds"});
    EXPECT_EQ(Typed(u"5/31/2024"_s), "2024-05-31 10:30:00");

    EXPECT_EQ(Typed(u"2/30/2024"_s), "2024-05-31 10:30:00");
    EXPECT_EQ(TakeErrors(), Log{"Invalid Date"});
    EXPECT_TRUE(edit.Focused());
    EXPECT_EQ(TextOf(edit), "5/31/2024");
    properties.SetDateOnError(TDateOnError::Today);
    EXPECT_EQ(Typed(u"2/30/2024"_s), "2024-05-15 10:30:00");
    EXPECT_EQ(Typed({}), "1899-12-30 10:30:00");
    properties.SetDateOnError(TDateOnError::Null);
    EXPECT_EQ(Typed(u"2/30/2024"_s), "Null");

    properties.OnValidate = [](TPersistent&, Variant& text, QString&, bool& error) {
        if (std::exchange(error, false))
            text = u"1/2/2020";
    };
    EXPECT_EQ(Typed(u"2/30/2024"_s), "2020-01-02 00:00:00");
}

// By each way in which people correct a part, the others stay.
TEST_F(DateEdit, KeepsTheRestWhileAPartIsCorrected) {
    const struct {
        const char* Locale;
        int Start, Length;
        const char *Keys, *Typed, *Then;
    } cases[] = {
        {"en_US", 3, 2, "", "25", "2024-12-25"},       {"en_US", 3, 2, "Del", "25", "2024-12-25"},
        {"en_US", 3, 0, "", "25", "2024-12-25"},       {"en_US", 5, 0, "Backspace Backspace", "25", "2024-12-25"},
        {"en_US", 0, 2, "", "11", "2024-11-18"},       {"en_US", 0, 2, "", "3", "2024-03-18"},
        {"en_US", 6, 4, "", "2025", "2025-12-18"},     {"de_DE", 0, 2, "", "5", "2024-12-05"},
        {"zh_CN", 0, 4, "", "2025", "2025-12-18"},     {"zh_CN", 0, 4, "Del", "2025", "2025-12-18"},
        {"en_US", 0, 0, "", "1/5/2025", "2025-01-05"}, {"en_US", 0, 10, "", "1/5/2025", "2025-01-05"},
        {"ccp_BD", 0, 2, "", "5", "2024-12-05"},  // whose letters take two units of a text each
    };
    properties.SetSaveTime(false);
    for (const auto& row : cases) {
        SetLocaleForTests(QString::fromLatin1(row.Locale));
        edit.SetDate(At(2024, 12, 18));
        Enter(edit);
        edit.SetSelection(row.Start, row.Length);
        for (const QString& key : QString::fromLatin1(row.Keys).split(u' ', Qt::SkipEmptyParts))
            hand.Key(key);
        hand.Type(QString::fromLatin1(row.Typed));
        Leave();
        EXPECT_EQ(Value().substr(0, 10), row.Then) << "row " << &row - cases;
    }
}

TEST_F(DateEdit, RefusesAYearThatLacksADigit) {
    for (const TqvInputKind kind : {TqvInputKind::Standard, TqvInputKind::Mask, TqvInputKind::RegExpr}) {
        properties.SetInputKind(kind);
        for (const QString& typed : {u"12/15/202"_s, u"12/15/2"_s}) {
            EXPECT_EQ(Typed(typed), "2024-05-01 10:30:00") << typed.toStdString() << ' ' << int(kind);
            EXPECT_EQ(TakeErrors(), Log{"Invalid Date"});
        }
    }
    EXPECT_EQ(Typed(u"12/15/0202"_s), "0202-12-15 10:30:00");
    EXPECT_EQ(Typed(u"12/15/02"_s), "2002-12-15 10:30:00");
}

TEST_F(DateEdit, KeepsHalfADateWhileTheFormIsSaved) {
    SetLocaleForTests(u"de_DE"_s);
    properties.SetSaveTime(false);
    for (const auto& [first, rest] : {std::pair{u"3.4.2"_s, u"8"_s}, {u"3.4."_s, u"28"_s}, {u"3.4"_s, u".2028"_s}}) {
        for (const TqvInputKind kind : {TqvInputKind::Standard, TqvInputKind::RegExpr}) {
            properties.SetInputKind(kind);
            for (const QByteArray interruption : {"saved", "saved and asked", "same formats", "locked"}) {
                Retype(edit, first);
                interruption == "same formats" ? ReloadFormats() : form->StoreTyping();
                if (interruption == "locked") {
                    edit.SetEnabled(false);
                    edit.SetEnabled(true);
                    Settle();
                }
                if (interruption == "saved and asked") {  // as when a window is to be closed
                    auto dialog = MakeOwned<TForm>();
                    dialog->Show();
                    SettleActive();
                    dialog.reset();
                    SettleActive();
                }
                hand.Type(rest);
                Leave();
                EXPECT_EQ(Value(), "2028-04-03 00:00:00")
                    << first.toStdString() << ' ' << int(kind) << ' ' << interruption.toStdString();
            }
        }
    }
    for (const QString& typed : {u"3.4.29"_s, u"12,50"_s}) {
        Retype(edit, typed);
        form->StoreTyping();
        Leave();
        EXPECT_EQ(edit.Text(), "03.04.2029") << "nobody goes on";
    }
}

// The button doesn't take the focus, but nobody goes on with 4/3/2 behind it.
TEST_F(DateEdit, HalfADateIsRefusedWhereAKeyOrAClickFinishesIt) {
    TqvButton& ok = *Create<TqvButton>(form.get());
    ok.SetParent(form.get());
    ok.SetBounds(10, 200, 60, 20);
    ok.SetDefault(true);
    ok.SetCanBeFocused(false);
    int clicks = 0;
    ok.OnClick = [&](TPersistent&) {
        ++clicks;
        form->StoreTyping();
    };
    for (const bool by_key : {true, false}) {
        Retype(edit, u"4/3/2"_s);
        by_key ? hand.Key(u"Return"_s) : hand.Click(ok, 5, 5);
        EXPECT_EQ(TakeErrors(), Log{"Invalid Date"});
        EXPECT_EQ(Value(), "2024-05-01 10:30:00");
        EXPECT_EQ(clicks, by_key ? 0 : 1);
        hand.Key(u"Esc"_s);
    }
}

TEST_F(DateEdit, HalfADateOutlastsAPageThatIsTurned) {
    QStackedWidget pages;
    pages.addWidget(form->Widget());
    pages.addWidget(new QLineEdit);
    ShowActive(pages);
    properties.SetSaveTime(false);
    properties.SetInputKind(TqvInputKind::Mask);
    for (const auto& [first, rest, errors] :
         {std::tuple{u"4/3/2"_s, u"8"_s, Log{}}, {u"4/"_s, u"3/28"_s, Log{"Invalid Date"}}}) {
        Retype(edit, first);
        for (const int page : {1, 0})
            pages.setCurrentIndex(page);
        hand.Type(rest);
        Leave();
        EXPECT_EQ(Value(), "2028-04-03 00:00:00");
        EXPECT_EQ(TakeErrors(), errors);
    }
}

// The handler looks something up, and lets Qt go on meanwhile. Of 10.04. the editor stored 01.04.
TEST_F(DateEdit, KeepsItsDigitsInOrderWhereAHandlerLetsOthersCome) {
    SetLocaleForTests(u"de_DE"_s);
    properties.SetSaveTime(false);
    for (const TqvInputKind kind : {TqvInputKind::Standard, TqvInputKind::Mask, TqvInputKind::RegExpr}) {
        properties.SetInputKind(kind);
        properties.OnChange = [&](TPersistent&) {
            properties.OnChange = nullptr;
            hand.Type(u"0"_s);
            EXPECT_EQ(TextOf(edit).substr(0, 2), "10") << "who saves now saves both";
        };
        Retype(edit, u"1"_s);
        hand.Type(u".04.2027"_s);
        Leave();
        EXPECT_EQ(Value(), "2027-04-10 00:00:00") << int(kind);
    }
}

TEST_F(DateEdit, TakesABlankOrACommaForASeparator) {
    using enum TqvCalendarKind;
    const struct {
        const char* Locale;
        TqvCalendarKind Kind;
        const char *Typed, *Value;
    } cases[] = {
        {"de_DE", Date, "1 3 2026", "2026-03-01 00:00:00"},
        {"de_DE", Date, "11 12 26", "2026-12-11 00:00:00"},
        {"sv_SE", Date, "2026 3 1", "2026-03-01 00:00:00"},
        {"hu_HU", Date, "2026 3 1", "2026-03-01 00:00:00"},
        {"zh_CN", Date, "3/4", "2024-03-04 00:00:00"},
        {"sv_SE", Date, "3 4", "2024-03-04 00:00:00"},
        {"en_US", Date, "Mar 1, 2026", "2026-03-01 00:00:00"},
        {"en_US", Date, "today +7", "2024-05-22 00:00:00"},
        {"sv_SE", Date, "today -7", "2024-05-08 00:00:00"},
        {"de_DE", DateTime, "1 3 2026 8 30", "2026-03-01 08:30:00"},
        {"de_DE", DateTime, "24.12. 18:30", "2024-12-24 18:30:00"},
        {"de_DE", DateTime, "24.12.25 18:30", "2025-12-24 18:30:00"},
        {"de_DE", DateTime, "03.04.2026, 14:30", "2026-04-03 14:30:00"},
        {"de_DE", DateTime, "3.4.26, 8:30", "2026-04-03 08:30:00"},
        {"de_DE", DateTime, "24.12., 18:30", "2024-12-24 18:30:00"},
        {"en_US", DateTime, "4/3/2026, 2:30 PM", "2026-04-03 14:30:00"},
        {"en_US", DateTime, "3 1 2026 9:30 pm", "2026-03-01 21:30:00"},
        {"en_US", DateTime, "3/1/2026 9:30pm", "2026-03-01 21:30:00"},
        {"en_US", DateTime, "3/1/2026 9 pm", "2026-03-01 21:00:00"},
        {"en_US", DateTime, "3/1/2026 14:30", "2026-03-01 14:30:00"},
        {"en_US", DateTime, "3/1/2026 21:30", "2026-03-01 21:30:00"},
        {"en_US", DateTime, "3/1/2026 00:15", "2026-03-01 00:15:00"},
        {"en_US", DateTime, "3/1/2026 14:3", "2026-03-01 14:30:00"},  // as the mask shows it
        {"de_DE", DateTime, "1.3.2026 9:5", "2026-03-01 09:50:00"},
    };
    properties.SetSaveTime(false);
    for (const auto& row : cases) {
        SetLocaleForTests(QString::fromLatin1(row.Locale));
        properties.SetKind(row.Kind);
        edit.Clear();
        EXPECT_EQ(Typed(QString::fromLatin1(row.Typed)), row.Value) << row.Locale << ": " << row.Typed;
    }
}

// Where the decimal sign is a comma, the number pad has no point. The comma of the letters belongs to an amount.
TEST_F(DateEdit, TakesTheCommaOfTheNumberPadAlone) {
    SetLocaleForTests(u"de_DE"_s);
    properties.SetSaveTime(false);
    for (const TqvInputKind kind : {TqvInputKind::Standard, TqvInputKind::Mask, TqvInputKind::RegExpr}) {
        properties.SetInputKind(kind);
        edit.SetDate(At(2024, 5, 1));
        Retype(edit, u"1"_s);
        TypeKey(*form->Widget(), Qt::Key_Comma, Qt::KeypadModifier, u","_s);
        hand.Type(u"12"_s);
        TypeKey(*form->Widget(), Qt::Key_Comma, Qt::KeypadModifier, u","_s);
        hand.Type(u"2026"_s);
        Leave();
        EXPECT_EQ(Value(), "2026-12-01 00:00:00") << int(kind);
        EXPECT_EQ(Typed(u"1,5"_s), "2026-12-01 00:00:00") << int(kind);
        EXPECT_EQ(TakeErrors(), Log{"Invalid Date"}) << int(kind);
    }
}

// A key that the mask refuses changes nothing, and no other date is read from it when the field is left.
TEST_F(DateEdit, StoresTheDateThatShows) {
    using enum TqvCalendarKind;
    using enum TqvInputKind;
    const struct {
        const char* Locale;
        TqvCalendarKind Kind;
        TqvInputKind InputKind;
        const char16_t* Typed;
        const char *Shown, *Value;
    } cases[] = {
        {"de_DE", Date, Mask, u"11.4.20111", "11.04.2011", "2011-04-11 00:00:00"},
        {"de_DE", Date, Mask, u"171.1812", "17.01.1812", "1812-01-17 00:00:00"},
        {"de_DE", Date, Mask, u"20260403", "20.26.0403", "refused"},
        {"de_DE", Date, RegExpr, u"12x.3.2024", "12.3.2024", "2024-03-12 00:00:00"},
        {"en_US", Date, RegExpr, u"4/3/20244", "4/3/2024", "2024-04-03 00:00:00"},
        {"en_US", Date, RegExpr, u"3 Apr 2026", "3/20/26", "2026-03-20 00:00:00"},
        {"sv_SE", Date, RegExpr, u"5 nov 24", "5-nov.-24", "2024-11-05 00:00:00"},
        {"da_DK", Date, RegExpr, u"122726", "12.2.726", "refused"},
        {"zh_CN", Date, RegExpr, u"2026年11月1日星期日", "2026/11月/1", "2026-11-01 00:00:00"},
        {"de_DE", DateTime, Mask, u"16.8.20.05 19:21", "16.08.2005 19:21:00", "2005-08-16 19:21:00"},
        {"de_DE", DateTime, Mask, u"31.12.2026 12am", "31.12.2026 00:00:00", "2026-12-31 00:00:00"},
        {"en_GB", DateTime, Mask, u"3/4/2026/ 14:30", "03/04/2026 14:30:00", "2026-04-03 14:30:00"},
        {"en_US", DateTime, Mask, u"1/11/2026 14:05", "01/11/2026 02:05:00 PM", "2026-01-11 14:05:00"},
        {"en_US", DateTime, Mask, u"2/29/2024 12:00", "02/29/2024 12:00:00 AM", "2024-02-29 00:00:00"},
    };
    properties.SetSaveTime(false);
    for (const auto& row : cases) {
        SetLocaleForTests(QString::fromLatin1(row.Locale));
        properties.SetKind(row.Kind);
        properties.SetInputKind(row.InputKind);
        edit.SetDate(At(2011, 11, 11, 22, 45));
        Retype(edit, QString::fromUtf16(row.Typed));
        EXPECT_EQ(TextOf(edit), row.Shown) << "row " << &row - cases;
        Leave();
        const std::string value = Value();
        EXPECT_EQ(TakeErrors().empty() ? value : "refused", row.Value) << "row " << &row - cases;
    }
}

TEST_F(DateEdit, TakesPastedDigitsWithTheYearFirstOrAsTheCountryHasThem) {
    const char* const cases[][3] = {
        {"de_DE", "20260403", "2026-04-03"}, {"de_DE", "20261231", "2026-12-31"}, {"de_DE", "03042026", "2026-04-03"},
        {"en_US", "20260403", "2026-04-03"}, {"en_US", "04032026", "2026-04-03"}, {"sv_SE", "20260403", "2026-04-03"},
        {"da_DK", "122726", "2024-05-01"},
    };
    for (const auto& [locale, digits, date] : cases)
        for (const TqvInputKind kind : {TqvInputKind::Standard, TqvInputKind::Mask, TqvInputKind::RegExpr}) {
            SetLocaleForTests(QString::fromLatin1(locale));
            properties.SetInputKind(kind);
            edit.SetDate(At(2024, 5, 1));
            Enter(edit);
            SetClipboardText(QString::fromLatin1(digits));
            hand.Key(u"Ctrl+V"_s);
            Leave();
            EXPECT_EQ(Value().substr(0, 10), date) << locale << int(kind) << digits;
        }
}

TEST_F(DateEdit, TypesATimeIntoItsPictureAndCanBeEmptied) {
    properties.SetKind(TqvCalendarKind::DateTime);
    Enter(edit);
    edit.SetSelStart(0);
    hand.Type(u"0607202534500p"_s);
    Leave();
    EXPECT_EQ(Value(), "2025-06-07 15:45:00");
    EXPECT_EQ(Typed(u"6/8/2025"_s), "2025-06-08 00:00:00") << "a day alone, typed over an afternoon";
    edit.SetDate(At(2025, 6, 7, 15, 45));
    Enter(edit);
    edit.SelectAll();
    hand.Type(u"6/8/2025 74"_s);
    hand.Key(u"Backspace"_s);
    hand.Type(u":19"_s);
    Leave();
    EXPECT_EQ(Value(), "2025-06-08 07:19:00") << "a morning, typed over an afternoon, with a slip";
    edit.SetDate(At(2025, 6, 7, 15, 45));
    EXPECT_EQ(Typed({}), "Null");
}

// As a log writes them. The picture of the other kind has a designator, and corrects the hours.
TEST_F(DateEdit, TakesTheHoursOfBothClocksWhereAnyTextCanBeTyped) {
    properties.SetKind(TqvCalendarKind::DateTime);
    properties.SetInputKind(TqvInputKind::RegExpr);
    const std::pair<const char*, const char*> cases[] = {
        {"00:10:05", "00:10:05"},    {"13:10:05", "13:10:05"},    {"23:59:59", "23:59:59"}, {"9:10:05", "09:10:05"},
        {"12:10:05 AM", "00:10:05"}, {"12:10:05 PM", "12:10:05"}, {"9:10 pm", "21:10:00"},  {"13:10:05 PM", "13:10:05"},
    };
    for (const auto& [typed, time] : cases)
        EXPECT_EQ(Typed(u"3/1/2026 "_s + QString::fromLatin1(typed)), std::string("2026-03-01 ") + time) << typed;
}

TEST_F(DateEdit, TakesItsOwnTextTypedWhereverTheHalfOfTheDayStands) {
    const struct {
        const char16_t *TimeFormat, *Am, *Pm;
    } cases[] = {
        {u"ampmh:nn:ss", u"上午", u"下午"},
        {u"ampm h:nn:ss", u"오전", u"오후"},
        {u"ampm h:nn:ss", u"फुं", u"बेलासे"},
        {u"h:nn:ss ampm", u"e paradites", u"e pasdites"},
    };
    properties.SetKind(TqvCalendarKind::DateTime);
    GetFormatController().SetUseRuntimeFormats(true);
    for (const auto& [time_format, am, pm] : cases) {
        PinFormats([&](TFormatSettings& formats) {
            formats.LongTimeFormat = QString::fromUtf16(time_format);
            formats.TimeAMString = QString::fromUtf16(am);
            formats.TimePMString = QString::fromUtf16(pm);
        });
        for (const TqvInputKind kind : {TqvInputKind::Mask, TqvInputKind::RegExpr})
            for (const int hour : {9, 12, 23}) {
                properties.SetInputKind(kind);
                edit.SetDate(At(2024, 10, 12, hour, 34));
                const std::string value = Value();
                const QString text = properties.FormatEditValue(edit.EditValue(), EditFocus::Focused);
                edit.SetEditValue(Variant());  // which no source has ever set
                EXPECT_EQ(Typed(text), value) << text.toStdString();
            }
    }
}

TEST_F(DateEdit, TakesAWholeDateFromTheClipboardHoweverItIsWritten) {
    const auto pasted = [&](const QString& text) {
        edit.SetDate(At(2011, 11, 11, 11, 11));
        Enter(edit);
        edit.SetSelStart(0);
        SetClipboardText(text);
        hand.Key(u"Ctrl+V"_s);
        Leave();
        return Value();
    };
    SetLocaleForTests(u"zh_CN"_s);
    for (const TqvInputKind kind : {TqvInputKind::Mask, TqvInputKind::RegExpr}) {
        properties.SetInputKind(kind);
        properties.SetKind(TqvCalendarKind::Date);
        for (const QString& text : {u"2024/5/1"_s, u"2024/5/1 08:15:00"_s, u"2024-05-01"_s, u"2024年5月1日"_s})
            EXPECT_EQ(pasted(text), "2024-05-01 11:11:00") << text.toStdString();
        properties.SetKind(TqvCalendarKind::DateTime);
        EXPECT_EQ(pasted(u"2024/5/1"_s), "2024-05-01 00:00:00");
        EXPECT_EQ(pasted(u"2024-05-01 08:15"_s), "2024-05-01 08:15:00");
    }
    SetLocaleForTests(u"de_DE"_s);
    for (const TqvInputKind kind : {TqvInputKind::Standard, TqvInputKind::Mask, TqvInputKind::RegExpr}) {
        properties.SetInputKind(kind);
        for (const QString& text : {u"5. Nov. 2024"_s, u"Dienstag, 5. November 2024"_s, u"5.11.2024"_s})
            EXPECT_EQ(pasted(text), "2024-11-05 00:00:00") << text.toStdString();
        if (kind != TqvInputKind::Standard)
            EXPECT_EQ(pasted(u"11/25/2024"_s), "2011-11-11 11:11:00") << "no date here";
    }
    EXPECT_EQ(pasted(u"30.12.1899 10:30"_s), "1899-12-30 10:30:00") << "the day from which days are counted";
    SetLocaleForTests(u"zh_CN"_s);
    properties.SetInputKind(TqvInputKind::Mask);
    EXPECT_EQ(pasted(u"2024"_s), "2024-11-11 11:11:00");
    properties.SetReadOnly(true);
    EXPECT_EQ(pasted(u"2024/5/1"_s), "2011-11-11 11:11:00");
}

TEST_F(DateEdit, KeepsTheCenturyThatItsTextHasNoRoomFor) {
    GetFormatController().SetUseRuntimeFormats(true);
    PinFormats([](TFormatSettings& formats) { formats.ShortDateFormat = u"dd/mm/yy"_s; });
    for (const TqvInputKind kind : {TqvInputKind::Standard, TqvInputKind::Mask, TqvInputKind::RegExpr}) {
        properties.SetInputKind(kind);
        edit.SetDate(At(1850, 3, 4));
        Open();
        Keys(u"Right Return Tab"_s);
        EXPECT_EQ(Value(), "1850-03-05 10:30:00") << int(kind);
    }
}

TEST_F(DateEdit, ReadsItsOwnTextInEveryLocale) {
    SetLocaleForTests(u"de_DE"_s);
    EXPECT_EQ(TextOf(edit), "01.05.2024 10:30:00");
    EXPECT_EQ(Value(), "2024-05-01 10:30:00");

    std::mt19937 random(WalkSeed(1));
    for (const auto* const locale : Locales)
        for (const TqvInputKind kind : {TqvInputKind::Standard, TqvInputKind::Mask, TqvInputKind::RegExpr}) {
            SetLocaleForTests(QString::fromUtf16(locale));
            properties.SetInputKind(kind);
            for (int round = 0; round < 20; ++round) {
                const bool has_time = round % 2 == 0;
                properties.SetKind(has_time ? TqvCalendarKind::DateTime : TqvCalendarKind::Date);
                const double time = has_time && round > 0 ? double(random() % 86400) / 86400 : 0;
                const TDateTime date = At(1950, 1, 1) + random() % 25000 + time;
                const QString text = properties.FormatEditValue(DateValue{date}, EditFocus::Focused);
                EXPECT_EQ(Written(properties.TextToDate(text)), Written(date)) << text.toStdString();
            }
        }
}

TEST_F(DateEdit, TakesAnyKeys) {
    for (const TqvCalendarKind kind : {TqvCalendarKind::Date, TqvCalendarKind::DateTime}) {
        properties.SetKind(kind);
        HammerOn(edit, {"Invalid Date"});
    }
}

TEST_F(DateEdit, PassesTheStepsOfEveryEditor) {
    CheckEditor<TqvDateEdit>({.Value = DateValue{At(2024, 5, 1)}, .Change = [](Hand& person, TqvCustomEdit&) {
                                  for (const QString& key : {u"F4"_s, u"Right"_s, u"Return"_s})
                                      person.Key(key);
                              }});
}

TEST_F(DateEdit, ServesAFilter) {
    using enum TqvFilterControlOperator;
    using Operators = TqvFilterControlOperators;
    const Operators plain = Operators::Range(Equal, GreaterEqual) + Operators{Blanks, NonBlanks};
    EXPECT_EQ(FilterDateEditHelper.GetAllowedOperators(properties, nullptr, FilterOperatorSet::Simple), plain);
    EXPECT_EQ(FilterDateEditHelper.GetAllowedOperators(properties, nullptr, FilterOperatorSet::Extended),
              plain + Operators::Range(Between, Future));

    TqvDateEditProperties column;
    column.SetKind(TqvCalendarKind::DateTime);
    column.SetReadOnly(true);
    FilterDateEditHelper.PrepareEdit(edit, column);
    EXPECT_EQ(Typed(u"today"_s), "2024-05-15 00:00:00");
    EXPECT_EQ(properties.Buttons().Count(), 1);
}

}  // namespace
}  // namespace kwv
