#include "library/editors/text/lookup_list.h"

#include "library/editors/text/lookup_data.h"
#include "library/editors/text/text_edit.h"
#include "platform/base/change_lock.h"
#include "platform/drawing/text.h"
#include "platform/objects/class_info.h"

namespace kwv {

const ClassInfo& TqvCustomEditListBox::Info() {
    static const ClassInfo info = Describe<TqvCustomEditListBox>("TqvCustomEditListBox", TqvCustomInnerListBox::Info());
    return info;
}

TqvCustomEditListBox::TqvCustomEditListBox(TComponent* owner) : TqvCustomInnerListBox(owner) {
    AutoComplete = false;  // it is the editor that searches
    SetListStyle(kwv::ListStyle::OwnerDrawFixed);
}

TqvCustomTextEdit* TqvCustomEditListBox::Edit() const { return edit_.Get(); }
void TqvCustomEditListBox::SetEdit(TqvCustomTextEdit* value) { edit_ = value; }

// --- items

void TqvCustomEditListBox::SetItemCount(int value) {
    if (Count() == value)
        return;
    const Updating update(Items());
    while (Count() < value)
        Items().Add({});
    while (Count() > std::max(value, 0))
        Items().Delete(Count() - 1);
}

QString TqvCustomEditListBox::GetItemText(int index) {
    const TqvCustomTextEditLookupData* const data = edit_ ? edit_->LookupData() : nullptr;
    return data ? data->ComposeDisplayText(index) : Items().Get(index);
}

int TqvCustomEditListBox::GetItemHeight(int) { return FontHeight(Font()); }
int TqvCustomEditListBox::GetItemWidth(int index) { return RunWidth(Font(), GetItemText(index)); }
int TqvCustomEditListBox::GetHeightForRows(int row_count) { return row_count * GetItemHeight(-1); }
void TqvCustomEditListBox::RecreateWindow() { SetItemHeight(GetItemHeight(-1)); }
void TqvCustomEditListBox::MeasureItem(int, int& height) { height = GetItemHeight(-1); }

// --- the highlight

void TqvCustomEditListBox::SetItemIndex(int value) {
    TqvCustomInnerListBox::SetItemIndex(value);
    ItemIndexChanged();
}

void TqvCustomEditListBox::DoClick() {
    TqvCustomInnerListBox::DoClick();
    ItemIndexChanged();
}

void TqvCustomEditListBox::ItemIndexChanged() {
    SyncOwnScrollBars();
    OnItemIndexChanged(*this);
}

void TqvCustomEditListBox::MouseMove(ShiftState shift, int x, int y) {
    TqvCustomInnerListBox::MouseMove(shift, x, y);
    const int index = ItemAtPos({x, y}, false);
    if (HotTrack && !MouseCapture() && index != ItemIndex())
        SetItemIndex(index);
}

void TqvCustomEditListBox::Dispatch(TMessage& message) {
    TqvCustomInnerListBox::Dispatch(message);
    if (message.Msg == CM_SHOWINGCHANGED) {
        TMessage look_focused{.Msg = WM_SETFOCUS};
        TListBox::DefaultHandler(look_focused);
    }
}

// --- painting

bool TqvCustomEditListBox::NeedsFocusRect() const {
    return edit_ && !HasCaret(edit_->ActiveProperties().GetEditingStyle());
}

void TqvCustomEditListBox::DrawItem(TCanvas& canvas, int index, const TRect& rect, ItemState state) {
    constexpr int indent = 2;
    if (DoDrawItem(canvas, index, rect, state))
        return;
    canvas.FillRect(rect);
    if (index < 0 || index >= Count())
        return;
    TextFormats format = TextFormat::SingleLine | TextFormat::VCenter | TextFormat::NoPrefix;
    TRect place = rect;
    if (UseRightToLeftReading()) {
        format |= TextFormat::RtlReading | TextFormat::Right;
        place.Right -= indent;
    } else {
        place.Left += indent;
    }
    DrawText(canvas, GetItemText(index), place, format);
}

}  // namespace kwv
