// What a table view and its controller have for filtering: the options, the popups, and the answers to a filter
// builder.
#include "library/foundation/popups/open_popups.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/filter/filter_popup.h"
#include "library/grid/filter/filtering_options.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/table_view.h"
#include "library/grid/view/site.h"

namespace kwv {

namespace {

// The builder asks often, so this makes no list.
TqvCustomGridTableItem& FilterableItem(const TqvCustomGridTableView& view, int index) {
    int before = 0;
    for (TqvCustomGridTableItem* const item : view.Items())
        if (item->GetFilterable() && before++ == index)
            return *item;
    CheckListIndex(index, before);
    Q_UNREACHABLE();
}

template <class Test>
int IndexOfFilterable(const TqvCustomGridTableView& view, Test is_wanted) {
    int index = 0;
    for (const TqvCustomGridTableItem* const item : view.Items())
        if (item->GetFilterable()) {
            if (is_wanted(*item))
                return index;
            ++index;
        }
    return -1;
}

}  // namespace

// --- options and events

std::unique_ptr<TqvGridFilterBox> TqvCustomGridTableView::CreateFilterBox() {
    return std::make_unique<TqvGridFilterBox>(*this);
}

std::unique_ptr<TqvCustomGridTableFiltering> TqvCustomGridTableView::CreateFiltering() {
    return std::make_unique<TqvCustomGridTableFiltering>(*this);
}

std::unique_ptr<TqvCustomGridTableFiltering> TqvGridTableView::CreateFiltering() {
    return std::make_unique<TqvGridTableFiltering>(*this);
}

TqvGridTableFiltering& TqvGridTableView::Filtering() const {
    return static_cast<TqvGridTableFiltering&>(TqvCustomGridTableView::Filtering());
}

bool TqvCustomGridTableView::FireFilterCustomization() {
    bool done = false;
    CallHandler(OnFilterCustomization, *this, done);
    return done;
}

bool TqvCustomGridTableView::FireFilterDialogShow(TqvCustomGridTableItem* item) {
    bool done = false;
    CallHandler(OnFilterDialogShow, *this, item, done);
    return done;
}

void TqvGridDataController::FilterChanged() {
    const Updating update(view_);
    if (!ControlHasWindow(typed_beside_.Editor.Get(), Desk::Get().Focus()))
        typed_beside_ = {};  // who looks for another record has finished this one
    TqvDataController::FilterChanged();
    view_.Filtering().FilterCriteriaChanged();
}

// --- for a filter builder

GridItemList::Items TqvCustomGridTableView::FilterableItems() const {
    GridItemList::Items items;
    std::ranges::copy_if(Items(), std::back_inserter(items), &TqvCustomGridTableItem::GetFilterable);
    return items;
}

TqvFilterCriteria* TqvCustomGridTableView::FilterCriteria() const { return &DataController().Filter(); }
int TqvCustomGridTableView::FilterItemCount() const {
    return int(std::ranges::count_if(Items(), &TqvCustomGridTableItem::GetFilterable));
}

int TqvCustomGridTableView::IndexOfFilterItem(const TPersistent* link) const {
    return IndexOfFilterable(*this, [&](const TqvCustomGridTableItem& item) { return &item == link; });
}

int TqvCustomGridTableView::IndexOfFilterItemID(int id) const {
    return IndexOfFilterable(*this, [&](const TqvCustomGridTableItem& item) { return item.ID() == id; });
}

int TqvCustomGridTableView::IndexOfFilterItemName(const QString& name) const {
    return IndexOfFilterable(
        *this, [&](const TqvCustomGridTableItem& item) { return item.Name().compare(name, Qt::CaseInsensitive) == 0; });
}

TPersistent* TqvCustomGridTableView::FilterItemLink(int index) const { return &FilterableItem(*this, index); }
int TqvCustomGridTableView::FilterItemLinkID(int index) const { return FilterableItem(*this, index).ID(); }
QString TqvCustomGridTableView::FilterItemLinkName(int index) const { return FilterableItem(*this, index).Name(); }

QString TqvCustomGridTableView::FilterItemCaption(int index) const {
    return FilterableItem(*this, index).GetFilterCaption();
}

QString TqvCustomGridTableView::FilterItemFieldName(int index) const {
    return FilterableItem(*this, index).DataBinding().GetFilterFieldName();
}

const TqvCustomEditProperties* TqvCustomGridTableView::FilterItemProperties(int index) const {
    return FilterableItem(*this, index).GetPropertiesForDisplay();
}

const TqvValueType* TqvCustomGridTableView::FilterItemValueType(int index) const {
    return FilterableItem(*this, index).DataBinding().ValueTypeClass();
}

void TqvCustomGridTableView::NameFilterValue(int index, const Variant& value, QString& text) const {
    FilterableItem(*this, index).DoGetFilterDisplayText(value, text);
}

// --- the popups

TqvGridFilterPopup* TqvCustomGridTableController::CreateFilterPopup() {
    return Create<TqvGridFilterPopup>(&Site(), GridView());
}

TqvGridFilterMRUItemsPopup* TqvCustomGridTableController::CreateFilterMRUItemsPopup() {
    return Create<TqvGridFilterMRUItemsPopup>(&Site(), GridView());
}

TqvGridFilterPopup* TqvCustomGridTableController::FindFilterPopup() const { return filter_popup_.Get(); }

TqvGridFilterMRUItemsPopup* TqvCustomGridTableController::FindFilterMRUItemsPopup() const {
    return filter_mru_items_popup_.Get();
}

TqvGridFilterPopup& TqvCustomGridTableController::GetFilterPopup() {
    GridView().BringUpToDate();  // an open one may still get another button
    if (!filter_popup_)
        filter_popup_ = CreateFilterPopup();
    return *filter_popup_;
}

TqvGridFilterMRUItemsPopup& TqvCustomGridTableController::GetFilterMRUItemsPopup() {
    if (!filter_mru_items_popup_)
        filter_mru_items_popup_ = CreateFilterMRUItemsPopup();
    return *filter_mru_items_popup_;
}

}  // namespace kwv
