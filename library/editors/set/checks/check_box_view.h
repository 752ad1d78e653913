// Layout and painting of a check box: a check, and beside it the caption of its editor. A cell has no caption.
#pragma once

#include "library/editors/set/checks/check_box_properties.h"
#include "library/editors/set/checks/check_drawing.h"
#include "library/editors/text/text_view.h"
#include "library/foundation/drawing/canvas_text.h"

namespace kwv {

// Text and TextRect are those of the caption.
class TqvCustomCheckBoxViewInfo : public TqvCustomTextEditViewInfo {
public:
    TRect CheckRect;
    TqvCheckBoxState CheckState = TqvCheckBoxState::Unchecked;
    TqvButtonState CheckButtonState = TqvButtonState::Normal;
    TqvButtonState PreviousCheckButtonState = TqvButtonState::Normal;  // At the last `SaveLastState`.
    Alignment CheckAlignment = Alignment::Left;
    TqvEditBorderStyle CheckFrameStyle = TqvEditBorderStyle::UltraFlat;
    int CheckInset = 0;
    WeakLink<const TBitmap> CheckGlyph;  // Null when the check is drawn.
    int CheckGlyphCount = 0;
    TqvCheckBoxNullValueShowingStyle NullDisplayStyle = TqvCheckBoxNullValueShowingStyle::GrayedChecked;

    CanvasTextFlags CaptionFlags;
    bool CaptionColorFixed = false;  // The style names the colour, which then holds for a disabled caption too.
    TRect FocusFrame;                // Empty when there is none.

    EditCheck Check() const;
    bool HasCaption() const { return CheckAlignment != Alignment::Center && !Text.isEmpty(); }
    bool IsCaptionEtched() const { return !Enabled && !CaptionColorFixed && !IsNative(); }

    void SaveLastState() override;
    bool IsButtonAt(TPoint) const override { return true; }
    bool HasHotPart() const override { return true; }
    std::optional<EditHint> GetHintInfoEx(TCanvas&, TPoint, const TRect&) const override { return {}; }
    void Assign(const TqvContainerViewInfo& source) override;
    void Offset(int dx, int dy) override;
    QRegion UpdateRegion(const TqvContainerViewInfo& previous) const override;
    bool RepaintEx(TWinControl& control, const TRect& inner_edit, const TqvCustomEditViewInfo* previous) const override;

protected:
    void DoPaint(TCanvas& canvas) const override;

private:
    bool HasOtherCheckThan(const TqvContainerViewInfo* previous) const;
};

class TqvCustomCheckBoxViewData : public TqvCustomEditViewData {
public:
    using TqvCustomEditViewData::TqvCustomEditViewData;

    // Set by an editor: the space bar holds the check down.
    bool SpaceKeyDown = false;

    TqvCustomCheckBoxProperties& Properties() const {
        return static_cast<TqvCustomCheckBoxProperties&>(TqvCustomEditViewData::Properties());
    }

    void EditValueToDrawValue(TCanvas& canvas, const Variant& value, TqvCustomEditViewInfo& info) override;
    void ComputeLayout(TCanvas& canvas, const TRect& bounds, const EditMouse& mouse,
                       TqvCustomEditViewInfo& info) override;
    TqvEditBorderStyle GetEffectiveBorderStyle() const override { return TqvEditBorderStyle::None; }

protected:
    virtual CanvasTextFlags GetCaptionTextFlags() const;
    EditFrameSize CalculateFrameSize(TCanvas& canvas, const Variant& value, const TqvEditSizeProperties& limits,
                                     const TqvCustomEditViewInfo& info) override;

private:
    bool IsCell() const { return IsInplace() && !Properties().HasInplaceCaption(); }
    void DescribeCheck(TqvCustomCheckBoxViewInfo& box) const;
    TRect CalculateCheckRect(const TqvCustomCheckBoxViewInfo& box) const;
    TRect CalculateCaptionRect(const TqvCustomCheckBoxViewInfo& box) const;
    TqvButtonState CalculateButtonState(const EditMouse& mouse, const TqvCustomCheckBoxViewInfo& box) const;
    TRect CalculateFocusFrame(TCanvas& canvas, const TqvCustomCheckBoxViewInfo& box) const;
};

}  // namespace kwv
