// Serial ports under the names that people and settings use. A link in a folder gives a device its name
// (com3 → /dev/ttyUSB0), and com1, com2, … are the built-in /dev/ttyS0, /dev/ttyS1, …
#pragma once

#include "platform/base/literals.h"

#include <QStringList>

namespace kwv {

QString UserPortLinks();  // the folder of links, unless the program has one of its own

// The device that a port number means; whether it is there shows when it is opened.
QString SerialDeviceOf(int port_number, const QString& links_folder);

// The same for a name: COM3, ttyUSB0, /dev/serial/by-id/…
QString SerialDeviceNamed(const QString& name, const QString& links_folder);

// The devices that are there.
QStringList SerialDevices();

// The names of these devices. A new one that isn't built in, such as a USB adapter, takes the lowest free number
// and gets a link, by which it keeps that number: by its serial number, or by its socket if it has none. The system
// names adapters so in the last folder. Where no link can be made, the number holds until the program ends.
QStringList EnumSerialPorts(const QString& links_folder, const QStringList& devices = SerialDevices(),
                            const QString& lasting_names = u"/dev/serial"_s);

}  // namespace kwv
