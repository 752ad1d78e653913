#include "benchmarks/choices/checks.h"

#include "benchmarks/support/figures.h"
#include "benchmarks/support/text_cells.h"
#include "library/editors/set/checks/check_box_view.h"
#include "library/editors/set/checks/check_list_box.h"
#include "platform/windows/form.h"

#include <QApplication>
#include <QListWidget>
#include <QStandardItemModel>
#include <QStyledItemDelegate>

namespace kwv {

namespace {

constexpr int ManyItems = 10'000;

QString CaptionOf(int index) { return u"Item %1"_s.arg(index); }
bool IsChecked(int index) { return index % 2 == 0; }

bool HasChecks(const QImage& picture) {
    const QImage cell = picture.copy(TextCells().front().Bounds.ToQt());
    for (int y = 0; y < cell.height(); ++y)
        for (int x = 0; x < cell.width(); ++x)
            if (qGray(cell.pixel(x, y)) < 100)
                return true;
    return false;
}

void MeasureCells() {
    constexpr int Runs = 51;
    const std::vector<SampleCell>& cells = TextCells();
    const int count = int(cells.size());
    QImage ours(CellsWindow.Width, CellsWindow.Height, QImage::Format_RGB32);
    ours.fill(Qt::white);
    QImage theirs = ours.copy();

    TqvCheckBoxProperties properties;
    const auto style = CreateCellStyle(properties.GetStyleClass());
    style->LookAndFeel().SetNativeStyle(false);
    style->SetColor(clWindow);
    const auto view_data = properties.CreateViewData(*style, EditPlacement::Inplace);
    std::vector<TqvCustomCheckBoxViewInfo> infos(cells.size());
    const auto paint = [&] {
        TCanvas canvas(ours);
        for (int index = 0; index < count; ++index) {
            view_data->EditValueToDrawValue(canvas, IsChecked(index), infos[index]);
            view_data->ComputeLayout(canvas, cells[index].Bounds, {}, infos[index]);
            infos[index].Paint(canvas);
        }
    };

    QStandardItemModel model(count, 1);
    for (int index = 0; index < count; ++index) {
        model.setData(model.index(index, 0), IsChecked(index) ? Qt::Checked : Qt::Unchecked, Qt::CheckStateRole);
        model.setData(model.index(index, 0), QBrush(Qt::white), Qt::BackgroundRole);
    }
    const QStyledItemDelegate delegate;
    const auto paint_with_qt = [&] {
        QPainter painter(&theirs);
        QStyleOptionViewItem option;
        option.state = QStyle::State_Enabled;
        for (int index = 0; index < count; ++index) {
            option.rect = cells[index].Bounds.ToQt();
            delegate.paint(&painter, option, model.index(index, 0));
        }
    };
    const double ratio = Ratio(paint, paint_with_qt, Runs);
    Check(HasChecks(ours) && HasChecks(theirs), "a cell has no check");
    Figure("700 check cells laid out and painted, to QStyledItemDelegate", ratio, AtMost(0.6));
}

void Fill(TqvCheckListBox& list, int count, TqvCheckStatesValueFormat format) {
    list.SetEditValueFormat(format);
    const Updating update(list.Items());
    for (int index = 0; index < count; ++index)
        list.Items().Add(CaptionOf(index));
}

void MeasureList() {
    const auto form = MakeOwned<TForm>();
    QWidget window;
    form->SetClientSize(200, 400);
    window.resize(200, 400);
    form->Show();
    window.show();
    const QString states = u"10"_s.repeated(ManyItems / 2);
    const auto ours = [&] {
        const auto list = MakeOwned<TqvCheckListBox>();
        Fill(*list, ManyItems, TqvCheckStatesValueFormat::StatesString);
        list->SetEditValue(states);
        list->SetBounds(form->ClientRect());
        list->SetParent(form.get());
        QApplication::processEvents();
        Check(list->Items()[ManyItems - 2].Checked(), "the list isn't checked");
    };
    const auto theirs = [&] {
        QListWidget list(&window);
        for (int index = 0; index < ManyItems; ++index) {
            auto* const item = new QListWidgetItem(CaptionOf(index));
            item->setCheckState(IsChecked(index) ? Qt::Checked : Qt::Unchecked);
            list.addItem(item);
        }
        list.resize(window.size());
        list.show();
        QApplication::processEvents();
    };
    Figure("10,000 check items added, checked and shown, to QListWidget", Ratio(ours, theirs), AtMost(1.0));
}

Work Decoding(TqvCheckListBox& list, int count) {
    constexpr auto Format = TqvCheckStatesValueFormat::Captions;
    Fill(list, count, Format);
    const Variant value =
        CheckStatesToEditValue(TqvCheckStates(count, TqvCheckBoxState::Checked), list.Items(), Format);
    return [&list, value] {
        TqvCheckStates states;
        Check(EditValueToCheckStates(value, list.Items(), Format, states), "the captions weren't read");
    };
}

}  // namespace

void MeasureChecks() {
    MeasureCells();
    MeasureList();
    const auto many = MakeOwned<TqvCheckListBox>(), few = MakeOwned<TqvCheckListBox>();
    Figure("decoding 10,000 captions, to 1,000", Ratio(Decoding(*many, ManyItems), Decoding(*few, ManyItems / 10), 21),
           AtMost(20));
}

}  // namespace kwv
