// How a container looks in one of its states: ten values, each assigned here or left open. An open value comes from
// the style controller that the style names (which may name another one), and in the end from a default.
//
// The Normal style is the root of the four. It alone has the font and the look-and-feel, and those values that don't
// change with the state; set on another style, they are passed on to it.
#pragma once

#include "library/foundation/containers/container_border.h"
#include "platform/base/assignable.h"
#include "platform/base/change_lock.h"

namespace kwv {

class TqvStyleController;

// What a style asks the control that it dresses. Popups and controllers have styles too, and answer nothing.
class IqvStyledControl {
public:
    virtual ~IqvStyledControl() = default;
    virtual bool DefaultParentColor() const = 0;                // it has its parent's colour unless told otherwise
    virtual std::optional<TColor> ColorFromParent() const = 0;  // while it has that colour
    virtual bool HasFontFromParent() const = 0;
    virtual bool IsInplace() const = 0;  // it stands in a cell
    virtual void FollowParent(bool color, bool font) = 0;
    virtual bool IsStylePropertyPublished(const QString& name, bool of_state_style) const = 0;
};

enum class ContainerState : std::uint8_t { Normal, Focused, Disabled, Hot };

// The values by number. Descendants of the style add more.
using TqvContainerStyleValue = int;
constexpr TqvContainerStyleValue csvBorderColor = 0, csvBorderStyle = 1, csvColor = 2, csvEdges = 3, csvFont = 4,
                                 csvHotTrack = 5, csvShadow = 6, csvTextColor = 7, csvTextStyle = 8,
                                 csvTransparentBorder = 9;
using TqvContainerStyleValues = std::uint32_t;  // bit n stands for value n
constexpr TqvContainerStyleValues ValueBit(TqvContainerStyleValue value) {
    return value >= 0 && value < 32 ? 1u << value : 0;
}

class TqvContainerStyle : public TqvInterfacedPersistent {
public:
    // In direct-access mode it only holds what it is given: the looks of a cell, filled in from outside.
    TqvContainerStyle(TPersistent* owner, bool direct_access, TqvContainerStyle* root, ContainerState state);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;

    // --- the values in force
    TColor BorderColor() const;
    void SetBorderColor(TColor value);
    TqvContainerBorderStyle BorderStyle() const;
    void SetBorderStyle(TqvContainerBorderStyle value);
    // While the control has its parent's colour, it is that one.
    virtual TColor Color() const;
    void SetColor(TColor value);
    TqvBorders Edges() const;
    void SetEdges(TqvBorders value);
    const TFont& Font() const { return Root().font_; }
    void SetFont(const TFont& value);
    bool HotTrack() const;
    void SetHotTrack(bool value);
    bool Shadow() const;
    void SetShadow(bool value);
    virtual TColor TextColor() const;
    void SetTextColor(TColor value);
    virtual TFontStyle TextStyle() const;
    void SetTextStyle(const TFontStyle& value);
    bool TransparentBorder() const;
    void SetTransparentBorder(bool value);
    TqvLookAndFeel& LookAndFeel() const { return *Root().look_and_feel_; }
    TFont DisplayFont() const;  // with the colour and style of the text

    // --- between a Normal style and its control
    virtual TColor GetEffectiveColor() const;     // that of the control: an assigned one goes before the parent's
    void TakeFontFromControl(const TFont& font);  // it got another one; this doesn't assign it here
    void RefreshFont();                           // from the controllers, unless it is assigned here

    // --- which of them are assigned
    TqvContainerStyleValues AssignedValues() const;
    void SetAssignedValues(TqvContainerStyleValues values);
    bool IsAssignedHere(TqvContainerStyleValue value) const { return assigned_.Has(ValueBit(value)); }
    bool IsStyleValueAssigned(TqvContainerStyleValue value) const { return HolderOf(value); }  // or by a controller
    virtual int StyleValueCount() const { return 10; }
    virtual QString StyleValueName(TqvContainerStyleValue value) const;  // empty: there is no such value
    std::optional<TqvContainerStyleValue> FindStyleValue(const QString& name) const;
    void RestoreDefaults() { ResetToDefaults(); }

    // --- the four and their controller
    ContainerState State() const { return state_; }
    bool IsRoot() const { return !root_; }
    TqvContainerStyle& Root() { return root_ ? *root_ : *this; }
    const TqvContainerStyle& Root() const { return root_ ? *root_ : *this; }
    TqvStyleController* StyleController() const;         // null also while it is the program's default one
    void SetStyleController(TqvStyleController* value);  // null: the default one. A circle is refused

    void BeginUpdate() { changes_.BeginUpdate(); }
    void EndUpdate() { changes_.EndUpdate(); }
    TNotifyEvent OnChanged;

    virtual bool CanHaveBorder() const { return IsRoot() || root_->CanHaveBorder(); }
    virtual TqvContainerStyleValues StateStyleUnpublishedValues() const;  // only the Normal style has these
    bool IsStateStylePropertyPublished(const QString& name) const;

    void DefineProperties(ExtraEntries& entries) override;

protected:
    // What a value is while it is assigned nowhere. A state style then mostly has that of the Normal style.
    virtual TColor GetDefaultBorderColor() const;
    virtual TqvContainerBorderStyle GetDefaultBorderStyle() const;
    virtual TColor GetDefaultColor() const;
    virtual TqvBorders GetDefaultEdges() const { return root_ ? root_->Edges() : Sides::All; }
    virtual bool GetDefaultHotTrack() const { return !root_ || root_->HotTrack(); }
    virtual bool GetDefaultShadow() const { return root_ && root_->Shadow(); }
    virtual TColor GetDefaultTextColor() const;
    virtual TFontStyle GetDefaultTextStyle() const { return root_ ? root_->TextStyle() : font_.Style; }
    virtual bool GetDefaultTransparentBorder() const { return !root_ || root_->TransparentBorder(); }

    // Leaves all values open, and gives the control its parent's font, and colour where that is its default.
    virtual void ResetToDefaults();

    // For descendants with more values. Each is a field, and has a number:
    //     bool Gradient() const { return Get(csvGradient, &TqvEditStyle::gradient_, false); }
    //     void SetGradient(bool value) { Set(csvGradient, &TqvEditStyle::gradient_, value); }
    //     … .Property("Gradient", &TqvEditStyle::Gradient, &TqvEditStyle::SetGradient)
    //           .Stored(&TqvEditStyle::IsStored<csvGradient>)
    // In place of the constant, a virtual operation such as those above can answer what it is while nobody assigns it.
    template <class Style, class Value>
    Value Get(TqvContainerStyleValue number, Value Style::* field, Value (Style::*get_default)() const) const;
    template <class Style, class Value>
    Value Get(TqvContainerStyleValue number, Value Style::* field, std::type_identity_t<Value> fallback) const;
    template <class Style, class Value>
    void Set(TqvContainerStyleValue number, Value Style::* field, const std::type_identity_t<Value>& value);
    template <TqvContainerStyleValue value>
    bool IsStored() const {
        return IsValueStored(value);
    }

    bool IsDirectAccess() const { return direct_access_; }
    void Changed();

private:
    // Where this value is assigned: this style, or the first in the chain of controllers. Null: nowhere.
    const TqvContainerStyle* HolderOf(TqvContainerStyleValue value) const;
    TColor OwnColor() const;  // whatever the parent's is
    bool IsValueStored(TqvContainerStyleValue value) const;
    TqvContainerStyleValues OwnValuesAmong(TqvContainerStyleValues values) const;

    TqvStyleController* FallbackController() const;
    bool IsBehind(const TqvStyleController& controller) const;
    void Follow(TqvStyleController* controller);
    void ControllerChanged();

    TqvContainerStyle* const root_;  // null: it is the root
    const ContainerState state_;
    const bool direct_access_;
    IqvStyledControl* const control_;  // null: a popup's style, or a controller's
    Assignable<TqvContainerStyleValues> assigned_;

    TColor border_color_ = clWindowFrame, color_ = clWindow, text_color_ = clWindowText;
    TqvContainerBorderStyle border_style_ = TqvContainerBorderStyle::None;
    TqvBorders edges_ = Sides::All;
    TFont font_;             // of the root
    bool had_font_ = false;  // of its own, or one that was lent
    TFontStyle text_style_;
    bool hot_track_ = true, shadow_ = false, transparent_border_ = true;

    ChangeLock changes_{[this] { OnChanged(*this); }};
    std::unique_ptr<TqvLookAndFeel> look_and_feel_;  // of the root, as the next two
    WeakLink<TqvStyleController> controller_;        // the default one too
    Listening controller_changes_;
};

template <class Style, class Value>
Value TqvContainerStyle::Get(TqvContainerStyleValue number, Value Style::* field,
                             Value (Style::*get_default)() const) const {
    const TqvContainerStyle* const holder = HolderOf(number);
    return holder ? static_cast<const Style&>(*holder).*field : (static_cast<const Style&>(*this).*get_default)();
}

template <class Style, class Value>
Value TqvContainerStyle::Get(TqvContainerStyleValue number, Value Style::* field,
                             std::type_identity_t<Value> fallback) const {
    if (const TqvContainerStyle* const holder = HolderOf(number))
        return static_cast<const Style&>(*holder).*field;
    return root_ ? root_->Get(number, field, fallback) : fallback;
}

template <class Style, class Value>
void TqvContainerStyle::Set(TqvContainerStyleValue number, Value Style::* field,
                            const std::type_identity_t<Value>& value) {
    if (root_ && StateStyleUnpublishedValues() & ValueBit(number))
        return root_->Set(number, field, value);
    if (assigned_.Assign(ValueBit(number), static_cast<Style&>(*this).*field, value))
        Changed();
}

// Makes styles of one class.
using TqvContainerStyleClass = std::unique_ptr<TqvContainerStyle> (*)(TPersistent* owner, bool direct_access,
                                                                      TqvContainerStyle* root, ContainerState state);
template <class T>
struct StyleOf {
    static std::unique_ptr<TqvContainerStyle> Create(TPersistent* owner, bool direct_access, TqvContainerStyle* root,
                                                     ContainerState state) {
        return std::make_unique<T>(owner, direct_access, root, state);
    }
};

// Stored forms name the controller of the Normal style once more, beside the styles. It is read and not used.
void DefineFakeStyleController(ExtraEntries& entries);

// One style for each state.
class TqvContainerStyles {
public:
    TqvContainerStyles(TPersistent* owner, TqvContainerStyleClass style_class);

    TqvContainerStyle& operator[](ContainerState state) const { return *styles_[std::size_t(state)]; }
    void SetOnChanged(const TNotifyEvent& handler);

private:
    std::array<std::unique_ptr<TqvContainerStyle>, 4> styles_;
};

}  // namespace kwv
