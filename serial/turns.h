// Opening and closing something that several threads share: one of them at a time. Whoever has the turn may end its
// owner meanwhile.
#pragma once

#include <condition_variable>
#include <memory>
#include <mutex>
#include <thread>
#include <utility>

namespace kwv {

class Turns {
public:
    enum class IfTaken { Wait, GiveUp };

    // False: another thread has the turn and isn't waited for, or this one has it already and is called by a handler.
    bool Take(IfTaken if_taken) {
        const std::thread::id caller = std::this_thread::get_id();
        std::unique_lock lock(lock_);
        if (holder_ == caller || (holder_ != std::thread::id() && if_taken == IfTaken::GiveUp))
            return false;
        given_back_.wait(lock, [this] { return holder_ == std::thread::id(); });
        holder_ = caller;
        return true;
    }
    void GiveBack() {
        const std::lock_guard lock(lock_);
        holder_ = {};
        given_back_.notify_one();
    }

private:
    std::mutex lock_;
    std::condition_variable given_back_;
    std::thread::id holder_;
};

// A turn that ends with its scope.
class Turn {
public:
    Turn(std::shared_ptr<Turns> turns, Turns::IfTaken if_taken)
        : turns_(turns->Take(if_taken) ? std::move(turns) : nullptr) {}
    ~Turn() {
        if (turns_)
            turns_->GiveBack();
    }
    Turn(const Turn&) = delete;
    Turn& operator=(const Turn&) = delete;

    explicit operator bool() const { return turns_ != nullptr; }

private:
    const std::shared_ptr<Turns> turns_;
};

}  // namespace kwv
