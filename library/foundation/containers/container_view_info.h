// All that is needed to paint a container, computed anew with each change of its state.
#pragma once

#include "library/foundation/containers/container_border.h"
#include "library/foundation/look/native_parts.h"

namespace kwv {

enum class TqvContainerStateItem {
    Normal = 1,
    Active = 2,  // it, or its inner control, has the focus
    Disabled = 4,
    Hot = 8,  // the mouse is on it
};
Q_DECLARE_FLAGS(TqvContainerState, TqvContainerStateItem)
Q_DECLARE_OPERATORS_FOR_FLAGS(TqvContainerState)

// Whether the frame follows the mouse and the focus, and whether it has either of them now.
enum class TqvHotTrackKind : std::uint8_t { Off, Normal, Highlighted };

// clDefault: the style decides.
struct ContainerColors {
    TColor Background = clDefault;
    TColor Text = clDefault;
};

class TqvContainerViewInfo {
public:
    virtual ~TqvContainerViewInfo() = default;

    TqvContainerState State = TqvContainerStateItem::Normal;
    TqvHotTrackKind HotTrackKind = TqvHotTrackKind::Off;
    TRect Bounds;
    TRect BorderRect;  // within the frame, the shadow and the margin
    TRect ClientRect;  // where the inner control stands
    TqvContainerBorderStyle BorderStyle = TqvContainerBorderStyle::None;
    int BorderWidth = 0;
    TqvBorders Edges = Sides::All;
    TColor BorderColor = clWindowFrame;
    TColor BackgroundColor = clWindow;
    bool Shadow = false;
    std::optional<StylePart> NativePart;                        // the native look draws it
    const TqvCustomLookAndFeelPainter* AddedPainter = nullptr;  // the application's own, which draws it

    TRect FrameBounds() const { return InflateRectAtEdges(BorderRect, BorderWidth, Edges); }

    virtual void SetBackgroundColor(TColor color) { BackgroundColor = color; }
    virtual void Assign(const TqvContainerViewInfo& source) { ClientRect = source.ClientRect; }
    virtual void Offset(int dx, int dy);
    virtual QRegion UpdateRegion(const TqvContainerViewInfo& /*previous*/) const { return {}; }  // what has changed
    virtual void Paint(TCanvas& canvas) const;

protected:
    virtual void DrawBorder(TCanvas& canvas, TRect rect) const;

private:
    void PaintNative(TCanvas& canvas, VisualStyleEngine& engine) const;
};

}  // namespace kwv
