#include "platform/system/serial_ports.h"

#include <QDir>
#include <QMutex>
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

struct Link {
    QString Name;
    QString Device;  // or the path of a link to it
};
using Links = std::map<int /*port number*/, Link>;

// Links that their folder didn't take: it is full, away, or somebody else's. They hold until the program ends.
struct UnwrittenLinks {
    QMutex Lock;  // any thread may open a port
    std::map<QString /*folder*/, Links> Of;
};
UnwrittenLinks& Unwritten() {
    static UnwrittenLinks links;
    return links;
}

// Every link that is named like a port, also when its device is gone.
Links LinksIn(const QString& folder) {
    Links links;
    for (const QFileInfo& entry : QDir(folder).entryInfoList(QDir::Files | QDir::System))
        if (const int number = PortNumberIn(entry.fileName()))
            links.emplace(number, Link{entry.fileName(), entry.filePath()});
    const QMutexLocker lock(&Unwritten().Lock);
    const Links& unwritten = Unwritten().Of[folder];
    links.insert(unwritten.begin(), unwritten.end());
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

void MakeLink(const QString& folder, int number, const QString& name, const QString& device) {
    if (QDir().mkpath(folder) && QFile::link(device, folder + u'/' + name))
        return;
    qWarning("%s is %s until the program ends: the folder %s can't be written", qUtf8Printable(device),
             qUtf8Printable(name), qUtf8Printable(folder));
    const QMutexLocker lock(&Unwritten().Lock);
    Unwritten().Of[folder].insert_or_assign(number, Link{name, device});
}

}  // namespace

QString SerialDeviceOf(int port_number, const QString& links_folder) {
    const Links links = LinksIn(links_folder);
    const auto link = links.find(port_number);
    return link != links.end() ? link->second.Device : BuiltIn.toString() + QString::number(port_number - 1);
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
    const Links links = LinksIn(links_folder);
    std::map<int, QString> names;
    std::set<QString> linked_devices;
    for (const auto& [number, link] : links) {
        if (!QFileInfo::exists(link.Device))
            continue;
        names[number] = link.Name;
        linked_devices.insert(QFileInfo(link.Device).canonicalFilePath());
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
        MakeLink(links_folder, number, name, LastingNameOf(device, lasting_names));
        names[number] = name;
    }

    QStringList in_order;
    for (const auto& [number, name] : names)
        in_order += name;
    return in_order;
}

}  // namespace kwv
