#include "library/editors/set/texts/image_combo_box_view.h"

#include "library/base/geometry.h"
#include "library/editors/set/texts/image_combo_box.h"

namespace kwv {

// --- the value

void TqvImageComboBoxViewData::EditValueToDrawValue(TCanvas& canvas, const Variant& value,
                                                    TqvCustomEditViewInfo& info) {
    TqvCustomDropDownEditViewData::EditValueToDrawValue(canvas, value, info);
    static_cast<TqvImageComboBoxViewInfo&>(info).ImageIndex = Properties().GetDisplayDataOfValue(value).ImageIndex;
}

void TqvImageComboBoxViewData::SetViewInfoText(const Variant&, TqvCustomTextEditViewInfo& info) const {
    if (!Edit)
        return;
    const TqvImageComboBoxItem* const chosen = static_cast<const TqvCustomImageComboBox*>(Edit)->ChosenItem();
    const ImageComboDisplay display =
        chosen ? Properties().GetItemDisplayData(chosen, TqvCustomImageComboBoxProperties::WithText::IfShown)
               : Properties().GetDisplayDataOfValue(Edit->EditValue());
    info.Text = display.Text;
    static_cast<TqvImageComboBoxViewInfo&>(info).ImageIndex = display.ImageIndex;
}

// --- layout

// On a form the image is left out of the client rectangle, so that the focus rectangle goes around the text alone.
void TqvImageComboBoxViewData::ComputeLayout(TCanvas& canvas, const TRect& bounds, const EditMouse& mouse,
                                             TqvCustomEditViewInfo& info) {
    TqvCustomDropDownEditViewData::ComputeLayout(canvas, bounds, mouse, info);
    auto& own = static_cast<TqvImageComboBoxViewInfo&>(info);
    own.Images = Properties().Images();
    own.ImageAlign = Properties().ImageAlign();
    own.ShowDescriptions = Properties().ShowDescriptions();
    own.ImageBounds = {};

    TRect text = IsInplace() ? own.TextRect : own.ClientRect;
    if (own.Images)
        PlaceImage(own, text);
    if (!IsInplace()) {
        own.ClientRect = text;
        own.DrawSelectionBar = false;
        text = text.Inflated(-2, -1);
    }
    own.TextRect = text;
}

void TqvImageComboBoxViewData::PlaceImage(TqvImageComboBoxViewInfo& info, TRect& text) const {
    const int width = info.Images->Width(), height = info.Images->Height(), gap = IsInplace() ? 4 : 2;
    TRect& image = info.ImageBounds;
    image = info.ClientRect.Inflated(-2, 0);
    if (width >= image.Width()) {
        text.Left = text.Right;
    } else if (!info.ShowDescriptions) {
        image.Left += (image.Width() - width) / 2;
        image.Right = image.Left + width;
    } else if (info.ImageAlign == TqvImageAlign::Right) {
        image.Left = image.Right - width;
        text.Right = image.Left - gap;
    } else {
        image.Right = image.Left + width;
        text.Left = image.Right + gap;
    }
    if (height < image.Height()) {
        image.Top += (image.Height() - height) / 2;
        image.Bottom = image.Top + height;
    }
}

EditFrameSize TqvImageComboBoxViewData::CalculateFrameSize(TCanvas& canvas, const Variant& value,
                                                           const TqvEditSizeProperties& limits,
                                                           const TqvCustomEditViewInfo& info) {
    constexpr int AroundImage = 5;
    EditFrameSize size = TqvCustomDropDownEditViewData::CalculateFrameSize(canvas, value, limits, info);
    const TCustomImageList* const images = Properties().Images();
    size.Frame.Width += images ? images->Width() + AroundImage : 1;
    if (images)
        size.MinContent.Height = std::max(size.MinContent.Height, images->Height());
    return size;
}

// --- painting

void TqvImageComboBoxViewInfo::Offset(int dx, int dy) {
    TqvCustomTextEditViewInfo::Offset(dx, dy);
    ImageBounds = ImageBounds.MovedBy(dx, dy);
}

void TqvImageComboBoxViewInfo::DoPaint(TCanvas& canvas) const {
    if (!canvas.IsVisible(Bounds))
        return;
    TqvCustomTextEditViewInfo::DoPaint(canvas);
    if (!Images || ImageIndex < 0 || ImageIndex >= Images->Count())
        return;
    const SavedState saved(canvas);
    canvas.IntersectClip(ImageBounds.Intersected(BorderRect));
    Images->Draw(canvas, ImageBounds.Left, ImageBounds.Top, ImageIndex);
}

}  // namespace kwv
