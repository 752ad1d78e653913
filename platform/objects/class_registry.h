// All classes that stored forms may name, for whoever offers them or checks them.
#pragma once

#include <vector>

namespace kwv {

class ClassInfo;

// In the order of their names.
std::vector<const ClassInfo*> AllRegisteredClasses();

}  // namespace kwv
