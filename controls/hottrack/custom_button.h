// What every button of this family shares: a caption with effects, and a press that is followed with the mouse.
#pragma once

#include "platform/base/event.h"
#include "platform/drawing/geometry.h"
#include "platform/values/colors.h"

#include <QWidget>
#include <functional>

namespace kwv {

enum class TTextStyle { Normal, Raised, Recessed, Shadow };
enum class TWqHotTrackColorType { Complement, Actual };

class TWqCustomButton : public QWidget {
public:
    explicit TWqCustomButton(QWidget* parent = nullptr);

    // "&" before a letter makes Alt with that letter click the button; "&&" is an ampersand.
    const QString& Caption() const { return caption_; }
    void SetCaption(const QString& value);

    TColor Color() const { return color_; }
    void SetColor(TColor value) { Store(color_, value); }
    TColor FontColor() const { return font_color_; }
    void SetFontColor(TColor value) { Store(font_color_, value); }

    // The flat look, which lights up under the mouse; without it the button has the classic raised frame.
    bool HotTrack() const { return hot_track_; }
    void SetHotTrack(bool value) { Store(hot_track_, value); }
    TColor HotTrackColor() const { return hot_track_color_; }
    void SetHotTrackColor(TColor value) { Store(hot_track_color_, value); }
    TWqHotTrackColorType HotTrackColorType() const { return hot_track_color_type_; }
    void SetHotTrackColorType(TWqHotTrackColorType value) { Store(hot_track_color_type_, value); }
    // Only kept: there are no visual styles of the system that could take the place of the two looks.
    bool ThemeAware() const { return theme_aware_; }
    void SetThemeAware(bool value) { theme_aware_ = value; }
    TColor HighlightColor() const { return highlight_color_; }
    void SetHighlightColor(TColor value) { Store(highlight_color_, value); }

    Qt::AlignmentFlag AlignmentVertical() const { return alignment_vertical_; }
    void SetAlignmentVertical(Qt::AlignmentFlag value) { Store(alignment_vertical_, value); }  // top, center, bottom
    TTextStyle TextStyle() const { return text_style_; }
    void SetTextStyle(TTextStyle value) { Store(text_style_, value); }
    bool LightTextStyle() const { return light_text_style_; }
    void SetLightTextStyle(bool value) { Store(light_text_style_, value); }  // one offset copy in place of two
    TColor TextHighlightColor() const { return text_highlight_color_; }
    void SetTextHighlightColor(TColor value) { Store(text_highlight_color_, value); }
    TColor TextShadowColor() const { return text_shadow_color_; }
    void SetTextShadowColor(TColor value) { Store(text_shadow_color_, value); }
    int TextShadowDepth() const { return text_shadow_depth_; }
    void SetTextShadowDepth(int value) { Store(text_shadow_depth_, value); }

    Event<> OnMouseEnter;
    Event<> OnMouseLeave;

protected:
    // A finished press, by mouse or Space. The button may be gone when it returns.
    virtual void DoClick() = 0;

    bool ShowPressed() const { return show_pressed_; }
    void SetShowPressed(bool value) { Store(show_pressed_, value); }
    bool IsHot() const { return underMouse() && !tracking_; }

    // The focus rectangle and the underlined letter stay hidden until the keyboard is used in the window.
    bool ShowKeyboardCues() const { return window()->testAttribute(Qt::WA_KeyboardFocusChange); }

    // Draws the caption into the rectangle, aligned to its left, centre or right. Where reading goes from right to
    // left, left and right change places.
    void DrawCaption(QPainter& painter, const TRect& rect, Qt::AlignmentFlag reading_alignment) const;

    template <class Value>
    void Store(Value& field, Value value) {
        if (field == value)
            return;
        field = value;
        update();
    }

    void keyPressEvent(QKeyEvent* event) override;  // Escape gives up a press
    void enterEvent(QEnterEvent* event) override;
    void leaveEvent(QEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void changeEvent(QEvent* event) override;

private:
    QString caption_;
    int shortcut_ = 0;
    TColor color_ = clBtnFace;
    TColor font_color_ = clWindowText;
    bool hot_track_ = false;
    bool theme_aware_ = true;
    TColor hot_track_color_ = Rgb(0xF0, 0x9B, 0x14);
    TWqHotTrackColorType hot_track_color_type_ = TWqHotTrackColorType::Actual;
    TColor highlight_color_ = clHighlight;
    Qt::AlignmentFlag alignment_vertical_ = Qt::AlignVCenter;
    TTextStyle text_style_ = TTextStyle::Normal;
    bool light_text_style_ = false;
    TColor text_highlight_color_ = clBtnHighlight;
    TColor text_shadow_color_ = clBtnShadow;
    int text_shadow_depth_ = 2;
    bool tracking_ = false;  // a press began here and its button is still held
    bool show_pressed_ = false;
};

}  // namespace kwv
