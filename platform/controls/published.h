// The properties that nearly every control publishes, for the tables of their classes.
#pragma once

#include "platform/objects/class_info.h"
#include "platform/windows/action.h"

namespace kwv {

template <class T>
Describe<T> DescribeControl(const char* name, const ClassInfo& parent) {
    return Describe<T>(name, parent)
        .Property("Align", &T::Align, &T::SetAlign, Align::None)
        .Property("Anchors", &T::Anchors, &T::SetAnchors, Anchors(Anchor::Left | Anchor::Top))
        .Property("Caption", &T::Caption, &T::SetCaption, QString())
        .Stored(&T::template IsOwnValue<&ActionValues::Caption>)
        .Color("Color", &T::Color, &T::SetColor)
        .Property("Enabled", &T::Enabled, &T::SetEnabled, true)
        .Stored(&T::template IsOwnValue<&ActionValues::Enabled>)
        .Property("Font", &T::Font, &T::SetFont)
        .Field("Hint", &T::Hint, QString())
        .Stored(&T::template IsOwnValue<&ActionValues::Hint>)
        // Always stored, because reading a colour or a font ends them.
        .Property("ParentColor", &T::ParentColor, &T::SetParentColor)
        .Property("ParentFont", &T::ParentFont, &T::SetParentFont)
        .Property("ShowHint", &T::ShowHint, &T::SetShowHint, false)
        .Property("Visible", &T::Visible, &T::SetVisible, true)
        .Stored(&T::template IsOwnValue<&ActionValues::Visible>)
        .Event("OnClick", &T::OnClick);
}

}  // namespace kwv
