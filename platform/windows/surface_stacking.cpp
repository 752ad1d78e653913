// What stands above what, and the window that each form gets for that.
#include "platform/windows/desk.h"
#include "platform/windows/surface_widget.h"

#include <QApplication>
#include <QWindow>

namespace kwv {

namespace {

// With all of them the window manager may decide what the title bar of a window holds. That of a dialog has less then.
enum class Buttons { Usual, Named };
Qt::WindowFlags TitleBarWith(BorderIcons icons, Buttons buttons = Buttons::Usual) {
    if (icons == AllBorderIcons && buttons == Buttons::Usual)
        return {};
    Qt::WindowFlags flags = Qt::CustomizeWindowHint | Qt::WindowTitleHint;
    if (icons & BorderIcon::SystemMenu)
        flags |= Qt::WindowSystemMenuHint | Qt::WindowCloseButtonHint;
    flags.setFlag(Qt::WindowMinimizeButtonHint, icons.testFlag(BorderIcon::Minimize));
    flags.setFlag(Qt::WindowMaximizeButtonHint, icons.testFlag(BorderIcon::Maximize));
    return flags;
}

Qt::WindowFlags FlagsOf(const TCustomForm& form) {
    const Qt::WindowFlags top = form.StaysOnTop() ? Qt::WindowStaysOnTopHint : Qt::WindowFlags();
    switch (form.Kind()) {
        // On X11 a tool tip would cover the dialogs that are opened from it.
        case WindowKind::Popup: return (IsX11() ? Qt::Tool : Qt::ToolTip) | Qt::FramelessWindowHint | top;
        case WindowKind::Passive:
            return Qt::ToolTip;  // never Qt::Popup: that swallows the press outside
        // A tool tip stays on top anyway. Unless it says so, X11 gets a new window when it is shown, which takes the
        // mouse.
        case WindowKind::Hint: return Qt::ToolTip | Qt::WindowStaysOnTopHint | Qt::WindowTransparentForInput;
        case WindowKind::Normal: break;
    }
    // Only a dialog stays above the window that it was opened from. As an icon it would lock the program.
    const bool is_modal = form.IsModal();
    const Qt::WindowFlags type = is_modal ? Qt::Dialog : Qt::Window;
    const BorderIcons icons = form.BorderIcons() & (is_modal ? ~BorderIcons(BorderIcon::Minimize) : AllBorderIcons);
    switch (form.BorderStyle()) {
        case BorderStyle::None: return type | Qt::FramelessWindowHint | top;
        case BorderStyle::Dialog: return Qt::Dialog | TitleBarWith(form.BorderIcons() & BorderIcon::SystemMenu) | top;
        case BorderStyle::ToolWindow:
        case BorderStyle::SizeableToolWindow: return Qt::Tool | top;
        default: return type | TitleBarWith(icons) | top;
    }
}

}  // namespace

Surface::Surface(TCustomForm& form) : widget_(new SurfaceWidget(form, form.IsHosted() ? Qt::Widget : FlagsOf(form))) {}

void Surface::SetOwner(const Surface* owner) {
    const QWidget* const inner = owner ? owner->widget_.data() : QApplication::activeWindow();
    if (!widget_ || !widget_->isWindow() || !inner || inner == widget_)
        return;
    // X11 keeps only dialogs and tools above their owner. The title bar stays that of a window.
    if (widget_->windowType() == Qt::Window)
        widget_->setWindowFlags((widget_->windowFlags() & ~Qt::WindowType_Mask) | Qt::Dialog |
                                TitleBarWith(widget_->Form()->BorderIcons(), Buttons::Named));
    // What opens from a window that no manager orders would otherwise come to lie below it.
    const Qt::WindowType type = inner->window()->windowType();
    const bool is_free = type == Qt::ToolTip || type == Qt::Popup ||
                         inner->window()->windowFlags().testFlag(Qt::BypassWindowManagerHint);
    widget_->setWindowFlag(Qt::BypassWindowManagerHint, is_free);
    if (widget_->Form()->Kind() == WindowKind::Popup)
        widget_->TakeKeysFrom(*inner);
    PutAbove(*widget_, *inner);
}

void Surface::SetModal(bool modal) {
    if (!widget_)
        return;
    if (!modal)
        EndModal(widget_->windowHandle());
    widget_->setWindowFlags(FlagsOf(*widget_->Form()));
    if (modal && IsOneOnTop())
        widget_->setWindowFlag(Qt::WindowStaysOnTopHint);
    widget_->setWindowModality(modal ? Qt::ApplicationModal : Qt::NonModal);
}

// To Qt a modal window blocks all that don't belong to it, also those that come later.
void Surface::StandAboveModal() {
    QWindow* const modal = QGuiApplication::modalWindow();
    if (!modal || !widget_)
        return;
    widget_->winId();  // makes the window
    QWindow* const window = widget_->windowHandle();
    if (!modal->isAncestorOf(window, QWindow::IncludeTransients))
        window->setTransientParent(modal);
}

void Surface::EndModal(const QWindow* window) {
    if (!window)
        return;
    QWindow* below = window->transientParent();
    while (below && !below->isModal())
        below = below->transientParent();
    for (QWindow* const other : QGuiApplication::topLevelWindows())
        if (other->transientParent() == window)
            other->setTransientParent(below);
}

bool Surface::IsOneOnTop() {
    return std::ranges::any_of(QApplication::topLevelWidgets(), [](const QWidget* window) {
        return window->isVisible() && window->windowType() != Qt::ToolTip &&
               window->windowFlags().testFlag(Qt::WindowStaysOnTopHint);
    });
}

bool Surface::IsOnTop() const { return widget_ && widget_->window()->windowFlags().testFlag(Qt::WindowStaysOnTopHint); }

// On Wayland only what hangs itself can hang at a popup. Anything else stands above the window that the popup belongs
// to.
void Surface::PutAbove(QWidget& window, const QWidget& below) {
    window.winId();  // makes the window
    QWindow* owner = below.window()->windowHandle();
    while (IsWayland() && window.windowType() != Qt::ToolTip && owner && owner->type() == Qt::ToolTip)
        owner = owner->transientParent();
    window.windowHandle()->setTransientParent(owner);
}

}  // namespace kwv
