// An event: a place for one handler, which the owner calls without asking first.
//
//     Event<TToggle&, bool&> OnToggling;        // in the class
//     OnToggling(*this, allowed);               // in its code
//
// The handler is held during its call, so it may clear the event, put another one there, or end the owner. An event
// does nothing while it is empty, nor once its sender, the first argument, has been released.
#pragma once

#include "platform/base/weak_link.h"

#include <QString>
#include <concepts>
#include <functional>
#include <memory>

namespace kwv {

template <class... Args>
class Event {
public:
    Event() = default;
    Event(std::nullptr_t) {}
    template <class Callable>
    Event(Callable call) requires(!std::same_as<Callable, Event> && std::invocable<Callable&, Args...>) {
        if (std::function<void(Args...)> function(std::move(call)); function)
            handler_ = std::make_shared<const Handler>(Handler{std::move(function), {}});
    }

    explicit operator bool() const { return handler_ != nullptr; }

    void operator()(Args... args) const {
        if (!handler_ || IsSilenced(args...))
            return;
        const std::shared_ptr<const Handler> held = handler_;
        held->Call(std::forward<Args>(args)...);
    }

    // The name under which a stored form knows the handler. One that code has set has none.
    QString Name() const { return handler_ ? handler_->Name : QString(); }
    Event Named(const QString& name) const {
        Event named;
        if (handler_)
            named.handler_ = std::make_shared<const Handler>(Handler{handler_->Call, name});
        return named;
    }

private:
    struct Handler {
        std::function<void(Args...)> Call;
        QString Name;
    };

    static bool IsSilenced() { return false; }
    template <class Sender, class... Others>
    static bool IsSilenced(const Sender& sender, const Others&...) {
        if constexpr (std::is_convertible_v<const Sender*, const Linkable*>)
            return static_cast<const Linkable&>(sender).HasLeft();
        else
            return false;
    }

    std::shared_ptr<const Handler> handler_;
};

}  // namespace kwv
