#include "library/foundation/start_up.h"

#include "library/foundation/controls/cursors.h"
#include "library/foundation/controls/scroll_bar.h"
#include "library/foundation/controls/shared_timers.h"
#include "library/foundation/drawing/image_list.h"
#include "library/foundation/look/built_in_style.h"
#include "library/foundation/look/look_and_feel.h"
#include "library/foundation/pictures/png.h"
#include "library/foundation/popups/closing_rules.h"
#include "library/foundation/styles/style.h"
#include "platform/objects/class_info.h"

namespace kwv {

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

constexpr const ClassInfo& (*InForms[])() = {TqvBitmap::Info,          TqvBitmap32::Info,
                                             TqvImageList::Info,       TqvStyle::Info,
                                             TqvStyleRepository::Info, TqvLookAndFeelController::Info,
                                             TqvScrollBar::Info};

}  // namespace

std::span<const StartStep> LibraryFoundationStartUp() {
    static constexpr StartStep Steps[] = {
        {"bitmaps, image lists and styles in forms",
         [] {
             for (const auto info : InForms)
                 RegisterClass(info());
         },
         [] {
             for (const auto info : InForms)
                 UnregisterClass(info());
         }},
        {"PNG pictures", RegisterPng, UnregisterPng},
        {"cursors of the library", RegisterLibraryCursors},
        {"timers without an owner", StartSharedTimers, StopSharedTimers},
        {"the native look", StartBuiltInStyle, StopBuiltInStyle},
        {"the look that all others follow", StartLookAndFeel, StopLookAndFeel},
        {"when popups close", StartClosingRules, StopClosingRules},
    };
    return Steps;
}

}  // namespace kwv
