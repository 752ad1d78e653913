// The settings of the masked editor, and the base of those of the drop-down, button, spin, time and date editors.
// Without a mask they are those of a text editor.
//
//     properties.SetMaskKind(TqvEditMaskKind::RegExprEx);   // first the kind: see SetMaskKind
//     properties.SetEditMask(uR"(\d\d-\d\d)"_s);
#pragma once

#include "library/editors/masks/mask_mode.h"
#include "library/editors/text/text_edit_properties.h"
#include "platform/base/literals.h"

namespace kwv {

class TqvCustomMaskEditProperties : public TqvCustomTextEditProperties {
public:
    explicit TqvCustomMaskEditProperties(TPersistent* owner = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // --- the mask
    // While no picture is set, that of the data.
    QString EditMask() const;
    // Raises EqvMaskEditError for an expression that doesn't compile; the old mask then stays.
    // In an expression white space means nothing, and [A-Z] refuses small letters even where CharCase would make
    // capitals of them. Outside quotes, / and : stand for the separators of dates and times as the user's language has
    // them: a seat like B12/7 is [A-Za-z]\d{1,2}'/'\d.
    void SetEditMask(const QString& value);
    TqvEditMaskKind MaskKind() const { return mask_kind_; }
    // A picture is no expression, so an editor clears the mask at a change from one to the other. It keeps a new mask
    // that is set in the same update.
    void SetMaskKind(TqvEditMaskKind value) { Change(mask_kind_, value); }
    // Whether the mask was set as what the kind says: as a picture, or as an expression.
    bool IsMaskOfThisKind() const { return is_mask_picture_ == (mask_kind_ == TqvEditMaskKind::Standard); }
    static bool IsMaskEmpty(const QString& mask);
    bool IsMasked() const { return !IsMaskEmpty(EditMask()); }

    // Whether a picture shows its blanks and literals without the focus too.
    bool AlwaysShowBlanksAndLiterals() const { return always_show_blanks_and_literals_; }
    void SetAlwaysShowBlanksAndLiterals(bool value) { Change(always_show_blanks_and_literals_, value); }
    // Whether the literals of an expression may be typed in the other case. CharCase forces it on.
    bool CaseInsensitive() const { return case_insensitive_; }
    void SetCaseInsensitive(bool value);
    void SetCharCase(kwv::CharCase value) override;
    // Lets an untouched picture, or an unfinished expression, pass the validation.
    bool IgnoreMaskBlank = false;

    // --- the mode
    virtual TqvMaskEditCustomModeClass GetModeClass(TqvEditMaskKind kind) const;
    // The mode with the present mask, compiled once for all cells and editors. Null without a mask, and where only
    // lookup items are allowed: there they decide on what is entered. Raises EqvMaskEditError when the mask doesn't
    // suit its kind.
    std::shared_ptr<TqvMaskEditCustomMode> Mode() const;
    // The value text of an editor in which nothing is entered.
    QString EmptyString() const;
    // What is shown of a text: all of the mask, or for a picture without the focus only the value.
    QString ShowThroughMask(TqvMaskEditCustomMode& mode, const QString& text, MaskedTextKind kind,
                            EditFocus focus) const;

    TqvCustomEditClass GetEditorClass() const override;
    TqvEditSupportedOperations GetSupportedOperations() const override;
    TqvEditDisplayFormatOptions GetDisplayFormatOptions() const override;
    bool HasLookupData() const override;
    bool IsEditValueValid(Variant& edit_value, EditFocus focus) const override;
    Variant ConvertEditValueToDisplayValue(const Variant& edit_value, EditFocus focus) const override;
    void ValidateDisplayValue(TqvEditValidation& validation, TqvCustomEdit& edit) const override;

protected:
    void AssignSettings(const TqvCustomEditProperties& source) override;
    void FormatSettingsChanged() override;
    void MaxLengthChanged() override;

private:
    struct CompiledMode {
        TqvMaskEditCustomModeClass Class = nullptr;
        QString Mask;
        std::shared_ptr<TqvMaskEditCustomMode> Mode;
    };
    TqvMaskEditCustomMode& Compile(const QString& mask) const;
    bool IsMaskUsed() const { return IsMasked() && !AllowsOnlyItems(GetEditingStyle()); }

    QString edit_mask_;
    bool is_mask_picture_ = true;
    TqvEditMaskKind mask_kind_ = TqvEditMaskKind::Standard;
    bool always_show_blanks_and_literals_ = false;
    bool case_insensitive_ = true;
    mutable CompiledMode compiled_;
};

class TqvMaskEditProperties : public TqvCustomMaskEditProperties {
public:
    using TqvCustomMaskEditProperties::TqvCustomMaskEditProperties;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
};

}  // namespace kwv
