#include "library/foundation/controls/input.h"

#include "platform/values/formats.h"
#include "platform/windows/desk.h"
#include "platform/windows/form.h"

namespace kwv {

namespace {

struct KeyRange {
    int First, Last;
};
constexpr KeyRange NonCharacterKeys[] = {
    {3, 3},  // Break
    {VK_BACK, VK_TAB},
    {12, VK_RETURN},  // from Clear
    {VK_SHIFT, 20},   // to Caps Lock
    {VK_ESCAPE, VK_ESCAPE},
    {VK_PRIOR, 47},     // to Help
    {91, 95},           // the system's own keys, menu key, sleep
    {VK_NUMPAD0, 145},  // numeric pad, function keys, Num Lock, Scroll Lock
    {160, 165},         // left and right Shift, Ctrl and Alt
    {VK_PROCESSKEY, VK_PROCESSKEY},
    {246, 254},  // Attn to Clear on terminals
};

}  // namespace

bool IsNumericInputChar(QChar character, NumberInput kind) {
    if ((character >= u'0' && character <= u'9') || character == u'+' || character == u'-')
        return true;
    if (kind != NumberInput::Integer && character == FormatSettings().DecimalSeparator)
        return true;
    return kind == NumberInput::Scientific && (character == u'e' || character == u'E');
}

bool IsNonCharacterKey(int key) {
    return std::ranges::any_of(NonCharacterKeys,
                               [key](const KeyRange& range) { return key >= range.First && key <= range.Last; });
}

bool IsLeftButtonOnly(ShiftState shift, bool allow_double) {
    if (allow_double)
        shift.setFlag(Shift::Double, false);
    return shift == Shift::Left;
}

bool IsWithinDragThreshold(TPoint origin, TPoint at) {
    const int threshold = Desk::Get().Metrics.DragThreshold;
    return std::abs(at.X - origin.X) < threshold && std::abs(at.Y - origin.Y) < threshold;
}

bool IsWindowChainEnabled(const TControl& control) {
    for (const TControl* next = &control; next; next = next->Parent())
        if (!next->Enabled())
            return false;
    const TCustomForm* const form = GetParentForm(&control);
    return !form || !form->IsBlocked();
}

}  // namespace kwv
