// What the open editor asks and tells its editing controller.
#include "library/editors/control/custom_edit.h"
#include "library/editors/text/text_edit_properties.h"
#include "library/editors/view/edit_utilities.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/editing/editing_controller.h"
#include "library/grid/editing/typed_numbers.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/custom_table_view.h"
#include "library/grid/view/late_object.h"
#include "platform/controls/edit.h"
#include "platform/windows/dialogs.h"
#include "platform/windows/post_call.h"
#include "platform/windows/text_selection.h"

namespace kwv {

namespace {

// A slip such as 12o is no number, and is corrected where it stands. What the editor itself has refused hasn't become
// its value, and is typed anew.
bool IsSlip(const TqvCustomGridTableItem& item, const TqvCustomEdit& edit) {
    const TqvValueType* const type = item.DataBinding().ValueTypeClass();
    Variant typed = edit.EditValue();
    return type && !type->CoerceValue(typed) && typed.ToString() == edit.ComposeDisplayText();
}

}  // namespace

void TqvGridEditingController::AssignEditorEvents(TqvCustomEdit& edit) {
    using Own = TqvGridEditingController;
    // These calls don't come through the site, which keeps cells and records for the length of its own.
    const auto call = [this](auto handler) {
        return [this, handler](TPersistent&, auto&&... arguments) {
            const KeepLateObjects keep;
            const InScope telling(is_telling_, true);
            if (IsEditing())
                (this->*handler)(arguments...);
        };
    };
    edit.OnEditing = call(&Own::EditorEditing);
    edit.OnPostEditValue = call(&Own::EditorPostEditValue);
    edit.OnExit = call(&Own::EditorExit);
    edit.OnFocusChanged = call(&Own::EditorFocusChanged);
    edit.OnKeyDown = call(&Own::EditorKeyDown);
    edit.OnAfterKeyDown = call(&Own::EditorAfterKeyDown);
    edit.OnKeyPress = call(&Own::EditorKeyPress);
    edit.OnKeyUp = call(&Own::EditorKeyUp);
    edit.Properties().OnChange = call(&Own::EditorChanged);
    edit.Properties().OnEditValueChanged = call(&Own::EditorValueChanged);
}

void TqvGridEditingController::UnassignEditorEvents(TqvCustomEdit& edit) {
    edit.OnEditing = nullptr;
    edit.OnPostEditValue = edit.OnExit = edit.OnFocusChanged = nullptr;
    edit.OnKeyDown = edit.OnAfterKeyDown = edit.OnKeyUp = nullptr;
    edit.OnKeyPress = nullptr;
    edit.Properties().OnChange = edit.Properties().OnEditValueChanged = nullptr;
    saved_on_change_ = saved_on_edit_value_changed_ = nullptr;
}

// --- changes

// A new record may get its first values here. They don't replace the change that is under way.
void TqvGridEditingController::EditorEditing(bool& can_edit) {
    const InScope moving(is_value_moving_, true);
    can_edit = CanEdit() && IsEditing();
    has_been_changed_ |= can_edit;
    if (can_edit && !editor_->ModifiedAfterEnter())
        record_ = HeldRecord(DataController(), PresentRecord());
    NoteCellValue();
}

void TqvGridEditingController::EditorChanged() {
    exit_failed_ = false;
    EditorChangedHook();
    if (IsEditing())
        saved_on_change_(*editor_);
    if (IsEditing())
        GridView().FireEditChanged(*item_);
}

// What a handler enters for the person by the item's SetEditValue takes the place of what was typed, also while the
// editor closes: its own value would be written over that.
void TqvGridEditingController::EditorValueChanged() {
    const TqvCustomEdit* const edit = Editor();
    const Variant before = item_->GetEditValue();
    saved_on_edit_value_changed_(*editor_);
    if (IsEditing())
        GridView().FireEditValueChanged(*item_);
    if (Editor() != edit || !IsOnItsRecord())
        return;
    const Variant entered = item_->GetEditValue();
    if (IsVariantEqualExact(entered, before) || IsVariantEqualExact(entered, edit->EditValue()))
        return;
    const auto no_events = editor_->LockChangeEvents(TqvCustomEdit::Pending::Drop);
    editor_->SetEditValue(entered);
}

// --- focus

// An exit that throws has not happened: the focus comes back to the editor.
void TqvGridEditingController::EditorExit() {
    if (!HandlesEditorExit())
        return;
    exit_failed_ = false;
    if (!IsTakenAway(*editor_))
        interrupted_.Forget();
    const TypedValue typed = Controller().CancelsInsertOnExit() ? TypedValue::Discard : TypedValue::Accept;
    try {
        interrupted_.Outlast([&] { HideEditor(typed); });
    } catch (...) {
        exit_failed_ = IsEditing();
        throw;
    }
}

void TqvGridEditingController::EditorFocusChanged() {
    if (editor_->Focused()) {
        GridView().SetFocused(true);
        if (IsComingBack(*editor_))  // after a text that was refused
            PostCall(*this, &TqvGridEditingController::ResumeTyping);
        else
            interrupted_.Forget();
    } else {
        interrupted_.Note();
    }
    if (TqvGridControl* const grid = Control())
        grid->UpdateContainsFocus();
}

// --- keys

void TqvGridEditingController::EditorKeyDown(int& key, ShiftState shift) {
    if (key != VK_SHIFT && key != VK_CONTROL && key != VK_MENU)
        Controller().MakeFocusedItemVisible();
    if (IsEditing())
        HandleEditorKeyDown(key, shift);
}

// Ctrl+Delete is the table's. Where it deletes no record, it deletes no word either.
void TqvGridEditingController::HandleEditorKeyDown(int& key, ShiftState shift) {
    GridView().FireEditKeyDown(*item_, *editor_, key, shift);
    if (!IsEditing()) {
        key = 0;
    } else if (key == VK_RETURN) {
        CloseByEnter(key, shift);
    } else if (key == VK_ESCAPE) {
        CloseByEscape(key, shift);
    } else if (key == VK_DELETE && shift == Shift::Ctrl) {
        Controller().KeyDown(key, shift);
        key = 0;
    } else if (key == VK_DECIMAL && shift == ShiftState() && TypeDecimalSeparator(*item_, *editor_)) {
        key = 0;
    }
}

// The character of the key was for the editor that closes, which may open at once for another cell.
void TqvGridEditingController::CloseByEnter(int& key, ShiftState shift) {
    int enter = std::exchange(key, 0);
    DropCharacterOfKey();
    // There Enter begins a line, and Ctrl+Enter goes on.
    const auto* const text = dynamic_cast<const TqvCustomTextEditProperties*>(&editor_->ActiveProperties());
    const bool begins_lines = text && text->IsMultiLine();
    const bool leads_on = GridView().OptionsBehavior().GoToNextCellOnEnter();
    TqvCustomEdit& edit = *editor_;
    const std::optional<TextSelection> selection = SelectionIn(edit.InnerEdit());
    has_left_cell_ = false;
    try {
        if (leads_on) {
            // As by Tab, the step stores the value. Where that or the record is refused, another one is typed next.
            edit.SelectAll();
            const InScope not_for_record(Controller().RecordKeysSuppressed, true);
            Controller().KeyDown(enter, begins_lines ? shift & ~ShiftState(Shift::Ctrl) : shift);
        }
        if (!has_left_cell_)
            HideEditor(TypedValue::Accept);
    } catch (...) {
        if (selection && Editor() == &edit && IsSlip(*item_, edit))
            edit.InnerEdit()->Select(int(selection->Start), int(selection->End));
        throw;
    }
    if (GridView().IsDestroying())
        return;
    if (leads_on)
        ShowEditor();
    else
        Controller().CheckEditing();
}

// The first Escape takes back what was typed into the cell. Where there is nothing, it is meant for the record.
void TqvGridEditingController::CloseByEscape(int& key, ShiftState shift) {
    int escape = std::exchange(key, 0);
    const bool was_modified = editor_->ModifiedAfterEnter();
    HideEditor(TypedValue::Discard);
    if (!was_modified && !GridView().IsDestroying())
        Controller().KeyDown(escape, shift);
    Controller().CheckEditing();
}

// A Tab that is left over would take the editor on to the form's next control. Where no cell follows, only an open
// popup ends, with its value. A check has no caret for Left and Right to move. Whoever ticks one after the other along
// a row means the next cell.
void TqvGridEditingController::EditorAfterKeyDown(int& key, ShiftState shift) {
    const bool is_for_row = (key == VK_LEFT || key == VK_RIGHT) && !editor_->HasInnerEdit();
    if (!is_for_row && !Controller().IsEditorNavigationKey(key, shift))
        return;
    const bool is_tab = key == VK_TAB && GridView().OptionsBehavior().FocusCellOnTab();
    Controller().KeyDown(key, shift);
    if (is_tab && IsEditing() && editor_->HasShownPopupWindow())
        editor_->Deactivate();
    if (is_tab)
        key = 0;
}

// A handler may close the editor or take it to another cell. The letter was typed for the former one, and is refused.
void TqvGridEditingController::EditorKeyPress(QChar& key) {
    has_left_cell_ = false;
    GridView().FireEditKeyPress(*item_, *editor_, key);
    if (key < u' ' || !has_left_cell_)
        return;
    key = {};
    SystemDialogs().Beep();
}

void TqvGridEditingController::EditorKeyUp(int& key, ShiftState shift) {
    GridView().FireEditKeyUp(*item_, *editor_, key, shift);
}

}  // namespace kwv
