// The list that drops from the month caption of a calendar. It has two modes:
//  - Seven months around the shown one, with their years. It holds the mouse from the press that opened it, scrolls
//    while the mouse is above or below it, and the release chooses.
//  - The months of the shown year. It stays open until one is clicked.
#pragma once

#include "library/editors/set/dates/month_sheet.h"
#include "library/foundation/popups/custom_popup_window.h"
#include "platform/windows/timer.h"

namespace kwv {

class TqvCustomCalendar;

class TqvMonthListBox : public TqvCustomPopupWindow {
public:
    TqvMonthListBox(TComponent* owner, TqvCustomCalendar& calendar);

    bool IsYearsMode() const;
    int ItemCount() const { return item_count_; }
    int ItemHeight() const { return item_height_; }
    // How many months the first item lies behind the one that the calendar shows.
    int TopIndex() const { return top_index_; }
    // −1: none.
    int HotIndex() const { return hot_index_; }

    void CalculateSize() override;
    TPoint CalculatePosition() override;

protected:
    void Initialize() override;
    void InitPopup() override;
    void NotifyShown() override;
    void NotifyClosing() override;
    void PaintWindow(TCanvas& canvas) override;
    void MouseMove(ShiftState shift, int x, int y) override;
    void MouseUp(MouseButton button, ShiftState shift, int x, int y) override;
    void DoClick() override { ChooseHotItem(); }

private:
    // Nothing beyond the calendar's ends.
    std::optional<MonthSheet> MonthOf(int index) const;
    void SetHotIndex(int value);
    void ScrollFrom(TPoint mouse);
    void ScrollTimerTick();
    void ChooseHotItem();

    TqvCustomCalendar& calendar_;
    int item_count_ = 0, item_height_ = 1;
    int top_index_ = 0, hot_index_ = -1;
    int scroll_direction_ = 1;
    TTimer scroll_timer_{this};
};

}  // namespace kwv
