#include "app/serial_link.h"

#include "app/communication_log.h"
#include "app/globals.h"
#include "platform/system/serial_device.h"
#include "platform/system/serial_ports.h"
#include "platform/values/code_page.h"

#include <QEventLoop>
#include <QTimer>

namespace kwv {

using namespace std::chrono_literals;

namespace {

QString ReadReply(SerialDevice& line) {
    const QDeadlineTimer until(1s, Qt::PreciseTimer);
    QByteArray received;
    while (!received.endsWith('\n')) {
        const QByteArray chunk = line.Read(until);
        if (chunk.isEmpty())
            return {};  // half a reply could be read as a wrong number
        received += chunk;
        WriteLog(u"rece:"_qs + QString::fromLatin1(received.toHex().toUpper()), u"comm"_qs);
    }
    received.chop(1);
    const QString reply = FromCodePage(received);
    WriteLog(u"rece:"_qs + reply, u"comm"_qs);
    return reply;
}

}  // namespace

CommandResult SendCommand(int port_number, const QString& command, bool reply_wanted) {
    CommandResult result;
    try {
        const std::optional<QByteArray> bytes = ToCodePage(command + u'\n');
        const std::unique_ptr<SerialDevice> line = SerialDevice::Open(SerialDeviceOf(port_number, PortLinks));
        result.Delivered = bytes && line && line->Write(*bytes, QDeadlineTimer(1s, Qt::PreciseTimer));
        if (!result.Delivered)
            WriteLog(u"send bad."_qs, u"COMM"_qs);
        else if (reply_wanted)
            result.Reply = ReadReply(*line);
    } catch (const std::exception&) {
        // Callers only ask whether the command went out and what came back.
    }
    return result;
}

CommandResult SendLoggedCommand(const QString& command, bool reply_wanted) {
    WriteLog(u"send:"_qs + command, u"comm"_qs);
    return SendCommand(UserInfo.PortNumber, command, reply_wanted);
}

void Delay(int milliseconds) {
    QEventLoop loop;
    QTimer::singleShot(milliseconds, Qt::PreciseTimer, &loop, &QEventLoop::quit);
    loop.exec();
}

}  // namespace kwv
