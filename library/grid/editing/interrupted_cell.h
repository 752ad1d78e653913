// Where somebody was typing in a cell when the program took its editor away, or the focus from it. Typing goes on there
// as soon as the cell can be edited, unless the person has begun something else. FormFocus does the same for the edits
// of a form, which stay.
#pragma once

#include "platform/values/variant.h"
#include "platform/windows/interrupted_typing.h"

#include <functional>

namespace kwv {

class TqvCustomGridTableItem;
class TqvGridEditingController;

class InterruptedCell {
public:
    explicit InterruptedCell(TqvGridEditingController& editing) : editing_(editing) {}

    // Called while the editor is still open, before anything is made of its text.
    void Note();
    // Runs what stores that text and closes the editor. What was noted outlasts it.
    void Outlast(const std::function<void()>& close);
    void Forget() { typing_.reset(); }
    // Opens the editor, and goes on behind what was typed. While a dialog has the keys, it waits for them, or for the
    // next letter.
    void Resume();
    // Whether a word has been begun in this item. The rest of it isn't meant for any other.
    bool HasWordIn(const TqvCustomGridTableItem& item) const;

private:
    struct Typing {
        WeakLink<TqvCustomGridTableItem> Item;
        InterruptedTyping Text;
        Variant Value;  // which the cell has got by that
        bool IsBegun;   // else the editor was only open
    };

    TqvGridEditingController& editing_;
    std::optional<Typing> typing_;
};

}  // namespace kwv
