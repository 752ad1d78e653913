// An event: a place for one handler, which the owner calls without asking first.
//
//     Event<TToggle&, bool&> OnToggling;        // in the class
//     OnToggling(*this, allowed);               // in its code
//
// The handler is held during its call, so it may clear the event, put another one there, or end the owner. An event
// does nothing while it is empty, nor once its sender, the first argument, has been released.
//
// A new handler may be a change like any other: a table with another OnCustomDrawCell has to be painted anew. An event
// that is watched says so to its EventOwner.
#pragma once

#include "platform/base/weak_link.h"

#include <QExplicitlySharedDataPointer>
#include <QSharedData>
#include <QString>
#include <concepts>
#include <functional>

namespace kwv {

class EventOwner {
public:
    // Called when an event that it watches has been given another handler, or none.
    virtual void HandlerChanged() {}

protected:
    ~EventOwner() = default;
};

// What an event is, whatever its arguments are.
class AnyEvent {
public:
    AnyEvent() = default;
    AnyEvent(const AnyEvent& other) : handler_(other.handler_) {}  // nobody watches the copy
    AnyEvent& operator=(const AnyEvent& other) = delete;

    explicit operator bool() const { return handler_ != nullptr; }
    // The name under which a stored form knows the handler. One that code has set has none.
    QString Name() const { return handler_ ? handler_->Name : QString(); }

    // The owner must outlive the event.
    void SetOwner(EventOwner& owner) { owner_ = &owner; }
    // Both events must have the same arguments.
    void TakeHandler(const AnyEvent& other) {
        if (handler_ == other.handler_)
            return;
        const HandlerLink former = std::exchange(handler_, other.handler_);
        if (owner_)
            owner_->HandlerChanged();
    }

protected:
    struct Handler : QSharedData {
        explicit Handler(const QString& name) : Name(name) {}
        virtual ~Handler() = default;
        const QString Name;
    };
    using HandlerLink = QExplicitlySharedDataPointer<const Handler>;

    explicit AnyEvent(const Handler* handler) : handler_(handler) {}

    HandlerLink handler_;

private:
    EventOwner* owner_ = nullptr;
};

template <class... Args>
class Event : public AnyEvent {
public:
    Event() = default;
    Event(const Event&) = default;
    Event(std::nullptr_t) {}
    template <class Callable>
    Event(Callable call)
        requires(!std::same_as<Callable, Event> && std::invocable<Callable&, Args...>)
        : AnyEvent(MakeHandler(std::move(call), {})) {}
    Event& operator=(const Event& other) {
        TakeHandler(other);
        return *this;
    }

    void operator()(Args... args) const {
        if (!handler_ || IsSilenced(args...))
            return;
        const HandlerLink held = handler_;
        static_cast<const Callee&>(*held).Call(std::forward<Args>(args)...);
    }

    Event Named(const QString& name) const {
        Event named;
        if (handler_)
            named.handler_ = HandlerLink(MakeHandler(static_cast<const Callee&>(*handler_).Call, name));
        return named;
    }

private:
    using Function = std::function<void(Args...)>;
    struct Callee : Handler {
        Callee(Function call, const QString& name) : Handler(name), Call(std::move(call)) {}
        const Function Call;
    };

    // Null for a function that is empty.
    static const Handler* MakeHandler(Function call, const QString& name) {
        return call ? new Callee(std::move(call), name) : nullptr;
    }

    static bool IsSilenced() { return false; }
    template <class Sender, class... Others>
    static bool IsSilenced(const Sender& sender, const Others&...) {
        if constexpr (std::is_convertible_v<const Sender*, const Linkable*>)
            return static_cast<const Linkable&>(sender).HasLeft();
        else
            return false;
    }
};

}  // namespace kwv
