// The pictures of a navigator's buttons.
#pragma once

namespace kwv {

class TCustomImageList;

// One of 12 × 11 pixels for each action, by its number. All navigators share them.
const TCustomImageList& NavigatorImages();

}  // namespace kwv
