#include "library/grid/editing/interrupted_cell.h"

#include "library/editors/control/custom_edit.h"
#include "library/editors/view/edit_utilities.h"
#include "library/grid/columns/table_item.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/editing/editing_controller.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/custom_table_view.h"
#include "platform/controls/edit.h"

namespace kwv {

void InterruptedCell::Note() {
    if (TqvCustomEdit* const edit = editing_.Editor(); edit && edit->HasInnerEdit())
        typing_ = {editing_.EditedItem(),
                   TypingIn(edit->InnerEdit()).value_or(InterruptedTyping()),
                   {},
                   editing_.HasBeenChanged()};
}

void InterruptedCell::Outlast(const std::function<void()>& close) {
    const std::optional<Typing> typing = typing_;
    close();
    typing_ = typing;
    if (typing_ && typing_->Item && !editing_.GridView().IsDestroying())
        typing_->Value = typing_->Item->GetEditValue();
}

void InterruptedCell::Resume() {
    const TqvGridControl* const grid = editing_.Control();
    if (!typing_ || (grid && grid->HasFocusInForm() && !grid->IsFocused()))
        return;
    const Typing typing = *typing_;
    TqvCustomGridTableItem* const item = typing.Item.Get();
    if (editing_.GridView().IsDestroying() || !item || editing_.Controller().FocusedItem() != item ||
        !editing_.IsOnItsRecord())
        return Forget();
    editing_.ShowEditor(item);
    if (editing_.EditedItem() != item || !editing_.Editor()->HasInnerEdit())
        return;
    const bool has_same_value = IsVariantEqualExact(item->GetEditValue(), typing.Value);
    Forget();
    GoOnTyping(*editing_.Editor()->InnerEdit(), typing.Text, has_same_value ? ValueSince::Same : ValueSince::Changed);
}

bool InterruptedCell::HasWordIn(const TqvCustomGridTableItem& item) const {
    return typing_ && typing_->IsBegun && typing_->Item.Get() == &item;
}

}  // namespace kwv
