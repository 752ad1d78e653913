// A frame with a caption around other controls, or a panel. It is an editor for the sake of the editors' styles, and
// has no value.
#pragma once

#include "library/editors/control/custom_edit.h"
#include "library/editors/set/groups/caption_layout.h"
#include "library/editors/set/groups/panel_style.h"

namespace kwv {

class TqvGroupBoxViewInfo;

class TqvCustomGroupBoxProperties : public TqvCustomEditProperties {
public:
    using TqvCustomEditProperties::TqvCustomEditProperties;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TqvCustomEditClass GetEditorClass() const override;
    TqvCustomEditViewDataClass GetViewDataClass() const override;
    TqvCustomEditViewInfoClass GetViewInfoClass() const override;
};

class TqvCustomGroupBox : public EditorWith<TqvCustomEdit, TqvCustomGroupBoxProperties> {
public:
    using EditorWith::EditorWith;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TqvGroupBoxViewInfo& ViewInfo() const;

    // Where the caption stands.
    TqvCaptionAlignment Alignment() const { return alignment_; }
    void SetAlignment(TqvCaptionAlignment value);
    TqvPanelStyle& PanelStyle() const { return *panel_style_; }
    // The side of the frame that the caption interrupts. None in a panel, in a cell, and for a caption in the middle.
    Sides CaptionSide() const;
    bool IsVerticalCaption() const { return CaptionSide() == Sides::Left || CaptionSide() == Sides::Right; }
    // Whether all of it is painted anew when its size changes, where the native look needs that.
    bool RedrawOnResize = true;

    // A handler that has painted all of the box, or its caption, says that it is done.
    Event<TqvCustomGroupBox&, TCanvas&, bool& /*done*/> OnCustomDraw;
    using CustomDrawPartEvent =
        Event<TqvCustomGroupBox&, TCanvas&, const TRect&, const TqvCustomLookAndFeelPainter&, bool& /*done*/>;
    CustomDrawPartEvent OnCustomDrawCaption;
    // These two fire only while a painter that the application has added draws the box. The height is that of the strip
    // with the caption, and beside the box its width.
    CustomDrawPartEvent OnCustomDrawContentBackground;
    Event<TqvCustomGroupBox&, const TqvCustomLookAndFeelPainter&, int& /*height*/> OnMeasureCaptionHeight;
    void HandlerChanged() override;

    // These two answer whether the part has been painted.
    virtual bool DoCustomDrawCaption(TCanvas& canvas, const TRect& rect, const TqvCustomLookAndFeelPainter& painter);
    virtual bool DoCustomDrawContentBackground(TCanvas& canvas, const TRect& rect,
                                               const TqvCustomLookAndFeelPainter& painter);

    bool HasShadow() const override;
    bool HasParentBackground() const override;
    bool DefaultParentColor() const override { return true; }

protected:
    friend class TqvPanelStyle;

    virtual std::unique_ptr<TqvPanelStyle> CreatePanelStyle() { return std::make_unique<TqvPanelStyle>(*this); }
    // Lays the box out anew, and then the children that are aligned in it.
    void PanelStyleChanged();

    void Initialize() override;
    void Dispatch(TMessage& message) override;
    void EraseBackground(TCanvas&) override {}  // Paint covers it, and need not paint the parent once more
    void Paint(TCanvas& canvas) override;
    void AdjustClientRect(TRect& rect) const override;
    void StyleChanged(TqvContainerStyle& style) override;
    void TextChanged() override { UpdateStateFromCursor(); }
    void ParentBackgroundChanged() override { UpdateStateFromCursor(); }
    TRect GetShadowBounds() const override;
    TRect GetShadowBoundsExtent() const override;

    bool CanAutoSize() const override { return false; }
    bool CanFocusOnClick() const override { return false; }
    bool HostsChildControls() const override { return true; }
    bool NeedsBoundsInWindowRegion() const override { return false; }
    bool NeedsRedrawOnResize() const override { return RedrawOnResize && VisualStyle(); }
    TqvContainerStyleValues UnpublishedStyleValues() const override { return EditStyleValues | ValueBit(csvHotTrack); }

private:
    std::unique_ptr<TqvPanelStyle> panel_style_;
    TqvCaptionAlignment alignment_ = TqvCaptionAlignment::TopLeft;
};

class TqvGroupBox : public TqvCustomGroupBox {
public:
    using TqvCustomGroupBox::TqvCustomGroupBox;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
};

// What group boxes and button groups publish beyond a container, for their tables to include.
const ClassInfo& UsualGroupProperties();

}  // namespace kwv
