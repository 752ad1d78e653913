#include "library/editors/dropdown/popup_view_info.h"

#include "library/base/geometry.h"
#include "library/editors/view/edit_drawing.h"
#include "library/foundation/look/edges.h"
#include "platform/windows/desk.h"

namespace kwv {

namespace {

using Border = TqvEditPopupBorderStyle;

// By border style: default, single, 3D frame, flat.
constexpr int BorderWidths[] = {0, 1, 4, 2};
constexpr int InnerEdgeWidths[] = {0, 2, 2, 1};

// Between the edge of the panel and the close button, and between the grip's picture and the edge of its hit area.
constexpr int PanelMargin = 2;

constexpr StylePart NativeBorder{StyleClass::ListBox, 3, 3};
constexpr StylePart NativeCloseButton(TqvButtonState state = TqvButtonState::Normal) {
    return {StyleClass::Window, 18, StateIn(PlainStates, state)};
}

TRect DrawRaisedFrame(TCanvas& canvas, const TRect& rect) {
    return canvas.DrawEdge(canvas.DrawEdge(rect, EdgeStyle::RaisedOuter), EdgeStyle::RaisedInner);
}

TRect DrawWindowFrame(TCanvas& canvas, const TRect& rect) {
    return DrawPlainRing(canvas, DrawPlainRing(canvas, DrawRaisedFrame(canvas, rect), clInactiveBorder), clBtnFace);
}

}  // namespace

// --- sizes

std::optional<int> TqvCustomEditPopupWindowViewInfo::OfferBorder(TCanvas* canvas, const TRect& rect) const {
    bool handled = false;
    int width = 0;
    OnDrawPopupBorder(*this, canvas, rect, handled, width);
    return handled ? std::optional(std::max(width, 0)) : std::nullopt;
}

int TqvCustomEditPopupWindowViewInfo::GetBorderWidth() const {
    return OfferBorder(nullptr, {}).value_or(NativeStyle ? 1 : BorderWidths[std::size_t(PopupBorderStyle)]);
}

int TqvCustomEditPopupWindowViewInfo::InnerEdgeWidth() const {
    return !InnerEdge ? 0 : NativeStyle ? 2 : InnerEdgeWidths[std::size_t(PopupBorderStyle)];
}

TRect TqvCustomEditPopupWindowViewInfo::WithoutShadow(const TRect& rect) const {
    return Shadow ? InflateRectEdges(rect, 0, 0, -ContainerShadowWidth, -ContainerShadowWidth) : rect;
}

VisualStyleEngine* TqvCustomEditPopupWindowViewInfo::NativeEngine(StyleClass style_class) const {
    return NativeStyle ? VisualStyleFor(style_class) : nullptr;
}

int TqvCustomEditPopupWindowViewInfo::PanelBaseHeight() const {
    const SystemMetrics& metrics = Desk::Get().Metrics;
    return std::max({metrics.ScrollBarHeight, metrics.CaptionButtonSize,
                     SizeOr(NativeEngine(StyleClass::Window), NativeCloseButton(), {}).Height,
                     SizeOr(NativeEngine(StyleClass::ScrollBar), SizeGripPart, {}).Height});
}

int TqvCustomEditPopupWindowViewInfo::GetSysPanelHeight() const {
    return std::max(PanelBaseHeight(), SysPanelMinHeight);
}

TSize TqvCustomEditPopupWindowViewInfo::GripSize() const {
    if (!SysPanelStyle || !Sizeable)
        return {};
    const int plain = PanelBaseHeight() - PanelMargin;
    const TSize native = SizeOr(NativeEngine(StyleClass::ScrollBar), SizeGripPart, {});
    return {std::max(plain, native.Width + PanelMargin), std::max(plain, native.Height + PanelMargin)};
}

TSize TqvCustomEditPopupWindowViewInfo::CloseButtonSize() const {
    if (!SysPanelStyle || !CloseButton)
        return {};
    const int plain = PanelBaseHeight() - 2 * PanelMargin;
    return SizeOr(NativeEngine(StyleClass::Window), NativeCloseButton(), {plain, plain});
}

TRect TqvCustomEditPopupWindowViewInfo::CalculateBorderExtent() const {
    const int width = GetBorderWidth() + InnerEdgeWidth(), shadow = Shadow ? ContainerShadowWidth : 0;
    TRect extent{width, width, width + shadow, width + shadow};
    if (SysPanelStyle)
        (IsAtTop(GripCorner) ? extent.Top : extent.Bottom) += GetSysPanelHeight() + (HasSeparator() ? 1 : 0);
    return extent;
}

TSize TqvCustomEditPopupWindowViewInfo::GetMinSize() const {
    constexpr int Gap = 10;
    const TRect extent = GetBorderExtent();
    const int panel = SysPanelStyle && Sizeable ? CloseButtonSize().Width + Gap + GripSize().Width : 0;
    return {extent.Left + panel + extent.Right, extent.Top + extent.Bottom};
}

// --- layout

void TqvCustomEditPopupWindowViewInfo::Calculate(TSize size) {
    const int frame = GetBorderWidth() + (SysPanelStyle ? 0 : InnerEdgeWidth());
    Bounds = {0, 0, size.Width, size.Height};
    ClientRect = BorderRect = RectInsideMargins(Bounds, GetBorderExtent());
    FrameInnerBounds = WithoutShadow(Bounds).Inflated(-frame, -frame);
    SysPanelHeight = SysPanelStyle ? GetSysPanelHeight() : 0;
    PlaceGrip();
    PlaceCloseButton();
}

void TqvCustomEditPopupWindowViewInfo::PlaceGrip() {
    const auto in_corner = [this](int width, int height) {
        if (width <= 0)
            return TRect();
        const TRect& room = FrameInnerBounds;
        return RectFromBounds(IsAtLeft(GripCorner) ? room.Left : room.Right - width,
                              IsAtTop(GripCorner) ? room.Top : room.Bottom - height, width, height);
    };
    const auto [width, height] = GripSize();
    GripHitBounds = in_corner(width, height);
    GripBounds = in_corner(width - PanelMargin, height - PanelMargin);
}

// It stands at the other end of the panel.
void TqvCustomEditPopupWindowViewInfo::PlaceCloseButton() {
    CloseButtonBounds = {};
    const auto [width, height] = CloseButtonSize();
    if (width == 0)
        return;
    const bool is_native = NativeEngine(StyleClass::Window);
    const int beside = 1 + (is_native ? 0 : PanelMargin);
    const int from_edge = is_native ? (SysPanelHeight - height) / 2 : PanelMargin;
    const TRect& room = FrameInnerBounds;
    CloseButtonBounds =
        RectFromBounds(IsAtLeft(GripCorner) ? room.Right - beside - width : room.Left + beside,
                       IsAtTop(GripCorner) ? room.Top + from_edge : room.Bottom - from_edge - height, width, height);
}

// --- painting

const TqvCustomLookAndFeelPainter& TqvCustomEditPopupWindowViewInfo::Painter() const {
    return AddedPainter ? *AddedPainter : GetLookAndFeelPainter(LookAndFeelKind, NativeStyle);
}

TColor TqvCustomEditPopupWindowViewInfo::LineColor() const {
    const TColor own = AddedPainter ? AddedPainter->ContainerBorderColor(false) : clDefault;
    return own == clDefault ? clBtnText : own;
}

void TqvCustomEditPopupWindowViewInfo::Paint(TCanvas& canvas) const {
    const SavedState saved(canvas);
    const TRect frame = WithoutShadow(Bounds);
    if (Shadow)
        PaintContainerShadow(canvas, frame);
    const std::optional<int> own_border = OfferBorder(&canvas, frame);
    const TRect inside = own_border ? frame.Inflated(-*own_border, -*own_border) : DrawPopupBorder(canvas, frame);
    Painter().FillWindowContent(canvas, inside);
    DrawInnerEdge(canvas);
    if (SysPanelStyle)
        DrawSysPanel(canvas);
}

TRect TqvCustomEditPopupWindowViewInfo::DrawPopupBorder(TCanvas& canvas, const TRect& rect) const {
    if (NativeStyle && DrawPart(canvas, NativeBorder, rect))
        return rect.Inflated(-1, -1);
    switch (NativeStyle ? Border::Single : PopupBorderStyle) {
        case Border::Default: break;
        case Border::Single: return DrawPlainRing(canvas, rect, LineColor());
        case Border::Flat: return DrawRaisedFrame(canvas, rect);
        case Border::Frame3D:
            if (InnerEdge)
                return DrawWindowFrame(canvas, rect);
            return canvas.DrawEdge(DrawPlainRing(canvas, DrawRaisedFrame(canvas, rect), clBtnFace),
                                   EdgeStyle::SunkenOuter);
    }
    return rect;
}

TRect TqvPopupEditPopupWindowViewInfo::DrawPopupBorder(TCanvas& canvas, const TRect& rect) const {
    if (PopupBorderStyle == Border::Frame3D && !NativeStyle)
        return DrawWindowFrame(canvas, rect);
    return TqvCustomEditPopupWindowViewInfo::DrawPopupBorder(canvas, rect);
}

void TqvCustomEditPopupWindowViewInfo::DrawInnerEdge(TCanvas& canvas) const {
    const int width = InnerEdgeWidth();
    if (width > 0)
        canvas.DrawEdge(ClientRect.Inflated(width, width), EdgeStyle::SunkenOuter);
    if (width > 1)
        canvas.DrawEdge(ClientRect.Inflated(1, 1), EdgeStyle::SunkenInner);
}

void TqvCustomEditPopupWindowViewInfo::DrawSysPanel(TCanvas& canvas) const {
    if (HasSeparator()) {
        const TRect content = ClientRect.Inflated(InnerEdgeWidth(), InnerEdgeWidth());
        const int y = IsAtTop(GripCorner) ? content.Top - 1 : content.Bottom;
        canvas.FillRect({content.Left, y, content.Right, y + 1}, LineColor());
    }
    if (!GripBounds.IsEmpty())
        Painter().DrawSizeGrip(canvas, GripBounds, clBtnFace, GripCorner);
    if (CloseButtonBounds.IsEmpty())
        return;
    if (AddedPainter)
        AddedPainter->DrawEditButton(canvas, {CloseButtonBounds, EditorButtonSign::Close, CloseButtonState});
    else if (!NativeStyle || !DrawPart(canvas, NativeCloseButton(CloseButtonState), CloseButtonBounds))
        Painter().DrawFilterCloseGlyph(canvas, CloseButtonBounds, CloseButtonState);
}

}  // namespace kwv
