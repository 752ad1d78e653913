// PNG pictures. What begins like a bitmap file is read as one, and written as PNG.
#pragma once

#include "platform/drawing/bitmap.h"
#include "platform/drawing/qt_graphics.h"

namespace kwv {

class TqkPNGImage : public TEncodedGraphic {
public:
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    bool IsTransparent() const override { return true; }  // who shows it paints the background first

    // Whether both have the same pixels, however they are stored.
    bool IsEqualTo(const TGraphic& image) const;
    bool Equals(const TGraphic& other) const override { return IsEqualTo(other); }

    void AssignFromGraphic(const TGraphic& graphic) { Assign(graphic); }
    // With its transparency.
    TBitmap GetAsBitmap() const { return TBitmap(ToImage()); }

    void Draw(TCanvas& canvas, const TRect& rect) const override;
    // Fills the rectangle with a part of the picture, smoothly when that is stretched. Every drawing passes here.
    virtual void PaintRectToDC(TCanvas& canvas, const TRect& rect, const TRect& part) const;

    void LoadFromStream(TStream& stream) override;
    // Programs that know no transparency get the picture on white.
    void SaveToClipboard(QMimeData& data) const override;

protected:
    QByteArray FileType() const override { return "png"; }

private:
    // In the size in which it was drawn last: working that out takes long, and most are drawn so again.
    mutable QImage stretched_;
    mutable qint64 stretched_from_ = 0;  // the cacheKey() of the whole picture
};

}  // namespace kwv
