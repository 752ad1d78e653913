// How single values stand in the text of stored objects, in both directions:
//
//     8   -1.5   $00C0C0C0   'It''s'#13   True   Null   {00FF}   ('one' 2)   Date(43831.5)
//
// A number keeps its kind: where the plain digits would be read as another one, the kind is named.
#pragma once

#include "platform/values/variant.h"

namespace kwv {

QString ValueText(const Variant& value);  // EWriteError for an object

// The lines between two others, two blanks further in. Values hold no line break of their own that this could harm.
QString Nested(const QString& open, const QString& lines, const QString& close);

std::optional<Variant> NumberFromText(const QString& text);
std::optional<Variant> ConstantByName(const QString& name);
std::optional<Variant::Kind> KindByName(const QString& name);

}  // namespace kwv
