#include "tests/support/picture.h"

namespace kwv {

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

TColor PixelOf(const QImage& picture, int x, int y) {
    const QRgb pixel = picture.pixel(x, y);
    return Rgb(qRed(pixel), qGreen(pixel), qBlue(pixel));
}

std::string Letters(const QImage& picture, const ColorLetters& letters) {
    std::string rows;
    for (int y = 0; y < picture.height(); ++y) {
        rows += '\n';
        for (int x = 0; x < picture.width(); ++x) {
            const auto found = letters.find(PixelOf(picture, x, y));
            rows += found == letters.end() ? '?' : found->second;
        }
    }
    return rows + '\n';
}

TRect DrawnPart(const QImage& picture) {
    QRegion drawn;
    for (int y = 0; y < picture.height(); ++y)
        for (int x = 0; x < picture.width(); ++x)
            if (PixelOf(picture, x, y) != clWhite)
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
