#include "app/start.h"

#include "app/appearance.h"
#include "app/configuration.h"
#include "app/main_window.h"
#include "i18n/translator.h"
#include "imaging/gif/start_up.h"
#include "library/base/start_up.h"
#include "library/data/start_up.h"
#include "library/editors/start_up.h"
#include "library/foundation/start_up.h"
#include "library/pagecontrol/start_up.h"
#include "platform/values/formats.h"
#include "serial/port_error.h"

#include <cstdio>

namespace kwv {

namespace {

// What is written and read as text doesn't depend on the user's locale.
void FixFormats(TFormatSettings& formats) {
    formats.DecimalSeparator = u'.';
    if (formats.ThousandSeparator == formats.DecimalSeparator)
        formats.ThousandSeparator = u',';
    formats.DateSeparator = u'-';
    formats.TimeSeparator = u':';
    formats.ShortDateFormat = formats.LongDateFormat = u"yyyy-mm-dd"_qs;
    formats.ShortTimeFormat = formats.LongTimeFormat = u"hh:mm:ss"_qs;
    formats.CurrencyString = u"￥"_qs;
    formats.CurrencyDecimals = 2;
}

constexpr StartStep kTranslator[] = {{"translator", [] { StartTranslator(AppPath); }, StopTranslator}};

// All that the program carries, in the order in which it starts.
std::vector<StartStep> StartSteps() {
    std::vector<StartStep> steps;
    for (const std::span<const StartStep> part :
         {LibraryBaseStartUp(), LibraryFoundationStartUp(), LibraryDataStartUp(), LibraryEditorsStartUp(),
          LibraryPageControlStartUp(), std::span<const StartStep>(kTranslator), SerialStartUp(), GifStartUp()})
        steps.insert(steps.end(), part.begin(), part.end());
    return steps;
}

}  // namespace

int RunPanel(const QString& folder) {
    try {
        PinFormats(FixFormats);
        AppPath = folder + u'/';
        const StartUp start_up(StartSteps());
        LoadConfig(u"config.ini"_qs);
        QTranslator qt_texts;  // the buttons of message boxes, the menus of edits
        if (!IsEnglish() && qt_texts.load(u"qtbase_zh_CN"_qs, QLibraryInfo::path(QLibraryInfo::TranslationsPath)))
            QCoreApplication::installTranslator(&qt_texts);
        SetAppearance();
        TFrmMain window;
        window.show();
        return QApplication::exec();
    } catch (const std::exception& error) {
        std::fprintf(stderr, "KWV can't start: %s\n", error.what());
        return 1;
    }
}

}  // namespace kwv
