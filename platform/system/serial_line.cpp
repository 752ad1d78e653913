#include "platform/system/serial_line.h"

#include <QFile>
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace kwv {

int OpenAlone(const QString& device) {
    const int line = open(QFile::encodeName(device).constData(), O_RDWR | O_NOCTTY | O_NONBLOCK | O_CLOEXEC);
    if (line < 0 || flock(line, LOCK_EX | LOCK_NB) == 0)
        return line;
    const int reason = errno;
    close(line);
    errno = reason;
    return -1;
}

bool SetUpLine(int line, const LineSettings& settings) {
    termios terminal;
    if (tcgetattr(line, &terminal) != 0)
        return false;
    cfmakeraw(&terminal);
    terminal.c_iflag = settings.Input;
    terminal.c_cflag &= ~tcflag_t(CSIZE | CSTOPB | PARENB | PARODD | CMSPAR | CRTSCTS);
    terminal.c_cflag |= settings.Control | CLOCAL | CREAD;
    terminal.c_cc[VSTART] = settings.Xon;
    terminal.c_cc[VSTOP] = settings.Xoff;
    const bool is_usual = cfsetspeed(&terminal, speed_t(settings.Rate)) == 0;
    // EINVAL: the driver keeps none of the changes. It comes when a device is asked twice for what it does without, as
    // a pseudo terminal does without parity.
    const bool is_set = tcsetattr(line, TCSANOW, &terminal) == 0 || errno == EINVAL;
    return is_set && (is_usual || SetUnusualRate(line, settings.Rate));
}

}  // namespace kwv
