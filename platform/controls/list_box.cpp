// The items of a list box, and which of them are selected.
#include "platform/controls/list_box.h"

#include "platform/controls/published.h"
#include "platform/windows/post_call.h"

namespace kwv {

ListItems::ListItems(TListBox& list) : list_(list) { WhenDuplicate = Duplicates::Accept; }

int ListItems::Add(const QString& text, TPersistent* object) {
    const int count = Count();
    const int index = TStringList::Add(text, object);
    if (Count() > count)  // a sorted list may have ignored a text that it has already
        list_.ItemInserted(index);
    return index;
}

void ListItems::Insert(int index, const QString& text, TPersistent* object) {
    TStringList::Insert(index, text, object);
    list_.ItemInserted(index);
}

void ListItems::Put(int index, const QString& text) {
    TStringList::Put(index, text);
    list_.MeasureItems();
}

void ListItems::Delete(int index) {
    TStringList::Delete(index);
    list_.ItemDeleted(index);
}

void ListItems::Clear() {
    TStringList::Clear();
    if (!list_.IsVirtual())
        list_.SetCount(0);
}

void ListItems::Sort() {
    TStringList::Sort();
    list_.MeasureItems();
}

void ListItems::BeginUpdate() {
    TStringList::BeginUpdate();
    if (updating_++ == 0)
        list_.Perform(WM_SETREDRAW, false);
}

void ListItems::EndUpdate() {
    TStringList::EndUpdate();
    if (updating_ == 0 || --updating_ > 0)
        return;
    list_.LayoutChanged();
    list_.Perform(WM_SETREDRAW, true);
}

const ClassInfo& TListBox::Info() {
    static const ClassInfo info =
        DescribeControl<TListBox>("TListBox", TInnerControl::Info())
            .Hide("Caption")
            .Field("AutoComplete", &TListBox::AutoComplete, true)
            .Property("Columns", &TListBox::Columns, &TListBox::SetColumns, 0)
            .Field("ExtendedSelect", &TListBox::ExtendedSelect, true)
            .Property("ItemHeight", &TListBox::ItemHeight, &TListBox::SetItemHeight)
            .Object("Items", &TListBox::Items)
            .Property("MultiSelect", &TListBox::MultiSelect, &TListBox::SetMultiSelect, false)
            .Property("ScrollWidth", &TListBox::ScrollWidth, &TListBox::SetScrollWidth, 0)
            .Property("Style", &TListBox::ListStyle, &TListBox::SetListStyle, ListStyle::Standard)
            .Property("TabStop", &TListBox::TabStop, &TListBox::SetTabStop, true)
            .Property("TabWidth", &TListBox::TabWidth, &TListBox::SetTabWidth, 0)
            .Event("OnData", &TListBox::OnData)
            .Event("OnDataFind", &TListBox::OnDataFind)
            .Event("OnDataObject", &TListBox::OnDataObject)
            .Event("OnDrawItem", &TListBox::OnDrawItem)
            .Event("OnMeasureItem", &TListBox::OnMeasureItem);
    return info;
}

TListBox::TListBox(TComponent* owner) : TInnerControl(owner) {
    Style.ClickEvents = false;  // every selection is a click, whatever made it
    SetColor(clWindow);
    SetTabStop(true);
    SetBounds(0, 0, 121, 97);
    OnData.SetOwner(*this);
    OnDrawItem.SetOwner(*this);
    OnMeasureItem.SetOwner(*this);
}

// The handler is first called when the program has come to rest, so that setting it never throws.
void TListBox::HandlerChanged() { PostCall(*this, &TListBox::MeasureItems); }

// --- items

void TListBox::SetListStyle(kwv::ListStyle value) {
    const bool was_virtual = IsVirtual();
    if (std::exchange(list_style_, value) == value)
        return;
    if (IsVirtual() != was_virtual)
        SetCount(IsVirtual() ? 0 : items_.Count());
    MeasureItems();
}

void TListBox::SetCount(int value) {
    if (multi_select_)
        entries_.clear();  // and with them what was selected
    entries_.resize(std::size_t(std::max(value, 0)));
    current_ = anchor_ = -1;
    top_ = 0;
    MeasureItems();
}

// What is in view stays when others come or go above it. At the very top one sees what comes.
void TListBox::ItemInserted(int index) {
    if (IsVirtual())
        return;
    if (index <= top_ && top_ > 0 && columns_ == 0)
        ++top_;
    entries_.insert(entries_.begin() + index, Entry{});
    if (index <= current_)
        ++current_;
    if (index <= anchor_)
        ++anchor_;
    if (MeasureEntry(index))
        LayoutChanged();
}

void TListBox::ItemDeleted(int index) {
    if (IsVirtual())
        return;
    entries_.erase(entries_.begin() + index);
    if (index < top_ && columns_ == 0)
        --top_;
    for (int* const place : {&current_, &anchor_})
        *place = *place == index ? -1 : *place > index ? *place - 1 : *place;
    LayoutChanged();
}

QString TListBox::ItemText(int index) const {
    if (!IsVirtual())
        return items_.Get(index);
    QString text;
    OnData(const_cast<TListBox&>(*this), index, text);
    return text;
}

TPersistent* TListBox::ItemObject(int index) const {
    if (!IsVirtual())
        return items_.GetObject(index);
    TPersistent* object = nullptr;
    OnDataObject(const_cast<TListBox&>(*this), index, object);
    return object;
}

int TListBox::FindItem(const QString& beginning, int behind) const {
    if (IsVirtual()) {
        int found = -1;
        OnDataFind(const_cast<TListBox&>(*this), beginning, found);
        return found;
    }
    for (int step = 1; step <= Count(); ++step) {
        const int index = (behind + step) % Count();
        if (items_.Get(index).startsWith(beginning, Qt::CaseInsensitive))
            return index;
    }
    return -1;
}

// --- selection

void TListBox::SetItemIndex(int value) {
    if (value < -1 || value >= Count())
        return;
    current_ = value;
    if (value >= 0)
        ShowItem(value);
    Invalidate();
}

void TListBox::SetMultiSelect(bool value) {
    multi_select_ = value;
    ClearSelection();
}

bool TListBox::Selected(int index) const {
    return multi_select_ ? entries_[std::size_t(index)].Selected : index == current_;
}

void TListBox::SelectRange(int first, int last, bool select) {
    if (!multi_select_)
        return SetItemIndex(last);
    for (int index = std::max(std::min(first, last), 0); index <= std::min(std::max(first, last), Count() - 1); ++index)
        entries_[std::size_t(index)].Selected = select;
    Invalidate();
}

void TListBox::ClearSelection() {
    if (multi_select_)
        SelectRange(0, Count() - 1, false);
    else
        SetItemIndex(-1);
}

// --- messages, as containers pass them on

void TListBox::Dispatch(TMessage& message) {
    if (message.Msg == CN_COMMAND && message.WParam == LBN_SELCHANGE)
        return Click();
    TInnerControl::Dispatch(message);
    if (message.Msg == CM_FONTCHANGED)
        MeasureItems();
    else if (message.Msg == WM_SIZE || message.Msg == WM_NCCALCSIZE)
        LayoutChanged();
}

void TListBox::DefaultHandler(TMessage& message) {
    if (message.Msg >= LB_FIRST && message.Msg <= LB_LAST) {
        message.Result = HandleList(message);
        return;
    }
    switch (message.Msg) {
        case WM_SETFOCUS:
        case WM_KILLFOCUS: looks_focused_ = message.Msg == WM_SETFOCUS; return Invalidate();
        case WM_LBUTTONDOWN:
        case WM_LBUTTONDBLCLK:
        case WM_MOUSEMOVE:
        case WM_LBUTTONUP:
        case WM_CANCELMODE: return HandleMouse(message);
        case WM_KEYDOWN: return HandleKeyDown(message);
        case WM_CHAR: return HandleCharacter(message);
        default: return TInnerControl::DefaultHandler(message);
    }
}

std::int64_t TListBox::HandleList(const TMessage& message) {
    const int index = int(message.WParam);
    switch (message.Msg) {
        case LB_ADDSTRING: return items_.Add(*message.Text);
        case LB_INSERTSTRING: items_.Insert(index, *message.Text); return index;
        case LB_DELETESTRING: items_.Delete(index); return Count();
        case LB_RESETCONTENT: items_.Clear(); return 0;
        case LB_SETCURSEL:
        case LB_SETCARETINDEX: SetItemIndex(index); return current_;
        case LB_SETTOPINDEX: SetTopIndex(index); return top_;
        case LB_FINDSTRING: return FindItem(*message.Text, index);
        case LB_SELITEMRANGE: SelectRange(index, int(message.LParam)); return 0;
        case LB_SETITEMHEIGHT: SetItemHeight(int(message.LParam)); return 0;
        case LB_SETHORIZONTALEXTENT: SetScrollWidth(index); return 0;
        default: return 0;
    }
}

}  // namespace kwv
