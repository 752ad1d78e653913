#include "serial/receive_queue.h"

namespace kwv {

TComEvents ReceiveQueue::Add(QByteArrayView received) {
    const int before = Count();
    if (rules_.DiscardNull || rules_.ForWrongParity) {
        QByteArray kept = received.toByteArray();
        if (rules_.ForWrongParity)
            RemoveMarks(kept);
        if (rules_.DiscardNull)
            kept.removeIf([](char byte) { return byte == 0; });
        bytes_ += kept;
    } else {
        bytes_ += received;
    }
    if (Count() == before)
        return {};

    TComEvents events = evRxChar;
    events.setFlag(evRxFlag, bytes_.indexOf(rules_.EventChar, before) >= 0);
    const auto is_nearly_full = [this](int count) { return std::int64_t(count) * 5 >= std::int64_t(size_) * 4; };
    events.setFlag(evRx80Full, is_nearly_full(Count()) && !is_nearly_full(before));
    return events;
}

int ReceiveQueue::Take(char* buffer, int count) {
    count = std::min(count, Count());
    std::copy_n(bytes_.constData(), count, buffer);
    bytes_.remove(0, count);
    return count;
}

void ReceiveQueue::RemoveMarks(QByteArray& received) {
    QByteArray plain;
    for (const char byte : received) {
        mark_ += byte;
        if (mark_ == "\xFF" || mark_ == QByteArrayView("\xFF\0", 2))
            continue;  // the next byte tells
        plain += mark_.size() == 3 ? *rules_.ForWrongParity : byte;
        mark_.clear();
    }
    received = plain;
}

}  // namespace kwv
