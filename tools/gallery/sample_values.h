// Pictures that several pages give to their editors.
#pragma once

#include "platform/values/variant.h"

namespace kwv {

class TqvImageComboBoxProperties;

// The screen of an oscilloscope.
Variant Trace(int width, int height, double periods);

// Four states of an instrument, with the values 0 to 3.
void AddLamps(TqvImageComboBoxProperties& properties);

}  // namespace kwv
