// The Qt widget behind a form: it shows the form's picture and brings the events.
#pragma once

#include "platform/windows/form.h"

#include <QCursor>
#include <QPointer>
#include <QRegion>

class QKeyEvent;

namespace kwv {

class SurfaceWidget;

// Who has the keyboard, as Qt says.
struct KeyboardHolder {
    // Null: somebody else.
    TCustomForm* Form = nullptr;
    bool ProgramActive = false;
    // A window of ours that is hidden again has it.
    bool IsStranded = false;
    // A window of Qt's in this program has it.
    bool IsBeside = false;
    // A menu has it for a while, and gives it back.
    bool IsInMenu = false;
    // It came from a host's widget by Tab: forwards?
    std::optional<bool> ByTab;
};

class Surface {
public:
    explicit Surface(TCustomForm& form);
    ~Surface();
    Surface(const Surface&) = delete;
    Surface& operator=(const Surface&) = delete;

    QWidget* Widget() const;                            // null when the window that hosted it is gone
    static QWidget* WidgetOf(const TCustomForm& form);  // null while it has none, as before it shows
    static QWidget* WindowOf(const TCustomForm& form);  // the same; in which that stands: its own, or a host's

    void Show();
    void Hide();
    bool IsShown() const;
    bool IsSeen() const;  // the same, and not as an icon
    bool StandsIn(const QWindow& window) const;
    static TCustomForm* FormIn(const QWindow& host);  // any that stands there; null: it hosts none
    static bool IsAroundForm(const QObject& hosts);   // a widget of a host's in which a form stands
    void Minimize();
    void Restore();
    bool IsMinimized() const;
    void SetBounds(const TRect& bounds);
    TRect Bounds() const;  // of the client area, on the screen
    void SetSizeLimits(const TSizeConstraints& limits);
    void SetTitle(const QString& title);
    void SetShape(const QRegion& shape);
    void ClearShape();
    void SetOpacity(int alpha);
    void SetCursor(const QCursor& cursor);
    // Stays above the owner, which is the window that has the keyboard when none is given.
    void SetOwner(const Surface* owner);
    // The same for any window of Qt's.
    static void PutAbove(QWidget& window, const QWidget& below);
    void SetModal(bool modal);  // the program's other windows take no input
    // What comes while a modal window is open can be used, and lies above it. When that one is over, it stands above
    // the next modal one, or by itself.
    void StandAboveModal();
    static void EndModal(const QWindow* window);
    // Whether a window of the program stays on top. What blocks it has to do so as well, or nobody could answer it.
    static bool IsOneOnTop();
    double Scale() const;  // device pixels for a logical one, perhaps fractional

    // The picture has changed there. It is copied to the screen when the paint job is done, or at once.
    void Changed(const QRegion& region);
    void CopyChanges();
    void CopyNow(const QRegion& region);

    bool IsActive() const;  // its window is the desktop's active one
    // Whether it stands in a host's window together with the other one, or in that which has the keyboard.
    bool SharesHost(const Surface* other) const;
    enum class Asks { IfNeeded, Always };
    void TakeKeyboard(Asks asks = Asks::IfNeeded);  // a request: the display answers later
    void TakeKeyboardBack();                        // from a window that has gone
    void TakeFocusLater();                          // when its host shows it, or has the keyboard
    bool LeaveByTab(bool forward);                  // to the host's next widget; false: there is none
    void ShowFocusInHost();                         // scrolls to the control that Tab has reached
    static void GrabMouse(const Surface* surface);  // null lets go
    // From here to the release of the button each of our windows reports the pointer while it is in it, and the desktop
    // shows the picture there. False: the display needs no help with that.
    static bool FollowPointerAcrossWindows(const QImage& picture, TPoint hot_spot);

    // Who has the keyboard now. How it came there is told once.
    static KeyboardHolder FetchKeyboardNews();
    // Whether the host's window is hidden as a whole, and will give the keys back to this widget.
    bool KeepsFocusInHost() const;
    // Has the host show its context menu, since nothing here has one.
    void AskHostForMenu(TPoint screen);
    // Stores what was typed in a form before a press, an accelerator or the question whether it may close reaches a
    // widget of the host's. True: it is refused, and the event isn't for that widget.
    static bool KeepFromHost(QObject& receiver, QEvent& event);
    static bool StoreInWindow(const QObject& window);
    // An open popup of Qt's has the whole mouse. If it holds a form, that is for the forms in it and for what was
    // opened from there.
    bool CanHaveMouse() const;
    // Delivers an event that Qt would give to such a popup, but that happens in a window which was opened from there.
    // False: it is none of these.
    static bool TakeFromPanel(QEvent& event);
    // Whether an event for this window goes to one of our surfaces.
    static bool IsOurs(QWindow& window, TPoint screen);
    // Whether the window in which it stands shows it there: a host may have scrolled it away, or covered it.
    bool IsInSight(TPoint screen) const;
    bool IsOnTop() const;  // its window stays above the usual ones
    // Whether something lies there that isn't ours: a dialog of Qt's, another program. A question to the display.
    static bool IsOthersAt(TPoint screen);

private:
    friend class SurfaceWidget;

    QPointer<SurfaceWidget> widget_;  // the window that hosts it may take it along
};

}  // namespace kwv
