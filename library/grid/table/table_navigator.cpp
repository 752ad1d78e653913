#include "library/grid/table/table_navigator.h"

#include "library/grid/control/grid_control.h"
#include "library/grid/editing/editing_controller.h"
#include "library/grid/filter/filtering_options.h"
#include "library/grid/navigator/navigator_buttons.h"
#include "library/grid/navigator/navigator_view_info.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_view.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/custom_table_view.h"
#include "library/grid/table/record_selection.h"
#include "library/grid/view/site.h"
#include "platform/base/scope.h"

namespace kwv {

// --- what the view has for it

std::unique_ptr<TqvNavigatorControlButtons> TqvCustomGridTableView::CreateNavigatorButtons(IqvNavigatorOwner& host) {
    return std::make_unique<TqvNavigatorControlButtons>(host);
}

IqvNavigatorDataSource* TqvCustomGridTableView::NavigatorDataSource() const {
    return IsDestroying() ? nullptr : navigator_.get();
}

void TqvCustomGridTableView::RefreshNavigators() {
    if (IsDestroying() || IsLoading())
        return;
    navigator_->NavigatorStateChanged();
    navigator_->GetChangeNotifier().RefreshNavigatorButtons();
    if (Focused())
        Control()->RefreshNavigator();
}

// --- as the host

TableNavigator::TableNavigator(TqvCustomGridTableView& view)
    : view_(view), view_info_(std::make_unique<TqvNavigatorViewInfo>(*this, TqvNavigatorViewInfo::Placement::InPlace)) {
}

TableNavigator::~TableNavigator() = default;

int TableNavigator::CalculateWidth() {
    return view_info_->Calculate({}, TqvNavigatorViewInfo::GlyphHeight::Ignored).Width;
}

void TableNavigator::SetNavigatorBounds(const TRect& bounds) {
    bounds_ = bounds;
    if (bounds.IsEmpty())
        view_info_->Clear();
    else
        view_info_->Update();
}

TqvCustomNavigatorButtons& TableNavigator::GetNavigatorButtons() const { return view_.NavigatorButtons(); }
TComponent& TableNavigator::GetNavigatorOwner() const { return view_; }
TWinControl& TableNavigator::GetNavigatorControl() const { return view_.Site(); }
bool TableNavigator::GetNavigatorShowHint() const { return view_.OptionsBehavior().NavigatorHints(); }

const TqvLookAndFeel& TableNavigator::GetNavigatorLookAndFeel() const {
    return view_.LookAndFeel() ? *view_.LookAndFeel() : *RootLookAndFeel();
}

void TableNavigator::NavigatorChanged(TqvNavigatorChangeKind kind) {
    view_.Changed(kind == TqvNavigatorChangeKind::Properties ? TqvViewChangeKind::Properties
                                                             : TqvViewChangeKind::Layout);
}

void TableNavigator::NavigatorStateChanged() {
    if (bounds_.IsEmpty() || !view_.IsVisible())
        return;
    const ChangingGridView without_layout(view_);  // which would follow each change of the data
    view_info_->RefreshEnabledStates();
}

void TableNavigator::RefreshNavigator() { view_info_->MakeDirty(); }

// --- as the data source

bool TableNavigator::IsDataActive() const { return view_.DataController().Active(); }
bool TableNavigator::IsAtFirstRecord() const { return view_.Controller().IsAtFirstRecord(); }
bool TableNavigator::IsAtLastRecord() const { return view_.Controller().IsAtLastRecord(); }
bool TableNavigator::CanAppendRecord() const { return view_.Controller().CanAppend(AskOptions::Yes); }
bool TableNavigator::CanInsertRecord() const { return view_.Controller().CanInsert(AskOptions::Yes); }
bool TableNavigator::CanDeleteRecord() const { return view_.Controller().CanDelete(AskOptions::Yes); }
bool TableNavigator::CanEditRecord() const { return view_.Controller().CanEditData(); }
bool TableNavigator::IsEditingRecord() const { return view_.DataController().IsEditing(); }
bool TableNavigator::HasBookmark() const { return view_.DataController().IsBookmarkAvailable(); }
void TableNavigator::DropBookmark() { view_.DataController().ClearBookmark(); }

void TableNavigator::PerformAction(TqvNavigatorAction action) {
    const KeepLateObjects keep;
    TqvCustomGridTableController& controller = view_.Controller();
    TqvGridDataController& data = view_.DataController();
    switch (action) {
        using enum TqvNavigatorAction;
        case First: controller.FocusRecordAndSelect(-1, Way::Forward); break;
        case PriorPage:
            controller.FocusFirstVisibleRecord();
            controller.Selection().SelectFocusedIfMultiSelect();
            break;
        case Prior: controller.FocusPrevRecordAndSelect(); break;
        case Next: {
            const InScope never_appending(controller.AutoAppendAllowed, false);
            controller.FocusNextRecordAndSelect();
            break;
        }
        case NextPage:
            controller.FocusLastVisibleRecord();
            controller.Selection().SelectFocusedIfMultiSelect();
            break;
        case Last: controller.FocusRecordAndSelect(-1, Way::Backward, Cycle::Yes); break;
        case Insert: controller.InsertOrAppend(NewRecordPlace::BeforeFocused); break;
        case Append: controller.InsertOrAppend(NewRecordPlace::AtEnd); break;
        case Delete: controller.DeleteSelection(); break;
        case Edit:
            data.Edit();
            if (TqvCustomGridTableItem* const item = controller.FocusedItem())
                item->SetEditing(true);
            break;
        case Post:
            controller.EditingController().PostEditValue();
            if (!view_.IsDestroying())
                data.Post(true);
            break;
        case Cancel: data.Cancel(); break;
        case Refresh: data.SpareHook(); break;
        case SaveBookmark: data.SaveBookmark(); break;
        case GotoBookmark: data.GotoBookmark(); break;
        case Filter: view_.Filtering().ShowFilterDialog(nullptr); break;
    }
}

void TableNavigator::DeleteIf(const std::function<bool()>& is_confirmed) {
    const KeepLateObjects keep;
    view_.Controller().DeleteSelection(is_confirmed);
}

}  // namespace kwv
