// A container and its styles: what is set on the one shows on the other.
#include "library/foundation/containers/container.h"

#include "library/foundation/containers/style_controller.h"
#include "platform/base/change_lock.h"
#include "platform/base/scope.h"
#include "platform/objects/class_info.h"

namespace kwv {

const ClassInfo& TqvContainer::Info() {
    static const ClassInfo info = Describe<TqvContainer>("TqvContainer", TqvControl::Info())
                                      .Property("TabStop", &TqvContainer::TabStop, &TqvContainer::SetTabStop, true);
    return info;
}

TqvContainer::TqvContainer(TComponent* owner) : TqvControl(owner) {}
TqvContainer::~TqvContainer() = default;

void TqvContainer::Initialize() {
    TqvControl::Initialize();
    styles_ = std::make_unique<TqvContainerStyles>(this, GetStyleClass());
    view_info_ = CreateViewInfo();
    LookAndFeel().SetMaster(&Style().LookAndFeel());
    SetParentColor(DefaultParentColor() && !IsInplace() && !Style().IsStyleValueAssigned(csvColor));
    styles_->SetOnChanged([this](TPersistent& style) { StyleChanged(static_cast<TqvContainerStyle&>(style)); });
    StyleChanged(Style());
}

void TqvContainer::BeforeDestruction() {
    if (styles_)  // none: it failed while it was made
        styles_->SetOnChanged({});
    TqvControl::BeforeDestruction();
}

void TqvContainer::DefineProperties(ExtraEntries& entries) {
    TqvControl::DefineProperties(entries);
    DefineFakeStyleController(entries);
}

std::unique_ptr<TqvContainerViewInfo> TqvContainer::CreateViewInfo() const {
    return std::make_unique<TqvContainerViewInfo>();
}

TFont TqvContainer::GetActiveDisplayFont() const {
    TFont font = GetActiveStyle().DisplayFont();
    if (const TColor text = GetSkinColors().Text; text != clDefault)
        font.Color = text;
    return font;
}

// --- from the styles to the control

void TqvContainer::StyleChanged(TqvContainerStyle&) {
    if (Is(ComponentState::Loading))
        return;
    {
        const InScope following(is_following_style_, true);
        if (!ParentColor() || Style().IsAssignedHere(csvColor))
            SetColor(Style().GetEffectiveColor());
        if ((Style().IsAssignedHere(csvFont) || Style().Font() != Font()))
            SetFont(Style().Font());
    }
    UpdateStateFromCursor();
}

void TqvContainer::Loaded() {
    TqvControl::Loaded();
    StyleChanged(Style());
}

// --- from the control to its styles

void TqvContainer::ColorChanged() {
    if (!styles_ || is_following_style_)
        return;
    if (!ParentColor())
        return Style().SetColor(Color());
    Style().SetAssignedValues(Style().AssignedValues() & ~ValueBit(csvColor));
    UpdateStateFromCursor();
}

void TqvContainer::FontChanged() {
    if (!is_following_style_)
        GiveFontToStyle();
    TqvControl::FontChanged();
    UpdateStateFromCursor();
    UpdateScrollBars();
}

void TqvContainer::GiveFontToStyle() {
    if (!styles_)
        return;
    if (!ParentFont())
        return Style().SetFont(Font());
    const Updating update(Style());
    Style().TakeFontFromControl(Font());
    Style().SetAssignedValues(Style().AssignedValues() & ~ValueBit(csvFont));
}

std::optional<TColor> TqvContainer::ColorFromParent() const {
    if (ParentColor() && Parent())
        return Parent()->Color();
    return {};
}

void TqvContainer::FollowParent(bool color, bool font) {
    SetParentColor(color);
    SetParentFont(font);
    if (font)
        GiveFontToStyle();
}

// A font that a controller lends has been scaled there.
void TqvContainer::ChangeScale(int multiplier, int divisor) {
    const TqvContainerStyleValues assigned = Style().AssignedValues();
    const bool is_font_lent = !Style().IsAssignedHere(csvFont) && Style().IsStyleValueAssigned(csvFont);
    TqvControl::ChangeScale(multiplier, divisor);
    if (is_font_lent)
        Style().SetAssignedValues(assigned);
}

bool TqvContainer::IsStylePropertyPublished(const QString& name, bool of_state_style) const {
    if (of_state_style && !Style().IsStateStylePropertyPublished(name))
        return false;
    const std::optional<TqvContainerStyleValue> value = Style().FindStyleValue(name);
    return !value || !(UnpublishedStyleValues() & ValueBit(*value));
}

}  // namespace kwv
