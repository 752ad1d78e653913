// What every handler of the panel reads: where the program lives, its language, its serial port.
#pragma once

#include "platform/base/errors.h"
#include "platform/base/literals.h"

#include <QString>

namespace kwv {

struct TUserInfo {
    int PortNumber = 0;  // of the port that every command opens; 0 while none is chosen
};

inline QString AppPath;                  // folder of the program, with a closing "/"; the log folder lies in it
inline QString PortStr = u"com3"_s;      // as configured, and as the status bar shows it
inline QString LanguageCode = u"CHN"_s;  // exactly "ENG" selects English
inline TUserInfo UserInfo;
inline QString PortLinks;  // the folder whose links give port names to devices

inline bool IsEnglish() { return LanguageCode == u"ENG"; }

// One text in the two languages of the panel.
struct BilingualText {
    QString Chinese;
    QString English;

    const QString& Chosen() const { return IsEnglish() ? English : Chinese; }
    bool operator==(const BilingualText&) const = default;
};

}  // namespace kwv
