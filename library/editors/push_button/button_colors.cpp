#include "library/editors/push_button/button_colors.h"

#include "platform/objects/class_info.h"

#include <bit>

namespace kwv {

namespace {

using enum TqvButtonAssignedColor;

// For each TqvButtonState its own colour, and the one that stands in for it.
struct Choice {
    TqvButtonAssignedColor Own, Otherwise;
};
// clang-format off
constexpr Choice Faces[] = {{Default, Normal}, {Normal, Default}, {Hot, Normal}, {Pressed, Normal}, {Disabled, Normal}};
constexpr Choice Texts[] = {{DefaultText, NormalText}, {NormalText, DefaultText}, {HotText, NormalText},
                            {PressedText, NormalText}, {DisabledText, NormalText}};
// clang-format on

std::size_t PlaceOf(TqvButtonAssignedColor which) { return std::size_t(std::countr_zero(unsigned(which))); }

}  // namespace

const ClassInfo& TqvButtonColors::Info() {
    using T = TqvButtonColors;
    static const ClassInfo info = Describe<T>("TqvButtonColors", TPersistent::Info())
                                      .Property("AssignedColors", &T::AssignedColors, &T::SetAssignedColors)
                                      .Stored(&T::IsNeverStored)
                                      .Color("Default", &T::Default, &T::SetDefault, clDefault)
                                      .Color("DefaultText", &T::DefaultText, &T::SetDefaultText, clDefault)
                                      .Color("Normal", &T::Normal, &T::SetNormal, clDefault)
                                      .Color("NormalText", &T::NormalText, &T::SetNormalText, clDefault)
                                      .Color("Hot", &T::Hot, &T::SetHot, clDefault)
                                      .Color("HotText", &T::HotText, &T::SetHotText, clDefault)
                                      .Color("Pressed", &T::Pressed, &T::SetPressed, clDefault)
                                      .Color("PressedText", &T::PressedText, &T::SetPressedText, clDefault)
                                      .Color("Disabled", &T::Disabled, &T::SetDisabled, clDefault)
                                      .Color("DisabledText", &T::DisabledText, &T::SetDisabledText, clDefault);
    return info;
}

TqvButtonColors::TqvButtonColors(TControl& button) : TqvInterfacedPersistent(&button), button_(button) {
    colors_.fill(clDefault);
}

void TqvButtonColors::Assign(const TPersistent& source) {
    const auto* const other = dynamic_cast<const TqvButtonColors*>(&source);
    if (!other)
        return TqvInterfacedPersistent::Assign(source);
    colors_ = other->colors_;
    button_.Invalidate();
}

TColor TqvButtonColors::Get(Which which) const { return colors_[PlaceOf(which)]; }

void TqvButtonColors::Set(Which which, TColor value) {
    colors_[PlaceOf(which)] = value == clNone ? clDefault : value;
    button_.Invalidate();
}

TqvButtonAssignedColors TqvButtonColors::AssignedColors() const {
    TqvButtonAssignedColors assigned;
    for (std::size_t place = 0; place < colors_.size(); ++place)
        assigned.setFlag(Which(1 << place), colors_[place] != clDefault);
    return assigned;
}

void TqvButtonColors::SetAssignedColors(TqvButtonAssignedColors value) {
    if (!button_.Is(ComponentState::Designing))
        return;
    for (std::size_t place = 0; place < colors_.size(); ++place)
        if (const auto which = Which(1 << place); !value.testFlag(which))
            Set(which, clDefault);
}

TColor TqvButtonColors::FaceColorOf(TqvButtonState state) const {
    const auto [own, otherwise] = Faces[std::size_t(state)];
    return Get(Get(own) != clDefault ? own : otherwise);
}

TColor TqvButtonColors::TextColorOf(TqvButtonState state) const {
    const auto [own, otherwise] = Texts[std::size_t(state)];
    return Get(Get(own) != clDefault ? own : otherwise);
}

}  // namespace kwv
