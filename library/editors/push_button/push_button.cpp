// The settings of a push button, and what it takes from its action.
#include "library/editors/push_button/push_button.h"

#include "platform/drawing/text.h"
#include "platform/objects/class_info.h"
#include "platform/values/rounding.h"
#include "platform/windows/action.h"

namespace kwv {

const ClassInfo& TqvButton::Info() {
    using T = TqvButton;
    static const ClassInfo info =
        Describe<T>("TqvButton", TButton::Info())
            .Object("Colors", &T::Colors)
            .Reference("DropDownMenu", &T::DropDownMenu, &T::SetDropDownMenu)
            .Object("Glyph", &T::Glyph)
            .Property("Kind", &T::Kind, &T::SetKind, TqvButtonKind::Standard)
            .Property("Layout", &T::Layout, &T::SetLayout, TButtonLayout::GlyphLeft)
            .Object("LookAndFeel", &T::LookAndFeel)
            .Property("Margin", &T::Margin, &T::SetMargin, -1)
            .Property("NumGlyphs", &T::NumGlyphs, &T::SetNumGlyphs, 1)
            .Property("PaintStyle", &T::PaintStyle, &T::SetPaintStyle, TqvButtonPaintStyle::Default)
            .Field("PopupAlignment", &T::PopupAlignment, kwv::PopupAlignment::Left)
            .Property("Spacing", &T::Spacing, &T::SetSpacing, 4)
            .Object("SpeedButtonOptions", &T::SpeedButtonOptions)
            .Field("UseSystemPaint", &T::UseSystemPaint, false)
            // The options store these four.
            .Property("AllowAllUp", &T::AllowAllUp, &T::SetAllowAllUp, false)
            .Stored(&T::IsNeverStored)
            .Property("CanBeFocused", &T::CanBeFocused, &T::SetCanBeFocused, true)
            .Stored(&T::IsNeverStored)
            .Property("GroupIndex", &T::GroupIndex, &T::SetGroupIndex, 0)
            .Stored(&T::IsNeverStored)
            .Property("Down", &T::Down, &T::SetDown, false)
            .Stored(&T::IsNeverStored)
            .Event("OnDropDownMenuPopup", &T::OnDropDownMenuPopup)
            .Event("OnGetDrawParams", &T::OnGetDrawParams);
    return info;
}

TqvCustomButton::TqvCustomButton(TComponent* owner) : TButton(owner) {
    Style.Opaque = true;
    look_and_feel_.OnChanged = [this](TqvLookAndFeel&, TqvLookAndFeelValues) { Invalidate(); };
    OnGetDrawParams.SetOwner(*this);
}

void TqvCustomButton::SetMargin(int value) {
    if (value >= -1)
        Change(arrangement_.Margin, value);
}

TSize TqvCustomButton::GetOptimalSize() const {
    const QString caption = ParseAccelerator(Caption()).Text;
    return {RunWidth(Font(), caption.isEmpty() ? QStringLiteral(" ") : caption) + 3 * RunWidth(Font(), u"R"),
            MulDiv(FontHeight(Font()), 14, 8)};
}

// --- It follows the image and the check mark of its action too.

void TqvCustomButton::SetAction(TAction* value) {
    TButton::SetAction(value);
    TakeActionImage(value ? value->ImageIndex() : -1);
}

bool TqvCustomButton::UpdateAction(TAction& action) {
    TakeActionImage(glyph_.ImageIndex());
    return TButton::UpdateAction(action);
}

ActionValues TqvCustomButton::ShownValues() const {
    ActionValues values = TButton::ShownValues();
    values.Checked = Down();
    values.ImageIndex = glyph_.ImageIndex();
    return values;
}

void TqvCustomButton::ShowValues(const ActionValues& values) {
    TakeActionImage(values.ImageIndex);
    SetDown(values.Checked);
    TButton::ShowValues(values);
}

void TqvCustomButton::TakeActionImage(int index) {
    glyph_.SetImage(Action() ? Action()->Images.Get() : nullptr, index);
}

}  // namespace kwv
