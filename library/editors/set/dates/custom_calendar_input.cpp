// What keys and the mouse do in a calendar.
#include "library/editors/set/dates/custom_calendar.h"
#include "library/editors/set/dates/month_list.h"
#include "platform/windows/desk.h"

namespace kwv {

namespace {

// The day to which a key leads.
std::optional<TDateTime> DayAfterKey(TDateTime day, int key, ShiftState shift) {
    const bool is_ctrl = shift.testFlag(Shift::Ctrl), toggles_popup = shift == Shift::Alt;
    switch (key) {
        case VK_PRIOR: return GetLocaleCalendarTable().ShiftMonths(day, -1);
        case VK_NEXT: return GetLocaleCalendarTable().ShiftMonths(day, 1);
        case VK_HOME: return is_ctrl ? MonthSheet(day).FirstDate() : GetWeekStart(day);
        case VK_END: return is_ctrl ? MonthSheet(day).LastDate() : GetWeekStart(day) + 6;
        case VK_LEFT: return day - 1;
        case VK_RIGHT: return day + 1;
        case VK_UP: return toggles_popup ? std::nullopt : std::optional(day - 7);
        case VK_DOWN: return toggles_popup ? std::nullopt : std::optional(day + 7);
        default: return std::nullopt;
    }
}

}  // namespace

// --- keys. Without a selection they begin at today, which looks selected.

void TqvCustomCalendar::KeyDown(int& key, ShiftState shift) {
    if (const auto day = DayAfterKey(select_date_ == NullDate ? Today() : DateOf(select_date_), key, shift))
        SetSelectDate(*day);
    TqvControl::KeyDown(key, shift);
}

// --- presses

TPoint TqvCustomCalendar::MousePosition() const { return ScreenToClient(Desk::Get().Pointer()); }

void TqvCustomCalendar::MouseDown(MouseButton button, ShiftState shift, int x, int y) {
    TqvControl::MouseDown(button, shift, x, y);
    if (button != MouseButton::Left || IsReleased())
        return;
    UpdateHotHeaderPart();
    if (const TDateTime day = GetDateAtPoint({x, y}); day != NullDate) {
        if (!shift.testFlag(Shift::Double))  // DblClick has taken its day, and may have turned the month.
            MarkDate(day);
    } else if (const std::optional<CalendarArrow> arrow = layout_.ArrowAt({x, y})) {
        ShiftDisplayedMonth(*arrow);
        arrow_timer_.SetEnabled(true);
    } else if (layout_.MonthCaption.Contains({x, y})) {
        month_list_->Popup(nullptr);
    }
}

void TqvCustomCalendar::MouseMove(ShiftState shift, int x, int y) {
    TqvControl::MouseMove(shift, x, y);
    UpdateHotHeaderPart();
    if (!shift.testFlag(Shift::Left) || IsArrowHeld() || month_list_->IsOpen())
        return;
    if (const TDateTime day = GetDateAtPoint({x, y}); day != NullDate)
        MarkDate(day);
}

void TqvCustomCalendar::MouseEnter(TControl* child) {
    TqvControl::MouseEnter(child);
    UpdateHotHeaderPart();
}

void TqvCustomCalendar::MouseLeave(TControl* child) {
    TqvControl::MouseLeave(child);
    UpdateHotHeaderPart();
}

void TqvCustomCalendar::MouseUp(MouseButton button, ShiftState shift, int x, int y) {
    TqvControl::MouseUp(button, shift, x, y);
    UpdateHotHeaderPart();
    if (button != MouseButton::Left || IsReleased() || month_list_->IsOpen())
        return;
    if (IsArrowHeld())
        arrow_timer_.SetEnabled(false);
    else if (settings_.HasTime())
        SetFirstDate(select_date_);
    else if (GetDateAtPoint({x, y}) != NullDate)
        AcceptSelection();
    else if (ClientRect().Contains({x, y}) && layout_.HeaderPartAt({x, y}) == CalendarHeaderPart::None)
        HidePopup(TqvEditCloseUpReason::Accept);
}

// The first click has selected the day. If that belongs to a neighbouring month, another one is under the mouse by now.
void TqvCustomCalendar::DblClick() {
    TqvControl::DblClick();
    if (settings_.HasTime() && !IsReleased() && GetDateAtPoint(MousePosition()) != NullDate)
        AcceptSelection();
}

// --- turning the months

void TqvCustomCalendar::ShiftDisplayedMonth(CalendarArrow arrow) {
    const TqvCustomCalendarTable& calendar = GetLocaleCalendarTable();
    const int step = arrow == CalendarArrow::NextMonth || arrow == CalendarArrow::NextYear ? 1 : -1;
    SetFirstDate(arrow <= CalendarArrow::NextMonth ? calendar.ShiftMonths(FirstDate(), step)
                                                   : calendar.ShiftYears(FirstDate(), step));
}

// Without the capture no release would come to end it.
void TqvCustomCalendar::ArrowTimerTick() {
    if (!MouseCapture())
        arrow_timer_.SetEnabled(false);
    else if (const std::optional<CalendarArrow> arrow = layout_.ArrowAt(MousePosition()))
        ShiftDisplayedMonth(*arrow);
}

void TqvCustomCalendar::StopTurning() {
    arrow_timer_.SetEnabled(false);
    if (month_list_)  // none yet when the creation has failed
        month_list_->CloseUp();
}

bool TqvCustomCalendar::DoMouseWheel(ShiftState shift, int delta, TPoint screen) {
    if (TqvControl::DoMouseWheel(shift, delta, screen))
        return true;
    const CalendarHeaderPart part = layout_.HeaderPartAt(ScreenToClient(screen));
    if (part == CalendarHeaderPart::None || month_list_->IsOpen())
        return false;
    using enum CalendarArrow;
    if (part == CalendarHeaderPart::Month)
        ShiftDisplayedMonth(delta > 0 ? PreviousMonth : NextMonth);
    else
        ShiftDisplayedMonth(delta > 0 ? PreviousYear : NextYear);
    return true;
}

// --- the caption under the mouse

void TqvCustomCalendar::UpdateHotHeaderPart() {
    const Desk& desk = Desk::Get();
    const bool can_be_hot = !month_list_->IsOpen() && !MouseCapture() && desk.WindowAt(desk.Pointer()) == this;
    SetHotHeaderPart(can_be_hot ? layout_.HeaderPartAt(MousePosition()) : CalendarHeaderPart::None);
}

void TqvCustomCalendar::SetHotHeaderPart(CalendarHeaderPart part) {
    if (std::exchange(hot_part_, part) != part)
        InvalidateRect(layout_.Header);
}

}  // namespace kwv
