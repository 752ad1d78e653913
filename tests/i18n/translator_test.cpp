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
            TranslateTextInDomain(u"log"_qs, message);  // a log may have texts of its own
        });
    }
    ~Translator() override {
        StopTranslator();
        qInstallMessageHandler(log_before_);
        qputenv("LANG", language_before_);
    }

    void Write(const QString& language, const Translations& texts, const QString& domain = u"default"_qs) const {
        WriteFile(CatalogPath(Folder.path(), language, domain), CatalogFile(texts));
    }
    void Start() const { StartTranslator(Folder.path() + u'/'); }

    const QTemporaryDir Folder;

private:
    QtMessageHandler log_before_;
    const QByteArray language_before_ = qgetenv("LANG");
};

TEST_F(Translator, SpeaksTheLanguageOfTheEnvironment) {
    EXPECT_EQ(TranslateLibraryText(u"Open"_qs), u"Open");
    Write(u"de"_qs, {{"Open", "Öffnen"}});
    Start();
    EXPECT_EQ(TranslateLibraryText(u"Open"_qs), u"Öffnen");
    EXPECT_EQ(TranslateText(u"Open"_qs), u"Öffnen");

    Write(u"de_DE"_qs, {{"Open", "Aufmachen"}});
    EXPECT_EQ(TranslateText(u"Open"_qs), u"Öffnen") << "a catalog is read once";
    Start();
    EXPECT_EQ(TranslateText(u"Open"_qs), u"Aufmachen") << "the country's catalog comes first";
    StopTranslator();
    EXPECT_EQ(TranslateLibraryText(u"Open"_qs), u"Open");
    EXPECT_THAT(logged, ::testing::IsEmpty());
}

TEST_F(Translator, ChangesOnlyTextsThatHaveAnEntry) {
    Write(u"de"_qs, {{"", "Content-Type: text/plain\n"}, {"Read\nme", "Lies\nmich"}});
    Start();
    EXPECT_EQ(TranslateText(u"Read\r\nme"_qs), u"Lies\r\nmich");
    for (const QString& text : {u""_qs, u"\r"_qs, u"another\ntext"_qs})
        EXPECT_EQ(TranslateText(text), text);
}

TEST_F(Translator, AsksTheDomainsOfLibraryTextsInTheirOrder) {
    Write(u"de"_qs, {{"Port", "Anschluss"}});
    Write(u"de"_qs, {{"Port", "Hafen"}, {"Parity", "Parität"}}, u"vansel"_qs);
    Start();
    EXPECT_EQ(TranslateLibraryText(u"Parity"_qs), u"Parity");
    AddResourceStringDomain(u"vansel"_qs);
    EXPECT_EQ(TranslateLibraryText(u"Parity"_qs), u"Parität");
    EXPECT_EQ(TranslateLibraryText(u"Port"_qs), u"Anschluss");
    EXPECT_EQ(TranslateText(u"Parity"_qs), u"Parity") << "by the default domain alone";
    EXPECT_EQ(TranslateTextInDomain(u"vansel"_qs, u"Port"_qs), u"Hafen");
}

TEST_F(Translator, TellsWhenTextsReadDifferently) {
    Write(u"de"_qs, {{"Open", "Öffnen"}});
    Write(u"fr"_qs, {{"Open", "Ouvrir"}});
    Start();
    std::vector<std::string> shown;
    const Listening listening =
        LibraryTextsChanged().Add([&] { shown.push_back(TranslateLibraryText(u"Open"_qs).toStdString()); });
    DefaultInstance()->UseLanguage(u"fr"_qs);
    DefaultInstance()->BindTextDomain(u"default"_qs, Folder.path());
    AddResourceStringDomain(u"vansel"_qs);
    TTranslatorInstance(Folder.path(), {}).UseLanguage(u"de"_qs);  // not the program's
    EXPECT_THAT(shown, ::testing::ElementsAre("Ouvrir", "Open", "Open"));
}

TEST_F(Translator, RefusesATranslationThatEndsInHalfACharacter) {
    Write(u"de"_qs, {{"Foot", "Fu\xC3"}});
    Start();
    EXPECT_THROW(DefaultInstance()->TranslateInDomain(u"default"_qs, u"Foot"_qs), Exception);
}

TEST_F(Translator, ReachesTheTextsOfExceptions) {
    Write(u"de"_qs, {{"Stream read error", "Lesefehler"}});
    Start();
    EXPECT_EQ(EReadError().Message(), u"Lesefehler"_qs);
}

TEST_F(Translator, LosesNoTextToABadCatalog) {
    const QString path = CatalogPath(Folder.path(), u"de"_qs);
    WriteFile(path, "no catalog");
    Start();
    const QString fault = u"This file is not a valid GNU gettext mo file: "_qs + path;
    for (int i = 0; i < 2; ++i)
        EXPECT_THROW(TranslateTextInDomain(u"default"_qs, u"Open"_qs), ECatalogError);
    for (const QString& text : {u"Open"_qs, u"Close"_qs}) {
        EXPECT_EQ(TranslateLibraryText(text), text);
        EXPECT_THROW(TranslateText(text), ECatalogError) << "only library texts can do without";
    }
    EXPECT_THAT(logged, ::testing::ElementsAre(fault.toStdString()));
    Write(u"de"_qs, {{"Open", "Öffnen"}});
    EXPECT_EQ(TranslateLibraryText(u"Open"_qs), u"Open") << "it isn't read for each text";
    EXPECT_EQ(TranslateText(u"Open"_qs), u"Öffnen");
    EXPECT_EQ(TranslateLibraryText(u"Open"_qs), u"Öffnen");

    Write(u"de"_qs, {{"Close", "Schlie\xDF"
                               "en"},
                     {"Empty", ""},
                     {"Open", "Öffnen"}});
    Start();
    EXPECT_THROW(TranslateTextInDomain(u"default"_qs, u"Close"_qs), Exception);
    logged.clear();
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(TranslateLibraryText(u"Close"_qs), u"Close");
        EXPECT_EQ(TranslateLibraryText(u"Empty"_qs), u"Empty");
        EXPECT_EQ(TranslateLibraryText(u"Open"_qs), u"Öffnen");
    }
    EXPECT_EQ(logged.size(), 2);
}

// The text of a read error is itself one that the catalog is asked for.
TEST_F(Translator, AsksNoCatalogWhyItCannotBeRead) {
    const QString path = CatalogPath(Folder.path(), u"de"_qs);
    for (const bool is_pipe : {false, true}) {
        ASSERT_TRUE(is_pipe ? QDir().rmdir(path) && mkfifo(qUtf8Printable(path), 0600) == 0 : QDir().mkpath(path));
        logged.clear();
        Start();
        EXPECT_EQ(TranslateLibraryText(u"Open"_qs), u"Open");
        EXPECT_THAT(logged, ::testing::ElementsAre((u"Cannot open file "_qs + path).toStdString()));
    }
}

TEST_F(Translator, ChangesItsLanguageWhileOthersRead) {
    Write(u"de"_qs, {{"Open", "Öffnen"}});
    Write(u"fr"_qs, {{"Open", "Ouvrir"}});
    TTranslatorInstance translator(Folder.path(), {});
    std::atomic<bool> is_over = false;
    std::thread reader([&] {
        while (!is_over)
            EXPECT_NE(translator.TranslateResourceText(u"Open"_qs), u"Open");
    });
    for (int i = 0; i < 50; ++i) {
        translator.UseLanguage(i % 2 ? u"de"_qs : u"fr"_qs);
        translator.AddResourceStringDomain(QString::number(i));
    }
    is_over = true;
    reader.join();
    EXPECT_EQ(translator.Translate(u"Open"_qs), u"Öffnen");
}

}  // namespace

}  // namespace kwv
