// A font as controls, styles and canvases carry it: a plain value.
#pragma once

#include "platform/base/fields_of.h"
#include "platform/values/colors.h"

#include <QFont>
#include <QFontMetrics>
#include <QString>

namespace kwv {

struct TFontStyle {
    bool Bold = false;
    bool Italic = false;
    bool Underline = false;
    bool StrikeOut = false;
    bool operator==(const TFontStyle&) const = default;
};

struct TFont {
    QString Name = DefaultName();
    int Height = -12;  // pixels; negative: of the letters alone, positive: with the space above them
    TFontStyle Style;
    int Charset = 1;  // 1 is the system's own
    TColor Color = clWindowText;
    int Angle = 0;  // tenths of a degree, counter-clockwise

    // The family of the application's font.
    static QString DefaultName();

    int Size() const;  // in points, at 96 dots an inch; its sign is that of −Height
    void SetSize(int points);
    bool operator==(const TFont&) const = default;
};

// The Qt font with full hinting, so that measured and drawn widths agree. Both are kept once made.
const QFont& ToQt(const TFont& font);
const QFontMetrics& MetricsOf(const TFont& font);
// The same for one text, of which Qt shapes the letters only if they need it. That takes it half the time.
const QFont& ToQt(const TFont& font, QStringView text);
const QFontMetrics& MetricsOf(const TFont& font, QStringView text);
int FontHeight(const TFont& font);  // the height of a line, whatever its letters

// How a published font is stored: "Font.Height", "Font.Style.Bold".
template <>
struct FieldsOf<TFontStyle> {
    static constexpr std::tuple Fields{
        FieldOf{"Bold", &TFontStyle::Bold},
        FieldOf{"Italic", &TFontStyle::Italic},
        FieldOf{"Underline", &TFontStyle::Underline},
        FieldOf{"StrikeOut", &TFontStyle::StrikeOut},
    };
};

template <>
struct FieldsOf<TFont> {
    static constexpr std::tuple Fields{
        FieldOf{"Charset", &TFont::Charset}, FieldOf{"Color", &TFont::Color}, FieldOf{"Height", &TFont::Height},
        FieldOf{"Name", &TFont::Name},       FieldOf{"Style", &TFont::Style}, FieldOf{"Angle", &TFont::Angle},
    };
};

}  // namespace kwv
