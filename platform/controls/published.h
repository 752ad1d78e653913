// The properties that nearly every control publishes, for the tables of their classes.
#pragma once

#include "platform/objects/class_info.h"
#include "platform/windows/control.h"

template <class T>
Describe<T> DescribeControl(const char* name, const ClassInfo& parent) {
    return Describe<T>(name, parent)
        .Property("Align", &T::Align, &T::SetAlign, Align::None)
        .Property("Anchors", &T::Anchors, &T::SetAnchors, Anchors(Anchor::Left | Anchor::Top))
        .Property("Caption", &T::Caption, &T::SetCaption, QString())
        .Color("Color", &T::Color, &T::SetColor)
        .Property("Enabled", &T::Enabled, &T::SetEnabled, true)
        .Property("Font", &T::Font, &T::SetFont)
        .Field("Hint", &T::Hint, QString())
        // Always stored, because reading a colour or a font ends them.
        .Property("ParentColor", &T::ParentColor, &T::SetParentColor)
        .Property("ParentFont", &T::ParentFont, &T::SetParentFont)
        .Property("ShowHint", &T::ShowHint, &T::SetShowHint, false)
        .Property("Visible", &T::Visible, &T::SetVisible, true)
        .Event("OnClick", &T::OnClick);
}
