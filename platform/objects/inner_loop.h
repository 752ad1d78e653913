// A loop inside a call, such as that of a modal form, may run for weeks. The calls around it don't know what is made
// while it runs, so that is freed meanwhile (released.h). What was there before waits until the loop is over.
#pragma once

#include <vector>

namespace kwv {

class TComponent;

void BeginInnerLoop();
void EndInnerLoop();

// Each component tells when it is made and when its memory goes.
void NoteMade(const TComponent& component);
void NoteFreed(const TComponent& component);

// How many inner loops have begun so far. Who keeps the answer from when an object was made can ask about it below.
int LoopsBegun();

// The calls on the stack of one kind, in whichever loops they were made.
class CallsOnStack {
public:
    void Enter();
    void Leave();
    bool HasNoneInPresentLoop() const;
    // Whether one of them may know what was made when so many loops had begun.
    bool MayKnow(int loops_before) const;

private:
    struct Calls {
        int Loop = 0;
        int Count = 0;
    };
    std::vector<Calls> calls_;  // the present loop last, and none without a call
};

}  // namespace kwv
