// Lets the whole namespace write a QString as u"text"_s.
#pragma once

#include <QString>

namespace kwv {

using namespace Qt::StringLiterals;

}  // namespace kwv
