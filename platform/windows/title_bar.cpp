#include "platform/windows/title_bar.h"

#include "platform/windows/surface.h"

#include <QWidget>
#include <QWindow>

namespace kwv {

// What the frame has at the top beyond the border that goes all around.
int TitleBarHeight(const TCustomForm& form) {
    const QWidget* const widget = Surface::WindowOf(form);
    const QWindow* const window = widget ? widget->windowHandle() : nullptr;
    return window ? std::max(window->frameMargins().top() - window->frameMargins().left(), 0) : 0;
}

}  // namespace kwv
