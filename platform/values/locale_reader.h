// Asks Qt and ICU what a locale says.
#pragma once

#include "platform/values/formats.h"

namespace kwv {

LocaleSettings ReadLocale(const QString& name);
CalendarNames ReadCalendarNames(const QString& locale_name, int calendar_type);

}  // namespace kwv
