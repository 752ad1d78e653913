// Floating numbers in ten bytes, as stored records have them. They hold every double exactly.
#pragma once

#include "platform/base/stream.h"

namespace kwv {

void WriteStreamExtended(TStream& stream, double value);
double ReadStreamExtended(TStream& stream);

}  // namespace kwv
