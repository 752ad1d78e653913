// What keys type that have no sign of their own.
#pragma once

namespace kwv::KeyLetter {

inline constexpr char16_t Backspace = 8, Tab = 9, Enter = 13, Paste = 22, Cut = 24, Escape = 27, Rubout = 127;

}  // namespace kwv::KeyLetter
