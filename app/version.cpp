#include "app/version.h"

namespace kwv {

QString ProgramVersion() { return QStringLiteral(PROGRAM_VERSION); }

}  // namespace kwv
