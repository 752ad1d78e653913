// The texts that the library shows. Each folder has a table of its own and registers it as a product, so that an
// application can find the texts. What they read goes through the translator (platform/base/library_texts.h).
//
//     inline constexpr ResourceString GridStrings[] = {
//         {"sqvGridFilterIsEmpty", "<Filter is Empty>"},
//         …
//     };
//     inline QString GridString(StringOf<GridStrings> name) { return GetLibraryResourceString(name); }
//
//     caption = GridString("sqvGridFilterIsEmpty");     // a name that isn't in the table doesn't compile
#pragma once

#include <QString>
#include <span>
#include <string_view>
#include <vector>

namespace kwv {

struct ResourceString {
    const char* Name;
    const char* Text;  // UTF-8
};

template <const auto& Strings>
class StringOf {
public:
    consteval StringOf(const char* name) : string_(Find(name)) {}
    constexpr operator const ResourceString&() const { return *string_; }

private:
    static consteval const ResourceString* Find(std::string_view name) {
        for (const ResourceString& string : Strings)
            if (string.Name == name)
                return &string;
        throw "no text has this name";
    }
    const ResourceString* string_;
};

// As it reads now, by way of the translator. Not to be kept.
QString GetLibraryResourceString(const ResourceString& string);

class TqkResourceStringsRepository {
public:
    struct Product {
        QString Name;
        std::span<const ResourceString> Strings;
    };

    const std::vector<Product>& Products() const { return products_; }
    int IndexOfProduct(const QString& name) const;  // the earliest of that name, or −1
    void RegisterProduct(const QString& name, std::span<const ResourceString> strings);
    void UnregisterProduct(const QString& name);

private:
    std::vector<Product> products_;
};
TqkResourceStringsRepository& GetResourceStringsRepository();

}  // namespace kwv
