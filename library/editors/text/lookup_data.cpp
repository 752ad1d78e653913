#include "library/editors/text/lookup_data.h"

#include "library/editors/text/lookup_list.h"
#include "library/editors/text/text_edit.h"
#include "library/editors/view/edit_utilities.h"
#include "platform/values/formats.h"

namespace kwv {

namespace {

// Items may differ in nothing but case, as "mHz" and "MHz" do. The one that is spelt like the text goes before the
// first that was found.
int PreferExactItem(const TqvCustomTextEditLookupData& items, int found, const QString& text) {
    for (int index = found, count = items.GetItemCount(); index < count; ++index)
        if (items.GetItem(index) == text)
            return index;
    return found;
}

}  // namespace

TqvCustomTextEditLookupData::TqvCustomTextEditLookupData(TqvCustomTextEdit& edit)
    : TqvInterfacedPersistent(&edit), edit_(edit) {}

TqvCustomTextEditLookupData::~TqvCustomTextEditLookupData() {
    if (list_)
        Release(list_.Get());
}

// --- the items

int TqvCustomTextEditLookupData::GetItemCount() const { return edit_.ActiveProperties().LookupItems().Count(); }

QString TqvCustomTextEditLookupData::GetItem(int index) const {
    return edit_.ActiveProperties().LookupItems().Get(index);
}

// Where the first items are known not to match, only those behind them are asked, and the one that has changed since.
template <class Matches>
int TqvCustomTextEditLookupData::FindItem(const QString& text, int from, MissedText& missed, Matches matches) const {
    const LookupItemList& items = edit_.ActiveProperties().LookupItemsWithChanges();
    const LookupItemList::ItemChange& change = items.LastChange();
    int known = 0;  // so many of the first items
    if (RemembersMisses && missed.Text == text && missed.Revision == items.Revision()) {
        known = missed.Count;
    } else if (RemembersMisses && missed.Text == text && missed.Revision == change.Since) {
        known = missed.Count + (change.Index < missed.Count ? change.Grown : 0);
        const bool is_new = change.Grown >= 0 && change.Index >= from && change.Index < known;
        if (is_new && matches(GetItem(change.Index)))
            return change.Index;
    }
    const int count = GetItemCount();
    for (int index = std::max(from, known); index < count; ++index)
        if (matches(GetItem(index)))
            return index;
    if (from == 0)
        missed = {text, items.Revision(), count};
    return -1;
}

int TqvCustomTextEditLookupData::FindItemByText(const QString& text) const {
    return FindItem(text, 0, missed_whole_, [&](const QString& item) { return SameText(item, text); });
}

int TqvCustomTextEditLookupData::FindItemByBeginning(const QString& text, int from) const {
    if (text.isEmpty())
        return -1;
    return FindItem(text, from, missed_beginning_,
                    [&](const QString& item) { return item.startsWith(text, Qt::CaseInsensitive); });
}

QString TqvCustomTextEditLookupData::ComposeDisplayText(const Variant& key) const {
    return key.HasValue() && IsItem(key.ToInt()) ? GetItem(key.ToInt()) : QString();
}

// --- choosing

void TqvCustomTextEditLookupData::SelectListIndex(int index) {
    highlight_.OnlyFollows = false;
    if (index != -1 && (!IsItem(index) || index == current_index_))
        return;
    if (list_) {
        if (index == -1)
            list_->SetTopIndex(0);
        list_->SetItemIndex(index);
    }
    current_index_ = index;
    NoteHighlight();
}

void TqvCustomTextEditLookupData::SetCurrentItemIndex(int index) {
    if (index != -1 && !IsItem(index))
        return;
    SelectListIndex(index);
    TakeKey(index);
}

void TqvCustomTextEditLookupData::TakeKey(int index) {
    if (std::exchange(item_key_, index) != index)
        OnItemKeyChanged(*this);
}

void TqvCustomTextEditLookupData::SetItemKey(const Variant& key) {
    const int before = item_key_;
    SetCurrentItemIndex(key.HasValue() ? key.ToInt() : -1);
    if (item_key_ != before || (IsItem(item_key_) && edit_.ComposeDisplayText() != GetItem(item_key_)))
        DoItemChosen();
}

void TqvCustomTextEditLookupData::DoItemChosen() {
    const auto change = edit_.LookupTextChange();
    OnItemChosen(*this);
}

void TqvCustomTextEditLookupData::Go(LookupDirection direction, LookupWrap wrap) {
    if (IsEmpty())
        return;
    const int from = std::min(current_index_ >= 0 ? current_index_ : item_key_, GetItemCount() - 1);
    const int to =
        LookupIndexAfterStep(from, GetItemCount(), edit_.ActiveProperties().GetDropDownRowCount(), direction, wrap);
    const bool chooses_at_once = !IsListShown() || edit_.ActiveProperties().ImmediateUpdateText();
    if (chooses_at_once && edit_.DoEditing())
        SetItemKey(to);
    else if (IsListShown())
        SelectListIndex(to);
}

// To choose the same item again is reported too. Even that may change the value: "apple" becomes "Apple".
void TqvCustomTextEditLookupData::ApplyListSelection() {
    const int chosen = current_index_;
    if (!IsItem(chosen) || highlight_.OnlyFollows || !edit_.DoEditing())
        return;
    if (chosen == item_key_)
        DoItemChosen();
    else
        SetItemKey(chosen);
}

void TqvCustomTextEditLookupData::CloseUp() {
    if (!edit_.IsAskingToEdit())
        SelectListIndex(item_key_);
}

// --- searching

bool TqvCustomTextEditLookupData::Locate(QString& text, QString& tail, LookupStart start, LookupText kind) {
    const TqvCustomTextEditProperties& properties = edit_.ActiveProperties();
    const TqvEditEditingStyle style = properties.GetEditingStyle();
    const bool is_whole = kind == LookupText::Whole;

    int found = is_whole ? FindItemByText(text) : -1;
    if (found < 0 && !(is_whole && properties.LookupWholeItems()))
        found = FindItemByBeginning(text, start == LookupStart::BehindCurrentItem ? current_index_ + 1 : 0);
    // Who has typed a whole item means that one, and not a longer one that stands before it.
    if (found >= 0 && start == LookupStart::FirstItem && GetItem(found).size() > text.size())
        if (const int whole = FindItemByText(text); whole >= 0)
            found = whole;

    if (found < 0) {
        // Where only items are allowed, a character that fits none is refused, and the item from before stays.
        const bool keeps_item = !is_whole && (style == TqvEditEditingStyle::FixedList ||
                                              (style == TqvEditEditingStyle::EditList && !text.isEmpty()));
        if (!keeps_item)
            SetCurrentItemIndex(-1);
        else if (item_key_ >= 0 && !IsShown(item_key_))
            TextChanged();  // the items were replaced while OnEditing was asked
        return false;
    }
    found = PreferExactItem(*this, found, text + GetItem(found).mid(text.size()));
    const QString item = GetItem(found);
    tail = item.mid(text.size());
    if (style != TqvEditEditingStyle::Edit)
        text = item.left(text.size());
    SelectListIndex(found);
    const bool only_begins_item = is_whole && !tail.isEmpty();
    TakeKey(only_begins_item ? -1 : found);
    // A free text is completed as it is typed. From one that only begins an item the person has cut the rest, and Enter
    // must not bring that back.
    highlight_.OnlyFollows =
        only_begins_item && IsListShown() && style == TqvEditEditingStyle::Edit && properties.IncrementalSearch();
    return true;
}

bool TqvCustomTextEditLookupData::LocateText(QString& text, QString& tail, LookupStart start) {
    return Locate(text, tail, start, LookupText::Beginning);
}

void TqvCustomTextEditLookupData::TextChanged() {
    if (edit_.IsAskingToEdit())
        return;
    Highlight former = highlight_;
    if (list_ && !former.IsGone)
        former.Row = current_index_ - list_->TopIndex();
    SyncListItemCount();
    FollowEditor();
    if (IsListShown() && former.Item && IsVariantEqualSameType(former.Shown, GetShownValue()))
        HighlightAgain(former);
}

// Of several items with the same text, the one that was chosen stays.
void TqvCustomTextEditLookupData::FollowEditor() {
    QString text = edit_.ComposeDisplayText(), tail;
    if (!IsShown(current_index_))
        Locate(text, tail, LookupStart::FirstItem, LookupText::Whole);
    else if (!IsShown(item_key_))
        TakeKey(current_index_);
}

// A value whose item is missing for a moment may have no text.
Variant TqvCustomTextEditLookupData::GetShownValue() const {
    return edit_.EditModified() ? Variant(edit_.ComposeDisplayText()) : edit_.EditValue();
}

void TqvCustomTextEditLookupData::NoteHighlight() {
    highlight_ = {.Shown = GetShownValue()};
    if (IsItem(current_index_))
        highlight_.Item = GetItemValue(current_index_);
}

// An item that is gone may come back: the program may be filling the list anew.
void TqvCustomTextEditLookupData::HighlightAgain(const Highlight& former) {
    int index = 0;
    while (IsItem(index) && !IsVariantEqualSameType(GetItemValue(index), *former.Item))
        ++index;
    if (IsItem(index)) {
        SelectListIndex(index);
        list_->SetTopIndex(index - former.Row);
    }
    highlight_ = former;
    highlight_.IsGone = !IsItem(index);
}

// Whether the editor's text is that item's. One that is spelt like the text goes before one that differs in its case.
bool TqvCustomTextEditLookupData::IsShown(int index) const {
    const QString text = edit_.ComposeDisplayText();
    return IsItem(index) && SameText(GetItem(index), text) &&
           (GetItem(index) == text || GetItem(PreferExactItem(*this, 0, text)) != text);
}

// --- the list

TqvCustomEditListBox* TqvCustomTextEditLookupData::GetListControl() const { return list_.Get(); }

bool TqvCustomTextEditLookupData::IsListShown() const { return list_ && list_->IsWindowVisible(); }

bool TqvCustomTextEditLookupData::IsMouseOverList(TPoint screen) const {
    return list_ && list_->Parent() && list_->BoundsRect().Contains(list_->Parent()->ScreenToClient(screen));
}

void TqvCustomTextEditLookupData::InitializeVisualArea(TWinControl& parent) {
    if (!list_)
        list_ = CreateListBox(parent);
    TqvCustomEditListBox* const list = list_.Get();
    if (!list)
        return;
    list->SetEdit(&edit_);
    list->SetColor(edit_.GetBackgroundColor());
    list->SetFont(edit_.GetActiveDisplayFont());
    list->SetParent(&parent);
    list->OnItemIndexChanged = [this](TPersistent&) { ListItemIndexChanged(); };
    if (!IsListShown()) {
        SyncListItemCount();
        list->SetItemIndex(current_index_);
    }
    list->RecreateWindow();
    TextChanged();
}

void TqvCustomTextEditLookupData::PositionVisualArea(const TRect& rect) {
    if (list_)
        list_->SetBounds(rect);
}

void TqvCustomTextEditLookupData::ListItemIndexChanged() {
    if (!list_)
        return;
    current_index_ = list_->ItemIndex();
    NoteHighlight();
}

void TqvCustomTextEditLookupData::SyncListItemCount() {
    if (list_)
        list_->SetItemCount(GetItemCount());
}

}  // namespace kwv
