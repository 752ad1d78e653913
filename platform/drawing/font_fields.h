// How a published font is stored: "Font.Height", "Font.Style.Bold".
#pragma once

#include "platform/drawing/font.h"
#include "platform/objects/class_info.h"

namespace kwv {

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
