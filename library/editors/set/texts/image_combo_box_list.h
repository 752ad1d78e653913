// The drop-down list of an image combo box, and the lookup data that finds its item by the editor's value.
#pragma once

#include "library/editors/dropdown/combo_box_list.h"

namespace kwv {

class TCustomImageList;
class TqvCustomImageComboBoxProperties;

class TqvImageComboBoxListBox : public TqvComboBoxListBox {
public:
    using TqvComboBoxListBox::TqvComboBoxListBox;

    // The width that shows image and description of every item, and the scroll bar if there will be one.
    virtual int GetPreferredWidth();

    // What the last GetHeightForRows has found for descriptions that are wrapped. The width is 0 for others.
    int WrapWidth() const { return wrap_width_; }
    bool NeedsScrollBar() const { return needs_scroll_bar_; }

    int GetItemHeight(int index) override;
    int GetItemWidth(int index) override;
    int GetHeightForRows(int row_count) override;
    void RecreateWindow() override;

protected:
    void DrawItem(TCanvas& canvas, int index, const TRect& rect, ItemState state) override;

private:
    // Null until it has an editor, and once that is gone.
    const TqvCustomImageComboBoxProperties* Settings() const;
    const TCustomImageList* Images() const;
    bool Wraps() const;

    int wrap_width_ = 0;
    bool needs_scroll_bar_ = false;
};

class TqvImageComboBoxLookupData : public TqvComboBoxLookupData {
public:
    using TqvComboBoxLookupData::TqvComboBoxLookupData;

    int GetItemCount() const override;
    QString GetItem(int index) const override;

protected:
    // The item follows the editor's value and not its text, except while one is being found by typing.
    void FollowEditor() override;
    Variant GetShownValue() const override;
    Variant GetItemValue(int index) const override;
    TqvCustomEditListBox* CreateListBox(TWinControl& owner) override { return Create<TqvImageComboBoxListBox>(&owner); }
    bool Locate(QString& text, QString& tail, LookupStart start, LookupText kind) override;

private:
    const TqvCustomImageComboBoxProperties& Settings() const;

    Variant found_value_;  // of the item that typing has found, which may have another place since
};

}  // namespace kwv
