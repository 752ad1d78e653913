// A text editor whose text is a link. It is underlined, gets a prefix that it lacks, and is opened by Ctrl+Enter, a
// double click or, if asked, a single one.
#pragma once

#include "library/editors/text/text_edit.h"
#include "library/editors/text/text_filter_helper.h"
#include "library/editors/text/text_view.h"

namespace kwv {

enum class TqvHyperLinkEditUsePrefix : std::uint8_t {
    Always,         // The value gets the prefix when it is validated.
    OnlyOnExecute,  // The value stays as it was typed, and only what is opened has the prefix.
    Never,
};
template <>
struct NamesOf<TqvHyperLinkEditUsePrefix> {
    static constexpr const char* Names[] = {"upAlways", "upOnlyOnExecute", "upNever"};
};

class TqvCustomHyperLinkEditProperties : public TqvCustomTextEditProperties {
public:
    explicit TqvCustomHyperLinkEditProperties(TPersistent* owner = nullptr);
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void DefineProperties(ExtraEntries& entries) override;

    TColor LinkColor() const { return link_color_; }
    void SetLinkColor(TColor value) { Change(link_color_, value); }

    // --- opening
    // Whether one click opens the link, and not two. The cursor is then a hand.
    bool SingleClick() const { return single_click_; }
    void SetSingleClick(bool value) { Change(single_click_, value); }
    TShortCut StartKey = DefaultClickKey;
    // A handler takes the place of opening the link.
    TNotifyEvent OnStartClick;

    // --- the prefix
    QString Prefix;
    TqvHyperLinkEditUsePrefix UsePrefix = TqvHyperLinkEditUsePrefix::Always;
    // What old forms have in place of UsePrefix.
    bool AutoComplete() const { return UsePrefix != TqvHyperLinkEditUsePrefix::Never; }
    void SetAutoComplete(bool value);
    // The text without blanks around it, and with the prefix unless it is empty or has one.
    virtual QString AddPrefix(const QString& text) const;

    TqvCustomEditClass GetEditorClass() const override;
    TqvContainerStyleClass GetStyleClass() const override;
    TqvCustomEditViewInfoClass GetViewInfoClass() const override;
    TqvEditSupportedOperations GetSupportedOperations() const override;
    void ValidateDisplayValue(TqvEditValidation& validation, TqvCustomEdit& edit) const override;

protected:
    void AssignSettings(const TqvCustomEditProperties& source) override;

private:
    bool IsNeverStored() const { return false; }

    TColor link_color_ = clBlue;
    bool single_click_ = false;
};

class TqvHyperLinkEditProperties : public TqvCustomHyperLinkEditProperties {
public:
    using TqvCustomHyperLinkEditProperties::TqvCustomHyperLinkEditProperties;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
};

// Whatever else it is given, the text is underlined and in the link colour.
class TqvHyperLinkStyle : public TqvEditStyle {
public:
    using TqvEditStyle::TqvEditStyle;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TColor TextColor() const override;
    TFontStyle TextStyle() const override;
};

class TqvHyperLinkEditViewInfo : public TqvCustomTextEditViewInfo {
public:
    virtual TColor GetLinkColor() const;

    // A selected cell keeps the colour of selected text.
    ContainerColors GetEditColors() const override;
    void PrepareCanvasFont(TFont& font) const override;
    bool HasHotPart() const override;
    bool IsButtonAt(TPoint) const override { return HasHotPart(); }

private:
    const TqvCustomHyperLinkEditProperties* LinkProperties() const {
        return static_cast<const TqvCustomHyperLinkEditProperties*>(Properties.Get());
    }
};

class TqvCustomHyperLinkEdit : public EditorWith<TqvCustomTextEdit, TqvCustomHyperLinkEditProperties> {
public:
    using EditorWith::EditorWith;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    void ActivateByMouse(ShiftState shift, TPoint at, TqvEditDataSlot& edit_data) override;
    void SelectAll() override;

protected:
    // Opens the link, or fires OnStartClick if that has a handler.
    virtual void DoStart();

    void ApplyPropertiesChange() override;
    void KeyDown(int& key, ShiftState shift) override;
    void MouseDown(MouseButton button, ShiftState shift, int x, int y) override;
    void MouseUp(MouseButton button, ShiftState shift, int x, int y) override;
    void MouseEnter(TControl* child) override;
    void MouseLeave(TControl* child) override;

private:
    bool IsOnLink(MouseButton button, TPoint at) const;
    void ShowHand();

    bool shows_hand_ = false;  // In place of the default cursor.
};

class TqvHyperLinkEdit : public EditorWith<TqvCustomHyperLinkEdit, TqvHyperLinkEditProperties> {
public:
    using EditorWith::EditorWith;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
};

class TqvFilterHyperLinkEditHelper : public TqvFilterTextEditHelper {
public:
    TqvCustomEditClass GetValueEditClass() const override { return EditOf<TqvHyperLinkEdit>::Create; }
};
inline const TqvFilterHyperLinkEditHelper FilterHyperLinkEditHelper{};

}  // namespace kwv
