#include "library/foundation/start_up.h"

#include "library/foundation/drawing/image_list.h"
#include "library/foundation/pictures/png.h"
#include "platform/objects/class_info.h"

namespace {

void RegisterPng() {
    RegisterClass(TqkPNGImage::Info());
    PictureFormats::Register({QStringLiteral("PNG"), QStringLiteral("PNG graphics from Orvenel"), &TqkPNGImage::Info(),
                              QStringLiteral("image/png")});
}
void UnregisterPng() {
    PictureFormats::Unregister(TqkPNGImage::Info());
    UnregisterClass(TqkPNGImage::Info());
}

constexpr const ClassInfo& (*Drawing[])() = {TqvBitmap::Info, TqvBitmap32::Info, TqvImageList::Info};

}  // namespace

std::span<const StartStep> LibraryFoundationStartUp() {
    static constexpr StartStep Steps[] = {
        {"bitmaps and image lists in forms", [] { for (const auto info : Drawing) RegisterClass(info()); },
         [] { for (const auto info : Drawing) UnregisterClass(info()); }},
        {"PNG pictures", RegisterPng, UnregisterPng},
    };
    return Steps;
}
