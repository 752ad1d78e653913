#include "library/foundation/styles/design_resolution.h"

#include "platform/objects/object_text.h"
#include "platform/values/rounding.h"
#include "platform/windows/desk.h"

namespace kwv {

void DefineDesignResolution(ExtraEntries& entries, int& pixels_per_inch) {
    entries.Value(
        u"PixelsPerInch"_s, [&](const Variant& value) { pixels_per_inch = value.ToInt(); },
        [] { return Variant(Desk::Get().Metrics.PixelsPerInch); }, !entries.Ancestor());
}

int ScaleToScreen(int length, int pixels_per_inch) {
    return pixels_per_inch > 0 ? MulDiv(length, Desk::Get().Metrics.PixelsPerInch, pixels_per_inch) : length;
}

bool IsUnscaled(const TComponent& component, int height_before, int height) {
    return !component.Is(ComponentState::Updating) || height != height_before;
}

}  // namespace kwv
