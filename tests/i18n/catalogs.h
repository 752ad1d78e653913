// Makes message catalogs, as msgfmt would write them, and puts them where a program looks for them.
#pragma once

#include <QByteArray>
#include <QDir>
#include <QtEndian>
#include <map>

namespace kwv {

using Translations = std::map<QByteArray, QByteArray>;

inline QByteArray CatalogFile(const Translations& texts, bool is_big_endian = false) {
    QByteArray rows, strings;
    const auto add = [&](QByteArray& target, std::size_t number) {
        const auto bytes = is_big_endian ? qToBigEndian(quint32(number)) : qToLittleEndian(quint32(number));
        target.append(reinterpret_cast<const char*>(&bytes), sizeof bytes);
    };
    const std::size_t header = 28, table = 8 * texts.size();
    const auto add_text = [&](const QByteArray& text) {
        add(rows, text.size());
        add(rows, header + 2 * table + strings.size());
        strings += text + '\0';
    };
    for (const auto& [original, translation] : texts)
        add_text(original);
    for (const auto& [original, translation] : texts)
        add_text(translation);
    QByteArray file;
    for (const std::size_t number : {std::size_t(0x950412DE), std::size_t(0), texts.size(), header, header + table,
                                     std::size_t(0), header + 2 * table})
        add(file, number);
    return file + rows + strings;
}

inline void WriteFile(const QString& path, const QByteArray& bytes) {
    QDir().mkpath(QFileInfo(path).path());
    QFile file(path);
    if (!file.open(QIODevice::WriteOnly) || file.write(bytes) != bytes.size())
        qFatal("%s can't be written", qUtf8Printable(path));
}

inline QString CatalogPath(const QString& folder, const QString& language, const QString& domain = u"default"_s) {
    return folder + u"/locale/"_s + language + u"/LC_MESSAGES/"_s + domain + u".mo"_s;
}

}  // namespace kwv
