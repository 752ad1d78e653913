// A form with one tab or page control of 200 × 200 on it, in style 1 and the box font: a caption of eight letters makes
// a tab of 52 × 18.
#pragma once

#include "library/foundation/start_up.h"
#include "library/pagecontrol/page_control.h"
#include "library/pagecontrol/start_up.h"
#include "tests/platform/windows/witness.h"
#include "tests/support/picture.h"

namespace kwv {

inline void PrintTo(const TabRange& range, std::ostream* out) { *out << range.First << ".." << range.Last; }

// The library runs from before the form is made until after it has gone.
struct RunningLibrary {
    const StartUp foundation{LibraryFoundationStartUp()};
    const StartUp page_control{LibraryPageControlStartUp()};
};

template <class Control>
class TabStage : private RunningLibrary, public WindowTest {
protected:
    TabStage() {
        form->SetBounds(60, 80, 320, 260);
        form->SetFont(BoxFont());
        MakeControl();
    }

    void MakeControl() {
        control = Create<Control>(form.get());
        control->LookAndFeel().SetNativeStyle(false);
        control->SetStyle(1);
        control->SetBounds(0, 0, 200, 200);
        control->SetParent(form.get());
        control->OnChange = Logs("change");
    }
    TNotifyEvent Logs(const std::string& entry) {
        return [this, entry](TPersistent&) { log.push_back(entry); };
    }
    void Enable(TqvPCOptions options) { control->SetOptions(control->Options() | options); }

    TRect RectOf(int index) const { return control->Tabs()[index].GetNormalRect(); }
    TPoint MiddleOf(const TRect& rect) const {
        return control->ClientToScreen({(rect.Left + rect.Right) / 2, (rect.Top + rect.Bottom) / 2});
    }
    TPoint OnTab(int index) const { return MiddleOf(RectOf(index)); }

    Control* control = nullptr;
};

class TabControlStage : public TabStage<TqvTabControl> {
protected:
    void Fill(int count) { control->Tabs().SetLines(QStringList(count, u"abcdefgh"_s)); }
};

// The text of what the work raises.
inline std::string ErrorOf(const std::function<void()>& work) {
    try {
        work();
    } catch (const Exception& error) {
        return error.Message().toStdString();
    }
    return "nothing was raised";
}

}  // namespace kwv
