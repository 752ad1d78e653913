#include "library/editors/list_box/list_container.h"

#include "library/base/geometry.h"
#include "library/editors/list_box/integral_height.h"
#include "library/foundation/controls/input.h"
#include "platform/windows/desk.h"

namespace kwv {

// --- Its parts

void TqvCustomListContainer::Initialize() {
    TqvCustomEditContainer::Initialize();
    binding_ = CreateDataBinding();
    binding_->OnDataChange = [this] { DataChange(); };
    binding_->OnStateChange = [this] { RefreshState(); };
    binding_->OnUpdateData = [this] { UpdateData(); };
}

std::unique_ptr<TqvCustomDataBinding> TqvCustomListContainer::CreateDataBinding() {
    return std::make_unique<TqvDataBinding>(this, this);
}

void TqvCustomListContainer::UseInnerList(TqvCustomInnerListBox& list) {
    list_ = &list;
    list.LookAndFeel().SetMaster(&Style().LookAndFeel());
    binding_->SetInnerControl(&list);
    SetBounds(0, 0, 121, 97);
}

void TqvCustomListContainer::WndProc(TMessage& message) {
    if (list_ && message.Msg >= LB_FIRST && message.Msg <= LB_LAST)
        list_->Perform(message);
    else
        TqvCustomEditContainer::WndProc(message);
}

// --- Places and sizes

int TqvCustomListContainer::ItemAtPos(TPoint at, bool existing) const {
    return list_->ItemAtPos(at - list_->BoundsRect().TopLeft(), existing);
}

TRect TqvCustomListContainer::ItemRect(int index) const {
    return list_->ItemRect(index).MovedBy(list_->Left(), list_->Top());
}

void TqvCustomListContainer::SetScrollWidth(int value) {
    list_->SetScrollWidth(value);
    AlignInnerControl();
}

void TqvCustomListContainer::SetIntegralHeight(bool value) {
    if (std::exchange(integral_height_, value) != value)
        AlignInnerControl();
}

// The height itself while it doesn't snap.
int TqvCustomListContainer::SnappedHeight(int width, int height) {
    const bool is_stretched = Align() == Align::Left || Align() == Align::Right || Align() == Align::Client;
    if (!integral_height_ || is_stretched || Is(ComponentState::Loading))
        return height;
    const SystemMetrics& metrics = Desk::Get().Metrics;
    return IntegralListHeight({.Width = width,
                               .BorderExtent = GetBorderExtent(),
                               .ScrollBars = {metrics.ScrollBarWidth, metrics.ScrollBarHeight},
                               .ScrollWidth = ScrollWidth(),
                               .Count = list_->Count(),
                               .RowHeight = [this](int index) { return GetListRowHeight(index); }},
                              height);
}

bool TqvCustomListContainer::CanResize(int& width, int& height) {
    if (!TqvCustomEditContainer::CanResize(width, height))
        return false;
    height = SnappedHeight(width, height);
    return true;
}

void TqvCustomListContainer::Resize() {
    if (!HandleAllocated())
        AlignInnerControl();
    TqvCustomEditContainer::Resize();
}

// Its parent may have given it any height until now.
void TqvCustomListContainer::RequestAlign() {
    TqvCustomEditContainer::RequestAlign();
    if (list_ && SnappedHeight(Width(), Height()) != Height())
        AlignInnerControl();
}

void TqvCustomListContainer::AlignInnerControl() {
    if (!list_)
        return;
    if (const int height = SnappedHeight(Width(), Height()); height != Height())
        SetHeight(height);
    // There is no layout before there is a window, and a list without a height would scroll to each item chosen.
    if (!HandleAllocated())
        return list_->SetBounds(RectInsideMargins(ClientRect(), GetBorderExtent()));
    const TRect before = list_->BoundsRect();
    TqvCustomEditContainer::AlignInnerControl();
    if (list_->BoundsRect() != before)  // A move that still waits would name another item now.
        Desk::Get().RemovePending(*list_, WM_MOUSEMOVE);
}

// --- What the binding allows

void TqvCustomListContainer::KeyDown(int& key, ShiftState shift) {
    TqvCustomEditContainer::KeyDown(key, shift);
    const bool moves_selection = key >= VK_PRIOR && key <= VK_DOWN;
    if (moves_selection && !MayChoose())
        key = 0;
}

void TqvCustomListContainer::KeyPress(QChar& key) {
    TqvCustomEditContainer::KeyPress(key);
    if (key.unicode() == VK_ESCAPE)
        binding_->RefreshDisplay();
    else if (IsPrintableOrBackspace(key) && !MayChoose())  // Both search for an item.
        key = {};
}

bool TqvCustomListContainer::ExecuteAction(TAction& action) {
    return TqvCustomEditContainer::ExecuteAction(action) || binding_->ExecuteAction(action);
}

bool TqvCustomListContainer::UpdateAction(TAction& action) {
    return TqvCustomEditContainer::UpdateAction(action) || binding_->UpdateAction(action);
}

void TqvCustomListContainer::DoExit() {
    if (is_exiting_ || Is(ComponentState::Destroying))
        return;
    const InScope exiting(is_exiting_, true);
    binding_->CommitOnExit();  // If it throws, the form gives the focus back.
    TqvCustomEditContainer::DoExit();
}

}  // namespace kwv
