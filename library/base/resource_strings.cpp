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

int TqkResourceStringsRepository::IndexOfProduct(const QString& name) const {
    const auto product = std::ranges::find(products_, name, &Product::Name);
    return product == products_.end() ? -1 : int(product - products_.begin());
}

void TqkResourceStringsRepository::UnregisterProduct(const QString& name) {
    const int index = IndexOfProduct(name);
    if (index < 0)
        return;
    for (const ResourceString& string : products_[std::size_t(index)].Strings)
        translations_.remove(&string);
    products_.erase(products_.begin() + index);
}

void TqkResourceStringsRepository::TranslateProduct(const QString& name, const QHash<QString, QString>& texts) {
    const int index = IndexOfProduct(name);
    if (index < 0)
        throw EqkException(u"No texts are registered for \"%1\""_tr.arg(name));
    for (const ResourceString& string : products_[std::size_t(index)].Strings) {
        const auto text = texts.constFind(QString::fromLatin1(string.Name));
        if (text != texts.cend())
            translations_[&string] = *text;
        else
            translations_.remove(&string);
    }
    LibraryTextsChanged().Tell();
}

}  // namespace kwv
