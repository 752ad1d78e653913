#include "library/base/resource_strings.h"

#include "platform/base/library_texts.h"

namespace kwv {

using Product = TqkResourceStringsRepository::Product;

TqkResourceStringsRepository& GetResourceStringsRepository() {
    static TqkResourceStringsRepository repository;
    return repository;
}

QString GetLibraryResourceString(const ResourceString& string) {
    return TranslateLibraryText(QString::fromUtf8(string.Text));
}

void TqkResourceStringsRepository::RegisterProduct(const QString& name, std::span<const ResourceString> strings) {
    products_.push_back({name, strings});
}

int TqkResourceStringsRepository::IndexOfProduct(const QString& name) const {
    const auto product = std::ranges::find(products_, name, &Product::Name);
    return product == products_.end() ? -1 : int(product - products_.begin());
}

void TqkResourceStringsRepository::UnregisterProduct(const QString& name) {
    if (const int index = IndexOfProduct(name); index >= 0)
        products_.erase(products_.begin() + index);
}

}  // namespace kwv
