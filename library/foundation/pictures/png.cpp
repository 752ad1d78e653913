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
    const QImage whole = ToImage();
    if (!part.IsEmpty())
        DrawSmoothly(canvas, rect, part.ToQt() == whole.rect() ? whole : whole.copy(part.ToQt()));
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
