// Buttons. The base brings what happens between a press and a click; descendants say what that looks like and does.
#pragma once

#include "platform/drawing/alignment.h"
#include "platform/windows/enabled_in_effect.h"
#include "platform/windows/form.h"

namespace kwv {

struct ButtonState {
    bool Pressed = false;
    bool Focused = false;
    bool Default = false;  // Enter would click it
    bool Disabled = false;
};

class TButtonControl : public TCustomControl {
public:
    explicit TButtonControl(TComponent* owner = nullptr);

    bool WordWrap() const { return word_wrap_; }
    void SetWordWrap(bool value);

protected:
    void Dispatch(TMessage& message) override;
    void DefaultHandler(TMessage& message) override;
    void Paint(TCanvas& canvas) override { DrawItem(canvas, State()); }

    virtual void DrawItem(TCanvas& canvas, ButtonState state) = 0;
    virtual ButtonState State() const { return {looks_pressed_, Focused(), false, !IsEnabledInEffect(*this)}; }
    bool NeedsKey(int key, ShiftState shift) override;
    void StoreTypingAround();
    // Whether a click gives up what was typed. A text that is refused doesn't keep it from being clicked then.
    virtual bool GivesUpTyping() const { return false; }
    virtual void Clicked() { Click(); }  // by mouse or key
    virtual void AcceleratorPressed() { Click(); }
    // In the middle of the room's height. Answers where it stands.
    TRect DrawCaption(TCanvas& canvas, const TRect& room, Alignment alignment, ButtonState state);

private:
    enum class HeldBy : std::uint8_t { Nobody, Mouse, Key };
    void HandleMouse(const TMessage& message);
    void TakeFocusForPress();
    void HandleKey(TMessage& message);
    void Hold(HeldBy by);
    void LookPressed(bool value);

    HeldBy held_by_ = HeldBy::Nobody;
    bool looks_pressed_ = false;
    bool word_wrap_ = false;
};

class TButton : public TButtonControl {
public:
    explicit TButton(TComponent* owner = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // Enter clicks the default button of the form, unless another button has the focus.
    bool Default() const { return default_; }
    void SetDefault(bool value);
    bool Cancel = false;       // Esc clicks it
    int ModalResult = mrNone;  // stored in the form before the handler runs

protected:
    void Dispatch(TMessage& message) override;
    bool AnswersKey(int key, ShiftState shift) override;
    bool GivesUpTyping() const override { return Cancel || ModalResult == mrCancel; }
    void DoClick() override;
    void DrawItem(TCanvas& canvas, ButtonState state) override;
    ButtonState State() const override;
    virtual void SetButtonStyle(bool is_default);

private:
    void FollowFocus(const TControl* focused);
    bool IsItsKey(int key, ShiftState shift) const;

    bool default_ = false;
    bool looks_default_ = false;
};

}  // namespace kwv
