// The names under which cursors stand in stored forms: crHourGlass.
#pragma once

#include <QString>
#include <optional>

namespace kwv {

QString CursorName(int cursor);                        // "" for one without a name
std::optional<int> CursorByName(const QString& name);  // ignoring case

}  // namespace kwv
