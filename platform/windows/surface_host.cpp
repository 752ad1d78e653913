// What a form does for the window of Qt's that it stands in, so that it behaves there as any other widget does.
#include "platform/base/scope.h"
#include "platform/windows/desk.h"
#include "platform/windows/keys.h"
#include "platform/windows/press_ahead.h"
#include "platform/windows/surface_widget.h"

#include <QAbstractButton>
#include <QApplication>
#include <QContextMenuEvent>
#include <QDialogButtonBox>
#include <QScrollArea>
#include <QStackedWidget>
#include <QWheelEvent>

namespace kwv {

namespace {

// Whether it is the button by which a dialog of Qt's is cancelled. What was typed there is given up, so a text that is
// refused keeps neither the button from being clicked nor the dialog from being closed.
bool CancelsDialog(const QObject* receiver) {
    const auto* const button = qobject_cast<const QAbstractButton*>(receiver);
    const auto* const box = button ? qobject_cast<const QDialogButtonBox*>(button->parent()) : nullptr;
    return box && box->buttonRole(const_cast<QAbstractButton*>(button)) == QDialogButtonBox::RejectRole;
}

// Whether such a button was the last to be pressed. Its letter clicks it only after a moment.
bool IsDialogCancelled = false;

}  // namespace

// --- the focus

// A menu takes the keys for a while and gives them back. That is no loss.
void SurfaceWidget::HandleFocus(const QFocusEvent& event) {
    const Qt::FocusReason reason = event.reason();
    if ((reason == Qt::PopupFocusReason && !OpenPanel()) || reason == Qt::MenuBarFocusReason)
        return;
    const bool moves_inside = MovesInsideHost(event);
    if (event.gotFocus() || moves_inside)
        LastReason = reason;
    if (moves_inside)
        FollowHost(event);
    else
        Desk::Get().LookWhoHasKeyboard();
}

// Which widget of its window has the focus Qt knows at once. The display has no say in that. Only a form that its host
// hides may get the focus back in a moment, as when an MDI window becomes larger.
bool SurfaceWidget::MovesInsideHost(const QFocusEvent& event) const {
    const QWidget* const holder = QApplication::focusWidget();
    return !isWindow() && isVisible() && event.reason() != Qt::ActiveWindowFocusReason && IsInActiveWindow() &&
           holder && holder->window() == window();
}

// So the exits are over before the host's widget hears of anything. The press that they refuse doesn't reach it.
void SurfaceWidget::FollowHost(const QFocusEvent& event) {
    const bool is_pressed = event.lostFocus() && event.reason() == Qt::MouseFocusReason;
    const bool cancels = is_pressed && CancelsDialog(QApplication::focusWidget());
    Desk& desk = Desk::Get();
    desk.Enter([&] {
        if (event.reason() == Qt::MouseFocusReason)
            TellOfPress();
        try {
            desk.FollowInsideWindow();
        } catch (const std::exception&) {
            if (!cancels)
                throw;
        }
    });
    IsPressRefused = is_pressed && !cancels && form_ && form_->focus_.Entered();
}

// It has moved the focus, and would reach its control only after what was typed elsewhere is stored.
void SurfaceWidget::TellOfPress() {
    const Desk& desk = Desk::Get();
    const auto* const widget = From(QApplication::focusWidget());
    TWinControl* const pressed = desk.WindowAt(desk.pointer_);
    if (widget && pressed && widget->form_ == GetParentForm(pressed) && widget->form_ != desk.ActiveForm())
        TellAhead(*pressed, desk.pointer_, desk.shift_);
}

// The host's slots may read at once what was typed here. A window that is hidden as a whole shows again as it was. In
// one that becomes an icon, typing waits as it does behind another window: half a date would be made a whole one.
void SurfaceWidget::FollowHostHidden(const QEvent& hide) {
    Desk& desk = Desk::Get();
    desk.Enter([this] { form_->Perform(WM_SHOWWINDOW, false); });
    if (form_ && window()->focusWidget() != this)
        desk.Enter([&] { desk.FollowKeyboard(); });
    else if (form_ && !hide.spontaneous())
        StoreBeforeHidden();
    desk.LookWhoHasKeyboard();
}

// Who refuses now isn't asked again when the form is left.
void SurfaceWidget::StoreBeforeHidden() {
    if (!IsDialogCancelled && !StoreForHost() && form_)
        form_->focus_.NoteRefusal();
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

// The host's default button and its accelerators leave the focus where it is.
bool SurfaceWidget::StoreForHost() {
    bool is_stored = isWindow() || !form_;
    if (!is_stored)
        Desk::Get().Enter([&] {
            form_->StoreFocusedTyping();
            is_stored = true;
        });
    return is_stored;
}

bool Surface::KeepFromHost(QObject& receiver, QEvent& event) {
    switch (event.type()) {
        case QEvent::MouseButtonPress:
        case QEvent::MouseButtonDblClick:
            IsDialogCancelled = CancelsDialog(&receiver);
            return receiver.isWidgetType() && std::exchange(SurfaceWidget::IsPressRefused, false);
        case QEvent::Wheel:
            return receiver.isWidgetType() &&
                   (std::exchange(SurfaceWidget::IsPressRefused, false) ||
                    SurfaceWidget::IsWheelKept(static_cast<QWidget&>(receiver), static_cast<QWheelEvent&>(event)));
        case QEvent::Shortcut: {
            auto* const typed_into = SurfaceWidget::From(QApplication::focusWidget());
            IsDialogCancelled = CancelsDialog(&receiver);
            const bool reads = qobject_cast<QAbstractButton*>(&receiver) && !IsDialogCancelled;
            return typed_into && reads && !typed_into->StoreForHost();
        }
        // A stack from which the current page is taken tells of the next one while the old one still has the keys.
        case QEvent::Show:
            if (const auto* const stack = qobject_cast<QStackedWidget*>(receiver.parent())) {
                auto* const typed_into = SurfaceWidget::From(stack->window()->focusWidget());
                const bool is_on_old_page = typed_into && typed_into->isVisible() && stack->isAncestorOf(typed_into) &&
                                            !static_cast<QWidget&>(receiver).isAncestorOf(typed_into);
                if (is_on_old_page && typed_into != &receiver)
                    typed_into->StoreBeforeHidden();
            }
            return false;
        case QEvent::Close:
            if (!receiver.isWidgetType() || (IsDialogCancelled && !event.spontaneous()) || StoreInWindow(receiver))
                return false;
            event.ignore();
            return true;
        default: return false;
    }
}

// A host that is asked whether it may close reads what was typed. False: that was refused, and the window stays, as a
// form of ours does.
bool Surface::StoreInWindow(const QObject& window) {
    const std::vector<TCustomForm*> forms = Desk::Get().Forms();
    return std::ranges::all_of(forms, [&](const TCustomForm* form) {
        SurfaceWidget* const widget = form->surface_ ? form->surface_->widget_.data() : nullptr;
        return !widget || widget->isWindow() || widget->window() != &window || widget->StoreForHost();
    });
}

bool Surface::SharesHost(const Surface* other) const {
    if (!widget_ || widget_->isWindow() || (other && !other->widget_))
        return false;
    return widget_->window() == (other ? other->widget_->window() : ActiveWindow());
}

bool Surface::KeepsFocusInHost() const { return widget_ && widget_->window()->focusWidget() == widget_; }

// A layout shows what was put there only in a moment, and a window may be shown before the program is the active one.
// Qt keeps the wish until then.
void Surface::TakeFocusLater() {
    if (widget_ && (widget_->isHidden() || !widget_->isActiveWindow()))
        widget_->setFocus();
}

// A window in a host's MDI area may hold nothing else. Qt then finds the same widget again. Where no form there has
// anything to focus, Tab comes round to the first of them.
bool Surface::LeaveByTab(bool forward) {
    static const SurfaceWidget* first = nullptr;
    const QPointer<SurfaceWidget> widget = widget_;
    if (!widget || first == widget)
        return false;
    const InScope<const SurfaceWidget*> going_on(first, first ? first : widget.data());
    return widget->GoOnByTab(forward) && widget && !widget->hasFocus();
}

// To a scroll area the whole form is one widget. It finds the focus in it by asking where the caret is.
void Surface::ShowFocusInHost() {
    for (QWidget* outer = widget_ ? widget_->parentWidget() : nullptr; outer; outer = outer->parentWidget())
        if (auto* const area = qobject_cast<QScrollArea*>(outer))
            area->ensureWidgetVisible(widget_);
}

// --- the cursor. Where nothing here has one of its own, the host's shows: that which it has set here, or its window's.

void SurfaceWidget::ShowCursor(const QCursor& cursor) {
    const InScope showing(is_showing_cursor_, true);
    const bool is_hosts = form_->IsHosted() && cursor.shape() == Qt::ArrowCursor;
    if (is_hosts && !hosts_cursor_)
        unsetCursor();
    else
        setCursor(is_hosts ? *hosts_cursor_ : cursor);
}

void SurfaceWidget::FollowHostsCursor() {
    if (is_showing_cursor_)
        return;
    hosts_cursor_ = testAttribute(Qt::WA_SetCursor) ? std::optional(cursor()) : std::nullopt;
    ShowCursor(Desk::Get().ToQt(Desk::Get().ShownCursor()));
}

// --- a panel that closes by itself, or a menu

QWidget* OpenPanel() {
    QWidget* const popup = QApplication::activePopupWidget();
    const auto is_form_there = [&](QWidget* widget) {
        return SurfaceWidget::From(widget) && widget->window() == popup;
    };
    return popup && std::ranges::any_of(popup->findChildren<QWidget*>(), is_form_there) ? popup : nullptr;
}

bool Surface::CanHaveMouse() const {
    const QWidget* const panel = OpenPanel();
    const QWindow* window = widget_ ? widget_->window()->windowHandle() : nullptr;
    while (panel && window && window != panel->windowHandle())
        window = window->transientParent();
    return !panel || window;
}

// From a press to its release everything goes to the same one, wherever the pointer is. It comes without Qt's help, who
// drops each turn of the wheel beside the popup.
bool Surface::TakeFromPanel(QEvent& event) {
    static QPointer<QObject> receiver;
    if (!event.isSinglePointEvent() || !OpenPanel())
        return false;
    const auto& pointer = static_cast<const QSinglePointEvent&>(event);
    const bool begins = pointer.isBeginEvent() && pointer.buttons() == pointer.button();
    const bool hovers = pointer.buttons() == Qt::NoButton && !pointer.isEndEvent();
    if (begins || hovers) {
        const QPoint screen = pointer.globalPosition().toPoint();
        const TCustomForm* const form = Desk::Get().FormAt({screen.x(), screen.y()});
        SurfaceWidget* const below = form && !form->IsHosted() ? form->surface_->widget_.data() : nullptr;
        if (QEvent leave(QEvent::Leave); receiver && receiver != below)
            receiver->event(&leave);
        receiver = below;
    }
    if (!receiver)
        return false;
    receiver->event(&event);
    return true;
}

// --- the size

void SurfaceWidget::AskForSize(const QSize& size) {
    if (std::exchange(wanted_size_, size) == size)
        return;
    resize(size);
    updateGeometry();
}

// --- the wheel and menus

// The small steps of a touchpad are held back until they add up to one that a control could use. If none does, all of
// it goes on to the host, and so does what follows in the same movement.
void SurfaceWidget::HandleWheel(QWheelEvent& event) {
    struct Movement {
        quint64 Last = 0;  // as the display counts, since a busy program hears late of each step
        QPoint Angle, Pixels;
        bool GoesOn = false;
    };
    static Movement movement;
    constexpr int Pause = 300;  // milliseconds
    const bool hosted = !isWindow();
    const QPoint turn = event.angleDelta();
    if (std::abs(turn.x()) > std::abs(turn.y()))
        return event.setAccepted(ScrollSideways(event) || !hosted);
    if (turn.y() == 0)
        return event.setAccepted(!hosted);
    if (movement.Angle.y() * turn.y() < 0)
        movement = {};
    if (event.timestamp() - movement.Last > Pause)
        movement.GoesOn = false;
    movement.Last = event.timestamp();
    movement.Angle += turn;
    movement.Pixels += event.pixelDelta();

    Desk& desk = Desk::Get();
    Desk::WheelUse use = Desk::WheelUse::None;
    if (!(hosted && movement.GoesOn))
        desk.Enter([&] {
            // The keys may have gone down or up while another program had them.
            desk.shift_ = (desk.shift_ & AnyButton) | ToShift(event.modifiers());
            const QPointF at = event.globalPosition();
            use = desk.TakeWheel(*form_, {int(std::floor(at.x())), int(std::floor(at.y()))}, turn.y());
        });
    event.setAccepted(!hosted || use != Desk::WheelUse::None);
    if (use == Desk::WheelUse::Waits)
        return;
    const QPoint angle = std::exchange(movement.Angle, {}), pixels = std::exchange(movement.Pixels, {});
    movement.GoesOn = use == Desk::WheelUse::None;
    if (event.isAccepted() || angle == turn)
        return;
    event.accept();
    // Qt takes only what comes from the display from widget to widget.
    for (QWidget* outer = parentWidget(); outer; outer = outer->isWindow() ? nullptr : outer->parentWidget()) {
        const QPointF at = event.globalPosition();
        QWheelEvent whole(outer->mapFromGlobal(at), at, pixels, angle, event.buttons(), event.modifiers(),
                          event.phase(), event.inverted());
        QCoreApplication::sendEvent(outer, &whole);
        if (whole.isAccepted())
            return;
    }
}

// Whether a hook keeps it from a host's widget, as from a scroll area while something is open in a form there.
bool SurfaceWidget::IsWheelKept(const QWidget& hosts, const QWheelEvent& event) {
    const QWindow* const host = hosts.window()->windowHandle();
    TCustomForm* const form = host && !From(&hosts) ? Surface::FormIn(*host) : nullptr;
    bool used = false;
    if (form)
        Desk::Get().Enter([&] {
            const QPoint at = event.globalPosition().toPoint();
            TMessage message{.Msg = WM_MOUSEWHEEL, .At = {at.x(), at.y()}, .Control = form};
            used = Desk::Get().IsUsedByHook(nullptr, message);
        });
    return used;
}

// A wheel that tilts, or two fingers that go sideways, are for the horizontal bar of what lies below the pointer.
// Answers whether there is one.
bool SurfaceWidget::ScrollSideways(const QWheelEvent& event) {
    constexpr int step = 120;
    static int waiting = 0;  // until it is a step
    const int turn = event.angleDelta().x();
    waiting = (waiting > 0) == (turn > 0) ? waiting + turn : turn;
    Desk& desk = Desk::Get();
    bool is_used = false;
    desk.Enter([&] {
        const QPointF at = event.globalPosition();
        desk.pointer_ = {int(std::floor(at.x())), int(std::floor(at.y()))};
        WeakLink<TWinControl> window(desk.PointerReceiver(*form_));
        if (TMessage turned{.Msg = WM_HSCROLL, .WParam = SB_ENDSCROLL}; desk.IsUsedByHook(window.Get(), turned)) {
            is_used = true;
            return;
        }
        while (window && window->Perform(WM_HSCROLL, SB_ENDSCROLL) == 0)  // which moves nothing
            window = window ? window->Parent() : nullptr;
        is_used = bool(window);
        const int lines = desk.Metrics.WheelScrollLines;
        const int back = lines < 0 ? SB_PAGEUP : SB_LINEUP, forward = lines < 0 ? SB_PAGEDOWN : SB_LINEDOWN;
        for (int left = std::abs(waiting / step) * std::abs(lines); window && left > 0; --left)
            window->Perform(WM_HSCROLL, turn > 0 ? back : forward);
        waiting %= step;
    });
    return is_used;
}

// X11 wants the menu at the press, but our controls open theirs at the release. So the host waits until then. A program
// that asks for a menu has pressed nothing, and gets it at once.
bool SurfaceWidget::HandleMenu(QContextMenuEvent& event) {
    const bool is_sent = !event.spontaneous() && !is_asking_for_menu_;
    if (!is_sent && (isWindow() || is_asking_for_menu_))
        return QWidget::event(&event);
    if (is_sent)
        Desk::Get().Enter([&] {
            const Desk& desk = Desk::Get();
            const bool by_key = event.reason() == QContextMenuEvent::Keyboard;
            const TPoint screen{event.globalX(), event.globalY()};
            TControl* const control = by_key ? desk.Focus() : desk.ControlAt(screen);
            if (control && control->Enabled() && GetParentForm(control) == form_)
                control->Perform(
                    {.Msg = WM_CONTEXTMENU, .At = by_key ? TPoint{-1, -1} : control->ScreenToClient(screen)});
        });
    event.accept();
    return true;
}

void Surface::AskHostForMenu(TPoint screen) {
    if (widget_ && !widget_->isWindow())
        widget_->AskForMenu(screen);
}

void SurfaceWidget::AskForMenu(TPoint screen) {
    const InScope asking(is_asking_for_menu_, true);
    QContextMenuEvent question(QContextMenuEvent::Mouse, mapFromGlobal(screen.ToQt()), screen.ToQt());
    QCoreApplication::sendEvent(this, &question);
}

}  // namespace kwv
