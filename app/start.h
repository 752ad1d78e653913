// The order in which the panel starts.
#pragma once

#include <QString>

namespace kwv {

// Runs the panel until its window is closed, and answers the program's exit code. The folder holds config.ini and
// the log.
int RunPanel(const QString& folder);

}  // namespace kwv
