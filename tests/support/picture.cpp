#include "tests/support/picture.h"

namespace kwv {

namespace {

int ScaleOf(const QImage& picture) { return qRound(picture.devicePixelRatio()); }

bool IsOfOneColor(const QImage& picture, int x, int y) {
    const int scale = ScaleOf(picture);
    for (int i = 0; i < scale * scale; ++i)
        if (picture.pixel(x * scale + i % scale, y * scale + i / scale) != picture.pixel(x * scale, y * scale))
            return false;
    return true;
}

}  // namespace

ColorLetters SystemLetters() {
    // Where two system colours are equal, the later line gives the letter.
    ColorLetters letters;
    letters[ColorToRGB(clWindow)] = 'W';
    letters[ColorToRGB(clBtnHighlight)] = 'H';
    letters[ColorToRGB(clBtnShadow)] = 'S';
    letters[ColorToRGB(cl3DDkShadow)] = 'D';
    letters[ColorToRGB(cl3DLight)] = 'L';
    letters[ColorToRGB(clBtnFace)] = 'F';
    letters[clBlack] = 'K';
    return letters;
}

QImage PartOf(const QImage& picture, const TRect& rect) {
    const int scale = ScaleOf(picture);
    return picture.copy(rect.Left * scale, rect.Top * scale, rect.Width() * scale, rect.Height() * scale);
}

TColor PixelOf(const QImage& picture, int x, int y) {
    const QRgb pixel = picture.pixel(x * ScaleOf(picture), y * ScaleOf(picture));
    return Rgb(qRed(pixel), qGreen(pixel), qBlue(pixel));
}

std::string Letters(const QImage& picture, const ColorLetters& letters) {
    std::string rows;
    for (int y = 0; y < picture.height() / ScaleOf(picture); ++y) {
        rows += '\n';
        for (int x = 0; x < picture.width() / ScaleOf(picture); ++x) {
            const auto found = letters.find(PixelOf(picture, x, y));
            rows += !IsOfOneColor(picture, x, y) ? '!' : found == letters.end() ? '?' : found->second;
        }
    }
    return rows + '\n';
}

TRect DrawnPart(const QImage& picture) {
    QRegion drawn;
    for (int y = 0; y < picture.height() / ScaleOf(picture); ++y)
        for (int x = 0; x < picture.width() / ScaleOf(picture); ++x)
            if (PixelOf(picture, x, y) != clWhite || !IsOfOneColor(picture, x, y))
                drawn += QRect(x, y, 1, 1);
    return TRect::FromQt(drawn.boundingRect());
}

TFont BoxFont(int height) {
    TFont font;
    font.Name = QStringLiteral("Test Boxes");
    font.Height = -height;
    font.Color = clBlack;
    return font;
}

}  // namespace kwv
