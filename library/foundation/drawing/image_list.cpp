#include "library/foundation/drawing/image_list.h"

#include "library/base/geometry.h"
#include "library/foundation/drawing/glyphs.h"
#include "platform/base/scope.h"
#include "platform/drawing/pixels.h"
#include "platform/objects/class_info.h"
#include "platform/objects/object_text.h"

#include <QPainter>

namespace kwv {

const ClassInfo& TqvImageList::Info() {
    static const ClassInfo info = Describe<TqvImageList>("TqvImageList", TCustomImageList::Info())
                                      .Property("Width", &TqvImageList::Width, &TqvImageList::SetWidth, 16)
                                      .Property("Height", &TqvImageList::Height, &TqvImageList::SetHeight, 16)
                                      .Field("BkColor", &TqvImageList::BkColor, clNone)
                                      .Field("BlendColor", &TqvImageList::BlendColor, clNone)
                                      .Field("DrawingStyle", &TqvImageList::DrawingStyle, DrawingStyle::Normal)
                                      .Field("ImageType", &TqvImageList::ImageType, ImageType::Image)
                                      .Field("ShareImages", &TqvImageList::ShareImages, false)
                                      .Field("CompressData", &TqvImageList::CompressData, false)
                                      .Object("ImageInfo", &TqvImageList::StoredImages)
                                      .Event("OnChange", &TqvImageList::OnChange);
    return info;
}

TqvImageList::TqvImageList(TComponent* owner) : TCustomImageList(owner) {
    changes_ = Changes.Add([this](TCustomImageList&) {
        if (!Is(ComponentState::Destroying))
            OnChange(*this);
    });
    stored_images_.OnChange = [this] { TakeStoredImages(); };
}

void TqvImageList::Assign(const TPersistent& source) {
    const Updating update(*this);
    TCustomImageList::Assign(source);
    if (const auto* const images = dynamic_cast<const TqvImageList*>(&source)) {
        AlphaBlending = images->AlphaBlending;
        BkColor = images->BkColor;
        BlendColor = images->BlendColor;
        DrawingStyle = images->DrawingStyle;
        ImageType = images->ImageType;
        ShareImages = images->ShareImages;
    }
}

// --- Pictures come and go

void TqvImageList::Insert(int index, const TBitmap& image, const TBitmap* mask) {
    if (index < 0 || index > Count())
        return;
    const Updating update(*this);
    const int first = Add(image, mask);
    for (int added = first; first >= 0 && added < Count(); ++added)
        Move(added, index + added - first);
}

void TqvImageList::Replace(int index, const TBitmap& image, const TBitmap* mask) {
    if (!HasImage(this, index))
        return;
    const Updating update(*this);
    const int before = Count();
    Insert(index + 1, image, mask);
    if (Count() > before)
        Delete(index);
}

void TqvImageList::Move(int from, int to) {
    if (HasImage(this, from) && HasImage(this, to))
        TCustomImageList::Move(from, to);
}

void TqvImageList::Delete(int index) {
    if (index == -1)
        Clear();
    else if (HasImage(this, index))
        TCustomImageList::Delete(index);
}

void TqvImageList::GetImage(int index, TBitmap& image, TBitmap& mask) const { ReadImage(*this, index, image, mask); }

TqvImageInfo TqvImageList::GetImageInfoAt(int index) const {
    TqvImageInfo info;
    GetImage(index, info.Image, info.Mask);
    info.Image.CompressData = info.Mask.CompressData = CompressData;
    return info;
}

// --- Drawing

void TqvImageList::Draw(TCanvas& canvas, int x, int y, int index, bool enabled) const {
    DrawImage(canvas, RectFromBounds(x, y, Width(), Height()), index, enabled);
}

void TqvImageList::DrawImage(TCanvas& canvas, const TRect& rect, int index, bool enabled, bool stretch,
                             bool smooth) const {
    const TRect place = stretch ? rect : CenterRectInRect(rect, {Width(), Height()});
    if (!AlphaBlending && !stretch)
        return DrawInStyle(canvas, place, index, enabled);
    GlyphOptions options;
    options.Smooth = smooth;
    DrawGlyphOrImage(canvas, place, *this, index, enabled ? GlyphDrawMode::Normal : GlyphDrawMode::Disabled, options);
}

void TqvImageList::DrawInStyle(TCanvas& canvas, const TRect& place, int index, bool enabled) const {
    if (!HasImage(this, index))
        return;
    const bool is_mask = ImageType == ImageType::Mask;
    if (is_mask || DrawingStyle != DrawingStyle::Transparent)
        if (const TColor behind = is_mask ? clWhite : BkColor; behind != clNone)
            canvas.FillRect(place, behind);
    TCustomImageList::Draw(canvas, place.Left, place.Top, index, enabled);

    const int tint = is_mask                                  ? 255
                     : DrawingStyle == DrawingStyle::Selected ? 128
                     : DrawingStyle == DrawingStyle::Focus    ? 64
                                                              : 0;
    if (tint == 0 || !enabled)
        return;
    const TColor blend = BlendColor == clNone || BlendColor == clDefault ? clHighlight : BlendColor;
    QImage shape = Picture(index);
    QPainter painter(&shape);
    painter.setCompositionMode(QPainter::CompositionMode_SourceIn);
    painter.fillRect(shape.rect(), QColor(ToPixel(is_mask ? clBlack : blend)));
    painter.end();
    canvas.AlphaBlend(place, shape, TRect::FromQt(shape.rect()), tint, true);
}

// --- In a form

void TqvImageList::DefineProperties(ExtraEntries& entries) {
    const auto ignore = [](const Variant&) {};
    entries.Value(QStringLiteral("FormatVersion"), ignore, [] { return Variant(1); }, true);
    entries.Value(QStringLiteral("DesignInfo"), ignore, {}, false);  // where a designer has put it
    entries.Binary(
        QStringLiteral("Bitmap"), [this](TStream& stream) { TakeStrips(ReadStoredStrips(stream)); }, {}, false);
}

void TqvImageList::TakeStrips(const StoredStrips& strips) {
    const Updating update(*this);
    Clear();
    SetSize(strips.Cell.Width, strips.Cell.Height);
    Add(strips.Images, strips.Masks.IsEmpty() ? nullptr : &strips.Masks);
    while (Count() > strips.Count)
        Delete(Count() - 1);
}

TqvImageInfoCollection& TqvImageList::StoredImages() {
    const InScope filling(is_filling_, true);
    if (std::vector<qint64> keys = PictureKeys(); keys != stored_keys_) {
        stored_images_.Clear();
        for (int i = 0; i < Count(); ++i)
            static_cast<TqvImageInfo&>(stored_images_.Add()) = GetImageInfoAt(i);
        stored_keys_ = std::move(keys);
    }
    for (int i = 0; i < stored_images_.Count(); ++i) {
        TqvImageInfoItem& item = stored_images_.Item(i);
        item.Image.CompressData = item.Mask.CompressData = CompressData;
    }
    return stored_images_;
}

void TqvImageList::TakeStoredImages() {
    if (is_filling_)
        return;
    const Updating update(*this);  // ends last: whoever hears of it may release this list
    const InScope filling(is_filling_, true);
    Clear();
    for (int i = 0; i < stored_images_.Count(); ++i) {
        const TqvImageInfoItem& item = stored_images_.Item(i);
        if (item.Mask.IsEmpty())
            AddMasked(item.Image, item.MaskColor);
        else
            Add(item.Image, &item.Mask);
    }
    if (!Is(ComponentState::Loading)) {
        stored_keys_ = PictureKeys();
        return;
    }
    stored_images_.Clear();  // nobody holds an item, and the pictures needn't be kept twice
    stored_keys_.clear();
}

std::vector<qint64> TqvImageList::PictureKeys() const {
    std::vector<qint64> keys;
    for (int i = 0; i < Count(); ++i)
        keys.push_back(Picture(i).cacheKey());
    return keys;
}

}  // namespace kwv
