#include "i18n/translator.h"
#include "platform/base/library_texts.h"
#include "tests/i18n/catalogs.h"

#include <QTemporaryDir>
#include <gmock/gmock.h>
#include <sys/stat.h>
#include <thread>

namespace kwv {

namespace {

std::vector<std::string> logged;

// A program in a folder of its own, started by somebody who speaks German.
class Translator : public ::testing::Test {
protected:
    Translator() {
        qputenv("LANG", "de_DE.UTF-8");
        logged.clear();
        log_before_ = qInstallMessageHandler([](QtMsgType, const QMessageLogContext&, const QString& message) {
            logged.push_back(message.toStdString());
            TranslateTextInDomain(u"log"_s, message);  // a log may have texts of its own
        });
    }
    ~Translator() override {
        StopTranslator();
        qInstallMessageHandler(log_before_);
        qputenv("LANG", language_before_);
    }

    void Write(const QString& language, const Translations& texts, const QString& domain = u"default"_s) const {
        WriteFile(CatalogPath(Folder.path(), language, domain), CatalogFile(texts));
    }
    void Start() const { StartTranslator(Folder.path() + u'/'); }

    const QTemporaryDir Folder;

private:
    QtMessageHandler log_before_;
    const QByteArray language_before_ = qgetenv("LANG");
};

TEST_F(Translator, SpeaksTheLanguageOfTheEnvironment) {
    EXPECT_EQ(TranslateLibraryText(u"Open"_s), u"Open");
    Write(u"de"_s, {{"Open", "Öffnen"}});
    Start();
    EXPECT_EQ(TranslateLibraryText(u"Open"_s), u"Öffnen");
    EXPECT_EQ(TranslateText(u"Open"_s), u"Öffnen");

    Write(u"de_DE"_s, {{"Open", "Aufmachen"}});
    EXPECT_EQ(TranslateText(u"Open"_s), u"Öffnen") << "a catalog is read once";
    Start();
    EXPECT_EQ(TranslateText(u"Open"_s), u"Aufmachen") << "the country's catalog comes first";
    StopTranslator();
    EXPECT_EQ(TranslateLibraryText(u"Open"_s), u"Open");
    EXPECT_THAT(logged, ::testing::IsEmpty());
}

TEST_F(Translator, ChangesOnlyTextsThatHaveAnEntry) {
    Write(u"de"_s, {{"", "Content-Type: text/plain\n"}, {"Read\nme", "Lies\nmich"}});
    Start();
    EXPECT_EQ(TranslateText(u"Read\r\nme"_s), u"Lies\r\nmich");
    for (const QString& text : {u""_s, u"\r"_s, u"another\ntext"_s})
        EXPECT_EQ(TranslateText(text), text);
}

TEST_F(Translator, AsksTheDomainsOfLibraryTextsInTheirOrder) {
    Write(u"de"_s, {{"Port", "Anschluss"}});
    Write(u"de"_s, {{"Port", "Hafen"}, {"Parity", "Parität"}}, u"vansel"_s);
    Start();
    EXPECT_EQ(TranslateLibraryText(u"Parity"_s), u"Parity");
    AddResourceStringDomain(u"vansel"_s);
    EXPECT_EQ(TranslateLibraryText(u"Parity"_s), u"Parität");
    EXPECT_EQ(TranslateLibraryText(u"Port"_s), u"Anschluss");
    EXPECT_EQ(TranslateText(u"Parity"_s), u"Parity") << "by the default domain alone";
    EXPECT_EQ(TranslateTextInDomain(u"vansel"_s, u"Port"_s), u"Hafen");
}

TEST_F(Translator, TellsWhenTextsReadDifferently) {
    Write(u"de"_s, {{"Open", "Öffnen"}});
    Write(u"fr"_s, {{"Open", "Ouvrir"}});
    Start();
    std::vector<std::string> shown;
    const Listening listening =
        LibraryTextsChanged().Add([&] { shown.push_back(TranslateLibraryText(u"Open"_s).toStdString()); });
    DefaultInstance()->UseLanguage(u"fr"_s);
    DefaultInstance()->BindTextDomain(u"default"_s, Folder.path());
    AddResourceStringDomain(u"vansel"_s);
    TTranslatorInstance(Folder.path(), {}).UseLanguage(u"de"_s);  // not the program's
    EXPECT_THAT(shown, ::testing::ElementsAre("Ouvrir", "Open", "Open"));
}

TEST_F(Translator, RefusesATranslationThatEndsInHalfACharacter) {
    Write(u"de"_s, {{"Foot", "Fu\xC3"}});
    Start();
    EXPECT_THROW(DefaultInstance()->TranslateInDomain(u"default"_s, u"Foot"_s), Exception);
}

TEST_F(Translator, ReachesTheTextsOfExceptions) {
    Write(u"de"_s, {{"Stream read error", "Lesefehler"}});
    Start();
    EXPECT_EQ(EReadError().Message(), u"Lesefehler"_s);
}

TEST_F(Translator, LosesNoTextToABadCatalog) {
    const QString path = CatalogPath(Folder.path(), u"de"_s);
    WriteFile(path, "no catalog");
    Start();
    const QString fault = u"This file is not a valid GNU gettext mo file: "_s + path;
    for (int i = 0; i < 2; ++i)
        EXPECT_THROW(TranslateTextInDomain(u"default"_s, u"Open"_s), ECatalogError);
    for (const QString& text : {u"Open"_s, u"Close"_s}) {
        EXPECT_EQ(TranslateLibraryText(text), text);
        EXPECT_THROW(TranslateText(text), ECatalogError) << "only library texts can do without";
    }
    EXPECT_THAT(logged, ::testing::ElementsAre(fault.toStdString()));
    Write(u"de"_s, {{"Open", "Öffnen"}});
    EXPECT_EQ(TranslateLibraryText(u"Open"_s), u"Open") << "it isn't read for each text";
    EXPECT_EQ(TranslateText(u"Open"_s), u"Öffnen");
    EXPECT_EQ(TranslateLibraryText(u"Open"_s), u"Öffnen");

    Write(u"de"_s, {{"Close", "Schlie\xDF"
                              "en"},
                    {"Empty", ""},
                    {"Open", "Öffnen"}});
    Start();
    EXPECT_THROW(TranslateTextInDomain(u"default"_s, u"Close"_s), Exception);
    logged.clear();
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(TranslateLibraryText(u"Close"_s), u"Close");
        EXPECT_EQ(TranslateLibraryText(u"Empty"_s), u"Empty");
        EXPECT_EQ(TranslateLibraryText(u"Open"_s), u"Öffnen");
    }
    EXPECT_EQ(logged.size(), 2);
}

// The text of a read error is itself one that the catalog is asked for.
TEST_F(Translator, AsksNoCatalogWhyItCannotBeRead) {
    const QString path = CatalogPath(Folder.path(), u"de"_s);
    for (const bool is_pipe : {false, true}) {
        ASSERT_TRUE(is_pipe ? QDir().rmdir(path) && mkfifo(qUtf8Printable(path), 0600) == 0 : QDir().mkpath(path));
        logged.clear();
        Start();
        EXPECT_EQ(TranslateLibraryText(u"Open"_s), u"Open");
        EXPECT_THAT(logged, ::testing::ElementsAre((u"Cannot open file "_s + path).toStdString()));
    }
}

TEST_F(Translator, ChangesItsLanguageWhileOthersRead) {
    Write(u"de"_s, {{"Open", "Öffnen"}});
    Write(u"fr"_s, {{"Open", "Ouvrir"}});
    TTranslatorInstance translator(Folder.path(), {});
    std::atomic<bool> is_over = false;
    std::thread reader([&] {
        while (!is_over)
            EXPECT_NE(translator.TranslateResourceText(u"Open"_s), u"Open");
    });
    for (int i = 0; i < 50; ++i) {
        translator.UseLanguage(i % 2 ? u"de"_s : u"fr"_s);
        translator.AddResourceStringDomain(QString::number(i));
    }
    is_over = true;
    reader.join();
    EXPECT_EQ(translator.Translate(u"Open"_s), u"Öffnen");
}

}  // namespace

}  // namespace kwv
