#include "platform/windows/hints.h"

#include "platform/drawing/text.h"
#include "platform/objects/class_info.h"
#include "platform/windows/desk.h"
#include "platform/windows/work_area.h"

namespace kwv {

namespace {

constexpr TextFormats HintText = TextFormat::WordBreak | TextFormat::NoPrefix;

const ClassInfo*& ProgramsClass() {
    static const ClassInfo* window_class = &THintWindow::Info();
    return window_class;
}

// The hint of the control, or of the nearest parent that has one.
QString HintOf(const TControl* control) {
    while (control && control->Hint.isEmpty())
        control = control->Parent();
    return control ? GetShortHint(control->Hint) : QString();
}

}  // namespace

QString GetShortHint(const QString& hint) { return hint.section(u'|', 0, 0); }

const ClassInfo& HintWindowClass() { return *ProgramsClass(); }
void SetHintWindowClass(const ClassInfo& window_class) { ProgramsClass() = &window_class; }

Owned<THintWindow> CreateHintWindow(const ClassInfo& window_class) {
    Owned<TComponent> made(dynamic_cast<TComponent*>(window_class.Create()(nullptr)));
    auto* const window = dynamic_cast<THintWindow*>(made.get());
    if (!window)
        throw EInvalidOperation(u"%1 can't show hints"_tr.arg(window_class.Name()));
    made.release();
    return Owned<THintWindow>(window);
}

TRect FitHintWindow(Owned<THintWindow>& window, const THintInfo& info) {
    const ClassInfo& window_class = info.HintWindowClass ? *info.HintWindowClass : HintWindowClass();
    if (!window || !(window->Class() == window_class))
        window = CreateHintWindow(window_class);
    window->SetColor(info.HintColor);
    if (info.HintControl)
        window->SetBiDiMode(info.HintControl->BiDiMode());
    const TRect place = window->CalcHintRect(info.HintMaxWidth, info.HintStr).MovedBy(info.HintPos);
    if (!window->UseRightToLeftAlignment())
        return place;
    const int widest_line = TextSize(window->Font(), info.HintStr, TextFormat::NoPrefix).Width;
    return place.MovedBy(-std::min(widest_line + 5, place.Width() - 1), 0);
}

// --- the window

const ClassInfo& THintWindow::Info() {
    static const ClassInfo info = Describe<THintWindow>("THintWindow", TCustomForm::Info());
    return info;
}

THintWindow::THintWindow(TComponent* owner) : TCustomForm(owner) {
    SetKind(WindowKind::Hint);
    SetColor(clInfoBk);
}

TRect THintWindow::CalcHintRect(int max_width, const QString& text) {
    QImage any(1, 1, QImage::Format_RGB32);
    TCanvas canvas(any);
    canvas.Font = Font();
    TRect rect{0, 0, max_width, 0};
    DrawText(canvas, text, rect, HintText | TextFormat::CalcRect);
    return {0, 0, rect.Width() + 6, rect.Height() + 2};
}

void THintWindow::ActivateHint(const TRect& rect, const QString& text) {
    SetCaption(text);
    const TRect work = Desk::Get().WorkArea(rect.TopLeft());
    const TSize size{std::min(rect.Width(), work.Width()), std::min(rect.Height(), work.Height())};
    const TPoint corner = MoveRectIntoWorkArea(rect, rect.TopLeft()).TopLeft();
    beyond_ = {rect.Width() - size.Width, rect.Height() - size.Height};
    SetBounds(RectFromBounds(corner, size));
    Invalidate();
    Show();
}

void THintWindow::PaintWindow(TCanvas& canvas) {
    canvas.Brush.Color = clWindowFrame;
    const TRect whole{0, 0, Width() + beyond_.Width, Height() + beyond_.Height};
    canvas.FrameRect(whole);
    canvas.Font.Color = clInfoText;
    const TextFormats format = HintText | (UseRightToLeftReading() ? TextFormat::RtlReading : TextFormat());
    DrawText(canvas, Caption(), TRect{3, 1, whole.Right - 1, std::min(whole.Bottom - 1, Height())}, format);
}

// --- when

HintKeeper::HintKeeper() {
    timer_.SetEnabled(false);
    timer_.SetOnTimer([this](TPersistent&) { TimeIsUp(); });
}

void HintKeeper::PointerOver(TControl* control, TPoint pointer) {
    while (control && !control->ShowHint())
        control = control->Parent();
    if (control && control == control_.Get() && stay_.Contains(pointer))
        return;
    const bool was_shown = window_ && window_->Visible();
    Hide();
    if (control != control_.Get())
        canceled_at_.reset();
    control_ = control;
    if (!control)
        return;
    const TPoint corner = control->ClientToScreen({0, 0});
    stay_ = control->ClientRect().MovedBy(corner);
    const SystemMetrics& metrics = Desk::Get().Metrics;
    const int pause = was_shown ? metrics.HintShortPause : metrics.HintPause;
    if (pause == 0)
        return Ask();
    Wait(Waits::ToShow, pause);
}

void HintKeeper::Wait(Waits what, int milliseconds) {
    waits_ = what;
    timer_.SetEnabled(false);
    timer_.SetInterval(milliseconds);
    timer_.SetEnabled(milliseconds > 0);
}

void HintKeeper::Cancel() {
    Hide();
    canceled_at_ = Desk::Get().Pointer();
    stay_ = {};
}

void HintKeeper::Hide() {
    timer_.SetEnabled(false);
    if (window_)
        window_->Hide();
}

void HintKeeper::TimeIsUp() {
    timer_.SetEnabled(false);
    if (waits_ == Waits::ToHide)
        Hide();
    else
        Ask();
}

// First the control, then the program.
void HintKeeper::Ask() {
    Desk& desk = Desk::Get();
    const WeakLink<TControl> control = control_;
    if (!control)
        return;
    const TPoint pointer = desk.Pointer();
    THintInfo info;
    info.HintControl = control.Get();
    info.HintWindowClass = &HintWindowClass();
    info.HintPos = pointer + TPoint{0, GetCursorExtent().Height};
    info.HintMaxWidth = desk.WorkArea(pointer).Width();
    info.HintColor = desk.Metrics.HintColor;
    info.CursorPos = control->ScreenToClient(pointer);
    info.CursorRect = control->ClientRect();
    info.HideTimeout = desk.Metrics.HintHidePause;
    info.HintStr = HintOf(control.Get());
    bool can_show = control->Perform({.Msg = CM_HINTSHOW, .At = info.CursorPos, .Hint = &info}) == 0;
    if (can_show && desk.OnShowHint)
        desk.OnShowHint(info.HintStr, can_show, info);
    if (!control || control != control_.Get())
        return;
    const TPoint corner = control->ClientToScreen({0, 0});
    stay_ = info.CursorRect.MovedBy(corner);
    if (canceled_at_ && !stay_.Contains(*canceled_at_))
        canceled_at_.reset();
    if (can_show && !canceled_at_ && !info.HintStr.isEmpty())
        Show(info);
    else if (window_)
        window_->Hide();
}

void HintKeeper::Show(const THintInfo& info) {
    const TRect place = FitHintWindow(window_, info);
    window_->ActivateHint(place, info.HintStr);
    if (info.ReshowTimeout > 0)
        Wait(Waits::ToAskAgain, info.ReshowTimeout);
    else
        Wait(Waits::ToHide, info.HideTimeout);
}

}  // namespace kwv
