#include "library/editors/set/dates/month_list.h"

#include "library/base/geometry.h"
#include "library/data/dates/calendar_text.h"
#include "library/editors/set/dates/calendar_painting.h"
#include "library/editors/set/dates/custom_calendar.h"
#include "platform/windows/desk.h"

namespace kwv {

namespace {

constexpr int MonthsWithYears = 7;
// Milliseconds for each month, by the distance of the mouse in items.
constexpr std::array ScrollIntervals = {500, 250, 100, 50};

}  // namespace

TqvMonthListBox::TqvMonthListBox(TComponent* owner, TqvCustomCalendar& calendar)
    : TqvCustomPopupWindow(owner, calendar), calendar_(calendar) {
    Transient = true;
}

void TqvMonthListBox::Initialize() {
    TqvCustomPopupWindow::Initialize();
    TControl::Style.Opaque = true;
    TControl::Style.DoubleClicks = false;
    SetTakesFocus(false);
    SetKeepTopmost(true);
    scroll_timer_.SetEnabled(false);
    scroll_timer_.SetOnTimer([this](TPersistent&) { ScrollTimerTick(); });
}

bool TqvMonthListBox::IsYearsMode() const { return !calendar_.ArrowsForYear() || calendar_.YearsInMonthList(); }

std::optional<MonthSheet> TqvMonthListBox::MonthOf(int index) const {
    return calendar_.Sheet().Shifted(top_index_ + index);
}

// --- opening and closing

void TqvMonthListBox::InitPopup() {
    const MonthSheet sheet = calendar_.Sheet();
    item_count_ = IsYearsMode() ? MonthsWithYears : sheet.MonthsInYear();
    item_height_ = calendar_.Layout().HeaderHeight - 2;
    hot_index_ = -1;
    top_index_ = IsYearsMode() ? -MonthsWithYears / 2 : 1 - sheet.Month();
    while (IsYearsMode() && !MonthOf(0))
        ++top_index_;
    Invalidate();
}

void TqvMonthListBox::CalculateSize() {
    SetBounds(Left(), Top(), 6 * calendar_.Layout().ColumnWidth + 2, item_count_ * item_height_ + 2);
}

TPoint TqvMonthListBox::CalculatePosition() {
    const TPoint middle = calendar_.ClientToScreen(RectCenterPoint(calendar_.Layout().MonthCaption));
    const TRect work = Desk::Get().WorkArea(middle);
    return {std::max(work.Left, std::min(middle.X - Width() / 2, work.Right - Width())),
            std::max(work.Top, std::min(middle.Y - Height() / 2, work.Bottom - Height()))};
}

void TqvMonthListBox::NotifyShown() {
    if (IsYearsMode())
        SetMouseCapture(true);
    TqvCustomPopupWindow::NotifyShown();
}

void TqvMonthListBox::NotifyClosing() {
    scroll_timer_.SetEnabled(false);
    SetMouseCapture(false);
    TqvCustomPopupWindow::NotifyClosing();
}

void TqvMonthListBox::ChooseHotItem() {
    if (!IsOpen())
        return;
    const std::optional<MonthSheet> month = hot_index_ >= 0 ? MonthOf(hot_index_) : std::nullopt;
    CloseUp();
    if (month)
        calendar_.SetFirstDate(month->FirstDate());
}

// --- the mouse

void TqvMonthListBox::MouseMove(ShiftState shift, int x, int y) {
    TqvCustomPopupWindow::MouseMove(shift, x, y);
    SetHotIndex(ClientRect().Contains({x, y}) ? std::min(y / item_height_, item_count_ - 1) : -1);
    ScrollFrom({x, y});
}

void TqvMonthListBox::MouseUp(MouseButton button, ShiftState shift, int x, int y) {
    TqvCustomPopupWindow::MouseUp(button, shift, x, y);
    if (IsYearsMode())
        ChooseHotItem();
}

void TqvMonthListBox::SetHotIndex(int value) {
    if (std::exchange(hot_index_, value) != value)
        Invalidate();
}

// A timer that is set anew begins anew, so a mouse that keeps moving would never scroll.
void TqvMonthListBox::ScrollFrom(TPoint mouse) {
    if (!IsYearsMode() || !IsOpen() || (mouse.Y >= 0 && mouse.Y < Height()))
        return scroll_timer_.SetEnabled(false);
    scroll_direction_ = mouse.Y < 0 ? -1 : 1;
    const int distance = (mouse.Y < 0 ? -mouse.Y : mouse.Y - (Height() - 1)) / item_height_;
    const int interval = ScrollIntervals[std::min(std::size_t(distance), ScrollIntervals.size() - 1)];
    if (scroll_timer_.Interval() != interval)
        scroll_timer_.SetInterval(interval);
    if (!scroll_timer_.Enabled())
        scroll_timer_.SetEnabled(true);
}

void TqvMonthListBox::ScrollTimerTick() {
    top_index_ += scroll_direction_;
    Invalidate();
}

// --- painting

void TqvMonthListBox::PaintWindow(TCanvas& canvas) {
    const TColor color = calendar_.EffectiveColor();
    canvas.FillRect(ClientRect(), color);
    FrameRect(canvas, ClientRect(), clBlack);
    canvas.Font = calendar_.Font();
    for (int index = 0; index < item_count_; ++index) {
        const std::optional<MonthSheet> month = MonthOf(index);
        if (!month)
            continue;
        const TRect item = RectFromBounds(1, 1 + index * item_height_, Width() - 2, item_height_);
        if (index == hot_index_)
            canvas.FillRect(item, clWindowText);
        const TDateTime day = month->FirstDate();
        DrawCalendarCaption(canvas, item, IsYearsMode() ? GetMonthYearCaption(day) : GetMonthNameText(day),
                            index == hot_index_ ? color : clWindowText);
    }
}

}  // namespace kwv
