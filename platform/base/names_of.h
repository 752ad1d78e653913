// The names that an enumeration's values have in stored forms, in order. Specialised beside the enumeration:
//     template <> struct NamesOf<Align> { static constexpr const char* Names[] = {"alNone", "alTop"}; };
#pragma once

namespace kwv {

template <class Enumeration>
struct NamesOf;

}  // namespace kwv
