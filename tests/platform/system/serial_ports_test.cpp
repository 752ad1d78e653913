#include "platform/system/serial_ports.h"

#include <QDir>
#include <QTemporaryDir>
#include <gtest/gtest.h>

namespace kwv {

namespace {

TEST(SerialPorts, NamesAndNumbersOfWhatIsThere) {
    const QTemporaryDir home;
    const QString folder = home.filePath(u"ports"_qs);
    // Any device will do where a USB adapter is meant.
    EXPECT_EQ(EnumSerialPorts(folder, {u"/dev/ttyS0"_qs, u"/dev/null"_qs, u"/dev/ttyS2"_qs, u"/dev/zero"_qs}),
              (QStringList{u"com1"_qs, u"com2"_qs, u"com3"_qs, u"com4"_qs}));
    EXPECT_EQ(QFile::symLinkTarget(SerialDeviceOf(4, folder)), u"/dev/zero");
    EXPECT_EQ(SerialDeviceOf(3, folder), u"/dev/ttyS2");
    EXPECT_EQ(SerialDeviceNamed(u"COM4"_qs, folder), SerialDeviceOf(4, folder));
    EXPECT_EQ(SerialDeviceNamed(u"ttyUSB0"_qs, folder), u"/dev/ttyUSB0");
    EXPECT_EQ(SerialDeviceNamed(u"/dev/ttyS2"_qs, folder), u"/dev/ttyS2");

    EXPECT_EQ(EnumSerialPorts(folder, {u"/dev/ttyS0"_qs, u"/dev/zero"_qs}),
              (QStringList{u"com1"_qs, u"com2"_qs, u"com4"_qs}))
        << "it keeps its number";

    QFile::link(u"/dev/full"_qs, folder + u"/COM12"_qs);
    QFile::link(u"/dev/unplugged"_qs, folder + u"/com3"_qs);
    QFile::link(u"/dev/tty"_qs, folder + u"/another name"_qs);
    EXPECT_EQ(EnumSerialPorts(folder, {u"/dev/full"_qs, u"/dev/random"_qs}),
              (QStringList{u"com1"_qs, u"com2"_qs, u"com4"_qs, u"COM12"_qs}));
    EXPECT_EQ(QFile::symLinkTarget(SerialDeviceOf(1, folder)), u"/dev/random")
        << "the name of an unplugged one isn't taken";
}

TEST(SerialPorts, AnAdapterKeepsItsNumberWhenTheSystemNamesItAnew) {
    const QTemporaryDir home;
    const QString folder = home.filePath(u"ports"_qs), sockets = home.filePath(u"by-path"_qs);
    const auto plug = [&](const QString& socket, const QString& device) {
        QDir().mkpath(sockets);
        QFile::remove(sockets + socket);
        QFile::link(device, sockets + socket);
    };
    plug(u"/usb-1"_qs, u"/dev/full"_qs);
    plug(u"/usb-2"_qs, u"/dev/zero"_qs);
    const QStringList devices = {u"/dev/full"_qs, u"/dev/zero"_qs};
    const QStringList ports = {u"com1"_qs, u"com2"_qs};
    EXPECT_EQ(EnumSerialPorts(folder, devices, home.path()), ports);

    plug(u"/usb-1"_qs, u"/dev/zero"_qs);
    plug(u"/usb-2"_qs, u"/dev/full"_qs);
    EXPECT_EQ(EnumSerialPorts(folder, devices, home.path()), ports);
    EXPECT_EQ(QFileInfo(SerialDeviceOf(1, folder)).canonicalFilePath(), u"/dev/zero");
}

}  // namespace

}  // namespace kwv
