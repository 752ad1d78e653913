#include "platform/objects/stored_values.h"

#include "platform/base/errors.h"
#include "platform/base/named_values.h"

#include <QLocale>

namespace kwv {

namespace {

using Kind = Variant::Kind;

constexpr NamedValue<Kind> NumberKinds[] = {
    {"ShortInt", Kind::ShortInt}, {"Byte", Kind::Byte},         {"SmallInt", Kind::SmallInt}, {"Word", Kind::Word},
    {"Integer", Kind::Integer},   {"LongWord", Kind::LongWord}, {"Int64", Kind::Int64},       {"Single", Kind::Single},
    {"Double", Kind::Double},     {"Currency", Kind::Currency}, {"Date", Kind::Date},
};

QString Quoted(const QString& text) {
    QString quoted;
    bool is_open = false;
    const auto open = [&](bool value) {
        if (is_open != value)
            quoted += u'\'';
        is_open = value;
    };
    for (const QChar c : text) {
        open(c.isPrint());
        if (!c.isPrint())
            quoted += u'#' + QString::number(c.unicode());
        else
            quoted += c == u'\'' ? QStringLiteral("''") : QString(c);
    }
    open(false);
    return quoted.isEmpty() ? QStringLiteral("''") : quoted;
}

// The shortest digits that give the same number again.
QString FloatText(double value) {
    const QString digits = QString::number(value, 'g', QLocale::FloatingPointShortest);
    const bool looks_whole = std::ranges::all_of(digits, [](QChar c) { return c.isDigit() || c == u'-'; });
    return looks_whole ? digits + QStringLiteral(".0") : digits;
}

QString NumberText(const Variant& value) {
    const QString digits = value.IsInteger() ? QString::number(value.ToInt64()) : FloatText(value.ToDouble());
    if (NumberFromText(digits)->Type() == value.Type())
        return digits;
    return QStringLiteral("%1(%2)").arg(NameIn(NumberKinds, value.Type()), digits);
}

// Long ones in rows, so that a form with pictures can still be looked at in an editor.
QString BytesText(const QByteArray& bytes) {
    constexpr qsizetype Row = 32;
    const QString digits = QString::fromLatin1(bytes.toHex().toUpper());
    if (bytes.size() <= Row)
        return u'{' + digits + u'}';
    QString rows;
    for (qsizetype from = 0; from < digits.size(); from += 2 * Row)
        rows += digits.mid(from, 2 * Row) + u'\n';
    return Nested(QStringLiteral("{"), rows, QStringLiteral("}"));
}

QString ListText(const Variant::Array& values) {
    QString lines;
    for (const Variant& value : values)
        lines += ValueText(value) + u'\n';
    return lines.isEmpty() ? QStringLiteral("()") : Nested(QStringLiteral("("), lines, QStringLiteral(")"));
}

}  // namespace

QString Nested(const QString& open, const QString& lines, const QString& close) {
    QString text = open + u'\n';
    for (const QString& line : lines.split(u'\n', Qt::SkipEmptyParts))
        text += QStringLiteral("  ") + line + u'\n';
    return text + close;
}

QString ValueText(const Variant& value) {
    switch (value.Type()) {
        case Kind::Empty: return QStringLiteral("Empty");
        case Kind::Null: return QStringLiteral("Null");
        case Kind::Boolean: return value.ToBool() ? QStringLiteral("True") : QStringLiteral("False");
        case Kind::Text:
        case Kind::WideText: return Quoted(value.ToString());
        case Kind::Bytes: return BytesText(value.ToBytes());
        case Kind::Array: return ListText(value.ToArray());
        case Kind::TimeStamp: return NumberText(value.As(Kind::Date));
        case Kind::Decimal: return NumberText(value.As(Kind::Double));
        case Kind::Object: throw EWriteError(u"An object can't be stored as a value"_tr);
        default: return NumberText(value);
    }
}

std::optional<Variant> NumberFromText(const QString& text) {
    bool is_number = false;
    const std::int64_t whole =
        text.startsWith(u'$') ? text.mid(1).toLongLong(&is_number, 16) : text.toLongLong(&is_number);
    if (is_number)
        return std::in_range<std::int32_t>(whole) ? Variant(std::int32_t(whole)) : Variant(whole);
    const double number = text.toDouble(&is_number);
    return is_number ? std::optional<Variant>(number) : std::nullopt;
}

std::optional<Variant> ConstantByName(const QString& name) {
    if (name == u"True" || name == u"False")
        return Variant(name == u"True");
    if (name == u"Null")
        return Variant::Null();
    if (name == u"Empty")
        return Variant();
    if (name == u"inf" || name == u"nan")
        return NumberFromText(name);
    return {};
}

std::optional<Kind> KindByName(const QString& name) { return ValueIn(NumberKinds, name); }

}  // namespace kwv
