// The filter builder adds and removes rows, and moves its focus.
//
// Closing a list or an editor moves the keyboard focus, so handlers of the application run, and may change the rows.
// Each operation therefore closes first, and only then looks at the rows.
#include "library/filtercontrol/filter_control.h"
#include "library/filtercontrol/filter_view_info.h"
#include "platform/values/formats.h"

namespace kwv {

namespace {

using Part = TqvFilterControlPart;

TqvGroupViewInfo& GroupAt(TqvCustomRowViewInfo& row) { return row.AsGroup() ? *row.AsGroup() : *row.Parent(); }

}  // namespace

void TqvCustomFilterControl::CloseEditors(Post post) {
    HideChooser();
    HideValueEditor(post);
}

void TqvCustomFilterControl::SetRoot(std::unique_ptr<TqvGroupViewInfo> root) {
    CloseEditors(Post::No);
    root_ = std::move(root);
    RebuildRowList();
    focus_ = MainPartOf(*root_);
    view_info_->TopRow = view_info_->LeftPos = 0;
    Relayout();
}

void TqvCustomFilterControl::RebuildRowList() {
    rows_.clear();
    root_->ListRows(rows_);
    hot_ = {};
}

// --- The focus

void TqvCustomFilterControl::FocusElement(const TqvFilterControlHitTest& element) {
    focus_ = element;
    MakeFocusVisible();
}

void TqvCustomFilterControl::MoveFocus(FocusStep step) {
    CloseEditors(Post::Yes);
    FocusElement(WalkFocus(rows_, focus_, step));
}

void TqvCustomFilterControl::SetFocusPart(FilterRowPart part) {
    CloseEditors(Post::Yes);
    const WeakLink<TqvCustomRowViewInfo> row = focus_.Row;
    if (part.Part == Part::AddCondition || std::ranges::count(row->Parts(), part) > 0)
        FocusElement({part, row});
}

void TqvCustomFilterControl::FocusRow(TqvCustomRowViewInfo& row) {
    const WeakLink<TqvCustomRowViewInfo> target(row);
    CloseEditors(Post::Yes);
    if (target)
        FocusElement(MainPartOf(row));
}

// The scroll bars come first, because they take some of the room.
void TqvCustomFilterControl::MakeFocusVisible() {
    if (Is(ComponentState::Destroying))
        return;
    view_info_->Calculate();
    UpdateScrollBars();
    view_info_->ScrollIntoView(focus_);
    Relayout();
}

// --- Adding

int TqvCustomFilterControl::FirstItemIndex() const {
    const IqvFilterControl& link = *GetFilterControlIntf();
    int first = 0;
    for (int index = 1; SortItems && index < link.FilterItemCount(); ++index)
        if (CompareTexts(link.FilterItemCaption(index), link.FilterItemCaption(first), true) < 0)
            first = index;
    return first;
}

void TqvCustomFilterControl::AddConditionRow(TqvCustomRowViewInfo* row) {
    const WeakLink<TqvCustomRowViewInfo> beside(row ? row : rows_.back());
    CloseEditors(Post::Yes);
    if (!beside || !HasItems())
        return;
    TqvConditionViewInfo& added = GroupAt(*beside).AddCondition(DescribeItem(FirstItemIndex()));
    RebuildRowList();
    if (&added == rows_.back())  // The button below it stays within reach.
        FocusElement({{Part::AddCondition}, &added});
    FocusElement(MainPartOf(added));
}

void TqvCustomFilterControl::AddGroupRow() {
    CloseEditors(Post::Yes);
    if (HasItems())
        AddConditionRow(&GroupAt(*focus_.Row).AddGroup());
}

void TqvCustomFilterControl::AppendValue() {
    CloseEditors(Post::Yes);
    TqvConditionViewInfo* const list = FocusedCondition();
    if (!HasItems() || !list || list->Operand() != FilterOperand::List)
        return;
    list->AddValue();
    FocusElement({{Part::Value, list->ValueCount() - 1}, list});
    view_info_->ScrollIntoView({{Part::AddValue}, list});  // The button behind it stays within reach.
    MakeFocusVisible();
}

// --- Removing

void TqvCustomFilterControl::RemoveRow() {
    CloseEditors(Post::No);
    TqvCustomRowViewInfo* row = focus_.Row.Get();
    if (!row->Parent())
        return;
    while (row->Parent() != root_.get() && row->Parent()->Children().size() == 1)
        row = row->Parent();
    focus_ = MainPartOf(**std::prev(std::ranges::find(rows_, row)));
    row->Parent()->Remove(*row);
    RebuildRowList();
    MakeFocusVisible();
}

void TqvCustomFilterControl::RemoveFocused() {
    CloseEditors(Post::No);
    TqvConditionViewInfo* const list = FocusedCondition();
    if (focus_.Part != Part::Value || list->Operand() != FilterOperand::List || list->ValueCount() == 1)
        return RemoveRow();
    list->DeleteValue(focus_.ValueIndex);
    FocusElement({{Part::Value, std::max(focus_.ValueIndex - 1, 0)}, list});
}

}  // namespace kwv
