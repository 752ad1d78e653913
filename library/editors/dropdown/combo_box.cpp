#include "library/editors/dropdown/combo_box.h"

#include "library/editors/dropdown/combo_box_list.h"
#include "library/editors/text/inner_text_edit.h"
#include "library/foundation/containers/container_published.h"

namespace kwv {

namespace {

class TqvCustomComboBoxInnerEdit : public TqvCustomInnerTextEdit {
public:
    explicit TqvCustomComboBoxInnerEdit(TComponent* owner) : TqvCustomInnerTextEdit(owner) {
        Style.ClickEvents = false;
    }
};

}  // namespace

const ClassInfo& TqvCustomComboBox::Info() {
    static const ClassInfo info("TqvCustomComboBox", &TqvCustomDropDownEdit::Info());
    return info;
}

// The text is read last: the items of a repository item aren't known yet when the index is.
const ClassInfo& TqvComboBox::Info() {
    static const ClassInfo info = DescribeContainer<TqvComboBox>("TqvComboBox", TqvCustomComboBox::Info())
                                      .Field("BeepOnEnter", &TqvComboBox::BeepOnEnter, true)
                                      .Property("ItemIndex", &TqvComboBox::ItemIndex, &TqvComboBox::SetItemIndex, -1)
                                      .Property("Text", &TqvComboBox::Text, &TqvComboBox::SetText)
                                      .Hide("EditValue");
    return info;
}

void TqvCustomComboBox::Initialize() {
    TqvCustomDropDownEdit::Initialize();
    TControl::Style.ClickEvents = false;
}

TCustomEdit* TqvCustomComboBox::CreateInnerEdit() { return &CreateInnerControl<TqvCustomComboBoxInnerEdit>(); }

bool TqvCustomComboBox::IsFreeTextInput() const {
    return TqvCustomDropDownEdit::IsFreeTextInput() &&
           ActiveProperties().DropDownListStyle() == TqvEditDropDownListStyle::EditList;
}

// --- the item follows the text

void TqvCustomComboBox::Activate(TqvEditDataSlot& edit_data) {
    TqvCustomDropDownEdit::Activate(edit_data);
    if (LookupData())
        LookupData()->TextChanged();
}

void TqvCustomComboBox::InnerEditChanged() {
    const Variant before = LookupKey();
    {
        const auto events = LockChangeEvents();
        const auto clicks = LockClick();
        TqvCustomDropDownEdit::InnerEditChanged();
    }
    const bool is_typed = Focused() && !IsSynchronizing() && !IsLookupChangingText();
    if (is_typed && LookupKey() != before && ActiveProperties().IncrementalSearch())
        DoItemTyped();
}

// --- the popup

bool TqvCustomComboBox::CanDropDown() const { return !LookupData() || !LookupData()->IsEmpty(); }

void TqvCustomComboBox::InitializePopupWindow() {
    TqvCustomDropDownEdit::InitializePopupWindow();
    PopupWindow().ViewInfo().SysPanelStyle = ActiveProperties().DropDownSizeable();
}

TSize TqvCustomComboBox::GetPopupWindowClientPreferredSize() {
    if (!LookupData())
        return {};
    const TqvCustomComboBoxProperties& properties = ActiveProperties();
    TSize limit = PopupWindow().GetMaxClientSize();
    if (!properties.DropDownSizeable() && !properties.DropDownAutoWidth()) {
        const TRect frame = PopupWindow().ViewInfo().GetBorderExtent();
        const int width = properties.DropDownWidth() > 0 ? properties.DropDownWidth() : GetPopupWindowRect().Width();
        limit.Width = std::min(limit.Width, width - frame.Left - frame.Right);
    }
    return LookupData()->GetVisualAreaPreferredSize(limit.Height, limit.Width);
}

void TqvCustomComboBox::PopupWindowShowed() {
    if (auto* const list =
            LookupData() ? dynamic_cast<TqvCustomComboBoxListBox*>(LookupData()->GetListControl()) : nullptr)
        list->SkipListMouseMove();
    TqvCustomDropDownEdit::PopupWindowShowed();
}

// --- items that the application draws. Like all events of properties, these fire for its own and then for the item's.

void TqvCustomComboBox::DoDrawItem(TCanvas& canvas, int index, const TRect& rect, ComboItemState state) {
    Properties().OnDrawItem(this, canvas, index, rect, state);
    if (RepositoryItem())
        ActiveProperties().OnDrawItem(this, canvas, index, rect, state);
}

void TqvCustomComboBox::DoMeasureItem(int index, TCanvas& canvas, int& height) {
    Properties().OnMeasureItem(*this, index, canvas, height);
    if (RepositoryItem())
        ActiveProperties().OnMeasureItem(*this, index, canvas, height);
}

// --- mouse

void TqvCustomComboBox::DblClick() {
    const bool is_on_button = GetButtonIndexAt(ScreenToClient(Desk::Get().Pointer())) >= 0;
    if (is_on_button) {
        const auto clicks = LockClick();
        return TqvCustomDropDownEdit::DblClick();
    }
    TqvCustomDropDownEdit::DblClick();
    const bool has_items = LookupData() && !LookupData()->IsEmpty();
    if (ActiveProperties().Revertable && has_items && !HasShownPopupWindow() && !IsReleased() && DoEditing())
        NavigateLookupItems(LookupDirection::Next, LookupWrap::Yes);
}

// The press that has opened the list goes on in it, so that its release chooses.
void TqvCustomComboBox::MouseMove(ShiftState shift, int x, int y) {
    TqvCustomDropDownEdit::MouseMove(shift, x, y);
    if (MouseCapture() && HasShownPopupWindow() && LookupData() &&
        LookupData()->IsMouseOverList(ClientToScreen({x, y})))
        Desk::Get().ReplayPress(*LookupData()->GetListControl());
}

}  // namespace kwv
