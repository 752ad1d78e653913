#include "app/start.h"

#include "app/appearance.h"
#include "app/configuration.h"
#include "app/main_window.h"

#include <cstdio>

int RunPanel(const QString& folder) {
    try {
        AppPath = folder + u'/';
        LoadConfig(u"config.ini"_qs);
        QTranslator qt_texts;   // the buttons of message boxes, the menus of edits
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
