#include "library/editors/dropdown/combo_box_list.h"

#include "library/editors/dropdown/combo_box.h"
#include "library/foundation/drawing/measuring_canvas.h"
#include "platform/windows/desk.h"

namespace kwv {

// --- the list

TqvCustomComboBox* TqvCustomComboBoxListBox::ComboBox() const { return static_cast<TqvCustomComboBox*>(Edit()); }

int TqvCustomComboBoxListBox::GetItemHeight(int index) {
    TqvCustomComboBox* const combo = ComboBox();
    const int given = combo ? combo->ActiveProperties().ItemHeight() : 0;
    int height = given > 0 ? given : TqvCustomEditListBox::GetItemHeight(index);
    if (combo && combo->HasMeasureItemEvent() && index >= 0 && index < combo->LookupData()->GetItemCount()) {
        MeasuringCanvas measuring;
        TCanvas& canvas = measuring;
        canvas.Font = Font();
        combo->DoMeasureItem(index, canvas, height);
    }
    return std::max(height, 1);
}

int TqvCustomComboBoxListBox::GetHeightForRows(int row_count) {
    int height = 0;
    for (int index = 0; index < row_count; ++index)
        height += GetItemHeight(index);
    return height;
}

void TqvCustomComboBoxListBox::RecreateWindow() {
    const bool is_measured = ComboBox() && ComboBox()->HasMeasureItemEvent();
    SetListStyle(is_measured ? ListStyle::OwnerDrawVariable : ListStyle::OwnerDrawFixed);
    TqvCustomEditListBox::RecreateWindow();
}

bool TqvCustomComboBoxListBox::DoDrawItem(TCanvas& canvas, int index, const TRect& rect, ItemState state) {
    TqvCustomComboBox* const combo = ComboBox();
    if (!combo || !combo->HasDrawItemEvent())
        return false;
    combo->DoDrawItem(canvas, index, rect, {state});
    return true;
}

void TqvCustomComboBoxListBox::SkipListMouseMove() { resting_pointer_ = Desk::Get().Pointer(); }

void TqvCustomComboBoxListBox::SetItemIndex(int value) {
    SkipListMouseMove();
    TqvCustomEditListBox::SetItemIndex(value);
}

void TqvCustomComboBoxListBox::MouseMove(ShiftState shift, int x, int y) {
    if (resting_pointer_ == ClientToScreen({x, y}))
        return;
    resting_pointer_.reset();
    TqvCustomEditListBox::MouseMove(shift, x, y);
}

void TqvCustomComboBoxListBox::MouseUp(MouseButton button, ShiftState shift, int x, int y) {
    TqvCustomEditListBox::MouseUp(button, shift, x, y);
    const int index = ItemAtPos({x, y}, true);
    if (button != MouseButton::Left || index < 0 || !ComboBox())
        return;
    SetItemIndex(index);
    ComboBox()->CloseUp(TqvEditCloseUpReason::Accept);
}

// --- its sizes

void TqvComboBoxLookupData::ApplyPropertiesChange() {
    content_width_.reset();
    TqvCustomTextEditLookupData::ApplyPropertiesChange();
}

// A grid does this at each layout while the list is open, and the list may be long.
void TqvComboBoxLookupData::InitializeVisualArea(TWinControl& parent) {
    const std::optional<TFont> measured_font = IsListShown() ? std::optional(GetListControl()->Font()) : std::nullopt;
    TqvCustomTextEditLookupData::InitializeVisualArea(parent);
    if (TqvCustomEditListBox* const list = GetListControl()) {
        if (list->Font() != measured_font)
            content_width_.reset();
        list->LookAndFeel().SetMaster(&static_cast<TqvCustomDropDownEdit&>(Edit()).PopupLookAndFeel());
        list->Invalidate();
    }
}

// Which items show depends on the height, which the list didn't have when its item was set.
void TqvComboBoxLookupData::PositionVisualArea(const TRect& rect) {
    TqvCustomTextEditLookupData::PositionVisualArea(rect);
    if (TqvCustomEditListBox* const list = GetListControl(); list && !IsListShown() && list->ItemIndex() >= 0)
        list->SetItemIndex(list->ItemIndex());
}

ComboListMetrics TqvComboBoxLookupData::MeasureList(TqvCustomEditListBox& list, TSize limit) {
    constexpr int Margins = 4;
    if (!content_width_) {
        int widest = 0;
        for (int index = 0; index < list.Count(); ++index)
            widest = std::max(widest, list.GetItemWidth(index));
        content_width_ = widest + Margins;
        list.SetScrollWidth(*content_width_);
    }
    const SystemMetrics& system = Desk::Get().Metrics;
    return {.ItemCount = list.Count(),
            .ItemHeight = [&list](int index) { return list.GetItemHeight(index); },
            .ContentWidth = list.ScrollWidth(),
            .ScrollBars = {system.ScrollBarWidth, system.ScrollBarHeight},
            .Limit = limit};
}

TSize TqvComboBoxLookupData::GetVisualAreaPreferredSize(int max_height, int max_width) {
    TqvCustomEditListBox* const list = GetListControl();
    if (!list)
        return {};
    const ComboListMetrics metrics = MeasureList(*list, {max_width, max_height});
    const int rows = std::min(Edit().ActiveProperties().GetDropDownRowCount(), metrics.ItemCount);
    return PreferredListSize(metrics, rows, list->GetHeightForRows(rows));
}

bool TqvComboBoxLookupData::CanResizeVisualArea(TSize& size, int max_height, int max_width) {
    TqvCustomEditListBox* const list = GetListControl();
    if (list && size != TSize{list->Width(), list->Height()})
        size = FitToWholeRows(MeasureList(*list, {max_width, max_height}), size, list->Height());
    return true;
}

// --- its window

TSize TqvComboBoxPopupWindow::GetWantedSize() {
    const bool is_sizeable = ViewInfo().Sizeable;
    TSize size = GetAutoSize();
    size.Width = ContentAutoSize ? std::max(size.Width, AnchorBounds.Width()) : AnchorBounds.Width();
    if (PopupWidth > 0 && (!ContentAutoSize || (is_sizeable && Edit().PopupSizeStored())))
        size.Width = PopupWidth;
    if (PopupHeight > 0 && (!ContentAutoSize || is_sizeable))
        size.Height = PopupHeight;
    return size;
}

}  // namespace kwv
