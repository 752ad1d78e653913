#include "imaging/gif/gif_frame.h"

#include "imaging/gif/color_reduction.h"
#include "imaging/gif/gif_comment.h"
#include "imaging/gif/gif_control.h"
#include "imaging/gif/gif_errors.h"
#include "imaging/gif/gif_image.h"
#include "imaging/gif/gif_pixels.h"
#include "platform/drawing/pixels.h"
#include "platform/objects/class_info.h"

namespace kwv {

namespace {

// Lets whoever watches the image know how far a work is, and how it ends.
template <class Work>
auto Watched(TGIFImage& image, Work work) {
    const auto tell = [&image](ProgressStage stage, int percent, const QString& message = {}) {
        image.OnProgress(image, stage, percent, message);
    };
    tell(ProgressStage::Starting, 0);
    try {
        auto result = work([&](int percent) { tell(ProgressStage::Running, percent); });
        tell(ProgressStage::Ending, 100);
        return result;
    } catch (const Exception& error) {
        tell(ProgressStage::Ending, 0, error.Message());
        throw;
    }
}

// The entry that a file names as transparent. Others may have the same colour, for pixels that do show.
int TransparentIndex(const GifPicture& picture, TColor color) {
    const int named = ControlOf(picture).TransparentIndex;
    if (named >= 0 && picture.Colors[std::size_t(named)] == color)
        return named;
    const auto found = std::ranges::find(picture.Colors, color);
    return found == picture.Colors.end() ? -1 : int(found - picture.Colors.begin());
}

// Stands where a graphic covers nothing.
constexpr TColor Uncovered = clFuchsia;

// A GIF knows nothing between opaque and transparent.
QImage WithoutAlpha(const QImage& picture) {
    constexpr int Opaque = 128;
    const QRgb uncovered = ToPixel(Uncovered);
    QImage colors = picture.convertToFormat(QImage::Format_ARGB32);
    for (int y = 0; y < colors.height(); ++y)
        for (QRgb& pixel : std::span(PixelRow(colors, y), std::size_t(colors.width()))) {
            const QRgb color = pixel | NoAlpha;
            pixel = qAlpha(pixel) < Opaque ? uncovered : color == uncovered ? color ^ 1 : color;
        }
    colors.reinterpretAsFormat(QImage::Format_RGB32);
    return colors;
}

TBitmap Drawn(const TGraphic& graphic) {
    TBitmap bitmap(graphic.Width(), graphic.Height(), PixelFormat::Bit24);
    bitmap.Canvas().FillRect({0, 0, graphic.Width(), graphic.Height()}, Uncovered);
    bitmap.Canvas().Draw(0, 0, graphic);
    bitmap.FreeCanvas();
    return bitmap;
}

}  // namespace

const ClassInfo& TGIFFrame::Info() {
    static const ClassInfo info = Describe<TGIFFrame>("TGIFFrame", TPersistent::Info());
    return info;
}

TGIFFrame::TGIFFrame(TGIFImage& owner, GifPicture picture) : owner_(&owner), picture_(std::move(picture)) {
    MakeRoomForTransparent(picture_);
    const GifControl control = ControlOf(picture_);
    if (control.TransparentIndex >= 0)
        TransparentColor = picture_.Colors[std::size_t(control.TransparentIndex)];
    FrameDelay = control.Delay;
    DisposalMethod = control.DisposalMethod;
}

void TGIFFrame::SetTopLeft(TPoint value) {
    if (picture_.TopLeft == value)
        return;
    picture_.TopLeft = value;
    owner_->FramesChanged();
}

bool TGIFFrame::LocalColors() const { return IsPacked() && picture_.Colors != owner_->header_.Colors; }

QStringList TGIFFrame::Comment() const {
    const GifExtension* const comment = FindExtension(picture_.Extensions, GifExtension::Kind::Comment);
    return comment ? LinesOfBlocks(comment->Blocks) : QStringList();
}

void TGIFFrame::SetComment(const QStringList& lines) {
    GifExtension* comment = FindExtension(picture_.Extensions, GifExtension::Kind::Comment);
    if (!comment)
        comment = &picture_.Extensions.emplace_back();
    comment->Blocks = BlocksOfLines(lines);
}

// --- From one form to the other

TBitmap TGIFFrame::Bitmap() const {
    const auto unpack = [this](const PercentDone& progress) { return UnpackPixels(picture_, progress); };
    if (bitmap_.IsEmpty() && IsPacked()) {
        owner_->MakeRoomFor(*this);
        bitmap_ = TBitmap(Watched(*owner_, unpack));
        is_unpacked_ = true;
    }
    return bitmap_;
}

void TGIFFrame::DropUnpacked() const {
    if (std::exchange(is_unpacked_, false))
        bitmap_ = {};
}

void TGIFFrame::Pack() const {
    if (bitmap_.IsEmpty())
        FailGif(QStringLiteral("No GIF Data to write"));
    const TReductionMethod method = Grayscale ? TReductionMethod::Grayscale : DefaultReductionMethod;
    const TBitmap indexed = HasPalette(bitmap_.Format()) ? bitmap_ : ReduceColors(bitmap_, method, TransparentColor);
    const BitmapPixels pixels{indexed.Indexes(), indexed.Format()};
    picture_.Data = Watched(*owner_, [&](const PercentDone& progress) { return PackPixels(pixels, progress); });
    picture_.Colors = indexed.Palette();
}

GifPicture TGIFFrame::Packed() const {
    if (!IsPacked())
        Pack();
    GifPicture picture = picture_;
    SetControl({TransparentIndex(picture, TransparentColor), FrameDelay, DisposalMethod}, picture);
    std::erase_if(picture.Extensions, [](const GifExtension& extension) {
        return extension.Is == GifExtension::Kind::Comment && extension.Blocks.isEmpty();
    });
    return picture;
}

// --- To others

TBitmap TGIFFrame::TransparentBitmap() const {
    TBitmap bitmap = Bitmap();
    if (TransparentColor == clNone)
        return bitmap;
    TColor transparent = TransparentColor;
    std::vector<TColor> palette = bitmap.Palette();
    const int index = TransparentIndex(picture_, TransparentColor);
    if (index >= 0 && std::ranges::count(palette, transparent) > 1) {
        // A bitmap knows the transparent pixels by their colour, so no others may have it.
        for (TColor bits = 1; std::ranges::count(palette, transparent) > 0; ++bits)
            transparent = TransparentColor ^ bits;
        palette[std::size_t(index)] = transparent;
        bitmap.SetPalette(palette);
    }
    bitmap.SetTransparentColor(transparent);
    bitmap.SetTransparent(true);
    return bitmap;
}

void TGIFFrame::Draw(TCanvas& canvas, const TRect& rect, bool transparent) const {
    (transparent ? TransparentBitmap() : Bitmap()).Draw(canvas, rect);
}

void TGIFFrame::AssignTo(TPersistent& target) const {
    if (auto* const graphic = dynamic_cast<TGraphic*>(&target))
        graphic->Assign(TransparentBitmap());
    else
        TPersistent::AssignTo(target);
}

// --- From others

void TGIFFrame::Assign(const TPersistent& source) {
    Copy(source);
    owner_->FramesChanged();
}

void TGIFFrame::Copy(const TPersistent& source) {
    if (const auto* const frame = dynamic_cast<const TGIFFrame*>(&source)) {
        TGIFImage* const owner = owner_;
        *this = *frame;
        owner_ = owner;
    } else if (const auto* const gif = dynamic_cast<const TGIFImage*>(&source); gif && gif->Count() > 0) {
        Copy(gif->Frame(gif->FrameIndex()));
    } else if (const auto* const graphic = dynamic_cast<const TGraphic*>(&source)) {
        CopyGraphic(*graphic);
    } else {
        TPersistent::Assign(source);
    }
}

void TGIFFrame::CopyGraphic(const TGraphic& graphic) {
    TGIFFrame frame(*owner_);  // the graphic may be this frame's own bitmap
    const QImage image = graphic.IsEmpty() ? QImage() : graphic.ToImage();
    const auto* const bitmap = dynamic_cast<const TBitmap*>(&graphic);
    if (image.hasAlphaChannel()) {
        frame.TransparentColor = Uncovered;
        frame.bitmap_ = TBitmap(WithoutAlpha(image));
    } else if (bitmap) {
        frame.TransparentColor = bitmap->IsTransparent() ? bitmap->TransparentColor() : clNone;
        frame.bitmap_ = *bitmap;
        frame.bitmap_.SetTransparent(false);  // how to draw it is up to the frame
    } else if (graphic.IsTransparent() && !graphic.IsEmpty()) {
        frame.TransparentColor = Uncovered;
        frame.bitmap_ = Drawn(graphic);
    } else {
        frame.bitmap_ = TBitmap(image);
    }
    frame.picture_.Size = {frame.bitmap_.Width(), frame.bitmap_.Height()};
    Copy(frame);
}

}  // namespace kwv
