// How an editor looks: the values of a container's style, and six more for its buttons and its popup.
#pragma once

#include "library/editors/view/edit_kinds.h"
#include "library/foundation/containers/container_style.h"
#include "library/foundation/containers/style_controller.h"

namespace kwv {

constexpr TqvContainerStyleValue svButtonStyle = 10, svButtonTransparency = 11, svPopupBorderStyle = 12,
                                 svGradientButtons = 13, svGradient = 14, svGradientDirection = 15;
// An editor publishes none of these unless it says so: one with buttons those for buttons, and so on.
constexpr TqvContainerStyleValues EditButtonStyleValues =
    ValueBit(svButtonStyle) | ValueBit(svButtonTransparency) | ValueBit(svGradientButtons);
constexpr TqvContainerStyleValues EditStyleValues =
    EditButtonStyleValues | ValueBit(svPopupBorderStyle) | ValueBit(svGradient) | ValueBit(svGradientDirection);

enum class TqvEditGradientDirection : std::uint8_t { None, Left, Right, Up, Down };
template <>
struct NamesOf<TqvEditGradientDirection> {
    static constexpr const char* Names[] = {"dirNone", "dirLeft", "dirRight", "dirUp", "dirDown"};
};

// Only the style of the buttons may differ from state to state. The other values belong to the Normal style.
class TqvCustomEditStyle : public TqvContainerStyle {
public:
    using TqvContainerStyle::TqvContainerStyle;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;

    TqvEditButtonStyle ButtonStyle() const;
    void SetButtonStyle(TqvEditButtonStyle value);
    TqvEditButtonTransparency ButtonTransparency() const;
    void SetButtonTransparency(TqvEditButtonTransparency value);
    bool GradientButtons() const;
    void SetGradientButtons(bool value);
    bool Gradient() const;
    void SetGradient(bool value);
    TqvEditGradientDirection GradientDirection() const;
    void SetGradientDirection(TqvEditGradientDirection value);
    TqvEditPopupBorderStyle PopupBorderStyle() const;
    void SetPopupBorderStyle(TqvEditPopupBorderStyle value);
    // Whether a popup that can be sized has a button that closes it. No controller lends this.
    bool PopupCloseButton() const { return Root().popup_close_button_; }
    void SetPopupCloseButton(bool value);

    TqvCustomEditStyle& Root() { return static_cast<TqvCustomEditStyle&>(TqvContainerStyle::Root()); }
    const TqvCustomEditStyle& Root() const { return static_cast<const TqvCustomEditStyle&>(TqvContainerStyle::Root()); }

    int StyleValueCount() const override { return svGradientDirection + 1; }
    QString StyleValueName(TqvContainerStyleValue value) const override;
    TqvContainerStyleValues StateStyleUnpublishedValues() const override;

protected:
    // What a value is while it is assigned nowhere. A state style then has that of the Normal style.
    virtual TqvEditButtonStyle DefaultButtonStyle() const;
    virtual TqvEditButtonTransparency DefaultButtonTransparency() const;
    virtual bool DefaultGradientButtons() const;
    virtual bool DefaultGradient() const;
    virtual TqvEditGradientDirection DefaultGradientDirection() const;
    virtual TqvEditPopupBorderStyle DefaultPopupBorderStyle() const;

private:
    TqvEditButtonStyle button_style_ = TqvEditButtonStyle::Default;
    TqvEditButtonTransparency button_transparency_ = TqvEditButtonTransparency::None;
    TqvEditGradientDirection gradient_direction_ = TqvEditGradientDirection::Down;
    TqvEditPopupBorderStyle popup_border_style_ = TqvEditPopupBorderStyle::Default;
    bool gradient_buttons_ = false, gradient_ = false, popup_close_button_ = true;
};

class TqvEditStyle : public TqvCustomEditStyle {
public:
    using TqvCustomEditStyle::TqvCustomEditStyle;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // The border styles of a container, under the names that stored editors have for them.
    enum class StoredBorderStyle : std::uint8_t {};

private:
    StoredBorderStyle BorderStyleToStore() const { return StoredBorderStyle(BorderStyle()); }
    void SetStoredBorderStyle(StoredBorderStyle value) { SetBorderStyle(TqvEditBorderStyle(value)); }
};

// Four styles that several editors share.
class TqvEditStyleController : public TqvStyleController {
public:
    using TqvStyleController::TqvStyleController;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TqvEditStyle& Style(ContainerState state = ContainerState::Normal) const {
        return static_cast<TqvEditStyle&>(TqvStyleController::Style(state));
    }
    TqvEditStyle& StyleFocused() const { return Style(ContainerState::Focused); }
    TqvEditStyle& StyleDisabled() const { return Style(ContainerState::Disabled); }
    TqvEditStyle& StyleHot() const { return Style(ContainerState::Hot); }

protected:
    TqvContainerStyleClass GetStyleClass() const override { return StyleOf<TqvEditStyle>::Create; }
};

// The controller behind every container that names none and stands in no cell. Null outside start-up and shut-down.
TqvEditStyleController* GetDefaultEditStyleController();
void StartDefaultEditStyleController();
void StopDefaultEditStyleController();

// A style of this class that only holds what it is given: the colours and the font of a cell.
std::unique_ptr<TqvCustomEditStyle> CreateCellStyle(TqvContainerStyleClass style_class, TPersistent* owner = nullptr);

}  // namespace kwv
