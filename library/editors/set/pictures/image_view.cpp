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

// A picture, and what it was read from.
struct ReadPicture {
    QByteArray Bytes;
    const ClassInfo* GraphicClass = nullptr;
    TqvImageTransparency Transparency = TqvImageTransparency::Default;
    TPicture Picture;

    bool IsFrom(const QByteArray& bytes, const ClassInfo* graphic_class, TqvImageTransparency transparency) const {
        const bool is_same_memory = bytes.constData() == Bytes.constData() && bytes.size() == Bytes.size();
        return GraphicClass == graphic_class && Transparency == transparency && (is_same_memory || bytes == Bytes);
    }
};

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

// A table lays out all its cells anew at each change, and a photograph takes long to decode. The new cells come before
// the memory of the old ones goes, so they find their pictures here. None is kept for longer than a cell has it.
std::shared_ptr<const TPicture> TqvImageViewData::ReadCellPicture(const Variant& value) const {
    static std::vector<std::weak_ptr<const ReadPicture>> pictures;
    const QByteArray bytes = BytesOfValue(value);
    const ClassInfo* const graphic_class = Properties().GetGraphicClass(Position, GraphicUse::Reading);
    const TqvImageTransparency transparency = Properties().GraphicTransparency();
    for (const auto& link : pictures)
        if (const auto known = link.lock(); known && known->IsFrom(bytes, graphic_class, transparency))
            return {known, &known->Picture};

    const auto read = std::make_shared<ReadPicture>(bytes, graphic_class, transparency);
    LoadPictureFromValue(read->Picture, graphic_class, value);
    ApplyTransparency(read->Picture, transparency);
    std::erase_if(pictures, [](const auto& link) { return link.expired(); });
    pictures.push_back(read);
    return {read, &read->Picture};
}

void TqvImageViewData::EditValueToDrawValue(TCanvas&, const Variant& value, TqvCustomEditViewInfo& info) {
    static_cast<TqvImageViewInfo&>(info).CellPicture = ReadCellPicture(value);
    measured_.reset();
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

TSize TqvImageViewData::GetCellContentSize(const Variant& value, const TqvEditSizeProperties& limits) {
    const TqvCustomImageProperties& properties = Properties();
    if (!CanHoldBytes(value) && !properties.Caption().isEmpty())
        return TextSize(VisibleFont(), properties.Caption(), CaptionFormat);
    measured_ = ReadCellPicture(value);
    if (measured_->IsEmpty())
        return {0, properties.EmptyCellHeight()};

    const auto [width, height] = SizeOf(*measured_);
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
    static const TPicture none;
    if (Edit && !IsPaintCopy)
        return static_cast<const TqvCustomImage*>(Edit)->Picture();
    return CellPicture ? *CellPicture : none;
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
