// Layout and painting of a group box: background, caption and frame. In a cell it has only its background.
#pragma once

#include "library/editors/set/groups/caption_layout.h"
#include "library/editors/text/text_view.h"

namespace kwv {

class TqvCustomGroupBox;

// Text and TextRect are those of the caption.
class TqvGroupBoxViewInfo : public TqvCustomTextEditViewInfo {
public:
    TRect OuterFrame;   // The outer edge of the frame.
    TRect CaptionArea;  // What shows of the caption. Unless it is a panel's, the frame leaves it out.
    TextFormats CaptionFormat;
    Rotation CaptionTurn = Rotation::None;
    bool IsPanel = false;
    const TqvCustomLookAndFeelPainter* Painter = nullptr;  // That of the look.

    // What fills a panel in the Office11 look, from the top to the bottom. Without a second colour it is plain.
    struct Gradient {
        TColor From, To;
    };
    std::optional<Gradient> PanelFill;

    void Offset(int dx, int dy) override;
    std::optional<EditHint> GetHintInfoEx(TCanvas&, TPoint, const TRect&) const override { return {}; }

protected:
    void DoPaint(TCanvas& canvas) const override;
    virtual void DrawCaption(TCanvas& canvas) const;

private:
    void DrawBackground(TCanvas& canvas) const;
    void DrawAddedBackground(TCanvas& canvas) const;
    void DrawFrame(TCanvas& canvas) const;
};

class TqvGroupBoxViewData : public TqvCustomEditViewData {
public:
    using TqvCustomEditViewData::TqvCustomEditViewData;

    void ComputeLayout(TCanvas& canvas, const TRect& bounds, const EditMouse& mouse,
                       TqvCustomEditViewInfo& info) override;
    // The line of the frame runs through the middle of the caption.
    TRect GetBorderExtent() const override;
    // What frame and caption take. The room of the caption stays free even while there is none.
    TRect GetFrameExtent() const;
    // The buttons of a group stand inside the client rectangle.
    TRect GetClientExtent(TCanvas&, const TqvCustomEditViewInfo&) const override { return GetFrameExtent(); }
    bool HasShadow() const override;
    // The Office11 look has no frame of its own for groups.
    bool IsNativeStyle(const TqvLookAndFeel& look_and_feel) const override;

protected:
    // A group is never hot or focused.
    TqvContainerState GetContainerState(const TRect& bounds, const EditMouse& mouse) const override;
    TColor GetBorderColor() const override;

private:
    // Null without an editor.
    const TqvCustomGroupBox* GroupBox() const;
    Sides CaptionSide() const;
    // The painter that the application has added, unless the group is a cell.
    const TqvCustomLookAndFeelPainter* AddedPainter() const;
    // With such a painter the caption stands in a strip along its side of the box, inside the frame.
    int CaptionStripExtent() const;
    void PlaceCaptionInStrip(const TqvCustomGroupBox& box, TqvGroupBoxViewInfo& group) const;
    TRect CalculateOuterFrame(const TqvGroupBoxViewInfo& group) const;
    void CalculateCaption(const TqvCustomGroupBox& box, TqvGroupBoxViewInfo& group) const;
    std::optional<TqvGroupBoxViewInfo::Gradient> CalculatePanelFill(const TqvGroupBoxViewInfo& group) const;
};

}  // namespace kwv
