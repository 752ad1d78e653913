// A window that opens while somebody types gets the rest of his word. A blank would be its answer, and so would a
// letter that a button begins with.
#pragma once

#include <QElapsedTimer>

class QKeyEvent;

namespace kwv {

// Of one window. Letters and blanks press nothing there until the hands have rested; all other keys do.
class RestOfWord {
public:
    // The window is about to have the keyboard. Nothing is being typed unless a text has the focus.
    void Begin();
    void End() { since_letter_.invalidate(); }
    bool Has(const QKeyEvent& press);

private:
    QElapsedTimer since_letter_;
};

}  // namespace kwv
