// A control that writes down what it is told, and a form to put it in.
#pragma once

#include "platform/base/event.h"
#include "platform/base/guard.h"
#include "platform/windows/desk.h"
#include "platform/windows/form.h"
#include "tests/support/hand.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace kwv {

using Log = std::vector<std::string>;

// Takes the focus when it is pressed, and text. Any of its moments can be given something to do.
class TWitness : public TCustomControl {
public:
    TWitness(TComponent* owner, const QString& name, Log& log) : TCustomControl(owner), log_(log) {
        SetName(name);
        SetTabStop(true);
    }

    using TControl::Style;
    QString Typed;
    bool TakesFocus = true;
    Event<> OnPress, OnRelease, OnMove, OnKey, OnCharacter, OnPaint, OnFocus, OnFocusLost;
    Event<> OnLeave;  // may throw: it refuses to be left

    void Write(const char* what, const TControl* other = nullptr) {
        log_.push_back(Name().toStdString() + " " + what + (other ? " " + other->Name().toStdString() : ""));
    }

protected:
    void Dispatch(TMessage& message) override {
        const WeakLink<TWitness> self(this);
        if (message.Msg == WM_SETFOCUS) {
            Write("got focus from", message.Control);
            Call(OnFocus);
        }
        if (message.Msg == WM_KILLFOCUS) {
            Write("lost focus to", message.Control);
            Call(OnFocusLost);
        }
        if (!self)
            return;
        if (message.Msg == WM_CANCELMODE)
            Write("cancel");
        TCustomControl::Dispatch(message);
    }
    int WantedKeys(ShiftState) const override { return DLGC_WANTCHARS; }
    void DoEnter() override { Write("enter"); }
    void DoExit() override {
        const WeakLink<TWitness> self(this);
        Call(OnLeave);
        if (self)
            Write("exit");
    }
    void MouseDown(MouseButton, ShiftState shift, int, int) override {
        Write(shift.testFlag(Shift::Double) ? "double" : "down");
        if (TakesFocus)
            SetFocus();
        Call(OnPress);
    }
    void MouseMove(ShiftState, int, int) override { Call(OnMove); }
    void MouseUp(MouseButton, ShiftState, int, int) override {
        Write("up");
        Call(OnRelease);
    }
    void DoClick() override { Write("click"); }
    void KeyDown(int&, ShiftState) override { Call(OnKey); }
    void KeyPress(QChar& key) override {
        if (key >= u' ')
            Typed += key;
        Call(OnCharacter);
    }
    void Paint(TCanvas&) override { Call(OnPaint); }

private:
    // Whoever is called may destroy the control, and with it the function that is at work.
    static void Call(const std::function<void()>& event) {
        if (const std::function<void()> held = event)
            held();
    }
    Log& log_;
};

class WindowTest : public ::testing::Test {
protected:
    WindowTest() {
        before_ = SetExceptionHandler([this](const QString& message) { errors.push_back(message.toStdString()); });
        form->SetBounds(60, 80, 300, 200);
    }
    ~WindowTest() override {
        form.reset();
        Settle();
        SetExceptionHandler(before_);
        EXPECT_THAT(errors, ::testing::IsEmpty()) << "reported to the user";
    }

    TWitness* Add(const char* name, int left, int top, int width = 80, int height = 20) {
        auto* const control = Create<TWitness>(form.get(), QString::fromLatin1(name), log);
        control->SetParent(form.get());
        control->SetBounds(left, top, width, height);
        return control;
    }
    void Show() {
        form->Show();
        SettleActive();
        log.clear();
    }
    Log TakeLog() { return std::exchange(log, {}); }

    Log log, errors;
    Owned<TForm> form = MakeOwned<TForm>();
    Hand hand;

private:
    ExceptionHandler before_;
};

}  // namespace kwv
