#include "library/grid/customize/list_reordering.h"

#include "library/editors/set/checks/check_list_box.h"
#include "library/foundation/popups/drag_images.h"
#include "platform/windows/desk.h"

namespace kwv {

namespace {

// So near to an edge the list scrolls, by a column in so many milliseconds.
constexpr int ScrollMargin = 15, ScrollInterval = 400;

}  // namespace

ListReordering::ListReordering(TqvCheckListBox& list, std::function<void(int)> drop)
    : list_(list), scroll_timer_(Create<TTimer>(&list)) {
    scroll_timer_->SetEnabled(false);
    scroll_timer_->SetInterval(ScrollInterval);
    scroll_timer_->SetOnTimer([this](TPersistent&) { ScrollOneColumn(); });

    list.OnMouseDown = [this](TControl&, MouseButton, ShiftState, int x, int y) {
        is_entry_pressed_ = list_.ItemAtPos({x, y}, true) >= 0;
    };
    list.OnStartDrag = [this](TControl&, TDragObject*&) {
        if (!is_entry_pressed_)
            list_.EndDrag(false);
    };
    list.OnDragOver = [this](TControl&, TPersistent&, TPoint at, DragState state, bool& accept) {
        accept = list_.IsDragging() && DropIndexAt(at);
        Hover(accept && state != DragState::Leave ? std::optional(at) : std::nullopt);
    };
    list.OnDragDrop = [this, move = std::move(drop)](TControl&, TPersistent&, TPoint at) {
        if (const std::optional<int> before = DropIndexAt(at))
            move(*before);
    };
    list.OnEndDrag = [this](TControl&, TControl*, TPoint) { Hover({}); };
}

// --- the place

std::optional<int> ListReordering::DropIndexAt(TPoint at) const {
    const int entry = list_.ItemAtPos(at, false);
    if (entry < 0)
        return {};
    const TRect rect = list_.ItemRect(entry);
    return list_.HasItem(entry) && at.Y > (rect.Top + rect.Bottom) / 2 ? entry + 1 : entry;
}

void ListReordering::Hover(std::optional<TPoint> at) {
    const std::optional<int> index = at ? DropIndexAt(*at) : std::nullopt;
    SetScrollDirection(index ? ScrollDirectionAt(*at) : ScrollDirection::None);
    if (std::exchange(drop_index_, index) == index)
        return;
    list_.Overlay = nullptr;
    if (index)
        list_.Overlay = [this](TCanvas& canvas) { DrawArrows(canvas); };
    list_.InvalidateWithChildren();
}

// They stand inside the entry's ends, and point along the line at which the drop would go.
void ListReordering::DrawArrows(TCanvas& canvas) const {
    const bool is_behind_last = !list_.HasItem(*drop_index_);
    TRect line = list_.ItemRect(is_behind_last ? *drop_index_ - 1 : *drop_index_);
    line.Top = line.Bottom = is_behind_last ? line.Bottom : line.Top;
    for (const TqvArrowPlace place : {TqvArrowPlace::Left, TqvArrowPlace::Right}) {
        const TRect outside = CalculateDragAndDropArrowBounds(line, {}, place);
        const int step = outside.Width() + 1;
        DrawDragAndDropArrow(canvas, outside.MovedBy(place == TqvArrowPlace::Left ? step : -step, 0), place);
    }
}

// --- scrolling

ScrollDirection ListReordering::ScrollDirectionAt(TPoint at) const {
    if (list_.Columns() == 0)
        return ScrollDirection::None;
    if (at.X < ScrollMargin)
        return ScrollDirection::Left;
    return at.X >= list_.Width() - ScrollMargin ? ScrollDirection::Right : ScrollDirection::None;
}

void ListReordering::SetScrollDirection(ScrollDirection direction) {
    if (std::exchange(scroll_direction_, direction) == direction)
        return;
    scroll_timer_->SetEnabled(false);
    scroll_timer_->SetEnabled(direction != ScrollDirection::None);
}

void ListReordering::ScrollOneColumn() {
    const ScrollCode code = scroll_direction_ == ScrollDirection::Left ? ScrollCode::LineUp : ScrollCode::LineDown;
    list_.InnerCheckListBox().Perform(WM_HSCROLL, int(code));
    Hover(list_.ScreenToClient(Desk::Get().Pointer()));
}

}  // namespace kwv
