#include "library/grid/drags/moving_objects.h"

#include "library/grid/control/grid_control.h"
#include "library/grid/customize/customization_form.h"
#include "library/grid/customize/items_list_box.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/custom_table_view.h"
#include "library/grid/view/cell_view_info.h"
#include "library/grid/view/grid_cursors.h"
#include "library/grid/view/own_hit_test.h"
#include "library/grid/view/site.h"
#include "library/grid/view/view_info.h"
#include "platform/windows/surface.h"

namespace kwv {

// --- the drag. Painting reaches handlers, which may end it.

void TqvCustomGridMovingObject::DoBeginDragAndDrop() {
    Owned<TqvDragImage> image = CreateDragImage();
    InitDragImage(*image);
    if (TqvGridControl* const grid = GridView().Control())
        grid->UpdateWithChildren();
    if (!IsRunning())
        return;
    const QImage picture = image->ClientRect().IsEmpty() ? QImage() : image->ImageBitmap().ToImage();
    if (!Surface::FollowPointerAcrossWindows(picture, image->HotSpot()))
        image_ = std::move(image);
    arrows_ = {CreateArrow(), CreateArrow()};
    UpdateDragImage();
}

void TqvCustomGridMovingObject::DoDragAndDrop(TPoint at, bool& accepted) {
    if (!IsRunning())
        return;
    TqvCustomGridDragAndDropObject::DoDragAndDrop(at, accepted);
    UpdateDragImage();
}

void TqvCustomGridMovingObject::BeforeEndDragAndDrop(bool accepted) {
    TqvCustomGridDragAndDropObject::BeforeEndDragAndDrop(accepted);
    arrows_ = {};
    image_.reset();
}

TCursor TqvCustomGridMovingObject::DragAndDropCursor(bool accepted) const {
    if (accepted)
        return crArrow;
    return CanRemove() ? GridRemoveCursor : GridNoDropCursor;
}

// --- the picture

TqvCustomGridItemsListBox* TqvCustomGridMovingObject::SourceListBox() const {
    return IsSourceCustomizationForm() ? GetCustomizationFormListBox() : nullptr;
}

TRect TqvCustomGridMovingObject::GetSourceItemBounds() const {
    if (const TqvCustomGridCellViewInfo* const cell = GetSourceItemViewInfo())
        return cell->Bounds();
    const TqvCustomGridItemsListBox* const list = SourceListBox();
    const int index = list ? list->IndexOfItem(SourceObject()) : -1;
    if (index < 0)
        return {};
    const TPoint origin = Site().ScreenToClient(list->ClientToScreen({0, 0}));
    return list->ItemRect(index).MovedBy(origin);
}

void TqvCustomGridMovingObject::InitDragImage(TqvDragImage& image) {
    const TRect bounds = GetSourceItemBounds();
    image.Init(bounds, SourcePoint());
    if (bounds.IsEmpty())
        return;
    TCanvas& canvas = image.BitmapCanvas();
    const SavedState saved(canvas);
    if (TqvCustomGridCellViewInfo* const cell = GetSourceItemViewInfo()) {
        canvas.SetViewportOrigin(-bounds.TopLeft());
        ViewInfo().WorkOnCells([&] { cell->Paint(canvas); });
    } else if (TqvCustomGridItemsListBox* const list = SourceListBox()) {
        list->PaintItemTo(canvas, image.ClientRect(), SourceObject());
    }
}

void TqvCustomGridMovingObject::UpdateDragImage() {
    if (!image_)
        return;
    image_->MoveTo(Site().ClientToScreen(CurrentPoint()));
    image_->SetVisible(!image_->ClientRect().IsEmpty());
}

// --- the arrows

// They are windows of their own: to hide them before they move would only flicker.
void TqvCustomGridMovingObject::DirtyChanged() {
    if (!IsDirty())
        UpdateArrows();
}

TRect TqvCustomGridMovingObject::GetArrowsClientRect() const { return ViewInfo().SiteClientBounds(); }

TqvArrowPlace TqvCustomGridMovingObject::GetArrowPlace(std::size_t index) const {
    if (AreArrowsVertical())
        return index == 0 ? TqvArrowPlace::Above : TqvArrowPlace::Below;
    return index == 0 ? TqvArrowPlace::Left : TqvArrowPlace::Right;
}

void TqvCustomGridMovingObject::UpdateArrows() {
    for (std::size_t index = 0; index < arrows_.size() && arrows_[index]; ++index) {
        const bool is_shown = !ViewInfo().IsOutdated() && IsValidDestination();
        const TqvArrowPlace place = GetArrowPlace(index);
        if (is_shown)
            arrows_[index]->Init(&Site(), GetArrowAreaBounds(place), GetArrowsClientRect(), place);
        arrows_[index]->SetVisible(is_shown);
    }
}

// --- scrolling under the drag

TqvCustomGridTableMovingObject::TqvCustomGridTableMovingObject(TqvCustomGridTableView& view,
                                                               const TqvGridHitTest& source)
    : TqvCustomGridMovingObject(view, source) {}

TqvCustomGridTableView& TqvCustomGridTableMovingObject::GridView() const {
    return static_cast<TqvCustomGridTableView&>(TqvCustomGridMovingObject::GridView());
}

TqvCustomGridTableController& TqvCustomGridTableMovingObject::Controller() const { return GridView().Controller(); }

void TqvCustomGridTableMovingObject::DoDragAndDrop(TPoint at, bool& accepted) {
    TqvCustomGridMovingObject::DoDragAndDrop(at, accepted);
    if (IsRunning())
        SetScrollDirection(GetScrollDirection(at));
}

void TqvCustomGridTableMovingObject::BeforeEndDragAndDrop(bool accepted) {
    SetScrollDirection(ScrollDirection::None);
    TqvCustomGridMovingObject::BeforeEndDragAndDrop(accepted);
}

void TqvCustomGridTableMovingObject::SetScrollDirection(ScrollDirection direction) {
    if (std::exchange(scroll_direction_, direction) == direction)
        return;
    scroll_timer_.reset();
    if (direction == ScrollDirection::None)
        return;
    scroll_timer_ = MakeOwned<TTimer>();
    scroll_timer_->SetInterval(GetScrollInterval(direction));
    scroll_timer_->SetOnTimer([this](TPersistent&) { ScrollOneStep(); });
}

// Nobody holds the drag during a tick: when a handler ends it, it is freed.
void TqvCustomGridTableMovingObject::ScrollOneStep() {
    if (!Controller().CanScrollInDirection(scroll_direction_))
        return;
    const KeepLateObjects keep;
    const WeakLink<TqvCustomGridTableMovingObject> self(this);
    TqvGridSite& site = Site();
    BeforeScrolling();
    Controller().ScrollInDirection(scroll_direction_);
    site.Update();
    if (!self || !IsRunning())
        return;
    AfterScrolling();
    site.UpdateDragAndDrop();
}

// --- an item

TqvCustomGridTableItem* TqvCustomGridTableItemMovingObject::SourceItem() const {
    TqvCustomGridTableItem* const item = Source().Item.Get();
    return GridView().IndexOfItem(item) >= 0 ? item : nullptr;
}

TPersistent* TqvCustomGridTableItemMovingObject::SourceObject() const { return SourceItem(); }

TqvCustomGridItemsListBox* TqvCustomGridTableItemMovingObject::GetCustomizationFormListBox() const {
    const auto* const form = dynamic_cast<TqvCustomGridTableCustomizationForm*>(Controller().CustomizationForm());
    return form ? &form->ItemsListBox() : nullptr;
}

void TqvCustomGridTableItemMovingObject::DoBeginDragAndDrop() {
    if (auto* const form = dynamic_cast<TqvCustomGridTableCustomizationForm*>(Controller().CustomizationForm()))
        form->ActivatePage(form->ItemsPage());
    TqvCustomGridTableMovingObject::DoBeginDragAndDrop();
}

void TqvCustomGridTableItemMovingObject::DoDragAndDrop(TPoint at, bool& accepted) {
    const TqvGridHitTest hit = OwnHitTestAt(ViewInfo(), at);
    if (!SourceItem())
        return Site().FinishDragAndDrop(false);
    Place place = LocateDestination(hit);
    if (!CanDropInto(place.Kind))
        place = {};
    if (std::exchange(destination_, place) != place)
        SetDirty(true);
    accepted = place.Kind != ContainerKind::None;
    TqvCustomGridTableMovingObject::DoDragAndDrop(at, accepted);
}

TqvCustomGridTableItemMovingObject::Place TqvCustomGridTableItemMovingObject::LocateDestination(
    const TqvGridHitTest& hit) const {
    return {hit.Code == TqvGridHitCode::CustomizationForm ? ContainerKind::CustomizationForm : ContainerKind::None};
}

bool TqvCustomGridTableItemMovingObject::CanDropInto(ContainerKind kind) const {
    return kind != ContainerKind::CustomizationForm || IsSourceCustomizationForm() || CanRemove();
}

}  // namespace kwv
