#include "library/grid/table/record_drags.h"

#include "library/foundation/drawing/canvas_text.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/control/grid_level.h"
#include "library/grid/data/view_data.h"
#include "library/grid/details/master/grid_details.h"
#include "library/grid/layout/custom_table_view_info.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/styles/custom_table_view_styles.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/custom_table_view.h"
#include "library/grid/view/grid_cursors.h"
#include "library/grid/view/site.h"
#include "platform/windows/desk.h"

namespace kwv {

namespace {

// The picture leaves room for the cursor at its left. The margin around the text includes the frame.
constexpr int CursorRoom = 25, FrameWidth = 3, TextMargin = 5;
// How near to an edge of the rows a drag makes them scroll.
constexpr int ScrollZone = 15;

}  // namespace

GridRecordDrags::GridRecordDrags(TqvCustomGridTableController& controller)
    : controller_(controller), scrolling_(controller.GridView(), [this](ScrollDirection) { ScrollBelowDrag(); }) {}

// --- as the source

void GridRecordDrags::BeforeStartDrag() {
    TqvCustomDataController& data = controller_.DataController();
    if (data.GetEditState() & (TqvDataEditState::Changing | TqvDataEditState::Modified))
        data.Post();
    else if (data.IsEditing())
        data.Cancel();
}

void GridRecordDrags::StartDrag() {
    controller_.Site().DragCursor = controller_.SelectedRecordCount() < 2 ? GridDragCursor : GridMultiDragCursor;
    text_ = GetDragDropText();
}

QString GridRecordDrags::GetDragDropText() {
    TqvCustomGridTableView& view = controller_.GridView();
    if (!view.OptionsBehavior().DragDropText())
        return {};
    return view.FireGetDragDropText(controller_.FocusedRecord(), controller_.FocusedItem());
}

TqvViewParams GridRecordDrags::GetDragImageParams() const {
    return controller_.GridView().Styles().ResolveAttributes(TqvCustomGridViewStyles::vsBackground);
}

TSize GridRecordDrags::GetDragImagesSize() const {
    if (text_.isEmpty())
        return {};
    const TSize text = GetFontTextExtent(GetDragImageParams().Font, text_);
    return {CursorRoom + text.Width + 2 * TextMargin, text.Height + 2 * TextMargin};
}

void GridRecordDrags::DrawDragImage(TCanvas& canvas, const TRect& bounds) {
    if (text_.isEmpty())
        return;
    const TqvViewParams params = GetDragImageParams();
    const TRect frame{bounds.Left + CursorRoom, bounds.Top, bounds.Right, bounds.Bottom};
    const SavedState saved(canvas);
    canvas.FillRect(bounds, params.Color);
    DrawFocusRectWidth(canvas, frame, FrameWidth);
    ApplyStyleAttributes(canvas, params);
    canvas.Brush.Style = BrushStyle::Clear;
    DrawText(canvas, text_, frame.Inflated(-TextMargin, -TextMargin), CanvasTextFlags());
}

// --- as the target

void GridRecordDrags::DragOver(TPoint at, DragState state) {
    if (state == DragState::Leave)
        return Leave();
    const TqvCustomGridTableOptionsBehavior& options = controller_.GridView().OptionsBehavior();
    const TqvGridHitTest hit = controller_.ViewInfo().GetHitTest(at);
    ScrollAtEdge(controller_.Site().ClientToScreen(at));
    if (TqvGridControl* const grid = controller_.Control()) {
        if (const auto target = options.DragOpening() ? GetDragOpenTarget(hit) : std::nullopt)
            grid->StartDragOpen(*target);
        else
            grid->StopDragOpen();
    }
    SetDragHighlightedRecord(options.DragHighlighting() && hit.Is(TqvGridHitCode::Record) ? hit.Record() : nullptr);
    if (options.DragFocusing() == TqvGridDragFocusing::DragOver)
        FocusRecordAtPoint(at);
}

void GridRecordDrags::DragDrop(TPoint at) {
    if (controller_.GridView().OptionsBehavior().DragFocusing() == TqvGridDragFocusing::DragDrop)
        FocusRecordAtPoint(at);
}

void GridRecordDrags::Leave() {
    StopScrolling();
    if (TqvGridControl* const grid = controller_.Control())
        grid->StopDragOpen();
    SetDragHighlightedRecord(nullptr);
}

void GridRecordDrags::SetDragHighlightedRecord(TqvCustomGridRecord* record) {
    const WeakLink<TqvCustomGridRecord> before = std::exchange(highlighted_, record);
    if (before == record)
        return;
    for (const WeakLink<TqvCustomGridRecord>& changed : {before, highlighted_})
        if (changed)
            changed->Invalidate();
}

GridRecordDrags* GridRecordDrags::OfMaster() const {
    auto* const master = dynamic_cast<TqvCustomGridTableView*>(controller_.GridView().MasterGridView());
    return master ? &master->Controller().RecordDrags() : nullptr;
}

void GridRecordDrags::ScrollAtEdge(TPoint screen) {
    const ScrollDirection to = GetScrollDirectionAt(screen);
    scrolling_.Run(to, GetDragScrollInterval());
    if (GridRecordDrags* const master = OfMaster())
        to == ScrollDirection::None ? master->ScrollAtEdge(screen) : master->StopScrolling();
}

void GridRecordDrags::StopScrolling() {
    scrolling_.Stop();
    if (GridRecordDrags* const master = OfMaster())
        master->StopScrolling();
}

// The detail below the drag may have gone with its row. Then nobody hears when the drag goes on or ends.
void GridRecordDrags::ScrollBelowDrag() {
    const Desk& desk = Desk::Get();
    if (!desk.Dragged())
        return scrolling_.Stop();
    const ScrollDirection to = GetScrollDirectionAt(desk.Pointer());
    if (to == ScrollDirection::None)
        ScrollAtEdge(desk.Pointer());  // by the master from now on
    else
        controller_.Site().ScrollContent(to);
}

ScrollDirection GridRecordDrags::GetScrollDirectionAt(TPoint screen) const {
    if (!controller_.GridView().OptionsBehavior().DragScrolling())
        return ScrollDirection::None;
    const ScrollDirection to = GetDragScrollDirection(controller_.Site().ScreenToClient(screen));
    return controller_.CanScrollInDirection(to) ? to : ScrollDirection::None;
}

ScrollDirection GridRecordDrags::GetDragScrollDirection(TPoint at) const {
    const TRect rows = controller_.ViewInfo().GetRecordsAreaBoundsForScrolling();
    if (rows.Contains(at) && at.Y < rows.Top + ScrollZone)
        return ScrollDirection::Up;
    if (rows.Contains(at) && at.Y >= rows.Bottom - ScrollZone)
        return ScrollDirection::Down;
    const TRect columns = controller_.ViewInfo().GetRecordsAreaBoundsWithParts();
    if (columns.Contains(at) && at.X < columns.Left + ScrollZone)
        return ScrollDirection::Left;
    if (columns.Contains(at) && at.X >= columns.Right - ScrollZone)
        return ScrollDirection::Right;
    return ScrollDirection::None;
}

std::optional<TqvGridDragOpenTarget> GridRecordDrags::GetDragOpenTarget(const TqvGridHitTest& hit) const {
    return TqvGridDragOpenTarget::At(hit);
}

void GridRecordDrags::Open(const TqvGridDragOpenTarget& target) {
    TqvCustomGridRecord* const record = controller_.ViewData().RecordAt(target.RowIndex);
    if (record && target.Kind == TqvGridDragOpenTarget::Expand)
        record->ExpandRecord(Recurse::No);
    else if (record && record->IsData() && target.Level && target.Level->Parent() == record->GridView().Level())
        record->GridView().Details().SetActiveIndex(record->RecordIndex(), target.Level->Index());
}

void GridRecordDrags::FocusRecordAtPoint(TPoint at) {
    const TqvGridHitTest hit = controller_.ViewInfo().GetHitTest(at);
    if (TqvCustomGridRecord* const record = hit.Is(TqvGridHitCode::Record) ? hit.Record() : nullptr)
        record->SetFocused(true);
    else if (hit.GridView && !controller_.IsOwnHitTest(hit))
        hit.GridView->SetFocused(true);
}

}  // namespace kwv
