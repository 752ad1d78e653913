// A combo box with 100,000 items: filled and opened, and searched in vain.
#pragma once

namespace kwv {

void MeasureComboBox();

}  // namespace kwv
