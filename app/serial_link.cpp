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

// What the last command left on a line that didn't get or give all in time.
struct Remains {
    bool HalfCommand = false;
    std::optional<QDeadlineTimer> LateAnswer;  // is still to come, and the next question waits for it until then
};

// Whether it has come.
bool DropLateAnswer(SerialDevice& line, QDeadlineTimer until) {
    QByteArray chunk;
    do
        chunk = line.Read(until);
    while (!chunk.isEmpty() && !chunk.endsWith('\n'));
    return !chunk.isEmpty();
}

// The log gets each byte as it comes, and of a line that doesn't end the beginning.
QByteArray ReadLine(SerialDevice& line, std::chrono::milliseconds time) {
    constexpr qsizetype LoggedBytes = 1024;
    const QDeadlineTimer until(time, Qt::PreciseTimer);
    QByteArray received, chunk;
    do {
        chunk = line.Read(until);
        if (const qsizetype room = LoggedBytes - received.size(); room > 0 && !chunk.isEmpty())
            WriteLog(u"rece:"_s + QString::fromLatin1(chunk.left(room).toHex().toUpper()), u"comm"_s);
        received += chunk;
    } while (!chunk.isEmpty() && !received.endsWith('\n'));
    if (received.size() > LoggedBytes)
        WriteLog(u"rece:and %1 more bytes"_s.arg(received.size() - LoggedBytes), u"comm"_s);
    return received;
}

QString ReadReply(SerialDevice& line, bool is_late_one_missing) {
    QByteArray received = ReadLine(line, 1s);
    // An instrument that was busy answers all that it was asked in one go, and the last question last.
    for (QByteArray next = received; is_late_one_missing && next.endsWith('\n'); next = ReadLine(line, 100ms))
        received = next;
    if (!received.endsWith('\n'))
        return {};  // half a reply could be read as a wrong number
    received.chop(1);
    received.remove(0, received.lastIndexOf('\n') + 1);
    const QString reply = FromCodePage(received);
    WriteLog(u"rece:"_s + reply, u"comm"_s);
    return reply;
}

// Answers don't say whose they are. While an earlier one is missing, only that counts which comes a second time.
QString Confirmed(SerialDevice& line, const QByteArray& question, const QString& reply) {
    const bool is_asked = line.Write(question, QDeadlineTimer(1s, Qt::PreciseTimer));
    return is_asked && ReadReply(line, false) == reply ? reply : QString();
}

CommandResult Exchange(SerialDevice& line, Remains& remains, const QByteArray& command, bool reply_wanted) {
    const auto late_answer = reply_wanted ? std::exchange(remains.LateAnswer, {}) : std::nullopt;
    const bool is_late_one_missing = late_answer && !DropLateAnswer(line, *late_answer);

    // An empty line ends half a command: the new one would otherwise be read as the rest of it.
    const QByteArray beginning = remains.HalfCommand ? "\n" : "";
    CommandResult result;
    result.Delivered = line.Write(beginning + command, QDeadlineTimer(1s, Qt::PreciseTimer));
    remains.HalfCommand = !result.Delivered;
    if (result.Delivered && reply_wanted)
        result.Reply = ReadReply(line, is_late_one_missing);
    if (is_late_one_missing && !result.Reply.isEmpty() && command.contains('?'))
        result.Reply = Confirmed(line, command, result.Reply);
    if (reply_wanted && result.Reply.isEmpty())
        remains.LateAnswer = QDeadlineTimer(1s);
    return result;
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
