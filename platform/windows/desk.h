// What "the system" knows, one object for the window thread: active form, focus, capture, pointer, buttons, shift
// state, message queue, hooks, loops. It learns nearly all of it from events.
#pragma once

#include "platform/base/event.h"
#include "platform/base/guard.h"
#include "platform/base/listeners.h"
#include "platform/base/weak_link.h"
#include "platform/objects/released.h"
#include "platform/windows/keyboard_question.h"
#include "platform/windows/press_count.h"
#include "platform/windows/win_control.h"

#include <QTimer>
#include <deque>
#include <map>

class QCoreApplication;
class QEvent;
class QInputMethodEvent;
class QMouseEvent;
class QWindow;

namespace kwv {

class DragOperation;
class HintKeeper;
struct KeyboardHolder;
class TCustomForm;
class TDragObject;

struct SystemMetrics {
    int ScrollBarWidth = 17, ScrollBarHeight = 17, ThumbSize = 17;
    int CaptionButtonSize = 18;
    int DragThreshold = 5;
    int DoubleClickTime = 500;
    int DoubleClickDistance = 4;
    // A value of −1 scrolls by a page.
    int WheelScrollLines = 3;
    int CaretBlinkTime = 530;
    int HintPause = 500, HintShortPause = 0, HintHidePause = 2500;
    TColor HintColor = clInfoBk;
    int PixelsPerInch = 96;
};

// A message as a hook sees it. Setting Msg to WM_NULL drops it.
struct SeenMessage {
    // Null when the message is for a window of Qt's, such as a menu.
    TWinControl* Receiver = nullptr;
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
    // The mouse position on the screen, or (−32000, −32000) while it is outside our windows.
    TPoint Pointer() const { return pointer_; }
    // The shift keys and mouse buttons that are down.
    ShiftState Shift() const { return shift_; }
    // Another number after each key or button that is pressed in the application, and each window that is to close.
    int InputNumber() const { return input_number_; }
    // The innermost control at a point of the screen, even a disabled one.
    TControl* ControlAt(TPoint screen) const;
    TCustomForm* FormAt(TPoint screen) const;
    TWinControl* WindowAt(TPoint screen) const;
    // The control that the mouse entered last.
    TControl* Hot() const { return hot_; }
    SystemMetrics Metrics;
    TRect WorkArea(TPoint near) const;
    // The forms in the order of their activation, the latest last.
    const std::vector<TCustomForm*>& Forms() const { return forms_; }

    // --- focus and capture
    void SetFocus(TWinControl* control);
    // Moves the mouse capture; null ends it. A control that loses it to another gets WM_CANCELMODE.
    void SetCapture(TControl* control);
    // Ends the capture and sends WM_CANCELMODE to the control that had it.
    void CancelCapture();
    // Repeats the present press in a control that this press has just opened.
    void ReplayPress(TWinControl& to);
    // Delivers the press that closed a menu to the control below it.
    void HandPressOn(MouseButton button, TPoint screen);

    // --- the queue. Posted messages come before waiting input.
    void Post(TWinControl& receiver, int msg, std::int64_t wparam = 0, std::int64_t lparam = 0);
    void Post(TWinControl& receiver, const TMessage& message);
    // Queues a function, which runs in turn with the posted messages.
    void PostWork(std::function<void()> work);
    bool IsPending(const TWinControl& receiver, int first, int last = 0) const;
    bool RemovePending(const TWinControl& receiver, int first, int last = 0, bool all = true);
    // Whatever Qt calls runs in here: an exception is shown and goes no further, and then the queue is emptied.
    void Enter(const std::function<void()>& work);
    // Told when the queue has run empty. Actions update themselves then.
    Listeners<> Idle;

    // --- hooks see a message before its receiver
    [[nodiscard]] Listening HookSent(std::function<void(SeenMessage)> hook);
    [[nodiscard]] Listening HookFetched(std::function<void(SeenMessage)> hook);
    // A mouse hook returns true to swallow the message.
    [[nodiscard]] Listening HookMouse(std::function<bool(SeenMessage)> hook);
    // Changes of settings, colours, look and clock: WM_SETTINGCHANGE and its kin.
    Listeners<TMessage&> SettingsChanged;
    void TellSettings(int msg, std::int64_t wparam = 0);

    // --- procedure chains: the one added last sees a message first and passes it on with the call it is given
    using Procedure = std::function<void(TMessage& message, const std::function<void(TMessage&)>& next)>;
    [[nodiscard]] Listening AddProcedure(TWinControl& window, Procedure procedure);

    // --- loops
    void ProcessMessages();
    // Runs a modal loop until the condition holds or the application ends.
    void RunLoop(const std::function<bool()>& until);
    // A private loop in which the filter sees every mouse and key message first. It keeps the capture that it finds,
    // and ends when that is lost.
    enum class Filtered { PassOn, UsedUp, LastPassedOn, LastUsedUp };
    using MessageFilter = std::function<Filtered(SeenMessage)>;
    void RunFiltered(const MessageFilter& filter);
    // The number of nested loops that are running.
    int LoopDepth() const { return loops_; }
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
    // Overrides the cursor in the whole application, until it is set to crDefault.
    void SetScreenCursor(TCursor cursor);
    TCursor ScreenCursor() const { return screen_cursor_; }
    // Shows a cursor until the mouse moves.
    void ShowCursor(TCursor cursor);
    TCursor ShownCursor() const { return shown_cursor_; }
    void RegisterCursor(TCursor number, const QCursor& cursor);
    QCursor ToQt(TCursor cursor) const;

    // --- drags and hints
    // The object of the running drag between controls, or null.
    TDragObject* Dragged() const;
    // The last word on each hint, after the control's own.
    Event<QString& /*text*/, bool& /*can_show*/, THintInfo&> OnShowHint;
    void CancelHint();

    // --- for tests: what the desktop would report
    void DeactivateApplication();

protected:
    bool event(QEvent* event) override;
    bool eventFilter(QObject* receiver, QEvent* event) override;

private:
    friend class FormFocus;
    friend class SurfaceWidget;
    friend class TWinControl;
    friend class TControl;
    friend class TCustomForm;
    friend class DragOperation;
    Desk();
    ~Desk() override;
    void Join(QCoreApplication& application);

    // --- queue.cpp, hooks.cpp, loops.cpp
    struct Waiting {
        WeakLink<TWinControl> Receiver;
        TMessage Message;
        std::function<void()> Work;
        // Input is delivered after everything that was posted.
        bool IsInput = false;
    };
    void Wake();
    bool IsEnding();
    void EmptyQueue();
    std::optional<Waiting> NextWaiting();
    // Passes a message through the hooks and then to its receiver.
    void Fetch(TWinControl& receiver, TMessage& message);
    void Send(TWinControl& receiver, TMessage& message);
    void Deliver(TWinControl& receiver, TMessage& message);
    bool IsFilteredOut(TWinControl* receiver, TMessage& message);

    std::deque<Waiting> queue_;
    int loops_ = 0;
    // The number of calls from Qt on the stack.
    int entries_ = 0;
    // The nesting level of Qt's event loop at the innermost of these calls.
    int loop_level_ = 0;
    bool wake_posted_ = false, paint_posted_ = false, quit_asked_ = false, terminated_ = false;
    const MessageFilter* filter_ = nullptr;
    Listeners<SeenMessage> sent_hooks_, fetched_hooks_;
    Listeners<SeenMessage, bool&> mouse_hooks_;
    std::map<const TWinControl*, std::vector<std::weak_ptr<Procedure>>> procedures_;

    // --- keyboard.cpp, input_method.cpp
    void ReadKeys();
    bool IsNeeded(const QKeyEvent& event);
    void TakeKey(const QKeyEvent& event, bool down);
    // Offers the letter of a caption to the forms in a host's window, wherever the focus is there.
    bool AnswersKeyInHost(const QWindow& window, const QKeyEvent& event);
    bool IsUsedBefore(TWinControl& receiver, const TMessage& message);
    struct CommittedWord {
        QString Text;
        int ReplacedFrom = 0, ReplacedLength = 0;  // characters of the text, counted from the caret
    };
    void TakeInputMethod(const QInputMethodEvent& event);
    void FollowInputMethod();
    void HandOnWord(const CommittedWord& word, const WeakLink<TWinControl>& receiver);
    void HandOnLetters(const QString& letters, const WeakLink<TWinControl>& receiver);
    void ShowComposition(const QString& text, int caret);
    void CommitComposition();
    void UpdateInputMethod();
    void ShowScreenKeyboard();
    QVariant AnswerInputMethod(const TCustomForm& form, Qt::InputMethodQuery query) const;

    // What became of the last key.
    enum class KeyUse : std::uint8_t { None, Noted, Full } key_use_ = KeyUse::None;
    // What an input method has reported and nobody has looked at yet.
    struct InputMethodReport {
        std::vector<CommittedWord> Committed;
        QString Composing;
        int Caret = 0;
    };
    std::optional<InputMethodReport> input_method_report_;
    // The control that shows what is being composed.
    WeakLink<TWinControl> composing_in_;

    // --- mouse.cpp, cursors.cpp
    enum class PointerAction { Move, Press, Release };
    struct PointerEvent {
        PointerAction Action;
        MouseButton Button;
        TPoint Screen;
        ShiftState Shift;
        std::int64_t Time;
        bool ByFinger = false;
    };
    TPoint PlaceOf(const PointerEvent& event);
    void TakePointer(TCustomForm& form, const PointerEvent& event);
    // Waits: the movement is still too small for a step.
    enum class WheelUse : std::uint8_t { None, Waits, Full };
    WheelUse TakeWheel(TCustomForm& form, TPoint screen, int delta);
    void PointerLeft();
    // Handles a press in a window that isn't ours. Returns true when a hook swallowed it.
    bool PressElsewhere(QWindow& window, const QMouseEvent& event);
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
    int input_number_ = 0;
    TControl* capture_ = nullptr;
    TControl* hot_ = nullptr;
    struct LastPress {
        WeakLink<TWinControl> Receiver;
        bool IsHandedOn = false;  // a menu had it first
    } last_press_;
    PressCount press_count_;
    PressCount::Limits PressLimits() const { return {Metrics.DoubleClickTime, Metrics.DoubleClickDistance}; }
    TPoint finger_came_down_;
    bool finger_rests_ = false;
    // Wheel movement that does not yet add up to a step.
    int wheel_ = 0;
    TCursor screen_cursor_ = crDefault, shown_cursor_ = crDefault;
    std::map<TCursor, QCursor> cursors_;
    std::shared_ptr<DragOperation> drag_;
    std::unique_ptr<HintKeeper> hints_;

    // --- focus.cpp, activation.cpp
    void TellOfFocus(TWinControl& control, int msg, TWinControl* other);
    void TellFormsOfFocus(TCustomForm* from, TCustomForm* to);
    // Null: a window that isn't ours is the active one.
    void TellActivation(TCustomForm* form);
    void SetApplicationActive(bool active);
    // Runs the exits of the other forms in the same window of a host. False: the focus has moved on meanwhile.
    bool LeaveFormsBeside(const TCustomForm* form);
    void ReturnFocus(TWinControl& to);
    // Gives the keyboard to the form's active control, if the form can take it now.
    void Activate(TCustomForm& form);
    // Passes the keyboard on from a form that is no longer to be seen.
    void ActivateAfter(const TCustomForm& gone);
    void LoseKeyboard(bool to_other_program);
    void TellQt();
    // Looks when the present burst of events is over.
    void LookWhoHasKeyboard();
    void LookIn(std::chrono::milliseconds time);
    void FollowKeyboard();
    // The same for a widget of the active window, which is no question to the display.
    void FollowInsideWindow();
    void Follow(const KeyboardHolder& keyboard);
    void LeaveHiddenForms();
    bool AnswerOldNews(TCustomForm* holder);

    std::vector<TCustomForm*> forms_;
    TWinControl* focus_ = nullptr;
    // The form that got CM_ACTIVATE last.
    TCustomForm* activated_ = nullptr;
    bool returning_focus_ = false;
    bool application_active_ = true;
    KeyboardQuestion question_;
    QTimer look_;
    bool has_news_ = false;  // which nobody has looked at

    // --- painting.cpp, desk.cpp
    // For work that may end some of them, which are passed by then, or bring new ones.
    void ForEachForm(const std::function<void(TCustomForm&)>& work);
    void RequestPaint();
    void PaintForms();
    void Forget(TControl& control);

    Listening style_changes_;
    // The one whose events are heard. A process may have several, one after the other.
    const QCoreApplication* application_ = nullptr;
};

}  // namespace kwv
