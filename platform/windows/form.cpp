// A form's window: when it shows, where it stands, how it closes.
#include "platform/windows/form.h"

#include "platform/base/scope.h"
#include "platform/objects/circle.h"
#include "platform/objects/class_info.h"
#include "platform/windows/desk.h"
#include "platform/windows/focus_move.h"
#include "platform/windows/menu.h"
#include "platform/windows/stored_constraints.h"
#include "platform/windows/surface.h"

#include <QBitmap>
#include <QEventLoopLocker>
#include <QGuiApplication>
#include <QWidget>
#include <QWindow>

namespace kwv {

template <>
struct NamesOf<BorderStyle> {
    static constexpr const char* Names[] = {"bsNone",   "bsSingle",     "bsSizeable",
                                            "bsDialog", "bsToolWindow", "bsSizeToolWin"};
};
template <>
struct NamesOf<BorderIcon> {
    static constexpr const char* Names[] = {"biSystemMenu", "biMinimize", "biMaximize"};
};
template <>
struct NamesOf<FormPosition> {
    static constexpr const char* Names[] = {"poDesigned", "poScreenCenter", "poOwnerFormCenter"};
};

namespace {

// Some borders can't be dragged.
bool CanBeSized(const TCustomForm& form) {
    return form.BorderStyle() == BorderStyle::Sizeable || form.BorderStyle() == BorderStyle::SizeableToolWindow;
}

// A dialog has to be answered, mostly by the buttons at its lower edge, so all of it is on the screen. It may have been
// given its place when the screen was larger.
TRect PlaceOfDialog(const TCustomForm& form, const QMargins& frame) {
    const TRect screen = Desk::Get().WorkArea({form.Left(), form.Top()});
    const TRect work = TRect::FromQt(screen.ToQt().marginsRemoved(frame));
    const int width = CanBeSized(form) ? std::min(form.Width(), work.Width()) : form.Width();
    const int height = CanBeSized(form) ? std::min(form.Height(), work.Height()) : form.Height();
    return RectFromBounds(std::max(std::min(form.Left(), work.Right - width), work.Left),
                          std::max(std::min(form.Top(), work.Bottom - height), work.Top), width, height);
}

// That of a new window shows only later, and is mostly like that of the one below.
QMargins FrameOf(const TCustomForm* form) {
    const QWidget* const window = form ? Surface::WindowOf(*form) : nullptr;
    return window && window->windowHandle() ? window->windowHandle()->frameMargins() : QMargins();
}

}  // namespace

const ClassInfo& TCustomForm::Info() {
    static const ClassInfo info = Describe<TCustomForm>("TCustomForm", TWinControl::Info());
    return info;
}

const ClassInfo& TForm::Info() {
    static const ClassInfo info =
        Describe<TForm>("TForm", TCustomForm::Info())
            .Reference("ActiveControl", &TForm::ActiveControl, &TForm::SetActiveControl)
            .Property("AlphaBlendValue", &TForm::AlphaBlendValue, &TForm::SetAlphaBlendValue, 255)
            .Property("BiDiMode", &TForm::BiDiMode, &TForm::SetBiDiMode, kwv::BiDiMode::LeftToRight)
            .Property("BorderIcons", &TForm::BorderIcons, &TForm::SetBorderIcons, AllBorderIcons)
            .Property("BorderStyle", &TForm::BorderStyle, &TForm::SetBorderStyle, kwv::BorderStyle::Sizeable)
            .Property("Caption", &TForm::Caption, &TForm::SetCaption, QString())
            .Property("ClientHeight", &TForm::ClientHeight, &TForm::SetClientHeight)
            .Stored(&TForm::IsClientSizeStored)
            .Property("ClientWidth", &TForm::ClientWidth, &TForm::SetClientWidth)
            .Stored(&TForm::IsClientSizeStored)
            .Property("Color", &TForm::Color, &TForm::SetColor, clBtnFace)
            .Property("Constraints", &TForm::Constraints, &TForm::SetConstraints, TSizeConstraints())
            .Property("Cursor", &TForm::Cursor, &TForm::SetCursor, crDefault)
            .As(PropertyKind::Cursor)
            .Field("DockSite", &TForm::DockSite, false)
            .Property("Enabled", &TForm::Enabled, &TForm::SetEnabled, true)
            .Property("Font", &TForm::Font, &TForm::SetFont)
            .Property("Height", &TForm::OrdinaryHeight, &TForm::SetHeight)
            .Field("Hint", &TForm::Hint, QString())
            .Field("KeyPreview", &TForm::KeyPreview, false)
            .Property("Left", &TForm::OrdinaryLeft, &TForm::SetLeft)
            .Field("PixelsPerInch", &TForm::PixelsPerInch, 96)
            .Reference("PopupMenu", &TForm::PopupMenu, &TForm::SetPopupMenu)
            .Field("Position", &TForm::Position, FormPosition::Designed)
            .Property("ShowHint", &TForm::ShowHint, &TForm::SetShowHint, false)
            .Field("TextHeight", &TForm::TextHeight, 0)
            .Property("Top", &TForm::OrdinaryTop, &TForm::SetTop)
            .Property("Width", &TForm::OrdinaryWidth, &TForm::SetWidth)
            .Event("OnActivate", &TForm::OnActivate)
            .Event("OnClick", &TForm::OnClick)
            .Event("OnClose", &TForm::OnClose)
            .Event("OnCloseQuery", &TForm::OnCloseQuery)
            .Event("OnContextPopup", &TForm::OnContextPopup)
            .Event("OnCreate", &TForm::OnCreate)
            .Event("OnDblClick", &TForm::OnDblClick)
            .Event("OnDeactivate", &TForm::OnDeactivate)
            .Event("OnDestroy", &TForm::OnDestroy)
            .Event("OnDockDrop", &TForm::OnDockDrop)
            .Event("OnDockOver", &TForm::OnDockOver)
            .Event("OnDragDrop", &TForm::OnDragDrop)
            .Event("OnDragOver", &TForm::OnDragOver)
            .Event("OnGetSiteInfo", &TForm::OnGetSiteInfo)
            .Event("OnHide", &TForm::OnHide)
            .Event("OnKeyDown", &TForm::OnKeyDown)
            .Event("OnKeyPress", &TForm::OnKeyPress)
            .Event("OnKeyUp", &TForm::OnKeyUp)
            .Event("OnMouseDown", &TForm::OnMouseDown)
            .Event("OnMouseMove", &TForm::OnMouseMove)
            .Event("OnMouseUp", &TForm::OnMouseUp)
            .Event("OnMouseWheel", &TForm::OnMouseWheel)
            .Event("OnMouseWheelDown", &TForm::OnMouseWheelDown)
            .Event("OnMouseWheelUp", &TForm::OnMouseWheelUp)
            .Event("OnResize", &TForm::OnResize)
            .Event("OnShortCut", &TForm::OnShortCut)
            .Event("OnShow", &TForm::OnShow)
            .Event("OnUnDock", &TForm::OnUnDock);
    return info;
}

TCustomForm::TCustomForm(TComponent* owner) : TWinControl(owner) {
    visible_ = false;
    color_ = clBtnFace;
    width_ = 320;
    height_ = 240;
}

TCustomForm::~TCustomForm() { EndWindow(); }

void TCustomForm::Loaded() {
    TWinControl::Loaded();
    ScaleToFont();
    OnCreate(*this);
}

void TCustomForm::BeforeDestruction() {
    OnDestroy(*this);
    TComponent::BeforeDestruction();  // for whoever sees its window go it is no longer there
    EndWindow();
    TWinControl::BeforeDestruction();
}

void TCustomForm::EndWindow() {
    if (!HandleAllocated())
        return;
    const bool was_active = Active();
    DestroyWnd();
    focus_.ForgetTakenAway();
    if (was_active)
        Guarded([this] { Desk::Get().ActivateAfter(*this); });
    if (!surface_)
        hosted_ = false;
    Desk::Get().GrabMouse();
}

// --- its window

// Who types in a form that is docked goes on in the same field. Without the keyboard, the form is left as usual.
void TCustomForm::SetParent(TWinControl* parent) {
    if (parent == Parent())
        return;
    RefuseCircle(*this, parent);
    Desk& desk = Desk::Get();
    const WeakLink<TCustomForm> around(GetParentForm(parent));
    const bool keeps_keyboard = !Parent() && Active() && around && around->CanTakeKeyboard();
    if (!Parent()) {
        {
            const FocusMove stays(desk.Focus());  // also when an exit shows a message
            keeps_keyboard ? around->focus_.LeaveUpTo(parent) : focus_.LeaveUpTo(nullptr);
        }
        if (IsReleased())
            return;
        focus_.Clear();
        if (!keeps_keyboard || !Active())
            EndWindow();
        else if (HandleAllocated())
            DestroyWnd();
    }
    TWinControl::SetParent(parent);
    if (IsReleased())
        return;
    if (!Parent())
        return UpdateShowing();
    if (!keeps_keyboard || !around || !around->Active() || !ContainsControl(desk.Focus()))
        return;
    around->focus_.Clear();
    around->focus_.TakeOver(*desk.Focus());
    desk.TellFormsOfFocus(this, around.Get());
    if (around && around->Active())
        desk.TellActivation(around.Get());
    desk.TellQt();
}

void TCustomForm::CreateWnd() {
    if (Parent())
        return TWinControl::CreateWnd();
    surface_ = std::make_unique<Surface>(*this);
    surface_->SetTitle(GetText());
    PlaceSurface();
    surface_->SetOpacity(alpha_);
    UpdateOutline();
    surface_->SetCursor(Desk::Get().ToQt(Desk::Get().ShownCursor()));
    Desk::Get().forms_.push_back(this);
    TWinControl::CreateWnd();
}

void TCustomForm::DestroyWnd() {
    TWinControl::DestroyWnd();
    std::erase(Desk::Get().forms_, this);
    Desk::Get().question_.Forget(*this);
    surface_.reset();
}

QWidget* TCustomForm::Widget() {
    if (surface_ && !surface_->Widget())
        EndWindow();
    if (!surface_) {
        hosted_ = true;
        HandleNeeded();
        SetVisible(true);
        UpdateShowing();
    }
    return surface_->Widget();
}

bool TCustomForm::IsHiddenByHost() const { return hosted_ && surface_ && !surface_->IsShown(); }

void TCustomForm::SetKind(WindowKind value) {
    if (std::exchange(kind_, value) != value)
        RecreateWnd();
}

void TCustomForm::SetBorderStyle(kwv::BorderStyle value) {
    if (std::exchange(border_style_, value) != value)
        RecreateWnd();
}

void TCustomForm::SetBorderIcons(kwv::BorderIcons value) {
    if (std::exchange(border_icons_, value) != value)
        RecreateWnd();
}

void TCustomForm::SetStaysOnTop(bool value) {
    if (std::exchange(stays_on_top_, value) != value)
        RecreateWnd();
}

void TCustomForm::SetAlphaBlendValue(int value) {
    alpha_ = std::clamp(value, 0, 255);
    if (surface_)
        surface_->SetOpacity(alpha_);
}

// --- showing

void TCustomForm::Show() {
    if (Parent())
        return TControl::Show();
    if (surface_ && !surface_->Widget())
        Hide();  // it went with the window that hosted it
    SetVisible(true);
    if (IsMinimized())
        surface_->Restore();
    if (!Active() && !hosted_)
        Desk::Get().Activate(*this);
}

// A handler that fails is reported, and the window shows nonetheless: nobody could close what is visible but not seen.
void TCustomForm::Appear() {
    Desk& desk = Desk::Get();
    if (!hosted_)
        TakeFirstPlace();
    Guarded([&] { DoShow(); });
    if (IsReleased() || !IsWindowVisible())
        return;
    const bool stands_alone = kind_ == WindowKind::Normal && !modal_;
    TCustomForm* const owner = owner_form_ || stands_alone ? owner_form_.Get() : desk.ActiveForm();
    if (owner != this && (owner || modal_))
        surface_->SetOwner(owner ? owner->surface_.get() : nullptr);
    if (stands_alone && !hosted_ && !IsBlocked())
        surface_->StandAboveModal();
    if (!hosted_)
        PlaceSurface();
    surface_->Show();
    // In a host's window the keyboard is the host's affair. Of a new window for the active form the display hasn't
    // heard.
    if (!hosted_)
        Guarded([&] { Active() ? desk.TellQt() : desk.Activate(*this); });
}

// The control that has the focus hears of its loss when the form is no longer to be seen. What fails in the next form
// isn't the business of whoever hides this one.
void TCustomForm::Disappear() {
    surface_->Hide();
    Guarded([&] { DoHide(); });
    if (!IsReleased() && Active())
        Guarded([this] { Desk::Get().ActivateAfter(*this); });
    Desk::Get().GrabMouse();
}

// The middle is that of the screen on which the person is working, with the form that it opens from.
void TCustomForm::TakeFirstPlace() {
    const TCustomForm* const active = owner_form_ ? owner_form_.Get() : Desk::Get().ActiveForm();
    const TCustomForm* const owner = active != this ? active : nullptr;
    if (Position != FormPosition::Designed) {
        const TRect below =
            owner ? RectFromBounds(owner->ClientToScreen({}), {owner->Width(), owner->Height()}) : TRect{};
        const QPoint middle = below.ToQt().center();
        const TRect work = Desk::Get().WorkArea(owner ? TPoint{middle.x(), middle.y()} : TPoint{Left(), Top()});
        const TRect around = owner && Position == FormPosition::OwnerFormCenter ? below : work;
        SetBounds(std::max(around.Left + (around.Width() - Width()) / 2, work.Left),
                  std::max(around.Top + (around.Height() - Height()) / 2, work.Top), Width(), Height());
    }
    if (modal_)
        SetBounds(PlaceOfDialog(*this, FrameOf(owner)));
}

bool TCustomForm::IsMinimized() const { return surface_ && surface_->IsMinimized(); }
bool TCustomForm::Active() const { return Desk::Get().ActiveForm() == this; }

void TCustomForm::SetClientSize(int width, int height) {
    const TRect frame = FrameInset();
    SetBounds(Left(), Top(), width + frame.Left + frame.Right, height + frame.Top + frame.Bottom);
}

// --- place: ours and the window manager's

TPoint TCustomForm::ScreenOrigin() const {
    if (Parent())
        return TWinControl::ScreenOrigin();
    return hosted_ && surface_ ? surface_->Bounds().TopLeft() : TPoint{Left(), Top()};
}

void TCustomForm::Placed(const TRect& before) {
    TWinControl::Placed(before);
    if (!following_surface_)
        PlaceSurface();
}

void TCustomForm::PlaceSurface() {
    if (!surface_)
        return;
    const TRect place = BoundsRect();  // the limits may size the window where it still stands, and the form follows
    surface_->SetSizeLimits(CanBeSized(*this) ? Constraints() : TSizeConstraints{Width(), Height(), Width(), Height()});
    if (surface_)  // or a handler has closed it
        surface_->SetBounds(place);
}

// A popup stays where it was put. When one is shown again in another size, Qt on X11 may report the corner of the
// screen as its place, and never correct that.
void TCustomForm::FollowSurface() {
    const InScope following(following_surface_, true);
    const TRect bounds = surface_->Bounds();
    if (hosted_)
        SetBounds(0, 0, bounds.Width(), bounds.Height());
    else if (kind_ == WindowKind::Popup)
        TControl::SetBounds(bounds.MovedBy(Left() - bounds.Left, Top() - bounds.Top));
    else
        TControl::SetBounds(bounds);
}

void TCustomForm::ShapeChanged() { UpdateOutline(); }

// The shape, less what the picture leaves transparent.
void TCustomForm::UpdateOutline() {
    if (!surface_)
        return;
    if (TransparentColor == clNone || !IsWindowVisible())
        return HasShape() ? surface_->SetShape(Shape()) : surface_->ClearShape();
    const QImage seen = Picture().createMaskFromColor(ToQt(TransparentColor).rgb(), Qt::MaskInColor);
    surface_->SetShape(Area() & QRegion(QBitmap::fromImage(seen.scaled(Width(), Height()))));
}

TRect TForm::OrdinaryPlace() const {
    const TSize size = FloatingSize();
    const QWidget* const window = Parent() || IsHosted() ? nullptr : Surface::WindowOf(*this);
    return window && (window->isMaximized() || window->isFullScreen())
               ? TRect::FromQt(window->normalGeometry())
               : RectFromBounds(Left(), Top(), size.Width, size.Height);
}

int TCustomForm::ScreenScale() const { return surface_ ? std::max(1, int(std::ceil(surface_->Scale() - 0.01))) : 1; }

void TCustomForm::ShowChange(const QRegion& region) {
    if (surface_)
        surface_->Changed(region);
}

void TCustomForm::CopyNow(const QRegion& region) {
    if (surface_)
        surface_->CopyNow(region);
}

// --- closing

void TCustomForm::Close() {
    if (modal_) {
        Result = mrCancel;  // the loop that shows it asks the questions
        return;
    }
    StoreTyping();
    if (!CloseQuery() || IsReleased() || !focus_.LeaveUpTo(nullptr) || IsReleased())
        return;
    CloseAction action = CloseAction::Hide;
    OnClose(*this, action);
    if (IsReleased())
        return;
    if (action == CloseAction::None)
        return Active() ? Desk::Get().ReturnFocus(*Desk::Get().Focus()) : void();
    if (action == CloseAction::Minimize)
        return surface_ ? surface_->Minimize() : void();
    Hide();
    // A program ends with its last window. Qt counts them only when it closes one itself, so here it is made to, but
    // not before the handler that closes this form has opened the next one.
    Desk::Get().PostWork([] {
        if (QGuiApplication::quitOnLastWindowClosed())
            QEventLoopLocker();
    });
    if (action == CloseAction::Free)
        Desk::Get().PostWork(
            [self = WeakLink<TCustomForm>(this)] { Release(self.Get()); });  // its own handlers are still at work
}

bool TCustomForm::CloseQuery() {
    bool can_close = true;
    OnCloseQuery(*this, can_close);
    return can_close;
}

}  // namespace kwv
