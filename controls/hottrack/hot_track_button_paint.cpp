// How the button looks: the flat look that lights up, and the classic one.
#include "controls/hottrack/borders.h"
#include "controls/hottrack/color_arithmetic.h"
#include "controls/hottrack/fill.h"
#include "controls/hottrack/gradients.h"
#include "controls/hottrack/hot_track_button.h"

namespace kwv {

using namespace hottrack;

namespace {

TColor ParentColor(const QWidget& button) {
    const QWidget* parent = button.parentWidget();
    if (!parent)
        return clBtnFace;
    const QColor color = parent->palette().color(parent->backgroundRole());
    return Rgb(color.red(), color.green(), color.blue());
}

// A one-pixel frame that stops short of its corners.
void DrawRoundedFrame(QPainter& painter, const TRect& rect, int gap, TColor upper_left, TColor lower_right) {
    Fill(painter, {rect.Left, rect.Top + gap, rect.Left + 1, rect.Bottom - gap}, upper_left);
    Fill(painter, {rect.Left + gap, rect.Top, rect.Right - gap, rect.Top + 1}, upper_left);
    Fill(painter, {rect.Right - 1, rect.Top + gap, rect.Right, rect.Bottom - gap}, lower_right);
    Fill(painter, {rect.Left + gap, rect.Bottom - 1, rect.Right - gap, rect.Bottom}, lower_right);
}

// Sinks the button into its parent: a shadow above, a light below, and one pixel in each corner to round them.
void DrawOuterFrame(QPainter& painter, const TRect& rect, TColor upper_left, TColor lower_right) {
    DrawRoundedFrame(painter, rect, 2, upper_left, lower_right);
    FillPixel(painter, rect.Left + 1, rect.Top + 1, upper_left);
    FillPixel(painter, rect.Right - 2, rect.Top + 1, upper_left);
    FillPixel(painter, rect.Left + 1, rect.Bottom - 2, upper_left);
    FillPixel(painter, rect.Right - 2, rect.Bottom - 2, lower_right);
}

// A checkerboard of the face and silver, or of silver and grey.
QBrush DownPattern(TColor color) {
    const QColor other = ToQt(ColorToRGB(color) == clSilver ? clGray : clSilver);
    QImage pattern(2, 2, QImage::Format_RGB32);
    pattern.fill(ToQt(color));
    pattern.setPixelColor(0, 0, other);
    pattern.setPixelColor(1, 1, other);
    return QBrush(pattern);
}

}  // namespace

void TWqButton::paintEvent(QPaintEvent*) {
    QPainter painter(this);
    const TRect client = TRect::FromQt(rect());
    const TRect face = HotTrack() ? PaintHotTrack(painter, client) : PaintClassic(painter, client);
    if (down_ && show_down_pattern_)
        painter.fillRect(face.ToQt(), DownPattern(Color()));
    DrawCaption(painter, ContentRect(), alignment_);

    if (!show_focus_rect_ || !hasFocus() || !ShowKeyboardCues())
        return;
    const int inset = HotTrack() ? 3 : 4;
    const int shift = group_index_ != 0 && IsLowered() ? 1 : 0;
    DrawDottedFocusRect(painter, client.Inflated(-inset, -inset).MovedBy(shift, shift));
}

TRect TWqButton::ContentRect() const {
    const int shift = !HotTrack() && IsLowered() ? 1 : 0;
    return TRect::FromQt(rect()).Inflated(-5, -5).MovedBy(shift, shift);
}

TRect TWqButton::PaintHotTrack(QPainter& painter, const TRect& client) const {
    const TColor parent = ParentColor(*this);
    const TRect inner = client.Inflated(-1, -1);
    const TRect face = inner.Inflated(-1, -1);
    if (!isEnabled()) {
        const TColor frame = Color() == clBtnFace ? LightenColor(clBtnShadow, 30) : DarkenColor(Color(), 80);
        DrawOuterFrame(painter, client, parent, parent);
        DrawRoundedFrame(painter, inner, 1, frame, frame);
        Fill(painter, face, Color());
        return face;
    }
    DrawOuterFrame(painter, client, DarkenColor(parent, 20), LightenColor(parent, 20));
    DrawRoundedFrame(painter, inner, 1, frame_color_, frame_color_);
    if (IsLowered())
        Fill(painter, face, DarkenColor(Color(), 10));
    else
        PaintHotTrackFace(painter, face);
    return face;
}

void TWqButton::PaintHotTrackFace(QPainter& painter, const TRect& face) const {
    const TRect upper{face.Left, face.Top, face.Right, face.Bottom - 2};
    DrawGradient(painter, upper, Gradient::Up, DarkenColor(Color(), 10), LightenColor(Color(), 30));
    Fill(painter, {face.Left, face.Bottom - 2, face.Right, face.Bottom - 1}, DarkenColor(Color(), 20));
    Fill(painter, {face.Left, face.Bottom - 1, face.Right, face.Bottom}, DarkenColor(Color(), 30));

    if (IsHot() && HotTrackColorType() == TWqHotTrackColorType::Actual) {
        FillGradientInFrame(painter, face, Gradient::Up, HotTrackColor(), MixColors(clWhite, HotTrackColor(), 190));
    } else if (IsHot()) {
        const TColor complement = ComplementColor(HotTrackColor(), 180);
        FillGradientInFrame(painter, face, Gradient::Up, DarkenColor(complement, 30), complement);
    } else if (group_index_ == 0 && IsActiveDefault()) {
        const TColor back = LightenColor(Color(), 30);
        const TColor ring =
            AreColorsTooClose(HighlightColor(), clBtnFace) ? DarkenColor(HighlightColor(), 30) : HighlightColor();
        FillGradientInFrame(painter, face, Gradient::Up, MixColors(ring, back, 160), MixColors(ring, back, 60));
    }
}

TRect TWqButton::PaintClassic(QPainter& painter, const TRect& client) const {
    TRect frame = client;
    const bool grouped = group_index_ != 0;
    if (!grouped && ((IsActiveDefault() && !ShowPressed()) || clicking_))
        frame = DrawFrameSides(painter, client, clWindowFrame, clWindowFrame);

    Border border = Border::RaisedButton;
    if (IsLowered())
        border = grouped ? Border::Lowered : Border::LoweredButton;
    const TRect face = Color() == clBtnFace ? DrawStyledBorder(painter, frame, border)
                                            : DrawColorStyledBorder(painter, frame, border, Color());
    Fill(painter, face, Color());
    return face;
}

}  // namespace kwv
