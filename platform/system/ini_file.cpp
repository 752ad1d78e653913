#include "platform/system/ini_file.h"

#include "platform/base/errors.h"
#include "platform/base/replace_file.h"
#include "platform/values/code_page.h"

#include <QDeadlineTimer>
#include <QFileInfo>
#include <QStringDecoder>
#include <QStringTokenizer>
#include <QThread>
#include <cerrno>
#include <fcntl.h>
#include <optional>
#include <sys/file.h>
#include <unistd.h>

#define SI_IMPLEMENTATION
#define SI_NO_CONVERSION  // it sees UTF-8 only
#include <SimpleIni.h>

namespace kwv {

using namespace std::chrono_literals;

namespace {

// SimpleIni keeps a comment with the entry below it. This one stands below the comment that ends the file; it is
// never written.
constexpr char LastSection[] = "end of file", EndOfFile[] = "[end of file]\n";

// It leaves out a line that is neither an entry nor a comment, such as a note that somebody made without a semicolon.
// Behind this sign such a line is a comment. The sign is never written either.
constexpr char NoteSign[] = ";\x01";

QByteArray WithSignedNotes(const QString& text) {
    QByteArray lines;
    std::optional<QStringView> end_of_value;  // the line below a value of several lines
    for (const QStringView line : QStringTokenizer(text, u'\n')) {
        const QStringView plain = line.trimmed();
        const QChar first = plain.isEmpty() ? u';' : plain.front();
        if (end_of_value) {
            if (plain.compare(*end_of_value, Qt::CaseInsensitive) == 0)
                end_of_value.reset();
        } else if (first != u';' && first != u'#') {
            const qsizetype end_of_name = plain.indexOf(first == u'[' ? u']' : u'=');
            if (end_of_name <= 0)
                lines += NoteSign;
            else if (const QStringView value = plain.sliced(end_of_name + 1).trimmed(); value.startsWith(u"<<<"))
                end_of_value = value.sliced(3);
        }
        lines += line.toUtf8() + '\n';
    }
    return lines;
}

bool HasQuotes(const QString& value) {
    return value.size() >= 2 && value.front() == value.back() && (value.front() == u'"' || value.front() == u'\'');
}

QStringList InFileOrder(CSimpleIniA::TNamesDepend entries) {
    entries.sort(CSimpleIniA::Entry::LoadOrder());
    QStringList names;
    for (const CSimpleIniA::Entry& entry : entries)
        names += QString::fromUtf8(entry.pItem);
    return names;
}

// Held while a file is read, changed and replaced, so that no other program does the same at that time. The lock is the
// folder's, since the file itself is replaced. The work goes on without one where a file system has no such locks, and
// where somebody keeps it for longer than saving takes: he has locked the folder for a reason of his own.
class FolderLock {
public:
    explicit FolderLock(const QString& folder)
        : folder_(open(QFile::encodeName(folder).constData(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)) {
        const QDeadlineTimer patience(3s);
        while (flock(folder_, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK && !patience.hasExpired())
            QThread::msleep(1);
    }
    ~FolderLock() {
        if (folder_ >= 0)
            close(folder_);
    }
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

private:
    const int folder_;
};

// Whether the system is sure of it. It isn't while the folder can't be entered, or its disk doesn't answer.
bool IsMissing(const QString& path) {
    return faccessat(AT_FDCWD, QFile::encodeName(path).constData(), F_OK, AT_SYMLINK_NOFOLLOW) != 0 && errno == ENOENT;
}

}  // namespace

struct TIniFile::Entries : CSimpleIniA {
    Entries() {
        SetUnicode();
        SetSpaces(false);
        SetMultiKey();   // else only the last one of equal keys would stay
        SetMultiLine();  // line breaks and outer blanks of a value survive
    }
    explicit Entries(const QByteArray& file);
    Entries(const Entries&) = delete;

    QStringList Sections() const {
        TNamesDepend names;
        GetAllSections(names);
        QStringList sections = InFileOrder(std::move(names));
        sections.removeOne(QLatin1String(LastSection));
        return sections;
    }
    QStringList Keys(const QByteArray& section) const {
        TNamesDepend names;
        GetAllKeys(section.constData(), names);
        return InFileOrder(std::move(names));
    }
    // Null when there is none.
    QByteArray Value(const QByteArray& section, const QString& key) const {
        return GetValue(section.constData(), key.toUtf8().constData());
    }
    void Set(const QByteArray& section, const QString& key, const QByteArray& value) {
        SetValue(section.constData(), key.toUtf8().constData(), value.constData(), nullptr, true);
    }
    void Remove(const QByteArray& section, const QString& key) {
        Delete(section.constData(), key.toUtf8().constData(), true);
    }
    QByteArray Bytes() const;

    void TakeChanges(const Entries& before, const Entries& after);

    // The file keeps its encoding. None: the 8-bit code page.
    std::optional<QStringConverter::Encoding> Encoding = QStringConverter::Utf8;

private:
    void TakeChanges(const Entries& before, const Entries& after, const QByteArray& section);
    void PutInOrder(const QByteArray& section, const QStringList& keys);
};

TIniFile::Entries::Entries(const QByteArray& file) : Entries() {
    Encoding = QStringConverter::encodingForData(file).value_or(QStringConverter::Utf8);
    QStringDecoder decoder(*Encoding);
    QString text = decoder(file);
    if (decoder.hasError()) {
        Encoding.reset();
        text = FromCodePage(file);
    }
    text.remove(QChar::Null);  // a crash may leave some; nothing behind them would be read
    const QByteArray lines = WithSignedNotes(text);
    LoadData((lines + EndOfFile).toStdString());
    if (!SectionExists(LastSection)) {  // A value of several lines that was cut off has taken this one as well.
        Reset();
        LoadData(lines.toStdString());
    }
}

QByteArray TIniFile::Entries::Bytes() const {
    std::string text;
    Save(text);
    const QByteArray bytes = QByteArray::fromStdString(text).replace(EndOfFile, "").replace(NoteSign, "");
    if (!Encoding)
        return ToCodePage(QString::fromUtf8(bytes)).value_or(bytes);
    if (*Encoding == QStringConverter::Utf8)
        return bytes;
    return QStringEncoder(*Encoding, QStringConverter::Flag::WriteBom)(QString::fromUtf8(bytes));
}

// Makes the changes here that lead from the one to the other.
void TIniFile::Entries::TakeChanges(const Entries& before, const Entries& after) {
    QStringList sections = after.Sections();
    for (const QString& section : before.Sections())
        if (!after.GetSection(section.toUtf8().constData()))
            sections += section;
    for (const QString& section : sections)
        TakeChanges(before, after, section.toUtf8());
}

void TIniFile::Entries::TakeChanges(const Entries& before, const Entries& after, const QByteArray& section) {
    const QStringList old_keys = before.Keys(section), keys = after.Keys(section);
    for (const QString& key : keys) {
        const QByteArray old_value = before.Value(section, key), value = after.Value(section, key);
        if (old_value.isNull() || value != old_value)
            Set(section, key, value);
    }
    for (const QString& key : old_keys)
        if (after.Value(section, key).isNull())
            Remove(section, key);
    if (!after.GetSection(section.constData()) && Keys(section).isEmpty())
        Delete(section.constData(), nullptr);
    if (keys != old_keys)
        PutInOrder(section, keys);
}

// New keys come last in a section. Where the whole section was written anew, they belong between the others.
void TIniFile::Entries::PutInOrder(const QByteArray& section, const QStringList& keys) {
    QStringList present = Keys(section);
    present.removeIf([&](const QString& key) { return !keys.contains(key, Qt::CaseInsensitive); });
    const bool has_all = present.size() == keys.size();
    if (has_all && std::ranges::equal(present, keys, [](const QString& a, const QString& b) {
            return a.compare(b, Qt::CaseInsensitive) == 0;
        }))
        return;
    for (const QString& key : keys)
        if (const QByteArray value = Value(section, key); !value.isNull()) {
            Remove(section, key);
            Set(section, key, value);
        }
}

TIniFile::TIniFile(const QString& path) : path_(path) {
    try {
        Present();
    } catch (const Exception&) {  // Who needs the entries tries again.
    }
}

TIniFile::~TIniFile() = default;

TIniFile::Entries& TIniFile::Present() const {
    if (!entries_)
        TakeOver(ReadFile());
    return *entries_;
}

void TIniFile::TakeOver(const QByteArray& file) const {
    entries_ = std::make_unique<Entries>(file);
    saved_ = std::make_unique<Entries>(file);
}

QByteArray TIniFile::ReadFile() const {
    QFile file(path_);
    const bool is_open = file.open(QIODevice::ReadOnly);
    if (!is_open && IsMissing(path_))
        return {};
    const QByteArray bytes = is_open ? file.readAll() : QByteArray();
    if (file.error() != QFileDevice::NoError)  // else the next change would keep only what could be read
        throw Exception(u"The settings in %1 can't be read: %2"_tr.arg(path_, file.errorString()));
    return bytes;
}

QString TIniFile::ReadString(const QString& section, const QString& key, const QString& fallback) const {
    const QByteArray value = Present().Value(section.toUtf8(), key);
    if (value.isNull())
        return fallback;
    const QString text = QString::fromUtf8(value);
    return HasQuotes(text) ? text.mid(1, text.size() - 2) : text;
}

bool TIniFile::IsQuoted(const QString& section, const QString& key) const {
    return HasQuotes(QString::fromUtf8(Present().Value(section.toUtf8(), key)));
}

QStringList TIniFile::Sections() const { return Present().Sections(); }
QStringList TIniFile::Keys(const QString& section) const { return Present().Keys(section.toUtf8()); }

void TIniFile::WriteString(const QString& section, const QString& key, const QString& value) {
    SetString(section, key, value);
    Save();
}

void TIniFile::SetString(const QString& section, const QString& key, const QString& value, Quotes quotes) {
    const QByteArray in = section.toUtf8();
    const QString written = quotes == Quotes::Always || HasQuotes(value) ? u'"' + value + u'"' : value;
    const QByteArray text = written.toUtf8().replace("\r\n", "\n").replace('\r', '\n');

    Entries alone;
    alone.Set(in, key, text);
    std::string file;
    alone.CSimpleIniA::Save(file);
    Entries read;
    read.LoadData(file);
    if (const QByteArray kept = read.Value(in, key); kept.isNull() || kept != text)
        throw Exception(u"[%1] %2 can't be kept in a settings file"_tr.arg(section, key));

    Present().Set(in, key, text);
}

void TIniFile::DeleteSection(const QString& section) { Present().Delete(section.toUtf8().constData(), nullptr, false); }

void TIniFile::Save() {
    const Entries& wanted = Present();
    const FolderLock lock(QFileInfo(path_).absolutePath());
    Entries file(ReadFile());
    const Entries nothing;
    const bool has_gone = file.Sections().isEmpty();  // then all is written, not only what has changed
    file.TakeChanges(has_gone ? nothing : *saved_, wanted);
    const QByteArray bytes = file.Bytes();
    if (const auto failure = ReplaceFile(path_, bytes))
        throw Exception(u"The settings can't be saved in %1: %2"_tr.arg(path_, *failure));
    TakeOver(bytes);
}

}  // namespace kwv
