#include "library/foundation/drawing/bitmap.h"

#include "library/base/errors.h"
#include "library/base/geometry.h"
#include "library/foundation/drawing/compressed_data.h"
#include "platform/objects/class_info.h"

namespace kwv {

const ClassInfo& TqvBitmap::Info() {
    static const ClassInfo info = Describe<TqvBitmap>("TqvBitmap", TBitmap::Info());
    return info;
}
const ClassInfo& TqvBitmap32::Info() {
    static const ClassInfo info = Describe<TqvBitmap32>("TqvBitmap32", TqvBitmap::Info());
    return info;
}

TqvBitmap& TqvBitmap::operator=(const TqvBitmap& other) {
    CompressData = other.CompressData;
    TBitmap::operator=(other);
    return *this;
}

void TqvBitmap::EndUpdate(bool force_changed) {
    if (force_changed && changes_.IsLocked())
        changes_.Changed();
    changes_.EndUpdate();
}

void TqvBitmap::CopyBitmapRect(const TBitmap& source, const TRect& target, TPoint from, RasterOp rop) {
    Canvas().DrawImage(target, source.ToImage(), RectFromBounds(from.X, from.Y, target.Width(), target.Height()), rop);
    Changed();
}

void TqvBitmap::Rotate(Rotation rotation, bool flip) {
    const Updating update(*this);
    RotateBitmap(*this, rotation, flip);
}

void TqvBitmap::ReadData(TStream& stream) {
    const std::optional<QByteArray> data = ReadCompressedData(stream);
    if (!data)
        return TBitmap::ReadData(stream);
    TMemoryStream plain(*data);
    TBitmap::ReadData(plain);
}

void TqvBitmap::WriteData(TStream& stream) const {
    if (!CompressData)
        return TBitmap::WriteData(stream);
    TMemoryStream plain;
    TBitmap::WriteData(plain);
    WriteCompressedData(stream, plain.Bytes(), std::max(1, BitsPerPixel(Format()) / 8));
}

// --- Always 32 bits

void TqvBitmap32::Clear() { Canvas().FillRect(ClientRect(), clBlack); }

void TqvBitmap32::SetFormat(PixelFormat format) {
    if (BitsPerPixel(format) != 32)
        throw EqkException(u"Wrong PixelFormat"_tr);
    TqvBitmap::SetFormat(format);
}

void TqvBitmap32::Assign(const TPersistent& source) {
    const auto* const bitmap = dynamic_cast<const TBitmap*>(&source);
    if (!bitmap || BitsPerPixel(bitmap->Format()) == 32)
        return TqvBitmap::Assign(source);
    TBitmap converted(*bitmap);
    converted.SetFormat(PixelFormat::Bit32);
    TqvBitmap::Assign(converted);
}

void TqvBitmap32::LoadFromStream(TStream& stream) {
    TBitmap loaded;
    loaded.LoadFromStream(stream);
    Assign(loaded);
}

}  // namespace kwv
