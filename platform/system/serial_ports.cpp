#include "platform/system/serial_ports.h"

#include <QDir>
#include <QRegularExpression>
#include <QSerialPortInfo>
#include <QStandardPaths>
#include <map>
#include <set>

namespace kwv {

QString UserPortLinks() {
    return QStandardPaths::writableLocation(QStandardPaths::GenericConfigLocation) + u"/kwv/ports"_s;
}

namespace {

constexpr QStringView BuiltIn = u"/dev/ttyS";

// 3 for COM3; 0 for what isn't named like a port.
int PortNumberIn(const QString& name) {
    static const QRegularExpression port_name(u"^com([1-9]\\d{0,2})$"_s, QRegularExpression::CaseInsensitiveOption);
    return port_name.match(name).captured(1).toInt();
}

// Every link that is named like a port, by its number, also when its device is gone.
std::map<int, QFileInfo> LinksIn(const QString& folder) {
    std::map<int, QFileInfo> links;
    for (const QFileInfo& entry : QDir(folder).entryInfoList(QDir::Files | QDir::System))
        if (const int number = PortNumberIn(entry.fileName()))
            links.emplace(number, entry);
    return links;
}

// ttyUSB0 is whichever adapter was found first. With two of them, commands could reach the wrong one after a restart.
QString LastingNameOf(const QString& device, const QString& names) {
    const bool has_serial_number = !QSerialPortInfo(QFileInfo(device).fileName()).serialNumber().isEmpty();
    const QDir folder(names + (has_serial_number ? u"/by-id"_s : u"/by-path"_s));
    for (const QFileInfo& name : folder.entryInfoList(QDir::Files | QDir::System))
        if (name.canonicalFilePath() == device)
            return name.filePath();
    return device;
}

bool MakeLink(const QString& folder, const QString& name, const QString& device) {
    if (QDir().mkpath(folder) && QFile::link(device, folder + u'/' + name))
        return true;
    qWarning("%s gets no port name: the folder %s can't be written", qUtf8Printable(device), qUtf8Printable(folder));
    return false;
}

}  // namespace

QString SerialDeviceOf(int port_number, const QString& links_folder) {
    const std::map<int, QFileInfo> links = LinksIn(links_folder);
    const auto link = links.find(port_number);
    return link != links.end() ? link->second.filePath() : BuiltIn.toString() + QString::number(port_number - 1);
}

QString SerialDeviceNamed(const QString& name, const QString& links_folder) {
    const int number = PortNumberIn(name);
    return number > 0 ? SerialDeviceOf(number, links_folder) : QDir(u"/dev"_s).filePath(name);
}

QStringList SerialDevices() {
    QStringList devices;
    for (const QSerialPortInfo& port : QSerialPortInfo::availablePorts())
        devices += port.systemLocation();
    devices.sort();
    return devices;
}

QStringList EnumSerialPorts(const QString& links_folder, const QStringList& devices, const QString& lasting_names) {
    const std::map<int, QFileInfo> links = LinksIn(links_folder);
    std::map<int, QString> names;
    std::set<QString> linked_devices;
    for (const auto& [number, link] : links) {
        if (!link.exists())
            continue;
        names[number] = link.fileName();
        linked_devices.insert(link.canonicalFilePath());
    }

    QStringList new_devices;
    for (const QString& device : devices) {
        if (linked_devices.contains(device))
            continue;
        if (!device.startsWith(BuiltIn)) {
            new_devices += device;
            continue;
        }
        const int number = device.mid(BuiltIn.size()).toInt() + 1;
        if (!links.contains(number))
            names[number] = u"com%1"_s.arg(number);
    }

    for (const QString& device : new_devices) {
        int number = 1;
        while (links.contains(number) || names.contains(number))
            ++number;
        const QString name = u"com%1"_s.arg(number);
        if (MakeLink(links_folder, name, LastingNameOf(device, lasting_names)))
            names[number] = name;
    }

    QStringList in_order;
    for (const auto& [number, name] : names)
        in_order += name;
    return in_order;
}

}  // namespace kwv
