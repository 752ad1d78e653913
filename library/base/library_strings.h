// The library's texts that belong to no single folder.
#pragma once

#include "library/base/resource_strings.h"

namespace kwv {

inline constexpr ResourceString LibraryStrings[] = {
    {"sqvCantCreateRegistryKey", "Can't create the registry key: \\%s"},
    {"sqvCantOpenRegistryKey", "Can't open the registry key: \\%s"},
    {"sqvErrorStoreObject", "Error store %s object"},
    {"sqvConverterCantCreateStyleRepository", "Can't create the Style Repository"},

    // Words that a person can type for a date.
    {"qvSDateToday", "today"},
    {"qvSDateYesterday", "yesterday"},
    {"qvSDateTomorrow", "tomorrow"},
    {"qvSDateSunday", "Sunday"},
    {"qvSDateMonday", "Monday"},
    {"qvSDateTuesday", "Tuesday"},
    {"qvSDateWednesday", "Wednesday"},
    {"qvSDateThursday", "Thursday"},
    {"qvSDateFriday", "Friday"},
    {"qvSDateSaturday", "Saturday"},
    {"qvSDateFirst", "first"},
    {"qvSDateSecond", "second"},
    {"qvSDateThird", "third"},
    {"qvSDateFourth", "fourth"},
    {"qvSDateFifth", "fifth"},
    {"qvSDateSixth", "sixth"},
    {"qvSDateSeventh", "seventh"},
    {"qvSDateBOM", "bom"},
    {"qvSDateEOM", "eom"},
    {"qvSDateNow", "now"},
};
inline QString LibraryString(StringOf<LibraryStrings> name) { return GetLibraryResourceString(name); }

}  // namespace kwv
