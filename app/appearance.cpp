#include "app/appearance.h"

#include "platform/base/scope.h"
#include "platform/values/colors.h"

#include <QApplication>
#include <QPlainTextEdit>
#include <QProxyStyle>
#include <QStyleOption>

// Qt wants this call outside every namespace.
static void LoadPictures() { Q_INIT_RESOURCE(panel); }

namespace kwv {

namespace {

constexpr struct {
    QPalette::ColorRole Role;
    TColor Color, Disabled;
} Colors[] = {
    {QPalette::Window, clBtnFace, clBtnFace},
    {QPalette::WindowText, clBtnText, clGrayText},
    {QPalette::Base, clWindow, clBtnFace},
    {QPalette::AlternateBase, clBtnFace, clBtnFace},
    {QPalette::Text, clWindowText, clGrayText},
    {QPalette::PlaceholderText, clGrayText, clGrayText},
    {QPalette::Button, clBtnFace, clBtnFace},
    {QPalette::ButtonText, clBtnText, clGrayText},
    {QPalette::Light, clBtnHighlight, clBtnHighlight},
    {QPalette::Midlight, cl3DLight, cl3DLight},
    {QPalette::Mid, clBtnShadow, clBtnShadow},
    {QPalette::Dark, clBtnShadow, clBtnShadow},
    {QPalette::Shadow, cl3DDkShadow, cl3DDkShadow},
    {QPalette::BrightText, clBtnHighlight, clBtnHighlight},
    {QPalette::Highlight, clHighlight, clBtnShadow},
    {QPalette::HighlightedText, clHighlightText, clHighlightText},
    {QPalette::Link, clHotLight, clGrayText},
    {QPalette::ToolTipBase, clInfoBk, clInfoBk},
    {QPalette::ToolTipText, clInfoText, clInfoText},
};

class PanelStyle : public QProxyStyle {
public:
    PanelStyle() : QProxyStyle(u"Fusion"_s) {}

    // Lists drop down below their box instead of lying over it, and the wheel doesn't turn them unnoticed; message
    // boxes have plain buttons.
    int styleHint(StyleHint hint, const QStyleOption* option, const QWidget* widget,
                  QStyleHintReturn* answer) const override {
        if (hint == SH_ComboBox_Popup || hint == SH_ComboBox_AllowWheelScrolling ||
            hint == SH_DialogButtonBox_ButtonsHaveIcons)
            return 0;
        return QProxyStyle::styleHint(hint, option, widget, answer);
    }

    // A group box is a heading in line with the controls below it, without a frame.
    QRect subControlRect(ComplexControl control, const QStyleOptionComplex* option, SubControl part,
                         const QWidget* widget) const override {
        QRect rect = QProxyStyle::subControlRect(control, option, part, widget);
        if (control == CC_GroupBox && part == SC_GroupBoxLabel)
            rect.moveLeft(QProxyStyle::subControlRect(control, option, SC_GroupBoxContents, widget).left() +
                          GroupIndent);
        return rect;
    }
    void drawPrimitive(PrimitiveElement element, const QStyleOption* option, QPainter* painter,
                       const QWidget* widget) const override {
        if (element == PE_Frame && qobject_cast<const QPlainTextEdit*>(widget))
            DrawFrame(*painter, option->rect, option->palette.color(QPalette::Mid));
        else if (element != PE_FrameGroupBox)
            QProxyStyle::drawPrimitive(element, option, painter, widget);
    }

private:
    // On a screen at 150 % the text inside would cover the lines of a pen.
    static void DrawFrame(QPainter& painter, const QRect& rect, const QColor& color) {
        painter.fillRect(rect.left(), rect.top(), rect.width(), 1, color);
        painter.fillRect(rect.left(), rect.bottom(), rect.width(), 1, color);
        painter.fillRect(rect.left(), rect.top(), 1, rect.height(), color);
        painter.fillRect(rect.right(), rect.top(), 1, rect.height(), color);
    }
};

QPalette FixedPalette() {
    QPalette palette;
    for (const auto& [role, color, disabled] : Colors) {
        palette.setColor(role, ToQt(color));
        palette.setColor(QPalette::Disabled, role, ToQt(disabled));
    }
    return palette;
}

QFont FixedFont() {
    QFont font;
    font.setFamilies({u"Noto Sans CJK SC"_s, u"Microsoft YaHei"_s});
    font.setPixelSize(13);
    return font;
}

}  // namespace

Appearance::Appearance() {
    LoadPictures();
    QApplication::setStyle(new PanelStyle);
    SetFontAndColors();
    QApplication::setWindowIcon(QIcon(u":/panel/window.png"_s));
    qApp->installEventFilter(this);
}

void Appearance::SetFontAndColors() {
    const InScope setting(is_setting_, true);
    QApplication::setPalette(FixedPalette());
    QApplication::setFont(FixedFont());
}

bool Appearance::eventFilter(QObject* watched, QEvent* event) {
    // A font for one kind of control is told to these controls only.
    const bool is_another_font = event->type() == QEvent::ApplicationFontChange && watched->isWidgetType() &&
                                 QApplication::font(static_cast<QWidget*>(watched)) != FixedFont();
    const bool are_other_colors = event->type() == QEvent::ApplicationPaletteChange && watched == qApp;
    if (!is_setting_ && (is_another_font || are_other_colors))
        SetFontAndColors();
    return false;
}

}  // namespace kwv
