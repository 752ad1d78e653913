// How a plain value tells the table of published properties about its fields.
#pragma once

#include <tuple>

namespace kwv {

// Specialised for each plain value whose fields are published one by one, as in "Font.Height":
//     template <> struct FieldsOf<TFont> {
//         static constexpr std::tuple Fields{FieldOf{"Name", &TFont::Name}, FieldOf{"Height", &TFont::Height}};
//     };
template <class Record>
struct FieldsOf;
template <class Record, class Value>
struct FieldOf {
    const char* Name;
    Value Record::* Member;
};

}  // namespace kwv
