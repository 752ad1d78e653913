#include "platform/system/serial_device.h"

#include "tests/support/tenths.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <pty.h>
#include <sys/file.h>
#include <termios.h>
#include <thread>
#include <unistd.h>

namespace kwv {

using namespace std::chrono_literals;

namespace {

// A line whose other end is held by the test.
class SerialDeviceTest : public ::testing::Test {
protected:
    SerialDeviceTest() {
        char name[64];
        EXPECT_EQ(openpty(&far_end_, &near_end_, name, nullptr, nullptr), 0);
        Device = QString::fromLatin1(name);
    }
    ~SerialDeviceTest() override {
        close(near_end_);
        if (far_end_ >= 0)
            close(far_end_);
    }

    QString Device;
    int far_end_ = -1;
    int near_end_ = -1;
};

TEST_F(SerialDeviceTest, SetsTheLineAndKeepsItsFlowControl) {
    termios settings;
    tcgetattr(near_end_, &settings);
    settings.c_iflag = IXOFF | ICRNL;
    settings.c_cflag |= CSTOPB | CRTSCTS;
    tcsetattr(near_end_, TCSANOW, &settings);
    {
        const auto device = SerialDevice::Open(Device);
        ASSERT_TRUE(device);
        tcgetattr(near_end_, &settings);
        EXPECT_EQ(settings.c_iflag, tcflag_t(IXOFF));
        EXPECT_EQ(settings.c_cflag & (CSIZE | CSTOPB | PARENB | CRTSCTS), tcflag_t(CS8 | CRTSCTS));
        EXPECT_EQ(cfgetospeed(&settings), speed_t(B115200));
    }
    tcgetattr(near_end_, &settings);
    EXPECT_EQ(cfgetospeed(&settings), speed_t(B115200)) << "the last bytes may still be going out";
}

TEST_F(SerialDeviceTest, IsHeldByOneAtATime) {
    ASSERT_EQ(flock(near_end_, LOCK_EX), 0);
    EXPECT_FALSE(SerialDevice::Open(Device)) << "by another program";
    flock(near_end_, LOCK_UN);
    const auto device = SerialDevice::Open(Device);
    EXPECT_TRUE(device);
    EXPECT_FALSE(SerialDevice::Open(Device));
    EXPECT_FALSE(SerialDevice::Open(u"/dev/missing"_s));
    EXPECT_FALSE(SerialDevice::Open(u"/dev/null"_s)) << "no serial line";
}

TEST_F(SerialDeviceTest, AWriteThatNobodyTakesEndsInTime) {
    const Tenths time;
    const QDeadlineTimer until(200ms);
    if (const auto device = SerialDevice::Open(Device))
        EXPECT_FALSE(device->Write(QByteArray(1'000'000, 'x'), until));
    EXPECT_TRUE(until.hasExpired());
    EXPECT_LE(time.Passed(), 3);
}

TEST_F(SerialDeviceTest, ALineThatIsGoneIsNotWaitedFor) {
    const auto device = SerialDevice::Open(Device);
    ASSERT_TRUE(device);
    ASSERT_EQ(write(far_end_, "3.0", 3), 3);
    const std::jthread unplugs([this] {
        std::this_thread::sleep_for(50ms);
        close(std::exchange(far_end_, -1));
    });
    const QDeadlineTimer until(1min);
    EXPECT_EQ(device->Read(until), "3.0");
    EXPECT_EQ(device->Read(until), "");
    EXPECT_FALSE(device->Write("*IDN?\n", until));
    EXPECT_FALSE(until.hasExpired());
}

}  // namespace

}  // namespace kwv
