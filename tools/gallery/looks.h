// The looks that pages of the gallery show beside one another.
#pragma once

#include "library/foundation/look/look_and_feel.h"

namespace kwv {

struct Look {
    const char* Name;
    TqvLookAndFeelKind Kind;
    bool IsNative = false;
};
// clang-format off
constexpr Look Looks[] = {
    {"Standard", TqvLookAndFeelKind::Standard},   {"Flat", TqvLookAndFeelKind::Flat},
    {"UltraFlat", TqvLookAndFeelKind::UltraFlat}, {"Office11", TqvLookAndFeelKind::Office11},
    {"Native", TqvLookAndFeelKind::Standard, true},
};
// clang-format on

inline bool IsLookOfRoot(const Look& look) {
    const TqvLookAndFeel& root = *RootLookAndFeel();
    return root.NativeStyle() ? look.IsNative : !look.IsNative && root.Kind() == look.Kind;
}

inline void SetLook(TqvLookAndFeel& look_and_feel, const Look& look) {
    look_and_feel.SetKind(look.Kind);
    look_and_feel.SetNativeStyle(look.IsNative);
}

}  // namespace kwv
