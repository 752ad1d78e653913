#include "benchmarks/grid/tables.h"

#include "benchmarks/support/text_cells.h"
#include "library/grid/columns/column.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/options/options_view.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/view/site.h"
#include "platform/objects/released.h"

#include <QApplication>
#include <QHeaderView>
#include <QKeyEvent>

namespace kwv {

namespace {

constexpr TSize Cell = {100, 18};

bool IsText(int item) { return item % 2 == 1; }

int Scattered(int record, int item) {
    std::uint64_t bits = (std::uint64_t(record) * ItemsOfRecord + std::uint64_t(item) + 1) * 0x9E3779B97F4A7C15;
    bits = (bits ^ bits >> 31) * 0xBF58476D1CE4E5B9;
    return int(bits >> 34);
}

int NumberOf(int record, int item) {
    return item == GroupItem ? record % GroupCount * 7919 % GroupCount : Scattered(record, item) % 10'000'000;
}

std::vector<QString> MakeWords(int count, int seed) {
    std::vector<QString> words;
    for (int index = 0; index < count; ++index) {
        int letters = Scattered(index, seed);
        QString word(QChar(u'A' + letters % 26));
        while ((letters /= 26) > 0)
            word += QChar(u'a' + letters % 26);
        words.push_back(word);
    }
    return words;
}

class Reader : public TqvValueDefReader {
public:
    Variant ProvideValue(const TqvValueDef& def) override {
        const int item = def.Link->Index();
        record_ += def.Index() == 0;
        return IsText(item) ? Variant::Text(TextOf(record_, item)) : Variant(NumberOf(record_, item));
    }

private:
    int record_ = -1;
};

}  // namespace

const QString& TextOf(int record, int item) {
    static const std::vector<QString> names = MakeWords(ManyRecords, NameItem), words = MakeWords(1000, 0);
    return item == NameItem ? names[std::size_t(record)] : words[std::size_t(Scattered(record, item)) % words.size()];
}

void Settle() {
    QApplication::processEvents();
    QApplication::processEvents();
}

// --- ours

Owned<TqvGridTableView> MakeView(int record_count) {
    auto view = MakeOwned<TqvGridTableView>();
    const Updating update(*view);
    view->OptionsView().SetGroupByBox(false);
    for (int item = 0; item < ItemsOfRecord; ++item) {
        TqvGridColumn& column = view->CreateColumn();
        column.SetCaption(QString::number(item + 1));
        column.SetWidth(Cell.Width);
        column.DataBinding().SetValueTypeClass(IsText(item) ? &TqvStringValueType : &TqvIntegerValueType);
    }
    Reader reader;
    view->DataController().LoadRecords(record_count, reader);
    return view;
}

OurWindow::OurWindow(TqvGridTableView& view) : view_(view) {
    form_->SetFont(TextCellFont());
    form_->SetClientSize(CellsWindow.Width, CellsWindow.Height);
    auto* const grid = Create<TqvGridControl>(form_.get());
    grid->SetAlign(Align::Client);
    grid->SetParent(form_.get());
    grid->Levels().Add().SetGridView(&view);
    view.OptionsView().SetDataRowHeight(Cell.Height);
    view.Controller().SetFocusedRowIndex(0);
    form_->Show();
    Settle();
}

// A view that stays on its grid ends with it.
OurWindow::~OurWindow() {
    view_.Level()->SetGridView(nullptr);
    view_.SetControl(nullptr);
    form_.reset();
    FreeReleased();
}

void OurWindow::Repaint() {
    view_.Site().Invalidate();
    view_.Site().Update();
}

void OurWindow::Key(int key, ShiftState shift) {
    view_.Site().Perform({.Msg = WM_KEYDOWN, .WParam = key, .Shift = shift});
    Settle();
}

void OurWindow::PageDown() {
    if (!view_.Controller().CanScrollInDirection(ScrollDirection::Down))
        view_.Controller().FocusFirstRecord();
    Key(VK_NEXT);
}

void OurWindow::ScrollBy(ScrollBarKind kind, ScrollCode code, int position) {
    TqvScrollBar& bar = *view_.Site().ScrollBar(kind);
    bar.OnScroll(bar, code, position);
    Settle();
}

void OurWindow::ClickHeader(int item) {
    const QPoint at(item * Cell.Width + Cell.Width / 3, Cell.Height / 2);
    QWidget& surface = *form_->Widget();
    static quint64 milliseconds = 0;
    milliseconds += 10'000;  // so that two clicks make no double click
    for (const auto type : {QEvent::MouseButtonPress, QEvent::MouseButtonRelease}) {
        const Qt::MouseButtons held = type == QEvent::MouseButtonPress ? Qt::LeftButton : Qt::NoButton;
        QMouseEvent event(type, at, surface.mapToGlobal(at), Qt::LeftButton, held, {});
        event.setTimestamp(milliseconds);
        QApplication::sendEvent(&surface, &event);
    }
    Settle();
}

// --- Qt's

QVariant TheirModel::data(const QModelIndex& index, int role) const {
    if (role != Qt::DisplayRole)
        return {};
    ++ValuesAsked;
    const int record = index.row(), item = index.column();
    return IsText(item) ? QVariant(TextOf(record, item)) : QVariant(NumberOf(record, item));
}

TheirWindow::TheirWindow(QAbstractItemModel& model) {
    setFont(TextCellFontOfQt());
    setWordWrap(false);
    setHorizontalScrollMode(ScrollPerPixel);
    verticalHeader()->hide();
    verticalHeader()->setMinimumSectionSize(Cell.Height);
    verticalHeader()->setDefaultSectionSize(Cell.Height);
    horizontalHeader()->setDefaultSectionSize(Cell.Width);
    setModel(&model);
    setCurrentIndex(model.index(0, 0));
    resize(CellsWindow.Width, CellsWindow.Height);
    show();
    Settle();
}

// Repainting the view itself would leave out its opaque children, and so the cells.
void TheirWindow::Repaint() {
    horizontalHeader()->viewport()->update();
    viewport()->repaint();
}

void TheirWindow::Key(Qt::Key key) {
    QKeyEvent press(QEvent::KeyPress, key, {});
    QApplication::sendEvent(this, &press);
    Settle();
}

}  // namespace kwv
