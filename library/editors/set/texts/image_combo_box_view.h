// Layout and painting of an image combo box: an image at one end, and the description in what is left.
#pragma once

#include "library/editors/dropdown/drop_down_view.h"
#include "library/editors/set/texts/image_combo_box_properties.h"

namespace kwv {

class TqvImageComboBoxViewInfo : public TqvCustomTextEditViewInfo {
public:
    WeakLink<TCustomImageList> Images;
    int ImageIndex = -1;
    TRect ImageBounds;
    TqvImageAlign ImageAlign = TqvImageAlign::Left;
    bool ShowDescriptions = true;

    void Offset(int dx, int dy) override;

protected:
    void DoPaint(TCanvas& canvas) const override;
};

class TqvImageComboBoxViewData : public TqvCustomDropDownEditViewData {
public:
    using TqvCustomDropDownEditViewData::TqvCustomDropDownEditViewData;
    TqvCustomImageComboBoxProperties& Properties() const {
        return static_cast<TqvCustomImageComboBoxProperties&>(TqvCustomEditViewData::Properties());
    }

    void EditValueToDrawValue(TCanvas& canvas, const Variant& value, TqvCustomEditViewInfo& info) override;
    void ComputeLayout(TCanvas& canvas, const TRect& bounds, const EditMouse& mouse,
                       TqvCustomEditViewInfo& info) override;
    // An editor shows its item, whatever the display value is.
    void SetViewInfoText(const Variant& display_value, TqvCustomTextEditViewInfo& info) const override;

protected:
    bool DrawAsComboBox() const override { return NativeStyle; }
    QString GetDisplayTextOfValue(const Variant& value) const override {
        return Properties().GetDisplayDataOfValue(value).Text;
    }
    EditFrameSize CalculateFrameSize(TCanvas& canvas, const Variant& value, const TqvEditSizeProperties& limits,
                                     const TqvCustomEditViewInfo& info) override;

private:
    // Sets ImageBounds, and takes them from the room of the text.
    void PlaceImage(TqvImageComboBoxViewInfo& info, TRect& text) const;
};

}  // namespace kwv
