#include "library/editors/dropdown/combo_box_view.h"

#include "library/editors/dropdown/combo_box.h"

namespace kwv {

namespace {

// Of items that differ only in case, the one that is spelt like the text.
int IndexOfItem(const TStringList& items, const QString& text) {
    const int first = items.IndexOf(text);
    for (int index = first; index >= 0 && index < items.Count(); ++index)
        if (items.Get(index) == text)
            return index;
    return first;
}

}  // namespace

// --- layout

TqvCustomComboBoxProperties& TqvCustomComboBoxViewData::Properties() const {
    return static_cast<TqvCustomComboBoxProperties&>(TqvCustomEditViewData::Properties());
}

bool TqvCustomComboBoxViewData::IsOwnerDrawn() const {
    if (Properties().DropDownListStyle() != TqvEditDropDownListStyle::FixedList)
        return false;
    return Edit ? static_cast<TqvCustomComboBox*>(Edit)->HasDrawItemEvent() : bool(Properties().OnDrawItem);
}

void TqvCustomComboBoxViewData::EditValueToDrawValue(TCanvas& canvas, const Variant& value,
                                                     TqvCustomEditViewInfo& info) {
    TqvCustomDropDownEditViewData::EditValueToDrawValue(canvas, value, info);
    const int index = IsOwnerDrawn() && value.HasValue() ? IndexOfItem(Properties().Items(), PlainText(value)) : -1;
    static_cast<TqvCustomComboBoxViewInfo&>(info).SetItemIndex(index);
}

// A cell, or a copy, has its item from the value. An editor knows its own.
void TqvCustomComboBoxViewData::ComputeLayout(TCanvas& canvas, const TRect& bounds, const EditMouse& mouse,
                                              TqvCustomEditViewInfo& info) {
    TqvCustomDropDownEditViewData::ComputeLayout(canvas, bounds, mouse, info);
    if (!Edit || info.IsPaintCopy)
        return;
    const int index = IsOwnerDrawn() ? static_cast<TqvCustomComboBox*>(Edit)->ItemIndex() : -1;
    static_cast<TqvCustomComboBoxViewInfo&>(info).SetItemIndex(index);
}

// --- painting

TqvCustomComboBoxViewInfo::TqvCustomComboBoxViewInfo() {
    OnCustomDraw = [this](Sender, TCanvas& canvas, const TRect& rect) { DrawItem(canvas, rect); };
}

void TqvCustomComboBoxViewInfo::SetItemIndex(int value) {
    item_index_ = value;
    IsOwnerDrawing = value >= 0;
}

void TqvCustomComboBoxViewInfo::DrawItem(TCanvas& canvas, const TRect& rect) const {
    const ComboItemState state{{.Selected = Focused, .Focused = Focused, .Disabled = !Enabled}, true};
    canvas.Brush.Color = DrawSelectionBar ? clHighlight : BackgroundColor;
    canvas.Font = TextFont();
    if (Edit)
        static_cast<TqvCustomComboBox*>(Edit)->DoDrawItem(canvas, item_index_, rect, state);
    else if (Properties)
        static_cast<TqvCustomComboBoxProperties&>(*Properties).OnDrawItem(nullptr, canvas, item_index_, rect, state);
}

}  // namespace kwv
