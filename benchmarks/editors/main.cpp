// Text editors through their public classes: as 700 cells, under the keys, and 500 of them on a form.
#include "benchmarks/editors/cells.h"
#include "benchmarks/editors/combo_box.h"
#include "benchmarks/editors/keys.h"
#include "benchmarks/editors/masks.h"
#include "benchmarks/support/figures.h"
#include "benchmarks/support/text_cells.h"
#include "library/editors/start_up.h"
#include "library/editors/text/text_edit.h"
#include "library/foundation/containers/inner_control.h"
#include "library/foundation/start_up.h"
#include "platform/windows/form.h"

#include <QApplication>

namespace kwv {

namespace {

constexpr int Runs = 101;

// --- cells

void MeasureCells() {
    EditorCells plain(CellButton::None), flat(CellButton::UltraFlat), native(CellButton::Native);
    const DelegateCells items;
    const auto all_of = [](EditorCells& cells) { return [&cells](QImage& picture) { cells.LayOutAndPaint(picture); }; };
    const auto again = [&](QImage& picture) { plain.PaintAgain(picture); };
    const auto delegate = [&](QImage& picture) { items.Paint(picture, false); };
    const auto with_button = [&](QImage& picture) { items.Paint(picture, true); };

    Figure("700 text cells laid out and painted, to bare QPainter", PaintingRatio(all_of(plain), PaintCellsWithQt),
           AtMost(2.5));
    Figure("  to QStyledItemDelegate", PaintingRatio(all_of(plain), delegate), AtMost(0.65));
    Figure("  painted again, to bare QPainter", PaintingRatio(again, PaintCellsWithQt), AtMost(1.6));
    Figure("  with an UltraFlat button, to the delegate", PaintingRatio(all_of(flat), with_button), AtMost(0.8));
    Figure("  with a native button, to the delegate", PaintingRatio(all_of(native), with_button), AtMost(0.8));

    int ours = 0, theirs = 0;
    const double ratio = Ratio([&] { ours = plain.Measure(); }, [&] { theirs = items.Measure(); }, Runs);
    Check(std::abs(ours - theirs) < theirs / 5, "the widths differ");
    Figure("content size of 700 values, to the delegate's sizeHint", ratio, AtMost(0.7));
}

// --- keys

void MeasureKeys() {
    QLineEdit line;
    Figure("100 keys, each painted, to QLineEdit",
           TypingRatio(*MakeOwned<TqvTextEdit>(), line, u"abcdefghijklmnopqrstuvwxyz"_s), AtMost(1.0));
}

// --- memory

// The least that a framed edit can be.
class TBareContainer : public TqvContainer {
public:
    using TqvContainer::TqvContainer;
    void SetText(const QString& value) override { InnerControl()->SetText(value); }

protected:
    void Initialize() override {
        TqvContainer::Initialize();
        CreateInnerControl<TqvInnerControl<TCustomEdit>>();
    }
};

template <class Control>
double MemoryOfShown(int count) {
    constexpr int Columns = 10, Width = 121, Height = 22;
    const auto form = MakeOwned<TForm>();
    form->SetClientSize(Columns * Width, count / Columns * Height);
    form->Show();
    QApplication::processEvents();
    return MemoryOf([&] {
        for (int index = 0; index < count; ++index) {
            auto* const control = Create<Control>(form.get());
            control->SetParent(form.get());
            control->SetBounds(index % Columns * Width, index / Columns * Height, Width, Height);
            control->SetText(u"Text %1"_s.arg(index));
        }
        QApplication::processEvents();
        return count;
    });
}

void MeasureMemory() {
    Figure("memory of 500 shown text editors, to bare containers",
           MemoryOfShown<TqvTextEdit>(500) / MemoryOfShown<TBareContainer>(500), AtMost(1.3));
}

}  // namespace

}  // namespace kwv

int main(int argc, char** argv) {
    using namespace kwv;
    QApplication application(argc, argv);
    QApplication::setStyle(u"Fusion"_s);
    const StartUp foundation(LibraryFoundationStartUp()), editors(LibraryEditorsStartUp());
    MeasureCells();
    MeasureKeys();
    MeasureMemory();
    MeasureMasks();
    MeasureComboBox();
    return ExitCode();
}
