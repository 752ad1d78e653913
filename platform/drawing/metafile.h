// Metafiles: drawings stored as commands. They are kept byte for byte and with their size; nothing here carries out the
// commands, so a frame stands for the picture.
#pragma once

#include "platform/drawing/graphic.h"

namespace kwv {

class TMetafile : public TGraphic {
public:
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    bool IsEmpty() const override { return bytes_.isEmpty(); }
    int Width() const override { return size_.Width; }  // in pixels, at 96 dots an inch
    int Height() const override { return size_.Height; }
    bool IsTransparent() const override { return true; }

    void Assign(const TPersistent& source) override;  // another metafile
    void Draw(TCanvas& canvas, const TRect& rect) const override;
    void LoadFromStream(TStream& stream) override;  // with the extension emf, or wmf with a size in front
    void SaveToStream(TStream& stream) const override;
    void SaveToClipboard(QMimeData& data) const override;

private:
    QByteArray bytes_;
    TSize size_;
};

}  // namespace kwv
