// Wakes a thread that waits for descriptors.
#pragma once

#include "serial/port_error.h"

#include <sys/eventfd.h>
#include <unistd.h>

namespace kwv {

class WakeUp {
public:
    WakeUp() : descriptor_(eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK)) {
        if (descriptor_ < 0)
            throw EComPort(OpenFailed, errno);
    }
    ~WakeUp() { close(descriptor_); }
    WakeUp(const WakeUp&) = delete;
    WakeUp& operator=(const WakeUp&) = delete;

    int Descriptor() const { return descriptor_; }  // readable from Call to Clear
    void Call() const { eventfd_write(descriptor_, 1); }
    void Clear() const {
        eventfd_t calls = 0;
        eventfd_read(descriptor_, &calls);
    }

private:
    const int descriptor_;
};

}  // namespace kwv
