// Drop-down editors on a form, which write down the events of their popup.
#pragma once

#include "library/editors/dropdown/combo_box.h"
#include "library/editors/dropdown/edit_popup_window.h"
#include "library/editors/text/lookup_data.h"
#include "library/editors/text/lookup_list.h"
#include "library/foundation/popups/open_popups.h"
#include "library/foundation/start_up.h"
#include "tests/library/editors/editor_checks.h"

namespace kwv {

// It comes first among the bases of a fixture, since the editors' start-up stands on it.
struct WithFoundation {
    const StartUp Foundation{LibraryFoundationStartUp()};
};

class DropDownTest : WithFoundation, public EditorTest {
protected:
    ~DropDownTest() override {
        form.reset();
        EXPECT_THAT(OpenPopupWindows(), ::testing::IsEmpty());
    }

    void Watch(TqvCustomDropDownEdit& edit) {
        const auto note = [this](const char* what) { return [this, what](TPersistent&) { log.push_back(what); }; };
        TqvCustomDropDownEditProperties& settings = edit.Properties();
        settings.OnInitPopup = note("init");
        settings.OnPopup = note("popup");
        settings.OnChange = note("change");
        settings.OnEditValueChanged = note("value");
        settings.OnPopupFinished = note("finished");
        settings.OnPopupClosed = [this](TPersistent&, TqvEditCloseUpReason reason) {
            log.push_back("closed " + std::to_string(int(reason)));
        };
        settings.OnCloseUp = note("close up");
    }
    void Enter(TqvCustomEdit& edit) {
        Show();
        edit.SetFocus();
        Settle();
        log.clear();
    }
    static void Open(TqvCustomDropDownEdit& edit) {
        edit.SetDroppedDown(true);
        Settle();
    }
    void Keys(std::initializer_list<const char*> keys) {
        for (const char* const key : keys)
            hand.Key(QString::fromLatin1(key));
    }
    static TSize PopupSize(const TqvCustomDropDownEdit& edit) {
        return {edit.PopupWindow().Width(), edit.PopupWindow().Height()};
    }
    // Presses the grip and drags it, without letting go.
    void DragGrip(const TqvCustomDropDownEdit& edit, TPoint distance) {
        const TqvCustomEditPopupWindow& window = edit.PopupWindow();
        const TPoint grip = window.ClientToScreen(window.ViewInfo().GripBounds.TopLeft() + TPoint{5, 5});
        hand.Move(grip);
        hand.Press();
        hand.Move(grip + distance);
    }
};

}  // namespace kwv
