#include "library/editors/description/edit_buttons.h"

#include "library/editors/description/edit_properties.h"
#include "platform/drawing/bitmap.h"
#include "platform/drawing/text.h"
#include "platform/objects/class_info.h"

namespace kwv {

// --- A button

const ClassInfo& TqvEditButton::Info() {
    using Own = TqvEditButton;
    static const ClassInfo info =
        Describe<Own>("TqvEditButton", TCollectionItem::Info())
            .Property("Caption", &Own::Caption, &Own::SetCaption, QString())
            .Property("ContentAlignment", &Own::ContentAlignment, &Own::SetContentAlignment, Alignment::Center)
            .Property("Default", &Own::Default, &Own::SetDefault, false)
            .Property("Enabled", &Own::Enabled, &Own::SetEnabled, true)
            .Object("Glyph", &Own::Glyph)
            .Property("Hint", &Own::Hint, &Own::SetHint, QString())
            .Property("Kind", &Own::Kind, &Own::SetKind, TqvEditButtonKind::Down)
            .Property("LeftAlignment", &Own::LeftAlignment, &Own::SetLeftAlignment, false)
            .Property("Stretchable", &Own::Stretchable, &Own::SetStretchable, true)
            .Field("Tag", &Own::Tag, 0)
            .Property("Visible", &Own::Visible, &Own::SetVisible, true)
            .Property("Width", &Own::Width, &Own::SetWidth, 0);
    return info;
}

TqvEditButton::TqvEditButton(TCollection* collection)
    : TCollectionItem(collection), glyph_(std::make_unique<TBitmap>()) {
    glyph_->OnChange = [this](TPersistent&) { Changed(false); };
}

TqvEditButton::~TqvEditButton() = default;

void TqvEditButton::Assign(const TPersistent& source) {
    const auto* const other = dynamic_cast<const TqvEditButton*>(&source);
    if (!other)
        return TCollectionItem::Assign(source);
    const Updating update(*Collection());
    CopyProperties(*other, *this);
    SetTextColor(other->text_color_);
}

void TqvEditButton::SetCaption(const QString& value) {
    visible_caption_ = ParseAccelerator(value).Text;
    Change(caption_, value);
}

void TqvEditButton::SetGlyph(const TBitmap* value) {
    const Updating update(*Collection());
    if (value)
        glyph_->Assign(*value);
    else
        glyph_->Assign(TBitmap());
    Changed(false);
}

void TqvEditButton::SetWidth(int value) {
    constexpr int Widest = 0x7FFF;  // the sum of all buttons has to stay within its type
    if (value >= 0)
        Change(width_, std::min(value, Widest));
}

void TqvEditButton::SetDefault(bool value) {
    if (default_ == value)
        return;
    for (int index = 0; index < Collection()->Count(); ++index)
        static_cast<TqvEditButton&>(Collection()->Item(index)).default_ = false;
    default_ = value;
    Changed(true);
}

// --- All of them

TqvEditButtons::TqvEditButtons(TqvCustomEditProperties& owner)
    : TCollection(&owner, TqvEditButton::Info(),
                  [](TCollection* collection) { return std::make_unique<TqvEditButton>(collection); }) {}

int TqvEditButtons::VisibleButtonCount() const {
    int count = 0;
    for (int index = 0; index < Count(); ++index)
        count += (*this)[index].Visible();
    return count;
}

void TqvEditButtons::Update(TCollectionItem*) { static_cast<TqvCustomEditProperties*>(GetOwner())->Changed(); }

}  // namespace kwv
