// In a column of numbers any text can be typed as long as it has no editor for them. So an input method or another
// program may write the number in its own way, and its signs may change with the language while somebody types.
#pragma once

namespace kwv {

class TqvCustomEdit;
class TqvCustomGridTableItem;
class TWinControl;
class Variant;
struct TFormatSettings;

// The number that a typed text means, as the process formats have it. Any other value is answered as it is.
Variant WithPlainNumber(const TqvCustomGridTableItem& item, const Variant& value);

// For the decimal key of the number pad. It has the sign of the keyboard's country, and where that separates thousands,
// 8.125 would be 8125. Answers whether the separator of the process formats was typed in its place: into the editor, or
// into the site, where it opens one.
bool TypeDecimalSeparator(const TqvCustomGridTableItem& item, TWinControl& focused);

// The formats were others when the text was typed.
void RewriteTypedNumber(const TqvCustomGridTableItem& item, TqvCustomEdit& edit, const TFormatSettings& former);

}  // namespace kwv
