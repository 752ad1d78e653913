#include "library/editors/set/dates/date_edit_popup.h"

#include "library/editors/set/dates/date_edit.h"
#include "library/editors/set/dates/month_list.h"
#include "library/editors/set/dates/time_edit.h"

namespace kwv {

// --- the calendar

void TqvPopupCalendar::HidePopup(TqvEditCloseUpReason reason) {
    StopTurning();
    OnHidePopup(*this, reason);
}

void TqvPopupCalendar::KeyDown(int& key, ShiftState shift) {
    TqvCustomCalendar::KeyDown(key, shift);
    if (IsReleased())
        return;
    const bool is_list_open = MonthList().IsOpen();
    if (key == VK_TAB)
        LeaveByTab(shift);
    else if (key == VK_RETURN && !is_list_open)
        AcceptSelection();
    else if (key == VK_ESCAPE && is_list_open && !MonthList().IsYearsMode())
        MonthList().CloseUp();
    else if (key == VK_ESCAPE)
        HidePopup(TqvEditCloseUpReason::Cancel);
    else if (IsPopupToggleKey(key, shift))
        HidePopup(TqvEditCloseUpReason::Toggle);
    else
        return;
    key = 0;
}

// Beside a time, Tab stays in the popup.
void TqvPopupCalendar::LeaveByTab(ShiftState shift) {
    if (Kind() == TqvCalendarKind::DateTime)
        return edit_.PopupWindow().SelectNext(this, !shift.testFlag(Shift::Shift), true);
    if (edit_.ActiveProperties().PostPopupValueOnTab)
        OnDateTimeChanged(*this);
    int key = VK_TAB;
    if (!IsReleased())
        edit_.DoEditKeyDown(key, shift);
}

// Dragging out of the calendar takes the choice back.
void TqvPopupCalendar::MouseMove(ShiftState shift, int x, int y) {
    TqvCustomCalendar::MouseMove(shift, x, y);
    if (shift.testFlag(Shift::Left) && !ClientRect().Contains({x, y}) && !IsArrowHeld() && !MonthList().IsOpen())
        MarkDate(DateOf(edit_.GetDateValue()));
}

// --- the window

TqvPopupCalendar& TqvDateEditPopupWindow::Calendar() const {
    return *static_cast<TqvCustomDateEdit&>(Edit()).Calendar();
}

// The first Escape in the time editor takes back what was typed there.
bool TqvDateEditPopupWindow::ForwardsKeyToCalendar(int key, ShiftState shift) const {
    const TqvTimeEdit& time = Calendar().TimeEdit();
    const bool is_cancel = key == VK_ESCAPE && !Calendar().Focused() && !(time.Focused() && time.EditModified());
    return is_cancel || IsPopupToggleKey(key, shift);
}

void TqvDateEditPopupWindow::KeyDown(int& key, ShiftState shift) {
    TqvPopupEditPopupWindow::KeyDown(key, shift);
    if (key != 0 && !IsReleased() && ForwardsKeyToCalendar(key, shift))
        Calendar().KeyDown(key, shift);
}

}  // namespace kwv
