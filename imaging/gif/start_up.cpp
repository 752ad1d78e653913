#include "imaging/gif/start_up.h"

#include "imaging/gif/gif_image.h"
#include "platform/drawing/qt_graphics.h"
#include "platform/objects/class_info.h"
#include "platform/windows/desk.h"

namespace kwv {

namespace {

void RegisterCursors() {
    Desk::Get().RegisterCursor(crPictureHand, Qt::OpenHandCursor);
    Desk::Get().RegisterCursor(crPictureDrag, Qt::ClosedHandCursor);
}

// It stays: icons have other formats as well, and all formats of a class go together.
void RegisterIconOnClipboard() {
    const QString format = u"application/x-corvel-icon"_s;
    const auto is_it = [&format](const PictureFormat& other) { return other.ClipboardFormat == format; };
    if (std::ranges::none_of(PictureFormats::All(), is_it))
        PictureFormats::Register({{}, u"Icons"_s, &TIcon::Info(), format});
}

void RegisterGif() {
    RegisterClass(TGIFFrame::Info());
    RegisterClass(TGIFImage::Info());
    PictureFormats::Register({u"gif"_s, u"CompuServe GIF Image"_s, &TGIFImage::Info(), u"image/gif"_s});
}

void UnregisterGif() {
    PictureFormats::Unregister(TGIFImage::Info());
    UnregisterClass(TGIFImage::Info());
    UnregisterClass(TGIFFrame::Info());
}

}  // namespace

std::span<const StartStep> GifStartUp() {
    static constexpr StartStep Steps[] = {
        {"cursors for pictures", RegisterCursors},
        {"icons on the clipboard", RegisterIconOnClipboard},
        {"GIF pictures", RegisterGif, UnregisterGif},
    };
    return Steps;
}

}  // namespace kwv
