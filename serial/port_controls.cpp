#include "serial/port_controls.h"

#include <QPainter>

namespace kwv {

namespace {

constexpr int Side = 16;
constexpr QRgb Lights[] = {0xF02020, 0x20D030, 0x3070FF, 0xFFD810, 0xC040E0, 0xFFF080};  // by TLedKind

QImage DrawLed(TLedKind kind, bool is_on) {
    const QColor light(Lights[std::size_t(kind)]);
    const bool is_bulb = kind == TLedKind::Bulb;
    const QColor body = is_on ? light : is_bulb ? QColor(0xD8D8D8) : light.darker(320);
    const QRectF glass = is_bulb ? QRectF(2.5, 0.5, 11, 11) : QRectF(1.5, 1.5, 13, 13);

    QImage picture(Side, Side, QImage::Format_ARGB32_Premultiplied);
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::Antialiasing);
    if (is_bulb)
        painter.fillRect(QRectF(6, 10, 4, 6), QColor(0x707070));  // its socket
    QRadialGradient shine(glass.center() - QPointF(2, 2), glass.width() * 0.6);
    shine.setColorAt(0, is_on ? QColor(Qt::white) : body.lighter(170));
    shine.setColorAt(0.6, body);
    painter.setBrush(shine);
    painter.setPen(body.darker(200));
    painter.drawEllipse(glass);
    return picture;
}

}  // namespace

QImage LedPicture(QLatin1String name) {
    for (std::size_t kind = 0; kind < std::size(Lights); ++kind) {
        const auto [on, off] = LedPictures[kind];
        if (name == QLatin1String(on) || name == QLatin1String(off))
            return DrawLed(TLedKind(kind), name == QLatin1String(on));
    }
    return {};
}

}  // namespace kwv
