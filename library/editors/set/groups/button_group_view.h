// Layout and painting of a button group. An editor puts a window on each button; a cell paints them itself.
#pragma once

#include "library/editors/set/groups/button_group_properties.h"
#include "library/editors/set/groups/group_box_view.h"

namespace kwv {

class TqvGroupBoxButtonViewInfo : public TqvEditButtonViewInfo {
public:
    QString Caption;
    int Column = 0, Row = 0;

    // In the middle of its height, on the side that the caption leaves.
    virtual TRect GlyphArea(TSize glyph, Alignment caption_side) const;
};

class TqvButtonGroupViewInfo : public TqvGroupBoxViewInfo {
public:
    TSize GlyphSize;
    Alignment GlyphAlignment = Alignment::Right;  // The side of the captions.
    CanvasTextFlags CaptionDrawFlags;

    TqvGroupBoxButtonViewInfo& GroupButton(int index) { return static_cast<TqvGroupBoxButtonViewInfo&>(Button(index)); }
    const TqvGroupBoxButtonViewInfo& GroupButton(int index) const {
        return static_cast<const TqvGroupBoxButtonViewInfo&>(Button(index));
    }

protected:
    // The background is there already, and the canvas is clipped to the button.
    virtual void DrawButtonGlyph(TCanvas& canvas, const TqvGroupBoxButtonViewInfo& button,
                                 const TRect& glyph) const = 0;
    virtual void DrawButtonCaption(TCanvas& canvas, const TqvGroupBoxButtonViewInfo& button,
                                   const TRect& glyph) const = 0;

    std::unique_ptr<TqvEditButtonViewInfo> CreateButtonViewInfo() const override;
    void PaintButton(TCanvas& canvas, int index) const override;
};

struct TqvButtonGroupMetrics {
    TSize Glyph;
    int ColumnSpacing = 0;
    int ButtonIndent = 0;           // From the left of a column to its button.
    int ButtonWidthCorrection = 0;  // Added to the width that the columns share.
    // When the group is measured within a width: the room beside glyph and text, and what is added to that width.
    int GlyphTextSpaceFixed = 0, WidthCorrectionFixed = 0;
    // When its width is asked for: the room beside glyph and text, and what is added to the sum of the columns.
    int GlyphTextSpaceAuto = 0, ExtraWidthAuto = 0;
};

class TqvButtonGroupViewData : public TqvGroupBoxViewData {
public:
    using TqvGroupBoxViewData::TqvGroupBoxViewData;

    TqvCustomButtonGroupProperties& Properties() const {
        return static_cast<TqvCustomButtonGroupProperties&>(TqvCustomEditViewData::Properties());
    }
    static bool IsButtonNativeStyle(const TqvLookAndFeel& look_and_feel);

    // The buttons count as frame, since no value makes them larger.
    EditFrameSize GetFrameSize(TCanvas& canvas, const Variant& value, const TqvEditSizeProperties& limits,
                               const TqvCustomEditViewInfo* info) override;

protected:
    virtual TqvButtonGroupMetrics GetButtonMetrics() const = 0;
    // Captions wrap only where their height has been allowed for.
    virtual CanvasTextFlags GetCaptionDrawFlags() const;

    void CalculateButtonViewInfos(TCanvas& canvas, const TRect& bounds, const EditMouse& mouse,
                                  TqvCustomEditViewInfo& info) override;
    bool IsButtonEnabled(const TqvCustomEditViewInfo&, int /*index*/) const override { return true; }
    void CalculateButtonNativeInfo(TqvEditButtonViewInfo&) const override {}

private:
    TqvEditButtonStyle ButtonStyle() const;
    int HeightWithin(TCanvas& canvas, int width) const;
    TSize SizeInOneLine() const;
    int LeastRowHeight() const;

    bool is_width_fixed_ = false;  // It has been measured within a width.
};

// For the caption of a button.
CanvasTextFlags ButtonCaptionFlags(bool word_wrap);

}  // namespace kwv
