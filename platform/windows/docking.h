// Docking: a control is dragged into a site that takes it in, or out of there into a small window of its own.
//
// A site is any window with DockSite set. It gives what is dropped on it a place: as it is, where it was dropped, or as
// its class decides. The client is docked for as long as it stands in the site.
#pragma once

#include "platform/windows/drag_and_drop.h"

namespace kwv {

// What is dragged, and where it would stand.
class TDragDockObject : public TDragObject {
public:
    explicit TDragDockObject(TWinControl& client);

    TWinControl* Client() const { return client_.Get(); }  // null when it is gone
    TRect DockRect;                                        // on the screen

    TCursor GetDragCursor(bool accepted, TPoint at) override;
    void Finished(TControl* target, TPoint at, bool accepted) override;
    // Without a site it gets a window of its own. False: where it is docked now it has to stay.
    bool DropOn(TWinControl* site, TPoint screen);

private:
    TWinControl* FindSite(TPoint screen);
    bool StaysInPlace(TPoint screen) const;

    WeakLink<TWinControl> client_;
    WeakLink<TWinControl> site_;  // below the pointer; null: none takes it
    bool stays_ = false;          // the pointer hasn't left it, so it isn't torn out yet
    TSize size_;
    TPoint grip_;                 // where in it the pointer holds it
    bool begins_inside_ = false;  // else it is dragged by its tab
    bool held_ = false;           // a button was down at the last move
};

}  // namespace kwv
