// Numbers as the instrument writes them, and what is said of a text that is none.
#pragma once

#include "app/globals.h"
#include "platform/base/literals.h"
#include "platform/values/numbers.h"

namespace kwv {

// Quotes the text, cut where a message box would lose the words behind it.
inline EConvertError NoNumber(const BilingualText& message, const QString& text) {
    constexpr int Longest = 40;
    return EConvertError(message.Chosen().arg(text.size() > Longest ? text.first(Longest) + u'…' : text));
}

// Reads 1.250000e+03 and its like. A text that is no number, an empty reply too, is an EConvertError.
inline double ParseInstrumentNumber(const QString& reply) {
    if (const auto number = TryStrToFloat(reply))
        return *number;
    if (reply.isEmpty())
        throw EConvertError(BilingualText{u"设备没有应答"_s, u"The instrument doesn't answer"_s}.Chosen());
    throw NoNumber({u"设备应答“%1”不是数值"_s, u"The instrument's answer '%1' is no number"_s}, reply);
}

}  // namespace kwv
