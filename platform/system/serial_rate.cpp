// Alone in its file because the system's header for such rates and termios.h exclude each other.
#include <asm/termbits.h>
#include <cerrno>
#include <cstdlib>
#include <sys/ioctl.h>

namespace kwv {

bool SetUnusualRate(int line, int rate) {
    termios2 terminal;
    if (ioctl(line, TCGETS2, &terminal) != 0)
        return false;
    terminal.c_cflag = (terminal.c_cflag & ~tcflag_t(CBAUD)) | BOTHER;
    terminal.c_ispeed = terminal.c_ospeed = speed_t(rate);
    if (ioctl(line, TCSETS2, &terminal) != 0 || ioctl(line, TCGETS2, &terminal) != 0)
        return false;
    // A driver takes the nearest rate that it has, and says nothing. Up to 3 percent the line still works.
    if (std::abs(int(terminal.c_ospeed) - rate) <= rate / 33)
        return true;
    errno = EINVAL;
    return false;
}

}  // namespace kwv
