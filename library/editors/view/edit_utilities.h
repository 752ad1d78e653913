// Small questions and messages that editors of all kinds have in common.
#pragma once

#include "platform/values/variant.h"
#include "platform/windows/messages.h"

namespace kwv {

class TComponent;
class TWinControl;

// The object itself if it is a component, else the nearest one among its owners. Null: there is none.
TComponent* GetOwnerComponent(TPersistent* object);

// Whether both have the same type and show the same. Narrow and wide texts are one type.
bool IsVariantEqualExact(const Variant& a, const Variant& b);
// The same, but all numbers are one type too.
bool IsVariantEqualSameType(const Variant& a, const Variant& b);

constexpr bool IsDecimalDigitChar(QChar character) { return character >= u'0' && character <= u'9'; }
constexpr bool IsWhiteSpaceChar(QChar character) {
    return std::u16string_view(u"\0\t\n\f\r ", 6).find(character.unicode()) != std::u16string_view::npos;
}

// These hand a message to a control at once, as if it came from the user.
void SendMouseMessageAt(TWinControl& control, int message, ShiftState shift, TPoint at);
void SendKeyToEdit(TWinControl& edit, int message, int key);
inline void SendWMKeyDownToEdit(TWinControl& edit, int key) { SendKeyToEdit(edit, WM_KEYDOWN, key); }
inline void SendWMCharToEdit(TWinControl& edit, QChar character) { SendKeyToEdit(edit, WM_CHAR, character.unicode()); }

// The key that is being handled has done its work, and the character that follows it is typed nowhere.
void DropCharacterOfKey();

}  // namespace kwv
