// The bases of the objects that work for one view. They live as long as its memory does, so also after its Release;
// their destructors touch nothing but themselves.
#pragma once

#include "library/grid/view/grid_kinds.h"
#include "platform/base/weak_link.h"

namespace kwv {

class TqvCustomDataController;
class TqvCustomGridController;
class TqvCustomGridPainter;
class TqvCustomGridRecord;
class TqvCustomGridView;
class TqvCustomGridViewData;
class TqvCustomGridViewInfo;
class TqvGridControl;
class TqvGridLevel;
class TqvGridSite;
class TqvCustomLookAndFeelPainter;

// A descendant hides these accessors with ones that answer its own classes.
class TqvGridViewHandler : public Linkable {
public:
    explicit TqvGridViewHandler(TqvCustomGridView& view) : view_(view) {}
    virtual ~TqvGridViewHandler() = default;
    TqvGridViewHandler(const TqvGridViewHandler&) = delete;
    TqvGridViewHandler& operator=(const TqvGridViewHandler&) = delete;

    TqvCustomGridView& GridView() const { return view_; }
    // Null while the view belongs to no grid.
    TqvGridControl* Control() const;
    TqvCustomGridController& Controller() const;
    TqvCustomDataController& DataController() const;
    TqvCustomGridPainter& Painter() const;
    TqvGridSite& Site() const;
    TqvCustomGridViewData& ViewData() const;
    TqvCustomGridViewInfo& ViewInfo() const;
    const TqvCustomLookAndFeelPainter& LookAndFeelPainter() const;

private:
    TqvCustomGridView& view_;
};

// The rows of the data controller as objects.
class TqvCustomGridViewData : public TqvGridViewHandler {
public:
    using TqvGridViewHandler::TqvGridViewHandler;

    virtual bool IsEmpty() const;
    // Null when there is no such row. A special row needs no index.
    virtual TqvCustomGridRecord* GetRecordByKind(TqvGridRecordKind, int /*row*/) { return nullptr; }
    // For a form designer: brings a detail of this level into view, and answers it. Null when there is none.
    virtual TqvCustomGridView* GetRecordDetailView(TqvGridLevel&) { return nullptr; }
};

}  // namespace kwv
