// A catalog of translated texts, as msgfmt writes it (.mo): read into memory, checked whole, and never changed.
#pragma once

#include "platform/base/errors.h"

#include <QByteArray>
#include <optional>
#include <vector>

namespace kwv {

// A catalog that is there and can't be used.
class ECatalogError : public Exception {
public:
    using Exception::Exception;
};

class MessageCatalog {
public:
    MessageCatalog() = default;                                        // knows no text
    MessageCatalog(const QByteArray& file, const QString& file_name);  // the name is for the error

    // The translation, if there is one. Both are UTF-8.
    std::optional<QByteArray> Find(QByteArrayView text) const;

    bool operator==(const MessageCatalog& other) const { return file_ == other.file_; }

private:
    struct Entry {
        QByteArrayView Original, Translation;  // in the file
    };

    QByteArray file_;
    std::vector<Entry> entries_;  // sorted by their originals
};

}  // namespace kwv
