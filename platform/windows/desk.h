// What "the system" knows, one object for the window thread: active form, focus, capture, pointer, buttons, shift
// state, message queue, hooks, loops. It learns all of it from events; nobody else asks Qt.
#pragma once

#include "platform/base/event.h"
#include "platform/base/guard.h"
#include "platform/base/listeners.h"
#include "platform/base/weak_link.h"
#include "platform/objects/released.h"
#include "platform/windows/win_control.h"

#include <QElapsedTimer>
#include <QTimer>
#include <deque>
#include <map>

class QEvent;
class QMouseEvent;
class QWindow;

namespace kwv {

class DragOperation;
class HintKeeper;
class TCustomForm;
class TDragObject;

struct SystemMetrics {
    int ScrollBarWidth = 17, ScrollBarHeight = 17, ThumbSize = 17;
    int DragThreshold = 5;
    int DoubleClickTime = 500;
    int DoubleClickDistance = 4;
    int WheelScrollLines = 3;  // −1: a page
    int CaretBlinkTime = 530;
    int HintPause = 500, HintShortPause = 0, HintHidePause = 2500;
    TColor HintColor = clInfoBk;
    int PixelsPerInch = 96;
};

// A message as a hook sees it. Setting Msg to WM_NULL drops it.
struct SeenMessage {
    TWinControl* Receiver = nullptr;  // null: a window of Qt's, such as a menu
    TMessage& Message;
};

class Desk : public QObject {
public:
    static Desk& Get();

    // --- what is
    TWinControl* Focus() const { return focus_; }
    bool IsFocusChanging() const { return focusing_ > 0; }
    TCustomForm* ActiveForm() const;
    bool ApplicationActive() const { return application_active_; }
    TControl* Capture() const { return capture_; }
    TPoint Pointer() const { return pointer_; }  // on the screen; (−32000, −32000) while outside
    ShiftState Shift() const { return shift_; }  // keys and buttons
    TControl* ControlAt(TPoint screen) const;    // disabled ones too
    TCustomForm* FormAt(TPoint screen) const;
    TWinControl* WindowAt(TPoint screen) const;
    TControl* Hot() const { return hot_; }  // who was entered last
    SystemMetrics Metrics;
    TRect WorkArea(TPoint near) const;
    const std::vector<TCustomForm*>& Forms() const { return forms_; }  // newest activation last

    // --- focus and capture
    void SetFocus(TWinControl* control);
    void SetCapture(TControl* control);                   // taken away from another one, that one hears WM_CANCELMODE
    void CancelCapture();                                 // whoever has it loses it, and hears so
    void ReplayPress(TWinControl& to);                    // the press that opened a control goes on in it
    void HandPressOn(MouseButton button, TPoint screen);  // the one that closed a menu goes to what lies below

    // --- the queue. Posted messages come before waiting input.
    void Post(TWinControl& receiver, int msg, std::int64_t wparam = 0, std::int64_t lparam = 0);
    void Post(TWinControl& receiver, const TMessage& message);
    void PostWork(std::function<void()> work);  // the same queue, no receiver
    bool IsPending(const TWinControl& receiver, int first, int last = 0) const;
    bool RemovePending(const TWinControl& receiver, int first, int last = 0, bool all = true);
    // Whatever Qt calls runs in here: an exception is shown and goes no further, and then the queue is emptied.
    void Enter(const std::function<void()>& work);
    Listeners<> Idle;  // all that waited is done: time to look what has changed

    // --- hooks see a message before its receiver
    [[nodiscard]] Listening HookSent(std::function<void(SeenMessage)> hook);
    [[nodiscard]] Listening HookFetched(std::function<void(SeenMessage)> hook);
    [[nodiscard]] Listening HookMouse(std::function<bool(SeenMessage)> hook);  // true: the press is used up
    // Changes of settings, colours, look and clock: WM_SETTINGCHANGE and its kin.
    Listeners<TMessage&> SettingsChanged;
    void TellSettings(int msg, std::int64_t wparam = 0);

    // --- procedure chains: the one added last sees a message first and passes it on with the call it is given
    using Procedure = std::function<void(TMessage& message, const std::function<void(TMessage&)>& next)>;
    [[nodiscard]] Listening AddProcedure(TWinControl& window, Procedure procedure);

    // --- loops
    void ProcessMessages();
    void RunLoop(const std::function<bool()>& until);  // a modal loop; ends also when the application does
    // A private loop in which the filter sees every mouse and key message first. It keeps the capture that it finds,
    // and ends when that is lost.
    enum class Filtered { PassOn, UsedUp, LastPassedOn, LastUsedUp };
    using MessageFilter = std::function<Filtered(SeenMessage)>;
    void RunFiltered(const MessageFilter& filter);
    int LoopDepth() const { return loops_; }  // how many loops run inside one another
    bool Terminated() const { return terminated_; }
    void Terminate();

    // Around every loop that isn't ours: a menu's, a dialog's. It ends the capture, and afterwards gives the keys back
    // to the form that opened it.
    class ForeignLoop {
    public:
        ForeignLoop();
        ~ForeignLoop();
        ForeignLoop(const ForeignLoop&) = delete;
        ForeignLoop& operator=(const ForeignLoop&) = delete;

    private:
        KeepReleased keep_;
        WeakLink<TCustomForm> form_;
        int entries_;
    };

    // --- cursors
    void SetScreenCursor(TCursor cursor);  // for the whole application; crDefault ends it
    TCursor ScreenCursor() const { return screen_cursor_; }
    void ShowCursor(TCursor cursor);  // until the pointer moves
    TCursor ShownCursor() const { return shown_cursor_; }
    void RegisterCursor(TCursor number, const QCursor& cursor);
    QCursor ToQt(TCursor cursor) const;

    // --- drags and hints
    TDragObject* Dragged() const;  // what is being dragged now
    // The last word on each hint, after the control's own.
    Event<QString& /*text*/, bool& /*can_show*/, THintInfo&> OnShowHint;
    void CancelHint();

    // --- for tests: what the desktop would report
    void DeactivateApplication();

protected:
    bool event(QEvent* event) override;
    bool eventFilter(QObject* receiver, QEvent* event) override;

private:
    friend class SurfaceWidget;
    friend class TWinControl;
    friend class TControl;
    friend class TCustomForm;
    friend class DragOperation;
    Desk();
    ~Desk() override;

    // --- queue.cpp, hooks.cpp, loops.cpp
    struct Waiting {
        WeakLink<TWinControl> Receiver;
        TMessage Message;
        std::function<void()> Work;
        bool IsInput = false;  // comes after all that is posted
    };
    void Wake();
    bool IsEnding();
    void EmptyQueue();
    std::optional<Waiting> NextWaiting();
    void Fetch(TWinControl& receiver, TMessage& message);  // through the hooks, to its receiver
    void Send(TWinControl& receiver, TMessage& message);
    void Deliver(TWinControl& receiver, TMessage& message);
    bool IsFilteredOut(TWinControl* receiver, TMessage& message);

    std::deque<Waiting> queue_;
    int loops_ = 0;
    int entries_ = 0;     // calls from Qt on the stack, …
    int loop_level_ = 0;  // … and the event loop of the innermost
    bool wake_posted_ = false, paint_posted_ = false, quit_asked_ = false, terminated_ = false;
    const MessageFilter* filter_ = nullptr;
    Listeners<SeenMessage> sent_hooks_, fetched_hooks_;
    Listeners<SeenMessage, bool&> mouse_hooks_;
    std::map<const TWinControl*, std::vector<std::weak_ptr<Procedure>>> procedures_;

    // --- keyboard.cpp, input_method.cpp
    void ReadKeys();
    void TakeKey(const QKeyEvent& event, bool down);
    bool IsUsedBefore(TWinControl& receiver, const TMessage& message);
    bool KeepsFromHost(const QKeyEvent& event) const;
    void TakeInputMethod(const QString& committed, const QString& composing, int caret);
    void CommitComposition();
    void UpdateInputMethod();
    QVariant AnswerInputMethod(const TCustomForm& form, Qt::InputMethodQuery query) const;

    bool input_used_ = false;  // somebody did something with the last key or wheel step
    bool composing_ = false;

    // --- mouse.cpp, cursors.cpp
    enum class PointerAction { Move, Press, Release };
    struct PointerEvent {
        PointerAction Action;
        MouseButton Button;
        TPoint Screen;
        ShiftState Shift;
        std::int64_t Time;
    };
    void TakePointer(TCustomForm& form, const PointerEvent& event);
    void TakeWheel(TCustomForm& form, TPoint screen, int delta);
    void PointerLeft();
    bool PressElsewhere(QWindow& window, const QMouseEvent& event);  // true: used up
    void ReadButtons();
    void Move(const WeakLink<TWinControl>& receiver);
    void Press(const WeakLink<TWinControl>& receiver, const PointerEvent& event);
    void Release(TCustomForm& form, MouseButton button);
    void FetchPointer(const WeakLink<TWinControl>& receiver, TMessage& message);
    void FetchPress(const WeakLink<TWinControl>& receiver, TMessage& message);
    void FetchWaitingPress(const WeakLink<TWinControl>& receiver, TMessage& message);
    bool IsUsedByHook(TWinControl* receiver, TMessage& message);
    bool OfferWheel(TWinControl* from, int turn);
    void TrackPointer();
    void GrabMouse();
    TWinControl* PointerReceiver(TCustomForm& form) const;
    TMessage PointerMessage(const TWinControl& receiver, int msg) const;

    TPoint pointer_{-32000, -32000};
    ShiftState shift_;
    TControl* capture_ = nullptr;
    TControl* hot_ = nullptr;
    struct LastPress {
        WeakLink<TWinControl> Receiver;
        MouseButton Button = MouseButton::None;
        TPoint Screen;
        std::int64_t Time = 0;
    } last_press_;
    int wheel_ = 0;  // collected, below one step
    TCursor screen_cursor_ = crDefault, shown_cursor_ = crDefault;
    std::map<TCursor, QCursor> cursors_;
    std::shared_ptr<DragOperation> drag_;
    std::unique_ptr<HintKeeper> hints_;

    // --- focus.cpp, activation.cpp
    void TellOfFocus(TWinControl& control, int msg, TWinControl* other);
    void TellFormsOfFocus(TCustomForm* from, TCustomForm* to);
    void TellActivation(TCustomForm& form);
    void SetApplicationActive(bool active);
    void Activate(TCustomForm& form);  // gives the keys to its active control
    void ActivateNext();
    void LoseKeyboard(bool to_other_program);
    void TellQt();
    void QtFocusChanged();
    void CompareWithQt();

    std::vector<TCustomForm*> forms_;
    TWinControl* focus_ = nullptr;
    TCustomForm* activated_ = nullptr;  // who heard CM_ACTIVATE last
    int focusing_ = 0;
    int focus_moves_ = 0;  // tells a caller whether the focus has moved on meanwhile
    bool application_active_ = true;
    WeakLink<TCustomForm> asked_;  // Qt was asked to activate it, …
    QElapsedTimer asked_at_;       // … and has not yet answered while this is valid
    QTimer check_again_;
    bool compare_posted_ = false;

    // --- painting.cpp, desk.cpp
    void RequestPaint();
    void PaintForms();
    void Forget(TControl& control);
};

}  // namespace kwv
