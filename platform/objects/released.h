// The memory of released components that are freed late, controls above all.
//
// A handler may release the control that called it, and both go on running. So Release only takes leave, and the
// memory is freed when nothing can be using it: back in the event loop, with no KeepReleased on the stack, and at the
// latest when the application ends.
#pragma once

namespace kwv {

class TComponent;

// While one of these lives, nothing is freed. It stands around every call from Qt. Only what is made inside a loop of
// ours is freed while that loop runs (inner_loop.h).
class KeepReleased {
public:
    KeepReleased();
    ~KeepReleased();
    KeepReleased(const KeepReleased&) = delete;
    KeepReleased& operator=(const KeepReleased&) = delete;
};

// Takes over a component that has left. Release calls it.
void FreeLater(TComponent& component);

// Frees what waits, unless a KeepReleased lives. It happens by itself; only a program that runs no event loop calls it.
void FreeReleased();

}  // namespace kwv
