// The colours that a push button has in its five states, in place of those of its look.
#pragma once

#include "library/base/interfaced_persistent.h"
#include "library/foundation/look/painter_arguments.h"

namespace kwv {

class TControl;

// clang-format off
enum class TqvButtonAssignedColor {
    Default  = 0x001, DefaultText  = 0x002,
    Disabled = 0x004, DisabledText = 0x008,
    Hot      = 0x010, HotText      = 0x020,
    Normal   = 0x040, NormalText   = 0x080,
    Pressed  = 0x100, PressedText  = 0x200,
};
// clang-format on
Q_DECLARE_FLAGS(TqvButtonAssignedColors, TqvButtonAssignedColor)
Q_DECLARE_OPERATORS_FOR_FLAGS(TqvButtonAssignedColors)
template <>
struct NamesOf<TqvButtonAssignedColor> {
    static constexpr const char* Names[] = {"qvbcDefault", "qvbcDefaultText", "qvbcDisabled", "qvbcDisabledText",
                                            "qvbcHot",     "qvbcHotText",     "qvbcNormal",   "qvbcNormalText",
                                            "qvbcPressed", "qvbcPressedText"};
};

// A colour that isn't assigned is clDefault. Setting it to that or to clNone takes it back.
class TqvButtonColors : public TqvInterfacedPersistent {
public:
    explicit TqvButtonColors(TControl& button);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;

    using Which = TqvButtonAssignedColor;
    TColor Default() const { return Get(Which::Default); }
    void SetDefault(TColor value) { Set(Which::Default, value); }
    TColor DefaultText() const { return Get(Which::DefaultText); }
    void SetDefaultText(TColor value) { Set(Which::DefaultText, value); }
    TColor Normal() const { return Get(Which::Normal); }
    void SetNormal(TColor value) { Set(Which::Normal, value); }
    TColor NormalText() const { return Get(Which::NormalText); }
    void SetNormalText(TColor value) { Set(Which::NormalText, value); }
    TColor Hot() const { return Get(Which::Hot); }
    void SetHot(TColor value) { Set(Which::Hot, value); }
    TColor HotText() const { return Get(Which::HotText); }
    void SetHotText(TColor value) { Set(Which::HotText, value); }
    TColor Pressed() const { return Get(Which::Pressed); }
    void SetPressed(TColor value) { Set(Which::Pressed, value); }
    TColor PressedText() const { return Get(Which::PressedText); }
    void SetPressedText(TColor value) { Set(Which::PressedText, value); }
    TColor Disabled() const { return Get(Which::Disabled); }
    void SetDisabled(TColor value) { Set(Which::Disabled, value); }
    TColor DisabledText() const { return Get(Which::DisabledText); }
    void SetDisabledText(TColor value) { Set(Which::DisabledText, value); }

    TqvButtonAssignedColors AssignedColors() const;
    // Takes back the colours that aren't named. Only a designer may.
    void SetAssignedColors(TqvButtonAssignedColors value);

    // The colours of a state. One without its own has the normal one, and the normal state that of a default button.
    // clDefault: the look decides.
    TColor FaceColorOf(TqvButtonState state) const;
    TColor TextColorOf(TqvButtonState state) const;

private:
    TColor Get(Which which) const;
    void Set(Which which, TColor value);
    bool IsNeverStored() const { return false; }

    TControl& button_;
    std::array<TColor, 10> colors_;
};

}  // namespace kwv
