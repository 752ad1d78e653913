#include "i18n/text_domain.h"

#include <QFileInfo>

namespace kwv {

namespace {

QString WithSlash(const QString& directory) { return directory.endsWith(u'/') ? directory : directory + u'/'; }

}  // namespace

TDomain::TDomain(const QString& name, const QString& directory, const QString& language, const AppendedFiles& appended)
    : name_(name), appended_(appended), directory_(WithSlash(directory)), language_(language) {}

void TDomain::SetDirectory(const QString& directory) {
    const std::lock_guard lock(lock_);
    directory_ = WithSlash(directory);
    catalog_.Clear();
    is_given_up_ = false;
}

void TDomain::SetLanguage(const QString& code) {
    const std::lock_guard lock(lock_);
    language_ = code;
    catalog_.Clear();
    is_given_up_ = false;
}

QByteArray TDomain::Lookup(const QByteArray& text) {
    const MessageCatalog* const catalog = catalog_.Get();
    return (catalog ? *catalog : OpenCatalog()).Find(text).value_or(text);
}

const MessageCatalog& TDomain::OpenCatalog() {
    const std::lock_guard lock(lock_);
    if (const MessageCatalog* const opened_meanwhile = catalog_.Get())
        return *opened_meanwhile;
    const MessageCatalog* const opened = catalog_.Set(ReadCatalog());
    is_given_up_ = false;
    return *opened;
}

std::unique_ptr<const MessageCatalog> TDomain::ReadCatalog() const {
    for (const QString& language : {language_, language_.left(2)}) {
        const QString path = directory_ + language + u"/LC_MESSAGES/"_s + name_ + u".mo"_s;
        if (!appended_.Contains(path) && !QFileInfo::exists(path))
            continue;
        const std::optional<QByteArray> file = appended_.Read(path);
        if (!file)
            throw ECatalogError(u"Cannot open file "_s + path);
        return std::make_unique<MessageCatalog>(*file, path);
    }
    return std::make_unique<MessageCatalog>();
}

}  // namespace kwv
