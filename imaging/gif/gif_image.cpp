#include "imaging/gif/gif_image.h"

#include "imaging/gif/gif_comment.h"
#include "platform/base/stream.h"
#include "platform/objects/class_info.h"

namespace kwv {

const ClassInfo& TGIFImage::Info() {
    static const ClassInfo info = Describe<TGIFImage>("TGIFImage", TGraphic::Info());
    return info;
}

// --- Frames

TGIFFrame& TGIFImage::Frame(int index) {
    CheckListIndex(index, Count());
    return *frames_[std::size_t(index)];
}
const TGIFFrame& TGIFImage::Frame(int index) const {
    CheckListIndex(index, Count());
    return *frames_[std::size_t(index)];
}

int TGIFImage::AddFrame(const TGraphic& graphic) {
    auto frame = std::make_unique<TGIFFrame>(*this);
    frame->Copy(graphic);
    frames_.push_back(std::move(frame));
    frame_index_ = Count() - 1;
    if (Count() > 1)
        header_.Version = TGifVersion::Gif89a;
    else if (header_.Version == TGifVersion::Unknown)
        header_.Version = TGifVersion::Gif87a;
    FramesChanged();
    return frame_index_;
}

void TGIFImage::SetFrameIndex(int value) {
    if (frame_index_ == value)
        return;
    CheckListIndex(value, Count());
    frame_index_ = value;
    Changed();
}

TBitmap TGIFImage::Bitmap() const { return frames_.empty() ? TBitmap() : Frame(frame_index_).Bitmap(); }

// Frames that have been shown stay unpacked while all of them are small, so that they can move.
void TGIFImage::MakeRoomFor(const TGIFFrame& frame) const {
    constexpr std::int64_t KeptPixels = 64 << 20;
    const auto pixels_of = [](const TGIFFrame& one) { return std::int64_t(one.Width()) * one.Height(); };
    std::int64_t pixels = pixels_of(frame);
    for (const auto& one : frames_)
        pixels += one->is_unpacked_ ? pixels_of(*one) : 0;
    if (pixels <= KeptPixels)
        return;
    for (const auto& one : frames_)
        one->DropUnpacked();
}

TSize TGIFImage::SizeOfFrames() const {
    TSize size;
    for (const auto& frame : frames_) {
        size.Width = std::max(size.Width, frame->TopLeft().X + frame->Width());
        size.Height = std::max(size.Height, frame->TopLeft().Y + frame->Height());
    }
    return size;
}

void TGIFImage::FramesChanged() {
    header_.Screen = SizeOfFrames();
    Changed();
}

void TGIFImage::Replace(GifHeader header, Frames frames, int frame_index) {
    header_ = std::move(header);
    frames_ = std::move(frames);
    frame_index_ = frame_index;
}

void TGIFImage::Clear() {
    Replace({}, {}, -1);
    Changed();
}

// --- What holds for all of them

void TGIFImage::SetLooping(bool looping, int repeat_count) {
    header_.Looping = looping;
    header_.RepeatCount = std::clamp(repeat_count, 0, 0xFFFF);
}

QStringList TGIFImage::Comment() const { return LinesOfBlocks(header_.Comment); }
void TGIFImage::SetComment(const QStringList& lines) { header_.Comment = BlocksOfLines(lines); }

bool TGIFImage::Corrupted() const {
    return std::ranges::any_of(frames_, [](const auto& frame) { return frame->Corrupted(); });
}

bool TGIFImage::IsTransparent() const {
    return transparent_ &&
           std::ranges::any_of(frames_, [](const auto& frame) { return frame->TransparentColor != clNone; });
}

// --- The current one

bool TGIFImage::IsEmpty() const { return frames_.empty() || Frame(frame_index_).IsEmpty(); }
int TGIFImage::Width() const { return frames_.empty() ? 0 : Frame(frame_index_).Width(); }
int TGIFImage::Height() const { return frames_.empty() ? 0 : Frame(frame_index_).Height(); }

void TGIFImage::Draw(TCanvas& canvas, const TRect& rect) const {
    if (!IsEmpty())
        Frame(frame_index_).Draw(canvas, rect, transparent_);
}

// --- From and to others

void TGIFImage::Assign(const TPersistent& source) {
    if (&source == this)
        return;
    const auto* const gif = dynamic_cast<const TGIFImage*>(&source);
    const auto* const frame = dynamic_cast<const TGIFFrame*>(&source);
    if (!gif && !frame && !dynamic_cast<const TBitmap*>(&source))
        return TGraphic::Assign(source);

    Frames frames;
    const auto add = [&](const TPersistent& one) {
        frames.push_back(std::make_unique<TGIFFrame>(*this));
        frames.back()->Copy(one);
    };
    if (gif) {
        for (const auto& one : gif->frames_)
            add(*one);
        Replace(gif->header_, std::move(frames), gif->frame_index_);
        Changed();
    } else {
        add(source);
        GifHeader header;
        header.Version = TGifVersion::Gif87a;
        header.AspectRatio = frame ? frame->owner_->header_.AspectRatio : 0;
        Replace(header, std::move(frames), 0);
        FramesChanged();
    }
}

void TGIFImage::AssignTo(TPersistent& target) const {
    if (auto* const graphic = dynamic_cast<TGraphic*>(&target))
        graphic->Assign(frames_.empty() ? TBitmap() : Frame(frame_index_).TransparentBitmap());
    else
        TGraphic::AssignTo(target);
}

bool TGIFImage::Equals(const TGraphic& other) const {
    if (IsEmpty() || other.IsEmpty())  // then there are no bytes to compare
        return Class() == other.Class() && IsEmpty() == other.IsEmpty();
    return TGraphic::Equals(other);
}

void TGIFImage::LoadFromStream(TStream& stream) {
    GifFile file = ReadGif(stream.ReadBytes(std::max<std::int64_t>(stream.Left(), 0)));
    Frames frames;
    for (GifPicture& picture : file.Pictures)
        frames.push_back(std::make_unique<TGIFFrame>(*this, std::move(picture)));
    if (!frames.empty())
        frames.front()->Bitmap();  // what can't be shown isn't taken over
    const int first = frames.empty() ? -1 : 0;
    Replace(std::move(file.Header), std::move(frames), first);
    Changed();
}

void TGIFImage::SaveToStream(TStream& stream) const {
    GifFile file{header_, {}};
    file.Header.Screen = SizeOfFrames();  // others may have left a screen that is too small
    for (const auto& frame : frames_)
        file.Pictures.push_back(frame->Packed());
    stream.WriteBytes(WriteGif(file));
}

void TGIFImage::WriteData(TStream& stream) const {
    if (IsEmpty())
        stream.WriteNumber(std::int32_t(0));
    else
        TGraphic::WriteData(stream);
}

void TGIFImage::SaveToClipboard(QMimeData& data) const {
    // Frames that were never packed aren't packed for this; then there is only the picture.
    if (std::ranges::all_of(frames_, [](const auto& frame) { return frame->IsPacked(); }))
        TGraphic::SaveToClipboard(data);
    if (IsEmpty())
        return;
    // Programs that know no transparency get the picture on white.
    const TGIFFrame& first = Frame(0);
    const bool shows_through = transparent_ && first.TransparentColor != clNone;
    data.setImageData(shows_through ? first.TransparentBitmap().TGraphic::ToImage() : first.Bitmap().ToImage());
}

}  // namespace kwv
