#pragma once

#include <QString>

namespace kwv {

// The program's version, four numbers as the build names them.
QString ProgramVersion();

}  // namespace kwv
