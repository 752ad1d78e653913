// A radio button in the look of the library. Of those with the same parent only one is checked.
#pragma once

#include "library/foundation/look/look_and_feel.h"
#include "platform/controls/check_buttons.h"
#include "platform/windows/enabled_in_effect.h"

namespace kwv {

class TqvRadioButton : public TRadioButton {
public:
    explicit TqvRadioButton(TComponent* owner = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TqvLookAndFeel& LookAndFeel() const { return look_and_feel_; }
    // Whether its parent shows through, with the controls that lie below it.
    bool Transparent() const { return transparent_; }
    void SetTransparent(bool value);

    TqvButtonState PainterState() const;
    // The place of the round mark.
    TRect ButtonBounds() const;
    bool Focused() const override { return !Is(ComponentState::Designing) && TRadioButton::Focused(); }

protected:
    virtual bool IsInplace() const { return false; }
    bool IsNativeStyle() const;
    virtual bool IsBackgroundTransparent() const;
    // The room of the caption.
    virtual TRect GetTextRect() const;
    // Whether the caption of a disabled button looks engraved, and not only grey.
    virtual bool EtchesDisabledCaption() const { return !IsNativeStyle(); }
    virtual TColor GetCaptionColor() const { return IsEnabledInEffect(*this) ? Font().Color : clBtnShadow; }
    virtual void DrawBackdrop(TCanvas& canvas);

    void Dispatch(TMessage& message) override;
    void EraseBackground(TCanvas&) override {}
    void ParentBackgroundChanged() override { Invalidate(); }
    void DrawItem(TCanvas& canvas, ButtonState state) override;

private:
    const TqvCustomLookAndFeelPainter& Painter() const { return look_and_feel_.PainterFor({StyleClass::Button}); }
    void DrawCaptionAndFocus(TCanvas& canvas) const;
    void SetHot(bool value);

    mutable TqvLookAndFeel look_and_feel_{this};
    bool transparent_ = false;
    bool is_hot_ = false;
};

}  // namespace kwv
