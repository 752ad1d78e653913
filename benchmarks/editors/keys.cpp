#include "benchmarks/editors/keys.h"

#include "benchmarks/support/figures.h"
#include "benchmarks/support/text_cells.h"
#include "platform/windows/form.h"

#include <QApplication>
#include <QKeyEvent>

namespace kwv {

namespace {

constexpr int KeyCount = 100;

void TypeInto(QWidget& window, const QString& text) {
    window.activateWindow();
    while (!window.isActiveWindow())
        QApplication::processEvents();
    QApplication::processEvents();  // the focus follows
    for (const QChar character : text) {
        for (const QEvent::Type type : {QEvent::KeyPress, QEvent::KeyRelease}) {
            QKeyEvent event(type, character.toUpper().unicode(), {}, character);
            QApplication::sendEvent(&window, &event);
        }
        QApplication::processEvents();  // paints
    }
}

}  // namespace

double TypingRatio(TqvCustomTextEdit& edit, QLineEdit& line, const QString& characters) {
    const QString text = characters.repeated(KeyCount).first(KeyCount);
    const auto form = MakeOwned<TForm>();
    edit.SetParent(form.get());
    edit.Style().SetFont(TextCellFont());
    form->SetClientSize(edit.Width(), edit.Height());
    form->Show();
    edit.SetFocus();

    line.setFont(TextCellFontOfQt());
    line.resize(edit.Width(), edit.Height());
    line.show();

    const auto ours = [&] {
        edit.SetText({});
        TypeInto(*form->Widget(), text);
    };
    const auto theirs = [&] {
        line.clear();
        TypeInto(line, text);
    };
    const double ratio = Ratio(ours, theirs, 21);
    Check(edit.Text() == text && line.text() == text, "the keys didn't arrive");
    edit.SetParent(nullptr);
    return ratio;
}

}  // namespace kwv
