// The base of the drags inside a view. The controller makes one for what a press has hit, and the site runs it.
//
// Handlers and timers go on working during a drag, so the layout may be another at each step. A drag keeps no cell: it
// looks its column or its row up whenever it needs it.
#pragma once

#include "library/foundation/controls/drag_and_drop_object.h"
#include "library/grid/view/hit_test.h"

namespace kwv {

class TqvCustomGridController;
class TqvCustomGridViewInfo;
class TqvGridSite;

class TqvCustomGridDragAndDropObject : public TqvDragAndDropObject {
public:
    TqvCustomGridDragAndDropObject(TqvCustomGridView& view, const TqvGridHitTest& source);

    // A descendant hides these with accessors that answer its own classes.
    TqvCustomGridView& GridView() const { return view_; }
    TqvCustomGridController& Controller() const;
    TqvCustomGridViewInfo& ViewInfo() const;
    TqvGridSite& Site() const;

    // What was pressed, and where in the site.
    const TqvGridHitTest& Source() const { return source_; }
    TPoint SourcePoint() const { return source_.Pos; }

    // Called around each painting of the view.
    virtual void BeforePaint() {}
    virtual void AfterPaint() {}

protected:
    // False once it has been dropped or cancelled, which any handler may do.
    bool IsRunning() const;

private:
    TqvCustomGridView& view_;
    TqvGridHitTest source_;
};

}  // namespace kwv
