#include "tools/gallery/sample_values.h"

#include "library/editors/set/pictures/image_edit.h"
#include "library/editors/set/texts/image_combo_box.h"
#include "library/editors/view/edit_utilities.h"
#include "platform/drawing/bitmap.h"

#include <QPainter>

#include <cmath>

namespace kwv {

Variant Trace(int width, int height, double periods) {
    QImage screen(width, height, QImage::Format_RGB32);
    screen.fill(0x102830);
    QPainter painter(&screen);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(QPen(QColor(0x60E8A0), height / 25.0));
    QPolygonF wave;
    for (int x = 0; x <= width; ++x)
        wave << QPointF(x, height * (0.5 - 0.35 * std::sin(2 * M_PI * periods * x / width)));
    painter.drawPolyline(wave);
    painter.end();

    TPicture picture;
    picture.Assign(TBitmap(screen));
    return PictureToValue(picture);
}

void AddLamps(TqvImageComboBoxProperties& properties) {
    constexpr std::pair<const char*, TColor> Lamps[] = {
        {"Running", 0x40B040}, {"Waiting for a trigger", 0x20C0F0}, {"Overloaded", 0x3030D0}, {"Off", clSilver}};
    auto* const images = Create<TCustomImageList>(GetOwnerComponent(&properties));
    properties.SetImages(images);
    for (const auto& [name, color] : Lamps) {
        TBitmap lamp(16, 16);
        lamp.Canvas().Pen.Color = clGray;
        lamp.Canvas().Brush.Color = color;
        lamp.Canvas().Ellipse({2, 2, 14, 14});
        images->AddMasked(lamp, clWhite);

        TqvImageComboBoxItem& item = properties.Items().Add();
        item.SetValue(item.Index());
        item.SetDescription(QString::fromLatin1(name));
    }
    properties.SetDefaultDescription(u"Unknown"_s);
    properties.Alignment().SetVert(TqvEditVertAlignment::Center);
}

}  // namespace kwv
