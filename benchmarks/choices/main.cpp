// The editors that tick, choose, write and show pictures, through their public classes.
#include "benchmarks/choices/checks.h"
#include "benchmarks/choices/memo_and_pictures.h"
#include "benchmarks/support/figures.h"
#include "library/editors/start_up.h"
#include "library/foundation/start_up.h"

#include <QApplication>

int main(int argc, char** argv) {
    using namespace kwv;
    QApplication application(argc, argv);
    QApplication::setStyle(u"Fusion"_s);
    const StartUp foundation(LibraryFoundationStartUp()), editors(LibraryEditorsStartUp());
    MeasureChecks();
    MeasureMemoAndPictures();
    return ExitCode();
}
