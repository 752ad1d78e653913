// Typing into a long memo, and cells that show photographs.
#pragma once

namespace kwv {

void MeasureMemoAndPictures();

}  // namespace kwv
