#include "library/editors/set/dates/time_edit.h"

#include "tests/library/editors/set/value_editor_test.h"
#include "tests/support/longer_runs.h"

namespace kwv {
namespace {

constexpr int AllSelected = -1;

class TimeEdit : public ValueEditorTest {
protected:
    TqvTimeEdit& edit = AddEditor<TqvTimeEdit>(Variant::Null());
    TqvTimeEditProperties& properties = edit.Properties();

    void Show(const QString& text, int caret) {
        properties.SetUse24HourFormat(!text.endsWith(u'M'));
        Enter(edit);
        edit.SetText(text);
        caret == AllSelected ? edit.SelectAll() : edit.SetSelStart(caret);
    }
};

TEST_F(TimeEdit, KeepsEachPartValidWhileItIsTyped) {
    const struct {
        QString Shows;
        int Caret;
        QString Typed;
        const char* Then;
    } cases[] = {
        {u"15:00:00"_s, 0, u"3"_s, "03:00:00"},
        {u"15:00:00"_s, 0, u"2"_s, "20:00:00"},
        {u"15:00:00"_s, 0, u"27"_s, "07:00:00"},
        {u"15:00:00"_s, 0, u"23594"_s, "23:59:40"},
        {u"15:00:00"_s, 3, u"7x"_s, "15:07:00"},
        {u"10:00:00 AM"_s, 0, u"0"_s, "01:00:00 AM"},
        {u"01:00:00 AM"_s, 1, u"0"_s, "01:00:00 AM"},
        {u"09:00:00 AM"_s, 9, u"p"_s, "09:00:00 PM"},
        {u"09:00:00 AM"_s, 9, u"x"_s, "09:00:00 AM"},
        {u"09:00:00 AM"_s, 10, u"p"_s, "09:00:00 AM"},
        {u"10:20:00"_s, 0, u"2:30"_s, "02:30:00"},
        {u"10:20:30"_s, 0, u"1.5.7"_s, "01:05:07"},
        {u"10:20:00"_s, 0, u"12:30"_s, "12:30:00"},
        {u"10:20:00"_s, 1, u":30"_s, "13:00:00"},
        {u"10:20:00 AM"_s, 0, u"2:30 pm"_s, "02:30:00 PM"},
        {u"10:20:00 AM"_s, AllSelected, u"2:30pm"_s, "02:30:00 PM"},
        {u"10:20:00 AM"_s, AllSelected, u"9 pm"_s, "09:00:00 PM"},
        {u"10:20:00 AM"_s, AllSelected, u"1pm"_s, "01:00:00 PM"},
        {u"10:20:00 PM"_s, AllSelected, u"12am"_s, "12:00:00 AM"},
        {u"10:20:00 AM"_s, AllSelected, u"14:30"_s, "02:30:00 PM"},
        {u"10:20:00 AM"_s, AllSelected, u"1430"_s, "02:30:00 PM"},
        {u"10:20:00 AM"_s, AllSelected, u"１４：３０"_s, "02:30:00 PM"},
        {u"12:00:00 AM"_s, AllSelected, u"12:30"_s, "12:30:00 AM"},
        {u"10:20:00 PM"_s, AllSelected, u"0:15"_s, "12:15:00 AM"},
        {u"10:20:00 PM"_s, AllSelected, u"21h15"_s, "09:15:00 PM"},
        {u"10:20:00"_s, AllSelected, u"9h30"_s, "09:30:00"},
        {u"10:20:00 PM"_s, AllSelected, u"00:15"_s, "12:15:00 AM"},
        {u"10:20:00 AM"_s, AllSelected, u"21:30"_s, "09:30:00 PM"},
        {u"10:20:00 AM"_s, AllSelected, u"2:15"_s, "02:15:00 AM"},
        {u"10:20:00 AM"_s, AllSelected, u"215 p"_s, "02:15:00 PM"},
        {u"10:20:00"_s, AllSelected, u"2:30 pm"_s, "14:30:00"},
        {u"10:20:00"_s, AllSelected, u"12:15am"_s, "00:15:00"},
        {u"10:20:00"_s, AllSelected, u"14:15p"_s, "14:15:00"},
        {u"15:20:45"_s, AllSelected, u"1"_s, "10:00:00"},
        {u"15:20:45"_s, AllSelected, u"2"_s, "20:00:00"},
        {u"15:20:45"_s, AllSelected, u"9:30"_s, "09:30:00"},
        {u"11:20:45 PM"_s, AllSelected, u"9"_s, "09:00:00 PM"},
    };
    for (const auto& row : cases) {
        Show(row.Shows, row.Caret);
        hand.Type(row.Typed);
        EXPECT_EQ(TextOf(edit), row.Then) << "row " << &row - cases;
        Leave();
    }
    Show(u"10:20:00 AM"_s, AllSelected);
    hand.Type(u"1"_s);
    hand.Key(u"Ctrl+C"_s);
    hand.Type(u"4:30"_s);
    EXPECT_EQ(TextOf(edit), "02:30:00 PM") << "a copy in the middle";
}

TEST_F(TimeEdit, BackspaceRemovesTheDigitBeforeTheCaret) {
    for (const auto& [typed, then] : {std::pair{u"3<8"_s, "08:00:00"},
                                      {u"147<8"_s, "14:08:00"},
                                      {u"19<415"_s, "14:15:00"},
                                      {u"03<915"_s, "09:15:00"},
                                      {u"14:30:84<<54"_s, "14:30:54"}}) {  // there is no room for that 4
        Show(u"10:00:00"_s, AllSelected);
        TypeWithSlips(typed);
        EXPECT_EQ(TextOf(edit), then);
        Leave();
    }
}

TEST_F(TimeEdit, ADigitThatIsTakenBackChangesNothing) {
    for (const QString& shows : {u"10:20:00"_s, u"10:20:00 AM"_s})
        for (const QString& typed : {u"1:30"_s, u"21:30"_s, u"5:27 pm"_s}) {
            Show(shows, AllSelected);
            hand.Type(typed);
            const std::string meant = TextOf(edit);
            for (int place = 0; place <= typed.size(); ++place)
                for (const QChar slip : u"06"_s) {
                    Show(shows, AllSelected);
                    hand.Type(typed.first(place) + slip);
                    hand.Key(u"Backspace"_s);
                    hand.Type(typed.sliced(place));
                    EXPECT_EQ(TextOf(edit), meant)
                        << typed.toStdString() << " with a " << slip.digitValue() << " at " << place;
                }
        }
}

// A letter by mistake changes nothing, and an hour that the clock has leaves the half of the day alone.
TEST_F(TimeEdit, IsInTheOtherHalfOfTheDayOnlyWhereThatIsTyped) {
    for (const auto& [shows, typed, then] : {std::tuple{u"06:00:00"_s, u"p"_s, "06:00:00"},
                                             {u"12:30:00"_s, u"a"_s, "12:30:00"},
                                             {u"01:30:00 AM"_s, u"12"_s, "12:30:00 AM"},
                                             {u"01:30:00 PM"_s, u"11"_s, "11:30:00 PM"},
                                             {u"01:30:00 AM"_s, u"p"_s, "01:30:00 AM"}}) {
        Show(shows, 0);
        hand.Type(typed);
        EXPECT_EQ(TextOf(edit), then);
        Leave();
    }
}

TEST_F(TimeEdit, SpinsThePartUnderTheCaret) {
    Show(u"23:59:30"_s, 3);
    hand.Key(u"Up"_s);
    EXPECT_EQ(TextOf(edit), "23:59:30");
    properties.Circular = true;
    hand.Key(u"Up"_s);
    EXPECT_EQ(TextOf(edit), "00:00:30");
    hand.Key(u"PgUp"_s);
    EXPECT_EQ(TextOf(edit), "00:10:30");
    Leave();

    for (const QString& key : {u"Up"_s, u"Down"_s}) {
        Show(u"09:00:00 AM"_s, 9);
        hand.Key(key);
        EXPECT_EQ(TextOf(edit), "09:00:00 PM");
        EXPECT_EQ(edit.SelText(), u"PM");
        hand.Key(key);
        EXPECT_EQ(TextOf(edit), "09:00:00 AM");
    }
}

TEST_F(TimeEdit, TakesAPastedTimeAsAWhole) {
    for (const int caret : {AllSelected, 0, 4})
        for (const auto& [text, shown] : {std::pair{u"9:30"_s, "09:30:00 AM"},
                                          {u"9:30 pm"_s, "09:30:00 PM"},
                                          {u"9:30 p.m."_s, "09:30:00 PM"},
                                          {u"21:30:15"_s, "09:30:15 PM"},
                                          {u"later"_s, "01:02:03 AM"}}) {
            Show(u"01:02:03 AM"_s, caret);
            SetClipboardText(text);
            hand.Key(u"Ctrl+V"_s);
            EXPECT_EQ(TextOf(edit), shown) << text.toStdString() << " at " << caret;
            Leave();
        }

    for (const auto& [text, shown] : {std::pair{u"1:30 h"_s, "01:30"},
                                      {u"9:30 PM"_s, "21:30"},
                                      {u"9.30"_s, "09:30"},
                                      {u"11 11"_s, "11:11"},
                                      {u"9h30"_s, "09:30"}}) {
        Show(u"15:02:03"_s, 0);
        SetClipboardText(text);
        hand.Key(u"Ctrl+V"_s);
        EXPECT_EQ(TextOf(edit).substr(0, 5), shown) << text.toStdString();
        Leave();
    }
    Show(u"15:02:03"_s, 0);
    edit.SetSelection(3, 5);
    SetClipboardText(u"30:45"_s);
    hand.Key(u"Ctrl+V"_s);
    EXPECT_EQ(TextOf(edit), "15:30:45") << "the minutes and seconds alone";
}

TEST_F(TimeEdit, TakesDeletedHoursForTwelve) {
    Show(u"02:30:00 PM"_s, 0);
    edit.SetSelection(0, 2);
    hand.Key(u"Del"_s);
    Leave();
    EXPECT_EQ(Written(edit.EditValue().ToDate()), "1899-12-30 12:30:00");
}

TEST_F(TimeEdit, KeepsTheDateAndShowsNullAsNothing) {
    EXPECT_EQ(TextOf(edit), "");
    Enter(edit);
    EXPECT_EQ(TextOf(edit), "00:00:00");
    Leave();
    EXPECT_EQ(TextOf(edit), "");
    EXPECT_TRUE(edit.EditValue().IsNull());

    Enter(edit);
    hand.Click(*edit.InnerEdit(), edit.InnerEdit()->PlaceOf(3).X + 1, 5);
    hand.Type(u"30"_s);
    EXPECT_EQ(TextOf(edit), "00:30:00") << "the caret stands where somebody has clicked";
    edit.SetTime(EncodeTime(14, 30, 0, 0));
    Leave();

    properties.SetShowDate(true);
    for (const int year : {1850, 2024}) {
        edit.SetEditValue(DateValue{At(year, 5, 1, 14, 30)});
        Enter(edit);
        edit.SetSelStart(0);
        hand.Key(u"Up"_s);
        Leave();
        EXPECT_EQ(Written(edit.EditValue().ToDate()), std::to_string(year) + "-05-01 15:30:00");
    }
    EXPECT_EQ(TextOf(edit), "5/1/2024 3:30:00 PM");
    EXPECT_EQ(properties.ConvertEditValueToDisplayValue(u"soon", EditFocus::Unfocused), u"");
    EXPECT_THROW(properties.ConvertEditValueToDisplayValue(true, EditFocus::Unfocused), EConvertError);
}

TEST_F(TimeEdit, KeepsSecondsThatDontShowUntilTheTimeIsAnother) {
    properties.SetTimeFormat(TqvTimeEditTimeFormat::HourMin);
    const std::pair<QString, const char*> cases[] = {
        {u"End x"_s, "10:02:38"}, {u"Up Down"_s, "10:02:38"}, {u"Up"_s, "11:02:00"}};
    for (const auto& [keys, time] : cases) {
        edit.SetTime(EncodeTime(10, 2, 38, 0));
        Enter(edit);
        edit.SetSelStart(0);
        for (const QString& key : keys.split(u' '))
            hand.Key(key);
        Leave();
        EXPECT_EQ(Written(edit.Time()).substr(11), time) << keys.toStdString();
    }
}

TEST_F(TimeEdit, FollowsTheLocale) {
    properties.SetUse24HourFormat(false);
    edit.SetTime(EncodeTime(14, 30, 0, 0));
    SetLocaleForTests(u"zh_CN"_s);
    EXPECT_EQ(TextOf(edit), "02:30:00 下午");
    Retype(edit, u"9:30 am"_s);
    EXPECT_EQ(TextOf(edit), "09:30:00 上午");
    Retype(edit, u"2:30 pm"_s);
    Leave();
    EXPECT_EQ(TextOf(edit), "02:30:00 下午");
    PinFormats([](TFormatSettings& formats) { formats.TimeAMString = formats.TimePMString = QString(); });
    EXPECT_EQ(TextOf(edit), "02:30:00 PM");
    EXPECT_EQ(edit.Time(), EncodeTime(14, 30, 0, 0));
    UnpinFormats();

    std::mt19937 random(WalkSeed(1));
    for (const auto* const locale : Locales) {
        SetLocaleForTests(QString::fromUtf16(locale));
        for (int round = 0; round < 30; ++round) {
            properties.SetUse24HourFormat(round % 2 == 0);
            const TDateTime time = double(random() % SecondsPerDay) / SecondsPerDay;
            edit.SetText(properties.FormatEditValue(DateValue{time}, EditFocus::Focused));
            EXPECT_EQ(Written(edit.Time()), Written(time));
        }
    }

    properties.SetUse24HourFormat(true);
    properties.SetTimeFormat(TqvTimeEditTimeFormat::Hour);
    edit.SetTime(EncodeTime(14, 30, 0, 0));
    Retype(edit, u"07"_s);
    Leave();
    EXPECT_EQ(Written(edit.Time()), "1899-12-30 07:00:00");
}

TEST_F(TimeEdit, TakesAnyKeys) {
    properties.SetUse24HourFormat(false);
    HammerOn(edit, {"Could not convert to time"});
}

TEST_F(TimeEdit, PassesTheStepsOfEveryEditor) {
    CheckEditor<TqvTimeEdit>(
        {.Value = DateValue{0.5}, .Change = [](Hand& person, TqvCustomEdit&) { person.Key(u"Up"_s); }});
}

}  // namespace
}  // namespace kwv
