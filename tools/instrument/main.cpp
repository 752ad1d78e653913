// instrument FOLDER [PORT]: a simulated two-channel generator that is found as a port (com3) in that folder of links.
// It prints what it is told and what it answers. Ctrl+\ prints its settings, Ctrl+C ends it.
#include "platform/base/errors.h"
#include "tools/instrument/instrument_line.h"

#include <QCoreApplication>
#include <csignal>
#include <cstdio>
#include <sys/signalfd.h>
#include <unistd.h>

using namespace kwv;

namespace {

void Print(const QByteArray& text) {
    std::fputs(text.constData(), stdout);
    std::fflush(stdout);
}

int Run(const QString& folder, const QString& port) {
    // The signals come as events, so that the link leads nowhere at the end.
    sigset_t signals;
    sigemptyset(&signals);
    for (const int signal : {SIGINT, SIGTERM, SIGHUP, SIGQUIT})
        sigaddset(&signals, signal);
    sigprocmask(SIG_BLOCK, &signals, nullptr);

    InstrumentLine line;
    line.OnCommand = [](const QByteArray& command, const QByteArray& answer) {
        Print(command + (answer.isEmpty() ? "" : " -> " + answer) + '\n');
    };
    line.LinkAs(folder + u'/' + port);
    Print(port.toUtf8() + " is " + line.Device().toUtf8() + '\n');

    const int signal_file = signalfd(-1, &signals, SFD_CLOEXEC);
    QSocketNotifier notifier(signal_file, QSocketNotifier::Read);
    QObject::connect(&notifier, &QSocketNotifier::activated, [&] {
        signalfd_siginfo signal;
        if (read(signal_file, &signal, sizeof signal) == sizeof signal && signal.ssi_signo == SIGQUIT)
            Print(line.State());
        else
            QCoreApplication::quit();
    });
    return QCoreApplication::exec();
}

}  // namespace

int main(int argc, char** argv) {
    QCoreApplication application(argc, argv);
    const QStringList arguments = QCoreApplication::arguments();
    if (arguments.size() < 2) {
        std::fputs("usage: instrument FOLDER [PORT]\n", stderr);
        return 2;
    }
    try {
        return Run(arguments[1], arguments.value(2, u"com3"_s));
    } catch (const Exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
