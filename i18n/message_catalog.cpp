#include "i18n/message_catalog.h"

#include <QtEndian>
#include <algorithm>

namespace kwv {

namespace {

constexpr quint32 Magic = 0x950412DE;

// Where the numbers of the header stand.
constexpr quint64 Count = 8;
constexpr quint64 Originals = 12;
constexpr quint64 Translations = 16;
constexpr qsizetype HeaderSize = 20;

// The numbers and texts of a file, whichever byte comes first in it. Offsets have 32 bits: sums of two don't overflow.
class Reader {
public:
    explicit Reader(QByteArrayView file) : file_(file) {
        if (file.size() < HeaderSize)
            return;
        is_big_endian_ = qFromBigEndian<quint32>(file.data()) == Magic;
        is_catalog_ = is_big_endian_ || qFromLittleEndian<quint32>(file.data()) == Magic;
    }

    bool IsCatalog() const { return is_catalog_; }
    bool Has(quint64 offset, quint64 size) const { return offset + size <= quint64(file_.size()); }

    quint64 Number(quint64 offset) const {
        const char* const number = file_.data() + offset;
        return is_big_endian_ ? qFromBigEndian<quint32>(number) : qFromLittleEndian<quint32>(number);
    }

    // Described by a row of a table: its length, then its offset.
    std::optional<QByteArrayView> Text(quint64 row) const {
        const quint64 length = Number(row), offset = Number(row + 4);
        if (!Has(offset, length))
            return {};
        return file_.sliced(qsizetype(offset), qsizetype(length));
    }

private:
    QByteArrayView file_;
    bool is_big_endian_ = false;
    bool is_catalog_ = false;
};

}  // namespace

MessageCatalog::MessageCatalog(const QByteArray& file, const QString& file_name) : file_(file) {
    const ECatalogError damaged(u"This file is not a valid GNU gettext mo file: "_s + file_name);
    const Reader reader(file_);
    if (!reader.IsCatalog())
        throw damaged;
    const quint64 count = reader.Number(Count);
    const quint64 originals = reader.Number(Originals), translations = reader.Number(Translations);
    if (!reader.Has(originals, 8 * count) || !reader.Has(translations, 8 * count))
        throw damaged;
    entries_.reserve(count);
    for (quint64 row = 0; row < 8 * count; row += 8) {
        const auto original = reader.Text(originals + row), translation = reader.Text(translations + row);
        if (!original || !translation)
            throw damaged;
        entries_.push_back({*original, *translation});
    }
}

std::optional<QByteArray> MessageCatalog::Find(QByteArrayView text) const {
    const auto found = std::ranges::lower_bound(entries_, text, {}, &Entry::Original);
    if (found == entries_.end() || found->Original != text)
        return {};
    return found->Translation.toByteArray();
}

}  // namespace kwv
