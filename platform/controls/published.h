// The usual published properties and events of controls. A class begins its table with them, and goes on with its own:
//
//     static const ClassInfo info = DescribeControl<TToggle>("TToggle", TCustomControl::Info())
//         .Hide("Caption")
//         .Property("TabStop", &TToggle::TabStop, &TToggle::SetTabStop, true)
//         .Property("Down", &TToggle::Down, &TToggle::SetDown, false);
#pragma once

#include "platform/objects/class_info.h"
#include "platform/windows/action.h"

namespace kwv {

// What every control publishes: its place and looks, hint, help, menu, and the mouse and drag events.
const ClassInfo& UsualControlProperties();
// What a control with a window adds: Ctl3D, docking, and the focus, key and wheel events.
const ClassInfo& UsualWindowProperties();

template <class T>
Describe<T> DescribeControl(const char* name, const ClassInfo& parent) {
    Describe<T> table(name, parent);
    table.Include(UsualControlProperties());
    if constexpr (std::is_base_of_v<TWinControl, T>)
        table.Include(UsualWindowProperties());
    return table;
}

}  // namespace kwv
