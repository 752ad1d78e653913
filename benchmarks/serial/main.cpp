// Ten megabytes on a pseudo-terminal: through the port component, and by a plain loop of reads.
#include "benchmarks/support/figures.h"
#include "serial/com_port.h"

#include <QCoreApplication>
#include <latch>
#include <pty.h>
#include <termios.h>
#include <unistd.h>

using namespace kwv;

namespace {

constexpr int Bytes = 10'000'000;

class Terminal {
public:
    Terminal() {
        char name[64];
        if (openpty(&far_end_, &NearEnd, name, nullptr, nullptr) != 0)
            qFatal("There is no pseudo-terminal");
        Name = QString::fromLatin1(name);
    }
    ~Terminal() {
        close(far_end_);
        close(NearEnd);
    }

    // While the work runs.
    void Send(const std::function<void()>& work) const {
        std::thread sender([this] {
            const QByteArray bytes(1 << 16, 'x');
            for (int left = Bytes; left > 0;)
                left -= int(write(far_end_, bytes.constData(), std::min<qsizetype>(left, bytes.size())));
        });
        work();
        sender.join();
    }

    QString Name;
    int NearEnd = -1;

private:
    int far_end_ = -1;
};

void ReadByPort(const Terminal& terminal) {
    const auto port = MakeOwned<TComPort>();
    port->SetPort(terminal.Name);
    port->SetSyncMethod(smNone);
    port->SetBuffer({.InputSize = 65536});
    port->SetTriggersOnRxChar(false);
    std::latch all(Bytes);
    port->OnRxBuf = [&](TPersistent&, const char*, int count) { all.count_down(count); };
    port->Open();
    terminal.Send([&] { all.wait(); });
    port->Close();
}

void ReadPlainly(const Terminal& terminal) {
    termios settings;
    tcgetattr(terminal.NearEnd, &settings);
    cfmakeraw(&settings);
    tcsetattr(terminal.NearEnd, TCSANOW, &settings);
    terminal.Send([&] {
        char buffer[65536];
        for (int left = Bytes; left > 0;)
            left -= int(read(terminal.NearEnd, buffer, sizeof buffer));
    });
}

}  // namespace

int main(int argc, char** argv) {
    const QCoreApplication application(argc, argv);
    const Terminal terminal;
    Figure("speed of the port component, against plain reads",
           Ratio([&] { ReadPlainly(terminal); }, [&] { ReadByPort(terminal); }, 25), AtLeast(0.6));
    return ExitCode();
}
