// The widget itself. Only surface.cpp and its neighbours know it: stacking, the keyboard, what a host needs, and what
// Wayland needs.
#pragma once

#include "platform/objects/inner_loop.h"
#include "platform/windows/surface.h"

#include <QWidget>
#include <unordered_set>

class QContextMenuEvent;
class QDropEvent;

namespace kwv {

// There a window can only choose its place beside the one that it hangs at, as a tool tip does.
bool IsWayland();
bool IsX11();

// Its events are the only ones of Qt's that reach the layer.
class SurfaceWidget : public QWidget {
public:
    SurfaceWidget(TCustomForm& form, Qt::WindowFlags flags) : QWidget(nullptr, flags), form_(&form) {
        Living().insert(this);
        setFocusPolicy(Qt::StrongFocus);
        setMouseTracking(true);
        setAttribute(Qt::WA_InputMethodEnabled);
        setAttribute(Qt::WA_OpaquePaintEvent);
        setAttribute(Qt::WA_ShowWithoutActivating, !form.TakesFocus());
        setAttribute(Qt::WA_TranslucentBackground, IsWayland() && form.Kind() == WindowKind::Hint);
        if (form.TakesFocus())
            setFocus();  // so that Qt has a widget to speak of as soon as the window is active
    }
    ~SurfaceWidget() override { Living().erase(this); }

    // The same object if it is one of ours, or null. Two plugins of a program may each hold a copy of this layer. Then
    // dynamic_cast takes the surfaces of the other copy for ours, but they belong to another desk.
    static SurfaceWidget* From(const QObject* object);

    TCustomForm* Form() const { return form_; }
    // The keys of a popup come to the window that it is opened from.
    void TakeKeysFrom(const QWidget& below);
    SurfaceWidget& WidgetWithKeys() { return keys_come_to_ ? keys_come_to_->WidgetWithKeys() : *this; }
    TCustomForm* FormWithKeys() const;
    void Change(const QRegion& region);
    void TakeKeyboard(Surface::Asks asks);
    bool IsInActiveWindow() const;
    void CopyChanges() { update(changed_); }
    void CopyNow(const QRegion& region) { repaint(changed_ & region); }
    void SetOutline(const QRegion& outline);
    static void FollowDrag(const QImage& picture, TPoint hot_spot);
    // Stores what was typed before a host's slot may read it. False: that was refused.
    bool StoreForHost();
    void StoreBeforeHidden();
    void AskForMenu(TPoint screen);
    static bool IsWheelKept(const QWidget& hosts, const QWheelEvent& event);
    void ShowCursor(const QCursor& cursor);
    bool GoOnByTab(bool forward) { return QWidget::focusNextPrevChild(forward); }
    // The size that the program has given the form. A host's layout may give it another one.
    QSize sizeHint() const override { return wanted_size_; }
    void AskForSize(const QSize& size);

    // The form is gone. The widget must outlast every event of Qt's on the stack that may know it.
    void Bury();

    static std::optional<Qt::FocusReason> LastReason;
    // The press that has just taken the focus from a form whose typing is refused. It reaches nobody.
    static bool IsPressRefused;
    static bool IsDragRunning;  // one of Qt's, below ours

protected:
    // Tab is the form's. Qt also comes here when the widget hides, for one that takes over.
    bool focusNextPrevChild(bool forward) override { return !isVisible() && GoOnByTab(forward); }
    bool event(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    QVariant inputMethodQuery(Qt::InputMethodQuery query) const override;

private:
    static std::unordered_set<const QObject*>& Living();
    static void DeleteBuried();
    void DeleteAfterItsKeys();
    bool Handle(QEvent& event);
    bool HandleMouse(QMouseEvent& event);
    void HandleDrag(QDropEvent& event);
    bool HandleKey(QKeyEvent& event);
    void HandlePlace();
    static void LeavePointerOutside();
    void FollowFontFamily();
    void HandleInputMethod(const QInputMethodEvent& event);

    // --- surface_host.cpp
    void HandleFocus(const QFocusEvent& event);
    void HandleWheel(QWheelEvent& event);
    bool ScrollSideways(const QWheelEvent& event);
    bool HandleMenu(QContextMenuEvent& event);
    bool MovesInsideHost(const QFocusEvent& event) const;
    void FollowHost(const QFocusEvent& event);
    static void TellOfPress();
    void FollowHostHidden(const QEvent& hide);
    void FollowHostEnabled();
    void FollowHostsCursor();

    TCustomForm* form_;
    QPointer<SurfaceWidget> keys_come_to_;
    QRegion changed_, painted_outline_;
    QSize wanted_size_;
    std::optional<QCursor> hosts_cursor_;
    bool is_disabled_by_host_ = false, is_asking_for_menu_ = false, is_showing_cursor_ = false;
    QString font_family_ = TFont::DefaultName();
    const int loops_begun_ = LoopsBegun();  // when it was made
    static CallsOnStack events_on_stack_;
    static std::vector<QPointer<SurfaceWidget>> buried_;
};

// The widget that gets the keys, or null. While a window is made anew Qt names none, but its window knows.
QWidget* FocusWidget();
// The active window, or null.
QWidget* ActiveWindow();
// The open popup of Qt's if it holds a form, or null. It has the keys for as long as it is open, as a window has.
QWidget* OpenPanel();

}  // namespace kwv
