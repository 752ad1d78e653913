// Moves of the focus, as those see them who are in the middle of one. A handler that they call may move the focus on:
// then the newer move counts, and the older one ends.
#pragma once

#include <utility>

namespace kwv {

class TWinControl;

// On the stack of whoever calls handlers while the focus should stand still.
class FocusWatch {
public:
    FocusWatch() = default;
    bool HasMoved() const { return number_ != latest_; }
    static void TellOfMove() { ++latest_; }

protected:
    explicit FocusWatch(int number) : number_(number) {}
    static inline int latest_ = 0;
    int number_ = latest_;
};

// One move, on the stack of whoever makes it.
class FocusMove : public FocusWatch {
public:
    FocusMove() : FocusWatch(++latest_), outer_(std::exchange(innermost_, this)) {}
    // For exits elsewhere, while the focus stays at this control.
    explicit FocusMove(const TWinControl* target) : outer_(std::exchange(innermost_, this)), target_(target) {}
    ~FocusMove() { innermost_ = outer_; }
    FocusMove(const FocusMove&) = delete;
    FocusMove& operator=(const FocusMove&) = delete;

    // From here on exits and enters run. One of them may show a dialog, after which the keyboard comes back to where
    // this move leads.
    void HeadFor(const TWinControl* target) { target_ = target; }
    // If this move is such a return, the one that was interrupted goes on. True: this one has nothing to do.
    bool ResumeOuter(const TWinControl* target) {
        const FocusMove* const heading = outer_ && outer_->target_ == target ? outer_ : nullptr;
        if (target && heading)
            latest_ = heading->number_;
        return target && heading;
    }

private:
    static inline FocusMove* innermost_ = nullptr;
    FocusMove* const outer_;
    const TWinControl* target_ = nullptr;
};

}  // namespace kwv
