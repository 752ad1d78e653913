// A table view as a component: its parts, its stored form, assignment, and its end.
#include "library/grid/table/custom_table_view.h"

#include "library/base/sub_components.h"
#include "library/data/controller/details/data_details.h"
#include "library/grid/columns/table_item.h"
#include "library/grid/data/view_data.h"
#include "library/grid/details/master/grid_details.h"
#include "library/grid/filter/filtering_options.h"
#include "library/grid/layout/custom_table_view_info.h"
#include "library/grid/layout/table_painter.h"
#include "library/grid/navigator/navigator_buttons.h"
#include "library/grid/options/background_bitmaps.h"
#include "library/grid/options/date_time_handling.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_customize.h"
#include "library/grid/options/options_data.h"
#include "library/grid/options/options_selection.h"
#include "library/grid/options/options_view.h"
#include "library/grid/state/restored_values.h"
#include "library/grid/styles/custom_table_view_styles.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/table_navigator.h"
#include "platform/base/scope.h"
#include "platform/objects/class_info.h"

namespace kwv {

using CustomView = TqvCustomGridTableView;

TqvCustomGridTableView::TqvCustomGridTableView(TComponent* owner)
    : TqvCustomGridView(owner), details_(std::make_unique<GridDetails>(*this)) {}

TqvCustomGridTableView::~TqvCustomGridTableView() = default;

// Records that the application keeps outlast the view, so the one in edit is left as when the focus moves on. Only
// those of a deleted master have gone with it.
void TqvCustomGridTableView::BeforeDestruction() {
    if (!navigator_buttons_)  // its start has failed before all parts were there
        return TqvCustomGridView::BeforeDestruction();
    const bool has_records = DataController().IsProviderMode() && !DataController().Details().HasLostMaster();
    if (has_records && !Is(ComponentState::Destroying))
        Guarded([this] { DataController().Post(); });
    TqvCustomGridView::BeforeDestruction();
    navigator_->SetNavigatorBounds({});
    Guarded([this] { navigator_->GetChangeNotifier().RefreshNavigatorButtons(); });
    ClearItems();
    ViewData().DestroyRecords();
}

// --- its parts

TqvCustomGridTableController& TqvCustomGridTableView::Controller() const {
    return static_cast<TqvCustomGridTableController&>(TqvCustomGridView::Controller());
}

TqvGridDataController& TqvCustomGridTableView::DataController() const {
    return static_cast<TqvGridDataController&>(TqvCustomGridView::DataController());
}

TqvCustomGridTablePainter& TqvCustomGridTableView::Painter() const {
    return static_cast<TqvCustomGridTablePainter&>(TqvCustomGridView::Painter());
}

TqvCustomGridTableViewData& TqvCustomGridTableView::ViewData() const {
    return static_cast<TqvCustomGridTableViewData&>(TqvCustomGridView::ViewData());
}

TableNavigator& TqvCustomGridTableView::Navigator() const {
    BringUpToDate();  // which places its buttons
    return *navigator_;
}

TqvCustomGridTableViewInfo& TqvCustomGridTableView::ViewInfo() const {
    return static_cast<TqvCustomGridTableViewInfo&>(TqvCustomGridView::ViewInfo());
}

TqvCustomGridTableBackgroundBitmaps& TqvCustomGridTableView::BackgroundBitmaps() const {
    return static_cast<TqvCustomGridTableBackgroundBitmaps&>(TqvCustomGridView::BackgroundBitmaps());
}

TqvCustomGridTableOptionsBehavior& TqvCustomGridTableView::OptionsBehavior() const {
    return static_cast<TqvCustomGridTableOptionsBehavior&>(TqvCustomGridView::OptionsBehavior());
}

TqvCustomGridTableOptionsData& TqvCustomGridTableView::OptionsData() const {
    return static_cast<TqvCustomGridTableOptionsData&>(TqvCustomGridView::OptionsData());
}

TqvCustomGridTableOptionsSelection& TqvCustomGridTableView::OptionsSelection() const {
    return static_cast<TqvCustomGridTableOptionsSelection&>(TqvCustomGridView::OptionsSelection());
}

TqvCustomGridTableOptionsView& TqvCustomGridTableView::OptionsView() const {
    return static_cast<TqvCustomGridTableOptionsView&>(TqvCustomGridView::OptionsView());
}

TqvCustomGridTableViewStyles& TqvCustomGridTableView::Styles() const {
    return static_cast<TqvCustomGridTableViewStyles&>(TqvCustomGridView::Styles());
}

void TqvCustomGridTableView::CreateOptions() {
    TqvCustomGridView::CreateOptions();
    date_time_handling_ = CreateDateTimeHandling();
    filter_box_ = CreateFilterBox();
    filtering_ = CreateFiltering();
    options_customize_ = CreateOptionsCustomize();
}

void TqvCustomGridTableView::CreateHandlers() {
    TqvCustomGridView::CreateHandlers();
    navigator_ = std::make_unique<TableNavigator>(*this);
    navigator_buttons_ = CreateNavigatorButtons(*navigator_);
    navigator_buttons_->OnGetControl = [this] { return NavigatorDataSource(); };
    // The controller asks before it deletes, as OptionsData says.
    navigator_buttons_->SetConfirmDelete(false);
}

std::vector<TPersistent*> TqvCustomGridTableView::PartsWithEvents() {
    std::vector<TPersistent*> parts = TqvCustomGridView::PartsWithEvents();
    parts.push_back(navigator_buttons_.get());
    for (int index = 0; index < NavigatorButtonCount; ++index)
        parts.push_back(&navigator_buttons_->Button(TqvNavigatorAction(index)));
    return parts;
}

std::unique_ptr<TqvCustomGridBackgroundBitmaps> TqvCustomGridTableView::CreateBackgroundBitmaps() {
    return std::make_unique<TqvCustomGridTableBackgroundBitmaps>(*this);
}

std::unique_ptr<TqvCustomGridOptionsBehavior> TqvCustomGridTableView::CreateOptionsBehavior() {
    return std::make_unique<TqvCustomGridTableOptionsBehavior>(*this);
}

std::unique_ptr<TqvCustomGridOptionsData> TqvCustomGridTableView::CreateOptionsData() {
    return std::make_unique<TqvCustomGridTableOptionsData>(*this);
}

std::unique_ptr<TqvCustomGridOptionsSelection> TqvCustomGridTableView::CreateOptionsSelection() {
    return std::make_unique<TqvCustomGridTableOptionsSelection>(*this);
}

std::unique_ptr<TqvCustomGridOptionsView> TqvCustomGridTableView::CreateOptionsView() {
    return std::make_unique<TqvCustomGridTableOptionsView>(*this);
}

std::unique_ptr<TqvCustomGridTableDateTimeHandling> TqvCustomGridTableView::CreateDateTimeHandling() {
    return std::make_unique<TqvCustomGridTableDateTimeHandling>(*this);
}

std::unique_ptr<TqvCustomGridTableOptionsCustomize> TqvCustomGridTableView::CreateOptionsCustomize() {
    return std::make_unique<TqvCustomGridTableOptionsCustomize>(*this);
}

std::unique_ptr<TqvCustomGridViewStyles> TqvCustomGridTableView::CreateStyles() {
    return std::make_unique<TqvCustomGridTableViewStyles>(this);
}

std::unique_ptr<TqvCustomDataController> TqvCustomGridTableView::CreateDataController() {
    return std::make_unique<TqvGridDataController>(*this);
}

// --- the stored form

const ClassInfo& TqvCustomGridTableView::Info() {
    static const ClassInfo info = Describe<CustomView>("TqvCustomGridTableView", TqvCustomGridView::Info())
                                      .Object("FilterBox", &CustomView::FilterBox)
                                      .Object("NavigatorButtons", &CustomView::NavigatorButtons)
                                      .Event("NavigatorButtonsEvents", &CustomView::NavigatorButtonsEvents)
                                      .Event("OnCanFocusRecord", &CustomView::OnCanFocusRecord)
                                      .Event("OnCanSelectRecord", &CustomView::OnCanSelectRecord)
                                      .Event("OnCellClick", &CustomView::OnCellClick)
                                      .Event("OnCellDblClick", &CustomView::OnCellDblClick)
                                      .Event("OnCustomDrawCell", &CustomView::OnCustomDrawCell)
                                      .Event("OnCustomDrawPartBackground", &CustomView::OnCustomDrawPartBackground)
                                      .Event("OnEditing", &CustomView::OnEditing)
                                      .Event("OnEditChanged", &CustomView::OnEditChanged)
                                      .Event("OnEditKeyDown", &CustomView::OnEditKeyDown)
                                      .Event("OnEditKeyPress", &CustomView::OnEditKeyPress)
                                      .Event("OnEditKeyUp", &CustomView::OnEditKeyUp)
                                      .Event("OnEditValueChanged", &CustomView::OnEditValueChanged)
                                      .Event("OnFilterControlDialogShow", &CustomView::OnFilterControlDialogShow)
                                      .Event("OnFilterCustomization", &CustomView::OnFilterCustomization)
                                      .Event("OnFilterDialogShow", &CustomView::OnFilterDialogShow)
                                      .Event("OnFocusedItemChanged", &CustomView::OnFocusedItemChanged)
                                      .Event("OnFocusedRecordChanged", &CustomView::OnFocusedRecordChanged)
                                      .Event("OnGetCellHeight", &CustomView::OnGetCellHeight)
                                      .Event("OnGetDragDropText", &CustomView::OnGetDragDropText)
                                      .Event("OnInitEdit", &CustomView::OnInitEdit)
                                      .Event("OnInitEditValue", &CustomView::OnInitEditValue)
                                      .Event("OnInitFilteringDateRanges", &CustomView::OnInitFilteringDateRanges)
                                      .Event("OnSelectionChanged", &CustomView::OnSelectionChanged)
                                      .Event("OnTopRecordIndexChanged", &CustomView::OnTopRecordIndexChanged);
    return info;
}

void TqvCustomGridTableView::SetName(const QString& name) {
    const QString old_name = Name();
    TqvCustomGridView::SetName(name);
    const std::vector<TComponent*> parts(Items().begin(), Items().end());
    RenameSubComponents(*this, parts, old_name);
}

void TqvCustomGridTableView::GetChildren(const std::function<void(TComponent&)>& report, const TComponent& root) const {
    TqvCustomGridView::GetChildren(report, root);
    for (TqvCustomGridTableItem* const item : Items())
        if (item->Owner() == &root)
            report(*item);
}

void TqvCustomGridTableView::SetChildOrder(TComponent& child, int order) {
    TqvCustomGridView::SetChildOrder(child, order);
    if (auto* const item = dynamic_cast<TqvCustomGridTableItem*>(&child))
        MoveItem(*item, order);
}

void TqvCustomGridTableView::ReadState(const std::function<void()>& read, TComponent* parent) {
    AssigningItems([&] { TqvCustomGridView::ReadState(read, parent); });
}

// --- assignment

void TqvCustomGridTableView::AssigningItems(const std::function<void()>& assign) {
    if (pending_)
        return assign();
    PendingPositions requested;
    {
        const InScope gathering(pending_, &requested);
        assign();
    }
    ApplyPositions(requested);
}

void TqvCustomGridTableView::ApplyPositions(PendingPositions& requested) {
    const InScope applying(is_after_assigning_items_, true);
    const Updating update(*this);
    requested.Grouped.Apply(&TqvCustomGridTableItem::SetGroupIndex);
    requested.Sorted.Apply(&TqvCustomGridTableItem::SetSortIndex);
}

// An item that has the ID of one of the source's stays, and keeps its values.
void TqvCustomGridTableView::AssignItems(const TqvCustomGridTableView& source) {
    int count = 0;
    for (const auto& model : GridItemList::LinksTo(source.Items())) {
        if (!model || IsReleased())
            continue;
        TqvCustomGridTableItem* item = FindItemByID(model->ID());
        if (!item) {
            item = &NewItem();
            item->SetID(model->ID());
        }
        MoveItem(*item, count++);
        item->Assign(*model);
    }
    ReleaseItemsFrom(count);
    items_.NextID = source.items_.NextID;
}

void TqvCustomGridTableView::AssignViewProperties(const TqvCustomGridView& source) {
    if (const auto* const table = dynamic_cast<const CustomView*>(&source)) {
        AssigningItems([&] { AssignItems(*table); });
        DateTimeHandling().Assign(table->DateTimeHandling());
        FilterBox().Assign(table->FilterBox());
        Filtering().Assign(table->Filtering());
        NavigatorButtons().Assign(table->NavigatorButtons());
        OptionsCustomize().Assign(table->OptionsCustomize());
    }
    TqvCustomGridView::AssignViewProperties(source);
}

void TqvCustomGridTableView::RestoreDefaults() {
    TqvCustomGridView::RestoreDefaults();
    const Updating update(*this);
    for (const auto& item : GridItemList::LinksTo(Items()))
        if (item)
            item->RestoreDefaults();
}

}  // namespace kwv
