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

// Answers don't say whose they are, but they come in the order of the commands. So those that may be late are counted:
// - A command that gets no line within a second may still be answered in the next 30.
// - Many instruments never answer pressed keys. While nobody knows, and only keys are left, a line that comes at once
//   and alone is the answer to the question. From then on, keys count only if one is answered after all.
// - While n answers may be late, a question goes out again after each line. Of n + 1 lines the last is its answer.
// - Then only its repetitions may be answered late. They say the same, so whatever differs answers the next question.
// - That somebody is there, any line tells.
struct LateAnswer {
    QDeadlineTimer Until{30s};
    bool IsToKey = false;
};

// What earlier commands left on a line that didn't get or give all in time.
struct Remains {
    bool HalfCommand = false;
    QList<LateAnswer> Late;     // in their order
    QByteArray RepeatedAnswer;  // what all of them say; null if that isn't known
    std::optional<bool> AnswersKeys;

    bool OnlyToKeys() const { return std::ranges::all_of(Late, &LateAnswer::IsToKey); }
};

bool Send(SerialDevice& line, Remains& remains, const QByteArray& command) {
    // An empty line ends half a command: the new one would otherwise be read as the rest of it.
    const QByteArray beginning = remains.HalfCommand ? "\n" : "";
    remains.HalfCommand = !line.Write(beginning + command, QDeadlineTimer(1s, Qt::PreciseTimer));
    return !remains.HalfCommand;
}

// Adds what comes until a line has ended, and what follows it while we listen on. The log gets all that has come so far
// with each part, but of a line that doesn't end only the beginning.
void Read(SerialDevice& line, QByteArray& received, QDeadlineTimer until, QDeadlineTimer listen_on = {}) {
    constexpr qsizetype LoggedBytes = 1024;
    for (QByteArray part; !(part = line.Read(received.endsWith('\n') ? listen_on : until)).isEmpty();) {
        const bool is_logged = received.size() < LoggedBytes;
        received += part;
        if (is_logged)
            WriteLog(u"rece:"_s + QString::fromLatin1(received.left(LoggedBytes).toHex().toUpper()), u"comm"_s);
    }
    if (received.size() > LoggedBytes)
        WriteLog(u"rece:and %1 more bytes"_s.arg(received.size() - LoggedBytes), u"comm"_s);
}

CommandResult Exchange(SerialDevice& line, Remains& remains, const QByteArray& command, bool reply_wanted) {
    if (!reply_wanted)
        return {.Delivered = Send(line, remains, command), .Reply = {}};

    QList<LateAnswer>& late = remains.Late;
    late.removeIf([](const LateAnswer& answer) { return answer.Until.hasExpired(); });
    const bool is_key = !command.contains('?');
    const bool may_be_late = !late.isEmpty();
    const bool takes_any_line = is_key || command == "*IDN?\n";
    const bool only_to_keys =
        may_be_late && !takes_any_line && !remains.AnswersKeys.has_value() && remains.OnlyToKeys();
    const QByteArray repeated_answer = std::exchange(remains.RepeatedAnswer, {});
    qsizetype expected = late.size() + 1;  // lines
    for (qsizetype repetitions = 0;; ++repetitions) {
        if (repetitions > 0)
            WriteLog(u"send:"_s + FromCodePage(command.chopped(1)), u"comm"_s);
        if (!Send(line, remains, command))
            return {};
        if (!is_key || remains.AnswersKeys != false)
            late += LateAnswer{.IsToKey = is_key};

        const QDeadlineTimer at_once(200ms, Qt::PreciseTimer), second(1s, Qt::PreciseTimer);
        QByteArray received;
        if (only_to_keys && repetitions == 0) {
            Read(line, received, at_once, at_once);
            if (received.endsWith('\n') && received.count('\n') == 1) {
                remains.AnswersKeys = false;
                expected = 1;
            }
        }
        Read(line, received, second);
        if (received.contains('\n') && remains.OnlyToKeys())
            remains.AnswersKeys = true;
        const qsizetype lines = std::min(received.count('\n'), late.size());
        late.remove(takes_any_line ? late.size() - lines : 0, lines);
        if (!received.endsWith('\n'))
            return {.Delivered = true, .Reply = {}};  // half a reply could be read as a wrong number

        received.chop(1);
        if (may_be_late)
            received.remove(0, received.lastIndexOf('\n') + 1);
        expected -= lines;
        const bool is_answer = expected <= 0 || (!repeated_answer.isNull() && !repeated_answer.endsWith(received));
        if (is_answer) {
            late = late.last(std::min(repetitions, late.size()));
            remains.RepeatedAnswer = received;
        }
        if (is_answer || takes_any_line) {
            const QString reply = FromCodePage(received);
            WriteLog(u"rece:"_s + reply, u"comm"_s);
            return {.Delivered = true, .Reply = reply};
        }
    }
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
