// The popup of a combo box: the list, the lookup data that owns it, and the window around it.
#pragma once

#include "library/editors/dropdown/combo_list_sizes.h"
#include "library/editors/dropdown/edit_popup_window.h"
#include "library/editors/text/lookup_data.h"
#include "library/editors/text/lookup_list.h"

namespace kwv {

class TqvCustomComboBox;

// A list whose items the application may measure and draw, and in which a click chooses.
class TqvCustomComboBoxListBox : public TqvCustomEditListBox {
public:
    using TqvCustomEditListBox::TqvCustomEditListBox;

    // Null until it has an editor, and once that is gone.
    TqvCustomComboBox* ComboBox() const;
    // Keeps the mouse from taking the highlight until it has moved: the list has appeared or scrolled under it.
    void SkipListMouseMove();

    void SetItemIndex(int value) override;
    int GetItemHeight(int index) override;
    int GetHeightForRows(int row_count) override;
    void RecreateWindow() override;

protected:
    void MeasureItem(int index, int& height) override { height = GetItemHeight(index); }
    bool DoDrawItem(TCanvas& canvas, int index, const TRect& rect, ItemState state) override;
    void MouseMove(ShiftState shift, int x, int y) override;
    void MouseUp(MouseButton button, ShiftState shift, int x, int y) override;

private:
    std::optional<TPoint> resting_pointer_;
};

class TqvComboBoxListBox : public TqvCustomComboBoxListBox {
public:
    using TqvCustomComboBoxListBox::TqvCustomComboBoxListBox;
};

class TqvComboBoxLookupData : public TqvCustomTextEditLookupData {
public:
    using TqvCustomTextEditLookupData::TqvCustomTextEditLookupData;

    void ApplyPropertiesChange() override;
    void InitializeVisualArea(TWinControl& parent) override;
    void PositionVisualArea(const TRect& rect) override;
    TSize GetVisualAreaPreferredSize(int max_height, int max_width) override;
    bool CanResizeVisualArea(TSize& size, int max_height, int max_width) override;

protected:
    TqvCustomEditListBox* CreateListBox(TWinControl& owner) override { return Create<TqvComboBoxListBox>(&owner); }

private:
    ComboListMetrics MeasureList(TqvCustomEditListBox& list, TSize limit);

    // Measured when it is first needed after an opening, or after the items or their font have changed.
    std::optional<int> content_width_;
};

// It is at least as wide as its editor, and as high as the rows that it is to show.
class TqvComboBoxPopupWindow : public TqvCustomEditPopupWindow {
public:
    using TqvCustomEditPopupWindow::TqvCustomEditPopupWindow;

protected:
    TSize GetWantedSize() override;
};

}  // namespace kwv
