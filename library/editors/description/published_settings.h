// How classes of properties fill their tables. A custom class describes each of its settings once, and publishes none.
// Its twin, and the twins of its descendants, then name those that they publish:
//
//     static const ClassInfo info = Unpublished(Describe<TqvCustomDialProperties>("TqvCustomDialProperties", parent)
//                                                   .Property("Ticks", &Own::Ticks, &Own::SetTicks, 10));
//     static const ClassInfo info = Publishing<TqvDialProperties>("TqvDialProperties", TqvCustomDialProperties::Info(),
//                                                                 {"ReadOnly", "Ticks", "OnChange"});
#pragma once

#include "platform/objects/class_info.h"

namespace kwv {

using SettingNames = std::initializer_list<const char*>;

ClassInfo Unpublished(ClassInfo described);

// A setting that has a default gets that of the sample.
ClassInfo Publishing(ClassInfo described, SettingNames names, const TPersistent& sample);

// The defaults are what a new object of the class has: its constructor may have changed those of its ancestors.
template <class T>
ClassInfo Publishing(const char* name, const ClassInfo& parent, SettingNames names) {
    return Publishing(Describe<T>(name, parent), names, T());
}

}  // namespace kwv
