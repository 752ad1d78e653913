// A value that any thread reads without a lock, and that seldom changes. What was replaced stays until the end, because
// a reader may still be at it. One that comes back is kept once.
#pragma once

#include <algorithm>
#include <atomic>
#include <memory>
#include <vector>

namespace kwv {

template <class Value>
class ReadMostly {
public:
    const Value* Get() const { return present_.load(std::memory_order_acquire); }  // null: there is none

    // By one thread at a time.
    const Value* Set(std::unique_ptr<const Value> value) {
        const auto same = std::ranges::find_if(all_, [&](const auto& one) { return *one == *value; });
        const Value* const present = same != all_.end() ? same->get() : all_.emplace_back(std::move(value)).get();
        present_.store(present, std::memory_order_release);
        return present;
    }
    void Clear() { present_.store(nullptr, std::memory_order_release); }

private:
    std::atomic<const Value*> present_ = nullptr;
    std::vector<std::unique_ptr<const Value>> all_;
};

}  // namespace kwv
