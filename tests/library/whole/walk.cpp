#include "tests/library/whole/walk.h"

#include "library/foundation/containers/container.h"
#include "library/foundation/look/extended_style_painters.h"
#include "library/foundation/look/ultra_flat_painter.h"
#include "library/foundation/popups/custom_popup_window.h"
#include "library/foundation/popups/open_popups.h"
#include "platform/base/clock.h"
#include "platform/base/library_texts.h"
#include "platform/base/scope.h"
#include "platform/controls/panel.h"

#include <gtest/gtest.h>
#include <iostream>

namespace kwv {

namespace {

constexpr int MostControls = 14, DeepestLoop = 3;

constexpr MouseButton ButtonsForClicks[] = {MouseButton::Left,   MouseButton::Left, MouseButton::Left,
                                            MouseButton::Left,   MouseButton::Left, MouseButton::Left,
                                            MouseButton::Middle, MouseButton::Right};

// clang-format off
constexpr const char* Keys[] = {
    "Tab", "Shift+Tab", "Ctrl+Tab", "Return", "Ctrl+Return", "Esc", "Space", "Up", "Down", "Left", "Right", "Home",
    "End", "PgUp", "PgDown", "Shift+Left", "Shift+Down", "Backspace", "Del", "Ins", "F2", "F4", "Alt+Down", "Ctrl+A",
    "Ctrl+C", "Ctrl+V", "Ctrl+X", "Ctrl+Z",
};
// clang-format on

// A look of the application, which fails now and then.
class WalkPainter : public TqvUltraFlatLookAndFeelPainter {
public:
    explicit WalkPainter(Walk& walk) : walk_(walk) {}
    TColor ContainerBorderColor(bool) const override { return MayFail(), clRed; }
    void DrawEditButton(TCanvas& canvas, const EditorButton& button) const override {
        MayFail();
        TqvUltraFlatLookAndFeelPainter::DrawEditButton(canvas, button);
    }
    TRect GroupBoxBorderWidths(bool, Sides) const override { return MayFail(), TRect{3, 2, 3, 2}; }
    int ButtonBorderWidth(TqvButtonState) const override { return MayFail(), 2; }
    void DrawControlBorder(TCanvas& canvas, const TRect& rect) const override {
        MayFail();
        TqvUltraFlatLookAndFeelPainter::DrawControlBorder(canvas, rect);
    }

private:
    void MayFail() const {
        if (walk_.Below(200) == 0)
            throw Exception(u"A painter fails"_s);
    }
    Walk& walk_;
};

}  // namespace

Walk::Walk(std::vector<Maker> makers, unsigned seed)
    : makers_(std::move(makers)), random_(seed), painter_(std::make_unique<WalkPainter>(*this)) {}
Walk::~Walk() = default;

void Walk::Run(int steps) {
    steps_left_ = steps;
    GoOnInsideLoops();
    while (steps_left_ > 0 && !::testing::Test::HasFailure()) {
        Step();
        CheckDesk();
    }
    steps_left_ = 0;
    if (std::exchange(is_pressed_, false))
        hand_.Release();
    form_.reset();
    Settle();
    RootLookAndFeel()->SetKind(TqvLookAndFeelKind::UltraFlat);
    RootLookAndFeel()->SetNativeStyle(true);
    RootLookAndFeel()->SetSkinName({});
    ExtendedStylePainterList().Unregister(u"Walk"_s);
    Desk::Get().Metrics = {};
}

// A step that opens a loop returns only when that has ended, so the next ones are taken from inside.
void Walk::GoOnInsideLoops() {
    QTimer::singleShot(1, Qt::PreciseTimer, &pump_, [this] {
        GoOnInsideLoops();
        const int depth = Desk::Get().LoopDepth();
        if (depth <= depth_)
            return;
        if (steps_left_ > 0 && depth <= DeepestLoop)
            return Step();
        Desk::Get().Enter([this] {
            if (std::exchange(is_pressed_, false))
                hand_.Release();
            form_.reset();
            hand_.Key(u"Esc"_s);
        });
    });
}

void Walk::Misbehave(TControl* control) {
    ++Calls;
    const int choice = Below(400);
    if (choice < 6) {
        ++Throws;
        choice < 3 ? throw Exception(u"A handler fails"_s) : throw EAbort();
    }
    if (choice > 12 || !control)
        return;
    ++Releases;
    if (choice < 10 && control != form_.get())
        Release(control);
    else if (choice < 12 && control->Parent() && control->Parent()->Parent())
        Release(control->Parent());
    else if (choice == 12)
        form_.reset();
    used_ += control->Name().size() + control->Width();
}

void Walk::Step() {
    const InScope here(depth_, Desk::Get().LoopDepth());
    const KeepReleased keep_while_the_hand_aims;
    if (--steps_left_ > 0 && steps_left_ % 50'000 == 0)
        std::cout << steps_left_ << " steps are left" << std::endl;
    std::erase_if(controls_, [](const auto& link) { return !link; });
    TWinControl* const control = AnyControl();
    const int choice = Below(100);
    if (!form_)
        Desk::Get().Enter([&] { BuildForm(); });
    else if (!control || (choice < 25 && controls_.size() < MostControls))
        Desk::Get().Enter([&] { AddControl(); });
    else if (choice < 55)
        UseMouse(*control);
    else if (choice < 82)
        UseKeys();
    else
        Desk::Get().Enter([&] { UseCode(*control); });
    Settle();
}

void Walk::BuildForm() {
    form_ = MakeOwned<TForm>();
    TForm& form = *form_;
    form.SetBounds(40, 40, 420, 320);
    Arm(form, form.OnShow, form.OnHide, form.OnActivate, form.OnDeactivate, form.OnResize);
    form.Show();
}

void Walk::AddControl() {
    const WeakLink<TWinControl> other = AnyControl();
    TWinControl& control = Below(6) == 0 ? *Make<TPanel>() : *makers_[Below(int(makers_.size()))](*this);
    controls_.emplace_back(control);
    TWinControl* const parent = other && dynamic_cast<TPanel*>(other.Get()) ? other.Get() : form_.get();
    const int extent = parent == form_.get() ? 260 : 30;
    control.SetBounds(Below(extent), Below(extent), 60 + Below(140), 20 + Below(100));
    Arm(control, control.OnClick, control.OnDblClick, control.OnResize, control.OnMouseEnter, control.OnMouseLeave,
        control.OnMouseDown, control.OnMouseMove, control.OnMouseUp, control.OnEnter, control.OnExit, control.OnKeyDown,
        control.OnKeyUp, control.OnKeyPress, control.OnContextPopup, control.OnStartDrag, control.OnDragOver,
        control.OnDragDrop, control.OnEndDrag);
    control.SetParent(parent);
}

// An open popup gets half of all attention.
TWinControl* Walk::AnyControl() {
    if (!OpenPopupWindows().empty() && Below(2) == 0)
        return OpenPopupWindows().back();
    return controls_.empty() ? nullptr : controls_[Below(int(controls_.size()))].Get();
}

void Walk::UseMouse(TWinControl& control) {
    // Buttons stand at the right edge.
    const int x = Below(3) == 0 ? control.Width() - 8 : Below(control.Width() + 1), y = Below(control.Height() + 1);
    const int choice = Below(10);
    if (choice < 2)
        return hand_.Move(control, x, y);
    if (std::exchange(is_pressed_, false))
        return hand_.Release();
    if (choice < 6)
        return hand_.Click(control, x, y, ButtonsForClicks[Below(int(std::size(ButtonsForClicks)))]);
    if (choice == 6)
        return hand_.DoubleClick(control, x, y);
    hand_.Move(control, x, y);
    if (choice == 7)
        return hand_.Wheel(Below(2) ? 1 : -1);
    is_pressed_ = true;
    hand_.Press();
}

void Walk::UseKeys() {
    if (!Desk::Get().ActiveForm())
        return Desk::Get().Enter([&] { form_->Show(); });
    if (Below(3) == 0)
        hand_.Type(u"a1-中 "_s.mid(Below(5), 1));
    else
        hand_.Key(QLatin1String(Keys[Below(int(std::size(Keys)))]));
}

void Walk::UseCode(TWinControl& control) {
    const bool is_popup = dynamic_cast<TCustomForm*>(&control);
    switch (Below(is_popup ? 4 : 16)) {
        case 0: return control.SetFocus();
        case 1: return control.SetVisible(!is_popup && Below(4) != 0);
        case 2: return control.SetBounds(control.Left(), control.Top(), Below(200), Below(120));
        case 3: return Clock::Advance(300);
        case 4: return control.SetEnabled(Below(4) != 0);
        case 5: return control.SetDragMode(Below(4) == 0 ? DragMode::Automatic : DragMode::Manual);
        case 6: return Release(&control);
        case 7: return control.SetParent(Below(4) == 0 ? nullptr : form_.get());
        case 8: return control.BringToFront();
        case 9: return form_->SetVisible(Below(4) != 0 || is_pressed_);  // hidden, it would not hear of the release
        case 10: return form_->SetClientSize(300 + Below(200), 250 + Below(100));
        case 11: return control.SetFocus();
        case 12: return control.SetBiDiMode(BiDiMode(Below(4)));
        case 13: return ChangeFont(control);
        case 14: return ShareStyle(control);
        default: return ChangeSystem();
    }
}

void Walk::ChangeFont(TWinControl& control) {
    TFont font = control.Font();
    font.Height = -6 - Below(16);
    control.SetFont(font);
}

// Containers take a controller's style, which changes or goes away.
void Walk::ShareStyle(TWinControl& control) {
    if (!styles_)
        styles_ = Create<TqvStyleController>(form_.get());
    if (auto* const container = dynamic_cast<TqvContainer*>(&control))
        container->Style().SetStyleController(styles_.Get());
    if (!styles_ || Below(3) == 0)  // it is gone with the form, or goes now
        return Release(styles_.Get());
    styles_->Style(ContainerState(Below(4))).SetBorderStyle(TqvContainerBorderStyle(Below(7)));
    if (styles_)
        styles_->Style(ContainerState::Normal).SetShadow(Below(2) == 0);
}

void Walk::ChangeSystem() {
    switch (Below(6)) {
        case 0: return RootLookAndFeel()->SetKind(TqvLookAndFeelKind(Below(4)));
        case 1: return RootLookAndFeel()->SetNativeStyle(Below(2) == 0);
        case 2: return LibraryTextsChanged().Tell();
        case 3: return RootLookAndFeel()->SetSkinName(Below(3) ? u"Walk"_s : QString());
        case 4: return AddOrRemovePainter();
        default:
            Desk::Get().Metrics.ScrollBarWidth = 10 + Below(20);
            return Desk::Get().TellSettings(WM_SETTINGCHANGE, SETTING_METRICS);
    }
}

void Walk::AddOrRemovePainter() {
    TqvExtendedStylePainters& painters = ExtendedStylePainterList();
    painters.FindPainter(u"Walk"_s) ? painters.Unregister(u"Walk"_s) : painters.Register(u"Walk"_s, *painter_);
}

// Nobody who has left holds anything, and nothing is dragged without a button.
void Walk::CheckDesk() {
    const Desk& desk = Desk::Get();
    for (const TControl* const holder : std::initializer_list<const TControl*>{
             desk.Focus(), desk.Capture(), desk.Hot(), form_ ? form_->ActiveControl() : nullptr})
        EXPECT_FALSE(holder && holder->IsReleased()) << steps_left_ << " steps before the end";
    EXPECT_FALSE(desk.Dragged() && !is_pressed_) << steps_left_ << " steps before the end";
    Settle();
}

}  // namespace kwv
