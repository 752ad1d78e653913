#include "platform/system/ini_file.h"

#include "platform/base/errors.h"
#include "platform/base/replace_file.h"
#include "platform/values/code_page.h"

#include <QFile>
#include <QStringDecoder>

#define SI_IMPLEMENTATION
#define SI_NO_CONVERSION  // it sees UTF-8 only
#include <SimpleIni.h>

namespace kwv {

namespace {

// SimpleIni keeps a comment with the entry below it. This one stands below the comment that ends the file; it is
// never written.
constexpr char EndOfFile[] = "[end of file]\n";

// One pair of quotes around a value is no part of it.
bool IsQuoted(const QString& value) {
    return value.size() >= 2 && value.front() == value.back() && (value.front() == u'"' || value.front() == u'\'');
}

QStringList InFileOrder(CSimpleIniA::TNamesDepend entries) {
    entries.sort(CSimpleIniA::Entry::LoadOrder());
    QStringList names;
    for (const CSimpleIniA::Entry& entry : entries)
        names += QString::fromUtf8(entry.pItem);
    return names;
}

}  // namespace

struct TIniFile::Entries : CSimpleIniA {
    Entries() {
        SetUnicode();
        SetSpaces(false);
        SetMultiKey();   // else only the last one of equal keys would stay
        SetMultiLine();  // line breaks and outer blanks of a value survive
    }
};

TIniFile::TIniFile(const QString& path) : path_(path), entries_(std::make_unique<Entries>()) {
    QFile file(path);
    if (!file.exists())
        return;
    const QByteArray bytes = file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
    if (file.error() != QFileDevice::NoError)  // else the next change would keep only what could be read
        throw Exception(u"The settings in %1 can't be read: %2"_tr.arg(path, file.errorString()));

    encoding_ = QStringConverter::encodingForData(bytes).value_or(QStringConverter::Utf8);
    QStringDecoder decoder(*encoding_);
    QString text = decoder(bytes);
    if (decoder.hasError()) {
        encoding_.reset();
        text = FromCodePage(bytes);
    }
    text.remove(QChar::Null);  // a crash may leave some; nothing behind them would be read
    entries_->LoadData((text.toUtf8() + '\n' + EndOfFile).toStdString());
}

TIniFile::~TIniFile() = default;

QString TIniFile::ReadString(const QString& section, const QString& key, const QString& fallback) const {
    const char* value = entries_->GetValue(section.toUtf8().constData(), key.toUtf8().constData());
    if (!value)
        return fallback;
    const QString text = QString::fromUtf8(value);
    return IsQuoted(text) ? text.mid(1, text.size() - 2) : text;
}

QStringList TIniFile::Sections() const {
    CSimpleIniA::TNamesDepend entries;
    entries_->GetAllSections(entries);
    QStringList sections = InFileOrder(std::move(entries));
    sections.removeIf([](const QString& name) { return '[' + name.toUtf8() + "]\n" == EndOfFile; });
    return sections;
}

QStringList TIniFile::Keys(const QString& section) const {
    CSimpleIniA::TNamesDepend entries;
    entries_->GetAllKeys(section.toUtf8().constData(), entries);
    return InFileOrder(std::move(entries));
}

void TIniFile::WriteString(const QString& section, const QString& key, const QString& value) {
    SetString(section, key, value);
    Save();
}

void TIniFile::SetString(const QString& section, const QString& key, const QString& value) {
    const QByteArray in = section.toUtf8();
    const QByteArray name = key.toUtf8();
    const QString written = IsQuoted(value) ? u'"' + value + u'"' : value;
    const QByteArray text = written.toUtf8().replace("\r\n", "\n").replace('\r', '\n');

    Entries alone;
    alone.SetValue(in.constData(), name.constData(), text.constData());
    std::string file;
    alone.Save(file);
    Entries read;
    read.LoadData(file);
    const char* const kept = read.GetValue(in.constData(), name.constData());
    if (!kept || kept != text)
        throw Exception(u"[%1] %2 can't be kept in a settings file"_tr.arg(section, key));

    entries_->SetValue(in.constData(), name.constData(), text.constData(), nullptr, true);
}

void TIniFile::DeleteSection(const QString& section) { entries_->Delete(section.toUtf8().constData(), nullptr, false); }

void TIniFile::Save() const {
    std::string text;
    entries_->Save(text);
    QByteArray bytes = QByteArray::fromStdString(text).replace(EndOfFile, "");
    if (!encoding_)
        bytes = ToCodePage(QString::fromUtf8(bytes)).value_or(bytes);
    else if (*encoding_ != QStringConverter::Utf8)
        bytes = QStringEncoder(*encoding_, QStringConverter::Flag::WriteBom)(QString::fromUtf8(bytes));

    if (const auto failure = ReplaceFile(path_, bytes))
        throw Exception(u"The settings can't be saved in %1: %2"_tr.arg(path_, *failure));
}

}  // namespace kwv
