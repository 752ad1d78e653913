#include "app/configuration.h"

#include "app/globals.h"
#include "platform/system/ini_file.h"
#include "platform/system/serial_ports.h"

#include <QDir>

namespace kwv {

void LoadConfig(const QString& file_name) {
    LanguageCode = IniReadString(file_name, u"Language Info"_s, u"language"_s, u"CHN"_s);
    PortStr = IniReadString(file_name, u"Port Info"_s, u"com"_s, u"com3"_s);
    UserInfo.PortNumber = PortNumberOf(PortStr);
    const QString links = IniReadString(file_name, u"Port Info"_s, u"links"_s, QString());
    PortLinks = links.isEmpty() ? UserPortLinks() : QDir(AppPath).absoluteFilePath(links);
}

QString IniReadString(const QString& file_name, const QString& section, const QString& key, const QString& fallback) {
    return TIniFile(AppPath + file_name).ReadString(section, key, fallback);
}

void IniWriteString(const QString& file_name, const QString& section, const QString& key, const QString& value) {
    TIniFile(AppPath + file_name).WriteString(section, key, value);
}

int PortNumberOf(const QString& port_name) { return port_name.mid(3, 3).toInt(); }

}  // namespace kwv
