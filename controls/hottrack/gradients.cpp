#include "controls/hottrack/gradients.h"

#include "controls/hottrack/fill.h"

#include <QImage>
#include <cmath>
#include <vector>

namespace kwv::hottrack {

namespace {

using Colors = std::vector<TColor>;

constexpr int LinearBands = 255;
constexpr int BoxBands = 256;

int LeastSteps(int band_step, int most_bands) {
    return std::max(band_step <= 8 ? band_step : most_bands / band_step + 1, 1);
}

// A colour for each step of the way. The channels run in fixed point with 16 bits behind the point.
Colors Run(TColor start, TColor end, int count, int least_steps) {
    const int gaps = std::max(count - 1, 1);
    const auto at = [gaps](int from, int to, int step) {
        return (from * 65536 + (to - from) * 65536 / gaps * step) >> 16;
    };
    Colors colors;
    int band = 0;
    for (int i = 0; i < count; ++i) {
        const bool arrived = i > 0 && i == count - 1;  // the rounded steps may stop just short of the end colour
        const TColor color = arrived ? end
                                     : Rgb(at(RedOf(start), RedOf(end), i), at(GreenOf(start), GreenOf(end), i),
                                           at(BlueOf(start), BlueOf(end), i));
        if (i - band >= least_steps && color != colors[band])
            band = i;
        colors.push_back(band == i ? color : colors[band]);
    }
    return colors;
}

// From both outer lines to the middle.
Colors RunToMiddle(TColor start, TColor end, int count, int least_steps) {
    Colors colors = Run(end, start, count / 2, least_steps);
    const Colors second_half = Run(start, end, count - count / 2, least_steps);
    colors.insert(colors.end(), second_half.begin(), second_half.end());
    return colors;
}

void FillRowsUpwards(QPainter& painter, const TRect& rect, const Colors& colors) {
    int bottom = rect.Bottom;
    for (const TColor color : colors) {
        Fill(painter, {rect.Left, bottom - 1, rect.Right, bottom}, color);
        --bottom;
    }
}

void FillColumnsToLeft(QPainter& painter, const TRect& rect, const Colors& colors) {
    int right = rect.Right;
    for (const TColor color : colors) {
        Fill(painter, {right - 1, rect.Top, right, rect.Bottom}, color);
        --right;
    }
}

void FillDiagonal(QPainter& painter, const TRect& rect, bool upwards, TColor start, TColor end, int least_steps) {
    const int count = int(std::hypot(rect.Width(), rect.Height())) + 1;
    const Colors colors = Run(start, end, count, least_steps);
    const int farthest = std::max(rect.Width() + rect.Height() - 2, 1);
    QImage picture(rect.Width(), rect.Height(), QImage::Format_RGB32);
    for (int y = 0; y < rect.Height(); ++y) {
        const int from_start = upwards ? rect.Height() - 1 - y : y;
        for (int x = 0; x < rect.Width(); ++x)
            picture.setPixelColor(x, y, ToQt(colors[(x + from_start) * (count - 1) / farthest]));
    }
    painter.drawImage(rect.TopLeft().ToQt(), picture);
}

// Boxes in one another, the outermost first. The insets keep the start colour away from being a single point.
void FillBox(QPainter& painter, const TRect& rect, int inset_x, int inset_y, TColor start, TColor end,
             int least_steps) {
    if (start == end || rect.Width() < 5 || rect.Height() < 5) {
        Fill(painter, rect, end);
        return;
    }
    const int reach_x = (rect.Width() - 1) / 2 - inset_x;
    const int reach_y = (rect.Height() - 1) / 2 - inset_y;
    const int steps = std::max(reach_x, reach_y);
    const Colors colors = Run(start, end, steps + 1, least_steps);
    for (int i = 0; i <= steps; ++i)
        Fill(painter, rect.Inflated(-reach_x * i / steps, -reach_y * i / steps), colors[steps - i]);
}

}  // namespace

void DrawGradient(QPainter& painter, const TRect& rect, Gradient gradient, TColor start, TColor end, int band_step) {
    if (rect.IsEmpty())
        return;
    const TColor from = ColorToRGB(start);
    const TColor to = ColorToRGB(end);
    const int width = rect.Width();
    const int height = rect.Height();
    const int linear = LeastSteps(band_step, LinearBands);
    const int box = LeastSteps(band_step, BoxBands);
    switch (gradient) {
        case Gradient::DownRight: return FillDiagonal(painter, rect, false, from, to, linear);
        case Gradient::UpRight: return FillDiagonal(painter, rect, true, from, to, linear);
        case Gradient::Up: return FillRowsUpwards(painter, rect, Run(from, to, height, linear));
        case Gradient::FromMiddleRow: return FillRowsUpwards(painter, rect, RunToMiddle(from, to, height, linear));
        case Gradient::ToLeft: return FillColumnsToLeft(painter, rect, Run(from, to, width, linear));
        case Gradient::FromMiddleColumn: return FillColumnsToLeft(painter, rect, RunToMiddle(from, to, width, linear));
        case Gradient::WideBox: return FillBox(painter, rect, width / 4, 0, from, to, box);
        case Gradient::HighBox: return FillBox(painter, rect, 0, height / 4, from, to, box);
        case Gradient::Box: return FillBox(painter, rect, 0, 0, from, to, box);
        case Gradient::LargeBox: return FillBox(painter, rect, width / 4, height / 4, from, to, box);
    }
}

void FillGradientInFrame(QPainter& painter, const TRect& rect, Gradient gradient, TColor start, TColor end) {
    painter.save();
    painter.setClipRegion(QRegion(rect.ToQt()) - QRegion(rect.Inflated(-2, -2).ToQt()), Qt::IntersectClip);
    DrawGradient(painter, rect, gradient, start, end);
    painter.restore();
}

}  // namespace kwv::hottrack
