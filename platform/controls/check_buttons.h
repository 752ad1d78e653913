// Buttons that keep a mark: one of several, or each for itself.
#pragma once

#include "platform/controls/button.h"
#include "platform/windows/tab_stop.h"

namespace kwv {

class TMarkedButton : public TButtonControl {
public:
    using TButtonControl::TButtonControl;

    virtual bool Checked() const = 0;
    virtual void SetChecked(bool value) = 0;
    kwv::Alignment Alignment() const { return alignment_; }
    void SetAlignment(kwv::Alignment value);  // on which side of the mark the caption stands

protected:
    void DrawItem(TCanvas& canvas, ButtonState state) override;
    virtual void DrawMark(TCanvas& canvas, const TRect& rect, ButtonState state) = 0;
    void MarkChanged(bool is_set, bool is_click);  // told as BM_SETCHECK
    ActionValues ShownValues() const override;
    void ShowValues(const ActionValues& values) override;
    bool ClicksDisabled = false;  // while it is changed silently

private:
    kwv::Alignment alignment_ = kwv::Alignment::Right;
};

// Of those with the same parent only one is checked. The focus checks it, unless a press brings it. While none is
// checked, neither Tab nor the opening of the form chooses one: Space, the arrows and the program do.
class TRadioButton : public TMarkedButton, public OneOfSeveral {
public:
    explicit TRadioButton(TComponent* owner = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    bool Checked() const override { return checked_; }
    void SetChecked(bool value) override;
    bool IsStopOfAll() const override;
    void StopHere() override { TMarkedButton::SetFocus(); }
    void SetFocus() override;

protected:
    void DoEnter() override;
    void Clicked() override { SetChecked(true); }
    void AcceleratorPressed() override;
    void DrawMark(TCanvas& canvas, const TRect& rect, ButtonState state) override;

private:
    std::vector<WeakLink<TRadioButton>> Siblings() const;

    bool checked_ = false;
    bool is_given_focus_ = false;
};

enum class CheckBoxState : std::uint8_t { Unchecked, Checked, Grayed };

template <>
struct NamesOf<CheckBoxState> {
    static constexpr const char* Names[] = {"cbUnchecked", "cbChecked", "cbGrayed"};
};

class TCheckBox : public TMarkedButton {
public:
    explicit TCheckBox(TComponent* owner = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    bool AllowGrayed = false;
    CheckBoxState Mark() const { return mark_; }
    void SetMark(CheckBoxState value);
    bool Checked() const override { return mark_ == CheckBoxState::Checked; }
    void SetChecked(bool value) override { SetMark(value ? CheckBoxState::Checked : CheckBoxState::Unchecked); }

protected:
    void Clicked() override;
    void AcceleratorPressed() override;
    void DrawMark(TCanvas& canvas, const TRect& rect, ButtonState state) override;

private:
    CheckBoxState mark_ = CheckBoxState::Unchecked;
};

}  // namespace kwv
