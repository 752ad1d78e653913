#include "library/editors/set/calculator/calculator.h"

#include "library/editors/text/thousand_separators.h"
#include "library/foundation/drawing/color_mixing.h"
#include "library/foundation/look/edges.h"
#include "library/foundation/look/painters.h"
#include "platform/drawing/text.h"
#include "platform/objects/class_info.h"
#include "platform/values/formats.h"
#include "platform/values/number_keys.h"
#include "platform/values/rounding.h"
#include "platform/windows/dialogs.h"
#include "platform/windows/enabled_in_effect.h"

namespace kwv {

namespace {

using Button = TqvCalcButtonKind;

constexpr char16_t CopyCharacter = 3, PasteCharacter = 22;

}  // namespace

const ClassInfo& TqvCustomCalculator::Info() {
    static const ClassInfo info("TqvCustomCalculator", &TqvControl::Info());
    return info;
}

TqvCustomCalculator::TqvCustomCalculator(TComponent* owner) : TqvControl(owner) {
    Style = {.ClickEvents = false, .DoubleClicks = false, .Opaque = true, .SetCaption = false};
    SetBounds(0, 0, 198, 131);
    layout_ = {};
    SetColor(clBtnFace);
    SetTabStop(true);
    SetKeys(DLGC_WANTALLKEYS | DLGC_WANTARROWS | DLGC_WANTCHARS | DLGC_WANTTAB);
    formats_ = FormatsChanged().Add([this] { Invalidate(); });
}

// --- calculating

void TqvCustomCalculator::ExecuteButton(Button kind) {
    OnButtonClick(*this, kind);
    const bool had_memory = Memory() != 0;
    const CalcAnswer answer = arithmetic_.Execute(kind, ComposeDisplayText());
    if (had_memory != (Memory() != 0))
        for (const Button of_memory : {Button::MC, Button::MR})
            InvalidateRect(layout_.BoundsOf(of_memory));
    Show(answer.Display);
    if (answer.IsRefused && BeepOnError)
        SystemDialogs().Beep();
    if (answer.IsResult)
        OnResult(*this);
}

void TqvCustomCalculator::Show(const QString& text) {
    if (text == ComposeDisplayText())
        return;
    ShowDisplayText(text);
    OnDisplayChange(*this);
}

void TqvCustomCalculator::CopyToClipboard() const { SetClipboardText(ComposeDisplayText()); }

void TqvCustomCalculator::PasteFromClipboard() {
    if (ClipboardData().hasText())
        Paste(ClipboardText());
}

void TqvCustomCalculator::Paste(const QString& text) {
    if (const std::optional<QString> number = arithmetic_.Paste(text))
        Show(*number);
    else if (BeepOnError)
        SystemDialogs().Beep();
}

bool TqvCustomCalculator::IsGrayed(Button kind) const {
    return (kind == Button::MC || kind == Button::MR) && Memory() == 0;
}

// --- size

KeypadLayout TqvCustomCalculator::LayoutFor(int width, int height) const {
    const int frame = 2 * FrameInset().Left;
    return auto_font_size_ ? KeypadLayout::Fitting({width - frame, height - frame})
                           : KeypadLayout(2 * FontHeight(Font()));
}

bool TqvCustomCalculator::CanResize(int& width, int& height) {
    const int frame = 2 * FrameInset().Left;
    const TSize size = LayoutFor(width, height).Size();
    if (Width() > 0) {  // the size that the constructor gives stays until the first change
        width = size.Width + frame;
        height = size.Height + frame;
    }
    return TqvControl::CanResize(width, height);
}

void TqvCustomCalculator::Resize() {
    StartAfresh();
    TqvControl::Resize();
}

void TqvCustomCalculator::Rescale() {
    int width = Width(), height = Height();
    CanResize(width, height);
    SetBounds(Left(), Top(), width, height);
    StartAfresh();
}

void TqvCustomCalculator::StartAfresh() {
    layout_ = LayoutFor(Width(), Height());
    arithmetic_.Reset();
    key_pressed_ = Button::None;
    Invalidate();
}

void TqvCustomCalculator::FontChanged() {
    TqvControl::FontChanged();
    if (Is(ComponentState::Loading))
        return;
    SetParentFont(false);
    Rescale();
}

void TqvCustomCalculator::SetAutoFontSize(bool value) {
    if (std::exchange(auto_font_size_, value) != value)
        Rescale();
}

void TqvCustomCalculator::SetCalcBorderStyle(TqvCalcBorderStyle value) {
    if (std::exchange(border_style_, value) != value)
        Rescale();
}

// --- painting

void TqvCustomCalculator::SetShowFocusRect(bool value) {
    show_focus_rect_ = value;
    InvalidateRect(layout_.BoundsOf(Button::Equal));
}

const TqvCustomLookAndFeelPainter& TqvCustomCalculator::GetPainterClass() const { return StandardPainter(); }

TRect TqvCustomCalculator::FrameInset() const {
    const int width = border_style_ == TqvCalcBorderStyle::None ? 0 : Ctl3D() ? 2 : 1;
    return {width, width, width, width};
}

void TqvCustomCalculator::PaintFrame(TCanvas& canvas) {
    const TRect frame{0, 0, Width(), Height()};
    if (Ctl3D())
        DrawTwoColorFrame(canvas, DrawSunkenRing(canvas, frame), cl3DDkShadow, cl3DLight);
    else
        DrawTwoColorFrame(canvas, frame, clWindowFrame, clWindowFrame);
}

TqvButtonState TqvCustomCalculator::StateOf(Button kind) const {
    if (!IsEnabledInEffect(*this) || IsGrayed(kind))
        return TqvButtonState::Disabled;
    if (kind == key_pressed_ || (kind == mouse_pressed_ && kind == below_mouse_))
        return TqvButtonState::Pressed;
    if (kind == below_mouse_ && mouse_pressed_ == Button::None && GetPainterClass().ButtonsHotTrack())
        return TqvButtonState::Hot;
    return kind == Button::Equal && Focused() ? TqvButtonState::Default : TqvButtonState::Normal;
}

void TqvCustomCalculator::Paint(TCanvas& canvas) {
    const TqvCustomLookAndFeelPainter& painter = GetPainterClass();
    painter.FillWindowContent(canvas, ClientRect());
    TFont font = Font();
    if (auto_font_size_) {
        font.SetSize(layout_.FontSize());
        font.Style.Bold = layout_.FontSize() > 9;
    }
    for (int index = 0; index < CalcButtonCount; ++index) {
        const Button kind{std::uint8_t(index)};
        const TRect bounds = layout_.BoundsOf(kind);
        if (!canvas.IsVisible(bounds))
            continue;
        const TqvButtonState state = StateOf(kind);
        painter.DrawPushButton(canvas, {.Rect = bounds, .State = state});

        const int shift = state == TqvButtonState::Pressed ? painter.ButtonPressedShift() : 0;
        constexpr TextFormats Centered = TextFormat::Center | TextFormat::VCenter | TextFormat::SingleLine;
        canvas.Font = font;
        canvas.Font.Color = painter.SwatchColor(index);
        if (!IsReadableOn(painter.ButtonFaceColor(state), canvas.Font.Color))  // in the colours of a dark desktop
            canvas.Font.Color = clBtnText;
        const QString caption = CalcButtonCaption(kind);
        const int width = RunWidth(font, caption), room = bounds.Width() - 4;
        if (width > room)  // a longer translation
            canvas.Font.Height = MulDiv(font.Height, room, width);
        canvas.TextBackground = clNone;
        if (state == TqvButtonState::Disabled)
            DrawDisabledText(canvas, caption, bounds, Centered);
        else
            DrawText(canvas, caption, bounds.MovedBy(shift, shift), Centered);
    }
    if (show_focus_rect_ && Focused())
        canvas.DrawFocusRect(layout_.BoundsOf(Button::Equal).Inflated(-3, -3));
}

void TqvCustomCalculator::Mark(Button& mark, Button kind) {
    if (mark == kind)
        return;
    InvalidateRect(layout_.BoundsOf(std::exchange(mark, kind)));
    InvalidateRect(layout_.BoundsOf(kind));
}

// --- keys

void TqvCustomCalculator::PressButton(Button kind) {
    if (kind == Button::None || (kind == key_pressed_ && kind != Button::Back))
        return;
    Mark(key_pressed_, kind);
    ExecuteButton(kind);
}

void TqvCustomCalculator::ReleaseButton() { Mark(key_pressed_, Button::None); }

void TqvCustomCalculator::KeyDown(int& key, ShiftState shift) {
    TqvControl::KeyDown(key, shift);
    PressButton(CalcButtonOfKey(key, shift));
}

void TqvCustomCalculator::KeyUp(int& key, ShiftState shift) {
    ReleaseButton();
    TqvControl::KeyUp(key, shift);
}

void TqvCustomCalculator::KeyPress(QChar& key) {
    TqvControl::KeyPress(key);
    if (key == CopyCharacter)
        CopyToClipboard();
    else if (key == PasteCharacter)
        PasteFromClipboard();
    else if (!key.isNull())
        TypeCharacter(PlainNumberCharacter(key));
}

// The button only gives a decimal separator. A key may also tell that those before it have separated thousands.
void TqvCustomCalculator::TypeCharacter(QChar character) {
    const Button button = CalcButtonOfCharacter(character);
    const QString text = RemoveThousandSeparators(ComposeDisplayText());
    const bool goes_on = arithmetic_.CalcState() == CalcArithmetic::State::Entering;
    const NumberStyle style{.HasThousands = HasThousands};
    const std::optional<QString> next = goes_on ? typed_number_.Add(text, character, style) : std::nullopt;
    if (next && *next != text + (button == Button::Decimal ? FormatSettings().DecimalSeparator : character))
        return Show(*next);
    PressButton(button);
}

// The release of a key that is down goes to somebody else now.
void TqvCustomCalculator::FocusChanged() {
    TqvControl::FocusChanged();
    ReleaseButton();
    InvalidateRect(layout_.BoundsOf(Button::Equal));
}

// --- mouse

void TqvCustomCalculator::MouseDown(MouseButton button, ShiftState shift, int x, int y) {
    TqvControl::MouseDown(button, shift, x, y);
    Mark(below_mouse_, layout_.ButtonAt({x, y}));
    if (button == MouseButton::Left && !IsGrayed(below_mouse_))
        Mark(mouse_pressed_, below_mouse_);
}

void TqvCustomCalculator::MouseMove(ShiftState shift, int x, int y) {
    TqvControl::MouseMove(shift, x, y);
    Mark(below_mouse_, layout_.ButtonAt({x, y}));
}

void TqvCustomCalculator::MouseUp(MouseButton button, ShiftState shift, int x, int y) {
    const Button pressed = button == MouseButton::Left ? mouse_pressed_ : Button::None;
    if (pressed != Button::None)
        Mark(mouse_pressed_, Button::None);
    TqvControl::MouseUp(button, shift, x, y);
    if (pressed != Button::None && pressed == layout_.ButtonAt({x, y}))
        ExecuteButton(pressed);
}

void TqvCustomCalculator::MouseLeave(TControl* child) {
    TqvControl::MouseLeave(child);
    Mark(below_mouse_, Button::None);
}

void TqvCustomCalculator::CancelMouseOperations() {
    TqvControl::CancelMouseOperations();
    Mark(mouse_pressed_, Button::None);
}

}  // namespace kwv
