// Follows all editors of the program at once: a spelling checker, a recorder of keys, an on-screen keyboard.
//
//     struct SpellingChecker : TqvEditObserver {
//         void Painted(TCustomEdit& inner, TCanvas& canvas) override { UnderlineMistakes(inner, canvas); }
//     };
//     SetEditObserver(&checker);
#pragma once

#include "platform/base/weak_link.h"
#include "platform/windows/messages.h"

namespace kwv {

class TCanvas;
class TCustomEdit;
class TqvCustomEdit;
class TWinControl;

class TqvEditObserver : public Linkable {
public:
    virtual ~TqvEditObserver() = default;

    // --- any editor
    virtual void Entered(TqvCustomEdit&) {}
    virtual void Exiting(TqvCustomEdit&) {}  // before it validates what was typed
    virtual void Ending(TqvCustomEdit&) {}
    // Keys and characters that neither a handler nor the editor itself has used up.
    virtual void KeyDown(TqvCustomEdit&, int /*key*/, ShiftState) {}
    virtual void KeyPress(TqvCustomEdit&, QChar) {}
    virtual void KeyUp(TqvCustomEdit&, int /*key*/, ShiftState) {}

    // --- the edit or memo inside a text editor
    virtual void FocusGained(TCustomEdit&) {}
    virtual void FocusLost(TCustomEdit&) {}
    virtual void TextChanged(TCustomEdit&) {}
    virtual void SelectionChanged(TCustomEdit&) {}
    virtual void Scrolled(TCustomEdit&) {}
    virtual void Undone(TCustomEdit&) {}
    // What is drawn here lies over the text.
    virtual void Painted(TCustomEdit&, TCanvas&) {}
    // Whether the window counts as a part of each text editor, so that the focus may go there from a cell.
    virtual bool OwnsWindow(const TWinControl&) { return false; }
};

// There is one or none. It is forgotten when it ends.
TqvEditObserver* GetEditObserver();
void SetEditObserver(TqvEditObserver* observer);

// Calls an operation of the observer, if there is one: `TellEditObserver(&TqvEditObserver::Entered, *this);`
template <class... Parameters, class... Arguments>
void TellEditObserver(void (TqvEditObserver::*what)(Parameters...), Arguments&&... arguments) {
    if (TqvEditObserver* const observer = GetEditObserver())
        (observer->*what)(arguments...);
}

}  // namespace kwv
