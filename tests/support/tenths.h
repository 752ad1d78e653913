// Counts the tenths of a second that pass while events are dispatched. A busy machine that holds the program up makes
// them fewer, never more. So a test can say what must not take longer, and holds on any machine.
#pragma once

#include <QTimer>

namespace kwv {

class Tenths {
public:
    Tenths() {
        clock_.setTimerType(Qt::PreciseTimer);
        QObject::connect(&clock_, &QTimer::timeout, [this] { ++passed_; });
        clock_.start(100);
    }
    int Passed() const { return passed_; }

private:
    QTimer clock_;
    int passed_ = 0;
};

}  // namespace kwv
