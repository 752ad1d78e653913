// A calendar's settings, its children, and what is selected.
#include "library/editors/set/dates/custom_calendar.h"

#include "library/data/dates/calendar_text.h"
#include "library/data/dates/format_controller.h"
#include "library/editors/description/edit_strings.h"
#include "library/editors/push_button/push_button.h"
#include "library/editors/set/dates/analog_clock.h"
#include "library/editors/set/dates/calendar_painting.h"
#include "library/editors/set/dates/month_list.h"
#include "library/editors/set/dates/time_edit.h"
#include "library/foundation/drawing/measuring_canvas.h"
#include "library/foundation/look/painters.h"
#include "platform/drawing/text.h"
#include "platform/objects/class_info.h"

namespace kwv {

namespace {

constexpr int ArrowRepeat = 200;  // milliseconds

struct ButtonRow {
    TCalendarButton Which;
    StringOf<EditStrings> Caption;
};
// From left to right.
constexpr ButtonRow ButtonRows[] = {
    {TCalendarButton::Today, "qvSDatePopupToday"},
    {TCalendarButton::Now, "qvSDatePopupNow"},
    {TCalendarButton::Clear, "qvSDatePopupClear"},
    {TCalendarButton::Ok, "qvSDatePopupOK"},
};

std::size_t PlaceOf(TCalendarButton which) {
    return std::size_t(std::ranges::find(ButtonRows, which, &ButtonRow::Which) - ButtonRows);
}

}  // namespace

const ClassInfo& TqvCustomCalendar::Info() {
    static const ClassInfo info("TqvCustomCalendar", &TqvControl::Info());
    return info;
}

// --- life

void TqvCustomCalendar::Initialize() {
    TqvControl::Initialize();
    Style.Opaque = true;
    SetColor(clWindow);
    arrow_timer_.SetEnabled(false);
    arrow_timer_.SetInterval(ArrowRepeat);
    arrow_timer_.SetOnTimer([this](TPersistent&) { ArrowTimerTick(); });
    formats_ = GetFormatController().FormatChanged.Add([this] { LayoutChanged(); });
    CreateChildControls();
    LayoutChanged();
}

// In tab order.
void TqvCustomCalendar::CreateChildControls() {
    const auto adopt = [this](TWinControl& child, TqvLookAndFeel& look) {
        child.Transient = true;
        child.SetParent(this);
        look.SetMaster(&LookAndFeel());
    };
    time_edit_ = Create<TqvTimeEdit>(this);
    adopt(*time_edit_, time_edit_->Style().LookAndFeel());
    time_edit_->Properties().Circular = true;
    for (const ButtonRow& row : ButtonRows) {
        TqvButton& button = *(buttons_[PlaceOf(row.Which)] = Create<TqvButton>(this));
        adopt(button, button.LookAndFeel());
        button.OnClick = [this, which = row.Which](TPersistent&) { ButtonClick(which); };
    }
    clock_ = Create<TqvClock>(this);
    adopt(*clock_, clock_->LookAndFeel());
    time_edit_->Properties().OnChange = [this](TPersistent&) { TimeChanged(); };

    month_list_ = Create<TqvMonthListBox>(this, *this);
    month_list_->OnPopupClosed = [this](TPersistent&) { UpdateHotHeaderPart(); };
}

void TqvCustomCalendar::BeforeDestruction() {
    formats_.Stop();
    StopTurning();
    TqvControl::BeforeDestruction();
}

TqvButton& TqvCustomCalendar::Button(TCalendarButton which) const { return *buttons_[PlaceOf(which)]; }

// --- settings

TqvTimeEditTimeFormat TqvCustomCalendar::TimeFormat() const { return time_edit_->Properties().TimeFormat(); }
bool TqvCustomCalendar::Use24HourFormat() const { return time_edit_->Properties().Use24HourFormat(); }

void TqvCustomCalendar::SetTimeFormat(TqvTimeEditTimeFormat value) {
    if (value == TimeFormat())
        return;
    time_edit_->Properties().SetTimeFormat(value);
    LayoutChanged();
}

void TqvCustomCalendar::SetUse24HourFormat(bool value) {
    if (value == Use24HourFormat())
        return;
    time_edit_->Properties().SetUse24HourFormat(value);
    LayoutChanged();
}

bool TqvCustomCalendar::IsButtonShown(TCalendarButton which) const {
    if (which == TCalendarButton::Ok)
        return settings_.HasTime();
    return calendar_buttons_.testFlag(which) && (which != TCalendarButton::Now || settings_.HasTime());
}

// --- layout and painting

void TqvCustomCalendar::FontChanged() {
    TqvControl::FontChanged();
    LayoutChanged();
}

void TqvCustomCalendar::LayoutChanged() {
    if (!month_list_ || Is(ComponentState::Destroying))
        return;
    // Beside a time, Tab leads to the children, and a day takes a double click.
    const bool has_time = settings_.HasTime();
    SetKeys(DLGC_WANTARROWS | DLGC_WANTCHARS | DLGC_WANTALLKEYS | (has_time ? 0 : DLGC_WANTTAB));
    Style.ClickEvents = Style.DoubleClicks = has_time;

    MeasureContent();
    layout_ = LayOutCalendar(settings_);
    SetBounds(Left(), Top(), layout_.Size.Width, layout_.Size.Height);
    PositionChildControls();
    Invalidate();
}

void TqvCustomCalendar::MeasureContent() {
    settings_.Font = Font();
    settings_.IsOffice11 = &Painter() == &Office11Painter();
    settings_.ButtonCaptions.clear();
    for (const ButtonRow& row : ButtonRows) {
        Button(row.Which).SetCaption(EditString(row.Caption));
        if (IsButtonShown(row.Which))
            settings_.ButtonCaptions << Button(row.Which).Caption();
    }

    const TqvCustomCalendarTable& calendar = GetLocaleCalendarTable();
    const MonthSheet sheet = Sheet();
    settings_.MonthNameWidth = settings_.YearWidth = 0;
    for (int step = 0; step < sheet.MonthsInYear(); ++step) {
        const QString month = GetMonthNameText(calendar.ShiftMonths(sheet.FirstDate(), step));
        const QString year = GetYearText(calendar.ShiftYears(sheet.FirstDate(), step));
        settings_.MonthNameWidth = std::max(settings_.MonthNameWidth, RunWidth(Font(), month));
        settings_.YearWidth = std::max(settings_.YearWidth, RunWidth(Font(), year));
    }

    if (!settings_.HasTime())
        return;
    MeasuringCanvas canvas;
    time_edit_->Style().SetFont(Font());
    settings_.TimeEditSize =
        time_edit_->Properties().GetEditSize(canvas, time_edit_->Style(), EditPlacement::Standalone, DateValue());
    settings_.TimeEditSize.Width += RunWidth(Font(), u"0");
}

void TqvCustomCalendar::PositionChildControls() {
    const bool has_time = settings_.HasTime();
    auto bounds = layout_.Buttons.begin();
    for (const ButtonRow& row : ButtonRows) {
        TqvButton& button = Button(row.Which);
        if (IsButtonShown(row.Which))
            button.SetBounds(*bounds++);
        button.SetVisible(IsButtonShown(row.Which));
        button.SetTabStop(has_time);
    }
    Button(TCalendarButton::Ok).SetDefault(has_time);
    if (has_time) {
        clock_->SetBounds(layout_.Clock);
        time_edit_->SetBounds(layout_.TimeEdit);
        time_edit_->SetSelStart(0);
    }
    clock_->SetVisible(has_time);
    time_edit_->SetVisible(has_time);
}

bool TqvCustomCalendar::CanResize(int& width, int& height) {
    width = layout_.Size.Width;
    height = layout_.Size.Height;
    return true;
}

TColor TqvCustomCalendar::EffectiveColor() const { return EffectiveCalendarColor(Color(), Painter()); }

void TqvCustomCalendar::Paint(TCanvas& canvas) {
    PaintCalendar(canvas, Painter(), layout_, {Sheet(), SelectedDateTime(), Today(), hot_part_, EffectiveColor()});
}

// --- the month and the day

void TqvCustomCalendar::SetFirstDate(TDateTime date) {
    if (date == NullDate || !IsValidEditDate(date) || Sheet().Contains(DateOf(date)))
        return;
    first_date_ = date;
    Invalidate();
}

TDateTime TqvCustomCalendar::GetDateAtPoint(TPoint at) const {
    const std::optional<TPoint> cell = layout_.CellAt(at);
    const MonthSheet sheet = Sheet();
    return cell && sheet.CanChoose(sheet.CellDate(cell->X, cell->Y)) ? sheet.CellDate(cell->X, cell->Y) : NullDate;
}

void TqvCustomCalendar::SetSelectDate(TDateTime date) {
    MarkDate(date);
    if (select_date_ == date)
        SetFirstDate(date);
}

void TqvCustomCalendar::MarkDate(TDateTime date) {
    if (date == select_date_ || (date != NullDate && !Sheet().CanChoose(date)))
        return;
    select_date_ = date;
    InvalidateRect(layout_.Days);
    InvalidateRect(layout_.DateTimeText);
}

TDateTime TqvCustomCalendar::SelectedDateTime() const {
    if (select_date_ == NullDate)
        return NullDate;
    return DayWithTime(DateOf(select_date_), settings_.HasTime() ? time_edit_->Time() : 0);
}

void TqvCustomCalendar::AcceptSelection() {
    OnDateTimeChanged(*this);
    if (!IsReleased())
        HidePopup(TqvEditCloseUpReason::Accept);
}

// --- the buttons and the time

void TqvCustomCalendar::ButtonClick(TCalendarButton which) {
    TDateTime date = SelectedDateTime();
    switch (which) {
        case TCalendarButton::Clear: date = NullDate; break;
        case TCalendarButton::Now: date = Now(); break;
        case TCalendarButton::Today: date = DayWithTime(Today(), settings_.HasTime() ? time_edit_->Time() : 0); break;
        case TCalendarButton::Ok: break;
    }
    time_edit_->SetTime(date);
    SetSelectDate(date);
    AcceptSelection();
}

void TqvCustomCalendar::TimeChanged() {
    clock_->SetTime(time_edit_->Time());
    InvalidateRect(layout_.DateTimeText);
}

}  // namespace kwv
