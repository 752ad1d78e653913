// A pocket calculator as a control. It has the buttons and the arithmetic; its display is a descendant's business.
#pragma once

#include "library/editors/description/edit_properties.h"
#include "library/editors/set/calculator/keypad.h"
#include "library/editors/set/numbers/number_text.h"
#include "library/foundation/controls/control.h"

namespace kwv {

enum class TqvCalcBorderStyle : std::uint8_t { None, Single };

class TqvCustomCalculator : public TqvControl {
public:
    explicit TqvCustomCalculator(TComponent* owner = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // Whether buttons and captions grow with the control. Otherwise the font gives the control its size.
    bool AutoFontSize() const { return auto_font_size_; }
    void SetAutoFontSize(bool value);
    TqvCalcBorderStyle CalcBorderStyle() const { return border_style_; }
    void SetCalcBorderStyle(TqvCalcBorderStyle value);
    bool ShowFocusRect() const { return show_focus_rect_; }
    void SetShowFocusRect(bool value);
    int Precision() const { return arithmetic_.Precision; }
    void SetPrecision(int value) { arithmetic_.Precision = value; }
    bool BeepOnError = true;
    bool HasThousands = false;  // separated in the text, by whoever shows it

    long double Memory() const { return arithmetic_.Memory(); }
    // 0 while it shows an error.
    long double GetDisplayValue() const { return arithmetic_.ValueOf(ComposeDisplayText()); }
    void StoreDisplayValue(long double value) { Show(arithmetic_.TextOf(value)); }
    bool HasOperationLeft() const { return arithmetic_.HasOperationLeft(); }
    // Does what the button does, without pressing it.
    void ExecuteButton(TqvCalcButtonKind kind);
    void CopyToClipboard() const;
    void PasteFromClipboard();
    void Paste(const QString& text);

    const KeypadLayout& Layout() const { return layout_; }
    bool IsGrayed(TqvCalcButtonKind kind) const;
    // Takes the size that suits its settings, and starts afresh: the memory is cleared too.
    void Rescale();

    // Comes first for each button, and may name another one in its place.
    Event<TPersistent&, TqvCalcButtonKind&> OnButtonClick;
    TNotifyEvent OnResult, OnDisplayChange;
    Event<TPersistent&, TqvEditCloseUpReason> OnHidePopup;

protected:
    virtual const TqvCustomLookAndFeelPainter& GetPainterClass() const;
    virtual QString ComposeDisplayText() const { return {}; }
    virtual void ShowDisplayText(const QString&) {}
    virtual void HidePopup(TqvEditCloseUpReason reason) { OnHidePopup(*this, reason); }

    // A key holds one button down at a time. Its repetitions count only for "Back".
    void PressButton(TqvCalcButtonKind kind);
    void ReleaseButton();

    bool HasScrollBars() const override { return false; }
    bool CanResize(int& width, int& height) override;
    void Resize() override;
    void FontChanged() override;
    void FocusChanged() override;
    void EnabledChanged() override { Invalidate(); }
    void TranslationChanged() override { Invalidate(); }
    TRect FrameInset() const override;
    void PaintFrame(TCanvas& canvas) override;
    void Paint(TCanvas& canvas) override;

    void KeyDown(int& key, ShiftState shift) override;
    void KeyUp(int& key, ShiftState shift) override;
    void KeyPress(QChar& key) override;
    void MouseDown(MouseButton button, ShiftState shift, int x, int y) override;
    void MouseMove(ShiftState shift, int x, int y) override;
    void MouseUp(MouseButton button, ShiftState shift, int x, int y) override;
    void MouseLeave(TControl* child) override;
    void CancelMouseOperations() override;

private:
    KeypadLayout LayoutFor(int width, int height) const;
    void StartAfresh();
    void Show(const QString& text);
    void TypeCharacter(QChar character);
    void Mark(TqvCalcButtonKind& mark, TqvCalcButtonKind kind);
    TqvButtonState StateOf(TqvCalcButtonKind kind) const;

    CalcArithmetic arithmetic_;
    TypedNumber typed_number_;
    KeypadLayout layout_;
    TqvCalcButtonKind below_mouse_ = TqvCalcButtonKind::None;
    TqvCalcButtonKind mouse_pressed_ = TqvCalcButtonKind::None, key_pressed_ = TqvCalcButtonKind::None;
    TqvCalcBorderStyle border_style_ = TqvCalcBorderStyle::None;
    bool auto_font_size_ = true, show_focus_rect_ = true;
    Listening formats_;  // one key has the decimal separator
};

}  // namespace kwv
