// What makes a push button one of a tool bar: it takes no focus, looks flat, or stays down in a group.
//
// A group is the buttons of one parent with the same index. At most one of them is down, and they have all other
// options in common: what is set on one is taken over by the others.
#pragma once

#include "library/base/interfaced_persistent.h"

namespace kwv {

class TControl;

class TqvSpeedButtonOptions : public TqvInterfacedPersistent {
public:
    explicit TqvSpeedButtonOptions(TControl& button);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;

    int GroupIndex() const { return group_; }  // 0: it is in no group, and never stays down.
    void SetGroupIndex(int value);
    bool Down() const { return down_; }
    // Without `AllowAllUp`, a button comes up only when another one goes down.
    void SetDown(bool value);
    bool AllowAllUp() const { return shared_.AllowAllUp; }
    void SetAllowAllUp(bool value) { Share(&Shared::AllowAllUp, value); }
    bool CanBeFocused() const { return shared_.CanBeFocused; }
    void SetCanBeFocused(bool value) { Share(&Shared::CanBeFocused, value); }

    // These two show only on a button that can't be focused.
    bool Flat() const { return shared_.Flat; }  // It has a border only below the mouse and while it is down.
    void SetFlat(bool value) { Share(&Shared::Flat, value); }
    bool Transparent() const { return shared_.Transparent; }  // The parent shows through it.
    void SetTransparent(bool value) { Share(&Shared::Transparent, value); }

    // The button calls this with the options of each sibling that sends CM_BUTTONPRESSED.
    void Follow(const TqvSpeedButtonOptions& sender);

private:
    struct Shared {
        bool AllowAllUp = false;
        bool CanBeFocused = true;
        bool Flat = false;
        bool Transparent = false;
    };
    void Share(bool Shared::* option, bool value);
    void TellGroup();

    TControl& button_;
    Shared shared_;
    int group_ = 0;
    bool down_ = false;
};

}  // namespace kwv
