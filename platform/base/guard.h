// Every handler that Qt calls runs inside Guarded(): an exception ends that one handler and is shown to the
// user, and never crosses Qt's own frames.
#pragma once

#include "platform/base/errors.h"

#include <functional>

namespace kwv {

// Shows an error to the user: a message box, unless tests have put something else here.
using ExceptionHandler = std::function<void(const QString& message)>;
ExceptionHandler SetExceptionHandler(ExceptionHandler handler);  // answers the one before

// Hands the exception that is being handled to the exception handler; EAbort passes in silence.
void ReportCurrentException() noexcept;

// Answers whether the work came to its end. A slot of your own that calls the library needs this too:
//
//     connect(save, &QAction::triggered, [&] { Guarded([&] { data.Post(); }); });
template <class Work>
bool Guarded(Work&& work) noexcept {
    try {
        work();
        return true;
    } catch (...) {
        ReportCurrentException();
        return false;
    }
}

}  // namespace kwv
