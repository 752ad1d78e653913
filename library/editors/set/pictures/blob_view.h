// Layout and painting of a closed BLOB editor, or of its cell: an icon in the middle, or a short text.
#pragma once

#include "library/editors/dropdown/drop_down_view.h"

namespace kwv {

class TqvCustomBlobEditProperties;

class TqvBlobEditViewInfo : public TqvCustomTextEditViewInfo {
public:
    // As DrawBlobIcon takes it. With −1 the text is shown.
    int ImageIndex = -1;
    TRect IconBounds;

    void Offset(int dx, int dy) override;
    std::optional<EditHint> GetHintInfoEx(TCanvas&, TPoint, const TRect&) const override { return {}; }

protected:
    void DoPaint(TCanvas& canvas) const override;
};

class TqvBlobEditViewData : public TqvCustomDropDownEditViewData {
public:
    using TqvCustomDropDownEditViewData::TqvCustomDropDownEditViewData;
    TqvCustomBlobEditProperties& Properties() const;

    void EditValueToDrawValue(TCanvas& canvas, const Variant& value, TqvCustomEditViewInfo& info) override;
    void ComputeLayout(TCanvas& canvas, const TRect& bounds, const EditMouse& mouse,
                       TqvCustomEditViewInfo& info) override;
    TextRowFlags GetDrawTextFlags() const override;

protected:
    QString GetDisplayTextOfValue(const Variant& value) const override;
    EditFrameSize CalculateFrameSize(TCanvas& canvas, const Variant& value, const TqvEditSizeProperties& limits,
                                     const TqvCustomEditViewInfo& info) override;

private:
    bool ShowsIcon() const;
};

}  // namespace kwv
