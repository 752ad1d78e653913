// The names under which colours stand in stored forms: clBtnFace, clRed.
#pragma once

#include "platform/values/colors.h"

#include <QString>
#include <optional>

namespace kwv {

QString ColorName(TColor color);                         // "" for one without a name
std::optional<TColor> ColorByName(const QString& name);  // ignoring case

}  // namespace kwv
