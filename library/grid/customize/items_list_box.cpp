#include "library/grid/customize/items_list_box.h"

#include "library/foundation/controls/input.h"
#include "library/foundation/look/painter.h"
#include "library/grid/layout/header_view_info.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/options/options_view.h"
#include "library/grid/table/table_view.h"
#include "library/grid/view/grid_controller.h"
#include "library/grid/view/list_style.h"
#include "library/grid/view/site.h"
#include "platform/windows/keys.h"

namespace kwv {

// --- the entries

TqvCustomGridItemsListBox::TqvCustomGridItemsListBox(TComponent* owner, TqvCustomGridView& view)
    : TqvListBox(owner), view_(view) {}

void TqvCustomGridItemsListBox::Initialize() {
    TqvListBox::Initialize();
    StyleAsPartOfView(*this, view_);
    SetListStyle(ListStyle::OwnerDrawFixed);
    Items().WhenDuplicate = Duplicates::Accept;
    SetSorted(true);
}

int TqvCustomGridItemsListBox::IndexOfItem(const TPersistent* item) const {
    for (int index = 0; index < Count(); ++index)
        if (InnerListBox().ItemObject(index) == item)
            return index;
    return -1;
}

void TqvCustomGridItemsListBox::UpdateItems() {
    const int top = TopIndex(), selected = ItemIndex();
    SetItemHeight(GetItemHeight());
    {
        const Updating update(Items());
        Clear();
        RefreshItems();
    }
    SetItemIndex(std::min(selected, Count() - 1));
    SetTopIndex(top);
}

// --- painting

const TqvCustomLookAndFeelPainter& TqvCustomGridItemsListBox::LookAndFeelPainter() const {
    return view_.LookAndFeelPainter();
}

// Its frame is as thick as that of a header.
TRect TqvCustomGridItemsListBox::GetBorderExtent() const {
    const int width = LookAndFeelPainter().HeaderBorderWidth() > 1 ? 2 : 1;
    return {width, width, width, width};
}

void TqvCustomGridItemsListBox::DrawBorder(TCanvas& canvas, const TRect& rect) {
    const TqvLookAndFeel* const look = view_.LookAndFeel();
    if (const TqvCustomLookAndFeelPainter* const painter = look ? look->AddedPainter() : nullptr)
        return painter->DrawControlBorder(canvas, rect);
    canvas.DrawEdge(rect, GetBorderExtent().Left > 1 ? EdgeStyle::Sunken : EdgeStyle::SunkenOuter);
}

void TqvCustomGridItemsListBox::Paint(TCanvas& canvas) {
    {
        const SavedState saved(canvas);
        TqvListBox::Paint(canvas);
    }
    DrawBorder(canvas, ClientRect());
}

bool TqvCustomGridItemsListBox::DoDrawItem(TCanvas& canvas, int index, const TRect& rect, ItemState state) {
    DrawItem(canvas, rect, index, state.Focused);
    return true;
}

void TqvCustomGridItemsListBox::PaintItemTo(TCanvas& canvas, const TRect& rect, const TPersistent* item) {
    canvas.Brush.Color = GetBackgroundColor();
    canvas.Font = Font();
    if (const int index = IndexOfItem(item); index >= 0)
        DrawItem(canvas, rect, index, false);
}

// --- dragging an entry out

void TqvCustomGridItemsListBox::MouseDown(MouseButton button, ShiftState shift, int x, int y) {
    TqvListBox::MouseDown(button, shift, x, y);
    if (const int index = ItemAtPos({x, y}, true); button == MouseButton::Left && index >= 0)
        press_ = Press{InnerListBox().ItemObject(index), {x, y}};
}

void TqvCustomGridItemsListBox::MouseMove(ShiftState shift, int x, int y) {
    TqvListBox::MouseMove(shift, x, y);
    if (!shift.testFlag(Shift::Left) || !InnerListBox().MouseCapture())
        press_.reset();
    if (!press_)
        return;
    if (!IsWithinDragThreshold(press_->At, {x, y}) || ItemAtPos({x, y}, false) != IndexOfItem(press_->Item))
        StartDrag(*std::exchange(press_, std::nullopt));
}

void TqvCustomGridItemsListBox::MouseUp(MouseButton button, ShiftState shift, int x, int y) {
    press_.reset();
    TqvListBox::MouseUp(button, shift, x, y);
}

// The move that begins the drag may be the only one before the release.
void TqvCustomGridItemsListBox::StartDrag(const Press& press) {
    TqvGridSite& site = view_.Site();
    TqvGridHitTest source = CreateDragHitTest(press.Item);
    source.Pos = site.ScreenToClient(ClientToScreen(press.At));
    SetItemIndex(IndexOfItem(press.Item));
    if (std::unique_ptr<TqvDragAndDropObject> drag = view_.Controller().CreateDragAndDropObject(source)) {
        site.RunDragAndDrop(std::move(drag));
        site.UpdateDragAndDrop();
    }
}

// The site has the mouse during the drag, but the keys still come here.
void TqvCustomGridItemsListBox::KeyDown(int& key, ShiftState shift) {
    TqvListBox::KeyDown(key, shift);
    if (key == VK_ESCAPE && !IsReleased())
        view_.Site().FinishDragAndDrop(false);
}

// --- the items of a view

TqvCustomGridTableItemsListBox::TqvCustomGridTableItemsListBox(TComponent* owner, TqvCustomGridTableView& view)
    : TqvCustomGridItemsListBox(owner, view) {}

TqvCustomGridTableView& TqvCustomGridTableItemsListBox::GridView() const {
    return static_cast<TqvCustomGridTableView&>(TqvCustomGridItemsListBox::GridView());
}

void TqvCustomGridTableItemsListBox::RefreshItems() {
    for (TqvCustomGridTableItem* const item : GridView().Items())
        if (!item->Visible() && item->CanMove() && item->VisibleForCustomization())
            Items().Add(item->GetAlternateCaption(), item);
}

// --- as headers

TqvGridTableItemsListBox::TqvGridTableItemsListBox(TComponent* owner, TqvGridTableView& view)
    : TqvCustomGridTableItemsListBox(owner, view) {}

TqvGridTableView& TqvGridTableItemsListBox::GridView() const {
    return static_cast<TqvGridTableView&>(TqvCustomGridTableItemsListBox::GridView());
}

TColor TqvGridTableItemsListBox::GetBackgroundColor() const {
    return LookAndFeelPainter().Color(PainterColor::ItemsListBox);
}

int TqvGridTableItemsListBox::GetItemHeight() const {
    return FontHeight(Font()) + 2 * (LookAndFeelPainter().HeaderBorderWidth() + GridCellTextOffset);
}

void TqvGridTableItemsListBox::DrawItem(TCanvas& canvas, const TRect& rect, int index, bool is_focused) {
    const TqvCustomLookAndFeelPainter& look = LookAndFeelPainter();
    const TRect content = rect.Inflated(-look.HeaderBorderWidth(), -look.HeaderBorderWidth());
    const TextCell face{
        .Rect = rect,
        .TextRect = content.Inflated(-GridCellTextOffset, 0),
        .State = is_focused ? TqvButtonState::Hot : TqvButtonState::Normal,
        .Text = InnerListBox().ItemText(index),
        .Font = canvas.Font,
        .TextColor = look.Color(PainterColor::HeaderText),
        .Color = GetBackgroundColor(),
        .EndEllipsis = ShowsEndEllipsis(),
        .OnBackground = [this](TCanvas& on, const TRect& area) { return DrawItemBackground(on, area); }};
    look.DrawHeaderCell(canvas, {face});
    if (is_focused)
        look.DrawHeaderPressedEffect(canvas, content);
}

// --- columns

TqvGridHitTest TqvGridTableColumnsListBox::CreateDragHitTest(const TPersistent* item) const {
    TqvGridHitTest hit = GridView().ViewInfo().MakeHitTest(TqvGridHitCode::ColumnHeader, {});
    hit.ContainerKind = TqvGridItemContainerKind::CustomizationForm;
    for (TqvCustomGridTableItem* const column : GridView().Items())
        if (column == item)
            hit.Item = column;
    return hit;
}

bool TqvGridTableColumnsListBox::DrawItemBackground(TCanvas& canvas, const TRect& rect) {
    const TBitmap* const bitmap = GridView().ViewInfo().HeaderViewInfo().GetItemsBackgroundBitmap();
    if (bitmap)
        FillRectWithBitmap(canvas, rect, bitmap);
    return bitmap != nullptr;
}

bool TqvGridTableColumnsListBox::ShowsEndEllipsis() const { return GridView().OptionsView().HeaderEndEllipsis(); }

}  // namespace kwv
