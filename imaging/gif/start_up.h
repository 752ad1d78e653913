// What this folder does when the program starts.
#pragma once

#include "platform/base/start_up.h"
#include "platform/windows/control.h"

namespace kwv {

// For moving a picture about: over it, and while it is held.
constexpr TCursor crPictureHand = 14000, crPictureDrag = 14001;

std::span<const StartStep> GifStartUp();

}  // namespace kwv
