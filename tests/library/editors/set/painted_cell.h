// A value laid out and painted as a cell, without an editor.
#pragma once

#include "library/editors/description/edit_properties.h"
#include "library/editors/view/edit_view_data.h"
#include "library/editors/view/edit_view_info.h"
#include "tests/support/picture.h"

namespace kwv {

template <class ViewInfo>
struct PaintedCell {
    PaintedCell(TqvCustomEditProperties& properties, const Variant& value, TSize size)
        : Picture(size.Width, size.Height, QImage::Format_RGB32), style_(CreateCellStyle(properties.GetStyleClass())),
          info_(properties.CreateViewInfo()) {
        style_->SetFont(BoxFont());
        style_->SetColor(clWhite);
        style_->LookAndFeel().SetNativeStyle(false);
        Picture.fill(Qt::gray);
        TCanvas canvas(Picture);
        ViewData = properties.CreateViewData(*style_, EditPlacement::Inplace);
        ViewData->VisibleButtonCount = 0;
        ViewData->EditValueToDrawValue(canvas, value, *info_);
        ViewData->ComputeLayout(canvas, {0, 0, size.Width, size.Height}, {}, *info_);
        info_->Paint(canvas);
    }

    const ViewInfo* operator->() const { return static_cast<const ViewInfo*>(info_.get()); }

    TSize SizeFor(const Variant& value, const TqvEditSizeProperties& limits) {
        TCanvas canvas(Picture);
        return ViewData->GetEditSize(canvas, value, limits);
    }

    QImage Picture;
    std::unique_ptr<TqvCustomEditViewData> ViewData;

private:
    std::unique_ptr<TqvCustomEditStyle> style_;
    std::unique_ptr<TqvCustomEditViewInfo> info_;
};

}  // namespace kwv
