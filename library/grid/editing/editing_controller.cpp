// Opening, placing and closing the editor, and the way of its value. Its events stand in editor_events.cpp.
#include "library/grid/editing/editing_controller.h"

#include "library/data/dates/format_controller.h"
#include "library/editors/control/custom_edit.h"
#include "library/editors/text/caret_after_change.h"
#include "library/editors/view/edit_utilities.h"
#include "library/editors/view/edit_view_data.h"
#include "library/foundation/popups/open_popups.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/data/record.h"
#include "library/grid/editing/typed_numbers.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/rows/data_cell_view_info.h"
#include "library/grid/styles/custom_table_view_styles.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/custom_table_view.h"
#include "library/grid/view/site.h"
#include "platform/base/finally.h"
#include "platform/controls/edit.h"
#include "platform/windows/desk.h"
#include "platform/windows/form.h"
#include "platform/windows/form_focus.h"
#include "platform/windows/post_call.h"
#include "platform/windows/waiting_keys.h"

namespace kwv {

namespace {

// The item's cell in the focused row, if an editor can stand on it.
TqvGridTableDataCellViewInfo* CellInView(const TqvCustomGridTableItem* item) {
    TqvGridTableDataCellViewInfo* const cell = item ? item->GetFocusedCellViewInfo() : nullptr;
    return cell && cell->IsCalculated() && !cell->IsScrolledOut() ? cell : nullptr;
}

}  // namespace

TqvGridEditingController::TqvGridEditingController(TqvCustomGridTableController& controller)
    : TqvGridViewHandler(controller.GridView()) {
    formats_ = GetFormatController().FormatChanging.Add([this](const TFormatSettings& former) {
        if (IsEditing())
            RewriteTypedNumber(*item_, *editor_, former);
    });
}

TqvGridEditingController::~TqvGridEditingController() = default;

TqvCustomGridTableView& TqvGridEditingController::GridView() const {
    return static_cast<TqvCustomGridTableView&>(TqvGridViewHandler::GridView());
}

TqvCustomGridTableController& TqvGridEditingController::Controller() const { return GridView().Controller(); }

TqvCustomEdit* TqvGridEditingController::Editor() const { return item_ ? editor_.Get() : nullptr; }
TqvCustomGridTableItem* TqvGridEditingController::EditedItem() const { return editor_ ? item_.Get() : nullptr; }

bool TqvGridEditingController::IsEditorFocused() const {
    return IsEditing() && (editor_->IsFocused() || editor_->OwnsWindow(Desk::Get().Focus()));
}

// In a word he is also while the program has taken the editor away, or locked the table. What stands in a popup is
// stored as a whole. While another window is active he only looks something up; in a filter popup of the grid he does
// more.
Typist TqvGridEditingController::GetTypist() const {
    if (!EditsRecord() || !IsOnItsRecord())
        return Typist::Away;
    if (!IsEditing() || IsTakenAway(*editor_)) {
        const TqvCustomGridTableItem* const item = Controller().FocusedItem();
        return item && interrupted_.HasWordIn(*item) ? Typist::InWord : Typist::Away;
    }
    const TWinControl* const focus = Desk::Get().Focus();
    const bool is_in_table = focus && IsWindowInsideControl(Control(), focus);
    // A click elsewhere takes the focus from the editor before the value is stored. A field or a button beside the
    // table is meant for the same record; but who leaves a cell of the new-item row may have finished his.
    const bool is_storing = !Controller().NewItemRowFocused() && (is_value_moving_ || editor_->IsValidating());
    const bool is_there = IsEditorFocused() || is_storing || (!is_in_table && editor_->IsFocusedOrActive());
    if (!is_there || (!has_been_changed_ && GridView().OptionsBehavior().AlwaysShowEditor()))
        return Typist::Away;
    const bool has_rest = editor_->HasInnerEdit() && !editor_->HasShownPopupWindow();
    return !has_been_changed_ ? Typist::Ready : has_rest ? Typist::InWord : Typist::AtValue;
}

// --- opening

void TqvGridEditingController::ShowEditor(TqvCustomGridTableItem* item) {
    if (PrepareEditor(item, Opening::Plain))
        editor_->Activate(item_->EditData());
}

void TqvGridEditingController::ShowEditorByKey(TqvCustomGridTableItem* item, QChar key) {
    ResumeTyping();
    if (item == EditedItem() && IsEditorFocused())
        editor_->Perform(WM_CHAR, key.unicode());
    else if (PrepareEditor(item, Opening::Plain))
        editor_->ActivateByKey(key, item_->EditData());
}

void TqvGridEditingController::ShowEditorByMouse(TqvCustomGridTableItem* item, ShiftState shift, TPoint at) {
    if (PrepareEditor(item, Opening::ByMouse))
        editor_->ActivateByMouse(shift, at, item_->EditData());
}

void TqvGridEditingController::ShowEditorDelayed(TqvCustomGridTableItem& item) {
    show_timer_ = MakeOwned<TTimer>();
    show_timer_->SetInterval(Desk::Get().Metrics.DoubleClickTime);
    show_timer_->SetOnTimer([this, link = WeakLink<TqvCustomGridTableItem>(item)](TPersistent&) {
        TqvCustomGridTableItem* const clicked = link.Get();
        StopShowTimer();
        if (clicked)
            ShowEditor(clicked);
    });
}

void TqvGridEditingController::StopShowTimer() { show_timer_.reset(); }

void TqvGridEditingController::SetEditedItem(TqvCustomGridTableItem* item) {
    if (!item)
        HideEditor(TypedValue::Discard);
    else if (item != EditedItem())
        ShowEditor(item);
}

bool TqvGridEditingController::PrepareEditor(TqvCustomGridTableItem* item, Opening opening) {
    is_edit_check_pending_ = false;
    const KeepLateObjects keep;
    const KeysWait wait;
    if (!item)
        item = Controller().FocusedItem();
    if (is_preparing_ || is_hiding_ || GridView().IndexOfItem(item) < 0 || !Controller().FocusedRecordHasCells())
        return false;
    const InScope preparing(is_preparing_, true);
    if (item == EditedItem()) {
        if (opening == Opening::Plain && !Site().Focused())
            return false;
        UpdateEditorBounds();
    } else if (MayOpenEditor(*item)) {
        OpenEditor(*item);
    }
    return item == EditedItem();
}

// Focusing the item also brings its cell into view, so that a key is never typed in vain.
bool TqvGridEditingController::MayOpenEditor(TqvCustomGridTableItem& item) {
    if (!Site().IsFocused() || !item.CanFocus(Controller().FocusedRecord()) || !item.CanEdit() ||
        !GridView().AllowsItemEditing(item))
        return false;
    HideEditor(TypedValue::Accept);
    Controller().SetFocusedItem(&item);
    return item.Focused() && item.CanInitEditing() && CellInView(&item);
}

void TqvGridEditingController::OpenEditor(TqvCustomGridTableItem& item) {
    const TqvCustomEditProperties* const properties = item.GetPropertiesForEdit();
    if (!properties || !item.Focused() || GridView().IsDestroying())
        return;
    if (!editors_)
        editors_.emplace(&Site());
    item.SetLastEditingProperties(*properties);
    editor_ = editors_->AcquireEdit(*properties);
    item_ = item;
    interrupted_.Forget();
    if (!IsEditing())
        return;  // an editor of the application's may release itself, or the grid, as it takes its settings
    try {
        InitEditor(*editor_);
        GridView().UpdateTabStop(false);
        if (TqvCustomGridRecord* const record = Controller().FocusedRecord())
            record->Invalidate(&item);
    } catch (...) {
        Guarded([this] { CloseEditor(); });
        throw;
    }
}

void TqvGridEditingController::InitEditor(TqvCustomEdit& edit) {
    AdaptSettings(edit);
    if (!IsEditing())
        return;
    edit.Transient = true;
    edit.SetParent(&Site());
    UpdateEditorBounds();
    UpdateEditorValue();
    if (IsEditing())
        AssignEditorEvents(edit);
}

void TqvGridEditingController::AdaptSettings(TqvCustomEdit& edit) {
    saved_on_change_ = std::exchange(edit.Properties().OnChange, nullptr);
    saved_on_edit_value_changed_ = std::exchange(edit.Properties().OnEditValueChanged, nullptr);
}

void TqvGridEditingController::FollowSettings() {
    if (IsEditing() && !std::exchange(are_settings_pending_, true))
        PostCall(*this, &TqvGridEditingController::TakeSettings);
}

void TqvGridEditingController::TakeSettings() {
    are_settings_pending_ = false;
    if (!IsEditing() || GridView().IsDestroying())
        return;
    const KeepLateObjects keep;
    TqvCustomEdit& edit = *editor_;
    const TqvCustomEditProperties* const settings = item_->GetPropertiesForEdit();
    if (Editor() != &edit || !settings || &settings->Class() != &edit.Properties().Class())
        return;
    const auto no_events = edit.LockChangeEvents(TqvCustomEdit::Pending::Drop);
    TCustomEdit* const inner = edit.InnerEdit();
    const int start = inner ? inner->SelStart() : 0, length = inner ? inner->SelLength() : 0;
    {
        const Updating update(edit.Properties());
        edit.AssignOwnProperties(*settings);
        AdaptSettings(edit);
        if (Editor() == &edit)
            AssignEditorEvents(edit);
    }
    if (inner && Editor() == &edit)
        inner->Select(start, start + length);
}

// --- closing

void TqvGridEditingController::HideEditor(TypedValue typed) {
    StopShowTimer();
    if (!editor_ || (is_hiding_ && typed == TypedValue::Accept))
        return;
    const KeepLateObjects keep;
    const InScope hiding(is_hiding_, true);
    if (typed == TypedValue::Accept) {
        if (!editor_->Deactivate() && editor_)
            throw EAbort();
        UpdateEditorData();
    }
    CloseEditor();
}

void TqvGridEditingController::StoreOrDropTyping() noexcept {
    if (GridView().IsDestroying() || !Guarded([this] { Interrupt(); }))
        Guarded([this] { HideEditor(TypedValue::Discard); });
}

void TqvGridEditingController::InterruptTyping() { GridView().MayRefuse() ? Interrupt() : StoreOrDropTyping(); }

// An editor that the next letter opened would replace what was just typed.
void TqvGridEditingController::Interrupt() {
    if (!IsEditing())
        return StopShowTimer();
    const TCustomForm* const form = GetParentForm(Editor());
    if (form && editor_->ContainsControl(form->ActiveControl()))
        interrupted_.Note();
    interrupted_.Outlast([this] { HideEditor(TypedValue::Accept); });
    PostCall(*this, &TqvGridEditingController::ResumeTyping);
}

void TqvGridEditingController::InterruptTypingIn(const TqvCustomGridTableItem& item) {
    if (item.Editing())
        item.GridView()->Controller().EditingController().InterruptTyping();
}

void TqvGridEditingController::CloseEditor() {
    TqvCustomEdit* const edit = std::exchange(editor_, nullptr).Get();
    TqvCustomGridTableItem* const item = std::exchange(item_, nullptr).Get();
    interrupted_.Forget();
    exit_failed_ = is_bounds_update_pending_ = false;
    has_left_cell_ = true;
    if (!edit)
        return;
    FinishEditor(*edit);
    edit->SetModifiedAfterEnter(false);
    GridView().UpdateTabStop(GridView().Focused());
    const auto take_away = [edit] {
        edit->SetVisible(false);
        edit->SetParent(nullptr);
    };
    TryFinally([&] { HandFocusToSite(*edit); }, take_away);
    if (TqvCustomGridRecord* const record = GridView().IsDestroying() ? nullptr : Controller().FocusedRecord())
        record->Invalidate(item);
}

// A form that isn't the active one only remembers who is to have the focus. When storing the value has brought another
// view into focus, the grid hands the keys on to that one.
void TqvGridEditingController::HandFocusToSite(const TqvCustomEdit& edit) {
    TCustomForm* const form = GetParentForm(&edit);
    TWinControl* const heir = GridView().Focused() ? static_cast<TWinControl*>(&Site()) : Control();
    if (!form || !heir)
        return;
    if (edit.OwnsWindow(Desk::Get().Focus()))
        heir->SetFocus();
    else if (edit.ContainsControl(form->ActiveControl()))
        form->SetActiveControl(heir);
}

void TqvGridEditingController::RemoveEditor(const TqvCustomEditProperties& properties) {
    if (!editors_)
        return;
    if (IsEditing() && editors_->LookupEdit(properties) == Editor())
        HideEditor(TypedValue::Discard);
    editors_->RemoveEdit(properties);
}

// --- its place

void TqvGridEditingController::PlaceEditor() { is_bounds_update_pending_ = IsEditing(); }

void TqvGridEditingController::UpdateBoundsIfPending() {
    if (is_bounds_update_pending_)
        UpdateEditorBounds();
}

// The editor covers the content of the cell, and shows its letters on the same pixels.
void TqvGridEditingController::UpdateEditorBounds() {
    is_bounds_update_pending_ = false;
    if (!IsEditing())
        return;
    TqvCustomEdit& edit = *editor_;
    TqvCustomGridTableItem& item = *item_;
    const TqvGridTableDataCellViewInfo* cell = CellInView(&item);
    const bool stays = cell && cell->GetEditBounds().TopLeft() == edit.BoundsRect().TopLeft();
    if (!stays && !edit.HasInnerEdit() && ReleaseMouseAt(Desk::Get().Pointer())) {
        if (Editor() != &edit)
            return;
        cell = CellInView(&item);
    }
    if (!cell)
        return edit.SetLeft(ParkingLeft);
    const KeepLateObjects keep;
    const TRect bounds = cell->GetEditBounds();
    TqvCustomGridRecord& record = cell->GridRecord();
    const std::unique_ptr<TqvCustomEditStyle> style = item.CreateCellStyle(edit.Properties());
    item.InitStyle(*style, GridView().Styles().GetDataCellParams(&record, &item, false), true);
    if (Editor() != &edit)
        return;
    edit.InplacePosition = {&item, record.Index()};
    edit.ContentParams = edit.Properties().CreateViewData(*style, EditPlacement::Inplace)->ContentParams;
    edit.SetBounds(bounds);  // before the letters, which have an open list placed anew
    edit.Style().Assign(*style);
    edit.Style().LookAndFeel().SetMaster(GridView().LookAndFeel());
    GridView().FireInitEdit(item, edit);
}

bool TqvGridEditingController::ReleaseMouseAt(TPoint screen) {
    auto* const holder = dynamic_cast<TWinControl*>(Desk::Get().Capture());
    if (!IsEditing() || !holder || !editor_->ContainsControl(holder))
        return false;
    SendMouseMessageAt(*holder, WM_LBUTTONUP, {}, holder->ScreenToClient(screen));
    return true;
}

// --- the value

bool TqvGridEditingController::CanEdit() { return !EditsRecord() || (item_ && item_->InitEditing()); }

int TqvGridEditingController::PresentRecord() const { return std::max(DataController().GetEditingRecordIndex(), -1); }

bool TqvGridEditingController::IsOnItsRecord() const { return !EditsRecord() || record_ == PresentRecord(); }

bool TqvGridEditingController::IsValueAwaited() const {
    return !EditsRecord() || (DataController().IsEditing() && IsOnItsRecord());
}

void TqvGridEditingController::PostEditValue() {
    // A popup may hold what the editor doesn't know yet. And while a table is sorted, say, somebody goes on typing: his
    // text and his caret stay. When the editor has stored that, it asks for it to be posted.
    const bool is_still_open =
        IsEditing() && !is_hiding_ && (editor_->HasShownPopupWindow() || GetTypist() != Typist::Away);
    if (is_still_open && !is_value_moving_ && !editor_->IsPosting() && !editor_->IsValidating())
        editor_->StoreTyping();
    // A refused text that has had its message, and lost the focus nevertheless, holds nobody up any more.
    if (!IsEditing() || is_value_moving_ || !editor_->ModifiedAfterEnter() || !IsOnItsRecord() ||
        (exit_failed_ && !editor_->IsFocusedOrActive()))
        return;
    TqvCustomEdit& edit = *editor_;
    const auto by_code = edit.AsUserAction(false);
    // A click may end the edit while a handler still checks the value. That has stored it by then. Or the record may
    // go.
    if (!edit.ValidateEdit() || Editor() != &edit || !edit.ModifiedAfterEnter() || !IsOnItsRecord())
        return;
    const InScope moving(is_value_moving_, true);
    item_->SetEditValue(edit.EditValue());
    if (IsValueAwaited() && IsEditing())
        GridView().DataController().TellOfTypedValue(item_->Index());
    if (Editor() != &edit)
        return;
    edit.SetModifiedAfterEnter(false);
    exit_failed_ = false;
    // A record that is posted with each value may have left its row by now, and the editor can't be given another
    // value while it is writing one.
    if (!IsOnItsRecord() || (Controller().NewItemRowFocused() && !IsValueAwaited())) {
        HideEditor(TypedValue::Discard);
        return PostponeEditCheck();
    }
    NoteCellValue();
    KeepLearnedItems();
}

// Such as the texts used last. Choosing the one that the cell has already changes their order, and no value.
void TqvGridEditingController::KeepLearnedItems() {
    if (TqvCustomEditProperties* const shown = IsEditing() ? item_->GetPropertiesForEdit() : nullptr)
        editor_->Properties().TransferRuntimeData(*shown);
}

void TqvGridEditingController::PostRecord() {
    if (IsEditing())
        editor_->StoreTyping();  // which keeps the caret
    PostEditValue();
    TqvGridDataController& data = GridView().DataController();
    if (GridView().IsDestroying())
        return;
    data.PostUnlessBlank(RecordEditing::Typing::GoesOn);
    // Between two cells, too: in the new-item row, the rest would be another record.
    if (!GridView().IsDestroying() && !(Control() && Control()->HasFocusInForm()) && data.GetTypist() == Typist::Away)
        data.LeaveTyped();
}

void TqvGridEditingController::NoteCellValue() {
    if (IsEditing())
        cell_value_ = item_->GetEditValue();
}

void TqvGridEditingController::UpdateEditorData() {
    PostEditValue();
    KeepLearnedItems();
    DataController().UpdateData();
}

bool TqvGridEditingController::CanUpdateEditorValue() const {
    return IsEditing() && !GridView().IsPattern() && !is_hiding_ && !is_value_moving_ && !editor_->IsPosting() &&
           !editor_->IsValidating();
}

void TqvGridEditingController::UpdateEditorValue() {
    if (!CanUpdateEditorValue())
        return;
    TqvCustomEdit& edit = *editor_;
    const auto no_events = edit.LockChangeEvents(TqvCustomEdit::Pending::Drop);
    interrupted_.Forget();
    const bool is_typed_into = edit.IsFocusedOrActive() && IsOnItsRecord(), is_typing = edit.ModifiedAfterEnter();
    record_ = HeldRecord(DataController(), PresentRecord());
    Variant value = cell_value_ = item_->GetEditValue();
    if (Editor() == &edit)
        GridView().FireInitEditValue(*item_, edit, value);
    if (Editor() != &edit)
        return;
    const auto by_code = edit.AsUserAction(false);
    has_been_changed_ = exit_failed_ = false;
    const QString typed = edit.ComposeDisplayText();
    edit.SetEditValue(value);
    // The next key replaces the value, but not a text that somebody writes and the program has corrected. Nor a number
    // that it has only added to.
    const QString shown = edit.ComposeDisplayText();
    const bool goes_on = value.IsText() ? CaretAfterChange(typed, shown, 0).has_value()
                                        : is_typing && shown.startsWith(typed, Qt::CaseInsensitive);
    if (!is_typed_into || !goes_on)
        edit.SelectAll();
}

// --- following data and focus

void TqvGridEditingController::FollowData() {
    if (!CanUpdateEditorValue())
        return;
    if (!Controller().FocusedRecordHasCells())
        return HideEditor(TypedValue::Discard);
    const bool is_typing = editor_->ModifiedAfterEnter(), was_cancelled = is_typing && !IsValueAwaited();
    const bool has_changed = !IsVariantEqualExact(item_->GetEditValue(), cell_value_);
    const bool is_free = !is_typing && !editor_->HasShownPopupWindow();  // nobody is choosing from its list
    if (was_cancelled || (has_changed && (is_free || is_telling_)))
        UpdateEditorValue();
}

// The data controller has had the typed value written before it moved the focus. What is still in the editor now
// belongs to a record that was cancelled or deleted, and must not go into another one.
void TqvGridEditingController::FollowFocusMove(const TqvGridFocusMove& move) {
    if (!EditsRecord())
        return PlaceEditor();
    const bool is_same_record = move.Record >= 0 && move.Record == move.PreviousRecord && !move.NewItemRowChanged;
    if (!is_same_record) {
        StopShowTimer();
        interrupted_.Forget();
    }
    if (!IsEditing())
        return;
    has_left_cell_ |= !is_same_record;
    PlaceEditor();
    if (!Controller().FocusedRecordHasCells() || (!is_same_record && HidesEditorOnItemChange()))
        HideEditor(IsValueAwaited() ? TypedValue::Accept : TypedValue::Discard);
    else if (!is_same_record)
        UpdateEditorValue();
}

bool TqvGridEditingController::HidesEditorOnItemChange() const {
    const TqvCustomGridTableView& view = GridView();
    // What is chosen in a list or a dialog that is open is meant for the record on which it was opened.
    if (!view.OptionsBehavior().AlwaysShowEditor() || !IsEditing() || editor_->HasShownPopupWindow() ||
        editor_->AwaitsAnswer())
        return true;
    return item_->OnGetProperties || item_->OnGetPropertiesForEdit || view.OnEditing || view.OnInitEdit ||
           editor_->Properties().GetSupportedOperations().testFlag(TqvEditSupportedOperation::MouseTracking);
}

// --- the check

void TqvGridEditingController::PostponeEditCheck() {
    if (!EditCheckEnabled || !GridView().OptionsBehavior().AlwaysShowEditor() ||
        std::exchange(is_edit_check_pending_, true))
        return;
    PostCall(*this, &TqvGridEditingController::RunPendingEditCheck);
}

// A grid that is still locked is laid out when that ends, and asks again.
void TqvGridEditingController::RunPendingEditCheck() {
    if (std::exchange(is_edit_check_pending_, false) && !GridView().IsDestroying() && Control() &&
        !Control()->IsChangeLocked())
        Controller().CheckEditing();
}

void TqvGridEditingController::RefreshEditor() {
    if (!CellInView(Controller().FocusedItem()) || Site().DragDropPhase() == TqvControl::DragPhase::Running)
        return;
    ResumeTyping();
    ShowEditor();
}

}  // namespace kwv
