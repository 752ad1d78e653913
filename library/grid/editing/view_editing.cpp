// What a table view does about editing, and the events that tell of it.
#include "library/grid/editing/editing_controller.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/custom_table_view.h"
#include "platform/base/scope.h"

namespace kwv {

namespace {

// What the handler of a key sets in the editor is stored like a typed value. Such an editor isn't taken to another cell
// meanwhile.
template <class KeyEvent, class... Arguments>
void CallKeyHandler(const KeyEvent& event, TqvCustomGridTableView& view, TqvCustomGridTableItem& item,
                    TqvCustomEdit& edit, Arguments&&... arguments) {
    const auto answer = edit.AwaitAnswer();
    const auto by_person = edit.AsUserAction();
    CallHandler(event, view, item, edit, arguments...);
}

}  // namespace

void TqvCustomGridTableView::PostEditorValue() { Controller().EditingController().PostEditValue(); }

// A new record into which nothing has been typed stays as it is. A detail keeps its record in edit while the focus is
// outside the grid.
void TqvCustomGridTableView::StoreTyping() {
    const KeepLateObjects keep;
    TqvCustomGridView* const typed_into = Control() ? Control()->FocusedView() : nullptr;
    if (typed_into && typed_into->IsDetailOf(*this))
        typed_into->StoreTyping();
    if (!IsDestroying())
        Controller().EditingController().PostRecord();
}

void TqvCustomGridTableView::DropTyping() { Controller().EditingController().HideEditor(TypedValue::Discard); }

// When the program closes a detail in the middle of a word, the rest of it isn't meant for a record of the master.
void TqvCustomGridTableView::LeavingFocus() {
    auto* const master = dynamic_cast<TqvCustomGridTableView*>(MasterGridView());
    if (master && !CanFocus() && Controller().EditingController().GetTypist() == Typist::InWord)
        master->Controller().SetFocusedItem(nullptr);
    Controller().EditingController().HideEditor(IsDestroying() ? TypedValue::Discard : TypedValue::Accept);
    const InScope in_place(KeepsMasterInPlace, true);
    if (!IsDestroying() && DataController().IsEditing())
        DataController().PrepareDetailChange();
    TqvCustomGridView::LeavingFocus();
}

// A refused text goes alone. What else was typed into its record is kept, unless the record is refused too.
void TqvCustomGridTableView::StoreOrDropTyping() noexcept {
    Controller().EditingController().StoreOrDropTyping();
    if (!Guarded([this] { LeavingFocus(); }))
        Guarded([this] { DataController().Cancel(); });
}

// The editor stands for the view.
bool TqvCustomGridTableView::AllowsTabStop() const {
    return TqvCustomGridView::AllowsTabStop() && !Controller().EditingController().IsEditing();
}

// --- events

bool TqvCustomGridTableView::AllowsItemEditing(TqvCustomGridTableItem& item) {
    bool allow = true;
    CallHandler(OnEditing, *this, item, allow);
    return allow;
}

void TqvCustomGridTableView::FireInitEdit(TqvCustomGridTableItem& item, TqvCustomEdit& edit) {
    CallHandler(OnInitEdit, *this, item, edit);
}

void TqvCustomGridTableView::FireInitEditValue(TqvCustomGridTableItem& item, TqvCustomEdit& edit, Variant& value) {
    CallHandler(OnInitEditValue, *this, item, edit, value);
}

void TqvCustomGridTableView::FireEditChanged(TqvCustomGridTableItem& item) { CallHandler(OnEditChanged, *this, item); }

void TqvCustomGridTableView::FireEditValueChanged(TqvCustomGridTableItem& item) {
    CallHandler(OnEditValueChanged, *this, item);
}

void TqvCustomGridTableView::FireEditKeyDown(TqvCustomGridTableItem& item, TqvCustomEdit& edit, int& key,
                                             ShiftState shift) {
    CallKeyHandler(OnEditKeyDown, *this, item, edit, key, shift);
}

void TqvCustomGridTableView::FireEditKeyPress(TqvCustomGridTableItem& item, TqvCustomEdit& edit, QChar& key) {
    CallKeyHandler(OnEditKeyPress, *this, item, edit, key);
}

void TqvCustomGridTableView::FireEditKeyUp(TqvCustomGridTableItem& item, TqvCustomEdit& edit, int& key,
                                           ShiftState shift) {
    CallKeyHandler(OnEditKeyUp, *this, item, edit, key, shift);
}

}  // namespace kwv
