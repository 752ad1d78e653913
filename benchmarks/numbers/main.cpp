// Dates, times, amounts and numbers as 700 cells, and a calendar that is turned.
#include "benchmarks/editors/cells.h"
#include "benchmarks/support/figures.h"
#include "benchmarks/support/text_cells.h"
#include "library/editors/set/dates/date_edit_properties.h"
#include "library/editors/set/dates/time_edit_properties.h"
#include "library/editors/set/numbers/currency_edit.h"
#include "library/editors/start_up.h"
#include "library/foundation/start_up.h"
#include "platform/windows/form.h"

#include <QApplication>
#include <QCalendarWidget>

namespace kwv {

namespace {

constexpr int Runs = 101;

// --- cells

// The same value for both sides.
struct Sample {
    Variant Ours;
    QVariant Theirs;
};

Sample DateSample(int index) {
    return {DateValue{EncodeDate(2000, 1, 1) + 13 * index}, QDate(2000, 1, 1).addDays(13 * index)};
}

Sample TimeSample(int index) { return {DateValue{123.0 * index / SecondsPerDay}, QTime(0, 0).addSecs(123 * index)}; }

Sample NumberSample(int index) { return {12.25 * index, 12.25 * index}; }

// Our cells paint their buttons too. The delegate has none.
template <class Properties>
void MeasureCells(const char* name, Sample (*sample)(int index)) {
    std::vector<Variant> values;
    QVariantList items;
    for (int index = 0; index < std::ssize(TextCells()); ++index) {
        values.push_back(sample(index).Ours);
        items.push_back(sample(index).Theirs);
    }
    EditorCells cells(CellButton::None, std::make_unique<Properties>(), values);
    const DelegateCells delegate(items);
    const double ratio = PaintingRatio([&](QImage& picture) { cells.LayOutAndPaint(picture); },
                                       [&](QImage& picture) { delegate.Paint(picture, false); });
    Figure(name, ratio, AtMost(0.8));
}

// --- the calendar

void MeasureCalendar() {
    const auto form = MakeOwned<TForm>();
    auto& ours = *Create<TqvCustomCalendar>(form.get());
    ours.SetParent(form.get());
    ours.SetFirstDate(EncodeDate(2000, 1, 1));
    form->SetClientSize(ours.Width(), ours.Height());
    form->Show();
    QCalendarWidget theirs;
    theirs.setVerticalHeaderFormat(QCalendarWidget::NoVerticalHeader);
    theirs.setCurrentPage(2000, 1);
    theirs.show();
    QApplication::processEvents();

    const auto turn_ours = [&] {
        ours.SetFirstDate(ours.GetLastDate() + 1);
        QApplication::processEvents();
    };
    const auto turn_theirs = [&] {
        theirs.showNextMonth();
        QApplication::processEvents();
    };
    const double ratio = Ratio(turn_ours, turn_theirs, Runs);
    Check(ours.FirstDate() == EncodeDate(theirs.yearShown(), theirs.monthShown(), 1), "the months differ");
    Figure("a calendar turned by a month and painted, to QCalendarWidget", ratio, AtMost(0.6));
}

}  // namespace

}  // namespace kwv

int main(int argc, char** argv) {
    using namespace kwv;
    QApplication application(argc, argv);
    QApplication::setStyle(u"Fusion"_s);
    const StartUp foundation(LibraryFoundationStartUp()), editors(LibraryEditorsStartUp());
    MeasureCells<TqvDateEditProperties>("700 date cells laid out and painted, to QStyledItemDelegate", DateSample);
    MeasureCells<TqvTimeEditProperties>("  times", TimeSample);
    MeasureCells<TqvCurrencyEditProperties>("  amounts of money", NumberSample);
    MeasureCells<TqvSpinEditProperties>("  numbers with spin buttons", NumberSample);
    MeasureCalendar();
    return ExitCode();
}
