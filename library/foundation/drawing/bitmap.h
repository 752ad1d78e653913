// Bitmaps of the library: one that can be stored compressed, and one that always has 32 bits a pixel.
#pragma once

#include "library/foundation/drawing/rotation.h"
#include "platform/base/change_lock.h"
#include "platform/drawing/bitmap.h"

namespace kwv {

class TqvBitmap : public TBitmap {
public:
    TqvBitmap() : TqvBitmap(0, 0) {}
    TqvBitmap(int width, int height, PixelFormat format = PixelFormat::Bit24) : TBitmap(width, height, format) {}
    explicit TqvBitmap(const TRect& rect, PixelFormat format = PixelFormat::Bit24)
        : TqvBitmap(rect.Width(), rect.Height(), format) {}
    TqvBitmap(const TqvBitmap& other) : TBitmap(other), CompressData(other.CompressData) {}
    TqvBitmap& operator=(const TqvBitmap& other);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    bool CompressData = false;  // as a property of something else; a file stays plain

    // OnChange waits for the outermost end, which tells of all changes at once. Drawing is no change unless forced.
    void BeginUpdate() { changes_.BeginUpdate(); }
    void EndUpdate(bool force_changed = false);

    TRect ClientRect() const { return {0, 0, Width(), Height()}; }

    // Covers the whole bitmap, or a rectangle of it, with the other one's pixels. Nothing is stretched.
    void CopyBitmap(const TBitmap& source, RasterOp rop = ropCopy) { CopyBitmapRect(source, ClientRect(), {}, rop); }
    void CopyBitmapRect(const TBitmap& source, const TRect& target, TPoint from, RasterOp rop = ropCopy);
    void Rotate(Rotation rotation, bool flip = false);

    void ReadData(TStream& stream) override;  // both kinds
    void WriteData(TStream& stream) const override;

protected:
    void Changed() override { changes_.Changed(); }

private:
    ChangeLock changes_{[this] { TBitmap::Changed(); }};
};

class TqvBitmap32 : public TqvBitmap {
public:
    TqvBitmap32() : TqvBitmap32(0, 0) {}
    TqvBitmap32(int width, int height) : TqvBitmap(width, height, PixelFormat::Bit32) {}

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // Makes it black, without alpha.
    virtual void Clear();
    void SetFormat(PixelFormat format) override;  // EqkException for fewer bits
    void Assign(const TPersistent& source) override;
    void LoadFromStream(TStream& stream) override;
};

}  // namespace kwv
