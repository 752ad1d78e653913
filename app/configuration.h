// config.ini beside the program, and the port number that follows from the port's name.
#pragma once

#include <QString>

namespace kwv {

// Fills LanguageCode, PortStr, UserInfo and PortLinks from the file; what is missing there keeps its default. The links
// are named by "links" under "Port Info", relative to the program's folder, and otherwise lie in the user's
// configuration.
void LoadConfig(const QString& file_name);

QString IniReadString(const QString& file_name, const QString& section, const QString& key, const QString& fallback);
void IniWriteString(const QString& file_name, const QString& section, const QString& key, const QString& value);

// The number in characters 4 to 6 of a port's name: com3 gives 3, COM12 gives 12, a name without a number 0.
int PortNumberOf(const QString& port_name);

}  // namespace kwv
