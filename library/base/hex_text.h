// Bytes and truth values as stored views write them.
#pragma once

#include "platform/base/stream.h"

#include <QString>

namespace kwv {

QString StringToHex(const QByteArray& bytes);  // "01AB"
QByteArray HexToString(const QString& text);   // up to the first pair that isn't hexadecimal

QString StreamToHexString(TStream& stream);  // the whole stream as "Hex:01AB", or "" when empty
void HexStringToStream(const QString& text, TStream& stream);

bool StringToBoolean(const QString& text);  // "TRUE" or "FALSE" in any case, or EPropertyConvertError

}  // namespace kwv
