// The arrows and the cross on the navigator buttons, and their places in a button.
#pragma once

#include "library/pagecontrol/tab_types.h"
#include "platform/drawing/canvas.h"

namespace kwv {

enum class NavigatorGlyph : std::uint8_t { Up, Down, Left, Right, GoDialog, Close };

NavigatorGlyph GlyphOf(TqvPCNavigatorButton button, TqvTabPosition side);

struct TqvPCNavigatorGlyphInfo {
    TColor BrushColor = clBtnText;
    TColor PenColor = clBtnText;
    bool Enabled = true;  // else the glyph is embossed, whatever its colours
    bool ThinCloseGlyph = false;
};

void DrawNavigatorGlyph(TCanvas& canvas, TPoint origin, NavigatorGlyph glyph, const TqvPCNavigatorGlyphInfo& info,
                        TqvTabPosition side);

// The origin of a glyph in its button: in the middle of one of that size, or in a fixed place made for 20 × 20 pixels.
TPoint GetCenteredNavigatorGlyphOffset(NavigatorGlyph glyph, TqvPCNavigatorButtonState state, TSize button,
                                       TqvTabPosition side);
TPoint GetFixedNavigatorGlyphOffset(NavigatorGlyph glyph, TqvPCNavigatorButtonState state, TqvTabPosition side);

}  // namespace kwv
