// Hints: a small window beside the pointer, after it has rested on a control for a while.
#pragma once

#include "platform/windows/form.h"
#include "platform/windows/timer.h"

namespace kwv {

// What a control may change in CM_HINTSHOW, and after it Desk::OnShowHint.
struct THintInfo {
    TControl* HintControl = nullptr;
    const ClassInfo* HintWindowClass = nullptr;  // null: the program's own
    TPoint HintPos;                              // on the screen
    int HintMaxWidth = 0;
    TColor HintColor = clInfoBk;
    TPoint CursorPos;       // in the control
    TRect CursorRect;       // in the control: the hint stays while the pointer is in it
    int ReshowTimeout = 0;  // after that many milliseconds the control is asked again; 0: never
    int HideTimeout = 0;
    QString HintStr;
};

// The arrow at the pointer. Hints stand below it.
constexpr TSize GetCursorExtent() { return {12, 20}; }

// Hint texts have the form "short|long".
QString GetShortHint(const QString& hint);

class THintWindow : public TCustomForm {
public:
    explicit THintWindow(TComponent* owner = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    virtual TRect CalcHintRect(int max_width, const QString& text);     // at the origin
    virtual void ActivateHint(const TRect& rect, const QString& text);  // on the screen, moved into the work area

protected:
    void PaintWindow(TCanvas& canvas) override;

private:
    TSize beyond_;  // so much of a long text has no room in the work area
};

// The class that shows the program's hints.
const ClassInfo& HintWindowClass();
void SetHintWindowClass(const ClassInfo& window_class);
Owned<THintWindow> CreateHintWindow(const ClassInfo& window_class);
// Makes the window anew unless it has the class that is wanted, and answers the hint's place on the screen.
TRect FitHintWindow(Owned<THintWindow>& window, const THintInfo& info);

// Waits for the pointer to rest, asks, shows and hides. The desk tells it where the pointer is.
class HintKeeper {
public:
    HintKeeper();
    void PointerOver(TControl* control, TPoint pointer);
    void Cancel();  // for a press or a key, until the pointer has left what the hint is about

private:
    enum class Waits { ToShow, ToAskAgain, ToHide };
    void Wait(Waits what, int milliseconds);
    void Ask();
    void Show(const THintInfo& info);
    void TimeIsUp();
    void Hide();

    WeakLink<TControl> control_;
    TRect stay_;                         // on the screen
    std::optional<TPoint> canceled_at_;  // there, too. A control may have a hint for each of its parts
    Waits waits_ = Waits::ToShow;
    TTimer timer_;
    Owned<THintWindow> window_;
};

}  // namespace kwv
