// Layout and painting of a spin editor: those of a text editor, with other buttons.
#pragma once

#include "library/editors/set/numbers/spin_button_layout.h"
#include "library/editors/set/numbers/spin_steps.h"
#include "library/editors/text/text_view.h"

namespace kwv {

class TqvSpinEditViewInfo : public TqvCustomTextEditViewInfo {
public:
    TqvSpinEditButtonsPosition ButtonsPosition = TqvSpinEditButtonsPosition::Vert;
    int ArrowSize = 0;  // Rows from the tip of an arrow to its base.

    // The step that a visible button makes.
    TqvSpinKind KindOf(int index) const { return TqvSpinKind(Button(index).ButtonIndex % 4); }
    // The gap between the two plain buttons of the native look. Empty where there is none.
    TRect DelimiterLine() const;

    // The buttons are no parts of their own: they have no hints.
    int GetPartAt(TPoint at) const override { return BorderRect.Contains(at) ? EditPartContent : EditPartNone; }
    TRect GetPartBounds(int part) const override { return part == EditPartNone ? TRect() : BorderRect; }

protected:
    void DoPaint(TCanvas& canvas) const override;
    EditButtonFace DrawHotFlatButtonFrame(TCanvas& canvas, int index) const override;
    EditButtonFace DrawUltraFlatButtonFrame(TCanvas& canvas, int index) const override;
    EditButtonFace DrawThemedButtonFrame(TCanvas& canvas, int index) const override;
    void DrawButtonContent(TCanvas& canvas, int index, const EditButtonFace& face) const override;
};

class TqvSpinEditViewData : public TqvCustomTextEditViewData {
public:
    using TqvCustomTextEditViewData::TqvCustomTextEditViewData;

    // Set by an editor: the button that a key holds down.
    std::optional<TqvSpinKind> KeyPressedButton;

protected:
    void InitializeFromProperties() override;
    void CalculateButtonViewInfos(TCanvas& canvas, const TRect& bounds, const EditMouse& mouse,
                                  TqvCustomEditViewInfo& info) override;
    void CalculateButtonBounds(TCanvas& canvas, TqvCustomEditViewInfo& info, TRect& room, int index) override;
    void StretchButtons(TqvCustomEditViewInfo& info, int whole_width, int remaining) override;
    bool IsButtonWidthFixed(int index) const override { return index == 0 && IsVertical(); }
    bool CanPressButton(const TqvCustomEditViewInfo&, int) const override { return !KeyPressedButton; }
    bool IsButtonPressed(const TqvCustomEditViewInfo& info, int index) const override;
    void CalculateButtonNativeInfo(TqvEditButtonViewInfo& button) const override;

private:
    bool IsVertical() const { return metrics_.Position == TqvSpinEditButtonsPosition::Vert; }
    void CalculateSpinButtonWidths(TqvSpinEditViewInfo& info, const TqvEditButtonViewInfo& sample);

    SpinButtonMetrics metrics_;
    SpinButtonBounds button_bounds_;  // Of the layout that is being made.
};

}  // namespace kwv
