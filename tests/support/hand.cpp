#include "tests/support/hand.h"

#include "platform/windows/desk.h"
#include "platform/windows/form.h"
#include "tests/support/outside.h"

#include <QApplication>
#include <QProcess>
#include <QScreen>
#include <QTimer>
#include <QWindow>

namespace kwv {

namespace {

constexpr int DisplayTime = 120;  // milliseconds until display and window manager have done their part
constexpr int DoubleClickTime = 600;

// The widget that gets the mouse there: an open menu, one of our forms, or any other window.
QWidget* WidgetAt(TPoint screen) {
    if (QWidget* const menu = QApplication::activePopupWidget())
        return menu;
    if (TCustomForm* const form = Desk::Get().FormAt(screen))
        return form->Widget();
    if (QWidget* const window = QApplication::topLevelAt(screen.ToQt()))
        return window;
    // Qt finds none beyond the edge of the screen, and at 200 % half of a scene may stand there.
    const QWidgetList windows = QApplication::topLevelWidgets();
    const auto pressed = std::ranges::find_if(windows, [&](const QWidget* window) {
        return window->isVisible() && window->frameGeometry().contains(screen.ToQt());
    });
    return pressed == windows.end() ? nullptr : *pressed;
}

QWidget* AnyVisibleWidget() {
    const QWidgetList widgets = QApplication::topLevelWidgets();
    const auto visible = std::ranges::find_if(widgets, &QWidget::isVisible);
    return visible == widgets.end() ? nullptr : *visible;
}

QWidget* WidgetWithKeys() {
    if (QWidget* const menu = QApplication::activePopupWidget())
        return menu;
    if (TCustomForm* const form = Desk::Get().ActiveForm())
        return form->Widget();
    if (QWidget* const window = QApplication::activeWindow())
        return window;
    // A window whose flags have changed was made anew. Qt names no active one then, and the display still knows it.
    const QWindow* const window = QGuiApplication::focusWindow();
    return window ? QWidget::find(window->winId()) : nullptr;
}

Qt::MouseButton ToQt(MouseButton button) {
    return button == MouseButton::Right    ? Qt::RightButton
           : button == MouseButton::Middle ? Qt::MiddleButton
                                           : Qt::LeftButton;
}

// As xdotool counts them.
int Number(MouseButton button) { return button == MouseButton::Left ? 1 : button == MouseButton::Middle ? 2 : 3; }

// Under load an event may take its time through the window manager.
void AwaitButton(Qt::MouseButton button, bool is_down) {
    Await([&] { return QGuiApplication::mouseButtons().testFlag(button) == is_down; }, 2000);
    Settle();
}

Qt::KeyboardModifiers ToQt(ShiftState keys) {
    Qt::KeyboardModifiers modifiers;
    modifiers.setFlag(Qt::ShiftModifier, keys.testFlag(Shift::Shift));
    modifiers.setFlag(Qt::ControlModifier, keys.testFlag(Shift::Ctrl));
    modifiers.setFlag(Qt::AltModifier, keys.testFlag(Shift::Alt));
    return modifiers;
}

// "Ctrl+PgUp" becomes "ctrl+Prior".
QString ToolKeys(const QString& keys) {
    // clang-format off
    constexpr std::pair<const char*, const char*> names[] = {
        {"Ctrl", "ctrl"}, {"Shift", "shift"}, {"Alt", "alt"},     {"Esc", "Escape"},  {"Backspace", "BackSpace"},
        {"Del", "Delete"}, {"Ins", "Insert"}, {"PgUp", "Prior"}, {"PgDown", "Next"}, {"Space", "space"},
    };
    // clang-format on
    QStringList parts = QString(keys).replace(u"Num+*"_s, u"KP_Multiply"_s).split(u'+');
    for (QString& part : parts) {
        const auto name =
            std::ranges::find_if(names, [&](const auto& row) { return part == QLatin1String(row.first); });
        part = name != std::end(names) ? QLatin1String(name->second) : part.size() == 1 ? part.toLower() : part;
    }
    return parts.join(u'+');
}

// "keydown shift keydown ctrl ", to stand beside another command.
QString ToolShiftKeys(const char* command, ShiftState keys) {
    QString commands;
    for (const auto& [key, name] : {std::pair{Shift::Shift, "shift"}, {Shift::Ctrl, "ctrl"}, {Shift::Alt, "alt"}})
        if (keys.testFlag(key))
            commands += QStringLiteral("%1 %2 ").arg(QLatin1String(command), QLatin1String(name));
    return commands;
}

}  // namespace

void Wait(int milliseconds) {
    QElapsedTimer time;
    for (time.start(); time.elapsed() < milliseconds;)
        QCoreApplication::processEvents(QEventLoop::AllEvents, 10);
}

bool Await(const std::function<bool()>& what, int milliseconds) {
    QElapsedTimer time;
    for (time.start(); !what() && time.elapsed() < milliseconds;)
        Wait(20);
    return what();
}

// The program goes on meanwhile: the display waits for its answers.
void Outside(const QString& command) {
    QProcess tool;
    tool.startCommand(QStringLiteral("xdotool ") + command);
    while (tool.state() != QProcess::NotRunning) {
        QCoreApplication::processEvents();
        tool.waitForFinished(5);
    }
    Settle();
}

// The display counts its own pixels, of which ours may have several.
QString ToolPointer(TPoint screen) {
    const double scale = QGuiApplication::primaryScreen()->devicePixelRatio();
    return QStringLiteral("mousemove %1 %2 ").arg(int(screen.X * scale)).arg(int(screen.Y * scale));
}

bool IsRealDisplay() { return QGuiApplication::platformName() == u"xcb"; }

void Settle() {
    if (IsRealDisplay())
        Wait(DisplayTime);
    for (int round = 0; round < 3; ++round) {
        QCoreApplication::processEvents();
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }
}

void SettleActive() {
    Settle();
    std::vector<TRect> places;
    for (int round = 0; IsRealDisplay() && round < 40; ++round) {
        std::vector<TRect> now;
        for (const TCustomForm* const form : Desk::Get().Forms())
            now.push_back(form->BoundsRect());
        if (QApplication::activeWindow() && now == std::exchange(places, now))
            return;
        Settle();
    }
}

void InNextLoop(std::function<void()> work) {
    auto* const watch = new QTimer(QCoreApplication::instance());
    QObject::connect(watch, &QTimer::timeout, [watch, work = std::move(work), depth = Desk::Get().LoopDepth()] {
        if (Desk::Get().LoopDepth() <= depth)
            return;
        watch->stop();
        watch->deleteLater();
        Settle();  // what opened the loop has its window on the screen by then
        const std::function<void()> once = work;
        once();
    });
    watch->start(0);
}

Hand::~Hand() {
    for (const MouseButton button : std::vector(held_))
        Release(button);
}

// While a button is down, the window where it went down gets everything. When that is no longer shown, somebody must
// still hear of the release.
void Hand::SendMouse(const std::function<void(QWidget& widget, QPoint at)>& send) {
    QWidget* widget = grabbing_ && grabbing_->isVisible() ? grabbing_.data() : WidgetAt(at_);
    if (!widget)
        widget = AnyVisibleWidget();
    if (widget) {
        SetMouseManner({ToQt(Keys), pause_});
        send(*widget, widget->mapFromGlobal(at_.ToQt()));
    }
    Settle();
}

void Hand::Move(TPoint screen) {
    at_ = screen;
    if (IsRealDisplay())
        return Outside(ToolPointer(at_));
    SendMouse([](QWidget& widget, QPoint at) { MoveMouse(widget, at); });
}

void Hand::Press(MouseButton button) {
    held_.push_back(button);
    if (IsRealDisplay()) {
        PressOutside(ToolShiftKeys("keydown", Keys) + QStringLiteral("mousedown %1").arg(Number(button)));
        return AwaitButton(ToQt(button), true);
    }
    SendMouse([&](QWidget& widget, QPoint at) {
        grabbing_ = &widget;
        PressMouse(widget, at, ToQt(button));
    });
}

// Not so soon after the last press that it would be the second one of a double click.
void Hand::PressOutside(const QString& command) {
    if (since_press_.isValid() && since_press_.elapsed() < DoubleClickTime)
        Wait(DoubleClickTime - int(since_press_.elapsed()));
    Outside(command);
    since_press_.start();
}

void Hand::Release(MouseButton button) {
    std::erase(held_, button);
    if (IsRealDisplay()) {
        Outside(QStringLiteral("mouseup %1 ").arg(Number(button)) + ToolShiftKeys("keyup", Keys));
        return AwaitButton(ToQt(button), false);
    }
    LiftButton(ToQt(button));
    SendMouse([&](QWidget& widget, QPoint at) {
        if (held_.empty())
            grabbing_ = nullptr;
        ReleaseMouse(widget, at, ToQt(button));
    });
}

void Hand::Click(TPoint screen, MouseButton button) {
    Move(screen);
    Press(button);
    Release(button);
}

void Hand::Click(const TControl& control, int x, int y, MouseButton button) {
    Click(control.ClientToScreen({x, y}), button);
}

void Hand::DoubleClick(const TControl& control, int x, int y) {
    const TPoint screen = control.ClientToScreen({x, y});
    if (IsRealDisplay())
        return PressOutside(ToolPointer(screen) + QStringLiteral("click --repeat 2 --delay 50 1"));
    Move(screen);
    pause_ = 50;
    for (int click = 0; click < 2; ++click) {
        Press();
        Release();
    }
    pause_ = MouseManner().Pause;
}

void Hand::Drag(const TControl& control, TPoint from, TPoint to) {
    const TPoint begin = control.ClientToScreen(from), end = control.ClientToScreen(to);
    Move(begin);
    Press();
    Move({(begin.X + end.X) / 2, (begin.Y + end.Y) / 2});
    Move(end);
    Release();
}

void Hand::Wheel(int steps) {
    if (IsRealDisplay())
        return Outside(ToolShiftKeys("keydown", Keys) +
                       QStringLiteral("click --repeat %1 %2 ").arg(std::abs(steps)).arg(steps > 0 ? 4 : 5) +
                       ToolShiftKeys("keyup", Keys));
    if (QWidget* const widget = WidgetAt(at_)) {
        const QPointF local = widget->window()->mapFromGlobal(at_.ToQt());
        QWheelEvent event(local, at_.ToQt(), {}, {0, 120 * steps}, {}, ToQt(Keys), Qt::NoScrollPhase, false);
        event.setTimestamp(quint64(QDateTime::currentMSecsSinceEpoch()));
        QCoreApplication::sendEvent(widget->window()->windowHandle(), &event);
    }
    Settle();
}

void Hand::Key(const QString& keys) {
    if (IsRealDisplay())
        return Outside(QStringLiteral("key ") + ToolKeys(keys));
    const QKeyCombination key = QKeySequence(keys)[0];
    const bool is_letter = key.key() >= Qt::Key_A && key.key() <= Qt::Key_Z;
    const QString text = is_letter ? QString(QChar(key.key())).toLower() : QString();
    if (QWidget* const widget = WidgetWithKeys())
        TypeKey(*widget, key.key(), key.keyboardModifiers(), text);
    Settle();
}

void Hand::Hold(const QString& key) {
    constexpr int until_it_repeats = 1000;
    if (IsRealDisplay()) {
        Outside(QStringLiteral("keydown ") + ToolKeys(key));
        Wait(until_it_repeats);
        return Outside(QStringLiteral("keyup ") + ToolKeys(key));
    }
    const int code = QKeySequence(key)[0].key();
    const QPointer<QWidget> widget = WidgetWithKeys();
    for (int press = 0; press < 5 && widget; ++press)
        PressKey(*widget, code, {}, key.size() == 1 ? key : QString(), press > 0);
    if (widget)
        ReleaseKey(*widget, code);
    Settle();
}

void Hand::Type(const QString& text) {
    if (IsRealDisplay()) {
        // What no key is labelled with is put on one first, of which Qt hears late.
        const bool has_keys = std::ranges::all_of(text, [](QChar letter) { return letter.unicode() < 128; });
        return Outside(QStringLiteral("type --delay %1 -- \"%2\"").arg(has_keys ? 20 : 300).arg(text));
    }
    for (const QChar character : text) {
        if (QWidget* const widget = WidgetWithKeys())
            TypeKey(*widget, character.toUpper().unicode(), character.isUpper() ? Qt::ShiftModifier : Qt::NoModifier,
                    character);
        Settle();
    }
}

}  // namespace kwv
