// Restores a table from whatever the fuzzer makes up as an INI file, by names and by IDs, and paints it. Taken or
// refused, the text leaves the view unlocked and with all its records.
#include "library/grid/data/view_data.h"
#include "platform/base/guard.h"
#include "platform/objects/released.h"
#include "platform/system/settings_store.h"
#include "tests/fuzz/grid_state_sample.h"

#include <QTemporaryFile>
#include <cstdlib>

using namespace kwv;

extern "C" int LLVMFuzzerInitialize(int*, char***) {
    StartForGridState();
    SetExceptionHandler([](const QString&) {});
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* bytes, std::size_t size) {
    QTemporaryFile file;
    if (!file.open() || file.write(reinterpret_cast<const char*>(bytes), qint64(size)) < 0 || !file.flush())
        std::abort();
    {
        const GridStateSample sample;
        TqvGridTableView& view = sample.View;
        TIniStore store(file.fileName());
        for (const QString& storing_name : {QString(), u"Table"_s}) {
            view.StoringName = storing_name;
            try {
                view.RestoreFrom(store);
            } catch (const Exception&) {
            }
            if (view.IsUpdateLocked() || sample.Grid.IsChangeLocked() || view.DataController().RecordCount() != 3)
                std::abort();
        }
        view.ViewData().ExpandAll(Recurse::Yes);
        QImage picture(300, 200, QImage::Format_RGB32);
        TCanvas canvas(picture);
        view.Site().PaintTo(canvas, {}, {0, 0, 300, 200}, false);
    }
    QCoreApplication::processEvents();
    FreeReleased();
    return 0;
}
