// One picture of a GIF, with its place and its time. It comes packed or as a bitmap; the other form is made when
// somebody needs it.
#pragma once

#include "imaging/gif/gif_file.h"
#include "platform/drawing/bitmap.h"

namespace kwv {

class TGIFImage;

class TGIFFrame : public TPersistent {
public:
    explicit TGIFFrame(TGIFImage& owner, GifPicture picture = {});

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TColor TransparentColor = clNone;
    int FrameDelay = 0;      // milliseconds
    int DisposalMethod = 0;  // 0 to 7, as files have it
    bool Grayscale = false;  // greys are taken when there are too many colours

    TPoint TopLeft() const { return picture_.TopLeft; }
    void SetTopLeft(TPoint value);
    int Width() const { return picture_.Size.Width; }
    int Height() const { return picture_.Size.Height; }
    bool IsEmpty() const { return Width() == 0 || Height() == 0; }
    bool IsPacked() const { return !picture_.Data.isEmpty(); }
    bool Interlaced() const { return picture_.Interlaced; }
    bool Corrupted() const { return picture_.Corrupted; }
    bool LocalColors() const;  // packed with colours of its own, and not with those of the whole GIF
    const std::vector<GifExtension>& Extensions() const { return picture_.Extensions; }  // as they were read
    QStringList Comment() const;
    void SetComment(const QStringList& lines);

    TBitmap Bitmap() const;             // to change it, assign a changed copy
    TBitmap TransparentBitmap() const;  // the same, transparent where the frame is
    void Draw(TCanvas& canvas, const TRect& rect, bool transparent) const;

    void Assign(const TPersistent& source) override;  // a frame, the current one of a GIF, or any other graphic

protected:
    void AssignTo(TPersistent& target) const override;

private:
    friend class TGIFImage;

    void Copy(const TPersistent& source);  // without a word to the owner
    void CopyGraphic(const TGraphic& source);
    void Pack() const;
    void DropUnpacked() const;
    GifPicture Packed() const;  // with all that a file tells about it

    TGIFImage* owner_;
    mutable GifPicture picture_;
    mutable TBitmap bitmap_;
    mutable bool is_unpacked_ = false;  // the bitmap came out of the data, and can do so again
};

}  // namespace kwv
