// Loops inside a handler: modal forms and popups, private loops that watch the mouse, menus and dialogs of Qt's.
#include "platform/base/scope.h"
#include "platform/objects/inner_loop.h"
#include "platform/windows/desk.h"
#include "platform/windows/drag_and_drop.h"
#include "platform/windows/form.h"
#include "platform/windows/waiting_keys.h"

#include <QCoreApplication>
#include <QEventLoop>
#include <QGuiApplication>

namespace kwv {

// Inside a nested loop every call from Qt is an outermost one again. What was posted before arrives in the loop.
Desk::ForeignLoop::ForeignLoop() : form_(Get().ActiveForm()), entries_(std::exchange(Get().entries_, 0)) {
    Desk& desk = Get();
    ++desk.loops_;
    desk.CancelHint();
    Guarded([&] { desk.CancelCapture(); });
    BeginInnerLoop();
    desk.Wake();
}

Desk::ForeignLoop::~ForeignLoop() {
    EndInnerLoop();
    Desk& desk = Get();
    --desk.loops_;
    desk.entries_ = entries_;
    desk.ReadButtons();
    if (const auto drag = desk.drag_; drag && !(drag->Buttons() & desk.shift_))
        Guarded([&] { drag->End(false); });  // the loop has had the release that it waits for
    Guarded([&] {
        if (!desk.Focus() && form_)
            desk.Activate(*form_);
        else
            desk.TellQt();
    });
}

void Desk::ProcessMessages() {
    const KeepReleased keep;
    const InScope outermost(entries_, 0);
    EmptyQueue();
    QCoreApplication::processEvents();
}

void Desk::RunLoop(const std::function<bool()>& until) {
    const ForeignLoop bracket;
    const KeysWait::Pause keys_come;
    const InScope<const MessageFilter*> unfiltered(filter_, nullptr);
    while (!IsEnding() && !until())
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
}

void Desk::RunFiltered(const MessageFilter& filter) {
    bool over = false;
    const MessageFilter watch = [&](SeenMessage seen) {
        if (over)
            return Filtered::PassOn;
        const Filtered answer = filter(seen);
        over = answer == Filtered::LastPassedOn || answer == Filtered::LastUsedUp;
        return answer;
    };
    const KeepReleased keep;
    const InScope filtered(filter_, &watch);
    const InScope outermost(entries_, 0);
    const CountInScope inside(loops_);
    const TControl* const holder = capture_;
    Wake();
    while (!IsEnding() && !over && (!holder || capture_ == holder))
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
}

// A private loop takes what it wants before anybody else sees it.
bool Desk::IsFilteredOut(TWinControl* receiver, TMessage& message) {
    if (!filter_)
        return false;
    const Filtered answer = (*filter_)({receiver, message});
    return answer == Filtered::UsedUp || answer == Filtered::LastUsedUp;
}

void Desk::Terminate() {
    terminated_ = true;
    QCoreApplication::exit();
}

// A window may have refused to close when the program was asked to end. If none has, Qt runs no loop any more.
bool Desk::IsEnding() {
    if (!std::exchange(quit_asked_, false))
        return terminated_;
    QEventLoop probe;
    QMetaObject::invokeMethod(&probe, &QEventLoop::quit, Qt::QueuedConnection);
    terminated_ |= probe.exec() == -1;
    return terminated_;
}

}  // namespace kwv
