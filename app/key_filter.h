// Which characters can be typed into a number field, by key or by input method. Commas and pasted text get through on
// purpose: whoever reads the field says what is wrong with it.
#pragma once

#include <QLineEdit>

namespace kwv {

enum class TypedCharacters { SignedNumber, Number, Digits };

void LetThrough(TypedCharacters characters, QLineEdit& edit);

}  // namespace kwv
