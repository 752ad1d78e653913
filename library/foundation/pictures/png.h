// PNG pictures. What begins like a bitmap file is read as one, and written as PNG.
#pragma once

#include "platform/drawing/qt_graphics.h"

namespace kwv {

class TqkPNGImage : public TEncodedGraphic {
public:
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    bool IsTransparent() const override { return true; }  // who shows it paints the background first
    bool Equals(const TGraphic& other) const override;    // the same pixels, however they are stored

    void Draw(TCanvas& canvas, const TRect& rect) const override;  // smoothly when stretched
    void DrawPart(TCanvas& canvas, const TRect& rect, const TRect& part) const;
    void LoadFromStream(TStream& stream) override;
    // Programs that know no transparency get the picture on white.
    void SaveToClipboard(QMimeData& data) const override;

protected:
    QByteArray FileType() const override { return "png"; }
};

}  // namespace kwv
