#include "library/foundation/styles/style.h"

#include "library/foundation/styles/design_resolution.h"
#include "platform/objects/class_info.h"

namespace kwv {

const ClassInfo& TqvStyle::Info() {
    static const ClassInfo info =
        Describe<TqvStyle>("TqvStyle", TComponent::Info())
            .Property("AssignedValues", &TqvStyle::AssignedValues, &TqvStyle::SetAssignedValues, TqvStyleValues())
            .Object("Bitmap", [](TqvStyle& style) -> TBitmap& { return style.Bitmap(); })
            .Stored(&TqvStyle::IsStored<TqvStyleValue::Bitmap>)
            .Color("Color", &TqvStyle::Color, &TqvStyle::SetColor, clDefault)
            .Stored(&TqvStyle::IsStored<TqvStyleValue::Color>)
            .Property("Font", &TqvStyle::Font, &TqvStyle::SetFont)
            .Stored(&TqvStyle::IsStored<TqvStyleValue::Font>)
            .Color("TextColor", &TqvStyle::TextColor, &TqvStyle::SetTextColor, clDefault)
            .Stored(&TqvStyle::IsStored<TqvStyleValue::TextColor>);
    return info;
}

TqvStyle::TqvStyle(TComponent* owner) : TqvRepositoryItem(owner) {
    bitmap_.OnChange = [this](TPersistent&) { BitmapChanged(); };
}

void TqvStyle::Assign(const TPersistent& source) {
    const auto* const style = dynamic_cast<const TqvStyle*>(&source);
    if (!style)
        return TqvRepositoryItem::Assign(source);
    color_ = style->color_;
    text_color_ = style->text_color_;
    font_ = style->font_;
    bitmap_ = style->bitmap_;
    assigned_ = style->assigned_;
    Changed.Tell();
}

void TqvStyle::SetAssignedValues(TqvStyleValues values) {
    if (assigned_.SetAll(values))
        Changed.Tell();
}

void TqvStyle::RestoreDefaults() {
    assigned_ = {};
    color_ = text_color_ = clDefault;
    bitmap_ = TBitmap();  // which tells of the change
}

void TqvStyle::TakeColor(TColor& color, TColor value, TqvStyleValue which) {
    const bool is_assigned = value != clDefault;
    if (color == value && IsValueAssigned(which) == is_assigned)
        return;
    color = value;
    assigned_.Mark(which, is_assigned);
    Changed.Tell();
}

void TqvStyle::SetFont(const TFont& value) {
    if (assigned_.Assign(TqvStyleValue::Font, font_, value))
        Changed.Tell();
}

void TqvStyle::BitmapChanged() {
    assigned_.Mark(TqvStyleValue::Bitmap, !bitmap_.IsEmpty());
    Changed.Tell();
}

void TqvStyle::BeforeDestruction() {
    TqvRepositoryItem::BeforeDestruction();
    Changed.Tell();
}

void TqvStyle::ReadState(const std::function<void()>& read, TComponent* parent) {
    const int height = font_.Height;
    TqvRepositoryItem::ReadState(read, parent);
    if (Repository() && IsValueAssigned(TqvStyleValue::Font) && IsUnscaled(*this, height, font_.Height))
        font_.Height = Repository()->ScaleToScreen(font_.Height);
}

}  // namespace kwv
