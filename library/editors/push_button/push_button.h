// A push button in the looks of the library, with colours of its own, a glyph, a menu, or as one of a group.
//
// Its sources: push_button.cpp (settings and actions), push_button_input.cpp (mouse, keys and the menu),
// push_button_painting.cpp.
#pragma once

#include "library/editors/push_button/button_colors.h"
#include "library/editors/push_button/button_content_layout.h"
#include "library/editors/push_button/button_glyph.h"
#include "library/editors/push_button/speed_button_options.h"
#include "library/foundation/look/look_and_feel.h"
#include "platform/controls/button.h"
#include "platform/windows/menu.h"

namespace kwv {

enum class TqvButtonKind : std::uint8_t {
    Standard,
    DropDown,        // A click opens its menu.
    DropDownButton,  // It is split: an arrow at its right opens the menu, and the rest is a plain button.
};
template <>
struct NamesOf<TqvButtonKind> {
    static constexpr const char* Names[] = {"qvbkStandard", "qvbkDropDown", "qvbkDropDownButton"};
};

// What it shows of caption and glyph. Default: both.
enum class TqvButtonPaintStyle : std::uint8_t { Default, Caption, Glyph };
template <>
struct NamesOf<TqvButtonPaintStyle> {
    static constexpr const char* Names[] = {"bpsDefault", "bpsCaption", "bpsGlyph"};
};

class TqvCustomButton;
using TqvButtonGetDrawParamsEvent = Event<TqvCustomButton&, TqvButtonState, TColor&, TFont&>;
using TqvButtonDropDownMenuPopupEvent = Event<TPersistent&, TPopupMenu*& /*menu*/, bool& /*handled*/>;

class TqvCustomButton : public TButton {
public:
    explicit TqvCustomButton(TComponent* owner = nullptr);

    // --- Look
    TqvLookAndFeel& LookAndFeel() { return look_and_feel_; }
    TqvButtonColors& Colors() { return colors_; }
    // The last word on the colour of its face and on its font, before each painting.
    TqvButtonGetDrawParamsEvent OnGetDrawParams;
    void HandlerChanged() override { Invalidate(); }
    // Kept for stored forms. The look-and-feel paints the button either way.
    bool UseSystemPaint = false;
    // The size that suits its caption.
    virtual TSize GetOptimalSize() const;

    // --- Glyph and caption
    TBitmap& Glyph() { return glyph_.Bitmap(); }
    void SetGlyph(const TBitmap& value) { glyph_.SetBitmap(value); }
    int NumGlyphs() const { return glyph_.NumGlyphs(); }
    void SetNumGlyphs(int value) { glyph_.SetNumGlyphs(value); }
    TButtonLayout Layout() const { return arrangement_.Layout; }
    void SetLayout(TButtonLayout value) { Change(arrangement_.Layout, value); }
    int Margin() const { return arrangement_.Margin; }
    void SetMargin(int value);  // Less than −1 is ignored.
    int Spacing() const { return arrangement_.Spacing; }
    void SetSpacing(int value) { Change(arrangement_.Spacing, value); }
    TqvButtonPaintStyle PaintStyle() const { return paint_style_; }
    void SetPaintStyle(TqvButtonPaintStyle value) { Change(paint_style_, value); }

    // --- Menu
    TqvButtonKind Kind() const { return kind_; }
    void SetKind(TqvButtonKind value) { Change(kind_, value); }
    TPopupMenu* DropDownMenu() const { return menu_.Get(); }
    void SetDropDownMenu(TPopupMenu* value) { menu_ = value; }
    kwv::PopupAlignment PopupAlignment = kwv::PopupAlignment::Left;
    // Fires before the menu opens. The handler may choose another menu, or show something itself.
    TqvButtonDropDownMenuPopupEvent OnDropDownMenuPopup;

    // --- As a speed button
    TqvSpeedButtonOptions& SpeedButtonOptions() { return options_; }
    bool AllowAllUp() const { return options_.AllowAllUp(); }
    void SetAllowAllUp(bool value) { options_.SetAllowAllUp(value); }
    bool CanBeFocused() const { return options_.CanBeFocused(); }
    void SetCanBeFocused(bool value) { options_.SetCanBeFocused(value); }
    bool Down() const { return options_.Down(); }
    void SetDown(bool value) { options_.SetDown(value); }
    int GroupIndex() const { return options_.GroupIndex(); }
    void SetGroupIndex(int value) { options_.SetGroupIndex(value); }

    // --- As a control
    bool CanFocus() const override;
    void SetFocus() override;
    void SetAction(TAction* value) override;
    bool UpdateAction(TAction& action) override;

protected:
    virtual const TqvCustomLookAndFeelPainter& Painter() const;
    // Fires `OnDropDownMenuPopup`, and answers whether the handler has shown something itself.
    virtual bool DoDropDownMenuPopup(TPopupMenu*& menu);

    ActionValues ShownValues() const override;
    void ShowValues(const ActionValues& values) override;

    void Dispatch(TMessage& message) override;
    void MouseDown(MouseButton button, ShiftState shift, int x, int y) override;
    void MouseMove(ShiftState shift, int x, int y) override;
    void MouseUp(MouseButton button, ShiftState shift, int x, int y) override;
    bool NeedsKey(int key, ShiftState shift) override;
    void KeyDown(int& key, ShiftState shift) override;
    void Clicked() override;
    void AcceleratorPressed() override;
    void DoClick() override;
    void DblClick() override;

    void EraseBackground(TCanvas&) override {}
    void DrawItem(TCanvas& canvas, ButtonState item) override;

private:
    enum class Part : std::uint8_t { None, Main, Arrow };
    enum class Menu : std::uint8_t {
        Closed,
        Showing,
        JustClosed,  // By a press on the arrow, which must not open it again.
    };

    template <class Value>
    void Change(Value& field, Value value) {
        if (std::exchange(field, value) != value)
            Invalidate();
    }

    void TakeActionImage(int index);
    TRect DropDownArea() const;
    void EndPress();
    bool OpensMenu(int key, ShiftState shift) const;
    void AskForDropDownMenu();
    void ShowDropDownMenu();
    void MenuClosed();

    bool IsToolButton() const;
    TqvButtonState StateOf(ButtonState item) const;
    void DrawFace(TCanvas& canvas, TRect rect, TqvButtonState state, TColor color);
    void DrawContent(TCanvas& canvas, const TRect& rect, TqvButtonState state);

    TqvLookAndFeel look_and_feel_{this};
    TqvButtonColors colors_{*this};
    TqvSpeedButtonOptions options_{*this};
    TqvButtonGlyph glyph_{[this] { Invalidate(); }};
    ButtonArrangement arrangement_;
    TqvButtonPaintStyle paint_style_ = TqvButtonPaintStyle::Default;
    TqvButtonKind kind_ = TqvButtonKind::Standard;
    WeakLink<TPopupMenu> menu_;

    Part pressed_ = Part::None;
    Menu menu_state_ = Menu::Closed;
    bool is_mouse_inside_ = false;
    bool is_accelerator_click_ = false;
};

class TqvButton : public TqvCustomButton {
public:
    using TqvCustomButton::TqvCustomButton;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

private:
    bool IsNeverStored() const { return false; }
};

}  // namespace kwv
