// Who has the keyboard, as Qt sees it, and how a window asks for it.
#include "platform/windows/desk.h"
#include "platform/windows/surface_widget.h"

#include <QApplication>
#include <QMenuBar>
#include <QWindow>

namespace kwv {

QWidget* FocusWidget() {
    if (QWidget* const widget = QApplication::focusWidget())
        return widget;
    if (const QWidget* const window = QApplication::activeWindow())
        return window->focusWidget();  // it was shown just now
    QWindow* const window = QGuiApplication::focusWindow();
    return window ? qobject_cast<QWidget*>(window->focusObject()) : nullptr;
}

QWidget* ActiveWindow() {
    if (QWidget* const panel = OpenPanel())
        return panel;
    if (QWidget* const window = QApplication::activeWindow())
        return window;
    QWidget* const widget = FocusWidget();
    return widget ? widget->window() : nullptr;
}

KeyboardHolder Surface::FetchKeyboardNews() {
    KeyboardHolder holder;
    if (SurfaceWidget::IsDragRunning) {  // some desktops keep the keys meanwhile, and give them back
        holder.Form = Desk::Get().ActiveForm();
        holder.ProgramActive = true;
        return holder;
    }
    QWidget* const found = FocusWidget();
    auto* widget = SurfaceWidget::From(found);
    if (!widget)
        widget = SurfaceWidget::From(ActiveWindow());
    if (widget && widget->isVisible())
        holder.Form = widget->FormWithKeys();
    holder.IsStranded = widget && !widget->isVisible();
    holder.IsBeside = !widget && ActiveWindow() && ActiveWindow()->isVisible();
    holder.ProgramActive = QGuiApplication::focusWindow();
    holder.IsInMenu = holder.ProgramActive && !widget &&
                      ((QApplication::activePopupWidget() && !OpenPanel()) || qobject_cast<QMenuBar*>(found));
    const auto reason = std::exchange(SurfaceWidget::LastReason, {});
    if (reason == Qt::TabFocusReason || reason == Qt::BacktabFocusReason)
        holder.ByTab = reason == Qt::TabFocusReason;
    return holder;
}

bool Surface::IsActive() const {
    if (!widget_)
        return false;
    const SurfaceWidget& widget = widget_->WidgetWithKeys();
    return widget.IsInActiveWindow() && FocusWidget() == &widget;
}

// A modal window that becomes active again comes to lie above its own popup with some window managers.
void Surface::TakeKeyboard(Asks asks) {
    const QPointer<SurfaceWidget> widget = widget_;
    if (widget)
        widget->WidgetWithKeys().TakeKeyboard(asks);
    if (widget && IsX11() && &widget->WidgetWithKeys() != widget)
        widget->raise();
}

// The display may activate a window when it is hidden again. While that belongs to this one, Qt only gives the keys to
// this one, and hears nothing if it has them already. Without the tie it also asks for this one to be activated.
void Surface::TakeKeyboardBack() {
    const QPointer<SurfaceWidget> widget = widget_;
    TakeKeyboard();
    QWindow* const holder = QGuiApplication::focusWindow();
    if (!widget || !holder || holder->isVisible())
        return;
    holder->setTransientParent(nullptr);
    widget->WidgetWithKeys().TakeKeyboard(Asks::IfNeeded);
}

// --- the widget's side

// Right after a menu Qt calls a window active that has lost the keys to the menu, and none while a window is made anew.
bool SurfaceWidget::IsInActiveWindow() const { return QGuiApplication::focusWindow() && ActiveWindow() == window(); }

// Right after a menu has closed, Qt on Wayland may still name its window, which is gone, as the one with the keyboard.
// Whoever asks for another one then, and setFocus() does so too, makes Qt follow a null pointer. The display's next
// news ends that.
void SurfaceWidget::TakeKeyboard(Surface::Asks asks) {
    if (const QWindow* const named = QGuiApplication::focusWindow(); named && !named->handle()) {
        const auto ask_again = Qt::ConnectionType(Qt::QueuedConnection | Qt::SingleShotConnection);
        connect(qGuiApp, &QGuiApplication::focusWindowChanged, this, [] { Desk::Get().TellQt(); }, ask_again);
        return;
    }
    // To a line edit in another window that is no reason to give up its selection.
    const QWidget* const holder = QApplication::focusWidget();
    const bool is_in_another_window = holder && holder->window() != window();
    if (form_ && !hasFocus())
        setFocus(is_in_another_window ? Qt::ActiveWindowFocusReason : Qt::OtherFocusReason);
    if (form_ && (asks == Surface::Asks::Always || !IsInActiveWindow()))
        activateWindow();
}

// A popup doesn't become the active window. The desktop would answer late to that, and end what an input method is
// composing; and on Wayland what hangs at another window can't have the keys at all.
void SurfaceWidget::TakeKeysFrom(const QWidget& below) {
    keys_come_to_ = From(&below);
    setWindowFlag(Qt::WindowDoesNotAcceptFocus, !keys_come_to_.isNull());
}

TCustomForm* SurfaceWidget::FormWithKeys() const {
    TCustomForm* const active = Desk::Get().ActiveForm();
    SurfaceWidget* const widget = active && active->surface_ ? active->surface_->widget_.data() : nullptr;
    return form_ && widget && &widget->WidgetWithKeys() == this ? active : form_;
}

}  // namespace kwv
