#include "library/grid/view/popup_list_box.h"

#include "library/base/geometry.h"
#include "library/foundation/drawing/canvas_text.h"
#include "library/foundation/look/painter.h"
#include "library/grid/view/grid_popup.h"
#include "library/grid/view/grid_view.h"
#include "library/grid/view/list_style.h"
#include "platform/drawing/text.h"
#include "platform/windows/desk.h"

#include <queue>

namespace kwv {

// On both sides of a check box together.
constexpr int CheckMargins = 4;

TqvGridPopupListBox::TqvGridPopupListBox(TComponent* owner, TqvCustomGridPopup& popup)
    : TqvListBox(owner), popup_(popup) {}

void TqvGridPopupListBox::Initialize() {
    TqvListBox::Initialize();
    InitListBox();
    SetParent(&popup_);
}

void TqvGridPopupListBox::InitListBox() {
    StyleAsPartOfView(*this, GridView());
    SetListStyle(ListStyle::OwnerDrawFixed);
}

TqvCustomGridView& TqvGridPopupListBox::GridView() const { return popup_.GridView(); }

const TqvCustomLookAndFeelPainter& TqvGridPopupListBox::LookAndFeelPainter() const {
    return GridView().LookAndFeelPainter();
}

// --- size

int TqvGridPopupListBox::GetCheckAreaWidth() const {
    return LookAndFeelPainter().CheckBoxExtent().Width + CheckMargins;
}

int TqvGridPopupListBox::GetCheckAreaHeight() const {
    return LookAndFeelPainter().CheckBoxExtent().Height + CheckMargins;
}

int TqvGridPopupListBox::CalculateItemHeight() const {
    const int for_text = FontHeight(Font()) + 2 * VertTextMargin;
    return multi_select_ ? std::max(for_text, GetCheckAreaHeight()) : for_text;
}

int TqvGridPopupListBox::GetVisibleItemCount() const {
    const int room = Desk::Get().WorkArea(popup_.GetOwnerScreenBounds().TopLeft()).Height();
    const int fitting = std::max((room - popup_.GetVertBordersSize()) / std::max(ItemHeight(), 1), 1);
    return std::min({Count(), fitting, MaxVisibleItemCount > 0 ? MaxVisibleItemCount : Count()});
}

int TqvGridPopupListBox::WidthOfWidest(const QStringList& texts) const {
    constexpr std::size_t MostMeasured = 2000;
    const auto is_longer = [](const QString* a, const QString* b) { return a->size() > b->size(); };
    std::priority_queue<const QString*, std::vector<const QString*>, decltype(is_longer)> longest;  // shortest on top
    for (const QString& text : texts) {
        if (longest.size() == MostMeasured && is_longer(&text, longest.top()))
            longest.pop();
        if (longest.size() < MostMeasured)
            longest.push(&text);
    }
    int width = 0;
    for (; !longest.empty(); longest.pop())
        width = std::max(width, RunWidth(Font(), *longest.top()));
    return width;
}

int TqvGridPopupListBox::CalculateTextWidth() const {
    QStringList texts;
    for (int index = 0; index < Count(); ++index)
        texts += InnerListBox().ItemText(index);
    return WidthOfWidest(texts);
}

void TqvGridPopupListBox::AdjustSize() {
    SetItemHeight(CalculateItemHeight());
    const int rows = GetVisibleItemCount();
    int width = CalculateTextWidth() + LeftTextOffset + RightTextOffset;
    if (multi_select_)
        width += GetCheckAreaWidth();
    if (WidthLimit > 0)
        width = std::min(width, WidthLimit);
    if (rows < Count())
        width += Desk::Get().Metrics.ScrollBarWidth;
    const int room = Desk::Get().WorkArea(popup_.GetOwnerScreenBounds().TopLeft()).Width();
    width = std::min(std::max(width, popup_.GetMinWidth()), room - popup_.GetHorzBordersSize());
    SetBounds(Left(), Top(), width, rows * ItemHeight());
}

// --- check boxes

void TqvGridPopupListBox::SetMultiSelect(bool value) {
    if (std::exchange(multi_select_, value) != value)
        SetCheckedIndexes({});
}

bool TqvGridPopupListBox::IsChecked(int index) const { return std::ranges::count(checked_, index) > 0; }

void TqvGridPopupListBox::SetChecked(int index, bool value) {
    if (IsChecked(index) == value)
        return;
    if (value)
        checked_.push_back(index);
    else
        std::erase(checked_, index);
    InvalidateItem(index);
}

void TqvGridPopupListBox::SetCheckedIndexes(TqvGridIndexes indexes) {
    checked_ = std::move(indexes);
    InnerListBox().Invalidate();
}

void TqvGridPopupListBox::SetPressedIndex(int index) {
    if (pressed_ == index)
        return;
    InvalidateItem(std::exchange(pressed_, index));
    InvalidateItem(pressed_);
}

void TqvGridPopupListBox::InvalidateItem(int index) {
    if (index >= 0 && index < Count())
        InnerListBox().InvalidateRect(InnerListBox().ItemRect(index));
}

// --- painting. The inner list draws the focus rectangle.

bool TqvGridPopupListBox::DoDrawItem(TCanvas& canvas, int index, const TRect& rect, ItemState state) {
    TRect content = rect;
    if (ItemHasCheckBox(index))
        content.Left += GetCheckAreaWidth();
    if (CanCheckItem(index) && IsChecked(index)) {
        canvas.Brush.Color = LookAndFeelPainter().Color(PainterColor::Selection);
        canvas.Font.Color = LookAndFeelPainter().Color(PainterColor::SelectionText);
    }
    DrawItemContent(canvas, index, content, state);

    const TRect check_area{rect.Left, rect.Top, content.Left, rect.Bottom};
    canvas.FillRect(check_area, InnerListBox().Color());
    if (CanCheckItem(index))
        DrawCheck(canvas, index, check_area, state);
    return true;
}

void TqvGridPopupListBox::DrawItemContent(TCanvas& canvas, int index, const TRect& rect, ItemState) {
    canvas.FillRect(rect);
    DrawText(canvas, InnerListBox().ItemText(index), {rect.Left + LeftTextOffset, rect.Top, rect.Right, rect.Bottom},
             CanvasTextFlag::Left | CanvasTextFlag::CenterVert | CanvasTextFlag::SingleLine);
}

void TqvGridPopupListBox::DrawCheck(TCanvas& canvas, int index, const TRect& rect, ItemState state) {
    TqvButtonState look = TqvButtonState::Normal;
    if (state.Selected && state.Focused)
        look = index == pressed_ ? TqvButtonState::Pressed : TqvButtonState::Hot;
    const TSize size = LookAndFeelPainter().CheckBoxExtent();
    const TRect box = CenterRectInRect(rect, size);
    LookAndFeelPainter().DrawCheckBoxByFlag(canvas, box, look, IsChecked(index));
}

// --- input

void TqvGridPopupListBox::DoAction(int index) {
    if (index < 0)
        return;
    if (CanCheckItem(index))
        ToggleCheck(index);
    else
        popup_.CloseUp();
    OnAction(*this, index);
}

void TqvGridPopupListBox::KeyDown(int& key, ShiftState shift) {
    TqvListBox::KeyDown(key, shift);
    if (key == VK_RETURN || key == VK_SPACE) {
        key = 0;
        DoAction(ItemIndex());
    } else if (key == VK_ESCAPE) {
        key = 0;
        popup_.CloseUp();
    }
}

// Space has acted already, and doesn't begin a search.
void TqvGridPopupListBox::KeyPress(QChar& key) {
    TqvListBox::KeyPress(key);
    if (key == u' ')
        key = {};
}

void TqvGridPopupListBox::MouseDown(MouseButton button, ShiftState shift, int x, int y) {
    SetPressedIndex(ItemAtPos({x, y}, true));
    TqvListBox::MouseDown(button, shift, x, y);
}

void TqvGridPopupListBox::MouseMove(ShiftState shift, int x, int y) {
    SetItemIndex(ItemAtPos({x, y}, true));
    if (ItemIndex() != pressed_)
        SetPressedIndex(-1);
    TqvListBox::MouseMove(shift, x, y);
}

// The press that has opened the popup may end on an entry. That chooses it, but ticks nothing.
void TqvGridPopupListBox::MouseUp(MouseButton button, ShiftState shift, int x, int y) {
    TqvListBox::MouseUp(button, shift, x, y);
    const int index = ItemAtPos({x, y}, true);
    const bool acts = !CanCheckItem(index) || index == pressed_;
    SetPressedIndex(-1);
    if (acts)
        DoAction(index);
}

void TqvGridPopupListBox::MouseLeave(TControl* child) {
    TqvListBox::MouseLeave(child);
    SetItemIndex(-1);
    SetPressedIndex(-1);
}

}  // namespace kwv
