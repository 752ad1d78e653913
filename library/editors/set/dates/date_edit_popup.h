// The popup of a date editor: a calendar that keys can close, in a window that hands it those keys.
#pragma once

#include "library/editors/dropdown/popup_edit.h"
#include "library/editors/set/dates/custom_calendar.h"

namespace kwv {

class TqvCustomDateEdit;

class TqvPopupCalendar : public TqvCustomCalendar {
public:
    TqvPopupCalendar(TComponent* owner, TqvCustomDateEdit& edit) : TqvCustomCalendar(owner), edit_(edit) {}

    TqvCustomDateEdit& Edit() const { return edit_; }
    Event<TPersistent& /*sender*/, TqvEditCloseUpReason> OnHidePopup;

protected:
    friend class TqvCustomDateEdit;
    friend class TqvDateEditPopupWindow;

    void HidePopup(TqvEditCloseUpReason reason) override;
    void KeyDown(int& key, ShiftState shift) override;
    void MouseMove(ShiftState shift, int x, int y) override;

private:
    void LeaveByTab(ShiftState shift);

    TqvCustomDateEdit& edit_;
};

class TqvDateEditPopupWindow : public TqvPopupEditPopupWindow {
public:
    using TqvPopupEditPopupWindow::TqvPopupEditPopupWindow;

protected:
    // Whether a key that is on its way to a child of the calendar closes the popup instead.
    virtual bool ForwardsKeyToCalendar(int key, ShiftState shift) const;
    void KeyDown(int& key, ShiftState shift) override;

private:
    TqvPopupCalendar& Calendar() const;
};

}  // namespace kwv
