#include "app/serial_link.h"

#include "app/communication_log.h"
#include "app/late_answers.h"
#include "platform/system/serial_device.h"
#include "platform/system/serial_ports.h"
#include "platform/values/code_page.h"

#include <QEventLoop>
#include <QThread>
#include <QTimer>
#include <map>

namespace kwv {

using namespace std::chrono_literals;

namespace {

// What earlier commands left on a line that didn't get or give all in time.
struct Remains {
    bool HalfCommand = false;
    LateAnswers Late;
};

bool Send(SerialDevice& line, Remains& remains, const QByteArray& command) {
    // An empty line ends half a command: the new one would otherwise be read as the rest of it.
    const QByteArray beginning = remains.HalfCommand ? "\n" : "";
    remains.HalfCommand = !line.Write(beginning + command, QDeadlineTimer(1s, Qt::PreciseTimer));
    return !remains.HalfCommand;
}

// What comes within a second, until a line has ended and nothing follows it while we listen on. The log gets all that
// has come so far with each part, but of a line that doesn't end only the beginning.
QByteArray Read(SerialDevice& line, std::chrono::milliseconds listen_on) {
    constexpr qsizetype LoggedBytes = 1024;
    const QDeadlineTimer second(1s, Qt::PreciseTimer);
    QDeadlineTimer until = second;
    QByteArray received;
    for (QByteArray part; !(part = line.Read(until)).isEmpty();) {
        const bool is_logged = received.size() < LoggedBytes;
        received += part;
        if (is_logged)
            WriteLog(u"rece:"_s + QString::fromLatin1(received.left(LoggedBytes).toHex().toUpper()), u"comm"_s);
        until = received.endsWith('\n') ? std::min(second, QDeadlineTimer(listen_on, Qt::PreciseTimer)) : second;
    }
    if (received.size() > LoggedBytes)
        WriteLog(u"rece:and %1 more bytes"_s.arg(received.size() - LoggedBytes), u"comm"_s);
    return received;
}

CommandResult Exchange(SerialDevice& line, Remains& remains, const QByteArray& command, bool reply_wanted) {
    if (!reply_wanted)
        return {.Delivered = Send(line, remains, command), .Reply = {}};

    remains.Late.Begin(command, LateAnswers::Clock::now());
    while (Send(line, remains, command)) {
        const auto [ask_again, answer] = remains.Late.Judge(Read(line, remains.Late.ListenOn()));
        if (answer) {
            const QString reply = FromCodePage(*answer);
            WriteLog(u"rece:"_s + reply, u"comm"_s);
            return {.Delivered = true, .Reply = reply};
        }
        if (!ask_again)
            return {.Delivered = true, .Reply = {}};
        WriteLog(u"send:"_s + FromCodePage(command.chopped(1)), u"comm"_s);
    }
    return {};
}

// On a thread of its own, which gives the port back in time also when a box that was opened meanwhile stays open: this
// call returns only after that.
template <class Work>
void RunWhileEventsGoOn(QEventLoop::ProcessEventsFlags events, Work work) {
    QEventLoop loop;
    const std::unique_ptr<QThread> thread(QThread::create(std::move(work)));
    QObject::connect(thread.get(), &QThread::finished, &loop, &QEventLoop::quit);
    thread->start();
    loop.exec(events);
    thread->wait();
}

}  // namespace

CommandResult SendCommand(int port_number, const QString& command, bool reply_wanted) {
    static std::map<QString, Remains> remains;
    CommandResult result;
    try {
        const std::optional<QByteArray> bytes = ToCodePage(command + u'\n');
        const QString device = SerialDeviceOf(port_number, PortLinks);
        std::unique_ptr<SerialDevice> line = SerialDevice::Open(device);
        // The window always paints. Clicks and keys wait for a command that only goes out.
        if (bytes && line)
            RunWhileEventsGoOn(reply_wanted ? QEventLoop::AllEvents : QEventLoop::ExcludeUserInputEvents,
                               [&, &left = remains[device]] {
                                   result = Exchange(*line, left, *bytes, reply_wanted);
                                   line.reset();
                               });
        if (!result.Delivered)
            WriteLog(u"send bad."_s, u"COMM"_s);
    } catch (const std::exception&) {
        // Callers only ask whether the command went out and what came back.
    }
    return result;
}

CommandResult SendLoggedCommand(const QString& command, bool reply_wanted, int port_number) {
    WriteLog(u"send:"_s + command, u"comm"_s);
    return SendCommand(port_number, command, reply_wanted);
}

void Delay(int milliseconds) {
    QEventLoop loop;
    QTimer::singleShot(milliseconds, Qt::PreciseTimer, &loop, &QEventLoop::quit);
    loop.exec();
}

}  // namespace kwv
