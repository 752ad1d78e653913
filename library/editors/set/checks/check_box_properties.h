// The settings of a check box. Three values stand for its three states, and any other value shows as grayed.
#pragma once

#include "library/editors/description/edit_properties.h"
#include "library/editors/set/checks/check_drawing.h"

namespace kwv {

// A check box has no frame around it. Its border style is that of the check.
class TqvCheckBoxStyle : public TqvEditStyle {
public:
    using TqvEditStyle::TqvEditStyle;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    bool CanHaveBorder() const override { return false; }
};

class TqvCustomCheckBoxProperties : public TqvCustomEditProperties {
public:
    explicit TqvCustomCheckBoxProperties(TPersistent* owner = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // --- The values of the states. They differ from one another, and only that of the grayed state may be Null: a
    // setter ignores what would break this, except while a form is loading.
    const Variant& ValueChecked() const { return ValueOf(TqvCheckBoxState::Checked); }
    void SetValueChecked(const Variant& value) { SetValueOf(TqvCheckBoxState::Checked, value); }
    const Variant& ValueUnchecked() const { return ValueOf(TqvCheckBoxState::Unchecked); }
    void SetValueUnchecked(const Variant& value) { SetValueOf(TqvCheckBoxState::Unchecked, value); }
    const Variant& ValueGrayed() const { return ValueOf(TqvCheckBoxState::Grayed); }
    void SetValueGrayed(const Variant& value) { SetValueOf(TqvCheckBoxState::Grayed, value); }
    const Variant& ValueOf(TqvCheckBoxState state) const { return values_[std::size_t(state)]; }
    TqvCheckBoxState GetCheckState(const Variant& edit_value) const;
    // Whether a click on an unchecked box makes it grayed before it becomes checked.
    bool AllowGrayed() const { return allow_grayed_; }
    void SetAllowGrayed(bool value) { Change(allow_grayed_, value); }

    // --- The texts of the states, for filters and group rows. While one is the library's own, it follows the
    // translation.
    QString DisplayChecked() const { return DisplayTextOf(TqvCheckBoxState::Checked); }
    void SetDisplayChecked(const QString& value) { SetDisplayTextOf(TqvCheckBoxState::Checked, value); }
    QString DisplayUnchecked() const { return DisplayTextOf(TqvCheckBoxState::Unchecked); }
    void SetDisplayUnchecked(const QString& value) { SetDisplayTextOf(TqvCheckBoxState::Unchecked, value); }
    QString DisplayGrayed() const { return DisplayTextOf(TqvCheckBoxState::Grayed); }
    void SetDisplayGrayed(const QString& value) { SetDisplayTextOf(TqvCheckBoxState::Grayed, value); }

    // --- The check
    // The side of the check, stored as "Alignment". In the centre it has no caption.
    kwv::Alignment CheckAlignment() const { return Alignment().Horz(); }
    void SetCheckAlignment(kwv::Alignment value) { Alignment().SetHorz(value); }
    // Without it the check of a cell stands in the centre.
    bool UseAlignmentWhenInplace() const { return use_alignment_when_inplace_; }
    void SetUseAlignmentWhenInplace(bool value) { Change(use_alignment_when_inplace_, value); }
    // Whether an editor over a cell has its caption too, and looks like one on a form.
    virtual bool HasInplaceCaption() const { return false; }
    TqvCheckBoxNullValueShowingStyle NullStyle() const { return null_style_; }
    void SetNullStyle(TqvCheckBoxNullValueShowingStyle value) { Change(null_style_, value); }
    // Images in place of the drawn check (see CheckGlyphs). Empty while there are none.
    TBitmap& Glyph() const { return glyph_; }
    // Copies the picture. Null takes it away.
    void SetGlyph(const TBitmap* value);
    int GlyphCount() const { return glyph_count_; }
    void SetGlyphCount(int value);

    // --- The caption, which belongs to the editor
    bool MultiLine() const { return multi_line_; }
    void SetMultiLine(bool value) { Change(multi_line_, value); }
    // Whether the focus frame goes around all the room of the caption, and not only around its text.
    bool FullFocusRect() const { return full_focus_rect_; }
    void SetFullFocusRect(bool value) { Change(full_focus_rect_, value); }
    // Old forms store the caption here. The editor takes it over with the next change.
    const QString& Caption() const { return caption_; }
    void SetCaption(const QString& value);
    std::optional<QString> TakeAssignedCaption();

    TqvCustomEditClass GetEditorClass() const override;
    TqvContainerStyleClass GetStyleClass() const override { return StyleOf<TqvCheckBoxStyle>::Create; }
    TqvCustomEditViewDataClass GetViewDataClass() const override;
    TqvCustomEditViewInfoClass GetViewInfoClass() const override;

    TqvEditTraits GetEditorTraits() const override;
    TqvEditSupportedOperations GetSupportedOperations() const override;
    bool IsActivationKey(QChar key) const override { return key == u' '; }
    bool IsEditValueRestorable() const override { return true; }
    bool IsChangeReportedByInnerEdit() const override { return true; }
    bool CanCompareEditValues() const override { return true; }
    bool CanValidate() const override { return true; }

    bool IsEditValueValid(Variant& edit_value, EditFocus focus) const override;
    // The number of the state.
    Variant ConvertEditValueToDisplayValue(const Variant& edit_value, EditFocus) const override;
    QString ComposeDisplayText(const Variant& edit_value, TextLength = TextLength::Short,
                               EditPlacement = EditPlacement::Inplace) const override;

    void DefineProperties(ExtraEntries& entries) override;

protected:
    void AssignSettings(const TqvCustomEditProperties& source) override;

private:
    using StateValues = std::array<Variant, 3>;  // By state.
    static StateValues UsualValues() { return {false, true, Variant::Null()}; }

    void SetValueOf(TqvCheckBoxState state, const Variant& value);
    bool IsValueOfState(const Variant& value) const;
    bool HasSoundValues() const;

    template <TqvCheckBoxState state>
    bool IsValueStored() const;
    bool IsAlignmentStored() const { return Alignment().IsHorzAssigned(); }
    template <TqvCheckBoxState state>
    bool IsDisplayTextStored() const {
        return display_texts_[std::size_t(state)].has_value();
    }
    QString DisplayTextOf(TqvCheckBoxState state) const;
    void SetDisplayTextOf(TqvCheckBoxState state, const QString& value);

    StateValues values_ = UsualValues();
    std::array<std::optional<QString>, 3> display_texts_;  // By state; none: the library's.
    QString caption_;
    bool is_caption_assigned_ = false;
    bool allow_grayed_ = false, full_focus_rect_ = false, multi_line_ = false, use_alignment_when_inplace_ = false;
    TqvCheckBoxNullValueShowingStyle null_style_ = TqvCheckBoxNullValueShowingStyle::GrayedChecked;
    mutable TBitmap glyph_;
    int glyph_count_ = CheckGlyphs::UsualCount;
};

class TqvCheckBoxProperties : public TqvCustomCheckBoxProperties {
public:
    using TqvCustomCheckBoxProperties::TqvCustomCheckBoxProperties;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
};

}  // namespace kwv
