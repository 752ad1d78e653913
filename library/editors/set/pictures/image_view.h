// Layout and painting of a picture, in an image editor or in a cell.
#pragma once

#include "library/editors/view/edit_view_data.h"
#include "library/editors/view/edit_view_info.h"
#include "platform/drawing/graphic.h"

namespace kwv {

class TqvCustomImageProperties;

struct PictureFit {
    bool Center = true;
    bool Proportional = true;
    bool Stretch = false;
    TPoint Scrolled;  // How far a picture that isn't centred is moved up and to the left.

    bool Scales(TSize picture, const TRect& room) const;
    TRect Destination(TSize picture, const TRect& room) const;
};

class TqvImageViewInfo : public TqvCustomEditViewInfo {
public:
    PictureFit Fit;
    QString Caption;
    bool ShowFocusRect = false;

    // That of its editor, or else the one that was read from the value of its cell.
    const TPicture& Picture() const;
    // Cells that show the same value share it.
    std::shared_ptr<const TPicture> CellPicture;

protected:
    void DoPaint(TCanvas& canvas) const override;
    bool NeedsRepaintOnStateChange() const override { return Picture().IsEmpty() && !Caption.isEmpty(); }
};

class TqvImageViewData : public TqvCustomEditViewData {
public:
    using TqvCustomEditViewData::TqvCustomEditViewData;
    TqvCustomImageProperties& Properties() const;

    // Set by an editor.
    TPoint Scrolled;

    void EditValueToDrawValue(TCanvas& canvas, const Variant& value, TqvCustomEditViewInfo& info) override;
    void ComputeLayout(TCanvas& canvas, const TRect& bounds, const EditMouse& mouse,
                       TqvCustomEditViewInfo& info) override;

protected:
    TSize GetContentSize(TCanvas& canvas, const Variant& value, const TqvEditSizeProperties& limits) override;

private:
    std::shared_ptr<const TPicture> ReadCellPicture(const Variant& value) const;
    TSize GetCellContentSize(const Variant& value, const TqvEditSizeProperties& limits);

    std::shared_ptr<const TPicture> measured_;  // A row is measured just before it is laid out.
};

}  // namespace kwv
