// The buttons of a radio group where they have no windows: in a cell, and in a copy for another record.
#pragma once

#include "library/editors/set/groups/button_group_view.h"

namespace kwv {

class TqvRadioGroupButtonViewInfo : public TqvGroupBoxButtonViewInfo {
public:
    TRect GlyphArea(TSize glyph, Alignment caption_side) const override;
};

class TqvCustomRadioGroupViewInfo : public TqvButtonGroupViewInfo {
public:
    int CheckedIndex = -1;  // −1: none.

protected:
    std::unique_ptr<TqvEditButtonViewInfo> CreateButtonViewInfo() const override;
    void DrawButtonGlyph(TCanvas& canvas, const TqvGroupBoxButtonViewInfo& button, const TRect& glyph) const override;
    void DrawButtonCaption(TCanvas& canvas, const TqvGroupBoxButtonViewInfo& button, const TRect& glyph) const override;
};

class TqvCustomRadioGroupViewData : public TqvButtonGroupViewData {
public:
    using TqvButtonGroupViewData::TqvButtonGroupViewData;

    void EditValueToDrawValue(TCanvas& canvas, const Variant& value, TqvCustomEditViewInfo& info) override;

protected:
    TqvButtonGroupMetrics GetButtonMetrics() const override;
};

}  // namespace kwv
