// The colours of a calculator's keys.
#pragma once

#include "platform/values/colors.h"

namespace kwv {

TColor SwatchColor(int index);  // that of texts where there is none

}  // namespace kwv
