#include "library/foundation/containers/container_style.h"

#include "library/foundation/containers/style_controller.h"
#include "platform/objects/class_info.h"
#include "platform/objects/object_text.h"
#include "platform/windows/control.h"

namespace kwv {

namespace {

using Own = TqvContainerStyle;

// clang-format off
constexpr const char* Names[] = {"BorderColor", "BorderStyle", "Color",     "Edges",     "Font",
                                 "HotTrack",    "Shadow",      "TextColor", "TextStyle", "TransparentBorder"};
// clang-format on

constexpr TqvContainerStyleValues ValuesOfDirectAccess =
    ValueBit(csvColor) | ValueBit(csvFont) | ValueBit(csvTextColor) | ValueBit(csvTextStyle);

constexpr TqvContainerStyleValues SameInAllStates = ValueBit(csvEdges) | ValueBit(csvFont) | ValueBit(csvHotTrack) |
                                                    ValueBit(csvShadow) | ValueBit(csvTransparentBorder);

}  // namespace

const ClassInfo& TqvContainerStyle::Info() {
    static const ClassInfo info =
        Describe<Own>("TqvContainerStyle", TPersistent::Info())
            .Property("BorderColor", &Own::BorderColor, &Own::SetBorderColor)
            .Stored(&Own::IsStored<csvBorderColor>)
            .Property("BorderStyle", &Own::BorderStyle, &Own::SetBorderStyle)
            .Stored(&Own::IsStored<csvBorderStyle>)
            .Property("Color", &Own::Color, &Own::SetColor)
            .Stored(&Own::IsStored<csvColor>)
            .Property("Edges", &Own::Edges, &Own::SetEdges)
            .Stored(&Own::IsStored<csvEdges>)
            .Property("Font", &Own::Font, &Own::SetFont)
            .Stored(&Own::IsStored<csvFont>)
            .Property("HotTrack", &Own::HotTrack, &Own::SetHotTrack)
            .Stored(&Own::IsStored<csvHotTrack>)
            .Object("LookAndFeel", &Own::LookAndFeel)
            .Stored(&Own::IsRoot)
            .Property("Shadow", &Own::Shadow, &Own::SetShadow)
            .Stored(&Own::IsStored<csvShadow>)
            .Reference("StyleController", &Own::StyleController, &Own::SetStyleController)
            .Stored(&Own::IsRoot)
            .Property("TextColor", &Own::TextColor, &Own::SetTextColor)
            .Stored(&Own::IsStored<csvTextColor>)
            .Property("TextStyle", &Own::TextStyle, &Own::SetTextStyle)
            .Stored(&Own::IsStored<csvTextStyle>)
            .Property("TransparentBorder", &Own::TransparentBorder, &Own::SetTransparentBorder)
            .Stored(&Own::IsStored<csvTransparentBorder>);
    return info;
}

TqvContainerStyle::TqvContainerStyle(TPersistent* owner, bool direct_access, TqvContainerStyle* root,
                                     ContainerState state)
    : TqvInterfacedPersistent(owner), root_(state == ContainerState::Normal ? nullptr : root), state_(state),
      direct_access_(direct_access), control_(direct_access ? nullptr : dynamic_cast<IqvStyledControl*>(owner)),
      assigned_(direct_access ? ValuesOfDirectAccess : 0) {
    if (root_)
        return;
    look_and_feel_ = std::make_unique<TqvLookAndFeel>(this);
    look_and_feel_->OnChanged = [this](TqvLookAndFeel&, TqvLookAndFeelValues) { Changed(); };
    if (TqvStyleController* const controller = FallbackController())
        Follow(controller);
}

void TqvContainerStyle::Assign(const TPersistent& source) {
    const auto* const style = dynamic_cast<const TqvContainerStyle*>(&source);
    if (!style)
        return TqvInterfacedPersistent::Assign(source);
    const Updating update(*this);
    if (IsRoot()) {
        SetStyleController(style->StyleController());
        LookAndFeel().Assign(style->LookAndFeel());
        font_ = style->Font();
        if (style->direct_access_)
            font_.Color = style->TextColor();
    }
    border_color_ = style->border_color_;
    border_style_ = style->border_style_;
    edges_ = style->edges_;
    hot_track_ = style->hot_track_;
    shadow_ = style->shadow_;
    transparent_border_ = style->transparent_border_;
    color_ = direct_access_ ? style->Color() : style->color_;
    text_color_ = style->TextColor();
    text_style_ = style->TextStyle();
    assigned_.SetAll(OwnValuesAmong(style->assigned_.All()));
    Changed();
}

void TqvContainerStyle::Changed() {
    if (!direct_access_)
        changes_.Changed();
}

// --- The values in force

TColor TqvContainerStyle::BorderColor() const {
    return direct_access_ ? clDefault : Get(csvBorderColor, &Own::border_color_, &Own::GetDefaultBorderColor);
}
TqvContainerBorderStyle TqvContainerStyle::BorderStyle() const {
    return Get(csvBorderStyle, &Own::border_style_, &Own::GetDefaultBorderStyle);
}
TColor TqvContainerStyle::Color() const {
    const auto from_parent = control_ && !root_ ? control_->ColorFromParent() : std::nullopt;
    return from_parent ? *from_parent : OwnColor();
}
TColor TqvContainerStyle::OwnColor() const { return Get(csvColor, &Own::color_, &Own::GetDefaultColor); }
TColor TqvContainerStyle::TextColor() const { return Get(csvTextColor, &Own::text_color_, &Own::GetDefaultTextColor); }
TFontStyle TqvContainerStyle::TextStyle() const {
    return direct_access_ ? font_.Style : Get(csvTextStyle, &Own::text_style_, &Own::GetDefaultTextStyle);
}

TFont TqvContainerStyle::DisplayFont() const {
    TFont font = Font();
    font.Color = TextColor();
    font.Style = TextStyle();
    return font;
}

TqvBorders TqvContainerStyle::Edges() const {
    return direct_access_ ? TqvBorders() : Get(csvEdges, &Own::edges_, &Own::GetDefaultEdges);
}
bool TqvContainerStyle::HotTrack() const { return Get(csvHotTrack, &Own::hot_track_, &Own::GetDefaultHotTrack); }
bool TqvContainerStyle::Shadow() const {
    return !direct_access_ && Get(csvShadow, &Own::shadow_, &Own::GetDefaultShadow);
}
bool TqvContainerStyle::TransparentBorder() const {
    return direct_access_ || Get(csvTransparentBorder, &Own::transparent_border_, &Own::GetDefaultTransparentBorder);
}

// --- What they are while nobody has assigned them

TColor TqvContainerStyle::GetDefaultBorderColor() const {
    if (!root_)
        return clWindowFrame;
    return state_ == ContainerState::Disabled ? clBtnShadow : root_->BorderColor();
}

TqvContainerBorderStyle TqvContainerStyle::GetDefaultBorderStyle() const {
    if (!root_)
        return GetLookAndFeelBorderStyle(LookAndFeel().Kind());
    const TqvContainerBorderStyle normal = root_->BorderStyle();
    const bool is_raised = state_ != ContainerState::Disabled && HotTrack();
    return is_raised ? GetRaisedBorderStyle(normal) : normal;
}

TColor TqvContainerStyle::GetDefaultColor() const {
    const bool is_window = control_ && !control_->DefaultParentColor();
    if (root_)
        return is_window && state_ == ContainerState::Disabled ? clBtnFace : root_->Color();
    return is_window ? clWindow : clBtnFace;
}

TColor TqvContainerStyle::GetDefaultTextColor() const {
    if (!root_)
        return font_.Color;
    return state_ == ContainerState::Disabled ? clBtnShadow : root_->TextColor();
}

// --- Setting them

void TqvContainerStyle::SetBorderColor(TColor value) { Set(csvBorderColor, &Own::border_color_, value); }
void TqvContainerStyle::SetBorderStyle(TqvContainerBorderStyle value) {
    Set(csvBorderStyle, &Own::border_style_, value);
}
void TqvContainerStyle::SetColor(TColor value) { Set(csvColor, &Own::color_, value); }
void TqvContainerStyle::SetEdges(TqvBorders value) { Set(csvEdges, &Own::edges_, value); }
void TqvContainerStyle::SetFont(const TFont& value) { Set(csvFont, &Own::font_, value); }
void TqvContainerStyle::SetHotTrack(bool value) { Set(csvHotTrack, &Own::hot_track_, value); }
void TqvContainerStyle::SetShadow(bool value) { Set(csvShadow, &Own::shadow_, value); }
void TqvContainerStyle::SetTextColor(TColor value) { Set(csvTextColor, &Own::text_color_, value); }
void TqvContainerStyle::SetTextStyle(const TFontStyle& value) { Set(csvTextStyle, &Own::text_style_, value); }
void TqvContainerStyle::SetTransparentBorder(bool value) {
    Set(csvTransparentBorder, &Own::transparent_border_, value);
}

// --- Between a Normal style and its control

TColor TqvContainerStyle::GetEffectiveColor() const {
    const bool goes_before_parents = HolderOf(csvColor) || (control_ && control_->IsInplace());
    return goes_before_parents ? OwnColor() : Color();
}

void TqvContainerStyle::TakeFontFromControl(const TFont& font) {
    if (std::exchange(font_, font) != font)
        Changed();
}

void TqvContainerStyle::RefreshFont() {
    const TqvContainerStyle* const holder = HolderOf(csvFont);
    const bool had_font = std::exchange(had_font_, holder);
    if (root_ || holder == this)
        return;
    if (holder || !control_ || !control_->HasFontFromParent())
        TakeFontFromControl(holder ? holder->font_ : TFont());
    // When a font of its own, or one that was lent, has gone, the control has that of its parent, as it had at first.
    auto* const control = dynamic_cast<TControl*>(GetOwner());
    if (control && had_font && !holder && !control->ParentFont())
        control->SetParentFont(true);
}

// --- Which of them are assigned

const TqvContainerStyle* TqvContainerStyle::HolderOf(TqvContainerStyleValue value) const {
    if (IsAssignedHere(value))
        return this;
    const TqvStyleController* const controller = direct_access_ ? nullptr : Root().controller_.Get();
    return controller ? controller->Style(state_).HolderOf(value) : nullptr;
}

bool TqvContainerStyle::IsValueStored(TqvContainerStyleValue value) const {
    return IsAssignedHere(value) && (!control_ || control_->IsStylePropertyPublished(StyleValueName(value), !IsRoot()));
}

TqvContainerStyleValues TqvContainerStyle::OwnValuesAmong(TqvContainerStyleValues values) const {
    values &= ValueBit(StyleValueCount()) - 1;
    if (root_)
        values &= ~StateStyleUnpublishedValues();
    return direct_access_ ? values | ValuesOfDirectAccess : values;
}

TqvContainerStyleValues TqvContainerStyle::AssignedValues() const {
    return direct_access_ ? ValueBit(StyleValueCount()) - 1 : assigned_.All();
}

void TqvContainerStyle::SetAssignedValues(TqvContainerStyleValues values) {
    had_font_ |= IsAssignedHere(csvFont);
    if (!assigned_.SetAll(OwnValuesAmong(values)))
        return;
    const Updating update(*this);
    RefreshFont();
    Changed();
}

QString TqvContainerStyle::StyleValueName(TqvContainerStyleValue value) const {
    return value >= 0 && value < std::ssize(Names) ? QLatin1String(Names[value]) : QString();
}

std::optional<TqvContainerStyleValue> TqvContainerStyle::FindStyleValue(const QString& name) const {
    for (TqvContainerStyleValue value = 0; value < StyleValueCount(); ++value)
        if (StyleValueName(value).compare(name, Qt::CaseInsensitive) == 0)
            return value;
    return {};
}

void TqvContainerStyle::ResetToDefaults() {
    const WeakLink<TqvContainerStyle> self(this);
    {
        const Updating update(*this);
        SetAssignedValues(0);
        if (IsRoot())
            LookAndFeel().ResetAssignedValues();
    }
    if (self && IsRoot() && control_)
        control_->FollowParent(control_->DefaultParentColor() && !HolderOf(csvColor), true);
}

TqvContainerStyleValues TqvContainerStyle::StateStyleUnpublishedValues() const { return SameInAllStates; }

bool TqvContainerStyle::IsStateStylePropertyPublished(const QString& name) const {
    for (const char* const of_root : {"LookAndFeel", "StyleController"})
        if (name.compare(QLatin1String(of_root), Qt::CaseInsensitive) == 0)
            return false;
    const std::optional<TqvContainerStyleValue> value = FindStyleValue(name);
    return !value || !(StateStyleUnpublishedValues() & ValueBit(*value));
}

// An inherited form may leave out a font that equals its ancestor's. This says that it is assigned all the same.
void TqvContainerStyle::DefineProperties(ExtraEntries& entries) {
    const auto read = [this](const Variant& value) {
        const TqvContainerStyleValues font = ValueBit(csvFont);
        SetAssignedValues(value.ToBool() ? assigned_.All() | font : assigned_.All() & ~font);
    };
    entries.Value(u"IsFontAssigned"_s, read, [] { return Variant(true); }, IsValueStored(csvFont));
}

void DefineFakeStyleController(ExtraEntries& entries) {
    entries.Value(u"FakeStyleController"_s, [](const Variant&) {}, {}, false);
}

// --- The controller

TqvStyleController* TqvContainerStyle::StyleController() const {
    const TqvContainerStyle& root = Root();
    return root.controller_ == root.FallbackController() ? nullptr : root.controller_.Get();
}

void TqvContainerStyle::SetStyleController(TqvStyleController* value) {
    if (root_)
        return root_->SetStyleController(value);
    TqvStyleController* const controller = value ? value : FallbackController();
    if (controller != controller_.Get() && !(controller && IsBehind(*controller)))
        Follow(controller);
}

TqvStyleController* TqvContainerStyle::FallbackController() const {
    TqvStyleController* const controller = DefaultStyleController();
    const bool stands_alone = direct_access_ || controller == GetOwner() || (control_ && control_->IsInplace());
    return stands_alone ? nullptr : controller;
}

// Whether the controller takes its values from this style, through whatever others.
bool TqvContainerStyle::IsBehind(const TqvStyleController& controller) const {
    const TqvContainerStyle& next = controller.Style(ContainerState::Normal);
    const TqvStyleController* const further = next.controller_ ? next.controller_.Get() : next.FallbackController();
    return &next == this || (further && IsBehind(*further));
}

void TqvContainerStyle::Follow(TqvStyleController* controller) {
    const Updating update(*this);
    controller_ = controller;
    controller_changes_ = controller ? controller->StyleListeners.Add([this] { ControllerChanged(); }) : Listening();
    LookAndFeel().SetMaster(controller ? &controller->Style(ContainerState::Normal).LookAndFeel() : nullptr);
    RefreshFont();
    Changed();
}

void TqvContainerStyle::ControllerChanged() {
    if (!controller_)  // this was its end
        return Follow(FallbackController());
    const Updating update(*this);
    RefreshFont();
    Changed();
}

// --- One style for each state

TqvContainerStyles::TqvContainerStyles(TPersistent* owner, TqvContainerStyleClass style_class) {
    for (std::size_t state = 0; state < styles_.size(); ++state)
        styles_[state] = style_class(owner, false, styles_[0].get(), ContainerState(state));
}

void TqvContainerStyles::SetOnChanged(const TNotifyEvent& handler) {
    for (const auto& style : styles_)
        style->OnChanged = handler;
}

}  // namespace kwv
