// A table view in drags between controls. As their source it gives them a cursor and a picture. Below one it scrolls,
// opens, highlights and focuses, as far as the Drag… options of its OptionsBehavior ask for that.
#pragma once

#include "library/foundation/drawing/canvas.h"
#include "library/grid/control/drag_open.h"
#include "library/grid/table/edge_scrolling.h"
#include "platform/windows/control.h"

namespace kwv {

class TqvCustomGridTableController;

class GridRecordDrags {
public:
    explicit GridRecordDrags(TqvCustomGridTableController& controller);
    virtual ~GridRecordDrags() = default;

    // --- as the source

    // Posts the record in edit, or cancels it when nothing was changed.
    virtual void BeforeStartDrag();
    virtual void StartDrag();
    // The picture is the text in a frame. Without a text there is none.
    virtual TSize GetDragImagesSize() const;
    virtual void DrawDragImage(TCanvas& canvas, const TRect& bounds);

    // --- as the target

    virtual void DragOver(TPoint at, DragState state);
    virtual void DragDrop(TPoint at);
    virtual void Open(const TqvGridDragOpenTarget& target);
    // Takes the highlight away, and stops scrolling and opening.
    void Leave();

    bool IsDragHighlighted(const TqvCustomGridRecord& record) const { return highlighted_ == &record; }
    void SetDragHighlightedRecord(TqvCustomGridRecord* record);

protected:
    TqvCustomGridTableController& Controller() const { return controller_; }
    virtual QString GetDragDropText();
    virtual TqvViewParams GetDragImageParams() const;
    virtual ScrollDirection GetDragScrollDirection(TPoint at) const;
    virtual int GetDragScrollInterval() const { return 20; }
    virtual std::optional<TqvGridDragOpenTarget> GetDragOpenTarget(const TqvGridHitTest& hit) const;

private:
    void FocusRecordAtPoint(TPoint at);

    // A detail mostly shows all of its rows. At the edge of the grid it is then the view around it that scrolls.
    void ScrollAtEdge(TPoint screen);
    void StopScrolling();
    void ScrollBelowDrag();
    // None also where there is nothing more to scroll to.
    ScrollDirection GetScrollDirectionAt(TPoint screen) const;
    GridRecordDrags* OfMaster() const;

    TqvCustomGridTableController& controller_;
    GridEdgeScrolling scrolling_;
    QString text_;
    WeakLink<TqvCustomGridRecord> highlighted_;
};

}  // namespace kwv
