// Words that stand for a date, with a number of days behind them if wanted: "today", "Monday", "EOM + 3".
#pragma once

#include "platform/values/dates.h"

#include <QStringList>

namespace kwv {

std::optional<TDateTime> ParseSmartDate(const QString& text);

// As they read now. "now" is the one that also says a time.
QStringList SmartDateWords(bool with_time);

// An application can understand further texts. It is asked about those that don't begin with one of the words, or go on
// with something else than days.
using SmartTextHandler = std::function<std::optional<TDateTime>(const QString& text)>;
void SetSmartTextHandler(SmartTextHandler reader);

}  // namespace kwv
