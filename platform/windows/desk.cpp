#include "platform/windows/desk.h"

#include "platform/drawing/visual_style.h"
#include "platform/windows/drag_and_drop.h"
#include "platform/windows/held_keys.h"
#include "platform/windows/hints.h"
#include "platform/windows/surface.h"

#include <QGuiApplication>
#include <QMouseEvent>
#include <QWindow>

namespace kwv {

// It is never destroyed: whatever ends late in the program still finds it.
Desk& Desk::Get() {
    static Desk* const desk = new Desk;
    return *desk;
}

Desk::Desk() : hints_(std::make_unique<HintKeeper>()) {
    check_again_.setSingleShot(true);
    connect(&check_again_, &QTimer::timeout, this, [this] { QtFocusChanged(); });
    connect(qGuiApp, &QGuiApplication::focusWindowChanged, this, [this] { QtFocusChanged(); });
    QCoreApplication::instance()->installEventFilter(this);
    style_changes_ = VisualStyleChanged().Add([this] { TellSettings(WM_THEMECHANGED); });
    MarkRepeatedKeys();
}

Desk::~Desk() = default;

// Nobody may find a control here that is gone.
void Desk::Forget(TControl& control) {
    if (capture_ == &control) {
        capture_ = nullptr;
        GrabMouse();
    }
    if (hot_ == &control)
        hot_ = nullptr;
    const auto* const window = dynamic_cast<const TWinControl*>(&control);
    if (!window)
        return;
    procedures_.erase(window);
    if (focus_ == window) {
        focus_ = nullptr;
        ++focus_moves_;
    }
    if (activated_ == window)
        activated_ = nullptr;
}

void Desk::CancelHint() { hints_->Cancel(); }

// --- what changes for the whole program

void Desk::TellSettings(int msg, std::int64_t wparam) {
    TMessage message{.Msg = msg, .WParam = wparam};
    SettingsChanged.Tell(message);
    if (msg == WM_SYSCOLORCHANGE)
        message.Msg = CM_SYSCOLORCHANGE;
    else if (msg != WM_SETTINGCHANGE)
        return;
    const std::vector<WeakLink<TCustomForm>> forms(forms_.begin(), forms_.end());
    for (const auto& form : forms)
        if (form)
            form->Perform(message);
}

// Sees the application's own events, the moves of windows that host a form, and presses on windows that aren't ours: on
// menus, dialogs and hosts. For a window each press comes once; for widgets it would come again for each that ignores
// it.
bool Desk::eventFilter(QObject* receiver, QEvent* event) {
    if (event->type() == QEvent::LocaleChange && receiver == QCoreApplication::instance())
        Enter([this] { TellSettings(WM_SETTINGCHANGE, SETTING_LOCALE); });
    if (event->type() == QEvent::Quit && receiver == QCoreApplication::instance())
        quit_asked_ = true;
    auto* const window = qobject_cast<QWindow*>(receiver);
    if (!window)
        return false;
    if (event->type() == QEvent::KeyPress)
        return Surface::IsPressOfUsedKey(static_cast<const QKeyEvent&>(*event));
    if (event->type() == QEvent::Move)
        for (TCustomForm* const form : forms_)
            if (form->IsHosted() && form->surface_->StandsIn(*window))
                PostWork([moved = WeakLink<TCustomForm>(form)] {
                    if (moved)
                        moved->Perform(WM_MOVE);
                });
    const bool is_press = event->type() == QEvent::MouseButtonPress || event->type() == QEvent::MouseButtonDblClick;
    return is_press && PressElsewhere(*window, static_cast<const QMouseEvent&>(*event));
}

}  // namespace kwv
