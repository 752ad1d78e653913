#include "controls/hottrack/hot_track_button.h"

#include "platform/base/guard.h"
#include "platform/windows/held_keys.h"

#include <QApplication>
#include <QDialog>
#include <QKeyEvent>
#include <QPushButton>
#include <QScopeGuard>

namespace kwv {

TWqButton::TWqButton(QWidget* parent) : TWqCustomButton(parent) {
    MarkRepeatedKeys();  // a key that is held down is one click
    resize(sizeHint());
    // Which button is the default one depends on where the focus is in the window.
    connect(qApp, &QApplication::focusChanged, this, [this](QWidget*, QWidget* now) {
        if (now && now->window() == window())
            update();
    });
}

void TWqButton::Click() {
    const QPointer<TWqButton> self(this);
    OnClick();
    if (!self || modal_result_ == 0)
        return;
    const auto dialog = dynamic_cast<QDialog*>(window());
    if (dialog && dialog->isVisible())
        dialog->done(modal_result_);
}

void TWqButton::DoClick() {
    if (group_index_ != 0)
        SetDown(!down_);
    const QPointer<TWqButton> self(this);
    const auto end = qScopeGuard([self] {
        if (self)
            self->Store(self->clicking_, false);
    });
    Store(clicking_, true);
    Click();
}

// Groups

void TWqButton::SetDown(bool value) {
    const bool held_down = down_ && !allow_all_up_;
    if (group_index_ == 0 || value == down_ || held_down)
        return;
    Store(down_, value);
    if (down_)
        UpdateGroup();
}

void TWqButton::SetGroupIndex(int value) {
    Store(group_index_, value);
    if (value == 0)
        Store(down_, false);
    UpdateGroup();
}

void TWqButton::SetAllowAllUp(bool value) {
    allow_all_up_ = value;
    UpdateGroup();
}

void TWqButton::UpdateGroup() {
    if (group_index_ == 0 || !parentWidget())
        return;
    for (QObject* child : parentWidget()->children()) {
        const auto sibling = dynamic_cast<TWqButton*>(child);
        if (!sibling || sibling == this || sibling->group_index_ != group_index_)
            continue;
        if (down_)
            sibling->Store(sibling->down_, false);
        sibling->allow_all_up_ = allow_all_up_;
    }
}

// Keyboard

bool TWqButton::IsActiveDefault() const {
    const QWidget* focused = window()->focusWidget();
    const bool on_a_button = dynamic_cast<const TWqButton*>(focused) || dynamic_cast<const QPushButton*>(focused);
    return on_a_button ? focused == this : default_;
}

void TWqButton::showEvent(QShowEvent* event) {
    if (form_ != window()) {
        if (form_)
            form_->removeEventFilter(this);
        form_ = window();
        form_->installEventFilter(this);
    }
    TWqCustomButton::showEvent(event);
}

// The window gets the keys that the focused control has no use for.
bool TWqButton::eventFilter(QObject*, QEvent* event) {
    if (event->type() != QEvent::KeyPress)
        return false;
    const auto& key = static_cast<const QKeyEvent&>(*event);
    if (key.key() == Qt::Key_Alt) {
        window()->setAttribute(Qt::WA_KeyboardFocusChange);
        update();
        return false;
    }
    const bool enter = key.key() == Qt::Key_Return || key.key() == Qt::Key_Enter;
    const bool mine = (enter && IsActiveDefault()) || (key.key() == Qt::Key_Escape && cancel_);
    const bool plain = !(key.modifiers() & (Qt::ShiftModifier | Qt::ControlModifier | Qt::AltModifier));
    if (!mine || !plain || !isVisible() || !isEnabled())
        return false;
    if (!key.isAutoRepeat())
        Guarded([this] { Click(); });
    return true;
}

bool TWqButton::event(QEvent* event) {
    if (event->type() != QEvent::Shortcut)
        return TWqCustomButton::event(event);
    Guarded([this] { Click(); });  // where captions share a letter, Qt calls the buttons in turn
    return true;
}

void TWqButton::keyPressEvent(QKeyEvent* event) {
    if (event->key() == Qt::Key_Escape && std::exchange(space_down_, false))
        return SetShowPressed(false);
    if (event->key() != Qt::Key_Space || event->modifiers() & Qt::AltModifier) {
        TWqCustomButton::keyPressEvent(event);
        return;
    }
    if (event->isAutoRepeat())
        return;
    space_down_ = true;
    SetShowPressed(true);
}

void TWqButton::keyReleaseEvent(QKeyEvent* event) {
    if (event->key() != Qt::Key_Space) {
        TWqCustomButton::keyReleaseEvent(event);
        return;
    }
    if (event->isAutoRepeat())
        return;
    SetShowPressed(false);
    if (std::exchange(space_down_, false))
        Guarded([this] { DoClick(); });
}

void TWqButton::focusOutEvent(QFocusEvent* event) {
    space_down_ = false;
    SetShowPressed(false);
    TWqCustomButton::focusOutEvent(event);
}

}  // namespace kwv
