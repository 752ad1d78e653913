// Pictures that Qt decodes. One that nobody changed writes back the very bytes it was read from.
#pragma once

#include "platform/drawing/graphic.h"

namespace kwv {

class TEncodedGraphic : public TGraphic {
public:
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    bool IsEmpty() const override { return image_.isNull(); }
    int Width() const override { return image_.width(); }
    int Height() const override { return image_.height(); }
    bool IsTransparent() const override { return image_.hasAlphaChannel(); }

    void Assign(const TPersistent& source) override;  // any graphic; it is encoded when it is written
    void Draw(TCanvas& canvas, const TRect& rect) const override;
    void LoadFromStream(TStream& stream) override;
    void SaveToStream(TStream& stream) const override;
    QImage ToImage() const override { return image_; }

protected:
    virtual QByteArray FileType() const = 0;  // as Qt calls it: "png"
    virtual QImage Decode(const QByteArray& bytes) const;
    virtual QByteArray Encode() const;

private:
    QImage image_;
    QByteArray bytes_;  // what it was read from
};

class TJPEGImage : public TEncodedGraphic {
public:
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

protected:
    QByteArray FileType() const override { return "jpeg"; }
    QByteArray Encode() const override;  // knows no transparency: what shows through is white
};

// Shows the one picture of the file that is nearest to 32 pixels, and of these the one with the most colours.
class TIcon : public TEncodedGraphic {
public:
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

protected:
    QByteArray FileType() const override { return "ico"; }
    QImage Decode(const QByteArray& bytes) const override;
};

// The registered class whose files begin like these bytes. What Qt doesn't know may be a metafile.
const ClassInfo& ClassOfPictureFile(const QByteArray& bytes);

}  // namespace kwv
