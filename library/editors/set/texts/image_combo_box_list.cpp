#include "library/editors/set/texts/image_combo_box_list.h"

#include "library/editors/set/texts/image_combo_box.h"
#include "library/foundation/drawing/measuring_canvas.h"
#include "platform/drawing/text.h"
#include "platform/windows/desk.h"
#include "platform/windows/enabled_in_effect.h"

namespace kwv {

namespace {

constexpr int Margin = 2;     // Before a description, and above and below an item together.
constexpr int ImageRoom = 4;  // What the cell of an image is wider than the image.
constexpr TextFormats Wrapped = TextFormat::NoPrefix | TextFormat::ExpandTabs | TextFormat::WordBreak;
constexpr TextFormats OneLine = TextFormat::NoPrefix | TextFormat::SingleLine | TextFormat::VCenter;

}  // namespace

// --- the list

const TqvCustomImageComboBoxProperties* TqvImageComboBoxListBox::Settings() const {
    return ComboBox() ? &static_cast<TqvCustomImageComboBox*>(ComboBox())->ActiveProperties() : nullptr;
}

const TCustomImageList* TqvImageComboBoxListBox::Images() const {
    if (!Settings())
        return nullptr;
    return Settings()->LargeImages() ? Settings()->LargeImages() : Settings()->Images();
}

bool TqvImageComboBoxListBox::Wraps() const { return Settings() && Settings()->MultiLineText(); }

// --- its sizes

int TqvImageComboBoxListBox::GetItemHeight(int index) {
    const TCustomImageList* const images = Images();
    const int room = wrap_width_ - Margin - (images ? images->Width() + ImageRoom : 0);
    int height = FontHeight(Font());
    if (Wraps() && room > 0)
        height = std::max(height, TextSize(Font(), GetItemText(index), Wrapped, room).Height);
    height = std::max(height, images ? images->Height() : 0) + Margin;

    if (index >= 0 && ComboBox() && ComboBox()->HasMeasureItemEvent()) {
        MeasuringCanvas measuring;
        TCanvas& canvas = measuring;
        canvas.Font = Font();
        ComboBox()->DoMeasureItem(index, canvas, height);
    }
    return std::max(height, 1);
}

int TqvImageComboBoxListBox::GetItemWidth(int index) { return Wraps() ? 0 : TqvComboBoxListBox::GetItemWidth(index); }

// A scroll bar leaves less room, so that the descriptions have to be wrapped again.
int TqvImageComboBoxListBox::GetHeightForRows(int row_count) {
    wrap_width_ = 0;
    needs_scroll_bar_ = false;
    if (!Wraps())
        return TqvComboBoxListBox::GetHeightForRows(row_count);

    const TqvCustomEditPopupWindow& window = ComboBox()->PopupWindow();
    const TRect frame = window.ViewInfo().GetBorderExtent();
    wrap_width_ = ComboBox()->GetPopupWindowRect().Width() - frame.Left - frame.Right;
    const int height = TqvComboBoxListBox::GetHeightForRows(row_count);
    needs_scroll_bar_ = height > window.GetMaxClientSize().Height || Count() > row_count;
    if (!needs_scroll_bar_)
        return height;
    wrap_width_ -= Desk::Get().Metrics.ScrollBarWidth;
    return TqvComboBoxListBox::GetHeightForRows(row_count);
}

int TqvImageComboBoxListBox::GetPreferredWidth() {
    int widest = 0;
    for (int index = 0; index < Count(); ++index)
        widest = std::max(widest, TqvComboBoxListBox::GetItemWidth(index));
    const bool scrolls = Settings() && Count() > Settings()->DropDownRows();
    return widest + 2 * Margin + (Images() ? Images()->Width() + ImageRoom : 0) +
           (scrolls ? Desk::Get().Metrics.ScrollBarWidth : 0);
}

void TqvImageComboBoxListBox::RecreateWindow() {
    SetListStyle(kwv::ListStyle::OwnerDrawVariable);
    TqvCustomEditListBox::RecreateWindow();
}

// --- painting

void TqvImageComboBoxListBox::DrawItem(TCanvas& canvas, int index, const TRect& rect, ItemState state) {
    if (DoDrawItem(canvas, index, rect, state))
        return;
    canvas.FillRect(rect);
    if (!Settings() || index < 0 || index >= Settings()->Items().Count())
        return;
    const TqvImageComboBoxItem& item = Settings()->Items()[index];

    TextFormats format = Wraps() ? Wrapped : OneLine;
    TRect text = rect;
    if (UseRightToLeftReading()) {
        format |= TextFormat::RtlReading | TextFormat::Right;
        text.Right -= Margin;
    } else {
        text.Left += Margin;
    }

    if (const TCustomImageList* const images = Images()) {
        const int cell_width = images->Width() + ImageRoom;
        const bool is_left = Settings()->ImageAlign() == TqvImageAlign::Left;
        const int cell_left = is_left ? rect.Left : rect.Right - cell_width;
        if (is_left)
            text.Left = cell_left + cell_width;
        else
            text.Right = cell_left;
        if (item.ImageIndex() >= 0 && item.ImageIndex() < images->Count())
            images->Draw(canvas, cell_left + 1, rect.Top + (rect.Height() - images->Height()) / 2, item.ImageIndex(),
                         IsEnabledInEffect(*this));
    }
    DrawText(canvas, item.Description(), text, format);
}

// --- the lookup data

const TqvCustomImageComboBoxProperties& TqvImageComboBoxLookupData::Settings() const {
    return static_cast<TqvCustomImageComboBox&>(Edit()).ActiveProperties();
}

int TqvImageComboBoxLookupData::GetItemCount() const { return Settings().Items().Count(); }

QString TqvImageComboBoxLookupData::GetItem(int index) const {
    return index >= 0 && index < GetItemCount() ? Settings().Items()[index].Description() : QString();
}

void TqvImageComboBoxLookupData::FollowEditor() {
    const Variant value = Edit().IsFindSelectionShown() ? found_value_ : Edit().EditValue();
    const TqvImageComboBoxItem* const item = Settings().FindItemByValue(value);
    SetCurrentItemIndex(item ? item->Index() : -1);
}

Variant TqvImageComboBoxLookupData::GetShownValue() const { return Edit().EditValue(); }
Variant TqvImageComboBoxLookupData::GetItemValue(int index) const { return Settings().Items()[index].Value(); }

bool TqvImageComboBoxLookupData::Locate(QString& text, QString& tail, LookupStart start, LookupText kind) {
    if (!Settings().ShowDescriptions() || !TqvComboBoxLookupData::Locate(text, tail, start, kind))
        return false;
    found_value_ = GetItemValue(CurrentItemIndex());
    return true;
}

}  // namespace kwv
