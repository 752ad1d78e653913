// Folds the changes between BeginUpdate and the outermost EndUpdate into one notification.
#pragma once

#include "platform/base/guard.h"
#include "platform/base/weak_link.h"

#include <functional>

namespace kwv {

class ChangeLock {
public:
    explicit ChangeLock(std::function<void()> report) : report_(std::move(report)) {}

    void Changed() {
        changed_ = true;
        if (count_ == 0)
            Report();
    }
    void BeginUpdate() { ++count_; }
    void EndUpdate() {
        if (count_ > 0 && --count_ == 0 && changed_)
            Report();
    }
    bool IsLocked() const { return count_ > 0; }
    void Forget() { changed_ = false; }  // what has changed so far isn't reported

private:
    void Report() {
        changed_ = false;
        report_();
    }
    std::function<void()> report_;
    int count_ = 0;
    bool changed_ = false;
};

// BeginUpdate and EndUpdate of anything that has them, as a lock does.
// What a WeakLink can point to may end meanwhile.
template <class T>
class Updating {
public:
    explicit Updating(T& object) : object_(object), watch_(object) { object_.BeginUpdate(); }
    ~Updating() noexcept(false) {
        if (watch_.HasEnded())
            return;
        // While one exception is on its way, a second one from the end would end the program.
        if (std::uncaught_exceptions() > exceptions_before_)
            Guarded([this] { object_.EndUpdate(); });
        else
            object_.EndUpdate();
    }
    Updating(const Updating&) = delete;
    Updating& operator=(const Updating&) = delete;

private:
    T& object_;
    LifeWatch watch_;
    int exceptions_before_ = std::uncaught_exceptions();
};

}  // namespace kwv
