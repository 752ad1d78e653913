#include "library/base/hex_text.h"

namespace kwv {

namespace {

constexpr QStringView Prefix = u"Hex:";

int HexDigit(QChar digit) { return int(QStringView(u"0123456789ABCDEF").indexOf(digit, 0, Qt::CaseInsensitive)); }

}  // namespace

QString StringToHex(const QByteArray& bytes) { return QString::fromLatin1(bytes.toHex().toUpper()); }

QByteArray HexToString(const QString& text) {
    QByteArray bytes;
    for (qsizetype at = 0; at + 1 < text.size(); at += 2) {
        const int high = HexDigit(text[at]);
        const int low = HexDigit(text[at + 1]);
        if (high < 0 || low < 0)
            break;
        bytes += char(high * 16 + low);
    }
    return bytes;
}

QString StreamToHexString(TStream& stream) {
    if (stream.Size() == 0)
        return {};
    stream.SetPosition(0);
    return Prefix.toString() + StringToHex(stream.ReadBytes(stream.Size()));
}

void HexStringToStream(const QString& text, TStream& stream) {
    if (text.size() > Prefix.size() + 1)
        stream.WriteBytes(HexToString(text.mid(Prefix.size())));
}

bool StringToBoolean(const QString& text) {
    for (const bool value : {false, true})
        if (text.compare(value ? u"TRUE" : u"FALSE", Qt::CaseInsensitive) == 0)
            return value;
    throw EPropertyConvertError(u"\"%1\" is neither TRUE nor FALSE"_tr.arg(text));
}

}  // namespace kwv
