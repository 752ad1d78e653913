#include "platform/windows/title_bar.h"

#include "platform/windows/form.h"

#include <QWidget>
#include <QWindow>

namespace kwv {

// What the frame has at the top beyond the border that goes all around.
int TitleBarHeight(TCustomForm& form) {
    const QWindow* const window = form.HandleAllocated() ? form.Widget()->window()->windowHandle() : nullptr;
    return window ? std::max(window->frameMargins().top() - window->frameMargins().left(), 0) : 0;
}

}  // namespace kwv
