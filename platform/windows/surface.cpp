#include "platform/windows/surface_widget.h"

#include "platform/base/scope.h"
#include "platform/windows/desk.h"
#include "platform/windows/waiting_keys.h"

#include <QApplication>
#include <QBackingStore>
#include <QInputMethodEvent>
#include <QPainter>
#include <QWindow>

namespace kwv {

bool IsX11() { return QGuiApplication::platformName() == u"xcb"; }

namespace {

TPoint ToPoint(const QPointF& point) { return {int(std::floor(point.x())), int(std::floor(point.y()))}; }
bool IsWhole(double scale) { return scale == std::floor(scale); }
bool IsKey(const QEvent& event) { return event.type() == QEvent::KeyPress || event.type() == QEvent::KeyRelease; }

// A program may send a text to a window before it shows it, or without. There is no focus then, but Qt's own edits take
// the text, too.
void TypeUnseen(const TCustomForm& form, const QKeyEvent& event) {
    const WeakLink<TWinControl> control(form.ActiveControl());
    const bool down = event.type() == QEvent::KeyPress;
    if (control)
        control->Perform(
            {.Msg = down ? WM_KEYDOWN : WM_KEYUP, .WParam = KeyCode(event), .Shift = ToShift(event.modifiers())});
    if (down)
        for (const QChar character : KeyCharacters(event))
            if (control)
                control->Perform(WM_CHAR, character.unicode());
}

// At 150 %, say, Qt has window managers size in steps of two pixels. Counted from another size, they would take one
// from this, and a popup would lose a line of its frame.
void CountStepsFrom(QSize size, QWidget& widget) {
    if (!widget.isWindow() || IsWhole(widget.devicePixelRatio()))
        return;
    widget.winId();  // only a window that exists is told
    widget.setBaseSize(size);
}

}  // namespace

std::optional<Qt::FocusReason> SurfaceWidget::LastReason;
bool SurfaceWidget::IsPressRefused = false;
CallsOnStack SurfaceWidget::events_on_stack_;
std::vector<QPointer<SurfaceWidget>> SurfaceWidget::buried_;

// It is never destroyed: a host may keep a form's widget to the very end.
std::unordered_set<const QObject*>& SurfaceWidget::Living() {
    static auto* const living = new std::unordered_set<const QObject*>;
    return *living;
}

SurfaceWidget* SurfaceWidget::From(const QObject* object) {
    return Living().contains(object) ? static_cast<SurfaceWidget*>(const_cast<QObject*>(object)) : nullptr;
}

void SurfaceWidget::Bury() {
    form_ = nullptr;
    hide();
    buried_.emplace_back(this);
    DeleteBuried();
}

// X11 sends the keys to the window that has closed, until it has heard who gets them next. Without that window Qt would
// drop them.
void SurfaceWidget::DeleteAfterItsKeys() {
    if (!IsX11() || !isWindow() || testAttribute(Qt::WA_ShowWithoutActivating))
        return deleteLater();
    QTimer::singleShot(KeyboardQuestion::AnswerTime, this, [this] {
        if (events_on_stack_.MayKnow(loops_begun_))
            buried_.emplace_back(this);  // one of its keys has opened a form, whose loop this is
        else
            deleteLater();
    });
    static bool end_with_program = false;
    if (!std::exchange(end_with_program, true))
        qAddPostRoutine([] {
            end_with_program = false;
            for (QWidget* const window : QApplication::topLevelWidgets())
                if (const auto* const closed = From(window); closed && !closed->form_)
                    delete closed;
        });
}

void SurfaceWidget::DeleteBuried() {
    std::erase_if(buried_, [](const QPointer<SurfaceWidget>& widget) {
        const bool may_be_known = widget && events_on_stack_.MayKnow(widget->loops_begun_);
        if (widget && !may_be_known)
            widget->DeleteAfterItsKeys();
        return !may_be_known;
    });
}

// Nobody may say so when the mouse has left because its window is gone. What opens there next would look entered.
void SurfaceWidget::LeavePointerOutside() {
    Desk& desk = Desk::Get();
    const auto has_pointer = [&](const TCustomForm* form) {
        return form->surface_ && form->surface_->IsSeen() && form->surface_->Bounds().Contains(desk.pointer_);
    };
    if (std::ranges::any_of(desk.forms_, has_pointer))
        return;
    desk.PointerLeft();
    if (!desk.capture_) {  // nor does a press there go on what began here
        desk.press_count_.Interrupt();
        desk.last_press_ = {};
    }
}

bool SurfaceWidget::event(QEvent* event) {
    if (event->type() == QEvent::DeferredDelete)
        return QWidget::event(event);
    bool handled = false;
    {
        events_on_stack_.Enter();
        const AtScopeEnd over([] { events_on_stack_.Leave(); });
        const bool is_typed_ahead = !form_ && isWindow() && IsKey(*event);  // for whoever has the focus by now
        handled = form_ || is_typed_ahead ? Handle(*event) : QWidget::event(event);
        if (event->type() == QEvent::Hide)
            LeavePointerOutside();
    }
    DeleteBuried();
    return handled;
}

bool SurfaceWidget::Handle(QEvent& event) {
    Desk& desk = Desk::Get();
    switch (event.type()) {
        case QEvent::MouseButtonPress:
        case QEvent::MouseButtonDblClick:
        case QEvent::MouseButtonRelease:
        case QEvent::MouseMove: return HandleMouse(static_cast<QMouseEvent&>(event));
        case QEvent::DragEnter:
        case QEvent::DragMove:
        case QEvent::Drop: HandleDrag(static_cast<QDropEvent&>(event)); return true;
        case QEvent::Wheel: HandleWheel(static_cast<QWheelEvent&>(event)); return true;
        case QEvent::Enter:
            desk.Enter([&] { desk.pointer_ = ToPoint(static_cast<QEnterEvent&>(event).globalPosition()); });
            return true;
        case QEvent::Leave: desk.Enter([&] { desk.PointerLeft(); }); return true;

        case QEvent::ShortcutOverride:
            event.ignore();
            desk.Enter([&] { event.setAccepted(desk.IsNeeded(static_cast<QKeyEvent&>(event))); });
            return true;
        case QEvent::KeyPress:
        case QEvent::KeyRelease: return HandleKey(static_cast<QKeyEvent&>(event));
        case QEvent::InputMethod: HandleInputMethod(static_cast<QInputMethodEvent&>(event)); return true;

        case QEvent::FocusIn:
        case QEvent::FocusOut:
            HandleFocus(static_cast<QFocusEvent&>(event));
            return QWidget::event(&event);  // it also places the input method
        case QEvent::ContextMenu: return HandleMenu(static_cast<QContextMenuEvent&>(event));
        case QEvent::WindowActivate:
        case QEvent::WindowDeactivate:
        case QEvent::WindowStateChange:  // it may have become active before it was known to be more than an icon
            desk.ReadKeys();
            desk.LookWhoHasKeyboard();
            return QWidget::event(&event);

        case QEvent::Move:
        case QEvent::Resize:
        case QEvent::Show: {
            if (event.type() == QEvent::Show && !isWindow() && !form_->Visible())
                desk.Enter([this] { form_->SetVisible(true); });  // its host shows it after it was closed
            const bool handled = QWidget::event(&event);
            HandlePlace();
            return handled;
        }
        case QEvent::Hide:
            if (!isWindow())
                FollowHostHidden(event);
            return QWidget::event(&event);
        case QEvent::ApplicationFontChange: desk.Enter([this] { FollowFontFamily(); }); return QWidget::event(&event);
        case QEvent::CursorChange: FollowHostsCursor(); return QWidget::event(&event);
        case QEvent::EnabledChange: desk.Enter([this] { FollowHostEnabled(); }); return QWidget::event(&event);
        case QEvent::ScreenChangeInternal:
            desk.Enter([this] { form_->InvalidateWithChildren(); });
            return QWidget::event(&event);
        case QEvent::Close:
            desk.Enter([this] { form_->Perform(WM_CLOSE); });
            event.setAccepted(!form_ || !form_->Visible());  // the program can only end when its windows let it
            return true;
        default: return QWidget::event(&event);
    }
}

bool SurfaceWidget::HandleMouse(QMouseEvent& event) {
    const auto action = event.type() == QEvent::MouseMove            ? Desk::PointerAction::Move
                        : event.type() == QEvent::MouseButtonRelease ? Desk::PointerAction::Release
                                                                     : Desk::PointerAction::Press;
    const MouseButton button = ToButton(event.button());
    event.accept();
    if (action != Desk::PointerAction::Move && button == MouseButton::None)
        return true;
    Desk& desk = Desk::Get();
    if (KeysWait::Keep(*this, event, desk.WindowAt(ToPoint(event.globalPosition()))))
        return true;
    const Desk::PointerEvent pointer{.Action = action,
                                     .Button = button,
                                     .Screen = ToPoint(event.globalPosition()),
                                     .Shift = ToShift(event.modifiers(), event.buttons()),
                                     .Time = std::int64_t(event.timestamp()),
                                     .ByFinger = event.deviceType() == QInputDevice::DeviceType::TouchScreen};
    const InScope outermost(desk.entries_, 0);  // as a key is
    desk.Enter([&] {
        const WeakLink<TCustomForm> form(form_);
        if (action == Desk::PointerAction::Press &&
            desk.press_count_.StandsForBoth(event.type() == QEvent::MouseButtonDblClick, pointer.Time,
                                            desk.PressLimits())) {
            Desk::PointerEvent release = pointer;
            release.Action = Desk::PointerAction::Release;
            release.Shift &= ~StateOf(button);
            desk.TakePointer(*form, pointer);
            if (form)
                desk.TakePointer(*form, release);
        }
        if (form)
            desk.TakePointer(*form, pointer);
    });
    return true;
}

// A key is always an outermost call: Qt brings none while it is in the middle of a call of ours. A handler that lets Qt
// process events may get one, though, whose character mustn't wait for the handler's end.
bool SurfaceWidget::HandleKey(QKeyEvent& event) {
    Desk& desk = Desk::Get();
    // The first key may follow the news of its window so soon that nobody has looked at them yet. Whether it waits
    // depends on where the focus is.
    if (desk.has_news_ && !desk.question_.IsOpen())
        desk.Enter([&] { desk.FollowKeyboard(); });
    if (KeysWait::Keep(*this, event))
        return true;
    const bool is_in_popup = FormWithKeys() != form_;
    {
        const InScope outermost(desk.entries_, 0);
        desk.Enter([&] {
            // A program can send a key to any form. It isn't for the one that has the keyboard. Those of the display
            // have a time, and may still come to the form before.
            const bool down = event.type() == QEvent::KeyPress, is_sent = event.timestamp() == 0;
            if (is_sent && form_ && !is_in_popup && !isVisible())
                return TypeUnseen(*form_, event);
            if (down && is_sent && form_ && !is_in_popup && desk.ActiveForm() && desk.ActiveForm() != form_)
                desk.Activate(*form_);
            desk.TakeKey(event, down);
        });
    }
    // A key that has moved the keyboard elsewhere was of use here, too. One in a popup isn't for the window below.
    const bool goes_on = !isWindow() && !is_in_popup && desk.key_use_ != Desk::KeyUse::Full && FocusWidget() == this;
    // The press of Enter clicks the host's default button, which reads what was typed. Its release does nothing there,
    // and may follow a press that a cell or a message had.
    const bool is_enter = event.key() == Qt::Key_Return || event.key() == Qt::Key_Enter;
    const bool may_click = is_enter && event.type() == QEvent::KeyPress;
    event.setAccepted(!goes_on || (may_click && !StoreForHost()));
    return true;
}

void SurfaceWidget::HandleInputMethod(const QInputMethodEvent& event) {
    if (!Desk::Get().composing_in_ && KeysWait::Keep(*this, event))
        return;
    Desk& desk = Desk::Get();
    desk.Enter([&] { desk.TakeInputMethod(event); });
}

// The window manager has the last word on a form's place. What it decides is painted before the event returns, or the
// screen would show the old picture in the new size. What the form has done itself is no news to it.
void SurfaceWidget::HandlePlace() {
    Desk::Get().Enter([this] {
        const WeakLink<TCustomForm> form(form_);
        const TRect before = form->BoundsRect();
        form->FollowSurface();
        if (form && form->BoundsRect() != before)
            form->Perform(WM_MOVE);
        if (form && isVisible())
            form->PaintAll();
    });
}

// Whoever has the application's family keeps on having it, also where only the size or the style was chosen.
void SurfaceWidget::FollowFontFamily() {
    const QString before = std::exchange(font_family_, TFont::DefaultName());
    const std::function<void(TControl&)> follow = [&](TControl& control) {
        const WeakLink<TControl> alive(control);
        const bool has_parents_font = control.ParentFont();
        TFont font = control.Font();
        if (font.Name == before && !(has_parents_font && control.Parent())) {
            font.Name = font_family_;
            control.SetFont(font);
            if (alive)
                control.SetParentFont(has_parents_font);
        }
        const auto* const window = dynamic_cast<const TWinControl*>(alive.Get());
        if (!window)
            return;
        const std::vector<WeakLink<TControl>> children(window->Controls().begin(), window->Controls().end());
        for (const auto& child : children)
            if (child)
                follow(*child);
    };
    follow(*form_);
}

QVariant SurfaceWidget::inputMethodQuery(Qt::InputMethodQuery query) const {
    const TCustomForm* const form = FormWithKeys();
    const QVariant answer = form ? Desk::Get().AnswerInputMethod(*form, query) : QVariant();
    if (form == form_ || answer.typeId() != QMetaType::QRect)
        return answer;
    const TPoint offset = form_->ScreenToClient(form->ClientToScreen({0, 0}));
    return answer.toRect().translated(offset.ToQt());
}

void SurfaceWidget::Change(const QRegion& region) {
    // At a fractional scale a pixel of the picture reaches into its neighbours on the screen.
    if (IsWhole(devicePixelRatio()))
        changed_ += region;
    else
        for (const QRect& piece : region)
            changed_ += piece.adjusted(-2, -2, 2, 2);
}

void SurfaceWidget::paintEvent(QPaintEvent* event) {
    // The screen gets what the last paint job has painted. Whoever takes a picture wants what is now.
    QBackingStore* const screen = backingStore();
    const bool is_picture = !isVisible() || !screen || redirected(nullptr) != screen->paintDevice();
    if (form_ && is_picture)
        Desk::Get().Enter([this] { form_->PaintAll(); });
    changed_ -= event->region();
    if (!form_)
        return;
    QPainter painter(this);
    if (!painted_outline_.isEmpty()) {
        painter.setCompositionMode(QPainter::CompositionMode_Clear);
        painter.fillRect(rect(), Qt::black);
        painter.setCompositionMode(QPainter::CompositionMode_SourceOver);
    }
    const QRegion region = painted_outline_.isEmpty() ? event->region() : event->region() & painted_outline_;
    if (IsWhole(devicePixelRatio()))
        form_->Compose(painter, {}, region);
    else
        form_->ComposeScaled(painter, region);
}

// --- what the layer asks of it

Surface::~Surface() {
    if (widget_)
        widget_->Bury();
}

QWidget* Surface::Widget() const { return widget_; }

QWidget* Surface::WidgetOf(const TCustomForm& form) { return form.surface_ ? form.surface_->Widget() : nullptr; }

QWidget* Surface::WindowOf(const TCustomForm& form) {
    const QWidget* const widget = WidgetOf(form);
    return widget ? widget->window() : nullptr;
}

// Showing paints, and a handler may end this surface meanwhile. So it is with all that makes Qt send events at once.
void Surface::Show() {
    const QPointer<SurfaceWidget> widget = widget_;
    if (!widget || (widget->isWindow() && widget->Form()->IsHosted()))
        return;  // its host hasn't taken it in yet
    // A window that stands above another becomes an icon with it, and may be closed as such. Qt would show it as one.
    if (widget->isMinimized() && widget->windowHandle() && widget->windowHandle()->transientParent())
        widget->setWindowState(widget->windowState() & ~Qt::WindowMinimized);
    CountStepsFrom(widget->size(), *widget);
    widget->show();
    if (widget && !widget->Form())
        widget->hide();
}

void Surface::Hide() {
    if (widget_)
        widget_->hide();
}

bool Surface::IsShown() const { return widget_ && widget_->isVisible(); }
bool Surface::IsSeen() const { return IsShown() && !IsMinimized(); }

bool Surface::StandsIn(const QWindow& window) const { return widget_ && widget_->window()->windowHandle() == &window; }

TCustomForm* Surface::FormIn(const QWindow& host) {
    const std::vector<TCustomForm*>& forms = Desk::Get().Forms();
    const auto inside = std::ranges::find_if(
        forms, [&](const TCustomForm* form) { return form->IsHosted() && form->surface_->StandsIn(host); });
    return inside == forms.end() ? nullptr : *inside;
}

bool Surface::IsAroundForm(const QObject& hosts) {
    const auto* const widget = hosts.isWidgetType() ? static_cast<const QWidget*>(&hosts) : nullptr;
    return widget && std::ranges::any_of(Desk::Get().Forms(), [&](const TCustomForm* form) {
               return form->IsHosted() && widget->isAncestorOf(form->surface_->widget_);
           });
}

void Surface::Minimize() {
    if (widget_)
        widget_->window()->showMinimized();
}

void Surface::Restore() {
    if (widget_)
        widget_->window()->setWindowState(widget_->window()->windowState() & ~Qt::WindowMinimized);
}

bool Surface::IsMinimized() const { return widget_ && widget_->window()->isMinimized(); }

void Surface::SetBounds(const TRect& bounds) {
    const QPointer<SurfaceWidget> widget = widget_;
    if (widget && widget->Form()->IsHosted())
        return widget->AskForSize(bounds.ToQt().size());
    if (!widget || widget->geometry() == bounds.ToQt())
        return;
    // On Wayland one that hangs at another window stays where it opened. While the mouse sizes it, it has to.
    const bool can_open_again = widget->Form()->Kind() == WindowKind::Hint || !QGuiApplication::mouseButtons();
    const bool opens_again = IsWayland() && widget->isVisible() && widget->windowType() == Qt::ToolTip &&
                             widget->pos() != bounds.ToQt().topLeft() && can_open_again;
    if (opens_again)
        widget->hide();
    if (widget && widget->windowHandle())
        CountStepsFrom(bounds.ToQt().size(), *widget);
    if (widget)
        widget->setGeometry(bounds.ToQt());
    if (widget && opens_again)
        widget->show();
    // A new window that nobody has placed begins with its title bar, which would otherwise lie above the screen.
    if (widget && !widget->windowHandle() && bounds.TopLeft() == TPoint{})
        widget->move(0, 0);
}

void Surface::SetSizeLimits(const TSizeConstraints& limits) {
    const QPointer<SurfaceWidget> widget = widget_;
    if (!widget || !widget->isWindow())
        return;
    const auto most = [](int limit) { return limit > 0 ? limit : QWIDGETSIZE_MAX; };
    widget->setMinimumSize(limits.MinWidth, limits.MinHeight);
    if (widget)
        widget->setMaximumSize(most(limits.MaxWidth), most(limits.MaxHeight));
}

// A hidden window is moved only when it shows again. Until then its points still map to its old place.
TRect Surface::Bounds() const {
    if (widget_ && widget_->isWindow() && !(widget_->windowHandle() && widget_->windowHandle()->isVisible()))
        return TRect::FromQt(widget_->geometry());
    return widget_ ? TRect::FromQt({widget_->mapToGlobal(QPoint(0, 0)), widget_->size()}) : TRect{};
}

void Surface::SetTitle(const QString& title) {
    if (widget_)
        widget_->setWindowTitle(title);
}

void Surface::SetShape(const QRegion& shape) {
    const QRegion nothing(-1, -1, 1, 1);  // to Qt an empty mask is none at all
    if (widget_)
        widget_->SetOutline(shape.isEmpty() ? nothing : shape);
}

void Surface::ClearShape() {
    if (widget_)
        widget_->SetOutline({});
}

void Surface::SetOpacity(int alpha) {
    if (widget_)
        widget_->setWindowOpacity(alpha / 255.0);
}

void Surface::SetCursor(const QCursor& cursor) {
    if (widget_)
        widget_->ShowCursor(cursor);
}

double Surface::Scale() const { return widget_ ? widget_->devicePixelRatio() : 1; }

void Surface::Changed(const QRegion& region) {
    if (widget_)
        widget_->Change(region);
}

void Surface::CopyChanges() {
    if (widget_)
        widget_->CopyChanges();
}

void Surface::CopyNow(const QRegion& region) {
    if (widget_)
        widget_->CopyNow(region);
}

void Surface::GrabMouse(const Surface* surface) {
    SurfaceWidget* const wanted = surface ? surface->widget_.data() : nullptr;
    auto* const holder = SurfaceWidget::From(QWidget::mouseGrabber());
    if (holder == wanted)
        return;
    if (holder)
        holder->releaseMouse();
    if (wanted && wanted->isVisible() && !OpenPanel())  // else Qt holds it already
        wanted->grabMouse();
}

bool Surface::IsOurs(QWindow& window, TPoint screen) {
    QWidget* const popup = QApplication::activePopupWidget();  // takes every press
    const QWidgetList widgets = QApplication::topLevelWidgets();
    const auto pressed = std::ranges::find(widgets, &window, &QWidget::windowHandle);
    QWidget* const outer = popup ? popup : pressed != widgets.end() ? *pressed : nullptr;
    QWidget* const inner = outer ? outer->childAt(outer->mapFromGlobal(screen.ToQt())) : nullptr;
    return SurfaceWidget::From(inner ? inner : outer);
}

bool Surface::IsInSight(TPoint screen) const {
    const QWidget* const window = widget_ ? widget_->window() : nullptr;
    return window == widget_ || window->childAt(window->mapFromGlobal(screen.ToQt())) == widget_;
}

// Wayland doesn't tell. There each window reports the pointer that is in it.
bool Surface::IsOthersAt(TPoint screen) {
    if (IsWayland())
        return false;
    QWindow* const window = QGuiApplication::topLevelAt(screen.ToQt());
    return window ? !IsOurs(*window, screen) : IsX11();
}

}  // namespace kwv
