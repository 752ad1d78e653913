#include "library/editors/push_button/speed_button_options.h"

#include "platform/objects/class_info.h"
#include "platform/windows/action.h"

namespace kwv {

// A button that is read has its options before it joins its group, and is in its group before it goes down.
const ClassInfo& TqvSpeedButtonOptions::Info() {
    using T = TqvSpeedButtonOptions;
    static const ClassInfo info = Describe<T>("TqvSpeedButtonOptions", TPersistent::Info())
                                      .Property("AllowAllUp", &T::AllowAllUp, &T::SetAllowAllUp, false)
                                      .Property("CanBeFocused", &T::CanBeFocused, &T::SetCanBeFocused, true)
                                      .Property("Flat", &T::Flat, &T::SetFlat, false)
                                      .Property("Transparent", &T::Transparent, &T::SetTransparent, false)
                                      .Property("GroupIndex", &T::GroupIndex, &T::SetGroupIndex, 0)
                                      .Property("Down", &T::Down, &T::SetDown, false);
    return info;
}

TqvSpeedButtonOptions::TqvSpeedButtonOptions(TControl& button) : TqvInterfacedPersistent(&button), button_(button) {}

void TqvSpeedButtonOptions::Assign(const TPersistent& source) {
    const auto* const other = dynamic_cast<const TqvSpeedButtonOptions*>(&source);
    if (!other)
        return TqvInterfacedPersistent::Assign(source);
    shared_ = other->shared_;
    group_ = other->group_;
    down_ = other->down_;
    TellGroup();
}

void TqvSpeedButtonOptions::SetGroupIndex(int value) {
    if (std::exchange(group_, value) == value)
        return;
    down_ = down_ && group_ != 0;
    TellGroup();
}

void TqvSpeedButtonOptions::SetDown(bool value) {
    if (group_ == 0 || down_ == value || (down_ && !AllowAllUp()))
        return;
    down_ = value;
    TellGroup();
}

void TqvSpeedButtonOptions::Share(bool Shared::* option, bool value) {
    if (std::exchange(shared_.*option, value) != value)
        TellGroup();
}

void TqvSpeedButtonOptions::TellGroup() {
    button_.Invalidate();
    if (group_ == 0 || !button_.Parent())
        return;
    TMessage message{.Msg = CM_BUTTONPRESSED, .WParam = group_, .Control = &button_};
    button_.Parent()->Broadcast(message);
}

void TqvSpeedButtonOptions::Follow(const TqvSpeedButtonOptions& sender) {
    if (&sender == this || sender.group_ != group_)
        return;
    shared_ = sender.shared_;
    button_.Invalidate();
    if (!sender.down_ || !down_)
        return;
    down_ = false;
    if (TAction* const action = button_.Action())
        action->SetChecked(false);
}

}  // namespace kwv
