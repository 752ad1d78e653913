// The 27 buttons of a calculator: what they say, where they lie, and which keys press them.
#pragma once

#include "library/editors/set/calculator/arithmetic.h"
#include "platform/drawing/geometry.h"
#include "platform/windows/messages.h"

namespace kwv {

// Everything follows from the height of a button.
class KeypadLayout {
public:
    static constexpr int SmallestButtonHeight = 22;

    KeypadLayout() = default;  // until a calculator is first resized
    explicit KeypadLayout(int button_height);
    // The keypad whose size comes nearest to this one.
    static KeypadLayout Fitting(TSize room);

    TSize Size() const;
    int FontSize() const;  // in points
    TRect BoundsOf(TqvCalcButtonKind kind) const;
    TqvCalcButtonKind ButtonAt(TPoint at) const;

private:
    int height_ = SmallestButtonHeight, width_ = 28, wide_ = 47, gap_ = 3;
};

QString CalcButtonCaption(TqvCalcButtonKind kind);
// None when the key, or the character, presses no button.
TqvCalcButtonKind CalcButtonOfKey(int key, ShiftState shift);
TqvCalcButtonKind CalcButtonOfCharacter(QChar character);

}  // namespace kwv
