// One check of three states, as check boxes and check lists draw it: from a picture, by a painter that the application
// has added, by the native look, or with a frame and a mark of its own.
#pragma once

#include "library/editors/view/edit_kinds.h"

namespace kwv {

// How a grayed check looks.
enum class TqvCheckBoxNullValueShowingStyle : std::uint8_t { Unchecked, Inactive, GrayedChecked };
template <>
struct NamesOf<TqvCheckBoxNullValueShowingStyle> {
    static constexpr const char* Names[] = {"nssUnchecked", "nssInactive", "nssGrayedChecked"};
};

// Images side by side: unchecked, checked and grayed, and then the same three while they are pressed.
struct CheckGlyphs {
    static constexpr int UsualCount = 6;

    const TBitmap* Bitmap = nullptr;
    int Count = UsualCount;
    // Without it, an even count that is no multiple of three has no images for the grayed state.
    bool FixedColumns = true;

    bool IsUsable() const;
};

struct EditCheck {
    TRect Rect = {};  // With the inset.
    TqvCheckBoxState State = TqvCheckBoxState::Unchecked;
    TqvButtonState ButtonState = TqvButtonState::Normal;
    CheckGlyphs Glyphs = {};
    TqvEditBorderStyle FrameStyle = TqvEditBorderStyle::UltraFlat;
    bool NativeStyle = false;
    const TqvCustomLookAndFeelPainter* AddedPainter = nullptr;  // The application's own.
    TColor BorderColor = clBtnText;                             // Of a single or a thick frame.
    TColor Background = clNone;                                 // clNone: what is there stays.
    bool Designing = false;
    bool Focused = false;
    TqvCheckBoxNullValueShowingStyle NullStyle = TqvCheckBoxNullValueShowingStyle::GrayedChecked;
};

void DrawEditCheck(TCanvas& canvas, const EditCheck& check);

// These two read only what the look of a check consists of.
TSize GetEditCheckSize(const EditCheck& check);
// The pixels between the rectangle of a check and its frame. They make up for thin frames, so the face never moves.
int GetEditCheckInset(const EditCheck& check);
int GetCheckGlyphIndex(TqvCheckBoxState state, TqvButtonState button_state, const CheckGlyphs& glyphs);

// What a click makes of a state.
constexpr TqvCheckBoxState NextCheckState(TqvCheckBoxState state, bool allow_grayed) {
    using enum TqvCheckBoxState;
    if (state == Checked)
        return Unchecked;
    return state == Unchecked && allow_grayed ? Grayed : Checked;
}

}  // namespace kwv
