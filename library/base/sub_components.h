// Components that are named after the one they belong to: "Grid1View1Column1" in "Grid1View1".
#pragma once

#include "platform/objects/component.h"

#include <span>

namespace kwv {

// After a container has a new name, those of its parts that the same owner keeps follow suit, unless their new name is
// taken. What an ancestor's form has made keeps its names.
void RenameSubComponents(const TComponent& container, std::span<TComponent* const> parts, const QString& old_name);

}  // namespace kwv
