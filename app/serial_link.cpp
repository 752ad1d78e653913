#include "app/serial_link.h"

#include "app/communication_log.h"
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

// Answers don't say whose they are, but they come in the order of the questions, and the instrument's name can be told
// from a value. So while an answer is missing, a value isn't asked for before a name has come that was asked for later.
constexpr char Name = 'N';
constexpr char Value = 'V';
constexpr char AskName[] = "*IDN?\n";

// What earlier commands left on a line that didn't get or give all in time.
struct Remains {
    bool HalfCommand = false;
    QByteArray Missing;       // the kinds of the answers that may still come, in their order
    QDeadlineTimer Patience;  // how long values are awaited, since not every instrument tells its name
    QByteArray KnownName;
};

// A value is one number or word. Most names have several parts, and a short one is known from an earlier answer.
char KindOf(const QByteArray& answer, const Remains& remains) {
    return answer.contains(',') || answer.trimmed().contains(' ') || answer == remains.KnownName ? Name : Value;
}

bool Send(SerialDevice& line, Remains& remains, const QByteArray& command) {
    // An empty line ends half a command: the new one would otherwise be read as the rest of it.
    const QByteArray beginning = remains.HalfCommand ? "\n" : "";
    remains.HalfCommand = !line.Write(beginning + command, QDeadlineTimer(1s, Qt::PreciseTimer));
    return !remains.HalfCommand;
}

// The log gets all that has come so far with each part, but of a line that doesn't end only the beginning.
std::optional<QByteArray> ReadLine(SerialDevice& line, QDeadlineTimer until) {
    constexpr qsizetype LoggedBytes = 1024;
    QByteArray received, chunk;
    do {
        chunk = line.Read(until);
        const bool is_logged = received.size() < LoggedBytes && !chunk.isEmpty();
        received += chunk;
        if (is_logged)
            WriteLog(u"rece:"_s + QString::fromLatin1(received.left(LoggedBytes).toHex().toUpper()), u"comm"_s);
    } while (!chunk.isEmpty() && !received.endsWith('\n'));
    if (received.size() > LoggedBytes)
        WriteLog(u"rece:and %1 more bytes"_s.arg(received.size() - LoggedBytes), u"comm"_s);
    if (!received.endsWith('\n'))
        return {};  // half a reply could be read as a wrong number
    received.chop(1);
    return received.sliced(received.lastIndexOf('\n') + 1);
}

CommandResult Ask(SerialDevice& line, Remains& remains, const QByteArray& question, std::chrono::nanoseconds time) {
    const char wanted = question == AskName ? Name : Value;
    remains.Missing += wanted;
    remains.Patience = QDeadlineTimer(30s);
    CommandResult result{.Delivered = Send(line, remains, question), .Reply = {}};

    const QDeadlineTimer until(result.Delivered ? time : 0s, Qt::PreciseTimer);
    auto answer = ReadLine(line, until);
    while (answer && KindOf(*answer, remains) != wanted && remains.Missing.contains(KindOf(*answer, remains)))
        answer = ReadLine(line, until);
    if (answer && remains.Missing == QByteArray(1, Name))  // nothing else could come
        remains.KnownName = *answer;
    if (answer)  // it may be the first one of its kind, but what was asked for before that doesn't come any more
        remains.Missing.remove(0, remains.Missing.indexOf(wanted) + 1);
    if (answer && (wanted == Name || remains.Missing.isEmpty())) {  // else it may be that to an earlier command
        result.Reply = FromCodePage(*answer);
        WriteLog(u"rece:"_s + result.Reply, u"comm"_s);
    }
    return result;
}

CommandResult Exchange(SerialDevice& line, Remains& remains, const QByteArray& command, bool reply_wanted) {
    if (!reply_wanted)
        return {.Delivered = Send(line, remains, command), .Reply = {}};
    const bool is_quiet = remains.Patience.hasExpired();
    if (is_quiet)
        remains.Missing.replace(Value, "");
    if (command.contains('?') && command != AskName && !is_quiet && !remains.Missing.isEmpty()) {
        const QDeadlineTimer until(2s, Qt::PreciseTimer);
        do {
            WriteLog(u"send:*IDN?"_s, u"comm"_s);
            if (const auto name = Ask(line, remains, AskName, until.remainingTimeAsDuration()); name.Reply.isEmpty())
                return name;
        } while (remains.Missing.contains(Value));
    }
    return Ask(line, remains, command, 1s);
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
