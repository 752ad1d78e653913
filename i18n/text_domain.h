// The texts of one name, such as "default". The catalog for the language is looked for when the first text is:
//
//     locale/de_DE/LC_MESSAGES/default.mo     or else
//     locale/de/LC_MESSAGES/default.mo
//
// Any thread may ask for a text.
#pragma once

#include "i18n/appended_files.h"
#include "i18n/message_catalog.h"
#include "i18n/read_mostly.h"

#include <mutex>

namespace kwv {

class TDomain {
public:
    TDomain(const QString& name, const QString& directory, const QString& language, const AppendedFiles& appended);

    const QString& Name() const { return name_; }
    void SetDirectory(const QString& directory);
    void SetLanguage(const QString& code);

    // The translation, or the text itself; both are UTF-8. ECatalogError when there is a catalog and it can't be read:
    // the next look-up tries again.
    QByteArray Lookup(const QByteArray& text);

    // For those who can do without a translation, so that they don't read a bad catalog for each text. It holds until
    // the directory or the language changes, or somebody else could read the catalog.
    void GiveUp() { is_given_up_ = true; }
    bool IsGivenUp() const { return is_given_up_; }

private:
    const MessageCatalog& OpenCatalog();
    std::unique_ptr<const MessageCatalog> ReadCatalog() const;

    const QString name_;
    const AppendedFiles& appended_;
    std::mutex lock_;    // of all that follows, except look-ups in the catalog
    QString directory_;  // ends with "/"
    QString language_;
    ReadMostly<MessageCatalog> catalog_;  // none: it hasn't been looked for
    std::atomic<bool> is_given_up_ = false;
};

}  // namespace kwv
