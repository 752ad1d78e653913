// Asks Qt and ICU what a locale says.
#pragma once

#include "platform/values/formats.h"

namespace kwv {

// One locale for each purpose: a desktop may have English texts and German formats.
struct LocaleNames {
    QString Texts, Numbers, Amounts, Dates;

    static LocaleNames OfUser();  // as the environment says
    static LocaleNames All(const QString& name);
};

LocaleSettings ReadLocale(const LocaleNames& names);
CalendarNames ReadCalendarNames(const QString& locale_name, int calendar_type);

}  // namespace kwv
