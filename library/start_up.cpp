#include "library/start_up.h"

#include "i18n/translator.h"
#include "imaging/gif/start_up.h"
#include "library/base/start_up.h"
#include "library/data/start_up.h"
#include "library/editors/set/start_up.h"
#include "library/editors/start_up.h"
#include "library/filtercontrol/start_up.h"
#include "library/foundation/start_up.h"
#include "library/grid/start_up.h"
#include "library/pagecontrol/start_up.h"
#include "platform/objects/released.h"
#include "serial/port_error.h"

#include <QCoreApplication>

namespace kwv {

namespace {

QString catalog_home;

constexpr StartStep Translator[] = {{"translator", [] { StartTranslator(catalog_home); }, StopTranslator}};

// Undone first, while all that destructors may ask for still stands.
constexpr StartStep LateMemory[] = {{"memory of released controls", [] {}, FreeReleased}};

}  // namespace

StartUp StartLibrary(const QString& program_folder) {
    catalog_home = program_folder.isEmpty() ? QCoreApplication::applicationDirPath() : program_folder;
    return StartUp({
        LibraryBaseStartUp(),
        LibraryFoundationStartUp(),
        LibraryPageControlStartUp(),
        LibraryDataStartUp(),
        LibraryEditorsStartUp(),
        LibraryEditorSetStartUp(),
        LibraryFilterControlStartUp(),
        LibraryGridStartUp(),
        Translator,
        SerialStartUp(),
        GifStartUp(),
        LateMemory,
    });
}

}  // namespace kwv
