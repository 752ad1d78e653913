#include "library/foundation/drawing/image_list.h"

#include "library/base/geometry.h"
#include "library/foundation/drawing/glyphs.h"
#include "platform/base/scope.h"
#include "platform/objects/class_info.h"
#include "platform/objects/object_text.h"

namespace kwv {

const ClassInfo& TqvImageList::Info() {
    static const ClassInfo info = Describe<TqvImageList>("TqvImageList", TCustomImageList::Info())
                                      .Property("Width", &TqvImageList::Width, &TqvImageList::SetWidth, 16)
                                      .Property("Height", &TqvImageList::Height, &TqvImageList::SetHeight, 16)
                                      .Field("CompressData", &TqvImageList::CompressData, false)
                                      .Object("ImageInfo", &TqvImageList::StoredImages)
                                      .Event("OnChange", &TqvImageList::OnChange);
    return info;
}

TqvImageList::TqvImageList(TComponent* owner) : TCustomImageList(owner) {
    changes_ = Changes.Add([this](TCustomImageList&) { OnChange(*this); });
    stored_images_.OnChange = [this] { TakeStoredImages(); };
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

// --- Drawing

void TqvImageList::Draw(TCanvas& canvas, int x, int y, int index, bool enabled) const {
    DrawImage(canvas, RectFromBounds(x, y, Width(), Height()), index, enabled);
}

void TqvImageList::DrawImage(TCanvas& canvas, const TRect& rect, int index, bool enabled, bool stretch,
                             bool smooth) const {
    const TRect place = stretch ? rect : CenterRectInRect(rect, {Width(), Height()});
    if (!AlphaBlending && !stretch)
        return TCustomImageList::Draw(canvas, place.Left, place.Top, index, enabled);
    GlyphOptions options;
    options.Smooth = smooth;
    DrawGlyphOrImage(canvas, place, *this, index, enabled ? GlyphDrawMode::Normal : GlyphDrawMode::Disabled, options);
}

// --- In a form

void TqvImageList::DefineProperties(ExtraEntries& entries) {
    const auto ignore = [](const Variant&) {};
    entries.Value(
        QStringLiteral("FormatVersion"), ignore, [] { return Variant(1); }, true);
    entries.Value(QStringLiteral("DesignInfo"), ignore, {}, false);  // where a designer has put it
}

TqvImageInfoCollection& TqvImageList::StoredImages() {
    const InScope filling(is_filling_, true);
    stored_images_.Clear();
    for (int i = 0; i < Count(); ++i) {
        TqvImageInfoItem& item = stored_images_.Add();
        ReadImage(*this, i, item.Image, item.Mask);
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
    stored_images_.Clear();
}

}  // namespace kwv
