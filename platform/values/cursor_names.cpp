#include "platform/values/cursor_names.h"

#include "platform/base/named_values.h"

namespace kwv {

namespace {

constexpr NamedValue<TCursor> CursorNames[] = {
    {"crDefault", crDefault}, {"crNone", crNone},           {"crArrow", crArrow},         {"crCross", crCross},
    {"crIBeam", crIBeam},     {"crSizeNESW", crSizeNESW},   {"crSizeNS", crSizeNS},       {"crSizeNWSE", crSizeNWSE},
    {"crSizeWE", crSizeWE},   {"crHourGlass", crHourGlass}, {"crDrag", crDrag},           {"crNoDrop", crNoDrop},
    {"crHSplit", crHSplit},   {"crVSplit", crVSplit},       {"crHandPoint", crHandPoint},
};

}  // namespace

QString CursorName(int cursor) { return NameIn(CursorNames, cursor); }

std::optional<int> CursorByName(const QString& name) { return ValueIn(CursorNames, name); }

}  // namespace kwv
