#include "app/version.h"

QString ProgramVersion() { return QStringLiteral(PROGRAM_VERSION); }
