// A GIF: pictures that lie on one screen. One of them is the current one, which is shown.
#pragma once

#include "imaging/gif/gif_frame.h"
#include "platform/base/event.h"

namespace kwv {

enum class ProgressStage { Starting, Running, Ending };
using TProgressEvent =  // with a message when it ends in a failure
    Event<TPersistent&, ProgressStage, int /*percent*/, const QString& /*message*/>;

class TGIFImage : public TGraphic {
public:
    TGIFImage() { transparent_ = true; }

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    int Count() const { return int(frames_.size()); }
    TGIFFrame& Frame(int index);
    const TGIFFrame& Frame(int index) const;
    int AddFrame(const TGraphic& graphic);           // answers its index; it is the current one now
    int FrameIndex() const { return frame_index_; }  // −1 without frames
    void SetFrameIndex(int value);
    TBitmap Bitmap() const;  // of the current frame
    void Clear();

    const GifHeader& Header() const { return header_; }
    TGifVersion Version() const { return header_.Version; }
    int ScreenWidth() const { return header_.Screen.Width; }
    int ScreenHeight() const { return header_.Screen.Height; }
    TColor BackgroundColor() const { return header_.BackgroundColor; }
    void SetBackgroundColor(TColor value) { header_.BackgroundColor = value; }
    bool Looping() const { return header_.Looping; }
    int RepeatCount() const { return header_.RepeatCount; }
    void SetLooping(bool looping, int repeat_count = 0);  // 0: for ever. Written only with several frames
    QStringList Comment() const;
    void SetComment(const QStringList& lines);
    bool Corrupted() const;

    bool IsEmpty() const override;
    int Width() const override;
    int Height() const override;
    bool IsTransparent() const override;
    bool Equals(const TGraphic& other) const override;
    void Assign(const TPersistent& source) override;  // a GIF, a frame of one, or a bitmap
    void Draw(TCanvas& canvas, const TRect& rect) const override;
    void LoadFromStream(TStream& stream) override;
    void SaveToStream(TStream& stream) const override;  // an EInvalidGraphicOperation without frames
    void WriteData(TStream& stream) const override;
    void SaveToClipboard(QMimeData& data) const override;

    TProgressEvent OnProgress;  // while pixels are packed or unpacked; an EAbort ends that

protected:
    void AssignTo(TPersistent& target) const override;

private:
    friend class TGIFFrame;
    using Frames = std::vector<std::unique_ptr<TGIFFrame>>;

    void Replace(GifHeader header, Frames frames, int frame_index);
    TSize SizeOfFrames() const;  // from the corner of the screen on
    void FramesChanged();
    void MakeRoomFor(const TGIFFrame& frame) const;  // which is about to be unpacked

    GifHeader header_;
    Frames frames_;
    int frame_index_ = -1;
};

}  // namespace kwv
