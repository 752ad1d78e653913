// What bytes and modem lines mean, without a device: pseudo-terminals have neither parity errors nor modem lines.
#include "serial/line_state.h"
#include "serial/receive_queue.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

std::string All(ReceiveQueue& queue) {
    std::string bytes(100, '\0');
    bytes.resize(queue.Take(bytes.data(), 100));
    return bytes;
}

TEST(ReceiveQueue, TellsWhatTheBytesMean) {
    ReceiveQueue queue;
    queue.SetSize(10);
    queue.SetRules({.EventChar = '\n'});
    EXPECT_EQ(queue.Add("1234567"), evRxChar);
    EXPECT_EQ(queue.Add("\n"), evRxChar | evRxFlag | evRx80Full);
    EXPECT_EQ(queue.Add("9"), evRxChar) << "the event character is an old one, and so are the 80 percent";
    EXPECT_EQ(queue.Room(), 1);
    queue.SetSize(4);
    EXPECT_EQ(queue.Room(), 0);
    EXPECT_EQ(All(queue), "1234567\n9");
}

TEST(ReceiveQueue, DropsZerosAndReplacesBytesWithWrongParity) {
    ReceiveQueue queue;
    queue.SetSize(100);
    queue.SetRules({.DiscardNull = true, .ForWrongParity = '?'});
    const QByteArray received("a\0b\xFF\0Xc\xFF\xFF\xFF\0\0d", 13);
    for (const char byte : received)  // a mark may come in pieces
        queue.Add({&byte, 1});
    EXPECT_EQ(All(queue), "ab?c\xFF?d");
    EXPECT_EQ(queue.Add(QByteArrayView("\0", 1)), TComEvents());
}

TEST(LineState, ShowsWhatHasHappened) {
    LineState before, now;
    before.Signals = msCTS | msRing;
    now.Signals = msDSR | msRing;
    now.Counters.parity = 2;
    now.Counters.brk = 1;
    EXPECT_EQ(EventsBetween(before, now), evCTS | evDSR | evError | evBreak);
    EXPECT_EQ(ErrorsBetween(before, now), ceRxParity | ceBreak);
    EXPECT_EQ(EventsBetween(now, before), evCTS | evDSR) << "a device that is gone counts from 0, without an error";
    EXPECT_EQ(ErrorsBetween(now, before), TComErrors());
    EXPECT_EQ(EventsBetween({}, before), evCTS | evRing);
    EXPECT_EQ(EventsBetween(before, {}), evCTS) << "the end of a ring is none";
}

}  // namespace

}  // namespace kwv
