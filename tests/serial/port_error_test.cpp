#include "i18n/translator.h"
#include "serial/com_port.h"
#include "serial/port_error.h"
#include "tests/i18n/catalogs.h"

#include <QTemporaryDir>
#include <gtest/gtest.h>

namespace kwv {

namespace {

// Starts as the program does, for somebody who speaks German.
QString ErrorOfMissingPort(const QTemporaryDir& folder) {
    const QByteArray language = qgetenv("LANG");
    qputenv("LANG", "de_DE.UTF-8");
    StartTranslator(folder.path());
    qputenv("LANG", language);
    QString message;
    {
        const StartUp serial(SerialStartUp());
        const auto port = MakeOwned<TComPort>();
        port->SetPort(u"/dev/missing"_s);
        try {
            port->Open();
        } catch (const EComPort& error) {
            EXPECT_EQ(error.Code, 1);
            EXPECT_EQ(error.WinCode, ENOENT);
            message = error.Message();
        }
    }
    StopTranslator();
    return message;
}

TEST(PortErrors, AreTranslated) {
    const QTemporaryDir folder;
    EXPECT_EQ(ErrorOfMissingPort(folder), u"Unable to open com port (win error code: 2)");
    const QString catalog = CatalogPath(folder.path(), u"de"_s);
    WriteFile(catalog, CatalogFile({{"Unable to open com port", "Der Anschluss %s ist nicht da"},
                                    {" (win error code: %d)", " (Fehler %d)"}}));
    EXPECT_EQ(ErrorOfMissingPort(folder), u"Der Anschluss %s ist nicht da (Fehler 2)");
    WriteFile(catalog, "damaged");
    EXPECT_EQ(ErrorOfMissingPort(folder), u"Unable to open com port (win error code: 2)");
}

TEST(PortErrors, FollowTheLanguage) {
    const QTemporaryDir folder;
    WriteFile(CatalogPath(folder.path(), u"de"_s), CatalogFile({{"Registry error", "Fehler in der Registrierung"}}));
    StartTranslator(folder.path());
    {
        const StartUp serial(SerialStartUp());
        EXPECT_EQ(ComErrorMessage(23), u"Registry error");
        DefaultInstance()->UseLanguage(u"de"_s);
        EXPECT_EQ(ComErrorMessage(23), u"Fehler in der Registrierung");
    }
    StopTranslator();
}

TEST(PortErrors, MayHaveNoSystemCode) {
    const EComPort error(14);
    EXPECT_EQ(error.Message(), u"Cannot set property while connected");
    EXPECT_EQ(error.WinCode, -1);
}

}  // namespace

}  // namespace kwv
