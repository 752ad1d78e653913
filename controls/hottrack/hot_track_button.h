// The push button of the program's windows. It draws itself, clicks on Enter as the default button and on Escape
// as the cancel button of its window, and stays down in a group of toggles.
#pragma once

#include "controls/hottrack/custom_button.h"
#include "platform/base/event.h"

#include <QPointer>

namespace kwv {

class TWqButton : public TWqCustomButton {
public:
    explicit TWqButton(QWidget* parent = nullptr);

    // What a click does. Enter, Escape and Alt with the caption's letter come here too.
    void Click();
    Event<> OnClick;

    // A click ends a QDialog with this result, unless it is 0 or OnClick has closed the dialog itself.
    int ModalResult() const { return modal_result_; }
    void SetModalResult(int value) { modal_result_ = value; }

    // Enter clicks the default button while no other button has the focus.
    bool Default() const { return default_; }
    void SetDefault(bool value) { Store(default_, value); }
    bool Cancel() const { return cancel_; }
    void SetCancel(bool value) { cancel_ = value; }

    // For descendants that have something to drop down.
    bool DropDownOnEnter() const { return drop_down_on_enter_; }
    void SetDropDownOnEnter(bool value) { drop_down_on_enter_ = value; }

    // Buttons of one parent with the same group index, when it isn't 0, stay down one at a time.
    int GroupIndex() const { return group_index_; }
    void SetGroupIndex(int value);
    bool Down() const { return down_; }
    void SetDown(bool value);
    bool AllowAllUp() const { return allow_all_up_; }
    void SetAllowAllUp(bool value);

    Qt::AlignmentFlag Alignment() const { return alignment_; }
    void SetAlignment(Qt::AlignmentFlag value) { Store(alignment_, value); }  // left, center, right
    bool ShowDownPattern() const { return show_down_pattern_; }
    void SetShowDownPattern(bool value) { Store(show_down_pattern_, value); }
    bool ShowFocusRect() const { return show_focus_rect_; }
    void SetShowFocusRect(bool value) { Store(show_focus_rect_, value); }
    TColor FrameColor() const { return frame_color_; }
    void SetFrameColor(TColor value) { Store(frame_color_, value); }

    QSize sizeHint() const override { return {75, 25}; }

protected:
    void DoClick() override;

    bool event(QEvent* event) override;
    bool eventFilter(QObject* watched, QEvent* event) override;
    void showEvent(QShowEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void keyReleaseEvent(QKeyEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    bool IsActiveDefault() const;
    bool IsLowered() const { return down_ || ShowPressed(); }
    void UpdateGroup();

    // Each answers the rectangle inside its frame.
    TRect PaintHotTrack(QPainter& painter, const TRect& client) const;
    TRect PaintClassic(QPainter& painter, const TRect& client) const;
    void PaintHotTrackFace(QPainter& painter, const TRect& face) const;
    TRect ContentRect() const;

    QPointer<QWidget> form_;  // the window whose keys this button listens to
    int modal_result_ = 0;
    bool default_ = false;
    bool cancel_ = false;
    bool drop_down_on_enter_ = true;
    int group_index_ = 0;
    bool down_ = false;
    bool allow_all_up_ = false;
    Qt::AlignmentFlag alignment_ = Qt::AlignHCenter;
    bool show_down_pattern_ = true;
    bool show_focus_rect_ = true;
    TColor frame_color_ = cl3DDkShadow;
    bool clicking_ = false;
    bool space_down_ = false;
};

}  // namespace kwv
