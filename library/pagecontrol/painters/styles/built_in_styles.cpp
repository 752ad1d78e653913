// The library's own styles of tabs.
#include "library/foundation/look/look_and_feel.h"
#include "library/pagecontrol/painters/styles/button_styles.h"
#include "library/pagecontrol/painters/styles/flat_style.h"
#include "library/pagecontrol/painters/styles/office11_style.h"
#include "library/pagecontrol/painters/styles/one_note_style.h"

namespace kwv {
namespace {

template <PainterStyle... styles>
bool LooksLike(const TqvLookAndFeel& look) {
    const PainterStyle style = look.PainterFor({StyleClass::Tab}).PainterStyle();
    return ((style == styles) || ...);
}

// A painter that an application has added doesn't draw the gradients of that look.
bool LooksLikeOffice11(const TqvLookAndFeel& look) {
    return LooksLike<PainterStyle::Office11>(look) && !look.AddedPainter();
}

bool WantsNativeStyle(const TqvLookAndFeel& look) { return look.NativeStyle(); }

using enum TqvPCStandardStyle;

// clang-format off
// The numbers stand in stored forms. There is no style 4.
constexpr TqvPCPainterClass BuiltInStyles[] = {
    { 1, "Tabs",        MakePainter<TqvPCTabsPainter>,        Tabs, LooksLike<PainterStyle::Standard, PainterStyle::Native>, WantsNativeStyle},
    { 2, "Buttons",     MakePainter<TqvPCButtonsPainter>,     Buttons},
    { 3, "FlatButtons", MakePainter<TqvPCFlatButtonsPainter>, FlatButtons},
    { 5, "ExtraFlat",   MakePainter<TqvPCExtraFlatPainter>,   Tabs},
    { 6, "UltraFlat",   MakePainter<TqvPCUltraFlatPainter>,   Tabs, LooksLike<PainterStyle::UltraFlat>},
    { 7, "Flat",        MakePainter<TqvPCFlatPainter>,        Tabs, LooksLike<PainterStyle::Flat>},
    { 8, "Office11",    MakePainter<TqvPCOffice11Painter>,    Tabs, LooksLikeOffice11},
    { 9, "Slanted",     MakePainter<TqvPCSlantedPainter>,     Tabs},
    {.StyleID = 10, .StyleName = "OneNote", .Create = MakePainter<TqvPCOneNotePainter>, .CanRotateTabs = false},
};
// clang-format on

}  // namespace

void RegisterBuiltInTabStyles() {
    for (const TqvPCPainterClass& style : BuiltInStyles)
        RegisterPCPainterClass(style);
}

void UnregisterBuiltInTabStyles() {
    for (const TqvPCPainterClass& style : BuiltInStyles)
        UnregisterPCPainterClass(style);
}

}  // namespace kwv
