#include "platform/system/serial_ports.h"

#include <QDir>
#include <QTemporaryDir>
#include <gtest/gtest.h>

namespace kwv {

namespace {

TEST(SerialPorts, NamesAndNumbersOfWhatIsThere) {
    const QTemporaryDir home;
    const QString folder = home.filePath(u"ports"_s);
    // Any device will do where a USB adapter is meant.
    EXPECT_EQ(EnumSerialPorts(folder, {u"/dev/ttyS0"_s, u"/dev/null"_s, u"/dev/ttyS2"_s, u"/dev/zero"_s}),
              (QStringList{u"com1"_s, u"com2"_s, u"com3"_s, u"com4"_s}));
    EXPECT_EQ(QFile::symLinkTarget(SerialDeviceOf(4, folder)), u"/dev/zero");
    EXPECT_EQ(SerialDeviceOf(3, folder), u"/dev/ttyS2");
    EXPECT_EQ(SerialDeviceNamed(u"COM4"_s, folder), SerialDeviceOf(4, folder));
    EXPECT_EQ(SerialDeviceNamed(u"ttyUSB0"_s, folder), u"/dev/ttyUSB0");
    EXPECT_EQ(SerialDeviceNamed(u"/dev/ttyS2"_s, folder), u"/dev/ttyS2");

    EXPECT_EQ(EnumSerialPorts(folder, {u"/dev/ttyS0"_s, u"/dev/zero"_s}),
              (QStringList{u"com1"_s, u"com2"_s, u"com4"_s}))
        << "it keeps its number";

    QFile::link(u"/dev/full"_s, folder + u"/COM12"_s);
    QFile::link(u"/dev/unplugged"_s, folder + u"/com3"_s);
    QFile::link(u"/dev/tty"_s, folder + u"/another name"_s);
    EXPECT_EQ(EnumSerialPorts(folder, {u"/dev/full"_s, u"/dev/random"_s}),
              (QStringList{u"com1"_s, u"com2"_s, u"com4"_s, u"COM12"_s}));
    EXPECT_EQ(QFile::symLinkTarget(SerialDeviceOf(1, folder)), u"/dev/random")
        << "the name of an unplugged one isn't taken";
}

TEST(SerialPorts, AnAdapterKeepsItsNumberWhenTheSystemNamesItAnew) {
    const QTemporaryDir home;
    const QString folder = home.filePath(u"ports"_s), sockets = home.filePath(u"by-path"_s);
    const auto plug = [&](const QString& socket, const QString& device) {
        QDir().mkpath(sockets);
        QFile::remove(sockets + socket);
        QFile::link(device, sockets + socket);
    };
    plug(u"/usb-1"_s, u"/dev/full"_s);
    plug(u"/usb-2"_s, u"/dev/zero"_s);
    const QStringList devices = {u"/dev/full"_s, u"/dev/zero"_s};
    const QStringList ports = {u"com1"_s, u"com2"_s};
    EXPECT_EQ(EnumSerialPorts(folder, devices, home.path()), ports);

    plug(u"/usb-1"_s, u"/dev/zero"_s);
    plug(u"/usb-2"_s, u"/dev/full"_s);
    EXPECT_EQ(EnumSerialPorts(folder, devices, home.path()), ports);
    EXPECT_EQ(QFileInfo(SerialDeviceOf(1, folder)).canonicalFilePath(), u"/dev/zero");
}

TEST(SerialPorts, AnAdapterIsOfferedWhereNoLinkCanBeMade) {
    const QString folder = u"/proc/no/ports"_s;
    for (const char* const time : {"first", "second"}) {
        EXPECT_EQ(EnumSerialPorts(folder, {u"/dev/ttyS0"_s, u"/dev/null"_s}), (QStringList{u"com1"_s, u"com2"_s}))
            << time;
        EXPECT_EQ(SerialDeviceOf(2, folder), u"/dev/null") << time;
    }
}

}  // namespace

}  // namespace kwv
