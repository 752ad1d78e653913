#include "library/editors/set/groups/group_box_view.h"

#include "library/base/geometry.h"
#include "library/editors/set/groups/group_box.h"
#include "library/editors/view/edit_drawing.h"
#include "library/foundation/drawing/color_mixing.h"
#include "library/foundation/drawing/parent_background.h"
#include "library/foundation/look/painters.h"

namespace kwv {

// --- The layout

const TqvCustomGroupBox* TqvGroupBoxViewData::GroupBox() const { return static_cast<const TqvCustomGroupBox*>(Edit); }

Sides TqvGroupBoxViewData::CaptionSide() const {
    return GroupBox() ? GroupBox()->CaptionSide() : IsInplace() ? Sides::None : Sides::Top;
}

bool TqvGroupBoxViewData::HasShadow() const {
    return (!Edit || Edit->HasShadow()) && TqvCustomEditViewData::HasShadow() && !AddedPainter();
}

bool TqvGroupBoxViewData::IsNativeStyle(const TqvLookAndFeel& look_and_feel) const {
    return (look_and_feel.NativeStyle() || look_and_feel.Kind() == TqvLookAndFeelKind::Office11) &&
           !look_and_feel.AddedPainter() && VisualStyleFor(StyleClass::Edit);
}

TqvContainerState TqvGroupBoxViewData::GetContainerState(const TRect&, const EditMouse&) const {
    return Enabled ? TqvContainerStateItem::Normal : TqvContainerStateItem::Disabled;
}

TColor TqvGroupBoxViewData::GetBorderColor() const {
    const TqvEditBorderStyle border = Style().BorderStyle();
    if (border != TqvEditBorderStyle::UltraFlat && border != TqvEditBorderStyle::Office11)
        return Style().BorderColor();
    return Enabled ? GetEditHighlightColor(border == TqvEditBorderStyle::Office11) : clBtnShadow;
}

TRect TqvGroupBoxViewData::GetBorderExtent() const {
    TRect extent = TqvCustomEditViewData::GetBorderExtent();
    if (const Sides side = CaptionSide(); side != Sides::None && !AddedPainter())
        EdgeOf(extent, side) = FontHeight(VisibleFont()) / 2 + (side == Sides::Top || side == Sides::Bottom ? 1 : 0);
    return extent;
}

TRect TqvGroupBoxViewData::GetFrameExtent() const {
    constexpr int CaptionGap = 3;
    TRect extent = GetBorderExtent();
    const Sides side = CaptionSide();
    if (const TqvCustomLookAndFeelPainter* const painter = AddedPainter()) {
        const bool is_panel = GroupBox() && GroupBox()->PanelStyle().Active();
        const TRect own = is_panel ? painter->GroupBoxContentOffsets() : painter->GroupBoxBorderWidths(false, side);
        extent = {extent.Left + own.Left, extent.Top + own.Top, extent.Right + own.Right, extent.Bottom + own.Bottom};
        if (side != Sides::None)
            EdgeOf(extent, side) += CaptionStripExtent();
    } else if (side != Sides::None) {
        EdgeOf(extent, side) = FontHeight(VisibleFont()) + extent.Top + CaptionGap;
    }
    return extent;
}

// --- The strip of the caption

const TqvCustomLookAndFeelPainter* TqvGroupBoxViewData::AddedPainter() const {
    return IsInplace() ? nullptr : Style().LookAndFeel().AddedPainter();
}

int TqvGroupBoxViewData::CaptionStripExtent() const {
    const TqvCustomLookAndFeelPainter& painter = *AddedPainter();
    const Sides side = CaptionSide();
    const TRect around = painter.GroupBoxBorderWidths(true, side);
    const bool is_upright = side == Sides::Left || side == Sides::Right;
    int extent = FontHeight(VisibleFont()) + (is_upright ? around.Left + around.Right : around.Top + around.Bottom);
    if (Edit) {
        auto& box = static_cast<TqvCustomGroupBox&>(*Edit);
        box.OnMeasureCaptionHeight(box, painter, extent);
    }
    return std::max(extent, 0);
}

void TqvGroupBoxViewData::PlaceCaptionInStrip(const TqvCustomGroupBox& box, TqvGroupBoxViewInfo& group) const {
    const TqvCustomLookAndFeelPainter& painter = *AddedPainter();  // A handler may choose another look.
    const Sides side = CaptionSide();
    TRect& strip = group.CaptionArea = group.Bounds;
    const int extent = CaptionStripExtent();
    switch (side) {
        case Sides::Top: strip.Bottom = strip.Top + extent; break;
        case Sides::Bottom: strip.Top = strip.Bottom - extent; break;
        case Sides::Left: strip.Right = strip.Left + extent; break;
        default: strip.Left = strip.Right - extent; break;
    }
    // The caption keeps its place along the side that it has on a frame.
    const TRect room = RectInsideMargins(strip, painter.GroupBoxBorderWidths(true, side));
    const bool is_upright = side == Sides::Left || side == Sides::Right;
    const int length = is_upright ? group.TextRect.Height() : group.TextRect.Width();
    const int place = int(box.Alignment()) % 3;  // At the start, in the middle or at the end.
    const int spare = (is_upright ? room.Height() : room.Width()) - length, before = place * spare / 2;
    group.TextRect = is_upright ? TRect{room.Left, room.Top + before, room.Right, room.Top + before + length}
                                : TRect{room.Left + before, room.Top, room.Left + before + length, room.Bottom};
}

void TqvGroupBoxViewData::ComputeLayout(TCanvas& canvas, const TRect& bounds, const EditMouse& mouse,
                                        TqvCustomEditViewInfo& info) {
    TqvCustomEditViewData::ComputeLayout(canvas, bounds, mouse, info);
    auto& group = static_cast<TqvGroupBoxViewInfo&>(info);
    const TqvCustomGroupBox* const box = IsInplace() ? nullptr : GroupBox();
    group.Painter = &Style().LookAndFeel().Painter();
    group.IsPanel = box && box->PanelStyle().Active();
    group.PanelFill = CalculatePanelFill(group);
    group.OuterFrame = CalculateOuterFrame(group);
    group.Text = box ? box->Caption() : QString();
    group.TextRect = group.CaptionArea = {};
    if (!group.Text.isEmpty())
        CalculateCaption(*box, group);
}

TRect TqvGroupBoxViewData::CalculateOuterFrame(const TqvGroupBoxViewInfo& group) const {
    const int shadow = group.Shadow ? ContainerShadowWidth : 0;
    if (group.IsPanel || AddedPainter())
        return RectInsideMargins(group.Bounds, {0, 0, shadow, shadow});
    if (!NativeStyle)
        return group.FrameBounds();
    TRect margins;
    if (const Sides side = CaptionSide(); side != Sides::None)
        EdgeOf(margins, side) = FontHeight(group.Font) / 2;
    return RectInsideMargins(group.Bounds, margins);
}

void TqvGroupBoxViewData::CalculateCaption(const TqvCustomGroupBox& box, TqvGroupBoxViewInfo& group) const {
    const TFont font = group.PreparedFont();
    if (group.IsPanel) {
        const TqvPanelStyle& panel = box.PanelStyle();
        const TRect inside = group.OuterFrame.Inflated(-group.BorderWidth, -group.BorderWidth);
        const PanelCaption caption =
            LayOutPanelCaption(box.Alignment(), inside, panel.CaptionIndent(), panel.WordWrap(), font, group.Text);
        group.TextRect = caption.Text;
        group.CaptionArea = caption.Text.Intersected(caption.Room);
        group.CaptionFormat = caption.Format;
        group.CaptionTurn = Rotation::None;
        return;
    }
    group.CaptionFormat = TextFormat::SingleLine;
    group.CaptionTurn = CaptionRotation(box.Alignment());
    const TRect rect =
        FrameCaptionRect(box.Alignment(), {group.Bounds.Width(), group.Bounds.Height()},
                         TextSize(font, group.Text, group.CaptionFormat), group.Shadow ? ContainerShadowWidth : 0);
    group.TextRect = group.CaptionArea = rect.MovedBy(group.Bounds.TopLeft());
    if (AddedPainter() && CaptionSide() != Sides::None)
        PlaceCaptionInStrip(box, group);
}

std::optional<TqvGroupBoxViewInfo::Gradient> TqvGroupBoxViewData::CalculatePanelFill(
    const TqvGroupBoxViewInfo& group) const {
    if (!group.IsPanel || AddedPainter() || group.Painter->PainterStyle() != PainterStyle::Office11 ||
        Edit->IsTransparent())
        return {};
    const TColor top = Office11HeaderColor(), bottom = Office11HeaderBottomColor();
    switch (GroupBox()->PanelStyle().OfficeBackgroundKind()) {
        case TqvPanelOffice11BackgroundKind::Gradient: return {{top, bottom}};
        case TqvPanelOffice11BackgroundKind::Office11Color: return {{BlendColorsPercent(top, bottom, 50), clDefault}};
        case TqvPanelOffice11BackgroundKind::StyleColor: break;
    }
    return {{group.BackgroundColor, clDefault}};
}

// --- The picture

void TqvGroupBoxViewInfo::Offset(int dx, int dy) {
    TqvCustomTextEditViewInfo::Offset(dx, dy);
    OuterFrame = OuterFrame.MovedBy(dx, dy);
    CaptionArea = CaptionArea.MovedBy(dx, dy);
}

void TqvGroupBoxViewInfo::DoPaint(TCanvas& canvas) const {
    if (IsInplace)
        return DrawEditFrame(canvas);
    DrawBackground(canvas);
    DrawCaption(canvas);
    DrawFrame(canvas);
    DrawButtons(canvas);
}

void TqvGroupBoxViewInfo::DrawBackground(TCanvas& canvas) const {
    const SavedState saved(canvas);
    if (Shadow)
        PaintContainerShadow(canvas, OuterFrame);
    if (Transparent)
        return;
    VisualStyleEngine* const engine =
        Edit && Edit->HasParentBackground() ? VisualStyleFor(StyleClass::Button) : nullptr;
    if (Edit && Edit->IsTransparent())
        PaintParentBackground(*Edit, canvas, Bounds, true);
    else if (engine && (IsPanel || engine->IsPartlyTransparent(GroupBoxPart(Enabled))))
        DrawParentBackground(*Edit, canvas, Bounds);
    else
        canvas.FillRect(Bounds, BackgroundColor);
    if (AddedPainter)
        return DrawAddedBackground(canvas);
    if (PanelFill) {
        const int border = BorderStyle == TqvEditBorderStyle::None ? 0 : Painter->ControlBorderWidth();
        Painter->DrawGroupBoxBackground(canvas, *Edit, OuterFrame.Inflated(-border, -border), PanelFill->From,
                                        PanelFill->To);
    }
}

// With its frame.
void TqvGroupBoxViewInfo::DrawAddedBackground(TCanvas& canvas) const {
    const TqvCustomLookAndFeelPainter& painter = *AddedPainter;  // The handler may choose another look.
    auto* const box = static_cast<TqvCustomGroupBox*>(Edit);
    if (box && box->DoCustomDrawContentBackground(canvas, OuterFrame, painter))
        return;
    const bool has_border = BorderStyle != TqvEditBorderStyle::None;
    if (IsPanel) {
        painter.FillGroupBoxContent(canvas, OuterFrame);
        if (has_border)
            painter.DrawPanelBorder(canvas, OuterFrame);
    } else if (has_border) {
        painter.DrawGroupBoxCaptionFrame(canvas, OuterFrame, box && !Text.isEmpty() ? box->CaptionSide() : Sides::None);
    } else if (box) {
        painter.DrawGroupBoxBackground(canvas, *box, OuterFrame, BackgroundColor, clDefault);
    }
}

void TqvGroupBoxViewInfo::DrawCaption(TCanvas& canvas) const {
    if (CaptionArea.IsEmpty())
        return;
    const SavedState saved(canvas);
    canvas.IntersectClip(CaptionArea);
    canvas.Font = TextFont();
    if (Edit && static_cast<TqvCustomGroupBox*>(Edit)->DoCustomDrawCaption(canvas, CaptionArea, *Painter))
        return;
    const TqvCustomLookAndFeelPainter* const painter = AddedPainter ? AddedPainter
                                                       : IsNative() ? &NativePainter()
                                                                    : nullptr;
    const TColor color = !painter  ? clDefault
                         : IsPanel ? painter->GroupBoxTextColor()
                                   : painter->GroupBoxCaptionTextColor(Enabled);
    if (AddedPainter && !IsPanel)
        AddedPainter->DrawGroupBoxCaptionBackground(
            canvas, CaptionArea, Edit ? static_cast<TqvCustomGroupBox*>(Edit)->CaptionSide() : Sides::None);
    DrawTextRotated(canvas, Text, TextRect, CaptionFormat, color, CaptionTurn);
}

void TqvGroupBoxViewInfo::DrawFrame(TCanvas& canvas) const {
    if (BorderStyle == TqvEditBorderStyle::None || AddedPainter)
        return;
    const SavedState saved(canvas);
    if (!IsPanel && !CaptionArea.IsEmpty())
        canvas.ExcludeClip(CaptionArea);

    if (IsNative() && IsPanel) {
        Painter->DrawControlBorder(canvas, OuterFrame);
    } else if (IsNative()) {
        NativePainter().DrawGroupBoxBorder(canvas, OuterFrame, Enabled);
    } else if (BorderStyle == TqvEditBorderStyle::Flat) {
        FlatPainter().DrawGroupBoxBorder(canvas, OuterFrame, Enabled, Edges);
    } else if (BorderStyle != TqvEditBorderStyle::ThreeD) {
        FrameRect(canvas, OuterFrame, BorderColor, BorderWidth, Edges);
    } else if (!Edit || Edit->Ctl3D()) {
        StandardPainter().DrawGroupBoxBorder(canvas, OuterFrame, Enabled, Edges);
    } else {
        FrameRect(canvas, OuterFrame, clWindowFrame, 1, Edges);
        FrameRect(canvas, InflateRectAtEdges(OuterFrame, -1, Edges), BackgroundColor, 1, Edges);
    }
}

}  // namespace kwv
