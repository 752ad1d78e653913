#include "platform/drawing/image_list.h"

#include "platform/drawing/pixels.h"
#include "platform/objects/class_info.h"

namespace kwv {

namespace {

constexpr int MostPictures = 0xFFFF;  // stored lists can't count further

QImage WithAlpha(const QImage& picture) { return picture.convertToFormat(QImage::Format_ARGB32_Premultiplied); }

// Nothing is left of the pixels for which the test holds.
template <class Test>
void Erase(QImage& picture, Test is_left_out) {
    for (int y = 0; y < picture.height(); ++y)
        for (int x = 0; x < picture.width(); ++x)
            if (QRgb& pixel = PixelRow(picture, y)[x]; is_left_out(x, y, pixel))
                pixel = 0;
}

QImage Masked(const TBitmap& image, const TBitmap* mask) {
    QImage picture = WithAlpha(image.ToImage());
    if (mask) {
        const QImage stencil = mask->ToImage().convertToFormat(QImage::Format_RGB32);
        Erase(picture, [&](int x, int y, QRgb) {
            return stencil.rect().contains(x, y) && (PixelRow(stencil, y)[x] & ~NoAlpha) != 0;
        });
    }
    return picture;
}

// The shape of a picture in one colour. What is white in it counts as background.
QImage Silhouette(QImage picture, TColor color) {
    Erase(picture, [](int, int, QRgb pixel) { return qAlpha(pixel) < 128 || pixel == 0xFFFFFFFF; });
    for (int y = 0; y < picture.height(); ++y)
        for (QRgb& pixel : std::span(PixelRow(picture, y), std::size_t(picture.width())))
            pixel = pixel == 0 ? 0 : ToPixel(color);
    return picture;
}

}  // namespace

const ClassInfo& TCustomImageList::Info() {
    static const ClassInfo info = Describe<TCustomImageList>("TCustomImageList", TComponent::Info());
    return info;
}

void TCustomImageList::SetSize(int width, int height) {
    const TSize size{std::max(width, 1), std::max(height, 1)};
    if (size == size_)
        return;
    size_ = size;
    cells_.clear();
    Changed();
}

void TCustomImageList::Assign(const TPersistent& source) {
    const auto* const images = dynamic_cast<const TCustomImageList*>(&source);
    if (!images)
        return TComponent::Assign(source);
    std::vector<QImage> cells;
    for (int i = 0; i < images->Count(); ++i)
        cells.push_back(images->Picture(i));
    size_ = images->size_;
    cells_ = std::move(cells);
    Changed();
}

int TCustomImageList::Add(const TBitmap& image, const TBitmap* mask) { return AddCells(Masked(image, mask)); }

int TCustomImageList::AddMasked(const TBitmap& image, TColor mask_color) {
    QImage picture = WithAlpha(image.ToImage());
    if (mask_color != clNone && !picture.isNull()) {
        const QRgb key = mask_color == clDefault ? picture.pixel(0, picture.height() - 1) : ToPixel(mask_color);
        Erase(picture, [key](int, int, QRgb pixel) { return pixel == key; });
    }
    return AddCells(picture);
}

int TCustomImageList::AddCells(const QImage& picture) {
    const int first = Count();
    const std::int64_t added = std::int64_t(picture.width() / Width()) * (picture.height() / Height());
    if (added > MostPictures - first)  // each of them takes far more memory than a pixel in a strip
        throw EInvalidOperation(u"An image list can't hold more than %1 pictures"_tr.arg(MostPictures));
    for (int top = 0; top + Height() <= picture.height(); top += Height())
        for (int left = 0; left + Width() <= picture.width(); left += Width())
            cells_.push_back(picture.copy(left, top, Width(), Height()));
    if (Count() == first)
        return -1;
    Changed();
    return first;
}

void TCustomImageList::Replace(int index, const TBitmap& image, const TBitmap* mask) {
    CheckListIndex(index, int(cells_.size()));
    cells_[std::size_t(index)] = Masked(image, mask).copy(0, 0, Width(), Height());
    Changed();
}

void TCustomImageList::Move(int from, int to) {
    CheckListIndex(from, int(cells_.size()));
    CheckListIndex(to, int(cells_.size()));
    if (from == to)
        return;
    const auto moved = cells_.begin() + from, target = cells_.begin() + to;
    if (from < to)
        std::rotate(moved, moved + 1, target + 1);
    else
        std::rotate(target, moved, moved + 1);
    Changed();
}

void TCustomImageList::Delete(int index) {
    CheckListIndex(index, int(cells_.size()));
    cells_.erase(cells_.begin() + index);
    Changed();
}

void TCustomImageList::Clear() {
    if (cells_.empty())
        return;
    cells_.clear();
    Changed();
}

QImage TCustomImageList::Picture(int index) const {
    return index >= 0 && index < int(cells_.size()) ? cells_[std::size_t(index)] : QImage();
}

void TCustomImageList::Draw(TCanvas& canvas, int x, int y, int index, bool enabled) const {
    const QImage picture = Picture(index);
    if (picture.isNull())
        return;
    const auto draw = [&](const QImage& image, int offset) {
        const TRect place{x + offset, y + offset, x + offset + image.width(), y + offset + image.height()};
        canvas.AlphaBlend(place, image, {0, 0, image.width(), image.height()}, 255, true);
    };
    if (enabled)
        return draw(picture, 0);
    draw(Silhouette(picture, clBtnHighlight), 1);  // engraved: light falls on its lower right edge
    draw(Silhouette(picture, clBtnShadow), 0);
}

// --- Who shows it

TCustomImageList::~TCustomImageList() {
    if (!IsReleased())
        TCustomImageList::BeforeDestruction();
}

void TCustomImageList::BeforeDestruction() {
    TComponent::BeforeDestruction();
    Changes.Tell(*this);
}

void ImagesInUse::Set(TCustomImageList* value) {
    if (list_ == value)
        return;
    list_ = value;
    changes_ = value ? value->Changes.Add([this](TCustomImageList&) { changed_(); }) : Listening();
    changed_();
}

}  // namespace kwv
