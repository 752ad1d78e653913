#include "library/editors/description/edit_style.h"

#include "platform/objects/class_info.h"

namespace kwv {

namespace {

using Own = TqvCustomEditStyle;

constexpr const char* ValueNames[] = {"ButtonStyle",     "ButtonTransparency", "PopupBorderStyle",
                                      "GradientButtons", "Gradient",           "GradientDirection"};

// Released by its start-up step, but not by exit(): the editors that follow it may still stand then.
Owned<TqvEditStyleController>& DefaultController() {
    static auto& controller = *new Owned<TqvEditStyleController>;
    return controller;
}

}  // namespace

template <>
struct NamesOf<TqvEditStyle::StoredBorderStyle> {
    static constexpr const char* Names[] = {"ebsNone", "ebsSingle",    "ebsThick",   "ebsFlat",
                                            "ebs3D",   "ebsUltraFlat", "ebsOffice11"};
};

const ClassInfo& TqvCustomEditStyle::Info() {
    static const ClassInfo info("TqvCustomEditStyle", &TqvContainerStyle::Info());
    return info;
}

const ClassInfo& TqvEditStyle::Info() {
    using Twin = TqvEditStyle;
    static const ClassInfo info =
        Describe<Twin>("TqvEditStyle", TqvCustomEditStyle::Info())
            .Property("BorderStyle", &Twin::BorderStyleToStore, &Twin::SetStoredBorderStyle)
            .Stored(&Twin::IsStored<csvBorderStyle>)
            .Property("ButtonStyle", &Twin::ButtonStyle, &Twin::SetButtonStyle)
            .Stored(&Twin::IsStored<svButtonStyle>)
            .Property("ButtonTransparency", &Twin::ButtonTransparency, &Twin::SetButtonTransparency)
            .Stored(&Twin::IsStored<svButtonTransparency>)
            .Property("Gradient", &Twin::Gradient, &Twin::SetGradient)
            .Stored(&Twin::IsStored<svGradient>)
            .Property("GradientDirection", &Twin::GradientDirection, &Twin::SetGradientDirection)
            .Stored(&Twin::IsStored<svGradientDirection>)
            .Property("PopupBorderStyle", &Twin::PopupBorderStyle, &Twin::SetPopupBorderStyle)
            .Stored(&Twin::IsStored<svPopupBorderStyle>);
    return info;
}

void TqvCustomEditStyle::Assign(const TPersistent& source) {
    const Updating update(*this);
    if (const auto* const other = dynamic_cast<const TqvCustomEditStyle*>(&source)) {
        button_style_ = other->button_style_;
        button_transparency_ = other->button_transparency_;
        gradient_ = other->gradient_;
        gradient_buttons_ = other->gradient_buttons_;
        gradient_direction_ = other->gradient_direction_;
        popup_border_style_ = other->popup_border_style_;
        popup_close_button_ = other->popup_close_button_;
    }
    TqvContainerStyle::Assign(source);
}

// --- The values in force

TqvEditButtonStyle TqvCustomEditStyle::ButtonStyle() const {
    return Get(svButtonStyle, &Own::button_style_, &Own::DefaultButtonStyle);
}
TqvEditButtonTransparency TqvCustomEditStyle::ButtonTransparency() const {
    return Get(svButtonTransparency, &Own::button_transparency_, &Own::DefaultButtonTransparency);
}
bool TqvCustomEditStyle::GradientButtons() const {
    return Get(svGradientButtons, &Own::gradient_buttons_, &Own::DefaultGradientButtons);
}
bool TqvCustomEditStyle::Gradient() const { return Get(svGradient, &Own::gradient_, &Own::DefaultGradient); }
TqvEditGradientDirection TqvCustomEditStyle::GradientDirection() const {
    return Get(svGradientDirection, &Own::gradient_direction_, &Own::DefaultGradientDirection);
}
TqvEditPopupBorderStyle TqvCustomEditStyle::PopupBorderStyle() const {
    return Get(svPopupBorderStyle, &Own::popup_border_style_, &Own::DefaultPopupBorderStyle);
}

TqvEditButtonStyle TqvCustomEditStyle::DefaultButtonStyle() const {
    return IsRoot() ? TqvEditButtonStyle::Default : Root().ButtonStyle();
}
TqvEditButtonTransparency TqvCustomEditStyle::DefaultButtonTransparency() const {
    return IsRoot() ? TqvEditButtonTransparency::None : Root().ButtonTransparency();
}
bool TqvCustomEditStyle::DefaultGradientButtons() const { return !IsRoot() && Root().GradientButtons(); }
bool TqvCustomEditStyle::DefaultGradient() const { return !IsRoot() && Root().Gradient(); }
TqvEditGradientDirection TqvCustomEditStyle::DefaultGradientDirection() const {
    return IsRoot() ? TqvEditGradientDirection::Down : Root().GradientDirection();
}
TqvEditPopupBorderStyle TqvCustomEditStyle::DefaultPopupBorderStyle() const {
    return IsRoot() ? TqvEditPopupBorderStyle::Default : Root().PopupBorderStyle();
}

void TqvCustomEditStyle::SetButtonStyle(TqvEditButtonStyle value) { Set(svButtonStyle, &Own::button_style_, value); }
void TqvCustomEditStyle::SetButtonTransparency(TqvEditButtonTransparency value) {
    Set(svButtonTransparency, &Own::button_transparency_, value);
}
void TqvCustomEditStyle::SetGradientButtons(bool value) { Set(svGradientButtons, &Own::gradient_buttons_, value); }
void TqvCustomEditStyle::SetGradient(bool value) { Set(svGradient, &Own::gradient_, value); }
void TqvCustomEditStyle::SetGradientDirection(TqvEditGradientDirection value) {
    Set(svGradientDirection, &Own::gradient_direction_, value);
}
void TqvCustomEditStyle::SetPopupBorderStyle(TqvEditPopupBorderStyle value) {
    Set(svPopupBorderStyle, &Own::popup_border_style_, value);
}

void TqvCustomEditStyle::SetPopupCloseButton(bool value) {
    if (std::exchange(Root().popup_close_button_, value) != value)
        Root().Changed();
}

QString TqvCustomEditStyle::StyleValueName(TqvContainerStyleValue value) const {
    if (EditStyleValues & ValueBit(value))
        return QLatin1String(ValueNames[value - svButtonStyle]);
    return TqvContainerStyle::StyleValueName(value);
}

TqvContainerStyleValues TqvCustomEditStyle::StateStyleUnpublishedValues() const {
    return TqvContainerStyle::StateStyleUnpublishedValues() | (EditStyleValues & ~ValueBit(svButtonStyle));
}

std::unique_ptr<TqvCustomEditStyle> CreateCellStyle(TqvContainerStyleClass style_class, TPersistent* owner) {
    constexpr bool DirectAccess = true;
    std::unique_ptr<TqvContainerStyle> style = style_class(owner, DirectAccess, nullptr, ContainerState::Normal);
    Q_ASSERT(style->Class().InheritsFrom(TqvCustomEditStyle::Info()));
    return std::unique_ptr<TqvCustomEditStyle>(static_cast<TqvCustomEditStyle*>(style.release()));
}

// --- Controllers

const ClassInfo& TqvEditStyleController::Info() {
    static const ClassInfo info =
        Describe<TqvEditStyleController>("TqvEditStyleController", TqvStyleController::Info());
    return info;
}

TqvEditStyleController* GetDefaultEditStyleController() { return DefaultController().get(); }

void StartDefaultEditStyleController() {
    DefaultController() = MakeOwned<TqvEditStyleController>();
    SetDefaultStyleController(DefaultController().get());
}

void StopDefaultEditStyleController() {
    SetDefaultStyleController(nullptr);
    DefaultController().reset();
}

}  // namespace kwv
