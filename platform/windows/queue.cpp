// The message queue of the window thread. Whatever Qt calls runs inside Enter, and the outermost call of an event loop
// empties the queue: Qt also calls in from inside our own show, resize and setFocus, and a message that a key handler
// may still take back must not be delivered there.
#include "platform/base/scope.h"
#include "platform/windows/desk.h"

#include <QCoreApplication>
#include <QThread>

namespace kwv {

namespace {

// What the desk posts to itself through Qt.
constexpr QEvent::Type WakeEvent = QEvent::Type(QEvent::User + 1);
constexpr QEvent::Type PaintEvent = QEvent::Type(QEvent::User + 2);

bool IsIn(int msg, int first, int last) { return msg >= first && msg <= (last == 0 ? first : last); }

}  // namespace

void Desk::Enter(const std::function<void()>& work) {
    const int level = QThread::currentThread()->loopLevel();
    const bool outermost = entries_ == 0 || level > loop_level_;
    const KeepReleased keep;
    const CountInScope inside(entries_);
    const InScope here(loop_level_, level);
    Guarded(work);
    if (!outermost)
        return;
    EmptyQueue();
    Guarded([this] { TrackPointer(); });
    EmptyQueue();
    Guarded([this] { Idle.Tell(); });
    EmptyQueue();
}

void Desk::EmptyQueue() {
    while (std::optional<Waiting> next = NextWaiting()) {
        Guarded([&] {
            if (next->Work)
                next->Work();
            else if (next->Receiver && next->IsInput)
                FetchWaitingPress(next->Receiver, next->Message);
            else if (next->Receiver)
                Fetch(*next->Receiver, next->Message);
        });
    }
}

std::optional<Desk::Waiting> Desk::NextWaiting() {
    if (queue_.empty())
        return {};
    auto next = std::ranges::find(queue_, false, &Waiting::IsInput);
    if (next == queue_.end())
        next = queue_.begin();
    Waiting found = std::move(*next);
    queue_.erase(next);
    return found;
}

void Desk::Post(TWinControl& receiver, int msg, std::int64_t wparam, std::int64_t lparam) {
    Post(receiver, {.Msg = msg, .WParam = wparam, .LParam = lparam, .Shift = shift_});
}

void Desk::Post(TWinControl& receiver, const TMessage& message) {
    queue_.push_back({receiver, message, {}, false});
    Wake();
}

void Desk::PostWork(std::function<void()> work) {
    queue_.push_back({{}, {}, std::move(work), false});
    Wake();
}

// What was posted by a caller that Qt did not call is fetched as soon as Qt gets to it.
void Desk::Wake() {
    if (entries_ > 0 || std::exchange(wake_posted_, true))
        return;
    QCoreApplication::postEvent(this, new QEvent(WakeEvent), Qt::HighEventPriority);
}

bool Desk::IsPending(const TWinControl& receiver, int first, int last) const {
    return std::ranges::any_of(queue_, [&](const Waiting& waiting) {
        return waiting.Receiver == &receiver && IsIn(waiting.Message.Msg, first, last);
    });
}

bool Desk::RemovePending(const TWinControl& receiver, int first, int last, bool all) {
    bool removed = false;
    for (auto waiting = queue_.begin(); waiting != queue_.end() && (all || !removed);) {
        const bool found = waiting->Receiver == &receiver && IsIn(waiting->Message.Msg, first, last);
        removed |= found;
        waiting = found ? queue_.erase(waiting) : waiting + 1;
    }
    return removed;
}

// One paint job is posted for all that has changed. It comes after all that waits.
void Desk::RequestPaint() {
    if (!std::exchange(paint_posted_, true))
        QCoreApplication::postEvent(this, new QEvent(PaintEvent), Qt::LowEventPriority);
}

bool Desk::event(QEvent* event) {
    if (event->type() == WakeEvent) {
        wake_posted_ = false;
        Enter([] {});
        return true;
    }
    if (event->type() == PaintEvent) {
        paint_posted_ = false;
        Enter([this] { PaintForms(); });
        return true;
    }
    return QObject::event(event);
}

}  // namespace kwv
