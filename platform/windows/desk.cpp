#include "platform/windows/desk.h"

#include "platform/drawing/visual_style.h"
#include "platform/windows/drag_and_drop.h"
#include "platform/windows/focus_move.h"
#include "platform/windows/held_keys.h"
#include "platform/windows/hints.h"
#include "platform/windows/surface.h"

#include <QGuiApplication>
#include <QMouseEvent>
#include <QStyleHints>
#include <QWindow>

namespace kwv {

// It is never destroyed: whatever ends late in the program still finds it.
Desk& Desk::Get() {
    static Desk* const desk = new Desk;
    QCoreApplication* const application = QCoreApplication::instance();
    if (application && application != desk->application_)
        desk->Join(*application);
    return *desk;
}

Desk::Desk() : hints_(std::make_unique<HintKeeper>()) {
    look_.setSingleShot(true);
    // Queued, so that a menu's loop which has just ended returns first.
    connect(&look_, &QTimer::timeout, this, [this] { Enter([this] { FollowKeyboard(); }); }, Qt::QueuedConnection);
    style_changes_ = VisualStyleChanged().Add([this] { TellSettings(WM_THEMECHANGED); });
}

// What was posted through an earlier application has gone with it.
void Desk::Join(QCoreApplication& application) {
    application_ = &application;
    wake_posted_ = paint_posted_ = quit_asked_ = terminated_ = false;
    connect(&application, &QObject::destroyed, this, [this] { application_ = nullptr; });
    application.installEventFilter(this);
    MarkRepeatedKeys();

    if (!qobject_cast<QGuiApplication*>(&application))
        return;  // the data layer works in a program without windows, too
    connect(qGuiApp, &QGuiApplication::focusWindowChanged, this, [this] { LookWhoHasKeyboard(); });
    // The person chooses in the desktop how slow a double click may be.
    const auto follow_double_clicks = [this](int interval) { Metrics.DoubleClickTime = interval; };
    const QStyleHints& hints = *QGuiApplication::styleHints();
    connect(&hints, &QStyleHints::mouseDoubleClickIntervalChanged, this, follow_double_clicks);
    follow_double_clicks(hints.mouseDoubleClickInterval());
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
        FocusWatch::TellOfMove();
    }
    if (activated_ == window)
        activated_ = nullptr;
}

void Desk::CancelHint() { hints_->Cancel(); }

void Desk::ForEachForm(const std::function<void(TCustomForm&)>& work) {
    const std::vector<WeakLink<TCustomForm>> forms(forms_.begin(), forms_.end());
    for (const auto& form : forms)
        if (form)
            work(*form);
}

// --- what changes for the whole program

void Desk::TellSettings(int msg, std::int64_t wparam) {
    TMessage message{.Msg = msg, .WParam = wparam};
    SettingsChanged.Tell(message);
    if (msg == WM_SYSCOLORCHANGE)
        message.Msg = CM_SYSCOLORCHANGE;
    else if (msg != WM_SETTINGCHANGE)
        return;
    ForEachForm([&](TCustomForm& form) { form.Perform(message); });
}

// Sees the application's own events, the moves of windows that host a form, and presses on windows that aren't ours: on
// menus, dialogs and hosts. For a window each press comes once; for widgets it would come again for each that ignores
// it. Widgets only count where what was typed is refused.
bool Desk::eventFilter(QObject* receiver, QEvent* event) {
    if (event->type() == QEvent::LocaleChange && receiver == QCoreApplication::instance())
        Enter([this] { TellSettings(WM_SETTINGCHANGE, SETTING_LOCALE); });
    if (event->type() == QEvent::Quit && receiver == QCoreApplication::instance())
        quit_asked_ = true;
    constexpr std::array Inputs{QEvent::KeyPress, QEvent::MouseButtonPress, QEvent::MouseButtonDblClick, QEvent::Close};
    input_number_ += std::ranges::count(Inputs, event->type());
    auto* const window = qobject_cast<QWindow*>(receiver);
    if (!window) {
        // Nobody tells a form that a scroll area or a splitter has taken it along. With the next work done, the desk
        // looks what lies below the pointer now, and popups look where they stand.
        if (event->type() == QEvent::Move && Surface::IsAroundForm(*receiver))
            PostWork([] {});
        return Surface::KeepFromHost(*receiver, *event);
    }
    if (event->type() == QEvent::KeyPress)
        return AnswersKeyInHost(*window, static_cast<const QKeyEvent&>(*event));
    if (event->type() == QEvent::Move)
        for (TCustomForm* const form : forms_)
            if (form->IsHosted() && form->surface_->StandsIn(*window))
                PostWork([moved = WeakLink<TCustomForm>(form)] {
                    if (moved)
                        moved->Perform(WM_MOVE);
                });
    // A window that closes at a press leaves the release to the one below. Whoever still waits for it gets it from us.
    const bool is_pointer = event->type() == QEvent::MouseButtonRelease || event->type() == QEvent::MouseMove;
    if (is_pointer && shift_ & AnyButton & ~ToShift({}, QGuiApplication::mouseButtons()))
        PostWork([this] {
            if (!capture_ && !drag_)
                ReadButtons();
        });
    if (Surface::TakeFromPanel(*event))
        return true;
    const bool is_press = event->type() == QEvent::MouseButtonPress || event->type() == QEvent::MouseButtonDblClick;
    return is_press && PressElsewhere(*window, static_cast<const QMouseEvent&>(*event));
}

}  // namespace kwv
