// Translates the program's texts by the catalogs in the folder "locale" beside it. Texts that no catalog knows stay as
// they are.
#pragma once

#include "i18n/text_domain.h"

#include <set>

namespace kwv {

class TTranslatorInstance {
public:
    // The language is the one of the environment.
    TTranslatorInstance(const QString& folder, const QString& program);

    // What changes the texts of the program's translator tells LibraryTextsChanged, so that its windows follow.
    // Captions that the program has set itself are its own to set again then. Numbers and dates keep their formats,
    // which PinFormats changes.
    void UseLanguage(const QString& code);  // such as de_DE; "": the environment's
    QString CurrentLanguage();
    const QString& LocaleDirectory() const { return locale_directory_; }  // of domains that aren't bound to another
    void BindTextDomain(const QString& domain, const QString& directory);
    void SetTextDomain(const QString& domain);  // the one of Translate; "default" at first
    QString CurrentTextDomain() const { return text_domain_.load()->Name(); }
    void AddResourceStringDomain(const QString& domain);  // tried after those that are there

    // These say by an exception what is wrong with a catalog.
    QString Translate(const QString& text);
    QString TranslateInDomain(const QString& domain, const QString& text);

    // By the first domain that knows another text. Library texts come this way, those of errors too, so whatever is
    // wrong with a catalog, the log gets a line and the text stays as it is.
    QString TranslateResourceText(const QString& text);

private:
    using DomainList = std::vector<TDomain*>;

    void TellOfNewTexts() const;
    TDomain& FindOrCreateDomain(const QString& name);
    QString TranslateOrKeep(TDomain& domain, const QString& text);
    void LogOnce(const QString& message);

    const AppendedFiles appended_;
    const QString locale_directory_;
    std::atomic<TDomain*> text_domain_ = nullptr;
    ReadMostly<DomainList> resource_domains_;

    std::mutex lock_;  // of all that follows
    QString language_;
    std::vector<std::unique_ptr<TDomain>> domains_;
    std::set<QString> logged_;
};

// The one translator, which also translates what the library shows. The folder is the program's.
void StartTranslator(const QString& folder);
void StopTranslator();
TTranslatorInstance* DefaultInstance();  // null before the start and after the stop

// Without the translator, texts stay as they are. A catalog that can't be used is an exception.
QString TranslateText(const QString& text);
QString TranslateTextInDomain(const QString& domain, const QString& text);
void AddResourceStringDomain(const QString& domain);

}  // namespace kwv
