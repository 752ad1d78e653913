// What the system tells the program when somebody logs out, shuts the computer down or presses Ctrl+C.
#pragma once

#include "serial/wake_up.h"

#include <QSocketNotifier>
#include <csignal>
#include <functional>
#include <vector>

namespace kwv {

// While it stands, being told to end is an event: the program can put things in order first. A signal that comes a
// second time ends it at once.
class Termination {
public:
    explicit Termination(std::function<void()> leave);
    ~Termination();
    Termination(const Termination&) = delete;
    Termination& operator=(const Termination&) = delete;

private:
    struct Former {
        int Signal;
        struct sigaction Action;
    };
    std::vector<Former> former_;
    WakeUp told_;
    QSocketNotifier notifier_;
};

}  // namespace kwv
