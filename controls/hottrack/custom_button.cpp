#include "controls/hottrack/custom_button.h"

#include "controls/hottrack/color_arithmetic.h"
#include "platform/base/guard.h"

#include <QMouseEvent>
#include <QPainter>
#include <QStyle>

namespace kwv {

namespace {

QString StripAccelerators(const QString& text) {
    QString stripped;
    for (int i = 0; i < text.size(); ++i) {
        if (text[i] == u'&' && i + 1 < text.size())
            ++i;
        stripped += text[i];
    }
    return stripped;
}

}  // namespace

TWqCustomButton::TWqCustomButton(QWidget* parent) : QWidget(parent) {
    setFocusPolicy(Qt::StrongFocus);
    resize(115, 17);
}

void TWqCustomButton::SetCaption(const QString& value) {
    if (caption_ == value)
        return;
    caption_ = value;
    releaseShortcut(shortcut_);
    shortcut_ = grabShortcut(QKeySequence::mnemonic(value));
    setAccessibleName(StripAccelerators(value));
    update();
}

void TWqCustomButton::DrawCaption(QPainter& painter, const TRect& rect, Qt::AlignmentFlag reading_alignment) const {
    const Qt::Alignment alignment = QStyle::visualAlignment(layoutDirection(), reading_alignment) | Qt::AlignAbsolute;
    const bool underline = ShowKeyboardCues();
    const QString text = underline ? caption_ : StripAccelerators(caption_);
    const int flags = int(alignment) | Qt::TextWordWrap | Qt::TextExpandTabs | (underline ? Qt::TextShowMnemonic : 0);
    const int height = painter.boundingRect(0, 0, rect.Width(), QWIDGETSIZE_MAX, flags, text).height();

    TRect place = rect;
    if (alignment_vertical_ == Qt::AlignBottom)
        place.Top = rect.Bottom - height - 1;
    else if (alignment_vertical_ == Qt::AlignVCenter)
        place.Top = (rect.Top + rect.Bottom - height) / 2;
    place.Bottom = place.Top + height;

    const auto draw = [&](int dx, int dy, TColor color) {
        painter.setPen(ToQt(color));
        painter.drawText(place.MovedBy(dx, dy).ToQt(), flags, text);
    };
    if (!isEnabled()) {
        draw(0, 0, hottrack::AreColorsTooClose(color_, clGrayText) ? cl3DDkShadow : clGrayText);
        return;
    }
    const bool right = alignment.testFlag(Qt::AlignRight);
    switch (text_style_) {
        case TTextStyle::Normal: break;
        case TTextStyle::Raised:
            if (!light_text_style_)
                draw(1, 1, text_shadow_color_);
            draw(-1, -1, text_highlight_color_);
            break;
        case TTextStyle::Recessed:
            draw(1, 1, text_highlight_color_);
            if (!light_text_style_)
                draw(-1, -1, text_shadow_color_);
            break;
        case TTextStyle::Shadow: draw(right ? 0 : text_shadow_depth_, text_shadow_depth_, text_shadow_color_); break;
    }
    // At the right edge the text makes room for its shadow, even in the styles that have none.
    draw(right ? -text_shadow_depth_ : 0, 0, font_color_);
}

void TWqCustomButton::enterEvent(QEnterEvent*) {
    update();
    Guarded([this] { OnMouseEnter(); });
}

void TWqCustomButton::leaveEvent(QEvent*) {
    update();
    Guarded([this] { OnMouseLeave(); });
}

void TWqCustomButton::mousePressEvent(QMouseEvent* event) {
    // Qt has moved the focus here before; the control that lost it may have taken it back.
    const bool refused = (focusPolicy() & Qt::ClickFocus) == Qt::ClickFocus && window()->focusWidget() != this;
    if (event->button() != Qt::LeftButton || refused)
        return;
    tracking_ = true;
    SetShowPressed(true);
}

void TWqCustomButton::keyPressEvent(QKeyEvent* event) {
    if (event->key() != Qt::Key_Escape || !std::exchange(tracking_, false))
        return QWidget::keyPressEvent(event);
    SetShowPressed(false);
    update();
}

void TWqCustomButton::mouseMoveEvent(QMouseEvent* event) {
    if (tracking_)
        SetShowPressed(rect().contains(event->pos()));
}

void TWqCustomButton::mouseReleaseEvent(QMouseEvent* event) {
    if (!tracking_ || event->button() != Qt::LeftButton)
        return;
    tracking_ = false;
    SetShowPressed(false);
    update();
    if (rect().contains(event->pos()))
        Guarded([this] { DoClick(); });
}

void TWqCustomButton::changeEvent(QEvent* event) {
    // A disabled widget never hears of the release.
    if (event->type() == QEvent::EnabledChange && !isEnabled()) {
        tracking_ = false;
        SetShowPressed(false);
    }
    QWidget::changeEvent(event);
}

}  // namespace kwv
