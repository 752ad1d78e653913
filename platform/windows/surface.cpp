#include "platform/windows/surface_widget.h"

#include "platform/base/scope.h"
#include "platform/windows/desk.h"
#include "platform/windows/waiting_keys.h"

#include <QApplication>
#include <QBackingStore>
#include <QInputMethodEvent>
#include <QMenuBar>
#include <QPainter>
#include <QWindow>

namespace kwv {

namespace {

bool IsX11() { return QGuiApplication::platformName() == u"xcb"; }

// With all of them the window manager may decide what the title bar of a window holds. That of a dialog has less then.
enum class Buttons { Usual, Named };
Qt::WindowFlags TitleBarWith(BorderIcons icons, Buttons buttons = Buttons::Usual) {
    if (icons == AllBorderIcons && buttons == Buttons::Usual)
        return {};
    Qt::WindowFlags flags = Qt::CustomizeWindowHint | Qt::WindowTitleHint;
    if (icons & BorderIcon::SystemMenu)
        flags |= Qt::WindowSystemMenuHint | Qt::WindowCloseButtonHint;
    flags.setFlag(Qt::WindowMinimizeButtonHint, icons.testFlag(BorderIcon::Minimize));
    flags.setFlag(Qt::WindowMaximizeButtonHint, icons.testFlag(BorderIcon::Maximize));
    return flags;
}

Qt::WindowFlags FlagsOf(const TCustomForm& form) {
    const Qt::WindowFlags top = form.StaysOnTop() ? Qt::WindowStaysOnTopHint : Qt::WindowFlags();
    switch (form.Kind()) {
        // On X11 a tool tip would cover the dialogs that are opened from it.
        case WindowKind::Popup: return (IsX11() ? Qt::Tool : Qt::ToolTip) | Qt::FramelessWindowHint | top;
        case WindowKind::Passive:
            return Qt::ToolTip;  // never Qt::Popup: that swallows the press outside
        // A tool tip stays on top anyway. Unless it says so, X11 gets a new window when it is shown, which takes the
        // mouse.
        case WindowKind::Hint: return Qt::ToolTip | Qt::WindowStaysOnTopHint | Qt::WindowTransparentForInput;
        case WindowKind::Normal: break;
    }
    // Only a dialog stays above the window that it was opened from. As an icon it would lock the program.
    const bool is_modal = form.IsModal();
    const Qt::WindowFlags type = is_modal ? Qt::Dialog : Qt::Window;
    const BorderIcons icons = form.BorderIcons() & (is_modal ? ~BorderIcons(BorderIcon::Minimize) : AllBorderIcons);
    switch (form.BorderStyle()) {
        case BorderStyle::None: return type | Qt::FramelessWindowHint | top;
        case BorderStyle::Dialog: return Qt::Dialog | TitleBarWith(form.BorderIcons() & BorderIcon::SystemMenu) | top;
        case BorderStyle::ToolWindow:
        case BorderStyle::SizeableToolWindow: return Qt::Tool | top;
        default: return type | TitleBarWith(icons) | top;
    }
}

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

// Right after a menu Qt calls a window active that has lost the keys to the menu, and none while a window is made anew.
bool SurfaceWidget::IsInActiveWindow() const { return QGuiApplication::focusWindow() && ActiveWindow() == window(); }

// Right after a menu has closed, Qt on Wayland may still name its window, which is gone, as the one with the keyboard.
// Whoever asks for another one then, and setFocus() does so too, makes Qt follow a null pointer. The display's next
// news ends that.
void SurfaceWidget::TakeKeyboard(Surface::Asks asks) {
    if (const QWindow* const named = QGuiApplication::focusWindow(); named && !named->handle()) {
        const auto ask_again = Qt::ConnectionType(Qt::QueuedConnection | Qt::SingleShotConnection);
        connect(qGuiApp, &QGuiApplication::focusWindowChanged, this, [] { Desk::Get().TellQt(); }, ask_again);
        return;
    }
    // To a line edit in another window that is no reason to give up its selection.
    const QWidget* const holder = QApplication::focusWidget();
    const bool is_in_another_window = holder && holder->window() != window();
    if (form_ && !hasFocus())
        setFocus(is_in_another_window ? Qt::ActiveWindowFocusReason : Qt::OtherFocusReason);
    if (form_ && (asks == Surface::Asks::Always || !IsInActiveWindow()))
        activateWindow();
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

// A popup doesn't become the active window. The desktop would answer late to that, and end what an input method is
// composing; and on Wayland what hangs at another window can't have the keys at all.
void SurfaceWidget::TakeKeysFrom(const QWidget& below) {
    keys_come_to_ = From(&below);
    setWindowFlag(Qt::WindowDoesNotAcceptFocus, !keys_come_to_.isNull());
}

TCustomForm* SurfaceWidget::FormWithKeys() const {
    TCustomForm* const active = Desk::Get().ActiveForm();
    SurfaceWidget* const widget = active && active->surface_ ? active->surface_->widget_.data() : nullptr;
    return form_ && widget && &widget->WidgetWithKeys() == this ? active : form_;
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

Surface::Surface(TCustomForm& form) : widget_(new SurfaceWidget(form, form.IsHosted() ? Qt::Widget : FlagsOf(form))) {}

Surface::~Surface() {
    if (widget_)
        widget_->Bury();
}

QWidget* Surface::Widget() const { return widget_; }

QWidget* Surface::WindowOf(const TCustomForm& form) {
    QWidget* const widget = form.surface_ ? form.surface_->Widget() : nullptr;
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

void Surface::SetOwner(const Surface* owner) {
    const QWidget* const inner = owner ? owner->widget_.data() : QApplication::activeWindow();
    if (!widget_ || !widget_->isWindow() || !inner || inner == widget_)
        return;
    // X11 keeps only dialogs and tools above their owner. The title bar stays that of a window.
    if (widget_->windowType() == Qt::Window)
        widget_->setWindowFlags((widget_->windowFlags() & ~Qt::WindowType_Mask) | Qt::Dialog |
                                TitleBarWith(widget_->Form()->BorderIcons(), Buttons::Named));
    // What opens from a window that no manager orders would otherwise come to lie below it.
    const Qt::WindowType type = inner->window()->windowType();
    const bool is_free = type == Qt::ToolTip || type == Qt::Popup ||
                         inner->window()->windowFlags().testFlag(Qt::BypassWindowManagerHint);
    widget_->setWindowFlag(Qt::BypassWindowManagerHint, is_free);
    if (widget_->Form()->Kind() == WindowKind::Popup)
        widget_->TakeKeysFrom(*inner);
    PutAbove(*widget_, *inner);
}

void Surface::SetModal(bool modal) {
    if (!widget_)
        return;
    if (!modal)
        EndModal(widget_->windowHandle());
    widget_->setWindowFlags(FlagsOf(*widget_->Form()));
    if (modal && IsOneOnTop())
        widget_->setWindowFlag(Qt::WindowStaysOnTopHint);
    widget_->setWindowModality(modal ? Qt::ApplicationModal : Qt::NonModal);
}

// To Qt a modal window blocks all that don't belong to it, also those that come later.
void Surface::StandAboveModal() {
    QWindow* const modal = QGuiApplication::modalWindow();
    if (!modal || !widget_)
        return;
    widget_->winId();  // makes the window
    QWindow* const window = widget_->windowHandle();
    if (!modal->isAncestorOf(window, QWindow::IncludeTransients))
        window->setTransientParent(modal);
}

void Surface::EndModal(const QWindow* window) {
    if (!window)
        return;
    QWindow* below = window->transientParent();
    while (below && !below->isModal())
        below = below->transientParent();
    for (QWindow* const other : QGuiApplication::topLevelWindows())
        if (other->transientParent() == window)
            other->setTransientParent(below);
}

bool Surface::IsOneOnTop() {
    return std::ranges::any_of(QApplication::topLevelWidgets(), [](const QWidget* window) {
        return window->isVisible() && window->windowType() != Qt::ToolTip &&
               window->windowFlags().testFlag(Qt::WindowStaysOnTopHint);
    });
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

// --- the keyboard, as Qt sees it

QWidget* FocusWidget() {
    if (QWidget* const widget = QApplication::focusWidget())
        return widget;
    if (const QWidget* const window = QApplication::activeWindow())
        return window->focusWidget();  // it was shown just now
    QWindow* const window = QGuiApplication::focusWindow();
    return window ? qobject_cast<QWidget*>(window->focusObject()) : nullptr;
}

QWidget* ActiveWindow() {
    if (QWidget* const panel = OpenPanel())
        return panel;
    if (QWidget* const window = QApplication::activeWindow())
        return window;
    QWidget* const widget = FocusWidget();
    return widget ? widget->window() : nullptr;
}

KeyboardHolder Surface::WhoHasKeyboard() {
    KeyboardHolder holder;
    if (SurfaceWidget::IsDragRunning) {  // some desktops keep the keys meanwhile, and give them back
        holder.Form = Desk::Get().ActiveForm();
        holder.ProgramActive = true;
        return holder;
    }
    QWidget* const found = FocusWidget();
    auto* widget = SurfaceWidget::From(found);
    if (!widget)
        widget = SurfaceWidget::From(ActiveWindow());
    if (widget && widget->isVisible())
        holder.Form = widget->FormWithKeys();
    holder.IsStranded = widget && !widget->isVisible();
    holder.IsBeside = !widget && ActiveWindow() && ActiveWindow()->isVisible();
    holder.ProgramActive = QGuiApplication::focusWindow();
    holder.IsInMenu = holder.ProgramActive && !widget &&
                      ((QApplication::activePopupWidget() && !OpenPanel()) || qobject_cast<QMenuBar*>(found));
    const auto reason = std::exchange(SurfaceWidget::LastReason, {});
    if (reason == Qt::TabFocusReason || reason == Qt::BacktabFocusReason)
        holder.ByTab = reason == Qt::TabFocusReason;
    return holder;
}

bool Surface::IsActive() const {
    if (!widget_)
        return false;
    const SurfaceWidget& widget = widget_->WidgetWithKeys();
    return widget.IsInActiveWindow() && FocusWidget() == &widget;
}

// A modal window that becomes active again comes to lie above its own popup with some window managers.
void Surface::TakeKeyboard(Asks asks) {
    const QPointer<SurfaceWidget> widget = widget_;
    if (widget)
        widget->WidgetWithKeys().TakeKeyboard(asks);
    if (widget && IsX11() && &widget->WidgetWithKeys() != widget)
        widget->raise();
}

// The display may activate a window when it is hidden again. While that belongs to this one, Qt only gives the keys to
// this one, and hears nothing if it has them already. Without the tie it also asks for this one to be activated.
void Surface::TakeKeyboardBack() {
    const QPointer<SurfaceWidget> widget = widget_;
    TakeKeyboard();
    QWindow* const holder = QGuiApplication::focusWindow();
    if (!widget || !holder || holder->isVisible())
        return;
    holder->setTransientParent(nullptr);
    widget->WidgetWithKeys().TakeKeyboard(Asks::IfNeeded);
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

bool Surface::IsOnTop() const { return widget_ && widget_->window()->windowFlags().testFlag(Qt::WindowStaysOnTopHint); }

// Wayland doesn't tell. There each window reports the pointer that is in it.
bool Surface::IsOthersAt(TPoint screen) {
    if (IsWayland())
        return false;
    QWindow* const window = QGuiApplication::topLevelAt(screen.ToQt());
    return window ? !IsOurs(*window, screen) : IsX11();
}

}  // namespace kwv
