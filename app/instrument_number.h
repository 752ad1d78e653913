// Numbers as the instrument writes them.
#pragma once

#include "platform/values/numbers.h"

namespace kwv {

// Reads 1.250000e+03 and its like. A text that is no number, an empty reply too, is an EConvertError.
inline double ParseInstrumentNumber(const QString& reply) { return StrToFloat(reply); }

}  // namespace kwv
