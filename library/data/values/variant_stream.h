// Single values in a stream: a byte that tells the kind, and the value in as few bytes as it needs. 300 is 03 2C 01.
#pragma once

#include "platform/base/stream.h"
#include "platform/values/variant.h"

namespace kwv {

void SaveVariantToStream(TStream& stream, const Variant& value);  // EWriteError for what can't be stored
Variant LoadVariantFromStream(TStream& stream);                   // EReadError

// Stored 8-bit strings are texts, but pictures as well. What the code page can't give back byte for byte stays Bytes.
Variant TextOrBytes(const QByteArray& stored);

}  // namespace kwv
