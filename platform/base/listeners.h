// Tells many listeners of one event. Listeners may leave, arrive or die during a call, and so may the source.
#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <vector>

namespace kwv {

// Keeps one listener on the list for as long as it lives.
class Listening {
public:
    Listening() = default;
    explicit Listening(std::shared_ptr<void> entry) : entry_(std::move(entry)) {}
    void Stop() { entry_.reset(); }
    explicit operator bool() const { return entry_ != nullptr; }

private:
    std::shared_ptr<void> entry_;
};

template <class... Args>
class Listeners {
public:
    using Call = std::function<void(Args...)>;

    [[nodiscard]] Listening Add(Call call) {
        auto entry = std::make_shared<Entry>(std::make_shared<Call>(std::move(call)));
        if (entries_.size() == entries_.capacity()) {  // so that adding takes constant time on average
            std::erase_if(entries_, [](const auto& old) { return old.expired(); });
            entries_.reserve(2 * entries_.size());
        }
        entries_.push_back(entry);
        return Listening(entry);
    }

    // In order of arrival. Who leaves meanwhile isn't called any more; who arrives hears of the next event.
    void Tell(Args... args) const {
        const auto present = entries_;
        for (const auto& entry : present)
            if (const Entry call = CallOf(entry))
                (*call)(args...);
    }

    bool IsEmpty() const {
        return std::all_of(entries_.begin(), entries_.end(), [](const auto& entry) { return entry.expired(); });
    }

private:
    // The entry ends with its Listening, at once. Only the call is held while it runs.
    using Entry = std::shared_ptr<Call>;
    static Entry CallOf(const std::weak_ptr<Entry>& entry) {
        const auto present = entry.lock();
        return present ? *present : nullptr;
    }

    std::vector<std::weak_ptr<Entry>> entries_;
};

}  // namespace kwv
