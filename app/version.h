#pragma once

#include <QString>

// The program's version, four numbers as the build names them.
QString ProgramVersion();
