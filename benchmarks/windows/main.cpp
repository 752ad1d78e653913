// The same text cells as a control in a window: painted and put on the screen, scrolled, and changed one by one.
#include "benchmarks/support/figures.h"
#include "benchmarks/support/text_cells.h"
#include "platform/base/change_lock.h"
#include "platform/controls/list_box.h"
#include "platform/windows/form.h"

#include <QApplication>
#include <QListWidget>

using namespace kwv;

namespace {

class TCells : public TCustomControl {
public:
    using TCustomControl::TCustomControl;

protected:
    void EraseBackground(TCanvas&) override {}
    void Paint(TCanvas& canvas) override {
        canvas.Font = TextCellFont();
        for (const SampleCell& cell : TextCells())
            if (canvas.IsVisible(cell.Bounds))
                PaintCell(canvas, cell);
    }
};

void FillAList(TForm& form) {
    constexpr int Count = 10'000;
    auto* const ours = Create<TListBox>(&form);
    ours->SetParent(&form);
    QListWidget theirs;
    theirs.show();
    const auto fill_ours = [&] {
        const Updating update(ours->Items());
        ours->Items().Clear();
        for (int i = 0; i < Count; ++i)
            ours->Items().Add(QString::number(i));
    };
    const auto fill_theirs = [&] {
        theirs.clear();
        for (int i = 0; i < Count; ++i)
            theirs.addItem(QString::number(i));
    };
    Figure("10,000 items added to a list in one update, to QListWidget", Ratio(fill_ours, fill_theirs), AtMost(1.0));
}

}  // namespace

int main(int argc, char** argv) {
    QApplication application(argc, argv);
    const auto form = MakeOwned<TForm>();
    form->SetClientSize(CellsWindow.Width, CellsWindow.Height);
    auto* const cells = Create<TCells>(form.get());
    cells->SetParent(form.get());
    cells->SetAlign(Align::Client);
    form->Show();
    QApplication::processEvents();

    QImage bare(CellsWindow.Width, CellsWindow.Height, QImage::Format_RGB32);
    const auto yardstick = [&] { PaintCellsWithQt(bare); };
    const auto all = [&] {
        cells->Invalidate();
        cells->Update();
    };
    const auto scroll = [&] {
        const int row = TextCells().front().Bounds.Height();
        cells->ScrollWindow(0, -row, cells->ClientRect());
        cells->Update();
    };
    const auto one = [&] {
        cells->InvalidateRect(TextCells()[350].Bounds);
        cells->Update();
    };
    Ratio(all, yardstick, 11);  // the first run also loads the letters
    Figure("a window of 700 text cells, painted and shown, to bare QPainter", Ratio(all, yardstick, 101), AtMost(1.5));
    Figure("  scrolled by one row", Ratio(scroll, yardstick, 101), AtMost(0.5));
    Figure("  one cell changed", Ratio(one, yardstick, 101), AtMost(0.1));
    FillAList(*form);
    return ExitCode();
}
