#include "library/base/resource_strings.h"

#include "library/base/errors.h"
#include "platform/base/library_texts.h"

namespace kwv {

using Product = TqkResourceStringsRepository::Product;

TqkResourceStringsRepository& GetResourceStringsRepository() {
    static TqkResourceStringsRepository repository;
    return repository;
}

QString GetLibraryResourceString(const ResourceString& string) {
    const auto& translations = GetResourceStringsRepository().translations_;
    const auto found = translations.constFind(&string);
    return found != translations.cend() ? *found : TranslateLibraryText(QString::fromUtf8(string.Text));
}

void TqkResourceStringsRepository::RegisterProduct(const QString& name, std::span<const ResourceString> strings) {
    products_.push_back({name, strings});
}

void TqkResourceStringsRepository::UnregisterProduct(const QString& name) {
    const auto product = std::ranges::find(products_, name, &Product::Name);
    if (product == products_.end())
        return;
    for (const ResourceString& string : product->Strings)
        translations_.remove(&string);
    products_.erase(product);
}

void TqkResourceStringsRepository::TranslateProduct(const QString& name, const QHash<QString, QString>& texts) {
    const auto product = std::ranges::find(products_, name, &Product::Name);
    if (product == products_.end())
        throw EqkException(u"No texts are registered for \"%1\""_tr.arg(name));
    for (const ResourceString& string : product->Strings) {
        const auto text = texts.constFind(QString::fromLatin1(string.Name));
        if (text != texts.cend())
            translations_[&string] = *text;
        else
            translations_.remove(&string);
    }
    LibraryTextsChanged().Tell();
}

}  // namespace kwv
