// A month's days to choose one from, in the calendar of the locale; with a time, a clock and a time editor too. It
// takes the size that its font and its settings ask for.
//
// Keys and the mouse move SelectDate. Once the person has decided, OnDateTimeChanged fires and HidePopup follows.
#pragma once

#include "library/data/dates/date_arithmetic.h"
#include "library/editors/description/edit_properties.h"
#include "library/editors/set/dates/calendar_layout.h"
#include "library/editors/set/dates/time_parts.h"
#include "library/foundation/controls/control.h"
#include "platform/windows/timer.h"

namespace kwv {

class TqvButton;
class TqvClock;
class TqvMonthListBox;
class TqvTimeEdit;

enum class TCalendarButton { Clear = 1, Now = 2, Today = 4, Ok = 8 };
Q_DECLARE_FLAGS(TDateButtons, TCalendarButton)
Q_DECLARE_OPERATORS_FOR_FLAGS(TDateButtons)
template <>
struct NamesOf<TCalendarButton> {
    static constexpr const char* Names[] = {"btnClear", "btnNow", "btnToday", "btnOk"};
};

class TqvCustomCalendar : public TqvControl {
public:
    using TqvControl::TqvControl;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // --- settings
    TqvCalendarKind Kind() const { return settings_.Kind; }
    void SetKind(TqvCalendarKind value) { Change(settings_.Kind, value); }
    bool ArrowsForYear() const { return settings_.ArrowsForYear; }
    void SetArrowsForYear(bool value) { Change(settings_.ArrowsForYear, value); }
    // "Now" shows only beside a time, and "OK" always does.
    TDateButtons CalendarButtons() const { return calendar_buttons_; }
    void SetCalendarButtons(TDateButtons value) { Change(calendar_buttons_, value); }
    bool Flat() const { return settings_.Flat; }
    void SetFlat(bool value) { Change(settings_.Flat, value); }
    bool WeekNumbers() const { return settings_.WeekNumbers; }
    void SetWeekNumbers(bool value) { Change(settings_.WeekNumbers, value); }
    bool YearsInMonthList() const { return years_in_month_list_; }
    void SetYearsInMonthList(bool value) { Change(years_in_month_list_, value); }
    TqvTimeEditTimeFormat TimeFormat() const;
    void SetTimeFormat(TqvTimeEditTimeFormat value);
    bool Use24HourFormat() const;
    void SetUse24HourFormat(bool value);

    // --- the month that shows. Any of its days sets it; what is no date is ignored.
    TDateTime FirstDate() const { return Sheet().FirstDate(); }
    virtual void SetFirstDate(TDateTime date);
    MonthSheet Sheet() const { return MonthSheet(first_date_); }
    TDateTime GetLastDate() const { return Sheet().LastDate(); }
    TDateTime GetFirstVisibleDate() const { return Sheet().FirstVisibleDate(); }
    TDateTime GetLastVisibleDate() const { return Sheet().LastVisibleDate(); }
    // NullDate where there is no day.
    virtual TDateTime GetDateAtPoint(TPoint at) const;

    // --- what is chosen
    // NullDate: nothing.
    TDateTime SelectDate() const { return select_date_; }
    // Also turns to its month.
    virtual void SetSelectDate(TDateTime date);
    // The selected day, at the time of the time editor if that shows.
    TDateTime SelectedDateTime() const;
    TNotifyEvent OnDateTimeChanged;

    // --- its parts
    const CalendarLayout& Layout() const { return layout_; }
    CalendarHeaderPart HotHeaderPart() const { return hot_part_; }
    TColor EffectiveColor() const;
    TqvButton& Button(TCalendarButton which) const;
    TqvTimeEdit& TimeEdit() const { return *time_edit_; }
    TqvClock& AnalogClock() const { return *clock_; }
    TqvMonthListBox& MonthList() const { return *month_list_; }

protected:
    // --- settings, layout and buttons (custom_calendar.cpp)
    // Lays the calendar and its children out anew.
    virtual void LayoutChanged();
    // The person is done with the calendar. One that stands on a form stays.
    virtual void HidePopup(TqvEditCloseUpReason) {}
    // Selects a day and leaves the month that shows as it is.
    void MarkDate(TDateTime date);
    // Fires OnDateTimeChanged, and hides the popup.
    void AcceptSelection();

    void Initialize() override;
    void BeforeDestruction() override;
    void InitControl() override { LayoutChanged(); }
    void FontChanged() override;
    void LookAndFeelChanged(TqvLookAndFeelValues) override { LayoutChanged(); }
    void TranslationChanged() override { LayoutChanged(); }
    bool HasScrollBars() const override { return false; }
    bool CanResize(int& width, int& height) override;
    void EraseBackground(TCanvas&) override {}
    void Paint(TCanvas& canvas) override;

    // --- keys and mouse (custom_calendar_input.cpp)
    virtual void UpdateHotHeaderPart();
    void SetHotHeaderPart(CalendarHeaderPart part);
    bool IsArrowHeld() const { return arrow_timer_.Enabled(); }
    // Lets go of a held arrow, and closes the month list.
    void StopTurning();

    void KeyDown(int& key, ShiftState shift) override;
    void MouseDown(MouseButton button, ShiftState shift, int x, int y) override;
    void MouseMove(ShiftState shift, int x, int y) override;
    void MouseUp(MouseButton button, ShiftState shift, int x, int y) override;
    void DblClick() override;
    bool DoMouseWheel(ShiftState shift, int delta, TPoint screen) override;
    void MouseEnter(TControl* child) override;
    void MouseLeave(TControl* child) override;

private:
    template <class Value>
    void Change(Value& field, Value value) {
        if (std::exchange(field, value) != value)
            LayoutChanged();
    }

    void CreateChildControls();
    bool IsButtonShown(TCalendarButton which) const;
    void MeasureContent();
    void PositionChildControls();
    void ButtonClick(TCalendarButton which);
    void TimeChanged();

    TPoint MousePosition() const;
    void ShiftDisplayedMonth(CalendarArrow arrow);
    void ArrowTimerTick();

    CalendarLayoutSettings settings_;
    TDateButtons calendar_buttons_ = TCalendarButton::Clear | TCalendarButton::Today;
    bool years_in_month_list_ = true;
    CalendarLayout layout_;

    TDateTime first_date_ = Today(), select_date_ = Today();
    CalendarHeaderPart hot_part_ = CalendarHeaderPart::None;

    std::array<TqvButton*, 4> buttons_{};  // From left to right.
    TqvTimeEdit* time_edit_ = nullptr;
    TqvClock* clock_ = nullptr;
    TqvMonthListBox* month_list_ = nullptr;
    TTimer arrow_timer_{this};  // Runs while the mouse holds an arrow.
    Listening formats_;
};

}  // namespace kwv
