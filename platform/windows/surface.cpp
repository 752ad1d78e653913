#include "platform/windows/surface.h"

#include "platform/base/scope.h"
#include "platform/windows/desk.h"
#include "platform/windows/drag_and_drop.h"

#include <QApplication>
#include <QDrag>
#include <QInputMethodEvent>
#include <QMimeData>
#include <QPainter>
#include <QScrollArea>
#include <QWidget>
#include <QWindow>

namespace kwv {

namespace {

// With all of them the window manager decides what the title bar holds.
Qt::WindowFlags TitleBarWith(BorderIcons icons) {
    if (icons == AllBorderIcons)
        return {};
    Qt::WindowFlags flags = Qt::CustomizeWindowHint | Qt::WindowTitleHint;
    if (icons & BorderIcon::SystemMenu)
        flags |= Qt::WindowSystemMenuHint | Qt::WindowCloseButtonHint;
    flags.setFlag(Qt::WindowMinimizeButtonHint, icons.testFlag(BorderIcon::Minimize));
    flags.setFlag(Qt::WindowMaximizeButtonHint, icons.testFlag(BorderIcon::Maximize));
    return flags;
}

// There a window can only choose its place beside the one that it hangs at, as a tool tip does. Such a one gets no
// keys.
bool IsWayland() { return QGuiApplication::platformName().startsWith(u"wayland"); }

Qt::WindowFlags FlagsOf(const TCustomForm& form) {
    const Qt::WindowFlags top = form.StaysOnTop() ? Qt::WindowStaysOnTopHint : Qt::WindowFlags();
    switch (form.Kind()) {
        case WindowKind::Popup: return (IsWayland() ? Qt::ToolTip : Qt::Tool) | Qt::FramelessWindowHint | top;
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

}  // namespace

// A key that was handled when Qt asked for it. Its press follows, and is old news.
struct HandledKey {
    int Key = 0;
    quint64 Time = 0;
    bool WasUsed = false;

    bool IsPressedBy(const QKeyEvent& event) const {
        return event.type() == QEvent::KeyPress && event.key() == Key && event.timestamp() == Time;
    }
};

// Its events are the only ones of Qt's that reach the layer.
class SurfaceWidget : public QWidget {
public:
    SurfaceWidget(TCustomForm& form, Qt::WindowFlags flags) : QWidget(nullptr, flags), form_(&form) {
        setFocusPolicy(Qt::StrongFocus);
        setMouseTracking(true);
        setAttribute(Qt::WA_InputMethodEnabled);
        setAttribute(Qt::WA_OpaquePaintEvent);
        setAttribute(Qt::WA_ShowWithoutActivating, !form.TakesFocus());
        setAttribute(Qt::WA_TranslucentBackground, IsWayland() && form.Kind() == WindowKind::Hint);
        if (form.TakesFocus())
            setFocus();  // so that Qt has a widget to speak of as soon as the window is active
    }

    TCustomForm* Form() const { return form_; }
    // On Wayland the keys of a popup come to the window that it hangs at.
    void TakeKeysFrom(const QWidget* below);
    SurfaceWidget& WidgetWithKeys() { return keys_come_to_ ? keys_come_to_->WidgetWithKeys() : *this; }
    TCustomForm* FormWithKeys() const;
    void Change(const QRegion& region);
    void TakeKeyboard(Surface::Asks asks);
    // While a menu is open and right after, Qt calls a window active that has lost the keys to the menu.
    bool IsInActiveWindow() const { return isActiveWindow() && QGuiApplication::focusWindow(); }
    void CopyChanges() { update(changed_); }
    void CopyNow(const QRegion& region) { repaint(changed_ & region); }
    void SetOutline(const QRegion& outline);
    static void FollowDrag(const QImage& picture, TPoint hot_spot);
    bool GoOnByTab(bool forward) { return QWidget::focusNextPrevChild(forward); }
    void ShowFocusInHost();
    QSize sizeHint() const override { return form_ ? QSize(form_->Width(), form_->Height()) : QSize(); }

    // The form is gone. The widget must outlast every event of Qt's that is still on the stack.
    void Bury();

    static std::optional<Qt::FocusReason> LastReason;
    static HandledKey LastHandledKey;
    static bool IsDragRunning;  // one of Qt's, below ours

protected:
    // Tab is the form's. Qt also comes here when the widget hides, for one that takes over.
    bool focusNextPrevChild(bool forward) override { return !isVisible() && GoOnByTab(forward); }
    bool event(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    QVariant inputMethodQuery(Qt::InputMethodQuery query) const override;

private:
    static void DeleteBuried();
    bool Handle(QEvent& event);
    bool HandleMouse(QMouseEvent& event);
    void HandleDrag(QDropEvent& event);
    bool AnswerShortcutOverride(QKeyEvent& event);
    bool HandleKey(QKeyEvent& event);
    void HandleWheel(QWheelEvent& event);
    void HandlePlace();
    void FollowHostEnabled();
    void FollowFontFamily();
    void HandleInputMethod(const QInputMethodEvent& event);

    TCustomForm* form_;
    QPointer<SurfaceWidget> keys_come_to_;
    QRegion changed_;
    QRegion painted_outline_;
    bool is_disabled_by_host_ = false;
    QString font_family_ = TFont::DefaultName();
    static int events_on_stack_;
    static std::vector<QPointer<SurfaceWidget>> buried_;
};

std::optional<Qt::FocusReason> SurfaceWidget::LastReason;
HandledKey SurfaceWidget::LastHandledKey;
bool SurfaceWidget::IsDragRunning = false;
int SurfaceWidget::events_on_stack_ = 0;
std::vector<QPointer<SurfaceWidget>> SurfaceWidget::buried_;

void SurfaceWidget::TakeKeysFrom(const QWidget* below) {
    if (IsWayland() && form_->Kind() == WindowKind::Popup)
        keys_come_to_ = dynamic_cast<SurfaceWidget*>(const_cast<QWidget*>(below));
}

TCustomForm* SurfaceWidget::FormWithKeys() const {
    TCustomForm* const active = Desk::Get().ActiveForm();
    SurfaceWidget* const widget = active && active->surface_ ? active->surface_->widget_.data() : nullptr;
    return form_ && widget && &widget->WidgetWithKeys() == this ? active : form_;
}

void SurfaceWidget::Bury() {
    form_ = nullptr;
    hide();
    buried_.emplace_back(this);
    if (events_on_stack_ == 0)
        DeleteBuried();
}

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

// To a scroll area the whole form is one widget. It finds the focus in it by asking where the caret is.
void SurfaceWidget::ShowFocusInHost() {
    for (QWidget* outer = parentWidget(); outer; outer = outer->parentWidget())
        if (auto* const area = qobject_cast<QScrollArea*>(outer))
            area->ensureWidgetVisible(this);
}

void SurfaceWidget::DeleteBuried() {
    for (const QPointer<SurfaceWidget>& widget : std::exchange(buried_, {}))
        if (widget)
            widget->deleteLater();
}

bool SurfaceWidget::event(QEvent* event) {
    if (event->type() == QEvent::DeferredDelete)
        return QWidget::event(event);
    bool handled = false;
    {
        const CountInScope inside(events_on_stack_);
        handled = form_ ? Handle(*event) : QWidget::event(event);
    }
    if (events_on_stack_ == 0)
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

        case QEvent::ShortcutOverride: return AnswerShortcutOverride(static_cast<QKeyEvent&>(event));
        case QEvent::KeyPress:
        case QEvent::KeyRelease: return HandleKey(static_cast<QKeyEvent&>(event));
        case QEvent::InputMethod: HandleInputMethod(static_cast<QInputMethodEvent&>(event)); return true;

        case QEvent::FocusIn:
        case QEvent::FocusOut: {
            // An open menu takes the keys for a while; that is no loss.
            const Qt::FocusReason reason = static_cast<QFocusEvent&>(event).reason();
            if (reason != Qt::PopupFocusReason && reason != Qt::MenuBarFocusReason) {
                if (event.type() == QEvent::FocusIn)
                    LastReason = reason;
                desk.QtFocusChanged();
            }
            return QWidget::event(&event);  // it also places the input method
        }
        case QEvent::WindowActivate:
        case QEvent::WindowDeactivate:
        case QEvent::WindowStateChange:  // it may have become active before it was known to be more than an icon
            desk.ReadKeys();
            desk.QtFocusChanged();
            return QWidget::event(&event);

        case QEvent::Move:
        case QEvent::Resize:
        case QEvent::Show: {
            const bool handled = QWidget::event(&event);
            HandlePlace();
            return handled;
        }
        case QEvent::Hide:  // with a page of its host, say
            if (!isWindow()) {
                desk.Enter([this] { form_->Perform(WM_SHOWWINDOW, false); });
                desk.QtFocusChanged();
            }
            return QWidget::event(&event);
        case QEvent::ApplicationFontChange: desk.Enter([this] { FollowFontFamily(); }); return QWidget::event(&event);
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
    const Desk::PointerEvent pointer{.Action = action,
                                     .Button = button,
                                     .Screen = ToPoint(event.globalPosition()),
                                     .Shift = ToShift(event.modifiers(), event.buttons()),
                                     .Time = std::int64_t(event.timestamp())};
    Desk& desk = Desk::Get();
    desk.Enter([&] { desk.TakePointer(*form_, pointer); });
    return true;
}

// On Wayland a window learns where the pointer is in it, and nothing of the others. Between them Qt can only drag, so a
// drag of Qt's runs below ours and reports the moves and the release.
constexpr const char* PointerFormat = "application/x-pointer-of-this-program";

void SurfaceWidget::FollowDrag(const QImage& picture, TPoint hot_spot) {
    Desk& desk = Desk::Get();
    if (!(desk.Shift() & AnyButton))
        return;  // it is already over
    const auto accept_drops = [&](bool accept) {
        for (const TCustomForm* const form : desk.Forms())
            if (form->surface_ && form->surface_->widget_)
                form->surface_->widget_->setAcceptDrops(accept);
    };
    accept_drops(true);
    auto* const data = new QMimeData;
    data->setData(QLatin1String(PointerFormat), "here");
    auto* const drag = new QDrag(&desk);  // Qt deletes it
    drag->setMimeData(data);
    drag->setPixmap(QPixmap::fromImage(picture));
    drag->setHotSpot(hot_spot.ToQt());
    {
        const InScope running(IsDragRunning, true);
        QGuiApplication::setOverrideCursor(Qt::ArrowCursor);  // the desktop keeps showing the last one
        drag->exec(Qt::MoveAction);
        QGuiApplication::restoreOverrideCursor();
    }
    accept_drops(false);
    if (!(desk.Shift() & AnyButton))
        return;
    desk.Enter([&] {  // it was broken off, or dropped on another program
        desk.shift_ &= ~AnyButton;
        if (const auto operation = desk.drag_)
            operation->End(false);
        desk.CancelCapture();
    });
}

void SurfaceWidget::HandleDrag(QDropEvent& event) {
    if (!event.mimeData()->hasFormat(QLatin1String(PointerFormat)))
        return event.ignore();
    event.accept();
    Desk& desk = Desk::Get();
    const bool is_release = event.type() == QEvent::Drop;
    const Desk::PointerEvent pointer{.Action = is_release ? Desk::PointerAction::Release : Desk::PointerAction::Move,
                                     .Button = is_release ? MouseButton::Left : MouseButton::None,
                                     .Screen = ToPoint(mapToGlobal(event.position())),
                                     .Shift = desk.shift_,
                                     .Time = 0};
    desk.Enter([&] { desk.TakePointer(*form_, pointer); });
}

// A wheel step or key that nobody used goes on to the window that hosts the form.
void SurfaceWidget::HandleWheel(QWheelEvent& event) {
    Desk& desk = Desk::Get();
    const bool hosted = !isWindow();
    desk.Enter([&] {
        // The keys may have gone down or up while another program had them.
        desk.shift_ = (desk.shift_ & AnyButton) | ToShift(event.modifiers());
        desk.TakeWheel(*form_, ToPoint(event.globalPosition()), event.angleDelta().y());
    });
    event.setAccepted(desk.input_used_ || !hosted);
}

// A key that has moved the keyboard elsewhere was of use here, too.
bool SurfaceWidget::AnswerShortcutOverride(QKeyEvent& event) {
    Desk& desk = Desk::Get();
    desk.Enter([&] { desk.TakeKey(event, true); });
    const bool was_used = desk.input_used_ || !hasFocus();
    LastHandledKey = {event.key(), event.timestamp(), was_used};
    event.setAccepted(was_used);
    return true;
}

bool SurfaceWidget::HandleKey(QKeyEvent& event) {
    Desk& desk = Desk::Get();
    const bool hosted = !isWindow();
    const bool is_old = LastHandledKey.IsPressedBy(event);
    if (is_old)
        LastHandledKey = {};
    else
        desk.Enter([&] { desk.TakeKey(event, event.type() == QEvent::KeyPress); });
    event.setAccepted(!hosted || (!is_old && desk.input_used_));
    return true;
}

void SurfaceWidget::HandleInputMethod(const QInputMethodEvent& event) {
    int caret = int(event.preeditString().size());
    for (const QInputMethodEvent::Attribute& attribute : event.attributes())
        if (attribute.type == QInputMethodEvent::Cursor)
            caret = attribute.start;
    Desk& desk = Desk::Get();
    desk.Enter([&] { desk.TakeInputMethod(event.commitString(), event.preeditString(), caret); });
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

// A form that was disabled for a reason of its own stays so.
void SurfaceWidget::FollowHostEnabled() {
    if (!isEnabled() && form_->Enabled()) {
        is_disabled_by_host_ = true;
        form_->SetEnabled(false);
    } else if (isEnabled() && std::exchange(is_disabled_by_host_, false)) {
        form_->SetEnabled(true);
    }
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

// On Wayland a mask doesn't take away what was painted before. Nobody clicks on a hint, so there it is enough to paint
// nothing outside.
void SurfaceWidget::SetOutline(const QRegion& outline) {
    if (!testAttribute(Qt::WA_TranslucentBackground))
        return outline.isEmpty() ? clearMask() : setMask(outline);
    if (std::exchange(painted_outline_, outline) != outline)
        update();
}

void SurfaceWidget::paintEvent(QPaintEvent* event) {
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

// Showing paints, and a handler may end this surface meanwhile. So it is with all that makes Qt send events at once.
void Surface::Show() {
    const QPointer<SurfaceWidget> widget = widget_;
    if (!widget || (widget->isWindow() && widget->Form()->IsHosted()))
        return;  // its host hasn't taken it in yet
    // A window that stands above another becomes an icon with it, and may be closed as such. Qt would show it as one.
    if (widget->isMinimized() && widget->windowHandle() && widget->windowHandle()->transientParent())
        widget->setWindowState(widget->windowState() & ~Qt::WindowMinimized);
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
    if (!widget || !widget->isWindow() || widget->geometry() == bounds.ToQt())
        return;
    // On Wayland one that hangs at another window stays where it opened. While the mouse sizes it, it has to.
    const bool can_open_again = widget->Form()->Kind() == WindowKind::Hint || !QGuiApplication::mouseButtons();
    const bool opens_again = IsWayland() && widget->isVisible() && widget->windowType() == Qt::ToolTip &&
                             widget->pos() != bounds.ToQt().topLeft() && can_open_again;
    if (opens_again)
        widget->hide();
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
        widget_->setCursor(cursor);
}

void Surface::SetOwner(const Surface* owner) {
    const QWidget* const inner = owner ? owner->widget_.data() : QApplication::activeWindow();
    if (!widget_ || !widget_->isWindow() || !inner || inner == widget_)
        return;
    // What opens from a window that no manager orders would otherwise come to lie below it.
    const Qt::WindowFlags below = inner->window()->windowFlags();
    const bool is_free = (below & Qt::WindowType_Mask) == Qt::ToolTip || below & Qt::BypassWindowManagerHint;
    widget_->setWindowFlag(Qt::BypassWindowManagerHint, is_free);
    widget_->winId();  // makes the window
    widget_->windowHandle()->setTransientParent(inner->window()->windowHandle());
    widget_->TakeKeysFrom(inner);
}

void Surface::SetModal(bool modal) {
    if (!widget_)
        return;
    widget_->setWindowFlags(FlagsOf(*widget_->Form()));
    widget_->setWindowModality(modal ? Qt::ApplicationModal : Qt::NonModal);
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

bool Surface::IsActive() const {
    if (!widget_)
        return false;
    const SurfaceWidget& widget = widget_->WidgetWithKeys();
    return widget.IsInActiveWindow() && widget.hasFocus();
}

bool Surface::SharesHost(const Surface* other) const {
    if (!widget_ || widget_->isWindow() || (other && !other->widget_))
        return false;
    return widget_->window() == (other ? other->widget_->window() : QApplication::activeWindow());
}

void Surface::TakeKeyboard(Asks asks) {
    if (widget_)
        widget_->WidgetWithKeys().TakeKeyboard(asks);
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
    widget->TakeKeyboard(Asks::IfNeeded);
}

// A window in a host's MDI area may hold nothing else. Qt then finds the same widget again.
bool Surface::LeaveByTab(bool forward) { return widget_ && widget_->GoOnByTab(forward) && !widget_->hasFocus(); }

void Surface::ShowFocusInHost() {
    if (widget_)
        widget_->ShowFocusInHost();
}

bool Surface::IsPressOfUsedKey(const QKeyEvent& event) {
    HandledKey& last = SurfaceWidget::LastHandledKey;
    const bool is_found = last.WasUsed && last.IsPressedBy(event);
    if (is_found)
        last = {};
    return is_found;
}

void Surface::GrabMouse(const Surface* surface) {
    SurfaceWidget* const wanted = surface ? surface->widget_.data() : nullptr;
    auto* const holder = dynamic_cast<SurfaceWidget*>(QWidget::mouseGrabber());
    if (holder == wanted)
        return;
    if (holder)
        holder->releaseMouse();
    if (wanted && wanted->isVisible())
        wanted->grabMouse();
}

bool Surface::FollowPointerAcrossWindows(const QImage& picture, TPoint hot_spot) {
    if (IsWayland())
        QMetaObject::invokeMethod(
            &Desk::Get(), [=] { SurfaceWidget::FollowDrag(picture, hot_spot); }, Qt::QueuedConnection);
    return IsWayland();
}

Surface::Keyboard Surface::WhoHasKeyboard() {
    Keyboard keyboard;
    if (SurfaceWidget::IsDragRunning) {  // some desktops keep the keys meanwhile, and give them back
        keyboard.Form = Desk::Get().ActiveForm();
        keyboard.ProgramActive = true;
        return keyboard;
    }
    auto* widget = dynamic_cast<SurfaceWidget*>(QApplication::focusWidget());
    if (!widget)
        widget = dynamic_cast<SurfaceWidget*>(QApplication::activeWindow());
    if (widget && widget->isVisible())
        keyboard.Form = widget->FormWithKeys();
    keyboard.IsStranded = widget && !widget->isVisible();
    keyboard.IsBeside = !widget && QApplication::activeWindow() && QApplication::activeWindow()->isVisible();
    keyboard.ProgramActive = QGuiApplication::focusWindow();
    const auto reason = std::exchange(SurfaceWidget::LastReason, {});
    if (reason == Qt::TabFocusReason || reason == Qt::BacktabFocusReason)
        keyboard.ByTab = reason == Qt::TabFocusReason;
    return keyboard;
}

bool Surface::IsOurs(QWindow& window, TPoint screen) {
    if (QApplication::activePopupWidget())
        return false;  // a menu takes every press
    const QWidgetList widgets = QApplication::topLevelWidgets();
    const auto outer = std::ranges::find(widgets, &window, &QWidget::windowHandle);
    if (outer == widgets.end())
        return false;
    QWidget* const inner = (*outer)->childAt((*outer)->mapFromGlobal(screen.ToQt()));
    return dynamic_cast<SurfaceWidget*>(inner ? inner : *outer);
}

}  // namespace kwv
