// Whether work grows with what is added or seen, and not with all that is there: many items, a long text or many
// controls, to fewer of them.
#include "benchmarks/growth/grids.h"
#include "benchmarks/support/figures.h"
#include "library/editors/dropdown/combo_box.h"
#include "library/editors/list_box/styled_list_box.h"
#include "library/editors/set/checks/check_list_box.h"
#include "library/editors/text/text_edit.h"
#include "library/start_up.h"
#include "platform/controls/memo.h"
#include "platform/controls/panel.h"
#include "platform/objects/released.h"
#include "platform/windows/form.h"

#include <QApplication>
#include <QKeyEvent>

using namespace kwv;

namespace {

constexpr int Many = 10;

template <class Control>
struct Shown {
    Shown() {
        Form->SetClientSize(400, 300);
        It->SetParent(Form.get());
        It->SetBounds(Form->ClientRect());
        Form->Show();
        QApplication::processEvents();
    }
    ~Shown() {
        Form.reset();
        FreeReleased();
    }
    Owned<TForm> Form = MakeOwned<TForm>();
    Control* It = Create<Control>(Form.get());
};

// One by one, on a visible form.
template <class Control, class Add>
void MeasureAdding(const char* name, Add add) {
    constexpr int Few = 5'000;
    const auto seconds = [&](int count) {
        const Shown<Control> shown;
        return SecondsOf([&] {
            for (int item = 0; item < count; ++item)
                add(*shown.It, QString::number(item));
            QApplication::processEvents();
        });
    };
    std::vector<double> ratios;
    for (int run = 0; run < 3; ++run)
        ratios.push_back(seconds(Many * Few) / Many / seconds(Few));
    Figure(name, Median(ratios), AtMost(1.5));
}

double SecondsForALetter(const QString& text, bool wrapped) {
    const Shown<TMemo> shown;
    TMemo& memo = *shown.It;
    memo.SetWordWrap(wrapped);
    memo.SetText(text);
    QWidget& window = *shown.Form->Widget();
    window.activateWindow();
    memo.SetFocus();
    memo.SetSelStart(int(text.size()) / 2);
    std::vector<double> times;
    for (int letter = 0; letter < 21; ++letter)
        times.push_back(SecondsOf([&] {
            for (const QEvent::Type type : {QEvent::KeyPress, QEvent::KeyRelease}) {
                QKeyEvent event(type, Qt::Key_X, {}, u"x"_s);
                QApplication::sendEvent(&window, &event);
            }
            QApplication::processEvents();  // paints
        }));
    Check(memo.Text().size() == text.size() + 21, "the letters didn't arrive");
    return Median(times);
}

void MeasureTyping(const char* name, const QString& text, bool wrapped) {
    const double many = SecondsForALetter(text.repeated(Many), wrapped);
    Figure(name, many / SecondsForALetter(text, wrapped), AtMost(5));
}

// A form full of editors, made one below the other while it is shown.
double SecondsForEdits(int count, Align align) {
    const Shown<TPanel> shown;
    TPanel& panel = *shown.It;
    return SecondsOf([&] {
        for (int edit = 0; edit < count; ++edit) {
            auto& made = *Create<TqvTextEdit>(&panel);
            made.SetBounds(0, edit * 40, 90, 20);
            made.SetAlign(align);
            made.SetParent(&panel);
        }
        QApplication::processEvents();
        TFont larger = panel.Font();
        larger.SetSize(12);
        panel.SetFont(larger);
        QApplication::processEvents();
    });
}

}  // namespace

int main(int argc, char** argv) {
    QApplication application(argc, argv);
    const StartUp library = StartLibrary();
    MeasureAdding<TqvComboBox>("an item added to a combo box of 50,000, to one of 5,000",
                               [](auto& combo, const QString& text) { combo.Properties().Items().Add(text); });
    MeasureAdding<TqvListBox>("  to a list box", [](auto& list, const QString& text) { list.Items().Add(text); });
    MeasureAdding<TqvCheckListBox>("  to a list of checks", [](auto& list, const QString& text) {
        list.SetEditValueFormat(TqvCheckStatesValueFormat::Indices);
        list.Items().Add(text);
    });
    const QString words = u"Amplitude and phase, 相位 and 幅度. "_s.repeated(3'000);
    MeasureTyping("a letter typed in a line of a million characters, to 100,000", words, false);
    MeasureTyping("  wrapped", words, true);
    MeasureTyping("  in 20,000 lines", u"Amplitude and phase, 相位 and 幅度. 1,234,567.89\r\n"_s.repeated(2'000),
                  false);
    GrowthFigure("800 text edits made and given a font, to 200", 200,
                 [](int count) { return SecondsForEdits(count, Align::None); });
    GrowthFigure("  aligned", 200, [](int count) { return SecondsForEdits(count, Align::Top); });
    MeasureGrids();
    return ExitCode();
}
