// Settings in a text file of sections and keys. Names ignore case; what others wrote in the file, comments too, stays.
// That holds for what they write while it is open here as well: saving makes only the changes that were made here.
#pragma once

#include <QStringList>
#include <memory>

namespace kwv {

class TIniFile {
public:
    enum class Quotes { IfNeeded, Always };

    // A missing file is an empty one. One that is there and can't be read is an error of what needs its entries, all
    // that follows here: so a program can open its settings before it can show a message.
    explicit TIniFile(const QString& path);
    ~TIniFile();

    const QString& Path() const { return path_; }

    QString ReadString(const QString& section, const QString& key, const QString& fallback) const;
    // Quotes around a value are no part of it. They can tell a text from a number that reads alike.
    bool IsQuoted(const QString& section, const QString& key) const;
    // Both in the order of the file.
    QStringList Sections() const;
    QStringList Keys(const QString& section) const;

    // Writes the file at once, or throws and leaves it as it was.
    void WriteString(const QString& section, const QString& key, const QString& value);

    // Changes that wait for Save. What such a file couldn't give back is refused: a key with "=" in it, for example.
    void SetString(const QString& section, const QString& key, const QString& value, Quotes quotes = Quotes::IfNeeded);
    void DeleteSection(const QString& section);
    void Save();

private:
    struct Entries;
    Entries& Present() const;
    QByteArray ReadFile() const;
    void TakeOver(const QByteArray& file) const;

    QString path_;
    // As they are here, and as the file had them when it was last read or saved.
    mutable std::unique_ptr<Entries> entries_, saved_;
};

}  // namespace kwv
