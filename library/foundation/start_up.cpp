#include "library/foundation/start_up.h"

#include "library/base/published_rect.h"
#include "library/foundation/containers/style_controller.h"
#include "library/foundation/controls/cursors.h"
#include "library/foundation/controls/scroll_bar.h"
#include "library/foundation/drawing/image_list.h"
#include "library/foundation/look/built_in_style.h"
#include "library/foundation/look/look_and_feel.h"
#include "library/foundation/pictures/png.h"
#include "library/foundation/popups/closing_rules.h"
#include "library/foundation/styles/style.h"
#include "platform/controls/bevel.h"
#include "platform/controls/check_buttons.h"
#include "platform/controls/label.h"
#include "platform/controls/list_box.h"
#include "platform/controls/memo.h"
#include "platform/controls/panel.h"
#include "platform/objects/class_info.h"
#include "platform/windows/action.h"
#include "platform/windows/menu.h"
#include "platform/windows/timer.h"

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

constexpr const ClassInfo& (*InForms[])() = {
    // The layer's own
    TAction::Info, TBevel::Info, TButton::Info, TCheckBox::Info, TLabel::Info, TListBox::Info, TMemo::Info,
    TMenuItem::Info, TPanel::Info, TPopupMenu::Info, TRadioButton::Info, TTimer::Info,
    // The library's
    TqvBitmap::Info, TqvBitmap32::Info, TqvImageList::Info, TqvLookAndFeelController::Info, TqvRect::Info,
    TqvScrollBar::Info, TqvStyle::Info, TqvStyleController::Info, TqvStyleRepository::Info};

}  // namespace

std::span<const StartStep> LibraryFoundationStartUp() {
    static constexpr StartStep Steps[] = {
        {"classes that stand in forms",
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
        {"the native look", StartBuiltInStyle, StopBuiltInStyle},
        {"the look that all others follow", StartLookAndFeel, StopLookAndFeel},
        {"when popups close", StartClosingRules, StopClosingRules},
    };
    return Steps;
}

}  // namespace kwv
