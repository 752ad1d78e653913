// Work that has to be followed by other work even when it throws, where that other work may throw as well.
#pragma once

#include "platform/base/guard.h"
#include "platform/base/weak_link.h"

#include <exception>

namespace kwv {

// When both throw, the first exception goes on and the second is reported.
template <class Work, class End>
void TryFinally(Work&& work, End&& end) {
    try {
        work();
    } catch (...) {
        Guarded(end);
        throw;
    }
    end();
}

// The same for many calls: each is made whatever the others throw. ThrowFirst throws the first exception when all are
// done, and those after it are reported.
class CallAll {
public:
    CallAll() = default;
    // Makes no more calls once the holder has ended, as by a handler among them.
    explicit CallAll(const Linkable& holder) : holder_(holder) {}

    template <class Call>
    void operator()(Call&& call) {
        if (holder_.HasEnded())
            return;
        try {
            call();
        } catch (...) {
            if (first_)
                ReportCurrentException();
            else
                first_ = std::current_exception();
        }
    }
    void ThrowFirst() const {
        if (first_)
            std::rethrow_exception(first_);
    }

private:
    LifeWatch holder_;
    std::exception_ptr first_;
};

}  // namespace kwv
