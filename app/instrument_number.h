// Numbers as the instrument writes them.
#pragma once

#include "app/globals.h"
#include "platform/values/numbers.h"

namespace kwv {

// Reads 1.250000e+03 and its like. A text that is no number, an empty reply too, is an EConvertError.
inline double ParseInstrumentNumber(const QString& reply) {
    if (const auto number = TryStrToFloat(reply))
        return *number;
    if (reply.isEmpty())
        throw EConvertError(BilingualText{u"设备没有应答"_qs, u"The instrument doesn't answer"_qs}.Chosen());
    throw EConvertError(
        BilingualText{u"设备应答“%1”不是数值"_qs, u"The instrument's answer '%1' is no number"_qs}.Chosen().arg(reply));
}

}  // namespace kwv
