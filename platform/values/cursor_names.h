// Cursors by number, and the names under which they stand in stored forms: crHourGlass.
#pragma once

#include <QString>
#include <optional>

namespace kwv {

using TCursor = int;
constexpr TCursor crDefault = 0, crNone = -1, crArrow = -2, crCross = -3, crIBeam = -4, crSizeNESW = -6, crSizeNS = -7,
                  crSizeNWSE = -8, crSizeWE = -9, crHourGlass = -11, crDrag = -12, crNoDrop = -13, crHSplit = -14,
                  crVSplit = -15, crHandPoint = -21;

QString CursorName(int cursor);                        // "" for one without a name
std::optional<int> CursorByName(const QString& name);  // ignoring case

}  // namespace kwv
