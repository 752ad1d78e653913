#include "library/grid/filter/filter_popup.h"

#include "library/editors/push_button/push_button.h"
#include "library/foundation/controls/cursors.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/data/view_data.h"
#include "library/grid/filter/filtering_options.h"
#include "library/grid/table/custom_table_view.h"
#include "library/grid/view/grid_strings.h"

namespace kwv {

namespace {

constexpr int TextMargin = 2;

// An entry that is gone counts as a separator, which does nothing.
FilterValueKind KindOf(const TqvFilterValueList& list, int index) {
    return index >= 0 && index < int(list.Entries().size()) ? list.Entries()[std::size_t(index)].Kind
                                                            : FilterValueKind::Separator;
}

}  // namespace

// --- the list of an item's values

TqvGridFilterPopupListBox::TqvGridFilterPopupListBox(TComponent* owner, TqvGridFilterPopup& popup)
    : TqvGridPopupListBox(owner, popup) {}

TqvGridFilterPopup& TqvGridFilterPopupListBox::Popup() const {
    return static_cast<TqvGridFilterPopup&>(TqvGridPopupListBox::Popup());
}

void TqvGridFilterPopupListBox::InitListBox() {
    TqvGridPopupListBox::InitListBox();
    VertTextMargin = TextMargin;
    SetListStyle(ListStyle::VirtualOwnerDraw);
    SetOnData([this](TListBox&, int index, QString& text) { text = Popup().EntryTexts().value(index); });
    SetOnDataFind([this](TListBox&, const QString& beginning, int& found) {
        const QStringList& texts = Popup().EntryTexts();
        const auto first = std::ranges::find_if(
            texts, [&](const QString& text) { return text.startsWith(beginning, Qt::CaseInsensitive); });
        found = first == texts.end() ? -1 : int(first - texts.begin());
    });
}

int TqvGridFilterPopupListBox::CalculateTextWidth() const { return WidthOfWidest(Popup().EntryTexts()); }

bool TqvGridFilterPopupListBox::IsSeparator(int index) const {
    return KindOf(Popup().ValueList(), index) == FilterValueKind::Separator;
}

bool TqvGridFilterPopupListBox::ItemHasCheckBox(int index) const {
    return TqvGridPopupListBox::ItemHasCheckBox(index) && !IsSeparator(index);
}

bool TqvGridFilterPopupListBox::ItemIsCheckable(int index) const { return Popup().IsEntryCheckable(index); }

void TqvGridFilterPopupListBox::DrawItemContent(TCanvas& canvas, int index, const TRect& rect, ItemState state) {
    if (!IsSeparator(index))
        return TqvGridPopupListBox::DrawItemContent(canvas, index, rect, state);
    canvas.FillRect(rect);
    const int upper = (rect.Top + rect.Bottom - 3) / 2;
    for (const int y : {upper, upper + 2})
        canvas.FillRect({rect.Left, y, rect.Right, y + 1}, clBtnShadow);
}

// --- its popup

TqvGridFilterPopup::TqvGridFilterPopup(TComponent* owner, TqvCustomGridTableView& view)
    : TqvCustomGridPopup(owner, view), values_(view.ViewData().CreateFilterValueList()) {
    HorzPlacement = TqvPopupPlacement::End;
}

void TqvGridFilterPopup::Initialize() {
    TqvCustomGridPopup::Initialize();
    list_box_ = Create<TqvGridFilterPopupListBox>(this, *this);
    list_box_->OnAction = [this](TqvGridPopupListBox&, int index) { HandleAction(index); };
    apply_button_ = Create<TqvButton>(this);
    apply_button_->OnClick = [this](TPersistent&) { HandleApplyClick(); };
}

TqvCustomGridTableView& TqvGridFilterPopup::GridView() const {
    return static_cast<TqvCustomGridTableView&>(TqvCustomGridPopup::GridView());
}

bool TqvGridFilterPopup::HasItem() const { return GridView().IndexOfItem(Item.Get()) >= 0; }
bool TqvGridFilterPopup::IsMultiSelect() const { return Item && Item->CanFilterUsingChecks(); }

bool TqvGridFilterPopup::AppliesImmediately() const {
    return GridView().Filtering().ItemFilterPopup().ApplyMultiSelectChanges() ==
           TqvGridItemFilterPopupApplyChangesMode::Immediately;
}

bool TqvGridFilterPopup::IsEntryCheckable(int index) const {
    const FilterValueKind kind = KindOf(*values_, index);
    return kind == FilterValueKind::Blanks || kind == FilterValueKind::Value || kind == FilterValueKind::Dates;
}

// --- opening

void TqvGridFilterPopup::InitPopup() {
    const HourglassCursor hourglass;
    TqvCustomGridPopup::InitPopup();
    RefreshEntries();
    ArrangeApplyButton();
    SetModified(false);
}

void TqvGridFilterPopup::RefreshEntries() {
    if (HasItem())
        LoadEntries();
    list_box_->SetCount(int(texts_.size()));
    AdjustListBox();
    if (!HasItem())  // it doesn't open for an item that somebody has taken away who was asked about it
        throw EAbort();
    list_box_->SetCheckedIndexes(list_box_->MultiSelect() ? GetCheckedEntries() : TqvGridIndexes());
    list_box_->SetItemIndex(list_box_->CheckedIndexes().empty() ? GetCurrentEntryIndex() : -1);
}

void TqvGridFilterPopup::LoadEntries() { texts_ = Item->DataBinding().GetFilterValueTexts(*values_); }

void TqvGridFilterPopup::AdjustListBox() {
    const TqvGridItemFilterPopupOptions& options = GridView().Filtering().ItemFilterPopup();
    list_box_->MaxVisibleItemCount = options.MaxDropDownItemCount();
    list_box_->WidthLimit = options.DropDownWidth();
    list_box_->SetMultiSelect(IsMultiSelect());
    list_box_->AdjustSize();
}

TqvGridIndexes TqvGridFilterPopup::GetCheckedEntries() const {
    TqvGridIndexes indexes = Item->DataBinding().GetCheckedFilterEntries(*values_);
    std::erase_if(indexes, [this](int index) { return !IsEntryCheckable(index); });
    return indexes;
}

int TqvGridFilterPopup::GetCurrentEntryIndex() const {
    return values_->GetEntryIndexForCondition(Item->DataBinding().GetFilterCondition());
}

// The popup moves what is new on it inside its frame, so the button is placed as if there were none.
void TqvGridFilterPopup::ArrangeApplyButton() {
    apply_button_->SetParent(nullptr);
    if (!NeedsApplyButton())
        return;
    apply_button_->SetParent(this);
    apply_button_->SetCaption(GridString("sqvGridFilterApplyButtonCaption"));
    apply_button_->LookAndFeel().SetMaster(GridView().LookAndFeel());
    const TSize needed = apply_button_->GetOptimalSize();
    list_box_->SetWidth(std::max(list_box_->Width(), needed.Width));
    apply_button_->SetBounds(0, list_box_->Height(), list_box_->Width(), needed.Height);
}

void TqvGridFilterPopup::SetModified(bool value) {
    is_modified_ = value;
    UpdateApplyButton();
}

void TqvGridFilterPopup::UpdateApplyButton() { apply_button_->SetEnabled(is_modified_); }

// --- choosing

void TqvGridFilterPopup::HandleAction(int index) {
    if (!list_box_->CanCheckItem(index))
        return ApplyEntry(index);
    SetModified(true);
    if (AppliesImmediately())
        ApplyCheckedEntries(list_box_->CheckedIndexes());
}

void TqvGridFilterPopup::HandleApplyClick() {
    CloseUp();
    ApplyCheckedEntries(list_box_->CheckedIndexes());
    GridView().Filtering().AddFilterToMRUItems();
}

void TqvGridFilterPopup::ApplyCheckedEntries(const TqvGridIndexes& indexes) {
    if (HasItem())
        Item->DataBinding().ApplyFilterEntries(*values_, TqvGridIndexes(indexes));
}

void TqvGridFilterPopup::ApplyEntry(int index) {
    const FilterValueKind kind = KindOf(*values_, index);
    if (!HasItem() || kind == FilterValueKind::Separator)
        return;
    Item->DataBinding().ApplyFilterValue(*values_, index);
    if (kind != FilterValueKind::Custom && kind != FilterValueKind::User)
        GridView().Filtering().AddFilterToMRUItems();
}

// Of the filters that the ticks have made one after the other, only the last is remembered.
void TqvGridFilterPopup::NotifyClosed() {
    TqvCustomGridPopup::NotifyClosed();
    if (is_modified_ && AppliesImmediately())
        GridView().Filtering().AddFilterToMRUItems();
}

// --- the filters used last

TqvGridFilterMRUItemsPopup::TqvGridFilterMRUItemsPopup(TComponent* owner, TqvCustomGridTableView& view)
    : TqvCustomGridPopup(owner, view) {}

void TqvGridFilterMRUItemsPopup::Initialize() {
    TqvCustomGridPopup::Initialize();
    list_box_ = Create<TqvGridPopupListBox>(this, *this);
    list_box_->VertTextMargin = TextMargin;
    list_box_->OnAction = [this](TqvGridPopupListBox&, int index) { ApplyItem(index); };
}

TqvCustomGridTableView& TqvGridFilterMRUItemsPopup::GridView() const {
    return static_cast<TqvCustomGridTableView&>(TqvCustomGridPopup::GridView());
}

void TqvGridFilterMRUItemsPopup::InitPopup() {
    TqvCustomGridPopup::InitPopup();
    list_box_->MaxVisibleItemCount = GridView().FilterBox().MRUItemsListDropDownCount();
    LoadItems(list_box_->Items());
    list_box_->AdjustSize();
}

void TqvGridFilterMRUItemsPopup::LoadItems(TStringList& captions) {
    listed_ = GridView().Filtering().MRUItems().VisibleItems();
    const Updating update(captions);
    captions.Clear();
    for (const TqvGridFilterMRUItem& item : listed_)
        captions.Add(item.Caption());
}

void TqvGridFilterMRUItemsPopup::ApplyItem(int index) {
    CheckListIndex(index, int(listed_.size()));
    const TqvGridFilterMRUItem chosen = listed_[std::size_t(index)];
    chosen.ApplyTo(GridView().DataController().Filter());
    GridView().Filtering().AddFilterToMRUItems();
}

}  // namespace kwv
