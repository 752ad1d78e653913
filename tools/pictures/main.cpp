// Draws the pictures of the panel and writes them into the folder named on the command line:
//   cmake --build build/release --target pictures && build/release/bin/pictures app/resources
// Each is written twice, the second time with "@2x" in its name for screens at 200 percent.
#include <QGuiApplication>
#include <QImage>
#include <QPainter>
#include <QPainterPath>

#include <cmath>
#include <cstdio>
#include <numbers>

using namespace Qt::StringLiterals;

namespace {

const QColor Ink(0x3C, 0x4A, 0x5A);
const QColor Accent(0x00, 0x78, 0xD7);
const QColor Paper(0xFF, 0xFF, 0xFF);
const QColor Grid(0xE9, 0xEE, 0xF3);
const QColor Axis(0xA9, 0xB6, 0xC3);
const QColor Frame(0xCB, 0xD3, 0xDB);

using Drawing = void (*)(QPainter& painter);

struct Picture {
    const char* Name;
    std::string_view Format;
    QSize Size;
    Drawing Draw;
};

// --- Waveforms: a sheet of graph paper, the zero line, and the signal with its area filled lightly.

constexpr QSize SheetSize(282, 141);
constexpr double Division = 25, SheetLeft = 16, SheetRight = 266, SheetTop = 20.5, SheetMiddle = 70.5,
                 SheetBottom = 120.5;

void DrawSheet(QPainter& painter, double zero_line) {
    const QRectF sheet(QPointF(), SheetSize);
    painter.fillRect(sheet, Paper);
    painter.setPen(QPen(Grid, 1));
    for (double x = SheetLeft; x <= SheetRight; x += Division)
        painter.drawLine(QPointF(x + 0.5, 0), QPointF(x + 0.5, sheet.bottom()));
    for (double y = SheetTop; y <= SheetBottom; y += Division)
        painter.drawLine(QPointF(0, y), QPointF(sheet.right(), y));
    painter.setPen(QPen(Axis, 1));
    painter.drawLine(QPointF(0, zero_line), QPointF(sheet.right(), zero_line));
    painter.setPen(QPen(Frame, 1));
    painter.drawRect(sheet.adjusted(0.5, 0.5, -0.5, -0.5));
}

void DrawSignal(QPainter& painter, const QPolygonF& signal, double zero_line) {
    QPolygonF area = signal;
    area << QPointF(signal.last().x(), zero_line) << QPointF(signal.first().x(), zero_line);
    QColor tint = Accent;
    tint.setAlpha(26);
    painter.setPen(Qt::NoPen);
    painter.setBrush(tint);
    painter.drawPolygon(area);

    painter.setBrush(Qt::NoBrush);
    painter.setPen(QPen(Accent, 2.5, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    painter.drawPolyline(signal);
}

// Pulses that rise at the given places.
void DrawPulses(QPainter& painter, std::initializer_list<double> rises, double width) {
    QPolygonF signal{{SheetLeft, SheetBottom}};
    for (const double x : rises)
        signal << QPointF(x, SheetBottom) << QPointF(x, SheetTop) << QPointF(x + width, SheetTop)
               << QPointF(x + width, SheetBottom);
    signal << QPointF(SheetRight, SheetBottom);
    DrawSheet(painter, SheetBottom);
    DrawSignal(painter, signal, SheetBottom);
}

void DrawDc(QPainter& painter) {
    constexpr double Level = SheetTop + Division;
    DrawSheet(painter, SheetBottom);
    DrawSignal(painter, {{SheetLeft, Level}, {SheetRight, Level}}, SheetBottom);
}

void DrawAc(QPainter& painter) {
    constexpr double Period = (SheetRight - SheetLeft) / 2;
    QPolygonF signal;
    for (double x = SheetLeft; x <= SheetRight; ++x) {
        const double phase = (x - SheetLeft) / Period * 2 * std::numbers::pi;
        signal << QPointF(x, SheetMiddle - 2 * Division * std::sin(phase));
    }
    DrawSheet(painter, SheetMiddle);
    DrawSignal(painter, signal, SheetMiddle);
}

void DrawPulse(QPainter& painter) { DrawPulses(painter, {41, 103.5, 166, 228.5}, 18); }

void DrawBurst(QPainter& painter) { DrawPulses(painter, {33, 50, 67, 84, 158, 175, 192, 209}, 8); }

// --- Toolbar and window: 32 units wide, strokes of two units, blue where the current flows.

constexpr QSize IconSize(32, 32);

QPen Stroke(const QColor& color, double width = 2) {
    return QPen(color, width, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin);
}

void DrawWave(QPainter& painter, const QRectF& box, const QPen& pen) {
    QPainterPath wave(QPointF(box.left(), box.center().y()));
    const double quarter = box.width() / 4;
    const double swing = box.height() * 0.9;
    wave.cubicTo(box.left() + quarter * 0.7, box.center().y() - swing, box.center().x() - quarter * 0.7,
                 box.center().y() - swing, box.center().x(), box.center().y());
    wave.cubicTo(box.center().x() + quarter * 0.7, box.center().y() + swing, box.right() - quarter * 0.7,
                 box.center().y() + swing, box.right(), box.center().y());
    painter.setPen(pen);
    painter.setBrush(Qt::NoBrush);
    painter.drawPath(wave);
}

// The instrument under a magnifying glass.
void DrawInspect(QPainter& painter) {
    painter.setPen(Stroke(Ink));
    painter.setBrush(Paper);
    painter.drawRoundedRect(QRectF(3, 5, 26, 19), 3, 3);
    DrawWave(painter, QRectF(7, 9.5, 9, 7), Stroke(Accent));

    painter.setPen(Stroke(Ink));
    painter.setBrush(Paper);
    painter.drawEllipse(QPointF(21, 20), 6, 6);
    painter.setPen(Stroke(Ink, 3));
    painter.drawLine(QPointF(25.8, 24.8), QPointF(29, 28));
}

// Plug and socket on a line from lower left to upper right, with a gap between them.
void DrawPlug(QPainter& painter, double gap, const QColor& color) {
    painter.translate(16, 16);
    painter.rotate(-45);
    painter.setPen(Stroke(color));
    for (const double y : {-3.0, 3.0})
        painter.drawLine(QPointF(-gap / 2, y), QPointF(-gap / 2 + 4, y));
    painter.setPen(Stroke(Ink));
    painter.drawLine(QPointF(-18, 0), QPointF(-gap / 2 - 8, 0));
    painter.drawLine(QPointF(18, 0), QPointF(gap / 2 + 8, 0));
    painter.setBrush(color);
    painter.setPen(Stroke(color));
    QPainterPath half;
    half.moveTo(-gap / 2 - 1, -6);
    half.lineTo(-gap / 2 - 1, 6);
    half.lineTo(-gap / 2 - 3, 6);
    half.arcTo(QRectF(-gap / 2 - 9, -6, 12, 12), 270, -180);
    half.closeSubpath();
    painter.drawPath(half);
    painter.rotate(180);
    painter.drawPath(half);
}

void DrawConnect(QPainter& painter) { DrawPlug(painter, 2, Accent); }

void DrawDisconnect(QPainter& painter) { DrawPlug(painter, 9, Ink); }

void DrawWindowIcon(QPainter& painter) {
    painter.setPen(Qt::NoPen);
    painter.setBrush(Accent);
    painter.drawRoundedRect(QRectF(1, 1, 30, 30), 6, 6);
    DrawWave(painter, QRectF(6.5, 9, 19, 14), Stroke(Paper, 3.2));
}

}  // namespace

int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QGuiApplication application(argc, argv);
    if (argc != 2) {
        std::fprintf(stderr, "usage: pictures FOLDER\n");
        return 2;
    }
    constexpr Picture Pictures[] = {
        {"dc", "jpg", SheetSize, DrawDc},
        {"ac", "jpg", SheetSize, DrawAc},
        {"pulse", "jpg", SheetSize, DrawPulse},
        {"burst", "jpg", SheetSize, DrawBurst},
        {"inspect", "png", IconSize, DrawInspect},
        {"connect", "png", IconSize, DrawConnect},
        {"disconnect", "png", IconSize, DrawDisconnect},
        {"window", "png", IconSize, DrawWindowIcon},
    };
    for (const Picture& picture : Pictures) {
        for (const int scale : {1, 2}) {
            QImage image(picture.Size * scale, QImage::Format_ARGB32_Premultiplied);
            image.fill(Qt::transparent);
            QPainter painter(&image);
            painter.setRenderHint(QPainter::Antialiasing);
            painter.scale(scale, scale);
            picture.Draw(painter);
            painter.end();
            const QString file = u"%1/%2%3.%4"_s.arg(QString::fromLocal8Bit(argv[1]), QLatin1String(picture.Name),
                                                     scale == 2 ? u"@2x"_s : QString(), QLatin1String(picture.Format));
            if (!image.save(file, nullptr, picture.Format == "jpg" ? 95 : -1)) {
                std::fprintf(stderr, "can't write %s\n", qPrintable(file));
                return 1;
            }
        }
    }
    return 0;
}
