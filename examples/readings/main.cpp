// What an instrument sends over a serial port, line by line in a table, in colours for a dark room. The port is the
// program's argument. Without one it listens to an instrument that is made up.
#include "examples/show.h"
#include "library/foundation/look/look_and_feel.h"
#include "library/grid/columns/column.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/options/options_view.h"
#include "library/grid/table/table_view.h"
#include "library/start_up.h"
#include "platform/values/colors.h"
#include "serial/com_port.h"

#include <QApplication>
#include <QPalette>
#include <QTime>
#include <QTimer>
#include <cstdio>
#include <cstdlib>
#include <fcntl.h>

using namespace kwv;

// The far end of a line whose near end is a port.
int MakeUpInstrument() {
    const int line = posix_openpt(O_RDWR | O_NOCTTY);
    if (line < 0 || grantpt(line) != 0 || unlockpt(line) != 0)
        throw Exception("No instrument can be made up");
    return line;
}

// The library has a table of colours in place of a palette.
void TakeColorsOf(const QPalette& palette) {
    SystemColorTable colors = SystemColors();
    const auto take = [&](TColor color, QPalette::ColorRole role) {
        const QColor below = palette.color(QPalette::Window), taken = palette.color(role);
        const auto mix = [&](int under, int over) { return under + (over - under) * taken.alpha() / 255; };
        colors[color & 0xFF] =
            Rgb(mix(below.red(), taken.red()), mix(below.green(), taken.green()), mix(below.blue(), taken.blue()));
    };
    take(clWindow, QPalette::Base);
    take(clWindowText, QPalette::Text);
    take(clBtnFace, QPalette::Window);
    take(clBtnText, QPalette::WindowText);
    take(clBtnShadow, QPalette::PlaceholderText);  // frames, and what lies below texts in clBtnFace
    take(clBtnHighlight, QPalette::Light);
    take(clHighlight, QPalette::Highlight);
    take(clHighlightText, QPalette::HighlightedText);
    take(clGrayText, QPalette::PlaceholderText);
    SetSystemColors(colors);
}

int main(int argc, char** argv) {
    QApplication application(argc, argv);
    application.setPalette(QColor(45, 45, 48));
    const StartUp library = StartLibrary();
    TakeColorsOf(application.palette());
    RootLookAndFeel()->SetNativeStyle(false);  // its headers and buttons are always light

    const auto form = MakeOwned<TForm>();
    form->SetCaption("Readings");
    form->SetClientSize(300, 200);
    auto* const grid = Create<TqvGridControl>(form.get());
    grid->SetParent(form.get());
    grid->SetAlign(Align::Client);
    auto& view = grid->CreateView<TqvGridTableView>();
    grid->Levels().Add().SetGridView(&view);
    view.OptionsView().SetColumnAutoWidth(true);
    view.OptionsView().SetGroupByBox(false);
    TqvGridColumn &time = view.CreateColumn(), &reading = view.CreateColumn();
    time.SetCaption("Time");
    reading.SetCaption("Reading");

    QByteArray received;
    const auto add_readings = [&](auto&, const char* bytes, int count) {
        received.append(bytes, count);
        auto& data = view.DataController();
        const Updating update(data);
        for (qsizetype end = received.indexOf('\n'); end >= 0; end = received.indexOf('\n')) {
            const int record = data.AppendNewRecord();
            data.SetValue(record, time.Index(), QTime::currentTime().toString());
            data.SetValue(record, reading.Index(), QString(received.first(end)));
            received.remove(0, end + 1);
        }
    };
    const auto port = MakeOwned<TComPort>();
    port->SetTriggersOnRxChar(false);
    port->OnRxBuf = add_readings;
    port->OnError = [&](auto&, TComErrors errors) {
        if (errors.testFlag(ceIO))
            port->Close();  // it has been pulled out
    };
    const QString name = application.arguments().value(1);
    QTimer instrument;
    const auto listen = [&] {
        if (!name.isEmpty() && !name.startsWith('-')) {
            port->SetPort(name);
            return port->Open();
        }
        const int line = MakeUpInstrument();
        port->SetPort(ptsname(line));
        port->Open();
        QObject::connect(&instrument, &QTimer::timeout, [line] { dprintf(line, "%.1f\n", 21 + rand() % 10 / 10.0); });
        instrument.start(1000);
    };
    return Guarded(listen) ? Show(*form) : 1;
}
