// A value of the filter builder is edited in place, by a real editor of its item's kind.
//
// Enter, Up, Down, Tab and leaving the editor post the value: the editor validates its text, the item's helper reads
// the value, and CheckFilterValue converts it. Each of them may refuse. The editor then stays, with its text and the
// focus. What nobody has changed stays as it is, also where the editor couldn't show it.
#include "library/editors/control/custom_edit.h"
#include "library/editors/view/edit_utilities.h"
#include "library/filtercontrol/control_criteria.h"
#include "library/filtercontrol/filter_control.h"
#include "library/filtercontrol/filter_painter.h"
#include "library/filtercontrol/filter_view_info.h"
#include "library/filtercontrol/value_entry.h"
#include "platform/windows/desk.h"

namespace kwv {

namespace {

// The character of a key that closes the editor waits in the queue, and must not reach the form.
void UseUpKey(int& key) {
    DropCharacterOfKey();
    key = 0;
}

}  // namespace

// --- Opening

void TqvCustomFilterControl::ShowValueEditor(const ValueActivation& activation) {
    if (focus_.Part != TqvFilterControlPart::Value || mode_ != TqvFilterChooserMode::None)
        return;
    TqvConditionViewInfo& condition = *FocusedCondition();
    const int index = IndexOfItem(condition.Item().Link);
    if (index < 0)
        return;
    if (!condition.Item().Properties)  // The item has got other ones since the row was made.
        condition.RenewItem(DescribeItem(index));
    const FilterItem& item = condition.Item();

    TqvCustomEdit& edit = value_edits_.GetEditByClass(FilterValueEditClass(item.Helper, *item.Properties));
    item.Helper.PrepareEdit(edit, *item.Properties);
    item.Helper.WriteEditValue(edit, *item.Properties, condition.Values()[std::size_t(focus_.ValueIndex)].Value);
    AdmitWildcards(edit, *criteria_, condition.Operator());
    edit.Transient = true;
    edit.Style().LookAndFeel().SetMaster(&LookAndFeel());
    edit.Style().SetFont(view_info_->Painter().Readable(FontValue()));
    edit.Style().SetColor(clWindow);
    edit.OnKeyDown = [this](TWinControl&, int& key, ShiftState shift) { ValueEditKeyDown(key, shift); };
    edit.OnAfterKeyDown = [this](TWinControl&, int& key, ShiftState shift) { ValueEditAfterKeyDown(key, shift); };
    edit.OnExit = [this](TPersistent&) { HideValueEditor(Post::Yes); };
    edit.OnPostEditValue = [this](TPersistent&) { TakeValueFrom(*value_edit_); };

    MakeFocusVisible();
    mode_ = TqvFilterChooserMode::Value;
    value_edit_ = &edit;
    edit.SetParent(this);
    edit.SetBounds(view_info_->RectOf(focus_));
    edit.SendToBack();
    if (activation.Key)
        edit.ActivateByKey(*activation.Key, condition.EditData);
    else if (activation.PressedAt)
        edit.ActivateByMouse(activation.Held, *activation.PressedAt, condition.EditData);
    else
        edit.Activate(condition.EditData);
    Relayout();
}

// --- Closing

void TqvCustomFilterControl::HideValueEditor(Post post) {
    if (mode_ != TqvFilterChooserMode::Value)
        return;
    if (value_edit_ && post == Post::Yes)
        PostValue(*value_edit_);
    mode_ = TqvFilterChooserMode::None;
    if (const WeakLink<TqvCustomEdit> edit = std::exchange(value_edit_, nullptr)) {
        TqvCustomEdit& closing = *edit;
        TakeFocusFrom(closing);
        closing.SetVisible(false);
        closing.SetParent(nullptr);
    }
    MakeFocusVisible();
}

void TqvCustomFilterControl::PostValue(TqvCustomEdit& edit) {
    const bool is_changed = edit.ModifiedAfterEnter();
    if (!edit.Deactivate())
        throw EAbort();
    if (is_changed && value_edit_)
        TakeValueFrom(edit);
}

// Also while the editor stays open, when a button of the dialog is pressed by a key.
void TqvCustomFilterControl::TakeValueFrom(TqvCustomEdit& edit) {
    TqvConditionViewInfo* const condition = FocusedCondition();
    if (!condition || !condition->Item().Properties)  // There is no row or no item any more to read it for.
        return;
    const FilterItem& item = condition->Item();
    const TqvFilterEditValue entered =
        ReadFilterValue(edit, *item.Properties, condition->Operator(), item.ValueType, item.Helper);
    condition->SetValue(focus_.ValueIndex, entered);
}

// --- Its keys

void TqvCustomFilterControl::ValueEditKeyDown(int& key, ShiftState shift) {
    if (key == VK_RETURN || key == VK_ESCAPE) {
        const Post post = key == VK_RETURN ? Post::Yes : Post::No;
        UseUpKey(key);
        HideValueEditor(post);
    } else if (key == VK_TAB && want_tabs_) {
        UseUpKey(key);
        shift.testFlag(Shift::Shift) ? FocusPrev(Wrap::Yes) : FocusNext(Wrap::Yes);
    } else if (key == VK_DELETE && shift == Shift::Ctrl) {
        UseUpKey(key);
        RemoveFocused();
    }
}

void TqvCustomFilterControl::ValueEditAfterKeyDown(int& key, ShiftState shift) {
    if (key != VK_UP && key != VK_DOWN)
        return;
    HideValueEditor(Post::Yes);
    KeyDown(key, shift);
    key = 0;
}

}  // namespace kwv
