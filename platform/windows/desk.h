// What "the system" knows, one object for the window thread: active form, focus, capture, pointer, buttons, shift
// state, message queue, hooks, loops. It learns all of it from events; nobody else asks Qt.
#pragma once

#include "platform/base/guard.h"
#include "platform/base/listeners.h"
#include "platform/base/weak_link.h"
#include "platform/windows/win_control.h"

#include <deque>

class QEvent;
class TCustomForm;

struct SystemMetrics {
    int ScrollBarWidth = 17, ScrollBarHeight = 17, ThumbSize = 17;
    int DragThreshold = 5;
    int DoubleClickTime = 500;
    int DoubleClickDistance = 4;
    int WheelScrollLines = 3;              // −1: a page
    int CaretBlinkTime = 530;
    int HintPause = 500, HintShortPause = 0, HintHidePause = 2500;
    TColor HintColor = clInfoBk;
    int PixelsPerInch = 96;
};

// A message as a hook sees it. Setting Msg to WM_NULL drops it.
struct SeenMessage {
    TWinControl* Receiver = nullptr;       // null: a window of Qt's, such as a menu
    TMessage& Message;
};

class Desk : public QObject {
public:
    static Desk& Get();

    // --- what is
    TWinControl* Focus() const { return focus_; }
    TCustomForm* ActiveForm() const;
    bool ApplicationActive() const { return application_active_; }
    TControl* Capture() const { return capture_; }
    TPoint Pointer() const { return pointer_; }                 // on the screen; (−32000, −32000) while outside
    ShiftState Shift() const { return shift_; }                 // keys and buttons
    TControl* ControlAt(TPoint screen) const;
    TWinControl* WindowAt(TPoint screen) const;
    TControl* Hot() const { return hot_; }                      // who was entered last
    SystemMetrics Metrics;
    TRect WorkArea(TPoint near) const;
    const std::vector<TCustomForm*>& Forms() const { return forms_; }   // newest activation last

    // --- focus and capture
    void SetFocus(TWinControl* control);
    void SetCapture(TControl* control);                         // taken away from another one, that one hears WM_CANCELMODE
    void ReplayPress(TWinControl& to);                          // the press that opened a control goes on in it

    // --- the queue. Posted messages come before waiting input.
    void Post(TWinControl& receiver, int msg, std::int64_t wparam = 0, std::int64_t lparam = 0);
    void Post(TWinControl& receiver, const TMessage& message);
    void PostWork(std::function<void()> work);                  // the same queue, no receiver
    bool IsPending(const TWinControl& receiver, int first, int last = 0) const;
    bool RemovePending(const TWinControl& receiver, int first, int last = 0, bool all = true);

    // --- hooks see a message before its receiver
    [[nodiscard]] Listening HookSent(std::function<void(SeenMessage)> hook);
    [[nodiscard]] Listening HookFetched(std::function<void(SeenMessage)> hook);
    [[nodiscard]] Listening HookMouse(std::function<bool(SeenMessage)> hook);   // true: the press is used up
    // Changes of settings, colours, look and clock: WM_SETTINGCHANGE and its kin.
    Listeners<TMessage&> SettingsChanged;

    // --- procedure chains: the one added last sees a message first and passes it on with the call it is given
    using Procedure = std::function<void(TMessage& message, const std::function<void(TMessage&)>& next)>;
    [[nodiscard]] Listening AddProcedure(TWinControl& window, Procedure procedure);

    // --- loops
    void ProcessMessages();
    void RunLoop(const std::function<bool()>& until);           // a modal loop; ends also when the application does
    // A private loop in which the filter sees every mouse and key message first.
    enum class Filtered { PassOn, UsedUp, LastPassedOn, LastUsedUp };
    void RunFiltered(const std::function<Filtered(SeenMessage)>& filter);
    bool Terminated() const { return terminated_; }
    void Terminate();

    // Around every loop that isn't ours: a menu's, a dialog's.
    class ForeignLoop {
    public:
        ForeignLoop();
        ~ForeignLoop();
        ForeignLoop(const ForeignLoop&) = delete;
        ForeignLoop& operator=(const ForeignLoop&) = delete;

    private:
        int depth_;
        WeakLink<TCustomForm> form_;
    };

    // --- cursors
    void SetScreenCursor(TCursor cursor);                       // for the whole application; crDefault ends it
    TCursor ScreenCursor() const { return screen_cursor_; }
    void RegisterCursor(TCursor number, const QCursor& cursor);
    QCursor ToQt(TCursor cursor) const;

    // --- for tests: what the desktop would report
    void DeactivateApplication();

private:
    friend class Surface;
    friend class TWinControl;
    friend class TControl;
    friend class TCustomForm;
    Desk();

    TWinControl* focus_ = nullptr;
    TControl* capture_ = nullptr;
    TControl* hot_ = nullptr;
    TPoint pointer_{-32000, -32000};
    ShiftState shift_;
    TCursor screen_cursor_ = crDefault;
    bool application_active_ = false;
    bool terminated_ = false;
    std::vector<TCustomForm*> forms_;
};
