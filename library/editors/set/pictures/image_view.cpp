#include "library/editors/set/pictures/image_view.h"

#include "library/base/geometry.h"
#include "library/editors/set/pictures/image_edit.h"
#include "library/editors/view/edit_drawing.h"
#include "platform/drawing/text.h"
#include "platform/values/rounding.h"

namespace kwv {

namespace {

constexpr TextFormats CaptionFormat =
    TextFormat::SingleLine | TextFormat::Center | TextFormat::VCenter | TextFormat::NoPrefix;

TSize SizeOf(const TPicture& picture) { return {picture.Width(), picture.Height()}; }

}  // namespace

// --- where a picture stands

bool PictureFit::Scales(TSize picture, const TRect& room) const {
    return Stretch || (Proportional && (picture.Width > room.Width() || picture.Height > room.Height()));
}

TRect PictureFit::Destination(TSize picture, const TRect& room) const {
    TRect place = RectFromBounds(room.Left, room.Top, picture.Width, picture.Height);
    if (Scales(picture, room))
        place = Proportional ? RectFitAspect(room, picture) : room;
    return Center ? CenterRectInRect(room, {place.Width(), place.Height()}) : place.MovedBy(-Scrolled);
}

// --- layout

TqvCustomImageProperties& TqvImageViewData::Properties() const {
    return static_cast<TqvCustomImageProperties&>(TqvCustomEditViewData::Properties());
}

void TqvImageViewData::Load(TPicture& picture, const Variant& value) const {
    LoadPictureFromValue(picture, Properties().GetGraphicClass(Position, GraphicUse::Reading), value);
    ApplyTransparency(picture, Properties().GraphicTransparency());
}

void TqvImageViewData::EditValueToDrawValue(TCanvas&, const Variant& value, TqvCustomEditViewInfo& info) {
    Load(static_cast<TqvImageViewInfo&>(info).CellPicture, value);
}

void TqvImageViewData::ComputeLayout(TCanvas& canvas, const TRect& bounds, const EditMouse& mouse,
                                     TqvCustomEditViewInfo& info) {
    TqvCustomEditViewData::ComputeLayout(canvas, bounds, mouse, info);
    const TqvCustomImageProperties& properties = Properties();
    auto& own = static_cast<TqvImageViewInfo&>(info);
    own.Fit = {properties.Center(), properties.Proportional(), properties.Stretch(), Scrolled};
    own.Caption = properties.Caption();
    own.ShowFocusRect = properties.ShowFocusRect() && Focused && !IsInplace();
    if (Edit && !IsInplace())
        own.Transparent = Edit->IsTransparent();
}

// --- sizes

TSize TqvImageViewData::GetContentSize(TCanvas&, const Variant& value, const TqvEditSizeProperties& limits) {
    if (!Edit)
        return GetCellContentSize(value, limits);
    if (!IsInplace())
        return SizeOf(static_cast<const TqvCustomImage*>(Edit)->Picture());
    const TRect inside = RectInsideMargins(Edit->ClientRect(), GetBorderExtent());
    return {inside.Width(), inside.Height()};
}

TSize TqvImageViewData::GetCellContentSize(const Variant& value, const TqvEditSizeProperties& limits) const {
    const TqvCustomImageProperties& properties = Properties();
    if (!CanHoldBytes(value) && !properties.Caption().isEmpty())
        return TextSize(VisibleFont(), properties.Caption(), CaptionFormat);
    TPicture picture;
    Load(picture, value);
    if (picture.IsEmpty())
        return {0, properties.EmptyCellHeight()};

    const auto [width, height] = SizeOf(picture);
    if (properties.Stretch() || properties.Proportional()) {
        if (limits.Width >= 0 && width > limits.Width)
            return {limits.Width, MulDiv(height, limits.Width, width)};
        if (limits.Width < 0 && limits.Height >= 0 && height > limits.Height)
            return {MulDiv(width, limits.Height, height), limits.Height};
    }
    return {width, height};
}

// --- painting

const TPicture& TqvImageViewInfo::Picture() const {
    return Edit && !IsPaintCopy ? static_cast<const TqvCustomImage*>(Edit)->Picture() : CellPicture;
}

void TqvImageViewInfo::DoPaint(TCanvas& canvas) const {
    if (Transparent && !IsInplace)
        DrawBackgroundKind(canvas, Bounds);
    DrawEditFrame(canvas);

    const SavedState saved(canvas);
    TRect shown = ClientRect;
    if (ShowFocusRect)
        DrawFrameAndShrink(canvas, shown, clWindowFrame);
    canvas.IntersectClip(shown);
    if (const TPicture& picture = Picture(); !picture.IsEmpty()) {
        canvas.StretchDraw(Fit.Destination(SizeOf(picture), ClientRect), *picture.Graphic());
    } else if (!Caption.isEmpty()) {
        canvas.Font = Font;
        canvas.Font.Color = TextColor;
        DrawText(canvas, Caption, ClientRect, CaptionFormat);
    }
}

}  // namespace kwv
