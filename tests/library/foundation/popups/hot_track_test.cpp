#include "library/foundation/popups/hot_track.h"

#include "library/foundation/popups/custom_popup_window.h"
#include "tests/platform/windows/witness.h"

namespace kwv {

using HotTrack = WindowTest;

TEST_F(HotTrack, EndsWhereSomethingLiesBeforeIt) {
    TWitness* const control = Add("control", 10, 10);
    Show();
    hand.Move(*control, 5, 5);
    EXPECT_TRUE(CanControlHotTrack(*control));
    EXPECT_FALSE(CanControlHotTrack(*form));
    control->SetEnabled(false);
    EXPECT_FALSE(CanControlHotTrack(*control));
    control->SetEnabled(true);

    const auto popup = MakeOwned<TqvCustomPopupWindow>(*control);
    popup->RunsMessageLoop = false;
    popup->AnchorControl = control;
    popup->AnchorBounds = control->ClientRect();
    popup->Popup(nullptr);
    SettleActive();
    EXPECT_TRUE(popup->Active());
    EXPECT_TRUE(CanControlHotTrack(*control)) << "it has opened the active window";
    popup->CloseUp();

    const auto another = MakeOwned<TForm>();
    another->SetBounds(500, 300, 100, 100);
    another->Show();
    SettleActive();
    EXPECT_FALSE(CanControlHotTrack(*control));
}

}  // namespace kwv
