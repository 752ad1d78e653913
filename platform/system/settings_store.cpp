#include "platform/system/settings_store.h"

#include "platform/values/dates.h"

#include <QDir>
#include <QSet>
#include <QStandardPaths>
#include <utility>

namespace kwv {

namespace {

constexpr int AllDigits = 99;

// The file itself knows one kind of line end. A carriage return is written as this character, of which Unicode says
// that no text has it.
constexpr QChar CarriageReturn(0xFDD0);

// A file may be read in another country than it was written, so numbers and dates have one form for all.
QString TextOf(const Variant& value) {
    if (value.IsDate() && DecodeDate(value.ToDate()).Day != 0)
        return DateTimeToIso(value.ToDate());
    const std::optional<Decimal> number = value.IsNumeric() ? value.TryToDecimal() : std::nullopt;
    return number ? FormatGeneral(*number, AllDigits) : value.ToString();
}

// Only what looks exactly as we write it has a type: 007 is a text.
Variant ValueOf(const QString& text) {
    const auto is_written = [&](const Variant& value) { return TextOf(value) == text; };
    if (text == u"True" || text == u"False")
        return text == u"True";
    if (const auto whole = TryStrToInt(text); whole && is_written(*whole))
        return std::in_range<std::int32_t>(*whole) ? Variant(std::int32_t(*whole)) : Variant(*whole);
    if (const auto number = TryStrToFloat(text); number && is_written(*number))
        return *number;
    if (const auto number = TryStrToDecimal(text); number && is_written(*number))
        return *number;
    if (const auto date = TryIsoToDateTime(text); date && is_written(DateValue{*date}))
        return DateValue{*date};
    return text;
}

// Read as a number, the text 1.5 would become 1,5 in some countries.
bool IsLocalized(const Variant& value) { return value.IsDate() || (value.IsNumeric() && !value.IsInteger()); }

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
    const QString text = file_.ReadString(section_, name, {}).replace(CarriageReturn, u'\r');
    if (text.isNull())
        return fallback;
    const bool is_text = fallback.IsText() || file_.IsQuoted(section_, name);
    if (text.isEmpty() && !is_text && fallback.HasValue())
        return Variant::Null();  // a date or a number that was emptied
    return is_text ? Variant(text) : ValueOf(text);
}

QString TIniStore::PlaceOf(const QString& name) const {
    return u"%1: [%2] %3"_s.arg(file_.Path(), section_, name).trimmed();
}

void TIniStore::Write(const QString& name, const Variant& value) {
    const QString text = TextOf(value);
    const bool needs_quotes = value.IsText() && IsLocalized(ValueOf(text));
    file_.SetString(section_, name, QString(text).replace(u'\r', CarriageReturn),
                    needs_quotes ? TIniFile::Quotes::Always : TIniFile::Quotes::IfNeeded);
}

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
