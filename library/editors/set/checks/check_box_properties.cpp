#include "library/editors/set/checks/check_box_properties.h"

#include "library/data/values/order.h"
#include "library/editors/description/edit_strings.h"
#include "library/editors/description/published_settings.h"
#include "library/editors/set/checks/check_box.h"
#include "library/editors/set/checks/check_box_view.h"
#include "library/editors/view/edit_utilities.h"
#include "platform/objects/object_text.h"

namespace kwv {

namespace {

using Own = TqvCustomCheckBoxProperties;
using enum TqvCheckBoxState;

QString UsualTextOf(TqvCheckBoxState state) {
    switch (state) {
        case Checked: return EditString("qvSEditCheckBoxChecked");
        case Unchecked: return EditString("qvSEditCheckBoxUnchecked");
        case Grayed: break;
    }
    return EditString("qvSEditCheckBoxGrayed");
}

}  // namespace

// --- What is published and stored

const ClassInfo& TqvCheckBoxStyle::Info() {
    static const ClassInfo info("TqvCheckBoxStyle", &TqvEditStyle::Info());
    return info;
}

template <TqvCheckBoxState state>
bool TqvCustomCheckBoxProperties::IsValueStored() const {
    return !IsVariantEqualExact(ValueOf(state), UsualValues()[std::size_t(state)]);
}

const ClassInfo& TqvCustomCheckBoxProperties::Info() {
    static const ClassInfo info = Unpublished(
        Describe<Own>("TqvCustomCheckBoxProperties", TqvCustomEditProperties::Info())
            .Property("Alignment", &Own::CheckAlignment, &Own::SetCheckAlignment)
            .Stored(&Own::IsAlignmentStored)
            .Property("AllowGrayed", &Own::AllowGrayed, &Own::SetAllowGrayed, false)
            .Property("DisplayChecked", &Own::DisplayChecked, &Own::SetDisplayChecked)
            .Stored(&Own::IsDisplayTextStored<Checked>)
            .Property("DisplayUnchecked", &Own::DisplayUnchecked, &Own::SetDisplayUnchecked)
            .Stored(&Own::IsDisplayTextStored<Unchecked>)
            .Property("DisplayGrayed", &Own::DisplayGrayed, &Own::SetDisplayGrayed)
            .Stored(&Own::IsDisplayTextStored<Grayed>)
            .Property("FullFocusRect", &Own::FullFocusRect, &Own::SetFullFocusRect, false)
            .Object("Glyph", &Own::Glyph)
            .Property("GlyphCount", &Own::GlyphCount, &Own::SetGlyphCount, CheckGlyphs::UsualCount)
            .Property("MultiLine", &Own::MultiLine, &Own::SetMultiLine, false)
            .Property("NullStyle", &Own::NullStyle, &Own::SetNullStyle, TqvCheckBoxNullValueShowingStyle::GrayedChecked)
            .Property("UseAlignmentWhenInplace", &Own::UseAlignmentWhenInplace, &Own::SetUseAlignmentWhenInplace, false)
            .Property("ValueChecked", &Own::ValueChecked, &Own::SetValueChecked)
            .Stored(&Own::IsValueStored<Checked>)
            .Property("ValueGrayed", &Own::ValueGrayed, &Own::SetValueGrayed)
            .Stored(&Own::IsValueStored<Grayed>)
            .Property("ValueUnchecked", &Own::ValueUnchecked, &Own::SetValueUnchecked)
            .Stored(&Own::IsValueStored<Unchecked>));
    return info;
}

const ClassInfo& TqvCheckBoxProperties::Info() {
    static const ClassInfo info = Publishing<TqvCheckBoxProperties>(
        "TqvCheckBoxProperties", TqvCustomCheckBoxProperties::Info(),
        // clang-format off
        {"Alignment", "AllowGrayed", "AssignedValues", "ClearKey", "DisplayChecked", "DisplayUnchecked",
         "DisplayGrayed", "FullFocusRect", "Glyph", "GlyphCount", "ImmediatePost", "MultiLine", "NullStyle", "ReadOnly",
         "UseAlignmentWhenInplace", "ValueChecked", "ValueGrayed", "ValueUnchecked",
         "OnChange", "OnEditValueChanged", "OnValidate"});
    // clang-format on
    return info;
}

void TqvCustomCheckBoxProperties::DefineProperties(ExtraEntries& entries) {
    TqvCustomEditProperties::DefineProperties(entries);
    const auto read = [this](const Variant& value) { SetCaption(value.ToString()); };
    entries.Value(u"Caption"_s, read, {}, false);

    // A stored form leaves out an empty text, which would come back as the usual one. Against an ancestor it doesn't.
    const auto define_empty = [&](const QString& name, TqvCheckBoxState state) {
        const auto read_text = [this, state](const Variant& value) { SetDisplayTextOf(state, value.ToString()); };
        const auto write = [] { return Variant(QString()); };
        entries.Value(name, read_text, write, DisplayTextOf(state).isEmpty() && !entries.Ancestor());
    };
    define_empty(u"DisplayChecked"_s, Checked);
    define_empty(u"DisplayUnchecked"_s, Unchecked);
}

// --- Settings

TqvCustomCheckBoxProperties::TqvCustomCheckBoxProperties(TPersistent* owner) : TqvCustomEditProperties(owner) {
    glyph_.OnChange = [this](TPersistent&) { Changed(); };
}

void TqvCustomCheckBoxProperties::AssignSettings(const TqvCustomEditProperties& source) {
    TqvCustomEditProperties::AssignSettings(source);
    const auto* const other = dynamic_cast<const TqvCustomCheckBoxProperties*>(&source);
    if (!other)
        return;
    allow_grayed_ = other->allow_grayed_;
    display_texts_ = other->display_texts_;
    full_focus_rect_ = other->full_focus_rect_;
    glyph_.Assign(other->glyph_);
    glyph_count_ = other->glyph_count_;
    multi_line_ = other->multi_line_;
    null_style_ = other->null_style_;
    use_alignment_when_inplace_ = other->use_alignment_when_inplace_;
    if (other->HasSoundValues())
        values_ = other->values_;
}

QString TqvCustomCheckBoxProperties::DisplayTextOf(TqvCheckBoxState state) const {
    const std::optional<QString>& text = display_texts_[std::size_t(state)];
    return text ? *text : UsualTextOf(state);
}

void TqvCustomCheckBoxProperties::SetDisplayTextOf(TqvCheckBoxState state, const QString& value) {
    if (DisplayTextOf(state) == value)
        return;
    display_texts_[std::size_t(state)] = value == UsualTextOf(state) ? std::nullopt : std::optional(value);
    Changed();
}

void TqvCustomCheckBoxProperties::SetGlyph(const TBitmap* value) { glyph_.Assign(value ? *value : TBitmap()); }

void TqvCustomCheckBoxProperties::SetGlyphCount(int value) {
    if (std::exchange(glyph_count_, value) != value && !glyph_.IsEmpty())
        Changed();
}

void TqvCustomCheckBoxProperties::SetCaption(const QString& value) {
    caption_ = value;
    is_caption_assigned_ = true;
    Changed();
}

std::optional<QString> TqvCustomCheckBoxProperties::TakeAssignedCaption() {
    return std::exchange(is_caption_assigned_, false) ? std::optional(caption_) : std::nullopt;
}

// --- Values and states

// A form may swap two values, which can't be done one after the other.
void TqvCustomCheckBoxProperties::SetValueOf(TqvCheckBoxState state, const Variant& value) {
    const TComponent* const component = GetOwnerComponent(GetOwner());
    const bool is_loading = component && component->Is(ComponentState::Loading);
    if (!is_loading && (IsValueOfState(value) || (value.IsNull() && state != Grayed)))
        return;
    values_[std::size_t(state)] = value;
    Changed();
}

bool TqvCustomCheckBoxProperties::IsValueOfState(const Variant& value) const {
    return std::ranges::any_of(values_, [&value](const Variant& own) { return IsVariantEqualExact(own, value); });
}

bool TqvCustomCheckBoxProperties::HasSoundValues() const {
    const auto& [unchecked, checked, grayed] = values_;
    return !checked.IsNull() && !unchecked.IsNull() && !IsVariantEqualExact(checked, unchecked) &&
           !IsVariantEqualExact(checked, grayed) && !IsVariantEqualExact(unchecked, grayed);
}

TqvCheckBoxState TqvCustomCheckBoxProperties::GetCheckState(const Variant& edit_value) const {
    if (VariantsEquivalent(edit_value, ValueChecked()))
        return Checked;
    return VariantsEquivalent(edit_value, ValueUnchecked()) ? Unchecked : Grayed;
}

bool TqvCustomCheckBoxProperties::IsEditValueValid(Variant& edit_value, EditFocus focus) const {
    return TqvCustomEditProperties::IsEditValueValid(edit_value, focus) && IsValueOfState(edit_value);
}

Variant TqvCustomCheckBoxProperties::ConvertEditValueToDisplayValue(const Variant& edit_value, EditFocus) const {
    return int(GetCheckState(edit_value));
}

QString TqvCustomCheckBoxProperties::ComposeDisplayText(const Variant& edit_value, TextLength, EditPlacement) const {
    const TqvCheckBoxState state = GetCheckState(edit_value);
    return DisplayTextOf(state);
}

// --- What kind of editor it is

TqvCustomEditClass TqvCustomCheckBoxProperties::GetEditorClass() const { return EditOf<TqvCheckBox>::Create; }

TqvCustomEditViewDataClass TqvCustomCheckBoxProperties::GetViewDataClass() const {
    return ViewDataOf<TqvCustomCheckBoxViewData>;
}

TqvCustomEditViewInfoClass TqvCustomCheckBoxProperties::GetViewInfoClass() const {
    return ViewInfoOf<TqvCustomCheckBoxViewInfo>;
}

TqvEditTraits TqvCustomCheckBoxProperties::GetEditorTraits() const {
    return TqvCustomEditProperties::GetEditorTraits() | TqvEditTrait::CheckBox;
}

TqvEditSupportedOperations TqvCustomCheckBoxProperties::GetSupportedOperations() const {
    using Operation = TqvEditSupportedOperation;
    return Operation::MouseTracking | Operation::Editing | Operation::Filtering | Operation::Buttons |
           Operation::ShowingCaption | Operation::Sorting | Operation::Transparency;
}

}  // namespace kwv
