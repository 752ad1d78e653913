// Who sees a message before its receiver: hooks, and the procedures that were put before a window's own.
#include "platform/windows/desk.h"

namespace kwv {

Listening Desk::HookSent(std::function<void(SeenMessage)> hook) { return sent_hooks_.Add(std::move(hook)); }
Listening Desk::HookFetched(std::function<void(SeenMessage)> hook) { return fetched_hooks_.Add(std::move(hook)); }

Listening Desk::HookMouse(std::function<bool(SeenMessage)> hook) {
    return mouse_hooks_.Add([hook = std::move(hook)](SeenMessage seen, bool& used) { used = hook(seen) || used; });
}

Listening Desk::AddProcedure(TWinControl& window, Procedure procedure) {
    auto entry = std::make_shared<Procedure>(std::move(procedure));
    procedures_[&window].push_back(entry);
    return Listening(entry);
}

// Every message that is sent to a window comes through here.
void Desk::Send(TWinControl& receiver, TMessage& message) {
    const WeakLink<TWinControl> alive(receiver);
    const bool dying = !alive;
    sent_hooks_.Tell({&receiver, message});
    if ((alive || dying) && message.Msg != WM_NULL)
        Deliver(receiver, message);
}

// A message taken from the queue. Keys and characters are offered to others first.
void Desk::Fetch(TWinControl& receiver, TMessage& message) {
    const WeakLink<TWinControl> alive(receiver);
    fetched_hooks_.Tell({&receiver, message});
    if (!alive || message.Msg == WM_NULL)
        return;
    const bool is_key = message.Msg >= WM_KEYDOWN && message.Msg <= WM_SYSCHAR;
    const bool used = is_key && IsUsedBefore(receiver, message);
    if (!used && alive)
        Deliver(receiver, message);
    if (is_key && (used || message.Result != 0))
        key_use_ = KeyUse::Full;
}

void Desk::Deliver(TWinControl& receiver, TMessage& message) {
    const auto chain = procedures_.find(&receiver);
    if (chain == procedures_.end())
        return receiver.WndProc(message);

    std::erase_if(chain->second, [](const auto& procedure) { return procedure.expired(); });
    const auto procedures = chain->second;
    if (procedures.empty())
        procedures_.erase(chain);

    // Passes the message to the procedure that was added before the given one, and at last to the window itself.
    const WeakLink<TWinControl> alive(receiver);
    const bool dying = !alive;
    const std::function<void(TMessage&, std::size_t)> pass = [&](TMessage& passed, std::size_t before) {
        while (before > 0)
            if (const auto procedure = procedures[--before].lock())
                return (*procedure)(passed, [&pass, before](TMessage& next) { pass(next, before); });
        if (alive || dying)
            receiver.WndProc(passed);
    };
    pass(message, procedures.size());
}

}  // namespace kwv
