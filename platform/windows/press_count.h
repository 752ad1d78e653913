// Which of several quick presses a press is. It knows no window: whoever delivers the press says whether it has come to
// the same one as the press before.
#pragma once

#include "platform/drawing/geometry.h"
#include "platform/windows/messages.h"

namespace kwv {

class PressCount {
public:
    struct Press {
        MouseButton Button = MouseButton::None;
        TPoint At;
        std::int64_t Time = 0;  // in milliseconds
    };
    struct Limits {
        int Time, Distance;  // from one press to the next
    };

    // Answers 2 for the second press of a double click, 3 for the one after it, which in a text selects the line, and
    // else 1. After a third press the next one is a second again, as Qt counts.
    int NumberOf(const Press& press, Limits limits) const;
    void Take(const Press& press, int number);
    // After a key, say, other things may lie below the mouse: the next press is a first one.
    void Interrupt() { number_ = 0; }
    TPoint LastPlace() const { return last_.At; }

    // Takes each press as Qt tells it, also those in other windows. Answers whether it is the second of a double click
    // that has no first: a program has sent it alone, and it stands for both.
    bool StandsForBoth(bool is_second, std::int64_t time, Limits limits);

private:
    Press last_;
    int number_ = 0;  // of the last press; 0 after an interruption
    // When Qt last told of a first press. Qt has a place and a time of its own, so that may be a second one here.
    std::int64_t first_of_qt_ = 0;
};

}  // namespace kwv
