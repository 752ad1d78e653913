// How an error is shown while nobody has set another exception handler. The box stands with the other dialogs, which
// know the windows: platform/windows/dialogs.cpp.
#pragma once

#include <QString>

namespace kwv {

void ShowErrorBox(const QString& message);

}  // namespace kwv
