#include "library/grid/customize/customization_popup.h"

#include "library/base/geometry.h"
#include "library/editors/set/checks/check_list_box.h"
#include "library/grid/columns/column.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/customize/list_reordering.h"
#include "library/grid/options/options_customize.h"
#include "library/grid/table/table_view.h"
#include "library/grid/view/design.h"
#include "library/grid/view/list_style.h"
#include "platform/base/finally.h"
#include "platform/windows/desk.h"
#include "platform/windows/keys.h"

namespace kwv {

// --- opening and closing

TqvCustomGridCustomizationPopup::TqvCustomGridCustomizationPopup(TComponent* owner, TqvCustomGridView& view)
    : TqvCustomGridPopup(owner, view) {}

TqvCustomGridCustomizationPopup::~TqvCustomGridCustomizationPopup() = default;

TqvCheckListBox* TqvCustomGridCustomizationPopup::CreateCheckListBox() { return Create<TqvCheckListBox>(this); }

void TqvCustomGridCustomizationPopup::Initialize() {
    TqvCustomGridPopup::Initialize();
    list_ = CreateCheckListBox();
    StyleAsPartOfView(*list_, GridView());
    list_->SetEditValueFormat(TqvCheckStatesValueFormat::Indices);  // an integer has too few bits
    list_->SetParent(this);
    list_->OnClickCheck = [this](TqvCustomCheckListBox&, int entry, TqvCheckBoxState, TqvCheckBoxState state) {
        if (TPersistent* const item = ItemOf(entry))
            SetItemChecked(*item, state == TqvCheckBoxState::Checked);
    };
    list_->OnClick = [this](auto&) {
        std::vector<TPersistent*> selected;
        for (int entry = 0; entry < int(items_.size()); ++entry)
            if (list_->Selected(entry) && ItemOf(entry))
                selected.push_back(ItemOf(entry));
        GridDesigner(GridView()).SelectAll(std::move(selected));
        if (TqvGridControl* const grid = GridView().Control(); grid && GridView().IsDesigning())
            grid->InvalidateWithChildren();
    };
    list_->OnKeyDown = [this](auto&, int& key, ShiftState) {
        if (key == VK_ESCAPE)
            CloseUp();
    };
    reordering_ = std::make_unique<ListReordering>(*list_, [this](int before) { MoveSelectedItems(before); });
}

void TqvCustomGridCustomizationPopup::ShowPopup() {
    GridView().SetFocused(true);
    if (!IsReleased())
        TqvCustomGridPopup::ShowPopup();
}

void TqvCustomGridCustomizationPopup::InitPopup() {
    TqvCustomGridPopup::InitPopup();
    list_->SetDragMode(IsReorderingAllowed() ? kwv::DragMode::Automatic : kwv::DragMode::Manual);
    RefreshList();
    AdjustListSize(ListHeight::ForItsRows);
}

void TqvCustomGridCustomizationPopup::NotifyClosed() {
    list_->EndDrag(false);
    ClearList();
    list_->SetColumns(0);
    TqvCustomGridPopup::NotifyClosed();
}

// --- the entries

void TqvCustomGridCustomizationPopup::ClearList() {
    items_.clear();
    list_->Items().Clear();
}

void TqvCustomGridCustomizationPopup::RefreshList() {
    const Updating update(list_->Items());
    ClearList();
    RefreshItems();
}

void TqvCustomGridCustomizationPopup::AddEntry(TPersistent& item, const QString& text, bool is_checked) {
    items_.emplace_back(&item);
    list_->Items().Add(text).SetChecked(is_checked);
}

TPersistent* TqvCustomGridCustomizationPopup::ItemOf(int entry) const {
    return entry >= 0 && entry < int(items_.size()) ? items_[std::size_t(entry)].Get() : nullptr;
}

std::optional<int> TqvCustomGridCustomizationPopup::DropIndex() const { return reordering_->DropIndex(); }

// They stay together and in their order. Each move reaches a handler, which may close the popup.
void TqvCustomGridCustomizationPopup::MoveSelectedItems(int before_entry) {
    const int count = int(items_.size());
    const TPersistent* const neighbour = ItemOf(std::min(before_entry, count - 1));
    if (!neighbour)
        return;
    std::vector<WeakLink<TPersistent>> moved;
    for (int entry = 0; entry < count; ++entry)
        if (list_->Selected(entry))
            moved.emplace_back(ItemOf(entry));

    const auto move_all = [&] {
        const Updating update(GridView());
        int before = GetItemIndex(*neighbour) + (before_entry == count ? 1 : 0);
        for (const WeakLink<TPersistent>& item : moved) {
            if (item)
                MoveItem(*item, before);
            if (item)
                before = GetItemIndex(*item) + 1;
        }
    };
    TryFinally(move_all, [&] {
        if (!IsOpen())
            return;
        RefreshList();
        for (int entry = 0; entry < int(items_.size()); ++entry)
            if (std::ranges::count(moved, ItemOf(entry), &WeakLink<TPersistent>::Get) > 0)
                list_->SetSelected(entry, true);
    });
}

// --- its size

int TqvCustomGridCustomizationPopup::GetColumnWidth() const {
    constexpr int Gap = 10;
    return list_->CalcOptimalWidth() + Gap;
}

TRect TqvCustomGridCustomizationPopup::GetWorkArea() const {
    return Desk::Get().WorkArea(GetOwnerScreenBounds().TopLeft());
}

void TqvCustomGridCustomizationPopup::AdjustListSize(ListHeight height) {
    const SystemMetrics& metrics = Desk::Get().Metrics;
    const int count = int(items_.size()), columns = list_->Columns(), limit = GetMaxDropDownCount();
    const int rows = columns > 1 ? DivRoundUp(count, columns) : limit > 0 ? std::min(limit, count) : count;
    const bool scrolls_down = columns == 0 && rows < count;
    const int width = columns > 1 ? columns * GetColumnWidth()
                                  : list_->CalcOptimalWidth() + (scrolls_down ? metrics.ScrollBarWidth : 0);
    list_->SetBounds(list_->Left(), list_->Top(), width,
                     height == ListHeight::ForItsRows ? list_->GetHeightForItemCount(std::max(rows, 1))
                                                      : list_->Height() + metrics.ScrollBarHeight);
}

TPoint TqvCustomGridCustomizationPopup::ArrangeInColumns(int count, ListHeight height) {
    list_->SetColumns(count);
    AdjustListSize(height);
    CalculateSize();
    return CalculatePosition();
}

// It takes as few columns as leave room for a scroll bar below them. Of these it shows as many as fit side by side.
void TqvCustomGridCustomizationPopup::FitToDesktopWorkArea(TPoint& at) {
    const TRect work = GetWorkArea();
    const auto fits = [&](int margin) { return at.Y - margin >= work.Top && at.Y + Height() + margin <= work.Bottom; };
    const int count = int(items_.size());
    if (fits(0) || count < 2)
        return;
    const int room = at.Y < work.Top ? at.Y + Height() - work.Top : work.Bottom - at.Y;
    int columns = std::clamp(DivRoundUp(list_->Height(), std::max(room - GetVertBordersSize(), 1)), 2, count);
    const int bar = Desk::Get().Metrics.ScrollBarHeight;
    do
        at = ArrangeInColumns(columns, ListHeight::ForItsRows);
    while (!fits(bar) && ++columns <= count);

    if (at.X + Width() > work.Right) {
        columns = std::max((work.Right - at.X - GetHorzBordersSize()) / GetColumnWidth(), 1);
        at = ArrangeInColumns(columns, ListHeight::AsBeforeWithScrollBar);
    }
}

// --- the items of a view

TqvCustomGridItemsCustomizationPopup::TqvCustomGridItemsCustomizationPopup(TComponent* owner,
                                                                           TqvCustomGridTableView& view)
    : TqvCustomGridCustomizationPopup(owner, view) {}

TqvCustomGridTableView& TqvCustomGridItemsCustomizationPopup::GridView() const {
    return static_cast<TqvCustomGridTableView&>(TqvCustomGridPopup::GridView());
}

void TqvCustomGridItemsCustomizationPopup::RefreshItems() {
    for (TqvCustomGridTableItem* const item : GridView().Items())
        if (item->IsVisibleForCustomization())
            AddEntry(*item, item->GetAlternateCaption(), item->Visible());
}

int TqvCustomGridItemsCustomizationPopup::GetMaxDropDownCount() const {
    return GridView().OptionsCustomize().QuickCustomizationMaxDropDownCount();
}

bool TqvCustomGridItemsCustomizationPopup::IsReorderingAllowed() const {
    return GridView().OptionsCustomize().SupportsQuickCustomizationReordering();
}

int TqvCustomGridItemsCustomizationPopup::GetItemIndex(const TPersistent& item) const {
    return static_cast<const TqvCustomGridTableItem&>(item).Index();
}

void TqvCustomGridItemsCustomizationPopup::SetItemChecked(TPersistent& item, bool is_checked) {
    auto& own = static_cast<TqvCustomGridTableItem&>(item);
    own.SetVisible(is_checked);
    GridDesigner(GridView()).Modified();
    ItemRearranged(own);
}

void TqvCustomGridItemsCustomizationPopup::MoveItem(TPersistent& item, int before) {
    auto& own = static_cast<TqvCustomGridTableItem&>(item);
    own.SetIndex(own.Index() < before ? before - 1 : before);
    GridDesigner(GridView()).Modified();
    ItemRearranged(own);
}

// --- columns

TqvGridColumnsCustomizationPopup::TqvGridColumnsCustomizationPopup(TComponent* owner, TqvGridTableView& view)
    : TqvCustomGridItemsCustomizationPopup(owner, view) {}

void TqvGridColumnsCustomizationPopup::ItemRearranged(TqvCustomGridTableItem& item) {
    auto& column = static_cast<TqvGridColumn&>(item);
    if (TqvGridTableView* const view = column.GridView())
        view->DoColumnPosChanged(column);
}

}  // namespace kwv
