#include "i18n/translator.h"

#include "platform/base/library_texts.h"

#include <QCoreApplication>
#include <QDir>
#include <QLocale>
#include <QStringDecoder>

namespace kwv {

namespace {

QString LanguageOfEnvironment() {
    QString language = qEnvironmentVariable("LANG");
    if (language.isEmpty())
        language = QLocale::system().name();
    return language.section(u'.', 0, 0);  // de_DE.UTF-8
}

// Catalogs have single line feeds.
QByteArray RemoveCarriageReturns(QByteArray text) { return text.replace('\r', ""); }
QByteArray AddCarriageReturns(QByteArray text) { return text.replace("\r\n", "\n").replace("\n", "\r\n"); }

QString TranslationIn(TDomain& domain, const QString& text) {
    const QByteArray original = RemoveCarriageReturns(text.toUtf8());
    if (original.isEmpty())
        return text;  // the catalog's header is kept under the empty text
    const QByteArray translation = domain.Lookup(original);
    if (translation == original)
        return text;
    QStringDecoder utf8(QStringDecoder::Utf8, QStringDecoder::Flag::Stateless);  // a cut character is an error too
    const QString translated = utf8(AddCarriageReturns(translation));
    if (translated.isEmpty() || utf8.hasError())
        throw Exception(u"Error: Could not translate %1. Probably because the mo file doesn't contain utf-8 encoded "
                        "translations."_s.arg(text));
    return translated;
}

std::unique_ptr<TTranslatorInstance>& Instance() {
    static std::unique_ptr<TTranslatorInstance> instance;
    return instance;
}

}  // namespace

TTranslatorInstance::TTranslatorInstance(const QString& folder, const QString& program)
    : appended_(folder, program), locale_directory_(QDir(folder).filePath(u"locale"_s)) {
    UseLanguage({});
    SetTextDomain(u"default"_s);
    AddResourceStringDomain(u"default"_s);
}

void TTranslatorInstance::UseLanguage(const QString& code) {
    {
        const std::lock_guard lock(lock_);
        language_ = code.isEmpty() ? LanguageOfEnvironment() : code;
        for (const auto& domain : domains_)
            domain->SetLanguage(language_);
    }
    TellOfNewTexts();
}

QString TTranslatorInstance::CurrentLanguage() {
    const std::lock_guard lock(lock_);
    return language_;
}

void TTranslatorInstance::BindTextDomain(const QString& domain, const QString& directory) {
    FindOrCreateDomain(domain).SetDirectory(directory);
    TellOfNewTexts();
}

void TTranslatorInstance::SetTextDomain(const QString& domain) { text_domain_ = &FindOrCreateDomain(domain); }

void TTranslatorInstance::AddResourceStringDomain(const QString& domain) {
    TDomain& added = FindOrCreateDomain(domain);
    {
        const std::lock_guard lock(lock_);
        const DomainList* const present = resource_domains_.Get();
        auto domains = std::make_unique<DomainList>(present ? *present : DomainList());
        domains->push_back(&added);
        resource_domains_.Set(std::move(domains));
    }
    TellOfNewTexts();
}

void TTranslatorInstance::TellOfNewTexts() const {
    if (this == DefaultInstance())
        LibraryTextsChanged().Tell();
}

QString TTranslatorInstance::Translate(const QString& text) { return TranslationIn(*text_domain_, text); }

QString TTranslatorInstance::TranslateResourceText(const QString& text) {
    for (TDomain* const domain : *resource_domains_.Get()) {
        const QString translated = TranslateOrKeep(*domain, text);
        if (translated != text)
            return translated;
    }
    return text;
}

QString TTranslatorInstance::TranslateInDomain(const QString& domain, const QString& text) {
    return TranslationIn(FindOrCreateDomain(domain), text);
}

TDomain& TTranslatorInstance::FindOrCreateDomain(const QString& name) {
    const std::lock_guard lock(lock_);
    for (const auto& domain : domains_)
        if (domain->Name() == name)
            return *domain;
    return *domains_.emplace_back(std::make_unique<TDomain>(name, locale_directory_, language_, appended_));
}

QString TTranslatorInstance::TranslateOrKeep(TDomain& domain, const QString& text) {
    if (domain.IsGivenUp())
        return text;
    try {
        return TranslationIn(domain, text);
    } catch (const ECatalogError& error) {
        domain.GiveUp();  // or every text would read the file again
        LogOnce(error.Message());
    } catch (const Exception& error) {
        LogOnce(error.Message());
    }
    return text;
}

void TTranslatorInstance::LogOnce(const QString& message) {
    const auto is_new = [&] {
        const std::lock_guard lock(lock_);
        return logged_.insert(message).second;
    };
    if (is_new())
        qWarning("%s", qUtf8Printable(message));
}

void StartTranslator(const QString& folder) {
    Instance() = std::make_unique<TTranslatorInstance>(folder, QCoreApplication::applicationFilePath());
    SetLibraryTextTranslator([](const QString& text) { return Instance()->TranslateResourceText(text); });
}

void StopTranslator() {
    SetLibraryTextTranslator(nullptr);
    Instance().reset();
}

TTranslatorInstance* DefaultInstance() { return Instance().get(); }

QString TranslateText(const QString& text) { return Instance() ? Instance()->Translate(text) : text; }

QString TranslateTextInDomain(const QString& domain, const QString& text) {
    return Instance() ? Instance()->TranslateInDomain(domain, text) : text;
}

void AddResourceStringDomain(const QString& domain) {
    if (Instance())
        Instance()->AddResourceStringDomain(domain);
}

}  // namespace kwv
