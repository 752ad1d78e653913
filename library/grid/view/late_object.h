// The memory of cells and records, which are too many and too small to be components.
//
// A handler may have the layout made anew while a cell of the old one is calling it. So these objects end as controls
// do: a LatePtr takes leave of its object at once, and frees it when nothing can be using it any more.
//
// Who fires an event need not think of that, as long as it does so by CallHandler. Who goes on with a cell or a record
// after any other call that may end it, as a change of the data does, needs a KeepLateObjects on the stack. One stands
// around every layout, painting, change, key and mouse event of a view. So new code makes its own only in what the
// program or a timer calls directly, as in TqvCustomGridRecord::ExpandRecord.
#pragma once

#include "platform/base/event.h"
#include "platform/objects/inner_loop.h"

#include <memory>
#include <type_traits>
#include <utility>

namespace kwv {

class LateObject {
public:
    LateObject() = default;
    virtual ~LateObject() = default;
    LateObject(const LateObject&) = delete;
    LateObject& operator=(const LateObject&) = delete;

    // Whether it has taken leave, so that only its memory is still there.
    bool IsDestroying() const { return is_destroying_; }
    // Takes leave, once. A container calls this for what it holds, from its own BeforeDestruction.
    void Leave();
    // When it was made (inner_loop.h).
    int LoopsBegunBefore() const { return loops_begun_; }

protected:
    // The second step of MakeLate. Unlike the constructor it may call what descendants override. An override calls the
    // inherited one.
    virtual void Initialize() { is_initialized_ = true; }
    // Lets go of whatever points to the object. The destructor runs later, and may touch nothing else.
    virtual void BeforeDestruction() {}

private:
    template <class T, class... Args>
    friend auto MakeLate(Args&&... args);

    void Begin();

    bool is_initialized_ = false, is_destroying_ = false;
    int loops_begun_ = LoopsBegun();
};

struct LateDeleter {
    void operator()(LateObject* object) const;
};
template <class T>
using LatePtr = std::unique_ptr<T, LateDeleter>;

template <class T, class... Args>
auto MakeLate(Args&&... args) {
    LatePtr<T> made(new T(std::forward<Args>(args)...));
    static_cast<LateObject&>(*made).Begin();
    return made;
}

// While one of these lives, no cell and no record is freed that was there before. Those that are made while a dialog is
// open, which a click may open for days, are freed meanwhile.
class KeepLateObjects {
public:
    KeepLateObjects();
    ~KeepLateObjects();
    KeepLateObjects(const KeepLateObjects&) = delete;
    KeepLateObjects& operator=(const KeepLateObjects&) = delete;
};

// The same, for a call that leaves the library. Who makes it may go on with cells that have left meanwhile, so the
// outermost one frees nothing: that waits for the event loop, as with released controls.
class KeepForCaller {
public:
    KeepForCaller();
    ~KeepForCaller();
    KeepForCaller(const KeepForCaller&) = delete;
    KeepForCaller& operator=(const KeepForCaller&) = delete;
};

// Fires an event whose handler may do anything to the grid. Those of the grid, its levels, views and columns are fired
// by this alone.
template <class... Args>
void CallHandler(const Event<Args...>& event, std::type_identity_t<Args>... args) {
    if (!event)
        return;
    const KeepForCaller keep;
    event(std::forward<Args>(args)...);
}

// While one of these lives, a LatePtr frees its object without a goodbye. It stands around the freeing of a released
// view, whose columns and site may have been freed before it.
class FreeLateObjectsSilently {
public:
    FreeLateObjectsSilently();
    ~FreeLateObjectsSilently();
    FreeLateObjectsSilently(const FreeLateObjectsSilently&) = delete;
    FreeLateObjectsSilently& operator=(const FreeLateObjectsSilently&) = delete;
};

}  // namespace kwv
