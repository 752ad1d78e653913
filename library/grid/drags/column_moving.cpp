#include "library/grid/drags/column_moving.h"

#include "library/grid/columns/column.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/layout/group_by_box_view_info.h"
#include "library/grid/layout/header_view_info.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/options/options_customize.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/table/table_view.h"

namespace kwv {

TqvGridColumnHeaderMovingObject::TqvGridColumnHeaderMovingObject(TqvGridTableView& view, const TqvGridHitTest& source)
    : TqvCustomGridTableItemMovingObject(view, source) {}

TqvGridTableView& TqvGridColumnHeaderMovingObject::GridView() const {
    return static_cast<TqvGridTableView&>(TqvCustomGridTableItemMovingObject::GridView());
}

TqvGridColumn* TqvGridColumnHeaderMovingObject::Column() const { return static_cast<TqvGridColumn*>(SourceItem()); }

TqvGridColumnContainerViewInfo* TqvGridColumnHeaderMovingObject::Container(ContainerKind kind) const {
    const TqvGridTableViewInfo& layout = GridView().ViewInfo();
    if (layout.IsOutdated())
        return nullptr;
    if (kind == ContainerKind::Header)
        return &layout.HeaderViewInfo();
    return kind == ContainerKind::GroupByBox ? &layout.GroupByBoxViewInfo() : nullptr;
}

TqvCustomGridCellViewInfo* TqvGridColumnHeaderMovingObject::GetSourceItemViewInfo() const {
    const TqvGridColumnContainerViewInfo* const container = Container(SourceKind());
    return container && Column() ? container->FindItem(*Column()) : nullptr;
}

// --- where it would go

// The zones of the header reach into the box, which comes first.
TqvGridColumnHeaderMovingObject::Place TqvGridColumnHeaderMovingObject::LocateDestination(
    const TqvGridHitTest& hit) const {
    if (const Place place = TqvCustomGridTableItemMovingObject::LocateDestination(hit); place != Place{})
        return place;
    for (const ContainerKind kind : {ContainerKind::GroupByBox, ContainerKind::Header})
        if (const TqvGridColumnContainerViewInfo* const container = Container(kind))
            if (const std::optional<int> zone = container->GetInsertionZone(hit.Pos))
                return {kind, zone};
    return {};
}

bool TqvGridColumnHeaderMovingObject::CanDropInto(ContainerKind kind) const {
    return kind == ContainerKind::GroupByBox ? Column()->CanGroup()
                                             : TqvCustomGridTableItemMovingObject::CanDropInto(kind);
}

bool TqvGridColumnHeaderMovingObject::DestinationDiffersFromSource() const {
    const auto& [kind, zone] = Destination();
    if (kind == ContainerKind::Header && SourceKind() == ContainerKind::GroupByBox)
        return true;
    const int own = kind == ContainerKind::Header ? Column()->VisibleIndex() : Column()->GroupIndex();
    return own < 0 || (zone != own && zone != own + 1);
}

bool TqvGridColumnHeaderMovingObject::IsValidDestination() const {
    return Column() && Destination().Zone && DestinationDiffersFromSource();
}

bool TqvGridColumnHeaderMovingObject::CanRemove() const {
    const TqvGridColumn* const column = Column();
    if (!column || !column->VisibleForCustomization())
        return false;
    if (SourceKind() == ContainerKind::GroupByBox)
        return column->CanGroup();
    return SourceKind() == ContainerKind::Header && column->CanHide() &&
           (Controller().Customization() || GridView().OptionsCustomize().ColumnHiding());
}

TRect TqvGridColumnHeaderMovingObject::GetArrowAreaBounds(TqvArrowPlace) const {
    return Container(Destination().Kind)->GetZoneMarkBounds(*Destination().Zone);
}

// The header's places may be scrolled below the indicator. The box lies above both.
TRect TqvGridColumnHeaderMovingObject::GetArrowsClientRect() const {
    TRect bounds = TqvCustomGridTableItemMovingObject::GetArrowsClientRect();
    if (Destination().Kind == ContainerKind::Header) {
        const TRect content = ViewInfo().GetContentBounds();
        bounds = {content.Left, bounds.Top, content.Right, bounds.Bottom};
    }
    return bounds;
}

ScrollDirection TqvGridColumnHeaderMovingObject::GetScrollDirection(TPoint at) const {
    constexpr int Margin = 15;
    const TRect area = GridView().ViewInfo().GetRecordsAreaBoundsWithParts();
    if (!area.Contains(at) || Controller().IsCustomizationFormAt(at))
        return ScrollDirection::None;
    if (at.X < area.Left + Margin)
        return ScrollDirection::Left;
    return at.X >= area.Right - Margin ? ScrollDirection::Right : ScrollDirection::None;
}

// --- the drop

void TqvGridColumnHeaderMovingObject::BeforeEndDragAndDrop(bool accepted) {
    TqvCustomGridTableItemMovingObject::BeforeEndDragAndDrop(accepted);
    if (!accepted || !Column() || !GridView().Control())
        return;
    TqvGridColumn& column = *Column();
    const int level_before = column.GroupIndex();
    const bool is_changed = Drop(column);
    if (Column() && column.GroupIndex() != level_before)
        Controller().MakeFocusedRecordVisible();
    if (Column() && is_changed)
        GridView().DoColumnPosChanged(column);
}

bool TqvGridColumnHeaderMovingObject::Drop(TqvGridColumn& column) {
    const Updating lock(*GridView().Control());
    switch (Destination().Kind) {
        case ContainerKind::Header: return IsValidDestination() && DropIntoHeader(column);
        case ContainerKind::GroupByBox: return IsValidDestination() && DropIntoGroupByBox(column);
        default: return CanRemove() && Remove(column);
    }
}

bool TqvGridColumnHeaderMovingObject::DropIntoHeader(TqvGridColumn& column) {
    MoveColumnToDestination();
    if (SourceKind() == ContainerKind::GroupByBox && column.CanGroup())
        column.SetGroupIndex(-1);
    column.SetVisible(true);
    return true;
}

// An index counts the column itself, which leaves its old place.
void TqvGridColumnHeaderMovingObject::MoveColumnToDestination() {
    const TqvGridTableView& view = GridView();
    const int zone = *Destination().Zone;
    const int before = zone < view.VisibleColumnCount() ? view.VisibleColumn(zone).Index() : view.ColumnCount();
    Column()->SetIndex(Column()->Index() < before ? before - 1 : before);
}

bool TqvGridColumnHeaderMovingObject::DropIntoGroupByBox(TqvGridColumn& column) {
    const int own = column.GroupIndex(), zone = std::min(*Destination().Zone, GridView().GroupedColumnCount());
    return column.ChangeGroupIndex(own >= 0 && own < zone ? zone - 1 : zone);
}

// A column that leaves the box stays hidden only where the same drag would have hidden a header.
bool TqvGridColumnHeaderMovingObject::Remove(TqvGridColumn& column) {
    if (SourceKind() == ContainerKind::Header) {
        column.SetVisible(false);
        return true;
    }
    using enum TqvGridColumn::Ungrouped;
    const bool hides =
        Controller().Customization() || (GridView().OptionsCustomize().ColumnHiding() && column.CanHide());
    return column.ChangeGroupIndex(-1, hides ? StaysAsItIs : IsShownAgain);
}

}  // namespace kwv
