// Single values in a stream: a byte that tells the kind, and the value in as few bytes as it needs. 300 is 03 2C 01.
#pragma once

#include "platform/base/stream.h"
#include "platform/values/variant.h"

void SaveVariantToStream(TStream& stream, const Variant& value);   // EWriteError for what can't be stored
Variant LoadVariantFromStream(TStream& stream);                    // EReadError

// A floating number in ten bytes, which hold every double exactly.
void WriteStreamExtended(TStream& stream, double value);
double ReadStreamExtended(TStream& stream);
