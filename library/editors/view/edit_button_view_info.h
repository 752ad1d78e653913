// One visible button of an editor, laid out: all that painting and the hit test need to know of it.
#pragma once

#include "library/editors/view/edit_kinds.h"
#include "platform/drawing/visual_style.h"

namespace kwv {

class TWinControl;

class TqvEditButtonViewInfo {
public:
    virtual ~TqvEditButtonViewInfo() = default;

    // --- What it is
    int ButtonIndex = 0;  // In the collection, where hidden buttons count too.
    TqvEditButtonKind ButtonKind = TqvEditButtonKind::Down;
    bool IsDefault = false;
    QString HintText;
    WeakLink<const TBitmap> Glyph;  // Of a glyph button.
    QString CaptionText;            // Of a text button, with its accelerator mark.
    QString ShownCaption;           // The same without the mark.
    TColor CaptionColor = clDefault;
    Alignment ContentAlign = Alignment::Center;

    // --- Where it stands
    TRect ButtonBounds;
    TRect ShownRect;   // Narrower than the bounds when the editor is too narrow.
    int SetWidth = 0;  // 0: as wide as its content needs.
    bool CanStretch = true;
    bool InPlace = false;
    bool AtLeft = false;     // It belongs to the group at the left. Stretched buttons never do.
    bool IsLeftEnd = false;  // No button touches its left edge.
    bool IsRightEnd = false;

    // --- How it looks
    TqvEditButtonState State = TqvEditButtonState::Normal;
    TqvEditButtonStyle DrawStyle = TqvEditButtonStyle::ThreeD;  // Never Default.
    TColor BackColor = clWindow;                                // The editor's background.
    bool NoBackground = false;                                  // It has that colour instead of a face of its own.
    bool UseGradient = false;
    bool EraseOnInvalidate = false;

    // --- In the native look
    bool Themed = false;
    bool IsComboButton = false;  // A single drop-down arrow, which looks like that of a combo box.
    std::optional<StylePart> ThemePart;
    bool ThemePartTransparent = false;

    StyleClass ThemeClass() const { return IsComboButton ? StyleClass::ComboBox : StyleClass::Button; }
    bool IsEnabled() const { return State != TqvEditButtonState::Disabled; }
    bool IsPressed() const { return State == TqvEditButtonState::Pressed; }
    bool IsPressedOrHot() const { return IsPressed() || State == TqvEditButtonState::Hot; }

    // Copies what `UpdateRegion` and `Repaint` compare, and nothing else.
    virtual void Assign(const TqvEditButtonViewInfo& source);
    // Its bounds if it looks different now, else nothing.
    virtual QRegion UpdateRegion(const TqvEditButtonViewInfo& previous) const;
    // Invalidates that region, moved by the offset. Answers whether there was any.
    bool Repaint(TWinControl& control, const TqvEditButtonViewInfo& previous, TPoint offset) const;
};

}  // namespace kwv
