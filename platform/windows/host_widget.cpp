#include "platform/windows/host_widget.h"

#include "platform/windows/form.h"

#include <QWidget>

namespace kwv {

bool IsHiddenByHost(TCustomForm& form) {
    return form.IsHosted() && form.HandleAllocated() && !(form.Widget() && form.Widget()->isVisible());
}

}  // namespace kwv
