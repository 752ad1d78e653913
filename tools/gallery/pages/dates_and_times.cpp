// Date and time editors in every look: on a form, disabled, and as cells.
#include "library/editors/set/dates/date_edit.h"
#include "library/editors/set/dates/time_edit.h"
#include "tools/gallery/cell_row.h"
#include "tools/gallery/looks.h"
#include "tools/gallery/pages.h"

namespace kwv {
namespace {

constexpr int Width = 190;

template <class Edit>
Edit& AddEditor(GalleryPage& page, const std::string& heading, const Look& look, TDateTime value) {
    auto& edit = page.Add<Edit>(heading.c_str(), Width, 21);
    SetLook(edit.Style().LookAndFeel(), look);
    edit.SetEditValue(DateValue{value});
    return edit;
}

// An editor in each look, a disabled one, and two cells. `prepare` gets the properties and the number of the sample.
template <class Edit, class Prepare>
void AddColumn(GalleryPage& page, const std::string& title, int row_width, TDateTime value, Prepare prepare) {
    int sample = 0;
    for (const Look& look : Looks)
        prepare(AddEditor<Edit>(page, title + ", " + look.Name, look, value).Properties(), sample++);
    auto& disabled = AddEditor<Edit>(page, "Disabled", Looks[2], value);
    prepare(disabled.Properties(), 0);
    disabled.SetEnabled(false);

    auto& row = page.Add<TCellRow>("In cells", row_width, 20);
    prepare(row.Use<std::remove_reference_t<decltype(disabled.Properties())>>(), 0);
    row.SetValues({DateValue{value}, Variant::Null()});
}

TqvTimeEdit& AddWithFastButtons(GalleryPage& page, const char* heading, const Look& look,
                                TqvSpinEditButtonsPosition position) {
    auto& edit = AddEditor<TqvTimeEdit>(page, heading, look, TimeOf(Now()));
    edit.Properties().SpinButtons().SetPosition(position);
    edit.Properties().SpinButtons().SetShowFastButtons(true);
    return edit;
}

}  // namespace

void ShowDatesAndTimes(GalleryPage& page) {
    AddColumn<TqvDateEdit>(page, "Date", 220, Today(), [](TqvDateEditProperties& properties, int sample) {
        properties.SetWeekNumbers(sample % 2 == 1);
        properties.SetYearsInMonthList(sample != 1);
        properties.SetArrowsForYear(sample != 3);
    });
    page.BeginColumn();

    AddColumn<TqvTimeEdit>(page, "Time", 200, TimeOf(Now()), [](TqvTimeEditProperties& properties, int sample) {
        properties.SetUse24HourFormat(sample % 2 == 0);
        properties.Circular = true;
    });
    using enum TqvSpinEditButtonsPosition;
    AddWithFastButtons(page, "Buttons at both sides", Looks[2], HorzLeftRight);
    AddWithFastButtons(page, "Hot-flat, at the right", Looks[1], HorzRight)
        .Style()
        .SetButtonStyle(TqvEditButtonStyle::HotFlat);
    page.BeginColumn();

    AddColumn<TqvDateEdit>(page, "Both", 360, Now(), [](TqvDateEditProperties& properties, int) {
        properties.SetKind(TqvCalendarKind::DateTime);
    });
}

}  // namespace kwv
