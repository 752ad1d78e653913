#include "app/serial_link.h"

#include "app/communication_log.h"
#include "platform/system/serial_device.h"
#include "platform/system/serial_ports.h"
#include "platform/values/code_page.h"

#include <QEventLoop>
#include <QTimer>
#include <map>

namespace kwv {

using namespace std::chrono_literals;

namespace {

// What the last command left on a line that didn't get or give all in time.
struct Remains {
    bool HalfCommand = false;
    QDeadlineTimer LateAnswer;  // until then one may come
};

void DropLateAnswer(SerialDevice& line, QDeadlineTimer until) {
    while (!until.hasExpired()) {
        const QByteArray chunk = line.Read(until);
        if (chunk.isEmpty() || chunk.endsWith('\n'))
            return;
    }
}

// The log gets each byte as it comes, and of a line that doesn't end the beginning.
QByteArray ReadLine(SerialDevice& line) {
    constexpr qsizetype LoggedBytes = 1024;
    const QDeadlineTimer until(1s, Qt::PreciseTimer);
    QByteArray received, chunk;
    do {
        chunk = line.Read(until);
        if (const qsizetype room = LoggedBytes - received.size(); room > 0 && !chunk.isEmpty())
            WriteLog(u"rece:"_qs + QString::fromLatin1(chunk.left(room).toHex().toUpper()), u"comm"_qs);
        received += chunk;
    } while (!chunk.isEmpty() && !received.endsWith('\n'));
    if (received.size() > LoggedBytes)
        WriteLog(u"rece:and %1 more bytes"_qs.arg(received.size() - LoggedBytes), u"comm"_qs);
    return received;
}

QString ReadReply(SerialDevice& line) {
    QByteArray received = ReadLine(line);
    if (!received.endsWith('\n'))
        return {};  // half a reply could be read as a wrong number
    received.chop(1);
    const QString reply = FromCodePage(received);
    WriteLog(u"rece:"_qs + reply, u"comm"_qs);
    return reply;
}

CommandResult Exchange(SerialDevice& line, Remains& remains, const QByteArray& command, bool reply_wanted) {
    if (reply_wanted)
        DropLateAnswer(line, std::exchange(remains.LateAnswer, {}));

    // An empty line ends half a command: the new one would otherwise be read as the rest of it.
    const QByteArray beginning = remains.HalfCommand ? "\n" : "";
    CommandResult result;
    result.Delivered = line.Write(beginning + command, QDeadlineTimer(1s, Qt::PreciseTimer));
    remains.HalfCommand = !result.Delivered;
    if (result.Delivered && reply_wanted)
        result.Reply = ReadReply(line);
    if (reply_wanted && result.Reply.isEmpty())
        remains.LateAnswer = QDeadlineTimer(1s);
    return result;
}

}  // namespace

CommandResult SendCommand(int port_number, const QString& command, bool reply_wanted) {
    static std::map<QString, Remains> remains;
    CommandResult result;
    try {
        const std::optional<QByteArray> bytes = ToCodePage(command + u'\n');
        const QString device = SerialDeviceOf(port_number, PortLinks);
        const std::unique_ptr<SerialDevice> line = SerialDevice::Open(device);
        if (bytes && line)
            result = Exchange(*line, remains[device], *bytes, reply_wanted);
        if (!result.Delivered)
            WriteLog(u"send bad."_qs, u"COMM"_qs);
    } catch (const std::exception&) {
        // Callers only ask whether the command went out and what came back.
    }
    return result;
}

CommandResult SendLoggedCommand(const QString& command, bool reply_wanted, int port_number) {
    WriteLog(u"send:"_qs + command, u"comm"_qs);
    return SendCommand(port_number, command, reply_wanted);
}

void Delay(int milliseconds) {
    QEventLoop loop;
    QTimer::singleShot(milliseconds, Qt::PreciseTimer, &loop, &QEventLoop::quit);
    loop.exec();
}

}  // namespace kwv
