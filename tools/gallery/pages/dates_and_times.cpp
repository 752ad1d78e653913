// Date and time editors in every look: on a form, disabled, and as cells.
#include "library/editors/set/dates/date_edit.h"
#include "library/editors/set/dates/time_edit.h"
#include "tools/gallery/editor_column.h"
#include "tools/gallery/pages.h"

namespace kwv {
namespace {

TqvTimeEdit& AddWithFastButtons(GalleryPage& page, const char* heading, const Look& look,
                                TqvSpinEditButtonsPosition position) {
    auto& edit = AddEditor<TqvTimeEdit>(page, heading, look, DateValue{TimeOf(Now())});
    edit.Properties().SpinButtons().SetPosition(position);
    edit.Properties().SpinButtons().SetShowFastButtons(true);
    return edit;
}

}  // namespace

void ShowDatesAndTimes(GalleryPage& page) {
    const DateValue today{Today()}, now{Now()}, time{TimeOf(Now())};
    AddEditorColumn<TqvDateEdit>(page, "Date", 220, today, [](TqvDateEditProperties& properties, int sample) {
        properties.SetWeekNumbers(sample % 2 == 1);
        properties.SetYearsInMonthList(sample != 1);
        properties.SetArrowsForYear(sample != 3);
    });
    page.BeginColumn();

    AddEditorColumn<TqvTimeEdit>(page, "Time", 200, time, [](TqvTimeEditProperties& properties, int sample) {
        properties.SetUse24HourFormat(sample % 2 == 0);
        properties.Circular = true;
    });
    using enum TqvSpinEditButtonsPosition;
    AddWithFastButtons(page, "Buttons at both sides", Looks[2], HorzLeftRight);
    AddWithFastButtons(page, "Hot-flat, at the right", Looks[1], HorzRight)
        .Style()
        .SetButtonStyle(TqvEditButtonStyle::HotFlat);
    page.BeginColumn();

    AddEditorColumn<TqvDateEdit>(page, "Both", 360, now, [](TqvDateEditProperties& properties, int) {
        properties.SetKind(TqvCalendarKind::DateTime);
    });
}

}  // namespace kwv
