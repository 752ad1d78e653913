#include "app/termination.h"

#include <atomic>
#include <cerrno>

namespace kwv {

namespace {

std::atomic<const WakeUp*> Listener;

void Tell(int) {
    const int error = errno;
    if (const WakeUp* listener = Listener)
        listener->Call();
    errno = error;
}

}  // namespace

Termination::Termination(std::function<void()> leave) : notifier_(told_.Descriptor(), QSocketNotifier::Read) {
    QObject::connect(&notifier_, &QSocketNotifier::activated, [this, leave = std::move(leave)] {
        told_.Clear();
        leave();
    });
    Listener = &told_;
    for (const int signal : {SIGTERM, SIGINT, SIGHUP}) {
        struct sigaction former, action = {};
        sigaction(signal, nullptr, &former);
        if (former.sa_handler == SIG_IGN)
            continue;  // whoever started the program wants it to outlast this, as nohup does
        action.sa_handler = Tell;
        action.sa_flags = SA_RESTART | SA_RESETHAND;
        sigaction(signal, &action, nullptr);
        former_.push_back({signal, former});
    }
}

Termination::~Termination() {
    for (const Former& former : former_)
        sigaction(former.Signal, &former.Action, nullptr);
    Listener = nullptr;
}

}  // namespace kwv
