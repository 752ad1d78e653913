#include "app/start.h"

#include "app/appearance.h"
#include "app/configuration.h"
#include "app/main_window.h"
#include "app/termination.h"
#include "library/start_up.h"
#include "platform/system/serial_ports.h"
#include "platform/values/formats.h"
#include "serial/com_port.h"

#include <QLibraryInfo>
#include <QTranslator>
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
    formats.ShortDateFormat = formats.LongDateFormat = u"yyyy-mm-dd"_s;
    formats.ShortTimeFormat = formats.LongTimeFormat = u"hh:mm:ss"_s;
    formats.CurrencyString = u"￥"_s;
    formats.CurrencyDecimals = 2;
}

}  // namespace

int RunPanel(const QString& folder) {
    try {
        PinFormats(FixFormats);
        AppPath = folder + u'/';
        const StartUp library = StartLibrary(AppPath);
        const auto port = MakeOwned<TComPort>();  // stays closed: each command opens the line by itself
        LoadConfig(u"config.ini"_s);
        EnumSerialPorts(PortLinks);  // so the stored port is found by users who have never opened the list
        QTranslator qt_texts;        // the buttons of message boxes, the menus of edits
        if (!IsEnglish() && qt_texts.load(u"qtbase_zh_CN"_s, QLibraryInfo::path(QLibraryInfo::TranslationsPath)))
            QCoreApplication::installTranslator(&qt_texts);
        const Appearance appearance;
        TFrmMain window;
        window.show();
        const Termination termination([&] { window.Leave(); });
        return QApplication::exec();
    } catch (const std::exception& error) {
        std::fprintf(stderr, "KWV can't start: %s\n", error.what());
        return 1;
    }
}

}  // namespace kwv
