// Settings in a text file of sections and keys. Names ignore case; what others wrote in the file, comments too, stays.
#pragma once

#include <QStringConverter>
#include <QStringList>
#include <memory>
#include <optional>

namespace kwv {

class TIniFile {
public:
    // A missing file is an empty one. One that is there and can't be read is an error.
    explicit TIniFile(const QString& path);
    ~TIniFile();

    QString ReadString(const QString& section, const QString& key, const QString& fallback) const;
    // Both in the order of the file.
    QStringList Sections() const;
    QStringList Keys(const QString& section) const;

    // Writes the file at once, or throws and leaves it as it was.
    void WriteString(const QString& section, const QString& key, const QString& value);

    // Changes that wait for Save. What such a file couldn't give back is refused: a key with "=" in it, for example.
    void SetString(const QString& section, const QString& key, const QString& value);
    void DeleteSection(const QString& section);
    void Save() const;

private:
    struct Entries;

    QString path_;
    std::unique_ptr<Entries> entries_;
    // The file keeps its encoding. None: the 8-bit code page.
    std::optional<QStringConverter::Encoding> encoding_ = QStringConverter::Utf8;
};

}  // namespace kwv
