// Where the items of a list box stand, how they scroll and what they look like.
#include "platform/controls/list_box.h"
#include "platform/drawing/text.h"

namespace kwv {

int TListBox::ItemHeight() const {
    const bool is_drawn_here = list_style_ == kwv::ListStyle::Standard || list_style_ == kwv::ListStyle::Virtual;
    return is_drawn_here ? FontHeight(Font()) : item_height_;
}

void TListBox::SetItemHeight(int value) {
    item_height_ = std::max(value, 1);
    MeasureItems();
}

void TListBox::SetColumns(int value) {
    columns_ = std::max(value, 0);
    LayoutChanged();
}

void TListBox::SetScrollWidth(int value) {
    scroll_width_ = std::clamp(value, 0, 1 << 28);  // sums of places have to stay within their type
    LayoutChanged();
}

void TListBox::SetTabWidth(int value) {
    tab_width_ = std::clamp(value, 0, 0x7FFF);
    Invalidate();
}

int TListBox::TabWidthInPixels() const {
    return tab_width_ > 0 ? std::max(1, tab_width_ * AverageCharWidth(Font()) / 4) : 0;
}

void TListBox::MeasureItem(int index, int& height) {
    height = item_height_;
    OnMeasureItem(*this, index, height);
}

bool TListBox::MeasureEntry(int index) {
    if (list_style_ != kwv::ListStyle::OwnerDrawVariable)
        return true;
    int height = 0;
    MeasureItem(index, height);
    if (index < Count())  // the handler may have taken items away
        entries_[std::size_t(index)].Height = std::max(height, 1);
    return !IsReleased();
}

void TListBox::MeasureItems() {
    for (int index = 0; index < Count() && list_style_ == kwv::ListStyle::OwnerDrawVariable; ++index)
        if (!MeasureEntry(index))
            return;
    LayoutChanged();
}

int TListBox::HeightOf(int index) const {
    return list_style_ == kwv::ListStyle::OwnerDrawVariable ? entries_[std::size_t(index)].Height : ItemHeight();
}

// An update of the items lays them out once, at its end.
void TListBox::LayoutChanged() {
    if (items_.IsUpdating()) {
        top_ = std::clamp(top_, 0, std::max(Count() - 1, 0));
        return;
    }
    UpdateStrips();
    left_ = std::clamp(left_, 0, std::max(0, scroll_width_ - ClientRect().Width()));
    SetTopIndex(top_);
    Invalidate();
}

// --- places

TRect TListBox::ItemRect(int index) const {
    const TRect client = ClientRect();
    if (columns_ > 0) {
        const int rows = RowsInColumn(), width = client.Width() / columns_, height = ItemHeight();
        const int column = (index - top_ - (index < top_ ? rows - 1 : 0)) / rows;
        const int x = column * width, y = (index - top_ - column * rows) * height;
        return RectFromBounds(x, y, width, height);
    }
    const int height = index >= 0 && index < Count() ? HeightOf(index) : ItemHeight();
    const int y = DistanceToTop(index);
    return {-left_, y, std::max(client.Right, scroll_width_ - left_), y + height};
}

int TListBox::DistanceToTop(int index) const {
    if (list_style_ != kwv::ListStyle::OwnerDrawVariable)
        return (index - top_) * ItemHeight();
    int distance = 0;
    for (int above = top_; above < std::min(index, Count()); ++above)
        distance += HeightOf(above);
    for (int above = std::max(index, 0); above < top_; ++above)
        distance -= HeightOf(above);
    return distance;
}

int TListBox::ItemAtPos(TPoint at, bool existing) const {
    const TRect client = ClientRect();
    if (!client.Contains(at))
        return -1;
    for (int index = top_; index < Count(); ++index) {
        const TRect rect = ItemRect(index);
        if (rect.Contains(at))
            return index;
        if (rect.Left >= client.Right || rect.Top >= client.Bottom)
            break;
    }
    return existing ? -1 : Count();
}

// --- scrolling

// The first item of the page on which this one is the last.
int TListBox::FirstOnPageWith(int last) const {
    if (columns_ > 0) {
        const int rows = RowsInColumn();
        return std::max(0, last / rows - columns_ + 1) * rows;
    }
    int first = last;
    for (int room = ClientRect().Height() - HeightOf(last); first > 0 && room >= HeightOf(first - 1); --first)
        room -= HeightOf(first - 1);
    return first;
}

void TListBox::SetTopIndex(int value) {
    value = std::clamp(value, 0, LastTop());
    if (columns_ > 0)
        value -= value % RowsInColumn();
    if (std::exchange(top_, value) == value)
        return;
    Invalidate();
    CheckStrips();
}

void TListBox::ShowItem(int index) { SetTopIndex(std::clamp(top_, std::min(FirstOnPageWith(index), index), index)); }

bool TListBox::NeedsStrip(ScrollBarKind kind) const {
    if (kind == ScrollBarKind::Vertical)
        return columns_ == 0 && LastTop() > 0;
    return columns_ > 0 ? LastTop() > 0 : scroll_width_ > ClientRect().Width();
}

ScrollValues TListBox::Scrolled(ScrollBarKind kind) const {
    if (kind == ScrollBarKind::Vertical)
        return columns_ > 0 ? ScrollValues{} : ScrollValues{0, std::max(Count() - 1, 0), Count() - LastTop(), top_};
    if (columns_ == 0)
        return {0, std::max(scroll_width_ - 1, 0), ClientRect().Width(), left_};
    const int rows = RowsInColumn();
    return {0, std::max((Count() - 1) / rows, 0), columns_, top_ / rows};
}

void TListBox::ScrollTo(ScrollBarKind kind, int position) {
    if (kind == ScrollBarKind::Vertical)
        return SetTopIndex(position);
    if (columns_ > 0)
        return SetTopIndex(position * RowsInColumn());
    left_ = std::clamp(position, 0, std::max(0, scroll_width_ - ClientRect().Width()));
    Invalidate();
    CheckStrips();
}

int TListBox::ScrollStep(ScrollBarKind kind) const {
    return kind == ScrollBarKind::Vertical || columns_ > 0 ? 1 : AverageCharWidth(Font());
}

// --- painting

void TListBox::Paint(TCanvas& canvas) {
    const TRect client = ClientRect();
    const int focused = Focused() ? FocusedIndex() : current_;  // a list may only look as if it had the focus
    if (Count() == 0 && looks_focused_)
        return PaintItem(canvas, -1, ItemRect(0), {.Focused = true});
    for (int index = top_; index < Count(); ++index) {
        const TRect rect = ItemRect(index);
        if (rect.Left >= client.Right || rect.Top >= client.Bottom)
            return;
        if (canvas.IsVisible(rect))
            PaintItem(canvas, index, rect, {Selected(index), looks_focused_ && index == focused, !Enabled()});
    }
}

void TListBox::PaintItem(TCanvas& canvas, int index, const TRect& rect, ItemState state) {
    const SavedState saved(canvas);
    const bool is_marked = state.Selected && index >= 0;
    canvas.Font = Font();
    canvas.Brush.Color = is_marked ? clHighlight : Color();
    if (is_marked)
        canvas.Font.Color = clHighlightText;
    else if (state.Disabled)
        canvas.Font.Color = clGrayText;
    if (index < 0)
        canvas.FillRect(rect);
    else
        DrawItem(canvas, index, rect, state);
    if (state.Focused && NeedsFocusRect())
        canvas.DrawFocusRect(rect);
}

void TListBox::DrawItem(TCanvas& canvas, int index, const TRect& rect, ItemState state) {
    constexpr int indent = 2;
    if (OnDrawItem)
        return OnDrawItem(*this, canvas, index, rect, state);
    canvas.FillRect(rect);
    const QString text = ItemText(index);
    const int tabs = TabWidthInPixels();
    int x = rect.Left + indent;
    if (UseRightToLeftAlignment())
        x = rect.Right - indent - (tabs > 0 ? TabbedRunWidth(canvas.Font, text, 0, tabs) : RunWidth(canvas.Font, text));
    if (tabs > 0)
        DrawTabbedRun(canvas, x, rect.Top, text, x, tabs);
    else
        DrawRun(canvas, x, rect.Top, text);
}

}  // namespace kwv
