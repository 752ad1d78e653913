#include "platform/system/settings_store.h"

#include "platform/values/numbers.h"

#include <QDir>
#include <QSet>
#include <QStandardPaths>
#include <utility>

namespace kwv {

namespace {

// A file may be read under another locale than it was written, so its numbers have a point.
QString TextOf(const Variant& value) {
    const bool is_float = value.Type() == Variant::Kind::Single || value.Type() == Variant::Kind::Double;
    return is_float ? FloatToStr(value.ToDouble()) : value.ToString();
}

// Only what looks exactly as we write it has a type: 007 is a text.
Variant ValueOf(const QString& text) {
    if (text == u"True" || text == u"False")
        return text == u"True";
    const auto whole = TryStrToInt(text);
    if (!whole || QString::number(*whole) != text)
        return text;
    return std::in_range<std::int32_t>(*whole) ? Variant(std::int32_t(*whole)) : Variant(*whole);
}

}  // namespace

QStringList TIniStore::SubKeys() const {
    const QString above = PathBelow();
    QStringList keys;
    QSet<QString> seen;
    for (const QString& section : file_.Sections()) {
        if (!section.startsWith(above, Qt::CaseInsensitive))
            continue;
        const QString key = section.mid(above.size()).section(u'\\', 0, 0);
        if (key.isEmpty() || seen.contains(key.toCaseFolded()))
            continue;
        seen += key.toCaseFolded();
        keys += key;
    }
    return keys;
}

void TIniStore::DeleteKey() {
    Clear();
    for (const QString& section : file_.Sections())
        if (section.startsWith(PathBelow(), Qt::CaseInsensitive))
            file_.DeleteSection(section);
}

Variant TIniStore::Read(const QString& name, const Variant& fallback) const {
    const QString text = file_.ReadString(section_, name, {});
    return text.isNull() ? fallback : ValueOf(text);
}

QString TIniStore::PlaceOf(const QString& name) const {
    return u"%1: [%2] %3"_s.arg(file_.Path(), section_, name).trimmed();
}

void TIniStore::Write(const QString& name, const Variant& value) { file_.SetString(section_, name, TextOf(value)); }

QString TRegistryStore::FileName() {
    return QStandardPaths::writableLocation(QStandardPaths::AppConfigLocation) + u"/registry.ini"_s;
}

void TRegistryStore::OpenKey(const QString& path) {
    TIniStore::OpenKey(path.split(u'\\', Qt::SkipEmptyParts).join(u'\\'));
}

void TRegistryStore::Save() {
    QDir().mkpath(QFileInfo(FileName()).path());
    TIniStore::Save();
}

}  // namespace kwv
