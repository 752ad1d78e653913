// The one call that starts the library. A program makes it after its QApplication, and keeps what it answers for as
// long as it uses the library:
//
//     QApplication application(argc, argv);
//     const kwv::StartUp library = kwv::StartLibrary();
#pragma once

#include "platform/base/start_up.h"

#include <QString>

namespace kwv {

// Registers all classes, texts, picture formats, editors and painters. Message catalogs are looked for in "locale"
// below the given folder, or else beside the program.
// Each plugin and each shared library that links the library has a copy of its own, and starts that one itself. A
// plugin that does so stays in memory when its host unloads it.
[[nodiscard]] StartUp StartLibrary(const QString& program_folder = {});

}  // namespace kwv
