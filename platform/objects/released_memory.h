// For an owner that is freed late itself, and whose destructor may still come across a part that it has released.
#pragma once

#include <memory>

namespace kwv {

class TComponent;

// Takes a released component out of those that wait to be freed (released.h). Null when it isn't among them.
std::unique_ptr<TComponent> TakeReleased(TComponent& component);

}  // namespace kwv
