// Layout and painting of a combo box. A fixed list may have its item drawn by the application, with or without a
// control.
#pragma once

#include "library/editors/dropdown/drop_down_view.h"

namespace kwv {

class TqvCustomComboBoxProperties;

class TqvCustomComboBoxViewInfo : public TqvCustomTextEditViewInfo {
public:
    TqvCustomComboBoxViewInfo();

    // The item that OnDrawItem is to draw. With −1 the text is drawn as usual.
    int ItemIndex() const { return item_index_; }
    void SetItemIndex(int value);

protected:
    virtual void DrawItem(TCanvas& canvas, const TRect& rect) const;

private:
    int item_index_ = -1;
};

class TqvCustomComboBoxViewData : public TqvCustomDropDownEditViewData {
public:
    using TqvCustomDropDownEditViewData::TqvCustomDropDownEditViewData;

    TqvCustomComboBoxProperties& Properties() const;

    void EditValueToDrawValue(TCanvas& canvas, const Variant& value, TqvCustomEditViewInfo& info) override;
    void ComputeLayout(TCanvas& canvas, const TRect& bounds, const EditMouse& mouse,
                       TqvCustomEditViewInfo& info) override;

protected:
    bool DrawAsComboBox() const override { return true; }

private:
    bool IsOwnerDrawn() const;
};

}  // namespace kwv
