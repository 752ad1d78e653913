// The bytes that have come in on a line and that nobody has read yet.
#pragma once

#include "serial/port_settings.h"

namespace kwv {

class ReceiveQueue {
public:
    // What becomes of some bytes on their way in.
    struct Rules {
        bool DiscardNull = false;
        char EventChar = 0;  // its arrival is an event
        // The driver marks bytes with wrong parity (FF 00 before them, and FF before each true FF), and this one takes
        // their place. None: there are no marks.
        std::optional<char> ForWrongParity = {};
    };

    void SetRules(const Rules& rules) { rules_ = rules; }
    void SetSize(int size) { size_ = size; }

    int Count() const { return int(bytes_.size()); }
    int Room() const { return std::max(size_ - Count(), 0); }

    // Answers what these bytes mean: evRxChar, evRxFlag, evRx80Full.
    TComEvents Add(QByteArrayView received);
    int Take(char* buffer, int count);  // what is there, perhaps less

private:
    void RemoveMarks(QByteArray& received);

    QByteArray bytes_;
    int size_ = 0;
    Rules rules_;
    QByteArray mark_;  // one that isn't whole yet
};

}  // namespace kwv
