#include "library/foundation/pictures/png.h"

#include "library/foundation/drawing/resampling.h"
#include "platform/base/stream.h"
#include "platform/objects/class_info.h"

namespace kwv {

const ClassInfo& TqkPNGImage::Info() {
    static const ClassInfo info = Describe<TqkPNGImage>("TqkPNGImage", TEncodedGraphic::Info());
    return info;
}

bool TqkPNGImage::IsEqualTo(const TGraphic& image) const {
    if (Width() != image.Width() || Height() != image.Height())
        return false;
    const auto pixels = [](const TGraphic& graphic) {
        return graphic.ToImage().convertToFormat(QImage::Format_ARGB32);
    };
    return IsEmpty() || pixels(*this) == pixels(image);
}

void TqkPNGImage::Draw(TCanvas& canvas, const TRect& rect) const {
    PaintRectToDC(canvas, rect, {0, 0, Width(), Height()});
}

void TqkPNGImage::PaintRectToDC(TCanvas& canvas, const TRect& rect, const TRect& part) const {
    if (part.IsEmpty() || rect.IsEmpty())
        return;
    const QImage whole = ToImage();
    const bool is_whole = part.ToQt() == whole.rect();
    const QSize size = rect.ToQt().size();
    // Of a picture that is larger than the canvas only a part shows, and keeping it all would take much memory.
    const bool fits = size.width() <= canvas.Size().Width && size.height() <= canvas.Size().Height;
    if (!is_whole || !fits || size == whole.size())
        return DrawSmoothly(canvas, rect, is_whole ? whole : whole.copy(part.ToQt()));
    if (stretched_.size() != size || stretched_from_ != whole.cacheKey()) {
        stretched_ = StretchLanczos3(whole, {size.width(), size.height()});
        stretched_from_ = whole.cacheKey();
    }
    canvas.AlphaBlend(rect, stretched_, TRect::FromQt(stretched_.rect()), 255, true);
}

void TqkPNGImage::SaveToClipboard(QMimeData& data) const {
    TEncodedGraphic::SaveToClipboard(data);
    if (!IsEmpty())
        data.setImageData(TGraphic::ToImage());
}

void TqkPNGImage::LoadFromStream(TStream& stream) {
    constexpr QByteArrayView BitmapSignature = "BM";
    const std::int64_t start = stream.Position();
    const bool is_bitmap =
        stream.Left() >= BitmapSignature.size() && stream.ReadBytes(BitmapSignature.size()) == BitmapSignature;
    stream.SetPosition(start);
    if (!is_bitmap)
        return TEncodedGraphic::LoadFromStream(stream);
    TBitmap bitmap;
    bitmap.LoadFromStream(stream);
    Assign(bitmap);
}

}  // namespace kwv
