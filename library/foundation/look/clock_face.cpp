// The face of a clock with its three hands.
#include "library/base/geometry.h"
#include "library/foundation/look/painter.h"

#include <QTime>
#include <cmath>
#include <numbers>

namespace kwv {

namespace {

constexpr double Turn = 2 * std::numbers::pi;

struct Face {
    TPoint Center;
    double Width, Height;  // half of it, to where the hours stand

    // Zero is at three o'clock, and a turn goes with the clock.
    TPoint At(double turns, double reach) const {
        return {int(std::lround(Center.X + reach * Width * std::cos(turns * Turn))),
                int(std::lround(Center.Y + reach * Height * std::sin(turns * Turn)))};
    }
    TPoint Beside(double turns, double pixels) const {
        return {int(std::lround(Center.X + pixels * std::cos(turns * Turn))),
                int(std::lround(Center.Y + pixels * std::sin(turns * Turn)))};
    }
};

void DrawHour(TCanvas& canvas, TPoint at) {
    const TRect dot = RectFromBounds(at.X - 1, at.Y - 1, 3, 3);
    canvas.FillRect(dot, clTeal);
    canvas.FillRect({dot.Left, dot.Top, dot.Right - 1, dot.Top + 1}, clAqua);
    canvas.FillRect({dot.Left, dot.Top, dot.Left + 1, dot.Bottom - 1}, clAqua);
    canvas.FillRect({dot.Left + 1, dot.Bottom - 1, dot.Right, dot.Bottom}, clBtnText);
    canvas.FillRect({dot.Right - 1, dot.Top + 1, dot.Right, dot.Bottom}, clBtnText);
}

struct Hand {
    double Length, Tail, Width;
};
constexpr Hand HourHand = {0.75, 0.15, 9}, MinuteHand = {0.85, 0.2, 7};

void DrawHand(TCanvas& canvas, const Face& face, Hand hand, double turns) {
    canvas.Polygon(std::array{face.At(turns, hand.Length), face.Beside(turns + 0.25, hand.Width / 2),
                              face.At(turns + 0.5, hand.Tail), face.Beside(turns + 0.75, hand.Width / 2)});
}

}  // namespace

void TqvCustomLookAndFeelPainter::DrawClockFace(TCanvas& canvas, const TRect& rect, QTime time, TColor color) const {
    const Face face{RectCenterPoint(rect), rect.Width() / 2.0 - 2, rect.Height() / 2.0 - 2};
    const SavedState restore(canvas);
    canvas.FillRect(rect, color);
    for (int hour = 0; hour < 12; ++hour)
        DrawHour(canvas, face.At(hour / 12.0, 1));

    canvas.Pen = {.Color = clTeal};
    canvas.Brush = {};
    canvas.Brush.Color = clTeal;
    const int seconds = time.minute() * 60 + time.second();
    DrawHand(canvas, face, HourHand, (time.hour() % 12 * 3600 + seconds) / 43200.0 - 0.25);
    DrawHand(canvas, face, MinuteHand, seconds / 3600.0 - 0.25);
    canvas.Pen.Color = clRed;
    const TPoint end = face.At(time.second() / 60.0 - 0.25, 0.9);
    canvas.Line(face.Center.X, face.Center.Y, end.X, end.Y);
}

}  // namespace kwv
