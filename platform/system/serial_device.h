// One opened serial line: 115200 baud, 8 data bits, no parity, one stop bit. Nobody else can open it meanwhile. Its
// operations block, so a program with windows calls them from another thread.
#pragma once

#include <QByteArray>
#include <QDeadlineTimer>
#include <QString>
#include <memory>

namespace kwv {

class SerialDevice {
public:
    // Nothing when the device is missing, held by someone or no serial line. What came in earlier is dropped.
    static std::unique_ptr<SerialDevice> Open(const QString& device);
    ~SerialDevice();
    SerialDevice(const SerialDevice&) = delete;
    SerialDevice& operator=(const SerialDevice&) = delete;

    // False when the line didn't take all bytes in time.
    bool Write(const QByteArray& bytes, QDeadlineTimer until);

    // What has come in, or the next bytes to come. Nothing: the time is over, or the device is gone.
    QByteArray Read(QDeadlineTimer until);

private:
    explicit SerialDevice(int line) : line_(line) {}
    bool SetUp();

    int line_;
};

}  // namespace kwv
