// How a container looks in one of its states: ten values, each assigned here or left open. An open value comes from
// the style controller that the style names (which may name another one), and in the end from a default.
//
// The Normal style is the root of the four. It alone has the font and the look-and-feel, and those values that don't
// change with the state; set on another style, they are passed on to it.
#pragma once

#include "library/foundation/containers/container_border.h"
#include "platform/base/change_lock.h"

class TqvStyleController;

// What a style asks the control that it dresses. Popups and controllers have styles too, and answer nothing.
class IqvStyledControl {
public:
    virtual ~IqvStyledControl() = default;
    virtual bool DefaultParentColor() const = 0;               // it has its parent's colour unless told otherwise
    virtual std::optional<TColor> ColorFromParent() const = 0; // while it has that colour
    virtual bool HasFontFromParent() const = 0;
    virtual bool IsInplace() const = 0;                        // it stands in a cell
    virtual void FollowParent(bool color, bool font) = 0;
    virtual bool IsStylePropertyPublished(const QString& name, bool of_state_style) const = 0;
};

enum class ContainerState : std::uint8_t { Normal, Focused, Disabled, Hot };

// The values by number. Descendants of the style add more.
using TqvContainerStyleValue = int;
constexpr TqvContainerStyleValue csvBorderColor = 0, csvBorderStyle = 1, csvColor = 2, csvEdges = 3, csvFont = 4,
                                 csvHotTrack = 5, csvShadow = 6, csvTextColor = 7, csvTextStyle = 8,
                                 csvTransparentBorder = 9;
using TqvContainerStyleValues = std::uint32_t;                 // bit n stands for value n
constexpr TqvContainerStyleValues ValueBit(TqvContainerStyleValue value) { return 1u << value; }

class TqvContainerStyle : public TqvOwnedPersistent {
public:
    // In direct-access mode it only holds what it is given: the looks of a cell, filled in from outside.
    TqvContainerStyle(TPersistent* owner, bool direct_access, TqvContainerStyle* root, ContainerState state);
    ~TqvContainerStyle() override;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;

    // --- the values in force
    TColor BorderColor() const;
    void SetBorderColor(TColor value);
    TqvContainerBorderStyle BorderStyle() const;
    void SetBorderStyle(TqvContainerBorderStyle value);
    virtual TColor Color() const;
    void SetColor(TColor value);
    TqvBorders Edges() const;
    void SetEdges(TqvBorders value);
    const TFont& Font() const;
    void SetFont(const TFont& value);
    bool HotTrack() const;
    void SetHotTrack(bool value);
    bool Shadow() const;
    void SetShadow(bool value);
    virtual TColor TextColor() const;
    void SetTextColor(TColor value);
    virtual TFontStyle TextStyle() const;
    void SetTextStyle(TFontStyle value);
    bool TransparentBorder() const;
    void SetTransparentBorder(bool value);
    TqvLookAndFeel& LookAndFeel() const;
    TFont DisplayFont() const;                                 // with the colour and style of the text

    // --- which of them are assigned
    TqvContainerStyleValues AssignedValues() const;
    void SetAssignedValues(TqvContainerStyleValues values);
    bool IsAssignedHere(TqvContainerStyleValue value) const { return assigned_ & ValueBit(value); }
    virtual bool IsStyleValueAssigned(TqvContainerStyleValue value) const;   // here or by a controller
    virtual int StyleValueCount() const { return 10; }
    virtual QString StyleValueName(TqvContainerStyleValue value) const;      // empty: there is no such value
    std::optional<TqvContainerStyleValue> FindStyleValue(const QString& name) const;
    virtual void ResetToDefaults();

    // --- the four and their controller
    ContainerState State() const { return state_; }
    bool IsRoot() const { return !root_; }
    TqvContainerStyle& Root() { return root_ ? *root_ : *this; }
    const TqvContainerStyle& Root() const { return root_ ? *root_ : *this; }
    TqvStyleController* StyleController() const;               // null also while it is the program's default one
    void SetStyleController(TqvStyleController* value);        // null: the default one. A circle is refused

    void BeginUpdate() { changes_.Begin(); }
    void EndUpdate() { changes_.End(); }
    TNotifyEvent OnChanged;

    virtual bool CanHaveBorder() const { return IsRoot() || root_->CanHaveBorder(); }
    virtual TqvContainerStyleValues StateStyleUnpublishedValues() const;     // only the Normal style publishes these
    bool IsStateStylePropertyPublished(const QString& name) const;

    void DefineProperties(ExtraEntries& entries) override;

    // --- for the controller
    virtual void StyleControllerChanged(TqvStyleController& controller);
    virtual void StyleControllerRemoved(TqvStyleController& controller);
    void RefreshFont();                                        // from the controllers, unless it is assigned here

protected:
    template <class>
    friend struct StyleOf;
    virtual void Initialize();                                 // listens to the default controller, where there is one
    virtual TqvStyleController* FallbackStyleController() const;
    virtual void Changed() { changes_.Changed(); }

    // What an open value is.
    virtual TColor DefaultBorderColor() const;
    virtual TqvContainerBorderStyle DefaultBorderStyle() const;
    virtual TColor DefaultColor() const;
    virtual TColor DefaultTextColor() const;
    virtual TFontStyle DefaultTextStyle() const;

    bool IsDirectAccess() const { return direct_access_; }
    const IqvStyledControl* StyledControl() const;             // null: a popup's style, or a controller's
    // Where this value is assigned: this style, or the first in the chain of controllers. Null: nowhere.
    const TqvContainerStyle* HolderOf(TqvContainerStyleValue value) const;
    // Stores a value and marks it as assigned. Set to what it is already, it changes nothing.
    template <class Value>
    void Assign(TqvContainerStyleValue number, Value& field, const Value& value);

private:
    TqvContainerStyle* const root_;                            // null: it is the root
    const ContainerState state_;
    const bool direct_access_;
    TqvContainerStyleValues assigned_ = 0;

    TColor border_color_ = clDefault, color_ = clWindow, text_color_ = clWindowText;
    TqvContainerBorderStyle border_style_ = TqvContainerBorderStyle::None;
    TqvBorders edges_ = Sides::All;
    TFont font_;
    TFontStyle text_style_;
    bool hot_track_ = true, shadow_ = false, transparent_border_ = true;

    std::unique_ptr<TqvLookAndFeel> look_and_feel_;            // of the root
    TqvStyleController* controller_ = nullptr;                 // of the root; the default one too
    ChangeLock changes_{[this] { Notify(OnChanged, *this); }};
};

// Makes styles of one class.
using TqvContainerStyleClass = std::unique_ptr<TqvContainerStyle> (*)(TPersistent* owner, bool direct_access,
                                                                      TqvContainerStyle* root, ContainerState state);
template <class T>
struct StyleOf {
    static std::unique_ptr<TqvContainerStyle> Create(TPersistent* owner, bool direct_access, TqvContainerStyle* root,
                                                     ContainerState state) {
        auto style = std::make_unique<T>(owner, direct_access, root, state);
        style->Initialize();
        return style;
    }
};

// One style for each state.
class TqvContainerStyles {
public:
    TqvContainerStyles(TPersistent* owner, TqvContainerStyleClass style_class);
    ~TqvContainerStyles();

    TqvContainerStyle& operator[](ContainerState state) const { return *styles_[std::size_t(state)]; }
    void SetOnChanged(const TNotifyEvent& handler);

private:
    std::array<std::unique_ptr<TqvContainerStyle>, 4> styles_;
};
